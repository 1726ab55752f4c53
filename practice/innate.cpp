/*
 * Gives a character one of three powers that raises damage, HP or KI by some percent. Character
 * keeps it as two numbers, which roll sets for gold and addInnate applies to the stats. The talk
 * begins in askAboutInnate, whose choices call the functions above it; rolling takes a second
 * question.
 */
#include "practice/innate.h"

#include <array>

#include "net/npc_id.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

struct Power {
  std::string_view name;
  int icon;
  int from, to;  // percent
  // Which of the stats grows, so that addInnate needs no case for each power.
  int64_t Stats::*raises;
};
constexpr std::array<Power, 3> POWERS = {{
    {"Sức đánh", 568, 3, 20, &Stats::damage},
    {"HP tối đa", 567, 5, 30, &Stats::hp},
    {"KI tối đa", 569, 5, 40, &Stats::mp},
}};
constexpr int64_t PRICE = 500;

// Powers count from 1 in a character: 2 is POWERS[1]. Any number outside the table means that it
// has none.
const Power* powerOf(const Character& who) {
  return who.innate >= 1 && who.innate <= std::ssize(POWERS) ? &POWERS[who.innate - 1] : nullptr;
}

std::string percent(int value) { return std::to_string(value) + "%"; }

void showAll(World&, Hero& hero) {
  Packet list(ServerCommand::INTRINSIC_INFO, 1);
  list.byte(1).text("Nội\ntại").byte(std::ssize(POWERS));
  for (const Power& power : POWERS) {
    list.int16(power.icon);
    list.text(std::string(power.name) + " +" + percent(power.from) + " đến " + percent(power.to));
  }
  hero.send(list);
}

void explain(World&, Hero& hero) {
  say(hero, NpcId::TUTOR, "Nội tại là sức mạnh ẩn trong mỗi người. Mỗi lần mở là một lần thử vận may.");
}

void roll(World& world, Hero& hero) {
  Character& who = hero.character;
  // Checked here and not only when offered, since the gold may be spent before the player answers.
  if (who.gold < PRICE) return hero.inform("Bạn không đủ vàng");
  who.gold -= PRICE;
  who.innate = world.random(1, std::ssize(POWERS));
  // The limits depend on the power, so that has to be chosen first.
  who.innatePercent = world.random(powerOf(who)->from, powerOf(who)->to);
  hero.send(money(who));
  hero.send(innate(who));
  hero.send(points(hero));
}

void offerRoll(World&, Hero& hero) {
  ask(hero, NpcId::TUTOR, "Mở nội tại mới thay cho nội tại đang có, giá " + std::to_string(PRICE) + " vàng?",
      {{"Mở", roll}, {"Từ chối"}});
}

}  // namespace

void addInnate(const Character& who, Stats& stats) {
  // Works on the value reached so far and rounds down: 105 damage with 10 percent gains 10.
  if (const Power* power = powerOf(who))
    stats.*power->raises += stats.*power->raises * who.innatePercent / 100;
}

Packet innate(const Character& who) {
  const Power* power = powerOf(who);
  if (!power)
    return Packet(ServerCommand::INTRINSIC_INFO, 0)
        .int16(POWERS[0].icon)
        .text("Bạn chưa mở nội tại. Bấm vào đây để mở.");
  return Packet(ServerCommand::INTRINSIC_INFO, 0)
      .int16(power->icon)
      .text(std::string(power->name) + " +" + percent(who.innatePercent));
}

void askAboutInnate(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  ask(*visitor.hero, NpcId::TUTOR, "Bạn muốn làm gì với nội tại?",
      {{"Xem\ntất cả", showAll}, {"Nội tại\nlà gì?", explain}, {"Mở\nnội tại", offerRoll}, {"Từ chối"}});
}

}  // namespace practice
