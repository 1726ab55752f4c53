/*
 * Checks the things drawn over and around the world: effects with frames, small animations,
 * floating texts, skill effects, darts, the pet, banners and weather. Most of it lives in shared
 * lists and caches, which the tests fill with plain white pictures and then drive by hand through
 * update calls, canvas.timeNow and canvas.gameTick. Results are read from lifetimes counted in
 * updates, from the fields of the objects, or from paintedBox, which tells where something was
 * painted. Templates and tables have to be in place before an effect that uses them is made.
 */
#include <set>

#include "base/game_util.h"
#include "base/guarded.h"
#include "engine/renderer.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "support/bare_client_test.h"
#include "world/char/companion_pet.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_list.h"
#include "world/effects/effect_skill.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/float_texts.h"
#include "world/effects/loop_effect.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/painted_box.h"
#include "world/shots/dart.h"
#include "world/shots/dart_template.h"

namespace {

class Effects : public BareClientTest {
 protected:
  static constexpr int SIZE = 10;
  static ImagePtr picture() {
    return Image::createRGBImage(std::vector<int>(4 * SIZE * SIZE, 0xFFFFFF), 2 * SIZE, 2 * SIZE);
  }
  static MobPtr addMob(int index) {
    Mob::Record record;
    record.index = index;
    const MobPtr mob = Mob::createMob(record);
    MapThings::instance().mobs.push_back(mob);
    return mob;
  }
  // Puts a template of twelve equal frames into the shared cache and then adds an effect that uses
  // it. The template has to come first, because the effect looks it up by id. A loops value of -1
  // means without end, and hold is the number of updates each frame stays.
  static std::shared_ptr<EffectInstance> play(int id, int loops, int hold, EffectData::Sequence order) {
    auto data = std::make_shared<EffectData>();
    data->dataId = id;
    data->image = picture();
    data->parts = {{0, 0, 0, SIZE, SIZE}};
    // The part is SIZE wide and high and is shifted by half of that, so the effect's place is the
    // middle of what is painted. The position checks rely on this.
    data->frames.assign(12, {{{-SIZE / 2, -SIZE / 2, 0}}});
    data->sequence = std::move(order);
    EffectInstance::shared().templateCache.push_back(data);
    auto effect = std::make_shared<EffectInstance>(id, 0, 0, 3, loops, hold);
    EffectList::instance().add(effect);
    return effect;
  }
  // Counts calls of updateAll up to and including the one that finishes the effect. After 999
  // calls it gives up with -1, which the tests take as endless.
  static int updatesUntilGone(const std::shared_ptr<EffectInstance> effect) {  // the list forgets it
    for (int i = 1; i < 1000; i++) {
      EffectList::instance().updateAll();
      if (effect->finished) return i;
    }
    return -1;
  }
  static std::shared_ptr<EffectSprite> aimAt(Char& character) {
    // Targets are named by id and not by pointer, so the character needs one that the aim can
    // repeat.
    character.charId = 7;
    auto aim = std::make_shared<EffectSprite>();
    aim->targetIsChar = true;
    aim->targetId = character.charId;
    return aim;
  }
  // How many updates a skill effect lives, painted each time; -1 when it has no end of its own.
  int lifeOf(EffectSkill effect) {
    Canvas g;
    for (int i = 0; i < 400; i++) {
      if (effect.ended) return i;
      // The clock moves one millisecond per update from the effect's own start. A duration in
      // milliseconds can therefore be compared directly with the number of updates returned.
      canvas.timeNow = effect.createdAt + i;
      effect.update();
      effect.paint(g);
    }
    return -1;
  }
};

}  // namespace

TEST_F(Effects, PlayAsOftenAsToldAndGo) {
  // The first frame is there from the start, so four frames need three updates. With two loops and
  // a hold of 3 the next case takes 2 * 3 * 3 = 18.
  EXPECT_EQ(updatesUntilGone(play(1, 1, -1, {0, 1, 2, 3})), 3);
  EXPECT_EQ(updatesUntilGone(play(2, 2, 3, {0, 1, 2, 3})), 2 * 3 * 3);
  EXPECT_EQ(updatesUntilGone(play(3, -1, 1, {0, 1})), -1);
  EXPECT_EQ(updatesUntilGone(play(4, 1, 1, {})), 1);
  // Id 44 goes on although it was told to play once. Together with the endless effect 3 it makes
  // the two that remain in the list.
  EXPECT_EQ(updatesUntilGone(play(44, 1, 1, {0, 1})), -1);
  EXPECT_EQ(EffectList::instance().effects.size(), 2u);
}

