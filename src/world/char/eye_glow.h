#pragma once

#include <cstdint>
#include <vector>

// How the eyes of one head glow while its owner stands.
class EyeGlow {
 public:
  static constexpr int HEAD = 934;

  EyeGlow();
  void update();
  int frame() const;  // of the strip; -1 dark

 private:
  const std::vector<int>* sequence_;
  int step_ = 0;
  int64_t restsUntil_ = 0;
};
