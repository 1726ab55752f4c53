/*
 * Runs queued texts one at a time from the right margin to the left, holds each once it has come
 * to rest, then clears it so that the next update takes the following one. Movement and painting
 * pause while the world is not the current screen.
 */
#include "play/top_ticker.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"

namespace {
constexpr int MARGIN = 60;
}

void TopTicker::update() {
  constexpr int stepsToRead = 150;
  if (text_.empty() && !queue.empty()) {
    text_ = queue.front();
    queue.pop_front();
    x_ = GameCanvas::instance().width - MARGIN;
    speed_ = -1;
  }
  if (!WorldScreen::isCurrent() || text_.empty()) return;
  x_ += 2 * speed_;
  const int start = MARGIN + Image::getWidth(PanelScreen::shared().newImage);
  const int end = GameCanvas::instance().width - MARGIN - TextFont::smallYellow().getWidth(text_);
  // A short text stops at the left, a long one only when its end is inside the right margin: 500
  // wide on a canvas of 400, it rests at x -160.
  if (x_ > std::min(start, end)) return;
  speed_ = 0;
  if (++holdSteps_ <= stepsToRead) return;
  holdSteps_ = 0;
  text_.clear();
}

void TopTicker::paint(Canvas& g) const {
  if (!WorldScreen::isCurrent() || text_.empty()) return;
  const GameCanvas& canvas = GameCanvas::instance();
  const int y = canvas.height / 4;
  g.setClip(MARGIN, y, canvas.width - 2 * MARGIN, TextFont::smallWhite().getHeight() + 2);
  TextFont::smallYellow().drawStringOutlined(g, text_, x_, y, TextFont::LEFT);
  g.setClip(0, 0, canvas.width, canvas.height);
}
