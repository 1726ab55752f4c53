#pragma once

#include <array>

#include "base/each_second.h"
#include "graphics/image.h"
#include "ui/screen.h"

// A craft crosses the screen while the server moves the player to a far place.
class SpaceTravelScreen : public Screen {
 public:
  enum Mode { SPACE, UNDER_WATER };

  static SpaceTravelScreen& instance() { return perClient<SpaceTravelScreen>(); }

  bool hasArrived() const { return arrivalSent_; }  // the server has been told; the map comes next
  void start(int durationSeconds, int mode);        // and makes it the current screen

  void switchToMe() override;
  void update() override;
  void paint(Canvas& g) override;

  int durationSeconds = 0, elapsedSeconds = 0;
  int mode = SPACE;

 private:
  struct Streak {
    int x = 0, y = 0;
  };
  using Streaks = std::array<Streak, 20>;

  void askToSpeedUp();
  void speedUp();
  void moveCraft();
  void moveStreaks();

  int craftX_ = 0, baseX_ = 0, speed_ = 5;
  bool boosted_ = false, arrivalSent_ = false;
  EachSecond second_;
  Streaks far_, near_;
  ImagePtr ship_, submarine_;
};
