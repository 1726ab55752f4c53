/*
 * Sends the client one message after another and compares the state that each leaves with values
 * chosen to be told apart. The fixture sets up the own character with id 1, another with id 7 and
 * a mob at index 0, and most checks go through expectToKnow, which takes a table of packets,
 * readers and expected values. The rows of a table run in order on the same objects, so many rely
 * on what earlier ones left behind. Some readers also change state to prepare the next row, so
 * moving or removing a row can alter the results after it.
 */
#include <functional>
#include <utility>

#include "collection/info_entry.h"
#include "collection/radar.h"
#include "graphics/effect_data.h"
#include "net/hold_order.h"
#include "net/item_type.h"
#include "net/skill_kind.h"
#include "net/skill_phase.h"
#include "net/trade_step.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "play/world_screen.h"
#include "practice/packet.h"
#include "support/bare_client_test.h"
#include "world/char/char_effect.h"
#include "world/char/clan.h"
#include "world/char/companion_pet.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_list.h"
#include "world/effects/effect_skill.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/mob/effect_boss.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/gorvo.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"

using practice::Packet;
using enum ServerCommand;

namespace {

using Values = std::vector<int64_t>;

// Builds an order aimed at a character. When one character ties another, the id given here is the
// one who ties, and the caller appends the id of the tied one; the order that ends it names the
// tied one here.
Packet hold(int order, int state, int charId) {
  return Packet(SKILL_HOLD, order).byte(HoldOrder::ON_CHARACTER).byte(state).int32(charId);
}

// Each value of a message stands afterwards where the client looks for it.
struct ValuesTest : BareClientTest {
  // The ids and places set here are what the packets refer to. The own character stands at x 100
  // and the mob at 300, which decides the directions expected later, and a focus or target in a
  // message is found through the lists in things.
  ValuesTest() {
    own.charId = 1;
    other->charId = 7;
    own.x = 100, own.y = 200;
    things.chars = {other};
    // Templates are looked up by index, and 70 is the highest one used by a test. Each gets its id
    // and an empty set of sprites before the first mob is made from it.
    Mob::shared().mobTemplates.resize(80);
    for (int id = 0; id < 80; id++) {
      Mob::shared().mobTemplates[id].id = id;
      Mob::shared().mobTemplates[id].spriteData = std::make_shared<EffectData>();
    }
    mob = addMob(0);
    // Two of each, so that index 1 is valid in messages that name a skill animation or a class.
    GameTables::instance().skillAnimations.resize(2);
    GameTables::instance().charClasses = {std::make_shared<CharClass>(), std::make_shared<CharClass>()};
  }

  // The index is the number of mobs already there, so it equals the place in the list, and
  // messages name a mob by it. createMapMob chooses the type of the object by the template: number
  // 70 gives an EffectBoss, as one test relies on. The place 300, 200 is also where a mob that has
  // been moved goes back to in that test.
  MobPtr addMob(int templateId) {
    Mob::Record record;
    record.index = static_cast<int>(things.mobs.size());
    record.templateId = templateId;
    record.hp = record.maxHp = 50;
    record.x = 300, record.y = 200;
    record.state = MobState::Stand;
    things.mobs.push_back(Mob::createMapMob(record));
    return things.mobs.back();
  }

  // One row of a table: what is heard, how to read the state afterwards, and what the reading
  // should give. The reader runs after the message, not when the table is built.
  struct News {
    Packet message;
    std::function<Values()> told;
    Values expected;
  };
  // Makes a reader from the fields themselves. It keeps references, so it sees the values as they
  // are after the message, but the objects that hold the fields must outlive the table and stay in
  // place. For an object that a message creates or replaces, such as an item in the bag, the rows
  // use a lambda that looks it up again.
  template <class... Fields>
  static std::function<Values()> of(const Fields&... fields) {
    return [&] { return Values{static_cast<int64_t>(fields)...}; };
  }
  // Hears the rows strictly in order and goes on after a mismatch, so one failed row can bring
  // down later rows that build on it. The first failure is the one to look at.
  static void expectToKnow(const std::vector<News>& news) {
    for (const News& each : news) {
      // The place of the row in its table, counted from 0, taken from the distance to the first
      // element. It has to be a reference into the vector for this; a copy in the loop would give
      // a meaningless number.
      const int number = static_cast<int>(&each - news.data());
      SCOPED_TRACE("message " + std::to_string(number) + ", command " +
                   std::to_string(static_cast<int>(each.message.command())));
      hear(each.message);
      EXPECT_EQ(each.told(), each.expected);
    }
  }

  OwnChar& own = Char::getOwnChar();
  MapThings& things = MapThings::instance();
  // Also put into things.chars by the constructor, so that messages with id 7 find this very
  // object.
  const CharPtr other = std::make_shared<Char>();
  MobPtr mob;
};

}  // namespace

