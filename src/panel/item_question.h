#pragma once

// The item that a question of the server is about: whether to use, drop or sell it.
struct ItemQuestion {
  int index = 0;
  int place = 0;  // 0 worn, 1 bag, 2 box
  int kind = 0;
};
