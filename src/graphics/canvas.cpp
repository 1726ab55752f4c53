/*
 * Turns drawing calls in game pixels into engine calls in device pixels: coordinates are
 * multiplied by the shared zoom, then the origin, already in device pixels, is added. Clip, colour
 * and origin are only stored when set; the clip reaches the engine right before something is
 * drawn. Plain rectangles and straight lines end in fillDevice, images and their regions in blit,
 * while stretched images go their own way and ignore the clip.
 */
#include "graphics/canvas.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/client.h"
#include "engine/renderer.h"

namespace {

struct Transform {
  int degrees;
  bool mirrored, flipped;
};
// Indexed by the transform number. Entry 7 flips and turns by 270, which equals mirroring and
// turning by 90: a flip is a mirroring plus half a turn, and 180 + 270 is 90 beyond a full turn.
constexpr Transform TRANSFORMS[] = {{0, false, false},   {0, false, true},   {0, true, false},
                                    {0, true, true},     {270, true, false}, {90, false, false},
                                    {270, false, false}, {270, false, true}};

engine::Color colorOf(int rgb, float alpha) {
  const auto channel = [&](int shift) { return static_cast<uint8_t>(rgb >> shift); };
  // Casting to a byte drops the higher channels. Alpha 0.5 becomes 127, as the fraction is cut
  // off.
  return {channel(16), channel(8), channel(0), static_cast<uint8_t>(std::clamp(alpha, 0.f, 1.f) * 255)};
}

// How far left of and above the given point a picture of this size begins.
std::pair<float, float> anchorOffset(int w, int h, int anchor) {
  // LEFT and TOP add nothing, so an anchor of 0 acts like both together.
  const float back = (anchor & Canvas::HCENTER ? w / 2.f : 0) + (anchor & Canvas::RIGHT ? w : 0);
  const float up = (anchor & Canvas::VCENTER ? h / 2.f : 0) + (anchor & Canvas::BOTTOM ? h : 0);
  return {back, up};
}

}  // namespace

Canvas::Shared& Canvas::shared() { return perClient<Shared>(); }

void Canvas::translate(int dx, int dy) {
  // Scaled by the zoom of this moment; an origin set earlier doesn't follow a later change of
  // zoom.
  originX_ += dx * shared().zoom;
  originY_ += dy * shared().zoom;
}

int Canvas::getTranslateX() const { return originX_ / shared().zoom; }
// The keyboard's lift is added only to the reported value; the origin used for drawing does not
// contain it.
int Canvas::getTranslateY() const { return originY_ / shared().zoom + shared().keyboardOffsetY; }

void Canvas::setClip(int x, int y, int w, int h) {
  const int zoom = shared().zoom;
  // Kept without the origin, which is stored beside it, because applyClip decides later whether to
  // add it.
  clip_ = {x * zoom, y * zoom, w * zoom, h * zoom};
  clipOriginX_ = originX_;
  clipOriginY_ = originY_;
  clipOn_ = true;
}

// The colour is not reset.
void Canvas::reset() {
  clipOn_ = false;
  originX_ = originY_ = 0;
}

// The clip moves with the origin it was set under, but only while there is an origin.
void Canvas::applyClip() const {
  if (!clipOn_) return engine::clearClip();
  // With zoom 1, a clip at x = 5 set under origin 10 begins at 15, even after the origin moves on
  // to 30. Once both origins are back at 0, it begins at 5.
  const bool moved = originX_ != 0 || originY_ != 0;
  const int x = clip_.x + (moved ? clipOriginX_ : 0), y = clip_.y + (moved ? clipOriginY_ : 0);
  engine::setClip({static_cast<float>(x), static_cast<float>(y), static_cast<float>(clip_.w),
                   static_cast<float>(clip_.h)});
}

void Canvas::setColorAlpha(int rgb, float alpha) { color_ = colorOf(rgb, alpha); }

void Canvas::fillDevice(int x, int y, int w, int h) {
  applyClip();
  engine::fillRect({static_cast<float>(x + originX_), static_cast<float>(y + originY_), static_cast<float>(w),
                    static_cast<float>(h)},
                   color_);
}

void Canvas::fillRect(int x, int y, int w, int h) {
  const int zoom = shared().zoom;
  fillDevice(x * zoom, y * zoom, w * zoom, h * zoom);
}

void Canvas::drawRect(int x, int y, int w, int h) {
  fillRect(x, y, w, 1);
  fillRect(x, y, 1, h);
  // One longer than the left edge, to reach the corner at (x + w, y + h).
  fillRect(x + w, y, 1, h + 1);
  fillRect(x, y + h, w + 1, 1);
}

void Canvas::fillRectAlpha(int x, int y, int w, int h, int rgb, float alpha) {
  // This colour stays set for whatever is drawn next.
  setColorAlpha(rgb, alpha);
  fillRect(x, y, w, h);
}

void Canvas::fillRoundedBox(int x, int y, int w, int h, int radius) {
  const float zoom = shared().zoom;
  applyClip();
  engine::fillRoundRect({x * zoom + originX_, y * zoom + originY_, w * zoom, h * zoom}, radius * zoom,
                        color_);
}