TEST_F(Effects, MarksGoWithTheirBearerAndEndWithHim) {
  constexpr int besideOwner = 78;
  // These calls are needed for the templates they cache. The effects they add to the list are
  // thrown away when the list is replaced below.
  for (const int id : {6, besideOwner}) play(id, 1, 1, {0});
  CharPtr bearer = std::make_shared<Char>();
  EffectInstance behind(6, bearer, 1, -1, -1, 1, 0, -40), beside(besideOwner, bearer, 1, -1, -1, 1);
  const auto seen = [](EffectInstance& mark) {
    // A mark takes its place from the bearer in update, so painting without it would show the
    // former position.
    mark.update();
    return paintedBox([&](Canvas& g) { mark.paint(g); });
  };
  const int lift = Canvas::shared().spriteOffsetY;
  for (const auto& [x, direction] : {std::pair{100, 1}, {300, -1}}) {
    bearer->x = x;
    bearer->y = 150;
    bearer->direction = direction;
    // The mark was made with an offset of -40, which puts it at 150 - 40 = 110, less the general
    // sprite offset.
    EXPECT_EQ(std::pair(seen(behind).middleX(), seen(behind).middleY()), std::pair(x, 110 - lift));
    EXPECT_EQ(std::pair(seen(beside).middleX(), seen(beside).middleY()),
              std::pair(x - 15 * direction, 125 - lift));
    EXPECT_EQ(beside.transform, direction == 1 ? 0 : 1);
  }
  auto& list = EffectList::instance().effects;
  list = {std::make_shared<EffectInstance>(6, bearer, 1, 2, 3, 1)};
  EXPECT_EQ(updatesUntilGone(list[0]), 2 * 3);
  // The marks must not keep their bearer alive. Once the test lets go of him, the next update has
  // to notice and finish the mark.
  bearer.reset();
  behind.update();
  EXPECT_TRUE(behind.finished);
}

TEST_F(Effects, SomeMarksShowOnlyOnWhoStands) {
  play(6, 1, 1, {0});
  const auto bearer = std::make_shared<Char>();
  bearer->x = bearer->y = 150;
  const auto drawn = [&] {
    Canvas g;
    // The bearer paints his marks himself, so a visible mark shows up as more quads than the same
    // bearer needs without it.
    const int before = engine::drawCounts().quads;
    bearer->paint(g);
    return engine::drawCounts().quads - before;
  };
  for (const bool alwaysShown : {false, true}) {
    for (const int state : {CharState::Stand, CharState::Run}) {
      bearer->state = state;
      bearer->bodyEffects.clear();
      const int withoutMark = drawn();
      bearer->bodyEffects.push_back(std::make_shared<EffectInstance>(6, bearer, 1, -1, -1, alwaysShown));
      EXPECT_EQ(drawn() > withoutMark, alwaysShown || state == CharState::Stand)
          << alwaysShown << " " << state;
    }
  }
}

TEST_F(Effects, AnEndlessMarkStaysOnItsCharacter) {
  play(6, 1, 1, {0, 1, 2});
  const CharPtr bearer = std::make_shared<Char>();
  EffectInstance mark(6, bearer, 1, -1, -1, 1);
  std::set<int> frames;
  for (int i = 0; i < 20; i++) {
    mark.update();
    // The first ten updates are passed over: a mark that stopped after a few passes would still
    // have shown several frames early on.
    if (i >= 10) frames.insert(mark.frame);
  }
  EXPECT_FALSE(mark.finished);
  EXPECT_GT(frames.size(), 1u) << "it goes on moving";
}

