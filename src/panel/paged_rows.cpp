/*
 * Splits a long item list into pages and puts a row of page buttons above it, which is row 0 of
 * every page. The open page is the panel's bagPage, changed by a tap through choice or by the side
 * keys. At the outer pages those keys pass the focus between the main and the second panel.
 */
#include "panel/paged_rows.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "ui/game_canvas.h"

namespace {
constexpr int HEIGHT = 21;

// The max guards the division on a page that reports no pages.
int cellWidth(PanelScreen& panel) { return panel.contentWidth / std::max(1, panel.page().pages()); }
}  // namespace

// Rounds up, and an empty list still has one page. With a page size of 20, 41 items would make 3.
int paged_rows::pageCount(int items) {
  return std::max(1, (items + PanelList::PAGE_SIZE - 1) / PanelList::PAGE_SIZE);
}

int paged_rows::rowsOfPage(int items, int page) {
  // A page past the end has no items but keeps its button row, so the result is at least 1.
  return std::clamp(items - page * PanelList::PAGE_SIZE, 0, PanelList::PAGE_SIZE) + 1;
}

void paged_rows::paintSelector(Canvas& g, PanelScreen& panel) {
  const int width = cellWidth(panel);
  const bool blinks = panel.selectedRow == 0 && GameCanvas::instance().gameTick % 10 < 7;
  for (int page = 0; page < panel.page().pages(); page++) {
    const bool isOpen = page == panel.bagPage;
    const int x = panel.contentX + page * width, y = panel.contentY - (isOpen && blinks ? 1 : 0);
    g.setColor(isOpen ? 0xf9ff4a : 0xefece7);
    g.fillRect(x, y, width - 1, HEIGHT - 1);
    g.setColor(0xce5e0c);
    if (isOpen) g.fillRect(x, y + HEIGHT - 4, width - 1, 3);
    TextFont::smallGray().drawString(g, std::to_string(page + 1), x + width / 2, y + 3, TextFont::CENTER);
  }
}

PanelPage::Action paged_rows::choice(PanelScreen& panel) {
  const GameCanvas& canvas = GameCanvas::instance();
  if (!canvas.pointerDown) return nullptr;
  // Whole division can leave a strip at the right: 170 pixels for 4 pages give buttons of 42, and
  // a tap at 169 yields 4. The clamp below turns that into the last page, 3.
  const int page = (canvas.pointerX - panel.contentX) / cellWidth(panel);
  return [&panel, page] {
    panel.bagPage = std::clamp(page, 0, panel.page().pages() - 1);
    panel.resetRow();
  };
}

// Left and right turn the page while the row of page buttons is selected; in the player's own bag, and where
// there are no tabs to change, on every row.
bool paged_rows::usesSideKeys(PanelScreen& panel) {
  if (panel.page().pages() == 0) return false;
  const bool isOwnBag = panel.type == PanelScreen::TYPE_CHARACTER || panel.tabNames.size() == 1;
  return panel.selectedRow == 0 || (isOwnBag && panel.selectedRow > 0);
}

void paged_rows::updateKeys(PanelScreen& panel) {
  if (!usesSideKeys(panel)) return;
  GameCanvas& canvas = GameCanvas::instance();
  PanelScreen* const second = PanelScreen::second();
  if (canvas.keyPressed[KeyCodes::LEFT]) {
    // The selected row stays as it is, so the next press can turn further.
    if (panel.bagPage > 0) {
      panel.bagPage--;
    } else if (PanelScreen::shared().secondFocused) {
      PanelScreen::shared().secondFocused = false;
      PanelScreen::instance().selectedRow = 0;
    }
  } else if (canvas.keyPressed[KeyCodes::RIGHT]) {
    if (panel.bagPage + 1 < panel.page().pages()) {
      panel.bagPage++;
    } else if (second && panel.isMain()) {
      PanelScreen::shared().secondFocused = true;
      second->selectedRow = 0;
    }
  }
}
