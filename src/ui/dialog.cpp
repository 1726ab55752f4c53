/*
 * Draws the soft-key bar in plain screen coordinates, whatever translation or clip was left
 * before, and passes the same three commands to the key check.
 */
#include "ui/dialog.h"

#include "graphics/canvas.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

void Dialog::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, canvas.width, canvas.height);
  canvas.framePainter->paintCommandBar(g, left, center, right);
}

void Dialog::update() { Screen::performSoftKeys(left, center, right); }