TEST_F(Effects, WaitingEffectPlaysOutWhenThePlayerComes) {
  const auto effect = play(1, -1, 1, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  effect->mode = EffectInstance::UntilNear;
  // While it waits, the effect repeats frames 3 to 7, as loopEnd itself is not part of the loop.
  effect->loopStart = 3;
  effect->loopEnd = 8;
  OwnChar& player = Char::getOwnChar();
  player.x = 500;
  for (int i = 0; i < 30; i++) {
    effect->update();
    EXPECT_TRUE(effect->frame >= 3 && effect->frame <= 7) << effect->frame;
  }
  // Coming near lets it run on past the loop, up to frame 11. At one frame per update the ten
  // updates below are enough, even from frame 3.
  player.x = player.y = 50;
  int last = 0;
  for (int i = 0; i < 10; i++) {
    effect->update();
    last = std::max(last, effect->frame);
  }
  EXPECT_EQ(last, 11);
  player.x = 500;
  for (int i = 0; i < 30; i++) {
    effect->update();
    // The first updates are left out because the pass that was under way, or a new start from
    // frame 0, may still be on its way to the loop.
    if (i >= 12) {
      EXPECT_LT(effect->frame, 8) << "and waits again";
    }
  }
}

TEST_F(Effects, MissingSpritesAreSharedWhenTheyCome) {
  constexpr int unknownId = 5000, glowFile = 106;
  // Making the effects is what brings their templates into the cache, even while no picture is
  // known. The arrivals below fill those templates.
  const EffectInstance glow(44, 0, 0, 3, -1, 1), other(45, 0, 0, 3, -1, 1),
      unknown(unknownId, 0, 0, 3, -1, 1);
  for (int id : {44, 45}) EffectInstance::findTemplate(id)->image.reset();  // as if it had no file either
  // Ids 44 and 45 share file 106, so this one arrival has to serve both, while the unknown id is
  // its own file number.
  for (int file : {glowFile, unknownId})
    EffectInstance::receiveTemplate(file, Bytes{0, 0, 0, 0, 0}, 0, Image::createBlank(10, 10));
  for (int id : {44, 45, unknownId}) EXPECT_TRUE(EffectInstance::findTemplate(id)->image) << id;
}

TEST_F(Effects, EffectsWaitForTheirSpritesAndThenPlay) {
  constexpr int narrow = 5000, wide = 5001;  // as the places in their sheets
  const Bytes frames{0, 1, 1, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0};
  const struct {
    int id, format, width;
    Bytes parts;
  } files[]{{narrow, 0, 40, {1, 0, 0, 0, 40, 50}}, {wide, 2, 30, {1, 0, 0, 0, 0, 0, 30, 50}}};
  const auto bearer = std::make_shared<Char>();
  EffectInstance here(narrow, 100, 100, 3), onBearer(wide, bearer, 1, 1, -1, 1);
  // Updates before the sprites arrive must not use up the play. Otherwise both effects, which play
  // just once, would be finished before they were ever seen.
  for (int i = 0; i < 10; i++) {
    here.update();
    onBearer.update();
  }
  for (const auto& [id, format, width, parts] : files) {
    Bytes file = parts;
    file.insert(file.end(), frames.begin(), frames.end());
    EffectInstance::receiveTemplate(id, file, format, Image::createBlank(80, 100));
  }
  for (const auto& file : files)
    EXPECT_EQ(EffectInstance::findTemplate(file.id)->width, file.width) << file.id;
  for (EffectInstance* const effect : {&here, &onBearer}) {
    EXPECT_FALSE(effect->finished);
    for (int i = 0; i < 5; i++) effect->update();
    EXPECT_TRUE(effect->finished);
  }
}

TEST_F(Effects, APackagedEffectIsSeenAtItsPlaceInItsLayer) {
  constexpr int creature = 17, x = 200, y = 150;
  EffectList& list = EffectList::instance();
  list.add(std::make_shared<EffectInstance>(creature, x, y, 2, -1));
  list.updateAll();
  const PaintedBox box = paintedBox([&](Canvas& g) { list.paintLayer2(g); });
  EXPECT_NEAR(box.middleX(), x, 50);
  EXPECT_NEAR(box.middleY(), y, 50);
  EXPECT_TRUE(paintedBox([&](Canvas& g) { list.paintLayer3(g); }).isEmpty());

  constexpr int inScenery = -1, moved = 100;
  list.effects[0]->layer = inScenery;
  // The layer is painted with a shift of 100, so the same picture must turn up exactly that far
  // from where the first box was.
  const PaintedBox farAway =
      paintedBox([&](Canvas& g) { list.paintBackgroundLayer(g, moved, 0, inScenery); });
  EXPECT_EQ(farAway.middleX(), box.middleX() + moved);
}

TEST_F(Effects, ManySpritesAreNotKept) {
  // Each effect dies at the end of its turn, which frees its template to be dropped. Of the
  // eleven, the cache may keep six.
  for (int i = 0; i < 11; i++) const EffectInstance effect(5000 + i, 0, 0, 3);
  EXPECT_EQ(EffectInstance::shared().templateCache.size(), 6u);
}

TEST_F(Effects, SpritesStayWhileTheirEffectsPlay) {
  std::vector<std::shared_ptr<EffectInstance>> playing;
  // Here the effects are kept alive, and then more templates than that limit must stay, since each
  // is still in use.
  for (int i = 0; i < 25; i++) playing.push_back(std::make_shared<EffectInstance>(5000 + i, 0, 0, 3));
  for (const auto& effect : playing) EXPECT_TRUE(EffectInstance::findTemplate(effect->id)) << effect->id;
}

TEST_F(Effects, SmallAnimationsLeaveTheirList) {
  auto& lists = OverlayObject::shared();
  auto& table = GameTables::instance().effects;
  // Effect 1 has three pictures, effect 2 exists but has none. An empty effect must be refused
  // like an unknown id, or it would stay in the list with nothing to show.
  table = {{1, {{7}, {8}, {9}}}, {2, {}}};
  for (int unknown : {-1, 0, 2, 3}) {
    AnimEffect::atPoint(unknown, 0, 0, 1);
    LoopEffect::add(unknown, 0, 0, 1);
  }
  EXPECT_TRUE(lists.worldObjects.empty() && lists.loopEffects.empty());

  // Two rounds of three pictures last six updates, so this one is still there after three and gone
  // after six. The loop effect is told 0 rounds and must leave after its first.
  AnimEffect::atPoint(1, 0, 0, 2);
  LoopEffect::add(1, 0, 0, 0);
  EXPECT_EQ(lists.loopEffects.size(), 1u);
  for (int i = 0; i < 3; i++) OverlayObject::updateAll();
  EXPECT_EQ(lists.worldObjects.size(), 1u);
  EXPECT_TRUE(lists.loopEffects.empty());
  for (int i = 0; i < 3; i++) OverlayObject::updateAll();
  EXPECT_TRUE(lists.worldObjects.empty());
}

TEST_F(Effects, SmallAnimationsGoWithWhomTheyAreOnAndLeaveWithHim) {
  constexpr int shown = 7;
  SmallImageTable& small = SmallImageTable::instance();
  small.smalls.assign(shown + 1, {picture(), shown});
  small.sheetsLoaded = true;
  // The 5 is the picture's own offset to the right, which the check adds to the x of the bearer.
  GameTables::instance().effects = {{1, {{shown, 5, 0}}}};
  const auto guest = std::make_shared<Char>();
  guest->charId = 8;
  MapThings::instance().chars = {guest};
  const MobPtr mob = addMob(3);
  constexpr int endless = 1000;
  AnimEffect::onCharacter(1, guest, endless);
  AnimEffect::onMob(1, mob, endless);
  guest->x = 100;
  mob->x = 300;
  guest->y = mob->y = 150;
  auto& playing = OverlayObject::shared().worldObjects;
  ASSERT_EQ(playing.size(), 2u);
  for (const auto& [i, x] : {std::pair{0, guest->x}, {1, mob->x}}) {
    const PaintedBox box = paintedBox([&](Canvas& g) { playing[i]->paint(g); });
    EXPECT_EQ(std::pair(box.middleX(), box.middleY()),
              std::pair(x + 5, 150 + Canvas::shared().spriteOffsetY));
  }
  // The test still holds the guest, so the animation can't wait for him to be destroyed. It has to
  // see that he is missing from the map's list. The mob stays, and so does its animation.
  MapThings::instance().chars.clear();
  for (; canvas.gameTick < 20; canvas.gameTick++) OverlayObject::updateAll();
  EXPECT_EQ(playing.size(), 1u);
}

TEST_F(Effects, TextsOverOnePlaceEndAboveEachOther) {
  const auto heightOf = [](const std::string& text) {
    for (const auto& place : engine::paintedTexts())
      if (place.text == text) return place.y;
    return -1;
  };
  FloatTexts& texts = FloatTexts::instance();
  texts.add("-10", 100, 200, 0, -2, TextFont::FLY_HIT_OTHER);
  // Both texts start at the same height and nearly the same x. The later one must end at least 20
  // higher, so that the two can be read.
  texts.add("-20", 105, 200, 0, -2, TextFont::FLY_HIT_OTHER);
  const auto paint = [&] {
    // The texts are recorded while a picture is taken, so heightOf sees the latest picture and not
    // the list itself.
    engine::takePicture([&] {
      Canvas g;
      texts.paint(g);
    });
  };
  for (int i = 0; i < 20; i++) texts.update();
  paint();
  EXPECT_NE(heightOf("-10"), -1);
  EXPECT_LE(heightOf("-20") + 20, heightOf("-10"));
  for (int i = 0; i < 30; i++) texts.update();
  paint();
  EXPECT_TRUE(engine::paintedTexts().empty());
}

TEST_F(Effects, SpritesOfSkillsFindTheirWay) {
  EffectSprite sprite;
  sprite.targetX = 3;
  sprite.targetY = 40;
  // A speed of 10 covers the height of 40 in four steps. The 3 across come to less than 1 a step,
  // and yet vx is a whole 1.
  sprite.aim(10);
  EXPECT_EQ(std::pair(sprite.vx, sprite.vy), std::pair(1, 10));
  EXPECT_EQ(sprite.direction, EffectSprite::directionOf(85));
  // Five steps of (1, 10) would lead to (5, 50). The sprite has to stop at the target instead of
  // passing it.
  for (int i = 0; i < 5; i++) sprite.stepToward(3, 40);
  EXPECT_EQ(std::pair(sprite.x, sprite.y), std::pair(3, 40));
  // Direction 12 reaches across zero, from 346 to 15 degrees. The pairs 15 and 16, and 345 and
  // 346, lie on the two sides of its borders.
  for (const auto& [angle, direction] :
       {std::pair{0, 12}, {15, 12}, {16, 11}, {180, 0}, {345, 13}, {346, 12}}) {
    EXPECT_EQ(EffectSprite::directionOf(angle), direction) << angle;
  }
}

// With and without the pictures, in all variants, every kind comes to its end by itself.
TEST_F(Effects, SkillEffectsEndByTheirRules) {
  auto& player = Char::getOwnChar();
  const auto owner = player.copyForEffect();
  const EffectSkill::Targets none;
  const auto aim = std::make_shared<EffectSprite>();
  aim->x = player.x + 300;
  for (int kind = 0; kind <= 27; kind++) {
    const bool isKnown = kind <= 3 || (kind >= 9 && kind <= 11) || (kind >= 16 && kind <= 26);
    for (int variant = 0; variant < 4; variant++) {
      const int life = lifeOf(EffectSkill(kind, variant, 0, owner, aim, 1, -1, 0, 0));
      EXPECT_EQ(life != -1, isKnown) << kind << " " << variant;
      // The life is not checked in these two calls. They show that each kind can be updated and
      // painted with neither owner nor aim, and from a bare point with no targets.
      lifeOf(EffectSkill(kind, variant, 0, nullptr, nullptr, 1, -1, 0, 0));
      lifeOf(EffectSkill(kind, variant, 0, 10, 20, 1, 1, -1, none));
    }
  }
  EXPECT_EQ(lifeOf(EffectSkill(EffectSkill::Banner, -1, 0, 0, 0, 0, 0, -1, none)), 101);
  // The effects and the noted errors are shared state, so they are cleared away once all the kinds
  // have run.
  EffectLayers::clearAll();
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(Effects, SkillEffectsPlayForTheirTime) {
  constexpr int millis = 200;  // one in each update
  const auto aim = std::make_shared<EffectSprite>();
  aim->x = 300;
  const struct {
    int kind, mostMore;  // until it has faded, or the last one has hit
  } cases[]{
      {EffectSkill::Lines, 6}, {EffectSkill::Aura25, 0}, {EffectSkill::Dawn, 12}, {EffectSkill::Seeds, 100}};
  for (const auto& [kind, mostMore] : cases) {
    const int life = lifeOf(EffectSkill(kind, 0, 0, std::make_shared<Char>(), aim, 1, millis, 0, 0));
    EXPECT_GE(life, millis) << kind;
    // The time is a lower bound, and each kind has its own allowance after it. Seeds, for example,
    // may live from 200 to 301 updates.
    EXPECT_LE(life, millis + mostMore + 1) << kind;
  }
  // Without an aim the seeds have nowhere to fly, so the effect has ended before its first update.
  EXPECT_EQ(lifeOf(EffectSkill(EffectSkill::Seeds, 0, 0, std::make_shared<Char>(), nullptr, 1, millis, 0, 0)),
            0);
}

TEST_F(Effects, SkillEffectsAreSeenOnTheirWay) {
  constexpr int from = 100, to = 400, y = 150, near = 70;
  const auto owner = std::make_shared<Char>();
  owner->x = from;
  owner->y = y;
  const auto aim = std::make_shared<EffectSprite>();
  aim->x = to;
  aim->y = y;
  // Most kinds stay with the owner, so both edges of the box lie near x 100. Dawn and Seeds must
  // reach from him to the target at 400.
  const struct {
    int kind, steps, left, right;
  } cases[]{{EffectSkill::Sparkles, 12, from, from},   {EffectSkill::Lines, 2, from, from},
            {EffectSkill::MotesDark, 2, from, from},   {EffectSkill::Blast, 2, from, from},
            {EffectSkill::MuzzleFlash, 2, from, from}, {EffectSkill::Aura24, 2, from, from},
            {EffectSkill::Aura25, 2, from, from},      {EffectSkill::Aura26, 2, from, from},
            {EffectSkill::Glow24, 2, from, from},      {EffectSkill::Glow25, 2, from, from},
            {EffectSkill::Glow26, 2, from, from},      {EffectSkill::Dawn, 30, from, to},
            {EffectSkill::Seeds, 60, from, to}};
  const auto seenAfter = [&](int steps, int kind) {
    EffectSkill effect(kind, 0, 0, owner, aim, 1, 10'000, 0, 0);
    for (int i = 0; i < steps; i++) {
      // Each step is 150 milliseconds, and even 60 steps end at 8850, inside the duration of
      // 10,000. What is seen is therefore an effect still at work.
      canvas.timeNow = effect.createdAt + 150 * i;
      effect.update();
    }
    return paintedBox([&](Canvas& g) { effect.paint(g); });
  };
  for (const auto& [kind, steps, left, right] : cases) {
    const PaintedBox box = seenAfter(steps, kind);
    ASSERT_FALSE(box.isEmpty()) << kind;
    EXPECT_NEAR(box.left, left, near) << kind;
    EXPECT_NEAR(box.right, right, near) << kind;
    EXPECT_NEAR(box.middleY(), y, near) << kind;
  }

  // Now the owner stands on the right and faces left. The box must cover the same stretch, which
  // fails if a kind ignores the direction.
  owner->x = to;
  owner->direction = -1;
  aim->x = from;
  for (const int kind : {EffectSkill::Dawn, EffectSkill::Seeds}) {
    const PaintedBox box = seenAfter(60, kind);
    EXPECT_NEAR(box.left, from, near) << kind << " to the left";
    EXPECT_NEAR(box.right, to, near) << kind << " to the left";
  }
}

TEST_F(Effects, ALargeWeaponPushesEffectsAwayFromTheBody) {
  auto weapon = std::make_shared<ItemTemplate>();
  weapon->id = 1265;
  OwnChar& player = Char::getOwnChar();
  player.x = 200;
  player.bodyItems = {std::make_shared<Item>()};
  for (const bool isArmed : {false, true}) {
    // In the first round the item is there but has no template yet, which must count as unarmed.
    if (isArmed) player.bodyItems[0]->tmpl = weapon;
    for (const auto& [kind, away] :
         {std::pair{EffectSkill::Aura25, -15}, {EffectSkill::Glow25, 10}, {EffectSkill::Dawn, 15}}) {
      // The effect shifts the owner it is given when it is made. A fresh copy for each kind keeps
      // the shifts from adding up and leaves the player where he is.
      const CharPtr owner = player.copyForEffect();
      const EffectSkill effect(kind, 0, 0, owner, std::make_shared<EffectSprite>(), 1, 1000, 0, 0);
      EXPECT_EQ(owner->x, isArmed ? 200 + away * owner->direction : 200) << kind;
    }
  }
}

TEST_F(Effects, AGatheringEndsWithFireworksInItsArena) {
  constexpr int arena = 120;
  auto& list = EffectList::instance().effects;
  for (const int mapId : {arena + 1, arena}) {
    TileMap::instance().mapId = mapId;
    hear(ServerCommand::MAP_EVENT_STATE, {100});
    EXPECT_EQ(ScreenEffects::instance().eventPercent, 100);
    const auto updates = [&](int count) {
      for (; count > 0; count--, canvas.gameTick++) ScreenEffects::instance().update();
    };
    // The tick moves along with each update. After 105 of them the arena must have its fireworks
    // and its wave, and the map beside it neither.
    updates(105);
    EXPECT_EQ(list.empty(), mapId != arena);
    EXPECT_EQ(ScreenEffects::instance().wave.isOn(), mapId == arena);
    updates(10);
    // Emptying the list shows whether new fireworks still come: in the 50 updates after it, none
    // may be added.
    list.clear();
    updates(50);
    EXPECT_TRUE(list.empty()) << "they are over";
  }
}

TEST_F(Effects, ASummonedCreatureStaysInThePicture) {
  Camera& camera = Camera::instance();
  camera.y = 500;
  ScreenEffects& effects = ScreenEffects::instance();
  effects.summon.y = 200;
  effects.keepSummonInView();
  EXPECT_EQ(camera.y, 500) << "it isn't there yet";
  effects.summonAppear(false);
  effects.keepSummonInView();
  EXPECT_LT(camera.y, effects.summon.y);
}

TEST_F(Effects, SphereHoldsItsTargetsAndLetsThemGo) {
  auto& player = Char::getOwnChar();
  const auto target = aimAt(player);
  const auto gone = std::make_shared<EffectSprite>();
  // No character or mob has this id. The sphere must pass over such a target and still hold the
  // others.
  gone->targetId = 99;
  const auto aimAtMob = std::make_shared<EffectSprite>();
  aimAtMob->targetId = 3;
  const MobPtr mob = addMob(aimAtMob->targetId);
  EffectSkill sphere(EffectSkill::SteamBall, 0, 0, 300, 300, 1, 0, 1, {target, gone, aimAtMob});
  for (int i = 0; i < 15; i++) sphere.update();
  EXPECT_TRUE(player.heldByEffect && !player.hiddenByEffect);
  EXPECT_TRUE(mob->held && !mob->hidden);
  // Held targets are placed on a circle of about 89 around the middle of the sphere.
  EXPECT_NEAR(GameUtil::distance(player.heldX, player.heldY, sphere.x, sphere.y), 89, 2);
  for (int i = 0; i < 90; i++) sphere.update();
  EXPECT_TRUE(player.hiddenByEffect && mob->hidden);
  // The clock has stood still so far, so the sphere's single millisecond had not passed in spite
  // of 105 updates. Now it has, and the sphere must let go and end.
  canvas.timeNow = sphere.createdAt + 1;
  for (int i = 0; i < 300 && !sphere.ended; i++) sphere.update();
  EXPECT_TRUE(sphere.ended && !player.heldByEffect && !player.hiddenByEffect);
  EXPECT_FALSE(mob->held || mob->hidden);
}

TEST_F(Effects, ASphereThatIsClearedLetsItsTargetsGo) {
  auto& player = Char::getOwnChar();
  const auto target = aimAt(player);
  const auto run = [](int steps) {
    for (int i = 0; i < steps; i++) EffectLayers::updateAll();
  };
  const auto leaveMap = [] { MapThings::instance().clear(); };
  // Leaving the map and clearing the layers both remove the effect before its time, and on either
  // way the hold has to be undone.
  for (const std::function<void()>& clear :
       {std::function<void()>(leaveMap), std::function<void()>(EffectLayers::clearAll)}) {
    EffectLayers::add(std::make_shared<EffectSkill>(EffectSkill::SteamBall, 0, 0, 300, 300, 1, 0, 1000,
                                                    EffectSkill::Targets{target}));
    run(50);
    EXPECT_TRUE(player.heldByEffect);
    clear();
    // The further updates would reveal a sphere that is still running and takes hold of the player
    // again.
    run(150);
    EXPECT_FALSE(player.heldByEffect || player.hiddenByEffect);
  }
}

TEST_F(Effects, DartsReachTheirTarget) {
  DartTemplate still;
  still.startSpeed = 256;
  DartTemplate quick = still;
  quick.subSteps = 3;
  quick.trailImages = {1, 2, 3};
  quick.headImages = {{1, 2, 3}};
  GameTables::instance().darts = {still, quick};
  Canvas g;
  OwnChar& player = Char::getOwnChar();
  player.x = player.y = 100;
  const auto other = std::make_shared<Char>();
  other->charId = 9;
  other->x = 700;
  other->y = 300;
  for (int kind : {0, 1}) {
    player.focus.character = other;
    player.skillFlight = Dart::launch(player, kind, nullptr, player.x, player.y);
    int steps = 0;
    // The dart empties player.skillFlight when it arrives, which ends this loop. The copy is what
    // allows it to be painted after that last update.
    while (const auto dart = player.skillFlight) {
      dart->update();
      dart->paint(g);
      ASSERT_LT(++steps, 500) << kind;
    }
    // With nobody in focus there is nothing to fly to. Either no dart starts or it is gone after
    // one update.
    player.focus.character = nullptr;
    player.skillFlight = Dart::launch(player, kind, nullptr, 0, 0);
    if (const auto dart = player.skillFlight) dart->update();
    EXPECT_FALSE(player.skillFlight);
  }
  // Just two templates are in the table, so kind 2 must give no dart instead of reading past the
  // end.
  EXPECT_FALSE(Dart::launch(player, 2, nullptr, 0, 0));
}

TEST_F(Effects, PetGlidesBesideItsOwnerInsideTheMap) {
  TileMap::instance().pixelWidth = 1000;
  CompanionPet pet;
  pet.setCustomSheet(3, {}, 40, 40);  // the order was lost on the way
  Canvas g;
  // The pet settles 20 behind its owner, 500 giving 480, but keeps 100 away from both map edges.
  // So 50 gives 100 and not 30, and 990 gives 900 and not 970.
  for (const auto& [owner, place] : {std::pair{50, 100}, {500, 480}, {990, 900}}) {
    for (int i = 0; i < 60; i++) {
      canvas.gameTick++;
      pet.follow(owner, 300, 1);
      pet.update();
      pet.paint(g);
    }
    EXPECT_EQ(pet.shownX, place);
    EXPECT_EQ(pet.shownY, 260);
  }
}

TEST_F(Effects, ABannerComesDownAndStartsWhatFollows) {
  constexpr int landed = 300 / 3 + 10;
  const auto& shown = EffectLayers::instance().screen;
  // The second value names the effect that follows the banner. That is why two effects are on the
  // screen once it has come down.
  EffectLayers::add(std::make_shared<EffectSkill>(EffectSkill::Banner, EffectSkill::Sparkles, 0, 0, 0, 0, 0,
                                                  -1, EffectSkill::Targets{}));
  const auto run = [&](int updates) {
    for (; updates > 0; updates--) EffectLayers::updateAll();
    return paintedBox([&](Canvas& g) { EffectLayers::paint(shown, g); });
  };
  const PaintedBox coming = run(3);
  EXPECT_GT(coming.bottom, 0);
  EXPECT_LT(coming.bottom, landed - 20);
  const PaintedBox there = run(30);
  EXPECT_NEAR(there.bottom, landed, 10);
  EXPECT_NEAR(there.middleX(), canvas.halfWidth, 10);
  EXPECT_EQ(shown.size(), 2u);
  EXPECT_TRUE(run(100).isEmpty());
  EXPECT_TRUE(shown.empty());

  EffectLayers::add(
      std::make_shared<EffectSkill>(EffectSkill::Banner, -1, 0, 0, 0, 0, 0, -1, EffectSkill::Targets{}));
  // Clearing the map's effects must spare the banner, which belongs to the screen. Just clearAll
  // takes it away.
  EffectLayers::clearMap();
  EXPECT_FALSE(shown.empty()) << "it hangs before every map";
  EffectLayers::clearAll();
  EXPECT_TRUE(shown.empty());
}

TEST_F(Effects, RainAndSnowDoNotThinOut) {
  constexpr int longTime = 2000;
  TileMap::instance().pixelWidth = 600;  // without any ground
  TileMap::instance().pixelHeight = canvas.height;
  const auto paint = [](Canvas& g) {
    BgEffect::paintAllBack(g);
    BgEffect::paintAllFront(g);
  };
  const auto light = [&] { return paintedBox(paint).light; };
  const struct {
    int kind, percent;  // the wind drives some of the snow off the map
  } cases[] = {{BgEffect::Rain, 60}, {BgEffect::Snow, 35}};
  for (const auto& [kind, percent] : cases) {
    BgEffect::shared().layers.clear();
    BgEffect::add(kind);
    // The amount of light painted stands for the number of drops or flakes. Comparing it after
    // 2000 updates shows whether those that leave are replaced.
    const int64_t atFirst = light();
    for (int i = 0; i < longTime; i++) BgEffect::updateAll();
    EXPECT_GT(light(), atFirst * percent / 100) << kind;
  }
}

TEST_F(Effects, EveryWeatherIsSeenAndMoves) {
  constexpr int fallingPicture = 11120;
  SmallImageTable& small = SmallImageTable::instance();
  small.smalls.assign(fallingPicture + 1, {picture(), fallingPicture});
  small.sheetsLoaded = true;
  TileMap::instance().pixelWidth = TileMap::instance().pixelHeight = 600;
  const auto seen = [] {
    return paintedBox([](Canvas& g) {
      BgEffect::paintAllSky(g);
      BgEffect::paintAllShips(g);
      BgEffect::paintAllWaterShimmer(g);
      BgEffect::paintAllBack(g);
      BgEffect::paintAllFront(g);
      BgEffect::paintFog(g);
    });
  };
  for (int kind = -1; kind <= 16; kind++) {
    BgEffect::shared().layers.clear();
    // The water shimmer also needs a place of its own, which the general add does not give it.
    if (kind == BgEffect::WaterShimmer) BgEffect::addWaterShimmer(0xA5E1F7, 100);
    BgEffect::add(kind);
    PaintedBox first;
    bool moves = false;
    for (int i = 0; i < 500 && !moves; i++) {
      canvas.gameTick++;
      BgEffect::updateAll();
      if (i % 50 != 0) continue;
      // Nothing may be visible at first, so the first picture that isn't empty is the one to
      // compare with. Otherwise mere appearing would count as moving.
      if (first.isEmpty()) {
        first = seen();
      } else {
        moves = seen() != first;
      }
    }
    const bool isKnown = kind >= 0 && kind <= BgEffect::FallingImage;
    EXPECT_EQ(moves, isKnown && kind != BgEffect::Lightning && kind != BgEffect::StillFog) << kind;
    EXPECT_EQ(BgEffect::hasRain(), kind == BgEffect::Rain || kind == BgEffect::DryRain);
  }
  // With low graphics the rain is not added at all, so hasRain must say no.
  canvas.lowGraphic = true;
  BgEffect::shared().layers.clear();
  BgEffect::add(BgEffect::Rain);
  EXPECT_FALSE(BgEffect::hasRain());
}