void Canvas::drawLine(int x1, int y1, int x2, int y2) {
  const int zoom = shared().zoom;
  // Straight lines are one device pixel thick at any zoom and leave out their far end: x from 3 to
  // 8 at zoom 2 begins at 6 and is 10 wide. Taking the smaller end first makes the direction
  // irrelevant.
  if (y1 == y2) return fillDevice(std::min(x1, x2) * zoom, y1 * zoom, std::abs(x2 - x1) * zoom, 1);
  if (x1 == x2) return fillDevice(x1 * zoom, std::min(y1, y2) * zoom, 1, std::abs(y2 - y1) * zoom);
  drawThickLine(x1, y1, x2, y2, 1);
}

void Canvas::drawThickLine(int x1, int y1, int x2, int y2, int thickness) {
  const float zoom = shared().zoom;
  applyClip();
  // Alpha is replaced by 255 here, so slanted lines are opaque, while level and upright ones from
  // drawLine keep the colour's alpha.
  engine::drawLine(x1 * zoom + originX_, y1 * zoom + originY_, x2 * zoom + originX_, y2 * zoom + originY_,
                   thickness, {color_.r, color_.g, color_.b, 255});
}

void Canvas::drawText(const engine::TexturePtr& picture, std::string_view text, int x, int y, int dx,
                      int dy) {
  const int zoom = shared().zoom;
  applyClip();
  engine::drawText(picture, text, x * zoom + dx + originX_, y * zoom + dy + originY_);
}

void Canvas::drawImage(const ImagePtr& image, int x, int y, int anchor) {
  // The null check has to come before the size is asked for.
  if (image) drawRegion(image, 0, 0, image->getWidth(), image->getHeight(), 0, x, y, anchor);
}

void Canvas::drawRegion(const ImagePtr& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                        int anchor) {
  const int zoom = shared().zoom;
  const Span from{sx * zoom, sy * zoom, sw * zoom, sh * zoom};
  // The offset comes from the size before any turning. Half pixels are cut off below, so a width
  // of 15 centred moves 7 to the left and the picture starts on a whole device pixel.
  const auto [back, up] = anchorOffset(from.w, from.h, anchor);
  blit(image, from, transform, x * zoom - std::trunc(back), y * zoom - std::trunc(up));
}

void Canvas::blit(const ImagePtr& image, const Span& from, int transform, float x, float y) {
  if (!image) return;
  // An unknown transform draws the picture as stored.
  const Transform& how = TRANSFORMS[transform >= 0 && transform < 8 ? transform : 0];
  x += originX_;
  y += originY_;
  // What lies beside the picture stays empty; the rest keeps its place.
  const int left = std::max(0, -from.x), right = std::max(0, from.x + from.w - image->width);
  const int top = std::max(0, -from.y), bottom = std::max(0, from.y + from.h - image->height);
  const float w = from.w - left - right, h = from.h - top - bottom;
  if (w <= 0 || h <= 0) return;
  const engine::Rect part{static_cast<float>(from.x + left), static_cast<float>(from.y + top), w, h};
  // Mirroring swaps the empty margins: in that example the 6 columns start at x + 2 normally, but
  // at x when mirrored.
  const engine::Rect to{x + (how.mirrored ? right : left), y + (how.flipped ? bottom : top), w, h};
  applyClip();
  if (how.degrees == 0 && !how.mirrored && !how.flipped) return engine::drawTexture(image->texture, part, to);
  engine::drawTexture(
      image->texture, part, to,
      {static_cast<double>(how.degrees), x + from.w / 2.f, y + from.h / 2.f, how.mirrored, how.flipped});
}

void Canvas::drawImageStretched(const ImagePtr& image, int x, int y, int w, int h, bool mirrored) {
  if (!image) return;
  const float zoom = shared().zoom;
  const engine::Rect all{0, 0, static_cast<float>(image->width), static_cast<float>(image->height)};
  // For a mirrored picture x is the right edge: x = 50 with w = 20 covers 30 to 50.
  const engine::Rect to{(mirrored ? x - w : x) * zoom + originX_, y * zoom + originY_, w * zoom, h * zoom};
  // Only the engine's clip is cleared; the canvas keeps its own and applies it again at the next
  // clipped drawing.
  engine::clearClip();
  engine::drawTexture(image->texture, all, to, {0, 0, 0, mirrored, false});
}

ImagePtr Canvas::blend(const ImagePtr& image, float level, int rgb) {
  if (!image) return nullptr;
  Bytes pixels = image->texture->pixels();
  for (size_t at = 0; at < pixels.size(); at += 4) {
    if (pixels[at + 3] == 0) continue;
    for (int i = 0; i < 3; i++) {
      const float target = (rgb >> (16 - 8 * i)) & 0xFF, channel = pixels[at + i];
      // Level 0 keeps the channel and 1 gives the target: 100 toward 200 at 0.5 becomes 150.
      // Levels beyond that range overshoot, hence the clamp before the cast to a byte.
      pixels[at + i] = static_cast<uint8_t>(std::clamp(channel + (target - channel) * level, 0.f, 255.f));
    }
  }
  auto texture = engine::createTexture(image->width, image->height, pixels);
  return texture ? std::make_shared<Image>(std::move(texture)) : nullptr;
}

int Canvas::blendChannel(float level, int from, int to) {
  const float f = (from & 0xFF) / 256.f, t = (to & 0xFF) / 256.f;
  return static_cast<int>(std::clamp(f + level * (f + t * 255), 0.f, 255.f)) & 0xFF;
}
