/*
 * Drives the panel with fingers, keys, the wheel and messages of the server, and checks what is
 * painted, what state is left and which requests go out. steps() lets the program run on, since
 * panels and menus slide and a choice is often carried out some steps after it was made. asked()
 * hands over the requests gathered since it was last called; a bare call therefore clears away
 * what opening a page has sent. Pages, lists and offers live in singletons, so a test fills these
 * first and opens the page afterwards, unless the order itself is what it looks at.
 */
#include <algorithm>
#include <functional>

#include "automation/travel/travel_controller.h"
#include "base/byte_writer.h"
#include "base/clock.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "login/connection_watch.h"
#include "net/trade_step.h"
#include "panel/combine_effect.h"
#include "panel/combine_page.h"
#include "panel/panel_lists.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/shop.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "panel/zone_page.h"
#include "play/info_ticker.h"
#include "practice/packet.h"
#include "support/panel_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/menu.h"
#include "world/char/char.h"
#include "world/char/clan_icon.h"
#include "world/effects/overlay_object.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/talk/chat_popup.h"
#include "world/talk/speech_line.h"
#include "world/tasks/task.h"

namespace {
// A screen of 1024 by 768, too narrow for a second panel. What stands beside the panel elsewhere,
// such as the bag, is reached here through a further tab of the same panel.
class NarrowPanelTest : public PanelTest {
 protected:
  NarrowPanelTest() : PanelTest(1024, 768, true) {}
};
}  // namespace

TEST_F(PanelTest, GoesToTheChosenZoneWhateverHappensToTheListMeanwhile) {
  ZonePage::zones().resize(8);
  panel.open(PanelScreen::TYPE_ZONES);
  show();
  constexpr int x = 100, longPress = 10;
  canvas.onPointerPress(x, 150);
  // Held this long, the finger has already marked a row. Pulling the list by 60 after that has to
  // take the mark back, so that the release chooses nothing.
  steps(longPress);
  for (const int y : {180, 210}) {
    canvas.onPointerDrag(x, y);
    steps(1);
  }
  canvas.onPointerRelease(x, 210);
  steps(40);
  EXPECT_TRUE(panel.isShown) << "whoever pulls the list chooses nothing";
  // The choice is carried out when the panel has slid out. Clearing selectedRow in between shows
  // that row 3 was kept apart from it when it was chosen.
  fire(3);
  panel.selectedRow = -1;
  steps(40);
  EXPECT_FALSE(panel.isShown);
  EXPECT_EQ(asked(), Lines{"changeZone zone=3"});
}

TEST_F(PanelTest, KeysAndFingersReachTheWholeList) {
  constexpr int x = 100, y = 150, rows = 40, longPress = 10;
  ZonePage::zones().resize(rows);
  // The ids differ from the rows on purpose: the list paints 100 to 139, while the request carries
  // the row, 0 to 39.
  for (int zone = 0; zone < rows; zone++) ZonePage::zones()[zone].id = 100 + zone;
  const struct {
    const char* what;
    std::function<void()> act;
    std::string zone;
  } ways[] = {
      {"over the end to the first",
       [&] {
         // With i up to and including rows these are 41 presses. The first chooses row 0, the
         // fortieth row 39, and the last goes over the end back to row 0.
         for (int i = 0; i <= rows; i++) press("down");
         press("return");
       },
       "0"},
      {"and back to the last", [&] { press("down"), press("up"), press("return"); }, "39"},
      {"a long press",
       [&] {
         canvas.onPointerPress(x, y);
         steps(longPress);
         EXPECT_EQ(panel.selectedRow, 2) << "it shows what it has chosen";
         canvas.onPointerRelease(x, y);
         steps(2);
       },
       "2"},
      {"one that isn't quite still",
       [&] {
         canvas.onPointerPress(x, y);
         steps(4);
         canvas.onPointerDrag(x, y + 1);
         steps(1);
         canvas.onPointerRelease(x, y + 1);
         steps(2);
       },
       "2"},
  };
  for (const auto& [what, act, zone] : ways) {
    SCOPED_TRACE(what);
    panel.open(PanelScreen::TYPE_ZONES);
    show();
    act();
    steps(40);
    EXPECT_FALSE(panel.isShown);
    EXPECT_EQ(asked(), Lines{"changeZone zone=" + zone});
    settle();
    canvas.endDlg();
  }
  panel.open(PanelScreen::TYPE_ZONES);
  show();
  // The list still has speed when the finger leaves it. It must run more than 20 further on its
  // own and then stand still for ten steps.
  drag(x, 250, x, 200);
  const int letGo = panel.scrollY;
  steps(40);
  EXPECT_GT(panel.scrollY, letGo + 20) << "it rolls on";
  const int rolled = panel.scrollY;
  steps(10);
  EXPECT_EQ(panel.scrollY, rolled) << "and comes to rest";
  tap(panel.tabBarX + 10, 60);
  steps(60);
  EXPECT_EQ(panel.scrollY, 0) << "its title leads to the top";
  // No row is chosen yet, so down takes row 0 and up goes round to row 39, whose id is 139. The
  // list must scroll to bring that row into view.
  press("down"), press("up");
  steps(1);
  EXPECT_TRUE(isPainted("139")) << "the chosen row is in view";

  panel.scrollY = panel.scrollTarget = 0;
  drag(x, 250, x, 200);
  steps(2);
  // Two steps after the drag the list is still rolling. The tap has to stop it where it is and
  // must not count as a choice of the row under it.
  tap(x, 200);
  const int held = panel.scrollY;
  steps(40);
  EXPECT_EQ(panel.scrollY, held) << "a finger stops it";
  EXPECT_TRUE(panel.isShown) << "and chooses nothing";
  drag(x, 250, x, 238);
  steps(40);
  EXPECT_TRUE(panel.isShown) << "nor does who scrolls a little";
}

// What has come up meanwhile is not meant by the second click.
TEST_F(PanelTest, ADoubleClickDoesOneThing) {
  // The menu's only command opens the text field, whose own button comes up in the same place. The
  // second click of the pair falls there and must not press it.
  canvas.menu->show({std::make_shared<Command>("Đặt tên", [] { ChatTextField::instance().open(); })});
  steps(30);
  tap(canvas.halfWidth - 10, canvas.height - 15);
  tapAgain(24);
  EXPECT_TRUE(ChatTextField::instance().isShown) << "its button lies where the menu was";
  ChatTextField::instance().close();

  own.bagItems = {item("Áo")};
  panel.open(PanelScreen::TYPE_BAG);
  show();
  tap("[0] Áo");
  // Waits for the menu to stand instead of counting steps, so the next tap comes at the first
  // moment at which it may be answered. The guard against double clicks must not swallow it.
  ASSERT_TRUE(stepsUntil([&] { return canvas.menu->showing && !canvas.menu->isSliding(); }));
  asked();
  tap(TextTable::instance().captionUse);
  steps(40);
  EXPECT_EQ(asked(), Lines{"moveItem index=0 kind=4"}) << "a quick player waits for nothing";

  settle();
  // The message comes up between press and release, so the panel doesn't get the release in the
  // usual way. If it went on believing in a held finger, the tap after it would find no row.
  canvas.onPointerPress(panel.contentX + 50, panel.contentY + 150);
  steps(2);
  canvas.startOKDlg("Tin");
  canvas.onPointerRelease(panel.contentX + 50, panel.contentY + 150);
  press("return");
  tap("[0] Áo");
  steps(20);
  EXPECT_TRUE(canvas.menu->showing) << "the press that a message has ended holds nothing any more";
}

TEST_F(PanelTest, ALongTextIsReadByKeys) {
  std::string text;
  for (int line = 1; line <= 60; line++) text += "Dòng " + std::to_string(line) + "\n";
  PanelLists::instance().notices = {{3, "Tin", text + "Hết"}};
  panel.open(PanelScreen::TYPE_NOTICES);
  show();
  choose("Tin");
  for (const auto& [key, shown] : {std::pair{"down", "Hết"}, {"up", "Dòng 1"}}) {
    for (int i = 0; i < 25; i++) press(key);
    EXPECT_TRUE(isPainted(shown)) << key;
  }
  // The text has no rows, so the tap has no effect. It must leave nothing behind that would keep
  // the drag ten steps later from scrolling.
  constexpr int x = 100, y = 250;
  panel.scrollY = panel.scrollTarget = 0;
  tap(x, y);
  steps(10);
  drag(x, y, x, y - 50);
  EXPECT_GT(panel.scrollY, 0) << "a tap that does nothing takes nothing from the next one";
}

