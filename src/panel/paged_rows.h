#pragma once

class Canvas;
class PanelScreen;

// The row of page buttons above a long item list.
namespace paged_rows {
int pageCount(int items);
int rowsOfPage(int items, int page);  // with the row of buttons
void paintSelector(Canvas& g, PanelScreen& panel);
void choosePage(PanelScreen& panel);  // the one under the pointer
bool usesSideKeys(PanelScreen& panel);
void updateKeys(PanelScreen& panel);  // left and right turn the page
}  // namespace paged_rows
