#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/input.h"
#include "engine/texture.h"

namespace engine {

// What the engine calls while the program runs, all on one thread.
class Program {
 public:
  virtual ~Program() = default;
  virtual void fixedStep() = 0;                                  // every 20 ms
  virtual void frame(const std::vector<InputEvent>& input) = 0;  // once per displayed frame, before paint
  virtual void paint() = 0;
  virtual void focusChanged(bool gained) = 0;
  virtual void pauseChanged(bool paused) = 0;
  virtual void quitting() = 0;
  virtual int zoom() const = 0;                            // device pixels per game pixel, for scripts
  virtual void clientOrder(const std::string& order) = 0;  // "new", "1", "2" or "remove", from a script
};

struct Settings {
  std::string title = "Vantaro";
  std::string resourceFolder;  // empty: beside the program
  std::string dataFolder;      // empty: the user's own data folder
  int width = 1024, height = 600;
  bool fixedSize = false;  // the size was asked for; the game keeps it
  bool phone = false;
  bool headless = false;     // draws into memory, and only when a picture is asked for
  bool drawsAlways = false;  // headless, but every frame is drawn, for measurements
  std::string script;        // a file of orders to follow, see script.h
};

// Opens window and sound. Tests call this alone; it may be called again with other settings.
void start(const Settings& settings);
void stop();

// Runs until quit; the exit code.
int run(Program& program);

// One order after the other by hand, for tests: steps, then one frame, then a picture.
void stepProgram(Program& program, int fixedSteps, const std::vector<InputEvent>& input = {});
void skipTime(int64_t millis);  // the clock runs ahead, with steps that take less than their time
bool savePicture(Program& program, const std::string& path);
// What `paint` draws on a black screen.
TexturePtr takePicture(const std::function<void()>& paint);

// Where a text stood in the last frame.
struct TextPlace {
  std::string text;
  int x, y, w, h;
};
const std::vector<TextPlace>& paintedTexts();

}  // namespace engine
