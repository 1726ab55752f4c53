#pragma once

#include <string>

#include "base/process.h"
#include "engine/run.h"

// The game as the engine runs it: steps, feeds and paints one or two clients.
class Program final : public engine::Program {
 public:
  // On these servers, else on those of the stored list. With `log` each client tells what it does.
  explicit Program(const std::string& servers = "", bool log = false);
  ~Program() override;

  void fixedStep() override;
  void frame(const std::vector<engine::InputEvent>& input) override;
  void paint() override;
  void focusChanged(bool gained) override;
  void pauseChanged(bool paused) override;
  void quitting() override;

  int zoom() const override;
  void clientOrder(const std::string& order) override;

 private:
  Process process_;
};
