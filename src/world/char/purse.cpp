#include "world/char/purse.h"

#include "base/clock.h"

Money& Money::operator=(int64_t amount) {
  amount_ = amount;
  text_ = Clock::formatShort(amount);
  return *this;
}
