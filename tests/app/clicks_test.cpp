// A finger that comes down twice, wherever it does.

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "login/server_list.h"
#include "net/requests/open_orders.h"
#include "panel/shop.h"
#include "panel/trade.h"
#include "panel/zone_page.h"
#include "play/mod/mod_status_panel.h"
#include "practice/packet.h"
#include "support/panel_test.h"
#include "support/world_test.h"
#include "ui/chat_text_field.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

// A client for one way to click, so that all of them begin alike.
struct Clicker : PagesTest {
  // googletest leaves TestBody abstract; with an empty one a Clicker can be made as a plain
  // object, and each run gets a fixture of its own.
  void TestBody() override {}

  void overTrade() {
    own.purse.gold = 50;
    panel.open(PanelScreen::TYPE_TRADE);
    Trade::instance().partner.money = 9;
    show();
  }
  void overMessage() {
    // The trade stays open beneath, so a second tap that slips through the message would act
    // there.
    overTrade();
    canvas.startOKDlg("Tin");
    steps(1);
  }
  void overTypedMoney() {
    overTrade();
    choose("0 vàng");
    type("50");
  }
  // The first answer opens a second question, and confirming that one would send leaveClan. A
  // repeated tap that counts twice shows up as that request.
  void overQuestion() {
    canvas.startYesNoDlg("Mua?", [] {
      GameCanvas::instance().startYesNoDlg("Thật không?", [] { RequestService::instance().leaveClan(); });
    });
    steps(1);
  }
  void overBag() {
    for (int i = 0; i < 8; i++) own.bagItems.push_back(item("Áo " + std::to_string(i)));
    sheet(BAG)();
    show();
  }
  void overClan() {
    own.clan = std::make_shared<Clan>();
    own.clanPosition = 2;
    ClanBook::instance().members.resize(2);
    ClanBook::instance().members[0].name = "Gió";
    sheet(CLAN)();
    show();
  }
  void overShop() {
    const ItemPtr ware = item("Áo");
    ware->priceGold = ware->priceGems = 5;
    Shop::instance().goods = {{ware}};
    panel.tabTable[PanelScreen::TYPE_SHOP] = {{"Bán"}};
    own.purse.gems = own.purse.gold = 50;
    panel.open(PanelScreen::TYPE_SHOP);
    show();
  }
  void overFunctions() {
    own.purse.gems = 5;
    sheet(FUNCTIONS)();
    show();
  }
  void overOrders() {
    constexpr int orders = 2;
    panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = orders;
    panel.open(PanelScreen::TYPE_DISCIPLE);
    show();
  }
  void atNineServers() {
    std::string list;
    // All nine lead to the same practice server; the entries end with a comma each and "0,0"
    // closes the list.
    for (const char* name : {"A", "B", "C", "D", "E", "F", "G", "H", "I"}) {
      list += name + (":127.0.0.1:" + std::to_string(server.port()) + ":0,");
    }
    ServerList::instance().parseServerList(list + "0,0");
    LoginMenuScreen::showLoginMenu();
    steps(1);
  }

  // What the server has heard and the player sees in the end.
  Lines click(const Lines& captions, const std::vector<int>& pauses) {
    // Every run is watched for 130 steps after the first click, whatever the pauses: five of 14
    // use up 70 and leave 60. The pauses together must not exceed 130, or the runs would no longer
    // end at the same moment.
    constexpr int untilAllIsOver = 130;
    for (size_t i = 0; i + 1 < captions.size(); i++) choose(captions[i]);
    // Forgets the requests made on the way, so that the result holds only those that followed the
    // last caption.
    asked();
    tap(captions.back());
    int passed = 0;
    for (const int pause : pauses) {
      tapAgain(pause);
      passed += pause;
    }
    steps(untilAllIsOver - passed);
    waitUntil([] { return !OpenOrders::instance().isWaitShown(); });
    // Without a session there is nothing to ask, and the line in its place keeps such an end apart
    // from a server that heard nothing.
    Lines result = Session::instance().state() != SessionState::Idle ? asked() : Lines{"no server"};
    // The clock would differ between two runs that are otherwise alike.
    const std::string clock = ModStatusPanel::clock().text;
    for (const engine::TextPlace& place : engine::paintedTexts()) {
      if (place.text != clock) result.push_back(place.text);
    }
    return result;
  }
};

// What the clan hears of a member who wishes for five beans.
practice::Packet newsOfWish(int id, int given) {
  return practice::Packet(ServerCommand::CLAN_MESSAGE)
      .byte(ClanMessage::DONATION)
      .int32(id)
      .int32(9)
      .text("")
      .byte(0)
      .int32(0)
      .byte(given)
      .byte(5)
      .byte(0);
}

