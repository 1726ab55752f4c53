#pragma once

#include <cstdint>
#include <string_view>

#include "engine/geometry.h"
#include "engine/texture.h"

// Draws at once, in device pixels, onto the window or, without one, into memory.
namespace engine {

void fillRect(const Rect& rect, Color color);
void fillRoundRect(const Rect& rect, float radius, Color color);
// `thickness` device pixels wide, from one point to another.
void drawLine(float x1, float y1, float x2, float y2, float thickness, Color color);

struct Turn {
  double degrees = 0;                      // clockwise
  float pivotX = 0, pivotY = 0;            // on the screen
  bool mirrored = false, flipped = false;  // before the turn
};
// The part `from` of the texture over `to`.
void drawTexture(const TexturePtr& texture, const Rect& from, const Rect& to);
void drawTexture(const TexturePtr& texture, const Rect& from, const Rect& to, const Turn& turn);

// A finished text picture; `text` is what it says, for scripts that look for it on the screen.
void drawText(const TexturePtr& picture, std::string_view text, float x, float y);

// Everything drawn is cut to the clip until it is taken away.
void setClip(const Rect& clip);
void clearClip();

// Moves everything that is drawn, for screens with a notch.
void setViewOffset(int x, int y);

// Counts of the current frame, for measurements.
struct DrawCounts {
  int quads = 0, texts = 0;
  int64_t pixels = 0;  // that the quads cover on the screen
};
const DrawCounts& drawCounts();

}  // namespace engine
