#include "ui/dialog.h"

#include "graphics/canvas.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/key_map.h"
#include "ui/screen.h"

void Dialog::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, canvas.width, canvas.height);
  canvas.framePainter->paintCommandBar(g, left, center, right);
}

void Dialog::keyPress(int gameKey) {
  const int slot = KeyMap::slotOf(gameKey);
  const bool isTaken = slot == KeyCodes::FIRE || slot == KeyCodes::DOWN || slot == KeyCodes::UP ||
                       slot == KeyCodes::LEFT_SOFT || slot == KeyCodes::RIGHT_SOFT;
  if (!isTaken) return;
  GameCanvas& canvas = GameCanvas::instance();
  canvas.keyPressed[slot] = true;
  canvas.keyHold[slot] = true;
}

void Dialog::update() {
  Screen::performOn(KeyCodes::FIRE, center);
  Screen::performOn(KeyCodes::LEFT_SOFT, left);
  Screen::performOn(KeyCodes::RIGHT_SOFT, right);
  GameCanvas& canvas = GameCanvas::instance();
  canvas.clearKeyPressed();
  canvas.clearKeyHold();
}
