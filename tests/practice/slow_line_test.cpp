// What an impatient player does while the server's answers take their time.

#include <algorithm>
#include <tuple>

#include "automation/mod_settings.h"
#include "login/connection_watch.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "panel/zone_page.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "practice/descriptions.h"
#include "support/choose_row.h"
#include "support/playing_test.h"
#include "ui/chat_text_field.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {

// Tests on this fixture hold the server's answers back with server.delay, or leave one kind of
// request unanswered through manners.unanswered, and act in the meantime. panel and own refer to
// the client's single instances, so whatever one round leaves open there is met by the next.
struct SlowLine : PlayingTest {
  static constexpr int ANSWER = 3000;  // ms
  static constexpr int GLOVES = 12, STONES = 24;

  // Taps what a menu or a page shows, once it stands still.
  void choose(const std::string& text) {
    // Thirty steps let a sliding menu come to rest, or the tap could land where the text has just
    // been. ASSERT_TRUE leaves this helper alone: the calling test goes on after a failure.
    constexpr int slide = 30;
    ASSERT_TRUE(waitUntil([&] { return isPainted(text); })) << text;
    play(slide);
    tap(text);
  }

  // Counts slots, not pieces: a stack of 50 stones counts as 1. The bag is read on the server, so
  // a purchase that the client merely believes in doesn't count.
  int64_t countOf(int thing) {
    int64_t count = 0;
    onServer([&](practice::World&, practice::Hero& hero) {
      count = std::ranges::count(hero.character.bag, thing, &practice::Thing::id);
    });
    return count;
  }

  // Picks the tailor's option by a direct request, without her menu. Callers do this before they
  // raise the delay, so that the shop comes quickly.
  void openClothesShop() {
    constexpr int tailor = 0;
    RequestService::instance().npcOption(tailor, 0);
    choose("kiện");
  }

  // The next Return talks to her, and the answer is a menu.
  void faceTailor() {
    // Puts the hero 40 to the left of her and sets the focus by hand, without any walking. The
    // assertion comes first because npc is dereferenced right after it.
    const NpcPtr npc = MapThings::instance().findNpc(0);
    ASSERT_TRUE(npc);
    own.x = npc->x - 40;
    own.setFocus(npc);
  }

  // Until all that was asked so far is answered.
  void waitForAnswers() { playFor(std::chrono::milliseconds(ANSWER + 500)); }

  PanelScreen& panel = PanelScreen::instance();
  OwnChar& own = Char::getOwnChar();
};

}  // namespace

TEST_F(SlowLine, WhoBuysAgainBecauseNothingHappensGetsOneThing) {
  openClothesShop();
  const auto buy = [&] {
    choose("[12] Găng vải");
    choose("Mua bằng 250 vàng");
    play(30);
  };
  server.delay = ANSWER;
  buy();
  buy();
  // The notice has to come and also to go again once the answer is in. Two purchases were tried by
  // then, and one may count.
  EXPECT_TRUE(waitUntil([&] { return isPainted("Xin chờ"); }));
  EXPECT_TRUE(waitUntil([&] { return !isPainted("Xin chờ"); }));
  EXPECT_EQ(countOf(GLOVES), 1);
  server.delay = 0;
  // Without a delay, and with time to settle between them, these are two separate wishes: 1 + 2 =
  // 3.
  buy();
  settle();
  buy();
  settle();
  EXPECT_EQ(countOf(GLOVES), 3) << "on a good line both are meant";
}

TEST_F(SlowLine, NobodyReadsThatHeHasBoughtWhatWasRefused) {
  openClothesShop();
  choose("[12] Găng vải");
  // The gold goes on the server and nothing is sent, so the client still offers the purchase and
  // the refusal has to come from the server.
  onServer([](practice::World&, practice::Hero& hero) { hero.character.gold = 0; });
  server.delay = ANSWER;
  choose("Mua nhiều");
  EXPECT_TRUE(waitUntil([] { return isPainted("Nhập số lượng mua"); }));
  type("2");
  press("return");
  const auto isTold = [](const char* start) {
    return std::ranges::any_of(InfoTicker::info().bubble.queue,
                               [&](const SpeechLinePtr& line) { return line->text.starts_with(start); });
  };
  // Waiting for either ending shows a wrong success as soon as it is told, not as a wait that runs
  // out. The next line decides which of the two it was.
  EXPECT_TRUE(waitUntil([&] { return isTold("Đã dừng mua") || isTold("Đã tự động mua xong"); }));
  EXPECT_FALSE(isTold("Đã tự động mua xong"));
}

