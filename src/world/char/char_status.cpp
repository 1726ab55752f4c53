#include <algorithm>
#include <utility>

#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_instance.h"
#include "world/effects/float_texts.h"
#include "world/effects/play_effect.h"
#include "world/item/item.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

// What others do to a character: damage, holds and other effects of skills; what it wears.

void Char::takeDamage(int64_t amount, int mpLoss, bool critical, bool kind) {
  mp = std::max<int64_t>(0, mp - mpLoss);
  hp = std::max<int64_t>(0, hp - amount);
  if (isOwn) getOwnChar().noteLoss();
  const auto fly = [this](const std::string& text, int color) {
    FloatTexts::instance().add(text, x, y - bodyHeight, 0, -2, color);
  };
  if (!kind && fightMode == FightMode::TRAINING) {
    if (amount > 0) hurtTicks = 6;
  } else if (amount < 1) {
    fly(TextTable::getInstance().missText, isOwn ? TextFont::FLY_MISS_OWN : TextFont::FLY_MISS);
  } else {
    fly("-" + std::to_string(amount), critical ? TextFont::FLY_CRIT : TextFont::FLY_HIT);
    hurtTicks = 6;
  }
  AnimEffect::onCharacter(80, self(), 1);
  if (!isDoomed()) return;
  pendingHit.reset();
  if (isOwn) shared().autoMoving = false;
  startDying(groundX, groundY);
}

void Char::landPendingHit() {
  if (!pendingHit) return;
  takeDamage(pendingHit->damage, 0, pendingHit->critical, false);
  pendingHit.reset();
}

void Char::showHurt() {
  hurtTicks = 6;
  AnimEffect::onCharacter(8, self(), 1);
  hpBarHold = true;
  hpBarHoldTicks = 0;
}

void Char::revive() {
  mp = maxMp;
  hp = maxHp;
  stateTick = stateArgX = stateArgY = 0;
  pendingHit.reset();
  state = CharState::Stand;
  AnimEffect::onCharacter(109, self(), 2);
}

void Char::hide() {
  hiddenByEffect = true;
  playEffect(107, x, y + 25, 3, 15, 1);
}

void Char::reveal() {
  hiddenByEffect = false;
  playEffect(107, x, y + 25, 3, 10, 1);
}

void Char::startHold(int toX, int toY, int kind) {
  hold = SkillHold{toX, toY, kind == 1};
}

void Char::startFusion(int kind) {
  specialFormTicks = 0;
  if (kind == 4 || kind == 5) {
    if (isOwn) RequestService::instance().fusion(kind);
    playEffect(34, x, y + 12, 2, 1, -1);
  } else if (kind == 6) {
    playEffect(38, x, y + 12, 2, 1, -1);
  }
  if (isOwn) {
    GameCanvas::getInstance().hidePanels();
    shared().autoMoving = true;
  }
  specialForm = true;
  sparkle = kind != 1;
}

void Char::endFusion() {
  specialForm = false;
  specialFormTicks = 0;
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

void Char::saveOutfit() {
  if (!savedOutfit) savedOutfit = outfit;
}

void Char::restoreOutfit() {
  if (savedOutfit) outfit = *savedOutfit;
  savedOutfit.reset();
}

// The clothes of its race, and over them what it wears. It tries on nothing else any more.
void Char::wear(int head, std::vector<ItemPtr> items) {
  const bool triedOn = savedOutfit.has_value();
  restoreOutfit();
  outfit.head = head;
  outfit.body = outfit.leg = -1;
  for (const ItemPtr& item : items) {
    if (!item) continue;
    if (item->isType(ItemTemplate::Body)) outfit.body = item->tmpl->partId;
    if (item->isType(ItemTemplate::Leg)) outfit.leg = item->tmpl->partId;
  }
  outfit.completeFor(race);
  bodyItems = std::move(items);
  if (triedOn) saveOutfit();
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
