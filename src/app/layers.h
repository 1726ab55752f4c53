#pragma once

#include "ui/game_canvas.h"

class Canvas;

// What lies over what on a client's screen: who has the input, and what is painted, from back to front.
namespace layers {

void update();              // one step of all that is shown
GameCanvas::Layers open();  // for the canvas
void paint(Canvas& g);
void onScrollWheel(int lines);
void onBackKey();

}  // namespace layers
