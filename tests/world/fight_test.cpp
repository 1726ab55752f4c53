/*
 * Plays out fights on a small text map with no server behind them: the fixture builds the tables,
 * one ready skill, the player's own character and helpers for mobs and other players. A test sets
 * up its actors, starts something by a direct call or by feeding a server message through hear,
 * lets the game run with steps or single updates, and then compares the state of those taking
 * part. Much of it turns on the gap between hp, which falls as soon as a hit is known, and seenHp,
 * which follows when the blow lands. The actors live in singletons shared with the client code, so
 * rounds within a test put back whatever the next one depends on. Positions in the mob list double
 * as the mob numbers in messages, so the order of adding and clearing mobs matters.
 */
#include <functional>
#include <set>

#include "base/byte_writer.h"
#include "base/clock.h"
#include "engine/renderer.h"
#include "graphics/effect_data.h"
#include "graphics/small_image_table.h"
#include "net/hold_order.h"
#include "net/mob_move.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "net/skill_phase.h"
#include "play/mod/granted_fight.h"
#include "play/world_screen.h"
#include "practice/packet.h"
#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_list.h"
#include "world/effects/effect_skill.h"
#include "world/effects/hit_effect.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/big_mob.h"
#include "world/mob/effect_boss.h"
#include "world/mob/mob.h"
#include "world/mob/walking_boss.h"
#include "world/painted_box.h"
#include "world/shots/arrow.h"
#include "world/shots/projectile.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"
#include "world/text_map.h"

using enum ServerCommand;

namespace {

using practice::Packet;

// y grows downward. The map has nine rows of air, numbered 0 to 8, so the top edge of the ground
// is nine tiles down, and whoever has y equal to GROUND stands on it. A smaller y is in the air.
constexpr int TILE = TileMap::TILE_SIZE, GROUND = 9 * TILE;

// The stage that the tests share: the own character at x 200 with 1000 hp and 1234 mp, and one
// striking skill with number 70. The character and the map's things are references to singletons,
// while the skill and its template belong to the fixture and are reached through raw pointers.
class FightTest : public BareClientTest {
 protected:
  FightTest() {
    // Nine rows of 40 air tiles, then resize appends two rows of ground, which makes eleven.
    // Resize fills just the new rows, so the air stays as it was.
    std::vector<std::string> rows(9, std::string(40, '.'));
    rows.resize(11, std::string(40, '='));
    showTextMap(rows);

    // The tables are given their sizes up front because the tests index straight into them, for
    // instance skillAnimations[13] or darts[0].
    GameTables::instance().darts.resize(30);
    GameTables::instance().effects.resize(200);
    // Four frames is the length that the test of frame effects counts on: an effect that isn't cut
    // short shows steps 0 to 3.
    for (EffectAnim& anim : GameTables::instance().effects) anim.frames.resize(4);
    GameTables::instance().skillAnimations.resize(200);
    for (int i = 0; i < 200; ++i) {
      GameTables::instance().skillAnimations[i].id = i;
      GameTables::instance().skillAnimations[i].hitEffect = 1;
      // Five frames in both pose lists. Several tests count on this length: a skill played to its
      // end takes six updates, the sixth being the one that ends it.
      GameTables::instance().skillAnimations[i].frames.resize(5);
      GameTables::instance().skillAnimations[i].altFrames.resize(5);
    }
    Mob::shared().mobTemplates.resize(80);
    for (int i = 0; i < 80; ++i) {
      MobTemplate& tmpl = Mob::shared().mobTemplates[i];
      // Each template gets an EffectData of its own, so a test can swap or reset the pictures of
      // one kind without touching the others. The 30 by 30 size set below it gives mobs a body
      // without a picture being loaded.
      tmpl = {i, 1, "mob", 50, 60, 2, 0, std::make_shared<EffectData>()};
      tmpl.spriteData->width = 30;
      tmpl.spriteData->height = 30;
    }

    // The skill points at a template that is a member of the same fixture, so a test can change
    // skillTemplate in the middle of its run and the skill sees the change at its next use.
    skill.tmpl = &skillTemplate;
    skill.id = 70;
    skill.rangeX = skill.rangeY = 60;
    skillTemplate.templateId = 2;
    skillTemplate.kind = SkillKind::STRIKE;
    own.x = 200;
    own.y = GROUND;
    own.state = CharState::Stand;
    own.hp = own.maxHp = 1000;
    own.mp = own.maxMp = 1234;
    own.currentSkill = &skill;
  }

  // Adds a mob with 50 hp standing on the ground, by default at once in the walking state, which
  // is why tests can tell a free mob from a held one by whether its x changes. The create
  // parameter is a plain function pointer, so a lambda passed for it must not capture anything.
  MobPtr addMob(int x, int templateId = 1, MobPtr (*create)(const Mob::Record&) = &Mob::createMob) {
    Mob::Record record;
    // Taken before the push, so the number equals the mob's position in the list: the first is 0,
    // the next is 1. Messages such as Packet(MOB_HP).byte(0) rely on it, and so do tests that
    // clear the list to get number 0 again.
    record.index = static_cast<int>(things.mobs.size());
    record.templateId = templateId;
    record.hp = record.maxHp = 50;
    record.x = x;
    record.y = GROUND;
    record.state = MobState::Move;
    things.mobs.push_back(create(record));
    return things.mobs.back();
  }

  // Adds another player with 100 hp. The id is fixed at 9, so a test that needs two of them told
  // apart in messages has to change one id itself.
  CharPtr addPlayer(int x) {
    const CharPtr player = std::make_shared<Char>();
    player->charId = 9;
    player->hp = player->maxHp = 100;
    player->x = x;
    player->y = GROUND;
    things.chars.push_back(player);
    return player;
  }

  // Puts a boss at x 300, to the right of the own character at 200, so turning toward the player
  // means direction -1. Creation goes through createMapMob, which picks the class from the
  // template; the record is copied to set isBig, since it comes in as const.
  MobPtr addBoss(int templateId) {
    return addMob(300, templateId, [](const Mob::Record& record) {
      Mob::Record boss = record;
      boss.isBig = record.templateId == BIG;
      return Mob::createMapMob(boss);
    });
  }

  // A white square as the small image of that number.
  static void keepPicture(int id, int size) {
    SmallImageTable& table = SmallImageTable::instance();
    // Grows the table just enough for the number and never shrinks it: number 8 in an empty table
    // makes nine entries. The signed size keeps the comparison with an int from mixing signedness.
    if (std::ssize(table.smalls) <= id) table.smalls.resize(id + 1);
    // The image is twice the given size on each side, so size 10 means 20 by 20 pixels and a
    // vector of 4 * 10 * 10 = 400 entries.
    table.smalls[id] = {
        Image::createRGBImage(std::vector<int>(4 * size * size, 0xFFFFFF), 2 * size, 2 * size), id};
    table.sheetsLoaded = true;
  }

  // Runs the map for so many ticks, raising the tick before the things take their step. Waits that
  // are measured in milliseconds aren't driven from here: tests for those move a stored start time
  // back or set the clock forward.
  void steps(int count) {
    for (int i = 0; i < count; ++i) {
      ++canvas.gameTick;
      things.step();
    }
  }

  // Overlay objects share one list, whatever they are, so the dynamic type is what separates a
  // flying shot from stars or other marks.
  static bool isShot(const std::shared_ptr<OverlayObject>& object) {
    return dynamic_cast<Projectile*>(object.get()) != nullptr;
  }

  // BIG is the template number for which addBoss sets isBig; SHOT is the number under which a
  // picture for a flying shot is stored.
  static constexpr int BIG = 1, SHOT = 8;

  WorldScreen::Shared& world = WorldScreen::shared();
  MapThings& things = MapThings::instance();
  SkillTemplate skillTemplate;
  Skill skill;
  OwnChar& own = Char::getOwnChar();
};

}  // namespace

// The disciple at 210 stands between the player and the mob at 230 and is in focus too, yet a
// striking skill must choose the mob alone. The blow comes late in the pose: nothing has been sent
// right after useSkill, but it has after six steps.
TEST_F(FightTest, ASkillStrikesItsTargetOnceAndEnds) {
  const MobPtr mob = addMob(230);
  const CharPtr disciple = addPlayer(210);
  own.focus.mob = mob;
  own.focus.character = disciple;
  own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
  ASSERT_TRUE(own.isShowingSkill());
  EXPECT_FALSE(own.attackSent);
  steps(6);
  EXPECT_TRUE(own.attackSent);
  EXPECT_EQ(mob->state, MobState::Hurt);
  EXPECT_EQ(disciple->hurtTicks, 0) << "who stands beside it gets no blow";
  EXPECT_TRUE(mob->lastAttacker.is(&own));
  // By now 16 steps have passed for a pose of five frames, enough for the skill, its marks and the
  // mob's pain to be over.
  steps(10);
  EXPECT_EQ(own.skillPlay.anim, nullptr);
  EXPECT_TRUE(own.hitMarks.empty());
  EXPECT_NE(mob->state, MobState::Hurt);
  EXPECT_EQ(mob->direction, -1) << "it looks at whom it was";
}

// Each condition is switched on, where useSkill must start no animation, and then off, where the
// same call must succeed. The second half proves that it was this condition that refused, and
// leaves a clean state for the next case.
TEST_F(FightTest, SomeStatesAndPlacesForbidASkill) {
  constexpr int home = 21;
  own.focus.mob = addMob(230);
  const struct {
    const char* what;
    std::function<void(bool)> set;
  } cases[]{
      {"asleep", [&](bool is) { own.isAsleep = is; }},
      {"dazed", [&](bool is) { own.isDazed = is; }},
      {"blocked", [&](bool is) { own.isBlocked = is; }},
      {"stunned", [&](bool is) { own.stun.isOn = is; }},
      {"caught", [&](bool is) { own.captured = is; }},
      {"at home", [&](bool is) { TileMap::instance().mapId = is ? home : 5; }},
      {"too weak for the last stand",
       [&](bool is) {
         // The last stand is refused at 100 of 1000 hp. Switching the case off puts back both the
         // ordinary template and the full hp, since later cases use them.
         skillTemplate.templateId = is ? SkillId::LAST_STAND : 2;
         own.hp = is ? 100 : 1000;
       }},
      {"on nobody", [&](bool is) { skillTemplate.kind = is ? SkillKind::FOR_OTHERS : SkillKind::STRIKE; }}};
  for (const auto& [what, set] : cases) {
    for (const bool is : {true, false}) {
      // A successful use leaves its time in the skill and its animation playing. Without these two
      // lines the next case would start with an animation still set, and its check for none would
      // fail.
      skill.lastUseTime = 0;
      own.skillPlay.end();
      set(is);
      own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
      EXPECT_EQ(own.skillPlay.anim == nullptr, is) << what;
    }
  }
}

// Effects hang on single frames of a pose. Three of them begin at frame 1 and again at frame 7 of
// a pose of ten, so the first run can finish and the second is cut off.
TEST_F(FightTest, TheEffectsOfAFramePlayAndEndWithTheSkill) {
  SkillAnimation& anim = GameTables::instance().skillAnimations[13];
  anim.frames.resize(10);
  for (const int start : {1, 7}) {
    anim.frames[start].effect1 = 5;
    anim.frames[start].effect2 = 6;
    anim.frames[start].effect3 = 7;
  }
  own.currentSkill = nullptr;
  own.focus.mob = addMob(230);
  own.useSkill(&anim, false);
  std::vector<int> shown;
  for (int i = 0; i < 12; ++i) {
    steps(1);
    // Stores the step that the first effect shows, or -1 when none is playing, so that the whole
    // course can be compared with one list.
    shown.push_back(own.skillPlay.effects[0].anim ? own.skillPlay.effects[0].step : -1);
    for (const int i : {1, 2})
      EXPECT_EQ(own.skillPlay.effects[i].anim != nullptr, own.skillPlay.effects[0].anim != nullptr);
  }
  // Frame 0 shows nothing. Frames 1 to 4 show the four steps of the effect, frames 5 and 6
  // nothing, and frames 7 to 9 show steps 0 to 2. The tenth frame was the last, so step 3 doesn't
  // come a second time.
  EXPECT_EQ(shown, (std::vector{-1, 0, 1, 2, 3, -1, -1, 0, 1, 2, -1, -1}));
}

