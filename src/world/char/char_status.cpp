#include <algorithm>

#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/effect_instance.h"
#include "world/effects/play_effect.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

// What skills do to a character for a while: hidden, held, fused, tied up, and the effects around its body.

void Char::hide() {
  hiddenByEffect = true;
  playEffect(107, x, y + 25, 3, 15, 1);
}

void Char::reveal() {
  hiddenByEffect = false;
  playEffect(107, x, y + 25, 3, 10, 1);
}

void Char::startHold(int toX, int toY, int kind) { hold = SkillHold{toX, toY, kind == 1}; }

void Char::startFusion(int kind) {
  fusionTicks = 0;
  if (kind == 4 || kind == 5) {
    if (isOwn) RequestService::instance().fusion(kind);
    playEffect(34, x, y + 12, 2, 1, -1);
  } else if (kind == 6) {
    playEffect(38, x, y + 12, 2, 1, -1);
  }
  if (isOwn) {
    GameCanvas::instance().hidePanels();
    shared().autoMoving = true;
  }
  fusionFlash = true;
  sparkle = kind != 1;
}

void Char::endFusion() {
  fusionFlash = false;
  fusionTicks = 0;
}

void Char::stopHold() {
  if (!tie.ties) tie.isTied = false;
  tie.letGo();
}

void Char::linkToChar(const CharPtr& tied) {
  tie.tiedChar = tied;
  turnTo(tied->x);
  tie.ties = true;
}

void Char::linkToMob(const MobPtr& tied) {
  tie.tiedMob = tied;
  turnTo(tied->x);
  tie.ties = true;
}

void Char::endShield() {
  headEffectOn = false;
  headEffectA.reset();
}

void Char::endAllStatus() {
  tie = {};
  endShield();
  isDazed = isHypnotised = false;
}

void Char::updateBodyEffects() {
  for (const std::shared_ptr<EffectInstance>& effect : bodyEffects) effect->update();
  std::erase_if(bodyEffects, [](const auto& effect) { return effect->finished; });
}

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
