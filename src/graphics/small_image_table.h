#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/bytes.h"
#include "graphics/small.h"

class Canvas;

// Icons and other small pictures by id: cut from five large sheets, or single ones from the resources, from
// the records or, in the end, from the server. Unknown ids draw nothing.
class SmallImageTable {
 public:
  struct Part {
    int sheet = 0;
    int x = 0, y = 0, width = 0, height = 0;  // game pixels
  };
  static SmallImageTable& instance();

  std::vector<Part> parts;  // by id; empty until read
  std::array<ImagePtr, 5> sheets;
  bool sheetsLoaded = false;
  bool waitsForParts = false;  // the world shows no single picture before it knows what lies in the sheets
  std::vector<Small> smalls;   // by id; as many as the server announced
  std::vector<int8_t> checkTable;  // by id: the sizeCheck of the stored picture
  ImagePtr placeholder;            // stands for a picture that was asked for

  static bool reloadParts();   // from the record "VT_image"; false when it is damaged or empty
  static void loadSheets();    // once
  static void reloadSheets();  // after new ones were downloaded

  static void paint(Canvas& g, int id, int x, int y, int transform, int anchor);
  static void paintFrame(Canvas& g, int id, int frame, int x, int y, int frameSize, int frameHeight,
                         int transform, int anchor);
  struct Size {
    int width = 0, height = 0;
  };
  static Size sizeOf(int id);  // game pixels; 0 while it is not here
  static void load(int id);
  static ImagePtr single(int id);  // one that lies in no sheet; null until it is here
  static void purge();             // drops them all when there are many

  // The server told how many there are, with a check for each stored one.
  static void announce(std::vector<int8_t> checks);
  // The server sent one: stored, and shown from now on. Bytes that are no picture change nothing.
  static void receive(int id, const Bytes& file);
  static std::string recordName(int id);
};