TEST_F(ValuesTest, OfAnotherCharacter) {
  // What body and legs become when the server sends -1 for them, for a character of race 2, as the
  // info message makes this one.
  constexpr int usualBody = 57, usualLegs = 58;
  other->transformPose = true;  // while it transforms
  const auto about = [](CharSub what) { return Packet(SUB_COMMAND, what).int32(7); };
  // Four values in a row from one start: with 40 the health is 40, its maximum 41 and the two
  // regeneration values 42 and 43. The first two take four bytes and the others two.
  const auto vitals = [&](CharSub what, int first) {
    return about(what).int32(first).int32(first + 1).int16(first + 2).int16(first + 3);
  };
  const auto toldVitals = of(other->hp, other->maxHp, other->hpRegen, other->mpRegen);
  const auto clothes = of(other->outfit.head, other->outfit.body, other->outfit.leg);
  const auto effects = [&] { return Values{std::ssize(other->bodyEffects)}; };
  // Type 0 adds an effect to the character; the rows below remove it by its id with type 1, or
  // clear the list with type 2.
  const auto effect = [](int id) {
    return Packet(CHAR_TIMED_EFFECT, 0).int32(7).int16(id).byte(2).byte(-1).int16(1).byte(1);
  };
  // The whole description of a character, with its health left open so that the same message can
  // also bring a dead one. The clan id of -2 switches the aura effects off, and the back part of
  // 230 shows that the byte is read without a sign. The group that begins with 1 and 14 is a
  // single timed bonus.
  const auto infoWith = [&](int hp) {
    Packet info = about(CharSub::CHAR_INFO_UPDATE).int32(-2).byte(21).flag(true).byte(1).byte(1).byte(2);
    info.int16(22).text("Mây").amount(hp).amount(24).int16(25).int16(26).byte(230).byte(0);
    info.int16(28).int16(29).int16(30).int16(31).byte(1).byte(14).int32(0).int32(9000).int16(0);
    return info.int16(32).byte(33).int16(34);
  };
  const Packet info = infoWith(23);
  // Heard once before the table, which repeats it twice. A repeated description must replace the
  // timed bonus and the effect, not add to them, so both counts are still 1.
  hear(info);
  Packet release = Packet(SPECIAL_SKILL, SkillPhase::FLY);
  // The target list at the end holds one character, id 1. The effect that comes of this message
  // has to start at x 58 and carry that target.
  release.int32(7).int16(26).int16(58).int16(59).int16(900).int16(0).byte(0).byte(1).byte(1).int32(1);
  // Later rows lean on earlier ones. The body effects show it well: one is left from the
  // description, effect 48 makes two, its removal one, effect 49 two again, and clearing leaves
  // none. Likewise flag 3 gets picture 45 while the other character wears it, and the own
  // character then receives that picture together with the flag, without a second message about
  // it. In the row with ids 99 and 7, the int64 fills the eight bytes of place and health of a
  // character who is not on the map, so that the record of 7 is still read correctly.
  expectToKnow({
      {info,
       of(other->clanId, other->noAuraEffects, other->levelIndex, other->invisible, other->fightMode,
          other->race, other->outfit.head, other->hp, other->maxHp, other->outfit.body, other->outfit.leg,
          other->outfit.back, other->x, other->y, other->hpRegen, other->mpRegen, other->auraId,
          other->setEffectId, other->hatId),
       {-2, true, 21, true, 1, 2, 22, 23, 24, 25, 26, 230, 28, 29, 30, 31, 32, 33, 34}},
      {info,
       [&] {
         return Values{std::ssize(other->timedBonuses), std::ssize(other->bodyEffects)};
       },
       {1, 1}},
      {infoWith(0), of(other->state), {CharState::Dead}},
      {about(CharSub::CHAR_SPEED).byte(9), of(other->speed), {9}},
      {about(CharSub::CHAR_HP).int32(10).int32(11), of(other->hp, other->maxHp), {10, 11}},
      {vitals(CharSub::CHAR_VITALS, 40), toldVitals, {40, 41, 42, 43}},
      {vitals(CharSub::CHAR_VITALS_AND_SPARE, 50), toldVitals, {50, 51, 52, 53}},
      {vitals(CharSub::CHAR_VITALS_AND_BODY, 60).int16(-1),
       of(other->hp, other->maxHp, other->hpRegen, other->mpRegen, other->outfit.body),
       {60, 61, 62, 63, usualBody}},
      {vitals(CharSub::CHAR_VITALS_AND_LEG, 70).int16(-1), toldVitals, {70, 71, 72, 73}},
      {vitals(CharSub::CHAR_VITALS, 40), clothes, {22, usualBody, usualLegs}},
      {about(CharSub::CHAR_HP_HIT).amount(80).byte(2).amount(81),
       [&] {
         // Reading also resets the hurt ticks, so that the later row with a health of 79 proves
         // that its own message sets them again. The attack in between takes 6 from the 80 left
         // here, which gives 74.
         return Values{other->hp, other->maxHp, std::exchange(other->hurtTicks, 0) > 0};
       },
       {80, 81, true}},
      {Packet(PLAYER_ATTACK_PLAYERS).int32(1).int16(0).int32(7).byte(1).byte(0).amount(6).int16(0),
       of(other->hp),
       {74}},
      {Packet(CHAR_HP_CHANGE).int32(7).amount(79).amount(1),
       [&] {
         return Values{other->hp, other->hurtTicks > 0};
       },
       {79, true}},
      {Packet(RADAR_CARDS, 4).int32(7).int16(35).byte(36), of(other->auraId, other->setEffectId), {35, 36}},
      {Packet(CHAR_SCALE).int32(7).byte(37), of(other->barPercent), {37}},
      {Packet(GOTO_PLAYER, 2).int32(99).int64(0).int32(7).int16(38).int16(39).int32(40),
       of(other->x, other->y, other->hp),
       {38, 39, 40}},
      {Packet(TRANSFORM, 0).int32(7).int16(41).int16(42).int16(43).byte(1), clothes, {41, 42, 43}},
      {Packet(TRANSFORM, 0).int32(7).int16(41).int16(42).int16(43).byte(1),
       of(other->transformKind, other->noBlink, other->transformPose),
       {1, true, false}},
      {Packet(TRANSFORM, -1).int32(7), of(other->transformKind, other->noBlink), {0, false}},
      {Packet(CHAR_CLAN_ID).int32(7).int32(44),
       [&] {
         // The aura effects are still off from the clan id of -2 in the description, as joining
         // clan 44 leaves them so. They are set to false after the reading, so the next row can
         // show that -2 switches them off by itself.
         return Values{other->clanId, std::exchange(other->noAuraEffects, false)};
       },
       {44, true}},
      {Packet(CHAR_CLAN_ID).int32(7).int32(-2), of(other->noAuraEffects), {true}},
      {Packet(FLAG_STATE, 1).int32(7).byte(3), of(other->teamFlag), {3}},
      {Packet(FLAG_STATE, 2).byte(3).int16(45), of(other->flagIcon), {45}},
      {Packet(FLAG_STATE, 1).int32(1).byte(3), of(own.teamFlag, own.flagIcon), {3, 45}},
      {Packet(FLAG_STATE, 2).byte(3).int16(46), of(own.flagIcon), {46}},
      {Packet(CHAR_FOLLOWER).int32(7).byte(1).int16(47),
       [&] { return Values{other->companionPet ? other->companionPet->imageId : -1}; },
       {47}},
      {Packet(CHAR_FOLLOWER).int32(7).byte(0),
       [&] { return Values{other->companionPet != nullptr}; },
       {false}},
      {effect(48), effects, {2}},
      {Packet(CHAR_TIMED_EFFECT, 1).int32(7).int16(48), effects, {1}},
      {effect(49), effects, {2}},
      {Packet(CHAR_TIMED_EFFECT, 2).int32(7), effects, {0}},
      {Packet(SPECIAL_SKILL, SkillPhase::RECHARGE).int32(7).int16(0), of(other->recharging), {true}},
      {Packet(SPECIAL_SKILL, SkillPhase::RECHARGE_ENDS).int32(7).int16(0), of(other->recharging), {false}},
      {Packet(SPECIAL_SKILL, SkillPhase::POSE).int32(7).int16(1),
       [&] { return Values{other->skillPlay.anim != nullptr}; },
       {true}},
      {Packet(MOVE_FAST).int32(1).int16(150).int16(51).int32(7), of(other->x, other->y), {150, 51}},
      {Packet(PLAYER_ATTACK_N_MOBS).int32(7).byte(1).byte(0),
       [&] {
         // The character stands at 150 after the fast move and the mob at 300, so it turns right,
         // which is 1.
         return Values{other->focus.mob.lock() == mob, std::ssize(other->hitTargets), other->direction};
       },
       {true, 1, 1}},
      {Packet(PLAYER_ATTACK_N_P).int32(7).byte(1).byte(2).byte(0).byte(0).int32(1),
       [&] {
         // Two mobs and one character make three targets; the same mob is named twice and counts
         // twice. The focus goes to the character and the mob is let go. The own character is at
         // 100, left of 150, so the direction becomes -1.
         return Values{other->focus.mob.lock() != nullptr, other->focus.character.lock() == own.self(),
                       std::ssize(other->hitTargets), other->direction};
       },
       {false, true, 3, -1}},
      {Packet(SPECIAL_SKILL, SkillPhase::HEAT).int32(7).int16(0).int16(800),
       of(other->charge.limitMs),
       {2800}},
      {Packet(SPECIAL_CHAR_STATE, 1).int32(7).int16(152).int16(153),
       of(other->x, other->y, other->captured),
       {152, 153, true}},
      {Packet(SPECIAL_CHAR_STATE, 0).int32(7), of(other->captured), {false}},
      {Packet(SPECIAL_CHAR_STATE, 3).byte(54), of(WorldScreen::shared().gorvoGauge), {54}},
      {Packet(TRANSFORM, -1).int32(7), [&] { return other->charge.end(), Values{other->race = 1}; }, {1}},
      {Packet(SPECIAL_SKILL, SkillPhase::CHARGE).int32(7).int16(55).int16(900),
       of(other->charge.kind, other->charge.limitMs),
       {Charge::BEAM, 900}},
      {Packet(PLAYER_ATTACK_N_MOBS).int32(7).byte(1).byte(0),
       [&] { return Values{other->charge.isGrowing()}; },
       {false}},
      {about(CharSub::CHAR_REVIVE).amount(61).amount(62).int16(163).int16(64),
       of(other->hp, other->maxHp, other->x, other->y, other->state),
       {61, 62, 163, 64, CharState::Stand}},
      {about(CharSub::CHAR_PK_TYPE).byte(FightMode::DUEL),
       [&] {
         // A duel with the other character also puts the own focus on it, without the player
         // choosing it.
         return Values{other->fightMode, own.focus.character.lock() == other};
       },
       {FightMode::DUEL, true}},
      {hold(HoldOrder::START, HoldOrder::SHIELDED, 7), of(other->isShielded), {true}},
      {hold(HoldOrder::END, HoldOrder::SHIELDED, 7), of(other->isShielded), {false}},
      {hold(HoldOrder::START, HoldOrder::FLASHING, 7), of(other->flashOnce), {true}},
      {Packet(SHIP_TRAVEL).int32(7).byte(2), of(other->hiddenByEffect), {true}},
      {Packet(CHAR_HP_CHANGE).int32(7).amount(56).amount(0).flag(false).byte(57),
       [] { return Values{EffectList::instance().findById(57) != nullptr}; },
       {true}},
      {Packet(SPECIAL_SKILL, SkillPhase::HEAT).int32(7).int16(0).int16(800),
       [&] {
         // The charge was ended in an earlier row, so a start time above zero and a running
         // animation come from messages after that.
         return Values{other->charge.startedAt > 0, other->skillPlay.anim != nullptr};
       },
       {true, true}},
      {Packet(SPECIAL_SKILL, SkillPhase::FLASH).int32(7).int16(1).byte(0).byte(0),
       [&] { return Values{other->skillPlay.anim != nullptr}; },
       {true}},
      {release,
       [] {
         // The released skill may lie in any of the three layers, and other effects may be there
         // too. The first one with a target is taken. If there is none, the empty list differs
         // from the expected one and the row fails without reading a missing target.
         for (const auto* list : {&EffectLayers::instance().front, &EffectLayers::instance().middle,
                                  &EffectLayers::instance().behind}) {
           for (const auto& effect : *list) {
             if (!effect->targets.empty()) return Values{effect->x, effect->targets[0]->targetId};
           }
         }
         return Values{};
       },
       {58, 1}},
      {Packet(CUU_SAT_START).int32(7),
       [&] {
         // The message names the one who is hunted from the own side, and it ties both: the own
         // focus is set and locked, and the other character gets the own id, 1, as its enemy.
         return Values{own.focus.character.lock() == other, other->enemyId, Char::shared().focusLock};
       },
       {true, 1, true}},
      {Packet(CLEAR_CUU_SAT).int32(7), [&] { return Values{own.mayFight(*other)}; }, {false}},
  });
}

