/*
 * Lays out the buttons on the screen, turns taps into key presses or direct calls, and paints the
 * buttons. place() sets the positions for a map and ends in layout(), which moves attack, focus
 * and beans when the player uses the stick. update() clears the pressed mark in Screen::shared()
 * and asks the buttons in a fixed order; painting reads that mark, and for some buttons the
 * hovered one, to choose the lit picture. Taps on beans and attack only set a key press, which the
 * world's key handling takes up afterwards.
 */
#include "play/touch_buttons.h"

#include <algorithm>
#include <string>

#include "base/client.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/requests/open_orders.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/info_ticker.h"
#include "play/mob_captcha.h"
#include "play/mod/mod_buttons.h"
#include "play/mod/mod_status_panel.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/player_options.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;
constexpr int BEAN_ICON = 542;
enum Button { MENU = 1, ATTACK = 5, BEAN = 10, FOCUS = 13, CHAT = 15, NEARBY_MENU = 20 };

GameCanvas& canvas() { return GameCanvas::instance(); }
bool isPressed(int button) { return Screen::shared().keyTouch == button; }
bool isLit(int button) { return isPressed(button) || Screen::shared().hovered == button; }
bool isNarrow() { return canvas().width < 300; }  // there the beans stand beside the skills
bool hasStick() { return PlayerOptions::instance().hasStick; }
bool isDead() { return Char::getOwnChar().state == CharState::Dead; }

struct Pictures {
  static ImagePtr load(const char* name) {
    return Image::loadX4(std::string("/mainImage/myTexture2d") + name);
  }

  ImagePtr bean = load("Pea0"), beanLit = load("Pea1");
  ImagePtr smallBean = load("Pea2"), smallBeanLit = load("Pea3");
  ImagePtr fire = load("firebtn0"), fireLit = load("firebtn1");
  ImagePtr focus = load("focus"), focusLit = load("focus2");
  ImagePtr chat = load("chat"), chatLit = load("chat2");
};
const Pictures& pictures() { return perClient<Pictures>(); }

// The glass with the beans fills up again from the ground.
struct BeanGlass {
  int x, y, width, height;  // seen from the button
  int countY;

  void paint(Canvas& g, int buttonX, int buttonY, int filled) const {
    g.setColor(0x939090);
    g.fillRect(buttonX + x, buttonY + y, width, height);
    g.setColor(0xFFFFFF);
    // White grows from the bottom: with height 20 and filled 5, the upper 15 rows stay grey.
    g.fillRect(buttonX + x, buttonY + y + height - filled, width, filled);
  }
};

// The map beneath a button has nothing of its presses. A pull that passes over it goes on.
void keepFromMap() {
  if (canvas().pointerClick) canvas().dragActive = false;
}

// A button is lit while the pointer is on it. True once for a tap.
bool takeTapOn(int button, int x, int y, int size) {
  // The mark is set as long as the pointer is held here, before the click is asked for, so a
  // button lights up even when no tap is finished yet.
  if (!canvas().isPointerHoldIn(x, y, size, size)) return false;
  Screen::shared().keyTouch = button;
  keepFromMap();
  return canvas().takeClick();
}

void tapSkills() {
  WorldScreen& screen = WorldScreen::instance();
  if (screen.isCharBusy()) return;
  SkillBar& bar = SkillBar::instance();
  Skill* const tapped = bar.takeTap();
  // Also when no skill was tapped: a click on the bar must not reach the map beneath.
  if (bar.hovered != -1) keepFromMap();
  if (tapped) screen.focusActions.useSkill(tapped);
}

}  // namespace

// Has to run before the first layout with the stick turned on, since layoutStick() uses the stick
// at once. WorldScreen::loadImages() calls it.
void TouchButtons::load() { stick = std::make_shared<AnalogStick>(); }

void TouchButtons::place() {
  const GameCanvas& canvas = GameCanvas::instance();
  // This local isNarrow, up to 240, is a tighter limit than the function of the same name, below
  // 300. At a width of 280 the chat button keeps its usual place here while layoutStick() already
  // treats the picture as narrow.
  const bool isNarrow = canvas.width <= 240, isWide = canvas.width > 449;
  const int base = canvas.height - 88;
  chatX = canvas.width - (isNarrow ? 35 : 40);
  chatY = isNarrow ? 5 : 2;
  attackX = canvas.width - (isWide ? 65 : 55);
  attackY = base + (isWide ? 30 : 35);
  pickX = canvas.width - (isWide ? 47 : 37);
  pickY = base - (isWide ? 13 : 1);
  // Comes last, because with the stick on it replaces the attack and pick places set above.
  layout();
}

void TouchButtons::layout() {
  const GameCanvas& canvas = GameCanvas::instance();
  SkillBar& bar = SkillBar::instance();
  bar.slotSize = canvas.width < 321 ? 30 : 40;
  bar.x = 17;
  bar.y = canvas.height - 40;
  beanX = canvas.width - 45;
  beanY = canvas.height - 45;
  Camera& camera = Camera::instance();
  // Emptied first: without the stick no corner counts as covered, otherwise layoutStick() fills
  // both in. measure() follows once they are final.
  camera.stick = camera.buttons = {};
  isLaidOutForStick_ = hasStick();
  if (hasStick()) layoutStick();
  camera.measure();
}

