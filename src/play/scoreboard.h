#pragma once

#include <memory>

class Canvas;
struct BattleInfo;

// The battle between two teams, over the top of the world's picture.
class Scoreboard {
 public:
  std::shared_ptr<BattleInfo> battle;  // null = none

  bool isShown() const;
  void paint(Canvas& g) const;
};
