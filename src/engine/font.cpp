/*
 * Measures text and turns it into finished pictures with SDL_ttf. For a picture, the letters are
 * drawn once in white and reduced to a Mask of their coverage. Each layer then lays that mask,
 * grown if asked, in its own colour over a shared pixel buffer, which becomes one texture.
 * Measuring sums cached letter widths, and render uses the same sums to cut a text that is too
 * long.
 */
#include "engine/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/files.h"
#include "engine/sdl_texture.h"
#include "engine/utf8.h"
#include "engine/window.h"

namespace engine {
namespace {

// The byte order of SDL_PIXELFORMAT_RGBA32, so surface rows can be read as Pixels and the finished
// picture handed on as bytes.
struct Pixel {
  uint8_t r, g, b, a;
};

// How much of each pixel the letters cover, with an empty margin around them.
struct Mask {
  int width, height;
  std::vector<uint8_t> cover;

  // Reads four bytes per pixel, so the surface must already be converted to RGBA32. `weight`
  // strengthens the cover up to full: 200 * 1.4 is 280 and becomes 255.
  Mask(const SDL_Surface& glyphs, int margin, float weight)
      : width(glyphs.w + 2 * margin),
        height(glyphs.h + 2 * margin),
        cover(static_cast<size_t>(width) * height) {
    for (int y = 0; y < glyphs.h; y++) {
      // Rows are `pitch` bytes apart, which may be more than the width needs.
      const auto* row =
          reinterpret_cast<const Pixel*>(static_cast<const uint8_t*>(glyphs.pixels) + y * glyphs.pitch);
      for (int x = 0; x < glyphs.w; x++) {
        cover[static_cast<size_t>(y + margin) * width + x + margin] =
            static_cast<uint8_t>(std::min(row[x].a * weight, 255.f));
      }
    }
  }

  // The same letters, grown on all sides by a round pen.
  Mask grown(float by) const {
    // Starts from the plain letters and presses them again at every offset under the pen. The size
    // stays the same, so the margin must already have room for the growth.
    Mask result = *this;
    const int reach = static_cast<int>(std::ceil(by));
    for (int dy = -reach; dy <= reach; dy++) {
      for (int dx = -reach; dx <= reach; dx++) {
        // Full strength up to `by` from the centre, then fading over one pixel. With `by` 1, the
        // offset (1, 0) gives 1, (1, 1) gives 2 - 1.41 = 0.59 and (2, 0) would give 0.
        const float strength =
            std::clamp(by + 1 - std::hypot(static_cast<float>(dx), static_cast<float>(dy)), 0.f, 1.f);
        if (strength > 0) result.press(*this, dx, dy, strength);
      }
    }
    return result;
  }

 private:
  void press(const Mask& letters, int dx, int dy, float strength) {
    const int parts = static_cast<int>(strength * 256);
    // The bounds keep both the target and its source, shifted by dx and dy, inside the mask.
    for (int y = std::max(0, dy); y < std::min(height, height + dy); y++) {
      for (int x = std::max(0, dx); x < std::min(width, width + dx); x++) {
        uint8_t& here = cover[static_cast<size_t>(y) * width + x];
        const int pressed = letters.cover[static_cast<size_t>(y - dy) * width + x - dx] * parts / 256;
        // The strongest press wins; adding them up would overflow and thicken soft edges.
        here = std::max(here, static_cast<uint8_t>(pressed));
      }
    }
  }
};

// Lays `color`, as strong as the letters cover each pixel, over what is there.
void layOver(std::vector<Pixel>& picture, const Mask& letters, int dy, Color color) {
  // `picture` is as wide as the mask, so adding dy * width moves the mask down by whole rows. dy
  // must not be negative.
  for (size_t at = 0; at < letters.cover.size(); at++) {
    const int over = letters.cover[at] * color.a / 255;
    if (over == 0) continue;
    Pixel& to = picture[at + static_cast<size_t>(dy) * letters.width];
    // What is below shows through the rest: over 128 on an opaque pixel leaves 255 * 127 / 255 =
    // 127, and the sum is 255 again. The sum is never 0, because `over` is not.
    const int under = to.a * (255 - over) / 255;
    const int sum = over + under;
    const auto mix = [&](int top, int below) {
      return static_cast<uint8_t>((top * over + below * under) / sum);
    };
    to = {mix(color.r, to.r), mix(color.g, to.g), mix(color.b, to.b), static_cast<uint8_t>(sum)};
  }
}

class SdlFont : public Font {
 public:
  SdlFont(Bytes file, int pixelSize) : file_(std::move(file)) {
    // SDL_ttf goes on reading from these bytes while the font is open, so they stay in file_ as
    // long as font_.
    font_ = TTF_OpenFontRW(SDL_RWFromConstMem(file_.data(), static_cast<int>(file_.size())), 1, pixelSize);
    if (!font_) return;
    TTF_SetFontHinting(font_, TTF_HINTING_NORMAL);
    TTF_SetFontKerning(font_, 0);  // so that a text is as wide as the sum of its letters
  }
  ~SdlFont() override {
    // TTF_Quit may have come first, and after it no font may be closed.
    if (font_ && TTF_WasInit()) TTF_CloseFont(font_);
  }
  bool good() const { return font_ != nullptr; }

