/*
 * Builds an option from the number of a kind and a value, and makes its text.
 */
#include "world/item/item_stat.h"

#include "base/game_util.h"
#include "net/option_id.h"
#include "world/game_tables.h"

ItemStat::ItemStat(int optionId, int value) : param(value) {
  if (optionId == OptionId::HP_THOUSANDS || optionId == OptionId::KI_THOUSANDS) {
    // Changed before the lookup, so that the plain kind is found: 5 thousand HP become HP with
    // 5000.
    optionId = optionId == OptionId::HP_THOUSANDS ? OptionId::HP : OptionId::KI;
    param = GameUtil::toInt(int64_t{value} * 1000);
  }
  const auto& kinds = GameTables::instance().itemOptions;
  if (optionId >= 0 && optionId < static_cast<int>(kinds.size())) tmpl = kinds[optionId];
}

std::string ItemStat::valueText() const {
  if (!tmpl) return "";
  const bool isMarked = tmpl->name.starts_with('$');  // for an option that is there or not
  // isMarked counts as 0 or 1, so substr drops just the leading mark.
  return GameUtil::replace(tmpl->name.substr(isMarked), "#", std::to_string(param));
}

std::string ItemStat::plainText() const { return tmpl ? GameUtil::replace(tmpl->name, "$", "") : ""; }
