/*
 * Moves characters over small maps drawn as text and checks where they end, in which state and
 * with which picture. A test shows a map, places somebody with standAt() or addOther(), sets a
 * state and speed or calls something like moveTo(), queueServerMove() or startDying(), and then
 * lets steps() advance the tick and the things on the map. The player's own character is one
 * shared object, so loops that use it again place it anew. Rows count from the top and y grows
 * downwards: a character whose y is row * TILE has its feet on the upper edge of that row.
 */
#include <set>

#include "net/item_type.h"
#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/effects/effect_image.h"
#include "world/item/item.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/painted_box.h"
#include "world/text_map.h"

namespace {

constexpr int TILE = TileMap::TILE_SIZE;

class CharMovementTest : public BareClientTest {
 protected:
  // Without hp a character would die during the steps, so it gets some before anything moves.
  // sentX starts equal to x, as if its place had just been reported.
  CharMovementTest() {
    own.hp = own.maxHp = 100;
    own.x = own.sentX = 5 * TILE;
  }

  // Advances only the tick counter and the things on the map, in this order; no input, screen or
  // painting takes part.
  void steps(int count) {
    for (int i = 0; i < count; ++i) {
      ++canvas.gameTick;
      MapThings::instance().step();
    }
  }

  // Sets place and standing state only. Speed, direction and a target stay as they were, so a test
  // that depends on them has to set them itself. Other characters have a standing state of their
  // own.
  void standAt(Char& character, int x, int row) {
    character.x = x;
    character.y = row * TILE;
    character.state = character.isOwn ? CharState::Stand : CharState::RemoteStand;
  }

  // The list of the map shares ownership, so the returned reference stays valid after the local
  // pointer is gone. All characters made here have the id 7 unless the test changes it.
  Char& addOther(int x, int row) {
    const CharPtr other = std::make_shared<Char>();
    other->charId = 7;
    other->hp = other->maxHp = 100;
    MapThings::instance().chars.push_back(other);
    standAt(*other, x, row);
    return *other;
  }

  enum Pose { JUMPS = 7, FALLS = 12 };
  OwnChar& own = Char::getOwnChar();
};

// Nine open rows above two of solid ground, 30 tiles wide: feet on the ground means y = 9 * TILE.
// In these maps # is solid, ^ stops whoever comes from below and = is a platform that can be
// passed.
const std::vector<std::string> PLAIN{
    "..............................", "..............................", "..............................",
    "..............................", "..............................", "..............................",
    "..............................", "..............................", "..............................",
    "##############################", "##############################"};

}  // namespace

TEST_F(CharMovementTest, AJumpRises55PixelsAndTurnsIntoAFlightThatEndsOnTheGround) {
  showTextMap(PLAIN);
  standAt(own, 120, 9);
  own.state = CharState::Jump;
  // The speed loses 1 in each step: 10 + 9 + ... + 2 makes 54 after nine steps, still a jump. The
  // tenth adds the last 1 and turns it into a flight.
  own.vy = -10;
  steps(9);
  EXPECT_EQ(own.state, CharState::Jump);
  EXPECT_EQ(own.y, 9 * TILE - 54);
  EXPECT_EQ(own.frame, JUMPS);
  steps(1);
  EXPECT_EQ(own.state, CharState::Fly);
  // The bound lets a flight that never ends fail the checks below instead of hanging the test.
  for (int i = 0; i < 500 && own.state == CharState::Fly; i++) steps(1);
  EXPECT_GT(own.x, 120) << "it drifts on";
  steps(2);
  EXPECT_EQ(own.frame, FALLS);
  steps(60);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.y, 9 * TILE);
}

TEST_F(CharMovementTest, AFlightThatIsGivenUpEndsOnTheGround) {
  showTextMap(PLAIN);
  standAt(own, 120, 9);
  own.moveTo(130, TILE);
  steps(15);
  EXPECT_EQ(own.state, CharState::Fly);
  // After 15 steps the character is on its way up to row 1. Without its target it may drift up by
  // 5 at most and then has to come down, not hang in the air.
  own.dropMoveTarget();
  const int y = own.y;
  steps(5);
  EXPECT_GE(own.y, y - 5) << "it rises no more";
  steps(100);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.y, 9 * TILE);
}

