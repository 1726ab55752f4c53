/*
 * Checks how the client holds back a repeated order until the server has answered the question
 * sent after it. The practice server is told to leave that question open, so a test decides with
 * hear(answer) when the answer comes. Time passes through steps(), and the painted wait text shows
 * whether the player is being kept waiting.
 */
#include "net/requests/open_orders.h"

#include "play/world_screen.h"
#include "support/connected_test.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"

namespace {

using practice::Packet;
using enum ServerCommand;

// The test answers the questions of the client.
struct OpenOrdersTest : ConnectedTest {
  OpenOrdersTest() {
    TextTable::instance().load(0);
    // With charId 0 other packets would end an order too, as the createCharacter test shows.
    Char::getOwnChar().charId = 1;
    canvas.currentScreen = &WorldScreen::instance();
    server.with([](practice::Game& game) {
      game.manners.unanswered = {"requestLevelCaptions", "createCharacter"};
    });
    asked();
  }
  // Takes the lines sent since the last look, so a call whose result is ignored resets the count.
  int countQuestions() {
    const auto lines = sent();
    return static_cast<int>(
        std::ranges::count_if(lines, [](const auto& line) { return line.starts_with("requestLevel"); }));
  }

  static constexpr int SOON = 51;  // steps, after which one has waited
  static constexpr int PATIENCE = 260;
  // Has to be a reference: it is bound before the constructor body loads the table, and a copy
  // would keep the text from before.
  const std::string& wait = TextTable::instance().pleaseWait;
  const Packet answer{LEVEL_CAPTIONS, 0};
};

}  // namespace

TEST_F(OpenOrdersTest, AnOrderIsSentOnceUntilItsQuestionIsAnswered) {
  const std::function<void()> orders[] = {
      [&] { requests.shopItem(0, 5, 0); },   [&] { requests.moveItem(4, 2); },
      [&] { requests.sellItem(1, 1, 3); },   [&] { requests.combine(1, {1, 2}); },
      [&] { requests.talkToNpc(7); },        [&] { requests.playerAction(7, 3); },
      [&] { requests.requestGateChange(); }, [&] { requests.requestZoneList(); },
      [&] { requests.changeZone(2); },       [&] { requests.friendAction(0, -1); },
  };
  // None of these is the answer, though some look like the result of an order.
  const Packet others[] = {Packet(SERVER_INFO_LINE).text("Trời mưa"), Packet(BAG_LIST, 0).byte(0),
                           Packet(RADAR_CARDS, 3).int16(1).byte(1).byte(2),
                           Packet(SHIP_TRAVEL).int32(77).byte(1),
                           Packet(SHOP_ITEM).int64(1).int32(1).int32(1)};
  for (const auto& order : orders) {
    order();
    const auto lines = asked();
    // at(0) throws if the order sent nothing, which fails the test here.
    SCOPED_TRACE(lines.at(0));
    steps(SOON / 2);
    EXPECT_FALSE(isPainted(wait)) << "on a good line";
    for (const Packet& other : others) hear(other);
    order();
    EXPECT_EQ(asked().size(), 0u) << "whatever the server has said";
    steps(SOON);
    EXPECT_TRUE(isPainted(wait));
    hear(answer);
    steps(1);
    EXPECT_FALSE(isPainted(wait));
    order();
    EXPECT_EQ(asked().back(), lines[0]) << "once more";
    steps(SOON / 2);
    // Closes the repeated order, so the next one starts with nothing open.
    hear(answer);
  }
}

TEST_F(OpenOrdersTest, OrdersThatFollowEachOtherQuicklyShareAQuestion) {
  countQuestions();
  for (const int ware : {1, 2, 3}) requests.shopItem(0, ware, 0);
  steps(SOON);
  EXPECT_EQ(countQuestions(), 1);
  // Ordered after the question went out, so the coming answer doesn't cover it.
  requests.shopItem(0, 4, 0);
  steps(SOON);
  EXPECT_EQ(countQuestions(), 1);
  hear(answer);  // to the first
  asked();
  // Wares 1 to 3 are free again and go out, while ware 4 still waits for an answer of its own.
  for (const int ware : {1, 2, 3, 4}) requests.shopItem(0, ware, 0);
  EXPECT_EQ(asked().size(), 3u) << "all but the last";
}

TEST_F(OpenOrdersTest, AServerThatAnswersTheQuestionNoMoreHoldsNothingUp) {
  const auto buy = [&] {
    asked();
    requests.shopItem(0, 5, 0);
    return asked().size() == 1;
  };
  EXPECT_TRUE(buy());
  // No answer comes in all these steps, so the client gives up waiting.
  steps(PATIENCE);
  EXPECT_FALSE(isPainted(wait));
  countQuestions();
  for (int i = 0; i < 3; i++) {
    EXPECT_TRUE(buy());
    EXPECT_FALSE(buy()) << "a double click";
    // The order is free again after SOON steps, without a question or a wait text.
    steps(SOON);
    EXPECT_FALSE(isPainted(wait));
  }
  EXPECT_EQ(countQuestions(), 0);

  // A late answer brings the questions back, and with them the wait for an answer.
  hear(answer);  // after all
  steps(SOON);
  EXPECT_EQ(countQuestions(), 1) << "for what was bought since";
  EXPECT_TRUE(isPainted(wait));
  EXPECT_FALSE(buy());
  hear(answer);
  EXPECT_TRUE(buy());
}

TEST_F(OpenOrdersTest, BeforeThePlayerHasACharacterAnyWordEndsTheOrder) {
  Char::getOwnChar().charId = 0;
  const auto create = [&] {
    requests.createCharacter("Gió Nhẹ", 0, 30);
    return asked().size() == 1;
  };
  EXPECT_TRUE(create());
  EXPECT_FALSE(create());
  // An ordinary chat line is enough here, where it would not free an order of a player with a
  // charId.
  hear(Packet(CHAT_LINE).text("").text("Tên này đã có"));
  EXPECT_TRUE(create());
}

TEST_F(OpenOrdersTest, WhoInvitesOrChatsDoesNotWaitForTheServer) {
  requests.answerInvite(0, 3, 7);
  for (int i = 0; i < 2; i++) requests.clanMessage(0, "ok", -1);
  EXPECT_EQ(asked().size(), 3u) << "one may agree twice";
  steps(SOON);
  EXPECT_FALSE(isPainted(wait));
}

TEST_F(OpenOrdersTest, TheAutomationWaitsByItself) {
  // While this object lives, the same order may go out twice without an answer between.
  const OpenOrders::ByItself automation;
  for (int i = 0; i < 2; i++) requests.shopItem(3, 5, 0);
  EXPECT_EQ(asked().size(), 2u);
  steps(SOON * 2);
  EXPECT_FALSE(isPainted(wait));
}
