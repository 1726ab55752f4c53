/*
 * Animates a drawn number. start sets the targets, and each update turns the digits while
 * settleNext brings them to rest from left to right; then the result stays for a countdown.
 * settling_ is the index of the digit now slowing down, and stepsLeft_ doesn't fall before that
 * index has passed the last digit.
 */
#include "play/digit_roll.h"

#include <cctype>

#include "base/clock.h"
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

void DigitRoll::start(std::string_view digits, const std::string& caption) {
  constexpr int restSteps = 100;
  digits_.assign(digits.size(), {});
  for (size_t i = 0; i < digits.size() && std::isdigit(static_cast<unsigned char>(digits[i])); ++i) {
    digits_[i] = {digits[i] - '0', GameUtil::randomRange(0, 10), 1};
  }
  stepsLeft_ = restSteps;
  settling_ = 0;
  caption_ = caption;
  startedAt_ = Clock::currentTimeMillis();
}

bool DigitRoll::isOverdue() const {
  constexpr int longestRoll = 20000;
  return Clock::hasElapsed(startedAt_, longestRoll);
}

bool DigitRoll::update() {
  if (stepsLeft_ == 0) return false;
  if (isOverdue()) {
    for (Digit& digit : digits_) digit.shown = digit.target;
    // Skips the settling, so the countdown below begins in this same step.
    settling_ = digits_.size();
  }
  if (settling_ >= digits_.size()) return --stepsLeft_ == 0;
  settleNext();
  for (Digit& digit : digits_) {
    // A digit turns once tick exceeds the sum: every 2nd step at speed 1, every 26th at speed 15
    // with a pause of 10.
    if (digit.speed == -1 || ++digit.tick <= digit.speed + digit.slow) continue;
    digit.tick = 0;
    digit.shown = (digit.shown + 1) % 10;
  }
  return false;
}

// The next digit to settle turns slower and slower, and waits before its last turn.
void DigitRoll::settleNext() {
  constexpr int settlingSpeed = 15, lastTurnPause = 10;
  Digit& digit = digits_[settling_];
  // A match counts only at the full settling speed; before that, the digit rolls on past its
  // target.
  if (digit.speed != settlingSpeed) {
    if (everyNth(5)) digit.speed++;
  } else if (digit.shown == digit.target) {
    digit.speed = -1;
    settling_++;
  } else if (digit.target == digit.shown + 1) {
    digit.slow = lastTurnPause;
  }
}

void DigitRoll::paint(Canvas& g, int y) const {
  if (!isShown()) return;
  std::string digits;
  for (const Digit& digit : digits_) digits += std::to_string(digit.shown) + " ";
  FramePainter::paintPlainFrame(g, 20, y, 95, HEIGHT, 0xFFFFFF);
  TextFont::mediumBrown().drawString(g, TextTable::instance().luckyNumber, 68, y + 5, TextFont::CENTER);
  TextFont::mediumBrown().drawString(g, digits, 68, y + 20, TextFont::CENTER);
}
