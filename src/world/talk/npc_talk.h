#pragma once

#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/client.h"

class Canvas;
class ChatPopup;
class Command;
class NpcChar;

// An NPC talks to the player, page by page. Until the talk is over the keys of the world rest.
class NpcTalk {
 public:
  using Npc = std::shared_ptr<NpcChar>;

  static NpcTalk& instance() { return perLogin<NpcTalk>(); }

  bool isOpen() const { return box_ != nullptr; }
  const std::shared_ptr<ChatPopup>& box() const { return box_; }              // none while nobody talks
  const Command* button() const { return isOpen() ? next_.get() : nullptr; }  // another one for each talk
  void show(const std::string& text, Npc npc);                                // every line is a page
  void queue(const std::string& text, Npc npc) { waiting_.emplace_back(text, std::move(npc)); }
  bool showNext();                 // of those that wait; false for none
  void drop() { box_ = nullptr; }  // something else takes its place
  std::string unread() const;      // the open page and those behind it

  void update();  // with its keys
  void paint(Canvas& g) const;

 private:
  void openPage();
  void turnPage();

  std::vector<std::string> pages_;
  size_t page_ = 0;
  Npc npc_;
  std::shared_ptr<ChatPopup> box_;
  std::shared_ptr<Command> next_;
  std::deque<std::pair<std::string, Npc>> waiting_;
};
