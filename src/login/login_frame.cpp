/*
 * Centres a login box on the canvas and paints the part of it that fits there.
 */
#include "login/login_frame.h"

#include <algorithm>

#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

LoginFrame LoginFrame::centred(int width, int height) {
  const GameCanvas& canvas = GameCanvas::instance();
  return {(canvas.width - width) / 2, (canvas.height - height) / 2, width, height};
}

void LoginFrame::paint(Canvas& g) const {
  const GameCanvas& canvas = GameCanvas::instance();
  // Cuts by edges, not by size: x = -20 with width 200 gives edges 0 and 180, so 180 is painted.
  const int left = std::max(x, 0), top = std::max(y, 0);
  const int right = std::min(x + width, canvas.width), bottom = std::min(y + height, canvas.height);
  FramePainter::paintTiledFrame(g, left, top, right - left, bottom - top);
}
