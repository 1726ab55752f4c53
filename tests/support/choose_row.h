#pragma once

#include "panel/panel_screen.h"

// What comes of a row, without the tap that leads there.
inline void chooseRow(PanelScreen& panel, int row) {
  panel.selectedRow = row;
  if (const PanelPage::Action action = panel.page().choice(row)) action();
}
