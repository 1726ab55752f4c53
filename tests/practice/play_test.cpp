// What a player does with the practice world, through the client's own buttons.

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "practice/descriptions.h"
#include "practice/tasks.h"
#include "support/playing_test.h"
#include "world/char/char.h"
#include "world/item/item.h"
#include "world/world_screen.h"

namespace {

struct PracticePlay : PlayingTest {
  PanelScreen& panel = *canvas.panel;
  Char& own = Char::getOwnChar();
  RequestService& requests = RequestService::instance();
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
    for (const int32_t applicant : {firstResident + 1, firstResident}) {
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

TEST_F(PracticePlay, FollowersComeAndGo) {
  constexpr int teacher = 17, goHome = 3;
  onServer([](practice::World&, practice::Hero& hero) { hero.character.power = 9000; });
  goTo(5);
  const auto isSeen = [&] { return WorldScreen::findCharById(-own.charId) != nullptr; };
  requests.npcOption(teacher, 0);
  EXPECT_TRUE(waitUntil([&] { return own.hasDisciple && isSeen(); }));
  goTo(6);
  EXPECT_TRUE(waitUntil(isSeen)) << "it comes along";
  requests.petOrder(goHome);
  EXPECT_TRUE(waitUntil([&] { return !isSeen(); }));

  goTo(5);
  requests.npcOption(teacher, 1);
  EXPECT_TRUE(waitUntil([&] { return own.hasPartner; }));
  onServer([](practice::World&, practice::Hero& hero) { hero.character.bag[7] = {12, 1}; });
  requests.moveItem(8, 7);
  const auto& gloves = Char::getSecondCompanion().bodyItems;
  EXPECT_TRUE(waitUntil([&] { return gloves.size() > practice::GLOVES && gloves[practice::GLOVES]; }));
  requests.moveItem(9, practice::GLOVES);
  EXPECT_TRUE(waitUntil([&] { return !gloves[practice::GLOVES]; }));
}

TEST_F(PracticePlay, TheFunctionPageOpensTheZones) {
  constexpr int functionTab = 3;
  panel.openCharacterSheet();
  panel.show();
  panel.tab = functionTab;
  panel.openTab();
  play(30);
  tap("Đổi khu vực");
  EXPECT_TRUE(waitUntil([&] { return panel.isShown && panel.type == PanelScreen::TYPE_ZONES; }));
  EXPECT_GT(panel.rowCount(), 0);
}

TEST_F(PracticePlay, CrystallizingEndsAtTheWantedStar) {
  constexpr int slot = 7, wanted = 2;
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.gold = 2'000'000'000;
    hero.character.bag[slot] = {12, 1};
    hero.send(practice::bag(hero.character));
    hero.send(practice::money(hero.character));
  });
  goTo(5);
  ASSERT_TRUE(waitUntil([&] { return own.bagItems.size() > slot && own.bagItems[slot]; }));
  ModActions& actions = ModActions::getInstance();
  actions.crystalItem = own.bagItems[slot];
  actions.crystalTarget = wanted;
  panel.combineList = {own.bagItems[slot]};
  ModSettings::getInstance().autoCrystallize = true;
  actions.startCrystallizing();
  EXPECT_TRUE(waitUntil([&] { return actions.crystalTarget == -1; }));
  onServer([](practice::World&, practice::Hero& hero) {
    const auto& options = hero.character.bag[slot].options;
    EXPECT_EQ(std::ranges::count(options, std::array{107, wanted}), 1);
  });
}

TEST_F(PracticePlay, NobodyFightsAloneUntilTheServerAllowsIt) {
  EXPECT_FALSE(WorldScreen::shared().autoFightEnabled);
  requests.chat("!auto 1");
  EXPECT_TRUE(waitUntil([] { return WorldScreen::shared().autoFightEnabled; }));
}

TEST_F(PracticePlay, TheAutomaticWheelEndsWithAFullBag) {
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.gold = 2'000'000'000;
    for (practice::Thing& slot : hero.character.bag) {
      if (!slot) slot = {12, 1};
    }
    hero.send(practice::money(hero.character));
  });
  goTo(45);
  ModSettings& settings = ModSettings::getInstance();
  settings.autoWheel = true;
  ModActions::getInstance().startWheel();
  EXPECT_TRUE(waitUntil([&] { return !settings.autoWheel; }));
  onServer([](practice::World&, practice::Hero& hero) { EXPECT_EQ(hero.character.gold, 2'000'000'000); });
}