TEST_F(PanelTest, KeysLeadToThePanelBesideAndBack) {
  // 25 places make a page of twenty and one of five, so the first thing and the last are never
  // painted on the same page.
  own.boxItems.assign(25, nullptr);
  own.boxItems.front() = item("Lá"), own.boxItems.back() = item("Hạt");
  own.bagItems = {item("Mũ")};
  panel.open(PanelScreen::TYPE_BOX);
  show();
  // The ways follow on from one another. From the buttons of the box right leads to its second
  // page, then to the bag beside, where down and return offer to put the thing away. Up and two
  // lefts go back to the box and its first page.
  const struct {
    Lines keys;
    std::string shown;
  } ways[] = {
      {{"down", "right"}, "[0] Hạt"},
      {{"right", "down", "return"}, TextTable::instance().putIntoBox},
      {{"up", "left", "left"}, "[0] Lá"},
      {{"down", "return"}, TextTable::instance().takeOut},
  };
  for (const auto& way : ways) {
    for (const std::string& key : way.keys) press(key);
    steps(10);
    EXPECT_TRUE(isPainted(way.shown)) << way.shown;
    canvas.menu->finishClose();
  }
  // Up returns to the buttons, one right turns to the second page and the other goes over to the
  // bag. After hiding, the keys must start with the box again, or the next right would not turn
  // its page.
  for (const char* key : {"up", "right", "right"}) press(key);  // the bag is left in hand
  panel.hideNow();
  EXPECT_FALSE(PanelScreen::second()) << "they go together";
  panel.open(PanelScreen::TYPE_BOX);
  show();
  for (const char* key : {"down", "right"}) press(key);
  EXPECT_TRUE(isPainted("[0] Hạt"));
  panel.hideNow();

  panel.open(PanelScreen::TYPE_TRADE);
  Trade::instance().partner.items = {item("Nón")};
  show();
  // Right leads to the partner's offer beside, down to its first thing. The menu there has the
  // caption to close it, as nobody can dispose of what belongs to the other one.
  for (const char* key : {"right", "down", "return"}) press(key);
  steps(10);
  EXPECT_TRUE(isPainted(TextTable::instance().captionClose)) << "the other one's hat";
  canvas.menu->finishClose();
  for (const char* key : {"left", "left"}) press(key);
  EXPECT_TRUE(isPainted("[0] Mũ")) << "and back to the own bag";
}

// Whoever presses a key before a row is chosen has chosen none.
TEST_F(PanelTest, NothingComesOfNoRow) {
  // The lists are filled so that return would have a row to act on. On an empty page the test
  // would pass without proving anything.
  const auto thing = item("Áo");
  const SpeechLinePtr person = messageFrom(7);
  PanelLists::instance().friends = PanelLists::instance().enemies = PanelScreen::login().messages = {person};
  PanelLists::instance().ranking.resize(2), PanelLists::instance().flags = {thing};
  TravelController::instance().destinations = {{"Rừng", ""}};
  SmithTable::instance().items = {thing};
  panel.tabTable[PanelScreen::TYPE_SHOP] = {{"Áo"}, {"Mũ"}};
  Shop::instance().goods = {{thing}};
  PanelLists::instance().notices = {{3, "Tin", "a"}};
  PanelLists::instance().serverRows = {{{0, "a"}}};
  own.taskLines = {{"Bay xa", "b", 5, true, false}};
  own.bagItems = own.boxItems = {thing};
  Char::getCompanion().bodyItems = {thing};
  ZonePage::zones().resize(2);
  const auto sheet = [&](int tab) {
    return [&, tab] {
      panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
      panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = tab;
      panel.open(PanelScreen::TYPE_CHARACTER);
    };
  };
  const auto disciple = [&](int tab) {
    return [&, tab] {
      panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = tab, panel.open(PanelScreen::TYPE_DISCIPLE);
    };
  };
  const std::pair<const char*, std::function<void()>> pages[] = {
      {"bag", sheet(1)},
      {"skills", sheet(2)},
      {"clan", sheet(3)},
      {"functions", sheet(4)},
      {"worn by the disciple", disciple(0)},
      {"its values", disciple(1)},
      {"its orders", disciple(2)},
      {"shop", [&] { panel.open(PanelScreen::TYPE_SHOP); }},
      {"box", [&] { panel.open(PanelScreen::TYPE_BOX); }},
      {"smith", [&] { panel.open(PanelScreen::TYPE_COMBINE), SmithTable::instance().items = {thing}; }},
      {"trade", [&] { panel.open(PanelScreen::TYPE_TRADE); }},
      {"zones", [&] { panel.open(PanelScreen::TYPE_ZONES); }},
      {"friends", [&] { panel.open(PanelScreen::TYPE_FRIENDS); }},
      {"enemies", [&] { panel.open(PanelScreen::TYPE_ENEMIES); }},
      {"messages", [&] { panel.open(PanelScreen::TYPE_MESSAGES); }},
      {"ranking", [&] { panel.open(PanelScreen::TYPE_RANKING); }},
      {"another ranking",
       [&] {
         // The flag stays set from here on, so the ranking that doesn't ask the server has to come
         // before this one.
         PanelLists::instance().rankingAsksServer = true;
         panel.open(PanelScreen::TYPE_RANKING);
       }},
      {"flags", [&] { panel.open(PanelScreen::TYPE_FLAGS); }},
      {"destinations", [&] { panel.open(PanelScreen::TYPE_DESTINATIONS); }},
      {"achievements", [&] { panel.open(PanelScreen::TYPE_ACHIEVEMENTS); }},
      {"notices", [&] { panel.open(PanelScreen::TYPE_NOTICES); }},
      {"server's list", [&] { panel.open(PanelScreen::TYPE_SERVER_ROWS); }},
      {"settings", [&] { panel.open(PanelScreen::TYPE_OPTIONS); }},
      {"account", [&] { panel.open(PanelScreen::TYPE_ACCOUNT); }},
  };
  for (const auto& [name, open] : pages) {
    SCOPED_TRACE(name);
    open();
    show();
    asked();
    const int type = panel.type;
    press("return");
    steps(30);
    EXPECT_EQ(asked(), Lines{});
    EXPECT_TRUE(panel.isShown && panel.type == type);
    EXPECT_FALSE(canvas.menu->showing || canvas.currentDialog || PanelPrompts::instance().isOpen());
    // Cleans up even where the checks above have failed, so that a menu or a message of one page
    // isn't blamed on the next.
    canvas.menu->finishClose();
    canvas.endDlg();
    panel.hideNow();
    asked();
  }
}

TEST_F(PanelTest, ListsMayBecomeShorterWhileTheyAreShown) {
  constexpr int rows = 40;
  auto& zones = ZonePage::zones();
  const struct {
    std::string name;
    std::function<void()> open, empty;
  } lists[] = {
      {"zones", [&] { zones.resize(rows), panel.open(PanelScreen::TYPE_ZONES); },
       [] { hear(ServerCommand::OPEN_UIZONE, {0}); }},
      {"notices", [&] { PanelLists::instance().notices.resize(rows), panel.open(PanelScreen::TYPE_NOTICES); },
       [&] { PanelLists::instance().notices.clear(); }},
      {"market",
       [&] {
         Shop::instance().goods = {Items(rows, item("Áo"))};
         panel.tabTable[PanelScreen::TYPE_MARKET] = {{"Áo"}};
         Shop::instance().pages = {{2, 0}};
         panel.open(PanelScreen::TYPE_MARKET);
       },
       [] {
         // Tab 0 now has 2 pages, page 1 is the one that comes, and it holds 0 things.
         hear(ServerCommand::SHOP_PAGE, {0, 2, 1, 0});
       }},
      {"friends",
       [&] {
         PanelLists::instance().friends.assign(rows, messageFrom(7)), panel.open(PanelScreen::TYPE_FRIENDS);
       },
       [] {
         // The forty entries all have the id 7, and the server's word that 7 is deleted is sent
         // once for each of them.
         for (int i = 0; i < rows; i++) hear(ServerCommand::FRIEND, {2, 0, 0, 0, 7});
       }},
      {"ranking", [&] { PanelLists::instance().ranking.resize(rows), panel.open(PanelScreen::TYPE_RANKING); },
       [&] { PanelLists::instance().ranking.clear(); }},
      {"flags",
       [&] { PanelLists::instance().flags.assign(rows, item("Cờ")), panel.open(PanelScreen::TYPE_FLAGS); },
       [&] { PanelLists::instance().flags.clear(); }},
      {"achievements", [&] { own.taskLines.resize(rows), panel.open(PanelScreen::TYPE_ACHIEVEMENTS); },
       [&] { own.taskLines.clear(); }},
      {"commands",
       [&] {
         panel.commandList.assign(rows, std::make_shared<Command>("a", nullptr));
         panel.open(PanelScreen::TYPE_COMMANDS);
       },
       [&] { panel.commandList.clear(); }},
  };
  for (const auto& list : lists) {
    SCOPED_TRACE(list.name);
    list.open();
    show();
    EXPECT_EQ(panel.page().rows(), rows);
    // The last row is chosen and return may have opened a menu over it when the list shrinks.
    // Neither the painting nor the menu may reach for the row that is gone, and once the menu is
    // away no row may remain chosen.
    panel.selectedRow = rows - 1;
    press("return");
    list.empty();
    steps(3);
    canvas.menu->showing = false;
    steps(1);
    EXPECT_EQ(panel.selectedRow, -1);
    panel.hide();
  }
}

