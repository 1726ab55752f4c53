#include "practice/descriptions.h"

#include "travel/map_names.h"

namespace practice {

namespace {

void writeThings(Packet& packet, const std::vector<Thing>& things) {
  packet.byte(static_cast<int>(things.size()));
  for (const Thing& thing : things) {
    packet.int16(thing.id);
    if (!thing) continue;
    packet.int32(thing.quantity).text("").text("").byte(static_cast<int>(thing.options.size()));
    for (const auto& [id, value] : thing.options) packet.int32(id).int32(value);
  }
}

// The part of a character that every message about one shares.
void writeInfo(Packet& packet, const Hero& hero) {
  const Character& who = hero.character;
  const Look look = lookOf(who);
  packet.byte(levelOf(who.power)).flag(false).byte(0).byte(who.race).byte(who.race);
  packet.int16(look.head).text(who.name).amount(hero.hp).amount(statsOf(who).hp);
  packet.int16(look.body).int16(look.leg).byte(-1).byte(0);
  packet.int16(hero.x).int16(hero.y).int16(0).int16(0).byte(0);
}

}  // namespace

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
  for (const Thing& thing : character.worn) {
    if (!thing) continue;
    for (const auto& [id, value] : thing.options) {
      if (id == 0) stats.damage += value;
      if (id == 6 || id == 48) stats.hp += value;
      if (id == 7 || id == 48) stats.mp += value;
      if (id == 14) stats.critical += value;
      if (id == 47) stats.defense += value;
    }
  }
  return stats;
}

// Turf and soil stop whoever walks into them; planks only carry.
Packet tileTypes() {
  constexpr int SETS = 12, STAND = 0x2, WALLS = 0x4 | 0x8;
  Packet packet(-82);
  packet.byte(SETS);
  for (int set = 0; set < SETS; set++) {
    packet.byte(2);
    packet.int32(STAND).byte(3).byte(TURF).byte(SOIL).byte(PLANK);
    packet.int32(WALLS).byte(2).byte(TURF).byte(SOIL);
  }
  return packet;
}

Packet fullLoad(const Hero& hero) {
  const Character& who = hero.character;
  Packet packet(-30, 0);
  packet.int32(who.id).byte(0).byte(who.race).int16(who.head).text(who.name).byte(0).byte(0);
  packet.int64(who.power).int16(0).int16(0).byte(who.race);
  packet.byte(static_cast<int>(who.skills.size()));
  for (const int skill : who.skills) packet.int16(skill);
  packet.int64(who.gold).int32(who.boundGems).int32(who.gems);
  for (const auto* things : {&who.worn, &who.bag, &who.box}) writeThings(packet, *things);
  packet.int16(0);                                       // heads that have a portrait of their own
  for (int face = 0; face < 3; face++) packet.int16(0);  // faces in the ticker
  packet.byte(0).int32(0).byte(0).int16(-1).byte(-1).int16(-1).byte(0);
  return packet;
}

Packet points(const Hero& hero) {
  const Character& who = hero.character;
  const Stats stats = statsOf(who);
  Packet packet(-42);
  packet.amount(who.baseHp).amount(who.baseMp).amount(who.baseDamage);
  packet.amount(stats.hp).amount(stats.mp).amount(hero.hp).amount(hero.mp);
  packet.byte(6).byte(20).byte(20).byte(1);
  packet.amount(stats.damage).int32(stats.defense).byte(stats.critical).int64(who.potential);
  packet.int16(100).int16(who.baseDefense).byte(who.baseCritical);
  return packet;
}

Packet mapEntry(const Hero& hero, int arrival) {
  const Zone& zone = *hero.zone;
  const MapPlan& map = zone.map;
  Packet packet(-24);
  packet.byte(map.id).byte(map.planet).byte(map.tileSet).byte(map.background).byte(0);
  packet.text(MAP_NAMES[map.id]).byte(zone.number);
  packet.int16(hero.x).int16(hero.y);

  packet.byte(static_cast<int>(map.exits.size()));
  for (const Exit& exit : map.exits) {
    const MapPlan::Area area = map.areaOf(exit);
    const bool door = exit.kind == Exit::DOOR, home = exit.to >= 21 && exit.to <= 23;
    packet.int16(area.left).int16(area.top).int16(area.right).int16(area.bottom);
    packet.flag(door).flag(door && home).text(MAP_NAMES[exit.to]);
  }
  packet.byte(static_cast<int>(zone.mobs.size()));
  for (const Mob& mob : zone.mobs) {
    for (int mark = 0; mark < 5; mark++) packet.flag(false);
    packet.byte(mob.templateId).byte(0).amount(mob.hp).byte(1).amount(mob.kind->hp);
    packet.int16(mob.x).int16(mob.y).byte(mob.alive() ? 5 : 0).byte(0).flag(false);
  }
  packet.byte(0).byte(static_cast<int>(map.npcs.size()));
  for (const MapPlan::Standing& npc : map.npcs) {
    const int x = npc.column * TILE + TILE / 2;
    packet.byte(6).int16(x).int16(map.groundY(x)).byte(npc.kind).int16(0);
  }
  packet.byte(static_cast<int>(zone.items.size()));
  for (const GroundItem& item : zone.items) {
    packet.int16(item.id).int16(item.thing.id).int16(item.x).int16(item.y).int32(item.owner);
  }
  packet.int16(0).int16(0).byte(0).byte(arrival).byte(0);
  return packet;
}

Packet appearance(const Hero& hero, int arrival) {
  Packet packet(-5);
  packet.int32(hero.id()).int32(-1);
  writeInfo(packet, hero);
  packet.byte(arrival).byte(0).int16(-1).byte(0).byte(0).int16(-1).byte(-1).int16(-1).byte(0).byte(0);
  return packet;
}

Packet bag(const Character& character) {
  Packet packet(-36, 0);
  writeThings(packet, character.bag);
  return packet;
}

Packet box(const Character& character) {
  Packet packet(-35, 0);
  writeThings(packet, character.box);
  return packet;
}

Packet clothes(const Character& character) {
  Packet packet(-37, 0);
  packet.int16(character.head);
  writeThings(packet, character.worn);
  return packet;
}

}  // namespace practice
