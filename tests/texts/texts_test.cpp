/*
 * Checks the functions that turn numbers into short texts, the change of case, and the scrambling
 * of texts and picture bytes. The number tests are tables run through expectTexts, with rows
 * chosen at the borders where a unit or a rounding changes. Tests that use the fixture run inside
 * a client of their own, since some of the texts take their units or settings from shared
 * instances.
 */
#include <gtest/gtest.h>

#include "base/client.h"
#include "base/clock.h"
#include "base/process.h"
#include "base/text_scrambler.h"
#include "engine/utf8.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "texts/times.h"
#include "world/skill/skill.h"

namespace {

class Texts : public testing::Test {
 protected:
  // The order matters: the scope refers to the client and, as the last member, is the first to be
  // destroyed.
  Process process;
  Client client{1};
  Client::Scope scope{client};
};

// Every row: a number and the text it gives.
template <class Format>
void expectTexts(Format format, std::initializer_list<std::pair<int64_t, const char*>> rows) {
  for (const auto& [value, text] : rows) EXPECT_EQ(format(value), text) << value;
}

}  // namespace

TEST_F(Texts, Amounts) {
  // Two decimals are cut off, not rounded, and zeros at the end are dropped: 1099 gives 1,09k and
  // 1005 gives 1k. The lowest number is a case of its own, as it has no positive counterpart in 64
  // bits.
  expectTexts(shortAmount, {{999, "999"},
                            {1000, "1k"},
                            {1005, "1k"},
                            {1099, "1,09k"},
                            {1500, "1,5k"},
                            {999'999, "999,99k"},
                            {1'000'000, "1m"},
                            {2'500'000'000, "2,5b"},
                            {-1234, "-1,23k"},
                            {INT64_MIN, "-9223372036,85b"}});
  // Here one decimal is rounded, after the unit has been chosen: 1250 becomes 1.3K, and 999,999
  // stays with the thousands as 1000.0K.
  expectTexts(shortPoints, {{999, "999"},
                            {1000, "1.0K"},
                            {1250, "1.3K"},
                            {999'999, "1000.0K"},
                            {1'000'000, "1.0M"},
                            {-5000, "-5000"}});
  expectTexts(groupedPoints, {{-999, "-999"}, {-1000, ""}, {1000, "1.000"}, {1'000'005, "1.000.005"}});
  expectTexts(grouped, {{0, "0"}, {999, "999"}, {-1000, "-1.000"}, {1'234'567, "1.234.567"}});
}

TEST_F(Texts, Money) {
  // The units come from the text table, so they are set before the first call.
  TextTable::instance().unitMillion = "Tr";
  TextTable::instance().unitBillion = "Tỉ";
  expectTexts(
      shortMoney,
      {{999'999, "999999"}, {1'050'000, "1Tr"}, {1'500'000, "1,5Tr"}, {2'300'000'000, "2,3Tỉ"}, {-7, "-7"}});
  // Shortens from 10,000 on and keeps two decimals, where shortMoney begins at a million and keeps
  // one: 1,050,000 is 1,05Tr here and 1Tr there.
  expectTexts(fineMoney, {{9999, "9999"},
                          {10'000, "10k"},
                          {12'005, "12k"},
                          {12'050, "12,05k"},
                          {12'300, "12,3k"},
                          {12'345, "12,34k"},
                          {1'050'000, "1,05Tr"}});
}

TEST_F(Texts, Times) {
  // Minutes run on to 60:59, and hours begin at 3660 seconds. Time that has run out stays at zero.
  expectTexts(
      remainingText,
      {{-3, "00:00"}, {59, "00:59"}, {60, "01:00"}, {3659, "60:59"}, {3660, "1h1'"}, {90'000, "1d1h"}});
  expectTexts(durationText, {{59, "59s"},
                             {60, "1p"},
                             {61, "1p1s"},
                             {3600, "60p"},
                             {3660, "1h1p"},
                             {7200, "2h"},
                             {90'000, "1d1h"},
                             {172'800, "2d"}});
  // clockText takes milliseconds and dayText seconds, both seven hours ahead of UTC: 17:05 becomes
  // 0h5m, and 17:00 on the fifth is already the sixth.
  expectTexts(clockText, {{0, "7h0m"}, {17 * 3'600'000LL + 300'000, "0h5m"}});
  expectTexts(dayText, {{0, "1/1/1970 7h"}, {1'704'445'200, "5/1/2024 16h"}, {1'704'474'000, "6/1/2024 0h"}});
}

TEST_F(Texts, SkillTexts) {
  const auto percent = [](int tenths) { return Skill{.percentTenths = tenths}.percentText(); };
  expectTexts(percent, {{0, "0%"}, {125, "12.5%"}, {999, "99.9%"}, {1000, "MAX"}});
  // Cut to hundredths of a second: 999 gives 0.99, and 1005 gives 1.00 because it is not a whole
  // second.
  const auto cooldown = [](int millis) { return Skill{.cooldown = millis}.cooldownText(); };
  expectTexts(cooldown,
              {{3000, "3"}, {500, "0.5"}, {1250, "1.25"}, {1050, "1.05"}, {1005, "1.00"}, {999, "0.99"}});
}

TEST(Letters, ChangeTheirCaseWithTheirMarks) {
  // The division sign lies among the accented small letters in Unicode, 32 above the
  // multiplication sign, so a plain shift of that range would change it.
  const std::string small = "aâăđeêoôơuưíỹ ÷ 5 😀", large = "AÂĂĐEÊOÔƠUƯÍỸ ÷ 5 😀";
  EXPECT_EQ(toUpper(small), large);
  EXPECT_EQ(toLower(large), small);
}

TEST_F(Texts, ScrambledTextComesBack) {
  // Exclusive or with the key, written in hex: 3C with 76 gives 4A, and 02 with 76 gives 74.
  EXPECT_EQ(TextScrambler::scramble("<\x02", "v"), "4A-74");
  for (const char* key : {"v", "two"})
    EXPECT_EQ(TextScrambler::unscramble(TextScrambler::scramble("Bang chủ", key), key), "Bang chủ");
  for (const char* broken : {"4G", "Vantaro 1:host", "-"}) EXPECT_EQ(TextScrambler::unscramble(broken), "");
}

TEST_F(Texts, PictureBitsFlipOnlyWhenTheServerDoes) {
  Bytes picture(12, 8);
  TextScrambler::flipLowBits(picture);
  EXPECT_EQ(picture, Bytes(12, 8));
  MachineSettings::instance().resourceBitFlip = true;
  TextScrambler::flipLowBits(picture);
  // The first two bytes stay as they are; in the rest the lowest bit flips, 8 to 9.
  EXPECT_EQ(picture, (Bytes{8, 8, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9}));
}