TEST_F(ValuesTest, OfEverybodyAreOfTheOwnCharacterToo) {
  // Added to the list by hand under id 9, because the last row needs a Gorvo that can be updated
  // directly.
  const auto gorvo = std::make_shared<Gorvo>();
  gorvo->charId = 9;
  things.chars.push_back(gorvo);
  // Both characters get a pet from template 1 before the table starts. One row sends the own pet
  // against the mob, and another lets the pet of character 7 strike the own character, which takes
  // 5 from a health of 40 and leaves 35.
  for (const int owner : {1, 7}) hear(Packet(COMPANION_MOB, 0).int32(owner).int16(1).amount(33));
  const auto ties = [&] { return Values{own.rope.is(other.get())}; };
  expectToKnow({
      {Packet(CHAT).int32(1).text("Chào"), [&] { return Values{own.speech != nullptr}; }, {true}},
      {Packet(SUB_COMMAND, CharSub::CHAR_VITALS).int32(1).int32(40).int32(41).int16(42).int16(43),
       of(own.hp, own.maxHp, own.hpRegen, own.mpRegen),
       {40, 41, 42, 43}},
      {Packet(RADAR_CARDS, 4).int32(1).int16(44).byte(45), of(own.auraId, own.setEffectId), {44, 45}},
      {Packet(CHAR_BACK_PART).int32(1).byte(46), of(own.outfit.back), {46}},
      {Packet(MOVE_FAST).int32(7).int16(147).int16(148).int32(1), of(own.x, own.y), {147, 148}},
      {hold(HoldOrder::START, HoldOrder::TIED, 7).int32(1), ties, {true}},
      {hold(HoldOrder::END, HoldOrder::TIED, 1), ties, {false}},
      {Packet(PET_ATTACK_MOB).int32(1).byte(0),
       [&] { return Values{things.findPet(1)->targetMob.lock() == mob}; },
       {true}},
      {Packet(COMPANION_MOB, 2).int32(7).int32(1).amount(5), of(own.hp), {35}},
      {Packet(SPECIAL_CHAR_STATE, 2).int32(9).int32(1),
       [&] {
         // The message only starts the capture. The own character counts as captured once the
         // Gorvo has gone through its updates, for which fifty are enough.
         for (int i = 0; i < 50; i++) gorvo->update();
         return Values{own.captured};
       },
       {true}},
  });
}

