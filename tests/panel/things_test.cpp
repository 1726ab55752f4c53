/*
 * Acts as a player on the trade, shop, smith, bag, box and task pages and checks two outcomes: the
 * requests that reach the server and the text that is painted. A test sets up the hero and the
 * singletons behind a page, opens it, chooses captions or types, and compares asked() with the
 * exact lines expected. asked() hands over what was heard since its last call, so a bare call
 * clears the record before the step that counts. Messages from the server are fed in with hear().
 * The last test runs against the practice world instead, where another player answers.
 */
#include <algorithm>

#include "automation/mod_settings.h"
#include "net/item_type.h"
#include "net/trade_step.h"
#include "panel/crystallizing.h"
#include "panel/panel_prompts.h"
#include "panel/shop.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "panel/trade_page.h"
#include "play/info_ticker.h"
#include "play/timed_prompt.h"
#include "play/world_screen.h"
#include "practice/descriptions.h"
#include "practice/tasks.h"
#include "support/panel_test.h"
#include "support/playing_test.h"
#include "texts/mod_texts.h"
#include "ui/message_dialog.h"
#include "world/game_tables.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/tasks/task.h"

TEST_F(PagesTest, ThingsAndMoneyAreOfferedUntilTheTradeIsLocked) {
  const ItemPtr one = item("Mũ"), stack = item("Đá");
  stack->quantity = 5;
  own.bagItems = {one, stack};
  // The slot is what goes out as the index: the stone is offered with index=1, the hat with
  // index=0.
  stack->slot = 1;
  own.purse.gold = 50;
  const auto partner = std::make_shared<Char>();
  const auto offer = [&] {
    // A new Trade drops the things and the lock left by the row before, so it has to come before
    // the rest. The partner's 9 keeps his sum from reading "0 vàng", the caption by which the gold
    // rows find the own sum.
    Trade::instance() = {partner}, panel.open(PanelScreen::TYPE_TRADE), Trade::instance().partner.money = 9;
  };
  const auto bag = [&] {
    offer();
    panel.tab = 0;
    panel.openTab();
  };
  // The hat and the lock are put in after bag() or offer() has run, because offer() replaces the
  // whole Trade and would wipe them out again.
  const auto offered = [&] { bag(), Trade::instance().own.items = {one}; };
  const auto lockedBag = [&] { bag(), Trade::instance().own.locked = true; };
  const auto locked = [&] { offer(), Trade::instance().own.locked = true; };
  // A row holds what opens the page, the captions to choose in turn, the request expected, a text
  // that must be painted and what is typed into the prompt. The amounts sit on the edge: of 5
  // stones 5 can be offered but not 6, of 50 gold 50 but not 51. Gold travels as index=-1 with the
  // sum in quantity.
  follow({
      {bag, {"[0] Mũ", texts.useForTrade}, "trade action=2 index=0 quantity=0"},
      {bag, {"[0] Đá", texts.useForTrade}, "trade action=2 index=1 quantity=5", "", "5"},
      {bag, {"[0] Đá", texts.useForTrade}, "", texts.wrongQuantity, "6"},
      {lockedBag, {"[0] Mũ", texts.useForTrade}, "", texts.unlockBeforeTrade},
      {offered, {"[0] Mũ", texts.useForTrade}, "", texts.alreadyHaveItem},
      {bag, {}, "", texts.tradeHintChoose + " " + texts.tradeHintLock},
      {offer, {"0 vàng"}, "trade action=2 index=-1 quantity=50", "50 " + texts.goldWord, "50"},
      {offer, {"0 vàng"}, "", texts.notEnoughMoney, "51"},
      {offer, {texts.lockWord}, "trade action=5", texts.captionCancel},
      {offer, {}, "", texts.tradeHintChoose + " " + texts.tradeHintLock},
      {locked, {texts.captionCancel}, "trade action=3", "", "", true},
  });
}

TEST_F(PagesTest, TheServerGivesBackWhatCannotBeTraded) {
  own.bagItems = {item("Mũ")};
  panel.open(PanelScreen::TYPE_TRADE);
  TradePage::startOffer(own.bagItems[0]);
  ASSERT_EQ(Trade::instance().own.items.size(), 1u);
  const ItemPtr stack = item("Đá");
  stack->slot = 3;
  // The amount offered is given beside the thing and may differ from what the stack holds; the
  // copy on the table has to show this 5.
  TradePage::addToOffer(*stack, 5);
  EXPECT_EQ(Trade::instance().own.items.back()->quantity, 5);
  // The server names the slot, not the place in the offer: 3 takes the stone back and 0 the hat,
  // which leaves the offer empty.
  hear(ServerCommand::TRADE, {TradeNews::TAKEN_BACK, 3});
  hear(ServerCommand::TRADE, {TradeNews::TAKEN_BACK, 0});
  EXPECT_TRUE(Trade::instance().own.items.empty());
  // The bytes 0, 0, 0, 50 after the kind of news are one four-byte number, highest byte first.
  hear(ServerCommand::TRADE, {TradeNews::PARTNER_LOCKED, 0, 0, 0, 50, 0});  // what the other one gives
  EXPECT_EQ(Trade::instance().partner.money, 50);
}

