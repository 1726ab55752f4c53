/*
 * Sends the client the lists and news that fill its side panel, then checks what is painted, what
 * is stored and which request goes back when the player chooses something. A test hears a packet,
 * lets some steps run so that the panel can open and paint, and then looks for texts or taps them.
 * Calling asked() returns the requests made since the last call, so tests also call it just to
 * throw away earlier ones. Many messages mean something only after a request or with a certain
 * page open, so the order of the calls matters.
 */
#include "automation/mod_actions.h"
#include "automation/travel/travel_controller.h"
#include "net/trade_step.h"
#include "panel/combine_effect.h"
#include "panel/shop.h"
#include "panel/smith_table.h"
#include "play/info_ticker.h"
#include "practice/packet.h"
#include "support/panel_test.h"
#include "world/camera.h"
#include "world/item/item_template.h"
#include "world/map_things.h"
#include "world/player_options.h"
#include "world/skill/skill.h"
#include "world/talk/private_chat.h"

using practice::Packet;
using enum ServerCommand;

namespace {

// Lists that the server sends, as the player reads them and chooses from them.
struct ServerLists : PagesTest {
  // A list, and the texts that must be on the screen once it has been heard.
  struct Read {
    Packet list;
    Lines texts;
  };
  // Hiding the panel at the end makes each list open it anew, so the texts of one cannot be found
  // on the page of the next.
  void expectToRead(const Read& each) {
    hear(each.list);
    steps(30);
    for (const std::string& text : each.texts) EXPECT_TRUE(isPainted(text)) << text;
    panel.hideNow();
  }

  static void addKind(int id, const std::string& name) {
    ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = id, .name = name}));
  }

  // Opens a shop whose only tab has one thing; `price` writes what that kind of shop asks for it.
  auto shop(int kind, int thing, const std::function<void(Packet&)>& price) {
    // The closure copies kind, thing and price, since it runs later and the arguments may be gone
    // by then. Each run sends the shop afresh.
    return [=] {
      Packet packet(SHOP_OPEN, kind);
      packet.byte(1).text("Quầy\nhàng");
      // The market has one more byte behind the name of a tab. The other kinds lack it, so writing
      // it for them would shift all the rest.
      if (kind == MARKET) packet.byte(3);
      packet.byte(1).int16(thing);
      price(packet);
      // One option with its parameter 9, both as int32, and then the four parts of the preview, of
      // which the third, 13, is the leg.
      packet.byte(1).int32(OPTION).int32(9).byte(1).byte(1).int16(11).int16(12).int16(13).int16(-1);
      hear(packet);
    };
  }

  // Inside the fixture this enum hides the class of the same name, so the tests have to write
  // ::Shop for the class.
  enum Shop { PLAIN, TEACHING, MARKET, BARTER, GIFTS, STACKS = 8 };
  static constexpr int OPTION = 3;
};

}  // namespace