TEST_F(PanelTest, AShorterListKeepsItsPlace) {
  auto& zones = ZonePage::zones();
  zones.resize(40);
  panel.open(PanelScreen::TYPE_ZONES);
  show();
  panel.scrollY = panel.scrollTarget = 100;
  // With thirty rows the place 100 is still within the list, so nothing may move. Ten rows are too
  // few for it, and the list draws back to its new end, scrollMax().
  zones.resize(30);
  steps(3);
  EXPECT_EQ(panel.scrollY, 100);
  zones.resize(10);
  steps(40);
  EXPECT_EQ(panel.scrollY, panel.scrollMax());
}

TEST_F(PanelTest, TheWheelMovesTheListUnderThePointer) {
  ZonePage::zones().resize(40);
  panel.open(PanelScreen::TYPE_ZONES);
  show();
  const auto turn = [&](int x) {
    // Events of the engine are in pixels of the window, hence the zoom on x. The move goes in with
    // the wheel in one step, as the wheel's event doesn't say where the pointer is.
    engine::InputEvent move{engine::InputEvent::Kind::pointerMove}, wheel{engine::InputEvent::Kind::wheel};
    move.x = x * program.zoom(), move.y = 300, wheel.wheel = -2;
    engine::stepProgram(program, 1, {move, wheel});
    steps(20);
    return panel.scrollY;
  };
  EXPECT_EQ(turn(400), 0);
  // Two notches move the list by 24. At x = 400 the pointer is beside the panel, and there the
  // list stays at 0.
  EXPECT_EQ(turn(100), 24);
  canvas.startOKDlg("Tin");
  EXPECT_EQ(turn(100), 24) << "what lies below a message stands still";
}

// New entries come in at the top of the board, wherever the finger is.
TEST_F(PanelTest, AnAnswerIsForTheEntryThatWasTouched) {
  constexpr int an = 4, binh = 5;
  // An entry of the board: the id, the sender's id, here the same number, the name, the role and
  // the time. A wish for beans has three bytes more, which have to be sent or the message would
  // end too early.
  const auto wish = [](int id, int kind) {
    practice::Packet entry(ServerCommand::CLAN_MESSAGE, kind);
    entry.int32(id).int32(id).text("An").byte(2).int32(0);
    if (kind == ClanMessage::DONATION) entry.byte(0).byte(5).byte(0);
    hear(entry);
  };
  const struct {
    int kind;
    std::string button, request;
  } answers[] = {
      {ClanMessage::JOIN, TextTable::instance().receiveWord, "clanJoinReply answer=0 messageId=4"},
      {ClanMessage::DONATION, TextTable::instance().giveWord, "clanDonate messageId=4"},
  };
  own.clan = std::make_shared<Clan>();
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"Bang"}, {"d"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = PanelScreen::CLAN_TAB;
  for (const auto& [kind, button, request] : answers) {
    for (const bool whileDown : {true, false}) {
      ClanMessage::shared().board.clear();
      wish(an, kind);
      panel.open(PanelScreen::TYPE_CHARACTER);
      show();
      asked();
      // The place of the button is taken from what was painted last, so it needs no knowledge of
      // the layout. The engine counts in pixels of the window, so both numbers are divided by the
      // zoom; 3 more lead into the button.
      const auto place = *std::ranges::find(engine::paintedTexts(), button, &engine::TextPlace::text);
      const int x = place.x / program.zoom(), y = place.y / program.zoom() + 3;
      canvas.onPointerPress(x, y);
      steps(1);
      // The new entry pushes the touched one a row down, either while the finger is down or after
      // it has gone but before the answer is sent. In both cases the answer has to name entry 4.
      if (whileDown) wish(binh, kind);
      canvas.onPointerRelease(x, y);
      steps(1);
      if (!whileDown) wish(binh, kind);
      steps(20);
      EXPECT_EQ(asked(), Lines{request}) << whileDown;
    }
  }
  constexpr int buttonWidth = 40, firstWish = 2 * 24 + 12;
  // The button is 40 wide and ends 2 before the edge of the contents. The first entry stands in
  // row 2, with rows 24 high, so its middle is at 2 * 24 + 12 = 60. A tap 3 left of the button
  // misses it, one 3 right of its edge hits it.
  const int left = panel.contentX + panel.contentWidth - 2 - buttonWidth, y = panel.contentY + firstWish;
  steps(30);
  tap(left - 3, y);
  steps(12);
  tap(left + 3, y);
  steps(20);
  EXPECT_EQ(asked(), Lines{"clanDonate messageId=5"})
      << "a tap beside the button takes nothing from the next";
}

TEST_F(PanelTest, IconsThatComeLateLieOverNoOtherPage) {
  constexpr int toChange = 3;
  const auto icons = practice::Packet(ServerCommand::CLAN_SETUP, toChange).byte(0);
  const std::string& title = TextTable::instance().chooseClanIcon;
  own.clan = std::make_shared<Clan>();
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"Bang"}, {"d"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = PanelScreen::CLAN_TAB;
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  hear(icons);
  steps(1);
  EXPECT_TRUE(isPainted(title));
  // First the open chooser has to vanish with the page it belongs to. Then the icons arrive when
  // another page is already there, and must not open the chooser over it.
  for (const bool isLate : {false, true}) {
    panel.hideNow();
    panel.open(PanelScreen::TYPE_ACCOUNT);
    show();
    if (isLate) hear(icons);
    steps(1);
    EXPECT_FALSE(isPainted(title)) << isLate;
  }
}

TEST_F(PanelTest, IconsThatComeAfterTheirChooserCanBeScrolled) {
  constexpr int toChooseFrom = 3, count = 12;
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  panel.openClanIconChooser("Gió");
  steps(30);
  practice::Packet icons = practice::Packet(ServerCommand::CLAN_SETUP, toChooseFrom).byte(count);
  for (int id = 1; id <= count; id++) icons.byte(id).text("Cánh " + std::to_string(id)).int32(0).int32(0);
  hear(icons);
  steps(1);
  EXPECT_TRUE(isPainted("Cánh 1"));
  EXPECT_FALSE(isPainted("Cánh 12"));
  const int x = canvas.halfWidth, y = canvas.halfHeight + 40;
  // The rest before the drag is as long as a press that chooses. If it did choose, f1 below would
  // send the icon under the finger and not the first one.
  canvas.onPointerPress(x, y);
  steps(10);  // a finger that rests before it scrolls chooses nothing, either
  drag(x, y, x, 0);
  steps(30);
  EXPECT_TRUE(isPainted("Cánh 12"));
  asked();
  press("f1");
  EXPECT_EQ(asked(), Lines{"clanSetup action=2 iconId=1 text=\"Gió\""});
}

TEST_F(PanelTest, WhoLeavesAClanSeesTheOthers) {
  constexpr int clanTab = 3;
  own.clan = std::make_shared<Clan>();
  // Times of the board are seconds counted from 1'000'000'000. The 45 on top make the server's
  // clock run ahead of the player's, so the entry seems to be 45 seconds from the future; it has
  // to read 0s and not a negative age.
  const int64_t fastClock = Clock::currentTimeMillis() / 1000 - 1'000'000'000 + 45;  // of the server
  practice::Packet news(ServerCommand::CLAN_MESSAGE, 0);
  hear(news.int32(1).int32(2).text("An").byte(2).int32(fastClock).text("chào").byte(0));
  practice::Packet wish(ServerCommand::CLAN_MESSAGE, 1);
  hear(wish.int32(3).int32(2).text("An").byte(2).int32(0).byte(0).byte(5).byte(0));
  EXPECT_TRUE(ClanBook::instance().hasNews) << "though the last one was no news";
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"Bang"}, {"d"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = clanTab;
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  ClanBook& book = ClanBook::instance();
  EXPECT_EQ(book.view, ClanView::Board);
  EXPECT_FALSE(ClanBook::instance().hasNews) << "the news has been seen";
  EXPECT_TRUE(isPainted("0s trước"));
  book.view = ClanView::Members;
  ClanMessage::shared().board = {std::make_shared<ClanMessage>()};
  asked();
  // Four bytes of 0xff are the clan id -1: no clan any more. The view of the members would have
  // nothing to show, so the page turns to the search, drops the board and asks for clans by
  // itself.
  hear(ServerCommand::CLAN_INFO, {0xff, 0xff, 0xff, 0xff});
  EXPECT_EQ(book.view, ClanView::Search);
  EXPECT_TRUE(ClanMessage::shared().board.empty());
  EXPECT_EQ(asked(), Lines{"searchClan name=\"\""});
  panel.openTab();
  EXPECT_EQ(asked(), Lines{"searchClan name=\"\""});
  const auto hearOfClan = [](int id) {
    practice::Packet clan(ServerCommand::CLAN_INFO);
    clan.int32(id).text("Gió").text("").byte(12).text("").text("An").byte(0).byte(9).byte(2);
    hear(clan.int32(0).int16(0));
  };
  hearOfClan(11);
  EXPECT_EQ(book.view, ClanView::Board) << "who joins one sees it at once";
  book.view = ClanView::Members;
  // The same clan again must not move the player off the view. Another id, 11 after none or 13
  // after 11, leads back to the board.
  hearOfClan(11);
  EXPECT_EQ(book.view, ClanView::Members) << "somebody's rank has changed";
  hearOfClan(13);
  EXPECT_EQ(book.view, ClanView::Board);
}

