#pragma once

#include <memory>
#include <vector>

#include "panel/panel_page.h"
#include "world/pointers.h"

class Command;

// What the player wears and carries. The page stands alone, beside another panel or as a tab of one, which
// decides what can be done with an item.
class BagPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  int pages() const override;
  int firstCell() const override;
  void updateKeys() override;
  bool usesSideKeys() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  using Commands = std::vector<std::shared_ptr<Command>>;

  bool isGrid() const;
  int placeOf(int row) const;  // first what is worn, then the bag
  ItemPtr itemOf(int row) const;
  void paintCells(Canvas& g) const;

  Commands commandsFor(const ItemPtr& item, bool isWorn) const;
  void addGifts(Commands& commands, const ItemPtr& item) const;
};
