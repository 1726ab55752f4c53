/*
 * Draws the command bar and the frames on which dialogs and texts stand. The frames are put
 * together from flat rectangles, with corner pictures laid over them last to hide the joints.
 * paintDialogFrame takes its ornaments from the shared pictures that loadCornerImages fetches, so
 * that has to run first, while paintRoundFrame turns one picture of the canvas for its four
 * corners. paintTextFrame is a round frame with centred lines on it.
 */
#include "ui/widgets/frame_painter.h"

#include "app/game_canvas.h"
#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/screens/screen.h"
#include "world/world_screen.h"

FramePainter::Shared& FramePainter::shared() { return perClient<Shared>(); }

void FramePainter::loadCornerImages() {
  for (int i = 0; i < 6; i++) {
    shared().cornerImages[i] =
        Image::loadX4("/mainImage/myTexture2dgoc" + std::to_string(i + 1) + ".png");
  }
}

void FramePainter::paintCommandBar(Canvas& g, const CommandPtr& left, const CommandPtr& center,
                                   const CommandPtr& right) {
  const int w = GameCanvas::getInstance().width;
  const int top = GameCanvas::getInstance().height - Screen::shared().cmdH;
  // With a width of 320 the middle button starts at 125 and its caption is centred on 160; the
  // right one starts at 249 with its caption on 285. The order matters, since the index is also
  // compared with keyTouch.
  const struct {
    const CommandPtr& command;
    int lowestX, buttonX, captionX;  // lowestX: from there on the command has a place of its own
  } slots[] = {{left, 0, 1, 35}, {center, 1, w / 2 - 35, w / 2}, {right, 1, w - 71, w - 35}};

  for (int i = 0; i < 3; i++) {
    const auto& [command, lowestX, buttonX, captionX] = slots[i];
    if (!command) continue;
    shared().lastCaptionWidth = TextFont::mediumBrown().getWidth(command->caption);
    // A command without a visible caption gets no button, not even at a place of its own.
    if (shared().lastCaptionWidth <= 0) continue;
    // An x of 0 counts as a place for the left command only; y has to be at least 1 for all three.
    if (command->x >= lowestX && command->y >= 1) {
      command->paint(g);
      continue;
    }
    const bool pressed = Screen::shared().keyTouch == i;
    const auto& images = WorldScreen::shared();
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
  // For x = 0 and w = 100 the outline runs at 0 and 100, the darker fill covers 1 to 99 and this
  // one 3 to 97, which leaves a band two pixels wide on either side.
  g.fillRect(x + 3, y + 3, w - 5, h - 5);

  // By index: 0 top left, 1 bottom left, 2 top right, 3 bottom right, 4 top middle, 5 bottom
  // middle.
  const ImagePtr(&corners)[6] = shared().cornerImages;
  g.drawImage(corners[0], x - 3, y - 2);
  g.drawImage(corners[2], x + w + 3, y - 2, Canvas::TOP | Canvas::RIGHT);
  g.drawImage(corners[1], x - 3, bottom + 3, Canvas::BOTTOM | Canvas::LEFT);
  g.drawImage(corners[3], x + w + 4, bottom + 2, Canvas::BOTTOM | Canvas::RIGHT);
  g.drawImage(corners[4], x + w / 2, y, Canvas::TOP | Canvas::HCENTER);
  g.drawImage(corners[5], x + w / 2, bottom + 1, Canvas::BOTTOM | Canvas::HCENTER);
}

void FramePainter::paintRoundFrame(int x, int y, int w, int h, Canvas& g) const {
  // Each pair of outlines leaves out the corners, where the pictures below close the gap.
  g.setColor(0xce5e0c);
  g.drawRect(x + 6, y, w - 12, h);
  g.drawRect(x, y + 6, w, h - 12);
  g.drawRect(x + 7, y + 1, w - 14, h - 2);
  g.drawRect(x + 1, y + 7, w - 2, h - 14);

  g.setColor(0xdac9b4);
  g.fillRect(x + 8, y + 2, w - 16, h - 3);
  g.fillRect(x + 2, y + 8, w - 3, h - 14);

  const ImagePtr& corner = GameCanvas::getInstance().frameBorderImages[2];
  g.drawImage(corner, x, y);
  g.drawRegion(corner, 0, 0, 16, 16, 2, x + w + 1, y, Canvas::TOP | Canvas::RIGHT);
  g.drawRegion(corner, 0, 0, 16, 16, 1, x, y + h + 1, Canvas::BOTTOM | Canvas::LEFT);
  g.drawRegion(corner, 0, 0, 16, 16, 3, x + w + 1, y + h + 1, Canvas::BOTTOM | Canvas::RIGHT);
}

void FramePainter::paintTextFrame(Canvas& g, int x, int y, int w, int h,
                                  const std::vector<std::string>& lines) const {
  paintRoundFrame(x, y, w, h, g);
  const TextFont& font = TextFont::mediumMaroon();
  // Puts the foot of the first line at y + 20 whatever the font: a height of 15 starts the lines
  // at y + 5, y + 20 and so on. The frame does not grow with them, so the caller has to pass a
  // sufficient h.
  int lineY = y - font.getHeight() + 20;
  for (const std::string& line : lines) {
    font.drawString(g, line, x + w / 2, lineY, TextFont::CENTER);
    lineY += font.getHeight();
  }
}

void FramePainter::paintPlainBox(int x, int y, int w, int h, Canvas& g) const {
  g.setColor(0x664400);
  g.fillRect(x, y, w, h);
  g.setColor(0xdac9b4);
  g.fillRect(x + 1, y + 1, w - 2, h - 2);
}
