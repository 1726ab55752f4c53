/*
 * Paints frames and the soft-key bar from shared pictures; the painter itself holds no state, so
 * one instance can serve any number of boxes.
 */
#pragma once

#include <string>
#include <vector>

#include "graphics/image.h"
#include "ui/command.h"

class Canvas;

// Frames of dialogs and boxes, and the soft-key bar.
class FramePainter {
 public:
  struct Shared {
    // In the order top left, bottom left, top right, bottom right, top middle, bottom middle.
    ImagePtr cornerImages[6];
    ImagePtr plainCorner, tiles, highlightedTiles;
    ImagePtr btnLImage, btnLFocusImage, btnL2Image, btnLFocus2Image;  // buttons, free and pressed
  };
  static Shared& shared();
  static void loadImages();

  // `color` fills the inside; the outline is black.
  static void paintPlainFrame(Canvas& g, int x, int y, int w, int h, int color);
  static void paintTiledFrame(Canvas& g, int x, int y, int w, int h, bool highlighted = false);

  void paintCommandBar(Canvas& g, const CommandPtr& left, const CommandPtr& center, const CommandPtr& right);
  void paintDialogFrame(int x, int y, int w, int h, Canvas& g) const;
  void paintRoundFrame(int x, int y, int w, int h, Canvas& g) const;
  void paintPlainBox(int x, int y, int w, int h, Canvas& g) const;
};
