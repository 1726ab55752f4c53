/*
 * Moves and paints the small creature beside a character. follow sets the target and the facing,
 * update glides the shown position towards it and changes the frame, and paint draws the result.
 */
#include "world/char/companion_pet.h"

#include <algorithm>

#include "base/game_util.h"
#include "base/glide.h"
#include "base/process.h"
#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/effects/anim_effect.h"
#include "world/map/tile_map.h"
#include "world/talk/speech_bubble.h"

CompanionPet::CompanionPet()
    : bubble(std::make_unique<SpeechBubble>()), frame_(GameUtil::randomRange(0, 3)) {}

// Defined here because the header only declares SpeechBubble, and unique_ptr needs the complete
// type to delete it.
CompanionPet::~CompanionPet() = default;

void CompanionPet::setCustomSheet(int count, std::vector<int> order, int width, int height) {
  if (count < 1) return;
  hasCustomSheet_ = true;
  frameW_ = width;
  frameH_ = height;
  // An empty order keeps the one in use.
  if (!order.empty()) order_ = std::move(order);
}

void CompanionPet::follow(int ownerX, int ownerY, int ownerFacing) {
  constexpr int beside = 20, above = 40, border = 100;
  const int edge = TileMap::instance().pixelWidth - border;
  // Stays on the side behind the owner and 100 pixels off the map's edges: an owner at 300 facing
  // right gives 280, one at 50 gives 100.
  targetX = std::min(std::max(ownerX + (ownerFacing == 1 ? -beside : beside), border), edge);
  targetY = ownerY - above;
  facing = ownerX < shownX ? -1 : 1;
}

void CompanionPet::update() {
  glide(shownY, targetY, fracY_);
  glide(shownX, targetX, fracX_);
  if (!everyNth(3)) return;
  // Checked before the read, since a custom order may be shorter than the one before.
  if (orderPos_ >= order_.size()) orderPos_ = 0;
  frame_ = order_[orderPos_++];
}

// Lowers a standard sheet by 1 pixel in four of every ten ticks.
int CompanionPet::bob() const { return !hasCustomSheet_ && GameCanvas::instance().gameTick % 10 > 5 ? 1 : 0; }

void CompanionPet::paint(Canvas& g) const {
  if (MachineSettings::instance().simpleMode) return;
  SmallImageTable::paintFrame(g, imageId, frame_, shownX, shownY + 3 + bob(), frameW_, frameH_,
                              facing == 1 ? 0 : 2, Anchor::CENTER);
}

void CompanionPet::showEffect() const { AnimEffect::atPoint(AnimId::PUFF, shownX, shownY + 3 + bob(), 1); }
