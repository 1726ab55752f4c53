#include "app/main.h"

#include <string>
#include <string_view>
#include <utility>

#include "app/client_setup.h"
#include "app/gui_scale.h"
#include "app/layers.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/coroutine_runner.h"
#include "base/guarded.h"
#include "base/process.h"
#include "base/record_store.h"
#include "engine/files.h"
#include "engine/platform.h"
#include "engine/renderer.h"
#include "net/requests/open_orders.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "panel/panel_screen.h"
#include "play/mod/chat_words.h"
#include "play/world_screen.h"
#include "ui/chat_text_field.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/input_field.h"
#include "ui/key_map.h"
#include "ui/menu.h"
#include "world/map/tile_map.h"

namespace {

constexpr int WARMUP = 10;

// The window belongs to the first client.
bool ownsWindow() { return !Client::current().isSecond(); }

int gameKeyOf(const engine::InputEvent& event) {
  if (event.shift && event.key == "-") return '_';
  if (event.shift && event.key == "2") return '@';
  return KeyMap::map(event.key);
}

// What it would write in a text field; nothing for Return and the like.
const std::string& textOf(const engine::InputEvent& event) {
  return event.text.empty() && event.key.size() == 1 ? event.key : event.text;
}

// Of a line that somebody writes. At digits, Return and the letters that jump players hammer; but behind a
// line of chat, those letters begin the next one.
bool isLetter(const engine::InputEvent& event) {
  const std::string& text = textOf(event);
  const std::string_view others = ChatTextField::hasJustSent() ? " 0123456789" : " 0123456789wasd";
  return !text.empty() && others.find(text[0]) == std::string_view::npos;
}

// Of a line for which the player has forgotten to open the bar, as "r" does.
bool isOfNextLine(const engine::InputEvent& event) {
  return ChatTextField::hasJustSent() && !InputField::withKeyboard() && isLetter(event) && event.key != "r";
}

// All routines belong to the automation, which waits for its answers by itself.
void runRoutines() {
  const OpenOrders::ByItself automation;
  CoroutineRunner::instance().update();
}

}  // namespace

void Main::create() {
  if (engine::phone().isPhone) {
    engine::setFullScreen(true);
  } else if (ownsWindow()) {
    screenLevel = RecordStore::loadInt("levelScreenKN");
    screenLevel == 1 ? engine::setWindowSize(720, 320) : engine::setWindowSize(1024, 600);
  }
  guarded("ModSettings::startUp", [] {
    ModSettings::instance().startUp();
    ModController::instance().showHelp();
  });
}

void Main::fixedStep() {
  if (warmupSteps_ < WARMUP) warmupSteps_++;
  if (warmupSteps_ < WARMUP) return;
  if (!setupDone_) setUp();
  layers::update();
  runRoutines();
  GameCanvas::instance().noticeTop(true);
  waitsForStep_ = false;
  handOver();
}

void Main::setUp() {
  setupDone_ = true;
  GuiScale::instance().init();
  setUpClient();
  loadSharedImages();
}

void Main::loadSharedImages() {
  guarded("TileMap::loadSharedImages", [] { TileMap::instance().loadSharedImages(); });
  guarded("FramePainter::loadImages", FramePainter::loadImages);
  guarded("TouchButtons::load", [] { WorldScreen::shared().buttons.load(); });
  guarded("PanelScreen::loadImages", PanelScreen::loadImages);
  guarded("Menu::loadImages", Menu::loadImages);
}

void Main::guiStep(const std::vector<engine::InputEvent>& input, bool isShown) {
  if (!setupDone_) return;
  isShown ? pollInput(input) : letGoOfInput();
  const GameCanvas::Layers before = layers::open();
  Session::instance().update();
  SecondSession::instance().update();
  if (layers::open() != before) waitsForStep_ = true;  // then a new text field has the keyboard
}

void Main::pollInput(const std::vector<engine::InputEvent>& input) {
  constexpr int focusPause = 100;  // the click that brings the window to the front is not meant for the game
  if (Clock::currentTimeMillis() - focusTime_ >= focusPause) {
    input_.insert(input_.end(), input.begin(), input.end());
  }
  handOver();
  if (pointerHeld_) GameCanvas::instance().onPointerDrag(pointerX_, pointerY_);
}

// Hands the input to the game in the order in which it came. After a press, and after the end of a tap, the
// rest waits until the game has made a step. A text field takes what is typed at once.
void Main::handOver() {
  while (!waitsForStep_ && !input_.empty()) {
    const engine::InputEvent event = std::move(input_.front());
    input_.pop_front();
    take(event);
  }
}

