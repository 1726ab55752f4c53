#pragma once

#include "panel/panel_page.h"

// The zones of the map and how full they are.
class ZonePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void goBack() override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};
