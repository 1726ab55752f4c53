/*
 * Draws rectangles, lines, textures and text through the SDL renderer, and keeps count of them.
 * Shapes pass through countQuad, which counts them even when drawing is off and then tells the
 * caller whether to go on. The clip, view offset, counts and recorded texts live in the window,
 * and beginFrame resets them, so it must come before the drawing of each frame. endFrame shows the
 * result.
 */
#include "engine/renderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>

#include "engine/sdl_texture.h"
#include "engine/window.h"

namespace engine {
namespace {

SDL_FRect place(const Rect& r) { return {r.x + window().viewOffsetX, r.y + window().viewOffsetY, r.w, r.h}; }

// Takes the rectangle before the view offset. Returns whether anything is to be drawn, so callers
// test it last, after their own reasons to draw nothing.
bool countQuad(const Rect& r) {
  Window& w = window();
  const auto seen = [](float from, float size, int screen) {
    // The length inside the screen: from -10 with size 30 on a screen of 100 gives 20 - 0 = 20.
    // Outside it the difference is negative and becomes 0.
    return std::max(0.f, std::min(from + size, static_cast<float>(screen)) - std::max(from, 0.f));
  };
  w.counts.quads++;
  w.counts.pixels += static_cast<int64_t>(seen(r.x, r.w, w.width) * seen(r.y, r.h, w.height));
  return w.drawing;
}

// Software fills without blending several times faster.
void useColor(Color c) {
  const Window& w = window();
  if (w.isSoftware)
    SDL_SetRenderDrawBlendMode(w.renderer, c.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(w.renderer, c.r, c.g, c.b, c.a);
}

SDL_Rect source(const Rect& r) {
  return {static_cast<int>(r.x), static_cast<int>(r.y), static_cast<int>(r.w), static_cast<int>(r.h)};
}

void recordText(std::string_view text, const SDL_Rect& box) {
  Window& w = window();
  // Spare entries come back from earlier frames with their strings, so the text is copied into
  // memory that is mostly there already.
  if (w.spareTexts.empty()) w.spareTexts.emplace_back();
  TextPlace place = std::move(w.spareTexts.back());
  w.spareTexts.pop_back();
  place.text = text;
  place.x = box.x;
  place.y = box.y;
  place.w = box.w;
  place.h = box.h;
  w.texts.push_back(std::move(place));
}

}  // namespace

void fillRect(const Rect& rect, Color color) {
  if (rect.w <= 0 || rect.h <= 0 || !countQuad(rect)) return;
  useColor(color);
  const SDL_FRect to = place(rect);
  SDL_RenderFillRectF(window().renderer, &to);
}

void fillRoundRect(const Rect& rect, float radius, Color color) {
  if (rect.w <= 0 || rect.h <= 0 || !countQuad(rect)) return;
  constexpr int most = 64;
  // At most half the height, so the upper and lower rows never meet, and at most 64, so the spans
  // fit their array. Radius 0 leaves one plain rectangle.
  const int rows = std::clamp(static_cast<int>(std::min(radius, rect.h / 2)), 0, most);
  std::array<SDL_FRect, 2 * most + 1> spans;
  int count = 0;
  const SDL_FRect all = place(rect);
  for (int row = 0; row < rows; row++) {
    // Measured at the middle of the row. With 8 rows, the outermost has up = 7.5 and inset round(8
    // - 2.78) = 5; the innermost has up = 0.5 and inset 0.
    const float up = rows - row - 0.5f;
    const float inset = std::round(rows - std::sqrt(rows * rows - up * up));
    spans[count++] = {all.x + inset, all.y + row, all.w - 2 * inset, 1};
    spans[count++] = {all.x + inset, all.y + all.h - 1 - row, all.w - 2 * inset, 1};
  }
  // The spans do not overlap, so a translucent colour is not laid on twice.
  spans[count++] = {all.x, all.y + rows, all.w, all.h - 2 * rows};
  useColor(color);
  SDL_RenderFillRectsF(window().renderer, spans.data(), count);
}

void drawLine(float x1, float y1, float x2, float y2, float thickness, Color color) {
  const float dx = x2 - x1, dy = y2 - y1;
  const float length = std::sqrt(dx * dx + dy * dy);
  // The length divides below, so a line without one must end here. The line is counted as if it
  // lay flat.
  if (length == 0 || !countQuad({x1, y1, length, thickness})) return;
  const float left = x1 + window().viewOffsetX, top = y1 + window().viewOffsetY;
  // The line grows to its right side, as a rectangle turned about its first point does.
  const float sideX = -dy / length * thickness, sideY = dx / length * thickness;
  const SDL_Color c{color.r, color.g, color.b, color.a};
  // From (0, 0) to (10, 0) with thickness 2, the corners are (0, 0), (10, 0), (10, 2) and (0, 2).
  const SDL_Vertex corners[] = {{{left, top}, c, {}},
                                {{left + dx, top + dy}, c, {}},
                                {{left + dx + sideX, top + dy + sideY}, c, {}},
                                {{left + sideX, top + sideY}, c, {}}};
  // Two triangles that share the diagonal from corner 0 to corner 2.
  constexpr int order[] = {0, 1, 2, 0, 2, 3};
  SDL_RenderGeometry(window().renderer, nullptr, corners, 4, order, 6);
}

void drawTexture(const TexturePtr& texture, const Rect& from, const Rect& to) {
  if (!texture || !countQuad(to)) return;
  const SDL_Rect part = source(from);
  const SDL_FRect where = place(to);
  SDL_RenderCopyF(window().renderer, sdlTexture(*texture), &part, &where);
}

void drawTexture(const TexturePtr& texture, const Rect& from, const Rect& to, const Turn& turn) {
  if (!texture || !countQuad(to)) return;
  SDL_Rect part = source(from);
  const SDL_FRect where = place(to);
  // A plain mirror image needs no turning, so software copies from a mirrored texture instead of
  // going through SDL_RenderCopyExF.
  if (window().isSoftware && turn.mirrored && !turn.flipped && turn.degrees == 0) {
    // The part lies elsewhere in the mirrored texture: at 10 with width 20 in a texture of 100, it
    // now starts at 100 - 10 - 20 = 70.
    part.x = texture->width() - part.x - part.w;
    SDL_RenderCopyF(window().renderer, sdlTexture(*texture, true), &part, &where);
    return;
  }
  // SDL counts the pivot from the corner of the target: pivot 110 with the target at 100 gives 10.
  // Neither has the view offset yet, so it cancels out.
  const SDL_FPoint pivot{turn.pivotX - to.x, turn.pivotY - to.y};
  const int flip = (turn.mirrored ? SDL_FLIP_HORIZONTAL : 0) | (turn.flipped ? SDL_FLIP_VERTICAL : 0);
  SDL_RenderCopyExF(window().renderer, sdlTexture(*texture), &part, &where, turn.degrees, &pivot,
                    static_cast<SDL_RendererFlip>(flip));
}

void drawText(const TexturePtr& picture, std::string_view text, float x, float y) {
  if (!picture) return;
  Window& w = window();
  w.counts.texts++;
  const Rect from{0, 0, static_cast<float>(picture->width()), static_cast<float>(picture->height())};
  // Does not ask whether drawing is on, so scripts find texts without a picture as well.
  if (w.recordTexts) {
    const SDL_Rect screen{0, 0, w.width, w.height};
    const SDL_Rect box{static_cast<int>(x), static_cast<int>(y), picture->width(), picture->height()};
    if (SDL_HasIntersection(&box, w.clipOn ? &w.clip : &screen)) recordText(text, box);
  }
  drawTexture(picture, from, {x, y, from.w, from.h});
}

void setClip(const Rect& clip) {
  Window& w = window();
  // The view offset is added now; changing it later does not move a clip that is already set.
  const SDL_Rect wanted{static_cast<int>(clip.x) + w.viewOffsetX, static_cast<int>(clip.y) + w.viewOffsetY,
                        std::max(0, static_cast<int>(clip.w)), std::max(0, static_cast<int>(clip.h))};
  // The same clip again spares a call to SDL.
  if (w.clipOn && SDL_RectEquals(&w.clip, &wanted)) return;
  w.clipOn = true;
  // Kept also when nothing is drawn, because drawText tests against it.
  w.clip = wanted;
  if (w.drawing) SDL_RenderSetClipRect(w.renderer, &wanted);
}

void clearClip() {
  Window& w = window();
  if (!w.clipOn) return;
  w.clipOn = false;
  if (w.drawing) SDL_RenderSetClipRect(w.renderer, nullptr);
}

void setViewOffset(int x, int y) {
  window().viewOffsetX = x;
  window().viewOffsetY = y;
}

const DrawCounts& drawCounts() { return window().counts; }

void beginFrame() {
  Window& w = window();
  // The texts of the last frame can be read until here. Moving them to the spares keeps their
  // strings for recordText.
  std::ranges::move(w.texts, std::back_inserter(w.spareTexts));
  w.texts.clear();
  w.counts = {};
  w.viewOffsetX = w.viewOffsetY = 0;
  clearClip();
  if (!w.drawing) return;
  // clearClip does nothing when no clip is noted, so the renderer's own clip is taken away here in
  // any case.
  SDL_RenderSetClipRect(w.renderer, nullptr);
  SDL_SetRenderDrawColor(w.renderer, 0, 0, 0, 255);
  SDL_RenderClear(w.renderer);
}

void endFrame() {
  if (window().drawing) SDL_RenderPresent(window().renderer);
}

}  // namespace engine
