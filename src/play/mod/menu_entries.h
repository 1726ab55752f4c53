/*
 * A menu is filled on the stack and handed over whole; switches become entries whose captions are
 * read once, while it is built.
 */
#pragma once

#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "play/mod/switches.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"

// Gathers the entries of one of the automation's menus and shows them.
class MenuEntries {
 public:
  void add(const std::string& caption, Command::Action action) {
    commands_.push_back(std::make_shared<Command>(caption, std::move(action)));
  }
  void addSwitches(std::initializer_list<bool ModSettings::*> flags) {
    for (const auto flag : flags) {
      const Switch& each = switchOf(flag);
      add(each.captionNow(), [&each] { each.press(); });
    }
  }
  // Moves the entries out, so this comes last and once for each object.
  void show() { GameCanvas::instance().menu->show(std::move(commands_)); }

 private:
  std::vector<CommandPtr> commands_;
};
