/*
 * Paints a time given in milliseconds as seconds with one decimal, centred at the place.
 */
#include "automation/mod_status_panel.h"

#include "graphics/text_font.h"

void ModStatusPanel::paintCooldownSeconds(Canvas& g, int x, int y, int64_t millis) {
  int64_t tenths = millis / 100;
  const int64_t rest = millis % 100;
  // Exact halves go to the even tenth: 250 gives "0.2", 350 gives "0.4".
  if (rest > 50 || (rest == 50 && tenths % 2 == 1)) tenths++;
  const std::string text = std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
  TextFont::smallBlack().drawString(g, text, x + 1, y - 5, TextFont::CENTER);
}