TEST_F(ValuesTest, OfTheOwnCharacter) {
  // Needed before the table: rows change the id of this clan and fill in a task with the same id,
  // 20.
  own.clan = std::make_shared<Clan>();
  own.task = std::make_shared<Task>(Task{20});
  // Punches have template 2 and kicks template 1, against the order in which they are learnt. This
  // tells an order by template apart from the order of the message.
  SkillTemplate* const punches = SkillTable::keep(
      std::make_unique<SkillTemplate>(SkillTemplate{.templateId = 2, .kind = SkillKind::STRIKE}));
  SkillTemplate* const kicks = SkillTable::keep(
      std::make_unique<SkillTemplate>(SkillTemplate{.templateId = 1, .kind = SkillKind::STRIKE}));
  const auto makeSkill = [](SkillTemplate* tmpl, int id) {
    return SkillTable::add(std::make_unique<Skill>(Skill{.tmpl = tmpl, .id = id, .cooldown = 5000}));
  };
  Skill &punch = *makeSkill(punches, 3), &kick = *makeSkill(kicks, 5);
  // A second skill of the punches' template, so that an update from 3 to 4 has something to
  // exchange. It must be in the table already, because the message carries only its id.
  makeSkill(punches, 4);
  // Lists the current skill, then the skills, then the slots, in one row of ids. After skills 3
  // and 5 are loaded it reads 3, then 5 and 3, then 3 and 5: the skills follow the template
  // numbers, while the slots keep the order of the message. The update to 4 has to replace 3 in
  // all three places, which gives 4, 5, 4, 4, 5.
  const auto toldSkills = [&] {
    Values ids{own.currentSkill->id};
    for (const Skill* skill : own.skills) ids.push_back(skill->id);
    for (const Skill* skill : own.skillSlots) ids.push_back(skill->id);
    return ids;
  };
  const SkillBar& bar = SkillBar::instance();
  // Keeps a reference to the slots of the bar and reads them when the row is checked. An empty
  // slot shows as -1, which no skill here has as its id.
  const auto onBar = [](const SkillBar::Slots& slots) {
    return [&slots] { return Values{slots[0] ? slots[0]->id : -1, slots[1] ? slots[1]->id : -1}; };
  };
  // Keeps the own character from moving until the transform message ends the pose; a later row
  // checks that it takes moves again.
  own.transformPose = true;
  const auto thing = [](int type) {
    auto item = std::make_shared<Item>();
    item->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = 5, .type = type});
    return item;
  };
  // One ordinary item and one that belongs to a task. When the task is cleared, the second has to
  // go and the first has to stay in its place.
  own.bagItems = {thing(0), thing(ItemType::TASK_ITEM)};
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = 6}));
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = 7}));
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = 8, .type = ItemType::BEAN}));
  // Details for the item in bag slot 0, which turn it into template 6 with a quantity of 11. The
  // option here is a byte and an int16, whereas the lists of bag, box and trade send two int32 for
  // it, so the two forms cannot be exchanged.
  Packet detail(ITEM_DETAIL, 1);
  detail.byte(0).int16(6).int32(11).text("").text("").byte(1).byte(12).int16(13);
  // Health and mana start far below their limits, so 90 and 91 can only be read after something
  // has filled them up.
  own.hp = own.mp = 1, own.maxHp = 90, own.maxMp = 91;
  // Gives the duel row a focus to take away: afterwards the own character must not have the mob in
  // focus any more.
  own.setFocus(mob);
  constexpr int option = 3;
  // The tree has to stand on the map already, since the messages about it change this object. The
  // rows keep references into it, and the later one with 14 seconds must still find it.
  const auto tree = std::make_shared<BeanTree>(0, 0, 0, 0, 4, 0);
  things.beanTree = tree;
  Packet beans = Packet(MAGIC_TREE, 0);
  // Picture 41, the name, 42 beans of at most 43, 44 seconds left, then one place for a bean at
  // 45, 46 and the flag for an upgrade. The zeros and the empty text are fields that the row does
  // not check.
  beans.int16(41).text("Cây").int32(0).byte(0).int16(42).int16(43).text("").int32(44).byte(1).byte(45);
  beans.byte(46).flag(true);
  Packet task = Packet(TASK_GET);
  // The task is at step 1 of two, counted from 0. Each step has its name, a character and a map,
  // 13 and 14 for the second one. After the steps come the count so far, 15, and then the count
  // that each step needs, 16 and 17.
  task.int16(20).byte(1).text("Săn").text("Săn sói").byte(2).text("Đi").byte(11).int16(12).text("");
  task.text("Về").byte(13).int16(14).text("").int16(15).int16(16).int16(17);
  // The rows follow the own character from learning skills to losing them. In the messages about
  // skill slots, the bytes are template numbers and not skill ids: 1 stands for the kick, 5, and 2
  // for the punch, which is 4 by then, so the bytes 1 and 2 give 5 and 4. In several messages the
  // second argument of Packet is itself a value, as with the loops of a map effect or the id of a
  // hunt.
  expectToKnow({
      {beans,
       [&] {
         return Values{tree->treeImageId,        tree->name == "Cây", tree->beans,
                       tree->maxBeans,           tree->secondsLeft,   tree->beanPlaces.at(0).x,
                       tree->beanPlaces.at(0).y, tree->upgrading};
       },
       {41, true, 42, 43, 44, 45, 46, true}},
      {Packet(BOX_LIST, 0).byte(3).int16(-1).int16(6).int32(47).text("").text("").byte(0).int16(-1),
       [&] {
         // The list has three places and just the middle one is filled, so the -1 entries must
         // keep their place. Without them the item would not be at slot 1.
         return Values{std::ssize(own.boxItems), own.boxItems.at(1)->quantity, own.boxItems[1]->slot};
       },
       {3, 47, 1}},
      {Packet(PARTNER_INFO, 1), of(own.hasPartner), {true}},
      {Packet(PET_INFO, 1), of(own.hasDisciple), {true}},
      {Packet(INTRINSIC_INFO, 0).int16(48).text("Chí mạng"),
       [] {
         return Values{PanelScreen::login().intrinsicIcon, PanelScreen::login().intrinsicText == "Chí mạng"};
       },
       {48, true}},
      {Packet(LEVEL_CAPTIONS, 2).text("Tân thủ").text("Cao thủ"),
       [&] {
         return Values{own.levelNames == std::vector<std::string>{"Tân thủ", "Cao thủ"}};
       },
       {true}},
      {Packet(MAGIC_TREE, 2).int16(0).int32(14), of(tree->secondsLeft), {14}},
      {Packet(MISC_STATE, 0).int16(15), of(own.hatId), {15}},
      {Packet(MISC_STATE, 2).int32(1).byte(16).int16(17),
       [&] {
         return Values{Char::shared().banners[1].imageId, Char::shared().banners[1].seconds};
       },
       {17, 16}},
      {Packet(MISC_STATE, 3).int16(18), of(BgEffect::shared().extraImageId), {18}},
      {Packet(MAP_EVENT_STATE, 101), of(ScreenEffects::instance().eventPercent), {101}},
      {Packet(MAP_EFFECT, 2).byte(3).byte(19).int16(20).int16(21),
       [] {
         const auto effect = EffectList::instance().findById(19);
         return effect ? Values{effect->loops, effect->layer, effect->x, effect->y} : Values{};
       },
       {2, 3, 20, 21}},
      {Packet(HUNT_TASK_ADD, 1).int16(2).int16(3).text("Săn").text("Sói").byte(4).byte(0),
       [&] {
         const TaskOrder& order = *own.taskOrders.at(0);
         return Values{order.id,
                       order.progress,
                       order.target,
                       order.mobTemplateId,
                       order.name == "Săn",
                       order.description == "Sói"};
       },
       {1, 2, 3, 4, true, true}},
      {Packet(HUNT_TASK_PROGRESS, 1).int16(3), [&] { return Values{own.taskOrders.at(0)->progress}; }, {3}},
      {Packet(SUB_COMMAND, CharSub::ME_LOAD_SKILL).byte(1).int16(3), toldSkills, {3, 3, 3}},
      {Packet(SUB_COMMAND, CharSub::ME_NEW_SKILL).int16(5), toldSkills, {3, 3, 5, 3, 5}},
      {Packet(SUB_COMMAND, CharSub::ME_LOAD_SKILL).byte(2).int16(3).int16(5), toldSkills, {3, 5, 3, 3, 5}},
      {Packet(SKILL_COOLDOWNS).int16(3).int32(1000).int16(5).int32(4000),
       [&] {
         // The message gives the time that is left. Both skills have a cooldown of 5000, so the
         // one with 4000 left was used later than the one with 1000 left.
         return Values{punch.lastUseTime > 0, kick.lastUseTime > punch.lastUseTime};
       },
       {true, true}},
      {Packet(SUB_COMMAND, CharSub::ME_UPDATE_SKILL).int16(3).byte(0).int16(125),
       of(punch.percentTenths),
       {125}},
      {Packet(SUB_COMMAND, CharSub::ME_UPDATE_SKILL).int16(4), toldSkills, {4, 5, 4, 4, 5}},
      {Packet(SKILL_SHORTCUTS, 2).byte(1).int64(-1), onBar(bar.keySkills), {4, 5}},
      {Packet(SKILL_SHORTCUTS, 1).byte(2).int64(-1), onBar(bar.touchSkills), {5, 4}},
      {Packet(SUB_COMMAND, CharSub::ME_SKILL_SLOTS).text("KSkill").int32(2).byte(1).byte(2),
       onBar(bar.keySkills),
       {5, 4}},
      {Packet(SUB_COMMAND, CharSub::ME_SKILL_SLOTS).text("OSkill").int32(2).byte(2).byte(1),
       onBar(bar.touchSkills),
       {4, 5}},
      {Packet(SUB_COMMAND, CharSub::ME_SKILL_SLOTS).text("CSkill").int32(1).byte(1),
       [&] { return Values{own.currentSkill->id}; },
       {5}},
      {Packet(SPECIAL_SKILL, SkillPhase::CHARGE).int32(1).int16(0).int16(3000),
       of(own.charge.limitMs),
       {2000}},
      {task,
       [&] {
         const Task& task = *own.task;
         return Values{task.taskId,         task.step,
                       task.count,          task.steps.at(0).count,
                       task.steps[1].count, task.steps[1].npc,
                       task.steps[1].map,   task.name + task.detail + task.steps[1].name == "SănSăn sóiVề"};
       },
       {20, 1, 15, 16, 17, 13, 14, true}},
      {Packet(TRADE, TradeNews::PARTNER_LOCKED)
           .int32(23)
           .byte(1)
           .int16(6)
           .int32(24)
           .byte(1)
           .int32(option)
           .int32(25),
       [] {
         const Offer& offer = Trade::instance().partner;
         return Values{offer.money, offer.items.at(0)->templateId(), offer.items[0]->quantity,
                       offer.items[0]->options.at(0).param};
       },
       {23, 6, 24, 25}},
      {Packet(SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(1).byte(FightMode::DUEL),
       [&] {
         // The duel names the own character itself this time, so the focus is not turned to
         // another player; the mob that was in focus is dropped.
         return Values{own.fightMode, own.focus.mob.lock() != nullptr};
       },
       {FightMode::DUEL, false}},
      {Packet(BOX_LIST, 2).byte(1).int32(14), [&] { return Values{own.boxItems.at(1)->quantity}; }, {14}},
      {Packet(SUB_COMMAND, CharSub::ME_LOAD_SKILL).byte(0),
       [&] {
         return Values{own.hp, own.mp, std::ssize(own.skills)};
       },
       {90, 91, 0}},
      {Packet(ME_DIE, 0).int16(51).int16(52).int64(53), of(own.power, own.reviveAllowed), {53, true}},
      {Packet(ME_LIVE), of(own.hp, own.mp, own.reviveAllowed), {90, 91, false}},
      {Packet(CUU_SAT_TARGET).int32(7), of(own.enemyId), {7}},
      {Packet(MAP_CHANGE_WAIT),
       [&] {
         // Waiting for another map ends what tied the character to this one: the focus is gone,
         // and the enemy, 7 in the row before, is back to -9999, which stands for nobody.
         return Values{own.focus.character.lock() != nullptr, own.enemyId, Char::getOwnChar().exitRequested};
       },
       {false, -9999, true}},
      {Packet(SUB_COMMAND, CharSub::ME_CLASS_CHANGE).byte(1).int64(21),
       [&] {
         // The new class is compared by its pointer, so it must be the very entry of the shared
         // table. Skills, slots and the current skill belong to the old class and go with it.
         const bool isNew = own.charClass == GameTables::instance().charClasses[1];
         return Values{isNew, own.potential, std::ssize(own.skills), std::ssize(own.skillSlots),
                       own.currentSkill != nullptr};
       },
       {true, 21, 0, 0, false}},
      {Packet(SUB_COMMAND, CharSub::ME_GOLD_GAIN).int32(22), of(own.purse.gold), {22}},
      {Packet(TRANSFORM, 0).int32(1).int64(0).byte(1), [&] { return Values{own.takesMoves()}; }, {true}},
      {Packet(SPECIAL_SKILL, SkillPhase::FLASH).int32(7).int16(42).byte(0).byte(1).int32(1).byte(3),
       [&] {
         // The message has no mobs and one character, the own one. It is stunned and therefore
         // refuses moves, although the row before had just allowed them, and the screen is blinded
         // as well.
         return Values{own.stun.isOn, own.takesMoves(), ScreenEffects::instance().isBlind()};
       },
       {true, false, true}},
      {Packet(ACTIVITY_POINTS).int32(23), of(own.secondPotential), {23}},
      {Packet(MAX_STAMINA).int16(24), of(own.staminaMax), {24}},
      {Packet(STAMINA).int16(25), of(own.stamina), {25}},
      {Packet(MY_RANK).int32(26), of(own.topRank), {26}},
      {Packet(MY_PROGRESS_BAR).text("Bay").int16(27).int16(28).int16(29),
       [&] {
         return Values{own.countdownText == "Bay", own.countdownValue, own.countdownLimit,
                       own.countdownSeconds};
       },
       {true, 27, 28, 29}},
      {Packet(CHAR_CLAN_ID).int32(1).int32(30), of(own.clan->id), {30}},
      {Packet(TASK_UPDATE).int16(31).int16(32).int16(33),
       [&] {
         return Values{own.task->count, own.guideX, own.guideY};
       },
       {31, 32, 33}},
      {detail,
       [&] {
         const Item& item = *own.bagItems[0];
         return Values{item.templateId(), item.quantity, item.options.at(0).param};
       },
       {6, 11, 13}},
      {Packet(NOT_MAP, NotMapSub::TASK_CLEAR),
       [&] {
         // The task and its item disappear together. The slot is emptied and not removed, so the
         // places of other items in the bag do not shift.
         return Values{own.task != nullptr, own.bagItems[0] != nullptr, own.bagItems[1] != nullptr};
       },
       {false, true, false}},
      {Packet(ME_DROP_ITEM, 0).int16(34).int16(35).int16(36),
       [&] {
         // The dropped item still has template 6, which it got from the details above; the message
         // itself carries only the id on the map, 34, and the place.
         const GroundItem& item = *things.items.at(0);
         return Values{own.bagItems[0] != nullptr, item.mapItemId, item.templateId(), item.destX, item.destY};
       },
       {false, 34, 6, 35, 36}},
      {Packet(CHAR_DROP_ITEM).int32(7).int16(37).int16(7).int16(38).int16(39),
       [&] {
         // This item comes from the bag of somebody else, so the message must name its template,
         // 7. It is second on the ground until item 34 is removed, after which it moves to the
         // front.
         const GroundItem& item = *things.items.at(1);
         return Values{item.mapItemId, item.templateId(), item.destX, item.destY};
       },
       {37, 7, 38, 39}},
      {Packet(ITEM_REMOVE).int16(34), [&] { return Values{things.items.at(0)->mapItemId}; }, {37}},
      {Packet(BAG_LIST, 0).byte(1).int16(8).int32(49).text("").text("").byte(1).int32(option).int32(50),
       [&] {
         // Beans are recognised by the type of their template, and the count of the own character
         // follows the quantity in the bag, here 49 and then 58 when only the quantity is changed.
         const Item& bean = *own.bagItems.at(0);
         return Values{bean.quantity, bean.options.at(0).param, own.beanCount()};
       },
       {49, 50, 49}},
      {Packet(BAG_LIST, 2).byte(0).int32(58), [&] { return Values{own.beanCount()}; }, {58}},
      {Packet(CHAR_FOLLOWER).int32(1).byte(1).int16(40).byte(3).byte(2).byte(1).byte(0).int16(41).int16(42),
       [&] { return Values{own.companionPet->imageId}; },
       {40}},
  });
}

