#pragma once

#include <vector>

#include "world/pointers.h"

class ByteReader;

// Whom a boss strikes, and how hard. Who isn't on the map keeps an empty place.
struct HitList {
  std::vector<Weak<Char>> targets;
  std::vector<int> damages;
};
HitList readHitList(ByteReader& in);
