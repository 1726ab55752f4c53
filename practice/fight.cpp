/*
 * Carries out fights between heroes and mobs and among heroes, with what follows from them:
 * rewards, things on the ground, death and return. Requests from clients come in through
 * attackMobs, attackChars, pickItem and the two ways to revive; the skill used is the one that
 * selectSkill stored last. A blow on a mob runs from strikeMob through pay and hurt to kill, and a
 * blow on a hero from strikeHero to die. fightBack and clearAway do nothing by themselves: they
 * compare stored times with the world's clock, so something has to call them again and again.
 * State changes first and is told to the zone afterwards, because messages carry the new values.
 */
#include "practice/fight.h"

#include <algorithm>

#include "net/item_type.h"
#include "net/map_id.h"
#include "net/mob_move.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "practice/bag.h"
#include "practice/cards.h"
#include "practice/descriptions.h"
#include "practice/flags.h"
#include "practice/followers.h"
#include "practice/game.h"
#include "practice/people.h"
#include "practice/spells.h"
#include "practice/tasks.h"

namespace practice {

namespace {

// Dummies return so quickly that a newcomer who has beaten two finds the one beside the home up again. The
// first task goes on there.
constexpr Millis MOB_RETURNS_AFTER = 8000, DUMMY_RETURNS_AFTER = 3000, ITEM_STAYS = 30000, ITEM_FLIES = 400,
                 OWNER_COMES = 4000;  // then anybody may take what a mob has left to him

// Who gets the reward for what a hero does: a follower works for its master.
Hero& masterOf(Hero& hero) { return hero.master ? *hero.master : hero; }

// Dummies are back sooner after a defeat, and fightBack passes them over, so they don't strike.
bool isDummy(const Mob& mob) { return mob.kind->move == MobMove::STANDS; }

// AMOUNT takes the number as it is, PERCENT a share of the highest KI, and any other kind all of
// it. With mana 10 and 500 KI at most, these cost 10, 50 and 500.
int64_t costOf(const SkillTemplate& skill, int mana, const Stats& stats) {
  if (skill.manaKind == SkillCost::AMOUNT) return mana;
  return skill.manaKind == SkillCost::PERCENT ? mana * stats.mp / 100 : stats.mp;
}

// Finishes the packet that kill has begun: the number of things, then each of them. A killer
// without a visitor must still write the 0, or the message would lack its count.
void drop(World& world, Zone& zone, const Mob& mob, Hero& killer, Packet& death) {
  if (!killer.visitor) {  // the computer's characters leave nothing lying about
    death.byte(0);
    return;
  }
  std::vector<Thing> things;
  // One roll decides about all the usual things, and the ranges overlap on purpose of the
  // conditions: 57 gives coins and food, 69 food and material, 80 nothing, 98 a gemstone. A mob
  // with 100 HP leaves 10 to 25 coins.
  const int luck = world.random(0, 99);
  if (luck < 60) things.push_back({GOLD_COINS, world.random(mob.kind->hp / 10, mob.kind->hp / 4)});
  // Picks a number between two ids, so the items from DRUMSTICK to CARROT have to be numbered in a
  // row. The same goes for WHETSTONE to OLD_COG.
  if (luck >= 55 && luck < 70) things.push_back({world.random(DRUMSTICK, CARROT)});
  if (luck >= 68 && luck < 78) things.push_back({world.random(WHETSTONE, OLD_COG)});
  if (luck >= 97) things.push_back({GEMSTONE, 1});
  const Task& task = tasks()[killer.character.task];
  // Any step that collects something brings seeds in about half of the cases, whatever the roll
  // above was.
  const bool wantsSeeds = task.steps[killer.character.taskStep].kind == TaskStep::COLLECT;
  if (wantsSeeds && world.random(0, 1) == 0) things.push_back({STRANGE_SEED});
  death.byte(static_cast<int>(things.size()));
  for (Thing& thing : things) {
    thing.options = findItem(thing.id)->options;
    // The packet takes the position from the item and not from the mob, as putDown may have moved
    // it away from the edge. The reference is used up before the next putDown adds to the same
    // list.
    const GroundItem& item = putDown(world, zone, thing, mob.x + world.random(-30, 30), killer.id());
    death.int16(item.id).int16(thing.id).int16(item.x).int16(item.y).int32(item.owner);
  }
}

void kill(World& world, Hero& hero, Mob& mob, int64_t damage, bool critical) {
  // fightBack brings the mob back at this time.
  mob.backAt = world.now() + (isDummy(mob) ? DUMMY_RETURNS_AFTER : MOB_RETURNS_AFTER);
  // hurt has just set this to the attacker. Without the reset, the mob would come back still
  // angry.
  mob.angryAt = 0;
  // Reward, task and count go to the master, while the zone is that of the hero who struck.
  Hero& winner = masterOf(hero);
  Packet death(ServerCommand::MOB_DIE);
  death.byte(mob.index).amount(damage).flag(critical);
  drop(world, *hero.zone, mob, winner, death);
  hero.zone->tell(death);
  advanceTask(winner, TaskStep::KILL, mob.templateId);
  countKill(winner, mob.templateId);
}

void strikeBack(World& world, Zone& zone, Mob& mob, Hero& hero) {
  // A mob with 200 HP has a strength of 10 and strikes for 8 to 12 before defense. Both limits of
  // 1 keep weak mobs and strong armor from bringing the damage to 0.
  const int strength = std::max(mob.kind->hp / 20, 1);
  const int64_t damage =
      std::max<int64_t>(world.random(strength * 8 / 10, strength * 12 / 10) - statsOf(hero).defense, 1);
  hero.hp = std::max<int64_t>(hero.hp - damage, 0);
  // The one who is struck learns the damage, the others in the zone the HP that are left. That is
  // why the second message leaves the hero out.
  hero.send(Packet(ServerCommand::MOB_ATTACK_ME).byte(mob.index).amount(damage).int32(0));
  zone.tell(
      Packet(ServerCommand::MOB_ATTACK_CHAR).byte(mob.index).int32(hero.id()).amount(hero.hp).int32(hero.mp),
      &hero);
  if (!hero.alive()) die(world, hero);
}

// A skill becomes better by itself once its owner is strong enough; so does the next one come.
void learn(Hero& hero) {
  // Goes through the skills of the race and not those of the character, so teach can add to the
  // character's list meanwhile.
  Character& who = hero.character;
  for (const SkillTemplate& skill : skillClasses()[who.race].skills) {
    const KnownSkill known = skillOf(who, skill.id);
    const int next = known.level + 1;
    // Moves up by one level at most in a call. Somebody with power enough for two gets the second
    // at the next gain.
    if (next > std::ssize(skill.levels) || who.power < skill.levels[next - 1].power) continue;
    if (!known.skill && skill.kind == SkillKind::AIMED) continue;  // a book teaches it
    if (known.skill) {
      // Replaces the id in its place, so the order of the skills stays. Slots need no change, as
      // they hold template ids, which are the same for all levels.
      std::replace(who.skills.begin(), who.skills.end(), skill.skillId(known.level), skill.skillId(next));
      hero.send(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_UPDATE_SKILL).int16(skill.skillId(next)));
    } else {
      teach(hero, skill);
    }
  }
}

}  // namespace

