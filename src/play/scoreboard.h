#pragma once

#include <memory>

#include "base/client.h"

class Canvas;
struct BattleInfo;

// The battle between two teams, over the top of the world's picture.
class Scoreboard {
 public:
  static Scoreboard& instance() { return perLogin<Scoreboard>(); }

  std::shared_ptr<BattleInfo> battle;  // null = none

  bool isShown() const;
  void paint(Canvas& g) const;
};
