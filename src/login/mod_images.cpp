#include "login/mod_images.h"

#include <algorithm>
#include <cmath>

#include "graphics/canvas.h"
#include "net/session/server_profile.h"
#include "ui/game_canvas.h"

namespace {

// The logo is drawn for the largest zoom.
int logoSize(int size) { return size * Canvas::shared().zoom / 4; }

ModImages::Button loadButton(const std::string& path) {
  return {Image::loadX4(path), Image::loadX4(path + "F")};
}

}  // namespace

void ModImages::loadImages() {
  logoFrames.clear();
  for (int i = 0; i < ServerProfile::logoFrames; i++) {
    logoFrames.push_back(Image::loadRes("/logo/" + std::to_string(i)));
  }
  logoWidth = logoSize(Image::getWidth(logoFrames.front()));
  logoHeight = logoSize(Image::getHeight(logoFrames.front()));
  logo = Image::loadRes("/logo/logo");

  capsule = loadButton("/mainimage/btnCapsule");
  earring = loadButton("/mainimage/btnTirrel");
  zone = loadButton("/mainimage/btnZone");
  nextMap = loadButton("/mainimage/btnNextMap");
  prevMap = loadButton("/mainimage/btnPreMap");
  midMap = loadButton("/mainimage/btnMidMap");
  modFunction = loadButton("/mainImage/imgModFuc");
  hpBar = Image::loadX4("/mainImage/myTexture2dmobHP2");
  shortcut = loadButton("/mainImage/btnNut");
  musicBack = loadButton("/mainImage/btnMusicBack");
  musicNext = loadButton("/mainImage/btnMusicNext");
  musicPlay = loadButton("/mainImage/btnMusicPlay");
  if (capsule.normal) buttonSize = capsule.normal->getWidth();
}

void ModImages::paintLogo(Canvas& g, int centreX, int centreY) const {
  const int width = logoSize(Image::getWidth(logo)), height = logoSize(Image::getHeight(logo));
  g.drawImageStretched(logo, centreX - width / 2, centreY - height / 2, width, height);
}

void ModImages::paintBackground(Canvas& g) {
  if (!background_) {
    const int number = Client::current().isSecond() ? 1 : 0;
    background_ = Image::loadRes("/logo/bg-" + std::to_string(number));
  }
  const ImagePtr& picture = *background_;
  if (Image::getWidth(picture) == 0 || Image::getHeight(picture) == 0) return;
  // As large as the screen needs it; what is left over lies beyond the edges.
  const GameCanvas& canvas = GameCanvas::getInstance();
  const double byWidth = static_cast<double>(canvas.width) / picture->width;
  const double byHeight = static_cast<double>(canvas.height) / picture->height;
  const double scale = std::max(byWidth, byHeight);
  const int width = static_cast<int>(std::ceil(picture->width * scale));
  const int height = static_cast<int>(std::ceil(picture->height * scale));
  g.drawImageStretched(picture, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
}
