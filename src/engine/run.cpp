/*
 * Opens SDL with either a window or a surface in memory, then drives a Program through fixed
 * steps, input, frames and painting. The functions share the one Window that window() returns, so
 * start must come before run, stepProgram or the picture functions, and stop releases what start
 * made. In run, each turn of the loop carries out the steps that are due, gathers input from SDL
 * and from the script, hands it to the program, paints if a step has passed, and sleeps. Tests use
 * stepProgram instead, which goes the same way without sleeping.
 */
#include "engine/run.h"

#include <SDL.h>
#include <SDL_image.h>
#include <SDL_ttf.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <thread>
#include <utility>

#include "engine/files.h"
#include "engine/key_names.h"
#include "engine/platform.h"
#include "engine/script.h"
#include "engine/secrets.h"
#include "engine/window.h"

namespace engine {
namespace {

using Clock = std::chrono::steady_clock;
constexpr std::chrono::milliseconds STEP_TIME{20};
constexpr int MOST_STEPS_PER_FRAME = 10;  // after a long pause the game does not run to catch up

// When the link can't be read, "." stands for the folder the program was started from.
std::string programFolder() {
  std::error_code error;
  const auto path = std::filesystem::read_symlink("/proc/self/exe", error);
  return error ? "." : path.parent_path().string();
}

// An unset and an empty XDG_DATA_HOME count the same. With HOME=/home/me the result is
// /home/me/.local/share/vantaro; without HOME it is relative to the current folder.
std::string userDataFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return (data && *data ? data : std::string(home ? home : ".") + "/.local/share") + "/vantaro";
}

// SDL falls back to drivers that show nothing.
bool hasDisplay() {
  // Needs a successful SDL_Init: before that the driver's name is null, and a string_view can't be
  // made from null.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

// OpenGL that the processor draws costs four times as much as SDL's own software renderer.
bool isImitatedCard() {
  constexpr unsigned renderer = 0x1F01;
  using GetString = const unsigned char* (*)(unsigned);
  const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  // A renderer that doesn't use OpenGL leaves no current context. The name then stays null and the
  // card counts as a real one.
  const auto* name = SDL_GL_GetCurrentContext() && getString ? getString(renderer) : nullptr;
  if (!name) return false;
  const std::string_view text = reinterpret_cast<const char*>(name);
  // The names of Mesa's two renderers that work on the processor.
  return text.find("llvmpipe") != text.npos || text.find("softpipe") != text.npos;
}

// Tries SDL's preferred renderer first and the software renderer second. The card can be judged
// only after the first renderer exists, because its OpenGL context is what isImitatedCard asks.
void openWindow(const Settings& settings) {
  if (!hasDisplay()) throw std::runtime_error("No display: the game needs one to show its window");
  Window& w = window();
  w.window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              settings.width, settings.height, 0);
  if (!w.window) throw std::runtime_error(std::string("No window: ") + SDL_GetError());
  w.renderer = SDL_CreateRenderer(w.window, -1, SDL_RENDERER_PRESENTVSYNC);
  if (w.renderer && isImitatedCard()) {
    // A window can have only one renderer, so this one must go before the software renderer is
    // created.
    SDL_DestroyRenderer(w.renderer);
    w.renderer = nullptr;
  }
  if (!w.renderer) {
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // straight into the window
    w.renderer = SDL_CreateRenderer(w.window, -1, SDL_RENDERER_SOFTWARE);
  }
  if (!w.renderer) throw std::runtime_error(std::string("Nothing to draw with: ") + SDL_GetError());
  SDL_GetRendererOutputSize(w.renderer, &w.width, &w.height);
}

// Call this after each new renderer: the limits and the blend mode belong to the renderer, not to
// the window.
void readRenderer() {
  Window& w = window();
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(w.renderer, &info);
  // Zero means that the renderer names no limit, or that the query failed and left info zeroed.
  w.largestTexture = info.max_texture_width > 0 ? info.max_texture_width : 8192;
  w.isSoftware = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
  // SDL starts with no blending, and half-transparent fills would then cover what is below them.
  SDL_SetRenderDrawBlendMode(w.renderer, SDL_BLENDMODE_BLEND);
}

// Gives nothing for events that the program has no use for, so readEvents can drop them.
std::optional<InputEvent> translate(const SDL_Event& event) {
  InputEvent input{};
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      input.kind = event.type == SDL_KEYDOWN ? InputEvent::Kind::keyDown : InputEvent::Kind::keyUp;
      input.key = keyName(event.key.keysym.sym, event.key.keysym.scancode);
      // The Command or Windows key counts as control too.
      input.control = event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI);
      input.shift = event.key.keysym.mod & KMOD_SHIFT;
      input.repeated = event.key.repeat != 0;
      // Only the press turns into a paste; letting go of "v" still arrives as an ordinary keyUp.
      if (input.kind == InputEvent::Kind::keyDown && input.control && input.key == "v") {
        input.kind = InputEvent::Kind::paste;
        input.text = clipboardText();
      }
      return input;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT && event.button.button != SDL_BUTTON_RIGHT)
        return std::nullopt;
      input.kind =
          event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::Kind::pointerDown : InputEvent::Kind::pointerUp;
      input.x = event.button.x;
      input.y = event.button.y;
      input.button = event.button.button == SDL_BUTTON_RIGHT ? 1 : 0;
      return input;
    case SDL_MOUSEMOTION:
      input.kind = InputEvent::Kind::pointerMove;
      input.x = event.motion.x;
      input.y = event.motion.y;
      return input;
    case SDL_MOUSEWHEEL:
      input.kind = InputEvent::Kind::wheel;
      input.wheel = event.wheel.y;
      // The position is that of the pointer now, not at the moment the wheel turned.
      SDL_GetMouseState(&input.x, &input.y);
      return input;
    default:
      return std::nullopt;
  }
}

