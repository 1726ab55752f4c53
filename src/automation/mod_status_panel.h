#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "world/pointers.h"

class BossNotice;
class Canvas;

// What the automation paints over the world: position, clock, bosses, who is in the zone, announcements.
class ModStatusPanel {
 public:
  static ModStatusPanel& instance() { return perClient<ModStatusPanel>(); }

  struct Place {
    int x, y;
  };
  static Place badgePlace();  // in the middle, or where the bars leave room
  struct ClockLine {
    int x, y, width, height;
    std::string text;
  };
  static ClockLine clock();

  std::deque<std::string> announcements;
  bool announcementRunning = false;
  int announcementX = 0;
  int64_t announcementStepTime = 0;

  void paintStatusPanel(Canvas& g);
  bool takeTap();  // on the name of a boss or a player at the right edge
  void addAnnouncement(std::string text);
  void scrollAnnouncement();
  static const char* raceTag(const Char& character);

 private:
  // Where a finger finds a name, and whose it is.
  struct Line {
    int x, y, width;
    std::weak_ptr<BossNotice> boss;
    Weak<Char> character;
  };

  void paintFrameLine(Canvas& g);
  int paintBosses(Canvas& g, int y);
  Place paintZoneChars(Canvas& g, int top);  // its lower left corner
  void paintAnnouncement(Canvas& g) const;

  std::vector<Line> lines_;  // of the last paint
  int64_t lastPaint_ = 0;
};
