#pragma once

#include <memory>
#include <string>

#include "base/client.h"

class Canvas;
class ChatPopup;
class NpcChar;

// What somebody asks above a menu, or tells beside the play: until its time is over or somebody else speaks.
class MenuQuestion {
 public:
  static MenuQuestion& instance() { return perClient<MenuQuestion>(); }

  const std::shared_ptr<ChatPopup>& box() const { return box_; }  // none while nothing is asked
  void show(const std::string& text, int steps, const std::shared_ptr<NpcChar>& npc, int iconId = 0);
  void drop() { box_ = nullptr; }

  void update();
  void paint(Canvas& g) const;

 private:
  std::shared_ptr<ChatPopup> box_;
  int stepsLeft_ = 0;
};
