#pragma once

#include "panel/panel_page.h"

// The last tab of the character sheet: everything that has no place of its own.
class FunctionPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  void fire() override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  void openZoneList() const;
  void askToDeleteAccount() const;
};