TEST_F(ValuesTest, OfThingsBesideTheWornOnes) {
  constexpr int armour = 9, option = 3;
  ItemTemplateTable::add(std::make_shared<ItemTemplate>(ItemTemplate{.id = armour, .type = 0}));
  // Makes a list with a single armour, whose one option has the value to compare. Bag and box take
  // the same form, so one builder serves both.
  const auto list = [&](ServerCommand place, int value) {
    Packet things = Packet(place, 0).byte(1).int16(armour).int32(1).text("").text("");
    return things.byte(1).int32(option).int32(value);
  };
  hear(list(BAG_LIST, 10));
  // The armour with 10 is put on by hand, and the bag is emptied so that nothing is there when the
  // next list arrives. Later values are measured against the worn one: 50 in the bag gives 40, and
  // 60 in the box gives 50.
  own.bodyItems = own.bagItems;
  own.bagItems.clear();
  hear(list(BOX_LIST, 20));
  // Remembers the object itself. A new list for the box has to update the item that is already
  // there, so a pointer to it held elsewhere goes on showing the current one.
  const ItemPtr kept = own.boxItems.at(0);
  expectToKnow({
      {list(BAG_LIST, 50), [&] { return Values{own.bagItems.at(0)->compareValue}; }, {40}},
      {list(BOX_LIST, 60), [&] { return Values{own.boxItems.at(0)->compareValue}; }, {50}},
      {list(BOX_LIST, 70), [&] { return Values{own.boxItems.at(0) == kept}; }, {true}},
  });
}

