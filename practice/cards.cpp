/*
 * Turns the number of beaten mobs of each kind into cards with levels and gifts. A Character
 * stores only its kills and the cards in use; level and progress are worked out from the kills
 * whenever they are needed. countKill reports growth, openCards shows the book or switches a card,
 * and cardOptions lists the gifts that count at the moment.
 */
#include "practice/cards.h"

#include <algorithm>

#include "net/option_id.h"
#include "practice/descriptions.h"
#include "practice/game.h"

namespace practice {

namespace {

enum Change { STATE = 1, LEVEL, PROGRESS };
constexpr int NEEDED[] = {5, 30};  // beaten mobs for each level
constexpr size_t MOST_IN_USE = 3;
constexpr int ICON = 1023;

// The list of kills is only as long as countKill has made it, so a mob beyond its end has been
// beaten 0 times.
int killsOf(const Character& who, int mob) {
  return mob >= 0 && mob < std::ssize(who.kills) ? who.kills[mob] : 0;
}

int cardLevel(const Character& who, int mob) {
  const int kills = killsOf(who, mob);
  // Counts the thresholds reached: 4 kills give level 0, 5 give level 1, 30 give level 2.
  return static_cast<int>(std::ranges::count_if(NEEDED, [&](int needed) { return kills >= needed; }));
}

struct Gift {
  int option, value;
  int level;  // 0: for everybody who has the card; else it must be in use, too
};

std::array<Gift, 3> giftsOf(int mob) {
  // Mob 2 gives 30 HP, 3 damage and 1 critical, from the three gifts in turn.
  return {{{OptionId::HP, 10 * (mob + 1), 0}, {OptionId::DAMAGE, 1 + mob, 1}, {OptionId::CRITICAL, 1, 2}}};
}

bool isInUse(const Character& who, int mob) { return std::ranges::count(who.cards, mob) > 0; }

// How far the next level is; after the last one both are the same.
std::array<int, 2> progressOf(const Character& who, int mob) {
  const int level = cardLevel(who, mob);
  // Past the last level the index stays on the last threshold. Kills aren't counted afresh for
  // each level: 12 kills show as 12 of 30, and 40 as 30 of 30.
  const int needed = NEEDED[std::min<int>(level, std::size(NEEDED) - 1)];
  return {std::min(killsOf(who, mob), needed), needed};
}

void showBook(const Hero& hero) {
  const Character& who = hero.character;
  const auto& mobs = mobTemplates();
  Packet book(ServerCommand::RADAR_CARDS, 0);
  book.int16(static_cast<int>(mobs.size()));
  for (int mob = 0; mob < std::ssize(mobs); mob++) {
    const auto [progress, needed] = progressOf(who, mob);
    book.int16(mob).int16(ICON).byte(std::min(mob / 3, 4)).byte(progress).byte(needed);
    book.byte(0).int16(mob).text(mobs[mob].name);
    book.text("Đánh bại " + std::string(mobs[mob].name) + " để nâng cấp thẻ.");
    book.byte(cardLevel(who, mob)).flag(isInUse(who, mob));
    const auto gifts = giftsOf(mob);
    book.byte(static_cast<int>(gifts.size()));
    for (const Gift& gift : gifts) book.byte(gift.option).int16(gift.value).byte(gift.level);
  }
  hero.send(book);
}

void toggle(Hero& hero, int mob) {
  Character& who = hero.character;
  // Comes before the other checks, so a card in use can be put away even when three are in use.
  if (isInUse(who, mob)) {
    std::erase(who.cards, mob);
  } else if (cardLevel(who, mob) == 0) {
    return hero.inform("Bạn chưa có thẻ này");
  } else if (who.cards.size() >= MOST_IN_USE) {
    return hero.inform("Chỉ dùng được " + std::to_string(MOST_IN_USE) + " thẻ cùng lúc");
  } else {
    who.cards.push_back(mob);
  }
  const Stats stats = statsOf(who);
  // Putting a card away can lower the maximum, and the current values must not stay above it.
  hero.hp = std::min(hero.hp, stats.hp);
  hero.mp = std::min(hero.mp, stats.mp);
  hero.send(Packet(ServerCommand::RADAR_CARDS, STATE).int16(mob).flag(isInUse(who, mob)));
  hero.send(points(hero));
}

}  // namespace

std::vector<std::array<int, 2>> cardOptions(const Character& who) {
  std::vector<std::array<int, 2>> options;
  for (int mob = 0; mob < std::ssize(who.kills); mob++) {
    const int level = cardLevel(who, mob);
    for (const Gift& gift : giftsOf(mob)) {
      // The first gift needs only a card of level 1, the others a card in use at their level as
      // well. With 12 kills and the card in use, HP and damage count but critical doesn't.
      const bool counts = gift.level == 0 ? level > 0 : isInUse(who, mob) && level >= gift.level;
      if (counts) options.push_back({gift.option, gift.value});
    }
  }
  return options;
}

void countKill(Hero& hero, int mob) {
  Character& who = hero.character;
  // Taken before the count goes up, to tell whether this kill reached a new level.
  const int before = cardLevel(who, mob);
  if (mob >= std::ssize(who.kills)) who.kills.resize(mob + 1);
  who.kills[mob]++;
  const auto [progress, needed] = progressOf(who, mob);
  hero.send(Packet(ServerCommand::RADAR_CARDS, PROGRESS).int16(mob).byte(progress).byte(needed));
  const int level = cardLevel(who, mob);
  // Gifts depend on the level and not on the exact number, so the points are sent again only when
  // it rises.
  if (level == before) return;
  hero.send(Packet(ServerCommand::RADAR_CARDS, LEVEL).int16(mob).byte(level));
  hero.inform("Thẻ " + std::string(mobTemplates()[mob].name) + " đạt cấp " + std::to_string(level));
  hero.send(points(hero));
}

void openCards(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  if (request.number("action") == 0) return showBook(*visitor.hero);
  const int64_t card = request.number("cardId");
  // The range is checked before the number is narrowed and used as an index into the mob
  // templates.
  if (card >= 0 && card < std::ssize(mobTemplates())) toggle(*visitor.hero, static_cast<int>(card));
}

}  // namespace practice
