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
  static Place badgePlace();  // in the middle, or where bars and clock leave room
  struct ClockLine {
    int x, y, width, height;
    std::string text;
  };
  static ClockLine clock();

  std::deque<std::string> announcements;
  bool announcementRunning = false;
  int announcementX = 0;
  int64_t announcementStepTime = 0;

  void layOut();  // the lists at the right edge; once per step, for taps and paint
  void paintStatusPanel(Canvas& g);
  bool takeTap();  // on the name of a boss or a player at the right edge
  struct People {
    int count = 0;
    int headingLeft = 0;                // with the notice beside it
    int left = 0, top = 0, bottom = 0;  // of their lines
    bool isTooLong = false;
  };
  const People& people() const { return people_; }  // the list of those on the map
  void addAnnouncement(std::string text);
  void scrollAnnouncement();
  static const char* raceTag(const Char& character);

 private:
  // A name at the right edge, and whose it is.
  struct Line {
    int x, y, width;
    std::string notice;
    std::weak_ptr<BossNotice> boss;
    Weak<Char> character;
  };

  void paintFrameLine(Canvas& g);
  void layOutBoss(const std::shared_ptr<BossNotice>& notice, int right, int y);
  static void paintBoss(Canvas& g, const BossNotice& notice, const Line& line);
  void layOutPeople(int top);
  void paintPeople(Canvas& g) const;
  void paintAnnouncement(Canvas& g) const;

  std::vector<Line> lines_;
  People people_;
  int64_t lastPaint_ = 0;
};
