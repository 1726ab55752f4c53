#pragma once

#include <memory>

#include "engine/bytes.h"
#include "engine/geometry.h"

namespace engine {

// A picture that the renderer can draw. Sharp when stretched, never blurred.
class Texture {
 public:
  virtual ~Texture() = default;
  virtual int width() const = 0;
  virtual int height() const = 0;
  // Pixels as rows of R, G, B, A from the top.
  virtual Bytes pixels() const = 0;
};
using TexturePtr = std::shared_ptr<Texture>;

// PNG or JPEG bytes; null when they are no picture or larger than the renderer can hold.
TexturePtr decodeTexture(ByteView file);
// A packaged picture: only its size is read now, the rest when it is first drawn or its pixels are asked for.
TexturePtr openTexture(Bytes file);
// R, G, B, A rows from the top; `rgba` holds width x height x 4 bytes.
TexturePtr createTexture(int width, int height, ByteView rgba);
// Since the engine started, for measurements.
int unpackedPictures();
// The picture as a PNG file; empty when that fails.
Bytes encodePng(const Texture& texture);
// A copy in another size, made on first use; each new pixel is the mean of those it covers.
TexturePtr resizeTexture(const TexturePtr& texture, int width, int height);

}  // namespace engine
