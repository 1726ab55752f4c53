/*
 * Declares the screen of a wheel game, one instance per client, whose steps share their data
 * through members instead of passing it along. `open` takes the icons and the terms of payment,
 * `showPrizes` the icons of the prizes, and `state` tells the inherited update, key and paint
 * hooks which phase is on. The paint helpers are const, so positions and counters have to be moved
 * by the other methods before drawing.
 */
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "base/client.h"
#include "base/coroutine_runner.h"
#include "graphics/image.h"
#include "play/wheel_slot.h"
#include "ui/screen.h"

// The name alone is enough here, as a shared_ptr needs the full type only where the object is
// created.
class EffectImage;

// The lucky wheel: balls circle beside the player, who picks some, spins and wins; or lets the client do it.
// The switch "VQMM" (`startWheel`) opens it by itself.
class LuckyWheelAuto : public Screen {
 public:
  static LuckyWheelAuto& instance() { return perClient<LuckyWheelAuto>(); }
  LuckyWheelAuto();

  enum State { ORBITING, PICKING, SPINNING, PRIZES_CAME, REVEALING, PRIZES_FLY };
  enum Button { SPIN, CLOSE, AUTOMATIC };

  bool autoOn = false;
  std::vector<WheelSlot> slots;
  int state = ORBITING;

  void open(const std::vector<int>& icons, int currency, int price, int ticketTemplate);
  void showPrizes(const std::vector<int>& icons);
  void pickSlot(int index);
  void pressButton(int button);
  void spinOrNextRound();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  struct Point {
    int x, y;
  };
  struct Cost {
    int tickets, balls;  // balls that no ticket pays for
  };
  // Being const, it can't refresh `tickets_` itself.
  Cost cost() const;
  void countTickets();
  void layOutOrbit();
  void moveAlongOrbit();
  void dropPicked();
  void spin();
  void reveal();
  void flyToPlayer();
  void takeTaps();
  void close();
  void resetAuto();
  bool playsAlone(int round) const;
  Routine<> playAlone();
  Point buttonAt(int button) const;
  int panelRestY() const;

  void paintBalls(Canvas& g) const;
  void paintBeam(Canvas& g) const;
  void paintBalance(Canvas& g) const;
  void paintCost(Canvas& g) const;
  void paintPrizes(Canvas& g) const;
  void paintButtons(Canvas& g) const;

  // Valid indices run from 0 to 174, and the points are all (0, 0) until the orbit is laid out.
  static constexpr int ORBIT_POINTS = 175;
  std::array<Point, ORBIT_POINTS> orbit_{};
  std::vector<int> prizes_;
  int currency_ = 0, price_ = 0;
  int ticketTemplate_ = 0, tickets_ = 0;
  int dropLine_ = 0;
  int64_t startAt_ = 0, spinDeadline_ = 0;
  bool requestSent_ = false;
  int round_ = 0;  // counts those that were opened
  bool effectOn_ = false;
  int poseStep_ = 0, effectStep_ = 0;
  int panelY_ = 0, panelSpeed_ = 0;
  // -1 lies outside `Button`, which starts at 0 with SPIN.
  int pressedButton_ = -1;
  std::shared_ptr<EffectImage> beam_, burst_;
  ImagePtr nextImage_, closeImage_;
};