void TouchButtons::followOptions() {
  if (isLaidOutForStick_ != hasStick()) layout();
}

// The stick has the lower left corner, the others the lower right one. The skills lie between them, on a
// narrow phone below.
void TouchButtons::layoutStick() {
  const GameCanvas& canvas = GameCanvas::instance();
  SkillBar& bar = SkillBar::instance();
  Camera& camera = Camera::instance();
  attackX = pickX = canvas.width - 45;
  attackY = canvas.height - 45;
  pickY = attackY - 45;
  camera.stick = stick->corner();
  camera.buttons = ModButtons::instance().layOut(pickX, pickY);
  ModButtons::instance().layOutSongs();
  const int freeRight = canvas.width - camera.buttons.width;
  if (isNarrow()) {
    beanX = bar.slotX(0) + SkillBar::ROW_LENGTH * bar.slotSize;
    beanY = bar.y;
  } else {
    // beanY stays as layout() set it, height - 45, which is the row of the attack button.
    beanX = attackX - 45;
  }
  if (stick->isBesideSkills) {
    // The slots share the room between stick and buttons, at most 35 each. If a row had 5 slots,
    // 200 free pixels would give 35 and 150 would give 30.
    bar.slotSize = std::min(35, (freeRight - camera.stick.width) / SkillBar::ROW_LENGTH);
    // Starts 20 to the right of the stick's zone, or further left where the row would otherwise
    // run under the buttons on the right.
    bar.x = std::min(stick->zoneRight + 20, freeRight - SkillBar::ROW_LENGTH * bar.slotSize);
  }
  // Trimmed only now, since bar.x was derived from the untrimmed zone. Afterwards the zone reaches
  // no further than the skills or the buttons.
  stick->zoneRight = std::min(stick->zoneRight, stick->isBesideSkills ? bar.x : freeRight);
}

void TouchButtons::update() {
  const WorldScreen::Shared& world = WorldScreen::shared();
  // Cleared on each update, so a button stays lit only while the pointer is still held on it.
  Screen::shared().keyTouch = -1;
  // From the one painted on top to the lowest: the first under the pointer takes the tap.
  if (InfoTicker::chat().takeTap()) return;
  if (isStickShown()) {
    ModButtons::instance().takeTap();
    updateStick();
  }
  updateBean();
  if (tapBadge() || ModStatusPanel::instance().takeTap() || tapFixed()) return;
  MobCaptcha& captcha = WorldScreen::instance().captcha;
  // areShown() is false while the captcha is up, so beans, stick and skills take no taps then.
  if (captcha.isShown()) {
    captcha.takeTap();
  } else if (world.controlsEnabled && areShown()) {
    tapSkills();
  }
}

void TouchButtons::updateForPassenger() {
  if (InfoTicker::chat().takeTap() || tapChat()) return;
  if (isStickShown()) ModButtons::instance().takeTap();
  tapBadge();
}

bool TouchButtons::tapBadge() {
  // Claims the pointer for as long as it is on the badge, though only a click presses it.
  if (!ModButtons::isPointerOnBadge()) return false;
  if (canvas().takeClick()) ModButtons::pressBadge();
  return true;
}

bool TouchButtons::tapFixed() {
  OwnChar& own = Char::getOwnChar();
  // A pointer of its own keeps the command alive while it runs, even if running it changes the
  // button.
  const CommandPtr nearby = WorldScreen::instance().nearbyButton.command;
  // A click in this corner performs the nearby command if there is one, flashes the status bars
  // either way and leaves no pointer events for the map.
  if (canvas().isClickIn(0, 0, 60, 50)) {
    if (nearby) nearby->perform();
    own.dropMoveTarget();
    canvas().clearPointerEvents();
    WorldScreen::instance().statusBars.flash();
    return true;
  }
  updateHover();
  if (tapChat()) return true;
  if (nearby && takeTapOn(NEARBY_MENU, nearby->x - 17, nearby->y - 17, 34)) {
    nearby->perform();
    return true;
  }
  return false;
}

bool TouchButtons::tapChat() {
  // Whether it is shown is tested first, or an unseen button would light up and take the tap.
  if (!isChatShown() || !takeTapOn(CHAT, chatX, chatY, 34)) return false;
  ChatTextField::instance().open();
  SoundCues::instance().cueButtonClick();
  Char::getOwnChar().dropMoveTarget();
  return true;
}

void TouchButtons::updateBean() {
  const int beanSize = hasStick() ? 34 : 40;
  if (!isDead() && areShown() && takeTapOn(BEAN, beanX, beanY, beanSize)) {
    // Goes the way of the star key: takeShortcuts() finds the press and has the character eat a
    // bean.
    canvas().keyPressed[KeyCodes::STAR] = true;
  }
}

