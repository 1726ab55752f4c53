/*
 * Shows the journey between two places, by spaceship or submarine, and tells the server when it is
 * over. start() sets the duration and mode before it switches to the screen, since the switch
 * resets the craft and decides from the mode whether to offer the speed-up. After that each update
 * moves the craft and the streaks, and the craft's position, not the clock, triggers the arrival.
 */
#include "play/space_travel_screen.h"

#include <algorithm>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"

namespace {
// How each of the two trips looks.
struct Look {
  int background, farStreak, nearStreak;
};
// Indexed by the mode, which start() limits to two values.
constexpr Look LOOKS[] = {{0x000000, 0xe1dede, 0xe3e3e3}, {0x2ea4ff, 0xa9feff, 0x72fdff}};
}  // namespace

void SpaceTravelScreen::start(int seconds, int newMode) {
  durationSeconds = seconds;
  elapsedSeconds = 0;
  second_.start();
  mode = newMode == UNDER_WATER ? UNDER_WATER : SPACE;
  switchToMe();
}

void SpaceTravelScreen::switchToMe() {
  PanelScreen::instance().hideNow();
  const GameCanvas& canvas = GameCanvas::instance();
  if (!ship_) ship_ = Image::loadX4("/mainImage/myTexture2dfutherShip.png");
  if (!submarine_) submarine_ = Image::loadX4("/mainImage/taungam.png");
  boosted_ = arrivalSent_ = false;
  craftX_ = baseX_ = 0;
  speed_ = 5;
  for (Streaks* streaks : {&far_, &near_}) {
    // Spreads the streaks evenly over the height: four of them on a canvas of 240 lie at 0, 60,
    // 120 and 180. Only their x is random.
    for (int i = 0; i < static_cast<int>(streaks->size()); i++) {
      (*streaks)[i] = {GameUtil::randomRange(0, canvas.width),
                       canvas.height / static_cast<int>(streaks->size()) * i};
    }
  }
  // The speed-up is offered only in space and to a player who has gems.
  const bool canPay = mode == SPACE && Char::getOwnChar().purse.allGems() > 0;
  const std::string& caption = TextTable::instance().speedUp;
  center = canPay ? std::make_shared<Command>(caption, [this] { askToSpeedUp(); }) : nullptr;
  Screen::switchToMe();
}

void SpaceTravelScreen::update() {
  Session::instance().isHeld = false;
  elapsedSeconds += second_.take();
  moveCraft();
  moveStreaks();
  // The flag makes sure that the request goes out once, though updates continue until the next
  // screen.
  if (!arrivalSent_ && craftX_ >= GameCanvas::instance().halfWidth + 30) {
    arrivalSent_ = true;
    RequestService::instance().transportNow();
  }
}

void SpaceTravelScreen::moveCraft() {
  const int half = GameCanvas::instance().halfWidth;
  // The submarine ignores the duration and baseX_ stays 0. With a half width of 160, it takes 95
  // updates to reach 190.
  if (mode == UNDER_WATER) {
    craftX_ += 2;
    return;
  }
  if (boosted_) {
    craftX_ += 3;
  } else if (durationSeconds > 0) {
    // With a half width of 160 and 20 seconds, the craft is at 160 when the time is up and passes
    // the required 190 in second 24.
    craftX_ = elapsedSeconds * half / durationSeconds;
  } else {
    craftX_ = half + 30;  // there already
  }
  // Brings the ship in from the left, in ever smaller steps towards the middle: with a half width
  // of 160 it goes from 0 to 20, then to 37. craftX_ is added to it when painting, so the ship has
  // left on the right by the time of arrival.
  baseX_ = (baseX_ + (baseX_ + (baseX_ + half) / 2) / 2) / 2;
}

void SpaceTravelScreen::moveStreaks() {
  const GameCanvas& canvas = GameCanvas::instance();
  const auto move = [&](Streaks& streaks, int speed) {
    for (Streak& streak : streaks) {
      streak.x -= speed;
      if (streak.x < -20) streak.x = canvas.width;
    }
  };
  // The far streaks move at half the speed, which gives the picture depth.
  move(far_, speed_ / 2);
  move(near_, speed_);
  // The speed grows gradually to 25, or twice as fast to 80 after the speed-up.
  if (everyNth(3)) speed_ = std::min(speed_ + (boosted_ ? 2 : 1), boosted_ ? 80 : 25);
}

void SpaceTravelScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const Look& look = LOOKS[mode];
  // All positions here are those of the screen, so a shift left by earlier painting must go first.
  // The craft is painted between the far and the near streaks.
  canvas.resetTranslate(g);
  g.setColor(look.background);
  g.fillRect(0, 0, canvas.width, canvas.height);
  g.setColor(look.farStreak);
  for (const Streak& streak : far_) g.fillRect(streak.x, streak.y, 10, 2);

  const int x = craftX_ + baseX_, anchor = Canvas::HCENTER | Canvas::VCENTER;
  if (mode == SPACE) {
    g.drawRegion(ship_, 0, 0, 72, 95, 7, x, canvas.halfHeight, anchor);
  } else {
    g.drawRegion(submarine_, 0, 0, 144, 79, 2, x, canvas.halfHeight, anchor);
  }
  g.setColor(look.nearStreak);
  for (const Streak& streak : near_) g.fillRect(streak.x, streak.y, 18, 3);
  Screen::paint(g);
}

void SpaceTravelScreen::askToSpeedUp() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.startYesNoDlg(TextTable::instance().confirmTravelNow, [] { instance().speedUp(); });
}

void SpaceTravelScreen::speedUp() {
  // Checked again, since the gems may have been spent while the question was open.
  if (Char::getOwnChar().purse.allGems() <= 0) return;
  // From now on the craft moves 3 pixels per update from where it is, whatever time is left.
  boosted_ = true;
  center = nullptr;
  GameCanvas::instance().endDlg();
}
