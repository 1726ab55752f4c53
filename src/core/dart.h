#pragma once

#include <vector>

class Canvas;
class Char;
struct DartTemplate;
struct SkillAnimation;

struct TrailPoint {
  int x = 0, y = 0;
  int age = 0;
};

// A thrown weapon that homes in on the target of its owner and strikes when it is there.
class Dart {
 public:
  Dart(Char& owner, int templateIndex, const SkillAnimation* skillAnimation, int x, int y);

  // When the dart has struck, its owner lets it go: it no longer exists after this call.
  void update();
  void paint(Canvas& g) const;
  void setAngle(int angle);

  int x = 0, y = 0;
  int angle = 0;
  int speed = 0;

 private:
  bool moveOnce(int aimX, int aimY);  // true when it has arrived
  void land();

  Char& owner_;
  const DartTemplate* tmpl_;
  const SkillAnimation* skillAnimation_;
  std::vector<TrailPoint> trail_;
  int vx_ = 0, vy_ = 0;
};
