#pragma once

#include <cstdint>
#include <random>
#include <string>
#include <string_view>
#include <vector>

// Whole-number geometry and chance. Angles are degrees, clockwise from the right.
class GameUtil {
 public:
  static int toInt(int64_t value);  // the nearest int
  // whole * value / maximum, from 0 to all of it.
  static int share(int whole, int64_t value, int64_t maximum);

  static int normalizeAngle(int angle);
  static int sin(int angle);  // times 1024
  static int cos(int angle);
  static int angle(int dx, int dy);  // direction of a vector; 0 to 360
  static int isqrt(int64_t value);   // a little below the true root for small values
  static int distance(int x1, int y1, int x2, int y2) { return length(x1 - x2, y1 - y2); }
  static int length(int dx, int dy);
  static int abs(int value) { return value < 0 ? -value : value; }
  static bool inRect(int x, int y, int w, int h, int px, int py);  // all edges included

  static std::mt19937& random();               // this client's generator
  static int randomRange(int low, int high);   // low to high - 1
  static int randomBelow(int n);               // 0 to n - 1; 0 for n below 1
  static int randomSigned(int low, int high);  // as randomRange, with either sign
  static int randomNonZero(int n);             // 1 to n - 1

  static std::vector<std::string> split(std::string_view text,
                                        std::string_view separator);  // keeps empty pieces
  static std::string replace(std::string_view text, std::string_view old, std::string_view with);
};
