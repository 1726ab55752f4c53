/*
 * Draws boxes in several styles and the bar of soft keys at the bottom. The pictures belong to the
 * client and are loaded once by loadImages, which has to run before the frames that use them are
 * painted. Each frame method works from the rectangle it is given and lays flat fills first or
 * last, as its corner pieces need; the round frame borrows its corner from GameCanvas.
 */
#include "ui/frame_painter.h"

#include <algorithm>

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

FramePainter::Shared& FramePainter::shared() { return perClient<Shared>(); }

void FramePainter::loadImages() {
  const auto load = [](const std::string& name) {
    return Image::loadX4("/mainImage/myTexture2d" + name + ".png");
  };
  // The files are numbered from 1 and the array from 0, so "goc1" lands at index 0.
  for (int i = 0; i < 6; i++) shared().cornerImages[i] = load("goc" + std::to_string(i + 1));
  shared().plainCorner = load("bd3");
  shared().tiles = load("imgPopup");
  shared().highlightedTiles = load("imgPopup2");
  shared().btnLImage = load("btnl");
  shared().btnLFocusImage = load("btnlf");
  shared().btnL2Image = load("btnl2");
  shared().btnLFocus2Image = load("btnlf2");
}

// Black goes down first and the colour is laid one pixel further in, which leaves a thin black
// outline between the corners. One corner picture serves all four places: transform 0 is top left,
// 2 top right, 1 bottom left and 3 bottom right.
void FramePainter::paintPlainFrame(Canvas& g, int x, int y, int w, int h, int color) {
  constexpr int cornerW = 7, cornerH = 6;
  const ImagePtr& corner = shared().plainCorner;
  g.setColor(0);
  g.fillRect(x + 6, y, w - 13, h);
  g.fillRect(x, y + 6, w, h - 11);
  g.setColor(color);
  g.fillRect(x + 6, y + 1, w - 12, h - 2);
  g.fillRect(x + 1, y + 6, w - 2, h - 12);
  // Behind the corner pieces.
  g.fillRect(x + 2, y + 2, w - 4, h - 4);
  g.fillRect(x + 1, y + 4, w - 2, h - 8);
  g.fillRect(x + 4, y + 1, w - 8, h - 2);
  const int right = x + w - cornerW, bottom = y + h - cornerH;
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 0, x, y, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 2, right, y, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 1, x, bottom, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 3, right, bottom, 0);
}

namespace {
constexpr int SIDE = 10;  // of the tiles that frames are made of
}

// The tiles of the column: corners 0, 2, 5, 7 and edges 1 above, 3 left, 4 right, 6 below.
void FramePainter::paintTiledFrame(Canvas& g, int x, int y, int w, int h, bool highlighted) {
  const ImagePtr& tiles = highlighted ? shared().highlightedTiles : shared().tiles;
  // Cuts tile `number` out of the column, so tile 3 starts at row 30. A smaller width or height
  // trims it at its right or lower side.
  const auto tile = [&](int number, int tx, int ty, int width = SIDE, int height = SIDE) {
    g.drawRegion(tiles, 0, number * SIDE, width, height, 0, tx, ty, 0);
  };
  // The corners take 10 pixels at each side, so a frame needs at least 20 by 20 for them not to
  // overlap.
  const int right = x + w - SIDE, bottom = y + h - SIDE;
  tile(0, x, y);
  tile(2, right, y);
  tile(5, x, bottom);
  tile(7, right, bottom);
  // The last tile is trimmed so that it doesn't run into the corner: with w = 45 the edge has
  // tiles at 10, 20 and 30, the last one 5 wide.
  for (int at = x + SIDE; at < right; at += SIDE) {
    tile(1, at, y, std::min(SIDE, right - at));
    tile(6, at, bottom, std::min(SIDE, right - at));
  }
  for (int at = y + SIDE; at < bottom; at += SIDE) {
    tile(3, x, at, SIDE, std::min(SIDE, bottom - at));
    tile(4, right, at, SIDE, std::min(SIDE, bottom - at));
  }
  g.setColor(highlighted ? 0xB7E8B0 : 0xFFE5C7);
  g.fillRect(x + SIDE, y + SIDE, w - 2 * SIDE, h - 2 * SIDE);
}

