#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "world/talk/speech_line.h"

class Canvas;

// What somebody says, line after line, in a small box over the head.
class SpeechBubble {
 public:
  enum Mode { NORMAL = 0, PERMANENT = 1, PRIVATE = 3 };

  void addLine(const std::string& text, int mode = NORMAL) { addLine(makeLine(text, mode)); }
  void addLine(const SpeechLinePtr& line);
  static SpeechLinePtr makeLine(const std::string& text, int mode);
  void update();
  bool countStep();  // true when the shown line has stood long enough
  bool showNext();   // drops the shown line; false when it was the last one
  // At the speaker's head, or higher where other boxes are in the way; returns how much higher. The box moves
  // sideways until it is in the picture. Its tail stays at the speaker, on the left for direction 1.
  int paint(Canvas& g, int anchorX, int anchorY, int direction);
  void layout();
  void clear();
  void hold();              // while a box is read
  void dismissPermanent();  // lines that would stay go in a moment

  std::deque<SpeechLinePtr> queue;  // the first one is shown
  SpeechLinePtr current;
  std::vector<std::string> lines;
  int textWidth = 100;
  int shownSteps = 0;  // how long the shown line has been there
  int idleSteps = 0;
  int boxX = 0, boxY = 0, boxWidth = 0, boxHeight = 0;  // seen from the speaker
  int footHeight = 5;                                   // of what stands under the box and rises with it
  bool isOverPanel = false;                             // nothing of the world is in its way

 private:
  int leftInPicture(const Canvas& g) const;
  void paintNormal(Canvas& g, int direction) const;
  void paintPrivate(Canvas& g) const;
  void paintSender(Canvas& g) const;
};
