#pragma once

#include "panel/panel_page.h"

class PanelScreen;

// The row of page buttons above a long item list.
namespace paged_rows {
int pageCount(int items);
int rowsOfPage(int items, int page);  // with the row of buttons
void paintSelector(Canvas& g, PanelScreen& panel);
PanelPage::Action choice(PanelScreen& panel);  // the page under the pointer; keys turn the pages
bool usesSideKeys(PanelScreen& panel);
void updateKeys(PanelScreen& panel);  // left and right turn the page
}  // namespace paged_rows
