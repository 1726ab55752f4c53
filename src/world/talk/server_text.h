#pragma once

#include <memory>
#include <string>

#include "base/client.h"
#include "ui/touch_scroller.h"

class Canvas;
class ChatPopup;
class Command;

// One long text over everything else, with a face beside it, until the player closes it.
class ServerText {
 public:
  static ServerText& instance() { return perLogin<ServerText>(); }

  bool isOpen() const { return box_ != nullptr; }
  const std::shared_ptr<ChatPopup>& box() const { return box_; }
  const std::string& text() const { return text_; }
  void show(const std::string& text, int faceId);
  void showWithLink(const std::string& text, int faceId, const std::string& url, const std::string& caption);
  void close() { box_ = nullptr; }

  void update();  // with its keys
  void paint(Canvas& g) const;

 private:
  void scroll();

  std::string text_;
  std::shared_ptr<ChatPopup> box_;
  std::shared_ptr<Command> close_, link_;
  TouchScroller scroller_;
};
