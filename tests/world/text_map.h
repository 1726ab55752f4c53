#pragma once

#include <string>
#include <vector>

#include "world/map/tile_map.h"

// Puts a map in place that is drawn as text: '#' is solid ground, '=' a platform that can be jumped through,
// '~' water, '^' a ceiling, anything else air.
inline void showTextMap(const std::vector<std::string>& rows) {
  TileMap& map = TileMap::instance();
  map.setGrid({static_cast<int>(rows[0].size()), static_cast<int>(rows.size()),
               std::vector<int>(rows.size() * rows[0].size())});
  for (size_t row = 0; row < rows.size(); ++row) {
    for (size_t col = 0; col < rows[row].size(); ++col) {
      int& flags = map.cells[row * map.width + col].flags;
      switch (rows[row][col]) {
        // clang-format off
        case '#': flags = Standable | BlockLeft | BlockRight; break;
        case '=': flags = Standable; break;
        case '~': flags = WaterSurface; break;
        case '^': flags = Ceiling; break;
          // clang-format on
      }
    }
  }
}
