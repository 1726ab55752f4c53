/*
 * Each image sits in a perClient object, so it loads when that object is made.
 */
#include "world/effects/guide_hand.h"

#include "base/client.h"

const ImagePtr& guideHand() {
  struct Hand {
    ImagePtr image = Image::loadX4("/mainImage/myTexture2dbantay.png");
  };
  return perClient<Hand>().image;
}

const ImagePtr& guideArrow() {
  struct Arrow {
    ImagePtr image = Image::loadX4("/mainImage/myTexture2darrow3");
  };
  return perClient<Arrow>().image;
}
