/*
 * Paints a dialog's command bar and turns key presses and taps into its commands. keyPress only
 * notes a key in the canvas's key arrays, and update later reads them, performs the matching
 * commands and wipes the arrays, so nothing typed here reaches the next update. Input and reaction
 * meet only in that shared key state.
 */
#include "ui/widgets/dialog.h"

#include "app/game_canvas.h"
#include "app/key_map.h"
#include "graphics/canvas.h"
#include "ui/screens/screen.h"
#include "ui/widgets/command.h"
#include "ui/widgets/frame_painter.h"

namespace {

void performSoftKey(const CommandPtr& command, int slot) {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (!command || !(canvas.keyPressed[slot] || Screen::getCmdPointerLast(command))) return;
  // The press is used up before the command runs, so whatever the command opens does not find the
  // same key or tap still waiting.
  canvas.keyPressed[slot] = false;
  canvas.pointerClick = false;
  canvas.pointerReleased = false;
  const CommandPtr performed = command;  // the dialog may get other commands meanwhile
  performed->perform();
  Screen::shared().keyTouch = -1;
}

}  // namespace

void Dialog::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, canvas.width, canvas.height);
  canvas.framePainter->paintCommandBar(g, left, center, right);
}

void Dialog::keyPress(int gameKey) {
  const int slot = KeyMap::slotOf(gameKey);
  const bool isTaken = slot == KeyCodes::FIRE || slot == KeyCodes::DOWN || slot == KeyCodes::UP ||
                       slot == KeyCodes::LEFT_SOFT || slot == KeyCodes::RIGHT_SOFT;
  // Other keys leave no trace in the key arrays.
  if (!isTaken) return;
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.keyPressed[slot] = true;
  canvas.keyHold[slot] = true;
}

void Dialog::update() {
  performSoftKey(center, KeyCodes::FIRE);
  performSoftKey(left, KeyCodes::LEFT_SOFT);
  performSoftKey(right, KeyCodes::RIGHT_SOFT);
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.clearKeyPressed();
  canvas.clearKeyHold();
}
