#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

#include "engine/bytes.h"
#include "graphics/image.h"

struct CachedImage {
  ImagePtr image;            // null while it has not arrived
  int64_t lastUse = -1;      // seconds
  int requestCountdown = 0;  // lookups until the server is asked again
  int frames = 1;            // one below the other
};

// Pictures that the server sends by name. They stay in memory while they are used, and in the records.
class ImageCache {
 public:
  using Table = std::unordered_map<std::string, CachedImage>;
  static Table& table();

  // Never fails; asks the server for what isn't here. The reference holds until the next put or checkDelHash.
  static CachedImage& get(const std::string& name);
  static void put(const std::string& name, ImagePtr image, int frames);
  static void save(const std::string& name, int frames, ByteView file);
  static void checkDelHash(int minutes, bool all);  // forgets what was not used for so long
};
