#pragma once

#include "base/client.h"
#include "world/effects/summon_scene.h"
#include "world/effects/white_wave.h"

class Canvas;

// What covers or lights the whole picture of the world: flashes, waves, a dark sky, a summoned creature and
// the fireworks of an event.
class ScreenEffects {
 public:
  static ScreenEffects& instance() { return perLogin<ScreenEffects>(); }

  void update();

  // White frames come ever closer together, until the picture stays white.
  enum class Flash { None, White, Lasting };
  Flash flashNow() const;
  void flash() { isFlashAsked_ = true; }
  void blind() { isBlind_ = true; }  // the own character is stunned
  void endBlindness();
  bool isBlind() const { return isBlind_; }

  SummonScene summon;
  void summonAppear(bool withEffect);
  void summonLeave();
  void dropSummon();  // the player has left its map
  void endSummon();   // it has gone, and the night with it
  void keepSummonInView() const;

  bool isCovered = false;  // the collection book or the lucky wheel stands over the world
  bool hasWheel = false;   // the wheel, in the dark
  bool isDark() const { return summon.isDark || hasWheel; }
  bool isFeast = false;               // a great announcement runs: dark too, with fireworks behind the map
  static void paintShade(Canvas& g);  // none with low graphics

  WhiteWave wave;

  int eventPercent = 0;  // how far an event of the whole world has come
  void setEvent(int percent);

 private:
  bool isFlashing() const;
  void updateFlash();
  void updateFireworks();

  bool isBlind_ = false, isFlashAsked_ = false;
  int flashSteps_ = 0;
  bool hasFireworks_ = false;
  int fireworkSteps_ = 0;
};
