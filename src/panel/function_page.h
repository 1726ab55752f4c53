#pragma once

#include "panel/menu_page.h"

// The last tab of the character sheet: everything that has no place of its own.
class FunctionPage : public MenuPage {
 public:
  using MenuPage::MenuPage;

 private:
  std::vector<Row> makeRows() override;
  void paintRow(Canvas& g, const std::string& caption, int row, int y) override;
};
