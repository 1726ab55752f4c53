#pragma once

#include "world/pointers.h"

class ByteReader;

// An item that lies on the map already.
GroundItemPtr readPlacedItem(ByteReader& in);
