/*
 * Slides a small sprite over the screen after the own character and paints it with the captcha
 * picture and the typed text above it. update() chooses a goal, lets x_ and y_ glide towards it
 * and steps the animation, while paintCaptcha() only reads the result. Without a captcha on the
 * world screen, update() leaves everything as it is.
 */
#include "world/mob/mob_captcha.h"

#include "app/game_canvas.h"
#include "base/client.h"
#include "base/glide.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/widgets/frame_painter.h"
#include "world/char/char.h"
#include "world/effects/play_effect.h"
#include "world/mob/mob.h"
#include "world/world_screen.h"

MobCaptcha& MobCaptcha::getInstance() { return perClient<MobCaptcha>(); }

void MobCaptcha::loadCaptchaSprite() { sprite_ = Image::loadX4("/mainImage/myTexture2dmobCapcha.png"); }

// Behind the character and above it, or at its feet during a rush.
void MobCaptcha::update() {
  WorldScreen& screen = WorldScreen::getInstance();
  if (!screen.captcha) return;
  const WorldScreen::Shared& world = WorldScreen::shared();
  const Char& own = Char::getOwnChar();
  // Positions here are on the screen, so the camera is taken off the character's map position.
  const int ownX = own.x - world.camera.x, ownY = own.y - world.camera.y;
  if (rushing) {
    goalX_ = ownX;
    goalY_ = ownY;
    // A rush lasts five updates; then the goal moves back behind the character.
    if (++rushCount_ >= 5) {
      rushing = false;
      rushCount_ = 0;
    }
  } else {
    if (GameCanvas::getInstance().gameTick % 3 == 0) goalX_ = ownX - 20 * own.direction;
    goalY_ = ownY - 40;
  }
  facing_ = ownX < x_ ? -1 : 1;
  if (finishPending) {
    finishPending = false;
    // The effect is placed on the map, so the camera offset is added back. Once the captcha is
    // reset, later updates return at the top.
    playEffect(18, x_ + world.camera.x, y_ + world.camera.y, 2, 10, -1);
    screen.captcha.reset();
    goalX_ = -world.camera.x;
    goalY_ = -world.camera.y;
  }
  glide(x_, goalX_, fracX_);
  glide(y_, goalY_, fracY_);
  // Fifteen ticks show three pictures for five ticks each: tick 7 gives 7 / 5 = 1, the picture
  // that starts 40 pixels down the sheet.
  frameTick_ = (frameTick_ + 1) % 15;
}

void MobCaptcha::paintCaptcha(Canvas& g) const {
  const WorldScreen& screen = WorldScreen::getInstance();
  g.drawImage(screen.captchaImage, x_, y_ - 40, Anchor::CENTER);
  FramePainter::paintPlainFrame(g, x_ - 25, y_ - 70, 50, 20, 0xFFFFFF);
  TextFont::smallBlack().drawString(g, screen.captchaTyped, x_, y_ - 65, TextFont::CENTER);
  const int hover = GameCanvas::getInstance().gameTick % 10 > 5 ? 1 : 0;
  g.drawRegion(sprite_, 0, 40 * (frameTick_ / 5), 40, 40, facing_ == 1 ? 0 : 2, x_, y_ + 3 + hover, Anchor::CENTER);
}
