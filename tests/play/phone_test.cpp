// What the player sees and touches on phones.

#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/tasks/task.h"

namespace {

struct PhoneTest : PlayingTest, testing::WithParamInterface<std::pair<int, int>> {
  PhoneTest() : PlayingTest(GetParam().first, GetParam().second, true) { goTo(0); }

  OwnChar& own = Char::getOwnChar();
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Sizes, PhoneTest, testing::Values(std::pair(1280, 720), std::pair(1024, 768)));

TEST_P(PhoneTest, TheMenuOfWhoeverStandsNearIsBesideTheButtons) {
  own.task->taskId = Task::DUELS;
  own.x = TileMap::instance().pixelWidth / 2;
  press("a");  // it looks to the left, and stands further to the right in the picture
  play(60);
  const CharPtr other = std::make_shared<Char>();
  other->charId = 99;
  other->hp = other->maxHp = 100;
  other->x = own.x + 50, other->y = own.y;
  MapThings::instance().chars.push_back(other);
  own.setFocus(other);
  press("return");
  const auto& menu = WorldScreen::instance().nearbyButton.command;
  ASSERT_TRUE(waitUntil([&] { return menu != nullptr; }));
  tap(menu->x + 10, menu->y);
  EXPECT_TRUE(PanelScreen::instance().isShown);
}
