/*
 * Brings the own character back to a saved map, zone and position, as one named routine that
 * CoroutineRunner resumes piece by piece. A dead character is first returned home, where beans and
 * dropped items are collected; then the travel controller is started and watched until the map is
 * right, and the zone change and the jump follow. The settings are read anew at each use, because
 * the player may change or clear them during a wait.
 */
#include "automation/way_back.h"

#include "automation/jump.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/travel/travel_controller.h"
#include "net/map_id.h"
#include "net/requests/request_service.h"
#include "net/tree_step.h"
#include "ui/game_canvas.h"
#include "ui/input_field.h"
#include "ui/key_map.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/npc/bean_tree.h"

namespace {

const ModSettings& settings() { return ModSettings::instance(); }

constexpr const char* WAY_BACK = "return to the saved place";

bool isInItsZone() {
  // -1 accepts whatever zone the character is in, so goBack then sends no zone request.
  const int zone = settings().goBackZone;
  return zone == -1 || zone == TileMap::instance().zoneId;
}

// Confirms what the harvest has brought up.
void pressFire() {
  GameCanvas::instance().onKeyPress(KEY_FIRE);
  GameCanvas::instance().onKeyRelease(KEY_FIRE);
}

Routine<> goHome() {
  // A fixed wait, not an answer: goBack looks at the character and the map again afterwards.
  constexpr int journey = 5000;
  RequestService::instance().returnTownDead();
  co_await ModWorkers::pause(journey);
}

// The beans of the tree at home, and what lies there.
Routine<> collectAtHome() {
  const MapThings& things = MapThings::instance();
  const BeanTree* const tree = things.beanTree.get();
  const int home = MapId::home(Char::getOwnChar().race);
  if (tree && !tree->upgrading && tree->beans > 0 && TileMap::instance().mapId == home) {
    const GameCanvas& canvas = GameCanvas::instance();
    // Read before the request, because the harvest itself may bring something up on the canvas.
    const bool wasCovered = canvas.isCovered();
    const int64_t playerPressedAt = canvas.lastInputTime;
    RequestService::instance().requestMagicTree(TreeStep::HARVEST);
    co_await ModWorkers::pause(500);
    // Input during the half second, or an open keyboard, means that the fire key would land in
    // whatever the player is using.
    const bool isPlayerBusy = canvas.lastInputTime != playerPressedAt || InputField::withKeyboard();
    if (!wasCovered && !isPlayerBusy) pressFire();
    co_await ModWorkers::pause(1000);
  }
  // The list can change during the pauses, so its size is read again for each item, and the id is
  // copied before the first pause.
  for (size_t i = 0; i < things.items.size(); i++) {
    if (things.items[i]->isThrownAway) continue;
    const int id = things.items[i]->mapItemId;
    Char::getOwnChar().placeAt(things.items[i]->x, Char::getOwnChar().y);
    Char::getOwnChar().reportPlace();
    co_await ModWorkers::pause(1000);
    RequestService::instance().pickItem(id);
    co_await ModWorkers::pause(1000);
  }
}

// False when the travel has given up, or the player has sent it elsewhere.
bool isTravellingBack() {
  const TravelController& travel = TravelController::instance();
  return travel.travelActive && travel.targetMap == settings().goBackMap;
}

}  // namespace

bool AutoPlaySettings::isGoingBack() const { return CoroutineRunner::instance().isRunning(WAY_BACK); }

// goBack() only makes a suspended routine. If one already runs under this name, run() refuses the
// new one, which is destroyed without having taken a step.
void AutoPlaySettings::returnToSpot() { CoroutineRunner::instance().run(WAY_BACK, goBack()); }

// Ends the routine only; a travel that it has started belongs to TravelController and is not
// stopped here.
void AutoPlaySettings::stayHere() { CoroutineRunner::instance().stop(WAY_BACK); }

Routine<> AutoPlaySettings::goBack() {
  const TileMap& map = TileMap::instance();
  co_await ModWorkers::pause(1000);
  if (Char::getOwnChar().isDead()) co_await goHome();
  if (TileMap::isHome(map.mapId)) co_await collectAtHome();

  // Once the player has switched it off, no map is saved.
  if (settings().goBackMap != -1) TravelController::instance().startTravel(settings().goBackMap);
  // Ends on arrival or when the saved map is cleared; death on the way leads home first, and then
  // the travel is checked again.
  while (settings().goBackMap != -1 && settings().goBackMap != map.mapId) {
    if (Char::getOwnChar().isDead()) {
      co_await goHome();
    } else if (isTravellingBack()) {
      co_await ModWorkers::pause(200);
    } else {
      co_return;  // the next check begins anew
    }
  }
  co_await ModWorkers::pause(1000);
  while (!isInItsZone()) {
    if (Char::getOwnChar().isDead()) {
      co_await goHome();
    } else {
      RequestService::instance().changeZone(settings().goBackZone);
      // Death ends the wait too, so that the loop can return the character home before it asks
      // again.
      co_await ModWorkers::answered([] { return isInItsZone() || Char::getOwnChar().isDead(); });
    }
  }
  co_await ModWorkers::pause(1000);
  while (Char::getOwnChar().isAboard()) co_await ModWorkers::pause(200);
  // A cleared map also ends the travel loop above, and the saved position means nothing without
  // it.
  if (settings().goBackMap == -1) co_return;
  jumpTo(settings().goBackX, settings().goBackY);
  Char::getOwnChar().autoAttackArmed = true;
}
