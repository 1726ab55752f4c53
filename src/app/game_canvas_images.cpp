#include "app/game_canvas.h"
#include "app/main.h"
#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"

ImagePtr GameCanvas::loadImage(const std::string& path) {
  const std::string folder = "x" + std::to_string(Canvas::shared().zoom);
  const std::string name = stripPng(Main::res + ("/" + folder) + path);
  if (ImagePtr packaged = Image::createImage(name)) return packaged;

  auto stored = RecordStore::loadBytes(folder + name.substr(name.rfind('/') + 1));
  if (!stored) return nullptr;
  TextScrambler::flipLowBits(*stored);
  return Image::createFromBytes(*stored);
}

ImagePtr GameCanvas::loadImageX4(const std::string& path) {
  return Image::createScaledImage(stripPng(std::string(Main::res) + "/x4" + path));
}

ImagePtr GameCanvas::loadImageRes(const std::string& path) {
  return Image::createImage(stripPng(Main::res + path));
}

std::string GameCanvas::stripPng(std::string path) {
  constexpr std::string_view ending = ".png";
  for (size_t at; (at = path.find(ending)) != path.npos;) path.erase(at, ending.size());
  return path;
}

std::string GameCanvas::formatThousands(int value) {
  if (value < -999) return "";
  std::string text = std::to_string(value);
  for (size_t left = text.size(); value > 999 && left > 3;) text.insert(left -= 3, ".");
  return text;
}

void GameCanvas::paintSpinner(int x, int y, Canvas& g) {
  constexpr int size = 16;
  g.drawRegion(spinnerImage, 0, size * Main::getInstance().f, size, size, 0, x, y,
               Canvas::HCENTER | Canvas::VCENTER);
}