TEST_F(CharMovementTest, WhoFallsOutOfAMapStandsAtItsEnd) {
  // No row of this map is solid, so nothing but the lower end of the map, at 4 * TILE, can stop
  // the fall.
  showTextMap({
      "..............",
      "..............",
      "..............",
      "..............",
  });
  standAt(own, 120, 1);
  own.state = CharState::Fall;
  steps(60);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_NEAR(own.y, 4 * TILE, 8);
}

TEST_F(CharMovementTest, WhoComesDownRightBesideAStepStandsAtItsFoot) {
  std::vector<std::string> rows = PLAIN;
  // Makes columns 10 to 29 of row 8 solid, a step one tile high whose left side is at 10 * TILE.
  rows[8].replace(10, 20, 20, '#');
  showTextMap(rows);
  own.direction = -1;
  for (int lower = 0; lower < 10; lower++) {
    SCOPED_TRACE(lower);
    // Its middle is 5 beside the step, so half of the figure reaches over the edge. The ten start
    // heights make the fall meet the edge at different offsets, and none may lift it onto the step
    // or push it aside.
    standAt(own, 10 * TILE - 5, 7);
    own.y += lower;
    own.state = CharState::Fall;
    steps(60);
    EXPECT_EQ(own.state, CharState::Stand);
    EXPECT_EQ(std::pair(own.x, own.y), std::pair(10 * TILE - 5, 9 * TILE));
  }
}

TEST_F(CharMovementTest, ACeilingEndsAJumpAndAFlight) {
  std::vector<std::string> rows = PLAIN;
  rows[6] = std::string(rows[6].size(), '^');
  showTextMap(rows);
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"a jump",
       [&] {
         own.state = CharState::Jump;
         own.vy = -10;
       }},
      {"a walk to a place above it", [&] { own.moveTo(150, 2 * TILE); }}};
  for (const auto& [what, begin] : ways) {
    SCOPED_TRACE(what);
    standAt(own, 120, 9);
    begin();
    int highest = own.y;
    bool flew = false;
    for (int i = 0; i < 60; ++i) {
      steps(1);
      highest = std::min(highest, own.y);
      // Flying towards the target is allowed. Only a flight without one counts, which is what a
      // jump turns into when no ceiling ends it.
      flew = flew || (own.state == CharState::Fly && !own.moveTarget);
    }
    EXPECT_GT(highest, 6 * TILE);
    EXPECT_FALSE(flew);
    EXPECT_EQ(own.state, CharState::Stand);
    EXPECT_EQ(own.y, 9 * TILE);
    EXPECT_FALSE(own.moveTarget);
  }
}

TEST_F(CharMovementTest, WhoJumpsAgainRightBelowACeilingStaysUnderIt) {
  std::vector<std::string> rows = PLAIN;
  rows[4] = std::string(rows[4].size(), '^');
  showTextMap(rows);
  for (int above = 0; above < 5; above++) {  // a flight rises by so much in a step
    SCOPED_TRACE(above);
    // Brings the character up against the ceiling by a flight first, from five heights one pixel
    // apart. As soon as that flight is over and it no longer rises, a new jump starts from right
    // there and must not get through.
    standAt(own, 120, 9);
    own.y -= above;
    own.moveTo(120, TILE);
    while (own.state != CharState::Fly) steps(1);
    while (own.state == CharState::Fly || own.vy < 0) steps(1);
    own.state = CharState::Jump;
    own.vy = Char::JUMP_SPEED;
    int highest = own.y;
    for (int i = 0; i < 60; i++) {
      steps(1);
      highest = std::min(highest, own.y);
    }
    EXPECT_GT(highest, 4 * TILE);
  }
}

TEST_F(CharMovementTest, AWallStopsARunAtItsEdge) {
  showTextMap({
      "..............",
      "..............",
      ".......#......",
      "##############",
      "##############",
  });
  standAt(own, 130, 3);
  own.direction = 1;
  for (int i = 0; i < 20; ++i) {
    // State and speed are set again before each step, because the wall takes the speed away. The
    // figure has to stop with its front, not its middle, at the edge of column 7.
    own.state = CharState::Run;
    own.vx = own.speed;
    steps(1);
  }
  EXPECT_EQ(own.x + own.halfWidth, 7 * TILE);
  EXPECT_EQ(own.vx, 0);
}

