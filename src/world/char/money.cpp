/*
 * Each setter stores an amount together with its short text, because changing the amount alone
 * would leave the old text on display.
 */
#include "world/char/money.h"

#include "base/clock.h"
#include "world/char/char.h"

void setGold(Char& owner, int64_t amount) {
  owner.gold = amount;
  owner.goldText = Clock::formatShort(amount);
}

void setGems(Char& owner, int64_t amount) {
  owner.gems = amount;
  owner.gemsText = Clock::formatShort(amount);
}

void setBoundGems(Char& owner, int64_t amount) {
  owner.boundGems = amount;
  owner.boundGemsText = Clock::formatShort(amount);
}
