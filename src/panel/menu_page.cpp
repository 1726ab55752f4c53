/*
 * Runs a page from a list of captions and actions: a derived page makes the rows, and this keeps,
 * paints and carries them out.
 */
#include "panel/menu_page.h"

#include "panel/paint/panel_header.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_screen.h"
#include "world/char/own_char.h"

void MenuPage::opened() {
  rows_ = makeRows();
  panel.startRows(24, PanelList::Start::restore);
}

PanelPage::Action MenuPage::choice(int row) {
  const Action chosen = rows_[row].chosen;
  if (!chosen) return nullptr;
  // Holds its own copy of the action, since rebuilding replaces the rows. Captions are made
  // afterwards, so they can show the new state.
  return [this, chosen] {
    chosen();
    rows_ = makeRows();
  };
}

void MenuPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) { paintRow(g, rows_[row].caption, row, y); });
}

void MenuPage::paintRow(Canvas& g, const std::string& caption, int row, int y) {
  text_rows::paintCaption(g, panel, caption, row, y);
}

void MenuPage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  header.portrait(Char::getOwnChar());
  header.server();
}