const GroundItem& putDown(World& world, Zone& zone, const Thing& thing, int x, int32_t owner) {
  // Keeps things 40 pixels away from both edges of the map. This comes before groundY, which needs
  // the final x. The map must be at least 80 pixels wide, since std::clamp wants its limits in
  // order.
  x = std::clamp(x, 40, zone.map.width() * TILE - 40);
  return zone.items.emplace_back(
      GroundItem{world.newItemId(), thing, x, zone.map.groundY(x), owner, world.now() + ITEM_STAYS});
}

// The character's list holds ids that stand for a skill at a certain level, so each is looked up
// and its template compared. Without a match the result is empty, and callers have to test its
// skill before they use it.
KnownSkill skillOf(const Character& character, int templateId) {
  for (const int id : character.skills) {
    const KnownSkill skill = findSkill(id);
    if (skill.skill && skill.skill->id == templateId) return skill;
  }
  return {};
}

void teach(Hero& hero, const SkillTemplate& skill) {
  Character& who = hero.character;
  who.skills.push_back(skill.skillId(1));
  hero.send(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_NEW_SKILL).int16(skill.skillId(1)));
  // Takes the first free slot. If none is left, the skill is known all the same but lies in no
  // slot.
  const auto free = std::ranges::find(who.skillSlots, -1);
  if (free != who.skillSlots.end()) *free = skill.id;
  for (const char* bar : {"KSkill", "OSkill"}) hero.send(skillSlots(who, bar));
}

