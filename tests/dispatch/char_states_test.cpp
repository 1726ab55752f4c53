/*
 * Sends the states and moves a server can impose on characters and checks that they can act
 * normally afterwards. Messages are built as packets and heard directly, while the practice server
 * runs alongside to receive walks and blows. The helpers work in pairs: beginWalk gives the order
 * to walk, and walks then steps the client and tells whether it was followed. Holds are listed as
 * data, so one test can put the player and another character through them.
 */
#include <optional>
#include <vector>

#include "net/hold_order.h"
#include "net/session/session.h"
#include "net/skill_phase.h"
#include "practice/descriptions.h"
#include "practice/packet.h"
#include "support/playing_test.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

using enum ServerCommand;

namespace {

using practice::Packet;

// What the server does to characters, and what they can do afterwards.
struct CharStatesTest : PlayingTest {
  // Two more characters stand where the player stands, 200 left of the mob. The mob gets a million
  // health on the server because the player strikes it after many holds and it must outlive them
  // all.
  CharStatesTest() {
    own.x = start;
    for (const CharPtr& person : {other, third}) {
      person->charId = person == other ? 700 : 701;
      person->hp = person->maxHp = 100;
      person->x = start;
      person->y = own.y;
      MapThings::instance().chars.push_back(person);
    }
    onServer([](practice::World&, practice::Hero& hero) { hero.zone->mobs.at(0).hp = 1'000'000; });
  }

  // The player holds the key from now on; others are sent there.
  void beginWalk(const Char& walker) {
    if (walker.isOwn) return hold("right");
    hear(Packet(CHAR_MOVE).int32(walker.charId).int16(walker.x + 60).int16(own.y));
  }
  // Needs beginWalk first. From 400 it succeeds at 421 or beyond, within 100 steps. The player's
  // key is released on failure too, so it can't stay down for the next case.
  bool walks(const Char& walker) {
    const int from = walker.x;
    for (int i = 0; i < 100 && walker.x <= from + 20; i++) steps(1);
    const bool moves = walker.x > from + 20;
    if (walker.isOwn) release("right");
    return moves;
  }

  bool comesToStand() {
    for (int i = 0; i < 200 && own.state != CharState::Stand; i++) steps(1);
    return own.state == CharState::Stand;
  }

  // Counts blows before and after, since earlier cases have already sent some. The player is put
  // 30 left of the mob, and the last use is set to 0 so that the skill needn't recover first.
  bool strikes() {
    const int blows = countRequests("attackMobs");
    own.x = mob->x - 30;
    own.setFocus(mob);
    own.currentSkill->lastUseTime = 0;
    press("return");
    return waitUntil([&] { return countRequests("attackMobs") > blows; });
  }

  // Must stay above start, which is computed from it: members are initialized in the order they
  // are declared.
  const MobPtr mob = MapThings::instance().mobs.at(0);
  const int start = mob->x - 200;
  OwnChar& own = Char::getOwnChar();
  const CharPtr other = std::make_shared<Char>(), third = std::make_shared<Char>();
};

// One way of being held: the message that starts it and, if there is one, the message that ends
// it.
struct Hold {
  const char* what;
  Packet begins;
  std::optional<Packet> ends = {};  // else it ends by itself
};

std::vector<Hold> holdsOf(const Char& held, const Char& third) {
  constexpr int stunningSkill = 42, specialSkill = 24, sphereSkill = 77;
  const int id = held.charId;
  // Gives the common beginning of a message; each row appends what its phase needs.
  const auto skill = [id](int phase, int skillId) {
    return Packet(SPECIAL_SKILL, phase).int32(id).int16(skillId);
  };
  const auto state = [id](int order, int which) {
    return Packet(SKILL_HOLD, order).byte(HoldOrder::ON_CHARACTER).byte(which).int32(id);
  };
  // In the first row the held one stuns itself: its id stands both as the user of the skill and in
  // the list of those hit.
  std::vector<Hold> holds{
      {"stunned", skill(SkillPhase::FLASH, stunningSkill).byte(0).byte(1).int32(id).byte(0)},
      {"tied", state(HoldOrder::START, HoldOrder::TIED).int32(third.charId),
       state(HoldOrder::END, HoldOrder::TIED)},
      {"dazed", state(HoldOrder::START, HoldOrder::DAZED), state(HoldOrder::END, HoldOrder::DAZED)},
      {"asleep", state(HoldOrder::START, HoldOrder::ASLEEP), state(HoldOrder::END, HoldOrder::ASLEEP)},
      {"freed of everything", state(HoldOrder::START, HoldOrder::DAZED),
       Packet(SKILL_HOLD, HoldOrder::END_ALL).byte(HoldOrder::ON_CHARACTER).int32(id).byte(0).int32(id)},
      {"captured", Packet(SPECIAL_CHAR_STATE, 1).int32(id).int16(held.x).int16(held.y),
       Packet(SPECIAL_CHAR_STATE, 0).int32(id)},
      {"using a special skill",
       skill(SkillPhase::AIM, specialSkill).byte(1).byte(1).int16(100).byte(0).byte(0),
       skill(SkillPhase::FLY, specialSkill).int16(0).int16(0).int16(0).int16(0).byte(0).byte(0)}};
  if (held.isOwn) {
    holds.push_back(
        {"blocked", state(HoldOrder::START, HoldOrder::BLOCKED), state(HoldOrder::END, HoldOrder::BLOCKED)});
    holds.push_back({"fused", Packet(FUSION, 4).int32(id)});
  } else {
    // The roles of the tied row are swapped: the third one is tied and the held one does the
    // tying, which binds it too.
    holds.push_back({"tying somebody",
                     Packet(SKILL_HOLD, HoldOrder::START)
                         .byte(HoldOrder::ON_CHARACTER)
                         .byte(HoldOrder::TIED)
                         .int32(third.charId)
                         .int32(id),
                     state(HoldOrder::END, HoldOrder::TIED)});
    holds.push_back({"growing a sphere", skill(SkillPhase::CHARGE, sphereSkill).int16(0)});
    holds.push_back({"about to explode", skill(SkillPhase::HEAT, sphereSkill).int16(9000),
                     skill(SkillPhase::CHARGE_ENDS, sphereSkill)});
  }
  return holds;
}

}  // namespace