TEST_F(CharMovementTest, RunningOverAnEdgeFallsAndLands) {
  showTextMap({
      "..............",
      "..............",
      "######........",
      "..............",
      "##############",
      "##############",
  });
  // The ledge ends at 6 * TILE, less than a tile ahead. The run must turn into a fall by itself
  // and end on the ground two rows below.
  standAt(own, 5 * TILE + 10, 2);
  own.direction = 1;
  own.state = CharState::Run;
  own.vx = 6;
  steps(40);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.y, 4 * TILE);
  EXPECT_GT(own.x, 6 * TILE);
}

TEST_F(CharMovementTest, AfterAFlightPlatformsAboveTheStartLetTheCharacterThrough) {
  showTextMap({
      "..............",
      "..............",
      "==============",
      "..............",
      "==============",
      "..............",
      "##############",
      "##############",
  });
  own.x = 5 * TILE;
  own.y = 4 * TILE - 10;
  // The flight starts 10 above the platform of row 4. The fall after it passes the platform of row
  // 2, which is higher than that start, and lands on row 4. The next fall stops at row 2, so the
  // passage holds for one landing only.
  own.startFlying();
  for (const int end : {4 * TILE, 2 * TILE}) {  // the second time it falls without a flight
    own.y = 30;
    own.state = CharState::Fall;
    steps(60);
    EXPECT_EQ(own.y, end);
  }
}

TEST_F(CharMovementTest, TheOwnCharacterWalksToATappedPoint) {
  showTextMap(PLAIN);
  standAt(own, 120, 9);
  std::string errands;
  own.moveTo(300, 9 * TILE);
  // The errand is set after moveTo(), since a new way drops the one of the way before. "old" must
  // therefore never run, and "new" only on arrival.
  own.pendingCommand = [&] { errands += "old"; };
  own.moveTo(180, 9 * TILE);
  for (int i = 0; i < 150 && own.moveTarget; ++i) steps(1);
  EXPECT_EQ(errands, "") << "it belonged to the other way";
  own.moveTo(420, 9 * TILE);
  own.pendingCommand = [&] { errands += "new"; };
  own.showMoveMarker = true;
  int runningFrames = 0;
  for (int i = 0; i < 150 && own.moveTarget; ++i) {
    steps(1);
    // Frames 2 to 6 are the running ones. Counting them makes sure that the character is seen to
    // run and doesn't slide along in a standing pose.
    runningFrames += own.frame >= 2 && own.frame <= 6;
  }
  EXPECT_FALSE(own.moveTarget);
  EXPECT_NEAR(own.x, 420, 9);
  EXPECT_EQ(errands, "new");
  EXPECT_FALSE(own.showMoveMarker);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_GT(runningFrames, 50);
}

TEST_F(CharMovementTest, TheOwnCharacterClimbsToAPointOnALedge) {
  showTextMap({
      "..............",
      "..............",
      "..............",
      "..............",
      "......########",
      "......########",
      "##############",
      "##############",
  });
  standAt(own, 100, 6);
  // The target is on a ledge two tiles higher, so a walk alone can't reach it; moveTo() has to
  // find the way up and end standing on row 4.
  own.moveTo(200, 4 * TILE);
  for (int i = 0; i < 150 && own.moveTarget; ++i) steps(1);
  EXPECT_FALSE(own.moveTarget);
  EXPECT_NEAR(own.x, 200, 9);
  EXPECT_EQ(own.y, 4 * TILE);
  EXPECT_EQ(own.state, CharState::Stand);
}

