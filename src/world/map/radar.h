#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/client.h"
#include "core/screen.h"
#include "graphics/image.h"

class InfoEntry;

// The card collection: five cards a page, and what there is to know about the chosen one.
class Radar : public Screen {
 public:
  static Radar& instance() { return perClient<Radar>(); }
  using Entries = std::vector<std::shared_ptr<InfoEntry>>;

  bool showAll = true;  // else only the active cards
  Entries allEntries, activeEntries;
  int collected = 0;
  std::array<int, 5> pageIds{-1, -1, -1, -1, -1};
  int scrollOffset = 0;
  int panelHeight = 0;  // of the description, grows to 80

  void open(Entries entries, int collected);
  void setCounts(int collected) { this->collected = collected; }
  void rebuildActiveList();
  void fillPage();
  void selectSlot(int slot);

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;
};
