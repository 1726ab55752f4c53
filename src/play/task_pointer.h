#pragma once

#include "base/client.h"

class Canvas;

// The hand, the flare and the arrow at the screen's edge that lead a new player through the first tasks.
class TaskPointer {
 public:
  static TaskPointer& instance() { return perLogin<TaskPointer>(); }

  int targetX = 0, targetY = 0;  // on the map when mapTarget is set, else on the screen
  bool tapMode = false;          // the target is to be tapped
  int tick = 0;
  bool shaking = false;
  bool handVisible = false;
  bool mapTarget = false;
  int fromRight = 0;  // 1: the hand points from the right
  bool flareVisible = false;
  bool active = false;                             // the task has guidance at all
  bool mapStepDone = false, mapStepDone3 = false;  // the map was opened in task 2, task 3
  bool closeHintDone = false;

  bool isTaskStep(int taskId, int step) const;
  void update();
  void paint(Canvas& g);
  // Blinks at the edge of the screen while the place on the map lies beyond it.
  static void paintEdgeArrow(Canvas& g, int x, int y);
  void pointAtTaskNpc();
  void pointAtLabel(int index);
  void pointAtMob();
  bool pointAtTaskItem();

 private:
  bool isAimed_ = false;  // something of this step could be found

  void pointAtMap(int x, int y, bool tap);
  void pointAtScreen(int x, int y);
  void chooseTarget();
  void guideFirstSteps(int step);
  void guideJourney(bool mapSeen);
  void pointAtTopGate();
  void hideHand();
};
