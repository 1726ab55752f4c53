/*
 * Paints the world screen before and after each of a list of small changes to the game state and
 * reports every change that leaves all pixels the same. The changes are not undone, so the list is
 * one long story: later entries need the people, the battle and the map number that earlier ones
 * have set. They write straight into the shared objects of the world, and the game is not played
 * on between them, so that a difference comes from the change and not from time going by. Two
 * places that show measured time are blanked in both pictures.
 */
#include "automation/mod_settings.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "play/battle_info.h"
#include "play/mod/mod_status_panel.h"
#include "play/scoreboard.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"
#include "world/effects/screen_effects.h"
#include "world/item/ground_item.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

using PictureTest = PlayingTest;

// Changes one thing after the other and looks whether the picture is another one.
TEST_F(PictureTest, OfTheWorldShowsWhateverHappens) {
  // These numbers are later written into the map as they are, without loading another one, so
  // tiles and people stay while the painting sees a new number.
  enum Map { GATHERING = 120, CAVE = 127, BUBBLES = 128, ARENA = 130 };
  constexpr int marker = 134;
  WorldScreen& screen = WorldScreen::instance();
  WorldScreen::Shared& world = WorldScreen::shared();
  MapThings& things = MapThings::instance();
  TileMap& map = TileMap::instance();
  OwnChar& own = Char::getOwnChar();
  // Makes a player with full bars, 100 of 100, at the height of the own character. The shown HP
  // are set with the real ones, so that no loss is still being counted down.
  const auto addChar = [&](int id, int x) {
    const auto character = std::make_shared<Char>();
    character->charId = id;
    character->name = "Khách";
    character->hp = character->maxHp = character->shownHp.value = character->mp = character->maxMp = 100;
    character->x = x;
    character->y = own.y;
    things.chars.push_back(character);
    return character;
  };
  const CharPtr guest = addChar(901, own.x + 60), other = addChar(902, own.x - 60);
  // The two live on in the pointers above, but they must be missing from the first picture, or
  // their coming would change nothing.
  things.chars.clear();
  ModSettings::instance().zoneChars = false;
  play(30);

  // The text names the change when it fails. Order counts: the battle, for example, has to exist
  // before its scores are written through the pointer.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"a player comes",
       [&] {
         things.chars = {guest, other};
       }},
      {"one turns round", [&] { own.direction = -own.direction; }},
      {"and speaks", [&] { guest->say("Chào"); }},
      {"one answers", [&] { own.say("Chào"); }},
      {"the people leave", [&] { things.npcs.clear(); }},
      {"a mob walks", [&] { things.mobs.back()->x += 30; }},
      {"the mobs leave", [&] { things.mobs.clear(); }},
      {"something lies there",
       [&] { things.items = {GroundItem::makePlaced(-1, 9, 20, own.x + 30, own.y, 0)}; }},
      {"decorations go", [&] { map.decorations.clear(); }},
      {"the beans have gone", [&] { own.bagItems.clear(); }},
      {"HP are lost", [&] { own.hp = own.maxHp / 2; }},
      {"and no longer shown", [&] { own.shownHp.value = own.hp; }},
      {"KI is lost", [&] { own.mp = own.maxMp / 2; }},
      {"and no longer shown", [&] { own.shownMp.value = own.mp; }},
      {"the next level is nearer", [&] { own.levelPercent = 5000; }},
      {"a number rises",
       [&] { FloatTexts::instance().add("-5", own.x, own.y - 60, 0, -2, TextFont::FLY_MISS); }},
      {"a marker", [&] { AnimEffect::atPoint(marker, own.x + 100, own.y, 3); }},
      {"the sky is dark", [&] { ScreenEffects::instance().summon.isDark = true; }},
      {"a battle begins",
       [&] { Scoreboard::instance().battle = std::make_shared<BattleInfo>(false, map.mapId, "", "", 9, 0); }},
      {"the left side leads", [&] { Scoreboard::instance().battle->leftScore = 5; }},
      {"the right side leads", [&] { Scoreboard::instance().battle->rightScore = 7; }},
      {"lives are counted", [&] { Scoreboard::instance().battle->marksPerSide = 3; }},
      {"the left side has one", [&] { Scoreboard::instance().battle->leftMarks = 1; }},
      {"the right side has one", [&] { Scoreboard::instance().battle->rightMarks = 1; }},
      {"two fight",
       [&] {
         // Both start the duel in one entry, so that each of the next four can change a bar of
         // just one of them.
         map.mapId = ARENA;
         guest->fightMode = other->fightMode = FightMode::DUEL;
       }},
      {"one of them loses HP", [&] { guest->hp = 50; }},
      {"and KI", [&] { guest->mp = 50, guest->barPercent = 50; }},
      {"the other one loses HP", [&] { other->hp = 50; }},
      {"and KI", [&] { other->mp = 50, other->barPercent = 50; }},
      {"people gather",
       [&] {
         // The percentage starts at 0 together with the map, which makes the 50 of the next entry
         // a change.
         map.mapId = GATHERING;
         ScreenEffects::instance().eventPercent = 0;
       }},
      {"more of them", [&] { ScreenEffects::instance().eventPercent = 50; }},
      {"the boss comes", [&] { map.mapId = BUBBLES, world.gorvoGauge = 10; }},
      {"it grows", [&] { world.gorvoGauge = 20; }},
      {"somebody is caught", [&] { guest->captured = true; }},
      {"the guest goes far away, and one joins a clan",
       [&] {
         // The guest now stands 2060 from the own character, so what the shared clan number 3 adds
         // in the next entry has to show for somebody that far off.
         guest->x += 2000, guest->captured = false;
         own.clan = std::make_shared<Clan>();
         own.clan->id = 3;
       }},
      {"where the guest is, too", [&] { guest->clanId = 3; }},
  };
  const auto picture = [&] {
    const auto taken = engine::takePicture([&] {
      Canvas g;
      screen.paint(g);
    });
    Bytes pixels = taken->pixels();
    // Clears the leftmost 120 pixels of the rows from top up to, but without, bottom. A pixel
    // takes four bytes: row 84 begins at byte 4 * 84 * width, and 480 bytes of it become zero.
    const auto blank = [&](int top, int bottom) {
      constexpr int right = 120;
      for (int y = top; y < bottom; y++) {
        const auto row = pixels.begin() + 4 * y * taken->width();
        std::fill(row, row + 4 * right, 0);
      }
    };
    constexpr int rateTop = 84, rateBottom = 104;  // how fast the last frames were
    blank(rateTop, rateBottom);
    // The clock's place is multiplied by the zoom to get a row of pixels: at a zoom of 2, a y of
    // 50 is row 100.
    const int clockTop = ModStatusPanel::clock().y * program.zoom();
    blank(clockTop, clockTop + 30);
    return pixels;
  };
  for (const auto& [what, change] : changes) {
    // The first picture is taken anew for each change, and a failure does not end the loop, so one
    // run names all the changes that cannot be seen.
    const Bytes before = picture();
    change();
    EXPECT_TRUE(picture() != before) << what;
  }
}
