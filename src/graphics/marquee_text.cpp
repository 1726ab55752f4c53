/*
 * Shows a text in a box, centred if it fits and otherwise running. paint stores the text and the
 * room for its font, and update moves each stored text by one step, so the speed depends on the
 * calls of update.
 */
#include "graphics/marquee_text.h"

#include <algorithm>
#include <map>

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"

namespace {

struct Marquee {
  std::string text;
  int textWidth = 0;
  int room = 0;    // of the box; the text stands still while it fits
  int scroll = 0;  // pixels the text is shifted left; negative while it slides back in
  int ticks = 0;   // steps of the current pause
  bool returning = false;

  void advance() {
    constexpr int pause = 50, gap = 30;
    if (textWidth <= room) return;
    if (!returning) {
      // The first 50 steps only count; then the text moves one pixel a step until all of it has
      // left.
      if (++ticks <= pause || ++scroll != textWidth) return;
      ticks = 0;
      scroll = gap - room;
      returning = true;
    } else {
      // With a room of 100 it starts at -70 and goes on to -55, -33 and 0, ever faster. Without
      // the gap the step would be 0 and the text would never return.
      if (scroll < 0) scroll = std::min(0, scroll + ((room + scroll) >> 1));
      if (scroll != 0 || ++ticks != pause) return;
      ticks = 0;
      returning = false;
    }
  }
};

using Marquees = std::map<const TextFont*, Marquee>;
Marquees& marquees() { return perClient<Marquees>(); }

}  // namespace

void MarqueeText::reset() { marquees().clear(); }

void MarqueeText::update() {
  for (auto& [font, marquee] : marquees()) marquee.advance();
}

void MarqueeText::paint(Canvas& g, std::string_view text, int x, int y, int w, int h, const TextFont& font) {
  Marquee& state = marquees()[&font];
  // A new text starts over with its pause.
  if (state.text != text) state = {.text = std::string(text), .textWidth = font.getWidth(text)};
  state.room = w;
  const bool fits = state.textWidth <= w;
  g.setClip(x, y, w, h);
  font.drawString(g, text, fits ? x + w / 2 : x - state.scroll, y, fits ? TextFont::CENTER : TextFont::LEFT);
}
