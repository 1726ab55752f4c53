/*
 * Measures what a painter draws: it is painted into a picture, the pixels are scanned for anything
 * not black, and the bounds come back with the summed brightness. Pure black drawing therefore
 * goes unnoticed.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <ostream>

#include "engine/run.h"
#include "graphics/canvas.h"

// The part of a black screen that something covers, in game pixels; empty when nothing is seen.
struct PaintedBox {
  int left = 0, top = 0, right = 0, bottom = 0;
  int64_t light = 0;  // of all its pixels: tells pictures of one size apart

  bool isEmpty() const { return left == right; }
  int middleX() const { return (left + right) / 2; }
  int middleY() const { return (top + bottom) / 2; }
  bool operator==(const PaintedBox&) const = default;
  friend std::ostream& operator<<(std::ostream& out, const PaintedBox& box) {
    return out << "x " << box.left << " to " << box.right << ", y " << box.top << " to " << box.bottom;
  }
};

template <class Paint>
PaintedBox paintedBox(Paint&& paint) {
  const auto picture = engine::takePicture([&] {
    Canvas g;
    paint(g);
  });
  const Bytes pixels = picture->pixels();
  // The edges start inside out, so the first lit pixel sets all four. Without one, left stays at
  // the width and an empty box is returned.
  int left = picture->width(), top = picture->height(), right = 0, bottom = 0;
  int64_t light = 0;
  for (int y = 0; y < picture->height(); y++) {
    for (int x = 0; x < picture->width(); x++) {
      const uint8_t* const pixel = &pixels[4 * (static_cast<size_t>(y) * picture->width() + x)];
      const int brightness = pixel[0] + pixel[1] + pixel[2];
      if (brightness == 0) continue;
      light += brightness;
      left = std::min(left, x);
      // Right and bottom are exclusive: a single lit pixel at x 5 gives left 5 and right 6.
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = std::max(bottom, y + 1);
    }
  }
  // Picture pixels become game pixels: at zoom 2, columns 10 to 19 give left 5 and right 10.
  const int zoom = Canvas::shared().zoom;
  if (left >= right) return {};
  return {left / zoom, top / zoom, right / zoom, bottom / zoom, light};
}
