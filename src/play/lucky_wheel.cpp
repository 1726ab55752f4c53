/*
 * Runs a prize game as a screen over the world: balls circle, the player picks some, the rest fly
 * off, and the prizes come to the character. open() sets up a round and update() steps the current
 * state. The states follow the order ORBITING, PICKING, SPINNING, PRIZES_CAME, PRIZES_FLY, and the
 * comparisons with < and >= rely on it. After spin() has sent its request, the round waits until
 * showPrizes() brings the icons. Taps, keys and the routine playAlone() all go through pickSlot()
 * and spinOrNextRound().
 */
#include "play/lucky_wheel.h"

#include <algorithm>
#include <cstdlib>

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/wheel_step.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/effect_id.h"
#include "world/effects/effect_image.h"
#include "world/effects/play_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/skill/skill_bar.h"
#include "world/talk/notice.h"

namespace {

constexpr int BALLS_PER_TURN = 7;
constexpr int ORBIT_X = 360;  // on the map
constexpr int CENTRED = Canvas::HCENTER | Canvas::VCENTER;
// Step 11 is frame 3: spin() repeats steps 0 to 5, which are frames 0 and 1, and reveal() plays 6
// to 11, frames 2 and 3.
constexpr int LAST_POSE = 20, LAST_EFFECT_STEP = 11;  // each effect frame is shown for three steps

GameCanvas& canvas() { return GameCanvas::instance(); }
SoundCues& sounds() { return SoundCues::instance(); }

void takeKey(int slot) { canvas().keyPressed[slot] = canvas().keyHold[slot] = false; }

// Toward the target, ever faster and not beyond it.
void accelerate(int& position, int& speed, int target) {
  // From 0 to 10 with speed 0 the calls give 0, 1, 3, 6, 10. A speed left over from the other
  // direction is dropped first, and at the target the position stays.
  if (position < target) {
    speed = std::max(speed, 0);
    position = std::min(position + speed++, target);
  } else {
    speed = std::min(speed, 0);
    position = std::max(position + speed--, target);
  }
}

void drawBalance(Canvas& g, const std::string& text, int x, int y) {
  TextFont::smallYellow().drawStringShadowed(g, text, x, y, TextFont::LEFT, TextFont::smallBlack());
}

}  // namespace

LuckyWheelAuto::LuckyWheelAuto()
    : beam_(std::make_shared<EffectImage>(Image::loadX4("/e/e_1.png"), 30, 30)),
      burst_(std::make_shared<EffectImage>(Image::loadX4("/e/e_0.png"), 68, 65)),
      nextImage_(Image::loadX4("/e/nut2.png")),
      closeImage_(Image::loadX4("/e/nut3.png")) {}

// Gives the top left corner, for painting and for taps alike, so both agree. At a width of 400 the
// corners are at 16, 360 and, for the middle one, 188.
LuckyWheelAuto::Point LuckyWheelAuto::buttonAt(int button) const {
  const int left = 16, right = canvas().width - 40;
  return {button == SPIN ? left : button == CLOSE ? right : (left + right) / 2, canvas().height - 41};
}

// A sixth of the height. panelY_ reaching it is also the sign that a round is over and the next
// may be asked for.
int LuckyWheelAuto::panelRestY() const { return canvas().height / 2 / 3; }

void LuckyWheelAuto::open(const std::vector<int>& icons, int currency, int price, int ticketTemplate) {
  constexpr int besideX = 470, besideY = 408, firstBall = 25;
  const int middle = (ORBIT_X + besideX) / 2;
  if (icons.empty()) return;
  OwnChar& own = Char::getOwnChar();
  dropLine_ = own.y - 10;
  Camera& camera = Camera::instance();
  camera.x = camera.targetX = std::clamp(middle - camera.width / 2, 0, std::max(camera.maxX, 0));
  if (!ScreenEffects::instance().isCovered) camera.follow();
  // Needs the camera in place, since the circle is laid out from camera.y.
  layOutOrbit();
  slots.clear();
  for (const int icon : icons) {
    WheelSlot slot;
    // 25 points of 2 degrees each put the balls 50 degrees apart.
    slot.orbitIndex = firstBall * static_cast<int>(slots.size());
    slot.speedX = GameUtil::randomRange(2, 5);
    slot.directionX = GameUtil::randomRange(-1, 2);
    slot.iconId = icon;
    slots.push_back(slot);
  }
  moveAlongOrbit();  // their places must be good even if a slow machine skips the circling
  state = ORBITING;
  // Tells a running playAlone() that the next round has begun.
  round_++;
  currency_ = currency;
  price_ = price;
  ticketTemplate_ = ticketTemplate;
  startAt_ = canvas().timeNow + GameUtil::randomRange(1000, 2000);
  pressedButton_ = -1;
  effectOn_ = requestSent_ = false;
  // tickets_ must be zero before countTickets(), which leaves it as it is when it finds no ticket
  // in the bag.
  poseStep_ = effectStep_ = panelSpeed_ = tickets_ = 0;
  panelY_ = -40;
  countTickets();

  own.queueServerMove(besideX, besideY, true);
  own.direction = -1;
  own.state = CharState::Stand;
  switchToMe();
  sounds().cueRevive();
}