TEST_F(PanelTest, TheMarketStaysWhereItIsUntilAnotherPageComes) {
  constexpr int rows = 40, chosen = 30;
  const ItemPtr shirt = item("Áo");
  // The goods that the server sends name their kind by its id, so the kind has to be in the table
  // for them to be found.
  ItemTemplateTable::add(shirt->tmpl);
  Shop::instance().goods = {Items(rows, shirt)};
  Shop::instance().pages = {{2, 0}};
  panel.tabTable[PanelScreen::TYPE_MARKET] = {{"Áo"}};
  panel.open(PanelScreen::TYPE_MARKET);
  show();
  const auto hearPage = [&](int page) {
    practice::Packet goods = practice::Packet(ServerCommand::SHOP_PAGE, 0).byte(2).byte(page).byte(rows);
    for (int row = 0; row < rows; row++)
      goods.int16(shirt->templateId()).int16(row).int32(5).int32(0).byte(0).int32(1).byte(0).byte(0).byte(0);
    hear(goods);
  };
  while (panel.selectedRow < chosen) press("down");
  const int place = panel.scrollY;
  // The same page again replaces the goods under the player, so place and chosen row have to stay.
  // The next down shows it: 31 and not 0. A different page starts at the top.
  hearPage(0);
  steps(2);
  EXPECT_EQ(panel.scrollY, place) << "something was bought";
  press("down");
  EXPECT_EQ(panel.selectedRow, chosen + 1);
  hearPage(1);
  EXPECT_EQ(panel.scrollY, 0);
}

TEST_F(PanelTest, ATapBesideClosesIt) {
  constexpr int inside = 100, beside = 480, y = 150;
  for (const auto page : {PanelScreen::TYPE_ACCOUNT, PanelScreen::TYPE_CHARACTER}) {
    panel.open(page);
    show();
    // The finger lands inside and leaves the panel. What counts is where it came down, so this is
    // no tap beside.
    drag(inside, y, beside, y);
    steps(40);
    EXPECT_TRUE(panel.isShown);
  }

  tap(canvas.halfWidth, 10);
  EXPECT_TRUE(canvas.menu->showing) << "the logo opens the menu of the automation";
  EXPECT_TRUE(panel.isShown);
  canvas.menu->showing = false;

  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  tap(beside, y);
  steps(40);
  EXPECT_FALSE(panel.isShown);

  for (const int tab : {0, 1, 2}) {
    panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
    panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = tab;
    panel.open(PanelScreen::TYPE_CHARACTER);
    show();
    press("f2");
    steps(40);
    EXPECT_FALSE(panel.isShown) << tab;
  }
}

TEST_F(PanelTest, ATradeIsCancelledOnce) {
  panel.open(PanelScreen::TYPE_TRADE);
  show();
  asked();
  // The first tap starts the closing, the second meets a panel that is sliding out, and hide()
  // follows when it has gone. The partner must hear of the end a single time, as action=3.
  tap(canvas.halfWidth, 150);
  tap(canvas.halfWidth, 150);
  steps(40);
  EXPECT_FALSE(panel.isShown);
  panel.hide();
  EXPECT_EQ(asked(), Lines{"trade action=3"});

  panel.open(PanelScreen::TYPE_TRADE);
  show();
  Trade& trade = Trade::instance();
  // The final confirmation is held back until both sides are locked. Once it is sent, as action=7,
  // closing the panel belongs to the trade and must not send action=3 after it.
  trade.own.locked = true;
  fire(2);
  EXPECT_FALSE(canvas.currentDialog) << "the partner may still change the offer";
  trade.partner.locked = true;
  fire(2);
  steps(1);
  tap(TextTable::instance().captionYes);
  steps(40);
  EXPECT_FALSE(panel.isShown);
  panel.hide();
  EXPECT_EQ(asked(), Lines{"trade action=7"});
}

// What comes up over a trade, or comes late, leaves it neither open for good nor without an end.
TEST_F(PanelTest, ATradeStandsOrBothHearOfItsEnd) {
  // The opening message names the partner by id alone, so somebody with the id 9 has to stand on
  // the map.
  const auto person = std::make_shared<Char>();
  person->charId = 9;
  MapThings::instance().chars = {person};
  const auto opened = practice::Packet(ServerCommand::TRADE, TradeNews::OPENED).int32(9);
  const auto friends = practice::Packet(ServerCommand::FRIEND, 0).byte(0);
  const auto offer = practice::Packet(ServerCommand::TRADE, TradeNews::PARTNER_LOCKED).int32(70).byte(0);
  const struct {
    const char* what;
    std::function<void()> meanwhile;
    Lines heard;
    bool stands;
  } cases[] = {
      {"a list of the server", [&] { hear(friends); }, {}, true},
      {"another page", [&] { panel.open(PanelScreen::TYPE_ACCOUNT); }, {"trade action=3"}, false},
      {"the same trade once more", [&] { hear(opened); }, {"viewPlayer charId=9"}, true},
      {"its end", [&] { panel.hideNow(); }, {"trade action=3"}, false},
  };
  for (const auto& [what, meanwhile, heard, stands] : cases) {
    SCOPED_TRACE(what);
    hear(opened);
    steps(30);
    // The prompt for money and the menu of a row are both open when the event strikes, so the
    // checks below cover what becomes of each of them.
    PanelPrompts::instance().tradeMoney();
    panel.showRowMenu({std::make_shared<Command>("Đóng", nullptr)});
    steps(20);
    asked();
    meanwhile();
    steps(30);
    EXPECT_EQ(asked(), heard);
    EXPECT_EQ(panel.isShown && panel.type == PanelScreen::TYPE_TRADE, stands);
    if (!stands) {
      EXPECT_FALSE(PanelPrompts::instance().isOpen()) << "nobody waits for the money";
    }
    // The menu stays up just where the trade stands and nothing was asked, that is, when the list
    // of friends arrived. If the same trade is opened anew the panel stays, but the menu must go,
    // as it spoke of the old contents.
    EXPECT_EQ(canvas.menu->showing, stands && heard.empty()) << "it belonged to the page before";
    // The partner's offer of 70 gold arrives late. It is painted where the trade still stands and
    // must bring nothing back where it has ended.
    hear(offer);
    steps(1);
    EXPECT_EQ(isPainted("70 vàng"), stands) << "the partner's offer";
    panel.hideNow();
  }
}

TEST_F(PanelTest, ATradeThatOpensWhileTheSmithWorksShowsBothOffers) {
  own.bagItems = {item("Đá")};
  panel.open(PanelScreen::TYPE_COMBINE);
  CombinePage::putIn(own.bagItems[0]);
  show();
  CombineEffect::instance().play({1});
  steps(25);
  panel.open(PanelScreen::TYPE_TRADE);
  show();
  // The smith's messages come when the trade is already open: 2 begins his work, and 1, 1, 0 lays
  // one thing, bag place 0, on his table. It must not be marked as taken, or it could not be
  // offered in the trade.
  hear(ServerCommand::COMBINE, {2});  // he begins once more, or only now
  hear(ServerCommand::COMBINE, {1, 1, 0});
  EXPECT_FALSE(own.bagItems[0]->inTrade) << "the smith has given it back";
  // Long enough for the smith's scene to run out, had it gone on. The partner's side of the trade
  // must still be painted then.
  steps(1000);
  EXPECT_TRUE(isPainted(TextTable::instance().itemsReceived));
}

TEST_F(PanelTest, AListOpensItsPageHoweverLateItComes) {
  const TextTable& texts = TextTable::instance();
  const practice::Packet answers[] = {
      practice::Packet(ServerCommand::FRIEND, 0).byte(0),
      practice::Packet(ServerCommand::ENEMY, 0).byte(0),
      practice::Packet(ServerCommand::FLAG_STATE, 0).byte(0),
      practice::Packet(ServerCommand::OPEN_UIZONE, 0),
  };
  const std::string captions[] = {texts.friends, texts.enemies, texts.changeFlag, texts.changeZone};
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestLevelCaptions"}; });
  own.charId = 1;
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
  for (int i = 0; i < 4; i++) {
    for (const bool types : {true, false}) {
      SCOPED_TRACE(captions[i]);
      panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 4;
      // The first two captions stand on the account page, the other two on tab 4 of the character.
      i < 2 ? panel.open(PanelScreen::TYPE_ACCOUNT) : panel.open(PanelScreen::TYPE_CHARACTER);
      show();
      choose(captions[i]);
      const int before = panel.type;
      // The answer comes either while a name is being typed or when the panel is already hidden.
      // In the first case it has to wait: "Nhẹ" still goes into the prompt, the page stays, and
      // the list opens after return. In the second it opens at once.
      if (types) {
        PanelPrompts::instance().clanSearch();
        type("Gió ");
      } else {
        panel.hideNow();
      }
      steps(300);
      hear(answers[i]);
      if (types) {
        type("Nhẹ");
        EXPECT_TRUE(isPainted("Gió Nhẹ"));
        EXPECT_EQ(panel.type, before);
        press("return");
      }
      steps(30);
      EXPECT_TRUE(panel.isOpen());
      EXPECT_NE(panel.type, before);
      panel.hideNow();
      // Forgets the requests that are still waiting, so that the next round may ask for the same
      // list again.
      OpenOrders::instance() = {};
    }
  }
}

