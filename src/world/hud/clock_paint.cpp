/*
 * Paints the short texts that float over the world, and measures effect pictures by their frames.
 * A floating text has to pass the checks on its state, its place and its colour before the colour
 * picks a font and perhaps an outline. The image helper takes a cached picture together with its
 * frame count and gives null when either is unusable.
 */
#include <algorithm>

#include "app/game_canvas.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/image_cache.h"
#include "graphics/text_font.h"
#include "world/effects/effect_image.h"
#include "world/world_screen.h"

void Clock::paintBubbleShade(Canvas& g, int x, int y, int w, int h) { g.fillTranslucentRect(x, y, w + 10, h, 0); }

void Clock::paintFloatingTexts(Canvas& g) {
  struct Look {
    const TextFont& font;
    const TextFont* outline;
  };
  const auto lookOf = [](int color) -> Look {
    const TextFont* black = &TextFont::bigBlack();
    switch (color) {
      case TextFont::FLY_GOLD: return {TextFont::bigYellow(), nullptr};
      case TextFont::FLY_GEM: return {TextFont::bigGreen(), nullptr};
      case TextFont::FLY_CRIT:
      case TextFont::FLY_YELLOW: return {TextFont::bigYellow(), black};
      case TextFont::FLY_MISS: return {TextFont::bigWhite(), &TextFont::smallGray()};
      case TextFont::FLY_HIT_OTHER: return {TextFont::bigRed2(), nullptr};
      case TextFont::FLY_MISS_OWN: return {TextFont::bigWhite(), black};
      case TextFont::FLY_GREEN: return {TextFont::bigGreen(), black};
      case TextFont::FLY_HP: return {TextFont::bigRed(), black};
      case TextFont::FLY_MP: return {TextFont::bigBlue(), black};
      // A colour in the painted range without a case of its own, such as FLY_HIT, ends up here.
      default: return {TextFont::bigRed(), nullptr};
    }
  };
  for (const auto& text : WorldScreen::shared().floatTexts) {
    if (text.state == -1 || !WorldScreen::shared().camera.shows(text.x, text.y)) continue;
    // Without this check a value outside the range would fall to the default look and show up in
    // red.
    if (text.color < TextFont::FLY_HIT || text.color > TextFont::FLY_MP) continue;
    const Look look = lookOf(text.color);
    if (look.outline) {
      look.font.drawStringOutlined(g, text.text, text.x, text.y, TextFont::CENTER, *look.outline);
    } else {
      look.font.drawString(g, text.text, text.x, text.y, TextFont::CENTER);
    }
  }
}

std::shared_ptr<EffectImage> Clock::createEffectImage(const std::string& name) {
  const CachedImage& found = ImageCache::get(name);
  // The frame count is a divisor below, so 0 has to be caught here.
  if (!found.image || found.frames < 1) return nullptr;
  // Frames share the height: 90 rows with 3 frames make 30 each. With more frames than rows the
  // division gives 0, hence the least height of 1.
  const int height = std::max(1, found.image->getHeight() / found.frames);
  return std::make_shared<EffectImage>(found.image, found.image->getWidth(), height);
}
