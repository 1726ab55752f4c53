#pragma once

#include <array>
#include <string>

#include "base/client.h"

// What the game says by itself, by name: TextTable::instance().captionOk.
// All are empty until the first load.
class TextTable {
 public:
  static TextTable& instance() { return perClient<TextTable>(); }

#define TEXT(name, ...) std::string name;
#define TEXT_LIST(name, count, ...) std::array<std::string, count> name;
#include "texts/texts.inc"
#undef TEXT
#undef TEXT_LIST

  using TwoLines = std::array<std::string, 2>;
  std::array<TwoLines, 4> mainTabs, discipleTabs;
  std::array<TwoLines, 5> mainTabsWithClan;
  std::array<TwoLines, 3> discipleTabsShort;
  std::array<std::string, 3> raceNames;
  std::array<std::array<std::string, 3>, 3> defaultCharNames;  // by race

  int regionIndex = 0;  // 0 home; 2: no phone numbers as account names, other ways to pay

  bool isLoaded = false;

  // Fills the table anew; the texts are the same in every region.
  void load(int region);
};
