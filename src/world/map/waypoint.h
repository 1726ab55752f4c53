#pragma once

#include <cstdint>
#include <memory>
#include <string>

class HintPopup;

// An exit of the map: a rectangle with a label that walks the player there, or asks the server to go through.
class Waypoint : public std::enable_shared_from_this<Waypoint> {
 public:
  int minX = 0, minY = 0, maxX = 0, maxY = 0;  // game pixels, edges included
  bool isEntry = false;                        // passed by a request while the character stands in it
  bool isRaceGate = false;                     // of a race's home
  std::shared_ptr<HintPopup> label;

  // Puts the gate and its label into their lists, unless the map hides it.
  static void add(int minX, int minY, int maxX, int maxY, bool isEntry, bool isRaceGate,
                  const std::string& name);

  void requestPassage() const;  // asks the server to let the player through

 private:
  bool isHiddenHere() const;
  void addLabel(const std::string& name);
  void walkTo(int y) const;
  void walkThrough();
  void enter();
};
