#pragma once

#include <memory>
#include <string>
#include <vector>

#include "panel/panel_page.h"
#include "world/pointers.h"

class Command;

// The goods of a shop, or, in the shop where players sell, the offers of all players and the own ones.
class ShopPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  void update() override;
  Action choice(int row) override;
  bool passEnd(int direction) override;
  bool bringsMore() const override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  using Commands = std::vector<std::shared_ptr<Command>>;

  const std::vector<ItemPtr>& items() const;
  bool isMarket() const;  // players sell here
  bool isOwnOffers() const;
  std::string pageText() const;
  Commands buyCommands(const ItemPtr& item, int row) const;
  Commands offerCommands(const ItemPtr& item) const;

  struct Price {
    const std::shared_ptr<class Image>& icon;
    std::string text;
    const class TextFont& font;
  };
  std::vector<Price> prices(const Item& item) const;
  void paintPrices(Canvas& g, const Item& item, int row, int y) const;
  void paintPullHint(Canvas& g) const;
};
