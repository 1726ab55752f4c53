#include <cstdlib>

#include "base/clock.h"
#include "base/log_wrapper.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

// What the server is told of the own character.

void OwnChar::reportPlace() {
  const bool heightChanged = y != sentY;
  if (exitRequested || (x == sentX && !heightChanged)) return;
  if (Session::instance().isHeld || inTransport || y <= 0 || isLeaping()) return;

  sentX = x;
  sentY = y;
  const auto& map = TileMap::instance();
  if (y / TileMap::TILE_SIZE >= map.height) {
    LogWrapper::error("LOI CHAR MOVE below the map");
    return;
  }
  const bool inAir = map.tileTypeAt(x / TileMap::TILE_SIZE, y / TileMap::TILE_SIZE) == 0;
  if (inAir) payForFlight();
  RequestService::instance().sendMove(inAir, x, heightChanged ? std::optional(y) : std::nullopt);
  shared().moveReportCount++;
}

// For a blow that didn't count, the server never tells where the leap has led.
bool OwnChar::isLeaping() const {
  constexpr int longest = 3000;
  return !Clock::hasElapsed(leaptAt, longest);
}

void OwnChar::reportIfFar() {
  if (std::abs(x - sentX) > 96 || std::abs(y - sentY) >= 25) reportPlace();
}

void OwnChar::askWhetherDone() const { RequestService::instance().requestLevelCaptions(race); }
