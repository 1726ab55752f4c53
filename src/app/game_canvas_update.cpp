/*
 * Runs one step of a client. The clock, keyboard lift and tick come first, then the input of
 * whatever lies on top, then the current screen, and at the end notices, connection and
 * background. Input is shared state: the topmost part sees the pointer and key flags first, and
 * clearing them there keeps them from the parts that follow. Guards around the larger stages let
 * the step go on when one of them fails.
 */
#include <algorithm>
#include <utility>

#include "app/connection_watch.h"
#include "app/game_canvas.h"
#include "app/main.h"
#include "automation/mod_buttons.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "clan/clan_icon_dialog.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/marquee_text.h"
#include "net/session/session.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/top_ticker.h"
#include "texts/text_table.h"
#include "ui/login/create_char_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/register_screen.h"
#include "ui/login/select_char_scr.h"
#include "ui/screens/screen.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_dialog.h"
#include "ui/widgets/input_field.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/npc_talk.h"
#include "ui/widgets/server_text.h"
#include "world/char/char.h"
#include "world/map/scenery.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

namespace {

// While the player travels by ship no message is handled; that ends on whatever screen the client is.
void countDownTravel() {
  int& framesLeft = WorldScreen::shared().moveHoldFrames;
  // At 0 the count is left alone. The step from 1 to 0 releases the session, once for each
  // journey.
  if (framesLeft > 0 && --framesLeft == 0) Session::getInstance().isHeld = false;
}

}  // namespace

void GameCanvas::update() {
  countDownTravel();
  // Read before the tick advances, so the time is fresh at ticks 0, 5, 10 and so on, and up to
  // four updates old in between.
  if (gameTick % 5 == 0) timeNow = Clock::currentTimeMillis();

  liftForKeyboard();
  Char::updatePulses();
  advanceTick();
  // There may be no screen at all, as after the world has been left and before the login screen is
  // set.
  if (currentScreen) {
    guarded("GameCanvas::updateScreen", [this] { updateScreen(); });
    guarded("TaskPointer::update", [] { TaskPointer::getInstance().update(); });
  }
  // These steps share one guard, so a failure in one skips those after it until the next update.
  guarded("GameCanvas::update", [this] {
    NoticeBox::countDown();
    ConnectionWatch::getInstance().update();
    handleResume();
    TopTicker::instance().update();
    Scenery::instance().updateBackground();
    MarqueeText::update();
  });
  // Outside the guards, so it is reached even when a stage above has failed.
  InputField::releaseKeyboard();
}

void GameCanvas::liftForKeyboard() {
  constexpr int stepsUntilLifted = 10, usualLift = 94, margin = 10;
  const InputField* field = InputField::withKeyboard();
  // Without a field or a visible keyboard this runs on each update, which keeps the lift and the
  // step count at 0.
  if (!field || !engine::phone().keyboardVisible) return hideKeyboard();
  // The first ten updates leave the picture where it is, and the eleventh lifts it.
  if (++keyboardShownSteps <= stepsUntilLifted) return;
  const int mostForField = std::max(field->y - margin, 0);  // it stays on the screen
  // The smallest limit wins. With height 200 and a field at y = 60 these are 94, 90 and 50, so the
  // lift is 50 and the field ends at y = 10.
  Canvas::shared().keyboardOffsetY = std::min({usualLift, height * 45 / 100, mostForField});
}

void GameCanvas::advanceTick() {
  constexpr int lastTick = 10000;
  // 10000 is still a valid tick; the update after it goes back to 0. The idle check below
  // therefore runs once in 10001 updates.
  if (++gameTick <= lastTick) return;
  gameTick = 0;
  const bool isIdle = Clock::currentTimeMillis() - lastInputTime > 20000;
  if (isIdle && LoginScreen::isCurrent()) startOKDlg(TextTable::getInstance().serverDownOrNoSignal);
}

void GameCanvas::updateScreen() {
  if (ConnectionWatch::getInstance().coversLogin()) {  // nobody can mean the buttons under the waiting picture
    clearKeyPressed();
    clearPointerEvents();
  }
  updateTop();
  // While a map loads the screen stands still, though updateTop has still run and updateKey below
  // may run.
  if (!ConnectionWatch::getInstance().isLoadingMap) currentScreen->update();
  if (!PanelScreen::instance().isShown && !ServerText::instance().isOpen()) currentScreen->updateKey();
}

