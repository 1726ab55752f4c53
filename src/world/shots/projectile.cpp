/*
 * Sends a shot after a character and delivers a pending hit with it. launch() puts the shot into
 * worldObjects, update() moves it until moveOnce() reports the end, and land() delivers the hit,
 * plays the effect and takes the shot off the list.
 */
#include "world/shots/projectile.h"

#include <cstdlib>

#include "net/anim_id.h"
#include "net/map_id.h"
#include "net/race.h"
#include "sound/sound_cues.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"

void Projectile::launch(int x, int y, const CharPtr& target, int styleIndex, PendingHitPtr hit,
                        bool isSpark) {
  const DartTemplate* const style = GameTables::instance().dart(styleIndex);
  // Without a style there is nothing to fly, but the hit must still count, so it lands at once.
  if (!style) return PendingHit::land(std::move(hit));
  shared().worldObjects.push_back(
      std::make_shared<Projectile>(x, y, target, *style, std::move(hit), isSpark));
  if (Camera::instance().showsColumn(x)) SoundCues::instance().cueProjectile(styleIndex);
}

Projectile::Projectile(int x, int y, const CharPtr& target, const DartTemplate& style, PendingHitPtr hit,
                       bool isSpark)
    : flight_(style, x, y), target_(target), hit_(std::move(hit)), isSpark_(isSpark) {
  // The target must not be null; its position is read here and in each move.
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
  // For a target that is down the shot also leaps half of the way that is left, 80 pixels becoming
  // 40, before its usual move.
  if (target_->isDown()) {
    flight_.x += (target_->x - flight_.x) / 2;
    flight_.y += (target_->y - flight_.y) / 2;
  }
  // Counted in moves, not updates: with 3 moves an update, a limit of 60 ends the flight in the
  // 21st.
  const int longestFlight = TileMap::instance().mapId == MapId::village(Race::TRAVELLER) ? 600 : 60;
  if ((std::abs(dx) <= 15 && std::abs(dy) <= 15) || steps_ > longestFlight) return true;
  flight_.moveToward(dx, dy);
  return false;
}

void Projectile::land() {
  PendingHit::land(std::move(hit_));
  if (isSpark_) {
    AnimEffect::onCharacter(AnimId::HIT, target_, 1);
  } else {
    AnimEffect::onCharacter(AnimId::SHOT_LANDS, target_, 1);
    if (Camera::instance().showsColumn(flight_.x)) SoundCues::instance().cueProjectileHit();
  }
  // The list may hold the last pointer to this shot, so nothing may follow.
  removeFrom(shared().worldObjects);
}
