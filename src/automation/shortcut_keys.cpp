/*
 * Turns a pressed letter into an action by looking it up in a fixed table and among the switches.
 * The actions are plain functions without state of their own, so each reaches its objects through
 * their instances at the moment of the press.
 */
#include "automation/shortcut_keys.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_actions.h"
#include "automation/mod_menu.h"
#include "automation/mod_settings.h"
#include "automation/notice.h"
#include "automation/switches.h"
#include "travel/exit_walker.h"

namespace {

void stopLoops() {
  ModSettings& settings = ModSettings::instance();
  // The notices come before the flags are cleared, so that only a loop that was on is reported.
  if (settings.autoCrystallize) notify("Đã tắt Auto Pha Lê");
  if (settings.autoWheel) notify("Đã tắt Auto VQMM");
  settings.autoCrystallize = settings.autoWheel = false;
}

// Up is negative: 'w' passes -100 as the vertical part, 's' passes 100.
constexpr int JUMP = 100;

struct Shortcut {
  char key;
  void (*act)();
};
constexpr Shortcut SHORTCUTS[] = {
    {'a', [] { jumpBy(-JUMP, 0); }},
    {'d', [] { jumpBy(JUMP, 0); }},
    {'w', [] { jumpBy(0, -JUMP); }},
    {'s', [] { jumpBy(0, JUMP); }},
    {'b', [] { ModActions::instance().focusBossStep(true); }},
    {'c', ItemUse::useCapsule},
    {'e', ModActions::showDisciple},
    {'f', ItemUse::useEarring},
    {'g', ModActions::inviteToTrade},
    {'j', [] { ExitWalker::instance().walkLeft(); }},
    {'k', [] { ExitWalker::instance().walkMiddle(); }},
    {'l', [] { ExitWalker::instance().walkRight(); }},
    {'m', [] { ModActions::instance().openZones(); }},
    {'q', stopLoops},  // FocusActions::takeKeys picks up the nearest thing with the same press
    {'x', ModMenu::openModMenu},
};

}  // namespace

bool pressShortcutKey(int character) {
  const auto shortcut = std::ranges::find(SHORTCUTS, character, &Shortcut::key);
  const auto each = std::ranges::find(switches(), character, &Switch::key);
  // The table wins when a switch has the same letter, so such a switch can't be reached by key.
  if (shortcut != std::end(SHORTCUTS)) {
    shortcut->act();
  } else if (each != switches().end()) {
    each->press();
  } else {
    return false;
  }
  return true;
}
