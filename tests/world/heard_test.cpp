/*
 * These tests check that actions in the world ask for a sound, without playing one. A hook in the
 * sound player counts each request and refuses it. Every case begins an action, lets the world run
 * for some steps and expects the counter to have risen. The cases share one world and run in
 * order, so the player's actions are ended after each.
 */
#include "sound/sound_func.h"
#include "support/world_test.h"
#include "world/effects/play_effect.h"
#include "world/game_tables.h"
#include "world/npc/bean_tree.h"
#include "world/shots/projectile.h"
#include "world/skill/skill_animation.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

// The world with an ear: the player of sounds asks for each one whether it can be heard.
class HeardTest : public WorldTest {
 protected:
  HeardTest() {
    SoundFunc::instance().isShown = [this] {
      sounds++;
      return false;
    };
    GameTables& tables = GameTables::instance();
    tables.darts.resize(20);
    tables.skillAnimations.resize(20);
    for (SkillAnimation& anim : tables.skillAnimations) {
      // The distance from the first element is the index, so each animation's id matches its place
      // in the table.
      anim.id = static_cast<int>(&anim - tables.skillAnimations.data());
      anim.frames.resize(12);
      anim.altFrames.resize(12);
    }
    own.race = 1;
    own.focus.mob = mob = addMob(own.x + 300);
  }

  ~HeardTest() override {
    // The hook set in the constructor holds a pointer to this fixture, so it must be replaced
    // before the fixture is gone.
    SoundFunc::instance().isShown = [] { return false; };
  }

  // Uses a skill whose animation plays no sound of its own; it may throw something.
  std::function<void()> use(int kind, bool throws) {
    // Copies kind and throws, because the function runs long after use() has returned.
    return [=, this] {
      constexpr int silent = 9;
      learnSkill(kind)->rangeX = 400;
      own.skillPlay.end();
      own.focus.mob = mob;
      SkillAnimation& anim = GameTables::instance().skillAnimations[silent];
      // Written in both cases, since all uses share this one table entry and would otherwise
      // inherit the throw of an earlier case.
      anim.frames[1].throwId = throws ? 100 : 0;
      own.useSkill(&anim, false);
    };
  }

  int sounds = 0;
  MobPtr mob;
};

}  // namespace

TEST_F(HeardTest, WhatTheCharacterDoesIsHeard) {
  enum Skill { FLASH = 6, HEAL = 7, EXPLODE = 14, POSE = 27 };
  const CharPtr other = addChar(5, own.x + 40);
  other->hp = other->maxHp = 100;
  const auto tree = std::make_shared<BeanTree>(0, CharState::Stand, own.x - 60, GROUND, 4, 0);
  const struct {
    const char* what;
    std::function<void()> begin;
    // Zero steps mean that the sound has to come from the call in begin itself.
    int steps = 2;
  } cases[]{
      {"a run", [&] { own.state = CharState::Run, own.vx = 8; }, 8},
      {"a run in another shape", [&] { own.transformKind = 2, own.state = CharState::Run, own.vx = 8; }, 8},
      {"a firework", [&] { own.transformKind = 0, playEffect(62, own.x, own.y, 2); }, 60},
      {"a landing", [&] { own.y -= 20, own.state = CharState::Fall; }, 15},
      {"a strike", [&] { own.startSkillAnimation(&GameTables::instance().skillAnimations[2], false); }, 6},
      {"a strike of another",
       [&] {
         other->focus.mob = mob;
         other->startSkillAnimation(&GameTables::instance().skillAnimations[2], false);
       },
       6},
      {"a flash", use(FLASH, false)},
      {"a healing", use(HEAL, false)},
      {"a pose", use(POSE, false)},
      {"a wave of the first people", use(1, true), 3},
      {"one of the second", use(3, true), 3},
      {"one of the third", use(5, true), 3},
      {"a beam", use(11, true), 3},
      {"the charge of one", [&] { own.startCharge(Charge::BEAM); }, 0},
      {"a shot", [&] { Projectile::launch(own.x, own.y, other, 0); }, 0},
      {"and its hit", [] {}, 60},
      {"a talk", [] { NpcTalk::instance().show("Chào con", nullptr); }, 0},
      {"a long text", [] { ServerText::instance().show("Chào con", 0); }, 0},
      {"a harvest",
       [&] {
         tree->beans = 5;
         tree->startHarvest(1, 60);
         things.npcs.push_back(tree);
       },
       3}};
  // The first twenty steps let the start of the world settle uncounted; the next twenty have to be
  // silent.
  steps(20);
  sounds = 0;
  steps(20);
  EXPECT_EQ(sounds, 0) << "it is quiet as long as nobody does anything";
  for (const auto& [what, begin, count] : cases) {
    sounds = 0;
    begin();
    steps(count);
    EXPECT_GT(sounds, 0) << what;
    own.charge.end();
    own.transformPose = false;
    own.skillPlay.end();
    other->skillPlay.end();
    own.skillFlight.reset();
    // The case after the shot starts nothing itself and waits for that shot to hit, so the
    // projectile must not use up its flight here.
    if (what != std::string("a shot")) steps(30);
  }
}
