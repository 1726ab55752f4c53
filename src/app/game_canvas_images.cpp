#include "app/game_canvas.h"
#include "app/main.h"
#include "graphics/canvas.h"

std::string GameCanvas::formatThousands(int value) {
  if (value < -999) return "";
  std::string text = std::to_string(value);
  for (size_t left = text.size(); value > 999 && left > 3;) text.insert(left -= 3, ".");
  return text;
}

void GameCanvas::paintSpinner(int x, int y, Canvas& g) {
  constexpr int size = 16;
  g.drawRegion(spinnerImage, 0, size * Main::getInstance().spinnerFrame, size, size, 0, x, y,
               Canvas::HCENTER | Canvas::VCENTER);
}
