#pragma once

// The own character is at another place of the map at once, and the server knows.

void jumpTo(int x, int y);
void jumpBy(int dx, int dy);     // not beyond the map, and down only as far as the ground
void jumpToNpc(int templateId);  // and turns to it; nothing happens close by
