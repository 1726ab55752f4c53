/*
 * Assigning builds the short text once; until then text() is empty.
 */
#include "world/char/purse.h"

#include "texts/amounts.h"

Money& Money::operator=(int64_t amount) {
  amount_ = amount;
  text_ = shortAmount(amount);
  return *this;
}