TEST_F(CharMovementTest, AHillOnTheWayIsClimbedFromBothSides) {
  showTextMap({
      "..............................",
      "..............................",
      "..............................",
      "..............................",
      "..............................",
      "..............................",
      "..............................",
      "..............##..............",
      "............######......#.....",
      "##############################",
      "##############################",
  });
  const int left = 9 * TILE, top = 15 * TILE, right = 20 * TILE;
  const struct {
    // The hill has steps at columns 12, 14, 16 and 18, and column 24 is a single block. The walks
    // cross it both ways, end on its top or on the block, and go down to a place 2 beside its
    // foot, where half of the figure has no room. Hence the wide tolerance of 17.
    int start, startRow, end, endRow;
  } walks[]{
      {left, 9, right, 9},          {right, 9, left, 9}, {left, 9, top, 7},
      {left, 9, 24 * TILE + 12, 8}, {top, 7, left, 9},   {top, 7, 18 * TILE + 2, 9},  // right below the edge
  };
  for (const int speed : {4, 8}) {
    own.speed = speed;
    for (const auto& [start, startRow, end, endRow] : walks) {
      standAt(own, start, startRow);
      own.moveTo(end, endRow * TILE);
      for (int i = 0; i < 400 && own.moveTarget; ++i) steps(1);
      EXPECT_FALSE(own.moveTarget) << start << " to " << end;
      steps(30);
      EXPECT_NEAR(own.x, end, 17) << start << " to " << end;
      EXPECT_EQ(own.y, endRow * TILE) << start << " to " << end;
    }
  }
}

TEST_F(CharMovementTest, WhoIsSentBackJustBelowAStepClimbsItAgain) {
  std::vector<std::string> rows = PLAIN;
  rows[8].replace(10, 20, 20, '#');
  showTextMap(rows);
  const int top = 14 * TILE;
  // Turns the walk back after 10 to 49 steps, so that in some rounds it is caught on the step, in
  // others in mid-fall or just below the edge. It has to get up again from all of them.
  for (int wait = 10; wait < 50; wait++) {
    SCOPED_TRACE(wait);
    standAt(own, top, 8);
    own.moveTo(4 * TILE, 9 * TILE);
    steps(wait);
    own.moveTo(top, 8 * TILE);
    steps(150);
    EXPECT_NEAR(own.x, top, 17);
    EXPECT_EQ(own.y, 8 * TILE);
  }
}

TEST_F(CharMovementTest, OthersRunToWhereTheServerPutsThemWithoutSliding) {
  showTextMap(PLAIN);
  Char& other = addOther(120, 9);
  int slides = 0;
  for (int target = 160; target <= 320; target += 40) {  // a new move every 10 steps
    other.queueServerMove(target, 9 * TILE, false);
    for (int i = 0; i < 10; ++i) {
      const int before = other.x;
      steps(1);
      // More than 2 pixels in a step without a running frame counts as sliding. Five moves are
      // queued, so 5 allows one such step for each.
      slides += other.x - before > 2 && other.frame < 2;
      EXPECT_GE(other.x, before) << "never back";
    }
  }
  steps(60);
  EXPECT_EQ(other.x, 320);
  EXPECT_EQ(other.y, 9 * TILE);
  EXPECT_LE(slides, 5);  // at most the last step of each move
}

TEST_F(CharMovementTest, OthersFlyWithoutJerks) {
  showTextMap(PLAIN);
  Char& other = addOther(120, 5);
  for (int target = 190; target <= 470; target += 70) {  // reports come 10 to 13 steps apart
    other.queueServerMove(target, 5 * TILE, false);
    // The remainders of 190, 260, 330, 400 and 470 are 2, 0, 2, 0 and 2, so the reports come 12 or
    // 10 steps apart. Uneven gaps must cause neither a step back nor one of more than 9.
    for (int i = 0; i < 10 + target % 4; ++i) {
      const int before = other.x;
      steps(1);
      EXPECT_GE(other.x, before);
      EXPECT_LE(other.x - before, 9);
    }
    EXPECT_NEAR(other.x, target, 8);
  }
  // With no further report it keeps its height for a while and only later comes down, so a late
  // report doesn't make it dip.
  steps(15);
  EXPECT_EQ(other.y, 5 * TILE) << "it waits for the next report";
  steps(120);
  EXPECT_EQ(other.y, 9 * TILE);
  EXPECT_NEAR(other.x, 470, 16);
}

