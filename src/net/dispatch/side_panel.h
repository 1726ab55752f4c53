#pragma once

class PanelScreen;

// On a wide screen a second panel keeps the main one company.
bool hasRoomForSidePanel();
PanelScreen& makeSidePanel();  // a new one, not yet laid out
void openBagBeside();          // the bag, where there is room