TEST_F(PagesTest, AShopSellsManyAndTurnsItsPages) {
  const ItemPtr thing = item("Áo");
  thing->priceGold = 5;
  Shop::instance().goods = {{thing}, {thing}};
  panel.tabTable[PanelScreen::TYPE_MARKET] = {{"a"}, {"b"}};
  // A pair is the number of pages and the page shown, counted from 0. The second tab thus stands
  // on page 2 of 3, its last one.
  Shop::instance().pages = {{1, 0}, {3, 2}};
  panel.open(PanelScreen::TYPE_MARKET);
  panel.tab = 1;
  panel.openTab();
  show();
  asked();
  // A pull of 40 is enough to paint the hint but not to turn the page, so letting go sends
  // nothing. The pull of 600 further down does turn it.
  canvas.onPointerPress(100, 300);
  steps(1);
  canvas.onPointerDrag(100, 340);
  steps(2);
  EXPECT_TRUE(isPainted(texts.pullDownForMore));
  canvas.onPointerRelease(100, 340);
  steps(2);
  EXPECT_EQ(asked(), Lines{}) << "not yet";
  // The tab holds a single thing, so two presses run past the end of the list. After page 2 of 3
  // comes page 0 again.
  press("down");
  press("down");
  EXPECT_EQ(asked(), Lines{"consignment action=4 page=0 tab=1"}) << "the first follows the last";
  drag(100, 300, 100, 900);
  steps(2);
  EXPECT_EQ(asked(), Lines{"consignment action=4 page=1 tab=1"}) << "a pull down brings the page before";
  // The message carries the tab, the number of pages, the page and the number of things. For tab
  // 0, which isn't shown, the chosen row stays 0; for the open tab 1 it becomes -1. That second
  // message also puts tab 1 on page 1, so the next pull asks for page 0.
  for (const int tab : {0, 1}) {
    panel.selectedRow = 0;
    hear(ServerCommand::SHOP_PAGE, {static_cast<uint8_t>(tab), 3, 1, 0});
    EXPECT_EQ(panel.selectedRow, tab == panel.tab ? -1 : 0) << "a new page has no chosen row";
  }
  drag(100, 300, 100, 900);
  steps(2);
  EXPECT_EQ(asked(), Lines{"consignment action=4 page=0 tab=1"}) << "and the next pull the one before that";
  panel.hideNow();
  const ItemPtr gift = item("Nón");
  // The gift has no price, unlike the coat with its 5 gold, and is therefore offered as free. With
  // two things in the list, going down and then up passes from the first to the last.
  Shop::instance().goods = {{thing, gift}};
  panel.open(PanelScreen::TYPE_SHOP);
  show();
  press("down"), press("up"), press("return");
  steps(5);
  EXPECT_TRUE(isPainted("[0] Nón")) << "in a plain shop the last follows the first";
  choose(texts.receiveWord + "\n" + texts.freeWord);
  EXPECT_EQ(asked(), Lines{"shopItem action=0 id=0"});
  panel.hideNow();
  follow({{[&] { panel.open(PanelScreen::TYPE_SHOP); },
           {"[0] Áo", ModTexts::BUY_MANY},
           "",
           "Nhập số lượng mua",
           "",
           true}});
}

