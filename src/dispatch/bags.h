#pragma once

#include <vector>

#include "world/pointers.h"

// The player's own things, with what the HUD and the panel count of them.
void fillBag(std::vector<ItemPtr> items);
void fillBox(std::vector<ItemPtr> items);
