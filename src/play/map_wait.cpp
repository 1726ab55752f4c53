#include "play/map_wait.h"

#include "base/clock.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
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
  constexpr int patience = 10'000;
  const bool isWaited = Char::getOwnChar().exitRequested || isAfterJourney();
  if (!isWaited || ConnectionWatch::instance().isLoadingMap) {
    *this = {};
    return;
  }
  const int64_t now = Clock::currentTimeMillis();
  if (askedAt_ == 0) askedAt_ = now;
  if (isDoubted_ || now - askedAt_ < patience) return;
  isDoubted_ = true;
  RequestService::instance().requestLevelCaptions(Char::getOwnChar().race);
}

void MapWait::answered() {
  if (!isDoubted_) return;
  *this = {};
  OwnChar& own = Char::getOwnChar();
  own.exitRefused = own.exitRequested;
  own.exitRequested = own.autoMoving = false;
  if (isAfterJourney()) WorldScreen::instance().switchToMe();
}
