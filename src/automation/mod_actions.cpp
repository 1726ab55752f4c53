#include "automation/mod_actions.h"

#include <algorithm>
#include <cstdlib>

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/coroutine_runner.h"
#include "net/requests/request_service.h"
#include "net/trade_step.h"
#include "panel/panel_screen.h"
#include "play/mod/strikes.h"
#include "texts/mod_texts.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/talk/notice.h"

// Until the server has answered, nobody knows whether it works.
static Routine<> useOne(ItemAuto item) {
  constexpr int timerBehindBag = 500;
  const int64_t before = ItemUse::countInBag(item.id);
  ItemUse::useItemByTemplate(item.id);
  co_await ModWorkers::answered(
      [=] { return ItemTimer::hasIconTimer(item.iconID) || ItemUse::countInBag(item.id) != before; });
  co_await ModWorkers::pause(timerBehindBag);
}

void ModActions::autoAttackStep() {
  constexpr int pause = 500;
  const OwnChar& own = Char::getOwnChar();
  const int64_t now = Clock::currentTimeMillis();
  if (Char::shared().globalPause || own.stun.isOn || own.isBlocked || own.isDown()) return;
  Skill* skill = own.currentSkill;
  if (!own.usesKind(SkillKind::STRIKE) || own.isChargeSkill()) return;
  if (!isReady(*skill) || now - lastAttackAt <= pause) return;

  lastAttackAt = now;
  const auto isInReach = [&](int x) { return std::abs(x - own.x) < 2 * skill->rangeX; };
  const MobPtr mob = own.focus.mob.lock();
  const CharPtr other = own.focus.character.lock();
  if (mayStrike(mob) && isInReach(mob->x))
    strike(mob);
  else if (own.canAttackChar(other) && isInReach(other->x))
    strike(other);
}

bool ModActions::isBossTarget(const Char* character) {
  return character && character->charId < 0 && character->fightMode == FightMode::EVERYBODY &&
         !character->name.starts_with("Đ");
}

void ModActions::focusBossStep(bool another) {
  OwnChar& own = Char::getOwnChar();
  const CharPtr focused = own.focus.character.lock();
  if (!another && isBossTarget(focused.get())) return;
  for (const CharPtr& character : MapThings::instance().chars) {
    if (!isBossTarget(character.get()) || (another && character == focused)) continue;
    return own.setFocus(character);
  }
}

void ModActions::reviveStep() {
  if (Char::getOwnChar().isDead()) RequestService::instance().reviveHere();
}

void ModActions::openZones() { RequestService::instance().requestZoneList(); }

void ModActions::inviteToTrade() {
  const CharPtr other = Char::getOwnChar().focus.character.lock();
  if (!other) return notify("Chưa chọn mục tiêu");
  RequestService::instance().trade(TradeStep::INVITE, other->charId);
  notify("Đã gửi lời mời giao dịch đến " + other->name);
}

void ModActions::showDisciple() {
  if (!Char::getOwnChar().hasDisciple) return notify("Yêu cầu có đệ tử");
  PanelScreen::instance().openDiscipleInfo();
}

void ModActions::autoItemStep() {
  constexpr int startDelay = 10000;
  const int64_t now = Clock::currentTimeMillis();
  if (autoItemReadyAt == 0) autoItemReadyAt = now + startDelay;
  if (now < autoItemReadyAt || autoItems.empty() || GameCanvas::instance().menu->showing) return;
  for (const ItemAuto& item : autoItems) {
    if (ItemUse::bagIndexOf(item.id) == -1 || ItemTimer::hasIconTimer(item.iconID)) continue;
    CoroutineRunner::instance().run("use item " + std::to_string(item.id), useOne(item));
  }
}

void ModActions::autoChatStep() {
  const std::string& text = ModSettings::instance().autoChatText;
  if (text.empty()) return notify("Chat atc X để cài nội dung chat");
  RequestService::instance().chat(text);
}

void ModActions::worldChatStep() {
  const std::string& text = ModSettings::instance().worldChatText;
  if (text.empty()) return notify("Chat atctg X để cài nội dung chat thế giới");
  RequestService::instance().chatWorld(text);
}

void ModActions::toggleAutoItem(const Item& item, bool add) {
  if (!item.tmpl) return;
  const ItemAuto entry{item.tmpl->iconId, item.tmpl->id};
  if (add) {
    autoItems.push_back(entry);
    return notify("Đã thêm " + item.tmpl->name + " vào Auto Item");
  }
  const auto found = std::ranges::find(autoItems, entry);
  if (found == autoItems.end()) return;
  autoItems.erase(found);
  notify("Đã xóa " + item.tmpl->name + " khỏi Auto Item");
}

void ModActions::askForStatTarget(int stat, int owner) {
  PanelScreen::instance().hide();
  ChatTextField::instance().ask(
      {"Tăng đến mức", "VD: 220000", InputField::INPUT_NUMERIC, 10},
      [=](const std::string& text) { instance().setStatRaiseTarget(stat, owner, text); });
}

void ModActions::setStatRaiseTarget(int stat, int owner, std::string_view text) {
  const int value = parseInt(text).value_or(0);
  if (value <= 0 || stat < 0 || stat >= 5) return notify("Có lỗi xảy ra (100)");
  ModSettings& settings = ModSettings::instance();
  settings.statRaiseIndex = stat;
  settings.statRaiseOwner = owner;
  settings.statRaiseTarget = value;
  notify(std::string("Tự động tăng ") + ModTexts::STAT_NAMES[stat] + " đến " + std::to_string(value));
}
