#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/bytes.h"
#include "graphics/image.h"

class ByteReader;
class Canvas;

// A rectangle of a sprite sheet, in game pixels.
struct ImageHolder {
  int id = 0;
  int x = 0, y = 0, w = 0, h = 0;
};

// One frame: parts placed around the origin, drawn in order.
struct EffectFrame {
  std::vector<int16_t> dx, dy;
  std::vector<int8_t> partId;
};

// The animation of an effect, a mob or a special character: sheet, parts, frames and their order.
class EffectData {
 public:
  ImagePtr image;  // set by the owner
  std::vector<ImageHolder> parts;
  std::vector<EffectFrame> frames;
  std::vector<int16_t> sequence;
  std::array<std::vector<int16_t>, 16> actions;  // orders of single actions; empty: none
  int dataId = 0;                                // set before loading; above 200 the order is cut into actions
  int kind = 0;
  int width = 0, height = 0;  // of frame 0

  // False when the file is missing.
  bool loadFromResource(const std::string& path);
  bool loadFromResourceLogged(const std::string& path);
  // Data that ends early keeps what was read.
  void loadFromBytes(ByteView bytes);
  void loadVariant(ByteView bytes, int flag);

  std::vector<int16_t> actionSequence(int action) const;  // frame 0 alone when there is none
  const std::vector<int16_t>& getSequence() const { return sequence; }
  const ImageHolder* findPart(int id) const;

  // Directions: 0 as stored, 1 mirrored, 2 turned, -1 as stored and not lifted with the world.
  void paint(Canvas& g, int frame, int x, int y, int direction, int layer) const;

 private:
  enum class Format : uint8_t { standard, wideParts, plainSequence };
  void read(ByteReader& in, Format format);
  void readFrame(ByteReader& in, bool first);
  void cutActions();
};
