#include "net/requests/open_orders.h"

#include "play/world_screen.h"
#include "support/connected_test.h"
#include "texts/text_table.h"
#include "ui/menu.h"
#include "world/char/own_char.h"

namespace {

using practice::Packet;
using enum ServerCommand;

struct OpenOrdersTest : ConnectedTest {
  OpenOrdersTest() {
    TextTable::instance().load(0);
    canvas.currentScreen = &WorldScreen::instance();
    server.with([](practice::Game& game) { game.manners.unanswered = {"createCharacter"}; });
    asked();
  }
  static constexpr int SOON = 25;  // steps, after which one has waited
  static constexpr int PATIENCE = 255;
  const std::string& wait = TextTable::instance().pleaseWait;
  const Packet money = Packet(SHOP_ITEM).int64(1).int32(1).int32(1);
};

}  // namespace

TEST_F(OpenOrdersTest, WhatCostsSomethingIsGivenOnceUntilItsAnswer) {
  const struct {
    std::function<void()> order;
    Packet answer;
    size_t heard = 1;  // of two
  } cases[] = {
      {[&] { requests.shopItem(0, 5, 0); }, money},
      {[&] { requests.moveItem(4, 2); }, Packet(BAG_LIST, 2).byte(0).int32(0)},
      {[&] { requests.sellItem(1, 1, 3); }, Packet(SERVER_DIALOG).text("Không có món này")},
      {[&] {
         requests.combine(1, {1, 2});
       },
       Packet(SERVER_INFO).text("Không đủ đá")},
      {[&] { requests.talkToNpc(7); }, Packet(OPEN_UI_MENU)},
      {[&] { requests.playerAction(7, 3); }, Packet(SERVER_CONFIRM, 0).text("Thách đấu?").text("")},
      {[&] { requests.createCharacter("Gió Nhẹ", 0, 30); }, Packet(CHAT_LINE).text("").text("Tên này đã có")},
      {[&] { requests.requestZoneList(); }, Packet(OPEN_UIZONE, 0), 2},
      {[&] { requests.changeZone(2); }, Packet(SERVER_INFO_LINE).text("Khu vực đã đầy"), 2},
  };
  for (const auto& [order, answer, heard] : cases) {
    order();
    order();
    const auto lines = asked();
    SCOPED_TRACE(lines.at(0));
    EXPECT_EQ(lines.size(), heard);
    steps(SOON / 2);
    EXPECT_FALSE(isPainted(wait)) << "on a good line";
    steps(SOON);
    EXPECT_TRUE(isPainted(wait));
    for (size_t i = 0; i < heard; i++) hear(answer);
    canvas.endDlg();
    steps(1);
    EXPECT_FALSE(isPainted(wait));
    order();
    EXPECT_EQ(asked().back(), lines[0]) << "once more";
    hear(answer);
    canvas.endDlg();
  }
}

TEST_F(OpenOrdersTest, AnOrderWithoutAnAnswerHoldsNothingBackForLong) {
  requests.shopItem(0, 5, 0);
  steps(PATIENCE);
  EXPECT_FALSE(isPainted(wait));
  requests.shopItem(0, 5, 0);
  EXPECT_EQ(asked().size(), 2u);
}

TEST_F(OpenOrdersTest, TheOldestOrderIsAnsweredFirstAndWithAllThatBelongsToIt) {
  const auto isOpen = [&](int ware) {
    asked();
    requests.shopItem(0, ware, 0);
    return asked().empty();
  };
  requests.npcOption(7, 1);  // perhaps without an answer
  for (const int ware : {1, 2, 3}) requests.shopItem(0, ware, 0);
  hear(Packet(BAG_LIST, 2).byte(0).int32(0));
  hear(money);
  hear(Packet(SERVER_INFO).text("Bạn đã mua áo"));
  EXPECT_TRUE(isOpen(2));
  EXPECT_FALSE(isOpen(1));
  hear(Packet(SERVER_INFO).text("Bạn không đủ vàng"));
  EXPECT_TRUE(isOpen(3));
  EXPECT_FALSE(isOpen(2));
}

TEST_F(OpenOrdersTest, AnswersThatComeTogetherLeaveNoOrderOpen) {
  const auto exchangeGold = [&] { requests.useItem(0, 1, 5, -1); };
  requests.useItem(0, 1, 0, -1);
  exchangeGold();
  hear(Packet(SERVER_INFO).text("HP và KI vẫn còn đầy"));
  hear(Packet(BAG_LIST, 2).byte(5).int32(9));
  hear(money);
  steps(SOON);
  EXPECT_FALSE(isPainted(wait));
  asked();
  exchangeGold();
  EXPECT_EQ(asked().size(), 1u);
  hear(Packet(BAG_LIST, 2).byte(5).int32(8));
  for (const int friendId : {7, 8, 9}) {
    requests.friendAction(1, friendId);
    hear(Packet(SERVER_INFO).text("Hai bạn đã là bạn bè"));
  }
  steps(SOON);
  EXPECT_FALSE(isPainted(wait));
}

TEST_F(OpenOrdersTest, WhoInvitesSomebodyToADuelDoesNotWaitForTheServer) {
  requests.answerInvite(0, 3, 7);
  steps(SOON);
  EXPECT_FALSE(isPainted(wait));
}

TEST_F(OpenOrdersTest, AMenuIsNoLateAnswerToWhatHadNone) {
  requests.npcOption(7, 1);  // "later"
  steps(SOON);
  OpenOrders::instance().goOn();  // the player opens the bag
  Char::getOwnChar().useItem(0, 1, 3);
  steps(2);
  hear(Packet(SERVER_MENU).text("").byte(1).text("Ước").int16(1));
  EXPECT_TRUE(canvas.menu->showing);
  steps(SOON);
  EXPECT_FALSE(isPainted(wait));
}

TEST_F(OpenOrdersTest, TheAutomationWaitsByItself) {
  const OpenOrders::ByItself automation;
  for (int i = 0; i < 2; i++) requests.shopItem(3, 5, 0);
  EXPECT_EQ(asked().size(), 2u);
  steps(SOON * 2);
  EXPECT_FALSE(isPainted(wait));
}