void LuckyWheelAuto::switchToMe() {
  WorldScreen::instance().makeWay();
  ScreenEffects::instance().isCovered = ScreenEffects::instance().hasWheel = true;
  Screen::switchToMe();
}

void LuckyWheelAuto::showPrizes(const std::vector<int>& icons) {
  prizes_ = icons;
  state = PRIZES_CAME;
}

void LuckyWheelAuto::layOutOrbit() {
  constexpr int degrees = 2;
  orbit_ = {};
  if (canvas().lowGraphic) return;
  const int third = canvas().height / 2 / 3;
  // Small screens get a smaller circle: at a height of 200 a third of the half is 33 and the
  // radius 43. From 246 on it is 50.
  const int radius = canvas().height / 2 < 123 ? third + 10 : 50;
  const int centreY = Camera::instance().y + third + 30;
  for (int i = 0; i < ORBIT_POINTS; i++) {
    // The sine and cosine are scaled by 1024, so the product comes before the division. Up is a
    // smaller y, hence the minus.
    orbit_[i] = {ORBIT_X + radius * GameUtil::cos(i * degrees) / 1024,
                 centreY - radius * GameUtil::sin(i * degrees) / 1024};
  }
}

void LuckyWheelAuto::countTickets() {
  if (const ItemPtr ticket = ItemUse::bagItemAt(ItemUse::bagIndexOf(ticketTemplate_)))
    tickets_ = ticket->quantity;
}

// Tickets pay first, one for a ball: 5 landed balls and 3 tickets cost 3 tickets and the price of
// 2 balls. Balls still falling don't count here, though they do in pickSlot().
LuckyWheelAuto::Cost LuckyWheelAuto::cost() const {
  const int picked = static_cast<int>(std::ranges::count_if(slots, &WheelSlot::landed));
  const int paid = std::min(tickets_, picked);
  return {paid, picked - paid};
}

// --- one turn

void LuckyWheelAuto::update() {
  countTickets();
  WorldScreen::instance().update();
  // Until startAt_ the balls circle whatever the state is; the first step after that opens the
  // picking.
  if (canvas().timeNow < startAt_) return moveAlongOrbit();
  if (state == ORBITING) state = PICKING;
  if (state == PICKING) return dropPicked();
  if (state == SPINNING) return spin();
  if (state == PRIZES_CAME) return reveal();
  flyToPlayer();
}

void LuckyWheelAuto::moveAlongOrbit() {
  for (WheelSlot& slot : slots) {
    // An index past the end goes back to 0, which also keeps large start values from open() in
    // bounds.
    slot.orbitIndex = slot.orbitIndex + 2 >= ORBIT_POINTS ? 0 : slot.orbitIndex + 2;
    slot.x = orbit_[slot.orbitIndex].x;
    slot.y = orbit_[slot.orbitIndex].y;
  }
}

void LuckyWheelAuto::dropPicked() {
  for (WheelSlot& slot : slots) {
    if (slot.landed || !slot.isPicked()) continue;
    accelerate(slot.y, slot.speedY, slot.targetY);
    if (slot.y != slot.targetY) continue;
    playEffect(EffectId::DUST, slot.x - 5, slot.y + 25, 2);
    sounds().cueStepQuiet();
    slot.landed = true;
  }
}

// The balls that weren't picked fly away, then the character's strength opens the others.
void LuckyWheelAuto::spin() {
  constexpr int above = -10, firstEffectSteps = 6;
  for (WheelSlot& slot : slots) {
    // A ball that was picked but hasn't landed yet flies away too, and cost() doesn't charge for
    // it.
    if (slot.landed || !slot.visible) continue;
    slot.speedY = std::min(slot.speedY, 0);
    slot.y += slot.speedY--;
    slot.x += slot.speedX * slot.directionX;
    // The sideways speed falls by 3 a step and turns negative, so the path bends back: 4, 1, -2,
    // -5.
    slot.speedX -= 3;
    slot.visible = slot.y > above;
  }
  Char::getOwnChar().frame = poseStep_ < LAST_POSE ? 19 : LAST_POSE;
  effectStep_ = (effectStep_ + 1) % firstEffectSteps;
  // The first 20 calls end here; from the 21st on the effect shows and the deadline is watched.
  if (++poseStep_ <= LAST_POSE) return;
  poseStep_ = LAST_POSE;
  effectOn_ = true;
  sounds().cueEveryFifteenth();
  if (requestSent_ || canvas().timeNow <= spinDeadline_) return;
  const Cost wanted = cost();
  RequestService::instance().luckyRound(WheelStep::TURN, wanted.tickets + wanted.balls);
  requestSent_ = true;
}

