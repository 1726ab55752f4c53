/*
 * Runs the engine's main loop against a listener that writes down what it is told as lines of
 * text. Most tests push SDL events into the queue before the loop starts, let it run for a fixed
 * number of frames and compare the lines. Others watch how the loop ends, how it deals with lost
 * time, and how stopping and starting get along with a sound thread that is stuck.
 */
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <atomic>
#include <fstream>
#include <functional>
#include <stdexcept>
#include <thread>

#include "engine/platform.h"
#include "support/client_test.h"
#include "support/no_game.h"

namespace {

using Lines = std::vector<std::string>;
using Kind = engine::InputEvent::Kind;

// Notes what the engine tells it, and ends after its last frame.
class Listener : public NoGame {
 public:
  explicit Listener(int frames) : framesLeft(frames) {}
  void fixedStep() override { steps++; }
  void frame(const std::vector<engine::InputEvent>& input) override {
    for (const auto& event : input) heard.push_back(textOf(event));
    // The count falls before afterFrame runs, so that on the last frame the hook already sees 0
    // and can hold back events that nobody would hear.
    if (--framesLeft == 0) engine::quit();
    if (afterFrame) afterFrame();
  }
  void focusChanged(bool gained) override { heard.push_back(gained ? "focus" : "no focus"); }
  void pauseChanged(bool paused) override { heard.push_back(paused ? "pause" : "resume"); }
  void quitting() override { heard.push_back("quitting"); }
  Lines heard;
  int framesLeft, steps = 0;
  std::function<void()> afterFrame;

 private:
  // Leaves out whatever is empty or zero. The left button is 0 and so goes unmentioned, as in
  // "press 3,4", while the right one gives "release 5,6 1/0".
  static std::string textOf(const engine::InputEvent& event) {
    const char* const names[] = {"down", "up",      "text",  "composing", "press",
                                 "move", "release", "wheel", "paste"};
    std::string text = names[static_cast<int>(event.kind)];
    for (const std::string& word : {event.key, event.text}) text += word.empty() ? "" : " " + word;
    if (event.x || event.y) text += " " + std::to_string(event.x) + "," + std::to_string(event.y);
    if (event.button || event.wheel)
      text += " " + std::to_string(event.button) + "/" + std::to_string(event.wheel);
    return text + (event.shift ? " shift" : "") + (event.control ? " control" : "") +
           (event.repeated ? " again" : "");
  }
};

SDL_Event key(SDL_EventType type, int code, int modifiers = 0, bool repeated = false) {
  SDL_Event event{};
  event.type = type;
  event.key.keysym.sym = code;
  event.key.keysym.mod = static_cast<Uint16>(modifiers);
  event.key.repeat = repeated;
  return event;
}

SDL_Event written(SDL_EventType type, const char* text) {
  SDL_Event event{};
  event.type = type;
  // The text arrays of both events have the same size in SDL 2, so one sizeof serves for either;
  // longer text is cut off.
  SDL_strlcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, text, sizeof event.text.text);
  return event;
}

SDL_Event button(SDL_EventType type, int which, int x, int y) {
  SDL_Event event{};
  event.type = type;
  event.button.button = static_cast<Uint8>(which);
  event.button.x = x;
  event.button.y = y;
  return event;
}

SDL_Event windowSays(int what) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = static_cast<Uint8>(what);
  return event;
}

struct Window : EngineTest {};