// Checks how mp are charged by subType, and then that a skill still cooling down costs nothing.
TEST_F(FightTest, SkillsCostWhatTheirKindSays) {
  own.focus.mob = addMob(230);
  // With maxMp 1234: subType 0 takes the cost as it is, 1234 - 100 = 1134. SubType 1 takes a
  // percentage, and 10 percent is 123 after rounding down. SubType 2 leaves 1. The last row costs
  // more than there is, and the result stops at 0 instead of going below.
  const struct {
    int subType, cost;
    int64_t left;
  } cases[]{{0, 100, 1134}, {1, 10, 1234 - 123}, {2, 0, 1}, {0, 5000, 0}};
  for (const auto& [subType, cost, left] : cases) {
    // The shown value starts full and fresh for each row. After one follow it must still be at the
    // old amount, so the drop remains visible for a moment instead of jumping to the new value.
    own.shownMp = {};
    own.mp = own.shownMp.value = own.maxMp;
    own.stamina = 8;
    skill.lastUseTime = 0;
    skillTemplate.subType = subType;
    skill.manaCost = cost;
    own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
    EXPECT_EQ(own.mp, left) << subType;
    EXPECT_EQ(own.stamina, 7);
    own.shownMp.follow(own.mp);
    EXPECT_EQ(own.shownMp.value, own.maxMp) << "one sees what it has cost";
  }
  // The last round of the loop has just used the skill, so a cooldown of a minute now covers it.
  // Unchanged mp are the sign that the use was refused.
  skill.cooldown = 60000;
  own.mp = own.maxMp;
  own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
  EXPECT_EQ(own.mp, own.maxMp) << "still cooling down";
  EXPECT_TRUE(skill.triedWhileCooling);
  // Clearing the last use would make the skill ready again. The message that follows names skill
  // 70 with 30000 ms, and this alone has to put it back into cooling; the skill is listed in
  // own.skills first so that it can be found by its number.
  skill.lastUseTime = 0;
  own.skills = {&skill};
  hear(Packet(SKILL_COOLDOWNS).int16(skill.id).int32(30000));
  own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
  EXPECT_EQ(own.mp, own.maxMp) << "the server remembers an earlier use";
}

// No target is set beforehand: fightAsGranted has to choose the mob at 230 and start the skill in
// the one call. The mark left by an early press must not keep the automatic attack from using a
// skill that is ready by now.
TEST_F(FightTest, TheAutomaticAttackUsesASkillAgainThatWasOncePressedTooEarly) {
  own.task = std::make_shared<Task>(Task{20});
  const MobPtr mob = addMob(230);
  SkillBar::instance().touchSkills[0] = &skill;
  Char::getOwnChar().autoAttackAllowed = true;
  skill.triedWhileCooling = true;  // only a painted icon takes this back
  fightAsGranted();
  EXPECT_TRUE(own.focus.mob.is(mob.get()));
  EXPECT_TRUE(own.isShowingSkill());
}

// With no current skill there is nothing to charge for, so the animation runs to its end and mp
// stay full.
TEST_F(FightTest, WithoutASkillOnlyTheAnimationPlays) {
  own.currentSkill = nullptr;
  own.useSkill(GameTables::instance().skillAnimation(13), false);
  EXPECT_TRUE(own.isShowingSkill());
  EXPECT_EQ(own.mp, own.maxMp);
  steps(10);
  EXPECT_EQ(own.skillPlay.anim, nullptr);
}

// Follows a charged skill through its stages: pressing, growing, release, flight and end. Each
// kind goes through twice, because something left over from the first flight would show as a
// charge that can't start or a character that can't move.
TEST_F(FightTest, AChargedSkillEndsWithItsFlightAndCanBeChargedAgain) {
  for (DartTemplate& style : GameTables::instance().darts) style.subSteps = 4;
  // The throwId is set in both pose lists, so a shot leaves whichever list the release takes. In
  // these tests 100 yields a skillFlight, while 1 yields an arrow.
  for (SkillAnimation& anim : GameTables::instance().skillAnimations)
    anim.frames[0].throwId = anim.altFrames[0].throwId = 100;
  const struct {
    int templateId;
    Charge::Kind kind;
  } cases[]{{10, Charge::SPHERE}, {11, Charge::BEAM}};
  for (const auto& [templateId, kind] : cases) {
    SCOPED_TRACE(templateId);
    skillTemplate.templateId = templateId;
    own.focus.mob = addMob(300);
    for (int round = 0; round < 2; ++round) {
      // Undoes the cooldown and the charge's start time from the previous round, so that pressing
      // again counts as a fresh charge.
      skill.lastUseTime = 0;
      own.charge.startedAt = 0;
      // Striking on and a walk to 500 are both under way when the charge is pressed. The charge
      // must drop both, which is checked 25 steps later.
      own.goesOnStriking = true;
      own.moveTo(500, GROUND);
      own.pressChargeSkill();
      ASSERT_EQ(own.charge.kind, kind);
      steps(25);
      EXPECT_EQ(own.charge.kind, kind) << "it takes its time";
      EXPECT_FALSE(own.moveTarget || own.goesOnStriking) << "it does nothing else";
      EXPECT_EQ(own.y < GROUND, kind == Charge::SPHERE) << "it rises for a sphere";
      // Any time since the start is longer than a limit of -1, so the next step ends the charge
      // without the test waiting for the real duration.
      own.charge.limitMs = -1;
      // Cleared just before the release, so that a sent attack or a wave seen later must come from
      // this shot and not from an earlier round.
      own.attackSent = false;
      ScreenEffects::instance().wave = {};
      // One step is enough to release the shot and give back control over walking, although the
      // flight itself goes on for many more steps.
      steps(1);
      EXPECT_TRUE(own.takesMoves()) << "it can walk while the shot flies";
      steps(60);
      EXPECT_TRUE(own.attackSent);
      EXPECT_EQ(ScreenEffects::instance().wave.isOn(), templateId == SkillId::SPHERE) << "a sphere bursts";
      EXPECT_FALSE(own.skillFlight || !own.takesMoves());
    }
  }
}

// Here the frames have no throwId, so the release has nothing to send off. The charge must still
// be cleared away completely, or the character would stay rooted to the spot waiting for a flight
// to end.
TEST_F(FightTest, AChargeThatNothingFliesFromEndsToo) {
  skillTemplate.templateId = SkillId::BEAM;
  own.race = 1;
  own.focus.mob = addMob(300);
  for (const bool isRefused : {false, true}) {
    SCOPED_TRACE(isRefused);
    skill.lastUseTime = 0;
    own.charge.startedAt = 0;
    own.pressChargeSkill();
    steps(2);
    ASSERT_TRUE(own.charge.kind == Charge::BEAM && !own.takesMoves());
    // The cooldown is set after the charge has begun, since pressing would be refused otherwise.
    // This way the refusal comes at the release.
    if (isRefused) skill.cooldown = 60'000, skill.lastUseTime = Clock::currentTimeMillis();
    own.charge.limitMs = -1;
    steps(60);
    EXPECT_FALSE(own.charge.kind || own.charge.isReleased || !own.takesMoves());
  }
}

// Covers three things that stop a sphere: a ceiling while it rises, a cooldown when it is pressed,
// and a stun when it is pressed.
TEST_F(FightTest, ASphereGrowsNeitherUnderACeilingNorBeforeItsTime) {
  skillTemplate.templateId = SkillId::SPHERE;
  own.focus.mob = addMob(300);
  TileMap& map = TileMap::instance();
  // Cells are stored row by row, so row 6 starts at 6 * map.width. With the ground at row 9 that
  // leaves the character little room to rise. The same 25 steps under an open sky leave the charge
  // running, as the test of charged skills shows.
  for (int column = 0; column < map.width; ++column) map.cells[6 * map.width + column].flags = Ceiling;
  own.pressChargeSkill();
  EXPECT_TRUE(own.charge.kind == Charge::SPHERE && !own.takesMoves());
  steps(25);
  EXPECT_FALSE(own.charge.kind || !own.takesMoves());
  skill.cooldown = 60000;
  skill.lastUseTime = Clock::currentTimeMillis();
  own.pressChargeSkill();
  EXPECT_FALSE(own.charge.kind);
  EXPECT_TRUE(skill.triedWhileCooling) << "its icon blinks";
  // Takes the cooldown away again, so that the stun is the one reason left for the refusal.
  skill.lastUseTime = 0;
  own.stun.start(2);
  own.pressChargeSkill();
  EXPECT_FALSE(own.charge.kind) << "nor in somebody who is stunned";
}

// For another player the end of a beam's charge starts no pose here, since that comes by a
// separate message, while an explosion shows its pose and its wave at once. The beam has to be
// tried first: nothing resets the wave between the rounds, so after the explosion it would still
// be on.
TEST_F(FightTest, TheBeamOfAnotherFliesOnWhenItsChargeIsOver) {
  for (const Charge::Kind kind : {Charge::BEAM, Charge::EXPLOSION}) {
    const CharPtr other = addPlayer(200);
    // Another player has no current skill here, so the charge itself carries the number of the
    // animation to play at its end.
    other->charge.animIndex = skill.id;
    other->startCharge(kind);
    other->charge.limitMs = -1;
    other->update();
    EXPECT_FALSE(other->charge.kind);
    EXPECT_EQ(other->isShowingSkill(), kind == Charge::EXPLOSION) << "else its skill comes by a message";
    EXPECT_EQ(ScreenEffects::instance().wave.isOn(), kind == Charge::EXPLOSION);
  }
  // The own character's explosion likewise goes over into its pose by itself, one step after the
  // limit has passed.
  own.startCharge(Charge::EXPLOSION);
  own.charge.limitMs = -1;
  steps(1);
  EXPECT_TRUE(own.isShowingSkill());
}

// A target can leave in two ways, a mob by being Gone and a player by being Dead. In both the
// skill breaks off within one step, and the focus and the walk toward the place go with it.
TEST_F(FightTest, ASkillEndsWhenItsTargetIsGone) {
  const MobPtr mob = addMob(230);
  const CharPtr enemy = addPlayer(230);
  const std::pair<MapTargetPtr, std::function<void()>> cases[] = {
      {mob, [&] { mob->state = MobState::Gone; }}, {enemy, [&] { enemy->state = CharState::Dead; }}};
  // The own character needs a mode in which it may fight the other player, or setFocus and
  // useSkill would have no enemy to work on.
  own.fightMode = FightMode::EVERYBODY;
  for (const auto& [target, leaves] : cases) {
    own.setFocus(target);
    own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
    steps(2);
    EXPECT_TRUE(own.isShowingSkill());
    // A walk is begun on purpose, so that the check for no moveTarget has something to find if the
    // break-off forgets it.
    own.moveTo(target->targetX() + 100, GROUND);
    leaves();
    steps(1);
    EXPECT_FALSE(own.skillPlay.anim || own.focus.attackTarget() || own.moveTarget);
  }
}

// The mob vanishes while the shot is in the air. The flight has to end, and so does
// goesOnStriking, since otherwise the character would turn to a new target that the player never
// chose.
TEST_F(FightTest, WhoseShotFindsNobodyDoesNotGoOnWithSomebodyElse) {
  for (SkillAnimation& anim : GameTables::instance().skillAnimations) anim.frames[0].throwId = 100;
  const MobPtr mob = addMob(300);
  own.setFocus(mob);
  own.goesOnStriking = true;
  own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
  steps(2);
  ASSERT_TRUE(own.skillFlight);
  mob->state = MobState::Gone;
  steps(2);
  EXPECT_FALSE(own.skillFlight);
  EXPECT_FALSE(own.goesOnStriking);
}