void TouchButtons::updateStick() {
  if (canvas().isPointerHoldIn(attackX, attackY, 40, 40)) {
    Screen::shared().keyTouch = ATTACK;
    if (canvas().takeClick()) canvas().keyPressed[KeyCodes::FIRE] = true;
  }
  stick->update();
  if (takeTapOn(FOCUS, pickX, pickY, 34)) Char::getOwnChar().cycleFocus();
}

void TouchButtons::updateHover() {
  int& hovered = Screen::shared().hovered;
  if (canvas().isHoverIn(chatX, chatY, 34, 34)) {
    if (isChatShown()) hovered = CHAT;
  } else if (canvas().isHoverIn(beanX, beanY, 40, 40)) {
    if (!isDead()) hovered = BEAN;
  } else if (canvas().isHoverIn(attackX, attackY, 40, 40)) {
    if (!isDead()) hovered = ATTACK;
  } else {
    const Command& menu = *WorldScreen::instance().menuCommand;
    // Only the left half of the menu command's width counts. Outside all four areas the mark goes
    // back to -1.
    hovered = canvas().isHoverIn(menu.x, menu.y, menu.width / 2, menu.height) ? MENU : -1;
  }
}

bool TouchButtons::areShown() const {
  const OwnChar& own = Char::getOwnChar();
  return !canvas().isCovered() && WorldScreen::isCurrent() && !WorldScreen::instance().captcha.isShown() &&
         own.task && own.task->taskId != 0;
}

bool TouchButtons::isStickShown() const { return areShown() && hasStick() && !isDead(); }

void TouchButtons::paint(Canvas& g) const {
  const WorldScreen::Shared& world = WorldScreen::shared();
  if (!areShown()) return;
  if (!isDead()) paintBean(g);
  if (world.controlsEnabled) SkillBar::instance().paint(g);
  if (isStickShown()) paintStick(g);
}

void TouchButtons::paintBean(Canvas& g) const {
  constexpr int fullGlass = 20;
  const OwnChar& own = Char::getOwnChar();
  const int64_t elapsed = Clock::currentTimeMillis() - own.lastBeanTime;
  const bool isCooling = elapsed < OwnChar::BEAN_PAUSE;
  // Rows refilled so far, out of 20: half the pause gives 10. Multiplying before dividing matters,
  // as the whole-number quotient alone would be 0 during the pause.
  const int cooled = isCooling ? static_cast<int>(elapsed * fullGlass / OwnChar::BEAN_PAUSE) : fullGlass;
  const int x = beanX, y = beanY;
  const std::string count = std::to_string(own.beanCount());
  if (isNarrow() && hasStick()) {
    g.drawImage(SkillBar::slotImage(isPressed(BEAN)), x - 1, y - 1);
    SmallImageTable::paint(g, BEAN_ICON, x + 3, y + 3, 0, Canvas::TOP | Canvas::LEFT);
    TextFont::smallWhite().drawStringOutlined(g, count, x + 22, y + 13, TextFont::RIGHT);
    if (!isCooling) return;
    g.setColor(0x298861);
    // The green cover shrinks downwards as the pause passes: at cooled 5 it spans the lower 15
    // rows, and after the pause it is not drawn.
    g.fillRect(x + 3, y + 3 + cooled, fullGlass, fullGlass - cooled);
    return;
  }
  const BeanGlass glass = hasStick()   ? BeanGlass{10, 10, 20, 18, 11}
                          : isNarrow() ? BeanGlass{9, 10, 22, 20, 15}
                                       : BeanGlass{9, 4, 22, 20, 9};
  // cooled can reach 19 while the glass used with the stick is only 18 high, hence the cap.
  glass.paint(g, x, y, isCooling ? std::min(cooled, glass.height) : glass.height);
  if (hasStick()) {
    g.drawImage(isPressed(BEAN) ? pictures().smallBeanLit : pictures().smallBean, x + 20, y + 17, CENTER);
  } else {
    g.drawImage(isPressed(BEAN) ? pictures().beanLit : pictures().bean, x, isNarrow() ? y : y - 6);
  }
  TextFont::smallDarkGreen().drawString(g, count, x + 20, y + glass.countY, TextFont::CENTER);
}

void TouchButtons::paintStick(Canvas& g) const {
  // Attack lights up under a mere hover as well, focus only while pressed.
  g.drawImage(isLit(ATTACK) ? pictures().fireLit : pictures().fire, attackX + 20, attackY + 14, CENTER);
  stick->paint(g);
  g.drawImage(isPressed(FOCUS) ? pictures().focusLit : pictures().focus, pickX + 20, pickY + 14, CENTER);
  ModButtons::instance().paintWorldButtons(g);
}

bool TouchButtons::isChatShown() const {
  return !canvas().isCovered() && !OpenOrders::instance().isBlocking() &&
         !TileMap::instance().isNoCombatMap() && !StatusBars::isDuel();
}

const ImagePtr& TouchButtons::chatImage(bool isLit) { return isLit ? pictures().chatLit : pictures().chat; }

void TouchButtons::paintChat(Canvas& g) const {
  if (!isChatShown()) return;
  g.drawImage(chatImage(isLit(CHAT)), chatX + 17, chatY + Canvas::shared().keyboardOffsetY + 17, CENTER);
}