// A second press on "Khóa" would end the trade.
TEST_F(PanelTest, ADoubleClickWhoseFingersRestAMomentLocksTheTrade) {
  constexpr int resting = 5;
  panel.open(PanelScreen::TYPE_TRADE);
  show();
  asked();
  const auto lock =
      *std::ranges::find(engine::paintedTexts(), TextTable::instance().lockWord, &engine::TextPlace::text);
  const int x = lock.x / program.zoom() + 5, y = lock.y / program.zoom() + 5;
  // Each press and each pause lasts five steps, so the second click comes later than in a quick
  // double click. The pair must still count as one.
  for (int click = 0; click < 2; click++) {
    canvas.onPointerPress(x, y);
    steps(resting);
    canvas.onPointerRelease(x, y);
    steps(resting);
  }
  steps(30);
  EXPECT_EQ(asked(), Lines{"trade action=5"});
  EXPECT_TRUE(panel.isShown);
}

TEST_F(PanelTest, ADragThatEndsOverTheOtherPanelMovesNeither) {
  constexpr int left = 100, right = 400, y = 150;
  own.boxItems.assign(40, item("Áo"));
  own.bagItems.assign(40, item("Mũ"));
  panel.open(PanelScreen::TYPE_BOX);
  show();
  ASSERT_TRUE(PanelScreen::second());
  panel.scrollY = panel.scrollTarget = 50;
  drag(left, y, right, y);
  steps(20);
  EXPECT_FALSE(canvas.menu->showing);
  EXPECT_FALSE(panel.isPressed() || PanelScreen::second()->isPressed());
  // A drag of no length is a tap. Anything left over from the drag that ended on the other panel
  // would show here as a jump from 50.
  drag(left, 200, left, 200);
  EXPECT_EQ(panel.scrollY, 50);
}

TEST_F(PanelTest, ForgetsAChoiceThatCameTooEarly) {
  ZonePage::zones().resize(8);
  panel.open(PanelScreen::TYPE_ZONES);
  panel.show();
  // After five steps the panel is still sliding in, and a choice made now is dropped, not saved
  // up. Going back afterwards must not send it either.
  steps(5);
  fire(3);
  steps(30);
  ASSERT_TRUE(panel.isShown);
  EXPECT_EQ(panel.type, PanelScreen::TYPE_ZONES);
  panel.goBack();
  steps(40);
  EXPECT_EQ(asked(), Lines{});

  panel.open(PanelScreen::TYPE_ZONES);
  show();
  fire(3);
  // Death comes between the choice and the moment at which it is carried out, so the state has to
  // be looked at again before the request is sent.
  own.state = CharState::Dead;
  steps(40);
  EXPECT_FALSE(panel.isShown);
  EXPECT_EQ(asked(), Lines{}) << "the dead stay where they are";

  own.state = CharState::Stand;
  panel.open(PanelScreen::TYPE_ZONES);
  show();
  fire(3);
  // Another page opens while the choice is waiting. It belonged to the zones and must not go off
  // when the friends are closed.
  panel.open(PanelScreen::TYPE_FRIENDS);  // the server was quicker
  show();
  panel.goBack();
  steps(40);
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(PanelTest, ACommandIsThereOnce) {
  int performed = 0;
  panel.open(PanelScreen::TYPE_COMMANDS);
  panel.commandList.push_back(std::make_shared<Command>("Thách đấu", nullptr));
  show();
  panel.hideNow();
  for (const int time : {1, 2}) {
    panel.open(PanelScreen::TYPE_COMMANDS);
    // Commands are added after open(), which empties the list: of the one added before the panel
    // was hidden nothing may be left, so there is one row. The lambda counts how often it is
    // performed, once for each round.
    panel.commandList.push_back(std::make_shared<Command>("Chào hỏi", [&] { performed++; }));
    show();
    EXPECT_EQ(panel.page().rows(), 1);
    fire(0);
    steps(40);
    EXPECT_FALSE(panel.isShown);
    EXPECT_EQ(performed, time);
  }
}

TEST_F(PanelTest, TradeThatTheServerEndsAtOnceCloses) {
  panel.open(PanelScreen::TYPE_TRADE);
  panel.show();
  // The panel is still sliding in. It finishes that first, which is why it is shown directly after
  // the call, and goes out again within the eighty steps.
  panel.closeForServer();
  EXPECT_TRUE(panel.isShown);
  steps(80);
  EXPECT_FALSE(panel.isShown);

  panel.open(PanelScreen::TYPE_TRADE);
  show();
  PanelPrompts::instance().tradeMoney();
  panel.closeForServer();
  EXPECT_FALSE(PanelPrompts::instance().isOpen()) << "nobody waits for the money";
}

TEST_F(PanelTest, NothingOfAShopIsLeftOverTheLoginMenu) {
  Shop::instance().goods = {{item("Áo")}};
  panel.tabTable[PanelScreen::TYPE_SHOP] = {{"Áo"}};
  panel.open(PanelScreen::TYPE_SHOP);
  panel.show();
  steps(5);
  // A single step has to be enough, in the middle of the sliding, as the login menu takes the
  // screen over at once.
  ConnectionWatch::instance().mustLogOut = true;
  steps(1);
  EXPECT_FALSE(panel.isShown);
}

TEST_F(PanelTest, LeavingTheCombineSceneEndsIt) {
  own.bagItems = {item("Đá"), std::make_shared<Item>(), item("Áo")};
  panel.open(PanelScreen::TYPE_COMBINE);
  show();
  SmithTable::instance().items = own.bagItems;
  // Five scenes, each begun 25 steps after the one before, so that hiding the panel meets
  // unfinished work. The thing without a kind is among those the scene has to draw.
  for (int kind = 0; kind < 5; kind++) {
    CombineEffect::instance().play({kind});
    steps(25);
  }
  panel.hide();
  // These answers arrive after the panel has gone. They must not fill the table again or start a
  // scene; clearing the effects first makes sure that any found later are new.
  hear(ServerCommand::COMBINE, {2});  // the smith was slower
  hear(ServerCommand::COMBINE, {1, 1, 0});
  EXPECT_TRUE(SmithTable::instance().items.empty());
  OverlayObject::shared().loopEffects.clear();
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  EXPECT_FALSE(CombineEffect::instance().isPlaying());
  EXPECT_TRUE(OverlayObject::shared().loopEffects.empty());
  EXPECT_TRUE(isPainted(TextTable::instance().friends));
}

TEST_F(PanelTest, AThingThatTheServerTakesOutOfACombinationIsFree) {
  own.bagItems = {item("Đá")};
  panel.open(PanelScreen::TYPE_COMBINE);
  CombinePage::putIn(own.bagItems[0]);
  EXPECT_TRUE(own.bagItems[0]->inTrade);
  // 1 brings the contents of the table and 0 their count. What the player had put in has to lose
  // its mark, or it would stay locked in the bag.
  hear(ServerCommand::COMBINE, {1, 0});
  EXPECT_FALSE(own.bagItems[0]->inTrade);
  EXPECT_EQ(panel.page().rows(), 1);
}

TEST_F(PanelTest, CombineSceneEndsByItself) {
  panel.open(PanelScreen::TYPE_COMBINE);
  show();
  for (const int result : {0, 1}) {
    CombineEffect::instance().play({1, result == 1});
    // Bounded, so that a scene that never ends fails the check below instead of holding up the
    // tests.
    for (int i = 0; i < 1000 && CombineEffect::instance().isPlaying(); i++) steps(1);
    EXPECT_FALSE(CombineEffect::instance().isPlaying()) << result;
    EXPECT_TRUE(panel.isShown);
  }
}

TEST_F(PanelTest, ThingsGoWhereTheMenuSays) {
  const ItemPtr worn = item("Áo"), carried = item("Mũ"), stored = item("Giày"), given = item("Quần");
  own.bodyItems = {worn};
  // Empty places make rows and indexes differ, so mixing them up shows. With the page buttons as
  // row 0 and one worn place as row 1, bag place 1 is row 1 + 1 + 1 = 3, and its request says
  // index=1. The followers have no row of buttons: their row 3 is index 3.
  own.bagItems = {nullptr, carried};
  own.boxItems = {nullptr, nullptr, stored};
  Char::getCompanion().bodyItems = {nullptr, nullptr, nullptr, given};
  Char::getSecondCompanion().bodyItems = {nullptr, nullptr, nullptr, given};
  carried->slot = 1, stored->slot = 2, given->slot = 3;
  own.hasDisciple = own.hasPartner = true;
  const auto sheet = [&] {
    panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}};
    panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 1;
    panel.open(PanelScreen::TYPE_CHARACTER);
  };
  const auto box = [&] { panel.open(PanelScreen::TYPE_BOX); };
  const auto disciple = [&] { panel.open(PanelScreen::TYPE_DISCIPLE); };
  const auto partner = [&] { panel.open(PanelScreen::TYPE_PARTNER); };
  const struct {
    std::function<void()> open;
    bool beside;  // in the second panel
    int row, entry;
    std::string request;
  } cases[] = {
      {sheet, false, 1, 0, "moveItem index=0 kind=5"},    {sheet, false, 3, 0, "moveItem index=1 kind=4"},
      {sheet, false, 3, 1, "moveItem index=1 kind=6"},    {box, false, 3, 0, "moveItem index=2 kind=0"},
      {box, true, 1, 0, "moveItem index=0 kind=3"},       {box, true, 3, 0, "moveItem index=1 kind=1"},
      {disciple, false, 3, 0, "moveItem index=3 kind=7"}, {sheet, false, 3, 2, "moveItem index=1 kind=8"},
      {partner, false, 3, 0, "moveItem index=3 kind=9"},  {disciple, true, 3, 1, "moveItem index=1 kind=6"},
  };
  for (const auto& each : cases) {
    OpenOrders::instance() = {};  // those before were answered
    each.open();
    show();
    PanelScreen& from = each.beside ? *PanelScreen::second() : panel;
    chooseRow(from, each.row);
    asked();
    EXPECT_NEAR(from.infoPopup->x, from.frameX, 10) << "the description stands over its own panel";
    canvas.menu->commands[each.entry]->perform();
    EXPECT_EQ(asked(), Lines{each.request});
    canvas.menu->showing = false;
    panel.hide();
  }
}