struct ClickCase {
  const char* name;
  void (Clicker::*begin)();
  std::vector<std::string> captions;  // the last one is clicked once or more
};

class ClickTest : public testing::TestWithParam<ClickCase> {};

}  // namespace

TEST_P(ClickTest, OneAndTwoComeToTheSame) {
  const auto click = [](const std::vector<int>& pauses) {
    // A new client for each run, gone before the next begins, so nothing from one way of clicking
    // reaches another.
    Clicker clicker;
    (clicker.*GetParam().begin)();
    return clicker.click(GetParam().captions, pauses);
  };
  const std::vector<std::string> once = click({});
  // One more tap after 6, 12 or 20 steps, then five more with 14 between them: the round brackets
  // make five elements of 14, where braces would make the two elements 5 and 14.
  for (const std::vector<int>& pauses : {std::vector{6}, {12}, {20}, std::vector(5, 14)}) {
    EXPECT_EQ(click(pauses), once) << pauses.size() << " more, after " << pauses[0] << " steps";
  }
}

// Each name ends up in the name of its test, so it has to be unique and made of plain letters or
// digits.
INSTANTIATE_TEST_SUITE_P(
    On, ClickTest,
    testing::Values(ClickCase{"lock", &Clicker::overTrade, {"Khóa"}},
                    ClickCase{"message", &Clicker::overMessage, {"OK"}},
                    ClickCase{"money", &Clicker::overTypedMoney, {"OK"}},
                    ClickCase{"question", &Clicker::overQuestion, {"Có"}},
                    ClickCase{"thing", &Clicker::overBag, {"[0] Áo 0"}},
                    ClickCase{"lowerThing", &Clicker::overBag, {"[0] Áo 6"}},
                    ClickCase{"takenOff", &Clicker::overBag, {"[0] Áo 0", "Bỏ ra"}},
                    ClickCase{"ware", &Clicker::overShop, {"[0] Áo", "Mua bằng 5 vàng"}},
                    ClickCase{"clan", &Clicker::overClan, {"Thành viên"}},
                    ClickCase{"leaveClan", &Clicker::overClan, {"Thành viên", "Rời bang"}},
                    ClickCase{"member", &Clicker::overClan, {"Thành viên", "Gió", "Capsule cho bang: 0"}},
                    ClickCase{"wish", &Clicker::overClan, {"Xin đậu"}},
                    ClickCase{"notices", &Clicker::overFunctions, {"Thông báo"}},
                    ClickCase{"worldChat", &Clicker::overFunctions, {"Chat thế giới", "Đóng"}},
                    ClickCase{"setting", &Clicker::overFunctions, {"Cấu hình", "[x]   Âm thanh"}},
                    ClickCase{"order", &Clicker::overOrders, {"Đi theo"}},
                    ClickCase{"servers", &Clicker::atNineServers, {"Máy chủ: A"}}),
    [](const auto& each) { return each.param.name; });

// Clicks go on at a steady pace from the moment a screen opens, and each goal has to be reached in
// fewer than 75 steps, so early clicks may be ignored but must not delay the later ones for good.
TEST_F(PagesTest, ClicksThatComeTooEarlyHoldBackNone) {
  struct Goal {
    std::function<void()> click;  // again and again, until it is reached
    std::function<bool()> isReached;
  };
  const auto row = [&](int index) {
    return [=, this] { tap(panel.contentX + 60, panel.contentY + panel.rowHeight * index + 10); };
  };
  // Reading the requests also clears them, so each poll sees only what came since the one before.
  // It fits only if the awaited line comes alone.
  const auto asks = [&](const std::string& line) { return [=, this] { return asked() == Lines{line}; }; };
  // Without the second part, the menu that is still performing for one thing could pass for that
  // of the next.
  const auto hasMenu = [&] { return canvas.menu->isOpen() && !canvas.menu->isPerforming(); };
  const auto secondTile = [&] { tap(canvas.menu->left + 90, canvas.menu->top + 30); };
  const struct {
    const char* what;
    std::function<void()> begin;
    std::vector<Goal> goals;
  } cases[] = {
      {"a talk of three pages",
       [&] { hear(practice::Packet(ServerCommand::NPC_SAY).int16(12).text("a\nb\nc").int16(0)); },
       {{[&] { tap(canvas.halfWidth, canvas.height - 25); }, [] { return !NpcTalk::instance().isOpen(); }}}},
      {"the cross of a panel",
       [&] { sheet(TASKS)(), panel.show(); },
       {{[&] { tap(panel.closeCommand->x + 8, panel.closeCommand->y + 8); },
         [&] { return !panel.isShown; }}}},
      {"a zone",
       [&] { panel.open(PanelScreen::TYPE_ZONES), panel.show(); },
       {{row(3), asks("changeZone zone=3")}}},
      {"one thing of the bag after the other",
       [&] { sheet(BAG)(), panel.show(); },
       {{row(1), hasMenu}, {secondTile, [&] { return canvas.menu->isPerforming(); }}, {row(2), hasMenu}}},
  };
  // Set before any begin runs; row(2) needs the third thing and row(3) the fourth zone, as rows
  // count from 0.
  own.bagItems = {item("Áo"), item("Mũ"), item("Giày")};
  ZonePage::zones().resize(8);
  for (const auto& [what, begin, goals] : cases) {
    for (const int pause : {8, 13, 18}) {
      SCOPED_TRACE(std::string(what) + ", every " + std::to_string(pause) + " steps");
      OpenOrders::instance() = {};  // those of the last time were answered
      begin();
      steps(1);
      asked();
      for (const auto& [click, isReached] : goals) {
        constexpr int soon = 75, ofAClick = 2;
        click();
        int passed = ofAClick;
        for (; passed < soon && !isReached(); passed++) {
          if (passed % pause == 0) tapAgain(ofAClick);
          steps(1);
        }
        EXPECT_LT(passed, soon);
      }
      canvas.menu->drop();
      panel.hideNow();
      steps(80);
    }
  }
}

