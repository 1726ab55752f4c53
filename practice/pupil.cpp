#include "practice/pupil.h"

#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

constexpr int MASTER_OF_MASTERS = 17;
constexpr int64_t NEEDED_POWER = 5000, FIRST_POWER = 1200;
enum Order { FOLLOW, PROTECT, ATTACK, GO_HOME };

// The disciple as a character of its own, so that it has points and looks like everybody else.
Character pupilOf(const Character& master) {
  Character pupil = newCharacter(-master.id, "Đệ tử", master.race, master.head);
  pupil.power = master.pupilPower;
  pupil.baseHp += static_cast<int>(std::min<int64_t>(pupil.power / 50, 500000));
  pupil.baseMp += static_cast<int>(std::min<int64_t>(pupil.power / 50, 500000));
  pupil.baseDamage += static_cast<int>(std::min<int64_t>(pupil.power / 1000, 30000));
  pupil.worn = master.pupilWorn;
  return pupil;
}

}  // namespace

void adoptPupil(World&, Hero& master) {
  Character& who = master.character;
  if (who.pupilPower > 0) return say(master, MASTER_OF_MASTERS, "Con đã có đệ tử rồi, hãy dạy nó cho tốt.");
  if (who.power < NEEDED_POWER)
    return say(master, MASTER_OF_MASTERS,
               "Hãy đạt " + std::to_string(NEEDED_POWER) + " sức mạnh rồi quay lại.");
  who.pupilPower = FIRST_POWER;
  master.send(pupilNews(who));
  say(master, MASTER_OF_MASTERS, "Đứa trẻ này sẽ theo con. Xem nó trong phần chức năng.");
}

void trainPupil(Character& master, int64_t power) {
  if (master.pupilPower > 0 && master.pupilOrder != GO_HOME) master.pupilPower += power;
}

Packet pupilNews(const Character& master) {
  return Packet(ServerCommand::PET_INFO, master.pupilPower > 0 ? 1 : 0);
}

Packet pupilSheet(const Character& master) {
  const Character pupil = pupilOf(master);
  const Stats stats = statsOf(pupil);
  Packet sheet(ServerCommand::PET_INFO, 2);
  sheet.int16(pupil.head);
  writeThings(sheet, pupil.worn);
  sheet.amount(stats.hp).amount(stats.hp).amount(stats.mp).amount(stats.mp).amount(stats.damage);
  sheet.text(pupil.name).text(levelNames(pupil.race)[levelOf(pupil.power)]);
  sheet.int64(pupil.power).int64(0).byte(master.pupilOrder).int16(MOST_STAMINA).int16(MOST_STAMINA);
  sheet.byte(stats.critical).int16(stats.defense).byte(static_cast<int>(pupil.skills.size()));
  for (const int skill : pupil.skills) sheet.int16(skill);
  return sheet;
}

void sendPupil(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  const Character& master = visitor.hero->character;
  if (master.pupilPower == 0) return visitor.showDialog("Bạn chưa có đệ tử");
  visitor.send(pupilSheet(master));
}

void orderPupil(Visitor& visitor, const Request& request) {
  if (!visitor.hero || visitor.hero->character.pupilPower == 0) return;
  const int64_t order = request.number("order");
  if (order < FOLLOW || order > GO_HOME) return visitor.hero->inform("Đệ tử chưa biết hợp thể");
  visitor.hero->character.pupilOrder = static_cast<int>(order);
  visitor.hero->inform("Đệ tử: Vâng, thưa sư phụ!");
}

}  // namespace practice
