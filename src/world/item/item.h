#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "world/char/outfit.h"
#include "world/item/item_stat.h"
#include "world/item/item_template.h"
#include "world/pointers.h"

class Canvas;

// A thing that a character owns or is offered.
class Item {
 public:
  std::shared_ptr<const ItemTemplate> tmpl;  // none when the server names a kind that nobody knows
  std::vector<ItemStat> options;
  int slot = 0;
  int quantity = 0;

  // What it costs and how it is sold.
  int priceGold = 0, priceGems = 0;
  int64_t pricePotential = 0;
  bool paidWithItem = false;
  int priceItemCount = 0, priceItemId = -1;
  int listingId = 0, listingState = -1;
  bool inTrade = false;
  bool isNew = false;
  int consignMark = 0;
  std::string extraText, sellerName;

  int compareValue = 0;            // against the worn item of its type
  Outfit preview{-1, -1, -1, -1};  // what the buyer may try on

  int templateId() const { return tmpl ? tmpl->id : -1; }
  bool isType(int type) const { return tmpl && tmpl->type == type; }
  bool isEquipmentType() const;
  bool hasOption(int optionId) const;
  // The value of the last option of that kind.
  std::optional<int> optionValue(int optionId) const;
  void refreshCompareValue();
  ItemPtr clone() const;  // without its options

  // Dots that run around an item box; (x, y) is its centre.
  static void paintUpgradeGlow(Canvas& g, int x, int y, int level);
};
