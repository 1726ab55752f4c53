#pragma once

#include <array>
#include <memory>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "ui/screen.h"

class EffectImage;
class InfoEntry;

// The card collection: five cards a page, and what there is to know about the chosen one.
class Radar : public Screen {
 public:
  static Radar& instance() { return perClient<Radar>(); }
  using Entries = std::vector<std::shared_ptr<InfoEntry>>;

  Radar();
  ~Radar() override;

  bool showAll = true;  // else only the active cards
  Entries allEntries, activeEntries;
  int collected = 0;
  std::array<int, 5> pageIds{-1, -1, -1, -1, -1};
  int scrollOffset = 0;
  int panelHeight = 0;  // of the description, grows to 80

  void openByPlayer();  // asks for the cards when it has none
  void takeCards(Entries entries, int collected);
  void setCounts(int collected) { this->collected = collected; }
  void rebuildActiveList();
  void fillPage();
  void selectSlot(int slot);

  int page() const { return page_; }
  int pageCount() const;
  void moveSelection(int step);  // over the edge of the page to the next one
  void changePage(int step);
  enum Action { ToggleFilter = 0, UseCard = 1, Close = 2 };
  void doAction(int action);

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  struct Pictures;

  const Entries& shownEntries() const { return showAll ? allEntries : activeEntries; }
  void toggleFilter();
  void closeDescription();
  void scrollText(int pixels);
  void updateKeys();
  void updatePointer();
  void dragText();

  void paintFrame(Canvas& g) const;
  void paintCard(Canvas& g) const;
  void paintDescription(Canvas& g) const;
  void paintArrows(Canvas& g) const;
  void paintSlot(Canvas& g, int slot) const;

  std::unique_ptr<Pictures> pictures_;
  std::shared_ptr<InfoEntry> selected_;
  int page_ = 1, slot_ = 2;
  int bob_ = 0;
  int dragY_ = -1;  // where the pointer was in the last step of a drag
  int heldControl_ = -1;
};
