/*
 * Runs the skills that last or strike later. changeSkillState and aimAtPoint check and pay for a
 * cast; its effect then happens at once or sits in hero.spells under the skill's id, with an end
 * time and a strength. endSpells has to be called regularly: it takes out what has run out and
 * hands it to end, which undoes the look, sends the toad away or lets a charged attack fly. Holds
 * on mobs work alike, but are kept in the mob, from holdMob to endHolds.
 */
#include "practice/spells.h"

#include <algorithm>
#include <utility>

#include "net/hold_order.h"
#include "net/skill_id.h"
#include "net/skill_phase.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/flags.h"
#include "practice/game.h"

namespace practice {

namespace {

constexpr Millis MINUTE = 60000;
constexpr int TOAD_TEMPLATE = 8, TOAD_HP = 1000;  // the frog that is a drum
constexpr int CANDY_PICTURE = 1482;

// One entry per skill: casting again restarts the time instead of adding to it.
void start(World& world, Hero& hero, int spell, Millis lasts, int strength) {
  hero.spells[spell] = {world.now() + lasts, strength};
}

// Only the distance along x counts, edges included; height doesn't matter.
std::vector<Mob*> mobsWithin(const Hero& hero, int x, int range) {
  std::vector<Mob*> near;
  for (Mob& mob : hero.zone->mobs) {
    if (mob.alive() && std::abs(mob.x - x) <= range) near.push_back(&mob);
  }
  return near;
}

// Dizzy mobs and a flash of light.
void flash(World& world, Hero& hero, const KnownSkill& skill) {
  Packet packet(ServerCommand::SPECIAL_SKILL, SkillPhase::FLASH);
  packet.int32(hero.id()).int16(skill.skill->skillId(skill.level));
  // For this skill the damage number holds seconds: 3 keeps mobs from striking for 3000 ms.
  const int seconds = skill.numbers().damage;
  const std::vector<Mob*> dizzy = mobsWithin(hero, hero.x, skill.numbers().rangeX);
  packet.byte(static_cast<int>(dizzy.size()));
  for (Mob* mob : dizzy) {
    mob->strikeAt = world.now() + seconds * 1000;
    packet.byte(mob->index).byte(seconds);
  }
  hero.zone->tell(packet.byte(0));
}

void showLook(const Hero& hero) {
  const Look look = lookOf(hero);
  hero.zone->tell(Packet(ServerCommand::TRANSFORM, 1)
                      .int32(hero.id())
                      .int16(look.head)
                      .int16(look.body)
                      .int16(look.leg)
                      .byte(hero.strengthOf(SkillId::TRANSFORM) > 0));
}

void becomeMachine(World& world, Hero& hero, const KnownSkill& skill) {
  // Taken before start, because the spell changes the full hp. The hero gains the difference: with
  // 400 of 1000 and a new full value of 1500, hp becomes 900.
  const int64_t before = statsOf(hero).hp;
  start(world, hero, SkillId::TRANSFORM, MINUTE, skill.numbers().damage);
  hero.hp += statsOf(hero).hp - before;
  showLook(hero);
  hero.send(points(hero));
}

void callToad(World& world, Hero& hero, const KnownSkill& skill) {
  start(world, hero, SkillId::SUMMON, MINUTE, skill.numbers().damage);
  hero.zone->tell(
      Packet(ServerCommand::COMPANION_MOB, 0).int32(hero.id()).int16(TOAD_TEMPLATE).amount(TOAD_HP));
}

// Everybody near who is no foe strikes harder.
void whistle(World& world, Hero& hero, const KnownSkill& skill) {
  // The strength comes from the whistler's skill level, whoever receives it.
  for (Hero* other : hero.zone->heroes) {
    if (std::abs(other->x - hero.x) > skill.numbers().rangeX || areFoes(hero, *other)) continue;
    start(world, *other, SkillId::WHISTLE, MINUTE, skill.numbers().damage);
    other->send(points(*other));
  }
}

void explode(World& world, Hero& hero, const KnownSkill& skill) {
  // A percentage of full hp, not of what is left, so a wounded hero bursts as hard: 2000 at 50
  // gives 1000 to each mob.
  const int64_t damage = statsOf(hero).hp * skill.numbers().damage / 100;
  hero.zone->tell(Packet(ServerCommand::SPECIAL_SKILL, SkillPhase::RELEASE)
                      .int32(hero.id())
                      .int16(skill.skill->skillId(skill.level)));
  for (Mob* mob : mobsWithin(hero, hero.x, skill.numbers().rangeX)) hurt(world, hero, *mob, damage, false);
  die(world, hero);
}

// The charge is over: a beam, a swarm of seeds or a ball that bursts.
void release(World& world, Hero& hero, int id, const Spell& spell) {
  constexpr int lasts = 2000, scatter = 10, reach = 300, ball = 120, onMob = 0;
  const int side = spell.x < hero.x ? -1 : 1;
  // The ball hits around its target point; the others hit a strip of 300 in front of the hero,
  // given as centre and half width: at x 500 facing left, centre 350 and 150 to both sides cover
  // 200 to 500.
  const std::vector<Mob*> struck = id == SkillId::STEAM_BALL
                                       ? mobsWithin(hero, spell.x, ball)
                                       : mobsWithin(hero, hero.x + side * reach / 2, reach / 2);
  const int aim =
      id == SkillId::DAWN ? hero.x + side * reach : spell.x;  // the beam goes on behind whoever is near
  Packet packet(ServerCommand::SPECIAL_SKILL, SkillPhase::FLY);
  packet.int32(hero.id()).int16(id).int16(aim).int16(spell.y).int16(lasts).int16(scatter).byte(0);
  packet.byte(static_cast<int>(struck.size()));
  for (const Mob* mob : struck) packet.byte(onMob).byte(mob->index);
  hero.zone->tell(packet.byte(0).byte(0));
  // Strength is the percentage stored at the cast, while the hero's damage is taken now: 400 at
  // 150 gives 600.
  const int64_t damage = statsOf(hero).damage * spell.strength / 100;
  for (Mob* mob : struck) hurt(world, hero, *mob, damage, false);
}

// The spell must be out of hero.spells already, so that showLook and statsOf see the hero without
// it. Cases that return early leave the points alone; a whistle matches no case and just needs the
// lines at the bottom.
void end(World& world, Hero& hero, int id, const Spell& spell) {
  switch (id) {
    case SkillId::TRANSFORM:
      showLook(hero);
      hero.zone->tell(Packet(ServerCommand::TRANSFORM, -1).int32(hero.id()));
      break;
    case SkillId::SUMMON:
      return hero.zone->tell(Packet(ServerCommand::COMPANION_MOB, 7).int32(hero.id()));
    case SkillId::DAWN:
    case SkillId::SEEDS:
    case SkillId::STEAM_BALL:
      return release(world, hero, id, spell);
  }
  hero.hp = std::min(hero.hp, statsOf(hero).hp);
  hero.send(points(hero));
}

}  // namespace

bool holdMob(World& world, Hero& hero, const KnownSkill& skill, Mob& mob) {
  const int id = skill.skill ? skill.skill->id : -1;
  if (id != SkillId::CANDY && id != SkillId::LULLABY && id != SkillId::CHAINS) return false;
  // True means the skill is a holding one, even when nothing comes of it. pay stands last, so a
  // dead or held mob costs nothing.
  if (!hero.alive() || !mob.alive() || mob.hold || !pay(world, hero, skill)) return true;
  const int skillId = skill.skill->skillId(skill.level);
  hero.zone->tell(Packet(ServerCommand::PLAYER_ATTACK_N_MOBS).int32(hero.id()).byte(skillId).byte(mob.index),
                  &hero);
  // The skill's id doubles as the mark that the mob is held; 0 means free.
  mob.hold = id;
  mob.heldBy = hero.id();
  mob.heldUntil = mob.strikeAt = world.now() + skill.numbers().damage * 1000;
  if (id == SkillId::CANDY) {
    hero.zone->tell(Packet(ServerCommand::MOB_IMAGE, 1).byte(mob.index).int16(CANDY_PICTURE));
  } else {
    Packet hold(ServerCommand::SKILL_HOLD, HoldOrder::START);
    hold.byte(HoldOrder::ON_MOB)
        .byte(id == SkillId::CHAINS ? HoldOrder::TIED : HoldOrder::ASLEEP)
        .byte(mob.index);
    // Chains tie the hero as well, so clients need to know who holds; endHolds later frees both.
    if (id == SkillId::CHAINS) hold.int32(hero.id());
    hero.zone->tell(hold);
  }
  return true;
}

void endHolds(World& world, Zone& zone) {
  for (Mob& mob : zone.mobs) {
    if (!mob.hold || (mob.alive() && mob.heldUntil > world.now())) continue;
    const int hold = std::exchange(mob.hold, 0);
    if (hold == SkillId::CANDY) {
      zone.tell(Packet(ServerCommand::MOB_IMAGE, 0).byte(mob.index));
      continue;
    }
    zone.tell(Packet(ServerCommand::SKILL_HOLD, HoldOrder::END)
                  .byte(HoldOrder::ON_MOB)
                  .byte(hold == SkillId::CHAINS ? HoldOrder::TIED : HoldOrder::ASLEEP)
                  .byte(mob.index));
    if (hold == SkillId::CHAINS)
      zone.tell(Packet(ServerCommand::SKILL_HOLD, HoldOrder::END)
                    .byte(HoldOrder::ON_CHARACTER)
                    .byte(HoldOrder::TIED)
                    .int32(mob.heldBy));
  }
}

void endSpells(World& world, Hero& hero) {
  for (auto next = hero.spells.begin(); next != hero.spells.end();) {
    if (next->second.until > world.now()) {
      ++next;
      continue;
    }
    // Copied and erased before end runs, as end needs the spell gone from the map.
    const auto [id, spell] = *next;
    next = hero.spells.erase(next);
    end(world, hero, id, spell);
  }
}

void breakSpells(World& world, Hero& hero) {
  // The map is emptied first, for the same reason as in endSpells. Ids from DAWN on are charged
  // attacks; they are dropped without being released.
  for (const auto& [id, spell] : std::exchange(hero.spells, {})) {
    if (id < SkillId::DAWN) end(world, hero, id, spell);
  }
}

void leaveSpellsBehind(Hero& hero) {
  // Told to hero.zone, so this has to run while that is still the zone being left. Charged attacks
  // go too, as their target is a point in it; other spells last.
  if (hero.spells.erase(SkillId::SUMMON))
    hero.zone->tell(Packet(ServerCommand::COMPANION_MOB, 7).int32(hero.id()));
  std::erase_if(hero.spells, [](const auto& spell) { return spell.first >= SkillId::DAWN; });
}

void changeSkillState(Visitor& visitor, const Request& request) {
  constexpr int charge = 3000, heating = 2000;  // ms
  struct Cast {
    int phase, skill;
    void (*run)(World&, Hero&, const KnownSkill&);
  };
  static constexpr Cast casts[] = {{SkillPhase::FLASH, SkillId::FLASH, flash},
                                   {SkillPhase::POSE, SkillId::TRANSFORM, becomeMachine},
                                   {SkillPhase::RELEASE, SkillId::SUMMON, callToad},
                                   {SkillPhase::RELEASE, SkillId::EXPLOSION, explode},
                                   {SkillPhase::WHISTLE, SkillId::WHISTLE, whistle}};
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  const KnownSkill skill = skillOf(hero->character, hero->skill);
  if (!skill.skill) return;
  const int phase = static_cast<int>(request.number("state")), id = skill.skill->id;
  Packet shown(ServerCommand::SPECIAL_SKILL, phase);
  shown.int32(hero->id()).int16(skill.skill->skillId(skill.level));
  if (phase == SkillPhase::RECHARGE || phase == SkillPhase::RECHARGE_ENDS) {
    // A refill is set just by RECHARGE with the skill of that name; the end of it, or another
    // skill in hand, puts it back to 0.
    hero->refill = phase == SkillPhase::RECHARGE && id == SkillId::RECHARGE ? skill.numbers().damage : 0;
    hero->zone->tell(shown, hero);
  }
  if (phase == SkillPhase::CHARGE) hero->zone->tell(shown.int16(charge));
  if (phase == SkillPhase::HEAT && id == SkillId::EXPLOSION) hero->zone->tell(shown.int16(heating));
  for (const Cast& cast : casts) {
    // Two skills share RELEASE, so phase and skill must both match. pay comes last in the test, so
    // a mismatch costs nothing.
    if (cast.phase == phase && cast.skill == id && pay(visitor.game.world, *hero, skill))
      return cast.run(visitor.game.world, *hero, skill);
  }
}

// First it is charged, with a pose of its own; then it flies to the point.
void aimAtPoint(Visitor& visitor, const Request& request) {
  constexpr int charge = 1500;  // ms
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  World& world = visitor.game.world;
  const int id = static_cast<int>(request.number("skillId"));
  const KnownSkill skill = skillOf(hero->character, id);
  if (id < SkillId::DAWN || id > SkillId::STEAM_BALL || !skill.skill || !pay(world, *hero, skill)) return;
  const int side = static_cast<int>(request.number("direction")) < 0 ? -1 : 1;
  const bool aims = request.number("targetX") >= 0;
  Spell& spell = hero->spells[id];
  // This leaves the attack waiting in spells; once the 1500 ms are over, endSpells finds it due
  // and end calls release.
  spell = {world.now() + charge, skill.numbers().damage};
  // A negative targetX means no target: the point then lies at full range on the chosen side, such
  // as 200 for a hero at 400 with range 200 facing left.
  spell.x = aims ? static_cast<int>(request.number("targetX")) : hero->x + side * skill.numbers().rangeX;
  spell.y = aims ? static_cast<int>(request.number("targetY")) : hero->y;
  // y grows downwards, so this asks for more than one TILE above the ground.
  const bool inAir = hero->y < hero->zone->map.groundY(hero->x) - TILE;
  hero->zone->tell(Packet(ServerCommand::SPECIAL_SKILL, SkillPhase::AIM)
                       .int32(hero->id())
                       .int16(id)
                       .byte(id - SkillId::DAWN + 1)
                       .byte(spell.x < hero->x ? -1 : 1)
                       .int16(charge)
                       .flag(inAir)
                       .byte(0)
                       .byte(0)
                       .byte(0));
}

}  // namespace practice
