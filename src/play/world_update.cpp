/*
 * Advances the play screen by one frame. Automation goes first, then the fight and the digit roll,
 * and after them the map and the HUD inside one guarded block. The move report works with a start
 * time in the shared world state and a counter on the character, both of which it clears after a
 * report. Falls and deaths arrive as flags on the own character, which the HUD step reads and
 * clears.
 */
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/travel/travel_controller.h"
#include "base/clock.h"
#include "base/guarded.h"
#include "graphics/image_cache.h"
#include "graphics/small_image_table.h"
#include "net/map_id.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "play/info_ticker.h"
#include "play/mod/auto_attack.h"
#include "play/mod/granted_fight.h"
#include "play/mod/mod_status_panel.h"
#include "play/mod/slaughter.h"
#include "play/timed_prompt.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/effect_layers.h"
#include "world/effects/screen_effects.h"
#include "world/item/item_timer.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"

void WorldScreen::update() {
  runAutomation();
  goOnFighting();
  updateDigitRoll();
  if (everyNth(1000) && GameCanvas::instance().lowGraphic) SmallImageTable::purge();

  guarded("WorldScreen::update", [this] {
    reportMoveTime();
    updateMap();
    updateHud();
    ModStatusPanel::instance().layOut();
  });
  // True at ticks 1000, 5000, 9000 and so on, so the check does not run at tick 0.
  if (GameCanvas::instance().gameTick % 4000 == 1000) ImageCache::checkDelHash(10, false);
  EffectLayers::updateAll();
}

void WorldScreen::runAutomation() {
  // Named so that it lives until the function returns, also by the early return below. An unnamed
  // object would end on this line, before the ticks run.
  const OpenOrders::ByItself automation;
  if (ModSettings::instance().automationActive) {
    guarded("ModWorkers::workersTick", [] { ModWorkers::instance().workersTick(); });
    if (ModSettings::instance().autoAttack)
      guarded("AutoAttack::tick", [] { AutoAttack::instance().tick(); });
    ModStatusPanel::instance().scrollAnnouncement();
  }
  // Travel silences only AutoPlay; the workers and the auto attack have had their tick by now.
  // AutoPlay does not depend on automationActive either.
  if (TravelController::instance().travelActive) return;
  guarded("AutoPlay::tick", [] { AutoPlay::instance().tick(); });
}

void WorldScreen::updateDigitRoll() {
  if (!digitRoll.update()) return;
  sideText.clear();
  InfoTicker::info().addInfo(digitRoll.caption());
}

// The server learns how long 100 moves took.
void WorldScreen::reportMoveTime() {
  constexpr int movesPerReport = 100;
  Shared& world = shared();
  int& count = Char::shared().moveReportCount;
  // No move has been counted yet, so the start stays 0 and standing still before the first move is
  // not timed.
  if (count == 0) {
    world.moveReportStart = 0;
    return;
  }
  const int64_t now = Clock::currentTimeMillis();
  if (world.moveReportStart == 0) world.moveReportStart = now;
  if (count < movesPerReport) return;
  // Whole seconds, rounded down: 25999 ms are sent as 25.
  RequestService::instance().sendElapsedSeconds(static_cast<int>((now - world.moveReportStart) / 1000));
  count = 0;
  world.moveReportStart = 0;
}

void WorldScreen::updateMap() {
  if (everyNth(100) && TileMap::instance().mapId == MapId::TREASURE_CAVE) Camera::instance().shake(30);
  if (!ScreenEffects::instance().isCovered) Camera::instance().follow();
  MapThings::instance().step();
  nearbyButton.update();
  // Works on a copy of the pointer, so the call goes on with the same one even if timedPrompt is
  // changed during the update.
  if (const auto prompt = timedPrompt) prompt->update();
  mapTouch.update();
  InfoTicker::info().update();
  InfoTicker::chat().update();
}

// What has happened to the own character.
void WorldScreen::takeNotes(OwnChar& own) {
  // Reads and clears the flag in one step, so one fall drops the targets once and not on each
  // later frame.
  if (std::exchange(own.hasFallen, false)) {
    PanelScreen::instance().targetChar.reset();
    Trade::instance().person.reset();
  }
  if (std::exchange(own.hasDied, false)) resetView();
}

void WorldScreen::updateHud() {
  shared().buttons.followOptions();
  // Comes before the bars and focus actions, so a fall or death has been dealt with when they
  // update.
  takeNotes(Char::getOwnChar());
  statusBars.update();
  focusActions.update();
  ScreenEffects& effects = ScreenEffects::instance();
  effects.keepSummonInView();
  Camera::instance().updateShake();
  captcha.update();
  effects.update();
  ItemTimer::updateAll();
  banner.update();
}
