#pragma once

#include <memory>
#include <vector>

#include "core/client.h"
#include "graphics/image.h"

class Canvas;

// A craft that flies down to set a character down or to pick one up, and leaves upward.
class Transport {
 public:
  // `kind`: 0 to 2 the ships of the races, from 3 on the heavy craft.
  Transport(int x, int y, int headPartId, int direction, bool arriving, bool carriesPlayer, int kind);

  int x, y;         // y is the craft's bottom
  int groundY = 0;  // where it lands
  int headPartId;   // of the one inside
  int direction;    // 1 faces right
  bool arriving;    // brings a character; else it picks one up
  bool carriesPlayer;
  int kind;
  int charId = 0;   // who is carried, when it isn't the player
  int fallSpeed = 1;
  int counter = 0;
  bool descending = true, rising = false, moving = false, showOccupant = false, landed = false;
  bool crashed = false, soundStarted = false;
  int goneCounter = 0;

  struct Shared {
    std::vector<std::shared_ptr<Transport>> transports;
    std::vector<ImagePtr> ships;  // 5 slots, loaded on first need
    ImagePtr crater;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static void add(std::shared_ptr<Transport> transport);
  void update();
  void paint(Canvas& g) const;
  void paintHole(Canvas& g) const;
};
