/*
 * Handles one step of keys, taps and wheel for a panel. updateKey goes through its cases in order
 * of precedence, and the first that applies ends the step: a playing combine effect, the icon
 * dialog, a closed panel, the close command, the right soft key. Otherwise the tab bar is served
 * before the page. Arrow keys and taps on tabs meet in changeTab, which remembers the tab for the
 * panel's type, drops the info popup and opens the new tab.
 */
#include "clan/clan_icon_dialog.h"
#include "panel/combine_effect.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "ui/command.h"
#include "ui/game_canvas.h"

namespace {
constexpr int TAB_TOP = 52, TAB_HEIGHT = 25;
}

void PanelScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  if (CombineEffect::instance().isPlaying()) return;
  if (iconDialog && iconDialog->showing) {
    iconDialog->updateKeys();
    return;
  }
  if (!isOpen()) return;
  if (openDelay == 0 && closeCommand->takeTap()) {
    closeCommand->perform();
    return;
  }
  if (canvas.keyPressed[KeyCodes::RIGHT_SOFT]) {
    goBack();
    return;
  }
  updateTabBar();
  page().updateKeys();
}

void PanelScreen::scrollByWheel(int lines) {
  constexpr int step = -12;
  const GameCanvas& canvas = GameCanvas::instance();
  if (iconDialog && iconDialog->showing) {
    iconDialog->scroll(step * lines);
  } else if (canvas.isHoverIn(contentX, 0, contentWidth, canvas.height)) {
    page().scroll(step * lines);
  }
}

void PanelScreen::updateTabBar() {
  if (isPressed()) return;
  GameCanvas& canvas = GameCanvas::instance();
  if (!page().usesSideKeys()) {
    if (canvas.keyPressed[KeyCodes::RIGHT]) stepTab(1);
    if (canvas.keyPressed[KeyCodes::LEFT]) stepTab(-1);
  }
  hoverTab_ = -1;
  for (int i = 0; i < static_cast<int>(tabNames.size()); i++) {
    if (!canvas.isPointerHoldIn(tabBarX + i * tabWidth, TAB_TOP, tabWidth - 1, TAB_HEIGHT)) continue;
    hoverTab_ = i;
    if (canvas.isClick()) tapTab(i);
    return;
  }
}

void PanelScreen::stepTab(int direction) {
  const int last = static_cast<int>(tabNames.size()) - 1;
  const int wanted = tab + direction;
  // With tabs 0 to 3, a step right from 3 moves the focus to the second panel if there is one, and
  // otherwise wraps to 0.
  if (wanted > last && second() && isMain()) {
    shared().secondFocused = true;
  } else if (wanted < 0 && !isMain()) {
    shared().secondFocused = false;
  } else {
    changeTab(wanted < 0 ? last : wanted > last ? 0 : wanted);
  }
}

void PanelScreen::tapTab(int index) {
  // Takes the release, so that the page, updated next, does not see it too.
  GameCanvas::instance().pointerReleased = false;
  if (page().tapTitle()) return;
  if (index != tab) {
    changeTab(index);
  } else if (!fling.isRunning()) {
    scrollTarget = 0;
    resetRow();
  }
}

void PanelScreen::changeTab(int newTab) {
  if (newTab == tab) return;
  tab = rememberedTab[type] = newTab;
  SoundCues::instance().cuePanelClick();
  infoPopup = nullptr;
  openTab();
}
