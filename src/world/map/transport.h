#pragma once

#include <array>
#include <memory>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "world/pointers.h"

class Canvas;

// A craft that flies down to set a character down or to pick one up, and leaves upward.
class Transport {
 public:
  // `kind`: 0 to 2 the ships of the races, from 3 on the heavy craft. It lands below (x, y).
  Transport(int x, int y, int headPartId, int direction, bool arriving, bool carriesPlayer, int kind);

  int x;
  int y = 5;       // the craft's bottom
  int groundY;     // where it lands
  int headPartId;  // of the one inside
  int direction;   // 1 faces right
  bool arriving;   // brings a character; else it picks one up
  bool carriesPlayer;
  int kind;
  int charId = 0;  // who is carried, when it isn't the player
  bool moving = false;

  struct Shared {
    std::vector<std::shared_ptr<Transport>> transports;
    std::array<ImagePtr, 3> ships;
    ImagePtr heavyShip, heavyShipLanded, crater;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static void add(std::shared_ptr<Transport> transport);
  static void updateAll();
  static bool bringsPlayer();  // one comes down with the own character
  void update();
  void paint(Canvas& g) const;
  void paintHole(Canvas& g) const;

 private:
  bool isHeavy() const { return kind >= 3; }
  void loadImages() const;
  CharPtr passenger() const;
  bool isOnScreen() const;
  void smoke() const;
  void descend();
  void carry() const;
  void touchDown();
  void rise();
  void board();
  void leaveWithPassenger() const;
  void paintOccupant(Canvas& g) const;

  int fallSpeed_ = 1;
  int counter_ = 0;  // steps on the ground, then of the departure
  int goneSteps_ = 0;
  bool descending_ = true, hasLanded_ = false, showsOccupant_ = false;
  bool gone_ = false;
};
