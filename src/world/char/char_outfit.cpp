#include <utility>

#include "world/char/char.h"
#include "world/item/item.h"

// What a character wears, and what it tries on.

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
