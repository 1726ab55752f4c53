/*
 * Gives the automation tests their shared ways to act as a player. A test can send a wish as a
 * chat line that begins with "!", walk through the mod menu by captions, or let a travel run to
 * its end, and then look for text in the last painted frame.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
#include "play/mod/mod_menu.h"
#include "support/playing_test.h"
#include "ui/menu.h"
#include "world/map/tile_map.h"

struct AutomationTest : PlayingTest {
  using PlayingTest::PlayingTest;
  ModSettings& settings = ModSettings::instance();
  const TileMap& map = TileMap::instance();
  void wishFor(const std::string& wish) { RequestService::instance().chat("!" + wish); }
  // Somewhere in a line of the last frame.
  static bool isShown(const std::string& text) {
    return std::ranges::any_of(engine::paintedTexts(), [&](const engine::TextPlace& line) {
      return line.text.find(text) != line.text.npos;
    });
  }
  void choose(const std::vector<std::string>& captions) {
    ModMenu::openModMenu();
    for (const std::string& caption : captions) pick(caption);
  }
  // In the menu that is shown.
  void pick(const std::string& caption) {
    // The list is copied, because performing an entry may fill the menu anew while the entry is
    // still in use. A missing caption ends only this method, so a caller goes on after the
    // failure.
    const std::vector<CommandPtr> entries = canvas.menu->commands;
    const auto entry =
        std::ranges::find(entries, caption, [](const CommandPtr& each) { return each->caption; });
    ASSERT_TRUE(canvas.menu->showing && entry != entries.end()) << caption;
    canvas.menu->finishClose();
    (*entry)->perform();
  }
  void travelTo(int mapId) {
    TravelController::instance().startTravel(mapId);
    EXPECT_TRUE(waitUntil([&] { return map.mapId == mapId && !ConnectionWatch::instance().isLoadingMap; }));
    EXPECT_TRUE(waitUntil([] { return !TravelController::instance().travelActive; }));
  }
};
