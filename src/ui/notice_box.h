#pragma once

#include <string>

class Canvas;

// The small framed box at the top: "please wait", or the name of the map just entered.
class NoticeBox {
 public:
  static NoticeBox& instance();

  bool shown = false;
  bool waiting = false;
  std::string text, secondText;
  int stepsLeft = 0;  // 0: until it is hidden

  static void show(const std::string& text, const std::string& secondText, int steps);
  static void showWait();
  static void hide();
  static void countDown();  // once per step
  static void paint(Canvas& g);
};
