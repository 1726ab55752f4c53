/*
 * Checks that a sent account may go to its first address and to the latest one it was sent on to,
 * and nowhere else.
 */
#include "login/sent_account.h"

#include <gtest/gtest.h>

TEST(SentAccountTest, GoesOnlyWhereItWentAndWhereItsServerSendsThePlayer) {
  SentAccount sent{{"Thu", "Ab1"}, "home:1"};
  const auto whereItMayGo = [&] {
    std::string places;
    for (const char* place : {"home:1", "next:1", "last:1", "stranger:1", "home:2"})
      if (sent.mayGoTo(place)) places += std::string(places.empty() ? "" : " ") + place;
    return places;
  };
  EXPECT_EQ(whereItMayGo(), "home:1");
  // The account never went to stranger:1, so this redirect changes nothing.
  sent.sendOn("stranger:1", "last:1");
  EXPECT_EQ(whereItMayGo(), "home:1");
  sent.sendOn("home:1", "next:1");
  EXPECT_EQ(whereItMayGo(), "home:1 next:1");
  sent.sendOn("next:1", "last:1");
  // Only the newest redirect counts: next:1 is out.
  EXPECT_EQ(whereItMayGo(), "home:1 last:1");
}
