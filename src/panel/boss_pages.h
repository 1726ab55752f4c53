#pragma once

#include "panel/panel_page.h"

class BossNotice;

void openBossMenu(const BossNotice& notice);  // leads the player there

// Bosses that have shown up lately, by name.
class BossGroupPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
};

// When and where one of them did, and who killed it.
class BossNoticePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
};
