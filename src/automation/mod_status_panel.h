#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "base/client.h"
#include "world/pointers.h"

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

  std::vector<Weak<Char>> listedChars;  // of the last paint, from top to bottom
  std::deque<std::string> announcements;
  bool announcementRunning = false;
  int announcementX = 0;
  int64_t announcementStepTime = 0;

  void paintStatusPanel(Canvas& g);
  void addAnnouncement(std::string text);
  void scrollAnnouncement();
  static const char* raceTag(const Char& character);

 private:
  void paintFrameLine(Canvas& g);
  Place paintZoneChars(Canvas& g, int top);  // its lower left corner
  void paintAnnouncement(Canvas& g) const;

  int64_t lastPaint_ = 0;
};
