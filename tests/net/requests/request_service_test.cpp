/*
 * Checks which fields RequestService writes for given arguments, as the practice server reads them
 * back. A test calls a request and compares sent(), which returns the lines since its last call as
 * text. Two further tests cover the first line after connecting and the requests that are dropped
 * without reaching the server.
 */
#include "net/requests/request_service.h"

#include "base/guarded.h"
#include "support/connected_test.h"

using RequestServiceTest = ConnectedTest;

TEST_F(RequestServiceTest, FieldsDependOnOneAnother) {
  // Takes away the lines from connecting, so the first case finds only its own.
  sent();
  // One call and the single line it must produce. Passwords appear in the line as ***.
  struct Case {
    std::function<void()> call;
    std::string line;
  };
  // Fields come and go with the other arguments. In useItem, index 255 is sent as the signed byte
  // -1 and brings templateId along, while index 3 leaves it out. In shopItem a quantity of 1 is
  // left out and 5 is written. The icon 200 in clanSetup reads back as 200 - 256 = -56. In attack,
  // a target marked true is a pet, written as mob=-1 followed by its id.
  auto& r = requests;
  // clang-format off
  const Case cases[] = {
      {[&] { r.registerAccount("a", "b", ""); }, "registerAccount account=\"a\" password=***"},
      {[&] { r.registerAccount("a", "b", "g"); },
       "registerAccount account=\"a\" guestName=\"g\" guestPassword=*** password=***"},
      {[&] { r.requestResource(1); }, "requestResource action=1"},
      {[&] { r.requestResource(2, {7, 300}); }, "requestResource action=2 count=2 id=7,300"},
      {[&] { r.sendServerData(1, -1, {}); }, "sendServerData action=1 key=-1"},
      {[&] { r.sendServerData(1, 5, Bytes{9}); }, "sendServerData action=1 data=9 key=5 length=1"},
      {[&] { r.sendImageVersions({"a", "b"}); }, "sendImageVersions count=2 id=\"a\",\"b\""},
      {[&] { r.useItem(0, 1, 255, 194); }, "useItem action=0 index=-1 place=1 templateId=194"},
      {[&] { r.useItem(0, 1, 3, 194); }, "useItem action=0 index=3 place=1"},
      {[&] { r.shopItem(0, 457, 1); }, "shopItem action=0 id=457"},
      {[&] { r.shopItem(0, 457, 5); }, "shopItem action=0 id=457 quantity=5"},
      {[&] { r.selectItems({2, 4}); }, "selectItems index=2,4"},
      {[&] { r.combine(1, {7, 1}); }, "combine action=1 count=2 index=7,1"},
      {[&] { r.combine(0, {7}); }, "combine action=0"},
      {[&] { r.trade(0, 12, -1, -1); }, "trade action=0 playerId=12"},
      {[&] { r.trade(2, 12, -1, 50000); }, "trade action=2 index=-1 quantity=50000"},
      {[&] { r.trade(4, 12, 3, 0); }, "trade action=4 index=3"},
      {[&] { r.consignment(0, 5, 1, 900, 2); }, "consignment action=0 currency=1 id=5 price=900 quantity=2"},
      {[&] { r.consignment(3, 5, 1, 900, 2); }, "consignment action=3 currency=1 id=5 price=900"},
      {[&] { r.consignment(4, -1, 2, 3, -1); }, "consignment action=4 page=3 tab=2"},
      {[&] { r.luckyRound(2, 0); }, "luckyRound action=2"},
      {[&] { r.friendAction(0, -1); }, "friendAction action=0"},
      {[&] { r.enemy(0, 77); }, "enemy action=0"},
      {[&] { r.enemy(2, 77); }, "enemy action=2 charId=77"},
      {[&] { r.answerQuestion(0, 12, -1, -1); }, "answerQuestion action=0 charId=12"},
      {[&] { r.answerQuestion(2, 12, 3, 4); }, "answerQuestion action=2 value1=3 value2=4"},
      {[&] { r.clanMessage(0, "chào", 5); }, "clanMessage kind=0 text=\"chào\""},
      {[&] { r.clanMessage(1, "", -1); }, "clanMessage kind=1"},
      {[&] { r.clanSetup(3, -1, ""); }, "clanSetup action=3"},
      {[&] { r.clanSetup(2, 200, "Mây"); }, "clanSetup action=2 iconId=-56 text=\"Mây\""},
      {[&] { r.clanSetup(4, 7, "Gió"); }, "clanSetup action=4 iconId=7 text=\"Gió\""},
      {[&] { r.radar(1, 40); }, "radar action=1 cardId=40"},
      {[&] { r.sendInputTexts({"x", "y"}); }, "sendInputTexts count=2 text=\"x\",\"y\""},
      {[&] { r.attack({{5, false}}, {}, 1, 1); }, "attackMobs direction=1 mob=5"},
      {[&] { r.attack({{300, true}}, {}, -1, 1); }, "attackMobs direction=-1 mob=-1 pet=300"},
      {[&] { r.attack({}, {9, 10}, 1, 2); }, "attackChars char=9,10 direction=1"},
      {[&] { r.attack({{5, false}}, {9}, 1, 2); },
       "attackBothSpecial char=9 direction=1 mob=5 mobCount=1"},
  };
  // clang-format on
  for (const Case& each : cases) {
    each.call();
    // Comparing the whole vector also catches a call that sends nothing or more than one line.
    EXPECT_EQ(sent(), std::vector{each.line});
  }
  // A line can look right and still be refused, so the refusals of all cases are checked together
  // at the end.
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST_F(RequestServiceTest, TheServerHearsOfTheScreenFirst) {
  // Nothing may call sent() before this, or the first line would already be taken.
  EXPECT_EQ(sent().front(),
            "setClientType height=300 keyboard=1 touch=1 type=4 width=512 zero=0 zoom=2 "
            "platform=\"Pc platform xxx|5.0.0\"");
}

TEST_F(RequestServiceTest, WhatCannotBeSentIsDropped) {
  sent();
  requests.chat(std::string(40000, 'x'));
  // Without a mob or a character there is nothing to attack.
  requests.attack({}, {}, 1, 1);
  // The target is the same kind as in the cases above, but the last argument is 0 and nothing goes
  // out.
  requests.attack({{1, false}}, {}, 1, 0);
  EXPECT_TRUE(sent().empty());
  // Empties the record of caught errors, so that none from this test stays behind.
  CaughtErrors::instance().byPlace.clear();
}
