#pragma once

#include <string>
#include <vector>

namespace practice {

// One small picture and where it is drawn.
struct PlacedImage {
  int image = 0, dx = 0, dy = 0;
};

// Everything that is put together from small pictures, by id.
struct Looks {
  enum PartKind { HEAD, BODY, LEG, BACK };
  struct Part {
    PartKind kind = HEAD;
    std::vector<PlacedImage> images;  // 3, 17, 14 or 2, by kind
  };
  std::vector<Part> parts;

  struct Sheet {
    int sheet = 0, x = 0, y = 0, width = 0, height = 0;
  };
  std::vector<Sheet> sheets;  // small pictures that lie on one of the large sheets
};
Looks loadLooks();

}  // namespace practice
