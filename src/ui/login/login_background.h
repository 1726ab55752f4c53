#pragma once

class Canvas;

// The scenery that passes by behind the screens of the login, and the frame in front of it.
class LoginBackground {
 public:
  static void setUp();
  static void load();    // the usual one; character selection shows others
  static void scroll();  // once per update
  static void paintFrame(Canvas& g, int x, int y, int width, int height);  // no further than the screen
};
