/*
 * Checks the third card's options as the client holds them after the server's answer, then that
 * the return key asks the server to use that card.
 */
#include <algorithm>

#include "collection/info_entry.h"
#include "collection/radar.h"
#include "support/playing_test.h"

using CardsTest = PlayingTest;

TEST_F(CardsTest, TheBookShowsWhatACardGivesAndAsksToUseIt) {
  // A reference, so the wait below sees the entries arrive; three are needed before index 2 is
  // read.
  const auto& cards = Radar::instance().allEntries;
  Radar::instance().openByPlayer();
  ASSERT_TRUE(waitUntil([&] { return cards.size() > 2; }));
  std::string gifts;
  for (const ItemStat& option : cards[2]->options)
    gifts += option.valueText() + " from " + std::to_string(option.requiredLevel) + "\n";
  EXPECT_EQ(gifts, "HP +30 from 0\nSức đánh +3 from 1\nChí mạng +1% from 2\n");

  steps(1);
  press("return");
  const std::string use = "radar action=1 cardId=" + std::to_string(cards[2]->id);
  EXPECT_TRUE(waitUntil(
      [&] { return std::ranges::count(server.requests(), use, &practice::Request::toString) == 1; }));
}
