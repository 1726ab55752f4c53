#pragma once

#include <memory>

#include "graphics/image.h"

class AnalogStick;
class Canvas;

// The buttons at the edges of the world's picture, and the stick of phones: their places and taps on them.
class TouchButtons {
 public:
  std::shared_ptr<AnalogStick> stick;
  int beanX = 0, beanY = 0, chatX = 0, chatY = 0;
  int attackX = 0, attackY = 0, pickX = 0, pickY = 0;

  void load();           // the stick and whether the player wants it
  void place();          // all of them, on entering a map
  void layout();         // the skill bar and what lies beside it; tells the camera what that covers
  void followOptions();  // the player may have turned the stick on or off

  bool areShown() const;  // beans and skills
  bool isStickShown() const;
  bool isChatShown() const;

  void update();
  void updateForPassenger();  // on a ship only messages, the chat and the buttons of the automation work
  void paint(Canvas& g) const;
  void paintChat(Canvas& g) const;
  static const ImagePtr& chatImage(bool isLit);

 private:
  void layoutStick();
  void updateBean();
  void updateStick();
  void updateHover();
  bool tapBadge();
  bool tapFixed();
  bool tapChat();
  void paintBean(Canvas& g) const;
  void paintStick(Canvas& g) const;

  bool isLaidOutForStick_ = false;
};
