#pragma once

#include <cstdint>

#include "graphics/image.h"

// The drawing context that every painter receives. It thinks in game pixels, moves everything by its
// origin and multiplies by the zoom.
class Canvas {
 public:
  enum Anchors { HCENTER = 1, VCENTER = 2, LEFT = 4, RIGHT = 8, TOP = 16, BOTTOM = 32 };

  // What all canvases of a client share.
  struct Shared {
    int zoom = 1;             // device pixels per game pixel, 1 to 4
    int spriteOffsetY = 0;    // how far figures and effects stand lower in the picture than on the map
    int keyboardOffsetY = 0;  // how far the on-screen keyboard lifts everything
  };
  static Shared& shared();

  void translate(int dx, int dy);
  int getTranslateX() const;
  int getTranslateY() const;
  void setClip(int x, int y, int w, int h);
  void reset();

  void setColor(int rgb) { setColorAlpha(rgb, 1); }
  void setColorAlpha(int rgb, float alpha);

  void fillRect(int x, int y, int w, int h);
  void drawRect(int x, int y, int w, int h);  // covers w + 1 by h + 1
  void fillRectAlpha(int x, int y, int w, int h, int rgb, float alpha);
  void fillShade(int x, int y, int w, int h) { fillRectAlpha(x, y, w, h, 0, 0.5f); }
  void fillRoundedBox(int x, int y, int w, int h, int radius);
  void drawLine(int x1, int y1, int x2, int y2);
  void drawThickLine(int x1, int y1, int x2, int y2, int thickness);  // thickness in device pixels

  // A finished text picture, its corner (x, y) in game pixels moved by (dx, dy) device pixels.
  void drawText(const engine::TexturePtr& picture, std::string_view text, int x, int y, int dx, int dy);

  // A null picture draws nothing.
  void drawImage(const ImagePtr& image, int x, int y, int anchor = TOP | LEFT);
  // Transforms: 0 as stored, 1 upside down, 2 mirrored, 3 turned by 180, 5 by 90, 6 by 270 degrees,
  // 4 mirrored then turned by 270, 7 mirrored then turned by 90.
  void drawRegion(const ImagePtr& image, int sx, int sy, int sw, int sh, int transform, int x, int y,
                  int anchor);
  void drawImageStretched(const ImagePtr& image, int x, int y, int w, int h, bool mirrored = false);

  // A copy tinted toward a colour; transparent pixels stay as they are.
  static ImagePtr blend(const ImagePtr& image, float level, int rgb);
  static int blendChannel(float level, int from, int to);

 private:
  struct Span {
    int x, y, w, h;  // device pixels
  };
  void blit(const ImagePtr& image, const Span& from, int transform, float x, float y);
  void applyClip() const;
  void fillDevice(int x, int y, int w, int h);

  engine::Color color_;
  Span clip_{};
  bool clipOn_ = false;
  int originX_ = 0, originY_ = 0;          // device pixels
  int clipOriginX_ = 0, clipOriginY_ = 0;  // the origin when the clip was set
};
