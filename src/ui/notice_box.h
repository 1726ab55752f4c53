#pragma once

#include <string>

class Canvas;

// The small framed box at the top: the name of the map just entered, or "please wait".
class NoticeBox {
 public:
  static NoticeBox& instance();

  std::string text, secondText;
  int stepsLeft = 0;  // in which they are shown

  static void show(const std::string& text, const std::string& secondText, int steps);
  static void countDown();  // once per step
  static void paint(Canvas& g, bool isAnswerAwaited);
};
