#pragma once

// How a clan is founded or changed: first the server lists the icons, then the player has chosen.
struct ClanSetup {
  enum : int { ICONS_OF_NEW = 1, FOUND = 2, ICONS = 3, CHANGE = 4 };
};