TEST_F(ServerLists, TellAllThatIsInThem) {
  Packet ranking = Packet(PANEL_TEXT, 0);
  // The 3 is the rank that is painted and the 7 the id of the character.
  ranking.text("Top 100").byte(1).int32(3).int32(7).int64(0).text("Gió").text("5 điểm").text("");
  Packet tasks = Packet(GET_GEMS, 0);
  tasks.byte(2).text("Bay xa").text("Qua núi").int16(5).flag(false).flag(false).text("Bơi");
  // The first flag says that the task is done, the second that its reward has been taken. Only the
  // done task is painted with the words for a reward.
  tasks.text("Qua sông").int16(6).flag(true).flag(false);
  Packet zones = Packet(OPEN_UIZONE, 1);
  zones.byte(4).byte(0).byte(3).byte(12).byte(1).text("Mây").int32(8).text("Gió").int32(9);
  const Read lists[] = {
      {zones, {"4", "3/12", "Mây(Top 8)", "Gió(Top 9)"}},
      {Packet(FRIEND, 0).byte(1).int32(7).int64(0).byte(0).text("Mây").flag(true).text("9.000"),
       {"Mây", texts.powerWord + ": 9.000"}},
      {Packet(ENEMY, 0).byte(1).int32(7).int64(0).int16(0).text("Suối").text("Yếu").flag(false),
       {"Suối", "Yếu"}},
      {Packet(MAP_TRANSPORT, 1).text("Làng").text("Yên bình"), {"Làng", "Yên bình"}},
      {Packet(COMBINE, 0).text("Đặt đá vào").text("Ép sao"), {"Đặt đá vào", "Ép sao"}},
      {ranking, {"Top 100", "Gió", texts.rankWord + ": 3", "5 điểm"}},
      {tasks,
       {"1. Bay xa", "Qua núi", "5 " + texts.rubyWord, "2. Bơi",
        texts.taskDoneReward + "6 " + texts.rubyWord}},
      {Packet(INTRINSIC_INFO, 1).byte(1).text("Sức\nmạnh").byte(1).int16(0).text("Chí mạng"),
       {"Sức", "mạnh", "Chí mạng"}},
  };
  TravelController::instance().destinationListArrived = true;
  // The zone list answers a request, so the request is made before the loop, and the zones stand
  // first in the array.
  requests.requestZoneList();
  for (const Read& each : lists) expectToRead(each);
  // Tasks are named by their index from 0, so 1 is the one painted as "2. Bơi".
  hear(Packet(GET_GEMS, 1).byte(1));
  EXPECT_TRUE(own.taskLines.at(1).rewardTaken);
}

