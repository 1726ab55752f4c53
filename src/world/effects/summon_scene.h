#pragma once

// A great creature that a player has called to a map: where it stands, and how far it has come.
// It comes and goes in a white flash.
struct SummonScene {
  enum class Phase { None, Arriving, Here, Leaving };
  Phase phase = Phase::None;
  int x = 0, y = 0;
  int mapId = -1, zoneId = 0;
  bool isOtherKind = false;
  bool isDark = false;  // every map is dark while the creature stands on one

  bool isOnThisMap() const;
  bool isThere() const { return phase == Phase::Arriving || phase == Phase::Here; }
  void stand();   // the flash is over, and there it is
  void vanish();  // takes it off the map
};