void FramePainter::paintCommandBar(Canvas& g, const CommandPtr& left, const CommandPtr& center,
                                   const CommandPtr& right) {
  const int w = GameCanvas::instance().width;
  const int top = GameCanvas::instance().height - Screen::shared().cmdH;
  // At a width of 320 the buttons start at 1, 125 and 249, with their captions centred at 35, 160
  // and 285.
  const struct {
    const CommandPtr& command;
    int lowestX, buttonX, captionX;  // lowestX: from there on the command has a place of its own
  } slots[] = {{left, 0, 1, 35}, {center, 1, w / 2 - 35, w / 2}, {right, 1, w - 71, w - 35}};

  for (int i = 0; i < 3; i++) {
    const auto& [command, lowestX, buttonX, captionX] = slots[i];
    // This comes before the check for a place of its own, so a command that has just a picture and
    // no caption isn't painted here.
    if (!command || command->caption.empty()) continue;
    // A command left at 0, 0 belongs to the bar. The left one may have x = 0 and still stand by
    // itself, if its y is at least 1.
    if (command->x >= lowestX && command->y >= 1) {
      command->paint(g);
      continue;
    }
    // keyTouch counts the soft keys in the order of the slots, and is -1 when the pointer has been
    // released.
    const bool pressed = Screen::shared().keyTouch == i;
    const Shared& images = shared();
    g.drawImage(pressed ? images.btnLFocusImage : images.btnLImage, buttonX, top - 1);
    TextFont::mediumBrown().drawString(g, command->caption, captionX, top + 6, TextFont::CENTER);
  }
}

void FramePainter::paintDialogFrame(int x, int y, int w, int h, Canvas& g) const {
  const int bottom = y + h;
  g.setColor(0x8e855b);
  g.drawRect(x, y, w, h);
  g.setColor(0xdfd08f);
  g.fillRect(x + 1, y + 1, w - 1, h - 1);
  g.setColor(0xf0e6c3);
  // Leaves a band of two pixels of the darker fill on all sides.
  g.fillRect(x + 3, y + 3, w - 5, h - 5);

  const ImagePtr(&corners)[6] = shared().cornerImages;
  // The corner pieces reach a few pixels beyond the rectangle, so what is painted close to the
  // dialog afterwards may cut them off.
  g.drawImage(corners[0], x - 3, y - 2);
  g.drawImage(corners[2], x + w + 3, y - 2, Canvas::TOP | Canvas::RIGHT);
  g.drawImage(corners[1], x - 3, bottom + 3, Canvas::BOTTOM | Canvas::LEFT);
  g.drawImage(corners[3], x + w + 4, bottom + 2, Canvas::BOTTOM | Canvas::RIGHT);
  g.drawImage(corners[4], x + w / 2, y, Canvas::TOP | Canvas::HCENTER);
  g.drawImage(corners[5], x + w / 2, bottom + 1, Canvas::BOTTOM | Canvas::HCENTER);
}

void FramePainter::paintRoundFrame(int x, int y, int w, int h, Canvas& g) const {
  g.setColor(0xce5e0c);
  g.drawRect(x + 6, y, w - 12, h);
  g.drawRect(x, y + 6, w, h - 12);
  g.drawRect(x + 7, y + 1, w - 14, h - 2);
  g.drawRect(x + 1, y + 7, w - 2, h - 14);

  g.setColor(0xdac9b4);
  // The fills have to follow the outlines: the two crossing rectangles also draw lines through the
  // inside, and these are painted over here. What remains of them near the corners lies where the
  // corner pieces go.
  g.fillRect(x + 8, y + 2, w - 16, h - 3);
  g.fillRect(x + 2, y + 8, w - 3, h - 14);

  const ImagePtr& corner = GameCanvas::instance().frameBorderImages[2];
  g.drawImage(corner, x, y);
  g.drawRegion(corner, 0, 0, 16, 16, 2, x + w + 1, y, Canvas::TOP | Canvas::RIGHT);
  g.drawRegion(corner, 0, 0, 16, 16, 1, x, y + h + 1, Canvas::BOTTOM | Canvas::LEFT);
  g.drawRegion(corner, 0, 0, 16, 16, 3, x + w + 1, y + h + 1, Canvas::BOTTOM | Canvas::RIGHT);
}

void FramePainter::paintPlainBox(int x, int y, int w, int h, Canvas& g) const {
  g.setColor(0x664400);
  g.fillRect(x, y, w, h);
  g.setColor(0xdac9b4);
  g.fillRect(x + 1, y + 1, w - 2, h - 2);
}
