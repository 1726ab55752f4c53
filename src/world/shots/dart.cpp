/*
 * Carries a thrown weapon from its owner to the owner's current target. update() makes several
 * small moves and calls land() on arrival, which delivers the blow and clears the owner's skill
 * state. The owner is held by plain reference and must outlive the dart.
 */
#include "world/shots/dart.h"

#include <cstdlib>

#include "sound/sound_cues.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"

std::shared_ptr<Dart> Dart::launch(Char& owner, int templateIndex, const SkillAnimation* skillAnimation,
                                   int x, int y) {
  const DartTemplate* const style = GameTables::instance().dart(templateIndex);
  return style ? std::make_shared<Dart>(owner, *style, skillAnimation, x, y) : nullptr;
}

Dart::Dart(Char& owner, const DartTemplate& style, const SkillAnimation* skillAnimation, int x, int y)
    : skillAnimation(skillAnimation), owner_(owner), flight_(style, x, y) {
  if (const MapTargetPtr target = owner.focus.attackTarget())
    flight_.aimAt(target->targetX(), target->targetY());
}

void Dart::update() {
  constexpr int reach = 19, beside = 10;
  const MapTargetPtr target = owner_.focus.attackTarget();
  // Landing without a target still delivers the blow and ends the skill, so the owner isn't left
  // in the middle of it.
  if (!target) return land();
  for (int i = flight_.movesPerUpdate(); i > 0; i--) {
    flight_.leaveTrail();
    // Aims 10 pixels short, on the owner's side: with the owner at 100 and the target at 200 the
    // dart heads for 190.
    const int aimX = target->targetX() + (target->targetX() < owner_.x ? beside : -beside);
    const int dx = aimX - flight_.x, dy = target->targetY() - target->targetHeight() / 2 - flight_.y;
    if (std::abs(dx) <= reach && std::abs(dy) <= reach) return land();
    flight_.moveToward(dx, dy);
  }
  flight_.ageTrail();
}

void Dart::land() {
  PendingHit::land(std::move(owner_.blow));
  // Read first, because the charge is ended further down.
  const bool wasCharged = owner_.charge.isReleased;
  const bool isBig = wasCharged && owner_.charge.kind == Charge::SPHERE;
  if (!isBig && Camera::instance().showsColumn(flight_.x)) SoundCues::instance().cueProjectileHit();
  owner_.fireAttack();
  if (wasCharged) owner_.charge.end();
  if (isBig) ScreenEffects::instance().wave.start();
  owner_.skillPlay.end();
  // May free this dart, so it has to stay last.
  owner_.skillFlight.reset();
}