TEST_F(PagesTest, ValuesRiseForWhomTheyAreRaised) {
  // These are the gains per step for HP, KI and damage: one step brings 20 HP, so the button for
  // 100 steps reads 2000HP.
  own.upgradeCounters = {20, 20, 2};
  const auto withPoints = [](Char& who, int64_t points) {
    who.potential = points;
    who.baseHp = who.baseMp = 1000;
    who.baseDamage = who.baseDefense = 10;
    who.baseCritical = 1;
  };
  const auto self = [&](int64_t points) {
    // The opener runs later, inside follow(), when this call has long returned. It therefore keeps
    // its own copy of points and of the sheet's opener; a reference to points would dangle.
    return [=, this, open = sheet(SKILLS)] { withPoints(own, points), open(); };
  };
  const auto disciple = [&] {
    withPoints(Char::getCompanion(), 1'000'000);
    // The remembered tab has to be set before open(), which goes to it; the values to raise are on
    // tab 1.
    panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = 1;
    panel.open(PanelScreen::TYPE_DISCIPLE);
  };
  const auto partner = [&] {
    withPoints(Char::getSecondCompanion(), 1'000'000);
    panel.rememberedTab[PanelScreen::TYPE_PARTNER] = 1;
    panel.open(PanelScreen::TYPE_PARTNER);
  };
  // A step of HP costs the base value plus 1000, and the base grows by 20 with it. From 1.000 HP,
  // 100 steps cost 2000 + 2020 + ... + 3980 = 299.000, painted as 299k; ten steps of KI cost
  // 20.900. With 20.000 points ten steps are out of reach and a single one is bought, while 1999
  // points fall one short even of that.
  follow({
      {self(1'000'000), {"HP gốc: 1.000", "Tăng 2000HP -299k"}, "raisePoints amount=100 row=0"},
      {self(20'000), {"HP gốc: 1.000", texts.captionIncrease}, "raisePoints amount=1 row=0"},
      {self(1'000'000), {"HP gốc: 1.000"}, "", "Sử dụng 2000 tiềm năng " + texts.raise20Hp},
      {self(1000),
       {"Giáp gốc: 10"},
       "",
       "Bạn chỉ có 1.000 điểm tiềm năng. Hãy luyện tập thêm để có đủ 1.500.000"},
      {self(1999), {"HP gốc: 1.000"}, "", "Bạn chỉ có 1999 điểm tiềm năng. Hãy luyện tập thêm để có đủ 2000"},
      {self(1'000'000), {"KI gốc: 1.000", "Tăng 200KI -20,9k"}, "raisePoints amount=10 row=1"},
      {self(1'000'000), {"Sức đánh gốc: 10", "Tăng 2 Sức đánh -1000"}, "raisePoints amount=1 row=2"},
      {self(10'000'000), {"Giáp gốc: 10", "Tăng 1 Giáp 1,5Tr"}, "raisePoints amount=1 row=3"},
      {self(250'000'000), {"Chí mạng gốc: 1%", texts.captionIncrease}, "raisePoints amount=1 row=4"},
      {disciple, {"KI gốc: 1.000", "Tăng 20KI -2000"}, "raiseDisciplePoints amount=1 row=1"},
      {partner, {"HP gốc: 1.000", "Tăng 20HP -2000"}, "raisePartnerPoints amount=1 row=0"},
      {partner, {"HP gốc: 1.000", ModTexts::RAISE_TO}, "", "Tăng đến mức", "", true},
  });
}

TEST_F(PagesTest, TheSmithIsAskedForWhatLiesOnTheTable) {
  own.bagItems = {item("Mũ"), item("Đá")};
  own.bagItems[1]->slot = 1;
  const auto smith = [&] { panel.open(PanelScreen::TYPE_COMBINE); };
  // A thing lies on the table only once: the second attempt is answered with a message, and after
  // it has been dismissed the request still counts one thing.
  follow({
      {smith, {"[0] Đá", texts.useForCombine, texts.upgradeCaption}, "combine action=1 count=1 index=1"},
      {smith,
       {"[0] Đá", texts.useForCombine, "[0] Đá", texts.useForCombine, texts.captionOk, texts.upgradeCaption},
       "combine action=1 count=1 index=1"},
      {smith, {"[0] Đá", texts.useForCombine, "[0] Đá", texts.useForCombine}, "", texts.alreadyHaveItem},
  });
  const Crystallizing& automatic = Crystallizing::instance();
  // Has to be on before the hat is laid down, since laying it down is what hands it to the
  // automation.
  ModSettings::instance().autoCrystallize = true;
  smith();
  show();
  choose("[0] Mũ");
  choose(texts.useForCombine);
  EXPECT_TRUE(own.bagItems[0]->inTrade);
  EXPECT_EQ(automatic.item(), own.bagItems[0]);
  // fire() picks from the table by place, counted from 0: the hat was laid down first and is 0,
  // the stone will be 1.
  fire(0);
  choose(texts.enterStars);
  // Zero stars is refused and 5 is taken. Both answers are looked for in the ticker's queue,
  // because other news may stand before them and they need not be on screen yet.
  for (const auto& [stars, told] : {std::pair{"0", "Số sao đã nhập không đúng"}, {"5", "Đập Mũ đến 5 sao"}}) {
    PanelPrompts::instance().starCount();
    type(stars);
    press("return");
    const auto& lines = InfoTicker::info().bubble.queue;
    EXPECT_TRUE(std::ranges::any_of(lines, [&](const auto& line) { return line->text == told; })) << told;
  }
  EXPECT_EQ(automatic.wishedStars(), 5);
  choose("[0] Đá");
  choose(texts.useForCombine);
  fire(1);
  choose(texts.takeOut);
  // Only the stone was taken away. The hat still lies there, yet the automation has let go of it
  // as well.
  EXPECT_EQ(SmithTable::instance().items, Items{own.bagItems[0]});
  EXPECT_FALSE(automatic.item()) << "the automation doesn't go on with it";
  fire(0);
  choose(texts.takeOut);
  EXPECT_FALSE(own.bagItems[0]->inTrade);
  EXPECT_TRUE(SmithTable::instance().items.empty());
  choose("[0] Mũ");
  choose(texts.useForCombine);
  // The bag message names a thing by the id of its template, so the template must be in the table
  // before the message is read.
  ItemTemplateTable::add(own.bagItems[0]->tmpl);
  practice::Character renewed;
  renewed.bag = {{own.bagItems[0]->templateId()}};
  hear(practice::bag(renewed));
  // The mark has to outlive a bag sent anew. Without it the hat would look free in the bag while
  // the smith still has it.
  EXPECT_TRUE(own.bagItems[0]->inTrade) << "it still lies on the table";
  panel.hideNow();
  EXPECT_FALSE(automatic.item());
}

TEST_F(PagesTest, ThingsAreUsedThrownAwayOrLeftToTheAutomation) {
  const auto kind = std::make_shared<ItemTemplate>();
  kind->type = ItemType::BEAN;
  kind->name = "Đậu";
  const ItemPtr bean = item("Đậu"), stack = item("Đậu");
  bean->tmpl = stack->tmpl = kind;
  bean->slot = 1, stack->slot = 2;
  // A null pointer stands for an empty slot, so the bean lies at its own slot 1.
  own.bagItems = {nullptr, bean};
  const auto bag = sheet(BAG);
  const auto box = [&] {
    own.bagItems = {item("Mũ")};
    own.boxItems.assign(22, nullptr);
    // Two of 22 places are filled, which gives the "2/22" below. The leaf lies in the last one, so
    // it comes into view only after going to page "2".
    own.boxItems[1] = bean, own.boxItems.back() = item("Lá");
    hear(ServerCommand::BOX_LIST, {1, 1});  // opens, and things can be used from there
  };
  const auto dead = [&] { bag(), own.state = CharState::Dead; };
  const auto travels = [&] {
    auto flight = std::make_shared<ItemTemplate>();
    flight->id = 193, flight->type = 27, flight->name = "Viên bay";
    const ItemPtr pill = item("");
    pill->tmpl = flight, pill->slot = 3;
    // The pill is first in the list but has slot 3, and the request says index=3: the index comes
    // from the thing and not from its place in the vector.
    own.bagItems = {pill};
    bag();
  };
  const auto heap = [&] { own.bagItems = {nullptr, nullptr, stack}, stack->quantity = 9, bag(); };
  // The number in brackets is the id of the template: 0 for the beans, 193 for the pill. place=1
  // is the bag and place=2 the box. The order of the rows matters. Adding to the automation and
  // removing again leaves the caption for adding in the third heap row, and dead uses the pill
  // that travels has just put into the bag.
  follow({
      {bag, {"[0] Đậu", texts.captionUse}, "useItem action=0 index=1 place=1"},
      {bag, {"[0] Đậu", texts.takeOff}, "useItem action=1 index=1 place=1"},
      {heap, {"[0] Đậu", ModTexts::ADD_TO_AUTO_ITEM}, ""},
      {heap, {"[0] Đậu", ModTexts::REMOVE_FROM_AUTO_ITEM}, ""},
      {heap, {"[0] Đậu"}, "", ModTexts::ADD_TO_AUTO_ITEM},
      {box, {"[0] Đậu", texts.captionUse}, "useItem action=0 index=1 place=2"},
      {box, {"[0] Đậu", texts.takeOff}, "useItem action=1 index=1 place=2"},
      {box, {"[0] Mũ", texts.takeOff}, "useItem action=1 index=0 place=1"},
      {box, {}, "", "Rương đồ Đã dùng: 2/22 ô"},
      {box, {"2"}, "", "[0] Lá"},
      {travels, {"[193] Viên bay", texts.captionUse}, "useItem action=0 index=3 place=1", "", "", true},
      {dead, {"[193] Viên bay"}, "", texts.cannotWhileExhausted},
  });
}

TEST_F(PagesTest, OnlyClothesAreGivenToTheDisciple) {
  const auto bean = std::make_shared<ItemTemplate>();
  bean->type = ItemType::BEAN, bean->name = "Đậu";
  const ItemPtr beans = item(""), coat = item("Áo");
  beans->tmpl = bean, beans->quantity = 9;
  own.bagItems = {beans, coat};
  // The caption depends on having a disciple, so without this line the coat wouldn't show it
  // either and the test would fail.
  own.hasDisciple = true;
  sheet(BAG)();
  show();
  for (const bool isCoat : {false, true}) {
    choose(isCoat ? "[0] Áo" : "[0] Đậu");
    EXPECT_EQ(isPainted(texts.giveToDisciple), isCoat);
    // Closes the menu at once, without its animation, so that the next choice goes to the bag and
    // not to the old menu.
    canvas.menu->finishClose();
  }
}

TEST_F(PagesTest, WhoAsksIsAnswered) {
  using practice::Packet;
  const auto person = std::make_shared<Char>();
  person->charId = 7;
  // The trade and the invitation name the asker only by the id 7, so he has to be on the map.
  MapThings::instance().chars = {person};
  const auto smith = std::make_shared<NpcTemplate>();
  // The first text of a list is the caption, the others are the choices below it. The line sent by
  // the server takes menuId 0, so these two start at 1: "Học võ" and then "Bay" give menuId=2
  // optionId=1.
  smith->menus = {{"Nói chuyện"}, {"Học võ", "Đấm", "Bay"}};
  NpcChar::shared().npcTemplates = {smith};
  const auto npc = std::make_shared<NpcChar>(0, 0, 0, 0, 0, -1);
  MapThings::instance().npcs = {npc};
  own.focus.npc = npc;
  const struct {
    Packet question;
    Lines captions;
    std::string request, typed = {};
  } cases[] = {
      {Packet(ServerCommand::YES_NO_QUESTION).text("Vào bang?").int32(3).int32(4),
       {texts.captionYes},
       "answerQuestion action=1 value1=3 value2=4"},
      {Packet(ServerCommand::TRADE, TradeNews::INVITED).int32(7),
       {texts.captionYes},
       "trade action=1 playerId=7"},
      {Packet(ServerCommand::PLAYER_INVITE, 4).int32(7).int32(0).text("Tập nhé?"),
       {texts.captionYes},
       "answerInvite action=4 id=7 kind=1"},
      {Packet(ServerCommand::PANEL_CONFIRM, 1).int16(2).text("Bán?"),
       {texts.captionYes},
       "sellItem index=2 place=1 step=1"},
      {Packet(ServerCommand::INPUT_PROMPT).text("Tên?").int16(6),
       {texts.captionAgree},
       "answerPrompt id=6 text=\"Gió\"",
       "Gió"},
      {Packet(ServerCommand::SERVER_MENU).text("").byte(2).text("Một").int16(8).text("Hai").int16(9),
       {"Hai"},
       "serverMenu param=9"},
      {Packet(ServerCommand::OPEN_UI_MENU).text("Cửa hàng"),
       {"Nói chuyện"},
       "menu menuId=1 npcTemplateId=0 optionId=0"},
      {Packet(ServerCommand::OPEN_UI_MENU).text("Cửa hàng"),
       {"Học võ", "Bay"},
       "menu menuId=2 npcTemplateId=0 optionId=1"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.request);
    steps(1);  // the last question is gone
    // The question goes through the connection and arrives some steps later, hence the wait.
    // ASSERT stops the test there, since choosing a caption that never came would only hide the
    // cause.
    server.sendToAll(each.question);
    ASSERT_TRUE(waitUntil([&] { return isPainted(each.captions[0]); }));
    steps(25);  // the time to read it
    if (!each.typed.empty()) type(each.typed);
    // Clears the record so that only the answer is compared.
    asked();
    for (const std::string& caption : each.captions) choose(caption);
    EXPECT_EQ(asked(), Lines{each.request});
  }
  press("return");  // the player is impatient
  // The press came before the menu did, so it must not be taken as a choice from it.
  hear(ServerCommand::OPEN_UI_MENU, {});
  steps(30);
  EXPECT_TRUE(canvas.menu->showing) << "nothing was chosen yet";
  tap(canvas.halfWidth, 100);
  steps(30);
  EXPECT_FALSE(canvas.menu->showing) << "nobody has to choose";
  const Packet offer = Packet(ServerCommand::NPC_SAY_OPTIONS).int16(0).text("Con mua gì?").byte(1).text("Áo");
  hear(offer.command(), offer.payload());
  steps(30);
  EXPECT_TRUE(isPainted("Con mua gì?"));
  // A tap beside the choices ends the talk just as it closes the menu above.
  tap(canvas.halfWidth, 100);
  steps(30);
  EXPECT_FALSE(isPainted("Con mua gì?"));

  panel.open(PanelScreen::TYPE_ACCOUNT);
  show();
  // An open panel would cover the words, so the talk closes it by itself.
  const Packet talk = Packet(ServerCommand::NPC_SAY).int16(0).text("Chào con");
  hear(talk.command(), talk.payload());
  steps(40);
  EXPECT_FALSE(panel.isShown) << "the talk can be read";
  EXPECT_TRUE(isPainted("Chào con"));
}

TEST_F(PagesTest, AQuestionAboutAThingGoesWithIt) {
  using practice::Packet;
  constexpr int bag = 1, oneSlot = 2, meant = 1;
  own.bagItems = {item("Mũ"), item("Đá")};
  hear(Packet(ServerCommand::PANEL_CONFIRM, bag).int16(meant).text("Bán?"));
  // The order matters: the change of slot 0 must leave the question alone, while the loss of slot
  // 1, which it asks about, takes it away.
  for (const int gone : {0, meant}) {
    hear(Packet(ServerCommand::BAG_LIST, oneSlot).byte(gone).int32(0));
    steps(2);
    EXPECT_EQ(isPainted("Bán?"), gone != meant);
  }
  hear(Packet(ServerCommand::SERVER_DIALOG).text("Sắp bảo trì"));
  steps(2);
  EXPECT_TRUE(isPainted("Sắp bảo trì")) << "which is about no thing";
}

TEST_F(PagesTest, AnInvitationIsAcceptedOverWhatIsOpen) {
  const struct {
    std::string name;
    std::function<void()> open;
  } cases[] = {
      {"a panel", [&] { panel.open(PanelScreen::TYPE_ACCOUNT), show(); }},
      {"two panels", [&] { panel.open(PanelScreen::TYPE_BOX), show(); }},
      {"a menu",
       [&] {
         canvas.menu->show(
             {std::make_shared<Command>("Một", nullptr), std::make_shared<Command>("Hai", nullptr)});
         steps(30);
       }},
  };
  for (const auto& [name, open] : cases) {
    SCOPED_TRACE(name);
    open();
    // Noted before the prompt appears, to prove afterwards that the answer closed neither the
    // first nor the second panel.
    const bool withPanel = panel.isShown, withSecond = PanelScreen::second() != nullptr;
    WorldScreen& world = WorldScreen::instance();
    world.showServerPrompt("Vào bang?", 3, 4);
    steps(30);
    asked();
    // The prompt is tapped by its position. It lies over the panel or menu, and the tap must not
    // reach what is underneath.
    const Command& yes = *world.timedPrompt->accept;
    tap(yes.x + 10, yes.y + 10);
    steps(5);
    EXPECT_EQ(asked(), Lines{"answerQuestion action=1 value1=3 value2=4"});
    EXPECT_EQ(panel.isShown, withPanel);
    EXPECT_EQ(PanelScreen::second() != nullptr, withSecond);
    // Only the last case has no panel, and there the menu must still be open.
    EXPECT_EQ(canvas.menu->showing, !withPanel);
    panel.hideNow();
  }
}

TEST_F(PagesTest, NewsEndOnlyWhatWaits) {
  using practice::Packet;
  // The three stand for news without a sender, a chat line with a sender and his looks, and an
  // answer from the shop.
  const Packet lines[] = {Packet(ServerCommand::CHAT_LINE).text("").text("tin"),
                          Packet(ServerCommand::CHAT_LINE)
                              .text("An")
                              .text("chào")
                              .int32(7)
                              .int16(1)
                              .int16(1)
                              .int16(1)
                              .int16(1)
                              .int16(1)
                              .byte(0),
                          Packet(ServerCommand::SHOP_ITEM).int64(1).int32(1).int32(1)};
  for (const Packet& line : lines) {
    // A question waits for the player and has to stay, whereas the waiting dialog below stands for
    // an answer from the server and goes away when a message comes. endDlg() in between removes
    // the question, so that the second check sees only the waiting dialog.
    canvas.startYesNoDlg("Bán?", [] {});
    hear(line.command(), line.payload());
    EXPECT_TRUE(canvas.currentDialog);
    canvas.endDlg();
    canvas.msgDlg->showWait();
    hear(line.command(), line.payload());
    EXPECT_FALSE(canvas.currentDialog);
  }
}

TEST_F(PagesTest, AThingIsOfferedThoughSomethingElseWasSoldMeanwhile) {
  constexpr int place = 6;
  const ItemPtr thing = item("Đá");
  // The page that arrives later names the stone by its template id, which is looked up in this
  // table.
  ItemTemplateTable::add(thing->tmpl);
  thing->listingId = place;
  thing->quantity = 9;
  Shop::instance().goods = {{thing}};
  panel.tabTable[PanelScreen::TYPE_MARKET] = {{"a"}};
  Shop::instance().pages = {{1, 0}};
  panel.open(PanelScreen::TYPE_MARKET);
  show();
  asked();
  // Selling asks twice, first for the amount and then for the price. The new page replaces the
  // goods between the two, so the offer must keep the thing and the 4 on its own and not look them
  // up in the list.
  PanelPrompts::instance().consign(thing, false);
  type("4");
  press("return");
  practice::Packet page(ServerCommand::SHOP_PAGE, 0);
  // One page, page 0, one thing on it. The listing id 6 and the stack of 9 are the same as before,
  // so the request can be recognised.
  page.byte(1).byte(0).byte(1).int16(thing->templateId());
  page.int16(place).int32(0).int32(0).byte(0).int32(9).byte(0).byte(0).byte(0);
  hear(page.command(), page.payload());
  type("500");
  press("return");
  EXPECT_EQ(asked(), Lines{"consignment action=0 currency=0 id=6 price=500 quantity=4"});
}

TEST_F(PagesTest, ClothesThatWereTriedOnStayInTheShop) {
  constexpr int bought = 4, triedOn = 8;
  const ItemPtr shirt = item("Áo");
  shirt->preview.body = triedOn;
  Shop::instance().goods = {{shirt}};
  panel.tabTable[PanelScreen::TYPE_SHOP] = {{"a"}};
  const auto openShop = [&] { panel.open(PanelScreen::TYPE_SHOP), show(); };
  // The last way closes the shop only a few steps after the tap. The 40 steps give a late preview
  // time to appear, which it must not.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"the same shop again", openShop},
      {"the box", [&] { panel.open(PanelScreen::TYPE_BOX), show(); }},
      {"closed", [&] { panel.hideNow(); }},
      {"closed right after a tap on them", [&] { tap("[0] Áo"), steps(4), press("f2"), steps(40); }},
  };
  for (const auto& [way, next] : ways) {
    openShop();
    // Set directly, so that the four ways start from the same state: look() shows what is tried on
    // as long as there is something, and the bought clothes otherwise.
    own.triedOn.body = triedOn;
    own.outfit.body = bought;
    EXPECT_EQ(own.look().body, triedOn) << way;
    next();
    EXPECT_EQ(own.look().body, bought) << way;
  }
}

TEST_F(PagesTest, StarsAreToldWhereTheyComeFirst) {
  constexpr int starPlaces = 107;
  const ItemPtr thing = item("Áo");
  thing->options.resize(1);
  // The # in the text is replaced by the option's value, so 3 gives "3 sao".
  thing->options[0].tmpl = std::make_shared<ItemStatTemplate>(ItemStatTemplate{starPlaces, "# sao"});
  thing->options[0].param = 3;
  own.boxItems = {thing};
  panel.open(PanelScreen::TYPE_BOX);
  show();
  EXPECT_TRUE(isPainted("3 sao"));
  // The same thing lies in the bag now; only the page differs, and this one does not paint the
  // stars.
  own.bagItems = {thing};
  sheet(BAG)();
  show();
  EXPECT_FALSE(isPainted("3 sao"));
  panel.open(PanelScreen::TYPE_TRADE);
  TradePage::startOffer(thing);
  show();
  EXPECT_TRUE(isPainted("3 sao"));
}

TEST_F(PagesTest, AStepWithoutANameIsNotPassedOver) {
  // The current step is number 1, the one without a name. If it were left out of the count, "Ba"
  // would move up to number 1 and be painted as the current step.
  own.task = std::make_shared<Task>(Task{.taskId = 20, .step = 1, .steps = {{"Một"}, {}, {"Ba"}, {"Bốn"}}});
  sheet(TASKS)();
  show();
  EXPECT_TRUE(isPainted("- Một"));
  EXPECT_FALSE(isPainted("- Ba"));

  // The second task with id 0 replaces the first, so its goal is 5 and no longer 9. The progress
  // message below carries the id 0 and the number 3 in two bytes.
  for (const auto& [id, needed] : {std::pair{1, 7}, {0, 9}, {0, 5}}) {
    hear(practice::Packet(ServerCommand::HUNT_TASK_ADD, id)
             .int16(2)
             .int16(needed)
             .text("Săn thú")
             .text("")
             .byte(-1)
             .byte(0));
  }
  hear(ServerCommand::HUNT_TASK_PROGRESS, {0, 0, 3});
  steps(1);
  EXPECT_TRUE(isPainted(texts.killOrder + " (3/5)"));
}

TEST_F(PlayingTest, TheMenuOverAPlayerActsOnThatPlayer) {
  constexpr int resident = 1;
  const TextTable& texts = TextTable::instance();
  OwnChar& own = Char::getOwnChar();
  PanelScreen& panel = PanelScreen::instance();
  goTo(0);
  onServer([](practice::World& world, practice::Hero& hero) {
    hero.character.task = std::ssize(practice::tasks()) - 1;
    hero.send(practice::describeTask(hero.character));
    practice::Hero& other = *world.find(resident);
    // Puts off what the resident does by itself, so that it stays within reach while the menus are
    // tried.
    other.nextThought = world.now() + 1'000'000;
    other.x = hero.x + 30, other.y = hero.y;
    hero.zone->tell(practice::Packet(ServerCommand::CHAR_MOVE).int32(resident).int16(other.x).int16(other.y));
  });
  server.with([&](practice::Game& game) {
    game.clans.found("Hội Gió", 0, own.charId, 0);
    practice::sendClan(game, *game.world.find(own.charId));
  });
  // What the server changed reaches the client only with its messages. The menu is opened once the
  // clan, a late enough task and the resident's new place are known.
  ASSERT_TRUE(waitUntil([&] {
    const CharPtr other = MapThings::instance().findChar(resident);
    return own.clan && own.currentTaskId() > 13 && other && std::abs(other->x - own.x) < 40;
  }));

  const auto choose = [&](const std::string& caption, const std::string& request) {
    // An ASSERT in here leaves only this lambda and not the test. Without this line the remaining
    // calls would wait in vain one after the other.
    if (HasFailure()) return;
    SCOPED_TRACE(caption);
    own.setFocus(MapThings::instance().findChar(resident));
    press("return");
    ASSERT_TRUE(waitUntil([&] { return WorldScreen::instance().nearbyButton.command != nullptr; }));
    const Command& button = *WorldScreen::instance().nearbyButton.command;
    tap(button.x, button.y);
    // The caption can be painted while the panel is still sliding in; the tap waits until it has
    // come to rest.
    ASSERT_TRUE(waitUntil([&] { return isPainted(caption) && panel.openDelay == 0; }));
    tap(caption);
    EXPECT_TRUE(waitUntil(
        [&] { return std::ranges::count(server.requests(), request, &practice::Request::toString) == 1; }));
  };
  choose(texts.charMenuActions[3], "friendAction action=1 charId=1");
  choose(texts.charMenuActions[4], "answerQuestion action=0 charId=1");
  choose("Chào hỏi", "playerAction charId=1 value=1");
  choose(texts.tradeCaption, "trade action=0 playerId=1");
  EXPECT_TRUE(waitUntil([&] { return panel.isShown && panel.type == PanelScreen::TYPE_TRADE; }));
  panel.hideNow();
  play(30);

  constexpr int weak = 10;
  own.charClass = GameTables::instance().charClasses[1];
  onServer([](practice::World& world, practice::Hero& hero) {
    // 49 is the id of the skill at its level, while the request below names its template, 7.
    constexpr int healing = 49;
    world.find(resident)->hp = weak;
    hero.character.skills.push_back(healing);
    hero.send(practice::Packet(ServerCommand::SUB_COMMAND, CharSub::ME_NEW_SKILL).int16(healing));
  });
  ASSERT_TRUE(waitUntil([&] { return own.skills.size() > 1; }));
  choose("Mưa Lành", "selectSkill skillTemplateId=7");
  EXPECT_TRUE(waitUntil([&] {
    int64_t hp = 0;
    // The healing is read from the server's own world, since the client's picture of the resident
    // could be ahead or behind.
    onServer([&](practice::World& world, practice::Hero&) { hp = world.find(resident)->hp; });
    return hp > weak;
  }));
  // Healing became the current skill when it was chosen from the menu; the duel starts with the
  // first skill again.
  own.currentSkill = own.skills.front();
  choose(texts.charMenuActions[0], "answerInvite action=3 id=1 kind=0");
  EXPECT_TRUE(waitUntil([&] { return own.isInDuel(); }));
}
