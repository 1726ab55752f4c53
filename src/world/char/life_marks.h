#pragma once

#include "base/client.h"
#include "graphics/image.h"

// The short bar over whoever is fought: an empty frame and its fillings.
struct LifeMarks {
  static const LifeMarks& instance() { return perClient<LifeMarks>(); }
  const ImagePtr& filling(int percent) const { return percent < 30 ? low : percent < 60 ? half : high; }

  ImagePtr frame = Image::loadX4("/mainImage/tm-xam");
  ImagePtr low = Image::loadX4("/mainImage/tm-do");
  ImagePtr half = Image::loadX4("/mainImage/tm-vang");
  ImagePtr high = Image::loadX4("/mainImage/tm-xanh");
};
