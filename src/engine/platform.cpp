/*
 * Answers what the game asks of the machine: window size, time, clipboard, links and log. Most of
 * it reads or changes the shared window state, which the code that runs the frames uses too. The
 * clock joins one reading of the wall clock with the time since boot, and can be held or moved
 * forward.
 */
#include "engine/platform.h"

#include <SDL.h>
#include <time.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>

#include "engine/run.h"
#include "engine/step_clock.h"
#include "engine/utf8.h"
#include "engine/window.h"

namespace engine {
namespace {

// Milliseconds. A stoppedAt of 0 means that the clock runs.
std::atomic<int64_t> stoppedAt = 0, skipped = 0;

int64_t bootMillis() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return time.tv_sec * 1000LL + time.tv_nsec / 1000000;
}

// Names that a server chose must not command the terminal.
std::string printable(std::string_view line) {
  std::string result;
  for (size_t at = 0; at < line.size();) {
    const char32_t character = nextCharacter(line, at);
    const bool isControl = character < 0x20 || (character >= 0x7F && character < 0xA0);
    // A line break becomes '?' too, so one call writes one line.
    appendUtf8(result, isControl ? '?' : character);
  }
  return result;
}

}  // namespace

int screenWidth() { return window().width; }
int screenHeight() { return window().height; }

void setWindowSize(int width, int height) {
  Window& w = window();
  if (w.settings.phone || w.settings.fixedSize) return;
  if (w.window) {
    SDL_SetWindowSize(w.window, width, height);
    // Asked from the renderer, because its pixels can be more than the units of the window size.
    SDL_GetRendererOutputSize(w.renderer, &w.width, &w.height);
  } else if (width != w.width || height != w.height) {
    useMemory(width, height);
  }
}

void setFullScreen(bool on) {
  Window& w = window();
  if (!w.window) return;
  SDL_SetWindowFullscreen(w.window, on && !w.settings.phone ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  SDL_GetRendererOutputSize(w.renderer, &w.width, &w.height);
}

void setFrameRate(int framesPerSecond) { window().frameRate = framesPerSecond; }

void setGameSpeed(int times) { window().gameSpeed = times; }
int gameSpeed() { return window().gameSpeed; }

int64_t epochMillis() {
  using namespace std::chrono;
  // Taken once, at the first call, so a later change of the wall clock does not make the game's
  // time jump.
  static const int64_t start =
      duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() - bootMillis();
  // Read once, as another thread could set it to 0 between the test and the use.
  const int64_t stopped = stoppedAt;
  return start + (stopped != 0 ? stopped : bootMillis()) + skipped;
}

// Time since boot goes on while the clock is held: stopped at 5000 and released at 8000, it jumps
// by 3000. Stopping again while stopped moves the held time to now.
void stopClock(bool stops) { stoppedAt = stops ? bootMillis() : 0; }
void skipTime(int64_t millis) { skipped += millis; }

std::string clipboardText() {
  // The text belongs to the caller and must go back through SDL_free. Null becomes an empty
  // string.
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

bool openLink(const std::string& url) {
  const bool isWeb = url.starts_with("http://") || url.starts_with("https://");
  const bool isPlain = std::ranges::all_of(url, [](char c) { return c > ' ' && c != 0x7F; });
  if (!isWeb || !isPlain) {
    logError("Refused to open a link that is no web address");
    return false;
  }
  // Without a screen the link is only logged, and counts as opened.
  if (window().settings.headless) {
    log("Link: " + url);
    return true;
  }
  return SDL_OpenURL(url.c_str()) == 0;
}

void quit() { window().quit = true; }

Phone& phone() {
  static Phone phone;
  return phone;
}

void showKeyboard(const std::string&, bool, bool) {
  SDL_StartTextInput();
  // Stays false on a desktop, where no keyboard covers the screen.
  phone().keyboardVisible = phone().isPhone;
}

void hideKeyboard() { phone().keyboardVisible = false; }

void log(const std::string& line) { std::fprintf(stdout, "%s\n", printable(line).c_str()); }
void logError(const std::string& line) { std::fprintf(stderr, "%s\n", printable(line).c_str()); }

}  // namespace engine
