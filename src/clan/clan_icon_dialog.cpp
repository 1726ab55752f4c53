/*
 * Shows the list of clan icons with a preview on the own character and sends the choice to the
 * server. show places the dialog and starts the slide; after that update moves it and keeps the
 * scroller in step with the shared icon list, which can arrive late. Closing only sets a new slide
 * target, so update has to go on running until it clears showing. Taps, keys and painting all work
 * with the same selected index, which selectedIcon checks against the list.
 */
#include "clan/clan_icon_dialog.h"

#include <cstdlib>

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/clan_setup.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/clan_icon.h"
#include "world/char/own_char.h"

namespace {
constexpr int ROW_HEIGHT = 24;
constexpr int LIST_TOP = 50;  // the preview stands above
constexpr int WIDTH = 170, HEIGHT = 170, TITLE_SPACE = 17;
}  // namespace

// The captions stay empty until show fills them from the text table.
ClanIconDialog::ClanIconDialog()
    : chooseCommand_(std::make_shared<Command>("", [this] { choose(); })),
      closeCommand_(std::make_shared<Command>("", [this] { slideOut(); })) {}

void ClanIconDialog::show() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  showing = true;
  x_ = canvas.halfWidth - WIDTH / 2;
  y_ = canvas.halfHeight - HEIGHT / 2;
  slideTarget_ = 0;
  // paint shifts everything left by slidePos_, so the dialog starts at the left edge of the screen
  // and moves right to its place as this falls to 0.
  slidePos_ = x_;
  chooseCommand_->caption = texts.captionSelect;
  closeCommand_->caption = texts.captionClose;
  chooseCommand_->x = x_;
  closeCommand_->x = x_ + WIDTH - closeCommand_->shownWidth();
  chooseCommand_->y = closeCommand_->y = y_ + HEIGHT + 5;
  // Drops the old scroll state. update configures the scroller once its item count differs from
  // the list's.
  scroll_ = {};
  selected_ = 0;
}

void ClanIconDialog::update() {
  const int count = static_cast<int>(ClanIcon::shared().list.size());  // they may come later
  if (scroll_.itemCount != count) {
    // The height 170 - 50 - 10 = 110 has to match the clip in paintRows, or touches and painted
    // rows no longer agree.
    scroll_.configure(count, ROW_HEIGHT, x_, y_ + LIST_TOP, WIDTH, HEIGHT - LIST_TOP - 10, true, 1);
  }
  scroll_.update();
  if (slidePos_ != slideTarget_) {
    // Each update covers about half of the way that is left: from 100 to 50, 25, 13 and 7, where
    // the snap below sets it to 0.
    const int step = slideFraction_ + (slideTarget_ - slidePos_) * 4;
    slidePos_ += step >> 3;
    slideFraction_ = step & 15;
  }
  if (std::abs(slideTarget_ - slidePos_) < 10) slidePos_ = slideTarget_;
  const int gone = x_ + WIDTH - 10;
  // Asking for the target too makes sure that only a dialog on its way out is hidden.
  if (slidePos_ >= gone && slideTarget_ >= gone) showing = false;
}

void ClanIconDialog::updateKeys() {
  GameCanvas& canvas = GameCanvas::instance();
  const auto isPressed = [&](int key, Command& command) {
    return canvas.keyPressed[key] || command.takeTap();
  };
  if (isPressed(KeyCodes::LEFT_SOFT, *chooseCommand_)) chooseCommand_->perform();
  if (isPressed(KeyCodes::RIGHT_SOFT, *closeCommand_)) closeCommand_->perform();
  moveCursor();
}

void ClanIconDialog::moveCursor() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int count = static_cast<int>(ClanIcon::shared().list.size());
  const ScrollResult touched = scroll_.handlePointer();
  if (touched.isChosen) selected_ = touched.index;
  const bool up = canvas.keyPressed[KeyCodes::UP], down = canvas.keyPressed[KeyCodes::DOWN];
  // Leaving on an empty list also keeps the remainder below from dividing by zero.
  if (count == 0 || !(up || down)) return;
  // Adding count - 1 steps back without a negative remainder: with 5 icons, up from 0 leads to 4.
  // Up wins when both keys are pressed.
  selected_ = (selected_ + (up ? count - 1 : 1)) % count;
  scroll_.centerOn(selected_ * ROW_HEIGHT);
}

