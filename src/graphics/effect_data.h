#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/byte_reader.h"
#include "engine/bytes.h"
#include "graphics/image.h"

class Canvas;

// A rectangle of a sprite sheet, in game pixels.
struct ImageHolder {
  int id = 0;
  int x = 0, y = 0, w = 0, h = 0;
};

// One frame: parts placed around the origin, drawn in order.
struct EffectFrame {
  struct Placement {
    int dx = 0, dy = 0;
    int partId = 0;
  };
  std::vector<Placement> placements;
};

// The animation of an effect, a mob or a special character: sheet, parts, frames and their order.
class EffectData {
 public:
  using Sequence = std::vector<int16_t>;  // frame numbers, one per step

  ImagePtr image;  // set by the owner
  std::vector<ImageHolder> parts;
  std::vector<EffectFrame> frames;
  Sequence sequence;
  std::array<Sequence, 16> actions;  // orders of single actions; empty: none
  int dataId = 0;                    // set before loading; above 200 the order is cut into actions
  int kind = 0;
  int width = 0, height = 0;  // of frame 0

  // False when the file is missing. Data that ends early keeps what was read.
  bool loadFromResource(const std::string& path);
  bool loadFromResourceLogged(const std::string& path);  // never cuts the order
  void loadFromBytes(ByteView bytes);
  void loadVariant(ByteView bytes, int flag);  // flag 1: places in the sheet have one byte, else two

  const Sequence& actionSequence(int action) const;  // frame 0 alone when there is none
  const Sequence& getSequence() const { return sequence; }
  const ImageHolder* findPart(int id) const;

  // Directions: 0 as stored, 1 mirrored, 2 turned, -1 as stored and not lifted with the world.
  void paint(Canvas& g, int frame, int x, int y, int direction, int layer) const;

 private:
  void read(ByteReader in, bool wideParts, bool cutsOrder);
  void readFrame(ByteReader& in, EffectFrame& frame);
  void measure(const EffectFrame& frame);
  void cutActions();
};