TEST_F(ServerLists, FriendsAreHeardThoughTheWorldIsHidden) {
  enum { FRIEND_OF_LIST = 7, STRANGER, WRITTEN_TO, BEFRIENDED };
  const Packet friends =
      Packet(FRIEND, 0).byte(1).int32(FRIEND_OF_LIST).int64(0).byte(0).text("Mây").flag(true).text("9.000");
  // Says whether a chat line from this character reaches the screen. The bubble is emptied first,
  // or a greeting still standing there from an earlier call would count.
  const auto isHeard = [&](int charId) {
    InfoTicker& ticker = InfoTicker::chat();
    ticker.bubble.clear();
    hear(Packet(CHAT_LINE).text("Gió").text("|5|chào").int32(charId).int64(0).int16(0).byte(0));
    steps(30);
    return isPainted("chào");
  };
  PlayerOptions::instance().showsWorldChat = false;
  // The first list answers this request and the second comes unasked soon after. Neither may open
  // the page; both only tell the client who its friends are.
  KnownPeople::instance().askForFriends();  // as at a login
  hear(friends);
  hear(friends);  // by itself
  EXPECT_FALSE(panel.isShown) << "nobody has asked for the page";
  // Writing to somebody is enough to make them known, even without friendship. The stranger, who
  // has none of these ties, is the counterexample.
  PrivateChat::instance().write(WRITTEN_TO, "Lá");
  type("chào");
  press("return");
  KnownPeople::instance().befriend(BEFRIENDED);
  for (const int charId : {FRIEND_OF_LIST, WRITTEN_TO, BEFRIENDED}) EXPECT_TRUE(isHeard(charId)) << charId;
  EXPECT_FALSE(isHeard(STRANGER));
  hear(Packet(FRIEND, 2).int32(FRIEND_OF_LIST));  // is none any more
  EXPECT_FALSE(isHeard(FRIEND_OF_LIST));

  const auto& messages = PanelScreen::login().messages;
  const size_t known = std::ranges::count(messages, true, &SpeechLine::isFromKnown);
  // Lines of strangers are still stored although they are not painted. Fifty of them must not push
  // out the lines of known people: the strangers keep 20 places and the count of the others stays
  // the same.
  for (int i = 0; i < 50; i++) isHeard(STRANGER);
  EXPECT_EQ(std::ranges::count(messages, true, &SpeechLine::isFromKnown), known);
  EXPECT_EQ(messages.size(), known + 20);

  // Half a minute later a list that nobody asked for is no longer taken as part of the login and
  // opens the page.
  engine::skipTime(31'000);
  hear(friends);
  EXPECT_TRUE(panel.isShown) << "a server may open it by itself";
}

TEST_F(ServerLists, WhatIsChosenGoesToTheServer) {
  constexpr int shirt = 5, coin = 6;
  // The first byte decides what choosing a row does: with 0 the client offers its own menu for
  // character 7, with 1 it sends the row to the server.
  const auto ranks = [&](int asksServer) {
    Packet list = Packet(PANEL_TEXT, asksServer);
    list.text("Top").byte(1).int32(3).int32(7).int64(0).text("Gió").text("").text("12");
    return [list] { hear(list); };
  };
  addKind(shirt, "Áo");
  addKind(coin, "Xu");
  // Each writer gives the price in the form its kind of shop uses: gold and gems, potential as
  // int64, a thing with its quantity, the giver's text, or a whole offer.
  const auto gold = [](Packet& out) { out.int32(500).int32(0); };
  const auto potential = [](Packet& out) { out.int64(3000); };
  const auto coins = [](Packet& out) { out.int16(coin).int32(7); };
  const auto text = [](Packet& out) { out.text("Của Mây"); };
  const auto stack = [](Packet& out) { out.int32(500).int32(0).int32(20); };
  // Listing 44 asks -1 for gold and 8 gems, so the purchase below names listing 44, currency 1 and
  // price 8, and not the shirt's own id 5.
  const auto offer = [](Packet& out) { out.int16(44).int32(-1).int32(8).byte(0).int32(20).byte(0); };
  const std::string name = "[5] Áo";
  // Each row opens a list and taps through the texts in order. Then it expects the request in
  // third place or, where that is empty, the painted text in fourth place.
  follow({
      {ranks(0), {"Gió", texts.charMenuActions[0]}, "challenge charId=7"},
      {ranks(0), {"Gió"}, "", "12"},
      {ranks(1), {"Gió"}, "sendPanelText row=0 text=\"Top\""},
      {shop(PLAIN, shirt, gold), {name, texts.buyWith + " 500 " + texts.goldWord}, "shopItem action=0 id=5"},
      {shop(TEACHING, shirt, potential),
       {name, texts.learnWith + " 3000 " + texts.potentialWord},
       "shopItem action=3 id=5"},
      {shop(BARTER, shirt, coins), {name, texts.buyWith + " 7"}, "shopItem action=3 id=5"},
      {shop(GIFTS, shirt, text), {name, texts.receiveWord}, "shopItem action=0 id=0"},
      {shop(GIFTS, shirt, text), {name}, "", "Của Mây"},
      {shop(STACKS, shirt, stack),
       {name, texts.buyWith + " 500 " + texts.goldWord},
       "shopItem action=0 id=0"},
      {shop(STACKS, shirt, stack), {}, "", "20"},
      {shop(MARKET, shirt, offer),
       {name, texts.buyWith + " 8 " + texts.gemWord},
       "consignment action=3 currency=1 id=44 price=8"},
  });
  // The last row above opened the market, so this is the shirt on offer there.
  const Item& bought = *::Shop::instance().goods.at(0).at(0);
  EXPECT_EQ(bought.preview.leg, 13) << "for those who try it on";
  EXPECT_EQ(bought.options.at(0).param, 9);
}

// The server names a gift by its row: the next one has it as soon as the first is gone.
TEST_F(ServerLists, AGiftIsDeletedOnce) {
  constexpr int shirt = 5;
  addKind(shirt, "Áo");
  const auto gifts = shop(GIFTS, shirt, [](Packet& out) { out.text("Của Mây"); });
  // Taps the gift and, if a menu comes up, deletes it and confirms. Without a menu it sends
  // nothing and returns an empty list, so a locked row fails the comparison instead of stopping
  // the test.
  const auto remove = [&] {
    tap("[5] Áo");
    steps(30);
    if (canvas.menu->showing) {
      choose(texts.captionDelete);
      choose(texts.captionYes);
    }
    return asked();
  };
  const Lines request{"shopItem action=1 id=0"};
  gifts();
  steps(30);
  // Throws away what opening the shop has asked, so that the next call returns the deletion alone.
  asked();
  EXPECT_EQ(remove(), request);
  // The deleted row must stay locked. A second request for row 0 would delete the gift that has
  // moved up into its place.
  tap("[5] Áo");
  steps(30);
  EXPECT_FALSE(canvas.menu->showing) << "nobody knows yet what lies there now";
  gifts();
  steps(30);
  EXPECT_EQ(remove(), request) << "the new list has come";
  // The lock also ends by itself after a while; otherwise a server that sends no new list would
  // leave the row dead for good.
  steps(260);
  EXPECT_EQ(remove(), request) << "the server sends none";
}

TEST_F(ServerLists, TheSmithWorksWhereTheServerSays) {
  hear(Packet(COMBINE, 0).text("").text("").int16(99).int16(150).int16(160));
  const Camera& camera = Camera::instance();
  const CombineEffect& scene = CombineEffect::instance();
  // The message gives places in the world, 150 and 160. The scene is kept in screen coordinates,
  // so the camera's place is taken off.
  EXPECT_EQ(std::pair(scene.sceneX, scene.sceneY), std::pair(150 - camera.x, 160 - camera.y));
}

TEST_F(ServerLists, WhoIsLookedAtHasAPowerAndATitle) {
  const auto person = panel.targetChar = std::make_shared<Char>();
  person->charId = 7;
  hear(Packet(PLAYER_VIEW).int32(7).int64(900).text("Cao thủ"));
  EXPECT_EQ(person->power, 900);
  EXPECT_EQ(person->powerTitle, "Cao thủ");
  // The id is compared with the character the panel shows. An answer about character 8 must leave
  // the values of 7 alone.
  hear(Packet(PLAYER_VIEW).int32(8).int64(1).text("Tân thủ"));
  EXPECT_EQ(person->power, 900) << "that was somebody else";
}

TEST_F(ServerLists, TheSmithShowsWhatComesOut) {
  const CombineEffect& scene = CombineEffect::instance();
  constexpr int withBoth = 6;
  // The smith's page has to be open before the result comes, since the next test shows that the
  // open page decides what becomes of it.
  hear(Packet(COMBINE, 0).text("").text(""));
  show();
  hear(Packet(COMBINE, withBoth).int16(31).int16(32).int16(99).int16(150).int16(160));
  EXPECT_TRUE(scene.isPlaying());
  EXPECT_EQ((std::vector{scene.firstIcon, scene.resultIcon}), (std::vector{31, 32}));
}

TEST_F(ServerLists, AThingOpenedFromTheBagShowsWhatWasInIt) {
  const CombineEffect& scene = CombineEffect::instance();
  // The same kind of news as at the smith, but it ends after the two icons, without a place. The
  // reader has to cope with both lengths.
  const Packet opened = Packet(COMBINE, 6).int16(31).int16(32);
  panel.open(PanelScreen::TYPE_CHARACTER);
  show();
  hear(opened);
  EXPECT_EQ((std::vector{scene.firstIcon, scene.resultIcon}), (std::vector{31, 32}));
  EXPECT_TRUE(scene.isPlaying());
  panel.open(PanelScreen::TYPE_TRADE);
  show();
  // The same packet as before, so only the open page differs. The scene that played a moment ago
  // must not be playing now.
  hear(opened);
  EXPECT_FALSE(scene.isPlaying()) << "it would cover the trade";
}

TEST_F(ServerLists, ATradeIsOpenedAndEndedByTheServer) {
  const auto person = std::make_shared<Char>();
  person->charId = 7;
  // The trade message names the partner by id alone, so the character must stand on the map to be
  // found.
  MapThings::instance().chars = {person};
  hear(Packet(TRADE, TradeNews::OPENED).int32(7));
  EXPECT_EQ(asked(), Lines{"viewPlayer charId=7"});
  show();
  EXPECT_EQ(panel.type, PanelScreen::TYPE_TRADE);
  hear(Packet(TRADE, TradeNews::CLOSED));
  // The panel needs some steps to close, so it is not expected to be gone at once.
  steps(60);
  EXPECT_FALSE(panel.isShown);
}

TEST_F(ServerLists, WhatLiesOnTheSmithsTableIsMarked) {
  own.bagItems = {item("Đá"), item("Áo"), item("Mũ")};
  for (int slot = 0; slot < 3; slot++) own.bagItems[slot]->slot = slot;
  hear(Packet(COMBINE, 0).text("").text(""));
  // The list is a count of 2 and then the slots 1 and 2. The table holds the very items of the
  // bag, and slot 0 shows that what is not named stays unmarked.
  hear(Packet(COMBINE, 1).byte(2).byte(1).byte(2));
  EXPECT_EQ(SmithTable::instance().items, (Items{own.bagItems[1], own.bagItems[2]}));
  for (const auto& each : own.bagItems) EXPECT_EQ(each->inTrade, each->slot > 0) << each->tmpl->name;
}

TEST_F(ServerLists, WhatCanBeDoneWithSomebodyIsExplained) {
  const auto person = std::make_shared<Char>();
  person->charId = 7;
  MapThings::instance().chars = {person};
  own.focus.character = person;
  // The list does not say whom it is about, so the client must remember whom it asked about.
  const Packet actions = Packet(SUB_COMMAND, CharSub::PLAYER_ACTION_LIST)
                             .byte(1)
                             .text("Chúc mừng")
                             .text("Tặng một bông hoa")
                             .int16(5);
  panel.open(PanelScreen::TYPE_COMMANDS), panel.targetChar = person;
  show();
  // The last request is about 8 while the panel shows 7, so the first answer is dropped. The next
  // one counts for the person shown.
  requests.requestPlayerActions(8);
  hear(actions);
  EXPECT_TRUE(panel.commandList.empty()) << "they are about somebody else";
  hear(actions);
  steps(1);
  EXPECT_TRUE(isPainted("Tặng một bông hoa"));
  asked();
  choose("Chúc mừng");
  // The 5 is the number the server sent with the command; it goes back unchanged, together with
  // the id of the person.
  EXPECT_EQ(asked(), Lines{"playerAction charId=7 value=5"});
  hear(actions);
  EXPECT_TRUE(panel.commandList.empty()) << "too late: the next panel has commands of its own";
}

TEST_F(ServerLists, APartnerIsShownWithAllItsValues) {
  Char& partner = Char::getSecondCompanion();
  requests.requestPartner();
  // Nearly each field has a number of its own, counted up from 11, so that swapped fields show.
  // Among the first values defense comes before critical; at the end critical (26) comes before
  // defense (27).
  Packet sheet(PARTNER_INFO, 2);
  sheet.amount(11).amount(12).amount(13).int32(14).int32(15);  // before anything is worn
  sheet.int16(16).byte(0).amount(17).amount(18).amount(19).amount(20).amount(21);
  sheet.text("Suối").text("Tân thủ").int64(22).int64(23).byte(2).int16(24).int16(25).byte(26).int16(27).byte(
      1);
  // A skill id of -1 stands for a skill the partner does not have yet. A text follows instead of
  // its data, and it is kept as moreInfo.
  hear(sheet.int16(-1).text("Cần 1000 sức mạnh"));
  EXPECT_EQ((std::vector<int64_t>{partner.baseHp, partner.baseMp, partner.baseDamage, partner.baseDefense,
                                  partner.baseCritical, partner.outfit.head, partner.hp, partner.maxHp,
                                  partner.mp, partner.maxMp, partner.damage, partner.power, partner.potential,
                                  partner.followerState, partner.stamina, partner.staminaMax,
                                  partner.critical, partner.defense}),
            (std::vector<int64_t>{11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 2, 24, 25, 26, 27}));
  EXPECT_TRUE(panel.isShown);
  EXPECT_EQ(panel.type, PanelScreen::TYPE_PARTNER);
  ASSERT_EQ(partner.skills.size(), 1u);
  EXPECT_EQ(partner.skills[0]->moreInfo, "Cần 1000 sức mạnh");
}

namespace {

// A shop with so many tabs, each with one thing of the last tab's state.
Packet market(int tabs) {
  constexpr int kind = 2, onSale = 1;
  Packet packet(SHOP_OPEN, kind);
  packet.byte(tabs);
  for (int tab = 0; tab < tabs; tab++) {
    packet.text("Quầy").byte(3).byte(1).int16(5);
    // The numbers grow with the tab: the fifth, with index 4, holds listing 44 at 604 gold and a
    // quantity of 24.
    packet.int16(40 + tab).int32(600 + tab).int32(0).byte(onSale).int32(20 + tab).byte(0);
    packet.byte(0).byte(0).byte(0);
  }
  return packet;
}

// The same lists in a window of 1024 by 768, where there is no room for the own offers beside the
// shop.
struct NarrowLists : PanelTest {
  NarrowLists() : PanelTest(1024, 768, true) {}
};

}  // namespace

TEST_F(ServerLists, TheOwnOffersStandBesideTheMarket) {
  addKind(5, "Áo");
  hear(market(5));
  steps(30);
  // Five tabs were sent but four are named: the last, with the own offers, is painted beside them.
  // Its quantity, 20 + 4, proves that it is there.
  EXPECT_EQ(panel.tabNames.size(), 4u);
  EXPECT_TRUE(isPainted(texts.onSale));
  EXPECT_TRUE(isPainted("24")) << "so many of them";
  asked();
  // There is one thing on the page, so going down twice runs past its end, and the client asks for
  // page 1.
  press("down");
  press("down");
  EXPECT_EQ(asked(), Lines{"consignment action=4 page=1 tab=0"});

  Packet page = Packet(SHOP_PAGE, 0).byte(4).byte(1).byte(1).int16(5);
  // In a page an option is a byte and a short, while an opened shop sends it as two int32. Both
  // must end in the same param of 9.
  page.int16(50).int32(700).int32(0).byte(1).int32(31).byte(0).byte(1).byte(OPTION).int16(9).byte(1);
  hear(page.int16(11).int16(12).int16(13).int16(-1));
  EXPECT_EQ(std::pair(::Shop::instance().pages[0].count, ::Shop::instance().pages[0].shown), std::pair(4, 1));
  const Item& item = *::Shop::instance().goods.at(0).at(0);
  EXPECT_EQ((std::vector{item.listingId, item.priceGold, item.quantity, item.options.at(0).param,
                         item.preview.leg}),
            (std::vector{50, 700, 31, 9, 13}));
}

TEST_F(ServerLists, WhatThePlayerIsAboutToOfferStaysTheSameThing) {
  constexpr int notOffered = 0;
  addKind(5, "Áo");
  const auto page = [](const std::vector<int>& listings, int quantity) {
    Packet page = Packet(SHOP_PAGE, 4).byte(1).byte(0).byte(static_cast<int>(listings.size()));
    for (const int id : listings) {
      page.int16(5).int16(id).int32(0).int32(0).byte(notOffered).int32(quantity).byte(0).byte(0).byte(0);
    }
    return page;
  };
  hear(market(5));
  hear(page({50, 51}, 9));
  const auto& offers = ::Shop::instance().goods.at(4);
  // A weak pointer does not keep the thing alive: had the new page replaced the object, lock()
  // would return null and the comparison would fail.
  const std::weak_ptr<Item> chosen = offers.at(1);
  // Listing 51 moves from row 1 to row 0 and its quantity from 9 to 8. It must be matched by its
  // listing and updated in place, since the player may be holding it at this moment.
  hear(page({51}, 8));
  EXPECT_EQ(chosen.lock(), offers.at(0));
  EXPECT_EQ(offers[0]->quantity, 8);
}

TEST_F(NarrowLists, AShopHasATabForWhatStandsBesideItElsewhere) {
  hear(market(5));
  // All five tabs have names here, so the own offers are reached as the tab with index 4.
  EXPECT_EQ(panel.tabNames.size(), 5u);
  panel.tab = 4;
  panel.openTab();
  steps(30);
  EXPECT_TRUE(isPainted(TextTable::instance().onSale));
  // A plain shop with one tab gets two names, one more than the server sent, and none of the
  // market's five may remain.
  hear(Packet(SHOP_OPEN, 0).byte(1).text("Quầy").byte(0));
  EXPECT_EQ(panel.tabNames.size(), 2u);
}
