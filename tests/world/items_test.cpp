/*
 * These tests follow items through their life: option texts, copies, stacks in the box, things
 * lying on the ground and the timers of running effects. The fixture fills the shared tables with
 * small made-up templates, and the tests refer to them by id. Ground items and timers are advanced
 * by calling their updates directly, so no test has to wait for real time.
 */
#include "graphics/small_image_table.h"
#include "net/item_type.h"
#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/painted_box.h"

namespace {

class ItemsTest : public BareClientTest {
 protected:
  ItemsTest() {
    // These get the ids 0, 1 and 2 if the table starts empty; the loop below fills it up to id 29
    // with one common text.
    for (const char* name : {"Tấn công+#", "HP+#K", "$Không thể giao dịch"}) addOption(name);
    while (kinds.size() < 30) addOption("Chỉ số #/#");
    for (int id = 0; id < 4; ++id) {
      auto tmpl = std::make_shared<ItemTemplate>();
      tmpl->id = id;
      tmpl->type = id;
      // Of these four templates, 3 alone can be stacked, which the test of the box relies on.
      tmpl->stackable = id == 3;
      ItemTemplateTable::add(tmpl);
    }
  }

  void addOption(const char* name) {
    auto kind = std::make_shared<ItemStatTemplate>();
    kind->id = static_cast<int>(kinds.size());
    kind->name = name;
    kinds.push_back(kind);
  }

  static ItemPtr makeItem(int templateId, int quantity) {
    const ItemPtr item = std::make_shared<Item>();
    item->tmpl = ItemTemplateTable::get(templateId);
    item->quantity = quantity;
    return item;
  }

  // Initialised before the constructor's body runs, so addOption can already use it there.
  std::vector<std::shared_ptr<const ItemStatTemplate>>& kinds = GameTables::instance().itemOptions;
};

}  // namespace

TEST_F(ItemsTest, OptionsTellTheirValue) {
  EXPECT_EQ(ItemStat(0, 12).valueText(), "Tấn công+12");
  // Every # in the name is replaced by the value, so one 7 appears twice.
  EXPECT_EQ(ItemStat(5, 7).valueText(), "Chỉ số 7/7");
  EXPECT_EQ(ItemStat(2, 1).plainText(), "Không thể giao dịch");
  EXPECT_EQ(ItemStat(2, 1).valueText(), "Không thể giao dịch") << "the mark is for the game alone";
  // Option 22 is turned into option 6 with a thousandfold value: 5 becomes 5 * 1000 = 5000.
  EXPECT_EQ(ItemStat(22, 5).id(), 6);
  EXPECT_EQ(ItemStat(22, 5).param, 5000);
  EXPECT_EQ(ItemStat(900, 5).valueText(), "") << "an option that nobody knows";
}

TEST_F(ItemsTest, ACopyIsTheSameThingWithoutItsOptions) {
  const ItemPtr item = makeItem(3, 1);
  item->slot = 6;
  item->options = {ItemStat(5, 7), ItemStat(0, 3), ItemStat(5, 9)};
  EXPECT_EQ(item->optionValue(5), 9) << "the last one counts";
  EXPECT_FALSE(item->hasOption(1));
  const ItemPtr copy = item->clone();
  EXPECT_EQ(std::pair(copy->templateId(), copy->slot), std::pair(3, 6));
  EXPECT_FALSE(copy->hasOption(5));
}

TEST_F(ItemsTest, TheBoxMergesStacksAndClosesGaps) {
  OwnChar& own = Char::getOwnChar();
  const ItemPtr sword = makeItem(1, 1), unknown = makeItem(77, 1);
  // The stacks of 4 and 5 become one of 9 at the front. The two things of template 1 stay apart
  // because they cannot be stacked, and the one whose template was never added keeps its place in
  // the order. Four things remain, and each slot has to follow the new position.
  own.boxItems = {nullptr, makeItem(3, 4), nullptr, sword, makeItem(3, 5), unknown, makeItem(1, 1)};
  own.sortBox();
  EXPECT_EQ(own.boxItems[0]->quantity, 9);
  EXPECT_EQ(own.boxItems[1], sword);
  EXPECT_EQ(own.boxItems[2], unknown);
  EXPECT_EQ(own.boxItems[3]->slot, 3);
  EXPECT_EQ(own.boxItems[4], nullptr);
}

