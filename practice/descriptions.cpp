/*
 * Turns the state of heroes, their belongings and their maps into the packets that clients read,
 * and works out the numbers shown in them. The central piece is statsOf: for a character it adds
 * worn things, cards, fusion and innate gifts to the base values, and for a hero it puts the
 * effects of running skills on top. The fight code uses the same sums, so what is shown and what
 * is reckoned agree. The packet builders change nothing in the game, so they have to be called
 * after a change, not before. Counts always come ahead of their entries, and the order of the
 * fields is the format.
 */
#include "practice/descriptions.h"

#include "net/base_value.h"
#include "net/newcomer.h"
#include "net/option_id.h"
#include "net/skill_id.h"
#include "practice/cards.h"
#include "practice/clans.h"
#include "practice/followers.h"
#include "practice/innate.h"
#include "texts/map_names.h"

namespace practice {

namespace {

// Faces count up from here, one for each head, so more than ten heads would run into the numbers
// of the narrators.
constexpr int FIRST_FACE = 1230;      // of newcomers, in the order of their heads
constexpr int FIRST_NARRATOR = 1240;  // who tells the messages of the game, by race: mouth closed, mouth open

// The part of a character that every message about one shares.
void writeInfo(Packet& packet, const Hero& hero) {
  const Character& who = hero.character;
  // Look and highest HP both come from the hero, not the bare character, so a transformation shows
  // in either.
  const Look look = lookOf(hero);
  packet.byte(levelOf(who.power)).flag(false).byte(hero.fightMode).byte(who.race).byte(who.race);
  packet.int16(look.head).text(who.name).amount(hero.hp).amount(statsOf(hero).hp);
  packet.int16(look.body).int16(look.leg).byte(hero.clanSign).byte(0);
  packet.int16(hero.x).int16(hero.y).int16(0).int16(0).byte(0);
}

// Plays without an end, and not in step with others of its kind.
std::string endless(const MapPlan::Animation& part) {
  // Follows effect, layer, x and y. Effect 5 on layer 1 at 100, 200 becomes "5.1.100.200.-1.0.2".
  constexpr const char* loopsHoldMode = ".-1.0.2";
  std::string text = std::to_string(part.effect);
  for (const int number : {part.layer, part.x, part.y}) text += "." + std::to_string(number);
  return text + loopsHoldMode;
}

}  // namespace

void writeThings(Packet& packet, const std::vector<Thing>& things) {
  packet.byte(static_cast<int>(things.size()));
  for (const Thing& thing : things) {
    // An empty slot sends its id and nothing more. It can't be left out, because the place in the
    // list is the number of the slot.
    packet.int16(thing.id);
    if (!thing) continue;
    packet.int32(thing.quantity).text("").text("").byte(static_cast<int>(thing.options.size()));
    for (const auto& [id, value] : thing.options) packet.int32(id).int32(value);
  }
}

// Gives the place of the last threshold that the power reaches, so the thresholds have to rise.
// With 0, 1000 and 3000, a power of 2000 is level 1. Below the first threshold the level is 0 as
// well.
int levelOf(int64_t power) {
  int level = 0;
  for (size_t i = 0; i < levelThresholds().size(); i++) {
    if (power >= levelThresholds()[i]) level = static_cast<int>(i);
  }
  return level;
}

Stats statsOf(const Character& character) {
  Stats stats{character.baseHp, character.baseMp, character.baseDamage, character.baseDefense,
              character.baseCritical};
  // Adds plain amounts, not percentages. HP_AND_KI counts in full for both HP and KI, and options
  // with other ids change nothing here.
  const auto add = [&](int id, int value) {
    if (id == OptionId::DAMAGE) stats.damage += value;
    if (id == OptionId::HP || id == OptionId::HP_AND_KI) stats.hp += value;
    if (id == OptionId::KI || id == OptionId::HP_AND_KI) stats.mp += value;
    if (id == OptionId::CRITICAL) stats.critical += value;
    if (id == OptionId::DEFENSE) stats.defense += value;
  };
  for (const Thing& thing : character.worn) {
    if (!thing) continue;
    for (const auto& [id, value] : thing.options) add(id, value);
  }
  for (const auto& [id, value] : cardOptions(character)) add(id, value);
  // Calls itself for the others, so their clothes, cards and gifts count too, but fusion must not
  // lead back to the same character or this would not end. Only HP, KI and damage are taken over;
  // defense and critical stay the character's own.
  for (const Character& other : fusedWith(character)) {
    const Stats more = statsOf(other);
    stats.hp += more.hp;
    stats.mp += more.mp;
    stats.damage += more.damage;
  }
  // Comes before the rests are worked out, so that they follow from the final HP and KI.
  addInnate(character, stats);
  // The 1 makes sure that something comes back even below 50 HP. 1000 HP give 21 a rest, and 1000
  // KI give 51.
  stats.hpRest = static_cast<int>(stats.hp / 50 + 1);
  stats.mpRest = static_cast<int>(stats.mp / 20 + 1);
  return stats;
}

Stats statsOf(const Hero& hero) {
  Stats stats = statsOf(hero.character);
  // Strengths are percentages: 1000 HP with a strength of 50 become 1500. It multiplies before it
  // divides, or small strengths would be rounded down to nothing. The rests keep the values from
  // before.
  stats.hp += stats.hp * hero.strengthOf(SkillId::TRANSFORM) / 100;
  stats.damage += stats.damage * hero.strengthOf(SkillId::WHISTLE) / 100;
  return stats;
}

Look lookOf(const Hero& hero) {
  constexpr Look machine = {93, 94, 95};
  // The machine of a transformation goes before a look set on the hero, and that one before the
  // character's own.
  return hero.strengthOf(SkillId::TRANSFORM) > 0 ? machine : hero.look.value_or(lookOf(hero.character));
}

Packet tileTypes() {
  Packet packet(ServerCommand::TILE_TYPES);
  packet.byte(TILE_SETS);
  // Every tile set gets the same flags, but clients expect the list once for each set.
  for (int set = 0; set < TILE_SETS; set++) {
    packet.byte(static_cast<int>(tileFlags().size()));
    for (const TileFlag& flag : tileFlags()) {
      packet.int32(flag.flag).byte(static_cast<int>(flag.tiles.size()));
      for (const int tile : flag.tiles) packet.byte(tile);
    }
  }
  return packet;
}

Packet decorationTemplates() {
  Packet packet(ServerCommand::BG_ITEM_TEMPLATES);
  packet.int16(static_cast<int>(decorationKinds().size()));
  // The place in this list is the number that mapEntry sends as the kind of a decoration.
  for (const DecorationKind& look : decorationKinds()) {
    packet.int16(look.image).byte(look.layer).int16(look.dx).int16(look.dy).byte(0);
  }
  return packet;
}

Packet fullLoad(const Hero& hero) {
  const Character& who = hero.character;
  Packet packet(ServerCommand::SUB_COMMAND, CharSub::ME_ALL_INFO);
  packet.int32(who.id).byte(0).byte(who.race).int16(who.head).text(who.name).byte(0).byte(0);
  constexpr int restsAlone = 0;  // clients would count in a time of their own
  packet.int64(who.power).int16(restsAlone).int16(restsAlone).byte(who.race);
  packet.byte(static_cast<int>(who.skills.size()));
  for (const int skill : who.skills) packet.int16(skill);
  // Bound gems go before gems here, while money() sends them the other way round.
  packet.int64(who.gold).int32(who.boundGems).int32(who.gems);
  // Worn things, bag and box follow each other unmarked, so this order tells them apart.
  for (const auto* things : {&who.worn, &who.bag, &who.box}) writeThings(packet, *things);
  // Rows times columns gives the number of pairs that the loops below write, as long as the rows
  // are equally long.
  packet.int16(std::ssize(Newcomer::HEADS) * std::ssize(Newcomer::HEADS[0]));
  int face = FIRST_FACE;
  for (const auto& heads : Newcomer::HEADS) {
    for (const int head : heads) packet.int16(head).int16(face++);
  }
  // This face is the mouth, 0 for closed and 1 for open, and not the counter above. Race 1 gets
  // 1242, 1243, 1242.
  for (const int face : {0, 1, 0}) packet.int16(FIRST_NARRATOR + 2 * who.race + face);
  packet.byte(0).int32(0).byte(0).int16(-1).byte(-1).int16(-1).byte(0);
  return packet;
}

// Shared by points and pace, so that a hero runs as fast on its own screen as on those of others.
constexpr int RUN_SPEED = 6;  // pixels a step

Packet points(const Hero& hero) {
  const Character& who = hero.character;
  const Stats stats = statsOf(hero);
  Packet packet(ServerCommand::PLAYER_POINTS);
  // Base values without any extras come first, then the highest HP and KI with everything counted,
  // then what the hero has right now.
  packet.amount(who.baseHp).amount(who.baseMp).amount(who.baseDamage);
  packet.amount(stats.hp).amount(stats.mp).amount(hero.hp).amount(hero.mp);
  packet.byte(RUN_SPEED);
  for (const int value : {BaseValue::HP, BaseValue::KI, BaseValue::DAMAGE})
    packet.byte(BaseValue::gain(value));
  packet.amount(stats.damage).int32(stats.defense).byte(stats.critical).int64(who.potential);
  packet.int16(BaseValue::DAMAGE_FACTOR).int16(who.baseDefense).byte(who.baseCritical);
  return packet;
}

Packet mapEntry(const Hero& hero, Arrival arrival) {
  // The hero must already be in a zone, at its new place, before this is called.
  const Zone& zone = *hero.zone;
  const MapPlan& map = zone.map;
  Packet packet(ServerCommand::MAP_INFO);
  packet.byte(map.id).byte(map.planet).byte(map.tileSet).byte(map.background).byte(0);
  packet.text(MAP_NAMES[map.id]).byte(zone.number);
  packet.int16(hero.x).int16(hero.y);

  packet.byte(static_cast<int>(map.exits.size()));
  for (const Exit& exit : map.exits) {
    packet.int16(exit.area.left).int16(exit.area.top).int16(exit.area.right).int16(exit.area.bottom);
    // The two flags tell three cases apart: an EDGE sends false and false, HOME true and true, any
    // other kind true and false.
    packet.flag(exit.kind != Exit::EDGE).flag(exit.kind == Exit::HOME).text(MAP_NAMES[exit.to]);
  }
  packet.byte(static_cast<int>(zone.mobs.size()));
  // Mobs are sent in the order of zone.mobs, because attackMobs takes the numbers that clients
  // send back as places in that list.
  for (const Mob& mob : zone.mobs) {
    for (int mark = 0; mark < 5; mark++) packet.flag(false);
    packet.byte(mob.templateId).byte(0).amount(mob.hp).byte(1).amount(mob.kind->hp);
    // The dead are listed too, with state 0 instead of 5. Leaving them out would shift the numbers
    // of those behind them.
    packet.int16(mob.x).int16(mob.y).byte(mob.alive() ? 5 : 0).byte(0).flag(false);
  }
  packet.byte(0).byte(static_cast<int>(map.npcs.size()));
  for (const MapPlan::Standing& npc : map.npcs) {
    packet.byte(6).int16(npc.x).int16(npc.y).byte(npc.kind).int16(npcTemplates()[npc.kind].portrait);
  }
  packet.byte(static_cast<int>(zone.items.size()));
  for (const GroundItem& item : zone.items) {
    packet.int16(item.id).int16(item.thing.id).int16(item.x).int16(item.y).int32(item.owner);
  }
  packet.int16(static_cast<int>(map.decorations.size()));
  for (const MapPlan::Decoration& thing : map.decorations) {
    packet.int16(thing.kind).int16(thing.column).int16(thing.row);
  }
  // One count covers both loops below, and each entry is a pair of texts: a key and its value.
  packet.int16(static_cast<int>(map.weather.size() + map.animations.size()));
  for (const int kind : map.weather) packet.text("beff").text(std::to_string(kind));
  for (const MapPlan::Animation& part : map.animations) packet.text("eff").text(endless(part));
  packet.byte(0).byte(static_cast<int>(arrival)).byte(0);
  return packet;
}

Packet appearance(const Hero& hero, Arrival arrival) {
  Packet packet(ServerCommand::CHAR_ADD);
  packet.int32(hero.id()).int32(hero.clan);
  writeInfo(packet, hero);
  // Worn needs at least eight slots, since the id in worn[7] goes out even when that slot is
  // empty.
  packet.byte(static_cast<int>(arrival))
      .flag(hero.strengthOf(SkillId::TRANSFORM) > 0)
      .int16(hero.character.worn[7].id)
      .byte(hero.flag)
      .byte(0)
      .int16(-1)
      .byte(-1)
      .int16(-1)
      .byte(0)
      .byte(0);
  return packet;
}

Packet pace(const Hero& hero) {
  return Packet(ServerCommand::SUB_COMMAND, CharSub::CHAR_SPEED).int32(hero.id()).byte(RUN_SPEED);
}

Packet bag(const Character& character) {
  Packet packet(ServerCommand::BAG_LIST, 0);
  writeThings(packet, character.bag);
  return packet;
}

Packet box(const Character& character) {
  Packet packet(ServerCommand::BOX_LIST, 0);
  writeThings(packet, character.box);
  return packet;
}

Packet clothes(const Character& character) {
  Packet packet(ServerCommand::BODY_LIST, 0);
  packet.int16(character.head);
  writeThings(packet, character.worn);
  return packet;
}

// Slots hold template ids, with -1 for a free one. The bar is named by the caller; teach sends the
// same slots for two bars.
Packet skillSlots(const Character& character, std::string_view bar) {
  Packet slots(ServerCommand::SUB_COMMAND, CharSub::ME_SKILL_SLOTS);
  slots.text(bar).int32(static_cast<int>(character.skillSlots.size()));
  for (const int skill : character.skillSlots) slots.byte(skill);
  return slots;
}

Packet money(const Character& character) {
  return Packet(ServerCommand::SHOP_ITEM)
      .int64(character.gold)
      .int32(character.gems)
      .int32(character.boundGems);
}

// Bound gems come at the very end here, behind HP and KI, and not next to the gems.
Packet moneyAndVitals(const Hero& hero) {
  const Character& who = hero.character;
  Packet packet(ServerCommand::SUB_COMMAND, CharSub::ME_MONEY_AND_VITALS);
  packet.int64(who.gold).int32(who.gems).amount(hero.hp).amount(hero.mp).int32(who.boundGems);
  return packet;
}

}  // namespace practice
