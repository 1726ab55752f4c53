/*
 * Gives a character up to two followers, a pupil and a partner, and lets the player look at them
 * and give them orders. A follower is stored as little more than its power, its order and what it
 * wears; asCharacter builds a full character from these whenever points or looks are needed. Power
 * 0 means that there is no such follower, and the code checks this before anything else. While a
 * follower is fused, fusedWith hands it over as an extra source of strength and isSeen hides it.
 */
#include "practice/pupil.h"

#include <algorithm>

#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

constexpr int MASTER_OF_MASTERS = 17;
constexpr int64_t NEEDED_POWER = 5000, FIRST_POWER = 1200;
// The numbers come from the client and go back to it in packets, so the sequence must not change.
enum Order { FOLLOW, PROTECT, ATTACK, GO_HOME, FUSE, FUSE_FOR_GOOD };

bool isFused(const Follower& follower) { return follower.order == FUSE || follower.order == FUSE_FOR_GOOD; }

// A follower as a character of its own, so that it has points and looks like everybody else.
Character asCharacter(const Character& master, const Follower& follower, std::string name) {
  // The negative id keeps a follower apart from players: that of master 42 gets -42, and the
  // ranking leaves out such ids.
  Character who = newCharacter(-master.id, std::move(name), master.race, master.head);
  who.power = follower.power;
  // A power of 100000 adds 2000 to HP and MP and 100 to damage. The limits are reached at 25
  // million and 30 million, and they are applied before the cast to int.
  who.baseHp += static_cast<int>(std::min<int64_t>(who.power / 50, 500000));
  who.baseMp += static_cast<int>(std::min<int64_t>(who.power / 50, 500000));
  who.baseDamage += static_cast<int>(std::min<int64_t>(who.power / 1000, 30000));
  who.worn = follower.worn;
  return who;
}

void command(Hero& master, Follower& follower, int64_t order) {
  if (follower.power == 0) return;
  if (order < FOLLOW || order > FUSE_FOR_GOOD) return;
  constexpr int parted = 1;
  const bool wasFused = isFused(follower);
  // Must be taken before the order changes, as the difference between the two results is what
  // fusing adds or parting takes away.
  const Stats before = statsOf(master);
  follower.order = static_cast<int>(order);
  master.inform("Vâng, thưa sư phụ!");
  // Changing from one kind of fusion to the other, or between two unfused orders, leaves the
  // points alone and is not announced.
  if (wasFused == isFused(follower)) return;
  const Stats now = statsOf(master);
  // If the maximum rises from 100 to 150, a master with 80 HP gets 130. Parting again with 30 left
  // would give -20, so the lower bound of 1 keeps it from killing. A dead master's HP stays as it
  // is.
  if (master.alive()) master.hp = std::clamp<int64_t>(master.hp + now.hp - before.hp, 1, now.hp);
  master.mp = std::clamp<int64_t>(master.mp + now.mp - before.mp, 0, now.mp);
  master.zone->tell(Packet(ServerCommand::FUSION, wasFused ? parted : follower.order).int32(master.id()));
  master.send(points(master));
}

}  // namespace

void adoptPupil(World& world, Hero& master) {
  Character& who = master.character;
  if (who.pupil.power > 0) return say(master, MASTER_OF_MASTERS, "Con đã có đệ tử rồi, hãy dạy nó cho tốt.");
  if (who.power < NEEDED_POWER)
    return say(master, MASTER_OF_MASTERS,
               "Hãy đạt " + std::to_string(NEEDED_POWER) + " sức mạnh rồi quay lại.");
  // From here on the pupil exists, so the power has to be set before the client is told and the
  // pupil is shown.
  who.pupil.power = FIRST_POWER;
  tellOfFollowers(master);
  world.showPupil(master);
  say(master, MASTER_OF_MASTERS, "Đứa trẻ này sẽ theo con. Xem nó trong phần chức năng.");
}

