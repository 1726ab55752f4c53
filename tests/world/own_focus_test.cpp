/*
 * These tests check what the player's own character has in focus: a mob, an NPC, another character
 * or an item. Left alone, the focus goes to the nearest thing in reach and ends when the player
 * moves away. The tab key chooses among all that is in the picture, and such a choice lasts
 * longer. Each test places things around the player, lets the world run a few steps so that the
 * focus can settle, and then looks at it.
 */
#include <set>

#include "support/world_test.h"
#include "world/item/ground_item.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill_animation.h"

namespace {

// What the player's own character points at.
class OwnFocusTest : public WorldTest {
 protected:
  enum Kind { NOTHING, MOB, NPC, CHARACTER, ITEM };
  // Asks in a fixed order, so with several set it names just the first; countFocuses() is there to
  // reveal that.
  Kind focus() const {
    return own.focus.mob         ? MOB
           : own.focus.npc       ? NPC
           : own.focus.character ? CHARACTER
           : own.focus.item      ? ITEM
                                 : NOTHING;
  }

  using Things = std::set<MapTargetPtr>;
  // Mobs and characters both come from attackTarget(). With nothing in focus the result is a null
  // pointer, which a set can hold like any other entry.
  MapTargetPtr inFocus() const {
    if (const MapTargetPtr target = own.focus.attackTarget()) return target;
    if (const NpcPtr npc = own.focus.npc.lock()) return npc;
    return own.focus.item.lock();
  }

  int countFocuses() const {
    return (own.focus.mob ? 1 : 0) + (own.focus.npc ? 1 : 0) + (own.focus.character ? 1 : 0) +
           (own.focus.item ? 1 : 0);
  }

  void addNpc(int x) {
    things.npcs.push_back(std::make_shared<NpcChar>(0, CharState::Stand, x, GROUND, 0, 0));
    things.npcs.back()->tmpl = std::make_shared<NpcTemplate>();
  }
  void addItem(int x) { things.items.push_back(GroundItem::makePlaced(-1, 3, 20, x, GROUND, 0)); }

  void goTo(int x) {
    own.x = own.sentX = x;
    steps(6);
  }
};

}  // namespace

TEST_F(OwnFocusTest, ItIsWhatIsInReachAndEndsBehindThePlayer) {
  learnSkill(0);
  const int start = own.x;
  constexpr int apart = 200;
  addNpc(start);
  addItem(start + apart);
  addMob(start + 2 * apart);
  addChar(5, start + 3 * apart);
  int x = start;
  // The kinds are listed in the order in which they stand, 200 apart. Halfway between two of them,
  // both are 100 away and out of reach.
  for (const Kind kind : {NPC, ITEM, MOB, CHARACTER}) {
    SCOPED_TRACE(kind);
    goTo(x);
    EXPECT_EQ(focus(), kind);
    goTo(x + apart / 2);
    EXPECT_EQ(focus(), NOTHING);
    x += apart;
  }
}

TEST_F(OwnFocusTest, OnlyTheNearestThingHasIt) {
  learnSkill(0);
  addMob(own.x + 30);
  const MobPtr near = addMob(own.x + 15);
  addMob(own.x + 45);
  steps(6);
  EXPECT_EQ(own.focus.mob.lock(), near);
  const struct {
    int npc, item, mob, person;
    Kind nearest;
  } cases[]{{10, 20, 30, 40, NPC}, {40, 10, 20, 30, ITEM}, {30, 40, 10, 20, MOB}};
  for (const auto& now : cases) {
    SCOPED_TRACE(now.nearest);
    // Things and focus are both emptied, so that nothing found in the case before can be kept.
    things.clear();
    own.focus.clear();
    addNpc(own.x + now.npc);
    addItem(own.x + now.item);
    addMob(own.x + now.mob);
    addChar(5, own.x + now.person);
    steps(6);
    EXPECT_EQ(focus(), now.nearest);
    EXPECT_EQ(countFocuses(), 1);
  }
  // The things of the last case still stand around the player, and the person among them has not
  // been put into a duel.
  own.fightMode = FightMode::DUEL;
  steps(6);
  EXPECT_EQ(countFocuses(), 0) << "in a duel only the other one counts";
  things.clear();
  addItem(own.x + 10);
  steps(6);
  EXPECT_EQ(countFocuses(), 0);
}

