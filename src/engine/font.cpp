#include "engine/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <vector>

#include "engine/files.h"
#include "engine/sdl_texture.h"
#include "engine/utf8.h"

namespace engine {
namespace {

struct Pixel {
  uint8_t r, g, b, a;
};

// Lays `color`, as strong as the glyphs cover each pixel, over what is there.
void layOver(std::vector<Pixel>& picture, int width, int dx, int dy, const SDL_Surface& glyphs, Color color) {
  for (int y = 0; y < glyphs.h; y++) {
    const auto* row = reinterpret_cast<const Pixel*>(static_cast<const uint8_t*>(glyphs.pixels) + y * glyphs.pitch);
    Pixel* to = &picture[static_cast<size_t>(y + dy) * width + dx];
    for (int x = 0; x < glyphs.w; x++) {
      const int over = row[x].a * color.a / 255;
      if (over == 0) continue;
      const int under = to[x].a * (255 - over) / 255;
      const int sum = over + under;
      const auto mix = [&](int top, int below) { return static_cast<uint8_t>((top * over + below * under) / sum); };
      to[x] = {mix(color.r, to[x].r), mix(color.g, to[x].g), mix(color.b, to[x].b), static_cast<uint8_t>(sum)};
    }
  }
}

class SdlFont : public Font {
 public:
  SdlFont(Bytes file, int pixelSize) : file_(std::move(file)) {
    font_ = TTF_OpenFontRW(SDL_RWFromConstMem(file_.data(), static_cast<int>(file_.size())), 1, pixelSize);
    if (!font_) return;
    TTF_SetFontHinting(font_, TTF_HINTING_NORMAL);
    TTF_SetFontKerning(font_, 0);  // so that a text is as wide as the sum of its letters
  }
  ~SdlFont() override {
    if (font_ && TTF_WasInit()) TTF_CloseFont(font_);
  }
  bool good() const { return font_ != nullptr; }

  int width(std::string_view text) const override {
    int sum = 0;
    for (size_t at = 0; at < text.size();) sum += advance(nextCharacter(text, at));
    return sum;
  }

  int lineHeight() const override { return TTF_FontHeight(font_); }

  TexturePtr render(std::string_view text, std::span<const Layer> layers) const override {
    SDL_Surface* glyphs = TTF_RenderUTF8_Blended(font_, std::string(text).c_str(), {255, 255, 255, 255});
    if (!glyphs) return nullptr;
    SDL_Surface* rgba = SDL_ConvertSurfaceFormat(glyphs, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(glyphs);
    const auto [left, right] = std::ranges::minmax(layers, {}, &Layer::dx);
    const auto [top, bottom] = std::ranges::minmax(layers, {}, &Layer::dy);
    const int width = rgba->w + right.dx - left.dx, height = rgba->h + bottom.dy - top.dy;
    std::vector<Pixel> picture(static_cast<size_t>(width) * height);
    for (const Layer& layer : layers) {
      layOver(picture, width, layer.dx - left.dx, layer.dy - top.dy, *rgba, layer.color);
    }
    SDL_FreeSurface(rgba);
    return createTexture(width, height, {reinterpret_cast<const uint8_t*>(picture.data()), picture.size() * 4});
  }

 private:
  int advance(char32_t c) const {
    constexpr char32_t cached = 0x2100;  // all of Latin and Vietnamese, and the usual signs
    if (c < cached && advances_.empty()) advances_.assign(cached, -1);
    if (c < cached && advances_[c] >= 0) return advances_[c];
    int value = 0;
    if (TTF_GlyphMetrics32(font_, c, nullptr, nullptr, nullptr, nullptr, &value) != 0) value = 0;
    if (c < cached) advances_[c] = static_cast<int16_t>(value);
    return value;
  }

  Bytes file_;
  TTF_Font* font_ = nullptr;
  mutable std::vector<int16_t> advances_;
};

}  // namespace

std::shared_ptr<Font> loadFont(const std::string& path, int pixelSize) {
  auto file = readResource(path + ".ttf");
  if (!file) return nullptr;
  auto font = std::make_shared<SdlFont>(std::move(*file), pixelSize);
  return font->good() ? font : nullptr;
}

}  // namespace engine