TEST_F(CharMovementTest, AFarMoveOfAnotherIsAJumpThatLeavesItsImageBehind) {
  showTextMap(PLAIN);
  Char& other = addOther(120, 9);
  other.queueServerMove(220, 9 * TILE, false);
  EXPECT_EQ(other.x, 120);
  steps(1);
  ASSERT_TRUE(other.moveTarget);
  const int before = other.x;
  // The move of 100 above was walked; one of 101 puts the character there at once, before any
  // step. Target and queue have to be empty then, or it would walk on along the old way.
  other.queueServerMove(before + 101, 8 * TILE, false);
  EXPECT_EQ(std::pair(other.x, other.y), std::pair(before + 101, 8 * TILE));
  EXPECT_EQ(other.afterimage.x, before);
  EXPECT_FALSE(other.moveTarget || !other.moveQueue.empty());
  EXPECT_GT(other.afterimage.ticks, 0);
  steps(20);
  EXPECT_EQ(other.afterimage.ticks, 0);
}

TEST_F(CharMovementTest, DyingFlingsTheCharacterAndAReviveLetsItWalkAgain) {
  showTextMap(PLAIN);
  standAt(own, 100, 9);
  own.startDying(200, 9 * TILE);
  EXPECT_FALSE(own.takesMoves());
  steps(1);
  EXPECT_EQ(own.y, 9 * TILE - 9);
  // The first step covers a quarter of the way, 25 of 100, and lifts the body by 9. Later ones
  // must end exactly at the given place.
  EXPECT_EQ(own.x, 125);
  steps(40);
  EXPECT_EQ(own.state, CharState::Dead);
  EXPECT_EQ(own.x, 200);
  own.revive();
  EXPECT_TRUE(own.takesMoves());
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.hp, 100);
}

TEST_F(CharMovementTest, AnotherCharacterWithoutHpDiesUnlessItIsTheImmortalBoss) {
  showTextMap(PLAIN);
  Char& mortal = addOther(120, 9);
  Char& boss = addOther(200, 9);
  boss.clanId = Char::BOSS_CLAN;
  // Both are without hp, and only the clan id tells them apart: it keeps the boss standing where
  // the other one dies.
  mortal.hp = boss.hp = 0;
  steps(2);
  EXPECT_EQ(mortal.state, CharState::Dead);
  EXPECT_EQ(boss.state, CharState::RemoteStand);
}

TEST_F(CharMovementTest, TheMapHoldsItsCharactersIn) {
  constexpr int halfFigure = 12;
  showTextMap(PLAIN);
  // The outermost column on either side stays free: the middle of the figure is held half its
  // width inside it, at TILE + 12 on the left and 29 * TILE - 12 on the right. A single step
  // brings it back.
  for (const auto& [start, end] :
       {std::pair{-50, TILE + halfFigure}, {30 * TILE + 50, 29 * TILE - halfFigure}}) {
    standAt(own, start, 9);
    steps(1);
    EXPECT_EQ(own.x, end);
  }
}

TEST_F(CharMovementTest, OnlyAtItsOwnHeightAGateLeadsOutOfThePicture) {
  showTextMap(PLAIN);
  const auto gate = std::make_shared<Waypoint>();
  gate->maxX = TILE;
  gate->minY = 8 * TILE;
  gate->maxY = 9 * TILE;
  TileMap::instance().gates = {gate};
  // At row 9 the gate is at the height of the feet and lets the character go out as far as 10. At
  // row 3 it is too low, and the usual limit of TILE + 12 holds.
  for (const auto& [row, end] : {std::pair{9, 10}, {3, TILE + 12}}) {
    standAt(own, 0, row);
    own.state = CharState::Fly;
    steps(1);
    EXPECT_EQ(own.x, end) << row;
  }
}

