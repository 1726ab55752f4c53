/*
 * Has the practice server note an enemy for the logged-in visitor, asks for the enemy list over
 * the connection and then has the entry removed again.
 */
#include "net/requests/request_service.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "practice/people.h"
#include "support/playing_test.h"
#include "world/char/char.h"
#include "world/talk/speech_line.h"

using EnemiesTest = PlayingTest;

TEST_F(EnemiesTest, AreListedAndForgotten) {
  constexpr int redScarf = 2;
  server.with([](practice::Game& game) {
    // The const_cast is needed because heroes() is walked by const reference, while
    // rememberEnemy() changes the hero it gets.
    for (const practice::Hero& hero : game.world.heroes()) {
      if (hero.visitor)
        practice::rememberEnemy(const_cast<practice::Hero&>(hero), *game.world.find(redScarf));
    }
  });
  const auto& enemies = PanelLists::instance().enemies;
  RequestService::instance().enemy(0, -1);
  ASSERT_TRUE(waitUntil([&] { return enemies.size() == 1; }));
  EXPECT_EQ(enemies[0]->sender->name, "Khăn Đỏ");
  EXPECT_EQ(enemies[0]->text, "9.000");
  EXPECT_TRUE(enemies[0]->connected);
  RequestService::instance().enemy(2, redScarf);
  EXPECT_TRUE(waitUntil([&] { return enemies.empty(); }));
}
