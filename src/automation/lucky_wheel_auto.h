#pragma once

#include <cstdint>
#include <vector>

#include "automation/wheel_slot.h"
#include "core/client.h"
#include "core/screen.h"

// The lucky wheel: balls circle beside the player, who picks some, spins and wins; or lets the client do it.
class LuckyWheelAuto : public Screen {
 public:
  static LuckyWheelAuto& instance() { return perClient<LuckyWheelAuto>(); }

  bool autoOn = false, stopRequested = false;
  std::vector<WheelSlot> slots;
  int state = 0;  // 0 orbiting, 1 picking, 2 spinning, 3 prizes received, 4 revealing, 5 prizes fly

  void open(const std::vector<int>& icons, int currency, int price, int ticketTemplate);
  void showPrizes(const std::vector<int>& icons);
  void pickSlot(int index);
  void pressButton(int index);  // 0 spin, 1 close, 2 automatic
  void spinOrNextRound();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  bool takesShortcutDigits() const override { return true; }
  void paint(Canvas& g) override;
};
