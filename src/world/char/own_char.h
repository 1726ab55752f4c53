#pragma once

#include "world/char/char.h"

// The player's own character; Char::ownCharPtr makes the one that there is.
class OwnChar final : public Char {
 public:
  OwnChar() { isOwn = cameraFollows = true; }
};
