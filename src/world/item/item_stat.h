#pragma once

#include <memory>
#include <string>

// One kind of option that items can carry.
struct ItemStatTemplate {
  int id = 0;
  std::string name;  // "#" stands for the value; a leading "$" marks a text without one
};

// One option of one item.
struct ItemStat {
  ItemStat() = default;
  // Looks the kind up; two kinds count in thousands and become their plain twin.
  ItemStat(int optionId, int value);

  int id() const { return tmpl ? tmpl->id : -1; }
  std::string valueText() const;  // the kind's text with the value in it
  std::string plainText() const;  // the kind's text without its marks

  std::shared_ptr<const ItemStatTemplate> tmpl;  // none for an unknown kind
  int param = 0;
  int requiredLevel = 0;  // of a collection card
};
