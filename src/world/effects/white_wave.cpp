/*
 * Lets the radius grow by 5, 10, 15 and so on until it reaches the map's width, then uses it as a
 * countdown.
 */
#include "world/effects/white_wave.h"

#include "sound/sound_cues.h"
#include "world/map/tile_map.h"

void WhiteWave::start() {
  if (isOn_) return;
  SoundCues::instance().cueBigExplode();
  isOn_ = true;
  radius_ = speed_ = 0;
}

void WhiteWave::update() {
  constexpr int restSteps = 19;
  if (!isOn_) return;
  speed_ += 5;
  if (radius_ < 0) {
    // The countdown runs from -1 to -19 with the wave still on; -20 switches it off.
    isOn_ = --radius_ >= -restSteps;
  } else if ((radius_ += speed_) >= TileMap::instance().pixelWidth) {
    radius_ = -1;
  }
}
