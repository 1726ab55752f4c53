/*
 * Opens the bag in a second panel, provided the screen is wider than two panels of standard width.
 */
#include "net/dispatch/side_panel.h"

#include "core/game_canvas.h"
#include "panel/panel_screen.h"

bool hasRoomForSidePanel() {
  return 2 * PanelScreen::shared().standardWidth < GameCanvas::getInstance().width;
}

PanelScreen& makeSidePanel() {
  auto& side = GameCanvas::getInstance().panel2;
  // Replaces any earlier side panel; panel2 keeps the new one alive for the caller.
  side = std::make_shared<PanelScreen>();
  return *side;
}

void openBagBeside() {
  if (!hasRoomForSidePanel()) return;
  PanelScreen& side = makeSidePanel();
  side.tabTable[PanelScreen::TYPE_BAG] = {{""}};
  side.openBagPanel();
  side.show();
}
