#pragma once

#include <algorithm>
#include <cstdint>

// What a bar still shows of HP or KI. A loss stays in view for a moment and then runs out, half of it in each
// step; a gain is seen at once.
struct ShownAmount {
  int64_t value = 0;

  void noteLoss() { hold_ = HOLD; }
  void follow(int64_t actual) {
    if (hold_ > 0) {
      hold_--;
    } else {
      value = actual >= value ? actual : value - std::max<int64_t>((value - actual) / 2, 1);
    }
  }

 private:
  static constexpr int HOLD = 20;  // steps
  int hold_ = 0;
};