TEST_F(CharStatesTest, WhoIsHeldStaysAndThenWalksAndStrikesAgain) {
  for (Char* const held : std::initializer_list<Char*>{&own, other.get()}) {
    // The same character goes through all holds in turn, so a hold that leaves something behind
    // shows up in a later row.
    for (const Hold& hold : holdsOf(*held, *third)) {
      SCOPED_TRACE(std::string(held->isOwn ? "the player is " : "another is ") + hold.what);
      held->x = start;
      hear(hold.begins);
      // The order to walk comes during the hold and isn't repeated: the key stays down, or the
      // goal stays set, until the hold ends.
      beginWalk(*held);
      steps(10);
      EXPECT_EQ(held->x, start);
      // The clock is moved instead of waiting, in milliseconds. Holds without an ending message
      // have to run out by themselves.
      held->stun.second.since -= 1000;  // a second has passed
      if (hold.ends) hear(*hold.ends);
      EXPECT_TRUE(walks(*held));
      // Only the player's blows are sent to the server, so only they can be counted.
      EXPECT_TRUE(!held->isOwn || strikes());
    }
  }
}

TEST_F(CharStatesTest, WhoIsMovedGoesOnFromThere) {
  constexpr int deepMap = 57;
  goTo(deepMap);
  ASSERT_TRUE(comesToStand());
  const int me = own.charId, from = own.x, ground = own.y, x = from + 40;
  // The real message for this map, changed so that the player arrives at the bottom of the map,
  // inside the ground.
  Bytes fromBelow = heard.at({MAP_INFO, deepMap});
  // Byte 6 shifts where the height is found: with 9 there, it lies in bytes 19 and 20. The high
  // byte comes first, so 1000 is written as 3 and 232, since 3 * 256 + 232 = 1000.
  const size_t heightAt = 10 + fromBelow[6];
  const int lowest = TileMap::instance().pixelHeight - 20;
  fromBelow[heightAt] = static_cast<uint8_t>(lowest >> 8);
  fromBelow[heightAt + 1] = static_cast<uint8_t>(lowest);
  const struct {
    const char* what;
    int y;
    Packet message;
  } cases[]{{"jumps to somebody", ground, Packet(CHAR_JUMP_TO).int32(me).int16(x).int16(ground).byte(0)},
            {"jumps by itself", ground, Packet(CHAR_JUMP_TO).int32(me).int16(x).int16(ground).byte(1)},
            {"flashes", ground, Packet(MOVE_FAST).int32(me).int16(x).int16(ground)},
            {"is pulled back", ground, Packet(RESET_POINT).int16(x).int16(ground)},
            {"is pulled down", ground - 60, Packet(RESET_POINT).int16(x).int16(ground)},
            {"is lifted out of the ground", ground, Packet(MAP_INFO).bytes(fromBelow)}};
  for (const auto& [what, y, message] : cases) {
    SCOPED_TRACE(what);
    own.x = from;
    own.y = y;
    // Set anew in each round, true only for the two rows that pull the player back.
    Char::getOwnChar().exitRequested = message.command() == RESET_POINT;  // a closed gate
    hear(message);
    steps(15);
    EXPECT_TRUE(comesToStand());
    // Whoever rises out of the ground does so somewhere beside, in the middle of a column.
    EXPECT_GE(own.x, message.command() == MAP_INFO ? from - TileMap::TILE_SIZE : x);
    EXPECT_LE(own.y, ground);
    EXPECT_TRUE(own.standsOnGround());
    // Counted before the walk, so the wait below needs a new report and not one from an earlier
    // row.
    const int reports = countRequests("sendMove");
    beginWalk(own);
    EXPECT_TRUE(walks(own));
    EXPECT_TRUE(waitUntil([&] { return countRequests("sendMove") > reports; }));
    // Reports arrive later than the steps are made, so the server is asked again until it has the
    // player at the same x.
    EXPECT_TRUE(waitUntil([&] {
      int known = 0;
      onServer([&](practice::World&, practice::Hero& hero) { known = hero.x; });
      return known == own.x;
    }));
  }
}

