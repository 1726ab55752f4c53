/*
 * Declares the panel page for one side of a trade: the overrides feed the generic row list, while
 * the private paint helpers each draw one special row or caption and the accessors choose the
 * offer that a page works on.
 */
#pragma once

#include <string>
#include <vector>

#include "panel/panel_page.h"
#include "world/pointers.h"

struct Offer;

// What one side of a trade gives: things, money, and the way to the end of it.
class TradePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  bool keepsSelection() const override { return false; }
  void goBack() override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

  static void startOffer(const ItemPtr& item);
  static void addToOffer(const Item& item, int quantity);

 private:
  bool isOwn() const;
  // Both accessors return references, so a result must not be kept longer than the offer it
  // belongs to.
  const Offer& offer() const;
  const std::vector<ItemPtr>& items() const;
  Action choiceBehindThings(int row);
  static void askForLastWord();
  void paintMoney(Canvas& g, int row, int y) const;
  void paintLock(Canvas& g, int row, int y) const;
  void paintAccept(Canvas& g, int row, int y) const;
  void paintButton(Canvas& g, int row, int y, const std::string& caption, const std::string& state) const;
  void paintState(Canvas& g, int y, const std::string& state) const;
  void paintGround(Canvas& g, int y) const;
};
