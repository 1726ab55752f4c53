#pragma once

#include <vector>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// Pictures of the automation and of the login screens.
class ModImages {
 public:
  static ModImages& instance() { return perClient<ModImages>(); }

  struct Button {
    ImagePtr normal, pressed;
  };
  std::vector<ImagePtr> logoFrames;
  int logoWidth = 0, logoHeight = 0;  // of the small logo over the world
  ImagePtr logo;                      // of the login screens
  Button capsule, earring, zone, nextMap, prevMap, midMap, modFunction, shortcut, musicBack, musicNext,
      musicPlay;
  ImagePtr hpBar;
  int buttonSize = 1;

  void loadImages();
  void paintLogo(Canvas& g, int centreX, int centreY) const;  // of the login screens
};
