#pragma once

#include "panel/panel_page.h"
#include "world/pointers.h"

// The things that an NPC is to make into one, and the button that starts it.
class CombinePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

  static void putIn(const ItemPtr& item);
  static void takeOut(const ItemPtr& item);

 private:
  void showMenu(const ItemPtr& item);
  void paintGuide(Canvas& g) const;
  void paintButton(Canvas& g, int row, int y) const;
};
