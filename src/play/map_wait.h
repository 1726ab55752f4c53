#pragma once

#include <cstdint>

#include "base/client.h"

// The player stands still until the map comes that was asked for. After ten seconds the client asks the
// server something that it always answers, in the order of the requests: when that answer comes first, there
// will be no map, and the player goes on. The clock alone can't tell this from a slow line.
class MapWait {
 public:
  static MapWait& instance() { return perLogin<MapWait>(); }

  void update();
  void answered();  // that question

 private:
  int64_t askedAt_ = 0;  // 0: nobody waits for a map
  bool isDoubted_ = false;
};
