/*
 * Makes pictures from packaged files, stored records, encoded bytes or plain colour values, and
 * reads their size and pixels. The makers pass their texture through wrap, so a failed one comes
 * out as a null pointer and not as an Image without a texture. Sizes are kept in device pixels,
 * and the getters divide by the zoom of the moment.
 */
#include "graphics/image.h"

#include "base/log_wrapper.h"
#include "base/record_store.h"
#include "base/resource_loader.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"

namespace {

// The constructor reads the size from the texture at once, so a null one must be stopped here.
ImagePtr wrap(engine::TexturePtr texture) {
  return texture ? std::make_shared<Image>(std::move(texture)) : nullptr;
}

std::string withoutEnding(std::string path) {
  constexpr std::string_view ending = ".png";
  // Removes the ending wherever it occurs, not just at the end of the path.
  for (size_t at; (at = path.find(ending)) != path.npos;) path.erase(at, ending.size());
  return path;
}

}  // namespace

// The size is read from the member, which is declared and so initialised first; the parameter is
// empty by then.
Image::Image(engine::TexturePtr picture)
    : texture(std::move(picture)), width(texture->width()), height(texture->height()) {}

int Image::getWidth() const { return width / Canvas::shared().zoom; }
int Image::getHeight() const { return height / Canvas::shared().zoom; }
int Image::getWidth(const ImagePtr& image) { return image ? image->getWidth() : 0; }
int Image::getHeight(const ImagePtr& image) { return image ? image->getHeight() : 0; }

ImagePtr Image::load(const std::string& path) {
  const std::string folder = "x" + std::to_string(Canvas::shared().zoom);
  const std::string name = withoutEnding("/" + folder + path);
  if (ImagePtr packaged = loadRes(name)) return packaged;

  // At zoom 2, "/img/Big0.png" is looked for as "/x2/img/Big0" and then as the record "x2Big0",
  // without its folders.
  auto stored = RecordStore::loadBytes(folder + name.substr(name.rfind('/') + 1));
  if (!stored) return nullptr;
  // The stored bytes can be decoded only after this step.
  TextScrambler::flipLowBits(*stored);
  return createFromBytes(*stored);
}

ImagePtr Image::loadX4(const std::string& path) {
  constexpr int storedZoom = 4;
  const int zoom = Canvas::shared().zoom;
  ImagePtr image = loadRes("/x4" + path);
  if (!image || zoom == storedZoom || path.find("/tx1/") != path.npos) return image;
  // Dividing first keeps whole game pixels: a width of 30 becomes 30 / 4 * 3 = 21 at zoom 3, which
  // is 7 game pixels.
  return wrap(engine::resizeTexture(image->texture, image->width / storedZoom * zoom,
                                    image->height / storedZoom * zoom));
}

ImagePtr Image::loadRes(const std::string& path) {
  auto file = ResourceLoader::read(withoutEnding(path) + ".png");
  return file ? wrap(engine::openTexture(std::move(*file))) : nullptr;
}

ImagePtr Image::createFromBytes(ByteView file) {
  ImagePtr image = wrap(engine::decodeTexture(file));
  if (!image) LogWrapper::error("Create Image from byte array fail");
  return image;
}

ImagePtr Image::createFromBytesRange(ByteView bytes, int offset, int length) {
  // The signs are tested before the cast, and the sum is formed in size_t so that it can't
  // overflow an int.
  const bool inside = offset >= 0 && length >= 0 && static_cast<size_t>(offset) + length <= bytes.size();
  return inside ? createFromBytes(bytes.subspan(offset, length)) : nullptr;
}

ImagePtr Image::createBlank(int w, int h) {
  if (w < 1 || h < 1) return nullptr;
  return wrap(engine::createTexture(w, h, Bytes(static_cast<size_t>(w) * h * 4)));
}

ImagePtr Image::createRGBImage(const std::vector<int>& values, int w, int h) {
  if (w < 1 || h < 1 || values.size() < static_cast<size_t>(w) * h) return nullptr;
  Bytes rgba;
  rgba.reserve(static_cast<size_t>(w) * h * 4);
  // The lowest row comes first in the values but last in the texture, so the rows are written in
  // reverse.
  for (int row = h - 1; row >= 0; row--) {
    for (int column = 0; column < w; column++) {
      const int rgb = values[static_cast<size_t>(row) * w + column];
      for (int shift : {16, 8, 0}) rgba.push_back(static_cast<uint8_t>(rgb >> shift));
      rgba.push_back(255);
    }
  }
  return wrap(engine::createTexture(w, h, rgba));
}

int Image::getRGB(int x, int y) const {
  if (x < 0 || y < 0 || x >= width || y >= height) return 0;
  // Each call fetches the pixels of the whole texture, which is costly in a loop over many points.
  const Bytes pixels = texture->pixels();
  const uint8_t* pixel = &pixels[(static_cast<size_t>(y) * width + x) * 4];
  return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
}
