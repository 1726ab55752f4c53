/*
 * Plays the collection book the way a player does, with keys and touches, and checks both the
 * painted texts and what the Radar singleton holds. The fixture lets the practice server fill the
 * book and opens it before each test body runs. After that, cards change in two ways: through the
 * practice server's answers, or through packets built by hand and given to hear, which lets a test
 * choose the fields. Input and packets show their effect only after some steps, so checks follow a
 * step or a wait.
 */
#include "collection/radar.h"

#include <algorithm>
#include <array>

#include "collection/info_entry.h"
#include "graphics/small_image_table.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "play/world_screen.h"
#include "practice/cards.h"
#include "practice/packet.h"
#include "support/playing_test.h"
#include "world/camera.h"
#include "world/char/clan_icon.h"
#include "world/effects/bg_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/mob/mob.h"

namespace {

// The collection book, opened with seven cards of the first level.
class RadarTest : public PlayingTest {
 protected:
  // The cards arrive as an answer to the opening, so the entries are awaited before a test may
  // index them. ASSERT macros can't be used in a constructor: a failure here is recorded, but the
  // test body still runs.
  RadarTest() {
    onServer([](practice::World&, practice::Hero& hero) { hero.character.kills.assign(7, 5); });
    Radar::instance().openByPlayer();
    EXPECT_TRUE(waitUntil([] { return !Radar::instance().allEntries.empty(); }));
    steps(2);
  }

  // At a place of the book.
  void touch(int x, int y) {
    // x and y count from a corner 120 left of and 109 above the middle of the canvas, so the same
    // numbers hit the same spot at any canvas size.
    tap(canvas.halfWidth - 120 + x, canvas.halfHeight - 109 + y);
    steps(1);  // the card follows the choice
  }
};

}  // namespace

TEST_F(RadarTest, FingerAndKeysLeafThroughTheBook) {
  // The rows build on one another: each act starts from the card that the row before left shown,
  // so their order matters. A page holds five cards, and turning it keeps the place within the
  // page: from no.5 to no.10 and back.
  const struct {
    const char* what;
    std::function<void()> act;
    int card;  // that is shown then
  } moves[] = {
      {"it opens in the middle", [] {}, 3},
      {"right", [&] { press("right"); }, 4},
      {"to the end of the page", [&] { press("right"); }, 5},
      {"over the end of the page", [&] { press("right"); }, 6},
      {"and back", [&] { press("left"); }, 5},
      {"the next page", [&] { touch(165, 183); }, 10},
      {"the page before", [&] { touch(40, 183); }, 5},
      {"a card", [&] { touch(70, 170); }, 2},
      {"the first card", [&] { touch(40, 150); }, 1},
      {"nothing lies before it", [&] { press("left"); }, 1},
  };
  for (const auto& [what, act, card] : moves) {
    act();
    EXPECT_TRUE(isPainted("no." + std::to_string(card))) << what;
  }
  // The book is left on a later page and filtered before the server's answer opens it anew, so
  // no.3 can't merely be left over from before.
  touch(165, 183);
  press("f1");  // only those in use
  RequestService::instance().radar(0, -1);
  EXPECT_TRUE(waitUntil([] { return isPainted("no.3"); })) << "it opens on its first page";
}

TEST_F(RadarTest, ACardIsReadToItsEnd) {
  steps(20);
  EXPECT_TRUE(isPainted("Lv.1 Cua áo giáp no.3 Đánh bại Cua áo giáp để nâng cấp thẻ. --Mở khóa-- HP +30"));
  // Key presses that reach the end of the text, and the height of the window it is read through,
  // in unzoomed units.
  constexpr int end = 12, shownHeight = 75;
  const int top = canvas.halfHeight - 80;
  // Starts 60 below the top of the text, inside the window; a negative dy drags upwards and so
  // brings later lines into view.
  const auto pull = [&](int dy) {
    drag(canvas.halfWidth + 30, top + 60, canvas.halfWidth + 30, top + 60 + dy);
  };
  const struct {
    const char* what;
    std::function<void()> act;
    bool atEnd;
  } moves[] = {
      {"keys",
       [&] {
         for (int i = 0; i < end; i++) press("down");
       },
       true},
      {"and back",
       [&] {
         for (int i = 0; i < end; i++) press("up");
       },
       false},
      {"a finger", [&] { pull(-50), pull(-50); }, true},
      {"another card begins at its top", [&] { press("right"), press("left"), steps(20); }, false},
  };
  // At either end the opposite end must be out of view, so each row checks the first and the last
  // line together.
  for (const auto& [what, act, atEnd] : moves) {
    act();
    EXPECT_EQ(isPainted("Chí mạng +1%"), atEnd) << what;
    EXPECT_EQ(isPainted("Đánh bại Cua áo giáp để"), !atEnd) << what;
    const auto& texts = engine::paintedTexts();
    const auto last = std::ranges::find(texts, "Chí mạng +1%", &engine::TextPlace::text);
    // Painted places are in zoomed pixels, the window in unzoomed units. With top 100 and zoom 2,
    // the last line must end at (100 + 75) * 2 = 350 or above; otherwise it is painted but cut
    // off.
    const bool isWhole = last != texts.end() && last->y + last->h <= (top + shownHeight) * program.zoom();
    EXPECT_EQ(isWhole, atEnd) << what;
  }
}

