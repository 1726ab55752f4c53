#pragma once

class Canvas;

// The framed box in front of the scenery, on the screens of the login.
struct LoginFrame {
  int x = 0, y = 0, width = 0, height = 0;

  static LoginFrame centred(int width, int height);
  void paint(Canvas& g) const;  // what lies outside the screen is cut off
};
