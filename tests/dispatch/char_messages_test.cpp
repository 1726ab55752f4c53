/*
 * Checks how server messages change characters: points, bag, clothes, attacks, deaths and
 * revivals. Most tests write a payload field by field, hand it to hear without a server, and read
 * the result from the own character or from a second one on the map. Where a hit is still under
 * way, the characters must be updated before its outcome can be seen. The last test uses a
 * connected client instead, because it checks what is sent back.
 */
#include <algorithm>

#include "base/byte_writer.h"
#include "base/guarded.h"
#include "login/login_menu_screen.h"
#include "net/item_type.h"
#include "support/bare_client_test.h"
#include "support/connected_test.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/effect_instance.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/skill/skill_animation.h"

namespace {

// The own character is shared through Char::getOwnChar, while the other one is made anew and added
// to the map, where messages find it by its id. Both start with full health of 100.
class CharMessagesTest : public BareClientTest {
 protected:
  CharMessagesTest() {
    own.charId = 1;
    other->charId = 2;
    own.hp = own.maxHp = other->hp = other->maxHp = 100;
    MapThings::instance().chars.push_back(other);
  }

  // Takes the writer itself and passes its bytes on; it hides the inherited function of the same
  // name, which is therefore called with its class.
  static void hear(ServerCommand command, const ByteWriter& out) { EngineTest::hear(command, out.bytes()); }

  // The other one strikes somebody dead, at once or with a shot that has yet to arrive.
  void kill(int victimId, bool withShot) {
    ByteWriter out;
    out.writeInt(other->charId);
    for (const int value : {0, 1}) out.writeByte(value);
    out.writeInt(victimId);
    for (const int value : {1, withShot ? 1 : 0}) out.writeByte(value);
    out.writeInt(100);
    for (const int value : {1, 0}) out.writeByte(value);
    hear(ServerCommand::PLAYER_ATTACK_PLAYERS, out);
  }