void LuckyWheelAuto::reveal() {
  constexpr int lastSteps = 5;
  // Starts at step 6 wherever spin() had stopped, so six calls show the second half of the effect
  // and the seventh hands out the prizes.
  effectStep_ = std::max(effectStep_, lastSteps) + 1;
  if (effectStep_ <= LAST_EFFECT_STEP) return;
  effectStep_ = LAST_EFFECT_STEP;
  effectOn_ = false;
  size_t prize = 0;
  for (WheelSlot& slot : slots) {
    // Prizes go to the landed balls in slot order. With fewer prizes than balls, the others keep
    // their icon.
    if (slot.landed && !slot.revealed && prize < prizes_.size()) {
      slot.iconId = prizes_[prize++];
      slot.revealed = true;
    }
    if (slot.visible) slot.targetX = Char::getOwnChar().x;
  }
  state = PRIZES_FLY;
}

void LuckyWheelAuto::flyToPlayer() {
  if (panelY_ < panelRestY()) panelY_ = std::min(panelY_ + ++panelSpeed_, panelRestY());
  for (WheelSlot& slot : slots) {
    if (!slot.visible) continue;
    accelerate(slot.x, slot.speedX, slot.targetX);
    slot.visible = slot.x != slot.targetX;
  }
}

// --- what the player does

void LuckyWheelAuto::pickSlot(int index) {
  // The digit keys can ask for more balls than there are.
  if (index < 0 || index >= static_cast<int>(slots.size()) || slots[index].isPicked()) return;
  sounds().cueGetItem();
  const OwnChar& own = Char::getOwnChar();
  const int64_t funds = currency_ != 0 ? own.purse.allGems() : own.purse.gold;
  const int64_t picked = std::ranges::count_if(slots, &WheelSlot::isPicked);  // with those that still fall
  // Counts this ball too and takes off the tickets: 3 picked and 2 tickets leave 2 to pay, so at a
  // price of 5 the funds must be at least 10.
  const int64_t toPay = picked + 1 - tickets_;
  if (toPay > 0 && funds < price_ * toPay) {
    const TextTable& texts = TextTable::instance();
    return notify(texts.notEnough + " " + (currency_ != 0 ? texts.gemWord : texts.goldWord));
  }
  // Setting targetY is what marks the ball as picked; dropPicked() then lets it fall.
  slots[index].targetY = dropLine_ + GameUtil::randomRange(-3, 3);
}

void LuckyWheelAuto::spinOrNextRound() {
  constexpr int strain = 13;
  if (state >= SPINNING) {
    // From the start of the spin until the panel has arrived the button does nothing; then it asks
    // for the next round.
    if (panelY_ == panelRestY()) RequestService::instance().luckyRound(currency_, 0);
    return;
  }
  if (std::ranges::none_of(slots, &WheelSlot::landed)) return;
  state = SPINNING;
  sounds().cueGong();
  Char::getOwnChar().useSkill(GameTables::instance().skillAnimation(strain), false);
  spinDeadline_ = canvas().timeNow + GameUtil::randomRange(2000, 3000);
}

void LuckyWheelAuto::pressButton(int button) {
  if (button == AUTOMATIC && ModSettings::instance().autoWheel) return;
  pressedButton_ = button;
  if (button == SPIN) return spinOrNextRound();
  if (button == CLOSE) return close();
  autoOn = !autoOn;
  canvas().clickIsDone();  // a second one would undo it
  // Switching off needs no call: the routine sees autoOn and ends by itself.
  if (autoOn) CoroutineRunner::instance().run("lucky wheel", playAlone());
}

void LuckyWheelAuto::close() {
  if (autoOn) resetAuto();
  ModSettings& settings = ModSettings::instance();
  if (settings.autoWheel) notify("Đã tắt Auto VQMM (0)");
  settings.autoWheel = false;
  WorldScreen::instance().switchToMe();
}

void LuckyWheelAuto::resetAuto() {
  autoOn = false;
  pressedButton_ = -1;
}

