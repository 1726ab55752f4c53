#pragma once

#include <cstdint>
#include <vector>

class Canvas;
struct DartTemplate;

struct TrailPoint {
  int x = 0, y = 0;
  int age = 0;
};

// How a thrown weapon and a mob's shot fly: they turn toward their aim by little and little, speed up and
// leave a fading trail.
class HomingFlight {
 public:
  HomingFlight(const DartTemplate& style, int x, int y);
  void aimAt(int targetX, int targetY);

  int movesPerUpdate() const;
  void leaveTrail();                // before each move
  void moveToward(int dx, int dy);  // the way that is left to the aim
  void ageTrail();                  // once per update, after the moves
  void paint(Canvas& g) const;

  int x, y;
  int angle = 0;

 private:
  void paintHead(Canvas& g, const std::vector<std::vector<int16_t>>& images) const;
  static void paintPoint(Canvas& g, const std::vector<int16_t>& images, const TrailPoint& point);
  void turnToward(int dx, int dy);

  const DartTemplate& style_;
  int speed_;  // 1/1024 pixel per move
  std::vector<TrailPoint> trail_;
};
