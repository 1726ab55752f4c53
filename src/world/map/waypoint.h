#pragma once

#include <memory>
#include <string>

#include "ui/widgets/action_listener.h"

class HintPopup;

// An exit of the map: a rectangle with a label that walks the player there, or asks the server to go through.
class Waypoint : public ActionListener {
 public:
  int minX = 0, minY = 0, maxX = 0, maxY = 0;  // game pixels, edges included
  bool isEntry = false;     // passed by a request while the character stands in it
  bool isRaceGate = false;  // of a race's home; decides which request
  std::shared_ptr<HintPopup> label;

  // Puts the gate and its label into their lists, unless the map hides it.
  static void add(int minX, int minY, int maxX, int maxY, bool isEntry, bool isRaceGate, const std::string& name);
  void perform(int actionId, const ActionParam& param) override;  // 1 walks there, 2 enters
};
