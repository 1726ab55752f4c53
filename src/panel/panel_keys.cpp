#include "app/game_canvas.h"
#include "base/clock.h"
#include "clan/clan_icon_dialog.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "ui/screens/screen.h"
#include "ui/widgets/chat_text_field.h"
#include "ui/widgets/command.h"
#include "ui/widgets/notice_box.h"

namespace {
constexpr int TAB_TOP = 52, TAB_HEIGHT = 25;
}

void PanelScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const bool barOpen = inputBar && inputBar->isShown;
  if (barOpen || !canvas.panel->inputEnabled || NoticeBox::shared().shown) return;
  if (pendingInput && pendingInput->showing) {
    pendingInput->updateKeys();
    return;
  }
  if (closing || !isShown) return;
  if (closeCommand->isPointerOn()) {
    closeCommand->perform();
    return;
  }
  if (canvas.keyPressed[KeyCodes::RIGHT_SOFT]) {
    goBack();
    return;
  }
  if (canvas.keyPressed[KeyCodes::LEFT_SOFT] || canvas.keyPressed[KeyCodes::FIRE]) {
    if (selectCommand->actionId < 1) {
      fireCountdown = 2;
    } else {
      perform(selectCommand->actionId, selectCommand->param);
    }
  }
  updateTabBar();
  page().updateKeys();
  if (!page().keepsHeldKeys()) canvas.clearKeyHold();
  canvas.clearKeyPressed();
}

void PanelScreen::updateInputBarKeys() {
  if (!inputBar || !inputBar->isShown) return;
  GameCanvas& canvas = GameCanvas::getInstance();
  const ChatTextField& bar = *inputBar;
  const std::pair<int, CommandPtr> softKeys[] = {{KeyCodes::LEFT_SOFT, bar.okCommand},
                                                 {KeyCodes::RIGHT_SOFT, bar.closeCommand},
                                                 {KeyCodes::FIRE, bar.centerCommand}};
  for (const auto& [key, command] : softKeys) {
    if (command && (canvas.keyPressed[key] || Screen::getCmdPointerLast(command))) command->perform();
  }
  if (inputBar && inputBar->isShown && canvas.lastTypedKey != 0) {
    inputBar->keyPressed(canvas.lastTypedKey);
    canvas.lastTypedKey = 0;
  }
  canvas.clearKeyHold();
  canvas.clearKeyPressed();
}

void PanelScreen::updateTabBar() {
  if (listPressed) return;
  GameCanvas& canvas = GameCanvas::getInstance();
  if (!page().usesSideKeys()) {
    if (canvas.keyPressed[KeyCodes::RIGHT]) stepTab(1);
    if (canvas.keyPressed[KeyCodes::LEFT]) stepTab(-1);
  }
  hoverTab_ = -1;
  for (int i = 0; i < static_cast<int>(tabNames.size()); i++) {
    if (!canvas.isPointerHoldIn(tabBarX + i * tabWidth, TAB_TOP, tabWidth - 1, TAB_HEIGHT)) continue;
    hoverTab_ = i;
    if (canvas.pointerReleased) tapTab(i);
    return;
  }
}

void PanelScreen::stepTab(int direction) {
  GameCanvas& canvas = GameCanvas::getInstance();
  const int last = static_cast<int>(tabNames.size()) - 1;
  const int wanted = tab + direction;
  if (wanted > last && canvas.panel2 && isMain()) {
    canvas.panel2Focused = true;
  } else if (wanted < 0 && !isMain()) {
    canvas.panel2Focused = false;
  } else {
    changeTab(wanted < 0 ? last : wanted > last ? 0 : wanted);
  }
}

void PanelScreen::tapTab(int index) {
  GameCanvas::getInstance().pointerReleased = false;
  if (page().tapTitle()) return;
  if (index != tab) {
    changeTab(index);
  } else if (flingSpeed == 0) {
    scrollTarget = 0;
    resetRow();
  }
}

void PanelScreen::changeTab(int newTab) {
  if (newTab == tab) return;
  tab = rememberedTab[type] = newTab;
  OptionMenus::instance().cuePanelClick();
  infoPopup = nullptr;
  openTab();
}
