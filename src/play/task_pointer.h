#pragma once

#include <memory>
#include <optional>

#include "base/client.h"

class Canvas;
class Mob;

// The hand, the flare and the arrow at the screen's edge that lead a new player through the first tasks.
class TaskPointer {
 public:
  static TaskPointer& instance() { return perLogin<TaskPointer>(); }

  struct Aim {
    int x = 0, y = 0;
    bool isOnMap = false;  // else on the screen
    bool isToTap = false;
    bool hasHand = true;  // else only the arrow leads there
    bool isFromRight = false;
  };
  std::optional<Aim> aim;  // chosen anew in each step; none when there is nothing to point at
  int tick = 0;
  bool shaking = false;
  bool flareVisible = false;
  bool mapStepDone = false, mapStepDone3 = false;  // the map was opened in task 2, task 3
  bool closeHintDone = false;

  void update();
  void paint(Canvas& g);
  // Blinks at the edge of the screen while the place on the map lies beyond it.
  static void paintEdgeArrow(Canvas& g, int x, int y);

 private:
  void noteMap();
  std::optional<Aim> chooseAim();
  std::optional<Aim> aimAtMob();
  std::optional<Aim> guideJourney(bool mapSeen);
  std::optional<Aim> aimAtWay();

  struct Way {
    int from = -1, to = -1;
    int next = -1;  // the map after `from`; -1 when no way is known
  };
  Way way_;  // to the place of the step
  std::weak_ptr<Mob> mob_;
  bool wasMapOpen_ = false;
};
