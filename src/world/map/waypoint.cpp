#include "world/map/waypoint.h"

#include "net/map_id.h"
#include "net/race.h"
#include "net/requests/request_service.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"

void Waypoint::add(int minX, int minY, int maxX, int maxY, bool isEntry, bool isRaceGate,
                   const std::string& name) {
  const auto gate = std::make_shared<Waypoint>();
  gate->minX = minX;
  gate->minY = minY;
  gate->maxX = maxX;
  gate->maxY = maxY;
  gate->isEntry = isEntry;
  gate->isRaceGate = isRaceGate;
  if (gate->isHiddenHere()) return;
  gate->addLabel(name);
  TileMap::instance().gates.push_back(gate);
}

// Homes hide their back door, starting villages the gates of the other races.
bool Waypoint::isHiddenHere() const {
  const auto& map = TileMap::instance();
  if (TileMap::isHome(map.mapId)) return minX >= 0 && minX <= 24;
  if (map.isBottomExitMap()) return minY >= 151;
  const auto isVillageOf = [&](int race) { return map.mapId == MapId::village(race); };
  const bool isVillage =
      isVillageOf(Race::TRAVELLER) || isVillageOf(Race::MARSH) || isVillageOf(Race::TINKERER);
  return isRaceGate && isVillage && !isVillageOf(Char::getOwnChar().race);
}

void Waypoint::addLabel(const std::string& name) {
  const auto& map = TileMap::instance();
  const int middle = minX + (maxX - minX) / 2;
  int x = minX, y = minY - 24;
  auto pass = &Waypoint::walkThrough;
  if (map.isBottomExitMap() || map.mapId == MapId::TOWER_FOOT) {
    x = middle;
    y = maxY - (minX < 101 ? 48 : 24);
  } else if (isEntry || isRaceGate) {
    pass = &Waypoint::enter;
    y = minY - 16;
    if (!map.isRaceStartMap()) {
      x = middle;
      if (minY == 0) y = 32;
    }
  }
  label = std::make_shared<HintPopup>(name, x, y);
  // The label may be pressed a moment longer than the gate is there.
  label->command = std::make_shared<Command>("", [gate = weak_from_this(), pass] {
    if (const auto open = gate.lock()) (open.get()->*pass)();
  });
  label->groundY = maxY;
  label->autoShow = true;
  label->visible = false;
  if (isEntry) label->showDelay = -40;  // it opens with its name: who has just come in isn't led back
  HintPopup::add(label);
}

void Waypoint::walkTo(int y) const {
  auto& player = Char::getOwnChar();
  const int x = (minX + maxX) / 2;
  player.moveTo(x, y);
  player.direction = player.x <= x ? 1 : -1;
}

void Waypoint::walkThrough() {
  Char::getOwnChar().autoAttackArmed = false;
  walkTo(minY + 24 < maxY ? (minY + maxY) / 2 : maxY);
  Char::getOwnChar().reportPlace();
}

void Waypoint::requestPassage() const {
  RequestService& requests = RequestService::instance();
  if (isRaceGate) {
    requests.requestGateChangeSpecial();
  } else {
    requests.requestGateChange();
  }
}

// From further away the player walks there first and tries again.
void Waypoint::enter() {
  auto& player = Char::getOwnChar();
  if (player.exitRequested) return;
  player.autoAttackArmed = false;
  const Waypoint* const gate = player.gateAtFeet();
  if (!gate) {
    walkTo(maxY);
    // It holds the gate: the map may change before the player arrives.
    player.pendingCommand = [here = shared_from_this()] { here->enter(); };
    return;
  }
  player.reportPlace();
  gate->requestPassage();
  player.exitRequested = true;
  GameCanvas::instance().clearKeyHold();
}
