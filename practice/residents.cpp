/*
 * Plays the characters that no person controls: residents() creates them, think() gives one of
 * them a single turn, and answerChat() lets one react to what a player says. A turn goes through a
 * fixed order of concerns, from death and a waiting answer to the duties of bosses and followers,
 * then hunting and wandering. The helpers act on the Hero and tell the zone's clients about it.
 * nextThought ties the turns together: what a resident does sets the time of its next turn, and
 * answerChat moves that time to fit a reply.
 */
#include "practice/residents.h"

#include <algorithm>
#include <utility>

#include "engine/utf8.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/flags.h"
#include "practice/followers.h"

namespace practice {

namespace {

struct Person {
  std::string_view name;
  int race, head, mapId, x;
  int64_t power;
};
// The position in this list gives the id, counted from 1, so a row put in the middle shifts the
// ids of those after it. An id also decides in think() when its owner hunts.
constexpr Person PEOPLE[] = {
    {"Diều Giấy", 0, 30, 0, 500, 2500},       {"Khăn Đỏ", 0, 31, 0, 1200, 9000},
    {"Ngọn Đồi", 0, 64, 1, 500, 16000},       {"Bước Chậm", 0, 30, 1, 1100, 4000},
    {"Cỏ May", 1, 29, 7, 500, 2100},          {"Mưa Rào", 1, 32, 7, 1250, 12000},
    {"Đom Đóm", 1, 9, 8, 600, 18000},         {"Lạch Nhỏ", 1, 29, 8, 1200, 5000},
    {"Lò Xo", 2, 27, 14, 500, 3000},          {"Bu Lông", 2, 6, 14, 1250, 15000},
    {"Kính Dày", 2, 28, 15, 600, 17000},      {"Dầu Nhớt", 2, 27, 15, 1250, 6000},
    {"Khách Ghé Trạm", 0, 31, 24, 700, 8000}, {"Chờ Bè", 1, 32, 25, 700, 8000},
    {"Lỡ Chuyến", 2, 6, 26, 700, 8000},
};

constexpr std::string_view REMARKS[] = {
    "Hôm nay trời đẹp ghê!",
    "Ai đi săn chung không?",
    "Đậu thần chín chưa nhỉ?",
    "Mình vừa học được chiêu mới!",
    "Đi bộ mỏi chân quá...",
    "Ở trạm tàu có gì vui không?",
    "Coi chừng mấy con ong thợ điện nha!",
};

// The first of these words that somebody says decides the answer.
struct Answer {
  std::string_view word, reply;
};
// Words are looked for in lower-cased text, so they must be in lower case here, and they match
// inside longer words too. The order is the priority: "đâu?" gets the reply to "đâu" and not the
// one to "?".
constexpr Answer ANSWERS[] = {
    {"chào", "Chào bạn!"},
    {"hello", "Chào bạn!"},
    {"hi", "Chào bạn!"},
    {"đâu", "Cứ đi về bên phải là tới."},
    {"giúp", "Để mình giúp một tay!"},
    {"?", "Câu này khó quá..."},
};

void sayNearby(const Hero& speaker, std::string_view text) {
  speaker.zone->tell(Packet(ServerCommand::CHAT).int32(speaker.id()).text(text));
}

bool hasPlayers(const Zone& zone) {
  return std::any_of(zone.heroes.begin(), zone.heroes.end(), [](const Hero* hero) { return hero->visitor; });
}

void walkTo(Hero& resident, int x) {
  const MapPlan& map = resident.zone->map;
  // Stays 60 away from both edges of the map, so a wish for x = 10 ends at 60. The height follows
  // from the ground at the final x, hence after the clamping.
  resident.x = std::clamp(x, 60, map.width() * TILE - 60);
  resident.y = map.groundY(resident.x);
  resident.zone->tell(
      Packet(ServerCommand::CHAR_MOVE).int32(resident.id()).int16(resident.x).int16(resident.y));
}

// So that the names over their heads don't overlap.
bool hasRoomAt(const Hero& resident, int x) {
  constexpr int room = 75;
  const auto near = [&](int other) { return std::abs(other - x) < room; };
  const auto& npcs = resident.zone->map.npcs;
  const auto& heroes = resident.zone->heroes;
  return std::none_of(npcs.begin(), npcs.end(), [&](const auto& npc) { return near(npc.x); }) &&
         std::none_of(heroes.begin(), heroes.end(),
                      [&](auto* hero) { return hero != &resident && near(hero->x); });
}

// A player stands beside it and may want to talk.
bool isVisited(const Hero& resident) {
  constexpr int close = 70;
  return std::ranges::any_of(resident.zone->heroes, [&](const Hero* hero) {
    return hero->visitor && std::abs(hero->x - resident.x) < close;
  });
}

constexpr int SIGHT = 300;

bool isNear(int x, int otherX) { return std::abs(x - otherX) < SIGHT; }

template <class Condition>
Mob* nearestMob(const Hero& hero, Condition condition) {
  Mob* nearest = nullptr;
  const auto distance = [&](const Mob& mob) { return std::abs(mob.x - hero.x); };
  for (Mob& mob : hero.zone->mobs) {
    // Of two mobs equally far away the earlier one stays, as only a smaller distance replaces it.
    // The result is null if none fits, and otherwise points into the zone's own list.
    if (mob.alive() && condition(mob) && (!nearest || distance(mob) < distance(*nearest))) nearest = &mob;
  }
  return nearest;
}

// Anything but the dummies, which newcomers need for their first task.
bool isGame(const Mob& mob) { return mob.kind->speed > 0; }

// True once close enough to strike. A follower stands on the other side of the enemy than its master.
bool goUpTo(World& world, Hero& resident, int x) {
  const bool isLeft = resident.master ? resident.master->x > x : resident.x < x;
  // The goal is 30 beside the enemy. From 100 towards an enemy at 300 the way is 170, cut to a
  // step of 90; from 190 it is 80, which leads to 270; there it is 0 and the strike may come. A
  // step costs 600 until the next turn, a strike a random longer pause.
  const int way = x + (isLeft ? -30 : 30) - resident.x;
  resident.nextThought = world.now() + (std::abs(way) > 20 ? 600 : world.random(900, 1500));
  if (std::abs(way) <= 20) return true;
  walkTo(resident, resident.x + std::clamp(way, -90, 90));
  return false;
}

// False when there is nobody.
bool fight(World& world, Hero& fighter, Hero* enemy, Mob* mob) {
  const KnownSkill skill = findSkill(fighter.character.skills[0]);
  // Refilled at each turn, so a lack of mp doesn't stop a computer-played fighter. It fights with
  // its first skill only and therefore needs at least one.
  fighter.mp = statsOf(fighter).mp;
  if (enemy) {
    if (goUpTo(world, fighter, enemy->x)) strikeHero(world, fighter, *enemy, skill);
  } else if (mob) {
    if (goUpTo(world, fighter, mob->x)) strikeMob(world, fighter, skill, *mob);
  }
  // Also true while it is still walking up, so that callers don't let it wander or follow in the
  // same turn.
  return enemy || mob;
}

// In steps that clients show as a run and not as a leap.
void follow(World& world, Hero& follower) {
  constexpr int step = 90, near = 20;
  follower.nextThought = world.now() + 200;
  const auto [x, y] = placeBehind(follower, step);
  // Stands still once it is close enough at the same height, which spares clients a message every
  // 200. The height comes from placeBehind and not from the ground, so walkTo wouldn't do here.
  if (std::abs(x - follower.x) < near && y == follower.y) return;
  follower.x = x;
  follower.y = y;
  follower.zone->tell(Packet(ServerCommand::CHAR_MOVE).int32(follower.id()).int16(x).int16(y));
}

// Who has struck the master, or was last struck by the master or the follower.
Hero* foeOf(const Hero& master, const Hero& follower) {
  const auto struck = [&](const Hero& other) {
    return other.struckBy == master.id() || other.struckBy == follower.id() || master.struckBy == other.id();
  };
  for (Hero* other : master.zone->heroes) {
    // Distance counts from the master, so a follower isn't drawn away by a foe that is near itself
    // only.
    if (other->alive() && areFoes(master, *other) && struck(*other) && isNear(other->x, master.x))
      return other;
  }
  return nullptr;
}

// It does what it was told, as long as its master stays near.
void serve(World& world, Hero& follower) {
  const Hero& master = *follower.master;
  const int order = follower.follower->order;
  const auto isMeant = [&](const Mob& mob) {
    const bool fights = mob.angryAt == master.id() || mob.angryAt == follower.id();
    // Under PROTECT only mobs angry at the master or the follower count; ATTACK adds any game in
    // the master's sight. With other orders, or with nobody to fight, the follower just follows.
    return isNear(mob.x, master.x) && (fights || (order == FollowerOrder::ATTACK && isGame(mob)));
  };
  if ((order == FollowerOrder::PROTECT || order == FollowerOrder::ATTACK) &&
      fight(world, follower, foeOf(master, follower), nearestMob(follower, isMeant)))
    return;
  follow(world, follower);
}

void wander(World& world, Hero& resident) {
  const int home = resident.character.x;
  // Up to ten tries for a spot with room; if all fail, or a player stands close by, it stays where
  // it is until the next turn. The range around home also brings back a resident whose hunt led it
  // further away.
  for (int tries = 0; tries < 10 && !isVisited(resident); tries++) {
    const int x = std::clamp(resident.x + world.random(-95, 95), home - 300, home + 300);
    if (!hasRoomAt(resident, x)) continue;
    walkTo(resident, x);
    break;
  }
  resident.nextThought = world.now() + world.random(700, 5000);
}

// Strikes back as long as somebody is in sight.
void defend(World& world, Hero& boss) {
  Hero* enemy = boss.zone->find(boss.struckBy);
  // An enemy who left the zone, died or got out of sight is passed on as null, which makes fight()
  // return false and the boss wander.
  const bool isThere = enemy && enemy->alive() && isNear(enemy->x, boss.x);
  if (!fight(world, boss, isThere ? enemy : nullptr, nullptr)) wander(world, boss);
}

}  // namespace

std::vector<Character> residents() {
  std::vector<Character> all;
  for (const Person& person : PEOPLE) {
    Character who = newCharacter(static_cast<int32_t>(all.size()) + 1, std::string(person.name), person.race,
                                 person.head);
    who.mapId = person.mapId;
    who.x = person.x;
    who.power = person.power;
    all.push_back(who);
  }
  return all;
}

// Hunts for a while, wanders near home, says something now and then.
void think(World& world, Hero& resident) {
  if (!hasPlayers(*resident.zone)) return;
  if (!resident.alive()) {
    // A dead boss stays dead as far as this code goes; the others get up on their next turn.
    if (resident.isBoss()) return;
    revive(resident);
    resident.nextThought = world.now() + 3000;
    return;
  }
  if (!resident.answer.empty()) {
    // The answer is emptied while it is spoken, so it is said once. This comes before any
    // fighting, so a reply isn't lost in a hunt.
    sayNearby(resident, std::exchange(resident.answer, {}));
    resident.nextThought = world.now() + 3000;
    return;
  }
  if (resident.isBoss()) return defend(world, resident);
  if (resident.master) return serve(world, resident);
  // Even and odd ids take turns, changing every 20000 on the clock. At 50000 the division gives 2,
  // an even number, so even ids hunt and odd ones wander. A rival in a duel is fought in either
  // phase.
  const bool rested = world.now() / 20000 % 2 == resident.id() % 2;
  Hero* rival = resident.zone->find(resident.duelWith);
  const auto isPrey = [&](const Mob& mob) { return isGame(mob) && isNear(mob.x, resident.x); };
  if ((rested || rival) && fight(world, resident, rival, nearestMob(resident, isPrey))) return;
  wander(world, resident);
  if (world.random(0, 40) == 0) sayNearby(resident, REMARKS[world.random(0, std::ssize(REMARKS) - 1)]);
}

void answerChat(World& world, const Hero& speaker, const std::string& text) {
  const std::string heard = toLower(text);
  for (Hero* hero : speaker.zone->heroes) {
    if (hero->visitor || hero->isBoss() || std::abs(hero->x - speaker.x) > 250) continue;
    for (const Answer& answer : ANSWERS) {
      if (heard.find(answer.word) == std::string::npos) continue;
      // Only stored here; think() says it after the delay. The first resident within 250 takes it
      // and the search ends, so a greeting doesn't get a chorus.
      hero->answer = answer.reply;
      hero->nextThought = world.now() + 1500;
      return;
    }
  }
}

}  // namespace practice
