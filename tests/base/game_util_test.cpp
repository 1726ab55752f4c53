/*
 * Pins down the integer mathematics and text helpers of the game, mostly by tables of inputs and
 * results. Angles are whole degrees, and sine and cosine are scaled so that 1024 stands for one.
 */
#include "base/game_util.h"

#include <gtest/gtest.h>

#include "base/client.h"

TEST(GameUtil, AnglesAndDistances) {
  EXPECT_EQ(GameUtil::sin(30), 512);
  EXPECT_EQ(GameUtil::sin(-90), -1024);
  EXPECT_EQ(GameUtil::cos(180), -1024);
  EXPECT_EQ(GameUtil::cos(0), 1024);
  const struct {
    // No direction at all counts as 270. Rounding can give 360 as well as 0, as for (2000, -1), so
    // callers can't take 359 as the highest result.
    int dx, dy, angle;
  } directions[] = {{10, 0, 0},      {0, 5, 90},      {0, 0, 270},     {-10, 0, 180},         {10, 10, 45},
                    {-10, -10, 225}, {1000, -1, 359}, {2000, -1, 360}, {1, 1'000'000'000, 90}};
  for (const auto& row : directions)
    EXPECT_EQ(GameUtil::angle(row.dx, row.dy), row.angle) << row.dx << " " << row.dy;
  EXPECT_EQ(GameUtil::distance(0, 0, 3, 4), 5);
  EXPECT_EQ(GameUtil::isqrt(1), 0);
  EXPECT_EQ(GameUtil::isqrt(99), 9);
  EXPECT_NEAR(GameUtil::length(60'000, 80'000), 100'000, 1);
}

TEST(GameUtil, RandomNumbersStayInTheirRange) {
  Client client(1);
  Client::Scope scope(client);
  for (int i = 0; i < 500; i++) {
    // The upper bounds are left out: 3 to 5 gives a size of 3 or 4, and below 2 only 1 is left.
    const int range = GameUtil::randomRange(-20, 20), size = std::abs(GameUtil::randomSigned(3, 5));
    EXPECT_TRUE(range >= -20 && range < 20);
    EXPECT_TRUE(size == 3 || size == 4);
    EXPECT_EQ(GameUtil::randomNonZero(2), 1);
  }
  EXPECT_EQ(GameUtil::randomRange(5, 5), 5);
  EXPECT_EQ(GameUtil::randomBelow(0), 0);
}

TEST(GameUtil, TellsHowMuchOfAWholeAValueIs) {
  const struct {
    int64_t value, maximum;
    int percent;
  } cases[] = {{1, 3, 33}, {-5, 10, 0}, {20, 10, 100}, {5, 0, 0}, {INT64_MAX, INT64_MAX, 100}};
  // Results stay within 0 and 100, and a maximum of 0 gives 0. The largest values show that the
  // product must not overflow.
  for (const auto& row : cases)
    EXPECT_EQ(GameUtil::share(100, row.value, row.maximum), row.percent) << row.value;
}

TEST(GameUtil, SplitKeepsEmptyPieces) {
  EXPECT_EQ(GameUtil::split("a||b|", "|"), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(GameUtil::split("", "|"), (std::vector<std::string>{""}));
  // Text that was put in is not searched again, or this replacement would never end.
  EXPECT_EQ(GameUtil::replace("a##b#", "#", "##"), "a####b##");
}