// The client counts the same time, so be lenient.
bool pay(World& world, Hero& hero, const KnownSkill& skill) {
  const SkillLevel& numbers = skill.numbers();
  // Expects a known skill; callers test for that first. The reference lets the new time be stored
  // under the template id, so all levels share one waiting time.
  Millis& ready = hero.readyAt[skill.skill->id];
  const int64_t cost = costOf(*skill.skill, numbers.mana, statsOf(hero));
  // Only a cost of the kind AMOUNT can be refused for lack of KI. The other kinds take what is
  // there, down to 0.
  if (world.now() < ready || (skill.skill->manaKind == SkillCost::AMOUNT && hero.mp < cost)) return false;
  // Ready again after 80 percent of the waiting time: 1000 ms become 800.
  ready = world.now() + numbers.cooldownMs * 8 / 10;
  hero.mp = std::max<int64_t>(hero.mp - cost, 0);
  hero.stamina = std::max(hero.stamina - 1, 0);
  return true;
}

void die(World& world, Hero& hero) {
  breakSpells(world, hero);
  hero.hp = hero.refill = 0;
  // Five seconds pass before the next thought is due.
  hero.nextThought = world.now() + 5000;
  hero.send(Packet(ServerCommand::ME_DIE).byte(0).int16(hero.x).int16(hero.y).int64(hero.character.power));
  hero.zone->tell(Packet(ServerCommand::CHAR_DIE).int32(hero.id()).byte(0).int16(hero.x).int16(hero.y),
                  &hero);
  // Otherwise mobs would go on striking the hero right after it is revived nearby.
  for (Mob& mob : hero.zone->mobs) {
    if (mob.angryAt == hero.id()) mob.angryAt = 0;
  }
}

void gainPower(Hero& hero, int64_t amount) {
  hero.character.power += amount;
  hero.character.potential += amount;
  hero.send(Packet(ServerCommand::ME_GAIN_POWER).byte(2).amount(amount));
  // Comes after the gain, as the new power decides which skills are due.
  learn(hero);
}

bool strikeMob(World& world, Hero& hero, const KnownSkill& skill, Mob& mob) {
  // pay must stay last in this chain: it takes KI and starts the waiting time, which should not
  // happen when the blow is impossible anyway.
  if (!hero.alive() || !mob.alive() || !skill.skill || !pay(world, hero, skill)) return false;
  const Stats stats = statsOf(hero);
  const bool critical = world.random(0, 99) < stats.critical;
  // With 100 damage, a skill of 120 percent and a roll of 95, this goes from 120 to 114, and a
  // critical blow doubles it to 228. Each step divides whole numbers, so fractions are dropped.
  int64_t damage =
      stats.damage * skill.numbers().damage / 100 * world.random(90, 110) / 100 * (critical ? 2 : 1);
  damage += damage * hero.strengthOf(SkillId::SUMMON) / 100;

  // Told before hurt, so that clients see the blow before the loss of HP or the death. The hero is
  // left out.
  Packet strike(ServerCommand::PLAYER_ATTACK_N_MOBS);
  hero.zone->tell(strike.int32(hero.id()).byte(skill.skill->skillId(skill.level)).byte(mob.index), &hero);
  if (hero.strengthOf(SkillId::SUMMON) > 0)
    hero.zone->tell(Packet(ServerCommand::COMPANION_MOB, 1).int32(hero.id()).byte(mob.index));
  hurt(world, hero, mob, damage, critical);
  return true;
}

