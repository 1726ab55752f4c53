/*
 * Drives the player's skills by key and compares the requests they cause with exact lines. A test
 * usually binds a skill to the first key slot, presses the key, lets some ticks pass and then
 * reads what was asked. The skill bar, the tables, the focus and the own character are shared
 * state, so a test writes what it depends on before the key goes down.
 */
#include "base/clock.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "net/skill_phase.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "texts/text_table.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/skill/skill_animation.h"
#include "world/skill/skill_bar.h"

// Skills that do more than strike, used by key.
class OwnSkillsTest : public WorldTest {
 protected:
  // Key slot and lastSkill get the same Skill object, so pressing the key and the focus action
  // agree on it. The kind is written into the template and replaces whatever learnSkill gave it;
  // the reference returned lets a test change further fields, such as damage.
  Skill& putOnKey1(int templateId, int kind) {
    Skill* const skill = SkillBar::instance().keySkills[0] = screen.focusActions.lastSkill =
        learnSkill(templateId);
    skill->tmpl->kind = kind;
    return *skill;
  }

  // Reading also empties the record, because asked() hands over what has gathered since its last
  // call. That is why loops can compare the whole list afresh in each round.
  Lines usedSkills() {
    Lines lines = asked();
    std::erase_if(lines, [](const std::string& line) {
      return !line.starts_with("skillState") && !line.starts_with("useSpecialSkill");
    });
    return lines;
  }

  // Really walks, so the character stands further right after a success. Tests that compare
  // positions have to read own.x after this call.
  bool canWalk() {
    const int x = own.x;
    hold("right");
    steps(10);
    release("right");
    return own.x > x;
  }
};

TEST_F(OwnSkillsTest, OneForOthersIsReportedOnceThoughNobodyIsThere) {
  putOnKey1(SkillId::HEAL, SkillKind::FOR_OTHERS);
  // With lastSkill empty the first press has to choose the skill anew. The second finds it chosen,
  // so two presses give one selectSkill line.
  screen.focusActions.lastSkill = nullptr;
  press("1");
  press("1");
  EXPECT_EQ(std::ranges::count(asked(), "selectSkill skillTemplateId=7"), 1);
}

TEST_F(OwnSkillsTest, RecoveringGoesOnEachSecondUntilTheCharacterMoves) {
  constexpr int recover = 8;
  // Three ways to end the recovery: walking, jumping and dying. The first one also checks that
  // walking is possible at all.
  const std::function<void()> ends[] = {[&] { EXPECT_TRUE(canWalk()); }, [&] { press("up"); },
                                        [&] { own.startDying(own.x, own.y); }};
  putOnKey1(recover, SkillKind::AT_ONCE).damage = 20;
  for (const auto& end : ends) {
    own.hp = 10;
    own.mp = 30;
    press("1");
    for (const int second : {1, 2}) {
      // Moving the start back by 1000 replaces a second of real waiting. After the second round hp
      // is 10 + 20 * 2 = 50 and mp is 30 + 20 * 2 = 70.
      own.recharge.since -= 1000;
      steps(2);
      EXPECT_EQ(own.hp, 10 + 20 * second);
      EXPECT_EQ(own.mp, 30 + 20 * second);
    }
    EXPECT_TRUE(isPainted("+20 " + TextTable::instance().hpWord));
    EXPECT_TRUE(isPainted("+20 " + TextTable::instance().kiWord));
    end();
    // One more second is made to pass after the end. If the recovery were still running, mp would
    // rise to 90 instead of staying at 70.
    own.recharge.since -= 1000;
    steps(60);
    EXPECT_EQ(own.mp, 70);
    // One start, two seconds and one end: state 1, state 2 twice, then state 3.
    EXPECT_EQ(usedSkills(), (Lines{"skillState state=1", "skillState state=2", "skillState state=2",
                                   "skillState state=3"}));
  }
}

TEST_F(OwnSkillsTest, TheStepOfAnotherEndsOnlyTheRestOfThatOne) {
  const CharPtr other = addChar(5, own.x + 70);
  own.recharging = other->recharging = true;
  own.recharge.start();
  // The move comes as if sent by the server. It must clear the flag of the other character alone
  // and cause no request of our own.
  other->queueServerMove(other->x + 40, GROUND, false);
  steps(10);
  EXPECT_TRUE(own.recharging && !other->recharging);
  EXPECT_EQ(usedSkills(), Lines{});
}

