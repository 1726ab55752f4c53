#pragma once

#include <string>

#include "graphics/image.h"

class Canvas;

// The small creature that holds a picture of letters above its head and follows the own character until the
// player has typed them. A row of buttons offers the letters.
class MobCaptcha {
 public:
  void show(ImagePtr picture, std::string letters);
  bool isShown() const { return isShown_; }
  void rush() { isRushing_ = true; }     // to the character's feet
  void finish() { isFinished_ = true; }  // the next update ends it

  void update();
  void paint(Canvas& g) const;
  void type(int character);
  void takeTap();  // on one of the buttons
  bool isPointerOnRow() const;
  const std::string& typed() const { return typed_; }

 private:
  void paintRow(Canvas& g) const;
  int rowLeft() const;
  int rowTop() const;

  bool isShown_ = false, isRushing_ = false, isFinished_ = false;
  ImagePtr sprite_, picture_;
  std::string letters_, typed_;
  int lit_ = -1;       // the letter under the pointer
  int x_ = 0, y_ = 0;  // on the screen
  int goalX_ = 0, goalY_ = 0;
  int fracX_ = 0, fracY_ = 0;
  int rushCount_ = 0;
  int frameTick_ = 0;
  int facing_ = 1;
};