// The finger comes down on the zone's place before the list is there. Early taps may be lost, but
// once the list has come, clicks that go on must pick the zone within 50 steps.
TEST_F(PagesTest, WhoTapsAheadOfAListGetsInSoon) {
  constexpr int fourth = 3, soon = 50;
  own.charId = 1;
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestLevelCaptions"}; });
  practice::Packet list(ServerCommand::OPEN_UIZONE);
  list.byte(8);
  for (int zone = 0; zone < 8; zone++) list.byte(zone).byte(0).byte(1).byte(9).byte(0);
  // The last case taps 5 steps after the choice and again 17 steps later, and only then does the
  // list arrive.
  for (const auto& [firstAfter, pause, early] : {std::tuple{12, 12, 1}, {20, 20, 1}, {5, 17, 2}}) {
    SCOPED_TRACE(std::to_string(early) + " too early, every " + std::to_string(pause) + " steps");
    OpenOrders::instance() = {};
    sheet(FUNCTIONS)();
    show();
    choose(texts.changeZone);
    steps(firstAfter);
    // With rows of 24 the fourth one spans 72 to 96, and the tap lands at 82.
    tap(panel.contentX + 60, panel.contentY + 24 * fourth + 10);
    for (int i = 1; i < early; i++) tapAgain(pause);
    asked();
    hear(list);
    int passed = 0;
    for (; passed < soon && asked() != Lines{"changeZone zone=3"}; passed++) {
      // The call uses up two steps itself, so it starts two early: with a pause of 12 at 10, 22,
      // 34 and 46.
      if (passed % pause == pause - 2) tapAgain(2);
      steps(1);
    }
    EXPECT_LT(passed, soon);
    panel.hideNow();
    steps(80);
  }
}

TEST_F(PagesTest, SteadyClicksGetThroughInTheEnd) {
  // Nine clicks on the place where the button was at first, 18 steps apart, whatever is painted
  // there by then.
  const auto hammer = [&](const std::string& button) {
    constexpr int times = 8, pause = 18;
    steps(1);
    tap(button);
    for (int i = 0; i < times; i++) tapAgain(pause);
  };
  canvas.startYesNoDlg("Mua?", [] {
    GameCanvas::instance().startYesNoDlg("Thật không?", [] {
      GameCanvas::instance().endDlg();
      RequestService::instance().leaveClan();
    });
  });
  hammer(texts.captionYes);
  // Both questions get answered by the same nine clicks, yet the clicks left over must not send it
  // twice.
  EXPECT_EQ(std::ranges::count(asked(), "leaveClan"), 1);
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Tin"));  // unexpected
  hammer(texts.captionOk);
  EXPECT_FALSE(canvas.currentDialog);
}

TEST_F(PagesTest, AMenuPerformsWhatWasTapped) {
  std::string chosen;
  const auto entry = [&](const char* name) {
    return std::make_shared<Command>(name, [&chosen, name] { chosen += name; });
  };
  canvas.menu->show({entry("a"), entry("b")});
  steps(30);
  tap("a");
  // The key moves the selection and the second tap aims at another entry after the first was
  // tapped; neither may change or add to what was chosen.
  press("right");
  tap("b");
  steps(40);
  EXPECT_EQ(chosen, "a");
}

