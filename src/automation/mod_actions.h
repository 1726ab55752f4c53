#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "automation/item_auto.h"
#include "base/client.h"
#include "world/pointers.h"

// The working steps of the automation, and the state of those that walk through the server's menus.
class ModActions {
 public:
  static ModActions& instance() { return perClient<ModActions>(); }

  std::vector<ItemAuto> autoItems;
  int64_t autoItemReadyAt = 0;  // items are used from ten seconds after the first step in the world on
  void restartAutoItems() { autoItemReadyAt = 0; }

  void focusBossStep(bool another);
  static bool isBossTarget(const Char* character);
  void reviveStep();
  void autoItemStep();
  void toggleAutoItem(const Item& item, bool add);
  void setBeanPercent(std::string_view text, bool forMp);
  void setBeanInterval(std::string_view text);
  static std::string beanIntervalText();
  void setStatRaiseTarget(int stat, int owner, std::string_view text);

  // Inner power: rolled until the wanted option comes.
  int innerPowerTarget = -1;    // percent; -1: no roll
  std::string innerPowerName;   // the option that the player chose last
  std::string rolledPowerName;  // the one that the roll waits for
  bool powerCame = false;       // since the last roll
  void chooseInnerPower(int value);
  void endRoll();
  void checkInnerPower(std::string_view text);

  bool wheelChestFull = false;  // of the lucky wheel
};
