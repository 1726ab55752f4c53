#pragma once

#include <memory>

class Canvas;
class Command;

// A box over everything else that takes the keys until it is closed. GameCanvas::currentDialog is the open
// one.
class Dialog {
 public:
  virtual ~Dialog() = default;
  virtual void paint(Canvas& g);  // the soft-key bar
  virtual void update();          // performs the commands of pressed soft keys

  std::shared_ptr<Command> left, center, right;
};
