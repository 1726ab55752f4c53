/*
 * Runs the action that belongs to a pressed key and lists the keys as help. Both work from the one
 * table SHORTCUTS, so a new row gives the key its action and its line of help together.
 */
#include "play/mod/shortcut_keys.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/exit_walker.h"
#include "net/requests/request_service.h"
#include "play/mod/mod_menu.h"
#include "play/mod/player_orders.h"
#include "play/mod/switches.h"
#include "world/talk/notice.h"

namespace {

// The notices depend on the flags, so these are cleared last; a loop that was not running is not
// reported.
void stopLoops() {
  ModSettings& settings = ModSettings::instance();
  if (settings.autoCrystallize) notify("Đã tắt Auto Pha Lê");
  if (settings.autoWheel) notify("Đã tắt Auto VQMM");
  settings.autoCrystallize = settings.autoWheel = false;
}

// The flag is a template argument so that each switch becomes a plain function without parameters,
// as the pointer `act` requires.
template <bool ModSettings::*flag>
void press() {
  switchOf(flag).press();
}

constexpr int JUMP = 100;

struct Shortcut {
  char key;
  const char* help;
  void (*act)();
};
using M = ModSettings;
constexpr Shortcut SHORTCUTS[] = {
    // in the order of their help
    {'a', "Dịch trái", [] { jumpBy(-JUMP, 0); }},
    {'w', "Dịch lên", [] { jumpBy(0, -JUMP); }},
    {'s', "Dịch xuống", [] { jumpBy(0, JUMP); }},
    {'d', "Dịch phải", [] { jumpBy(JUMP, 0); }},
    {'e', "Mở tab đệ tử", showDisciple},
    {'u', "Tự động cập nhật khu", press<&M::autoZoneUpdate>},
    {'h', "Tự động hồi sinh", press<&M::autoRevive>},
    {'x', "Mở menu MOD", ModMenu::openModMenu},
    {'f', "Dùng tirrel", ItemUse::useEarring},
    {'c', "Dùng capsule", ItemUse::useCapsule},
    {'m', "Mở tab khu vực", [] { RequestService::instance().requestZoneList(); }},
    {'t', "Tàn sát", press<&M::slaughterMobs>},
    {'n', "Tự động nhặt vật phẩm", press<&M::autoPickUp>},
    {'j', "Dịch map trái", [] { ExitWalker::instance().walkLeft(); }},
    {'k', "Dịch map giữa", [] { ExitWalker::instance().walkMiddle(); }},
    {'l', "Dịch map phải", [] { ExitWalker::instance().walkRight(); }},
    {'g', "Giao dịch", inviteToTrade},
    {'i', "Thông tin đệ tử", press<&M::discipleInfo>},
    {'b', "Đổi focus Boss", [] { ModActions::instance().focusBossStep(true); }},
    // FocusActions::takeKeys picks up the nearest thing with the same press
    {'q', "Huỷ tự động VQMM, Pha lê hoá", stopLoops},
};

}  // namespace

bool pressShortcutKey(int character) {
  // The first match wins, so a key may stand in the table only once. Case matters: 'A' does not
  // find 'a'.
  const auto shortcut = std::ranges::find(SHORTCUTS, character, &Shortcut::key);
  // False tells the caller that the key has no shortcut here.
  if (shortcut == std::end(SHORTCUTS)) return false;
  shortcut->act();
  return true;
}

std::string shortcutHelp() {
  std::string help;
  for (const Shortcut& each : SHORTCUTS) help += std::string("\n- ") + each.key + ": " + each.help;
  // Each entry begins with a line break, and the first one is cut off here. This needs a table
  // with at least one row.
  return help.substr(1);
}
