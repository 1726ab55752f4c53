/*
 * Sends the own character's position when it has changed and nothing holds it back; sentX and
 * sentY keep the last one dealt with.
 */
#include <algorithm>
#include <cstdlib>

#include "base/log_wrapper.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

// What the server is told of the own character.

namespace {

// Flying costs mana with every step.
void payForFlight(OwnChar& me) {
  if (!me.canFly || me.mount.isAtHand) return;
  // Whole hundreds only: a baseMp of 250 costs 2, or 4 when transformed, and below 100 flight is
  // free.
  const int64_t cost = me.baseMp / 100 * (me.transformKind == 1 ? 2 : 1);
  me.mp = std::max<int64_t>(me.mp - cost, 0);
  me.shownMp.noteLoss();
}

}  // namespace

void Char::report() {
  OwnChar& me = getOwnChar();
  const int x = me.x, y = me.y;
  const bool heightChanged = y != me.sentY;
  if (shared().exitRequested || (x == me.sentX && !heightChanged)) return;
  if (Session::instance().isHeld || me.inTransport || y <= 0 || me.teleportMark) return;

  // Noted before the map check, so a place below the map isn't tried again until the character
  // moves.
  me.sentX = x;
  me.sentY = y;
  const auto& map = TileMap::instance();
  if (y / TileMap::TILE_SIZE >= map.height) {
    LogWrapper::error("LOI CHAR MOVE below the map");
    return;
  }
  const bool inAir = map.tileTypeAt(x / TileMap::TILE_SIZE, y / TileMap::TILE_SIZE) == 0;
  if (inAir) payForFlight(me);
  RequestService::instance().move(inAir, x, heightChanged ? std::optional(y) : std::nullopt);
  shared().moveReportCount++;
}

void Char::reportIfMoved() const {
  if (x != sentX || y != sentY) report();
}

void Char::reportIfFar() const {
  // Exactly 96 across is not yet far, but exactly 25 in height is.
  if (std::abs(x - sentX) > 96 || std::abs(y - sentY) >= 25) report();
}
