#pragma once

#include "graphics/image.h"

// The stars of an item: one for each place, filled or empty, and others from the seventh place on.
struct StarImages {
  static const StarImages& instance();

  ImagePtr filled = Image::loadX4("/mainImage/star.png");
  ImagePtr empty = Image::loadX4("/mainImage/starE.png");
  ImagePtr high = Image::loadX4("/mainImage/star8.png");
};
