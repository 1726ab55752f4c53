/*
 * Runs a letter puzzle on the screen: `show` starts it, `update` moves the creature, and `takeTap`
 * turns a tap on the row into a letter for `type`, which sends it to the server. Nothing here
 * judges the answer; the puzzle stays until `finish` sets a flag that the next update acts on.
 * Positions are relative to the screen, so the camera is subtracted from those on the map and
 * added back for effects there.
 */
#include "play/mob_captcha.h"

#include <algorithm>
#include <cctype>

#include "base/glide.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/talk/npc_talk.h"

namespace {

constexpr int CELL = 40;  // of each letter in the row at the lower edge

GameCanvas& canvas() { return GameCanvas::instance(); }

}  // namespace

void MobCaptcha::show(ImagePtr picture, std::string letters) {
  if (!sprite_) sprite_ = Image::loadX4("/mainImage/myTexture2dmobCapcha.png");
  picture_ = std::move(picture);
  letters_ = std::move(letters);
  // Five places that `type` shifts through, so the length stays the same.
  typed_ = "-----";
  lit_ = -1;
  isShown_ = true;
  isRushing_ = isFinished_ = false;
}

// Behind the character and above it, or at its feet during a rush.
void MobCaptcha::update() {
  if (!isShown_) return;
  const Camera& camera = Camera::instance();
  const OwnChar& own = Char::getOwnChar();
  const int ownX = own.x - camera.x, ownY = own.y - camera.y;
  // A rush aims at the feet for five updates, the fifth included, and then ends by itself.
  if (isRushing_) {
    goalX_ = ownX;
    goalY_ = ownY;
    if (++rushCount_ >= 5) {
      isRushing_ = false;
      rushCount_ = 0;
    }
  } else {
    constexpr int halfFrame = 25, height = 72;  // of the typed letters; with what is above the creature
    const int half = std::max(halfFrame, Image::getWidth(picture_) / 2);
    // Stays 20 pixels behind the character, but at least half the wider of picture and frame from
    // either side. With a half of 25, a character at 30 facing right gives 10, which becomes 25.
    if (everyNth(3)) goalX_ = std::max(half, std::min(ownX - 20 * own.direction, canvas().width - half));
    goalY_ = std::max(ownY - 40, height);
  }
  facing_ = ownX < x_ ? -1 : 1;
  if (isFinished_) {
    isShown_ = false;
    playEffect(EffectId::BLAST, x_ + camera.x, y_ + camera.y, 2);
    goalX_ = -camera.x;
    goalY_ = -camera.y;
  }
  glide(x_, goalX_, fracX_);
  glide(y_, goalY_, fracY_);
  // Counts 0 to 14, five updates for each of the three frames that `paint` cuts from the sprite.
  frameTick_ = (frameTick_ + 1) % 15;
}

// Drops the oldest place and appends the new letter: "-----" becomes "----A" after an a, then
// "---AB" after a b. Only the shown copy is in upper case; the server gets the character as it
// came.
void MobCaptcha::type(int character) {
  if (character == '\n') character = '-';
  typed_.erase(0, 1);
  typed_ += static_cast<char>(std::toupper(character));
  RequestService::instance().sendCaptchaChar(character);
}

int MobCaptcha::rowLeft() const { return (canvas().width - static_cast<int>(letters_.size()) * CELL) / 2; }

// At the lower edge; above the button that the dead have there.
int MobCaptcha::rowTop() const {
  const int button = WorldScreen::instance().center ? Screen::shared().cmdH + 5 : 0;
  return canvas().height - CELL - button;
}

bool MobCaptcha::isPointerOnRow() const {
  const int width = static_cast<int>(letters_.size()) * CELL;
  return isShown_ && width > 0 && canvas().isPointerHoldIn(rowLeft(), rowTop(), width, CELL);
}

void MobCaptcha::takeTap() {
  lit_ = -1;
  if (!isPointerOnRow()) return;
  // Not negative, since an empty row never counts as under the pointer.
  const int last = static_cast<int>(letters_.size()) - 1;
  // With four letters the right edge is at 160, and 160 / 40 would give index 4, one past the end.
  lit_ = std::min((canvas().pointerX - rowLeft()) / CELL, last);  // on the row's right edge, too
  if (canvas().takeClick()) type(letters_[lit_]);
}

void MobCaptcha::paint(Canvas& g) const {
  g.drawImage(picture_, x_, y_ - 40, Anchor::CENTER);
  FramePainter::paintPlainFrame(g, x_ - 25, y_ - 70, 50, 20, 0xFFFFFF);
  TextFont::smallBlack().drawString(g, typed_, x_, y_ - 65, TextFont::CENTER);
  const int hover = canvas().gameTick % 10 > 5 ? 1 : 0;
  g.drawRegion(sprite_, 0, 40 * (frameTick_ / 5), 40, 40, facing_ == 1 ? 0 : 2, x_, y_ + 3 + hover,
               Anchor::CENTER);
  // The row is placed by the canvas size, so any shift still set has to be undone first. It isn't
  // restored afterwards.
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  if (!canvas().isCovered()) paintRow(g);
}

void MobCaptcha::paintRow(Canvas& g) const {
  struct Pictures {
    ImagePtr button = Image::loadX4("/mainImage/myTexture2dnut"),
             lit = Image::loadX4("/mainImage/myTexture2dnutF");
  };
  const Pictures& pictures = perClient<Pictures>();
  int x = rowLeft() + CELL / 2;
  for (int i = 0; i < std::ssize(letters_); i++, x += CELL) {
    const bool isLit = i == lit_;
    g.drawImage(isLit ? pictures.lit : pictures.button, x, rowTop() + 15, Anchor::CENTER);
    const TextFont& font = isLit ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
    font.drawString(g, std::string(1, letters_[i]), x, rowTop() + 10, TextFont::CENTER);
  }
}
