#pragma once

#include <cstdint>

#include "base/client.h"

// A map that was asked for and doesn't come holds the player. After ten seconds the server is asked for what
// it always answers, in its order: by the clock alone, a slow line would carry the player twice.
class MapWait {
 public:
  static MapWait& instance() { return perLogin<MapWait>(); }

  void update();
  void answered();  // that question, and the map has not come before

 private:
  int64_t askedAt_ = 0;  // 0: nobody waits for a map
  bool isDoubted_ = false;
};