TEST_F(SlowLine, EachYesSellsWhatItsQuestionNames) {
  onServer([](practice::World&, practice::Hero& hero) {
    // This bag is also sent to the client, because the rows below are chosen from the client's own
    // list.
    hero.character.bag = {{GLOVES, 1, {}}, {STONES, 50, {}}};
    hero.send(practice::bag(hero.character));
  });
  openClothesShop();
  ASSERT_TRUE(PanelScreen::second());
  server.delay = ANSWER;
  for (const int slot : {0, 1}) {
    // Worn things come before the bag in this list, so a bag slot is moved down by their number
    // and one more: with 8 worn places, slot 0 gives 9 and slot 1 gives 10.
    chooseRow(*PanelScreen::second(), static_cast<int>(own.bodyItems.size()) + slot + 1);
    choose("Bán");
    play(20);
  }
  server.delay = 0;
  // The gloves cost 250, and a quarter of that, rounded down, is 62. Fifty stones for 3.750 are 75
  // each.
  ASSERT_TRUE(waitUntil([&] { return isPainted("Bán Găng vải lấy 62 vàng?"); }));
  waitForAnswers();  // the second question has come, too
  choose("Có");
  // If the second sale had replaced what the first question stands for, this yes would have taken
  // the stones and left the gloves.
  ASSERT_TRUE(waitUntil([&] { return countOf(GLOVES) == 0; }));
  EXPECT_EQ(countOf(STONES), 1);
  ASSERT_TRUE(waitUntil([&] { return isPainted("Bán 50 Đá mài lấy 3.750 vàng?"); }));
  choose("Không");
  settle();
  EXPECT_EQ(countOf(STONES), 1);
  EXPECT_FALSE(canvas.currentDialog);
}

TEST_F(SlowLine, WhoHammersAtSomebodyGetsOneMenuAndChoosesNothingUnseen) {
  int menus = 0;
  // Delay in ms, number of presses, and steps between them: eight presses during a long wait, then
  // two that lie further apart on a shorter one.
  for (const auto& [delay, presses, pause] : {std::tuple{1500, 8, 20}, {300, 2, 27}}) {
    SCOPED_TRACE(delay);
    faceTailor();
    server.delay = delay;
    for (int i = 0; i < presses; i++) {
      press("return");
      play(pause);
    }
    EXPECT_TRUE(waitUntil([&] { return canvas.menu->showing; }));
    settle();
    // The count of requests runs on through both rounds, so one talk per round means 1, then 2. No
    // press may choose from a menu that has just come up under it.
    EXPECT_EQ(countRequests("talkToNpc"), ++menus);
    EXPECT_EQ(countRequests("npcOption"), 0);
    canvas.menu->drop();
    play(50);
  }
}

TEST_F(SlowLine, WhoChoosesWithTwoPressesGetsNoSecondMenuOverTheAnswer) {
  using practice::Packet;
  constexpr bool opensShop = true;
  // The first question is asked by the player, the others come from the server unasked. The flag
  // tells whether the choice leads to the shop, since otherwise there is no panel to wait for.
  const std::pair<std::function<void()>, bool> questions[] = {
      {[&] { press("return"); }, opensShop},
      {[] { hear(Packet(ServerCommand::OPEN_UI_MENU).text("Cửa hàng")); }, opensShop},
      {[] { hear(Packet(ServerCommand::SERVER_MENU).text("").byte(1).text("Ước").int16(1)); }, false},
      {[] { hear(Packet(ServerCommand::INPUT_PROMPT).text("Mã quà").int16(7)); }, false},
  };
  for (const auto& [ask, isShop] : questions) {
    server.delay = 0;
    faceTailor();
    ask();
    ASSERT_TRUE(waitUntil([&] { return canvas.isCovered(); }));
    play(50);
    // The question came without delay, but its answer takes 600 ms, so the second press falls
    // between the choice and the answer.
    server.delay = 600;
    for (int i = 0; i < 2; i++) {
      press("return");
      play(20);
    }
    EXPECT_TRUE(!isShop || waitUntil([&] { return panel.isShown; }));
    settle();
    // The count covers all rounds: the first talks to her once, the others get their question
    // through hear. She is in focus each time, so a second press that talked to her again would
    // make it 2.
    EXPECT_EQ(countRequests("talkToNpc"), 1);
    EXPECT_FALSE(canvas.menu->showing);
    canvas.menu->drop();
    panel.hideNow();
  }
}

