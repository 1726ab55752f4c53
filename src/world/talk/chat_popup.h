#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Canvas;
class ChatPopup;
class NpcChar;
using ChatPopupPtr = std::shared_ptr<ChatPopup>;

// The white box in which somebody speaks, or in which something is told: marked lines, a face, an icon,
// stars.
class ChatPopup {
 public:
  static constexpr int LINE_HEIGHT = 12;

  // The box of whoever speaks now, at the bottom of the screen. The caller shows it.
  static ChatPopupPtr speech(const std::string& text, const std::shared_ptr<NpcChar>& npc, bool hasButtons,
                             int iconId = 0);

  ChatPopup();
  void update();
  void paint(Canvas& g) const;
  void paintLinesAt(Canvas& g, int left, int top) const;  // of a box without a place, on a dark ground
  void scrollByInput();
  bool isNew() const;  // too new to be read

  int x = 0, y = 0, width = 100, height = 0;
  std::vector<std::string> lines;
  int textOffset = 0;  // of the lines, downwards
  bool scrollable = false;
  int scrollOffset = 0, maxScroll = 0;
  int faceId = -1;
  bool isOfTutor = false;
  int iconId = 0;
  int filledStars = 0, starSlots = 0;

 private:
  enum class Ground { light, dark };

  void layOut(const std::string& text);
  void place();
  void scrollBy(int pixels);
  void paintFace(Canvas& g) const;
  void paintLines(Canvas& g, Ground ground) const;
  void paintStars(Canvas& g) const;

  bool hasButtons_ = false;
  int yShift_ = 0;
  const int64_t shownSince_;  // countdowns run from here
  int dragLastY_ = 0;
};
