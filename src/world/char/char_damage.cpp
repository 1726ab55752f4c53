#include <algorithm>

#include "graphics/text_font.h"
#include "net/fight_mode.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"

// What a hit does to a character.

void Char::takeDamage(int64_t amount, int mpLoss, bool critical, bool kind) {
  mp = std::max<int64_t>(0, mp - mpLoss);
  hp = std::max<int64_t>(0, hp - amount);
  if (isOwn) {
    shownHp.noteLoss();
    getOwnChar().shownMp.noteLoss();
  }
  const auto fly = [this](const std::string& text, int color) {
    FloatTexts::instance().add(text, x, y - bodyHeight, 0, -2, color);
  };
  if (!kind && fightMode == FightMode::TRAINING) {
    if (amount > 0) hurtTicks = 6;
  } else if (amount < 1) {
    fly(TextTable::instance().missText, isOwn ? TextFont::FLY_MISS_OWN : TextFont::FLY_MISS);
  } else {
    fly("-" + std::to_string(amount), critical ? TextFont::FLY_CRIT : TextFont::FLY_HIT);
    hurtTicks = 6;
  }
  AnimEffect::onCharacter(80, self(), 1);
  if (!isDoomed()) return;
  pendingHit.reset();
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
  shownHp.noteLoss();
}
