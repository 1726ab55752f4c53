#include "net/requests/request_service.h"

#include <thread>

#include "net/session/session.h"
#include "support/connected_test.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/world_screen.h"

using namespace std::chrono_literals;

namespace {

struct RequestServiceTest : ConnectedTest {
  static ItemPtr itemInSlot(int slot) {
    auto item = std::make_shared<Item>();
    item->slot = slot;
    return item;
  }
  static MobPtr mob(int index, bool isPet) {
    auto result = Mob::createMob({.index = index});
    result->isPet = isPet;
    return result;
  }
  static CharPtr character(int id) {
    auto result = std::make_shared<Char>();
    result->charId = id;
    return result;
  }
};

}  // namespace

TEST_F(RequestServiceTest, FieldsDependOnOneAnother) {
  sent();
  struct Case {
    std::function<void()> call;
    std::string line;
  };
  auto& r = requests;
  const Case cases[] = {
      {[&] { r.registerAccount("a", "b", "", "", ""); }, "registerAccount account=\"a\" password=***"},
      {[&] { r.registerAccount("a", "b", "g", "", ""); },
       "registerAccount account=\"a\" guestName=\"g\" guestPassword=*** password=***"},
      {[&] { r.requestResource(1); }, "requestResource action=1"},
      {[&] { r.requestResource(2, {7, 300}); }, "requestResource action=2 count=2 id=7,300"},
      {[&] { r.sendServerData(1, -1, {}); }, "sendServerData action=1 key=-1"},
      {[&] { r.sendServerData(1, 5, Bytes{9}); }, "sendServerData action=1 data=9 key=5 length=1"},
      {[&] { r.useItem(0, 1, 255, 194); }, "useItem action=0 index=-1 place=1 templateId=194"},
      {[&] { r.useItem(0, 1, 3, 194); }, "useItem action=0 index=3 place=1"},
      {[&] { r.shopItem(0, 457, 1); }, "shopItem action=0 id=457"},
      {[&] { r.shopItem(0, 457, 5); }, "shopItem action=0 id=457 quantity=5"},
      {[&] { r.selectItems({itemInSlot(2), nullptr, itemInSlot(4)}); }, "selectItems index=2,4"},
      {[&] { r.combine(1, {itemInSlot(7), itemInSlot(1)}); }, "combine action=1 count=2 index=7,1"},
      {[&] { r.combine(0, {itemInSlot(7)}); }, "combine action=0"},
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
      {[&] { r.attack({mob(5, false)}, {}, 1); }, "attackMobs direction=1 mob=5"},
      {[&] { r.attack({mob(300, true)}, {}, 1); }, "attackMobs direction=1 mob=-1 pet=300"},
      {[&] { r.attack({}, {character(9), nullptr}, 2); }, "attackChars char=9,-1 direction=1"},
      {[&] { r.attack({mob(5, false)}, {character(9)}, 2); },
       "attackBothSpecial char=9 direction=1 mob=5 mobCount=1"},
  };
  for (const Case& each : cases) {
    each.call();
    EXPECT_EQ(sent(), std::vector{each.line});
  }
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST_F(RequestServiceTest, WhatCannotBeSentIsDropped) {
  sent();
  requests.chat(std::string(40000, 'x'));
  requests.attack({}, {}, 1);
  requests.attack({mob(1, false)}, {}, 0);
  Char::getOwnChar().state = CharState::Dead;
  requests.useItem(0, 1, 3, 194);
  EXPECT_TRUE(sent().empty());
}

TEST_F(RequestServiceTest, MovesAreToldOnceAndFlyingCostsMana) {
  auto& map = TileMap::getInstance();
  map.setGrid({10, 10, std::vector<int>(100)});
  map.types.assign(100, 0);
  map.types[5 * 10 + 2] = TileFlag::Standable;
  OwnChar& me = Char::getOwnChar();
  me.baseMp = 250;
  me.mp = 3;
  me.sentX = 0;
  me.sentY = 5 * 24;
  const auto moveTo = [&](int x, int y) {
    me.x = x;
    me.y = y;
    requests.sendMove();
  };
  sent();

  moveTo(50, 5 * 24);
  moveTo(50, 5 * 24);
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=0 x=50"});
  EXPECT_EQ(me.mp, 3);

  moveTo(245, 30);  // beside the map is air
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=1 x=245 y=30"});
  EXPECT_EQ(me.mp, 1);
  moveTo(100, 30);
  EXPECT_EQ(me.mp, 0);

  sent();
  moveTo(100, 240);  // below the map
  Char::shared().exitRequested = true;
  moveTo(50, 50);
  EXPECT_TRUE(sent().empty());
  EXPECT_EQ(me.sentX, 100);
}