TEST_F(CharStatesTest, OthersFallWhereTheyDieAndRiseFromBelowTheMap) {
  const int x = other->x + 40, ground = other->y;
  other->isDazed = other->isBlocked = true;  // what holds the living lets the dead fall
  hear(Packet(CHAR_DIE).int32(other->charId).byte(0).int16(x).int16(ground));
  steps(60);
  EXPECT_EQ(other->state, CharState::Dead);
  EXPECT_EQ(std::pair(other->x, other->y), std::pair(x, ground));

  const int bottom = TileMap::instance().pixelHeight;
  // Only 50 above the bottom of the map. As y grows downwards, ending at bottom - 200 or less
  // means rising by at least 150.
  third->y = bottom - 50;
  Packet info(SUB_COMMAND, CharSub::CHAR_INFO_UPDATE);
  info.int32(third->charId).int32(-1).byte(1).flag(false).byte(0).byte(0).byte(0).int16(64).text("Mây");
  info.amount(100).amount(100).int16(-1).int16(-1).byte(-1).byte(0);
  hear(info.int16(third->x).int16(third->y).int16(0).int16(0).byte(0));
  steps(100);
  EXPECT_LE(third->y, bottom - 200);
  beginWalk(*third);
  EXPECT_TRUE(walks(*third));
}

TEST_F(CharStatesTest, WhoDiesAndIsWokenInOneMomentLives) {
  const int id = other->charId, x = other->x, y = other->y;
  // No step lies between the two messages, so the revival comes before the fall has played out.
  // Finishing that fall later must not undo it.
  hear(Packet(CHAR_DIE).int32(id).byte(0).int16(x + 40).int16(y));
  hear(Packet(SUB_COMMAND, CharSub::CHAR_REVIVE).int32(id).amount(61).amount(100).int16(x).int16(y));
  steps(60);
  EXPECT_FALSE(other->isDown());
  EXPECT_EQ(other->hp, 61);
}

TEST_F(CharStatesTest, TheNextMapMayComeOnceTheShipHasLeft) {
  // A reference, so each check reads the present value. While it is true, the session holds back
  // further messages, which keeps the next map from coming in too early.
  const bool& isHeld = Session::instance().isHeld;
  hear(Packet(SHIP_TRAVEL).int32(own.charId).byte(1));
  EXPECT_TRUE(isHeld);
  EXPECT_TRUE(waitUntil([] { return Char::getOwnChar().exitRequested; }));
  EXPECT_FALSE(isHeld);
}

TEST_F(CharStatesTest, TheNextMapMayComeOnceTheBeamHasGone) {
  // Steps after which even the longest beam must have let go of the session.
  constexpr int longestBeam = 50;
  const bool& isHeld = Session::instance().isHeld;
  hear(Packet(SHIP_TRAVEL).int32(own.charId).byte(2));
  EXPECT_TRUE(isHeld);
  steps(longestBeam);
  EXPECT_FALSE(isHeld);
}

TEST_F(CharStatesTest, AGuestComesDownInAShip) {
  constexpr int resident = 1;
  // The resident is removed first, so that its arrival is that of somebody new.
  hear(Packet(CHAR_REMOVE).int32(resident));
  Packet arrival(CHAR_ADD);
  server.with([&](practice::Game& game) {
    // A copy: moving the guest to the top of the map leaves the hero in the server's world where
    // it is.
    practice::Hero guest = *game.world.find(resident);
    guest.x = start, guest.y = 0;
    arrival = practice::appearance(guest, practice::Arrival::ship);
  });
  hear(arrival);
  const CharPtr guest = MapThings::instance().findChar(resident);
  ASSERT_TRUE(guest);
  EXPECT_TRUE(guest->inTransport);
  EXPECT_TRUE(waitUntil([&] { return !guest->inTransport && guest->standsOnGround(); }));
  // Both are sent off, but only the guest comes back. Its first ship, still leaving, must not take
  // away the new character with the same id.
  hear(Packet(SHIP_TRAVEL).int32(resident).byte(1));
  hear(Packet(SHIP_TRAVEL).int32(other->charId).byte(1));
  steps(20);
  hear(arrival);  // it comes back before the ship has left
  steps(300);
  EXPECT_FALSE(MapThings::instance().findChar(other->charId)) << "the other ship takes its passenger along";
  const CharPtr again = MapThings::instance().findChar(resident);
  // A different object than before shows that the guest was added anew and that its old self
  // didn't simply stay.
  EXPECT_TRUE(again && again != guest && !again->isAboard());
}
