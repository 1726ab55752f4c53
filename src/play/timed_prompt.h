#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/each_second.h"

class Canvas;
class Command;

// One line from the server in the top right corner that the player may accept before its seconds run out.
// WorldScreen::timedPrompt holds the open one.
class TimedPrompt {
 public:
  TimedPrompt(std::string text, std::shared_ptr<Command> accept, std::shared_ptr<Command> decline);

  void update();  // at the end of its time the world's screen drops it
  void paint(Canvas& g);
  bool isNew() const;  // too new for a tap to be meant for it

  std::shared_ptr<Command> accept, decline;
  std::string text;
  int x = 0, y = 0;
  int width = 120, height = 29;
  int secondsLeft = 0;

 private:
  void place();

  const int64_t shownSince_;
  EachSecond second_;
};