// Empties SDL's queue into the input of one frame. Focus, pause and size are handled at once and
// so reach the program before its frame call.
void readEvents(Program& program, std::vector<InputEvent>& input) {
  Window& w = window();
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) quit();
    if (event.type == SDL_WINDOWEVENT) {
      const auto what = event.window.event;
      if (what == SDL_WINDOWEVENT_SIZE_CHANGED) SDL_GetRendererOutputSize(w.renderer, &w.width, &w.height);
      if (what == SDL_WINDOWEVENT_FOCUS_GAINED) program.focusChanged(true);
      if (what == SDL_WINDOWEVENT_FOCUS_LOST) program.focusChanged(false);
    }
    if (event.type == SDL_APP_WILLENTERBACKGROUND) program.pauseChanged(true);
    if (event.type == SDL_APP_DIDENTERFOREGROUND) program.pauseChanged(false);
    // Typing gets the first look: an event it takes must not arrive a second time as a key.
    if (readTyping(event, input)) continue;
    if (auto known = translate(event)) input.push_back(std::move(*known));
  }
  // Works on the whole list, so it has to wait until the queue is empty.
  putWordsBeforeKeys(input);
}

void quitLibraries() {
  TTF_Quit();
  IMG_Quit();
  SDL_Quit();
}

void paintFrame(Program& program) {
  beginFrame();
  program.paint();
  endFrame();
}

// An empty path means no script. A missing file or a faulty line throws, which ends run before its
// first step.
std::optional<Script> readScript(const std::string& path) {
  if (path.empty()) return std::nullopt;
  const auto bytes = readFile(path);
  if (!bytes) throw std::invalid_argument("no such script: " + path);
  return Script(std::string(bytes->begin(), bytes->end()));
}

// While a script looks for texts every picture is drawn, even if the window is hidden.
bool isLookedAt() {
  const Window& w = window();
  return !w.window || w.recordTexts ||
         !(SDL_GetWindowFlags(w.window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

}  // namespace

// The one instance, made at the first call. Everything in the engine that asks for the window
// shares it.
Window& window() {
  static Window window;
  return window;
}

// May be called again for another size. The renderer goes before the surface, since it draws into
// that surface.
void useMemory(int width, int height) {
  Window& w = window();
  if (w.renderer) SDL_DestroyRenderer(w.renderer);
  if (w.memory) SDL_FreeSurface(w.memory);
  w.memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  w.renderer = SDL_CreateSoftwareRenderer(w.memory);
  w.width = width;
  w.height = height;
  readRenderer();
}

void start(const Settings& settings) {
  std::signal(SIGPIPE, SIG_IGN);  // else the program would end with whoever reads its output
  // Releases what an earlier start has opened; without a renderer it does nothing. It must come
  // before the Window is reset below, or the handles would be lost.
  stop();
  // After a stuck sound, stop leaves the libraries open; they are closed here as soon as the sound
  // has ended.
  if (endStuckSound()) quitLibraries();
  Window& w = window();
  w = {};
  w.settings = settings;
  if (w.settings.resourceFolder.empty()) w.settings.resourceFolder = programFolder();
  if (w.settings.dataFolder.empty()) w.settings.dataFolder = userDataFolder();
  if (!makeFolder(w.settings.dataFolder)) logError("Nothing can be kept in " + w.settings.dataFolder);
  phone() = {};
  phone().isPhone = settings.phone;

  // SDL reads both variables when it starts video and sound, so they must be set before that.
  if (settings.headless) {
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
  } else {
    checkSessionBus();
  }
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "nearest");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else long words of an input method come in pieces
  if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("No display: ") + SDL_GetError());
  IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
  TTF_Init();
  if (settings.headless) {
    useMemory(settings.width, settings.height);
    // Usually off without a window; takePicture turns drawing on for its own picture.
    w.drawing = settings.drawsAlways;
  } else {
    openWindow(settings);
    readRenderer();
  }
  // The orders `until` and `tap TEXT` search these texts.
  w.recordTexts = settings.headless || !settings.script.empty();
  startTyping();
  openSound(settings.headless ? 128 : 1024);  // closing waits until two such buffers are played
}