TEST_F(PagesTest, ClicksThatAreMeantToBeQuickAllCount) {
  constexpr int quick = 11;  // the next finger is down when a row acts
  const auto click = [&](const std::string& caption, int times) {
    tap(caption);
    for (int i = 1; i < times; i++) tapAgain(quick);
    steps(quick);
  };
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  choose(texts.protectionCode);
  type("12345");
  steps(1);
  click(texts.captionDelete, 3);
  EXPECT_TRUE(isPainted("12"));
  // Two letters are left, so three of these five clicks find nothing to delete.
  click(texts.captionDelete, 5);
  EXPECT_TRUE(isPainted(texts.captionClose)) << "the bar stays when its last letter goes";
  tap(texts.captionClose);

  canvas.inputDlg->show("Tên", nullptr, InputField::INPUT_ANY);
  type("abcde");
  click(texts.captionDelete, 3);
  EXPECT_TRUE(isPainted("ab"));
  canvas.endDlg();
  panel.hideNow();

  const practice::Packet talk =
      practice::Packet(ServerCommand::NPC_SAY).int16(12).text("a\nb\nc\nd\ne").int16(0);
  hear(talk);
  steps(quick);
  // Three clicks lead from page a over b and c to d.
  click(texts.captionContinue, 3);
  EXPECT_TRUE(isPainted("d"));
  NpcTalk::instance().drop();

  auto wish = std::make_shared<ClanMessage>();
  wish->id = 4, wish->kind = ClanMessage::DONATION, wish->senderId = 9, wish->donationMax = 5;
  auto ownWish = std::make_shared<ClanMessage>(*wish);
  // The player's id is set along the way, which makes this wish his own.
  ownWish->id = 5, ownWish->senderId = own.charId = 1, ownWish->senderName = "Sen";
  own.clan = std::make_shared<Clan>();
  sheet(CLAN)();
  ClanMessage::shared().board = {wish, ownWish};
  show();
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestLevelCaptions"}; });
  asked();
  click(texts.giveWord, 3);
  EXPECT_EQ(asked(), Lines(3, "clanDonate messageId=4"));
  EXPECT_TRUE(isPainted("Sen (0/5)")) << "no bean went there";
  // The three donations are counted at once. News of 1, 2 and 3 only confirms them, so the count
  // stays at 3 until the news of 4 adds somebody else's bean.
  for (const int given : {1, 2, 3, 4}) {  // the last one by somebody else
    EXPECT_EQ(ClanMessage::shared().board.front()->given(), 3) << given;
    hear(newsOfWish(4, given));
  }
  // With 4 of 5 given, the first click fills the wish, and the other two must not send anything.
  click(texts.giveWord, 3);
  EXPECT_EQ(asked(), Lines{"clanDonate messageId=4"}) << "another wish takes its place then";
}

TEST_F(PagesTest, ABeanCountsOnceForWhomItWasGiven) {
  own.charId = 1;
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestLevelCaptions"}; });
  for (const int id : {4, 5}) {
    hear(newsOfWish(id, 0));
    requests.clanDonate(id);
  }
  hear(newsOfWish(5, 1));
  // Wish 4 has only the client's own count and wish 5 has the server's news as well; adding both
  // up would make 2.
  for (const ClanMessagePtr& each : ClanMessage::shared().board) EXPECT_EQ(each->given(), 1) << each->id;
}

TEST_F(WorldTest, ASecondClickOnTheChatButtonIsNoTapOnTheMap) {
  const int x = world.buttons.chatX + 17, y = world.buttons.chatY + 17;
  // A mob right under the button, so that a tap that got through to the map would focus it.
  addMob(camera.x + x)->y = camera.y + y + 10;
  steps(2);
  tap(x, y);
  EXPECT_TRUE(ChatTextField::instance().isShown);
  tapAgain(12);
  steps(20);
  EXPECT_FALSE(own.focus.mob.lock());
}

TEST_F(WorldTest, ATapOnTheMapAnswersNothingThatComesUpUnderIt) {
  const auto tapWhile = [&](const std::function<void()>& comesUp, const std::string& button) {
    comesUp();
    steps(1);
    const engine::TextPlace place =
        *std::ranges::find(engine::paintedTexts(), button, &engine::TextPlace::text);
    // Painted places are in real pixels and presses in the game's own, so the zoom is divided out;
    // 3 more lands inside the text.
    const int x = place.x / program.zoom() + 3, y = place.y / program.zoom() + 3;
    ServerText::instance().close();
    screen.timedPrompt = nullptr;
    canvas.onPointerPress(x, y);
    // It comes up while the finger is down, so the release falls on a button that the press never
    // touched.
    comesUp();
    steps(1);
    canvas.onPointerRelease(x, y);
    steps(30);
  };
  addChar(5, own.x + 10);
  asked();
  tapWhile([&] { screen.showTradeInvite(5); }, TextTable::instance().captionYes);
  EXPECT_EQ(asked(), Lines{});
  tapWhile([] { ServerText::instance().show("Hội chợ", 0); }, TextTable::instance().captionClose);
  EXPECT_TRUE(ServerText::instance().isOpen());
}