TEST_F(PanelTest, FollowersAreGivenTheChosenOrder) {
  const TextTable& texts = TextTable::instance();
  own.race = 1;  // only these fuse for ever
  const struct {
    int type;
    std::function<void()> open;
    Char& follower;
    std::string request;
  } followers[] = {
      {PanelScreen::TYPE_DISCIPLE, [&] { panel.open(PanelScreen::TYPE_DISCIPLE); }, Char::getCompanion(),
       "petOrder order="},
      {PanelScreen::TYPE_PARTNER, [&] { panel.open(PanelScreen::TYPE_PARTNER); }, Char::getSecondCompanion(),
       "requestPartner action=1 value="},
  };
  for (const auto& each : followers) {
    panel.rememberedTab[each.type] = 2;
    each.open();
    show();
    asked();
    const auto choose = [&](const std::string& order) {
      tap(order);
      steps(20);
      return asked();
    };
    each.follower.followerState = 0;
    // Attacking is a stance and is remembered as followerState 2. Fusing is sent as 4 but leaves
    // the state alone. Fusing for ever sends nothing until the yes, and then 5.
    EXPECT_EQ(choose(texts.attackOrder), Lines{each.request + "2"});
    EXPECT_EQ(each.follower.followerState, 2);
    EXPECT_EQ(choose(texts.fuseOrder), Lines{each.request + "4"});
    EXPECT_EQ(each.follower.followerState, 2) << "no stance";
    EXPECT_EQ(choose(texts.fuseForeverOrder), Lines{}) << "it costs the follower";
    EXPECT_EQ(choose(texts.captionYes), Lines{each.request + "5"});
    panel.hide();
  }
}

TEST_F(PanelTest, AShopIsAskedForWhatTheMenuSays) {
  // OWN_OFFERS has no number of its own and becomes 9, one more than STACKS. Its things lie in the
  // panel beside the market, which is why they are looked for there.
  enum Kind { PLAIN = 0, TEACHING = 1, MARKET = 2, BARTER = 3, GIFTS = 4, STACKS = 8, OWN_OFFERS };
  constexpr int row = 2;
  const auto goods = [](int gold, int gems) {
    const ItemPtr thing = item("Áo");
    auto tmpl = std::make_shared<ItemTemplate>();
    tmpl->id = 30;
    thing->tmpl = tmpl;
    thing->listingId = 6, thing->priceGold = gold, thing->priceGems = gems;
    thing->preview.body = 7;  // tried on as long as the shop is open
    return thing;
  };
  const ItemPtr lesson = goods(0, 0), bartered = goods(0, 0);
  lesson->pricePotential = 100;
  bartered->paidWithItem = true, bartered->priceItemCount = 5;
  const ItemPtr offered = goods(5, 7), sold = goods(5, 7);
  offered->listingState = 1, sold->listingState = 2;
  // What a purchase is named by depends on the shop: the template's id, 30, in most kinds, the
  // row, 2, for gifts and stacks, and the listing's id, 6, on the market. The three numbers differ
  // so that none can pass for another.
  const struct {
    Kind kind;
    ItemPtr item;
    int entry;
    std::string request;
  } cases[] = {
      {PLAIN, goods(5, 7), 0, "shopItem action=0 id=30"},
      {PLAIN, goods(5, 7), 1, "shopItem action=1 id=30"},
      {TEACHING, lesson, 0, "shopItem action=3 id=30"},
      {BARTER, bartered, 0, "shopItem action=3 id=30"},
      {GIFTS, goods(0, 0), 2, "shopItem action=2 id=2"},
      {STACKS, goods(5, 7), 1, "shopItem action=1 id=2"},
      {MARKET, goods(5, 7), 1, "consignment action=3 currency=1 id=6 price=7"},
      {OWN_OFFERS, offered, 0, "consignment action=1 id=6"},
      {OWN_OFFERS, offered, 1, "consignment action=5 id=6"},
      {OWN_OFFERS, sold, 0, "consignment action=2 id=6"},
  };
  const int clothes = own.outfit.body;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.kind);
    // The thing is put at index 2 of five tabs, so it is found in row 2 whichever tab the panel
    // opens with.
    Shop::instance().goods.assign(5, {nullptr, nullptr, each.item});
    Shop::instance().rowAskedAt = 0;
    const bool isBeside = each.kind == OWN_OFFERS;
    Shop::instance().kind = each.kind;
    panel.open(isBeside || each.kind == MARKET ? PanelScreen::TYPE_MARKET : PanelScreen::TYPE_SHOP);
    show();
    PanelScreen& from = isBeside ? *PanelScreen::second() : panel;
    chooseRow(from, row);
    // Choosing the row tries the thing on: body 7 from its preview. Hiding the panel has to give
    // back what was worn before.
    EXPECT_EQ(own.look().body, 7);
    asked();
    canvas.menu->commands[each.entry]->perform();
    EXPECT_EQ(asked(), Lines{each.request});
    hear(practice::Packet(ServerCommand::SHOP_ITEM).int64(1).int32(1).int32(1));
    canvas.menu->showing = false;
    canvas.endDlg();
    panel.hide();
    EXPECT_EQ(own.look().body, clothes);
  }
}

TEST_F(PanelTest, WhatIsWornIsSoldAsWorn) {
  own.bodyItems = {item("Áo")};
  own.bagItems = {item("Mũ")};
  panel.open(PanelScreen::TYPE_BAG);
  show();
  asked();
  choose("[0] Áo");
  // The last command of the menu sells. place=0 means the body and place=1, as in the next test,
  // the bag.
  canvas.menu->commands.back()->perform();
  EXPECT_EQ(asked(), Lines{"sellItem index=0 place=0 step=0"});
}

