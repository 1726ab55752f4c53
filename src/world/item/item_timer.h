#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Canvas;

// Shows how long a timed effect still lasts: an icon with the time below it, or a line of text.
struct ItemTimer {
  struct Shared {
    std::vector<std::shared_ptr<ItemTimer>> icons, texts;
  };
  static Shared& shared();

  ItemTimer() = default;
  ItemTimer(int iconId, int seconds);

  // -1 seconds: a text without a time, which stays until it is taken away.
  void setText(int id, std::string_view text, int seconds);
  void setRemaining(int seconds);

  static std::shared_ptr<ItemTimer> findIconTimer(int id);
  static std::shared_ptr<ItemTimer> findTextTimer(int id);
  static bool hasIconTimer(int id) { return findIconTimer(id) != nullptr; }

  static void updateAll();  // the icons, then the texts; drops what has run out
  void paintIcon(Canvas& g, int x, int y) const;
  void paintText(Canvas& g, int x, int y) const;

  int id = 0;
  int minutesPart = 0, secondsPart = 0;
  int64_t now = 0, lastTick = 0;
  bool noCountdown = false;
  bool asBar = false;  // a thin bar near the bottom of the screen
  std::string text;
  int totalSeconds = 0, remainingSeconds = 0;
  int percent = 100;

 private:
  void update();
  bool isOver() const { return minutesPart < 0 && !noCountdown; }
  std::string timeText() const;
};