  int width(std::string_view text) const override {
    int sum = 0;
    for (size_t at = 0; at < text.size();) sum += advance(nextCharacter(text, at));
    return sum;
  }

  std::string_view beginning(std::string_view text, int width) const override {
    for (size_t at = 0; at < text.size();) {
      // Kept from before the step, so the letter that no longer fits is left out whole. One that
      // fits exactly stays in.
      const size_t here = at;
      width -= advance(nextCharacter(text, at));
      if (width < 0) return text.substr(0, here);
    }
    return text;
  }

  int lineHeight() const override { return TTF_FontHeight(font_); }

  bool has(char32_t letter) const override { return TTF_GlyphIsProvided32(font_, letter) != 0; }

  Picture render(std::string_view text, std::span<const Layer> layers) const override {
    // The smallest dy lies highest. There must be at least one layer, as minmax has no answer for
    // an empty range.
    const auto [highest, lowest] = std::ranges::minmax(layers, {}, &Layer::dy);
    // One margin, wide enough for the layer that grows most, serves them all.
    const int margin = static_cast<int>(std::ceil(std::ranges::max(layers, {}, &Layer::growth).growth));
    const int room = window().largestTexture - 2 * margin - lineHeight();  // the last letter may lean out
    const std::string shown(beginning(text, room));
    SDL_Surface* glyphs = TTF_RenderUTF8_Blended(font_, shown.c_str(), {255, 255, 255, 255});
    if (!glyphs) return {};
    SDL_Surface* rgba = SDL_ConvertSurfaceFormat(glyphs, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(glyphs);
    const float weight = margin > 0 ? 1.4f : 1;  // else a dark line around thin strokes makes them fade
    const Mask letters(*rgba, margin, weight);
    SDL_FreeSurface(rgba);
    // Layers at dy 0 and 2 make the picture 2 rows higher than the mask.
    const int height = letters.height + lowest.dy - highest.dy;
    std::vector<Pixel> picture(static_cast<size_t>(letters.width) * height);
    for (const Layer& layer : layers) {
      layOver(picture, layer.growth > 0 ? letters.grown(layer.growth) : letters, layer.dy - highest.dy,
              layer.color);
    }
    const std::span bytes(reinterpret_cast<const uint8_t*>(picture.data()), picture.size() * sizeof(Pixel));
    // The margin and the highest layer move the corner up and left, so that the letters themselves
    // still start at the place of the text.
    return {createTexture(letters.width, height, bytes), -margin, highest.dy - margin};
  }

 private:
  int advance(char32_t c) const {
    constexpr char32_t cached = 0x2100;  // all of Latin and Vietnamese, and the usual signs
    // -1 marks a letter not measured yet. The table is made at the first use.
    if (c < cached && advances_.empty()) advances_.assign(cached, -1);
    if (c < cached && advances_[c] >= 0) return advances_[c];
    int value = 0;
    if (TTF_GlyphMetrics32(font_, c, nullptr, nullptr, nullptr, nullptr, &value) != 0) value = 0;
    if (c < cached) advances_[c] = static_cast<int16_t>(value);
    return value;
  }

  Bytes file_;
  TTF_Font* font_ = nullptr;
  // Filled by const methods, so one font must not measure in two threads at once.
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