// Each event interrupts a skill before its blow, for the own character and for another player. The
// blow must be lost altogether: no attack sent, no hurt mob, and no pose that lingers.
TEST_F(FightTest, WhoIsStoppedInABlowStrikesNobodyAndTheSkillEnds) {
  const std::pair<const char*, void (*)(Char&)> events[] = {
      {"killed", [](Char& who) { who.startDying(who.x, GROUND); }},
      {"stunned", [](Char& who) { who.stun.start(100); }},
      {"blocked", [](Char& who) { who.isBlocked = true; }},
      {"caught", [](Char& who) { who.captured = true; }},
      {"hidden", [](Char& who) { who.hide(); }}};
  const MobPtr mob = addMob(230);
  mob->rooted = true;
  for (const auto& [what, happens] : events) {
    for (const CharPtr& who : {CharPtr(Char::ownCharPtr()), addPlayer(200)}) {
      SCOPED_TRACE(testing::Message() << what << who->isOwn);
      skill.lastUseTime = 0;
      who->focus.mob = mob;
      // The targets are written in directly, so both characters really have somebody to hit.
      // Without a target the test would pass for the wrong reason.
      who->hitTargets = {mob};
      who->useSkill(GameTables::instance().skillAnimation(skill.id), false);
      // Three updates are well inside the five frames and still before the blow, which the
      // assertion after them makes sure of as far as the pose goes.
      for (int i = 0; i < 3; ++i) who->update();
      ASSERT_TRUE(who->isShowingSkill());
      happens(*who);
      for (int i = 0; i < 20; ++i) who->update();
      EXPECT_FALSE(who->isStriking() || own.attackSent || mob->state == MobState::Hurt);
      // The own character takes part in each of the events, so the stun, the flags and the death
      // are undone here before the next one starts.
      who->endStun();
      who->isBlocked = who->captured = who->hiddenByEffect = false;
      who->revive();
    }
  }
}

// Skill animation 130 stands for a leap and is replaced by a striking pose with an id from 62 to
// 68. The character is put on the mob's spot, in the air ten above the ground, and counts as
// leaping until the server names the landing place.
TEST_F(FightTest, ASkillThatJumpsOntoItsTargetStrikesFromThere) {
  constexpr int jumps = 130, strikes = 65;
  const MobPtr mob = addMob(500);
  mob->y = GROUND - 10;
  own.focus.mob = mob;
  own.moveTo(100, GROUND);
  own.useSkill(GameTables::instance().skillAnimation(jumps), false);
  ASSERT_TRUE(own.skillPlay.anim);
  EXPECT_NEAR(own.skillPlay.anim->id, strikes, 3);
  EXPECT_EQ(std::pair(own.x, own.y), std::pair(mob->x, mob->y));
  EXPECT_FALSE(own.moveTarget);
  EXPECT_TRUE(own.isLeaping()) << "the server says where it has come to";
  own.charId = 1;
  // The server's place, 480 on the ground, wins over the mob's 500. It also goes into sentX and
  // sentY, so the client doesn't report back what the server has just told it.
  hear(Packet(CHAR_JUMP_TO).int32(1).int16(480).int16(GROUND).byte(1));
  steps(2);
  EXPECT_EQ(std::pair(own.x, own.y), std::pair(480, GROUND));
  EXPECT_EQ(std::pair(own.sentX, own.sentY), std::pair(480, GROUND)) << "the server knows it";
  EXPECT_FALSE(own.isLeaping());

  // The same leap once more, but now no answer comes. While the leap is open, reportPlace holds
  // back and sentX stays at 480; once a little over three seconds have passed, it reports where
  // the character really is.
  skill.lastUseTime = 0;
  own.useSkill(GameTables::instance().skillAnimation(jumps), false);
  own.reportPlace();
  EXPECT_EQ(own.sentX, 480);
  engine::skipTime(3001);
  own.reportPlace();
  EXPECT_EQ(own.sentX, own.x) << "the blow didn't count, and the server says nothing";
}

// The attacker still has an older mob in focus, at 400. Each message must make it leap to the
// target named there, first to the own character and then to the mob at 600, and not to the one
// remembered.
TEST_F(FightTest, OthersLeapToWhomTheyStrikeNow) {
  constexpr int leap = 130;
  own.charId = 1;
  const CharPtr attacker = addPlayer(300);
  attacker->focus.mob = addMob(400);
  const MobPtr next = addMob(600);
  hear(Packet(PLAYER_ATTACK_PLAYERS).int32(attacker->charId).byte(leap).byte(1).int32(own.charId));
  EXPECT_EQ(attacker->x, own.x);
  hear(Packet(PLAYER_ATTACK_N_MOBS).int32(attacker->charId).byte(leap).byte(next->mobIndex));
  EXPECT_EQ(attacker->x, next->x);
}

// Of the two targets listed, the first id belongs to nobody on the map. The attacker must then
// look at the one that is found, and the damage must still be read from its right place in the
// message: 100 - 20 = 80.
TEST_F(FightTest, AnAttackIsSeenThoughItsFirstTargetHasLeft) {
  constexpr int gone = 99, damage = 20;
  own.charId = 1;
  own.hp = 100;
  const CharPtr attacker = addPlayer(own.x + 60);
  hear(Packet(PLAYER_ATTACK_PLAYERS)
           .int32(attacker->charId)
           .byte(0)
           .byte(2)
           .int32(gone)
           .int32(own.charId)
           .byte(1)
           .flag(false)
           .amount(damage)
           .flag(false)
           .flag(false));
  EXPECT_EQ(attacker->focus.character.lock(), CharPtr(Char::ownCharPtr()));
  EXPECT_EQ(attacker->direction, -1);
  EXPECT_EQ(own.hp, 100 - damage);
}

// The opposite of a striking skill, which breaks off when its target goes. A skill of the kind
// AT_ONCE aims at nobody, so a vanished mob that is still in focus has no say in how long it
// plays.
TEST_F(FightTest, ASkillForNobodyPlaysToItsEndThoughTheLastMobIsGone) {
  const MobPtr mob = addMob(230);
  mob->state = MobState::Gone;
  skillTemplate.kind = SkillKind::AT_ONCE;
  const CharPtr other = addPlayer(260);
  for (const CharPtr& who : {CharPtr(Char::ownCharPtr()), other}) {
    SCOPED_TRACE(who->isOwn);
    who->focus.mob = mob;
    // The own character starts the skill itself, while the other player's pose is brought by a
    // message. From there on both run through the same count.
    if (who->isOwn)
      own.useCurrentSkillNow();
    else
      hear(Packet(SPECIAL_SKILL, SkillPhase::POSE).int32(who->charId).int16(skill.id));
    int shown = 0;
    // Counts the updates until the pose is over. Five frames give 6, because the update that finds
    // no further frame is counted as well.
    for (; who->isShowingSkill(); ++shown) who->update();
    EXPECT_EQ(shown, 6);
  }
}

// An order from the server makes the character strike although its own skill is cooling down. The
// message carries 10 damage and 40 hp left, which takes the mob from 50 to 40. Nothing of that
// strike may remain in the way of a later charge.
TEST_F(FightTest, WhoStrikesByOrderWhileHisSkillCoolsDownCanChargeTheNextOne) {
  own.charId = 1;
  skillTemplate.templateId = SkillId::SPHERE;
  skill.cooldown = 60'000;
  skill.lastUseTime = Clock::currentTimeMillis();
  const MobPtr mob = addMob(230);
  own.focus.mob = mob;
  constexpr int strike = 5;
  hear(Packet(COMPANION_MOB, strike).int32(own.charId).byte(13).int32(mob->mobIndex).int32(10).int32(40));
  EXPECT_EQ(mob->hp, 40);
  skill.lastUseTime = 0;
  own.pressChargeSkill();
  EXPECT_EQ(own.charge.kind, Charge::SPHERE);
}

// Both kinds of charge must be given up at the moment of death. The sphere matters most, for it
// has lifted the character off the ground, and the fall has to finish before the state becomes
// Dead.
TEST_F(FightTest, WhoDiesWhileChargingFalls) {
  for (const int templateId : {10, 11}) {
    SCOPED_TRACE(templateId);
    skillTemplate.templateId = templateId;
    skill.lastUseTime = 0;
    own.focus.mob = addMob(300);
    own.pressChargeSkill();
    steps(5);
    own.startDying(240, GROUND);
    EXPECT_EQ(own.hp, 0);
    EXPECT_FALSE(own.charge.kind);
    steps(60);
    EXPECT_EQ(own.state, CharState::Dead);
    own.revive();
  }
}

// An explosion differs from the other charges: dying doesn't stop it, as the explosion is what
// kills its owner. It goes on growing through the death and is cleared by revive, so it can't leak
// into the next life.
TEST_F(FightTest, OnlyANewLifeEndsTheHeatOfAnExplosion) {
  for (const CharPtr& who : {CharPtr(Char::ownCharPtr()), addPlayer(200)}) {
    who->startCharge(Charge::EXPLOSION);
    who->startDying(who->x, GROUND);
    who->update();
    EXPECT_TRUE(who->charge.isGrowing());
    who->revive();
    EXPECT_FALSE(who->charge.kind);
  }
}

// The heat can run out by the client's own timing before the release message is there. The pose
// must then be seen once in total, and not a second time when the message arrives, even though the
// player dies right after it.
TEST_F(FightTest, TheExplosionOfAnotherIsSeenOnceThoughItKillsHim) {
  const CharPtr other = addPlayer(200);
  const auto phase = [&](int phase) {
    return Packet(SPECIAL_SKILL, phase).int32(other->charId).int16(skill.id);
  };
  constexpr int heat = 2000;
  for (const int late : {0, 1500}) {  // on a slow line
    SCOPED_TRACE(late);
    int shown = 0;
    const auto play = [&] {
      // The pose is looked at before each update, so shown counts the ticks on which it was
      // visible. It adds up over both calls of play, which is how a repetition would be noticed:
      // two showings would give about 10 instead of 5.
      for (int i = 0; i < 60; ++i, other->update()) shown += other->isShowingSkill();
    };
    hear(phase(SkillPhase::HEAT).int16(heat));
    // Moves the start back by the whole heat, 2000 ms, and in the second round by 1500 more, so
    // the charge is already over when the first update looks at it.
    other->charge.startedAt -= heat + late;
    play();
    hear(phase(SkillPhase::RELEASE));
    other->die(other->x, GROUND);
    EXPECT_TRUE(ScreenEffects::instance().wave.isOn());
    play();
    EXPECT_NEAR(shown, 5, 1);
    EXPECT_EQ(other->state, CharState::Dead);
    other->revive();
    ScreenEffects::instance().wave = {};
  }
}

// The news of a death may arrive before the blow that causes it is seen. Until then the character
// is doomed but on its feet; when it falls, the duel, the fight mode and the transformation end,
// and revive fills hp and mp again.
TEST_F(FightTest, DeathEndsAFightAndALifeBeginsWhole) {
  const CharPtr enemy = addPlayer(300);
  enemy->enemyId = own.charId;
  own.enemyId = enemy->charId;
  own.fightMode = FightMode::DUEL;
  own.transformKind = 1;
  // Holding this pointer keeps the hit in flight. It is moved into PendingHit::land below, and
  // after that the fall may begin.
  PendingHitPtr shot = own.takeHit(10);
  own.die(240, GROUND);
  steps(1);
  EXPECT_FALSE(own.isDown()) << "the shot is still on its way";
  EXPECT_TRUE(own.isDoomed());
  PendingHit::land(std::move(shot));
  steps(1);
  EXPECT_TRUE(own.hasFallen);
  EXPECT_FALSE(own.mayFight(*enemy));
  EXPECT_EQ(own.fightMode, FightMode::PEACE);
  EXPECT_EQ(own.transformKind, 0);
  own.mp = 5;
  own.revive();
  EXPECT_EQ(std::pair(own.hp, own.mp), std::pair(own.maxHp, own.maxMp));
}

// The message names the tied one first and the holder second. The holder at 300 turns left toward
// 200 and gets a rope, which goes at its next update once the tied one is dying.
TEST_F(FightTest, WhoTiesSomebodyTurnsToHim) {
  own.charId = 1;
  const CharPtr holder = addPlayer(300);
  hear(Packet(SKILL_HOLD, HoldOrder::START)
           .byte(HoldOrder::ON_CHARACTER)
           .byte(HoldOrder::TIED)
           .int32(1)
           .int32(holder->charId));
  EXPECT_TRUE(own.isTied && holder->rope);
  EXPECT_EQ(holder->direction, -1);
  own.startDying(240, GROUND);
  holder->update();
  EXPECT_FALSE(holder->rope) << "the dead need no rope";
}