void Main::take(const engine::InputEvent& event) {
  using Kind = engine::InputEvent::Kind;
  GameCanvas& canvas = GameCanvas::instance();
  if (event.isPress()) {
    canvas.lastInputTime = Clock::currentTimeMillis();
    const bool isWriting = InputField::withKeyboard() && !textOf(event).empty();
    if (canvas.refusesPress(event.repeated, isWriting) || isOfNextLine(event)) {
      if (isLetter(event) && !event.repeated) canvas.rest();  // the whole line is meant for nothing here
      return engine::endWord();                               // or it would bring the letter later
    }
  }
  if (InputField::takeInput(event)) return;
  switch (event.kind) {
    case Kind::keyDown:
      return pressKey(event);
    case Kind::keyUp:
      if (const int key = KeyMap::map(event.key)) canvas.onKeyRelease(key);
      return;
    case Kind::wheel:
      return layers::onScrollWheel(event.wheel);
    case Kind::pointerDown:
    case Kind::pointerMove:
    case Kind::pointerUp:
      return movePointer(event);
    default:  // text, while no field has the keyboard
      return;
  }
}

void Main::pressKey(const engine::InputEvent& event) {
  if (event.repeated) return;
  if (const int key = gameKeyOf(event)) {
    GameCanvas::instance().onKeyPress(key);
    waitsForStep_ = true;
  }
  if (engine::phone().isPhone && (event.key == "escape" || event.key == "back")) layers::onBackKey();
}

void Main::movePointer(const engine::InputEvent& event) {
  const Canvas::Shared& screen = Canvas::shared();
  const int notch = MachineSettings::instance().notchShiftActive ? engine::phone().safeAreaLeft : 0;
  pointerX_ = (event.x - notch) / screen.zoom;
  pointerY_ = screen.keyboardOffsetY + event.y / screen.zoom;

  GameCanvas& canvas = GameCanvas::instance();
  if (event.kind == engine::InputEvent::Kind::pointerMove) {
    canvas.onPointerHover(event.x / screen.zoom, event.y / screen.zoom);
  } else if (event.button != 0) {
    return;
  } else if (event.kind == engine::InputEvent::Kind::pointerDown) {
    pointerHeld_ = waitsForStep_ = true;
    canvas.onPointerPress(pointerX_, pointerY_);
  } else if (pointerHeld_) {
    pointerHeld_ = false;
    waitsForStep_ = true;
    canvas.onPointerDrag(pointerX_, pointerY_);  // so that a quick swipe doesn't count as a tap
    canvas.onPointerRelease(pointerX_, pointerY_);
  }
}

// This client is no longer shown, and won't hear when a key or the pointer is released.
void Main::letGoOfInput() {
  input_.clear();
  InputField::endWordOfClient();
  GameCanvas::instance().hideKeyboard();
  GameCanvas::instance().clearKeyHold();
  GameCanvas::instance().goOnResting();
  if (!pointerHeld_) return;
  pointerHeld_ = false;
  GameCanvas::instance().clearPointerEvents();
}

void Main::paint() {
  if (!setupDone_) return;
  MachineSettings& settings = MachineSettings::instance();
  if (settings.hideNotch) {
    settings.notchShiftActive = engine::phone().landscapeLeft;
    engine::setViewOffset(settings.notchShiftActive ? engine::phone().safeAreaLeft : 0, 0);
  }
  layers::paint(g);
  g.reset();
}

void Main::focusStep() {
  if (ownsWindow()) focusTime_ = Clock::currentTimeMillis();
}

void Main::checkVersion(bool versionChanged) {
  const int zoom = Canvas::shared().zoom;
  if (!versionChanged && RecordStore::loadInt("lastZoomlevel") == zoom) return;

  RecordStore::deleteDownloads();
  const std::string& version = ServerProfile::VERSION;
  RecordStore::saveString("GameVersion", version);
  RecordStore::saveInt("lastZoomlevel", zoom);
  RecordStore::saveInt("levelScreenKN", screenLevel);
  if (!ownsWindow()) return;

  engine::makeFolder(RecordStore::musicFolder());
  // The second client uses the downloads of the first, and would delete them if it saw another version.
  RecordStore::saveStringSecond("GameVersion", version);
  RecordStore::saveIntSecond("lastZoomlevel", zoom);
  RecordStore::saveIntSecond("levelScreenKN", screenLevel);
}
