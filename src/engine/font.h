#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/texture.h"

namespace engine {

// A font face at one size.
class Font {
 public:
  virtual ~Font() = default;
  virtual int width(std::string_view text) const = 0;                              // device pixels
  virtual std::string_view beginning(std::string_view text, int width) const = 0;  // the letters that fit
  virtual int lineHeight() const = 0;
  virtual bool has(char32_t letter) const = 0;  // else a box stands for it

  // One copy of the text in a finished text picture.
  struct Layer {
    int dy;
    Color color;
    float growth = 0;  // how far the letters reach beyond their edges
  };
  struct Picture {
    TexturePtr texture;
    int left = 0, top = 0;  // where its corner lies, seen from the place of the text
  };
  // All layers in one picture, drawn in their order; only as many letters as a texture holds.
  virtual Picture render(std::string_view text, std::span<const Layer> layers) const = 0;
};

// Null when the face cannot be read. `path` is a resource path without its ending.
std::shared_ptr<Font> loadFont(const std::string& path, int pixelSize);

}  // namespace engine
