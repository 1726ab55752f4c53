/*
 * Loads the pictures of the world into WorldScreen::Shared and draws bars put together from tiles.
 * loadImages() goes through a table that pairs each field with its file name, then has the buttons
 * create their stick, so it must run before the buttons are laid out for the stick.
 * paintTiledBar() works on pictures handed to it and leaves the clip at the camera's rectangle,
 * not at what the caller had set.
 */
#include "graphics/canvas.h"
#include "play/world_screen.h"
#include "world/camera.h"
#include "world/effects/effect_image.h"

namespace {

ImagePtr load(const std::string& name) { return Image::loadX4("/mainImage/" + name); }

std::shared_ptr<EffectImage> loadStrip(const std::string& name, int frameWidth, int frameHeight) {
  return std::make_shared<EffectImage>(load(name), frameWidth, frameHeight);
}

}  // namespace

void WorldScreen::loadImages() {
  Shared& world = shared();
  world.barTiles = loadStrip("i_pve_bar_0", 6, 15);
  world.barCentre = loadStrip("i_pve_bar_1", 38, 21);
  // The entries hold references, so assigning to picture.image fills the field in world itself.
  // The table being const does not prevent that, as const does not reach through a reference. A
  // new picture needs only its field and one entry here.
  const struct {
    ImagePtr& image;
    const char* name;
  } pictures[] = {
      {world.versusMark, "i_vs"},
      {world.lifeMarker, "i_charlife"},
      {world.compactBars, "i_hp"},
      {world.compactFrame, "i_khung"},
      {world.statusFrame, "myTexture2dpanel"},
      {world.gaugeFrame, "panel2"},
      {world.hpBarImage, "myTexture2dHP"},
      {world.gaugeBarImage, "SP"},
      {world.hpLostImage, "myTexture2dhpLost"},
      {world.mpLostImage, "myTexture2dmpLost"},
      {world.mpBarImage, "myTexture2dMP"},
      {world.skillSlotImage, "myTexture2dskill"},
      {world.skillSlot2Image, "myTexture2dskill2"},
      {world.menuImage, "myTexture2dmenu"},
      {world.focusImage, "myTexture2dfocus"},
      {world.markRedImage, "tm-do"},
      {world.markYellowImage, "tm-vang"},
      {world.markGreyImage, "tm-xam"},
      {world.markGreenImage, "tm-xanh"},
      {world.arrow3Image, "myTexture2darrow3"},
      {world.chatImage, "myTexture2dchat"},
      {world.chat2Image, "myTexture2dchat2"},
      {world.focus2Image, "myTexture2dfocus2"},
      {world.pea0Image, "myTexture2dPea0"},
      {world.pea1Image, "myTexture2dPea1"},
      {world.pea2Image, "myTexture2dPea2"},
      {world.pea3Image, "myTexture2dPea3"},
      {world.analog1Image, "myTexture2danalog1"},
      {world.analog2Image, "myTexture2danalog2"},
      {world.fireBtn0Image, "myTexture2dfirebtn0"},
      {world.fireBtn1Image, "myTexture2dfirebtn1"},
      {world.nutImage, "myTexture2dnut"},
      {world.nutFocusImage, "myTexture2dnutF"},
      {world.statImage, "myTexture2dstat"},
      {world.lineColor00Image, "myTexture2dlineColor00"},
      {world.lineColor01Image, "myTexture2dlineColor01"},
      {world.lineColor02Image, "myTexture2dlineColor02"},
      {world.lineColor20Image, "myTexture2dlineColor20"},
      {world.lineColor21Image, "myTexture2dlineColor21"},
      {world.lineColor22Image, "myTexture2dlineColor22"},
  };
  for (const auto& picture : pictures) picture.image = load(picture.name);

  world.buttons.load();
}

void WorldScreen::paintTiledBar(Canvas& g, const ImagePtr& left, const ImagePtr& middle, const ImagePtr& right,
                                float x, float y, int width, float visibleWidth) {
  constexpr int tile = 15, height = 13;
  // The bar is drawn at full width and cut off at visibleWidth, so a partly filled bar loses its
  // right end instead of being squeezed.
  g.setClip(static_cast<int>(x), static_cast<int>(y), static_cast<int>(visibleWidth), height);
  // Width 100 gives middles at 15, 30, 45 and 60. The extra one at 70 overlaps the last of them
  // and closes the gap up to the right end at 85, so the width need not be a multiple of 15.
  for (int i = 1; i <= width / tile - 2; i++) g.drawImageF(middle, x + i * tile, y);
  g.drawImageF(left, x, y);
  g.drawImageF(middle, x + width - 2 * tile, y);
  g.drawImageF(right, x + width - tile, y);
  const Camera& camera = Camera::instance();
  g.setClip(camera.x, camera.y, camera.width, camera.height);
}