TEST_F(OwnFocusTest, WhatThePlayerChoseKeepsItWhileItIsInThePicture) {
  learnSkill(0);
  const MobPtr chosen = addMob(own.x + 150), near = addMob(own.x + 20);
  // Tab may reach the nearer mob first, so it is pressed until the far one has the focus, five
  // times at most.
  for (int i = 0; i < 5 && own.focus.mob.lock() != chosen; i++) press("tab");
  steps(20);
  EXPECT_EQ(own.focus.mob.lock(), chosen);
  chosen->y = Camera::instance().y + Camera::instance().height;  // at the lower edge one sees all but its feet
  steps(6);
  EXPECT_EQ(own.focus.mob.lock(), chosen);
  chosen->x = own.x + 2000;
  steps(6);
  EXPECT_EQ(own.focus.mob.lock(), near);
  // The chosen mob kept the focus at this same distance of 150. This one was found by nearness, so
  // it loses it.
  near->x = own.x + 150;
  steps(6);
  EXPECT_EQ(focus(), NOTHING) << "and from now on it is the nearest again";

  const CharPtr other = addChar(5, own.x + 150);
  press("tab");
  EXPECT_EQ(own.focus.character.lock(), other);
  other->invisible = true;
  steps(6);
  EXPECT_EQ(focus(), NOTHING);
}

TEST_F(OwnFocusTest, AStrikeLeavesItWhereItIsForAWhile) {
  constexpr int pause = 200;
  learnSkill(0);
  addMob(own.x + 20);
  steps(6);
  // The animation has to outlive the strike, which is given its address. Its three empty frames
  // are over within the ten steps below.
  const SkillAnimation anim{.frames = std::vector<SkillAnimFrame>(3)};
  own.startSkillAnimation(&anim, false);
  steps(10);
  ASSERT_FALSE(own.skillPlay.anim);
  // The mob is now 150 - 20 = 130 away, farther than the 100 at which the focus ends without a
  // strike.
  goTo(own.x + 150);
  EXPECT_EQ(focus(), MOB);
  steps(pause);
  EXPECT_EQ(focus(), NOTHING);
}

TEST_F(OwnFocusTest, TheTabulatorGoesThroughAllThatIsInThePicture) {
  learnSkill(0);
  for (const int apart : {0, 5}) {
    addNpc(own.x + 30 + apart);
    addItem(own.x + 60 + apart);
    addMob(own.x + 90 + apart);
  }
  const CharPtr other = addChar(5, own.x + 120);
  other->hp = other->maxHp = 10;
  const auto round = [&](int count) {
    Things seen;
    for (int i = 0; i < count; i++) {
      press("tab");
      seen.insert(inFocus());
    }
    return seen;
  };
  const auto everything = [&] {
    Things all(things.npcs.begin(), things.npcs.end());
    all.insert(things.items.begin(), things.items.end());
    all.insert(things.mobs.begin(), things.mobs.end());
    all.insert(other);
    return all;
  };
  // Two each of NPCs, items and mobs plus one character make seven, so seven presses have to reach
  // a different one each time. Without the mobs, five are left.
  EXPECT_EQ(round(7), everything());
  things.mobs.clear();
  EXPECT_EQ(round(5), everything());

  own.fightMode = other->fightMode = FightMode::DUEL;
  EXPECT_EQ(round(2), Things{other}) << "in a duel only the other one counts";
  const MobPtr pet = addMob(own.x + 90);
  pet->isPet = true;
  // The pet is tied to its owner by carrying the owner's charId as its index.
  pet->mobIndex = other->charId;
  EXPECT_EQ(round(2), (Things{pet, other})) << "and its pet";
  things.mobs.clear();
  // The opponent is now far outside the picture, so a press finds nothing and the set holds a
  // single null pointer.
  other->x += 2000;
  EXPECT_EQ(round(1), Things{nullptr});
}