TEST_F(ItemsTest, ADroppedItemHopsFallsAndFliesToWhoeverTakesIt) {
  std::vector<GroundItemPtr>& ground = MapThings::instance().items;
  const GroundItemPtr item = GroundItem::makeDropped(5, 1, 100, 50, 130, 90);
  ground.push_back(item);
  // After 3 updates the item is in its hop, 12 high; after 18 in all it lies at its landing height
  // of 90.
  for (int i = 0; i < 3; ++i) item->update();
  EXPECT_EQ(item->height, 12);
  for (int i = 0; i < 15; ++i) item->update();
  EXPECT_EQ(item->y, 90);
  Char::getOwnChar().focus.item = item;
  const auto taker = std::make_shared<Char>();
  taker->charId = 2, taker->x = 170, taker->y = 70;
  MapThings::instance().chars = {taker};
  // The message names item 5 and the taker with charId 2, who has to be among the characters of
  // the map by now.
  hear(ServerCommand::CHAR_PICK_ITEM, {0, 5, 0, 0, 0, 2});
  OwnChar& own = Char::getOwnChar();
  // Standing right on the item, the player would find nothing nearer, so an empty focus afterwards
  // must come from its being taken.
  own.x = item->x, own.y = item->y;
  own.focus.item.reset();  // as when the player looks for the next thing
  own.nearestGroundItem();
  EXPECT_FALSE(own.focus.item) << "it is taken already";
  // Focused again to see that its arrival at the taker clears the focus. The test still holds the
  // item, so the focus is not empty merely because the object has died.
  own.focus.item = item;
  for (int i = 0; i < 10 && !ground.empty(); ++i) item->update();
  EXPECT_TRUE(ground.empty());
  EXPECT_EQ(item->x, taker->x);
  EXPECT_NEAR(item->y, taker->y, 10);
  EXPECT_FALSE(Char::getOwnChar().focus.item);
}

TEST_F(ItemsTest, WhatLiesOnTheGroundIsSeen) {
  constexpr int icon = 7, kind = 10, auraKind = 11, radius = 40, y = 150;
  SmallImageTable& small = SmallImageTable::instance();
  // Eight entries, so that index 7 exists, all sharing one white picture of 20 x 20 that shows up
  // in the painted box.
  small.smalls.assign(icon + 1, {Image::createRGBImage(std::vector<int>(400, 0xFFFFFF), 20, 20), icon});
  small.sheetsLoaded = true;
  for (const auto& [id, type] : {std::pair{kind, 1}, {auraKind, int{ItemType::AURA}}}) {
    auto tmpl = std::make_shared<ItemTemplate>();
    tmpl->id = id;
    tmpl->type = type;
    tmpl->iconId = icon;
    ItemTemplateTable::add(tmpl);
  }
  const GroundItemPtr dropped = GroundItem::makeDropped(1, kind, 100, 50, 130, y);
  const GroundItemPtr aura = GroundItem::makePlaced(-2, 2, auraKind, 300, y, radius);
  for (int i = 0; i < 30; ++i) dropped->update();
  canvas.gameTick = 1;
  for (const GroundItemPtr& item : {dropped, aura}) {
    const PaintedBox box = paintedBox([&](Canvas& g) { item->paint(g); });
    EXPECT_NEAR(box.middleX(), item->x, 5);
    EXPECT_NEAR(box.bottom, y, 10);
  }
  // The spark starts at 300 + 40 = 340 and after 60 updates has reached the opposite side of the
  // ring, 300 - 40 = 260.
  for (const int side : {1, -1}) {
    const PaintedBox spark = paintedBox([&](Canvas& g) { aura->paintRing(g); });
    EXPECT_NEAR(spark.middleX(), 300 + side * radius, 5);
    for (int i = 0; i < 60; ++i) aura->update();
  }
}

TEST_F(ItemsTest, TimersShowTheTimeThatIsLeft) {
  constexpr int bar = 14;
  auto& texts = ItemTimer::shared().texts;
  const auto addText = [&](int id, int seconds) {
    texts.push_back(std::make_shared<ItemTimer>());
    texts.back()->setText(id, "Gió", seconds);
    return texts.back();
  };
  // Paints the timer into a picture of its own and returns the last text painted there, or an
  // empty one if there was none.
  const auto shown = [](const ItemTimer& timer) {
    engine::takePicture([&] {
      Canvas g;
      timer.paintText(g, 10, 10);
    });
    return engine::paintedTexts().empty() ? "" : engine::paintedTexts().back().text;
  };
  const auto pass = [&](int seconds) {
    for (; seconds > 0; --seconds) {
      // Moving the last tick back by 1000 milliseconds makes the next update believe that a second
      // has gone by.
      for (const auto& timer : texts) timer->lastTick -= 1000;
      ItemTimer::updateAll();
    }
  };
  // The copies kept here stay usable after updateAll has taken a finished timer out of the list.
  const auto usual = addText(1, 125), endless = addText(2, -1), asBar = addText(bar, 10);
  const auto lightOfBar = [&] { return paintedBox([&](Canvas& g) { asBar->paintText(g, 0, 0); }).light; };
  // Whole minutes are shown, rounded down: 125 / 60 gives 2.
  EXPECT_EQ(shown(*usual), "Gió 2'");
  for (int i = 0; i < 100; ++i) ItemTimer::updateAll();
  EXPECT_EQ(usual->remainingSeconds, 125) << "it takes real seconds";
  const int64_t full = lightOfBar();
  pass(5);
  // Half of its 10 seconds are gone, so the bar is darker in sum but not yet empty.
  EXPECT_LT(lightOfBar(), full);
  EXPECT_GT(lightOfBar(), 0);
  // 60 seconds have passed in all, so 125 - 60 = 65 are left and one minute is shown. After 35
  // more, 30 remain and the text changes to seconds.
  pass(55);
  EXPECT_EQ(shown(*usual), "Gió 1'");
  pass(35);
  EXPECT_EQ(shown(*usual), "Gió 30s");
  EXPECT_EQ(shown(*endless), "Gió ");
  pass(60);
  EXPECT_EQ(texts, std::vector{endless});
}
