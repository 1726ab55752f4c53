/*
 * Reads a picture's size from its header, checks it, and leaves the rest to a maker that an
 * SdlTexture runs on first need. The resulting surface is kept in memory, and SDL textures are
 * uploaded from it for whichever renderer is current. Each surface passes through `own`, so one
 * shared byte total rises and falls with them, and decodeTexture refuses new pictures while that
 * total is too high. decodeTexture and createTexture hold finished pixels before they return,
 * while resizeTexture, and openTexture for a complete PNG, put the work off.
 */
#include <SDL_image.h>

#include <algorithm>
#include <functional>
#include <string_view>

#include "engine/sdl_texture.h"
#include "engine/window.h"

namespace engine {
namespace {

int64_t surfaceBytes = 0;  // of all surfaces together

// Uses the pitch, since rows may be padded beyond their pixels.
int64_t bytesOf(const SDL_Surface& surface) { return int64_t{surface.pitch} * surface.h; }

struct FreeSurface {
  void operator()(SDL_Surface* surface) const {
    // The size must be read before the surface is gone.
    surfaceBytes -= bytesOf(*surface);
    SDL_FreeSurface(surface);
  }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// A null surface adds nothing here, and unique_ptr never calls its deleter for null, so the total
// stays balanced.
Surface own(SDL_Surface* surface) {
  if (surface) surfaceBytes += bytesOf(*surface);
  return Surface(surface);
}

// What software draws fastest.
constexpr uint32_t FORMAT = SDL_PIXELFORMAT_ARGB8888;

Surface blank(int width, int height) {
  return own(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, FORMAT));
}

// Valid only for surfaces of four bytes per pixel, such as those in FORMAT. It steps by the pitch
// because rows may be padded; callers that write cast the const away.
const uint32_t* rowOf(const SDL_Surface& surface, int y) {
  return reinterpret_cast<const uint32_t*>(static_cast<const uint8_t*>(surface.pixels) + y * surface.pitch);
}

bool isOpaque(const SDL_Surface& surface) {
  for (int y = 0; y < surface.h; y++) {
    const uint32_t* row = rowOf(surface, y);
    // FORMAT keeps alpha in the top byte of each pixel.
    if (!std::all_of(row, row + surface.w, [](uint32_t pixel) { return pixel >> 24 == 0xFF; })) return false;
  }
  return true;
}

Surface mirrored(const SDL_Surface& surface) {
  Surface copy = blank(surface.w, surface.h);
  for (int y = 0; copy && y < surface.h; y++) {
    const uint32_t* row = rowOf(surface, y);
    std::reverse_copy(row, row + surface.w, const_cast<uint32_t*>(rowOf(*copy, y)));
  }
  return copy;
}

// Knows its size at once; its pixels are made when somebody wants them, and kept: they are read for tints,
// sky colours and other sizes.
class SdlTexture : public Texture {
 public:
  using Maker = std::function<Surface()>;
  SdlTexture(int width, int height, Maker make) : width_(width), height_(height), make_(std::move(make)) {}
  ~SdlTexture() override {
    // Textures die with the renderer that made them, so after a change of renderer these pointers
    // must not be destroyed again.
    if (window().renderer != renderer_) return;
    for (SDL_Texture* texture : {texture_, mirrored_}) {
      if (texture) SDL_DestroyTexture(texture);
    }
  }

  int width() const override { return width_; }
  int height() const override { return height_; }

  Bytes pixels() const override {
    Bytes bytes(static_cast<size_t>(width_) * height_ * 4);
    // When the picture can't be made, the conversion is skipped but the buffer keeps its full
    // size.
    if (const SDL_Surface* from = surface()) {
      SDL_ConvertPixels(width_, height_, FORMAT, from->pixels, from->pitch, SDL_PIXELFORMAT_RGBA32,
                        bytes.data(), width_ * 4);
    }
    return bytes;
  }

  // Made when it is first drawn, and anew after the window was.
  SDL_Texture* texture(bool isMirrored) const {
    // Textures of an earlier renderer are forgotten, not destroyed; the kept surface allows
    // uploading them again without unpacking the file.
    if (renderer_ != window().renderer) {
      renderer_ = window().renderer;
      texture_ = mirrored_ = nullptr;
    }
    SDL_Texture*& wanted = isMirrored ? mirrored_ : texture_;
    // The mirrored surface is a temporary that lives until the upload is done. A failed upload
    // leaves null, so the next draw tries again.
    if (!wanted && surface()) wanted = upload(isMirrored ? mirrored(*surface()).get() : surface());
    return wanted;
  }

