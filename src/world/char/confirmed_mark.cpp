/*
 * Loads the two sets of 20 mark pictures and paints the one for the current tick; loadImages has
 * to run before paint.
 */
#include "world/char/confirmed_mark.h"

#include <string>

#include "graphics/canvas.h"
#include "ui/game_canvas.h"

void ConfirmedMark::loadImages() {
  for (size_t i = 0; i < blue_.size(); i++) {
    blue_[i] = Image::loadX4("/blue_ticks/tick_" + std::to_string(i));
    red_[i] = Image::loadX4("/red_ticks/tick_" + std::to_string(i));
  }
}

void ConfirmedMark::paint(Canvas& g, bool isBlue, int x, int y) const {
  const Frames& frames = isBlue ? blue_ : red_;
  // Each picture stays for 4 ticks: tick 45 shows number 11, and a round takes 80.
  g.drawImage(frames[GameCanvas::instance().gameTick / 4 % frames.size()], x, y);
}
