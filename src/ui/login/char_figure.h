#pragma once

class Canvas;

// A standing character for the screens before the game: head, legs and body, and nothing it wears.
struct CharFigure {
  int head = 0, body = 0, leg = 0;  // body parts of the world's table

  void paint(Canvas& g, int frame, int x, int y) const;  // (x, y) are the feet; frame 0 or 1
};
