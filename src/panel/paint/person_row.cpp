/*
 * Paints the parts of a row in a list of people: ground, face and two lines of text, plus the
 * notice for an empty list. The caller passes the row's top, and the panel supplies the selection,
 * measures and scroll position. The face narrows the clip for a moment and sets it back to the
 * list.
 */
#include "panel/paint/person_row.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "world/char/body_part.h"
#include "world/game_tables.h"

namespace {
constexpr int CHIN_X = 12, CHIN_Y = 21;  // from the origin of a head's picture
}  // namespace

void person_row::paintGround(Canvas& g, const PanelScreen& panel, int row, int y) {
  const bool selected = row == panel.selectedRow;
  // One pixel less than the row leaves a gap between neighbours.
  const int h = panel.rowHeight - 1;
  g.setColor(selected ? 0xf9ff4a : 0xe7dfd2);
  g.fillRect(panel.contentX + FACE_WIDTH, y, panel.contentWidth - FACE_WIDTH, h);
  g.setColor(selected ? 0x919600 : 0x987b55);
  g.fillRect(panel.contentX, y, FACE_WIDTH, h);
}

void person_row::paintFace(Canvas& g, const PanelScreen& panel, int headPart, int avatar, int y) {
  const int middle = panel.contentX + FACE_WIDTH / 2, bottom = y + panel.rowHeight - 1;
  const BodyPart* const head = GameTables::instance().part(headPart);
  // Leaves before touching the clip when there is neither an avatar nor a head picture.
  if (avatar == -1 && (!head || head->images.empty())) return;
  // A tall hat ends at the row's edge.
  const int listTop = panel.contentY + panel.scrollY;
  // Keeps the face inside both its row and the visible list, in scrolled coordinates. With
  // contentY 80, scrollY 30, y 100 and rowHeight 24, the list starts at 110 and the row ends at
  // 123, so 13 pixels remain. A row outside the list gets height 0 through the max below.
  const int top = std::max(y, listTop), end = std::min(bottom, listTop + panel.contentHeight);
  g.setClip(panel.contentX, top, FACE_WIDTH, std::max(0, end - top));
  if (avatar != -1) {
    SmallImageTable::paint(g, avatar, middle, bottom, 0, Canvas::HCENTER | Canvas::BOTTOM);
  } else {
    const auto& image = head->images[0];
    // Moves the picture's origin so that the chin point lands on the bottom middle of the face
    // column, then adds the picture's own offset.
    SmallImageTable::paint(g, image.imageId, middle - CHIN_X + image.dx, bottom - CHIN_Y + image.dy, 0,
                           Canvas::TOP | Canvas::LEFT);
  }
  // The rows that follow need the clip of the whole list again.
  g.setClip(panel.contentX, listTop, panel.contentWidth, panel.contentHeight);
}

void person_row::paintLines(Canvas& g, const PanelScreen& panel, int y, const std::string& name,
                            const TextFont& nameFont, const std::string& line, const TextFont& lineFont) {
  // Both lines stop 2 pixels before the right edge: a content width of 170 leaves 139.
  const int room = panel.contentWidth - TEXT_X - 2;
  nameFont.drawString(g, nameFont.shorten(name, room), panel.contentX + TEXT_X, y);
  lineFont.drawString(g, lineFont.shorten(line, room), panel.contentX + TEXT_X, y + 11);
}

void person_row::paintNobody(Canvas& g, const PanelScreen& panel, const std::string& text, int dy) {
  TextFont::smallDarkGreen().drawString(g, text, panel.contentX + panel.contentWidth / 2,
                                        panel.contentY + panel.contentHeight / 2 - 5 + dy, TextFont::CENTER);
}