bool LuckyWheelAuto::playsAlone(int round) const { return autoOn && isCurrent(this) && round == round_; }

Routine<> LuckyWheelAuto::playAlone() {
  // round_ compared with itself holds, so this tests autoOn and the screen. Inside, the saved
  // round is used, because a new one may have begun after each wait.
  while (playsAlone(round_)) {
    const int round = round_;
    pressedButton_ = AUTOMATIC;
    for (int i = 0; i < BALLS_PER_TURN && state < SPINNING && playsAlone(round); i++) {
      pickSlot(i);
      co_await delay(300);
    }
    // Time for the last ball to land, since spinning leaves out those that still fall.
    co_await delay(800);
    // The first pass starts the spin. Later ones, every 4 seconds, change nothing while it runs,
    // but try again if no ball had landed.
    while (playsAlone(round) && panelY_ != panelRestY()) {  // the prizes aren't shown yet
      spinOrNextRound();
      co_await delay(4000);
    }
    if (playsAlone(round)) spinOrNextRound();
    while (playsAlone(round)) co_await delay(0);
  }
  resetAuto();
}

void LuckyWheelAuto::updateKey() {
  takeTaps();
  const bool turnsAlone = autoOn || ModSettings::instance().autoWheel;
  if (turnsAlone && canvas().lastTypedKey == 'q') {
    canvas().lastTypedKey = 0;
    return pressButton(CLOSE);
  }
  // While the routine plays, key presses are dropped unless 0 is among them, which switches it
  // off.
  if (autoOn && !canvas().keyPressed[KeyCodes::DIGIT_0]) {
    canvas().clearKeyHold();
    canvas().clearKeyPressed();
  }
  if (canvas().keyPressed[KeyCodes::DIGIT_0]) pressButton(AUTOMATIC);
  for (int digit = 1; digit <= BALLS_PER_TURN; digit++) {
    if (!canvas().keyPressed[digit]) continue;
    takeKey(digit);
    pickSlot(digit - 1);
  }
  for (const int slot : {KeyCodes::LEFT_SOFT, KeyCodes::RIGHT_SOFT}) {
    if (!canvas().keyPressed[slot]) continue;
    takeKey(slot);
    pressButton(slot == KeyCodes::LEFT_SOFT ? SPIN : CLOSE);
  }
  canvas().clearKeyPressed();
}

void LuckyWheelAuto::takeTaps() {
  constexpr int ballSize = 30, buttonSize = 36;
  const Camera& camera = Camera::instance();
  for (size_t i = 0; i < slots.size() && state == PICKING; i++) {
    // From the map to the screen, then from the ball's middle to a corner: the field of 30 by 30
    // starts 20 to the left and 10 above.
    const int x = slots[i].x - camera.x - 20, y = slots[i].y - camera.y - 10;
    if (canvas().isClickIn(x, y, ballSize, ballSize)) pickSlot(static_cast<int>(i));
  }
  for (const int button : {SPIN, CLOSE, AUTOMATIC}) {
    const Point corner = buttonAt(button);
    if ((!autoOn || button == AUTOMATIC) && canvas().isClickIn(corner.x, corner.y, buttonSize, buttonSize)) {
      return pressButton(button);
    }
  }
}

// --- the picture

void LuckyWheelAuto::paint(Canvas& g) {
  // The world comes first, then balls and beam in map coordinates, then the rest in screen
  // coordinates. A part moved across resetTranslate() would be drawn elsewhere.
  WorldScreen::instance().paint(g);
  Camera::instance().translateToWorld(g);
  paintBalls(g);
  if (effectOn_) paintBeam(g);
  canvas().resetTranslate(g);
  paintBalance(g);
  if (state <= PRIZES_CAME) paintCost(g);
  paintButtons(g);
  if (state == PRIZES_FLY) paintPrizes(g);
}

void LuckyWheelAuto::paintBalls(Canvas& g) const {
  for (const WheelSlot& slot : slots) {
    // The shadow shows once the ball is less than 20 above its target: for 400, from 381 on. A
    // pass of its own keeps the shadows below the balls.
    if (slot.visible && slot.isPicked() && slot.targetY - 20 < slot.y) {
      g.drawImage(TileMap::instance().shadowImage, slot.x, slot.targetY + 7, CENTRED);
    }
  }
  for (const WheelSlot& slot : slots) {
    if (slot.visible) SmallImageTable::paint(g, slot.iconId, slot.x, slot.y, 0, CENTRED);
  }
}

