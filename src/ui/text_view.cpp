/*
 * Shows centred lines in a box, with a scroller that supplies both the geometry and the offset for
 * painting. Keys and pointer are left alone while all lines fit.
 */
#include "ui/text_view.h"

#include <algorithm>
#include <utility>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"

void TextView::show(std::vector<std::string> lines, const TextFont& font, int lineHeight, int x, int y,
                    int width, int height) {
  lines_ = std::move(lines);
  font_ = &font;
  // configure() sets only sizes and limits; a fresh scroller makes the new text start at the top.
  scroller_ = {};
  scroller_.configure(static_cast<int>(lines_.size()), lineHeight, x, y, width, height, true, 1);
}

void TextView::update() {
  if (!scrolls()) return;
  auto& keys = GameCanvas::instance().keyPressed;
  // A page keeps one old line in view: 48 pixels for a box of 60 with lines of 12.
  const int page = std::max(scroller_.viewH - scroller_.itemSize, scroller_.itemSize);
  if (std::exchange(keys[KeyCodes::UP], false)) scroller_.scrollBy(-page);
  if (std::exchange(keys[KeyCodes::DOWN], false)) scroller_.scrollBy(page);
  scroller_.handlePointer();
  scroller_.update();
}

void TextView::paint(Canvas& g) const {
  const TouchScroller& view = scroller_;
  if (scrolls()) g.setClip(view.viewX, view.viewY, view.viewW, view.viewH);
  int y = view.viewY - view.scrollY;
  for (const std::string& line : lines_) {
    const bool isShown = !scrolls() || (y > view.viewY - view.itemSize && y < view.viewY + view.viewH);
    if (isShown) font_->drawString(g, line, view.viewX + view.viewW / 2, y, TextFont::CENTER);
    y += view.itemSize;
  }
}
