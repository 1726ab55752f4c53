/*
 * Checks that a command line is either taken over as a whole or refused with
 * std::invalid_argument, so one exception type covers unknown names, missing values and values out
 * of range.
 */
#include "app/options.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

TEST(Options, KnownOnesAreTakenOver) {
  const std::vector<const char*> arguments = {"--servers", "A:h:1:0,0,0", "--size", "720x320",
                                              "--phone",   "--headless",  "--log"};
  const Options options = Options::parse(arguments);
  EXPECT_EQ(options.servers, "A:h:1:0,0,0");
  EXPECT_EQ(options.engine.width, 720);
  EXPECT_EQ(options.engine.height, 320);
  EXPECT_TRUE(options.engine.phone && options.engine.headless && options.engine.fixedSize && options.log);
}

// 720x239 differs from the accepted 720x320 only in its height, so it is the height that gets it
// refused.
TEST(Options, AnythingElseIsRefused) {
  // clang-format off
  const std::vector<std::vector<const char*>> cases = {
      {"--sise", "720x320"}, {"--size"}, {"--size", "720"}, {"--size", "0x0"}, {"--size", "720x320x2"},
      {"--size", "720x239"}, {"--size", "9999x600"}, {"--servers", "x"}, {"--servers", "A:h:0,0,0"}, {"game"}};
  // clang-format on
  for (const auto& arguments : cases)
    EXPECT_THROW(Options::parse(arguments), std::invalid_argument) << arguments[0];
}