TEST_F(PanelTest, AMenuKnowsItsThingWhereverThatHasGone) {
  own.bodyItems = {nullptr};
  own.bagItems = {item("Áo"), item("Mũ")};
  ItemTemplateTable::add(own.bagItems[0]->tmpl);
  panel.open(PanelScreen::TYPE_BAG);
  show();
  fire(2);
  ASSERT_TRUE(canvas.menu->showing);
  // The command is kept and performed later. It has to look up the place of its thing at that
  // moment: with the slot changed to 5 the request says index=5, not the 0 it had when the menu
  // opened.
  const auto drop = canvas.menu->commands.back();
  own.bagItems[0]->slot = 5;
  asked();
  drop->perform();
  EXPECT_EQ(asked(), Lines{"sellItem index=5 place=1 step=0"});

  // After 0 come the count of 2 places, then the first thing: kind 0 in two bytes, a quantity of 9
  // in four, two empty texts and a zero; 0xffff is an empty place. The things are made anew, so
  // the old object is gone from the bag, and the command has to find its successor at index 0.
  hear(ServerCommand::BAG_LIST, {0, 2, 0, 0, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0xff, 0xff});  // the whole bag anew
  EXPECT_EQ(own.bagItems[0]->quantity, 9);
  drop->perform();
  EXPECT_EQ(asked(), Lines{"sellItem index=0 place=1 step=0"});
  own.bagItems.clear();
  canvas.menu->commands.clear();
  drop->perform();
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(PanelTest, ARefusedAnswerIsAskedForAgain) {
  const ItemPtr stack = item("Đá");
  stack->quantity = 20;
  stack->listingId = 4;
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  PanelPrompts& prompts = PanelPrompts::instance();
  prompts.consign(stack, false);
  // 21 is more than the stack of 20, so a message comes up and the same question stays open behind
  // it. 20 is accepted, and the prompt goes on to ask for the price.
  for (const char* quantity : {"21", "20"}) {
    ASSERT_TRUE(prompts.isOpen());
    type(quantity);
    press("return");
    EXPECT_EQ(canvas.currentDialog != nullptr, quantity == std::string("21")) << "it says why";
    canvas.endDlg();
  }
  type("1500000000");
  press("return");
  EXPECT_FALSE(prompts.isOpen());
  EXPECT_EQ(asked(), Lines{"consignment action=0 currency=0 id=4 price=1500000000 quantity=20"});

  // With a single thing there is no question about the quantity, so the first number typed is the
  // price. A price in gems has to be confirmed as well.
  stack->quantity = 1;
  prompts.consign(stack, true);
  type("7");
  press("return");
  tap(TextTable::instance().captionYes);
  EXPECT_EQ(asked(), Lines{"consignment action=0 currency=1 id=4 price=7 quantity=1"});

  prompts.protectionCode();
  // Six characters, but one of them is a dot, so the length alone isn't enough to be accepted.
  type("12.345");
  press("return");
  steps(2);
  EXPECT_TRUE(isPainted(TextTable::instance().protectionDigitsOnly));
  EXPECT_FALSE(isPainted(TextTable::instance().enterProtectionCode)) << "the message lies over the question";
  press("return");
  steps(2);
  tap(TextTable::instance().enterProtectionCode);  // so it lies within the screen
  type("123456");
  press("return");
  steps(40);
  EXPECT_FALSE(panel.isShown);
  asked();
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  for (const bool sends : {true, false}) {
    prompts.clanSearch();
    type("G");
    press(sends ? "f1" : "f2");
    if (!sends) press("f2");  // the first one took the letter
    EXPECT_FALSE(prompts.isOpen());
    EXPECT_EQ(asked(), sends ? Lines{"searchClan name=\"G\""} : Lines{});
  }
}

TEST_F(PanelTest, ASumIsTypedWithDotsOrWithout) {
  const struct {
    const char *typed, *heard;
  } cases[] = {{"1500000000", "trade action=2 index=-1 quantity=1500000000"},
               {"1.500.000.000", "trade action=2 index=-1 quantity=1500000000"},
               {"1.5", nullptr},
               {"15.00", nullptr},
               {"1500.000", nullptr}};
  // More than the sum typed below, so it is not for lack of gold that one is refused.
  own.purse.gold = 2'000'000'000;
  panel.open(PanelScreen::TYPE_TRADE);
  show();
  asked();
  for (const auto& [typed, heard] : cases) {
    SCOPED_TRACE(typed);
    PanelPrompts::instance().tradeMoney();
    type(typed);
    press("return");
    EXPECT_EQ(asked(), heard ? Lines{heard} : Lines{});
    EXPECT_EQ(canvas.currentDialog != nullptr, !heard) << "it says that the sum is wrong";
    canvas.endDlg();
  }
}

TEST_F(PanelTest, NobodyOffersWhatHasGoneMeanwhile) {
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  asked();
  PanelPrompts& prompts = PanelPrompts::instance();
  for (const bool trades : {true, false}) {
    ItemPtr stack = item("Đá");
    stack->quantity = 9;
    trades ? prompts.tradeQuantity(stack) : prompts.consign(stack, false);
    // Gives up the test's own hold on the stack. The prompt must not keep it alive, and must
    // notice on return that there is nothing left to offer: it closes without a message or a
    // request.
    stack = nullptr;
    type("3");
    press("return");
    EXPECT_FALSE(prompts.isOpen() || canvas.currentDialog);
    EXPECT_EQ(asked(), Lines{});
  }
}

TEST_F(PanelTest, PrivateLineGoesToWhomItWasMeantFor) {
  panel.addMessage(messageFrom(7));
  panel.open(PanelScreen::TYPE_MESSAGES);
  show();
  // Row 0 is the line for the world chat, so row 1 is the message of 7. Its first command opens
  // the private line.
  fire(1);
  canvas.menu->commands[0]->perform();
  // The new messages push the one of 7 down and finally out of the list, which holds twenty. The
  // line was begun with 7 and has to remember the person, not the row.
  panel.addMessage(messageFrom(8));
  EXPECT_EQ(PanelScreen::login().messages.front()->sender->charId, 8) << "the newest stands first";
  for (int i = 0; i < 30; i++) panel.addMessage(messageFrom(9));
  EXPECT_EQ(PanelScreen::login().messages.size(), 20u) << "the oldest are dropped";
  canvas.menu->showing = false;
  steps(2);
  asked();
  type("chào");
  press("return");
  EXPECT_EQ(asked(), Lines{"chatPlayer charId=7 text=\"chào\""});
}

TEST_F(NarrowPanelTest, ShopShowsItsFirstTabAndTheBagBehindIt) {
  Shop::instance().goods = {{}, {}};
  for (int i = 0; i < 30; i++) Shop::instance().goods[0].push_back(item("Áo"));
  Shop::instance().goods[1].push_back(item("Mũ"));
  own.bagItems = {item("Đậu thần")};
  // Two tabs of goods and the bag as the third. The shop starts with its first tab, though the
  // second is the remembered one.
  panel.tabTable[PanelScreen::TYPE_SHOP] = {{"Áo"}, {"Mũ"}, {"Hành", "Trang"}};
  panel.rememberedTab[PanelScreen::TYPE_SHOP] = 1;
  panel.open(PanelScreen::TYPE_SHOP);
  show();
  EXPECT_EQ(panel.tab, 0);
  EXPECT_EQ(panel.page().rows(), 30);

  panel.tab = 2;
  panel.openTab();
  fire(1);
  steps(20);
  EXPECT_TRUE(isPainted(TextTable::instance().sellCaption));
}

TEST_F(NarrowPanelTest, TheMapIsDraggedIntoView) {
  TileMap& map = TileMap::instance();
  map.planetId = 0, map.mapId = 21;
  map.mapNames.resize(25);
  map.mapNames[24] = "Bến", map.mapName = "Làng";
  panel.open(PanelScreen::TYPE_MAP);
  show();
  EXPECT_TRUE(PanelScreen::shared().planetMapImage);
  EXPECT_TRUE(isPainted("Làng")) << "it opens where the player is";
  const int x = panel.contentX + 61, y = panel.contentY + 60;
  drag(x, y, panel.frameWidth + 50, y - 40);  // it may end beside the picture
  drag(x, y, x, y - 10);
  // The two drags have pulled the picture up by 40 and 10, so the place that was 88 below the top
  // of the contents is now 50 higher.
  tap(x, panel.contentY + 88 - 50);
  steps(1);
  EXPECT_TRUE(isPainted("Bến"));
  panel.hideNow();

  // 28 is beyond the 25 names, so the caption has to come from mapName and not from the list.
  map.mapId = 28, map.mapNames[5] = "Đảo";
  panel.open(PanelScreen::TYPE_MAP);
  show();
  EXPECT_TRUE(isPainted("Làng")) << "at the other end, too";
  hold("up");
  steps(18);
  release("up");
  EXPECT_TRUE(isPainted("Đảo")) << "keys move what is seen";
}

TEST_F(NarrowPanelTest, TabsTakeThePlaceOfThePanelBeside) {
  const auto partner = std::make_shared<Char>();
  partner->name = "Sương";
  Trade::instance() = {partner}, panel.open(PanelScreen::TYPE_TRADE);
  panel.tab = 2;
  panel.openTab();
  show();
  EXPECT_TRUE(isPainted("Sương")) << "who gives this";
  panel.hideNow();

  own.hasDisciple = true;
  // Tab 3 of the disciple is the bag, which is a panel of its own where there is room.
  panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = 3;
  panel.open(PanelScreen::TYPE_DISCIPLE);
  show();
  press("f2");
  EXPECT_EQ(panel.type, PanelScreen::TYPE_CHARACTER) << "from the bag, too";
}

TEST_F(NarrowPanelTest, ALongDescriptionIsReadToItsEnd) {
  const auto kind = std::make_shared<ItemTemplate>();
  kind->name = "Áo";
  for (int i = 0; i < 20; i++) kind->description += "Dòng " + std::to_string(i) + "\n";
  const ItemPtr coat = item("");
  coat->tmpl = kind;
  own.boxItems = {coat};
  panel.open(PanelScreen::TYPE_BOX);
  show();
  fire(1);
  steps(20);
  EXPECT_FALSE(isPainted("Dòng 19"));
  EXPECT_GT(panel.infoPopup->y, 0);
  EXPECT_LE(panel.infoPopup->y + panel.infoPopup->height, canvas.menu->top) << "the menu stands below";
  const int x = panel.infoPopup->x + 50, y = panel.infoPopup->y + 60;
  // Ten drags of 40 are more than the text needs; the last ones meet its end and must leave it in
  // view.
  for (int i = 0; i < 10; i++) drag(x, y, x, y - 40);
  steps(1);
  EXPECT_TRUE(isPainted("Dòng 19"));
}

TEST_F(NarrowPanelTest, ALongTaskIsReadToItsEnd) {
  Task task{.taskId = 20, .name = "Săn thú", .steps = {{"Một"}}};
  for (int i = 0; i < 20; i++) task.detail += "Dòng " + std::to_string(i) + "\n";
  own.task = std::make_shared<Task>(task);
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 0;
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  const int x = panel.contentX + 50, y = panel.contentY + 30;
  const auto turnWheel = [&](int lines) {
    engine::InputEvent move{engine::InputEvent::Kind::pointerMove}, wheel{engine::InputEvent::Kind::wheel};
    move.x = x * program.zoom(), move.y = y * program.zoom(), wheel.wheel = lines;
    engine::stepProgram(program, 1, {move, wheel});
  };
  // Each move starts where the one before has left the text, so key and wheel are tried in both
  // directions. The title is painted at the top alone and the last line at the end alone, so the
  // two checks are opposites.
  const struct {
    const char* what;
    std::function<void()> act;
    bool atEnd;
  } moves[] = {
      {"it begins at its top", [] {}, false},
      {"a key", [&] { hold("down"), steps(80), release("down"); }, true},
      {"and back", [&] { hold("up"), steps(80), release("up"); }, false},
      {"the wheel", [&] { turnWheel(-50); }, true},
      {"and back", [&] { turnWheel(50); }, false},
      {"a finger",
       [&] {
         for (int i = 0; i < 10; i++) drag(x, y, x, y - 30), steps(20);
       },
       true},
  };
  for (const auto& [what, act, atEnd] : moves) {
    act();
    steps(20);
    EXPECT_EQ(isPainted("Dòng 19"), atEnd) << what;
    EXPECT_EQ(isPainted("Săn thú"), !atEnd) << what;
  }
  // The finger goes up over the title of the next tab. It came down on the text, so the tab must
  // not change.
  drag(x, y, panel.tabBarX + panel.tabWidth + 10, 60);
  EXPECT_EQ(panel.tab, 0) << "a swipe may end on another tab";
}

TEST_F(PanelTest, ALongDescriptionOverThePanelBesideIsReadToItsEnd) {
  auto kind = std::make_shared<ItemTemplate>();
  kind->name = "Áo";
  for (int i = 0; i < 30; i++) kind->description += "Dòng " + std::to_string(i) + "\n";
  own.bagItems = {item("")};
  own.bagItems[0]->tmpl = kind;
  panel.open(PanelScreen::TYPE_BOX);
  show();
  tap("[0] Áo");
  steps(30);
  const ChatPopup& text = *PanelScreen::second()->infoPopup;
  for (int i = 0; i < 10; i++) drag(text.x + 50, text.y + 60, text.x + 50, text.y + 20);
  EXPECT_TRUE(isPainted("Dòng 29"));
}

TEST_F(PanelTest, BagIsShownInPagesOfTwenty) {
  // 8 worn places and 37 in the bag make 45, shown as 20, 20 and 5. The row of page buttons comes
  // on top: 21 rows on the first page and, two to the right, 5 + 1 = 6 on the last.
  own.bodyItems.assign(8, nullptr);
  own.bagItems.assign(37, nullptr);
  own.bagItems.back() = item("Cuối cùng");
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"Nhiệm", "Vụ"}, {"Hành", "Trang"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 1;
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  EXPECT_EQ(panel.page().rows(), 21);
  panel.selectedRow = 0;
  press("right");
  press("right");
  EXPECT_EQ(panel.page().rows(), 6);
  tap("1");
  steps(12);
  // The list is scrolled by 100, and yet the button "3" has to be where a tap can find it.
  panel.scrollY = panel.scrollTarget = 100;
  steps(1);
  tap("3");
  steps(12);
  EXPECT_EQ(panel.page().rows(), 6) << "the page buttons stay where they are";
  EXPECT_TRUE(isPainted("[0] Cuối cùng"));
  // 13 things fit on one page, so page 3, which is open, no longer exists. The panel has to fall
  // back to the first one instead of showing nothing.
  own.bagItems.resize(5);
  steps(1);
  EXPECT_EQ(panel.page().rows(), 1 + 8 + 5) << "the last pages have gone";
}

TEST_F(NarrowPanelTest, ATabIsFoundAsItWasLeft) {
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  tap("c");
  panel.hideNow();
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  EXPECT_EQ(panel.tab, 2);
  tap("e");
  steps(5);
  panel.scrollY = panel.scrollTarget = 50;
  steps(1);
  // A tab keeps its own place: "c" was never scrolled and starts at 0, "e" comes back at 50.
  for (const auto& [tab, place] : {std::pair{"c", 0}, {"e", 50}}) {
    tap(tab);
    steps(5);
    EXPECT_EQ(panel.scrollY, place) << tab;
  }
  own.bagItems = {item("Áo")};
  tap(TextTable::instance().changeFlag);
  steps(20);
  tap("b");
  steps(5);
  asked();
  // The tap chooses a row of the bag, and the tab is changed before that choice is carried out. It
  // has to be dropped, or it would be applied to the functions.
  tap("[0] Áo");
  tap("e");
  steps(20);
  EXPECT_EQ(asked(), Lines{}) << "the row belonged to the tab before";
}

namespace {
class SmallPhoneTest : public PanelTest, public testing::WithParamInterface<std::pair<int, int>> {
 protected:
  SmallPhoneTest() : PanelTest(GetParam().first, GetParam().second, true) {}
};
// The same phone held lengthwise and upright.
INSTANTIATE_TEST_SUITE_P(Phones, SmallPhoneTest, testing::Values(std::pair(1280, 720), std::pair(720, 1280)));
}  // namespace

TEST_P(SmallPhoneTest, AClanIconIsChosenOrLeft) {
  const TextTable& texts = TextTable::instance();
  const auto icon = std::make_shared<ClanIcon>();
  icon->id = 4;
  ClanIcon::shared().list = {icon};
  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  asked();
  // Both buttons close the chooser, but only the first may send anything. Thirty steps give it
  // time to slide out before it is opened again.
  for (const auto& [button, request] :
       {std::pair{texts.captionSelect, Lines{"clanSetup action=2 iconId=4 text=\"Gió\""}},
        {texts.captionClose, {}}}) {
    panel.openClanIconChooser("Gió");
    steps(30);
    EXPECT_TRUE(isPainted(texts.chooseClanIcon));
    tap(button);
    EXPECT_EQ(asked(), request);
    steps(30);
    EXPECT_FALSE(isPainted(texts.chooseClanIcon)) << button;
  }
}

TEST_P(SmallPhoneTest, WhatIsToldAfterAPurchaseLiesOverNoRow) {
  constexpr int halfFace = 14;
  panel.open(PanelScreen::TYPE_BOX);
  show();
  InfoTicker& ticker = InfoTicker::info();
  ticker.addInfo("Bạn vừa nhận được Áo vải thô");
  // Moves the ticker alone, sixty ticks on, until its line has come in. Its box must begin within
  // the screen, and the face, 14 from middle to edge, must end above the contents of the panel.
  for (int i = 0; i < 60; i++) ticker.update(), canvas.gameTick++;
  EXPECT_GT(ticker.y + ticker.bubble.boxY, 0);
  EXPECT_LT(ticker.y + halfFace, panel.contentY);
}

TEST_F(PanelTest, AStackOfAnUnknownKindCanBeTakenInHand) {
  // A thing without a template, as when the server names a kind that isn't known here. Its menu
  // must open without looking into that template.
  own.bagItems = {std::make_shared<Item>()};
  own.bagItems.front()->quantity = 5;
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"Nhiệm", "Vụ"}, {"Hành", "Trang"}};
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 1;
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  fire(panel.page().rows() - 1);
  EXPECT_TRUE(canvas.menu->showing);
}

