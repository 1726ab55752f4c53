#pragma once

// An item that is used again whenever its effect has run out.
struct ItemAuto {
  int iconID = 0;
  int id = 0;  // template
  bool operator==(const ItemAuto&) const = default;
};
