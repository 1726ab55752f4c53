/*
 * Answers taps and hovering in the world view on each pass of updateTouch, unless something lies
 * over it. A tap is offered in a fixed order: the reply in the chat ticker, the play buttons, the
 * lists at the right edge, the fixed buttons, and last the captcha or the skill bar. Attack and
 * bean do not act here but set the slot of a key in keyPressed, as the keyboard would. The button
 * under the finger goes into keyTouch, which is reset on every pass that is not blocked, and the
 * one under the mouse into hovered.
 */
#include "automation/boss_notices.h"
#include "automation/jump.h"
#include "automation/mod_settings.h"
#include "automation/mod_status_panel.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/info_ticker.h"
#include "sound/sound_cues.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "ui/notice_box.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/world_screen.h"

namespace {

GameCanvas& canvas() { return GameCanvas::getInstance(); }

// Values for keyTouch and hovered, where -1 means no button.
enum Button { MENU = 1, ATTACK = 5, BEAN = 10, FOCUS = 13, CHAT = 15, NEARBY_MENU = 20 };

bool isTappedIn(int x, int y, int w, int h) {
  return canvas().isPointerHoldIn(x, y, w, h) && canvas().isClick();
}

bool isDead() { return Char::getOwnChar().state == CharState::Dead; }

int buttonSize(bool isAnalog) { return isAnalog ? 34 : 40; }

}  // namespace

bool WorldScreen::isTouchBlocked() {
  return (!canvas().isWidthAtLeast240 && WorldScreen::isCurrent()) || ChatTextField::instance().isShown ||
         NoticeBox::shared().waiting || canvas().currentDialog || NpcTalk::instance().isOpen() ||
         ServerText::instance().isOpen() || canvas().menu->showing || PanelScreen::instance().isShown;
}

void WorldScreen::updateTouch() {
  if (isTouchBlocked()) return;
  Screen::shared().keyTouch = -1;
  if (shared().chatTicker->tapReply()) return;
  updateTouchButtons();  // they lie above the lists
  if (tapModLists() || tapFixedButtons()) return;
  if (captcha.isShown()) {
    captcha.takeTap();
  } else if (shared().controlsEnabled && showsTouchButtons()) {
    updateSkillBarTaps();
  }
}

// The names of bosses and people at the right edge.
bool WorldScreen::tapModLists() {
  constexpr int rowHeight = 10, right = 5, charWidth = 130;
  const ModSettings& settings = ModSettings::getInstance();
  // Two notices take the rows from 52 and 62, and after the gap of 20 the characters begin at 92;
  // with notices switched off they begin at 52.
  int y = 52;
  if (settings.bossNotices) {
    for (const auto& notice : settings.recentAppearances) {
      const int width = notice->paintedWidth;
      if (isTappedIn(canvas().width - width - right, y + 3, width, rowHeight)) {
        BossNotices::openNoticeMenu(notice);
        canvas().clearPointerEvents();
        return true;
      }
      y += rowHeight;
    }
    y += 20;
  }
  if (!settings.zoneChars) return false;
  for (const auto& listed : ModStatusPanel::getInstance().listedChars) {
    const CharPtr character = listed.lock();
    if (character && isTappedIn(canvas().width - charWidth, y, charWidth, rowHeight)) {
      tapListedChar(character);
      return true;
    }
    // A character who is gone still takes up a row, so the rows below keep their places.
    y += rowHeight;
  }
  return false;
}

void WorldScreen::tapListedChar(const CharPtr& character) {
  OwnChar& own = Char::getOwnChar();
  // The first tap on a name picks the character, the second one jumps to where he stands.
  if (own.focus.character == character) {
    jumpTo(character->x, character->y);
  } else {
    own.setFocus(character);
    Char::shared().charPicked = true;
  }
  own.dropMoveTarget();
  canvas().clearPointerEvents();
}

bool WorldScreen::isTouched(int button, int x, int y, int size) {
  // True for as long as the finger is held there, not only at the click, so callers test the click
  // themselves. It also has side effects, which is why they ask first whether the button is there.
  if (!canvas().isPointerHoldIn(x, y, size, size)) return false;
  Screen::shared().keyTouch = button;
  canvas().pointerJustPressed = canvas().dragActive = false;
  return true;
}

bool WorldScreen::tapFixedButtons() {
  const Shared& world = shared();
  OwnChar& own = Char::getOwnChar();
  // A copy, so that the command outlives a perform that replaces the button's one.
  const CommandPtr nearby = nearbyButton.command;
  if (isTappedIn(0, 0, 60, 50)) {
    if (nearby) nearby->perform();
    own.dropMoveTarget();
    canvas().clearPointerEvents();
    statusBars.flash();
    return true;
  }
  updateHover();
  if (showsChatButton() && isTouched(CHAT, world.chatButtonX, world.chatButtonY, 34) && canvas().isClick()) {
    ChatTextField::instance().open();
    SoundCues::instance().cueButtonClick();
    own.dropMoveTarget();
    canvas().clearPointerEvents();
    return true;
  }
  // The command's position is the middle of the button: 17 is half of 34.
  if (nearby && isTouched(NEARBY_MENU, nearby->x - 17, nearby->y - 17, 34) && canvas().isClick()) {
    canvas().clearPointerEvents();
    nearby->perform();
    return true;
  }
  return false;
}

void WorldScreen::updateTouchButtons() {
  const Shared& world = shared();
  if (showsStick()) updateStickButtons();
  const int beanSize = buttonSize(world.analogMode != 0);
  if (!isDead() && showsTouchButtons() && isTouched(BEAN, world.beanButtonX, world.beanButtonY, beanSize) &&
      canvas().takeClick()) {
    canvas().keyPressed[KeyCodes::STAR] = true;
  }
}

void WorldScreen::updateStickButtons() {
  const Shared& world = shared();
  // Tested without isTouched, which would reset pointerJustPressed and dragActive before the stick
  // below gets its update.
  if (canvas().isPointerHoldIn(world.attackButtonX, world.attackButtonY, 40, 40)) {
    Screen::shared().keyTouch = ATTACK;
    if (canvas().takeClick()) canvas().keyPressed[KeyCodes::FIRE] = true;
  }
  world.analogStick->update();
  if (isTouched(FOCUS, world.pickButtonX, world.pickButtonY, 34) && canvas().takeClick())
    Char::getOwnChar().cycleFocus();
}

void WorldScreen::updateHover() {
  const Shared& world = shared();
  int& hovered = Screen::shared().hovered;
  if (canvas().isHoverIn(world.chatButtonX, world.chatButtonY, 34, 34)) {
    if (showsChatButton()) hovered = CHAT;
  } else if (canvas().isHoverIn(world.beanButtonX, world.beanButtonY, 40, 40)) {
    if (!isDead()) hovered = BEAN;
  } else if (canvas().isHoverIn(world.attackButtonX, world.attackButtonY, 40, 40)) {
    if (!isDead()) hovered = ATTACK;
  } else {
    const Command& menu = *menuCommand;
    hovered = canvas().isHoverIn(menu.x, menu.y, menu.width / 2, menu.height) ? MENU : -1;
  }
}

void WorldScreen::updateSkillBarTaps() {
  if (isCharBusy()) return;
  SkillBar& bar = shared().skillBar;
  Skill* const tapped = bar.takeTap();
  // A finger on a slot does not count as dragging.
  if (bar.hovered != -1) canvas().dragActive = false;
  if (tapped) useSkillSlot(tapped);
}