TEST_F(ValuesTest, OfAMob) {
  const auto boss = std::dynamic_pointer_cast<EffectBoss>(addMob(70));
  ASSERT_TRUE(boss);
  const auto place = [](const MobPtr& who) { return [&who] { return Values{who->x, who->y}; }; };
  // The reader made by place keeps a reference to the pointer it is given. Passing boss directly
  // would convert it into a temporary MobPtr that is gone before the row is read, so a named
  // pointer of the right type is needed.
  const MobPtr bossMob = boss;
  // Moved away from where it was made, so the hit that follows can show that the mob is put back
  // to 300, 200.
  mob->x = 310, mob->y = 210;
  // Any state but Stand would do; the action with 5 must bring the boss back to Stand.
  boss->state = MobState::Attack;
  own.hp = own.maxHp = own.mp = own.maxMp = 1000;
  other->hp = other->maxHp = 100;
  // The second argument is the index of the mob in messages that begin with it. The percentages
  // come from the maximum of 11 set by the first row: a health of 12 is held at 100, and 6 gives
  // 600 / 11, cut down to 54.
  expectToKnow({
      {Packet(MOB_MAX_HP, 0).int32(11), of(mob->maxHp), {11}},
      {Packet(MOB_BOSS_LEVEL, 0).byte(2), of(mob->eliteLevel), {2}},
      {Packet(MOB_MISS, 0).int32(12), of(mob->hp, mob->hpPercent), {12, 100}},
      {Packet(MOB_HP, 0).amount(13).amount(0).flag(false).byte(23),
       [&] {
         return Values{mob->hp, mob->x, mob->y, EffectList::instance().findById(23) != nullptr};
       },
       {13, 300, 200, true}},
      {Packet(MOB_HP, 0).amount(6).amount(7), of(mob->hpPercent, mob->state), {54, MobState::Hurt}},
      {Packet(SPECIAL_SKILL, SkillPhase::FLASH).int32(7).int16(42).byte(1).byte(0).byte(3).byte(0),
       of(mob->stun.isOn),
       {true}},
      {Packet(MOB_ATTACK_ME, 0).amount(21).int32(22),
       [&] {
         // The blow is taken off at once, 1000 - 21 for health and 1000 - 22 for mana, while the
         // health shown to the player stays at 1000 for now.
         return Values{own.hp, own.mp, own.seenHp(), mob->targetChar.lock() == own.self()};
       },
       {979, 978, 1000, true}},
      {Packet(MOB_ATTACK_ME, 0).amount(23).int32(24),
       [&] {
         // With the second blow the real health is 979 - 23 = 956, but the shown one is at 977,
         // still 21 above it. The two agree only when no blow is outstanding.
         return Values{own.hp, own.mp, own.seenHp()};
       },
       {956, 954, 977}},
      {Packet(MOB_ATTACK_CHAR, 0).int32(7).amount(60).int32(25),
       [&] {
         // For another character the message gives what is left and not the damage: from 100 the
         // health goes to 60, not to 40. The shown value follows at once here.
         return Values{other->hp, other->mp, other->seenHp()};
       },
       {60, 25, 60}},
      {Packet(MOB_HOLD, 0).flag(true), of(mob->rooted), {true}},
      {Packet(MOB_HOLD_2, 0).flag(true), of(mob->rootedB), {true}},
      {Packet(MOB_FREEZE, 0).flag(true), of(mob->frozen), {true}},
      {Packet(MOB_IMAGE, 1).byte(0).int16(14), of(mob->disguised, mob->disguiseImageId), {true, 14}},
      {Packet(MOB_IMAGE, 0).byte(0), of(mob->disguised), {false}},
      {Packet(BOSS_A_ACTION, 5), of(boss->altSequences, boss->state), {true, MobState::Stand}},
      {Packet(BOSS_A_ACTION, 6).int16(15).int16(16), place(bossMob), {15, 16}},
      {Packet(MOB_TO_ITEM, 0).int16(17).int16(6).int16(18).int16(19),
       [&] {
         // The mob leaves the map by state and stays in the list, so the indexes of other mobs do
         // not change, while an item with its own id appears on the ground.
         return Values{mob->state, things.items.at(0)->mapItemId, things.items.at(0)->destX};
       },
       {MobState::Gone, 17, 18}},
  });
}