void ClanIconDialog::choose() {
  const ClanIconPtr icon = selectedIcon();
  // While there are no icons the dialog stays open and nothing is sent.
  if (!icon) return;
  slideOut();
  // A player with a clan changes its icon and sends no name; otherwise a clan is founded under
  // clanName, which must be set from outside before this.
  if (Char::getOwnChar().clan) {
    RequestService::instance().clanSetup(ClanSetup::CHANGE, icon->id, "");
  } else {
    RequestService::instance().clanSetup(ClanSetup::FOUND, icon->id, clanName);
  }
}

// A shift by x_ + WIDTH puts the right edge of the frame at the left edge of the screen.
void ClanIconDialog::slideOut() { slideTarget_ = x_ + WIDTH; }

ClanIconPtr ClanIconDialog::selectedIcon() const {
  const auto& list = ClanIcon::shared().list;
  // The list is shared and can be empty or change its length, so the index is checked at each use.
  return selected_ >= 0 && selected_ < static_cast<int>(list.size()) ? list[selected_] : nullptr;
}

void ClanIconDialog::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const TextFont& titleFont = TextFont::mediumBrown();
  canvas.resetTranslate(g);
  g.translate(-slidePos_, 0);
  FramePainter::paintTiledFrame(g, x_, y_ - TITLE_SPACE, WIDTH, HEIGHT + TITLE_SPACE);
  titleFont.drawString(g, texts.chooseClanIcon, x_ + WIDTH / 2, y_ - 7, TextFont::CENTER);
  const int sideX = x_ + WIDTH + 10, sideWidth = WIDTH - 20;
  // The side box is left out where it doesn't fit. With a halfWidth of 250 it ends at 250 + 85 +
  // 10 + 150 = 495, so a width of 500 has room for it.
  if (!Client::current().isSecond() && sideX + sideWidth <= canvas.width) {
    FramePainter::paintTiledFrame(g, sideX, y_, sideWidth, HEIGHT);
    titleFont.drawString(g, texts.addedStats, sideX + sideWidth / 2, y_ + 10, TextFont::CENTER);
  }
  paintPreview(g);
  paintRows(g);
  // paintRows leaves its narrow clip behind, which would cut off the command bar.
  g.setClip(0, 0, canvas.width, canvas.height);
  canvas.framePainter->paintCommandBar(g, chooseCommand_, nullptr, closeCommand_);
  canvas.resetTranslate(g);
}

void ClanIconDialog::paintPreview(Canvas& g) const {
  OwnChar& own = Char::getOwnChar();
  const int centerX = GameCanvas::instance().halfWidth, feetY = y_ + 45;
  // Painted before the body, so that the body covers it.
  if (const ClanIconPtr icon = selectedIcon()) own.paintBackItem(g, icon->parts, centerX, feetY, 1, false);
  own.paintBody(g, centerX, feetY, 1, 0, false);
}

void ClanIconDialog::paintRows(Canvas& g) const {
  const TextTable& texts = TextTable::instance();
  const int top = y_ + LIST_TOP, bottom = y_ + HEIGHT - 10;
  g.setClip(x_, top, WIDTH, bottom - top);
  int y = top - scroll_.scrollY;
  for (const ClanIconPtr& icon : ClanIcon::shared().list) {
    // Rows outside the view are skipped, but y still moves on below so that later rows keep their
    // place.
    if (y + ROW_HEIGHT > top && y < bottom) {
      const TextFont& font = icon == selectedIcon() ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
      std::string price;
      // The gold price comes first, and gems show only without one. An icon with neither has no
      // price text.
      if (icon->goldPrice > 0) {
        price = std::to_string(icon->goldPrice) + " " + texts.goldWord;
      } else if (icon->gemPrice > 0) {
        price = std::to_string(icon->gemPrice) + " " + texts.gemWord;
      }
      font.drawString(g, icon->name, x_ + 30, y);
      font.drawString(g, price, x_ + WIDTH - 10, y, TextFont::RIGHT);
      // An icon may come without parts, and then parts[0] must not be read.
      if (!icon->parts.empty()) {
        SmallImageTable::paint(g, icon->parts[0], x_ + 10, y, 0, Canvas::TOP | Canvas::LEFT);
      }
    }
    y += ROW_HEIGHT;
  }
}
