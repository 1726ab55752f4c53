/*
 * Answers clients' requests about flags and judges by two heroes' flags whether they may fight.
 * The number that a hero wears is what both sides share: handleFlags sets it and tells the zone,
 * and areFoes reads it.
 */
#include "practice/flags.h"

#include "net/team_flag.h"
#include "practice/clans.h"
#include "practice/game.h"

namespace practice {

namespace {

constexpr int FIRST_FLAG_ITEM = 40, FLAGS = 9, FIRST_PICTURE = 1460;

}  // namespace

void handleFlags(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero) return;
  const int64_t step = request.number("action");
  const int value = static_cast<int>(request.number("value", 0));
  if (step == FlagStep::LIST) {
    Packet list(ServerCommand::FLAG_STATE, FlagStep::LIST);
    list.byte(FLAGS);
    for (int flag = 0; flag < FLAGS; flag++) list.int16(FIRST_FLAG_ITEM + flag).byte(-1);
    visitor.send(list);
  } else if (step == FlagStep::WEAR && value >= 0 && value < FLAGS) {
    // A number outside 0 to 8 matches no branch, so the hero keeps the flag it has.
    hero->flag = value;
    hero->zone->tell(Packet(ServerCommand::FLAG_STATE, FlagStep::WEAR).int32(hero->id()).byte(value));
  } else if (step == FlagStep::PICTURE) {
    // Pictures begin with flag 1: flag 3 gets 1460 + 3 - 1 = 1462. Flag 0 and numbers out of range
    // get -1.
    visitor.send(Packet(ServerCommand::FLAG_STATE, FlagStep::PICTURE)
                     .byte(value)
                     .int16(value > 0 && value < FLAGS ? FIRST_PICTURE + value - 1 : -1));
  }
}

bool areFoes(const Hero& one, const Hero& other) {
  return one.isBoss() || other.isBoss() || TeamFlag::areFoes(one.flag, other.flag);
}

void sendBackPart(Visitor& visitor, const Request& request) {
  const auto sign = static_cast<int>(request.number("partId"));
  visitor.send(Packet(ServerCommand::BACK_PART_IMAGE).byte(sign).byte(1).int16(pictureOfSign(sign)));
}

}  // namespace practice
