/*
 * Loads the pictures of the logo and the buttons and draws the login logo at the current zoom.
 * loadImages() has to run before paintLogo(), which uses the logo it stores.
 */
#include "login/mod_images.h"

#include "graphics/canvas.h"
#include "net/session/server_profile.h"

namespace {

// The logo's picture has the size for the largest zoom.
int logoSize(int size) { return size * Canvas::shared().zoom / 4; }

// The pressed picture has the same path with an "F" added, as in btnZone and btnZoneF.
ModImages::Button loadButton(const std::string& path) {
  return {Image::loadX4(path), Image::loadX4(path + "F")};
}

}  // namespace

void ModImages::loadImages() {
  // Emptied first, so loading again does not append the frames twice. At least one frame is
  // needed, as front() is read below.
  logoFrames.clear();
  for (int i = 0; i < ServerProfile::LOGO_FRAMES; i++) {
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
  // Worked out on each call, so it follows the zoom: a picture 400 wide at zoom 2 becomes 200.
  const int width = logoSize(Image::getWidth(logo)), height = logoSize(Image::getHeight(logo));
  g.drawImageStretched(logo, centreX - width / 2, centreY - height / 2, width, height);
}