TEST_F(PanelTest, SkillsOfTheDiscipleStandBelowItsValues) {
  ByteWriter sheet;
  sheet.writeByte(2);
  sheet.writeShort(0);
  sheet.writeByte(0);  // things
  // Five different numbers, so that two that are mixed up on reading show: they are hp, maxHp, mp,
  // maxMp and damage, in this order.
  const std::vector<int64_t> amounts{11, 12, 13, 14, 15};
  for (const int64_t amount : amounts) sheet.writeInt(static_cast<int>(amount));
  for (const char* text : {"Đệ tử", "Tân binh"}) sheet.writeUTF(text);
  for (int i = 0; i < 2; i++) sheet.writeLong(2000);
  sheet.writeByte(0);
  for (int i = 0; i < 2; i++) sheet.writeShort(100);
  sheet.writeByte(1);
  sheet.writeShort(1);
  sheet.writeByte(2);
  // Skills that the disciple doesn't have yet come with the id -1 and a text that says what they
  // need. With the five values above them they make 5 + 2 rows.
  for (const char* text : {"Cần 150 triệu", "Cần 1,5 tỉ"}) {
    sheet.writeShort(-1);
    sheet.writeUTF(text);
  }
  // The answer opens the panel because the player has asked for it here. The same bytes later,
  // with no request before them, must leave it closed.
  requests.requestPetInfo();
  panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = 1;
  hear(ServerCommand::PET_INFO, sheet.bytes());
  steps(30);
  EXPECT_EQ(panel.page().rows(), 5 + 2);
  EXPECT_TRUE(isPainted("Cần 1,5 tỉ"));
  const Char& disciple = Char::getCompanion();
  EXPECT_EQ((std::vector{disciple.hp, disciple.maxHp, disciple.mp, disciple.maxMp, disciple.damage}),
            amounts);
  panel.hideNow();
  hear(ServerCommand::PET_INFO, sheet.bytes());
  EXPECT_FALSE(panel.isShown) << "only the automation has asked";
}
