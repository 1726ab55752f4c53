#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/bytes.h"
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

  // Packaged pictures by their path below the resources, with or without ".png".
  static ImagePtr load(const std::string& path);     // of the current zoom, else the server's copy
  static ImagePtr loadX4(const std::string& path);   // of zoom 4, scaled to the current one
  static ImagePtr loadRes(const std::string& path);  // as stored
  static ImagePtr createFromBytes(ByteView file);
  static ImagePtr createFromBytesRange(ByteView bytes, int offset, int length);
  static ImagePtr createBlank(int w, int h);
  // Rows of 0xRRGGBB, the lowest row first.
  static ImagePtr createRGBImage(const std::vector<int>& values, int w, int h);

  // The colour 0xRRGGBB of one device pixel, y from the top; black beside the picture.
  int getRGB(int x, int y) const;
};