TEST_F(Window, TellsTheGameWhatThePlayerDoes) {
  SDL_SetClipboardText("Bang chủ");
  SDL_Event moved{}, turned{}, hidden{}, shown{};
  moved.type = SDL_MOUSEMOTION;
  moved.motion.x = 7;
  moved.motion.y = 8;
  turned.type = SDL_MOUSEWHEEL;
  turned.wheel.y = -2;
  hidden.type = SDL_APP_WILLENTERBACKGROUND;
  shown.type = SDL_APP_DIDENTERFOREGROUND;
  // Each event stands beside the line it must cause; nullptr means that it has to pass unheard, as
  // the middle button does. Focus and pause have callbacks of their own, while input arrives
  // together in frame(), so they stand first.
  const std::pair<SDL_Event, const char*> rows[] = {
      {windowSays(SDL_WINDOWEVENT_FOCUS_LOST), "no focus"},
      {windowSays(SDL_WINDOWEVENT_FOCUS_GAINED), "focus"},
      {hidden, "pause"},
      {shown, "resume"},
      {key(SDL_KEYDOWN, SDLK_2, KMOD_LSHIFT), "down 2 shift"},
      {key(SDL_KEYDOWN, SDLK_KP_ENTER, 0, true), "down return again"},
      {key(SDL_KEYUP, SDLK_F2), "up f2"},
      {key(SDL_KEYDOWN, SDLK_v, KMOD_RCTRL), "paste v Bang chủ control"},
      {button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 3, 4), "press 3,4"},
      {button(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, 5, 6), "release 5,6 1/0"},
      {button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_MIDDLE, 5, 6), nullptr},
      {moved, "move 7,8"},
      {turned, "wheel 0/-2"},
  };
  // Events that were left over from opening the window would otherwise mix with those below.
  SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
  Lines expected;
  for (auto [event, line] : rows) {
    SDL_PushEvent(&event);
    if (line) expected.push_back(line);
  }
  expected.push_back("quitting");
  Listener game(1);
  EXPECT_EQ(engine::run(game), 0);
  EXPECT_EQ(game.heard, expected);
}

// As ibus and fcitx send it with Unikey.
TEST_F(Window, TellsWhatIsWrittenInItsOrder) {
  // An empty composition tells that the word before it is over.
  const SDL_Event next = written(SDL_TEXTEDITING, "");
  const auto key = [](int code) { return ::key(SDL_KEYDOWN, code); };
  const auto word = [](const char* text) { return written(SDL_TEXTEDITING, text); };
  const auto done = [](const char* text) { return written(SDL_TEXTINPUT, text); };
  // A key followed by its text is heard as one event, "down a A". Around a composed word the text
  // goes first: in the slow frame Return is pushed before anything else and still heard last, so
  // that it can't send off a line whose words are yet to come.
  const struct {
    const char* what;
    std::vector<SDL_Event> events;
    Lines heard;
  } cases[] = {
      {"a key", {key(SDLK_a), done("A"), key(SDLK_b), done("b")}, {"down a A", "down b b"}},
      {"Return ends a word",
       {word("tẽt"), key(SDLK_RETURN), ::key(SDL_KEYUP, SDLK_RETURN), done("text"), next},
       {"composing tẽt", "text text", "composing", "down return", "up return"}},
      {"Shift ends none",
       {word("ba"), key(SDLK_LSHIFT), done("ba@")},
       {"composing ba", "down shift", "text ba@"}},
      {"a whole line in one slow frame",
       {key(SDLK_RETURN), word("xin"), done("xin "), word("chào"), done("chào"), next},
       {"composing xin", "text xin ", "composing chào", "text chào", "composing", "down return"}},
      {"two Backspaces, one for the word", {key(SDLK_BACKSPACE), next}, {"composing", "down backspace"}},
  };
  for (const auto& [what, events, heard] : cases) {
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    engine::Settings settings;
    settings.headless = true;
    settings.dataFolder = dataFolder();
    // A fresh start for each case keeps a half-written word from reaching the next one.
    engine::start(settings);
    for (SDL_Event event : events) SDL_PushEvent(&event);
    Listener game(1);
    engine::run(game);
    game.heard.pop_back();  // it quits
    EXPECT_EQ(game.heard, heard) << what;
  }
}

TEST_F(Window, AWordThatTheGameHasEndedComesOnce) {
  engine::startWords({});
  const auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
  SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
  push(written(SDL_TEXTEDITING, "vn"));
  Listener game(4);
  game.afterFrame = [&] {
    engine::stopWords();  // the player has gone on to the password
    engine::startWords({});
    // Frames one to three each push "vn" for the frame after them, but only two are heard: one is
    // taken for the word that stopWords has already ended. The same text must count again after
    // that.
    if (game.framesLeft > 0) push(written(SDL_TEXTINPUT, "vn"));
  };
  engine::run(game);
  EXPECT_EQ(game.heard, (Lines{"composing vn", "text vn", "text vn", "quitting"}));
}