TEST_F(RadarTest, ACardIsShownAsTheServerDescribesIt) {
  // Consecutive ids from 8001 to 8006, so HEAD + type below gives the head for 0, the body for 1
  // and the legs for 2.
  enum { ICON = 8001, HEAD, BODY, LEGS, CAPE, FLUTTERING_CAPE };
  constexpr int mob = 2;
  auto& parts = GameTables::instance().parts;
  // Index of the first part appended below; the packet names the three new parts as head, head + 1
  // and head + 2.
  const int head = static_cast<int>(parts.size());
  for (const int type : {0, 1, 2}) {
    parts.emplace_back(type);
    for (PartImage& image : parts.back().images) image.imageId = HEAD + type;
  }
  const auto cape = std::make_shared<ClanIcon>();
  cape->parts = {CAPE, FLUTTERING_CAPE};
  // The 7 that ends the third card's figure in the packet is this key, which leads to both cape
  // pictures.
  ClanIcon::shared().table[7] = cape;
  SmallImageTable::announce(std::vector<int8_t>(9000));  // from now on it knows what was looked for
  practice::Packet book(ServerCommand::RADAR_CARDS, 0);
  book.int16(3);
  // Two cards that show a mob: the byte 0 before the mob's number chooses that form. The third
  // card has 1 there and lists head, body, legs and cape instead.
  for (const int id : {31, 32}) {
    book.int16(id)
        .int16(0)
        .byte(0)
        .byte(0)
        .byte(9)
        .byte(0)
        .int16(mob)
        .text("Cua")
        .text("")
        .byte(0)
        .byte(0)
        .byte(0);
  }
  book.int16(33)
      .int16(ICON)
      .byte(4)
      .byte(5)
      .byte(6)
      .byte(1)
      .int16(head)
      .int16(head + 1)
      .int16(head + 2)
      .int16(7);
  book.text("An").text("Bạn tốt").byte(7).byte(1).byte(0);
  hear(book.command(), book.payload());
  steps(10);
  // The number shown is the place in the list, not the id: the card with id 33 is no.3.
  EXPECT_TRUE(isPainted("Lv.7 An no.3 Bạn tốt"));
  for (const int picture : {ICON, HEAD, BODY, LEGS, CAPE, FLUTTERING_CAPE}) {
    EXPECT_TRUE(SmallImageTable::instance().smalls[picture].image) << picture;
  }
  const Radar& radar = Radar::instance();
  const InfoEntry& card = *radar.allEntries[2];
  EXPECT_EQ((std::array{card.rarity, card.progress, card.progressNeeded}), (std::array{4, 5, 6}));
  EXPECT_EQ(radar.collected, 1);
  // Stops here if there is no mob, since the next line dereferences it.
  ASSERT_TRUE(radar.allEntries[0]->mob);
  EXPECT_EQ(radar.allEntries[0]->mob->templateId, mob);
  EXPECT_EQ(radar.activeEntries.size(), 1u);
  EXPECT_TRUE(ScreenEffects::instance().isCovered) << "the world's bars make way";
  // The first key moves to a place without a card; the other two must cope with having nothing to
  // scroll or use.
  for (const char* key : {"right", "down", "return"}) press(key);
  EXPECT_FALSE(isPainted("no.3")) << "the next place is empty";
  Mob::findTemplate(mob)->spriteData.reset();  // others needed the room
  touch(40, 150);
  steps(2);
  EXPECT_TRUE(isPainted("no.1"));
  EXPECT_TRUE(Mob::findTemplate(mob)->spriteData) << "it is looked for again";
}

TEST_F(RadarTest, CardsAreUsedFilteredAndPutAway) {
  touch(98, 203);
  tapAgain(12);
  settle();
  EXPECT_EQ(Radar::instance().activeEntries.size(), 1u);
  onServer([](practice::World&, practice::Hero& hero) { EXPECT_EQ(hero.character.cards, std::vector{2}); });
  // Five cards on from no.3, so that the filter has a page to reset.
  touch(165, 183);  // the choice begins on the first page again
  // The second pass undoes the first: the key turns the filter on, the touch turns it off again.
  for (const bool byKey : {true, false}) {
    SCOPED_TRACE(byKey);
    byKey ? press("f1") : touch(18, 203);
    EXPECT_EQ(isPainted("no.3"), byKey) << "the first one in use, or of all";
    EXPECT_EQ(isPainted("no.1"), !byKey);
  }
  touch(178, 203);
  EXPECT_TRUE(WorldScreen::isCurrent());
}

