#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/run.h"

namespace engine {

// Plays the program as a player would, one order a line; positions in game pixels:
//   wait STEPS              key NAME [STEPS]      client new|1|2|remove
//   until TEXT [STEPS]      type TEXT             shot FILE.png
//   tap X Y | tap TEXT      drag X1 Y1 X2 Y2      quit
class Script {
 public:
  // Throws std::invalid_argument naming the line that is no order.
  explicit Script(const std::string& text);

  // Called once per frame: the input of this frame. `steps` fixed steps have passed since the last.
  std::vector<InputEvent> advance(Program& program, int steps);

  bool done() const { return orders_.empty() && pending_.empty(); }
  bool failed() const { return failed_; }

 private:
  struct Order {
    int line = 0;
    std::string verb, rest;
    int steps = 0;  // left to wait, or to hold the key
  };
  struct Pending {
    int afterSteps;  // counted from the event before
    InputEvent event;
  };

  static void read(Order& order);
  void perform(Program& program, Order& order);
  void press(int x, int y);
  void fail(const Order& order, const std::string& why);

  std::deque<Order> orders_;
  std::deque<Pending> pending_;
  int waited_ = 0;
  bool failed_ = false;
};

}  // namespace engine
