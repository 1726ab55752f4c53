#pragma once

#include "graphics/image.h"

class Canvas;

// The small creature that holds the captcha above its head and follows the own character.
class MobCaptcha {
 public:
  static MobCaptcha& getInstance();

  void loadCaptchaSprite();
  void update();  // while the world screen holds a captcha
  void paintCaptcha(Canvas& g) const;

  bool rushing = false;        // to the character's feet
  bool finishPending = false;  // the next update ends the captcha

 private:
  ImagePtr sprite_;
  int x_ = 0, y_ = 0;  // on the screen
  int goalX_ = 0, goalY_ = 0;
  int fracX_ = 0, fracY_ = 0;
  int rushCount_ = 0;
  int frameTick_ = 0;
  int facing_ = 1;
};