// Two players hold each other, so each is both tied and holding a rope. The message frees player 1
// of both roles, but the other's tie is left alone until it gets a message of its own.
TEST_F(FightTest, WhoHoldsARopeAndIsTiedIsFreedOfBoth) {
  own.charId = 1;
  const CharPtr other = addPlayer(300);
  own.tieUp(other);
  other->tieUp(own.self());
  hear(Packet(SKILL_HOLD, HoldOrder::END).byte(HoldOrder::ON_CHARACTER).byte(HoldOrder::TIED).int32(1));
  EXPECT_FALSE(own.isTied || own.rope);
  EXPECT_TRUE(other->isTied) << "until the server says so";
}

// Shows how a hit works in two parts. takeHit lowers hp at once, 1000 to 990, while seenHp and the
// pain wait for the shot to land. Letting go of the pointer counts as landing too, so damage isn't
// lost when the shooter disappears.
TEST_F(FightTest, AShotHitsOnceAndTheBodyRecovers) {
  PendingHitPtr shot = own.takeHit(10);
  steps(2);
  EXPECT_EQ(std::tuple(own.hp, own.seenHp(), own.hurtTicks), std::tuple(990, 1000, 0));
  shot.reset();  // whoever shot it has gone
  steps(2);
  EXPECT_EQ(own.seenHp(), 990);
  EXPECT_GT(own.hurtTicks, 0);
  steps(10);
  EXPECT_EQ(own.hp, 990);
  EXPECT_EQ(own.hurtTicks, 0);
}

// The jump ends 90 above the ground, with nothing to stand on. The character must reach that place
// first and then fall back to the ground, not hang there.
TEST_F(FightTest, WhoFlashesIntoTheAirFalls) {
  constexpr int x = 300, high = GROUND - 90;
  own.charId = 1;
  hear(Packet(MOVE_FAST).int32(1).int16(x).int16(high));
  // Stops as soon as the place is reached, so the height is checked before the fall has gone far.
  // The bound of 30 keeps a move that doesn't arrive from looping forever.
  for (int i = 0; i < 30 && own.x != x; ++i) steps(1);
  EXPECT_EQ(own.x, x);
  EXPECT_NEAR(own.y, high, 10);
  steps(60);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.y, GROUND);
}

// Goes through five messages that set another player down somewhere else while older moves are
// still waiting in its queue. Those moves must be dropped, or the player would walk back from 600
// to 280.
TEST_F(FightTest, OthersWhoAreSetDownForgetTheirOldWay) {
  own.charId = 1;
  own.x = 40;
  constexpr int there = 600;
  const struct {
    const char* what;
    Packet message;
  } cases[]{{"flashes", Packet(MOVE_FAST).int32(9).int16(there).int16(GROUND)},
            {"is taken along", Packet(MOVE_FAST).int32(1).int16(there).int16(GROUND).int32(9)},
            {"is pulled", Packet(CHAR_JUMP_TO).int32(9).int16(there).int16(GROUND).byte(0)},
            {"is revived", Packet(CHAR_REVIVE_AT).int32(9).int16(there).int16(GROUND)},
            {"is met", Packet(GOTO_PLAYER, 1).int32(9).int16(there).int16(GROUND).int32(100)}};
  const CharPtr other = addPlayer(200);
  const auto settle = [&] {
    for (int i = 0; i < 60; ++i) other->update();
    return other->x;
  };
  for (const auto& [what, message] : cases) {
    SCOPED_TRACE(what);
    // With 0 no further move is sent and the player has to stay at 600. With 50 a move arrives
    // right after the jump and must be kept, ending at 650: just what was queued before the jump
    // is to be forgotten.
    for (const int next : {0, 50}) {
      other->placeAt(200, GROUND);
      // Three goals back and forth and merely five updates leave the player in the middle of its
      // way, with moves still queued when the message comes.
      for (const int goal : {280, 200, 280}) other->queueServerMove(goal, GROUND, false);
      for (int i = 0; i < 5; ++i) other->update();
      hear(message);
      if (next != 0) hear(Packet(CHAR_MOVE).int32(9).int16(there + next).int16(GROUND));
      EXPECT_EQ(settle(), there + next) << "what is told meanwhile counts";
    }
  }
  // A running state with speed but no goal. After the last round the player is at 650 and must
  // come to rest within 10 of it.
  other->state = CharState::Run;
  other->vx = 4;
  EXPECT_NEAR(settle(), there + 50, 10) << "nobody runs on without a goal";
}

// Player 8, who uses the skill, isn't on the map, and the message must work all the same. It
// strikes two players: the one beside is stunned, and for the own character the screen goes blind
// as well.
TEST_F(FightTest, TheBlindSeeAgain) {
  constexpr int stunningSkill = 42, somebodyElse = 8;
  own.charId = 1;
  const CharPtr beside = addPlayer(230);
  hear(Packet(SPECIAL_SKILL, SkillPhase::FLASH)
           .int32(somebodyElse)
           .int16(stunningSkill)
           .byte(0)
           .byte(2)
           .int32(beside->charId)
           .byte(0)
           .int32(1)
           .byte(0));
  EXPECT_TRUE(beside->stun.isOn);
  EXPECT_TRUE(ScreenEffects::instance().isBlind());
  // Moves the start of the running second back by 1000 ms, so the next step finds that a whole
  // second has gone by and ends the stun, and the blindness with it.
  own.stun.second.since -= 1000;
  steps(1);
  EXPECT_FALSE(ScreenEffects::instance().isBlind());
}

// Takes three special skills through charging, flight and landing, comparing the pose numbers and
// the effects on the way. At the end a charge is left without its second message.
TEST_F(FightTest, ASpecialSkillIsChargedReleasedAndOver) {
  constexpr int aim = 400, lasts = 2000;
  own.charId = 1;
  skill.manaCost = 100;
  const EffectLayers& effects = EffectLayers::instance();
  const struct {
    int skill;
    bool inAir;
    int charges, releases;  // poses
  } cases[]{
      {SkillId::DAWN, false, 20, 20}, {SkillId::SEEDS, true, 31, 27}, {SkillId::STEAM_BALL, false, 24, 20}};
  // The clock is set far above zero, so that a loopEndsAt of 0 further down lies in the past.
  canvas.timeNow = 100'000;
  for (const auto& [id, inAir, charges, releases] : cases) {
    SCOPED_TRACE(id);
    own.direction = 1;
    own.mp = own.maxMp;
    // The own character looks right before this and the message's -1 turns it left. The mp are
    // taken at this point too, 1234 - 100, although no skill was pressed here.
    const Packet charge =
        Packet(SPECIAL_SKILL, SkillPhase::AIM).int32(1).int16(id).byte(id - 23).byte(-1).int16(1500);
    hear(Packet(charge).flag(inAir).byte(0).byte(0).byte(0));
    EXPECT_EQ(own.direction, -1);
    EXPECT_EQ(own.mp, own.maxMp - 100);
    // The effects may be in front or behind, so the two layers are counted together. They must
    // carry the place and the direction of their owner.
    ASSERT_EQ(effects.front.size() + effects.behind.size(), 2u);
    EXPECT_EQ(effects.front[0]->owner->x, own.x);
    EXPECT_EQ(effects.front[0]->owner->y, own.y);
    EXPECT_EQ(effects.front[0]->owner->direction, -1);
    steps(3);
    EXPECT_EQ(own.frame, charges);
    EXPECT_EQ(own.y < GROUND, inAir);
    // Empties the layers, so that the count after the flight message is of effects which that
    // message has brought.
    EffectLayers::clearAll();
    // clang-format off
    hear(Packet(SPECIAL_SKILL, SkillPhase::FLY).int32(1).int16(id).int16(aim).int16(GROUND).int16(lasts).int16(10).byte(0)
             .byte(0).byte(0).byte(0));
    // clang-format on
    EXPECT_GE(effects.front.size() + effects.behind.size(), 2u);
    steps(4);
    EXPECT_EQ(own.frame, releases);
    // Ends the looping pose right away instead of waiting for the 2000 ms of the message.
    // Afterwards the seed skill still has to come down from the air, which the 60 steps allow for.
    own.script.loopEndsAt = 0;
    steps(2);
    EXPECT_FALSE(own.script.isPlaying);
    steps(60);
    EXPECT_EQ(own.state, CharState::Stand);
    EXPECT_EQ(own.y, GROUND);
    EffectLayers::clearAll();
  }
  own.startSpecialCharge(24, false, 1, 0, 1, 1500, 0);
  steps(2);
  EXPECT_TRUE(own.script.isPlaying);
  // No flight message has come for 20 seconds after a charge of 1500 ms, so the character gives up
  // the pose by itself. Without that it would be stuck for as long as the server stays silent.
  canvas.timeNow += 20'000;
  steps(2);
  EXPECT_FALSE(own.script.isPlaying) << "the server has forgotten it";
}

// A message about somebody else's attack must show its pain on each of the targets, players and
// mobs alike, at the moment of the blow and once.
TEST_F(FightTest, TheBlowOfAnotherIsSeenOnWhomItHits) {
  own.charId = 1;
  const CharPtr attacker = addPlayer(230);
  hear(Packet(PLAYER_ATTACK_PLAYERS).int32(attacker->charId).byte(13).byte(1).int32(1));
  for (int i = 0; i < 30; ++i) attacker->update();
  // Reads the pain and clears it in the same expression, so that the next check can't be satisfied
  // by the first attack.
  EXPECT_GT(std::exchange(own.hurtTicks, 0), 0);

  const MobPtr mobs[]{addMob(260), addMob(280)};
  // Names mobs 0 and 1, which are the two just added, and then player 1. The mobs stand to the
  // attacker's right and the player to the left, and it is the player toward whom the attacker
  // turns.
  hear(Packet(PLAYER_ATTACK_N_P).int32(attacker->charId).byte(13).byte(2).byte(0).byte(1).int32(1));
  EXPECT_EQ(attacker->direction, -1);
  for (int i = 0; i < 10; ++i) attacker->update();
  EXPECT_GT(own.hurtTicks, 0);
  // A bar value 9 above the hp must still be above them after one follow: right after a hit, the
  // lost part stays visible for a while.
  own.shownHp.value = own.hp + 9;
  own.shownHp.follow(own.hp);
  EXPECT_GT(own.shownHp.value, own.hp) << "the bar waits";
  for (const MobPtr& mob : mobs) EXPECT_EQ(mob->state, MobState::Hurt) << mob->x;
  own.hurtTicks = 0;
  for (int i = 0; i < 20; ++i) attacker->update();
  EXPECT_EQ(own.hurtTicks, 0) << "it struck once";
}

// A death ends a striking skill, but a skill of another player on a friend may well be meant for
// the dead. With either state of the patient it must run the full six updates.
TEST_F(FightTest, TheSkillOfAnotherPlaysToItsEndOnTheLivingAndTheDead) {
  const CharPtr healer = addPlayer(200), patient = addPlayer(230);
  for (const int state : {CharState::Stand, CharState::Dead}) {
    patient->state = state;
    healer->focus.character = patient;
    healer->useSkill(GameTables::instance().skillAnimation(13), false);
    int shown = 0;
    for (; healer->isShowingSkill(); ++shown) healer->update();
    EXPECT_EQ(shown, 6) << "state " << state;
  }
}

// A table of who may attack whom. Modes, a personal enemy, the flags and the map each have a say,
// and a row changes as little as possible from the peaceful default of mode 0, no enemy, no flag
// and map 5.
TEST_F(FightTest, WhoMayFightWhom) {
  // An id that no character here has, so rows without a personal enemy can't match the other
  // player's id 9 by chance.
  constexpr int nobody = -9999, otherId = 9;
  const struct {
    const char* why;
    int ownMode, otherMode, enemy, ownFlag, otherFlag, mapId;
    bool mayFight;
  } cases[]{
      {"both in mode 1", 1, 1, nobody, 0, 0, 5, true},
      {"modes 1 and 2", 1, 2, nobody, 0, 0, 5, false},
      {"one fights everybody", 0, 5, nobody, 0, 0, 5, true},
      {"a duel", 3, 3, nobody, 0, 0, 5, true},
      {"striking back", 0, 0, otherId, 0, 0, 5, true},
      {"nobody strikes back on this map", 0, 0, otherId, 0, 0, 10, false},
      {"a flag against none", 0, 0, nobody, 8, 0, 5, false},
      {"the flag against all", 0, 0, nobody, 8, 8, 5, true},
      {"two teams", 0, 0, nobody, 1, 2, 5, true},
      {"one team", 0, 0, nobody, 2, 2, 5, false},
  };
  Char other;
  other.charId = otherId;
  // All the fields that decide are written anew in each round, so no row depends on the one before
  // it.
  for (const auto& now : cases) {
    own.fightMode = now.ownMode;
    other.fightMode = now.otherMode;
    own.enemyId = now.enemy;
    own.teamFlag = now.ownFlag;
    other.teamFlag = now.otherFlag;
    TileMap::instance().mapId = now.mapId;
    EXPECT_EQ(own.mayFight(other), now.mayFight) << now.why;
  }
}

