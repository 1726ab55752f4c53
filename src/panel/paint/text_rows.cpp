/*
 * Paints rows that consist mainly of text: captions, plain lines, a blinking mark and base values
 * with a picture. The caption and text rows lay their own ground first; the mark and the base
 * value go onto a ground that the caller has painted.
 */
#include "panel/paint/text_rows.h"

#include <utility>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/base_value.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/field.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

void text_rows::paintGround(Canvas& g, const PanelScreen& panel, int row, int y) {
  // The selected row is told apart by its colour alone.
  g.setColor(row == panel.selectedRow ? 0xf9ff4a : 0xe7dfd2);
  g.fillRect(panel.contentX, y, panel.contentWidth - 1, panel.rowHeight - 1);
}

void text_rows::paintCaption(Canvas& g, const PanelScreen& panel, const std::string& text, int row, int y) {
  // The ground is opaque, so it has to come before the text.
  paintGround(g, panel, row, y);
  TextFont::mediumBrown().drawString(g, text, panel.contentX + panel.contentWidth / 2, y + 6,
                                     TextFont::CENTER);
}

void text_rows::paintText(Canvas& g, const PanelScreen& panel, const std::string& text, int row, int y) {
  paintGround(g, panel, row, y);
  TextFont::mediumBrown().drawString(g, text, panel.contentX + 10, y + 6);
}

void text_rows::paintNewMark(Canvas& g, const PanelScreen& panel, int y) {
  // Hidden for ticks 0 to 10 of every 20 and shown for 11 to 19.
  if (GameCanvas::instance().gameTick % 20 <= 10) return;
  g.drawImage(PanelScreen::shared().newImage, panel.contentX + 10, y + 10, Canvas::HCENTER | Canvas::VCENTER);
}

void text_rows::paintBaseValue(Canvas& g, const PanelScreen& panel, int value, int64_t points, int y,
                               int textY) {
  const TextTable& texts = TextTable::instance();
  // The position is the BaseValue number, so the order must follow that enumeration and `value`
  // must lie between 0 and 4. The texts are held by reference and not copied.
  const std::pair<int, const std::string&> rows[] = {{567, texts.hpWord},
                                                     {569, texts.kiWord},
                                                     {568, texts.damageWord},
                                                     {721, texts.armorWord},
                                                     {719, texts.criticalWord}};
  const auto& [icon, name] = rows[value];
  SmallImageTable::paint(g, icon, panel.contentX + 4, y + 4, 0, Canvas::TOP | Canvas::LEFT);
  // The critical value is a percentage; the others are plain points.
  const std::string amount = groupedPoints(points) + (value == BaseValue::CRITICAL ? "%" : "");
  TextFont::mediumBlue().drawString(g, field(name + " " + texts.baseWord, amount), panel.contentX + 35,
                                    y + textY);
}
