#pragma once

#include <deque>
#include <string>

#include "base/client.h"

class Canvas;

// Texts of the server that run through the picture, a quarter down, one after the other.
class TopTicker {
 public:
  static TopTicker& instance() { return perLogin<TopTicker>(); }

  void update();
  void paint(Canvas& g) const;

  std::deque<std::string> queue;

 private:
  std::string text_;
  int x_ = -60, speed_ = -1, holdSteps_ = 0;
};
