/*
 * Times the wait for a map over repeated updates, asks once when it drags on, and finally releases
 * the player through `goOn`. The start time and the doubt belong to a single wait, so every way
 * out of it resets the whole object and the next wait starts afresh.
 */
#include "play/map_wait.h"

#include <utility>

#include "base/clock.h"
#include "login/connection_watch.h"
#include "net/requests/open_orders.h"
#include "play/space_travel_screen.h"
#include "play/world_screen.h"
#include "world/char/own_char.h"

namespace {

bool isAfterJourney() {
  const SpaceTravelScreen& journey = SpaceTravelScreen::instance();
  return Screen::isCurrent(&journey) && journey.hasArrived();
}

}  // namespace

void MapWait::update() {
  constexpr int patience = 10'000, longest = 15'000;  // where the server answers the question no more
  const bool isWaited = Char::getOwnChar().exitRequested || isAfterJourney();
  if (!isWaited || ConnectionWatch::instance().isLoadingMap) {
    *this = {};
    return;
  }
  if (since_ == 0) since_ = Clock::currentTimeMillis();
  if (!Clock::hasElapsed(since_, patience)) return;
  const OpenOrders& orders = OpenOrders::instance();
  if (orders.isHandled(since_) || (orders.isUnanswered() && Clock::hasElapsed(since_, longest)))
    return goOn();
  if (!std::exchange(isDoubted_, true)) Char::getOwnChar().askWhetherDone();
}

void MapWait::goOn() {
  *this = {};
  OwnChar& own = Char::getOwnChar();
  // Copied before the request is cleared; after a journey without a requested exit it becomes
  // false.
  own.exitRefused = own.exitRequested;
  own.exitRequested = false;
  if (isAfterJourney()) WorldScreen::instance().switchToMe();
}
