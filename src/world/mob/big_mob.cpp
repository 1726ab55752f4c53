/*
 * Plays a large mob from rows of a frame table kept by template id. Orders such as moveTo and
 * startStrike set the home, the state and the strike, and later updates carry them out. Each
 * update runs the base class first, then finds the ground for the shadow, plays the current state
 * and last pushes the mob out of a wall, so that a step just taken is corrected at once.
 */
#include "world/mob/big_mob.h"

#include <algorithm>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/effect_data.h"
#include "world/map/ground_shadow.h"
#include "world/map/tile_map.h"

namespace {

// Rows of the frame table.
enum Row { StandRow = 0, WalkRow = 1, StrikeRow = 1, DeathRow = 13, HitStepRow = 15, HitEffectRow = 16 };

}  // namespace

BigMob::BigMob(const Record& record) : ServerMob(record) { loadTemplateData(); }

const Mob::Frames& BigMob::row(int index) const {
  static const Frames none;
  const auto& tables = shared().frameTables;
  const auto table = tables.find(templateId);
  const bool isThere = table != tables.end() && index >= 0 && index < static_cast<int>(table->second.size());
  return isThere ? table->second[index] : none;
}

// Strike kinds count from 1, so kind 3 reads entry 2 of the row. Kind 0 or one past the end gives
// -1.
int BigMob::strikeValue(int index) const {
  const Frames& values = row(index);
  return strikeKind_ >= 1 && strikeKind_ <= static_cast<int>(values.size()) ? values[strikeKind_ - 1] : -1;
}

void BigMob::moveTo(int toX, int toY) {
  // The distance is measured to the home from before this order, not to the new place.
  if (toY != -1 && GameUtil::distance(x, y, homeX, homeY) > 100) {
    x = toX;
    y = toY;
    state = MobState::Stand;
    return;
  }
  homeX = toX;
  if (toY != -1) homeY = toY;
  state = MobState::Move;
}

void BigMob::startStrike(std::vector<PendingHitPtr> hits, int kind, int facing) {
  ServerMob::startStrike(std::move(hits), kind);
  direction = facing;
  glideHome();
}

// stepState has no case for Settle, so the mob gets no step of its own there until another order
// changes the state.
void BigMob::setHomeAndWait(int atX, int atY) {
  homeX = atX;
  homeY = atY;
  state = MobState::Settle;
}

void BigMob::update() {
  ServerMob::update();
  if (state != MobState::Hurt) stepHpTrail();  // else Mob::update does
  // An empty standing row also stands for a table that has not come yet; nothing below could be
  // played without it.
  if (row(StandRow).empty() || state == MobState::Gone) return;
  if (const EffectData* data = sprites()) {
    bodyWidth = data->width;
    bodyHeight = data->height;
  }
  trackShadow();
  stepState();
  stayOutOfWall();
}

void BigMob::stepState() {
  switch (state) {
    case MobState::Dying:
      return dyingStep();
    case MobState::Stand:
      return rest(row(StandRow));
    case MobState::Attack:
      return strikeStep();
    case MobState::Move:
      return walkStep();
    case MobState::Hurt:
      return Mob::update();
  }
}

// The server may send it too close to a wall on its right.
void BigMob::stayOutOfWall() {
  constexpr int halfWidth = 33;
  const int wall = TileMap::snapToTile(x + halfWidth);
  if (x >= wall || !TileMap::instance().tileTypeAtPixelHas(x + halfWidth, y, BlockRight)) return;
  // If snapToTile gives 480 for a mob at x = 460, it is set back to 447. The home moves back too,
  // or the next walk would lead into the wall again.
  x = std::min(x, wall - halfWidth);
  homeX = std::min(homeX, x);
}

void BigMob::trackShadow() {
  const TileMap& map = TileMap::instance();
  shadowY_ = y;
  if (map.tileTypeAtPixelHas(x, y, Standable)) return;
  // Looks at most 30 tiles down, then puts the shadow on the top edge of the tile found.
  for (int i = 0; i < 30; ++i) {
    shadowY_ += TileMap::TILE_SIZE;
    if (!map.tileTypeAtPixelHas(x, shadowY_, Standable)) continue;
    shadowY_ = TileMap::snapToTile(shadowY_);
    return;
  }
}

void BigMob::walkStep() {
  hurtTicks = 0;
  stepAnim(row(WalkRow));
  const MobTemplate* tmpl = getTemplate();
  // The step never exceeds what is left: with speed 5 and 3 to go it is 3, so the mob cannot swing
  // around its home.
  const int step = std::min(std::abs(x - homeX), tmpl ? tmpl->moveSpeed : 1);
  x += x < homeX ? step : -step;
  y = homeY;
  if (x != homeX) direction = x < homeX ? 1 : -1;
  if (std::abs(x - homeX) > 1) return;
  x = homeX;
  state = MobState::Stand;
}

void BigMob::strikeStep() {
  // Kind 2 plays row 3. Without a kind, row(-1) gives an empty sequence, which ends the strike on
  // this step.
  const Frames& frames = strikeKind_ > 0 ? row(StrikeRow + strikeKind_) : row(-1);
  if (animStep_ + 1 >= static_cast<int>(frames.size())) state = MobState::Stand;
  stepAnim(frames);
  if (!frames.empty() && animStep_ == strikeValue(HitStepRow)) hitTargets(strikeValue(HitEffectRow));
}

void BigMob::dyingStep() {
  const Frames& frames = row(DeathRow);
  // The death row plays once and holds its last frame. The inner max keeps the upper bound at 0
  // when the row is empty.
  animStep_ = std::clamp(animStep_ + 1, 0, std::max(0, static_cast<int>(frames.size()) - 1));
  if (!frames.empty()) animFrame_ = frames[animStep_];
  glideHome();
}

void BigMob::paintShadow(Canvas& g, const ImagePtr& shadow) const {
  constexpr int lift = 5;
  paintFigureShadow(g, shadow, x, shadowY_, lift);
}

void BigMob::paint(Canvas& g) { paintBoss(g, hpShownPercent); }
