#pragma once

// The small image that a character with this flag carries over its head.
struct HeadIconEntry {
  int key = 0;
  int imageId = 0;
};