TEST_F(CharMovementTest, WaysDeathsAndPullBacksEndAtTheEndOfAMap) {
  constexpr int outside = 10, ground = 9 * TILE;
  showTextMap(PLAIN);
  const struct {
    const char* what;
    std::function<void()> begin;
    // The goal at x 10 lies beyond the place where the map holds characters, so it can't be
    // reached. Each way must end all the same, and the living must have reported the place where
    // they really stand.
    int end;
  } ways[] = {{"a walk", [&] { own.moveTo(outside, ground); }, CharState::Stand},
              {"a pull-back", [&] { own.resetPosition(outside, ground); }, CharState::Stand},
              {"a death", [&] { own.startDying(outside, ground); }, CharState::Dead}};
  for (const auto& [what, begin, end] : ways) {
    standAt(own, 100, 8);
    own.state = CharState::Fall;
    steps(30);
    // The walk begins on the ground, the other two 40 above it. The name is turned into a string
    // because comparing two const char* would compare addresses.
    own.y = what == std::string("a walk") ? ground : ground - 40;
    begin();
    steps(100);
    EXPECT_EQ(own.state, end) << what;
    EXPECT_FALSE(own.moveTarget) << what;
    if (end == CharState::Stand) {
      EXPECT_EQ(own.sentX, own.x) << what;
    }
  }
}

TEST_F(CharMovementTest, AWalkIntoTheEarthEndsWhereTheServerSeesIt) {
  showTextMap({
      "..............",
      "..............",
      "..............",
      "######........",
      "######........",
      "######........",
      "##############",
      "##############",
  });
  standAt(own, 50, 3);
  // The goal is within the solid block under its feet, 6 from the right side. The character must
  // neither sink in nor step off the edge, but end the walk on top and report its x.
  own.moveTo(6 * TILE - 6, 4 * TILE + 10);  // inside, just before the edge
  for (int i = 0; i < 100 && own.moveTarget; ++i) {
    steps(1);
    EXPECT_EQ(own.y, 3 * TILE) << "it stays on its feet";
  }
  EXPECT_FALSE(own.moveTarget);
  EXPECT_EQ(own.sentX, own.x);
}

TEST_F(CharMovementTest, NothingKeepsTheDeadOnTheirFeet) {
  const std::pair<const char*, std::function<void(Char&)>> holds[] = {
      {"stunned", [](Char& who) { who.stun.start(100); }},
      {"dazed", [](Char& who) { who.isDazed = true; }},
      {"posing", [](Char& who) { who.transformPose = true; }},
      {"tied", [](Char& who) { who.isTied = true; }},
      {"charging",
       [](Char& who) {
         who.charge.kind = Charge::SPHERE;
         who.charge.limitMs = 100'000;
       }},
  };
  showTextMap(PLAIN);
  // The own character goes through all rounds, so it needs new hp after each death; the other one
  // is made anew for each.
  for (const auto& [what, hold] : holds) {
    for (Char* who : std::initializer_list<Char*>{&own, &addOther(120, 9)}) {
      if (who->isOwn && what == std::string("charging")) continue;  // its skill ends that
      standAt(*who, 120, 9);
      who->hp = 100;
      hold(*who);
      // Two steps let the hold take effect before death comes. It must not keep the body from
      // falling and reaching the dead state.
      steps(2);
      who->startDying(140, 9 * TILE);
      steps(60);
      EXPECT_EQ(who->state, CharState::Dead) << what << who->isOwn;
    }
  }
}

TEST_F(CharMovementTest, OthersArriveOnTheHillThatTheyHaveClimbed) {
  showTextMap({
      "....................",
      "....................",
      "....................",
      "....................",
      "....................",
      "............########",
      "............########",
      "............########",
      "####################",
      "####################",
  });
  constexpr int top = 5 * TILE, end = 12 * TILE + 20;
  // It starts 14 beside the hill and 4 below its top, a place where a plain walk would run into
  // the side. It has to end exactly where the server put it.
  Char& other = addOther(12 * TILE - 14, 5);
  other.y = top + 4;  // just below the edge
  other.queueServerMove(end, top, false);
  steps(60);
  EXPECT_EQ(other.x, end);
  EXPECT_EQ(other.y, top);
}