TEST_F(SlowLine, WhoPressesALittleEarlyIsNotHeldUpForLong) {
  // All in steps. A turn of the loop costs 8 + 2 = 10, so the menu has to react by the third
  // press, at 30; a fourth would give 40 and miss the limit of 35. far ends the loop if it doesn't
  // react at all.
  constexpr int pause = 8, ofAPress = 2, soon = 35, far = 200;
  for (const int delay : {0, 600}) {
    SCOPED_TRACE(delay);
    faceTailor();
    server.delay = delay;
    press("return");
    ASSERT_TRUE(waitUntil([&] { return canvas.menu->showing; }));
    int passed = 0;
    for (; !canvas.menu->isPerforming() && passed < far; passed += pause + ofAPress) {
      play(pause);
      press("return");
    }
    EXPECT_LT(passed, soon);
    server.delay = 0;
    // As long as the choice is open, she isn't talked to again.
    const auto& orders = OpenOrders::instance();
    EXPECT_TRUE(waitUntil([&] { return panel.isShown && !orders.isOpen(RequestCommand::NPC_SAY_OPTIONS); }));
    panel.hideNow();
    play(50);
  }
}

TEST_F(SlowLine, NobodyIsLedOnFromAMapThatHeHasNotSeen) {
  constexpr int hill = 1, moment = 25;
  play(moment);
  server.delay = 1500;
  press("l");
  ASSERT_TRUE(waitUntil(
      [&] { return TileMap::instance().mapId == hill && !ConnectionWatch::instance().isLoadingMap; }));
  // A press straight after loading must leave him where he is. The same key works again 25 steps
  // later.
  const int x = own.x;
  press("l");
  EXPECT_EQ(own.x, x);
  play(moment);
  press("l");
  EXPECT_NE(own.x, x);
}

TEST_F(SlowLine, WhatWasAskedForOpensOnce) {
  const auto& zones = ZonePage::zones();
  server.delay = 1500;
  for (int i = 0; i < 3; i++) press("m");
  hold("right");
  play(10);
  release("right");
  EXPECT_TRUE(waitUntil([&] { return panel.isShown; }));
  EXPECT_FALSE(zones.empty());
  panel.hideNow();
  // These 3500 ms outlast the delay of 1500 ms, so the answer to a repeated request would have
  // opened the panel again by now.
  waitForAnswers();
  EXPECT_EQ(countRequests("requestZoneList"), 1);
  EXPECT_FALSE(panel.isShown);
}

// Some servers do at once what is easy, and the rest when they have time.
TEST_F(SlowLine, WhatWasAskedForOpensThoughTheServerHasDoneOtherThingsFirst) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestZoneList"}; });
  press("m");
  settle();
  waitForAnswers();
  const practice::Packet list =
      practice::Packet(ServerCommand::OPEN_UIZONE).byte(1).byte(0).byte(0).byte(1).byte(9).byte(0);
  // The same list comes twice. The first answers the press, however late; nobody has asked for the
  // second, so the panel stays closed.
  for (const bool isAskedFor : {true, false}) {
    hear(list);
    EXPECT_EQ(panel.isShown, isAskedFor);
    play(30);
    panel.hideNow();
  }
}

TEST_F(SlowLine, NothingBlinksAtAnAnswerThatTakesASecond) {
  constexpr int nearlyASecond = 45;  // on a busy machine, the answer may take longer
  ASSERT_TRUE(waitUntil([] { return !isPainted("Khu vực 0"); })) << "the name of the map would cover it";
  server.delay = 500;
  press("m");
  for (int i = 0; i < nearlyASecond; i++) {
    EXPECT_FALSE(isPainted("Xin chờ"));
    playStep();
  }
  EXPECT_TRUE(waitUntil([&] { return panel.isShown; }));

  server.delay = 1000;
  bool hasBlinked = false;
  // hasBlinked starts afresh in each round, so a notice in the first is forgiven and the second
  // decides.
  for (int i = 0; i < 2; i++) {
    panel.hideNow();
    settle();
    hasBlinked = false;  // the first answer tells how long this line takes
    press("m");
    for (int step = 0; step < 80; step++) {
      hasBlinked |= isPainted("Xin chờ");
      playStep();
    }
  }
  EXPECT_FALSE(hasBlinked);
}