void stop() {
  Window& w = window();
  // The renderer is the sign that something is open, so a second stop does nothing.
  if (!w.renderer) return;
  SDL_DestroyRenderer(w.renderer);
  if (w.window) SDL_DestroyWindow(w.window);
  if (w.memory) SDL_FreeSurface(w.memory);
  w.renderer = nullptr;
  w.window = nullptr;
  w.memory = nullptr;
  // The sound has to be closed before SDL is, and only closeSound shows whether it is stuck.
  closeSound();
  if (!w.isSoundStuck) quitLibraries();
}

int run(Program& program) {
  Window& w = window();
  std::optional<Script> script = readScript(w.settings.script);
  std::vector<InputEvent> input;
  auto stepped = Clock::now() - MOST_STEPS_PER_FRAME * STEP_TIME;  // the first picture waits for no step
  while (!w.quit) {
    const auto frameStart = Clock::now();
    // At a game speed of 2 a step is due every 10 ms, and a frame may run up to 20 steps instead
    // of 10.
    const Clock::duration pace = Clock::duration(STEP_TIME) / w.gameSpeed;
    int steps = 0;
    for (; stepped + pace <= frameStart && steps < MOST_STEPS_PER_FRAME * w.gameSpeed;
         stepped += pace, steps++) {
      program.fixedStep();
    }
    // At the limit the remaining debt is dropped. After a pause of 3 seconds 150 steps are due at
    // normal speed: 10 run and the other 140 are forgotten.
    if (steps == MOST_STEPS_PER_FRAME * w.gameSpeed) stepped = frameStart;

    input.clear();
    readEvents(program, input);
    if (script) {
      // The script learns how many steps have passed, as it measures its waits in them. Its events
      // follow the player's own.
      for (InputEvent& event : script->advance(program, steps)) input.push_back(std::move(event));
    }
    program.frame(input);
    if (steps > 0 && isLookedAt()) paintFrame(program);  // without a step the picture is still the same
    // Without a frame rate the loop wakes every 20 ms, also at a higher game speed, where several
    // steps then share one frame. With one, the later time counts: at 30 frames a second the 33 ms
    // of the frame outlast the 20 ms of the step.
    auto next = stepped + STEP_TIME;
    if (w.frameRate > 0)
      next = std::max(stepped + pace, frameStart + Clock::duration(std::chrono::seconds(1)) / w.frameRate);
    std::this_thread::sleep_until(next);
  }
  program.quitting();
  return script && script->failed() ? 1 : 0;
}

void stepProgram(Program& program, int fixedSteps, const std::vector<InputEvent>& input) {
  for (int i = 0; i < fixedSteps; i++) {
    program.fixedStep();
    // Nothing sleeps here, so the clock is moved on by the 20 ms that the step stands for.
    skipTime(STEP_TIME.count());
  }
  program.frame(input);
  paintFrame(program);
}

TexturePtr takePicture(const std::function<void()>& paint) {
  Window& w = window();
  const bool before = w.drawing;
  // Drawing may be off without a window; the old value comes back below, even if reading the
  // pixels fails.
  w.drawing = true;
  beginFrame();
  paint();
  SDL_RenderSetClipRect(w.renderer, nullptr);
  // Four bytes a pixel: 1024 by 600 takes 2,457,600. The cast comes first so that the product
  // isn't worked out in int.
  Bytes pixels(static_cast<size_t>(w.width) * w.height * 4);
  // The pixels must be read before endFrame, since SDL doesn't promise what the back buffer holds
  // once it has been shown.
  const bool read =
      SDL_RenderReadPixels(w.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), w.width * 4) == 0;
  endFrame();
  w.drawing = before;
  return read ? createTexture(w.width, w.height, pixels) : nullptr;
}

bool savePicture(Program& program, const std::string& path) {
  const TexturePtr picture = takePicture([&] { program.paint(); });
  if (!picture) return false;
  // The surface below only borrows these bytes, so they must live until it is freed.
  Bytes pixels = picture->pixels();
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      pixels.data(), picture->width(), picture->height(), 32, picture->width() * 4, SDL_PIXELFORMAT_RGBA32);
  const bool saved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
  SDL_FreeSurface(surface);
  return saved;
}

// A reference to the live list, not a copy: a new start empties it.
const std::vector<TextPlace>& paintedTexts() { return window().texts; }

}  // namespace engine
