#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// A decoration of the map: a template of the server, or one that stands on the current map.
class BgItem {
 public:
  int templateId = 0;
  int transform = 0;  // 2 is mirrored
  int imageId = -1;   // -1 is never painted
  int x = 0, y = 0;   // game pixels; 0 in a template
  int dx = 0, dy = 0;
  int layer = 0;  // 1 behind the tiles, 4 and above in front of everything
  int parallaxX = 0, parallaxY = 0;

  // Layer 0 is the picture as it was sent, the others have the colours of a tile set.
  struct Picture {
    int imageId = -1, layer = 0, tileSet = 0;
    auto operator<=>(const Picture&) const = default;
  };
  struct Shared {
    std::map<Picture, ImagePtr> images;
    std::set<int> usedImages;        // ids, of the current map
    std::vector<int8_t> sizeChecks;  // by image id: the sizeCheck of the stored picture
  };
  static Shared& shared() { return perLogin<Shared>(); }

  // A template's copy at a cell of the map.
  static BgItem placed(const BgItem& decorTemplate, int col, int row);

  Picture picture() const;         // the one to paint on the current map
  static void dropUnusedImages();  // of earlier maps

  // Makes sure that the picture is there, if only a blank one until the server has sent it.
  static void loadImage(int imageId);
  // Makes sure that the picture in the colours of the map is there.
  void prepareTint() const;
  void paint(Canvas& g);

 private:
  bool isParallaxImage() const;
  void updateParallax();
  void paintWaterfall(Canvas& g, int left, int top) const;
  bool hasMirrorCopy() const;
};