TEST_F(OwnSkillsTest, ASkillForAPointFliesToWhatIsInTheFocus) {
  constexpr int beam = 24;
  putOnKey1(beam, SkillKind::AIMED);
  const CharPtr other = addChar(5, own.x + 70), guard = addChar(6, own.x + 80),
                statue = addChar(7, own.x + 90);
  // The first character of a name matters here: the cases expect that names starting with $ or #
  // are not aimed at, though these two are in focus like the others.
  guard->takeName("$Canh cổng");
  statue->takeName("#Tượng");
  const MobPtr mob = addMob(own.x + 40);
  steps(1);
  const std::string ahead = "targetX=-1 targetY=-1";
  // The height is that of the ground and not the target's own, so only x differs from case to
  // case.
  const auto at = [](const MapTargetPtr& target) {
    return "targetX=" + std::to_string(target->targetX()) + " targetY=" + std::to_string(GROUND);
  };
  const std::pair<MapTargetPtr, std::string> cases[]{
      {mob, at(mob)}, {other, at(other)}, {guard, ahead}, {statue, ahead}, {nullptr, ahead}};
  for (const auto& [target, aim] : cases) {
    if (target) {
      own.setFocus(target);
    } else {
      // The last case has no target, so mobs and people are taken away. The skill then goes ahead,
      // with -1 for both coordinates.
      things.mobs.clear();
      things.chars.clear();
    }
    press("1");
    EXPECT_EQ(usedSkills(), Lines{"useSpecialSkill direction=1 skillId=24 " + aim +
                                  " x=" + std::to_string(own.x) + " y=" + std::to_string(GROUND)});
  }
}

TEST_F(OwnSkillsTest, APoseEndsByItselfWhenTheServerForgetsIt) {
  constexpr int poses[]{13, 27, 30};
  for (const int pose : poses) {
    SCOPED_TRACE(pose);
    putOnKey1(pose, SkillKind::AT_ONCE);
    press("1");
    EXPECT_EQ(usedSkills(), Lines{"skillState state=6"});
    EXPECT_FALSE(canWalk());
    const int x = own.x;
    // A tap on the map is a second way to start walking, and the pose has to hold against it too.
    tapMap(x + 100, GROUND - 5);
    steps(10);
    EXPECT_EQ(own.x, x);
    // Jumps far ahead in the tick count instead of waiting. No message ends the pose, yet one step
    // later walking works again.
    own.poseTicks = 1'000'000;
    steps(1);
    EXPECT_TRUE(canWalk());
    steps(20);
  }
}

TEST_F(OwnSkillsTest, ABlowAtAPlayerReachesTheServer) {
  auto& anims = GameTables::instance().skillAnimations;
  // One animation with three empty frames makes index 0 valid for the skill learned next.
  anims.assign(1, {.frames = std::vector<SkillAnimFrame>(3)});
  screen.focusActions.lastSkill = learnSkill(0);
  own.fightMode = FightMode::EVERYBODY;
  const CharPtr other = addChar(5, own.x + 40);
  other->hp = other->maxHp = 100;
  own.setFocus(other);
  press("return");
  steps(10);
  const Lines lines = asked();
  EXPECT_EQ(lines, Lines{"attackChars char=5 direction=1"});
}

TEST_F(OwnSkillsTest, TheServerHearsThatASkillIsCharged) {
  constexpr int sphere = 10, beam = 11, tekkar = 1;
  own.race = tekkar;
  for (const int kind : {sphere, beam}) {
    SCOPED_TRACE(kind);
    screen.focusActions.lastSkill = learnSkill(kind);
    own.setFocus(addMob(own.x + 40));
    press("return");
    steps(10);
    EXPECT_EQ(usedSkills(), Lines{"skillState state=4"});
    // The server ends the charge with a message that names the own character. Walking must work
    // after it, and the next round starts from there.
    const practice::Packet refusal =
        practice::Packet(ServerCommand::SPECIAL_SKILL, SkillPhase::CHARGE_ENDS).int32(own.charId).int16(0);
    hear(refusal.command(), refusal.payload());
    steps(60);
    EXPECT_TRUE(canWalk());
  }
}

TEST_F(OwnSkillsTest, AFusionIsAskedFor) {
  constexpr int withDisciple = 4;
  own.startFusion(withDisciple);
  EXPECT_EQ(asked(), Lines{"fusion mode=4"});
}

TEST_F(OwnSkillsTest, TheFlashLightsThePicture) {
  constexpr int flash = 6;
  const ScreenEffects& effects = ScreenEffects::instance();
  putOnKey1(flash, SkillKind::AT_ONCE);
  press("1");
  // Waits for the flash to begin before waiting for its end; the second wait alone would succeed
  // at once if no flash ever came.
  EXPECT_TRUE(waitUntil([&] { return effects.flashNow() != ScreenEffects::Flash::None; }));
  EXPECT_TRUE(waitUntil([&] { return effects.flashNow() == ScreenEffects::Flash::None; }));
}

TEST_F(OwnSkillsTest, AnIconBlinksNoLongerThanItsSkillRests) {
  SkillBar& bar = SkillBar::instance();
  for (const int slot : {0, 1}) bar.keySkills[slot] = bar.touchSkills[slot] = learnSkill(slot);
  Skill& skill = *bar.keySkills[0];
  skill.triedWhileCooling = true;
  skill.cooldown = 600'000;
  // A rest of 600'000 ms that began just now outlasts the step, so the mark stays. With
  // lastUseTime at 0 the rest is long over and the next step clears it.
  skill.lastUseTime = Clock::currentTimeMillis();
  steps(1);
  EXPECT_TRUE(skill.triedWhileCooling);
  skill.lastUseTime = 0;
  steps(1);
  EXPECT_FALSE(skill.triedWhileCooling);
}
