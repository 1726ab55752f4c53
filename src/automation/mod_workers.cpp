/*
 * Runs the repeating jobs of the automation: each tick, workersTick starts those whose switch is
 * on and whose own interval has passed. It also stamps the game tick, and coroutines that wait
 * through pause go on only in a tick with that stamp, so they rest whenever the workers do. Jobs
 * whose effect only the server can confirm send a request and then wait with answered or handled,
 * which ask the open orders whether it has been dealt with. Goals and switches are shared through
 * ModSettings and are read again after a wait.
 */
#include "automation/mod_workers.h"

#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "automation/way_back.h"
#include "base/clock.h"
#include "net/base_value.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "net/shop_kind.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/talk/notice.h"

namespace {

int64_t raisedValue(int owner, int stat) {
  const Char& raised = owner == BaseValue::OF_PLAYER     ? Char::getOwnChar()
                       : owner == BaseValue::OF_DISCIPLE ? Char::getCompanion()
                                                         : Char::getSecondCompanion();
  return raised.baseValue(stat);
}

// 100, 10 or 1, whatever the goal has room for and the potential pays; 0 when it pays none. What a follower
// has by now, only the server knows.
int stepsTo(int owner, int stat, int64_t missing) {
  const OwnChar& own = Char::getOwnChar();
  for (const int steps : {100, 10, 1}) {
    const bool isPaid =
        owner != BaseValue::OF_PLAYER || own.priceOf(stat, own.baseValue(stat), steps) <= own.potential;
    // A single step is allowed even if it overshoots, or a goal that is no multiple of the gain
    // could never be reached. With 45 missing and a gain of 2, 100 steps would give 200 and are
    // too many, 10 give 20 and fit. With 1 missing, one step is still taken.
    if (isPaid && (steps == 1 || steps * own.gainOf(stat) <= missing)) return steps;
  }
  return 0;
}

// What was sent then. A server that is silent for so long answers the question no more that would tell.
bool isSurelyHandled(int64_t sentAt) {
  constexpr int longestHalt = 30'000;
  const OpenOrders& orders = OpenOrders::instance();
  return orders.isHandled(sentAt) || orders.isUnanswered(longestHalt);
}

// Waits for the server's answer: asked before it, the next steps would go beyond the goal.
Routine<> raise(int owner, int stat, int steps) {
  // Must be read before the request goes out, as a change from this value is the sign of the
  // answer. The wait also ends when the player picks another value or stops.
  const int64_t before = raisedValue(owner, stat);
  RequestService::instance().raisePoints(owner, stat, steps);
  co_await ModWorkers::answered(
      [=] { return raisedValue(owner, stat) != before || ModSettings::instance().statRaiseIndex != stat; });
}

}  // namespace

// Taking a turn moves the time on to now; a refusal leaves it as it was. With an interval of 1000
// and a last turn at 5000, 5999 is refused and 6000 taken. Time missed is not made up for by extra
// turns.
bool ModWorkers::takeTurn(int64_t& last, int64_t millis) {
  const int64_t now = Clock::currentTimeMillis();
  if (now - last < millis) return false;
  last = now;
  return true;
}

void ModWorkers::workersTick() {
  const ModSettings& settings = ModSettings::instance();
  ModActions& actions = ModActions::instance();
  RequestService& requests = RequestService::instance();
  // Stamped before the jobs start, so that isWorking already holds for what they set going in this
  // tick.
  workedAt_ = GameCanvas::instance().gameTick;
  const bool isSecond = Client::current().isSecond();  // it asks less often
  // takeTurn stands last in each condition, since it uses up the turn: asked first, it would
  // restart the interval even for a job that is switched off.
  if (settings.discipleInfo && Char::getOwnChar().hasDisciple &&
      takeTurn(discipleInfoAt_, isSecond ? 2000 : 500))
    requests.requestPetInfo();
  if (settings.autoBuyItem && takeTurn(buyAt_, isSecond ? 200 : 100)) buyStep();
  if (settings.statRaiseIndex != -1 && settings.statRaiseTarget > 0 && takeTurn(statRaiseAt_, 1000))
    statRaiseStep();
  if (settings.goBack && takeTurn(returnCheckAt_, 3000)) returnCheck();
  if (settings.autoBean && takeTurn(beanAt_, 1000)) playerBeanStep();
  if (settings.beanForDisciple && takeTurn(discipleBeanAt_, 3000)) discipleBeanStep();
  if (settings.autoChatOn && takeTurn(chatAt_, 4000)) requests.chat(settings.autoChatText);
  if (settings.worldChatOn && takeTurn(worldChatAt_, 30000)) requests.chatWorld(settings.worldChatText);
  // Both jobs share one timer, so the zone list is asked for at most once a second and not on maps
  // without combat.
  if (!TileMap::instance().isNoCombatMap() && takeTurn(autoItemAt_, 1000)) {
    actions.autoItemStep();
    if (settings.autoZoneUpdate) requests.requestZoneList();
  }
  if (settings.autoRevive && takeTurn(reviveAt_, 1000)) actions.reviveStep();
  if (settings.focusBoss && takeTurn(bossFocusAt_, 500)) actions.focusBossStep(false);
}