 private:
  SDL_Surface* surface() const {
    if (make_) {
      surface_ = make_();
      // A maker runs once at most, even if it gives null. Dropping it also releases what it holds:
      // the file's bytes or the larger source texture.
      make_ = nullptr;
    }
    return surface_.get();
  }

  static SDL_Texture* upload(SDL_Surface* surface) {
    SDL_Texture* texture = surface ? SDL_CreateTextureFromSurface(window().renderer, surface) : nullptr;
    // With software drawing, a picture without any transparency can be copied rather than blended,
    // which gives the same result for less work.
    const bool isCopied = texture && window().isSoftware && isOpaque(*surface);
    if (texture) SDL_SetTextureBlendMode(texture, isCopied ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    return texture;
  }

  const int width_, height_;
  mutable Maker make_;
  mutable Surface surface_;
  mutable SDL_Renderer* renderer_ = nullptr;
  mutable SDL_Texture *texture_ = nullptr, *mirrored_ = nullptr;
};

// The surface must not be null. The maker moves it out, so it could not serve a second call;
// `surface()` makes only one.
TexturePtr keep(Surface surface) {
  const int width = surface->w, height = surface->h;
  // std::function wants a maker that can be copied, and a surface can't be: a shared pointer can.
  return std::make_shared<SdlTexture>(
      width, height, [held = std::make_shared<Surface>(std::move(surface))] { return std::move(*held); });
}

struct Size {
  int64_t width = 0, height = 0;
};

// As a PNG or JPEG tells it at its front; nothing for any other file.
Size toldSize(ByteView file) {
  // Reads big-endian: the bytes 01 00 give 256. The caller has to check that they lie within the
  // file.
  const auto number = [&](size_t at, int bytes) {
    int64_t value = 0;
    for (int i = 0; i < bytes; i++) value = value << 8 | file[at + i];
    return value;
  };
  if (file.size() >= 24 && number(0, 4) == 0x89504E47 && number(12, 4) == 0x49484452) {  // PNG, IHDR
    return {number(16, 4), number(20, 4)};
  }
  if (file.size() < 2 || number(0, 2) != 0xFFD8) return {};
  // A block's length counts its own two bytes but not the two of the marker: a block at 2 with
  // length 16 is followed by one at 20. Needing nine bytes keeps the reads up to `at + 8` inside
  // the file.
  for (size_t at = 2; at + 9 <= file.size() && file[at] == 0xFF; at += 2 + number(at + 2, 2)) {
    while (at + 9 < file.size() && file[at + 1] == 0xFF) at++;  // fillers
    const int block = file[at + 1];
    const bool hasLength = block >= 0xC0 && (block < 0xD0 || block > 0xD9);
    if (!hasLength) return {};
    // C4, C8 and CC lie among the frame markers but hold no picture size.
    const bool isFrame = block >= 0xC0 && block <= 0xCF && block != 0xC4 && block != 0xC8 && block != 0xCC;
    // A frame tells its height before its width.
    if (isFrame) return {number(at + 7, 2), number(at + 5, 2)};
  }
  return {};
}

// Enormous pictures are refused before they are unpacked.
bool canBePicture(Size size) {
  constexpr int64_t mostPixels = 16'000'000;
  const int most = window().largestTexture;
  // The sides are checked first, which keeps the product small. 4000 x 4000 just passes; 8000 x
  // 8000 has sides that may fit but too many pixels.
  return size.width > 0 && size.height > 0 && size.width <= most && size.height <= most &&
         size.width * size.height <= mostPixels;
}

Surface unpack(ByteView file) {
  window().unpackedPictures++;
  // The 1 lets SDL_image close the stream. This surface has the file's own format and is freed on
  // return, after its converted copy exists; until then both count in the total.
  const Surface surface = own(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
  return own(surface ? SDL_ConvertSurfaceFormat(surface.get(), FORMAT, 0) : nullptr);
}

// Looks for the closing IEND chunk with its checksum, so a file cut short is not put off by
// openTexture.
bool isWholePng(ByteView file) {
  constexpr std::string_view end("IEND\xAE\x42\x60\x82", 8);
  return file.size() > end.size() && file[0] == 0x89 &&
         std::ranges::equal(file.last(end.size()), end, {}, {},
                            [](char c) { return static_cast<uint8_t>(c); });
}

}  // namespace

SDL_Texture* sdlTexture(const Texture& texture, bool mirrored) {
  // The cast is unchecked: each Texture passed here must be an SdlTexture, as all those made here
  // are.
  return static_cast<const SdlTexture&>(texture).texture(mirrored);
}

// Servers send these: a file of a few kilobytes can unpack to many megabytes.
TexturePtr decodeTexture(ByteView file) {
  constexpr int64_t mostPixels = 4'000'000, mostSurfaceBytes = 256 << 20;
  const Size size = toldSize(file);
  // The total is tested before this picture is added, so it may end above the limit by one
  // picture.
  if (!canBePicture(size) || size.width * size.height > mostPixels || surfaceBytes > mostSurfaceBytes)
    return nullptr;
  Surface surface = unpack(file);
  return surface ? keep(std::move(surface)) : nullptr;
}

int unpackedPictures() { return window().unpackedPictures; }

TexturePtr openTexture(Bytes file) {
  // Anything but a complete PNG is unpacked at once, so that a failure shows as null now and not
  // as an empty picture later.
  if (!isWholePng(file)) return decodeTexture(file);
  const Size size = toldSize(file);
  if (!canBePicture(size)) return nullptr;
  return std::make_shared<SdlTexture>(size.width, size.height,
                                      [file = std::move(file)] { return unpack(file); });
}

Bytes encodePng(const Texture& texture) {
  Bytes pixels = texture.pixels();
  // The surface borrows `pixels` instead of copying them, so the vector must outlive it.
  const Surface surface = own(SDL_CreateRGBSurfaceWithFormatFrom(
      pixels.data(), texture.width(), texture.height(), 32, texture.width() * 4, SDL_PIXELFORMAT_RGBA32));
  constexpr size_t headers = 4096;
  // 64 x 64 pixels take 16384 bytes, which gives a buffer of 16384 + 2048 + 4096 = 22528.
  Bytes file(pixels.size() + pixels.size() / 8 + headers);  // more than the worst compression makes of it
  SDL_RWops* out = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool written = surface && IMG_SavePNG_RW(surface.get(), out, 0) == 0;
  // The stream's position is the length of the file, so it is read before closing; the 0 passed to
  // the save keeps the stream open for this.
  file.resize(written ? SDL_RWtell(out) : 0);
  SDL_RWclose(out);
  return file;
}

TexturePtr createTexture(int width, int height, ByteView rgba) {
  // Checking the size first makes sure that both sides are positive before they are cast to
  // size_t.
  if (!canBePicture({width, height}) || rgba.size() < static_cast<size_t>(width) * height * 4) return nullptr;
  Surface surface = blank(width, height);
  if (!surface) return nullptr;
  SDL_ConvertPixels(width, height, SDL_PIXELFORMAT_RGBA32, rgba.data(), width * 4, FORMAT, surface->pixels,
                    surface->pitch);
  return keep(std::move(surface));
}

namespace {

Surface shrink(const Texture& texture, int width, int height) {
  const Bytes from = texture.pixels();
  const int fromWidth = texture.width(), fromHeight = texture.height();
  Surface surface = blank(width, height);
  for (int y = 0; surface && y < height; y++) {
    auto* row = const_cast<uint32_t*>(rowOf(*surface, y));
    // Neighbouring ranges meet without gap or overlap: 5 rows shrunk to 2 give 0-1 and 2-4. The
    // max keeps at least one row when the picture grows, where both ends could be equal.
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
      const uint32_t alpha = a / ((bottom - top) * (right - left));
      // Colour is divided by the summed alpha, not by the pixel count: opaque red beside a clear
      // pixel stays 255 red with alpha 127, instead of darkening. With no alpha at all there is
      // nothing to divide by.
      row[x] = a == 0 ? 0 : alpha << 24 | r / a << 16 | g / a << 8 | b / a;
    }
  }
  return surface;
}

}  // namespace

TexturePtr resizeTexture(const TexturePtr& texture, int width, int height) {
  if (!texture || !canBePicture({width, height})) return nullptr;
  // The maker holds the source texture, which therefore lives at least until the copy is made;
  // reading its pixels may first unpack it.
  return std::make_shared<SdlTexture>(width, height, [=] { return shrink(*texture, width, height); });
}

}  // namespace engine