TEST_F(SlowLine, NothingLiesOverAJourney) {
  using practice::Packet;
  ASSERT_TRUE(waitUntil([] { return !isPainted("Khu vực 0"); })) << "the name of the map would cover it";
  // An item that is used without an answer leaves an order open, and that could bring up the
  // notice during the journey.
  server.with([](practice::Game& game) { game.manners.unanswered = {"useItem"}; });
  for (const Packet& journey : {Packet(ServerCommand::TRANSPORT_NOW).int16(100).byte(0),
                                Packet(ServerCommand::SHIP_TRAVEL).int32(own.charId).byte(1)}) {
    SCOPED_TRACE(static_cast<int>(journey.command()));
    WorldScreen::instance().switchToMe();
    RequestService::instance().useItem(0, 1, 0, -1);
    hear(journey);
    if (!WorldScreen::isCurrent()) settle();  // aboard a ship, the client hears no answer
    bool isCovered = false;
    for (int i = 0; i < 100; i++) {
      playStep();
      isCovered |= isPainted("Xin chờ");
    }
    EXPECT_FALSE(isCovered);
  }
}

TEST_F(SlowLine, ALineThatIsBegunAtAGateIsWrittenOnTheNextMap) {
  const int map = TileMap::instance().mapId;
  const auto switches = [] {
    const ModSettings& settings = ModSettings::instance();
    return std::tuple(settings.slaughterMobs, settings.goBack, settings.autoAttack, settings.statRaiseIndex);
  };
  const auto before = switches();
  const auto write = [&](const std::string& letters) {
    // Each letter is a key event of its own with one step after it, so the typing goes on while
    // the map is being changed.
    for (const char letter : letters) {
      engine::InputEvent key{engine::InputEvent::Kind::keyDown, {letter}, {letter}};
      engine::stepProgram(program, 1, {key});
    }
  };
  const auto& gates = TileMap::instance().gates;
  const auto gate = std::ranges::find(gates, false, [](const auto& each) { return each->isEntry; });
  ASSERT_NE(gate, gates.end());
  server.delay = 700;
  own.x = ((*gate)->minX + (*gate)->maxX) / 2;
  own.y = (*gate)->maxY;
  EXPECT_TRUE(waitUntil([] { return OpenOrders::instance().isBlocking(); }));
  write("rts slau");
  EXPECT_TRUE(waitUntil([&] { return TileMap::instance().mapId != map; }));
  write("bhk");
  // The r is not part of the line: "rts slau" leaves "ts slau", and "bhk" from the next map is
  // added to it. The settings show that no letter was taken for a shortcut.
  EXPECT_EQ(ChatTextField::instance().unsentLine(), "ts slaubhk");
  EXPECT_EQ(switches(), before);
}

// What the server opens may belong to an order long ago, or to none.
TEST_F(SlowLine, WhateverTheServerOpensIsShown) {
  using practice::Packet;
  using enum ServerCommand;
  constexpr int tailor = 0;
  const auto hasMenu = [&] { return canvas.menu->showing; };
  const auto hasScreen = [] { return !WorldScreen::isCurrent(); };
  const struct {
    Packet message;
    std::function<bool()> isShown;
  } cases[] = {
      {Packet(SERVER_MENU).text("").byte(1).text("Ước").int16(1), hasMenu},
      {Packet(SERVER_MENU_ONE).text("Ước"), hasMenu},
      {Packet(NPC_SAY_OPTIONS).int16(tailor).text("Sao?").byte(1).text("Ước"), hasMenu},
      {Packet(OPEN_UI_MENU).text("Ước"), hasMenu},
      {Packet(INPUT_FORM).text("Mã quà").byte(1).text("Mã").byte(2), hasScreen},
      {Packet(LUCKY_WHEEL, 0).byte(1).int16(1030).byte(0).int32(1000).int16(-1), hasScreen},
  };
  own.setFocus(MapThings::instance().findNpc(tailor));
  server.with([](practice::Game& game) { game.manners.unanswered = {"useItem"}; });
  for (const auto& [message, isShown] : cases) {
    // The age of the unanswered order in steps. What the server opens has to appear whether that
    // order is fresh or old, and right at the message, with no step in between.
    for (const int steps : {2, 25, 500}) {
      SCOPED_TRACE(std::to_string(static_cast<int>(message.command())) + " after " + std::to_string(steps));
      RequestService::instance().useItem(0, 1, 0, -1);
      hear(Packet(ICON_TIMER).int16(1).int16(10));
      panel.open(PanelScreen::TYPE_CHARACTER);
      panel.show();
      play(steps);
      panel.hideNow();
      hear(message);
      EXPECT_TRUE(isShown());
      canvas.menu->drop();
      WorldScreen::instance().switchToMe();
    }
  }
}