// True only in a tick in which workersTick has run; a stamp from an earlier tick does not count.
bool ModWorkers::isWorking() const {
  return ModSettings::instance().automationActive && workedAt_ == GameCanvas::instance().gameTick;
}

// Waits at least the given time, then on until the workers run. Even pause(0) therefore keeps a
// coroutine from acting while the automation rests.
Routine<> ModWorkers::pause(int millis) {
  co_await delay(millis);
  while (!instance().isWorking()) co_await delay(0);
}

// Waits until the condition holds. It gives up only when the request is surely dealt with and five
// seconds have passed since the start, which leaves a change time to arrive after its request is
// settled. While the request is still open, it asks the server every five seconds instead.
Routine<bool> ModWorkers::answered(std::function<bool()> hasCome) {
  constexpr int patience = 5000;
  const int64_t sentAt = Clock::currentTimeMillis();
  int64_t askedAt = sentAt;
  while (!hasCome()) {
    const bool isOver = isSurelyHandled(sentAt);
    if (isOver && Clock::hasElapsed(sentAt, patience)) co_return false;
    if (!isOver && Clock::hasElapsed(askedAt, patience)) {
      askedAt = Clock::currentTimeMillis();
      Char::getOwnChar().askWhetherDone();
    }
    co_await pause(0);
  }
  co_return true;
}

Routine<> ModWorkers::handled(int64_t sentAt) {
  // The question makes the server show that it has got past the earlier requests. Without any
  // reply the wait still ends, through the limit in isSurelyHandled.
  if (!isSurelyHandled(sentAt)) Char::getOwnChar().askWhetherDone();
  while (!isSurelyHandled(sentAt)) co_await pause(0);
}

// One purchase per turn. For a count of 3, three turns each send a request, and the fourth starts
// the wait for the end.
void ModWorkers::buyStep() {
  ModSettings& settings = ModSettings::instance();
  if (buyLeft_ > 0) {
    buyLeft_--;
    return RequestService::instance().shopItem(Purchase::AT_ITS_PRICE, settings.autoBuyItem->templateId(), 0);
  }
  CoroutineRunner::instance().run("the end of a purchase", endPurchase());
}

// The server may still refuse the last thing, which was asked for before this step.
Routine<> ModWorkers::endPurchase() {
  co_await handled(Clock::currentTimeMillis() - 1);
  ModSettings& settings = ModSettings::instance();
  // Read again after the wait, during which the errand may have been dropped or replaced. Clearing
  // it then would stop the new purchase.
  if (!settings.autoBuyItem || instance().buyLeft_ > 0) co_return;  // refused, or another one has begun
  notify("Đã tự động mua xong " + std::to_string(settings.autoBuyCount) + " " +
         ItemUse::nameOf(settings.autoBuyItem));
  settings.autoBuyItem = nullptr;
  settings.autoBuyCount = 0;
}

void ModWorkers::statRaiseStep() {
  ModSettings& settings = ModSettings::instance();
  const int owner = settings.statRaiseOwner, stat = settings.statRaiseIndex;
  const int64_t missing = settings.statRaiseTarget - raisedValue(owner, stat);
  if (missing > 0) {
    const int steps = stepsTo(owner, stat, missing);
    // With no affordable step the goal stays, and the next turn tries again. From 955 to 1000 with
    // a gain of 1 and enough potential, it takes four tens and then five single steps.
    if (steps > 0) CoroutineRunner::instance().run("raise a value", raise(owner, stat, steps));
    return;
  }
  // The index of -1 stops further turns and also releases a raise that is still waiting.
  settings.statRaiseIndex = -1;
  settings.statRaiseTarget = 0;
  notify("Đã đạt chỉ số yêu cầu");
}

void ModWorkers::returnCheck() {
  const ModSettings& settings = ModSettings::instance();
  const TileMap& map = TileMap::instance();
  // A map or zone of -1 sets no condition. Death calls for a return even at the right place.
  const bool isElsewhere = (settings.goBackMap != -1 && settings.goBackMap != map.mapId) ||
                           (settings.goBackZone != -1 && settings.goBackZone != map.zoneId);
  // A return under way is left alone; otherwise each check would stop its travel and begin again.
  if (AutoPlaySettings::instance().isGoingBack() || !(isElsewhere || Char::getOwnChar().isDead())) return;
  // Another journey must end first, or it would lead the character away from the spot.
  TravelController::instance().stopTravel();
  AutoPlaySettings::instance().returnToSpot();
}
