#pragma once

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
