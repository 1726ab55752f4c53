#include <SDL_image.h>

#include <algorithm>

#include "engine/sdl_texture.h"
#include "engine/window.h"

namespace engine {
namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Keeps the pixels too: they are read for tints, sky colours and other sizes.
class SdlTexture : public Texture {
 public:
  explicit SdlTexture(Surface surface) : surface_(std::move(surface)) {}
  ~SdlTexture() override {
    if (texture_ && window().renderer == renderer_) SDL_DestroyTexture(texture_);
  }

  int width() const override { return surface_->w; }
  int height() const override { return surface_->h; }

  Bytes pixels() const override {
    const size_t row = surface_->w * 4;
    Bytes bytes(row * surface_->h);
    for (int y = 0; y < surface_->h; y++) {
      const auto* from = static_cast<const uint8_t*>(surface_->pixels) + y * surface_->pitch;
      std::copy(from, from + row, bytes.begin() + y * row);
    }
    return bytes;
  }

  // Made when it is first drawn, and anew after the window was.
  SDL_Texture* texture() const {
    if (renderer_ != window().renderer) {
      renderer_ = window().renderer;
      texture_ = SDL_CreateTextureFromSurface(renderer_, surface_.get());
      if (texture_) SDL_SetTextureBlendMode(texture_, SDL_BLENDMODE_BLEND);
    }
    return texture_;
  }

 private:
  Surface surface_;
  mutable SDL_Renderer* renderer_ = nullptr;
  mutable SDL_Texture* texture_ = nullptr;
};

TexturePtr keep(Surface surface) { return std::make_shared<SdlTexture>(std::move(surface)); }

struct Size {
  int64_t width = 0, height = 0;
};

// As a PNG or JPEG tells it at its front; nothing for any other file.
Size toldSize(ByteView file) {
  const auto number = [&](size_t at, int bytes) {
    int64_t value = 0;
    for (int i = 0; i < bytes; i++) value = value << 8 | file[at + i];
    return value;
  };
  if (file.size() >= 24 && number(0, 4) == 0x89504E47) return {number(16, 4), number(20, 4)};
  if (file.size() < 2 || number(0, 2) != 0xFFD8) return {};
  for (size_t at = 2; at + 9 <= file.size() && file[at] == 0xFF; at += 2 + number(at + 2, 2)) {
    const int block = file[at + 1];
    const bool isFrame = block >= 0xC0 && block <= 0xCF && block != 0xC4 && block != 0xC8 && block != 0xCC;
    if (isFrame) return {number(at + 7, 2), number(at + 5, 2)};
  }
  return {};
}

// An enormous picture is refused before it is unpacked.
bool canBePicture(ByteView file) {
  const Size size = toldSize(file);
  const int most = window().largestTexture;
  return size.width > 0 && size.height > 0 && size.width <= most && size.height <= most;
}

}  // namespace

SDL_Texture* sdlTexture(const Texture& texture) { return static_cast<const SdlTexture&>(texture).texture(); }

TexturePtr decodeTexture(ByteView file) {
  if (!canBePicture(file)) return nullptr;
  const Surface surface(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
  Surface rgba(surface ? SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
  return rgba ? keep(std::move(rgba)) : nullptr;
}

Bytes encodePng(const Texture& texture) {
  Bytes pixels = texture.pixels();
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), texture.width(), texture.height(), 32,
                                                           texture.width() * 4, SDL_PIXELFORMAT_RGBA32));
  constexpr size_t headers = 4096;
  Bytes file(pixels.size() + pixels.size() / 8 + headers);  // more than the worst compression makes of it
  SDL_RWops* out = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool written = surface && IMG_SavePNG_RW(surface.get(), out, 0) == 0;
  file.resize(written ? SDL_RWtell(out) : 0);
  SDL_RWclose(out);
  return file;
}

TexturePtr createTexture(int width, int height, ByteView rgba) {
  const int most = window().largestTexture;
  if (width < 1 || height < 1 || width > most || height > most) return nullptr;
  Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
  const size_t row = width * 4;
  if (!surface || rgba.size() < row * height) return nullptr;
  for (int y = 0; y < height; y++) {
    std::copy(rgba.begin() + y * row, rgba.begin() + (y + 1) * row,
              static_cast<uint8_t*>(surface->pixels) + y * surface->pitch);
  }
  return keep(std::move(surface));
}

TexturePtr resizeTexture(const Texture& texture, int width, int height) {
  if (width < 1 || height < 1) return nullptr;
  const Bytes from = texture.pixels();
  const int fromWidth = texture.width(), fromHeight = texture.height();
  Bytes to(static_cast<size_t>(width) * height * 4);
  for (int y = 0; y < height; y++) {
    const int top = y * fromHeight / height, bottom = std::max(top + 1, (y + 1) * fromHeight / height);
    for (int x = 0; x < width; x++) {
      const int left = x * fromWidth / width, right = std::max(left + 1, (x + 1) * fromWidth / width);
      // The mean of the covered pixels, each counting as much as it is opaque.
      uint32_t r = 0, g = 0, b = 0, a = 0;
      for (int sy = top; sy < bottom; sy++) {
        for (int sx = left; sx < right; sx++) {
          const uint8_t* pixel = &from[(static_cast<size_t>(sy) * fromWidth + sx) * 4];
          r += pixel[0] * pixel[3];
          g += pixel[1] * pixel[3];
          b += pixel[2] * pixel[3];
          a += pixel[3];
        }
      }
      uint8_t* pixel = &to[(static_cast<size_t>(y) * width + x) * 4];
      if (a == 0) continue;
      pixel[0] = r / a;
      pixel[1] = g / a;
      pixel[2] = b / a;
      pixel[3] = a / ((bottom - top) * (right - left));
    }
  }
  return createTexture(width, height, to);
}

}  // namespace engine
