#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

#include "base/client.h"
#include "engine/input.h"
#include "graphics/canvas.h"

// Drives one client: fixed steps, input, network and paint, and what the whole program tells it.
class Main {
 public:
  static Main& instance() { return perClient<Main>(); }

  void create();     // right after the client was made
  void fixedStep();  // every 20 ms; the tenth one sets the client up
  void guiStep(const std::vector<engine::InputEvent>& input, bool isShown);  // once per frame
  void paint();
  void focusStep();  // the window has gained the focus

  // Drops downloaded data of another version or another zoom.
  void checkVersion(bool versionChanged);

  Canvas g;
  int screenLevel = 0;  // 1: the small window

 private:
  void setUp();
  void loadSharedImages();
  void pollInput(const std::vector<engine::InputEvent>& input);
  void handOver();
  void take(const engine::InputEvent& event);
  void pressKey(const engine::InputEvent& event);
  void movePointer(const engine::InputEvent& event);
  void letGoOfInput();

  int warmupSteps_ = 0;
  bool setupDone_ = false;
  int64_t focusTime_ = 0;
  std::deque<engine::InputEvent> input_;  // not yet handed over
  bool waitsForStep_ = false;             // the game has not yet made a step with the last input
  bool pointerHeld_ = false;
  int pointerX_ = 0, pointerY_ = 0;
};