void hurt(World& world, Hero& hero, Mob& mob, int64_t damage, bool critical) {
  // The upper limit wins: a mob with 1 HP left loses 1, not 2. So HP never fall below 0, and the
  // power gained from a mob can't exceed its HP.
  damage = std::min(std::max<int64_t>(damage, 2), mob.hp);  // clients show no change of 1
  mob.hp -= damage;
  mob.angryAt = hero.id();
  // The first answer comes after 900 ms. A blow that is already due later keeps its time, so quick
  // attacks can't put it off.
  if (mob.strikeAt < world.now()) mob.strikeAt = world.now() + 900;
  Hero& learner = masterOf(hero);
  // Only heroes with a visitor gain power, and a follower's blow counts for its master, whose
  // stamina decides.
  if (learner.visitor && learner.stamina > 0) {  // the tired learn nothing
    gainPower(learner, damage);
    trainFollowers(learner, damage);
  }
  if (mob.alive()) {
    hero.zone->tell(
        Packet(ServerCommand::MOB_HP).byte(mob.index).amount(mob.hp).amount(damage).flag(critical).byte(-1));
  } else {
    kill(world, hero, mob, damage, critical);
  }
}

// The loser of a duel keeps the last HP.
void strikeHero(World& world, Hero& hero, Hero& other, const KnownSkill& skill) {
  const bool duel = hero.duelWith == other.id();
  const int64_t strength = statsOf(hero).damage * skill.numbers().damage / 100 * world.random(90, 110) / 100;
  const int64_t damage = std::max<int64_t>(strength - statsOf(other).defense, 1);
  // With 30 HP left and 50 damage, a duel ends at 1 HP, any other fight at 0.
  other.hp = std::max<int64_t>(other.hp - damage, duel ? 1 : 0);
  other.struckBy = hero.id();
  const int skillId = skill.skill->skillId(skill.level);
  hero.zone->tell(
      Packet(ServerCommand::PLAYER_ATTACK_PLAYERS).int32(hero.id()).byte(skillId).byte(1).int32(other.id()),
      &hero);
  hero.zone->tell(Packet(ServerCommand::CHAR_HP_CHANGE)
                      .int32(other.id())
                      .amount(other.hp)
                      .amount(damage)
                      .flag(false)
                      .byte(-1));
  // In a duel 1 is the lowest value possible, so it marks the loser, who stays alive and leaves at
  // the next line.
  if (duel && other.hp == 1) winDuel(hero, other);
  if (other.alive()) return;
  Hero& winner = masterOf(hero);
  die(world, other);
  // Bosses have an ending of their own, without the message and the enemy list that follow for
  // others.
  if (other.isBoss()) return Bosses::fall(world, other, winner);
  other.inform("Bạn đã bị " + winner.character.name + " đánh bại");
  if (!winner.isBoss()) rememberEnemy(other, winner);
}

