#include "panel/paint/text_rows.h"

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "ui/game_canvas.h"

void text_rows::paintGround(Canvas& g, const PanelScreen& panel, int row, int y) {
  g.setColor(row == panel.selectedRow ? 0xf9ff4a : 0xe7dfd2);
  g.fillRect(panel.contentX, y, panel.contentWidth - 1, panel.rowHeight - 1);
}

void text_rows::paintCaption(Canvas& g, const PanelScreen& panel, const std::string& text, int row, int y) {
  paintGround(g, panel, row, y);
  TextFont::mediumBrown().drawString(g, text, panel.contentX + panel.contentWidth / 2, y + 6,
                                     TextFont::CENTER);
}

void text_rows::paintText(Canvas& g, const PanelScreen& panel, const std::string& text, int row, int y) {
  paintGround(g, panel, row, y);
  TextFont::mediumBrown().drawString(g, text, panel.contentX + 10, y + 6);
}

void text_rows::paintNewMark(Canvas& g, const PanelScreen& panel, int y) {
  if (GameCanvas::instance().gameTick % 20 <= 10) return;
  g.drawImage(PanelScreen::shared().newImage, panel.contentX + 10, y + 10, Canvas::HCENTER | Canvas::VCENTER);
}