TEST_F(Window, AfterAPauseTheGameDoesNotRunToCatchUp) {
  constexpr int pause = 1000, aStep = 20, atOnce = 10;
  Uint64 pauseEnd = 0;
  // The first frame sleeps for a second, which is worth 50 steps of 20 ms. The count starts anew
  // after the sleep, and at most 10 steps may make up for it, one more for rounding and those that
  // fall due in the time since: with 100 ms that is 10 + 1 + 5 = 16.
  Listener game(6);
  game.afterFrame = [&] {
    if (pauseEnd != 0) return;
    SDL_Delay(pause);
    pauseEnd = SDL_GetTicks64();
    game.steps = 0;
  };
  engine::run(game);
  EXPECT_LE(game.steps, atOnce + 1 + static_cast<int>(SDL_GetTicks64() - pauseEnd) / aStep);
}

TEST_F(Window, ItsCrossEndsTheGame) {
  SDL_Event closed{};
  closed.type = SDL_QUIT;
  SDL_PushEvent(&closed);
  Listener game(20);
  engine::run(game);
  // One frame still runs after the request to close, so 20 becomes 19.
  EXPECT_EQ(game.framesLeft, 19);
}

TEST_F(Window, ClosesThoughTheSoundServiceHangs) {
  struct Service {
    std::atomic<bool> hangs, isAsked;
  };
  static Service service;  // the sound's thread outlives the test
  service.hangs = true;
  service.isAsked = false;
  const auto play = [](void* asked, Uint8*, int) {
    auto& service = *static_cast<Service*>(asked);
    service.isAsked = true;
    // Blocks the mixer's thread for as long as `hangs` is true, the way a dead sound service
    // would.
    service.hangs.wait(true);
  };
  Mix_SetPostMix(play, &service);
  // stop() has to meet a thread that is already stuck, so this waits up to about ten seconds for
  // the callback to be entered.
  for (int i = 0; i < 10'000 && !service.isAsked; i++) SDL_Delay(1);
  engine::stop();
  // SDL_mixer answers with the number of times that the device has been opened, 0 when it is
  // closed.
  const auto timesOpen = [] { return Mix_QuerySpec(nullptr, nullptr, nullptr); };
  EXPECT_EQ(timesOpen(), 1) << "a thread of its own still waits";

  // Frees the stuck thread while start() is under way. Had start() not waited, `hangs` would still
  // be true when it returns.
  std::thread recovery([] {
    SDL_Delay(200);
    service.hangs = false;
    service.hangs.notify_all();
  });
  engine::Settings settings;
  settings.headless = true;
  settings.dataFolder = dataFolder();
  engine::start(settings);
  EXPECT_FALSE(service.hangs) << "the next start waits for that thread";
  EXPECT_EQ(timesOpen(), 1);
  recovery.join();
  Mix_SetPostMix(nullptr, nullptr);  // it would outlive the device, and hold the sound of the next test
}

TEST_F(Window, ClosesWithAnErrorWhenItsScriptFails) {
  engine::Settings settings;
  settings.headless = true;
  settings.dataFolder = dataFolder();
  settings.script = dataFolder() + "/script.txt";
  Listener game(50);
  engine::start(settings);
  // The script is read by run() and not by start(): the first run finds no file, and the second,
  // without another start, finds the one written in between.
  EXPECT_THROW(engine::run(game), std::invalid_argument) << "there is none";
  std::ofstream(settings.script) << "wait 1\ntap nowhere\nwait 1000";
  testing::internal::CaptureStderr();
  EXPECT_EQ(engine::run(game), 1);
  testing::internal::GetCapturedStderr();
  // Frames are left over, so it was the failed script that ended the loop and not the listener.
  EXPECT_GT(game.framesLeft, 0);
}

}  // namespace
