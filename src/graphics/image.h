#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/bytes.h"
#include "engine/texture.h"

class Image;
using ImagePtr = std::shared_ptr<Image>;

// A picture and its size. All makers give null for a picture that is missing, damaged or too large.
class Image {
 public:
  Image(engine::TexturePtr texture);

  engine::TexturePtr texture;
  int width = 0, height = 0;  // device pixels

  // In game pixels; 0 for a missing picture.
  static int getWidth(const ImagePtr& image);
  static int getHeight(const ImagePtr& image);
  int getWidth() const;
  int getHeight() const;

  // From the packaged resources, as stored.
  static ImagePtr createImage(const std::string& path);
  // From the packaged resources, stored at 4 device pixels per game pixel and shrunk to the current zoom.
  static ImagePtr createScaledImage(const std::string& path);
  static ImagePtr createFromBytes(ByteView file);
  static ImagePtr createFromBytesRange(ByteView bytes, int offset, int length);
  // Copies a region in device pixels; transform 2 mirrors it.
  static ImagePtr createRegion(const ImagePtr& source, int x, int y, int w, int h, int transform);
  static ImagePtr createBlank(int w, int h);
  // Rows of 0xRRGGBB, the lowest row first.
  static ImagePtr createRGBImage(const std::vector<int>& values, int w, int h);

  // The colour 0xRRGGBB of one device pixel, y from the top; black beside the picture.
  int getRGB(int x, int y) const;
};
