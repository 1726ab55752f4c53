#pragma once

#include <vector>

#include "engine/platform.h"
#include "engine/run.h"

// A program that does nothing, to see what the engine tells it.
class NoGame : public engine::Program {
 public:
  void fixedStep() override {}
  void frame(const std::vector<engine::InputEvent>&) override {}
  void paint() override {}
  void focusChanged(bool) override {}
  void pauseChanged(bool) override {}
  void quitting() override {}
  int zoom() const override { return 2; }
  void clientOrder(const std::string&) override {}
};

// Whether the engine ends with this frame.
inline bool isQuitting() {
  struct OneFrame : NoGame {
    void frame(const std::vector<engine::InputEvent>&) override {
      isPlayed = true;
      engine::quit();
    }
    bool isPlayed = false;
  } next;
  engine::run(next);
  return !next.isPlayed;
}