// The long pulse stays on, so each step adds 5 hp. From 900 that makes 905, from 998 it stops at
// the maximum of 1000, and from 0 nothing is added, for the dead don't recover.
TEST_F(FightTest, TheLivingRecoverLittleByLittle) {
  own.hpRegen = 5;
  Char::shared().longPulse.isOn = true;
  for (const auto& [hp, later] : {std::pair{900, 905}, {998, 1000}, {0, 0}}) {
    own.hp = hp;
    steps(1);
    EXPECT_EQ(own.hp, later);
  }
}

// The blow lands on the third step after attackChar and the mob stands again on the fourth. Being
// chosen by the player or hurt in between doesn't cancel it, since the hit has already been taken
// off hp.
TEST_F(FightTest, AMobWindsUpHitsAndStandsAgain) {
  const MobPtr mob = addMob(220);
  for (const int before : {1000, 930}) {
    mob->direction = 1;
    mob->attackChar(own.takeHit(70));
    EXPECT_EQ(mob->direction, -1);
    mob->onChosen();
    mob->startHurt();  // neither keeps it from its blow
    steps(2);
    EXPECT_EQ(own.seenHp(), before);
    steps(1);
    EXPECT_EQ(own.seenHp(), before - 70);
    steps(1);
    EXPECT_EQ(mob->state, MobState::Stand);
  }

  // Two rounds have left 1000 - 140 = 860. The mob dies before its third blow is due, and the 70
  // must be seen all the same: 790.
  mob->attackChar(own.takeHit(70));
  mob->die();
  steps(1);
  EXPECT_EQ(own.seenHp(), 790) << "its last blow lands";
}

// For another player the messages state the hp that are left, 70, 40 and 10, while for the own
// character they state the damage, three times 100 out of 500. Both change hp at once, with seenHp
// following as the blows land.
TEST_F(FightTest, SeveralBlowsAtOnceCountOnceEach) {
  own.charId = 1;
  own.hp = 500;
  const CharPtr other = addPlayer(230);
  for (int i = 0; i < 3; ++i) addMob(250);
  for (int i = 0; i < 3; ++i) {
    hear(Packet(MOB_ATTACK_CHAR, i).int32(other->charId).amount(70 - 30 * i).int32(0));
    hear(Packet(MOB_ATTACK_ME, i).amount(100));
  }
  EXPECT_EQ(std::tuple(other->hp, other->seenHp(), own.hp), std::tuple(10, 100, 200));
  // Sets hp to 600 while the blows are still on their way. When these land, they must not be
  // subtracted again: both values have to end at 600 and not at 300.
  hear(Packet(SUB_COMMAND, CharSub::ME_HP).amount(600));  // a bean
  for (int i = 0; i < 10; ++i) {
    other->update();
    steps(1);
  }
  EXPECT_EQ(std::tuple(other->hp, other->seenHp(), other->isDown()), std::tuple(10, 10, false));
  EXPECT_EQ(std::pair(own.hp, own.seenHp()), std::pair(int64_t{600}, int64_t{600}));
}

// Two shots are in the air when the message of the death arrives. The first to land must hurt
// without felling the character; it goes down with the second.
TEST_F(FightTest, WhoWasKilledFallsWithTheLastOfTheShots) {
  // Twenty frames are far more than the steps taken here, so a shot stays pending until the test
  // ends the pose itself. The shooters merely point at this object, so it has to outlive their
  // poses.
  const SkillAnimation shooting{.frames = std::vector<SkillAnimFrame>(20)};
  own.charId = 1;
  own.hp = 30;
  const CharPtr shooters[]{addPlayer(300), addPlayer(340)};
  // The second shooter needs an id of its own, or both messages would reach the first player with
  // id 9.
  shooters[1]->charId = 10;
  for (const CharPtr& shooter : shooters) {
    hear(Packet(PLAYER_ATTACK_PLAYERS)
             .int32(shooter->charId)
             .byte(0)
             .byte(1)
             .int32(1)
             .byte(1)
             .flag(true)
             .amount(20)
             .flag(false)
             .flag(false));
    shooter->skillPlay = {&shooting};
  }
  hear(Packet(ME_DIE, 0).int16(own.x).int16(own.y).int64(0));
  for (const CharPtr& shooter : shooters) {
    steps(5);
    EXPECT_FALSE(own.isDown());
    shooter->skillPlay.end();
    shooter->update();
    steps(1);
    EXPECT_GT(own.hurtTicks, 0);
    own.hurtTicks = 0;
  }
  EXPECT_TRUE(own.isDown());
}

