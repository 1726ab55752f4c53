#include "ui/screen.h"

#include <utility>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"

namespace {

enum Area { LEFT_AREA, CENTER_AREA, RIGHT_AREA };

// A soft key is lit while the pointer is on it. True once for a tap.
bool takeTapOn(Area area) {
  GameCanvas& canvas = GameCanvas::instance();
  Screen::Shared& keys = Screen::shared();
  const int x[] = {0, (canvas.width - keys.cmdW) / 2, canvas.width - keys.cmdW};
  if (!canvas.isPointerHoldIn(x[area], canvas.height - keys.cmdH - 5, keys.cmdW, keys.cmdH + 10))
    return false;
  keys.keyTouch = area;
  return canvas.takeClick();
}

// A command without a place of its own has that of its soft key, while its dialog or screen is the upper one.
bool takeTap(const CommandPtr& command) {
  if (command->x >= 0 && command->y != 0) return command->takeTap();
  const auto takeFrom = [&](const auto& keys) {
    return (command == keys.left && takeTapOn(LEFT_AREA)) ||
           (command == keys.center && takeTapOn(CENTER_AREA)) ||
           (command == keys.right && takeTapOn(RIGHT_AREA));
  };
  const GameCanvas& canvas = GameCanvas::instance();
  return canvas.currentDialog ? takeFrom(*canvas.currentDialog) : takeFrom(*canvas.currentScreen);
}

}  // namespace

void Screen::switchToMe() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.clearKeyPressed();
  canvas.clearKeyHold();
  canvas.currentScreen = this;
  canvas.waitingPicture = false;
  SmallImageTable::instance().waitsForParts = false;
  canvas.menu->selected = -1;
}

bool Screen::isCurrent(const Screen* screen) {
  return screen && screen == GameCanvas::instance().currentScreen;
}

void Screen::updateKey() {
  performSoftKeys(left, center, right);
  auto& keys = GameCanvas::instance().keyPressed;  // else they would perform the next command that comes up
  keys[KeyCodes::FIRE] = keys[KeyCodes::LEFT_SOFT] = keys[KeyCodes::RIGHT_SOFT] = false;
}

void Screen::performSoftKeys(CommandPtr left, CommandPtr center, CommandPtr right) {
  performOn(KeyCodes::FIRE, center);
  performOn(KeyCodes::LEFT_SOFT, left);
  performOn(KeyCodes::RIGHT_SOFT, right);
}

bool Screen::performOn(int slot, const CommandPtr& command) {
  GameCanvas& canvas = GameCanvas::instance();
  if (!command || !(canvas.keyPressed[slot] || takeTap(command))) return false;
  canvas.keyPressed[slot] = false;
  shared().keyTouch = -1;
  const CommandPtr kept = command;  // what it does may delete it
  kept->perform();
  return true;
}

void Screen::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, canvas.width, canvas.height + 1);
  if (canvas.isCovered()) return;
  canvas.framePainter->paintCommandBar(g, left, center, right);
}