void adoptPartner(World&, Hero& master) {
  Character& who = master.character;
  if (who.partner.power > 0) return say(master, MASTER_OF_MASTERS, "Hai người đã ở bên nhau rồi mà.");
  if (who.pupil.power == 0) return say(master, MASTER_OF_MASTERS, "Hãy dạy một đệ tử trước đã.");
  who.partner.power = FIRST_POWER;
  tellOfFollowers(master);
  say(master, MASTER_OF_MASTERS, "Có người muốn đi cùng con. Xem trong phần chức năng.");
}

void trainFollowers(Character& master, int64_t power) {
  for (Follower* follower : {&master.pupil, &master.partner}) {
    // Fused followers grow as well; only those sent home do not.
    if (follower->power > 0 && follower->order != GO_HOME) follower->power += power;
  }
}

void tellOfFollowers(const Hero& master) {
  // The flag goes out as 0 or 1 in the place where sheetOf puts 2 for the whole sheet under the
  // same command.
  master.send(Packet(ServerCommand::PET_INFO, master.character.pupil.power > 0));
  master.send(Packet(ServerCommand::PARTNER_INFO, master.character.partner.power > 0));
}

Character pupilOf(const Character& master) { return asCharacter(master, master.pupil, "Đệ tử"); }

bool isSeen(const Follower& follower) {
  return follower.power > 0 && follower.order != GO_HOME && !isFused(follower);
}

std::vector<Character> fusedWith(const Character& master) {
  std::vector<Character> others;
  for (const Follower* follower : {&master.pupil, &master.partner}) {
    if (follower->power > 0 && isFused(*follower)) others.push_back(asCharacter(master, *follower, ""));
  }
  return others;
}

Packet sheetOf(const Character& master, const Follower& follower) {
  constexpr int wholeSheet = 2;
  // Compared by address, so the follower must be the master's own field. A copy of the partner
  // would be described as the pupil.
  const bool isPartner = &follower == &master.partner;
  const Character who = isPartner ? asCharacter(master, follower, "Người iuu") : pupilOf(master);
  const Stats stats = statsOf(who);
  Packet sheet(isPartner ? ServerCommand::PARTNER_INFO : ServerCommand::PET_INFO, wholeSheet);
  if (isPartner) {
    sheet.amount(who.baseHp).amount(who.baseMp).amount(who.baseDamage);
    sheet.int32(who.baseDefense).int32(who.baseCritical);
  }
  sheet.int16(who.head);
  writeThings(sheet, who.worn);
  // A follower has no current HP or MP of its own here, so the full value is written twice.
  sheet.amount(stats.hp).amount(stats.hp).amount(stats.mp).amount(stats.mp).amount(stats.damage);
  sheet.text(who.name).text(levelNames(who.race)[levelOf(who.power)]);
  sheet.int64(who.power).int64(0).byte(follower.order).int16(MOST_STAMINA).int16(MOST_STAMINA);
  sheet.byte(stats.critical).int16(stats.defense).byte(static_cast<int>(who.skills.size()));
  for (const int skill : who.skills) sheet.int16(skill);
  return sheet;
}

void sendPupil(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  const Character& master = visitor.hero->character;
  if (master.pupil.power == 0) return visitor.showDialog("Bạn chưa có đệ tử");
  visitor.send(sheetOf(master, master.pupil));
}

void orderPupil(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  command(*visitor.hero, visitor.hero->character.pupil, request.number("order"));
  // Shown anew after any order, since going home or fusing changes whether the pupil is seen.
  visitor.game.world.showPupil(*visitor.hero);
}

void callPartner(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  Character& master = visitor.hero->character;
  if (master.partner.power == 0) return visitor.showDialog("Bạn chưa có người iuu");
  // Action 1 carries an order in "value"; any other action asks for the sheet.
  if (request.number("action") == 1) return command(*visitor.hero, master.partner, request.number("value"));
  visitor.send(sheetOf(master, master.partner));
}

}  // namespace practice