void fightBack(World& world, Zone& zone) {
  for (Mob& mob : zone.mobs) {
    // The dead only wait for backAt, then return with full HP. They can strike in a later call at
    // the earliest.
    if (!mob.alive()) {
      if (mob.backAt > world.now()) continue;
      mob.hp = mob.kind->hp;
      zone.tell(Packet(ServerCommand::MOB_LIVE).byte(mob.index).byte(0).byte(0).amount(mob.hp));
      continue;
    }
    if (mob.angryAt == 0 || mob.strikeAt > world.now() || isDummy(mob)) continue;
    Hero* enemy = zone.find(mob.angryAt);
    // Only the distance along x counts. A mob that loses its enemy forgets it and stays calm until
    // it is hurt again.
    if (!enemy || !enemy->alive() || std::abs(enemy->x - mob.x) > 350) {
      mob.angryAt = 0;
      continue;
    }
    // Two seconds between blows. hurt leaves this time alone as long as it hasn't passed.
    mob.strikeAt = world.now() + 2000;
    strikeBack(world, zone, mob, *enemy);
  }
}

void clearAway(World& world, Zone& zone) {
  // std::erase_if asks once about each item, so the message in the condition goes out once for
  // each one removed. Picked items leave this way too, as pickItem moves up their goneAt.
  std::erase_if(zone.items, [&](const GroundItem& item) {
    if (item.goneAt > world.now()) return false;
    zone.tell(Packet(ServerCommand::ITEM_REMOVE).int16(item.id));
    return true;
  });
}

void revive(Hero& hero) {
  // Must come first, since the messages below and those of the callers read the restored values.
  hero.recover();
  hero.send(Packet(ServerCommand::ME_LIVE));
  hero.send(points(hero));
  hero.zone->tell(Packet(ServerCommand::CHAR_REVIVE_AT).int32(hero.id()).int16(hero.x).int16(hero.y), &hero);
}

void showHealing(const Hero& hero) {
  hero.send(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_HP).amount(hero.hp));
  hero.zone->tell(Packet(ServerCommand::SUB_COMMAND, CharSub::CHAR_HP_HIT)
                      .int32(hero.id())
                      .amount(hero.hp)
                      .byte(1)
                      .amount(statsOf(hero).hp),
                  &hero);
}

// Clients report the EXPLOSION twice, as a special skill and as a blow. Only the first counts: the blow would
// pay its KI once more.
static bool isBlow(const KnownSkill& skill) { return skill.skill && skill.skill->id != SkillId::EXPLOSION; }

void selectSkill(Visitor& visitor, const Request& request) {
  // Stored as it comes. An id that the hero doesn't know gives an empty result in skillOf later,
  // and isBlow then stops the attack.
  if (visitor.hero) visitor.hero->skill = static_cast<int>(request.number("skillTemplateId"));
}

// WIND_STEP takes the hero to the place of its foe. The client doesn't report this step by itself.
static void rideWind(Hero& hero, const KnownSkill& skill, int x, int y) {
  constexpr int byItself = 1;
  if (skill.skill->id != SkillId::WIND_STEP || !hero.alive()) return;
  // The x is kept on the character as well, the y only on the hero.
  hero.x = hero.character.x = x;
  hero.y = y;
  hero.zone->tell(Packet(ServerCommand::CHAR_JUMP_TO).int32(hero.id()).int16(x).int16(y).byte(byItself));
}

void attackMobs(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !request.has("mob")) return;
  const KnownSkill skill = skillOf(hero->character, hero->skill);
  if (!isBlow(skill)) return;
  for (const int64_t index : request.numbers.at("mob")) {
    auto& mobs = hero->zone->mobs;
    // The numbers come from the client, so those outside the list are passed over and the rest
    // still count.
    if (index < 0 || index >= std::ssize(mobs)) continue;
    // A blow follows only if holdMob hasn't dealt with the mob itself.
    if (!holdMob(visitor.game.world, *hero, skill, mobs[index]))
      strikeMob(visitor.game.world, *hero, skill, mobs[index]);
    rideWind(*hero, skill, mobs[index].x, mobs[index].y);
  }
}

