#pragma once

// A great explosion: white runs over the whole map, ever faster, and the ground trembles a little longer.
class WhiteWave {
 public:
  void start();
  void update();
  bool isOn() const { return isOn_; }
  bool isWhite() const { return isOn_ && radius_ >= 0; }

 private:
  bool isOn_ = false;
  int radius_ = 0, speed_ = 0;  // a radius below 0 counts the steps that the ground still trembles
};
