#pragma once

class Canvas;

// What lies over what on a client's screen: who has the input, and what is painted, from back to front.
namespace layers {

void update();  // one step of all that is shown
void paint(Canvas& g);
void onScrollWheel(int delta);
void onBackKey();

}  // namespace layers
