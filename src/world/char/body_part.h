#pragma once

#include <cstdint>
#include <vector>

struct PartImage {
  int imageId = 0;
  int dx = 0, dy = 0;  // from the character's anchor
};

// The pictures of one body part, from the record "VT_part".
struct BodyPart {
  explicit BodyPart(int type) : type(type), images(imageCount(type)) {}

  int type;  // 0 head, 1 body, 2 legs, 3 others
  std::vector<PartImage> images;

  static int imageCount(int type) { return type == 0 ? 3 : type == 1 ? 17 : type == 2 ? 14 : type == 3 ? 2 : 0; }
};
