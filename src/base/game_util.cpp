/*
 * Does geometry in whole numbers from tables for 0 to 90 degrees that all clients share, while
 * chance comes from a generator of each client. Sines and slopes are scaled by 1024, and the other
 * quadrants are folded onto the tables.
 */
#include "base/game_util.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>
#include <numbers>

#include "base/client.h"

namespace {

struct Angles {
  std::array<int, 91> sine;
  std::array<int, 91> tangent;

  Angles() {
    for (int i = 0; i <= 90; i++)
      sine[i] = static_cast<int>(std::lround(std::sin(i * std::numbers::pi / 180) * 1024));
    // The slope times 1024, so 45 degrees gives 1024. 90 is left out because its cosine is 0.
    for (int i = 0; i < 90; i++) tangent[i] = sine[i] * 1024 / sine[90 - i];
    tangent[90] = INT_MAX;
  }
};
const Angles ANGLES;

struct Generator {
  std::mt19937 random{std::random_device{}()};
};

}  // namespace

int GameUtil::toInt(int64_t value) { return static_cast<int>(std::clamp<int64_t>(value, INT_MIN, INT_MAX)); }

int GameUtil::share(int whole, int64_t value, int64_t maximum) {
  if (value <= 0 || maximum <= 0) return 0;
  // Halving both keeps their ratio nearly the same; share(200, 3, 4) needs no halving and gives
  // 150.
  for (; maximum > INT_MAX; maximum /= 2) value /= 2;  // exact enough, and no product is too large
  return static_cast<int>(whole * std::min(value, maximum) / maximum);
}

int GameUtil::normalizeAngle(int angle) {
  // Corrects by one turn at most, so the angle must lie between -360 and 719.
  return angle < 0 ? angle + 360 : angle >= 360 ? angle - 360 : angle;
}

int GameUtil::sin(int angle) {
  angle = (angle % 360 + 360) % 360;
  // Folds the angle onto the table: 210 becomes 30, whose 512 is returned as -512.
  const int size = ANGLES.sine[angle % 180 <= 90 ? angle % 180 : 180 - angle % 180];
  return angle < 180 ? size : -size;
}

int GameUtil::cos(int angle) { return sin(angle + 90); }

int GameUtil::angle(int dx, int dy) {
  // A vector without length counts as pointing up, 270.
  if (dx == 0) return dy > 0 ? 90 : 270;
  const int64_t slope = std::abs(static_cast<int64_t>(dy) * 1024 / dx);
  // The last entry is not searched but is what remains for slopes steeper than 89 degrees. For
  // (-10, 10) the slope 1024 finds 45, and the result is 180 - 45 = 135.
  const auto found = std::lower_bound(ANGLES.tangent.begin(), ANGLES.tangent.end() - 1, slope);
  const int steep = static_cast<int>(found - ANGLES.tangent.begin());
  if (dx > 0) return dy >= 0 ? steep : 360 - steep;
  return dy >= 0 ? 180 - steep : 180 + steep;
}

int GameUtil::isqrt(int64_t value) {
  if (value < 1) return 0;
  int64_t guess = (value + 1) / 2;
  for (;;) {
    // Newton's step with rounded halves: 16 goes through the guesses 8, 5 and 3 and returns 3.
    // Stopping at a difference of 1 keeps rounding from swinging it back and forth.
    const int64_t better = value / (2 * guess) + guess / 2;
    if (std::abs(guess - better) <= 1) return static_cast<int>(better);
    guess = better;
  }
}

int GameUtil::length(int dx, int dy) {
  // Squares are taken in 64 bits, as those of large int distances would overflow.
  return isqrt(static_cast<int64_t>(dx) * dx + static_cast<int64_t>(dy) * dy);
}

bool GameUtil::inRect(int x, int y, int w, int h, int px, int py) {
  return px >= x && px <= x + w && py >= y && py <= y + h;
}

std::mt19937& GameUtil::random() { return perClient<Generator>().random; }

int GameUtil::randomBelow(int n) { return n < 1 ? 0 : std::uniform_int_distribution(0, n - 1)(random()); }

int GameUtil::randomRange(int low, int high) {
  return low >= high ? low : std::uniform_int_distribution(low, high - 1)(random());
}

int GameUtil::randomSigned(int low, int high) {
  const int size = randomRange(low, high);
  return randomBelow(2) != 0 ? size : -size;
}

// For n of 2 or less the result is 1.
int GameUtil::randomNonZero(int n) { return 1 + randomBelow(n - 1); }

std::vector<std::string> GameUtil::split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size())) {
    pieces.emplace_back(text.substr(0, end));
  }
  // The rest is a piece even when empty: "a," gives "a" and "", and an empty text gives one empty
  // piece.
  pieces.emplace_back(text);
  return pieces;
}

std::string GameUtil::replace(std::string_view text, std::string_view old, std::string_view with) {
  std::string result;
  // The search goes on behind each match, so inserted text is not replaced again.
  for (size_t at; (at = text.find(old)) != text.npos; text.remove_prefix(at + old.size())) {
    result.append(text.substr(0, at)).append(with);
  }
  return result.append(text);
}
