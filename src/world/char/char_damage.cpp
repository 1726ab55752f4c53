/*
 * Splits a hit into its loss of HP and its show. takeHit lowers hp at once and files a PendingHit
 * in hitsOnTheWay; the returned pointer lets whoever strikes call PendingHit::land when the blow
 * arrives. landHits shows what nobody will land any more, and then starts a death that was waiting
 * in fallsTo.
 */
#include <algorithm>

#include "graphics/text_font.h"
#include "net/anim_id.h"
#include "net/fight_mode.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"

// What a hit does to a character: it takes HP at once, and is seen when the blow lands.

namespace {

constexpr int LONGEST_WAY = 100;  // steps; whoever strikes lands his blow long before

void showHit(Char& target, const PendingHit& hit) {
  const auto fly = [&target](const std::string& text, int color) {
    FloatTexts::instance().add(text, target.x, target.y - target.bodyHeight, 0, -2, color);
  };
  if (hit.damage > 0) target.hurtTicks = 6;
  if (target.isOwn) target.shownHp.noteLoss();
  AnimEffect::onCharacter(AnimId::HIT, target.self(), 1);
  // Between characters in training the number is left out; the animation above still plays.
  if (!hit.isOfMob && target.fightMode == FightMode::TRAINING) return;
  if (hit.damage < 1)
    fly(TextTable::instance().missText, target.isOwn ? TextFont::FLY_MISS_OWN : TextFont::FLY_MISS);
  else
    fly("-" + std::to_string(hit.damage), hit.isCritical ? TextFont::FLY_CRIT : TextFont::FLY_HIT);
}

}  // namespace

void PendingHit::land(PendingHitPtr hit) {
  const CharPtr target = hit ? hit->target.lock() : nullptr;
  // Being erased from the list is the licence to show it: a hit that landHits has already shown is
  // not found, so it never shows twice.
  if (target && std::erase(target->hitsOnTheWay, hit) != 0) showHit(*target, *hit);
}

// With 30 HP left, a hit of 50 leaves hp at 0 and stores 50 as the damage to show, but 30 as the
// HP lost.
PendingHitPtr Char::takeHit(int64_t damage, bool isCritical, bool isOfMob) {
  const int64_t before = hp;
  hp = std::max<int64_t>(0, hp - damage);
  return hitsOnTheWay.emplace_back(
      std::make_shared<PendingHit>(PendingHit{self(), damage, before - hp, isCritical, isOfMob}));
}

// Adds back what flying hits took, so bars drop only when the blow lands: hp 0 with 30 on the way
// reads 30. The clamp matters when hp has changed since, as after a refill.
int64_t Char::seenHp() const {
  int64_t seen = hp;
  for (const PendingHitPtr& hit : hitsOnTheWay) seen += hit->lostHp;
  return std::clamp<int64_t>(seen, 0, std::max(hp, maxHp));
}

void Char::landHits() {
  if (blow && !isStriking()) PendingHit::land(std::move(blow));
  std::erase_if(hitsOnTheWay, [this](const PendingHitPtr& hit) {
    const bool isHeld = hit.use_count() > 1;  // besides this list, whoever strikes still has it
    // Age grows only while somebody holds the hit; the 101st call shows it regardless.
    if (isHeld && ++hit->age <= LONGEST_WAY) return false;
    showHit(*this, *hit);
    return true;
  });
  // The fall waits until the last hit has been shown.
  if (fallsTo && hitsOnTheWay.empty() && !isDown()) startDying(fallsTo->first, fallsTo->second);
}

void Char::showHurt() {
  hurtTicks = 6;
  AnimEffect::onCharacter(AnimId::HURT, self(), 1);
  shownHp.noteLoss();
}
