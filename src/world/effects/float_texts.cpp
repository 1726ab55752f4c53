/*
 * Lets short texts fly, rest and vanish, in a fixed set of lines. A line is free while `gone` is
 * -1; add fills the first free one, update moves it until it has covered its `way` and then counts
 * its rest, and paint picks the font by colour.
 */
#include "world/effects/float_texts.h"

#include <cstdlib>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "world/camera.h"

namespace {

struct Look {
  const TextFont& font;
  bool isOutlined = false;
};

Look lookOf(int color) {
  switch (color) {
    case TextFont::FLY_GOLD:
      return {TextFont::bigYellow()};
    case TextFont::FLY_GEM:
      return {TextFont::bigGreen()};
    case TextFont::FLY_CRIT:
    case TextFont::FLY_YELLOW:
      return {TextFont::bigYellow(), true};
    case TextFont::FLY_MISS:
      return {TextFont::bigWhite(), true};
    case TextFont::FLY_HIT_OTHER:
      return {TextFont::bigRed2()};
    case TextFont::FLY_MISS_OWN:
      return {TextFont::bigWhite(), true};
    case TextFont::FLY_GREEN:
      return {TextFont::bigGreen(), true};
    case TextFont::FLY_HP:
      return {TextFont::bigRed(), true};
    case TextFont::FLY_MP:
      return {TextFont::bigBlue(), true};
    // The remaining colours that paint lets through, FLY_HIT among them, are plain red.
    default:
      return {TextFont::bigRed()};
  }
}

}  // namespace

// Texts that start close to each other end above one another.
void FloatTexts::add(std::string_view text, int x, int y, int stepX, int direction, int color) {
  constexpr int usualWay = 10;
  for (auto line = lines_.begin(); line != lines_.end(); ++line) {
    if (line->gone != -1) continue;
    *line = {std::string(text), x, y, stepX, direction < 0 ? -5 : 5, 0, usualWay, 0, color};
    // Falling texts aren't stacked.
    if (direction >= 0) return;
    // Every near line with the same way sends the new text 10 further. Beside lines with ways of
    // 10 and 20, it goes from 10 to 20 and then to 30.
    for (auto before = lines_.begin(); before != line; ++before) {
      if (before->gone != -1 && std::abs(before->x - x) <= 20 && before->way == line->way)
        line->way += usualWay;
    }
    return;
  }
}

void FloatTexts::update() {
  constexpr int restSteps = 25;
  for (Line& line : lines_) {
    if (line.gone == -1) continue;
    // The check comes before the step, so a way of 10 takes three steps of 5 and ends 15 pixels
    // off.
    if (line.way >= line.gone) {
      line.gone += std::abs(line.stepY);
      line.x += line.stepX;
      line.y += line.stepY;
    } else if (++line.rested == restSteps) {
      // A default line has `gone` at -1, which frees the place.
      line = {};
    }
  }
}

void FloatTexts::paint(Canvas& g) const {
  for (const Line& line : lines_) {
    if (line.gone == -1 || !Camera::instance().shows(line.x, line.y)) continue;
    // A colour outside this range is not drawn, yet its text holds a place until its rest is over.
    if (line.color < TextFont::FLY_HIT || line.color > TextFont::FLY_MP) continue;
    const Look look = lookOf(line.color);
    if (look.isOutlined) {
      look.font.drawStringOutlined(g, line.text, line.x, line.y, TextFont::CENTER);
    } else {
      look.font.drawString(g, line.text, line.x, line.y, TextFont::CENTER);
    }
  }
}
