#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

#include "core/client.h"
#include "world/pointers.h"

class Canvas;

// What the automation paints over the world: position, clock, bosses, who is in the zone, announcements.
class ModStatusPanel {
 public:
  static ModStatusPanel& getInstance() { return perClient<ModStatusPanel>(); }

  std::vector<Weak<Char>> listedChars;  // of the last paint, from top to bottom
  std::deque<std::string> announcements;
  bool announcementRunning = false;
  int announcementX = 0;
  int64_t announcementStepTime = 0;

  void paintStatusPanel(Canvas& g);
  void addAnnouncement(std::string text);
  void scrollAnnouncement();
  static void paintBlinkIcon(Canvas& g, bool blue, int x, int y);
  static void paintCooldownSeconds(Canvas& g, int x, int y, int64_t millis);
  static const char* raceTag(const Char& character);

 private:
  void paintAnnouncement(Canvas& g) const;
  void paintPosition(Canvas& g) const;
  void paintCrystallize(Canvas& g) const;
  void paintWealth(Canvas& g) const;
  void paintDisciple(Canvas& g) const;
  void paintZoneChars(Canvas& g, int top);
  void paintFocus(Canvas& g) const;
  void paintBossLines(Canvas& g) const;
  void paintLogo(Canvas& g) const;
};
