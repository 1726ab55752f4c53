/*
 * Shows a character's achievements and pays out each reward once. Both requests work on the
 * ACHIEVEMENTS table, where the row number identifies a goal in the packets and in the character's
 * rewards. Progress isn't stored here but worked out from the character whenever it is asked for.
 */
#include "practice/achievements.h"

#include <algorithm>
#include <numeric>

#include "practice/descriptions.h"
#include "practice/game.h"

namespace practice {

namespace {

int64_t killsOf(const Character& who) {
  return std::accumulate(who.kills.begin(), who.kills.end(), int64_t{0});
}

struct Achievement {
  std::string_view title, details;
  int rubies;
  int64_t needed;
  // A plain function pointer, which lambdas without captures convert to.
  int64_t (*reached)(const Character& who);
};
// New goals belong at the end: rewards hold row numbers, so a goal put in between would take over
// the rewards of the one it displaces.
constexpr Achievement ACHIEVEMENTS[] = {
    {"Khởi động", "Đánh ngã 10 quái vật", 2, 10, killsOf},
    {"Thợ săn", "Đánh ngã 500 quái vật", 20, 500, killsOf},
    {"Mạnh mẽ", "Đạt 5.000 sức mạnh", 5, 5000, [](const Character& who) { return who.power; }},
    {"Phi thường", "Đạt 1 triệu sức mạnh", 50, 1000000, [](const Character& who) { return who.power; }},
    {"Có bạn có bè", "Kết bạn với 3 người", 5, 3,
     [](const Character& who) { return static_cast<int64_t>(who.friends.size()); }},
};

bool isReached(const Character& who, const Achievement& goal) { return goal.reached(who) >= goal.needed; }
bool isRewarded(const Character& who, int64_t row) { return std::ranges::count(who.rewards, row) > 0; }

}  // namespace

void showAchievements(const Hero& hero) {
  Packet list(ServerCommand::GET_GEMS, 0);
  list.byte(std::ssize(ACHIEVEMENTS));
  for (int row = 0; row < std::ssize(ACHIEVEMENTS); row++) {
    const Achievement& goal = ACHIEVEMENTS[row];
    list.text(goal.title).text(goal.details).int16(goal.rubies);
    list.flag(isReached(hero.character, goal)).flag(isRewarded(hero.character, row));
  }
  hero.send(list);
}

void claimReward(Visitor& visitor, const Request& request) {
  const int64_t row = request.number("row");
  // The range is checked before the row is used as an index.
  if (!visitor.hero || row < 0 || row >= std::ssize(ACHIEVEMENTS)) return;
  Character& who = visitor.hero->character;
  if (!isReached(who, ACHIEVEMENTS[row]) || isRewarded(who, row)) return;
  // Noted as rewarded along with the payment, so a second claim for the row stops at the check
  // above.
  who.rewards.push_back(static_cast<int>(row));
  who.boundGems += ACHIEVEMENTS[row].rubies;
  visitor.send(Packet(ServerCommand::GET_GEMS, 1).byte(static_cast<int>(row)));
  visitor.send(money(who));
}

}  // namespace practice