TEST_F(CharMovementTest, AMountCarriesWhoFliesFarWhereTheMapAllowsIt) {
  showTextMap(PLAIN);
  constexpr int arena = 51, elsewhere = 5, mountItem = 396;
  const auto kind = std::make_shared<ItemTemplate>(ItemTemplate{.id = mountItem});
  kind->type = ItemType::MOUNT;
  kind->partId = 7;
  own.bodyItems = {std::make_shared<Item>()};
  own.bodyItems[0]->tmpl = kind;
  // Sets state, height and speed again before each step, so the flight neither lands nor slows
  // down: 60 steps of 4 are far enough for a mount to come.
  const auto fly = [&] {
    for (int i = 0; i < 60; ++i) {
      own.state = CharState::Fly;
      own.y = 4 * TILE;
      own.vx = 4;
      steps(1);
    }
  };
  for (const int mapId : {arena, elsewhere}) {
    TileMap::instance().mapId = mapId;
    standAt(own, 100, 9);
    steps(1);
    fly();
    EXPECT_EQ(own.mount.isRidden(), mapId == elsewhere);
    EXPECT_EQ(own.mount.pictureId(), mapId == elsewhere ? 7 : own.mount.pictureId());
  }
  // Standing on the ground sends the mount away. After a pause the same flight has to bring it
  // back.
  standAt(own, 300, 9);
  steps(1);
  EXPECT_FALSE(own.mount.isRidden());
  steps(100);
  fly();
  EXPECT_TRUE(own.mount.isRidden()) << "it comes again";
  own.bodyItems[0].reset();
  standAt(own, 100, 9);
  steps(100);
  // Flying without a mount costs mp. With 1000 to begin with, the drop shows that the character
  // now flies by itself.
  own.mp = own.maxMp = own.baseMp = 1000;
  fly();
  EXPECT_FALSE(own.mount.isRidden()) << "it is taken off";
  EXPECT_LT(own.mp, 1000);
}

TEST_F(CharMovementTest, EachKindOfMountIsSeenWithWhoItCarries) {
  constexpr int recoloured = 349, large = 396, creature = 532, size = 30;
  const ImagePtr picture =
      Image::createRGBImage(std::vector<int>(4 * size * size, 0xFFFFFF), 2 * size, 2 * size);
  const EffectImage ofItsOwn(picture, size, size);
  auto& kinds = Mob::shared().mobTemplates;
  // The template at index Mob::MOUNT has to exist for the mount that is drawn as a creature, hence
  // one more than the index.
  kinds.resize(Mob::MOUNT + 1);
  own.groundY = 9 * TILE;
  std::set<int64_t> looks;
  for (const int kind : {0, recoloured, large, creature, Mount::NAMED + 7}) {
    SCOPED_TRACE(kind);
    Mount mount;
    mount.setKind(kind);
    // Moves the character to x at the given height above the ground, calls the mount and gives it
    // 20 updates to arrive. At height 0 or after only 50 sideways it must not come.
    const auto fliesTo = [&](int x, int height) {
      own.x = x;
      own.y = own.groundY - height;
      mount.comeTo(own);
      for (int i = 0; i < 20; i++) mount.update(own);
      return mount.isRidden();
    };
    EXPECT_FALSE(fliesTo(100, 0) || fliesTo(150, 100)) << "for so short a way";
    ASSERT_TRUE(fliesTo(200, 100));
    const PaintedBox box = paintedBox([&](Canvas& g) {
      // A mount is painted in two parts, one behind and one before the character; only both
      // together give the box that is measured.
      for (const bool front : {false, true}) mount.paint(g, own, front, &ofItsOwn);
    });
    EXPECT_NEAR(box.middleX(), own.x, 20);
    EXPECT_NEAR(box.middleY(), own.y, 30);
    looks.insert(box.light);
  }
  EXPECT_EQ(looks.size(), 5u);
}