TEST_F(ValuesTest, OfWhoComesToTheMapAndItsPet) {
  constexpr int stranger = 9;
  // The pet is announced before its owner is on the map, and twice with different templates. One
  // mob from the fixture and one pet make two.
  for (const int kind : {1, 2}) hear(Packet(COMPANION_MOB, 0).int32(stranger).int16(kind).amount(33));
  EXPECT_EQ(things.mobs.size(), 2u) << "the new pet takes the place of the old one";
  const MobPtr pet = things.findPet(stranger);
  ASSERT_TRUE(pet);
  EXPECT_EQ((Values{pet->templateId, pet->hp, pet->maxHp}), (Values{2, 33, 33}));
  Packet arrival =
      Packet(CHAR_ADD).int32(stranger).int32(-2).byte(1).flag(false).byte(0).byte(0).byte(0).int16(1);
  // The picture of flag 12 is known beforehand, so the arriving character must take 45 from here;
  // no message about the flag follows.
  WorldScreen::instance().flagImages = {{12, 45}};
  arrival.text("Gió").amount(50).amount(60).int16(1).int16(1).byte(230).byte(0).int16(140).int16(240).int16(
      0);
  // The mount is sent as a number above NAMED, and the rest, 31, is the number of its picture.
  arrival.int16(0).byte(0).byte(0).byte(11).int16(Mount::NAMED + 31).byte(12).byte(1);
  arrival.int16(13).byte(14).int16(15);
  hear(arrival.byte(1).byte(1));
  const CharPtr owner = things.findChar(stranger);
  ASSERT_TRUE(owner);
  EXPECT_EQ((Values{owner->clanId, owner->noAuraEffects, owner->transformKind, owner->mount.isAtHand,
                    owner->teamFlag, owner->sparkle, owner->auraId, owner->setEffectId, owner->hatId,
                    owner->redMark, owner->blueMark, owner->flagIcon, std::ssize(owner->bodyEffects),
                    owner->mount.pictureId()}),
            (Values{-2, true, 11, true, 12, true, 13, 14, 15, true, true, 45, 1, 31}));
  // The pet that was waiting is joined to its owner on arrival and moved to its x, 140. It hovers
  // at 200, which is 40 above the 240 of the owner.
  EXPECT_EQ(owner->pet, pet);
  EXPECT_EQ(std::pair(pet->x, pet->y), std::pair(140, 200));

  other->hp = other->maxHp = 100;
  hear(Packet(COMPANION_MOB, 2).int32(stranger).int32(7).amount(21));
  EXPECT_EQ((Values{other->hp, other->seenHp()}), (Values{79, 100})) << "one sees it with the blow";
  EXPECT_EQ(pet->targetChar.lock(), other);
  // The message gives both the health that is left and the damage: 50 - 19 = 31.
  hear(Packet(COMPANION_MOB, 3).int32(stranger).int32(0).amount(31).amount(19));
  EXPECT_EQ(pet->targetMob.lock(), mob);
  EXPECT_EQ(mob->hp, 31);
  // Turned away from the mob first, so that the 1 below shows that the attack turns the owner
  // towards it, from 140 to 300.
  owner->direction = -1;
  hear(Packet(COMPANION_MOB, 5).int32(stranger).byte(1).int32(0).int32(1).int32(30));
  EXPECT_EQ(owner->focus.mob.lock(), mob);
  EXPECT_EQ((Values{mob->hp, owner->direction, owner->skillPlay.anim != nullptr}), (Values{30, 1, true}));
  // Emptied so that the single effect counted next is the one from this message.
  EffectList::instance().clear();
  hear(Packet(COMPANION_MOB, 4).int32(stranger));
  ASSERT_EQ(EffectList::instance().effects.size(), 1u);
  EXPECT_EQ(EffectList::instance().effects[0]->x, owner->x) << "it appears there";
  // The pet already has this mob as its target, so the target is cleared; otherwise the check
  // after the next message would hold without it.
  pet->targetMob = Weak<Mob>();
  hear(Packet(PET_ATTACK_MOB).int32(stranger).byte(0));
  EXPECT_EQ(pet->targetMob.lock(), mob);
  hear(Packet(COMPANION_MOB, 7).int32(stranger));
  EXPECT_FALSE(owner->pet || things.findPet(stranger));
}

