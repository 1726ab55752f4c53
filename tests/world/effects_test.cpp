#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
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
#include "world/effects/loop_effect.h"
#include "world/effects/overlay_object.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/shots/dart.h"
#include "world/shots/dart_template.h"

namespace {

class Effects : public BareClientTest {
 protected:
  static std::shared_ptr<EffectInstance> play(int id, int loops, int hold, EffectData::Sequence order) {
    auto data = std::make_shared<EffectData>();
    data->dataId = id;
    data->image = Image::createBlank(10, 10);
    data->sequence = std::move(order);
    EffectInstance::shared().templateCache.push_back(data);
    auto effect = std::make_shared<EffectInstance>(id, 0, 0, 3, loops, hold);
    EffectList::instance().add(effect);
    return effect;
  }
  static int updatesUntilGone(const std::shared_ptr<EffectInstance>& effect) {
    for (int i = 1; i < 1000; i++) {
      EffectList::instance().updateAll();
      if (effect->finished) return i;
    }
    return -1;
  }
  static std::shared_ptr<EffectSprite> aimAt(Char& character) {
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
      canvas.timeNow = effect.createdAt + i;
      effect.update();
      effect.paint(g);
    }
    return -1;
  }
};

}  // namespace

TEST_F(Effects, PlayAsOftenAsToldAndGo) {
  EXPECT_EQ(updatesUntilGone(play(1, 1, -1, {0, 1, 2, 3})), 3);
  EXPECT_EQ(updatesUntilGone(play(2, 2, 3, {0, 1, 2, 3})), 2 * 3 * 3);
  EXPECT_EQ(updatesUntilGone(play(3, -1, 1, {0, 1})), -1);
  EXPECT_EQ(updatesUntilGone(play(4, 1, 1, {})), 1);
  EXPECT_EQ(updatesUntilGone(play(44, 1, 1, {0, 1})), -1);
  EXPECT_EQ(EffectList::instance().effects.size(), 2u);
}

TEST_F(Effects, AnEndlessMarkStaysOnItsCharacter) {
  play(6, 1, 1, {0, 1, 2});
  const CharPtr bearer = std::make_shared<Char>();
  EffectInstance mark(6, bearer, 1, -1, -1, 1);
  for (int i = 0; i < 10; i++) mark.update();
  EXPECT_FALSE(mark.finished);
}

TEST_F(Effects, WaitingEffectPlaysOutWhenThePlayerComes) {
  const auto effect = play(1, -1, 1, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  effect->mode = EffectInstance::UntilNear;
  effect->loopStart = 3;
  effect->loopEnd = 8;
  OwnChar& player = Char::getOwnChar();
  player.x = 500;
  for (int i = 0; i < 30; i++) {
    effect->update();
    EXPECT_TRUE(effect->frame >= 3 && effect->frame <= 7) << effect->frame;
  }
  player.x = player.y = 50;
  int last = 0;
  for (int i = 0; i < 10; i++) {
    effect->update();
    last = std::max(last, effect->frame);
  }
  EXPECT_EQ(last, 11);
}

TEST_F(Effects, MissingSpritesAreSharedWhenTheyCome) {
  constexpr int unknownId = 5000, glowFile = 106;
  const EffectInstance glow(44, 0, 0, 3, -1, 1), other(45, 0, 0, 3, -1, 1),
      unknown(unknownId, 0, 0, 3, -1, 1);
  for (int id : {44, 45}) EffectInstance::findTemplate(id)->image.reset();  // as if it had no file either
  for (int file : {glowFile, unknownId})
    EffectInstance::receiveTemplate(file, Bytes{0, 0, 0, 0, 0}, 0, Image::createBlank(10, 10));
  for (int id : {44, 45, unknownId}) EXPECT_TRUE(EffectInstance::findTemplate(id)->image) << id;
}

TEST_F(Effects, ManySpritesAreNotKept) {
  for (int i = 0; i < 11; i++) const EffectInstance effect(5000 + i, 0, 0, 3, 1, 1);
  EXPECT_EQ(EffectInstance::shared().templateCache.size(), 6u);
}

TEST_F(Effects, SpritesStayWhileTheirEffectsPlay) {
  std::vector<std::shared_ptr<EffectInstance>> playing;
  for (int i = 0; i < 25; i++) playing.push_back(std::make_shared<EffectInstance>(5000 + i, 0, 0, 3, 1, 1));
  for (const auto& effect : playing) EXPECT_TRUE(EffectInstance::findTemplate(effect->id)) << effect->id;
}

TEST_F(Effects, SmallAnimationsLeaveTheirList) {
  auto& lists = OverlayObject::shared();
  auto& table = GameTables::instance().effects;
  table = {{1, {{7}, {8}, {9}}}, {2, {}}};
  for (int unknown : {-1, 0, 2, 3}) {
    AnimEffect::atPoint(unknown, 0, 0, 1);
    LoopEffect::add(unknown, 0, 0, 1);
  }
  EXPECT_TRUE(lists.worldObjects.empty() && lists.loopEffects.empty());

  AnimEffect::atPoint(1, 0, 0, 2);
  LoopEffect::add(1, 0, 0, 0);
  for (int i = 0; i < 3; i++) OverlayObject::updateAll();
  EXPECT_EQ(lists.worldObjects.size(), 1u);
  EXPECT_TRUE(lists.loopEffects.empty());
  for (int i = 0; i < 3; i++) OverlayObject::updateAll();
  EXPECT_TRUE(lists.worldObjects.empty());
}

TEST_F(Effects, SpritesOfSkillsFindTheirWay) {
  EffectSprite sprite;
  sprite.targetX = 3;
  sprite.targetY = 40;
  sprite.aim(10);
  EXPECT_EQ(std::pair(sprite.vx, sprite.vy), std::pair(1, 10));
  for (int i = 0; i < 5; i++) sprite.stepToward(3, 40);
  EXPECT_EQ(std::pair(sprite.x, sprite.y), std::pair(3, 40));
  for (const auto& [angle, direction] : {std::pair{0, 12}, {15, 12}, {16, 11}, {180, 0}, {345, 13}, {346, 12}}) {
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
      lifeOf(EffectSkill(kind, variant, 0, nullptr, nullptr, 1, -1, 0, 0));
      lifeOf(EffectSkill(kind, variant, 0, 10, 20, 1, 1, -1, none));
    }
  }
  EXPECT_EQ(lifeOf(EffectSkill(EffectSkill::Banner, -1, 0, 0, 0, 0, 0, -1, none)), 101);
  EffectLayers::clearAll();
}