TEST_F(RadarTest, WhatANewLevelUnlocksTurnsGreen) {
  constexpr int mob = 7, needed = 5;
  touch(165, 183);
  steps(20);
  // Paints a fresh picture and looks the text up among the texts of that same painting. It also
  // returns false when the text isn't there, so the tests assert that it is painted before they
  // expect false.
  const auto isGreen = [&](const std::string& text) {
    const Bytes pixels = engine::takePicture([&] { program.paint(); })->pixels();
    const auto place = std::ranges::find(engine::paintedTexts(), text, &engine::TextPlace::text);
    if (place == engine::paintedTexts().end()) return false;
    int green = 0, red = 0;
    for (int y = place->y; y < place->y + place->h; y++) {
      for (int x = place->x; x < place->x + place->w; x++) {
        // Four bytes a pixel, rows as wide as the zoomed canvas. With width 320 and zoom 2, the
        // pixel at x 10, y 3 starts at 4 * (3 * 640 + 10) = 7720.
        const uint8_t* const pixel =
            &pixels[4 * (static_cast<size_t>(y) * canvas.width * program.zoom() + x)];
        // Only clear colours count: 200 against 40 is green, 150 against 100 is neither.
        green += pixel[1] > 2 * pixel[0];
        red += pixel[0] > 2 * pixel[1];
      }
    }
    return green > red;
  };
  ASSERT_TRUE(isPainted("no.8") && isPainted("HP +80"));
  EXPECT_FALSE(isGreen("HP +80"));
  // The fixture gave kills for mobs 0 to 6 only, so mob 7, card no.8, starts from nothing and gets
  // its first level with the fifth kill.
  onServer([](practice::World&, practice::Hero& hero) {
    for (int kill = 0; kill < needed; kill++) practice::countKill(hero, mob);
  });
  EXPECT_TRUE(waitUntil([] { return isPainted("Lv.1 Nhím gai thép"); }));
  EXPECT_TRUE(isGreen("HP +80"));
  press("right");
  steps(20);
  ASSERT_TRUE(isPainted("no.9") && isPainted("HP +90"));
  EXPECT_FALSE(isGreen("HP +90")) << "the card beside it";
}

TEST_F(RadarTest, TheLastPageGoesWithItsLastCard) {
  constexpr int cards = 6;
  // Speaks for the server: card is an index from 0, while the message needs the card's id.
  const auto use = [](int card, bool isInUse) {
    const int id = Radar::instance().allEntries[card]->id;
    hear(practice::Packet(ServerCommand::RADAR_CARDS, 1).int16(id).byte(isInUse));
  };
  // Six cards in use fill one page of five and put a single card on the second.
  for (int card = 0; card < cards; card++) use(card, true);
  press("f1");
  touch(165, 183);
  EXPECT_TRUE(isPainted("no.6"));
  // The five that are left fit on one page, so the page being looked at no longer exists.
  use(0, false);
  steps(1);
  EXPECT_TRUE(isPainted("no.2")) << "the first of those that are left";
}

TEST_F(RadarTest, CardsThatComeLateDontOpenTheBook) {
  press("f2");
  server.delay = 300;
  for (const bool byPlayer : {true, false}) {
    // Emptied so that the wait below notices the new answer and not the old cards.
    Radar::instance().allEntries.clear();
    if (byPlayer) {
      // Opened and closed twice before any answer comes, so two late answers are under way and
      // neither may open the book.
      for (int time = 0; time < 2; time++) Radar::instance().openByPlayer(), press("f2");
    } else {
      // Lives to the end of this block, so the request is made while it is in force; the answer
      // then does open the book.
      const OpenOrders::ByItself nobody;
      RequestService::instance().radar(0, -1);
    }
    EXPECT_TRUE(waitUntil([] { return !Radar::instance().allEntries.empty(); }));
    settle();
    EXPECT_EQ(WorldScreen::isCurrent(), byPlayer);
  }
}

TEST_F(RadarTest, TheWorldGoesOnBehindTheBook) {
  BgEffect::add(BgEffect::Rain);
  const auto rain = [] {
    // Paints only the front effects, shifted by the camera, so a difference between two pictures
    // can't come from the book.
    return engine::takePicture([] {
             Canvas g;
             g.translate(-Camera::instance().x, -Camera::instance().y);
             BgEffect::paintAllFront(g);
           })
        ->pixels();
  };
  const Bytes before = rain();
  steps(3);
  EXPECT_TRUE(rain() != before);
}

TEST_F(RadarTest, F2ClosesTheBook) {
  press("f2");
  EXPECT_TRUE(WorldScreen::isCurrent());
}

TEST_F(RadarTest, AFingerClosesTheBook) {
  touch(178, 203);
  EXPECT_TRUE(WorldScreen::isCurrent());
}
