#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/client.h"
#include "net/shop_kind.h"
#include "world/pointers.h"

// What the shop has that the server opened last.
struct Shop {
  static Shop& instance() { return perClient<Shop>(); }

  struct Pages {
    int count = 0, shown = 0;
  };

  int kind = ShopKind::PLAIN;
  std::string greeting;
  std::vector<std::vector<ItemPtr>> goods;  // by tab
  std::vector<Pages> pages;                 // of the market, by tab
  int64_t rowAskedAt = 0;                   // 0 once the list has come anew
};
