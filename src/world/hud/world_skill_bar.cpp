/*
 * Paints the touch controls over the world: bean button, skill bar, stick with its buttons, and
 * chat button. An open captcha takes the place of all that paintSkillBar would show; otherwise
 * showsTouchButtons decides first, and each part adds its own condition. The chat button is
 * painted by a separate call with a separate condition. Positions, pictures and the pressed or
 * hovered button come from state shared between screens, which is only read here.
 */
#include <string>

#include "automation/mod_buttons.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/skill/skill.h"
#include "world/talk/npc_talk.h"
#include "world/tasks/task.h"
#include "world/world_screen.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;
constexpr int beanIcon = 542, beanPause = 10000;
// These numbers are compared with keyTouch and hovered, so they have to agree with whatever sets
// those two.
enum Button { ATTACK = 5, BEAN = 10, FOCUS = 13, CHAT = 15 };

const GameCanvas& canvas() { return GameCanvas::getInstance(); }
bool isPressed(int button) { return Screen::shared().keyTouch == button; }
bool isLit(int button) { return isPressed(button) || Screen::shared().hovered == button; }
bool isDead() { return Char::getOwnChar().state == CharState::Dead; }

// The glass with the beans fills up again from the ground.
struct BeanGlass {
  int x, y, width, height;  // seen from the button
  int countY;

  // The grey ground is painted first, then white over its lowest `filled` rows, so the level
  // climbs from the bottom. `filled` may not exceed the height, or the white would stick out at
  // the top.
  void paint(Canvas& g, int buttonX, int buttonY, int filled) const {
    g.setColor(0x939090);
    g.fillRect(buttonX + x, buttonY + y, width, height);
    g.setColor(0xFFFFFF);
    g.fillRect(buttonX + x, buttonY + y + height - filled, width, filled);
  }
};

}  // namespace

bool WorldScreen::showsTouchButtons() const {
  const bool isCovered = canvas().currentDialog || NpcTalk::instance().isOpen() || canvas().menu->showing ||
                         PanelScreen::instance().isShown || ChatTextField::instance().isShown ||
                         !WorldScreen::isCurrent();
  const OwnChar& own = Char::getOwnChar();
  // The task is tested for null before its id is read; with no task, or with task 0, the controls
  // stay hidden.
  return !isCovered && !captcha.isShown() && own.task && own.task->taskId != 0;
}

bool WorldScreen::showsStick() const { return showsTouchButtons() && shared().analogMode != 0 && !isDead(); }

// A dead character loses the bean button and the stick, but the skill bar depends on
// controlsEnabled alone.
void WorldScreen::paintSkillBar(Canvas& g) const {
  if (captcha.isShown()) return captcha.paint(g);
  if (!showsTouchButtons()) return;
  if (!isDead()) paintBeanButton(g);
  if (shared().controlsEnabled) shared().skillBar.paint(g);
  if (showsStick()) paintStickButtons(g);
}

void WorldScreen::paintBeanButton(Canvas& g) const {
  constexpr int fullGlass = 20;
  const Shared& world = shared();
  const int64_t elapsed = Clock::currentTimeMillis() - lastBeanTime_;
  const bool isCooling = elapsed < beanPause;
  // Scales the time since the last bean to 20 rows: 2500 ms of the 10000 give 5. Once the pause is
  // over it stays at 20.
  const int cooled = isCooling ? static_cast<int>(elapsed * fullGlass / beanPause) : fullGlass;
  const int x = world.beanButtonX, y = world.beanButtonY;
  const std::string count = std::to_string(world.beanCount);
  const bool isSmall = world.analogStick->screenClass == AnalogStick::ScreenClass::small;
  const bool isAnalog = world.analogMode != 0;

  // The small screen with a stick has no glass. Here a green cover lies over the icon and shrinks
  // from the top down: at 2500 ms it starts 5 rows lower and is 15 high.
  if (isSmall && isAnalog) {
    g.drawImage(isPressed(BEAN) ? world.skillSlot2Image : world.skillSlotImage, x - 1, y - 1);
    SmallImageTable::paint(g, beanIcon, x + 3, y + 3, 0, Canvas::TOP | Canvas::LEFT);
    TextFont::smallDarkGrayLow().drawString(g, count, x + 22, y + 13, TextFont::RIGHT);
    if (!isCooling) return;
    g.setColor(0x298861);
    g.fillRect(x + 3, y + 3 + cooled, fullGlass, fullGlass - cooled);
    return;
  }
  // The last number of each is the height of the bean count within the button, which differs with
  // the picture used.
  const BeanGlass glass = isAnalog  ? BeanGlass{10, 10, 20, 18, 11}
                          : isSmall ? BeanGlass{9, 10, 22, 20, 15}
                                    : BeanGlass{9, 4, 22, 20, 9};
  // The glass beside the stick is only 18 high, so the level is cut to fit: it looks full from
  // 9000 ms on, a second before the pause ends. It is painted before the button picture, which
  // goes over it.
  glass.paint(g, x, y, isCooling ? std::min(cooled, glass.height) : glass.height);
  if (isAnalog) {
    g.drawImage(isPressed(BEAN) ? world.pea3Image : world.pea2Image, x + 20, y + 17, CENTER);
  } else {
    g.drawImage(isPressed(BEAN) ? world.pea1Image : world.pea0Image, x, isSmall ? y : y - 6);
  }
  TextFont::smallDarkGreen().drawString(g, count, x + 20, y + glass.countY, TextFont::CENTER);
}

void WorldScreen::paintStickButtons(Canvas& g) const {
  const Shared& world = shared();
  // Attack lights up under the pointer as well as when pressed; the focus button changes only when
  // pressed.
  g.drawImage(isLit(ATTACK) ? world.fireBtn1Image : world.fireBtn0Image, world.attackButtonX + 20,
              world.attackButtonY + 14, CENTER);
  world.analogStick->paint(g);
  g.drawImage(isPressed(FOCUS) ? world.focus2Image : world.focusImage, world.pickButtonX + 20,
              world.pickButtonY + 14, CENTER);
  ModButtons::getInstance().paintWorldButtons(g, world.pickButtonX, world.pickButtonY);
}

bool WorldScreen::showsChatButton() {
  return !isTouchBlocked() && !TileMap::getInstance().isNoCombatMap() && !StatusBars::isDuel();
}

void WorldScreen::paintChatButton(Canvas& g) const {
  if (!showsChatButton()) return;
  const Shared& world = shared();
  // The keyboard offset is added to the height here, so this button shifts with it, unlike the
  // others painted in this code.
  g.drawImage(isLit(CHAT) ? world.chat2Image : world.chatImage, world.chatButtonX + 17,
              world.chatButtonY + Canvas::shared().keyboardOffsetY + 17, CENTER);
}
