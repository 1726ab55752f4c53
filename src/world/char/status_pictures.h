/*
 * Holds the shared pictures for the status bars. The member initialisers load them all when the
 * object is built, so a picture added here is loaded even if nothing paints it; users get the same
 * const object through instance().
 */
#pragma once

#include "base/client.h"
#include "graphics/image.h"

// Frames and bars of HP and MP.
struct StatusPictures {
  static const StatusPictures& instance() { return perClient<StatusPictures>(); }
  static constexpr int HP_WIDTH = 66, MP_WIDTH = 59, GAUGE_WIDTH = 61;  // of the bars inside the frame

  ImagePtr frame = Image::loadX4("/mainImage/myTexture2dpanel"),
           gaugeFrame = Image::loadX4("/mainImage/panel2");
  ImagePtr hp = Image::loadX4("/mainImage/myTexture2dHP"),
           hpLost = Image::loadX4("/mainImage/myTexture2dhpLost");
  ImagePtr mp = Image::loadX4("/mainImage/myTexture2dMP"),
           mpLost = Image::loadX4("/mainImage/myTexture2dmpLost");
  ImagePtr gauge = Image::loadX4("/mainImage/SP");
  ImagePtr compactFrame = Image::loadX4("/mainImage/i_khung"), compactBars = Image::loadX4("/mainImage/i_hp");
};