// One part at most gets the step, and the order of the tests is the order of precedence. An open
// server text, for instance, holds back a dialog until it is closed.
void GameCanvas::updateTop() {
  if (ServerText::instance().isOpen()) {
    ServerText::instance().update();
  } else if (NpcTalk::instance().isOpen()) {
    NpcTalk::instance().update();
  } else if (currentDialog) {
    currentDialog->update();
  } else if (WorldScreen::hasInstance() && WorldScreen::getInstance().tapInvitation()) {
    // It lies above all that follows.
  } else if (menu->showing) {
    menu->update();
    menu->updateKey();
  } else if (PanelScreen::instance().isShown) {
    updatePanels();
  }
}

void GameCanvas::updatePanels() {
  // An open prompt takes the whole step, so the panels beneath it neither scroll nor react to
  // taps.
  if (PanelPrompts::instance().isOpen()) return PanelPrompts::instance().update();
  PanelScreen& panel = PanelScreen::instance();
  bool& secondFocused = PanelScreen::shared().secondFocused;
  const auto second = PanelScreen::shared().second;  // its own update may close it
  // Both selections are brought up to date before anything below asks which panel is pressed.
  panel.updateSelection();
  if (second && second->isShown) second->updateSelection();
  // The tap is used up and the panels may have changed, so no key handling follows in this step.
  if (closePanelOnOutsideTouch()) return;

  // A panel whose list is pressed keeps the pointer, wherever that goes.
  const PanelScreen* const pressed = panel.isPressed()               ? &panel
                                     : second && second->isPressed() ? second.get()
                                                                     : nullptr;
  const auto hasPointer = [&](const PanelScreen& p) {
    // A pressed list decides alone, and the position counts only when neither list is pressed.
    return pressed ? pressed == &p : isPointerHoldIn(p.frameX, p.frameY, p.frameWidth, p.frameHeight);
  };
  if (hasPointer(panel)) secondFocused = false;
  // Tested after the first panel, so where both frames hold the pointer the second gets the focus.
  // With the pointer on neither, the focus stays.
  if (second && second->isShown && hasPointer(*second)) secondFocused = true;
  (second && secondFocused ? *second : panel).updateKey();

  if (!second || hasPointer(panel)) {
    panel.updateKey();
  } else if (second->isShown && hasPointer(*second)) {
    second->updateKey();
  }
}

// True when a tap beside the panels had its effect. What began on a panel is no such tap.
bool GameCanvas::closePanelOnOutsideTouch() {
  PanelScreen& panel = PanelScreen::instance();
  const bool isChoosingIcon = panel.pendingInput && panel.pendingInput->showing;
  // Nothing happens before the pointer is released, nor while panel input is off, an icon is being
  // chosen or a notice is shown.
  if (!pointerReleased || !panel.inputEnabled || isChoosingIcon || NoticeBox::shared().shown) return false;
  for (const PanelScreen* const p : {&panel, PanelScreen::second()}) {
    if (!p || !p->isShown) continue;
    // Both edges count: a frame at x = 0 with width 176 includes a press at 176. Only the column
    // of the press is compared, not its height.
    const bool beganHere = p->frameX <= pointerFirstX && pointerFirstX <= p->frameX + p->frameWidth;
    const bool endsHere = isPointerHoldIn(p->frameX, p->frameY, p->frameWidth, p->frameHeight);
    if (beganHere || endsHere || p->isPressed()) return false;
  }
  // The badge lies beside the panels, so a tap on it must not be taken for the wish to go back.
  if (ModButtons::isPointerOnBadge()) {
    ModButtons::pressBadge();
  } else {
    panel.goBack();
  }
  // Used up here, so that the same tap does not also act on the screen beneath.
  clearPointerEvents();
  return true;
}

// A question stays open: its left command may be the yes.
void GameCanvas::handleResume() {
  if (!Main::getInstance().isResume) return;
  // Lowered before the command runs, so one resume is answered once.
  Main::getInstance().isResume = false;
  // Only the input dialog is answered, by its left command.
  if (currentDialog == inputDlg.get()) inputDlg->left->perform();
}

void GameCanvas::clearPointerEvents() {
  pointerClick = pointerDown = pointerJustPressed = pointerReleased = false;
  // The world screen keeps tap and drag state of its own, which must go too, or a cleared tap
  // could live on there. Without a world there is none to clear.
  if (!WorldScreen::hasInstance()) return;
  WorldScreen::getInstance().tapTime = 0;
  WorldScreen::getInstance().dragActive = false;
}
