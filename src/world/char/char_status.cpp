/*
 * Keeps the temporary states that skills put on a character and shows their effects. Setters such
 * as hide, vanishTo and addBodyEffect change flags, counters or lists at once, and the update
 * methods, called step by step, spawn effects from them, count them down and drop what has run
 * out.
 */
#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_id.h"
#include "world/effects/effect_instance.h"
#include "world/effects/play_effect.h"
#include "world/effects/screen_effects.h"
#include "world/map/tile_map.h"

// What else skills do to a character for a while: hidden, held, stunned, and the effects around its body.

void Char::hide() {
  hiddenByEffect = true;
  playEffect(EffectId::LIGHT_PILLAR, x, y + 25, 3, 15);
}

void Char::reveal() {
  hiddenByEffect = false;
  playEffect(EffectId::LIGHT_PILLAR, x, y + 25, 3, 10);
}

// Drops the rope by which this character holds another, but the other one's isTied stays as it is.
// The stun isn't touched here either.
void Char::endAllStatus() {
  isTied = isDazed = isAsleep = false;
  rope.reset();
  endShield();
}

void Char::updateStatusEffects() {
  if (isAsleep && everyNth(10)) playEffect(EffectId::SLEEP, x, y, 3);
  if (flashOnce) {
    flashOnce = false;
    playEffect(EffectId::FLASH, x, y, 3, 3);
  }
  if (isDazed && everyNth(5)) AnimEffect::onCharacter(AnimId::DIZZY_STARS, self(), 1);
  updateShield();
  updateBanner();
}

// The banner's time starts when this method first finds the entry for charId, not when the entry
// was stored: 5 seconds give an expiry 5000 ms after that step.
void Char::updateBanner() {
  auto& banners = shared().banners;
  if (!banner) {
    if (banners.empty()) return;
    const auto shown = banners.find(charId);
    if (shown == banners.end()) return;
    banner = std::make_shared<EffectInstance>(shown->second.imageId, x, headTopY, 1, -1);
    banner->expiresAt = Clock::currentTimeMillis() + int64_t{shown->second.seconds} * 1000;
  }
  banner->update();
  banner->x = x;
  banner->y = headTopY;
  if (Clock::currentTimeMillis() < banner->expiresAt) return;
  banner.reset();
  // Without this the next step would find the entry again and start the banner anew.
  banners.erase(charId);
}

void Char::vanishTo(int toX, int toY, int steps, int effectId) {
  // Has to come before placeAt, which overwrites the position that is being left.
  AnimEffect::atPoint(effectId, x, y, 1);
  placeAt(toX, toY);
  if (!isDown()) state = standsOnGround() ? CharState::Stand : CharState::Fall;
  vanishedSteps = steps;
  appearEffect = effectId;
}

void Char::updateVanished() {
  // With 1 step the second effect shows at the next call; with 0 it doesn't show at all.
  if (vanishedSteps > 0 && --vanishedSteps == 0) AnimEffect::atPoint(appearEffect, x, y, 1);
}

void Char::jumpAsTold(int toX, int toY, bool byItself) {
  vanishTo(toX, toY, 1, byItself ? AnimId::TELEPORT : AnimId::PUFF);
  if (byItself) leaptAt = 0;
}

void Char::updateStunned() {
  if (everyNth(5)) AnimEffect::atPoint(AnimId::DIZZY_STARS, x, y, 1);
  frame = 23;
  if (stun.countDown()) endStun();
  // The figure swings only where the tile type at its position is 0.
  if (TileMap::instance().tileTypeAtPixel(x, y) != 0) return;
  ++motionTicks;
  swing();
}

void Char::endStun() {
  // Reads isOn before it is cleared, so a call without a running stun leaves the blindness alone.
  if (stun.isOn && isOwn) ScreenEffects::instance().endBlindness();
  stun.isOn = false;
}

void Char::updateBodyEffects() {
  for (const std::shared_ptr<EffectInstance>& effect : bodyEffects) effect->update();
  // Runs after the loop because erasing inside it would invalidate its iterator.
  std::erase_if(bodyEffects, [](const auto& effect) { return effect->finished; });
}

// Holds one effect per id: a new one replaces the old and goes to the end of the list.
void Char::addBodyEffect(const std::shared_ptr<EffectInstance>& effect) {
  removeBodyEffect(0, effect->id);
  bodyEffects.push_back(effect);
}

void Char::removeBodyEffect(int all, int id) {
  if (all == -1) return bodyEffects.clear();
  const auto hasId = [id](const std::shared_ptr<EffectInstance>& effect) { return effect->id == id; };
  const auto found = std::find_if(bodyEffects.begin(), bodyEffects.end(), hasId);
  if (found != bodyEffects.end()) bodyEffects.erase(found);
}
