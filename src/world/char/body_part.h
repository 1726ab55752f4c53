#pragma once

#include <cstdint>
#include <vector>

#include "graphics/anchor.h"
#include "world/char/frame_parts.h"

class Canvas;

struct PartImage {
  int imageId = 0;
  int dx = 0, dy = 0;  // from the character's anchor
};

// The pictures of one body part, from the record "VT_part".
struct BodyPart {
  explicit BodyPart(int type) : type(type), images(imageCount(type)) {}

  int type;  // 0 head, 1 body, 2 legs, 3 others
  std::vector<PartImage> images;

  static int imageCount(int type) {
    return type == 0 ? 3 : type == 1 ? 17 : type == 2 ? 14 : type == 3 ? 2 : 0;
  }
};

// How a picture is turned and anchored for a facing.
struct Side {
  explicit Side(int direction)
      : sign(direction == 1 ? 1 : -1),
        transform(direction == 1 ? 0 : 2),
        anchor(direction == 1 ? Anchor::TOP_LEFT : Anchor::TOP_RIGHT) {}
  int sign, transform, anchor;
};

const PartImage* partImage(int partId, const PartPlace& place);  // none for an unknown part or picture
void paintPart(Canvas& g, int partId, const PartPlace& place, int x, int y, const Side& side);
