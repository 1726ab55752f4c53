/*
 * Rolls again and again until the chosen option comes with at least the wanted percent.
 * chooseInnerPower checks the choice, sets the target and starts the coroutine, which walks
 * through the server's menus; checkInnerPower takes the text of a result and ends the roll on
 * success. They share innerPowerTarget and powerCame, through which the coroutine learns that it
 * should stop or that a result has arrived.
 */
#include <optional>
#include <string>
#include <utility>

#include "automation/mod_actions.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "automation/server_menu.h"
#include "base/coroutine_runner.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/talk/notice.h"

namespace {

// An option reads "name +12%" or "name dưới 12%"; its number stands behind the mark.
struct InnerPower {
  std::string name;
  std::optional<int> value;
};
std::optional<InnerPower> readInnerPower(std::string_view text) {
  for (const std::string_view mark : {"+", "dưới "}) {
    const size_t at = text.find(mark);
    if (at == text.npos) continue;
    const std::string_view rest = text.substr(at + mark.size());
    // "HP +12%" gives the name "HP" and the value 12. Without a percent sign the whole rest is
    // parsed; an unreadable number leaves value empty but keeps the name.
    return InnerPower{trim(std::string(text.substr(0, at))), parseInt(rest.substr(0, rest.find('%')))};
  }
  return std::nullopt;
}

Routine<> rollInnerPower() {
  constexpr int askForMenu = 0, roll = 2, confirm = 0;
  ModActions& actions = ModActions::instance();
  // A reference, not a copy: the target can be cleared while the coroutine waits, and it has to
  // see that after each co_await.
  const int& wanted = actions.innerPowerTarget;
  while (wanted != -1) {
    server_menu::close();
    RequestService::instance().requestIntrinsic(askForMenu);
    bool isShown = co_await server_menu::shown();
    // A menu that didn't show starts the round anew; a cleared target leaves through the loop's
    // condition.
    if (!isShown || wanted == -1) continue;
    server_menu::choose(roll);
    isShown = co_await server_menu::shown();
    if (!isShown || wanted == -1) continue;
    // Cleared before the confirmation is sent, so that a result of the round before can't pass for
    // the answer to this one.
    actions.powerCame = false;
    server_menu::choose(confirm);
    co_await ModWorkers::pause(500);
    co_await ModWorkers::answered([&] { return wanted == -1 || actions.powerCame; });
    if (!actions.powerCame) actions.endRoll();  // no power came: the roll couldn't be paid
  }
}

}  // namespace

void ModActions::chooseInnerPower(int value) {
  innerPowerTarget = -1;  // a refused choice ends the roll
  const std::string_view limitMark = "đến ";
  const size_t at = innerPowerName.find(limitMark);
  if (innerPowerName.empty()) return notify("Chỉ số đã chọn không đúng! (1)");
  const std::string_view limit = at == std::string::npos
                                     ? std::string_view()
                                     : std::string_view(innerPowerName).substr(at + limitMark.size());
  // For "HP +5% đến 20%" the limit is 20, so values from 1 to 20 are accepted. A name without the
  // limit mark is refused.
  const auto most = parseInt(limit.substr(0, limit.find('%')));
  if (value <= 0 || !most || *most < value) return notify("Chỉ số đã chọn không đúng! (0)");
  if (const auto option = readInnerPower(innerPowerName)) {
    innerPowerTarget = value;
    rolledPowerName = option->name;
    CoroutineRunner::instance().run("inner power", rollInnerPower());
  } else {
    notify("Có lỗi xảy ra, vui lòng liên hệ ADMIN!");
  }
}

void ModActions::endRoll() {
  // The exchange lets just the first call speak; with no roll running, the call changes nothing
  // and stays silent.
  if (std::exchange(innerPowerTarget, -1) != -1) notify("Đã dừng mở nội tại");
}

void ModActions::checkInnerPower(std::string_view text) {
  // Set even for text that can't be read, since a result did arrive and the coroutine mustn't take
  // it for a missing one.
  powerCame = true;
  const auto rolled = readInnerPower(text);
  Menu& menu = *GameCanvas::instance().menu;
  if (!rolled) {
    innerPowerTarget = -1;
    return server_menu::close();
  }
  // Another option or too low a percent leaves the target set, so the coroutine goes into its next
  // round.
  if (innerPowerTarget == -1 || !rolled->value || rolled->name != rolledPowerName ||
      *rolled->value < innerPowerTarget) {
    return;
  }
  notify("Mở nội tại " + rolledPowerName + " " + std::to_string(innerPowerTarget) + "% thành công!");
  // Cleared directly instead of through endRoll, which would add the notice of a stopped roll to
  // that of success.
  innerPowerTarget = -1;
  server_menu::choose(static_cast<int>(menu.commands.size()) - 1);
}
