#pragma once

class Canvas;

// Where the picture lies on the map; in map pixels. The first column of the map never comes into view.
struct Camera {
  static Camera& instance();

  int x = 0, y = 0;
  int targetX = 0, targetY = 0;
  int maxX = 0, maxY = 0;  // a map narrower than the picture stands in its middle
  int width = 0, height = 0;

  void enterMap(int x, int y);  // -1, -1 = with the own character in view
  void place(int x, int y);
  void follow();  // a quarter of the way to the target
  void drag(int dx, int dy);
  void aimAt(int x, int y);  // feet there stand in the middle
  int feetY() const;
  int lookAhead() const;  // how far the picture goes before whom it follows
  int freeRight() const;  // where the small buttons of a low phone begin, else the right edge

  struct Cells {
    int colFirst, colEnd, rowFirst, rowEnd;
  };
  Cells cells() const;  // of the map, in view now

  struct Span {
    int left, right;
  };
  static Span span();  // of the current map with what lies beside it: all that ever comes into view

  void translateToWorld(Canvas& g) const;  // then map coordinates are painted where they are in view

  void shake(int steps) { shakeSteps_ = steps; }
  void updateShake();
  void translateShaken(Canvas& g) const;

  bool showsColumn(int x) const;   // edges included
  bool shows(int x, int y) const;  // and 30 more below, where only the feet are outside

 private:
  void keepOnMap();

  int shakeSteps_ = 0;
  int fractionX_ = 0, fractionY_ = 0;  // sixteenths of a pixel
};
