// What a player does with the practice world, through the client's own buttons.

#include "panel/panel_screen.h"
#include "support/playing_test.h"
#include "world/char/char.h"

namespace {

struct PracticePlay : PlayingTest {
  PanelScreen& panel = *canvas.panel;
  Char& own = Char::getOwnChar();
};

}  // namespace

TEST_F(PracticePlay, TheLeaderTakesApplicantsIn) {
  constexpr int clanTab = 3, firstResident = 1;
  int clanId = 0;
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.task = std::ssize(practice::tasks()) - 1;
    hero.send(practice::describeTask(hero.character));
  });
  server.with([&](practice::Game& game) {
    practice::Clan& clan = game.clans.found("Hội Gió", 0, own.charId, 0);
    clanId = clan.id;
    for (const int32_t applicant : {firstResident, firstResident + 1}) {
      clan.board.push_back({practice::ClanNote::REQUEST, game.clans.newNote(), applicant, 1'000'000'000});
    }
    practice::sendClan(game, *game.world.find(own.charId));
  });
  ASSERT_TRUE(waitUntil([&] { return own.clan != nullptr; }));
  panel.openCharacterSheet();
  panel.show();
  play(30);
  panel.tab = clanTab;
  panel.openTab();
  play(30);
  tap("Nhận");
  EXPECT_TRUE(waitUntil([] { return isPainted("Diều Giấy đã vào bang"); }));
  tap("Hủy");
  EXPECT_TRUE(waitUntil([] { return isPainted("Khăn Đỏ không được nhận vào bang"); }));
  EXPECT_FALSE(isPainted("Nhận"));
  server.with([&](practice::Game& game) {
    EXPECT_TRUE(game.clans.find(clanId)->find(firstResident));
    EXPECT_FALSE(game.clans.find(clanId)->find(firstResident + 1));
  });
}