  OwnChar& own = Char::getOwnChar();
  CharPtr other = std::make_shared<Char>();
};

// Writes one filled place of a bag or body list. The 2 announces two options, each a pair of ints.
// An empty place is a lone -1 instead of all this.
void writeItem(ByteWriter& out, int templateId, int quantity) {
  out.writeShort(templateId);
  out.writeInt(quantity);
  out.writeUTF("");
  out.writeUTF("");
  out.writeByte(2);
  for (const int value : {30'000, 1, -1, 0}) out.writeInt(value);  // an option that nobody knows, and none
}

}  // namespace

TEST_F(CharMessagesTest, EveryPointIsKeptWhereItBelongs) {
  // All values differ, so two fields read in the wrong order can't go unnoticed.
  const std::vector<int64_t> amounts{11, 12, 13, 114, 115, 96, 97};
  ByteWriter out;
  for (const int amount : amounts) out.writeInt(amount);
  for (const int value : {6, 20, 21, 1}) out.writeByte(value);  // speed, gains
  out.writeInt(18);
  out.writeInt(19);
  out.writeByte(5);
  out.writeLong(22);
  for (const int value : {100, 23}) out.writeShort(value);
  out.writeByte(4);
  for (int value = 31; value <= 37; value++) out.writeInt(value);
  for (const bool value : {true, false, true, false}) out.writeBoolean(value);
  // Set beforehand, because the message says false for these two: it has to clear flags as well as
  // set them.
  own.hasChillImmunity = own.hasTeleport = true;
  hear(ServerCommand::PLAYER_POINTS, out);
  EXPECT_EQ((std::vector{own.baseHp, own.baseMp, own.baseDamage, own.maxHp, own.maxMp, own.hp, own.mp}),
            amounts);
  EXPECT_EQ(own.speed, 6);
  EXPECT_EQ((std::vector<int64_t>{own.damage, own.defense, own.critical, own.potential}),
            (std::vector<int64_t>{18, 19, 5, 22}));
  EXPECT_EQ((std::vector<int>{own.upgradeFactor, own.baseDefense, own.baseCritical}),
            (std::vector{100, 23, 4}));
  EXPECT_TRUE(own.extendedStats);
  EXPECT_EQ((std::vector{own.damageCut, own.damageReflect, own.dodge, own.hpDrain, own.mpDrain,
                         own.stunCutPercent, own.stunCutSeconds}),
            (std::vector{31, 32, 33, 34, 35, 36, 37}));
  EXPECT_EQ((std::vector{own.hasStunImmunity, own.hasChillImmunity, own.hasInvisibility, own.hasTeleport}),
            (std::vector{true, false, true, false}));
}

TEST_F(CharMessagesTest, TheBagKeepsThingsOfAnUnknownKind) {
  ByteWriter out;
  out.writeByte(0);
  // Four places follow: a thing, an empty place and two more things. The quantity 7 in the last
  // one comes out right only if everything before it was read to its exact length.
  out.writeByte(4);
  writeItem(out, 30'000, 5);
  out.writeShort(-1);
  writeItem(out, 30'001, 6);
  writeItem(out, 30'002, 7);
  hear(ServerCommand::BAG_LIST, out);
  ASSERT_EQ(own.bagItems.size(), 4u);
  EXPECT_FALSE(own.bagItems[1]);
  ASSERT_TRUE(own.bagItems[3]);
  EXPECT_EQ(own.bagItems[3]->quantity, 7);

  // Announces two places but holds one. The bag must still have its four places afterwards, so a
  // list that breaks off may not replace the old one.
  ByteWriter cut;
  cut.writeByte(0);
  cut.writeByte(2);
  writeItem(cut, 30'000, 9);
  hear(ServerCommand::BAG_LIST, cut);
  EXPECT_EQ(own.bagItems.size(), 4u);
  // The cut list was meant to fail, so the error caught from it is removed again.
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(CharMessagesTest, WhatIsSoldInTheShopIsNotWornAgainWhenItCloses) {
  constexpr int soldShirt = 200, triedOn = 300, ofItsRace = 57;
  own.outfit.body = soldShirt;
  own.triedOn.change({-1, triedOn, -1, -1});
  EXPECT_EQ(own.look().body, triedOn);
  // In the order head, body, leg, back, -1 leaves a part as it is: the body stays at 300 from the
  // first change while the other three are set.
  own.triedOn.change({5, -1, 6, 7});
  const Outfit look = own.look();
  EXPECT_EQ(std::tuple(look.head, look.body, look.leg, look.back), std::tuple(5, triedOn, 6, 7));
  // Nothing is worn any more, only head 4 is given. The outfit falls back to the body of the race,
  // 57, while the tried-on body still covers it.
  ByteWriter worn;
  worn.writeByte(0);
  worn.writeShort(4);
  worn.writeByte(0);
  hear(ServerCommand::BODY_LIST, worn);
  EXPECT_EQ(own.look().body, triedOn) << "the shop is still open";
  EXPECT_EQ(own.outfit.body, ofItsRace);
  EXPECT_EQ(own.outfit.head, 4);
}

TEST_F(CharMessagesTest, WhatIsWornIsSeen) {
  constexpr int shirt = 400, trousers = 401, head = 4;
  // The part ids 210 and 220 must reach the outfit through these templates, since the list itself
  // names only the things.
  const auto add = [](int id, int type, int partId) {
    auto kind = std::make_shared<ItemTemplate>(ItemTemplate{.id = id});
    kind->type = type;
    kind->partId = partId;
    ItemTemplateTable::add(kind);
  };
  add(shirt, ItemType::SHIRT, 210);
  add(trousers, ItemType::TROUSERS, 220);
  ByteWriter list;
  list.writeByte(0);
  list.writeShort(head);
  list.writeByte(2);
  writeItem(list, shirt, 1);
  writeItem(list, trousers, 1);
  hear(ServerCommand::BODY_LIST, list);
  EXPECT_EQ(std::tuple(own.outfit.head, own.outfit.body, own.outfit.leg), std::tuple(head, 210, 220));
  ASSERT_EQ(own.bodyItems.size(), 2u);
  // Compared by pointer below: hearing the same list again must keep the very same object, not an
  // equal new one.
  const ItemPtr worn = own.bodyItems[0];
  hear(ServerCommand::BODY_LIST, list);
  EXPECT_EQ(own.bodyItems[0], worn) << "an open menu may speak of it";
}

TEST_F(CharMessagesTest, GoldBarsCountOnlyWhileTheyAreInTheBag) {
  constexpr int goldBar = 457;
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = goldBar}));
  ByteWriter bag;
  bag.writeByte(0);
  bag.writeByte(1);
  writeItem(bag, goldBar, 5);
  hear(ServerCommand::BAG_LIST, bag);
  EXPECT_EQ(own.goldBarCount(), 5);

  for (const int left : {3, 0}) {
    ByteWriter sold;
    // Kind 2 changes a single place: place 0 and its new quantity. Kind 0 above brings the whole
    // bag.
    sold.writeByte(2);
    sold.writeByte(0);
    sold.writeInt(left);
    hear(ServerCommand::BAG_LIST, sold);
    EXPECT_EQ(own.goldBarCount(), left);
  }
  EXPECT_FALSE(own.bagItems[0]);
}

// The victim is a third character, neither the attacker nor the player, so the player must stay
// unaffected.
TEST_F(CharMessagesTest, OnlyTheOwnDeathTakesTheControls) {
  const auto third = std::make_shared<Char>();
  third->charId = 3;
  third->hp = third->maxHp = 100;
  MapThings::instance().chars.push_back(third);
  kill(third->charId, false);
  EXPECT_EQ(third->state, CharState::Dying);
  EXPECT_FALSE(own.hasFallen);
}

TEST_F(CharMessagesTest, AShotThatCanNoLongerArriveHitsAtOnce) {
  const SkillAnimation throwing;
  // Also lets go of the test's own pointer, so this pointer no longer keeps the shooter alive
  // after it has left the map.
  const auto leavesTheMap = [](CharPtr& shooter) {
    ByteWriter leaves;
    leaves.writeInt(shooter->charId);
    hear(ServerCommand::CHAR_REMOVE, leaves);
    shooter.reset();
  };
  const auto throwsNothing = [](CharPtr& shooter) { shooter->skillPlay.end(); };
  const auto sleeps = [](CharPtr& shooter) { shooter->isAsleep = true; };
  const auto dies = [](CharPtr& shooter) { shooter->state = CharState::Dead; };
  // The plus turns each lambda into a plain function pointer, which gives them one common type.
  // leavesTheMap has to come last, as it empties the pointer that the start of each round uses.
  for (void (*const what)(CharPtr&) : {+throwsNothing, +sleeps, +dies, +leavesTheMap}) {
    own.revive();
    other->isAsleep = false;
    other->state = CharState::Stand;
    // An animation in progress makes the shooter look as if it were still throwing, so the hit
    // waits for it.
    other->skillPlay.anim = &throwing;
    kill(own.charId, true);
    // Being updated is not enough to fall: the death is settled, but the shot is still on its way.
    own.update();
    EXPECT_TRUE(own.isDoomed());
    EXPECT_FALSE(own.isDown());
    what(other);
    if (other) other->update();
    own.update();
    EXPECT_TRUE(own.isDown());
  }
}

TEST_F(CharMessagesTest, AShotThatKilledKillsNobodyWhoWasRevived) {
  // The other one is shooter and victim at once, and dies by a shot that arrives during the
  // updates.
  kill(other->charId, true);
  for (int step = 0; step < 100; step++) other->update();
  ASSERT_EQ(other->state, CharState::Dead);

  ByteWriter revival;
  revival.writeByte(static_cast<int>(CharSub::CHAR_REVIVE));
  // Back with 50 of 100 health. The hit of 1 below must leave 49 and a standing character; a
  // leftover of the deadly shot would kill it again.
  for (const int value : {other->charId, 50, 100}) revival.writeInt(value);
  for (const int value : {70, 80}) revival.writeShort(value);
  hear(ServerCommand::SUB_COMMAND, revival);
  PendingHit::land(other->takeHit(1));
  EXPECT_EQ(other->hp, 49);
  EXPECT_EQ(other->state, CharState::Stand);
}

TEST_F(CharMessagesTest, ANewBackPartTakesTheEffectOfTheOldOneAway) {
  const auto wear = [&](int backPart) {
    ByteWriter out;
    out.writeInt(other->charId);
    // 230 doesn't fit a signed byte and would read as -26, so the id checked below also shows that
    // the byte is taken as unsigned.
    out.writeByte(backPart);
    hear(ServerCommand::CHAR_BACK_PART, out);
  };
  wear(230);
  ASSERT_EQ(other->bodyEffects.size(), 1u);
  EXPECT_EQ(other->bodyEffects[0]->id, 230);
  wear(0);
  EXPECT_TRUE(other->bodyEffects.empty());
}

TEST_F(CharMessagesTest, AnAttackOnPlayersAloneIsShown) {
  ByteWriter out;
  out.writeInt(other->charId);
  out.writeByte(0);
  // With no mobs listed, the player's id follows directly and must still be found.
  out.writeByte(0);  // mobs
  out.writeInt(own.charId);
  hear(ServerCommand::PLAYER_ATTACK_N_P, out);
  ASSERT_EQ(other->hitTargets.size(), 1u);
  EXPECT_EQ(other->hitTargets[0].lock(), Char::ownCharPtr());
}

TEST_F(CharMessagesTest, WhoIsRevivedAtAPointCanMoveAgain) {
  ByteWriter death;
  death.writeByte(0);
  death.writeShort(50);
  death.writeShort(50);
  hear(ServerCommand::ME_DIE, death);
  EXPECT_FALSE(own.takesMoves());

  ByteWriter life;
  // The message gives only a place, yet health must be full again afterwards.
  life.writeInt(own.charId);
  life.writeShort(70);
  life.writeShort(80);
  hear(ServerCommand::CHAR_REVIVE_AT, life);
  EXPECT_TRUE(own.takesMoves());
  EXPECT_EQ(own.hp, own.maxHp);
  EXPECT_EQ(std::pair(own.x, own.y), std::pair(70, 80));
}

TEST_F(CharMessagesTest, AnEnemyMayBeFoughtUntilThePeaceComes) {
  ByteWriter enemy;
  enemy.writeInt(other->charId);
  EXPECT_FALSE(own.mayFight(*other));
  hear(ServerCommand::CUU_SAT_TARGET, enemy);
  EXPECT_TRUE(own.mayFight(*other));
  EXPECT_EQ(own.focus.character.lock(), other);
  // Carries no payload: it ends the fight without naming the enemy.
  hear(ServerCommand::CLEAR_CUU_SAT, ByteWriter());
  EXPECT_FALSE(own.mayFight(*other));
}

using ItemQuestionTest = ConnectedTest;

TEST_F(ItemQuestionTest, AYesUsesOrDropsTheThingThatWasAskedAbout) {
  TextTable::instance().load(0);
  // The kind asked about and the action sent on a yes differ: 0 leads to 3 and 1 leads to 2. The
  // other two bytes come back as place 1 and index 5.
  for (const auto& [kind, action] : {std::pair{0, 3}, {1, 2}}) {
    ByteWriter out;
    for (const int value : {kind, 1, 5}) out.writeByte(value);
    out.writeUTF("Chắc chưa?");
    hear(ServerCommand::USE_ITEM, out.bytes());
    steps(1);
    // The result is dropped on purpose: earlier requests are taken out here, so the list below
    // holds only what the yes has sent.
    asked();
    tap("Có");
    EXPECT_EQ(asked(), std::vector{"useItem action=" + std::to_string(action) + " index=5 place=1"});
  }
}
