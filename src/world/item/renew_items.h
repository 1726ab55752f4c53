#pragma once

#include <vector>

#include "world/pointers.h"

// Puts a new list of things in place of the old one. What lies where it lay before stays the same thing: an
// open menu may speak of it.
void renewItems(std::vector<ItemPtr>& items, std::vector<ItemPtr> renewed);