void LuckyWheelAuto::paintBeam(Canvas& g) const {
  constexpr int corner = Canvas::TOP | Canvas::LEFT;
  const OwnChar& own = Char::getOwnChar();
  const int frame = effectStep_ / 3;
  if (beam_->frameCount == 0 || burst_->frameCount == 0) return;
  // The pieces run left from the character, each overlapping the last by one pixel. At a width of
  // 300 with frames of 30 there are 11.
  for (int i = 0; i <= canvas().width / beam_->frameWidth; i++) {
    beam_->paintFrame(frame, own.x - beam_->frameWidth - 28 - i * (beam_->frameWidth - 1),
                      own.y - beam_->frameHeight / 2 - 10, 0, corner, g);
  }
  burst_->paintFrame(frame, own.x - burst_->frameWidth - 15, own.y - burst_->frameHeight / 2 - 12, 0, corner,
                     g);
}

void LuckyWheelAuto::paintBalance(Canvas& g) const {
  const OwnChar& own = Char::getOwnChar();
  const PanelScreen::Shared& images = PanelScreen::shared();
  const int right = canvas().width;
  g.setColor(0xCE5E0C);
  g.fillRect(right - 240, 0, 240, 15);
  g.drawImage(images.moneyImage, right - 229, 8, CENTRED);
  drawBalance(g, own.purse.gold.text(), right - 216, 2);
  g.drawImage(images.gemImage, right - 150, 7, CENTRED);
  drawBalance(g, own.purse.gems.text(), right - 140, 2);
  g.drawImage(images.lockedGemImage, right - 90, 8, CENTRED);
  drawBalance(g, own.purse.boundGems.text(), right - 80, 2);
  g.drawImage(images.ticketImage, right - 40, 8, CENTRED);
  drawBalance(g, std::to_string(tickets_), right - 30, 2);
}

void LuckyWheelAuto::paintCost(Canvas& g) const {
  const PanelScreen::Shared& images = PanelScreen::shared();
  const int right = canvas().width;
  const Cost wanted = cost();
  g.setColor(0xB49F84);
  g.fillRect(right - 140, 15, 140, 15);
  if (currency_ != 0) {
    g.drawImage(images.lockedGemImage, right - 119, 22, CENTRED);
    g.drawImage(images.gemImage, right - 122, 22, CENTRED);
  } else {
    g.drawImage(images.moneyImage, right - 119, 23, CENTRED);
  }
  // Widened before multiplying, so that a high price doesn't overflow int.
  drawBalance(g, " -" + std::to_string(static_cast<int64_t>(price_) * wanted.balls), right - 110, 17);
  g.drawImage(images.ticketImage, right - 60, 22, CENTRED);
  drawBalance(g, " -" + std::to_string(wanted.tickets), right - 50, 17);
}

void LuckyWheelAuto::paintButtons(Canvas& g) const {
  constexpr int strainIcon = 540, autoIcon = 4387, middle = 14;
  const auto paintButton = [&](int button, bool isPressed) {
    const Point corner = buttonAt(button);
    g.drawImage(SkillBar::slotImage(isPressed), corner.x, corner.y);
    return corner;
  };
  const Point spinAt = paintButton(SPIN, pressedButton_ == SPIN);
  // From PRIZES_CAME on the same button stands for the next round.
  if (state < PRIZES_CAME) {
    SmallImageTable::paint(g, strainIcon, spinAt.x + middle, spinAt.y + middle, 0, CENTRED);
  } else {
    g.drawImage(nextImage_, spinAt.x + 4, spinAt.y + 4);
  }
  const Point closeAt = paintButton(CLOSE, pressedButton_ == CLOSE);
  g.drawImage(closeImage_, closeAt.x + 4, closeAt.y + 4);
  // pressButton() ignores the automatic button in this case, so it isn't shown.
  if (ModSettings::instance().autoWheel) return;
  const Point autoAt = paintButton(AUTOMATIC, autoOn);
  SmallImageTable::paint(g, autoIcon, autoAt.x + middle, autoAt.y + middle, 0, CENTRED);
}

void LuckyWheelAuto::paintPrizes(Canvas& g) const {
  constexpr int width = 230, height = 40, column = 30;
  const int middle = canvas().width / 2;
  canvas().framePainter->paintPlainBox(middle - width / 2, panelY_, width, height, g);
  // Centres the row: 7 prizes take 210 of the 230, starting 100 left of the middle.
  int x = middle - static_cast<int>(prizes_.size()) * column / 2 + 5;
  for (const int icon : prizes_) {
    SmallImageTable::paint(g, icon, x, panelY_ + 10, 0, Canvas::TOP | Canvas::LEFT);
    x += column;
  }
}
