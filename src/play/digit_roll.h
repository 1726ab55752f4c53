#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Canvas;

// The digits of a draw, rolling until they settle one after the other.
class DigitRoll {
 public:
  void start(std::string_view digits, const std::string& caption);
  bool update();  // true when it has just ended
  bool isShown() const { return stepsLeft_ != 0; }
  static constexpr int HEIGHT = 35;
  void paint(Canvas& g, int y) const;  // at the left edge
  const std::string& caption() const { return caption_; }

 private:
  struct Digit {
    int target = 0, shown = 0;
    int speed = 0;  // steps per digit; -1 = settled
    int tick = 0, slow = 0;
  };
  bool isOverdue() const;
  void settleNext();

  std::vector<Digit> digits_;
  size_t settling_ = 0;
  int stepsLeft_ = 0;  // until the text goes, once the last digit has settled
  int64_t startedAt_ = 0;
  std::string caption_;
};