TEST_F(ValuesTest, OfACard) {
  // The radar needs a world screen to be reachable through the canvas, which the fixture alone
  // does not give.
  canvas.world = []() -> Screen& { return WorldScreen::instance(); };
  Packet cards(RADAR_CARDS, 0);
  // One card: id 11, picture 12, progress 2 of 3, and then a look made of head, body, leg and
  // back, 13 to 16. Level 7 and state 1 come after the texts.
  cards.int16(1).int16(11).int16(12).byte(1).byte(2).byte(3).byte(1).int16(13).int16(14).int16(15).int16(16);
  hear(cards.text("Mây").text("Bay").byte(7).byte(1).byte(0));
  const Radar& radar = Radar::instance();
  const InfoEntry& card = *radar.allEntries.at(0);
  ASSERT_TRUE(card.look);
  // The first two rows send type 9, which must leave the card as the list made it, so the table
  // can also check the message heard before it. The number collected follows the level: a card at
  // level 4 counts, and at level 0 it no longer does.
  expectToKnow({
      {Packet(RADAR_CARDS, 9),
       of(card.id, card.iconId, card.progress, card.progressNeeded, card.look->outfit.head,
          card.look->outfit.leg),
       {11, 12, 2, 3, 13, 15}},
      {Packet(RADAR_CARDS, 9), of(card.level, card.state, radar.collected), {7, 1, 1}},
      {Packet(RADAR_CARDS, 1).int16(11).byte(1),
       [&] {
         return Values{card.state, std::ssize(radar.activeEntries)};
       },
       {1, 1}},
      {Packet(RADAR_CARDS, 2).int16(11).byte(4), of(card.level, radar.collected), {4, 1}},
      {Packet(RADAR_CARDS, 2).int16(11).byte(0), of(card.level, radar.collected), {0, 0}},
      {Packet(RADAR_CARDS, 3).int16(11).byte(5).byte(6), of(card.progress, card.progressNeeded), {5, 6}},
  });
}

TEST_F(ValuesTest, OfABossThatLooksLikeAPlayer) {
  // With this clan id the arriving character is made as a Gorvo and not as an ordinary character,
  // which the cast below confirms.
  constexpr int bossClan = -100;
  Packet arrival =
      Packet(CHAR_ADD).int32(9).int32(bossClan).byte(1).flag(false).byte(0).byte(0).byte(0).int16(1);
  arrival.text("Gorvo").amount(50).amount(60).int16(1).int16(1).byte(0).byte(0).int16(140).int16(240);
  arrival.int16(0).int16(0).byte(0).byte(0).byte(0).int16(-1).byte(0).byte(0);
  arrival.int16(-1).byte(-1).int16(-1);
  hear(arrival);
  const auto boss = std::dynamic_pointer_cast<Gorvo>(things.findChar(9));
  ASSERT_TRUE(boss);
  hear(Packet(SPECIAL_CHAR_ATTACK).int32(9).byte(Gorvo::Pose).int16(100).int16(0).byte(1).int32(1).int32(20));
  EXPECT_EQ(boss->gorvoState, Gorvo::Pose);
  // Set after the pose, so that whatever the pose did to the health does not enter into the
  // result.
  own.hp = own.maxHp = 100;
  boss->x = 100, boss->y = own.y;
  Packet wave = Packet(SPECIAL_CHAR_ATTACK).int32(9).byte(Gorvo::Wave).int16(150).int16(33);
  hear(wave.byte(1).int32(1).int32(20));
  // The damage of the wave is dealt during the updates. A hundred of them are enough for it to
  // land, and it must land once: 100 - 20 = 80.
  for (int i = 0; i < 100; i++) boss->update();
  EXPECT_EQ(own.hp, 80);
}
