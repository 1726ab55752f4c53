#include "panel/menu_page.h"

#include "panel/paint/panel_header.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_screen.h"
#include "world/char/own_char.h"

void MenuPage::opened() {
  rows_ = makeRows();
  panel.startRows(24, PanelList::Start::restore);
}

void MenuPage::fire() {
  if (panel.selectedRow < 0 || panel.selectedRow >= rows()) return;
  const auto chosen = rows_[panel.selectedRow].chosen;  // it may open the page anew
  if (chosen) chosen();
  rows_ = makeRows();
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
