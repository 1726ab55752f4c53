#pragma once

#include <string>
#include <vector>

#include "base/client.h"
#include "panel/panel_page.h"

struct Zone {
  int id = 0, state = 0, players = 0, maxPlayers = 0;
  std::string topName1, topName2;
  int topRank1 = 0, topRank2 = 0;
};

// The zones of the map and how full they are.
class ZonePage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  static std::vector<Zone>& zones() { return perLogin<std::vector<Zone>>(); }  // as last listed
  void opened() override;
  int rows() const override;
  Action choice(int row) override;
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;
};