TEST_F(CharMovementTest, NoSpeedLeadsThroughAWall) {
  constexpr int wall = 10;
  std::vector<std::string> rows = PLAIN;
  for (int row = 0; row < 9; row++) rows[row][wall] = '#';
  showTextMap(rows);
  const int states[] = {CharState::Run, CharState::Fall, CharState::Fly};
  for (const int state : states) {
    for (const int speed : {5, 20, 25, 30, 50}) {
      for (const auto& [way, looks] : {std::pair{-1, -1}, {1, 1}, {-1, 1}, {1, -1}}) {
        SCOPED_TRACE(testing::Message() << "state " << state << " " << way * speed << " looks " << looks);
        // Starts 8 tiles before the wall: at column 18 when it goes left, at column 2 when it goes
        // right. Runs begin on the ground, falls and flights higher up.
        standAt(own, (wall - 8 * way) * TILE, state == CharState::Run ? 9 : 3);
        own.direction = looks;
        for (int i = 0; i < 60; i++) {
          // Renewing state and speed in each step keeps up the push. It also goes against the
          // direction the figure looks in, as with a character that is thrown back.
          own.state = state;
          own.vx = way * speed;
          own.vy = 0;
          steps(1);
        }
        // The distance to the near side of the wall, positive as long as the character is before
        // it. Going left and standing at 11 * TILE + 12 gives (-12) * -1 = 12; a negative value
        // would mean it has got in.
        const int side = (way < 0 ? wall + 1 : wall) * TILE, away = (side - own.x) * way;
        EXPECT_GE(away, 0);
        EXPECT_LE(away, TILE);
      }
    }
  }
}

TEST_F(CharMovementTest, OthersAreSeenToGoEachWay) {
  showTextMap({
      "..............",
      "..............",
      "..............",
      "..............",
      ".====.........",
      "..............",
      "..............",
      "......========",
      "..............",
      "##############",
      "##############",
  });
  constexpr int left = 5 * TILE + 10, right = 7 * TILE;
  const struct {
    const char* what;
    int fromX, fromRow, toX, toRow;
    int state;
  } ways[]{{"up", left, 9, right, 7, CharState::Jump},
           {"up to where no jump leads", 4 * TILE, 9, 3 * TILE, 4, CharState::Jump},
           {"down", right, 5, right + 30, 7, CharState::Fall},
           {"along", left, 9, right, 9, CharState::Run},
           {"back", right, 9, left, 9, CharState::Run}};
  for (const auto& [what, fromX, fromRow, toX, toRow, state] : ways) {
    SCOPED_TRACE(what);
    Char& other = addOther(fromX, fromRow);
    other.queueServerMove(toX, toRow * TILE, false);
    // Two steps are enough to show how it sets out; 60 more must bring it exactly to the reported
    // place, also up to the platform five rows higher.
    steps(2);
    EXPECT_EQ(other.state, state);
    EXPECT_EQ(other.direction, toX > fromX ? 1 : -1);
    steps(60);
    EXPECT_EQ(std::pair(other.x, other.y), std::pair(toX, toRow * TILE));
  }
  Char& other = addOther(left, 9);
  // The second move is queued while the first still waits, and the queue has to be worked off to
  // its end.
  for (const int x : {right, left}) other.queueServerMove(x, 9 * TILE, false);
  steps(100);
  EXPECT_EQ(other.x, left) << "there and back";
}

TEST_F(CharMovementTest, OnOneMapSomebodyWalksToAndFroAroundThePlayer) {
  constexpr int garden = 50;
  showTextMap(PLAIN);
  TileMap::instance().mapId = garden;
  standAt(own, 300, 9);
  const Char& player = addOther(340, 9);
  Char& other = addOther(320, 9);
  // On this map the character with the id -5 walks by itself, more than 30 to either side of the
  // player, and speaks. The one with an ordinary id stays where it is.
  other.charId = -5;
  int left = own.x, right = own.x;
  for (int i = 0; i < 200; ++i) {
    steps(1);
    left = std::min(left, other.x);
    right = std::max(right, other.x);
  }
  EXPECT_LT(left, own.x - 30);
  EXPECT_GT(right, own.x + 30);
  EXPECT_TRUE(other.speech);
  EXPECT_EQ(player.x, 340);
}

TEST_F(CharMovementTest, WhomAnEffectHoldsIsFreeAfterAWhileInAnyCase) {
  showTextMap(PLAIN);
  standAt(own, 120, 9);
  for (int time = 0; time < 2; ++time) {
    own.heldByEffect = true;
    own.moveTo(300, 9 * TILE);
    // The hold still works after 100 steps but has ended by itself before 160, though nobody has
    // cleared it. The second round makes sure that the time is counted from the start again.
    steps(100);
    EXPECT_EQ(own.x, 120);
    steps(60);
    EXPECT_GT(own.x, 120);
    own.dropMoveTarget();
    standAt(own, 120, 9);
    steps(1);
  }
}
