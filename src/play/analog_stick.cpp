/*
 * Turns a drag on the screen into held arrow keys. While the option is on, update puts the stick
 * to rest when the pointer is up; for a press that began in the zone it plants the base under the
 * first touch, moves the knob and hands the angle of the drag to pressKeys. isActive marks a drag
 * that has begun, and the base is the origin its direction is measured from.
 */
#include "play/analog_stick.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "automation/mod_settings.h"
#include "base/client.h"
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/player_options.h"

namespace {
constexpr int RADIUS = 28;
constexpr int REST_X = 45;
constexpr int DEAD_CENTRE = 4;
constexpr int SWING = 2;  // pixels between two points of a drag; beyond that the direction still changes

struct Pictures {
  ImagePtr base = Image::loadX4("/mainImage/myTexture2danalog1"),
           knob = Image::loadX4("/mainImage/myTexture2danalog2");
};
const Pictures& pictures() { return perClient<Pictures>(); }

bool isOn() { return PlayerOptions::instance().hasStick; }
}  // namespace

AnalogStick::AnalogStick() {
  const GameCanvas& canvas = GameCanvas::instance();
  isBesideSkills = canvas.width >= 340;
  zoneTop = canvas.halfHeight / 2;
  // The division comes first, in whole numbers: a halfWidth of 200 gives 200 / 4 * 3 - 20 = 130.
  zoneRight = isBesideSkills ? canvas.halfWidth / 4 * 3 - 20 : canvas.halfWidth;
  zoneBottom = isBesideSkills ? canvas.height : canvas.height - 80;
  rest();
}

int AnalogStick::restY() const { return GameCanvas::instance().height - (isBesideSkills ? 45 : 105); }

Camera::Corner AnalogStick::corner() const {
  return {REST_X + RADIUS, GameCanvas::instance().height - restY() + RADIUS};
}

int AnalogStick::besideStick(int middle, int width, int y, int height) const {
  const int radius = Image::getWidth(pictures().base) / 2;
  // Two vertical spans meet when each begins before the other ends. The text then moves until its
  // left edge clears the stick: with a radius of 28 and a width of 60, its middle is at least 45 +
  // 28 + 30 = 103.
  const bool meets = y < restY() + radius && y + height > restY() - radius;
  return isOn() && meets ? std::max(middle, REST_X + radius + width / 2) : middle;
}

void AnalogStick::rest() {
  baseX = knobX = REST_X;
  baseY = knobY = restY();
  isActive = false;
}

bool AnalogStick::isSteering() const { return isOn() && isActive; }

bool AnalogStick::isPointerInZone() const {
  const GameCanvas& canvas = GameCanvas::instance();
  if (!isOn()) return false;
  // A finger may come down between two buttons. Whoever hides some wants the ground under them.
  const ModSettings& settings = ModSettings::instance();
  const Camera::Corner& buttons = Camera::instance().buttons;
  const bool isAmongButtons = settings.showXmapButton && settings.showAssistButton &&
                              canvas.pointerX >= canvas.width - buttons.width &&
                              canvas.pointerY >= canvas.height - buttons.height;
  // The rightmost 50 pixels count here too, though update starts the stick only from a press
  // inside the rectangle.
  return isAmongButtons || canvas.pointerX >= canvas.width - 50 ||
         GameUtil::inRect(zoneLeft, zoneTop, zoneRight - zoneLeft, zoneBottom - zoneTop, canvas.pointerX,
                          canvas.pointerY);
}

void AnalogStick::update() {
  if (!isOn()) return;
  GameCanvas& canvas = GameCanvas::instance();
  if (!canvas.pointerDown || canvas.pointerReleased) {
    if (isActive) canvas.clearKeyHold();  // the arrow keys that the stick holds; a keyboard's own go on
    rest();
    return;
  }
  // The first touch decides, not the present position: a drag begun elsewhere doesn't start the
  // stick by passing through, and one begun here may leave the zone.
  const int pressX = canvas.pointerFirstX, pressY = canvas.pointerFirstY;
  if (!GameUtil::inRect(zoneLeft, zoneTop, zoneRight - zoneLeft, zoneBottom - zoneTop, pressX, pressY))
    return;
  if (!isActive) {
    baseX = knobX = pressX;
    baseY = knobY = pressY;
    isActive = true;
  }
  const int dx = canvas.pointerX - baseX, dy = canvas.pointerY - baseY;
  const bool isInCentre = std::abs(dx) <= DEAD_CENTRE && std::abs(dy) <= DEAD_CENTRE;
  if (canvas.pointerClick || isInCentre) return;  // it may still become a tap
  moveKnob(dx, dy);
  canvas.clearKeyHold();
  // The holds have just been cleared, so on the ground a swinging drag holds no arrow until it
  // steadies; in a jump the direction counts at once.
  if (Char::getOwnChar().state == CharState::Jump || !isSwinging()) pressKeys(GameUtil::angle(dx, dy));
}

void AnalogStick::moveKnob(int dx, int dy) {
  // Shortens the offset to RADIUS but keeps its direction: 30 and 40 have length 50, so part is
  // 0.56 and the knob lies 17 and 22 from the base.
  const double part = std::min(1.0, RADIUS / std::hypot(dx, dy));
  knobX = baseX + static_cast<int>(std::lround(dx * part));
  knobY = baseY + static_cast<int>(std::lround(dy * part));
}

bool AnalogStick::isSwinging() const {
  const auto& trail = GameCanvas::instance().pointerTrail;
  const auto farApart = [&](int a, int b) {
    // Both axes must change, so a straight drag along one of them doesn't count as swinging,
    // however fast it is.
    return std::abs(trail[a].x - trail[b].x) > SWING && std::abs(trail[a].y - trail[b].y) > SWING;
  };
  return farApart(2, 1) || farApart(1, 0);
}

void AnalogStick::pressKeys(int angle) const {
  const auto press = [](KeyCodes::Slot key) {
    GameCanvas& canvas = GameCanvas::instance();
    canvas.keyHold[key] = canvas.keyPressed[key] = true;
  };
  // As y grows downwards, 90 is down and 270 up. UP overlaps the sideways ranges but DOWN doesn't:
  // 225 holds LEFT and UP, while 45 holds RIGHT alone.
  const bool right = angle <= 69 || angle >= 291;
  const bool left = angle >= 111 && angle <= 249;
  if (right) press(KeyCodes::RIGHT);
  if (left) press(KeyCodes::LEFT);
  if (angle >= 70 && angle <= 110) press(KeyCodes::DOWN);
  if (angle >= 201 && angle <= 339) press(KeyCodes::UP);
}

void AnalogStick::paint(Canvas& g) const {
  g.drawImage(pictures().base, baseX, baseY, Canvas::HCENTER | Canvas::VCENTER);
  g.drawImage(pictures().knob, knobX, knobY, Canvas::HCENTER | Canvas::VCENTER);
}
