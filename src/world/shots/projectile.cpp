#include "world/shots/projectile.h"

#include <cstdlib>

#include "sound/sound_cues.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"

void Projectile::launch(int x, int y, int64_t damage, int mpLoss, const CharPtr& target, int styleIndex) {
  const DartTemplate* const style = GameTables::instance().dart(styleIndex);
  if (!style) return;
  shared().worldObjects.push_back(std::make_shared<Projectile>(x, y, damage, mpLoss, target, *style));
  if (Camera::instance().showsColumn(x)) SoundCues::instance().cueProjectile(styleIndex);
}

Projectile::Projectile(int x, int y, int64_t damage, int mpLoss, const CharPtr& target,
                       const DartTemplate& style)
    : flight_(style, x, y), target_(target), damage_(damage), mpLoss_(mpLoss) {
  flight_.aimAt(target->x, target->y);
}

void Projectile::update() {
  for (int i = flight_.movesPerUpdate(); i > 0; --i)
    if (moveOnce()) return land();
  flight_.ageTrail();
}

bool Projectile::moveOnce() {
  flight_.leaveTrail();
  const int dx = target_->x - flight_.x, dy = target_->y - flight_.y - 10;
  ++steps_;
  if (target_->isDown()) {
    flight_.x += (target_->x - flight_.x) / 2;
    flight_.y += (target_->y - flight_.y) / 2;
  }
  const int longestFlight = TileMap::instance().mapId == 0 ? 600 : 60;
  if ((std::abs(dx) <= 15 && std::abs(dy) <= 15) || steps_ > longestFlight) return true;
  flight_.moveToward(dx, dy);
  return false;
}

void Projectile::land() {
  if (target_->charId >= 0) {
    if (mpLoss_ == ONLY_SPARK)
      AnimEffect::onCharacter(80, target_, 1);
    else if (mpLoss_ != APPLY_NOTHING)
      target_->takeDamage(damage_, mpLoss_, false, true);
  }
  if (mpLoss_ != ONLY_SPARK) {
    AnimEffect::onCharacter(81, target_, 1);
    if (Camera::instance().showsColumn(flight_.x)) SoundCues::instance().cueProjectileHit();
  }
  removeFrom(shared().worldObjects);
}
