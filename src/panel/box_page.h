#pragma once

#include "panel/panel_page.h"

// What the player has stored in the box.
class BoxPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  int rows() const override;
  int pages() const override;
  void updateKeys() override;
  bool usesSideKeys() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};