TEST_F(Effects, SphereHoldsItsTargetsAndLetsThemGo) {
  auto& player = Char::getOwnChar();
  const auto target = aimAt(player);
  const auto gone = std::make_shared<EffectSprite>();
  gone->targetId = 99;
  EffectSkill sphere(EffectSkill::Sphere, 0, 0, 300, 300, 1, 0, 1, {target, gone});
  for (int i = 0; i < 15; i++) sphere.update();
  EXPECT_TRUE(player.heldByEffect && !player.hiddenByEffect);
  EXPECT_NEAR(GameUtil::distance(player.heldX, player.heldY, sphere.x, sphere.y), 89, 2);
  for (int i = 0; i < 90; i++) sphere.update();
  EXPECT_TRUE(player.hiddenByEffect);
  canvas.timeNow = sphere.createdAt + 1;
  for (int i = 0; i < 300 && !sphere.ended; i++) sphere.update();
  EXPECT_TRUE(sphere.ended && !player.heldByEffect && !player.hiddenByEffect);
}

TEST_F(Effects, ASphereThatIsClearedLetsItsTargetsGo) {
  auto& player = Char::getOwnChar();
  const auto target = aimAt(player);
  const auto run = [](int steps) {
    for (int i = 0; i < steps; i++) EffectLayers::updateAll();
  };
  const auto leaveMap = [] { MapThings::instance().clear(); };
  for (const std::function<void()>& clear :
       {std::function<void()>(leaveMap), std::function<void()>(EffectLayers::clearAll)}) {
    EffectLayers::add(std::make_shared<EffectSkill>(EffectSkill::Sphere, 0, 0, 300, 300, 1, 0, 1000,
                                                    EffectSkill::Targets{target}));
    run(50);
    EXPECT_TRUE(player.heldByEffect);
    clear();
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
    while (const auto dart = player.skillFlight) {
      dart->update();
      dart->paint(g);
      ASSERT_LT(++steps, 500) << kind;
    }
    player.focus.character = nullptr;
    player.skillFlight = Dart::launch(player, kind, nullptr, 0, 0);
    if (const auto dart = player.skillFlight) dart->update();
    EXPECT_FALSE(player.skillFlight);
  }
  EXPECT_FALSE(Dart::launch(player, 2, nullptr, 0, 0));
}

TEST_F(Effects, PetGlidesBesideItsOwnerInsideTheMap) {
  TileMap::instance().pixelWidth = 1000;
  CompanionPet pet;
  pet.setCustomSheet(3, {}, 40, 40);  // the order was lost on the way
  Canvas g;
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

TEST_F(Effects, EveryWeatherRuns) {
  Canvas g;
  for (int kind = -1; kind <= 16; kind++) BgEffect::add(kind);
  BgEffect::addWaterShimmer(0xA5E1F7, 100);
  for (int i = 0; i < 400; i++) {
    BgEffect::updateAll();
    BgEffect::paintAllSky(g);
    BgEffect::paintAllShips(g);
    BgEffect::paintAllWaterShimmer(g);
    BgEffect::paintAllBack(g);
    BgEffect::paintAllFront(g);
    BgEffect::paintFog(g);
  }
  EXPECT_TRUE(BgEffect::hasRain());
  canvas.lowGraphic = true;
  const size_t before = BgEffect::shared().layers.size();
  BgEffect::add(BgEffect::Rain);
  EXPECT_EQ(BgEffect::shared().layers.size(), before);
}