// Guards the 64-bit way of the damage. Cut to 32 bits, 3,000,000,000 would turn into
// -1,294,967,296, and subtracting that would raise the hp. The mob stands at 400, so the hit needs
// a flight and isn't seen yet after two steps.
TEST_F(FightTest, AFarHitOfThreeBillionTakesHpInsteadOfGivingIt) {
  own.hp = own.maxHp = 4'000'000'000;
  const MobPtr mob = addMob(400);
  mob->attackChar(own.takeHit(3'000'000'000));
  steps(2);
  EXPECT_EQ(own.seenHp(), own.maxHp);
  steps(80);
  EXPECT_EQ(own.seenHp(), 1'000'000'000);
}

// Kills the same mob twice to show that respawn puts everything back. Being frozen must not stop
// it from dying, and the bounce must not change where it comes back.
TEST_F(FightTest, AKilledMobBouncesVanishesAndComesBack) {
  const MobPtr mob = addMob(230);
  for (int time = 0; time < 2; ++time) {
    mob->frozen = true;
    // The first amount is what is left, a tenth of the maximum, so hpPercent becomes 10. In the
    // second life the maximum is 80 and the amount 8, which gives the same share.
    hear(Packet(MOB_HP).byte(0).amount(mob->maxHp / 10).amount(1));
    EXPECT_EQ(mob->hpPercent, 10);
    mob->die();
    EXPECT_FALSE(mob->canBeChosen());
    steps(10);
    EXPECT_EQ(mob->state, MobState::Dying) << "it takes its time";
    steps(50);
    EXPECT_EQ(mob->state, MobState::Gone);
    // These are switched on while the mob is gone. If respawn left one of them, the mob would
    // stand still, and the check that it has left x 230 after ten steps would fail.
    mob->isTied = true;
    mob->isDazed = mob->isAsleep = true;
    mob->stun.start(9);
    mob->respawn(0, 80);
    EXPECT_EQ(mob->hp, 80);
    EXPECT_EQ(mob->hpPercent, 100);
    EXPECT_EQ(std::pair(mob->x, mob->y), std::pair(230, GROUND));
    steps(10);
    EXPECT_TRUE(mob->isAlive());
    EXPECT_NE(mob->x, 230);
  }
}

// Late messages about a dead mob still count for the player, 1000 to 970 to 940, but must not
// bring the mob back. The same holds for an order to attack another mob and for a message giving
// it 30 hp.
TEST_F(FightTest, TheDeadStayDeadWhateverTheyAreTold) {
  const MobPtr mob = addMob(230), other = addMob(300);
  hear(Packet(MOB_DIE).byte(0).amount(50).flag(false).byte(0));
  for (const int left : {970, 940}) {  // while it falls, and once it has gone
    hear(Packet(MOB_ATTACK_ME).byte(0).amount(30));
    EXPECT_EQ(own.seenHp(), left);
    steps(60);
    EXPECT_EQ(mob->state, MobState::Gone);
  }
  mob->attackMob(other);
  hear(Packet(MOB_HP).byte(0).amount(30).amount(5));
  EXPECT_EQ(mob->state, MobState::Gone);
}

// A pet carries its owner's id as its mob number. An ordinary mob may have the same number as a
// player by coincidence, and it must remain a valid target; the link counts when isPet is set.
TEST_F(FightTest, OnlyAPetIsAsSafeAsItsOwner) {
  const MobPtr mob = addMob(230);
  const auto friendly = std::make_shared<Char>();
  // Makes the coincidence: this friendly player's id equals the number of the mob.
  friendly->charId = mob->mobIndex;
  things.chars.push_back(friendly);
  EXPECT_TRUE(own.canAttackMob(mob));
  mob->isPet = true;
  EXPECT_FALSE(own.canAttackMob(mob));
  mob->isPet = false;
  own.fightMode = FightMode::DUEL;
  EXPECT_FALSE(own.canAttackMob(mob)) << "a duel is for two";
  own.pet = mob;
  mob->isPet = true;
  mob->mobIndex = own.charId = 1;
  EXPECT_FALSE(own.canAttackMob(mob)) << "the own one";
}

// The listed templates go through createMapMob, which builds different classes for them. Whatever
// class comes out, the pain has to end within 20 steps.
TEST_F(FightTest, EveryKindOfMobRecoversFromAHit) {
  for (const int templateId : {1, 60, 66, 69, 70, 71, 72, 75, 76}) {
    const MobPtr mob = addMob(230, templateId, &Mob::createMapMob);
    mob->startHurt();
    EXPECT_EQ(mob->state, MobState::Hurt);
    steps(20);
    EXPECT_NE(mob->state, MobState::Hurt) << templateId;
  }
}

// Checks the stars, the standing still and the end of a stun of 2. The stun is still on at the
// start of each of three rounds and over after the third, so it lasts until the count has gone
// below zero.
TEST_F(FightTest, AStunnedMobWakes) {
  const MobPtr mob = addMob(230);
  mob->stun.start(2);
  const int x = mob->x;
  bool hasStars = false;
  for (int i = 0; i < 5; ++i) {
    steps(1);
    // The stars need not be there on each tick, so it is enough that one of the five steps shows
    // some.
    hasStars |= !OverlayObject::shared().worldObjects.empty();
  }
  EXPECT_TRUE(hasStars);
  for (int second = 0; second < 3; ++second) {
    EXPECT_TRUE(mob->stun.isOn) << second;
    EXPECT_EQ(mob->x, x);
    // Lets one second of the stun pass without waiting, by moving the start of the current second
    // back.
    mob->stun.second.since -= 1000;
    steps(2);
  }
  EXPECT_FALSE(mob->stun.isOn);
  steps(20);
  EXPECT_NE(mob->x, x);
}

// Mobs can be on the map before their pictures have arrived, and their bodies have no width until
// then. When the message comes, those already standing there must take on the 40 by 50, the big
// one included.
TEST_F(FightTest, AMobGetsItsSizeWithItsPictures) {
  constexpr int kind = 1;
  Mob::findTemplate(kind)->spriteData = std::make_shared<EffectData>();  // asked for
  Mob::shared().frameTables[kind] = {{0}};
  const MobPtr mobs[]{addMob(230, kind), addMob(260, kind), addBoss(BIG)};
  EXPECT_EQ(mobs[0]->bodyWidth, 0);
  const Bytes part{1, 0, 0, 0, 40, 50}, frameWithIt{0, 1, 1, 0, 0, 0, 0, 0};
  ByteWriter out;
  for (const int value : {kind, 0}) out.writeByte(value);
  // The length covers both blocks together, 6 + 8 = 14 bytes, so it has to be written after they
  // are put together and before either of them goes out.
  out.writeInt(static_cast<int>(part.size() + frameWithIt.size()));
  out.write(part);
  out.write(frameWithIt);
  out.writeInt(2);
  out.write(Bytes{0, 0});  // no picture
  out.writeByte(0);
  hear(ServerCommand::MOB_TEMPLATE_SPRITE, out.bytes());
  steps(1);
  for (const MobPtr& mob : mobs) {
    EXPECT_EQ(mob->bodyWidth, 40);
    EXPECT_EQ(mob->bodyHeight, 50);
  }
}

// Owner 3 has a pet, and a pet's number is its owner's id, so mob 3 and the pet share a number.
// findMob must return the ordinary mob at 300 + 20 * 3 = 360, findPet the pet, and removing the
// pet must leave the five mobs.
TEST_F(FightTest, APetLeavesWithoutTheMobWhosePlaceIsItsOwnersId) {
  for (int i = 0; i < 5; ++i) addMob(300 + 20 * i);
  own.charId = 3;
  things.mobs.push_back(Mob::createPet(own.self(), 1, 100));
  EXPECT_EQ(things.findMob(3)->x, 360);
  EXPECT_TRUE(things.findPet(3)->isPet);
  Mob::removePetsOf(3);
  EXPECT_EQ(things.mobs.size(), 5u);
}

// Loads pictures for 21 further kinds after 20 kinds have been put on the map. Making room may
// cost the oldest of the unneeded ones, number 30, but none of those that a mob on the map is
// using.
TEST_F(FightTest, PicturesOfMobsOnTheMapStay) {
  for (int id = 1; id <= 20; ++id) {
    // Dropped first, so that the pictures found at the end must have been loaded for the mob and
    // aren't the fixture's.
    Mob::findTemplate(id)->spriteData.reset();
    addMob(100 + 20 * id, id);
  }
  for (int id = 30; id <= 50; ++id) {
    Mob::findTemplate(id)->spriteData.reset();
    Mob::loadSprites(id);
  }
  for (int id = 1; id <= 20; ++id) EXPECT_TRUE(Mob::findTemplate(id)->spriteData) << id;
  EXPECT_FALSE(Mob::findTemplate(30)->spriteData) << "the oldest that nobody needs";
}

// The goal lies 5 short of the blocking tile, closer than the body can get. The mob must stop at
// 33 short of it and go over to standing, instead of pushing on toward a place it can't reach.
TEST_F(FightTest, ABigMobStaysBesideTheWallThatItIsSentTo) {
  Mob::shared().frameTables[1] = {{0}, {0}};
  const MobPtr mob = addMob(200, 1, [](const Mob::Record& record) {
    Mob::Record big = record;
    big.isBig = true;
    return Mob::createMapMob(big);
  });
  constexpr int wall = 13;
  TileMap& map = TileMap::instance();
  // The goal is 10 below the top of the ground, so the tile that blocks has to be in row 9 and not
  // in the air above it.
  map.cells[9 * map.width + wall].flags |= BlockRight;
  std::dynamic_pointer_cast<BigMob>(mob)->moveTo(wall * TILE - 5, GROUND + 10);
  steps(100);
  EXPECT_EQ(std::pair(mob->x, mob->y), std::pair(wall * TILE - 33, GROUND + 10));
  EXPECT_EQ(mob->state, MobState::Stand);
}

// A strike may list hits whose target has gone, here a PendingHit made without one. It must be
// passed over while the own character still gets its 40, and a strike with nobody left must end in
// standing as well.
TEST_F(FightTest, ABossStrikesThoseWhoAreStillThere) {
  const auto boss = std::dynamic_pointer_cast<WalkingBoss>(addMob(300, 71, &Mob::createMapMob));
  ASSERT_TRUE(boss);
  // The boss starts at 300 and has to dash up to the player first, so after two steps the hit
  // hasn't been seen yet.
  boss->startStrike({std::make_shared<PendingHit>(), own.takeHit(40)}, WalkingBoss::Dash);
  steps(2);
  EXPECT_EQ(own.seenHp(), 1000);
  steps(10);
  EXPECT_EQ(own.seenHp(), 960);
  EXPECT_EQ(boss->state, MobState::Stand);
  boss->startStrike({std::make_shared<PendingHit>()}, WalkingBoss::InPlace);
  steps(20);
  EXPECT_EQ(boss->state, MobState::Stand);
}

// One order names two players, and each gets a shot of its own. The shot at the nearer one, at
// 200, lands while the one at x 20 is still flying, and the far player's seenHp changes with that
// second landing.
TEST_F(FightTest, ABossThrowsAtEachOfItsTargets) {
  own.charId = 1;
  const CharPtr farAway = addPlayer(20);
  addBoss(Mob::EFFECT_BOSS);
  hear(Packet(BOSS_A_ACTION, EffectBoss::Ranged).byte(2).int32(1).int32(40).int32(9).int32(40));
  const auto shots = [] { return std::ranges::count_if(OverlayObject::shared().worldObjects, isShot); };
  for (int i = 0; i < 20 && shots() == 0; ++i) steps(1);
  EXPECT_EQ(shots(), 2);
  // The message has already lowered hp, so seenHp being higher means that the shot is still under
  // way. The loop stops on the step where the two meet.
  for (int i = 0; i < 60 && own.seenHp() > own.hp; ++i) steps(1);
  EXPECT_EQ(shots(), 1) << "at who is farther away";
  EXPECT_EQ(farAway->seenHp(), 100);
  steps(60);
  EXPECT_EQ(farAway->seenHp(), 60);
}

// Runs each kind of strike twice with a death and a return in between. A strike state that
// survives the death would show in the second round as a missing hit or a boss that doesn't stand.
TEST_F(FightTest, EveryBossStrikesDiesAndComesBackToStrike) {
  std::vector<Mob::Frames>& rows = Mob::shared().frameTables[BIG];
  // The table gets 17 rows so that the rows used here exist. Row 2 holds the pictures of the first
  // strike and row 15 the step of it at which the hit falls.
  rows.resize(17, {0, 0});
  rows[2] = {0, 1, 2, 3};  // its first strike,
  rows[15] = {2};          // which hits at this step
  own.charId = 1;
  const auto strike = [](ServerCommand command, int kind) {
    return Packet(command, kind).byte(1).int32(1).int32(40);
  };
  const struct {
    const char* what;
    int templateId;
    Packet order;
    bool comesNear = false, turns = true;
  } cases[]{{"throws", 70, strike(BOSS_A_ACTION, 0)},
            {"dashes", 70, strike(BOSS_A_ACTION, 1), true},
            {"slams", 70, strike(BOSS_A_ACTION, 2)},
            {"hits at once", 70, strike(BOSS_A_ACTION, 4), false, false},
            {"walks and dashes", 71, strike(BOSS_BC_ACTION, 3), true},
            {"walks and strikes", 71, strike(BOSS_BC_ACTION, 4)},
            {"shoots and dashes", 72, strike(BOSS_BC_ACTION, 0), true},
            {"shoots", 72, strike(BOSS_BC_ACTION, 1)},
            {"rolls", 72, strike(BOSS_BC_ACTION, 2), true},
            {"is big", BIG, Packet(BOSS_BC_ACTION, 11).byte(0).byte(1).int32(1).int32(40).byte(-1)}};
  for (const auto& [what, templateId, order, comesNear, turns] : cases) {
    SCOPED_TRACE(what);
    // With the list empty the new boss gets number 0, the one that the messages for dying and
    // living use.
    things.mobs.clear();
    const MobPtr boss = addBoss(templateId);
    for (const int left : {960, 920}) {
      // Both rounds begin from the same place and look to the right, so that coming near and
      // turning are measured afresh.
      boss->x = 300;
      boss->direction = 1;
      hear(order);
      int nearest = boss->x;
      bool trembles = false;  // the ground
      for (int i = 0; i < 100; ++i) {
        steps(1);
        nearest = std::min(nearest, boss->x);
        trembles |= !EffectList::instance().effects.empty();
      }
      // The boss starts at 300 and the player is at 200, so a nearest x below 250 means that it
      // has come close, as a dash does and a throw doesn't.
      EXPECT_EQ(nearest < own.x + 50, comesNear) << nearest;
      EXPECT_EQ(trembles, std::string_view(what) == "slams");
      // Removes what the strike has left, so the check after the death finds just effects made
      // later.
      EffectList::instance().clear();
      EXPECT_EQ(boss->direction, turns ? -1 : 1);
      EXPECT_EQ(own.hp, left);
      EXPECT_NE(boss->state, MobState::Attack);
      hear(Packet(MOB_DIE).byte(0).amount(50).flag(false).byte(0));
      steps(60);
      EXPECT_FALSE(boss->isAlive());
      EXPECT_TRUE(EffectList::instance().effects.empty()) << "it trembles no longer";
      hear(Packet(MOB_LIVE).byte(0).byte(0).byte(0).amount(50));
      EXPECT_TRUE(boss->isAlive());
    }
    own.hp = own.maxHp;
  }
}

// Sends bosses to a place or away and follows them for 200 steps. Leaving means ending up at -1000
// in both directions, far outside the map.
TEST_F(FightTest, ABossGoesWhereItIsSent) {
  constexpr int away = -1000, x = 200, y = GROUND - 10, overTheMap = -400;
  Mob::shared().frameTables[BIG] = {{0}, {0}};
  const struct {
    const char* what;
    int templateId;
    Packet order;
    int x, y;
  } cases[]{{"falls from the sky", 70, Packet(BOSS_A_ACTION, 3).int16(x).int16(y), x, y},
            {"glides", 70, Packet(BOSS_A_ACTION, 8).int16(x).int16(y), x, y},
            {"leaves", 70, Packet(BOSS_A_ACTION, 9), away, away},
            {"walks", 71, Packet(BOSS_BC_ACTION, 5).int16(x), x, GROUND},
            {"leaves", 71, Packet(BOSS_BC_ACTION, 7), away, away},
            {"leaves", 72, Packet(BOSS_BC_ACTION, 6), away, away},
            {"is big and walks", BIG, Packet(BOSS_BC_ACTION, 10).byte(0).int16(x).int16(y), x, y}};
  for (const auto& [what, templateId, order, goalX, goalY] : cases) {
    SCOPED_TRACE(testing::Message() << templateId << " " << what);
    things.mobs.clear();
    const MobPtr boss = addBoss(templateId);
    hear(order);
    int highest = GROUND;
    bool trembles = false;
    for (int i = 0; i < 200; ++i) {
      steps(1);
      // y grows downward, so the highest point is the smallest y. Going above -400 is expected of
      // those that leave and of the one that falls from the sky.
      highest = std::min(highest, boss->y);
      trembles |= !EffectList::instance().effects.empty();
    }
    const bool falls = std::string_view(what) == "falls from the sky";
    EXPECT_EQ(highest < overTheMap, goalX == away || falls);
    EXPECT_EQ(trembles, falls);
    EffectList::instance().clear();
    // The goal at 200 is to the left of 300. A boss that walks there must turn, while one that
    // falls, glides or leaves goes on looking to the right.
    EXPECT_EQ(boss->direction, std::string_view(what).ends_with("walks") ? -1 : 1);
    EXPECT_NEAR(boss->x, goalX, 3);
    EXPECT_NEAR(boss->y, goalY, 3);
    EXPECT_EQ(boss->state, MobState::Stand);
  }
  hear(Packet(BOSS_BC_ACTION, 23).byte(0));
  EXPECT_FALSE(things.mobs[0]->isAlive());
}

// The second order comes three steps into the slam. Both hits are off the hp, 1000 - 80 = 920, but
// one has been seen, so seenHp is 960. The interrupted slam must still deliver its own 40 later.
TEST_F(FightTest, ABossThatHitsAtOnceFinishesItsOtherStrike) {
  own.charId = 1;
  const MobPtr boss = addBoss(Mob::EFFECT_BOSS);
  for (const int kind : {EffectBoss::Slam, EffectBoss::AtOnce}) {
    hear(Packet(BOSS_A_ACTION, kind).byte(1).int32(1).int32(40));
    steps(3);
  }
  EXPECT_EQ(std::pair(own.hp, own.seenHp()), std::pair(int64_t{920}, int64_t{960}));
  steps(60);
  EXPECT_EQ(own.seenHp(), 920);
  EXPECT_EQ(boss->state, MobState::Stand);
}

// With an arrow the attack is sent when the arrow arrives and not with the pose. At 500 the enemy
// is 300 away, so the five frames are over while the arrow is still flying.
TEST_F(FightTest, AnArrowBringsTheBlow) {
  GameTables::instance().arrows.resize(1);
  for (SkillAnimation& anim : GameTables::instance().skillAnimations)
    anim.frames[0].throwId = anim.altFrames[0].throwId = 1;
  const CharPtr enemy = addPlayer(500);  // it flies longer than the pose lasts
  own.fightMode = FightMode::EVERYBODY;
  own.focus.character = enemy;
  own.useSkill(GameTables::instance().skillAnimation(skill.id), false);
  steps(7);
  EXPECT_TRUE(own.arrow);
  EXPECT_FALSE(own.attackSent);
  EXPECT_GT(own.arrow->ax, own.x + 50) << "it flies";
  // Stops at the first sign of pain, so that the checks after it see the very step on which the
  // arrow landed.
  for (int i = 0; i < 10 && enemy->hurtTicks == 0; ++i) steps(1);
  EXPECT_TRUE(own.attackSent);
  EXPECT_GT(enemy->hurtTicks, 0);
  EXPECT_FALSE(own.arrow || own.isShowingSkill());
}

// Six ways to hold a mob, each begun and ended by a message. In between the mob must not move for
// 20 steps, and once released it must walk again. The first part does the same for a mob that was
// already held when the player arrived.
TEST_F(FightTest, AMobThatIsHeldStaysUntilItIsLetGo) {
  const CharPtr holder = addPlayer(700);
  const auto state = [&](int order, int which) {
    return Packet(SKILL_HOLD, order).byte(HoldOrder::ON_MOB).byte(which).byte(0).int32(holder->charId);
  };
  const auto flag = [](ServerCommand command, bool isOn) { return Packet(command).byte(0).flag(isOn); };
  const struct {
    const char* what;
    Packet begins, ends;
    bool isMarked = false;
  } cases[]{
      {"tied", state(HoldOrder::START, HoldOrder::TIED), state(HoldOrder::END, HoldOrder::TIED), true},
      {"dazed", state(HoldOrder::START, HoldOrder::DAZED), state(HoldOrder::END, HoldOrder::DAZED), true},
      {"asleep", state(HoldOrder::START, HoldOrder::ASLEEP), state(HoldOrder::END, HoldOrder::ASLEEP), true},
      {"rooted", flag(MOB_HOLD, true), flag(MOB_HOLD, false)},
      {"rooted by another skill", flag(MOB_HOLD_2, true), flag(MOB_HOLD_2, false)},
      {"frozen", flag(MOB_FREEZE, true), flag(MOB_FREEZE, false)}};
  const MobPtr mob = addMob(400);
  // Pointers to members let one loop set each of the three flags of the record in turn. These mobs
  // aren't put on the map; the test updates them itself.
  for (bool Mob::Record::*const flag : {&Mob::Record::rooted, &Mob::Record::rootedB, &Mob::Record::frozen}) {
    Mob::Record record;
    record.templateId = 1;
    record.x = 600;
    record.y = GROUND;
    record.state = MobState::Move;
    record.*flag = true;
    const MobPtr held = Mob::createMob(record);
    for (int i = 0; i < 20; ++i) held->update();
    EXPECT_EQ(held->x, 600) << "since before the player came";
  }
  for (const auto& [what, begins, ends, isMarked] : cases) {
    SCOPED_TRACE(what);
    hear(begins);
    const int x = mob->x;
    // Cleared after the order, so that the mark must be kept up during the 20 steps and not just
    // shown once at the beginning.
    OverlayObject::shared().worldObjects.clear();
    EffectList::instance().clear();
    steps(20);
    holder->update();
    EXPECT_EQ(mob->x, x);
    EXPECT_TRUE(holder->rope || what != std::string("tied")) << "as long as the mob lives";
    EXPECT_EQ(holder->direction, -1) << "toward it";
    const bool showsNothing =
        OverlayObject::shared().worldObjects.empty() && EffectList::instance().effects.empty();
    EXPECT_EQ(showsNothing, !isMarked);
    hear(ends);
    steps(20);
    EXPECT_NE(mob->x, x);
  }
}

// Takes a pet through its orders: arriving, appearing, striking a player, jumping at a mob,
// following its owner, shooting at something far away and leaving.
TEST_F(FightTest, APetStrikesForItsOwnerAndLeavesWhenItDies) {
  own.charId = 1;
  const MobPtr mob = addMob(285);
  hear(Packet(COMPANION_MOB, 0).int32(1).int16(2).amount(100));
  ASSERT_TRUE(own.pet);
  EXPECT_EQ(own.pet->templateId, 2);
  EffectList::instance().clear();
  hear(Packet(COMPANION_MOB, 4).int32(1));
  EXPECT_EQ(EffectList::instance().effects.at(0)->x, own.pet->x) << "it appears there";
  steps(1);
  const CharPtr enemy = addPlayer(250);
  hear(Packet(COMPANION_MOB, 2).int32(1).int32(enemy->charId).amount(30));
  steps(5);
  EXPECT_EQ(enemy->hp, 70);
  // The target of the order before was the player. The new strike is for mob 0 alone, so the
  // player's hp must stay at 70.
  hear(Packet(COMPANION_MOB, 1).int32(1).byte(0));
  steps(5);
  EXPECT_EQ(mob->state, MobState::Hurt);
  EXPECT_GT(own.pet->x, 245) << "it jumps there";
  EXPECT_EQ(enemy->hp, 70) << "only the mob is struck now";
  // The owner is now at 400. The pet has to follow to within 40 and float above, which is a
  // smaller y.
  own.x += 200;
  steps(100);
  EXPECT_NEAR(own.pet->x, own.x, 40) << "it comes back";
  EXPECT_LT(own.pet->y, own.y);
  // The pet takes a place in the mob list too, after mob 0, so this mob gets number 2, the one
  // that the order below names.
  addMob(490);
  keepPicture(SHOT, 10);
  GameTables::instance().darts[0].headImages = {std::vector<int16_t>(20, SHOT)};
  hear(Packet(COMPANION_MOB, 1).int32(1).byte(2));
  steps(5);
  const auto& objects = OverlayObject::shared().worldObjects;
  const auto found = std::ranges::find_if(objects, isShot);
  ASSERT_NE(found, objects.end()) << "at one that is far away";
  // A copy of the shared pointer, so the shot can still be painted after the list of overlay
  // objects has let it go.
  const auto shot = *found;
  const auto seen = [&] { return paintedBox([&](Canvas& g) { shot->paint(g); }); };
  // The flight is measured by what is painted and not by fields of the shot: ten steps later the
  // picture must be more than 20 further right, and lower.
  const PaintedBox from = seen();
  steps(10);
  EXPECT_GT(seen().middleX(), from.middleX() + 20);
  EXPECT_GT(seen().middleY(), from.middleY());
  hear(Packet(COMPANION_MOB, 6).int32(1));
  steps(60);
  EXPECT_FALSE(things.findPet(1));
}

// Watches mobs for 1010 steps and compares how far they get from 400 on each side, how high, and
// whether they settle. The player waits at 40, since a mob stops for somebody who comes near.
TEST_F(FightTest, MobsRoamBesideTheirPlaceInTheirOwnWay) {
  constexpr int place = 400, reach = 60;
  own.x = 40;
  const struct {
    const char* what;
    int moveKind, speed;
    int way;  // in the first 10 steps
    bool flies, settles;
  } cases[]{{"slow", 1, 1, 5, false, false},
            {"usual", 1, 2, 15, false, false},
            {"quick", 1, 4, 40, false, false},
            {"flying", MobMove::FLIES, 2, 20, true, false},
            {"flying and settling", MobMove::FLIES_AND_SETTLES, 2, 20, true, true},
            {"standing", MobMove::STANDS, 2, 0, false, false}};
  for (const auto& [what, moveKind, speed, way, flies, settles] : cases) {
    SCOPED_TRACE(what);
    MobTemplate& kind = *Mob::findTemplate(1);
    kind.moveKind = moveKind;
    kind.moveSpeed = speed;
    kind.roamRange = reach;
    things.mobs.clear();
    // The tick starts from zero for each kind, because the exact distance after ten steps, for
    // instance 15 for the usual mob, depends on which ticks those are.
    canvas.gameTick = 0;
    const MobPtr mob = addMob(place);
    steps(10);
    EXPECT_EQ(mob->x, place + way);
    int left = place, right = place, highest = GROUND, lowest = GROUND;
    bool hasSettled = false;
    for (int i = 0; i < 1000; ++i) {
      steps(1);
      left = std::min(left, mob->x);
      right = std::max(right, mob->x);
      highest = std::min(highest, mob->y);
      lowest = std::max(lowest, mob->y);
      hasSettled |= mob->state == MobState::Settle;
    }
    // A kind that doesn't move in its first ten steps is one that stands, so its limits are its
    // own place. The others reach 60 to either side, give or take 5.
    EXPECT_NEAR(left, way > 0 ? place - reach : place, 5);
    EXPECT_NEAR(right, way > 0 ? place + reach : place, 5);
    EXPECT_NEAR(highest, flies ? GROUND - 25 : GROUND, 10);
    EXPECT_NEAR(lowest, flies && !settles ? GROUND + TILE : GROUND, 10);
    EXPECT_EQ(hasSettled, settles);
  }
}

// A mob may be in the middle of something when the player enters the map. From each of these
// states it must get into motion within 60 steps; the dropping one starts 50 up and must land
// first.
TEST_F(FightTest, AMobGoesOnWhateverItWasDoingWhenThePlayerCame) {
  own.x = 40;
  for (const int state : {MobState::Stand, MobState::Settle, MobState::Move, MobState::Drop}) {
    const MobPtr mob = addMob(400);
    mob->state = state;
    if (state == MobState::Drop) mob->y -= 50;
    steps(60);
    EXPECT_NE(mob->x, 400) << "state " << state;
    EXPECT_EQ(mob->y, state == MobState::Settle ? GROUND - 2 : GROUND);
  }
}

// The news that no hp are left comes while the mob is still hurt. It has to die once the pain
// allows it. The attacker stands to its left, so the last blow throws it up and to the right.
TEST_F(FightTest, AMobThatLosesItsLastHpInPainDies) {
  const MobPtr mob = addMob(230);
  mob->lastAttacker = own.self();
  hear(Packet(MOB_HP).byte(0).amount(5).amount(45).flag(false).byte(-1));
  EXPECT_EQ(mob->state, MobState::Hurt);
  hear(Packet(MOB_HP).byte(0).amount(0).amount(1));
  // Waits for the death however long the pain lasts, with a bound of 100 so that a mob that
  // doesn't die fails the later check instead of hanging the test.
  for (int i = 0; i < 100 && mob->isAlive(); i++) steps(1);
  const int x = mob->x;
  steps(3);
  EXPECT_LT(mob->y, GROUND) << "the last blow throws it up";
  EXPECT_GT(mob->x, x) << "and away";
  steps(60);
  EXPECT_EQ(mob->state, MobState::Gone);
}

// Checks mobs by the pixels they leave: place, bar, disguise, being carried and being hidden, for
// a big mob, an ordinary one and three bosses.
TEST_F(FightTest, MobsAreSeenWhereTheyStandAndWhereTheyAreHeld) {
  constexpr int disguise = 7, size = 30, disguiseSize = 100;
  const ImagePtr picture =
      Image::createRGBImage(std::vector<int>(4 * size * size, 0xFFFFFF), 2 * size, 2 * size);
  for (MobTemplate& kind : Mob::shared().mobTemplates) {
    kind.spriteData->image = picture;
    kind.spriteData->parts = {{0, 0, 0, size, size}};
    // Puts the picture half its width to the left and its full height up, so that it is centred on
    // x and its bottom edge is at y. That is what the checks of the box rely on.
    kind.spriteData->frames.assign(50, {{{-size / 2, -size, 0}}});
  }
  keepPicture(disguise, disguiseSize);
  for (const int boss : {70, 71, 72})
    Mob::findTemplate(boss)->spriteData.reset();  // they have bodies of their own
  canvas.gameTick = 1;
  for (const int templateId : {BIG, 2, 70, 71, 72}) {
    SCOPED_TRACE(templateId);
    things.mobs.clear();
    const MobPtr mob = addBoss(templateId);
    const auto seen = [&] { return paintedBox([&](Canvas& g) { mob->paint(g); }); };
    const PaintedBox usual = seen();
    EXPECT_NEAR(usual.middleX(), mob->x, 20);
    EXPECT_NEAR(usual.bottom, GROUND, 20);
    own.focus.mob = mob;
    // With the mob in focus its bar is drawn 5 above the body. The top of the picture moves up to
    // there, unless the mob's own picture already reaches higher.
    EXPECT_EQ(seen().top, std::min(usual.top, mob->y - mob->bodyHeight - 5)) << "with its bar";
    const int64_t withFullBar = seen().light;
    mob->hp = 20;
    mob->updateHpBar();
    const int64_t justHit = seen().light;
    EXPECT_NE(justHit, withFullBar);
    canvas.gameTick = 4;
    // The shown share of the bar is changed by update. Painting at another tick must leave it
    // alone, since one state may be painted any number of times.
    const int stillWhite = mob->hpShownPercent;
    seen();
    EXPECT_EQ(mob->hpShownPercent, stillWhite) << "painting changes nothing";
    // The 40 updates are there to let the bar fade, but they also make the mob walk. Its place and
    // direction are put back so that the boxes painted before and after can be compared.
    const int x = mob->x, y = mob->y, direction = mob->direction;
    for (int i = 0; i < 40; i++) mob->update();
    mob->x = x, mob->y = y, mob->direction = direction;
    canvas.gameTick = 1;
    if (templateId <= 2) {
      EXPECT_LT(mob->hpShownPercent, stillWhite) << "what it has lost fades";
    }
    hear(Packet(MOB_IMAGE, 1).byte(0).int16(disguise));
    EXPECT_GT(seen().light, usual.light) << "it is disguised";
    // A held mob is painted at heldX and heldY and not at its own x. This must be true both with
    // the disguise and after it has been taken off.
    mob->held = true;
    mob->heldX = mob->heldY = 100;
    const PaintedBox held = seen();
    EXPECT_NEAR(held.middleX(), 100, 20);
    hear(Packet(MOB_IMAGE, 0).byte(0));
    EXPECT_NEAR(seen().middleX(), 100, 20);
    EXPECT_LT(seen().light, held.light) << "the disguise is gone";
    mob->hidden = true;
    EXPECT_TRUE(seen().isEmpty());
  }

  constexpr int packaged = 3;
  // Without the prepared pictures, adding the mob and one step must be enough for it to be painted
  // with a real height, more than 15.
  Mob::findTemplate(packaged)->spriteData.reset();
  const MobPtr mob = addMob(200, packaged);
  steps(1);
  const PaintedBox box = paintedBox([&](Canvas& g) { mob->paint(g); });
  EXPECT_NEAR(box.middleX(), mob->x, 20);
  EXPECT_GT(box.bottom - box.top, 15);
}

// Some orders leave a mob in a state that time alone doesn't end. The boss stays in its pose, and
// the big mob stays settled, for 100 steps until the next order comes.
TEST_F(FightTest, ABossHoldsItsPoseAndABigMobWaitsUntilTheNextOrder) {
  constexpr int x = 400, farAway = 700;
  Mob::shared().frameTables[BIG] = {{0}, {0}};
  const MobPtr boss = addBoss(70);
  const auto seen = [&] { return paintedBox([&](Canvas& g) { boss->paint(g); }); };
  hear(Packet(BOSS_A_ACTION, 7));
  steps(100);
  EXPECT_EQ(boss->state, MobState::Attack);
  boss->x = x;
  const PaintedBox firstBody = seen();
  hear(Packet(BOSS_A_ACTION, 6).int16(x).int16(GROUND));
  EXPECT_NE(seen(), firstBody);
  EXPECT_EQ(boss->state, MobState::Stand);

  things.mobs.clear();
  const MobPtr big = addBoss(BIG);
  const int from = big->x;
  // Names a new place, 700, but the mob doesn't set out for it. It remembers the place and goes
  // there after the next order has been carried out.
  hear(Packet(BOSS_BC_ACTION, 21).byte(0).int16(farAway).int16(GROUND + 10));
  steps(100);
  EXPECT_EQ(big->x, from);
  EXPECT_EQ(big->state, MobState::Settle);
  hear(Packet(BOSS_BC_ACTION, 10).byte(0).int16(x).int16(GROUND - TILE));
  EXPECT_EQ(std::pair(big->x, big->y), std::pair(x, GROUND - TILE)) << "at once, it was too far from there";
  steps(1);
  EXPECT_EQ(big->state, MobState::Stand);
  steps(60);
  EXPECT_NEAR(big->x, farAway, 3) << "and then back to its place";
  EXPECT_NEAR(big->y, GROUND + 10, 3);
  // Ordered to walk again, then pointed at by the player: it stands still for that, whereas a
  // strike that has begun isn't given up.
  hear(Packet(BOSS_BC_ACTION, 10).byte(0).int16(x).int16(GROUND));
  big->onChosen();
  EXPECT_EQ(big->state, MobState::Stand) << "for the player who points at it";
  big->state = MobState::Attack;
  big->onChosen();
  EXPECT_EQ(big->state, MobState::Attack) << "but it goes on striking";
}

// Being pointed at stops the mob for at least 30 steps and for fewer than 90. Coming near has the
// same effect: on either side, 30 away and behind its back, the mob turns round and stands.
TEST_F(FightTest, AMobStandsForThePlayerWhoPointsAtItOrComesNear) {
  const MobPtr mob = addMob(400);
  own.x = 40;
  steps(5);
  mob->onChosen();
  const int x = mob->x;
  steps(30);
  EXPECT_EQ(mob->x, x);
  steps(60);
  EXPECT_NE(mob->x, x);

  things.mobs.clear();
  for (const int side : {-1, 1}) {
    const MobPtr other = addMob(400);
    other->direction = -side;
    own.x = 400 + 30 * side;
    steps(3);
    EXPECT_EQ(other->direction, side);
    EXPECT_EQ(other->state, MobState::Stand);
  }
}

// Elite mobs give off overlay objects now and then. A mob can become one by a message or be one
// from its record, and it loses the glow when it comes back to life.
TEST_F(FightTest, EliteMobsGlow) {
  const auto& shown = OverlayObject::shared().worldObjects;
  const MobPtr mob = addMob(400);
  const auto glows = [&] {
    // Ten steps let older objects run out and the rest is cleared, so what appears in the
    // following 60 steps is new. The shown reference looks at the live list, so it sees each
    // change.
    steps(10);
    OverlayObject::shared().worldObjects.clear();
    int count = 0;
    for (int i = 0; i < 60; ++i) {
      steps(1);
      count += !shown.empty();
    }
    return count > 0;
  };
  EXPECT_FALSE(glows());
  hear(Packet(MOB_BOSS_LEVEL).byte(0).byte(1));
  EXPECT_TRUE(glows());
  mob->die();
  steps(60);
  hear(Packet(MOB_LIVE).byte(0).byte(0).byte(0).amount(50));
  EXPECT_FALSE(glows()) << "it has come back as a usual one";

  things.mobs.clear();
  // This mob is built from a record with the level already in it, so the glow must come without a
  // message.
  Mob::Record record;
  record.templateId = record.eliteLevel = 1;
  record.hp = record.maxHp = 50;
  record.state = MobState::Move;
  things.mobs.push_back(Mob::createMob(record));
  EXPECT_TRUE(glows()) << "since before the player came";
}

// Each kind of picture set has its own order of frames; newer ones bring it along.
TEST_F(FightTest, MobsShowTheFramesOfWhatTheyDo) {
  // Reads off which frame a mob shows by counting what is drawn, for three arrangements built into
  // the client and one that comes with its own table.
  constexpr int longLegged = 60, standing = 76, newer = 2;
  Mob::shared().frameTables[newer] = {{14}, {15}, {15}, {17}, {18}, {19, 19}};
  using Set = std::set<int>;
  const struct {
    int templateId;
    Set rest, walk, strike, shoot, hurt;
  } cases[]{{1, {0, 1}, {1, 2, 3}, {4, 5, 6}, {7, 8, 9}, {10, 11}},
            {longLegged, {0, 1}, {2, 3, 4}, {5, 6, 7, 8, 9, 10, 11, 12}, {5, 12, 13, 14}, {1, 15}},
            {standing, {0, 1, 2}, {0, 1, 2}, {3, 4, 5}, {3, 4, 5}, {3, 4, 5}},
            {newer, {14}, {15}, {17}, {18}, {19}}};
  own.x = 40;
  const CharPtr near = addPlayer(310), far = addPlayer(800);
  for (const auto& now : cases) {
    SCOPED_TRACE(now.templateId);
    MobTemplate& kind = *Mob::findTemplate(now.templateId);
    kind.moveKind = now.templateId == standing ? MobMove::STANDS : 1;
    kind.spriteData->kind = now.templateId == newer ? 2 : 0;
    kind.spriteData->image = Image::createBlank(2, 2);
    kind.spriteData->parts = {{0, 0, 0, 1, 1}};
    // Frame 0 has one part, frame 1 two, and so on up to frame 19 with twenty. The number of quads
    // drawn less one is therefore the number of the frame: 15 quads mean frame 14.
    for (size_t frame = 0; frame < 20; ++frame)  // one picture more in each
      kind.spriteData->frames.push_back({std::vector<EffectFrame::Placement>(frame + 1)});
    const MobPtr mob = addMob(300, now.templateId);
    const auto framesOf = [&](const std::function<void()>& keepDoing) {
      Set frames;  // once it has ended what it did before
      for (int i = 0; i < 60; ++i) {
        ++canvas.gameTick;
        keepDoing();
        mob->update();
        Canvas g;
        const int before = engine::drawCounts().quads;
        mob->paint(g);
        // The first 20 updates are left out, because the mob may still be finishing what the
        // previous call made it do.
        if (i >= 20) frames.insert(engine::drawCounts().quads - before - 1);
      }
      return frames;
    };
    const auto attack = [&](const CharPtr& whom) {
      // The inner function is used after attack has returned, when the parameter is gone, so it
      // keeps a copy of whom. The mob is captured by reference, as it lives until the end of the
      // round.
      return [&, whom] {
        // Starts a new attack as soon as the last has ended, so the whole course is seen several
        // times. A hit of 0 leaves the hp of the player as they are, however often it lands.
        if (mob->state != MobState::Attack) mob->attackChar(whom->takeHit(0));
      };
    };
    EXPECT_EQ(framesOf([&] { mob->state = MobState::Stand; }), now.rest);
    EXPECT_EQ(framesOf([&] { mob->state = MobState::Move; }), now.walk);
    // The distance decides between the two attacks: the mob at 300 strikes the player at 310 and
    // shoots at the one at 800.
    EXPECT_EQ(framesOf(attack(near)), now.strike);
    EXPECT_EQ(framesOf(attack(far)), now.shoot);
    EXPECT_EQ(framesOf([&] {
                mob->state = MobState::Hurt;
                // Renewed before each update, so that the pain can't run out and let the mob stand
                // in the middle of the count.
                mob->hurtTicks = 10;
              }),
              now.hurt);
  }
}

// The form arrives in infoByte. The sum of light serves as a fingerprint of a picture: each form
// must show at least two while it breathes, and the collection over the forms has to grow to 2, 4
// and 6.
TEST_F(FightTest, TheFormOfABossChoosesItsBodyAndItsPose) {
  std::set<int64_t> looks;
  for (const int form : {0, 1, 2}) {
    Mob::Record record;
    record.templateId = 70;
    record.infoByte = form;
    record.hp = record.maxHp = 50;
    record.x = 300;
    record.y = GROUND;
    const MobPtr boss = Mob::createMapMob(record);
    // Inside this loop own is the set of looks of the present form and hides the fixture's
    // character of that name.
    std::set<int64_t> own;
    for (int i = 0; i < 12; ++i) {
      boss->update();
      own.insert(paintedBox([&](Canvas& g) { boss->paint(g); }).light);
    }
    EXPECT_GT(own.size(), 1u) << "it breathes";
    looks.insert(own.begin(), own.end());
    EXPECT_GE(looks.size(), 2u * (form + 1));
  }
}

// The charger isn't updated, so it stays in frame 32 with its sphere throughout. Just the mob
// runs, and within 30 ticks it must have sent something into the overlay list.
TEST_F(FightTest, MobsFeedASphereThatSomebodyHoldsUp) {
  const MobPtr mob = addMob(300);
  const CharPtr charger = addPlayer(200);
  charger->charge.kind = Charge::SPHERE;
  charger->frame = 32;
  for (int i = 0; i < 30; ++i, ++canvas.gameTick) mob->update();
  EXPECT_FALSE(OverlayObject::shared().worldObjects.empty());
}
