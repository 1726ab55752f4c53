#pragma once

#include "base/client.h"
#include "base/each_second.h"
#include "graphics/image.h"

class Canvas;
class Char;

// Frames and bars of HP and MP.
struct StatusPictures {
  static const StatusPictures& instance() { return perClient<StatusPictures>(); }
  static constexpr int HP_WIDTH = 66, MP_WIDTH = 59, GAUGE_WIDTH = 61;  // of the bars inside the frame

  ImagePtr frame = Image::loadX4("/mainImage/myTexture2dpanel"),
           gaugeFrame = Image::loadX4("/mainImage/panel2");
  ImagePtr hp = Image::loadX4("/mainImage/myTexture2dHP"),
           hpLost = Image::loadX4("/mainImage/myTexture2dhpLost");
  ImagePtr mp = Image::loadX4("/mainImage/myTexture2dMP"),
           mpLost = Image::loadX4("/mainImage/myTexture2dmpLost");
  ImagePtr gauge = Image::loadX4("/mainImage/SP");
  ImagePtr compactFrame = Image::loadX4("/mainImage/i_khung"), compactBars = Image::loadX4("/mainImage/i_hp");
};

// HP and MP at the top of the world's picture: the player's own, or those of both sides of a duel.
class StatusBars {
 public:
  enum class View { None, Own, Compact, Duel };
  static View view();           // what stands at the top
  static View uncoveredView();  // the same with nothing over the world
  static bool isDuel();

  void startCountdown();
  void flash();  // its place was tapped

  void update();
  void paint(Canvas& g, View view) const;

 private:
  void updateCountdown();
  void paintDuel(Canvas& g, Char& left, Char& right) const;
  void paintStatusBlock(Canvas& g, const Char& character) const;
  void paintMirroredStatusBlock(Canvas& g, const Char& character) const;
  void paintCountdown(Canvas& g) const;

  int flashSteps_ = 0;
  int countdownSeconds_ = 0;
  EachSecond second_;
};
