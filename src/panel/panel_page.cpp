/*
 * Gives pages their default behaviour and the frame for painting a list: startList() clips and
 * shifts the canvas by the scroll position, and endList() shifts it back before it draws the
 * arrows at a fixed place.
 */
#include "panel/panel_page.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_screen.h"
#include "world/char/own_char.h"
#include "world/mob/mob.h"

namespace {
constexpr int ARROW_WIDTH = 9, ARROW_HEIGHT = 6;
}  // namespace

void PanelPage::opened() { panel.startRows(24, PanelList::Start::restore); }

void PanelPage::updateKeys() { panel.updateList(); }

void PanelPage::goBack() { panel.openBefore(); }

void PanelPage::scroll(int pixels) {
  panel.scrollTarget = std::clamp(panel.scrollTarget + pixels, 0, panel.scrollMax());
}

void PanelPage::paintHeader(Canvas& g) { PanelHeader(panel, g).account(Char::getOwnChar()); }

int PanelPage::rowY(int row) const { return panel.contentY + panel.rowTop(row); }

// A row that is partly visible counts. With contentY 80 and rows of 24, one at y 57 still shows a
// pixel, while one at 56 is out.
bool PanelPage::isInSight(int row) const {
  const int y = rowY(row) - panel.scrollY;
  return y > panel.contentY - panel.rowHeight && y < panel.contentY + panel.contentHeight;
}

void PanelPage::startList(Canvas& g) const {
  const int top = pages() > 0 ? PanelList::SELECTOR_HEIGHT : 0;
  g.setClip(panel.contentX, panel.contentY + top, panel.contentWidth, panel.contentHeight - top);
  g.translate(0, -panel.scrollY);
}

void PanelPage::endList(Canvas& g) const {
  g.translate(0, panel.scrollY);
  const int x = panel.contentX + panel.contentWidth - 12;
  const auto arrow = [&](int transform, int y) {
    g.drawRegion(Mob::hpImage(), 0, 0, ARROW_WIDTH, ARROW_HEIGHT, transform, x, y,
                 Canvas::TOP | Canvas::LEFT);
  };
  if (rows() == 0) return;
  // A list that can load more shows both arrows, even where it can't scroll any further.
  if (bringsMore() || panel.scrollY > 24) arrow(1, panel.contentY + 3);
  if (bringsMore() || panel.scrollY < panel.scrollMax()) arrow(0, panel.contentY + panel.contentHeight - 8);
}
