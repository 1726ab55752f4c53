/*
 * Turns raw keys and pointer events into the input state that the screens, panels and dialogs read
 * during the next update. A key goes to the open dialog alone, or else to the current screen and
 * then into the key slots. Pointer events are only noted here, as positions and flags, and stay
 * until a later event or clearPointerEvents changes them. The wheel is the exception and scrolls
 * the panels at once.
 */
#include <cstdlib>

#include "app/game_canvas.h"
#include "app/key_map.h"
#include "app/main.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "panel/panel_screen.h"
#include "ui/screens/screen.h"
#include "ui/widgets/dialog.h"

namespace {

// The range from 'A' to 'z' also takes in the six signs between the two alphabets, such as '[' and
// '_'.
bool isTypedCharacter(int gameKey) {
  return (gameKey >= '0' && gameKey <= '9') || (gameKey >= 'A' && gameKey <= 'z') || gameKey == 8 ||
         gameKey == '\n' || gameKey == '\r' || gameKey == 31 || gameKey == ' ';
}

// 7, 9 and 0 are not among them, so those go to the key map on any screen.
bool isShortcutDigit(int gameKey) { return (gameKey >= '1' && gameKey <= '6') || gameKey == '8'; }

}  // namespace

void GameCanvas::onKeyPress(int gameKey) {
  lastInputTime = Clock::currentTimeMillis();
  if (isTypedCharacter(gameKey)) lastTypedKey = gameKey;
  if (currentDialog) {
    currentDialog->keyPress(gameKey);
    // The dialog has used the key, so it is not left as typed text, and the return keeps it from
    // the screen and the slots.
    lastTypedKey = 0;
    return;
  }
  if (currentScreen) currentScreen->keyPress(gameKey);

  const int slot = slotToChange(gameKey);
  // -1 marks a key without a slot and must not reach the arrays as an index.
  if (slot == -1) return;
  keyPressed[slot] = keyHold[slot] = true;
  // Fire counts as send too, so code that waits for either slot sees the press.
  if (slot == KeyCodes::FIRE) keyPressed[KeyCodes::SEND] = keyHold[KeyCodes::SEND] = true;
}

void GameCanvas::onKeyRelease(int gameKey) {
  lastTypedKey = 0;
  const int slot = slotToChange(gameKey);
  if (slot == -1) return;
  keyHold[slot] = false;
  if (slot == KeyCodes::FIRE) keyPressed[KeyCodes::SEND] = keyHold[KeyCodes::SEND] = true;
}

// Digits that use skills are text while the player types.
int GameCanvas::slotToChange(int gameKey) const {
  // With '3' on a screen that does not take shortcut digits, or with no screen, the result is -1
  // and the slots stay as they are.
  const bool takesDigits = currentScreen && currentScreen->takesShortcutDigits();
  return isShortcutDigit(gameKey) && !takesDigits ? -1 : KeyMap::slotOf(gameKey);
}

void GameCanvas::onPointerPress(int x, int y) {
  lastInputTime = Clock::currentTimeMillis();
  pointerReleased = false;
  pointerJustPressed = pointerDown = pointerClick = true;
  // The first position is kept through drags and the release; the panels use it to tell where a
  // tap began.
  pointerFirstX = pointerLastX = pointerX = x;
  pointerFirstY = pointerLastY = pointerY = y;
}

void GameCanvas::onPointerDrag(int x, int y) {
  constexpr int stillClick = 9;
  // Measured from the press, for each axis: from x = 100 to 109 it is still a click, and 110 ends
  // it. Coming back does not make it a click again.
  if (std::abs(x - pointerLastX) > stillClick || std::abs(y - pointerLastY) > stillClick) {
    pointerClick = false;
    pointerDown = true;
  }
  pointerX = x;
  pointerY = y;
  // The trail is a ring: after the last place the index returns to 0 and old points are
  // overwritten.
  pointerTrailIndex = (pointerTrailIndex + 1) % static_cast<int>(pointerTrail.size());
  pointerTrail[pointerTrailIndex] = {x, y};
}

void GameCanvas::onPointerRelease(int x, int y) {
  pointerDown = false;
  pointerReleased = true;
  Screen::shared().keyTouch = -1;
  pointerX = x;
  pointerY = y;
}

void GameCanvas::onPointerHover(int x, int y) {
  hoverX = x;
  hoverY = y;
}

void GameCanvas::onScrollWheel(int delta) {
  PanelScreen& panel = PanelScreen::instance();
  // The second panel scrolls only together with a first one that is shown.
  if (delta == 0 || !panel.isShown) return;
  panel.scrollByWheel(delta);
  PanelScreen* const second = PanelScreen::second();
  if (second && second->isShown) second->scrollByWheel(delta);
}

void GameCanvas::hideKeyboard() {
  Canvas::shared().keyboardOffsetY = 0;
  // The count starts again, so the next keyboard has to be visible for the full delay before the
  // picture is lifted.
  keyboardShownSteps = 0;
  Main::getInstance().closeKeyboard();
}
