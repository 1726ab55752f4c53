#pragma once

#include "base/each_second.h"
#include "world/npc/npc_char.h"

class HintPopup;

// The tree on the player's home map whose beans restore HP and MP.
class BeanTree : public NpcChar {
 public:
  BeanTree(int index, int state, int x, int y, int templateId, int avatarId);
  void setUp();  // puts its box on the map

  void update() override;
  void paint(Canvas& g) override;
  int targetHeight() const override { return 70; }

  void takeCount(int beansNow, int most, int seconds);  // as the server tells it: that ends a harvest
  void restartCountdown(int seconds);                   // to the next bean, or to the end of the upgrade
  void startHarvest(int beansLeft, int seconds);        // the beans drop one after the other

  int treeImageId = 0;  // 0: nothing to see yet
  int beans = 0, maxBeans = 0;
  struct Place {
    int x, y;  // from the top left corner of the tree
  };
  std::vector<Place> beanPlaces;
  bool upgrading = false;
  int secondsLeft = 0;
  bool refreshText = false;

 private:
  bool isGrowing() const;
  void updateRequest();
  void updateInfoBox();
  void harvestOne();

  int beansAfterHarvest_ = 0;
  bool harvesting_ = false;
  EachSecond second_;
  bool requestPending_ = false;
  int requestDelay_ = 0;
  std::shared_ptr<HintPopup> infoBox_;
};