// A skill on somebody helps a friend or strikes a foe.
void attackChars(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !request.has("char")) return;
  const KnownSkill skill = skillOf(hero->character, hero->skill);
  Hero* other = hero->zone->find(static_cast<int32_t>(request.number("char")));
  if (!other || !isBlow(skill)) return;
  const bool isFoe = hero->duelWith == other->id() || areFoes(*hero, *other);
  // A foe must be alive. For anybody else only HEAL will do, and there the dead are welcome, as
  // they are revived below.
  if (isFoe ? !other->alive() : skill.skill->id != SkillId::HEAL) return;
  // Stands behind the checks, so a wrong target costs neither KI nor waiting time.
  if (!pay(visitor.game.world, *hero, skill)) return;
  if (isFoe) {
    rideWind(*hero, skill, other->x, other->y);
    return strikeHero(visitor.game.world, *hero, *other, skill);
  }
  if (!other->alive()) return revive(*other);
  const int64_t most = statsOf(*other).hp;
  // The skill's damage is read as a percentage of the highest HP: with 1000 at most and 30
  // percent, 300 come back, but never beyond 1000.
  other->hp = std::min(most, other->hp + most * skill.numbers().damage / 100);
  showHealing(*other);
}

void pickItem(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  Character& who = hero->character;
  auto& items = hero->zone->items;
  const auto item = std::find_if(items.begin(), items.end(), [&](const GroundItem& other) {
    return other.id == request.number("itemId");
  });
  if (item == items.end() || item->taken) return;
  // goneAt lies ITEM_STAYS after the thing was put down, so this gives the time since then. After
  // 2 seconds it is 2000, still under OWNER_COMES. It holds only for things not yet taken, because
  // taking changes goneAt.
  const Millis age = visitor.game.world.now() - item->goneAt + ITEM_STAYS;
  if (item->owner != -1 && item->owner != who.id && age < OWNER_COMES)
    return hero->inform("Món này của người khác");
  if (std::abs(item->x - hero->x) > 100) return;
  const Thing& thing = item->thing;
  const ItemType::Number type = findItem(thing.id)->type;
  // The packet has an int16 for this number, which ends at 32767.
  const int amount = std::min(thing.quantity, 32767);
  Packet found(ServerCommand::ME_PICK_ITEM);
  found.int16(item->id).text("").int16(amount);
  // Money and gems go straight to the character and need no room in the bag. Their message carries
  // the amount a second time.
  if (type == GOLD || type == GEM || type == BOUND_GEM) {
    if (type == GOLD) who.gold += amount;
    if (type == GEM) who.gems += amount;
    if (type == BOUND_GEM) who.boundGems += amount;
    found.int16(amount);
  } else if (!putIntoBag(hero->character, thing)) {
    // Leaves before the item is marked as taken, so it stays on the ground for another try.
    return hero->inform("Hành trang đã đầy");
  }
  hero->send(found);
  hero->send(bag(who));
  hero->zone->tell(Packet(ServerCommand::CHAR_PICK_ITEM).int16(item->id).int32(who.id), hero);
  // The item remains in the list for another 400 ms until clearAway removes it. The mark keeps
  // anybody from picking it again in that time.
  item->taken = true;
  item->goneAt = visitor.game.world.now() + ITEM_FLIES;
  advanceTask(*hero, TaskStep::COLLECT, thing.id);
}

void returnHome(Visitor& visitor, const Request&) {
  Hero* hero = visitor.hero;
  if (!hero || hero->alive()) return;
  // Comes before the journey, so that those in the old zone are told about it.
  revive(*hero);
  visitor.game.world.travel(*hero, MapId::home(hero->character.race), 0, -1);
}

void reviveHere(Visitor& visitor, const Request&) {
  Hero* hero = visitor.hero;
  if (!hero || hero->alive()) return;
  // Only gems count here, bound ones don't help.
  if (hero->character.gems < 1) return hero->inform("Bạn không đủ ngọc");
  hero->character.gems--;
  revive(*hero);
  // Sent after revive, so that it shows the restored HP and KI along with the gem that was paid.
  visitor.send(moneyAndVitals(*hero));
}

}  // namespace practice
