#pragma once

#include <vector>

class Canvas;

// The scene in which the player's items circle, melt together and come out as one.
class CombineEffect {
 public:
  void startCombineEffect(int kind);  // 0 to 4
  void updateCombineEffect();
  void paintCombineScene(Canvas& g);

  int combineEffectState = -1;  // 0 success, 1 failure, -1 nothing happens
  bool combineFlagL = true;     // false while the items circle
  bool inputEnabled = true;     // false while the scene plays
  int fxKind = 0;               // NPC that combines
  int fxCenterX = 0, fxCenterY = 0;
  int fxIconA = 0, fxIconB = 0, fxIconC = 0;  // small images
  std::vector<int> fxIcons;                   // one for each item

 protected:
  void placeOrbitItems();

  int fxResult = 0, fxStage = 0;
  int fxRadius = 0, fxAngle = 0, fxAngle2 = 0, fxAngleStep = 0, fxSpin = 0;
  int fxItemCount = 0;
  std::vector<int> fxItemX, fxItemY;
  int fxTimerA = 0, fxTimerB = 0, fxTimerC = 0;
  bool fxFlagK = false, fxFlagM = false;
};
