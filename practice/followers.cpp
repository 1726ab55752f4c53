/*
 * Keeps the disciple and the partner of a character: how they are won, ordered, trained, fused and
 * shown. Their lasting state is a Follower inside the master's Character, where a power of 0 means
 * that there is none. From it asCharacter builds a full Character whenever one is needed for the
 * world, a sheet or a fusion. Orders from clients pass through command to changeOrder, which the
 * earring calls directly; it brings the world and the master's points in line with the new order.
 */
#include "practice/followers.h"

#include <algorithm>

#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"
#include "texts/amounts.h"

namespace practice {

namespace {

constexpr int MASTER_OF_MASTERS = 17;
constexpr int64_t NEEDED_POWER = 5000, FIRST_POWER = 1200;
// A disciple's number is its master's, negated, and a partner's lies 500 million lower: master 7
// has disciple -7 and partner -500000007. This keeps them apart as long as masters' numbers stay
// below 500 million.
constexpr int32_t PARTNERS = -500'000'000;  // their numbers begin below those of all disciples

// Compares addresses, not contents: the follower must be the one inside this very master, for a
// copy would pass as a disciple.
bool isPartner(const Character& master, const Follower& follower) { return &follower == &master.partner; }
bool isFused(const Follower& follower) { return follower.order == FollowerOrder::FUSE; }

// The master grows and shrinks by what a fused follower is. `fusion` is how clients show it.
void changeOrder(Hero& master, Follower& follower, int order, int fusion) {
  constexpr int parted = 1;
  const bool wasFused = isFused(follower), fuses = order >= FollowerOrder::FUSE;
  // Taken before the order changes, so that the difference to the later stats is what the fusion
  // gives or takes.
  const Stats before = statsOf(master);
  // The follower is given up for good: its power becomes potential, and this must be added before
  // the reset wipes it.
  if (order == FollowerOrder::FUSE_FOREVER) {
    master.character.potential += follower.power;
    follower = {};
    tellOfFollowers(master);
  } else {
    follower.order = order;
  }
  World& world = master.visitor->game.world;
  // Compares what should be seen by the new order with what the world holds, so an order that
  // changes nothing visible doesn't touch the world.
  if (isSeen(follower) != (world.find(follower) != nullptr)) world.showFollower(master, follower);
  // Without a change of fusion the master's stats stay. Giving up a follower goes on even if it
  // was fused already, because its strength leaves the master then.
  if (fuses == wasFused && order != FollowerOrder::FUSE_FOREVER) return;
  const Stats now = statsOf(master);
  // The master gains or loses as much as its maximum does. With 80 of 100 HP and a new maximum of
  // 150 it gets 130; parting at 30 of 150 would give -20, so it keeps 1. A dead master is left
  // out, or the lower limit of 1 would bring it back to life.
  if (master.alive()) master.hp = std::clamp<int64_t>(master.hp + now.hp - before.hp, 1, now.hp);
  master.mp = std::clamp<int64_t>(master.mp + now.mp - before.mp, 0, now.mp);
  master.zone->tell(Packet(ServerCommand::FUSION, fuses ? fusion : parted).int32(master.id()));
  master.send(points(master));
}

void command(Hero& master, Follower& follower, int64_t order) {
  // The range is checked on the wide number, before the casts below narrow it to int.
  if (follower.power == 0 || order < FollowerOrder::FOLLOW || order > FollowerOrder::FUSE_FOREVER) return;
  // The client's button for the earring uses that and sends this order, too.
  if (order == FollowerOrder::GO_HOME && master.usedEarring) return;
  // Told before the change, because fusing forever resets the power that the message names.
  master.inform(order == FollowerOrder::FUSE_FOREVER
                    ? "Bạn nhận được " + grouped(follower.power) + " tiềm năng"
                : isPartner(master.character, follower) ? "Ừ, mình làm ngay đây!"
                                                        : "Vâng, thưa sư phụ!");
  changeOrder(master, follower, static_cast<int>(order), static_cast<int>(order));
}

}  // namespace

// The first power is what makes the disciple exist, so it is set before clients are told and the
// world shows it.
void adoptDisciple(World& world, Hero& master) {
  Character& who = master.character;
  if (who.disciple.power > 0)
    return say(master, MASTER_OF_MASTERS, "Con đã có đệ tử rồi, hãy dạy nó cho tốt.");
  if (who.power < NEEDED_POWER)
    return say(master, MASTER_OF_MASTERS,
               "Hãy đạt " + std::to_string(NEEDED_POWER) + " sức mạnh rồi quay lại.");
  who.disciple.power = FIRST_POWER;
  tellOfFollowers(master);
  world.showFollower(master, who.disciple);
  say(master, MASTER_OF_MASTERS,
      "Đứa trẻ này sẽ theo con. Xem nó trong phần chức năng. Bông tai của Cô Hàng Rong giúp hai người hợp "
      "thể.");
}

// Needs a disciple at this moment: a master that has fused with its disciple forever must adopt
// another one first.
void adoptPartner(World& world, Hero& master) {
  Character& who = master.character;
  if (who.partner.power > 0) return say(master, MASTER_OF_MASTERS, "Hai người đã ở bên nhau rồi mà.");
  if (who.disciple.power == 0) return say(master, MASTER_OF_MASTERS, "Hãy dạy một đệ tử trước đã.");
  who.partner.power = FIRST_POWER;
  tellOfFollowers(master);
  world.showFollower(master, who.partner);
  say(master, MASTER_OF_MASTERS, "Có người muốn đi cùng con. Xem trong phần chức năng.");
}

// Both followers get the full amount, not a share, and fused ones learn, too. Only those sent home
// get nothing.
void trainFollowers(Hero& master, int64_t power) {
  Character& who = master.character;
  for (Follower* follower : {&who.disciple, &who.partner}) {
    if (follower->power == 0 || follower->order == FollowerOrder::GO_HOME) continue;
    follower->power += power;
    // The hero in the world plays a character built from the earlier power, so that has to be
    // built anew.
    if (const Hero* shown = master.visitor->game.world.find(*follower))
      shown->character = asCharacter(who, *follower);
  }
}

void useEarring(Hero& master) {
  constexpr int byEarring = 6;
  Follower& disciple = master.character.disciple;
  // Set before anything can return, because command ignores an order to go home while it is set.
  // Asking for the sheet of either follower clears it.
  master.usedEarring = true;
  if (disciple.power == 0) return master.inform("Bạn chưa có đệ tử");
  // The number of the earring reaches clients only when the two fuse; for parting, changeOrder
  // sends its own.
  changeOrder(master, disciple, isFused(disciple) ? FollowerOrder::FOLLOW : FollowerOrder::FUSE, byEarring);
}

void tellOfFollowers(const Hero& master) {
  master.send(Packet(ServerCommand::PET_INFO, master.character.disciple.power > 0));
  master.send(Packet(ServerCommand::PARTNER_INFO, master.character.partner.power > 0));
}

Character asCharacter(const Character& master, const Follower& follower) {
  const bool partner = isPartner(master, follower);
  const int head = partner ? headBeside(master.race, master.head) : master.head;
  Character who = newCharacter(partner ? PARTNERS - master.id : -master.id, partner ? "Người iuu" : "Đệ tử",
                               master.race, head);
  who.power = follower.power;
  // A power of 1200 adds 24 HP, 24 KI and 1 damage. The limits are applied before the casts, so
  // that even a huge power fits into an int.
  who.baseHp += static_cast<int>(std::min<int64_t>(who.power / 50, 500000));
  who.baseMp += static_cast<int>(std::min<int64_t>(who.power / 50, 500000));
  who.baseDamage += static_cast<int>(std::min<int64_t>(who.power / 1000, 30000));
  who.worn = follower.worn;
  return who;
}

// A fused follower is part of its master, so it isn't seen on its own.
bool isSeen(const Follower& follower) {
  return follower.power > 0 && follower.order != FollowerOrder::GO_HOME && !isFused(follower);
}

// On the ground behind its master, or in the air with it. Where the ground is far above or below on both
// sides, it comes to the master's very place.
Hero::Place placeBehind(const Hero& follower, int step) {
  constexpr int edge = 30;
  const Hero& master = *follower.master;
  const MapPlan& map = master.zone->map;
  // In the air it needs such ground, too: clients let it sink while its master hovers.
  const int level = master.inAir ? map.groundY(master.x) : master.y;
  // Room means at least 30 from both ends of the map and ground within two tiles of the master's
  // level.
  const auto hasRoom = [&](int x) {
    return x >= edge && x <= map.width() * TILE - edge && std::abs(map.groundY(x) - level) <= 2 * TILE;
  };
  const int distance = isPartner(master.character, *follower.follower) ? 100 : 50;
  const int way = -distance * master.heading;
  // Tries behind the master, then in front of it, then its very place. With a heading of 1 and the
  // master at 500, a disciple aims for 450; from 400 with a step of 20 it gets to 420.
  const int goal = master.x + (hasRoom(master.x + way) ? way : hasRoom(master.x - way) ? -way : 0);
  const int x = follower.x + std::clamp(goal - follower.x, -step, step);
  // On the way it may cross a gap or a cliff; there it takes the master's height instead of the
  // ground's.
  return {x, !master.inAir && hasRoom(x) ? map.groundY(x) : master.y};
}

std::vector<Character> fusedWith(const Character& master) {
  std::vector<Character> others;
  for (const Follower* follower : {&master.disciple, &master.partner}) {
    if (follower->power > 0 && isFused(*follower)) others.push_back(asCharacter(master, *follower));
  }
  return others;
}

Packet sheetOf(const Hero& master, const Follower& follower) {
  constexpr int wholeSheet = 2;
  const bool partner = isPartner(master.character, follower);
  const Character who = asCharacter(master.character, follower);
  const Hero* shown = master.visitor->game.world.find(follower);
  // A follower that is fused or at home has no hero in the world. Its stats come from its
  // character then, and its HP and KI below are shown as full.
  const Stats stats = shown ? statsOf(*shown) : statsOf(who);
  Packet sheet(partner ? ServerCommand::PARTNER_INFO : ServerCommand::PET_INFO, wholeSheet);
  // Only the partner's sheet has these base values, and they come before the part that both share.
  if (partner) {
    sheet.amount(who.baseHp).amount(who.baseMp).amount(who.baseDamage);
    sheet.int32(who.baseDefense).int32(who.baseCritical);
  }
  sheet.int16(who.head);
  writeThings(sheet, who.worn);
  sheet.amount(shown ? shown->hp : stats.hp).amount(stats.hp);
  sheet.amount(shown ? shown->mp : stats.mp).amount(stats.mp).amount(stats.damage);
  sheet.text(who.name).text(levelNames(who.race)[levelOf(who.power)]);
  sheet.int64(who.power).int64(0).byte(follower.order).int16(MOST_STAMINA).int16(MOST_STAMINA);
  sheet.byte(stats.critical).int16(stats.defense).byte(static_cast<int>(who.skills.size()));
  for (const int skill : who.skills) sheet.int16(skill);
  return sheet;
}

void sendDisciple(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  const Character& master = visitor.hero->character;
  visitor.hero->usedEarring = false;
  if (master.disciple.power == 0) return visitor.showDialog("Bạn chưa có đệ tử");
  visitor.send(sheetOf(*visitor.hero, master.disciple));
}

void orderDisciple(Visitor& visitor, const Request& request) {
  if (visitor.hero) command(*visitor.hero, visitor.hero->character.disciple, request.number("order"));
}

void callPartner(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  Character& master = visitor.hero->character;
  // Action 1 carries an order; any other one asks for the sheet.
  if (request.number("action") == 1) return command(*visitor.hero, master.partner, request.number("value"));
  visitor.hero->usedEarring = false;
  if (master.partner.power == 0) return visitor.showDialog("Bạn chưa có người iuu");
  visitor.send(sheetOf(*visitor.hero, master.partner));
}

}  // namespace practice
