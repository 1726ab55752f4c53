#pragma once

#include <cstdint>

#include "base/client.h"

// The player stands still until the map comes that was asked for. After ten seconds he goes on, if the server
// has surely handled that request (OpenOrders::isHandled). The clock alone can't tell this from a slow line.
class MapWait {
 public:
  static MapWait& instance() { return perLogin<MapWait>(); }

  void update();

 private:
  void goOn();

  int64_t since_ = 0;  // 0: nobody waits for a map
  bool isDoubted_ = false;
};
