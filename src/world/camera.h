#pragma once

class Canvas;

// Where the picture lies on the map; in map pixels. The first column of the map never comes into view.
// On a phone, buttons cover the lower corners. Whoever paints there asks `freeRight`, `freeBottom` or
// `showsFreely` how much room is left.
struct Camera {
  static Camera& instance();

  struct Corner {
    int width = 0, height = 0;
  };
  Corner stick, buttons;  // at the lower left and right: what a phone's buttons cover

  int x = 0, y = 0;
  int targetX = 0, targetY = 0;
  int maxX = 0, maxY = 0;  // a map narrower than the picture stands in its middle
  int width = 0, height = 0;

  void measure();               // the picture and how far it goes; again when the corners change
  void enterMap(int x, int y);  // -1, -1 = with the own character in view
  void place(int x, int y);
  void follow();  // a quarter of the way to the target
  void drag(int dx, int dy);
  void aimAt(int x, int y);  // whose feet are there stands in the middle of the picture
  int feetY() const;
  int lookAhead() const;   // how far the picture goes before whom it follows
  int freeRight() const;   // where the buttons begin that reach above the feet, else the right edge
  int freeBottom() const;  // where those begin that lie below the feet

  struct Cells {
    int colFirst, colEnd, rowFirst, rowEnd;
  };
  Cells cells() const;  // of the map, in view now

  struct Span {
    int left, right;
  };
  Span span() const;  // of the current map with what lies beside it: all that ever comes into view

  void translateToWorld(Canvas& g) const;  // then map coordinates are painted where they are in view

  void shake(int steps) { shakeSteps_ = steps; }
  void updateShake();
  void translateShaken(Canvas& g) const;

  // Whatever is chosen may stand so far outside, and is struck all the same. Below, only its feet are there.
  static constexpr int BESIDE = 10, BELOW = 30;

  bool showsColumn(int x, int beside = 0) const;  // edges included
  bool shows(int x, int y) const;                 // and BELOW
  bool showsFreely(int x, int y) const;           // a place that is in view and under no button

 private:
  int lastX() const;
  void keepOnMap();

  int shakeSteps_ = 0;
  int fractionX_ = 0, fractionY_ = 0;  // sixteenths of a pixel
};
