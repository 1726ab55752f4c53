/*
 * Runs the real engine and client without a window and lets a test act as the player. EngineTest
 * starts the engine with its clock stopped and a fresh data folder; ClientTest adds a program, so
 * time passes as the test makes steps. Keys, taps and drags become input events passed to
 * engine::stepProgram(), with a step after them so that the client can act on them. What the
 * client shows is read back from the texts of the last frame, which is also how a tap on a caption
 * finds its place.
 */
#include "support/client_test.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <iostream>
#include <thread>

#include "base/guarded.h"
#include "base/process.h"
#include "dispatch/message_order.h"
#include "engine/platform.h"
#include "engine/step_clock.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/sent_account.h"
#include "net/session/message.h"
#include "net/session/session.h"

namespace {

std::string newFolder() {
  std::string path = (std::filesystem::temp_directory_path() / "vantaro-test-XXXXXX").string();
  // mkdtemp() writes the folder's real name over the X's in `path` and returns that same buffer,
  // which is copied into the result before `path` goes.
  return mkdtemp(path.data());
}

Client& firstClient() {
  // The return type is spelled out because a lambda would otherwise return a copy of the client,
  // not a reference to it.
  return ClientTab::instance().forShown([]() -> Client& { return Client::current(); });
}

engine::InputEvent pointer(engine::InputEvent::Kind kind, int x, int y) {
  engine::InputEvent event{kind};
  event.x = x;
  event.y = y;
  return event;
}

// What lies on top, of the last frame. A caption may stand there on several lines.
const engine::TextPlace* findPainted(const std::string& text) {
  // Makes line breaks into spaces and runs of spaces into one, on both sides of the comparison:
  // "[x]   Sound" and "[x]\nSound" both become "[x] Sound".
  const auto inOneLine = [](std::string lines) {
    std::ranges::replace(lines, '\n', ' ');
    const auto areSpaces = [](char a, char b) { return a == ' ' && b == ' '; };
    lines.erase(std::unique(lines.begin(), lines.end(), areSpaces), lines.end());
    return lines;
  };
  const std::string wanted = inOneLine(text);
  const auto& places = engine::paintedTexts();
  // Goes from the last painted text to the first, so the topmost match wins. The decrement inside
  // the condition lets index 0 have its turn and an empty list end at once.
  for (size_t first = places.size(); first-- > 0;) {
    std::string found = inOneLine(places[first].text);
    // Joins the texts painted next until the length is reached: for "Sell all items", "Sell all"
    // (8 letters) takes in "items" and matches at 14. The place returned is that of the first
    // piece.
    for (size_t next = first + 1; next < places.size() && found.size() < wanted.size(); next++) {
      found = inOneLine(found + " " + places[next].text);
    }
    if (found == wanted) return &places[first];
  }
  return nullptr;
}

}  // namespace

EngineTest::EngineTest(int width, int height, bool phone) {
  settings_.headless = true;
  settings_.fixedSize = true;
  settings_.width = width;
  settings_.height = height;
  settings_.phone = phone;
  settings_.dataFolder = newFolder();
  engine::start(settings_);
  engine::stopClock(true);
}

// Undoes the constructor in reverse; the folder goes last, when the engine has stopped using it.
EngineTest::~EngineTest() {
  engine::stopClock(false);
  engine::stop();
  std::filesystem::remove_all(settings_.dataFolder);
}

void EngineTest::TearDown() {
  // A test of the engine alone may have no client, and then there are no caught errors to ask for.
  if (Client::hasCurrent()) expectNoErrors();
}

void EngineTest::expectNoErrors() {
  for (const auto& [place, error] : CaughtErrors::instance().byPlace) {
    ADD_FAILURE() << "The client has survived an error in " << place << ": " << error;
  }
}

void EngineTest::hear(ServerCommand command, Bytes payload) {
  // Without a login the session would let no answers through. The message is then handled right
  // here, with no connection involved.
  Session::instance().markLogin();
  Message message(command, std::move(payload));
  handleMessage(message);
}

void EngineTest::acceptLogin() {
  GameDataHandshake& handshake = GameDataHandshake::instance();
  handshake.begin({});
  for (const auto kind : GameDataHandshake::KINDS) handshake.settle(kind);
}

void EngineTest::markSent() { SentAccount::note(SavedAccount::next()); }

ClientTest::ClientTest(int width, int height, bool phone)
    : EngineTest(width, height, phone), scope_(firstClient()), canvas(GameCanvas::instance()) {
  constexpr int setUpSteps = 10;
  steps(setUpSteps);
}

ClientTest::~ClientTest() = default;

// Takes the place of the check in EngineTest, which sees the current client alone, and goes
// through the clients of all tabs.
void ClientTest::TearDown() { ClientTab::instance().forEach(expectNoErrors); }

void ClientTest::hideUsualServer() {
  MachineSettings::instance().serversOfThisRun = "Gone:127.0.0.1:1:0,0,0";
}

void ClientTest::steps(int count) {
  for (int i = 0; i < count; i++) engine::stepProgram(program, 1);
}

bool ClientTest::waitUntil(const std::function<bool()>& condition) {
  using Clock = std::chrono::steady_clock;
  constexpr int fewestSteps = 1000;  // a busy machine makes few in its time, and answers late
  const auto end = Clock::now() + std::chrono::seconds(30);
  // Gives up when both limits are passed: a fast machine goes on for the full 30 seconds, a slow
  // one beyond them until it has made 1000 steps.
  for (int made = 0; made < fewestSteps || Clock::now() < end; made++) {
    if (condition()) return true;
    // Half a minute of steps is over in seconds: the client would give up a server that is only held up.
    const int64_t before = engine::epochMillis();
    playStep();
    ConnectionWatch::instance().waitCheckTime += engine::epochMillis() - before;
  }
  std::string shown;
  for (const engine::TextPlace& place : engine::paintedTexts()) shown += " | " + place.text;
  std::cout << "Waited in vain before this screen:" << shown << std::endl;
  // The last step may have brought it about, so the condition is asked once more.
  return condition();
}

// Unlike waitUntil() it does not sleep, so it suits what the client does by itself and not what a
// server must answer.
bool ClientTest::stepsUntil(const std::function<bool()>& condition) {
  constexpr int mostSteps = 2000;
  for (int made = 0; made < mostSteps; made++) {
    if (condition()) return true;
    steps(1);
  }
  return condition();
}

void ClientTest::playStep() {
  steps(1);
  std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void ClientTest::press(const std::string& key) {
  hold(key);
  release(key);
}

void ClientTest::hold(const std::string& key) { sendKey(engine::InputEvent::Kind::keyDown, key); }

void ClientTest::release(const std::string& key) { sendKey(engine::InputEvent::Kind::keyUp, key); }

void ClientTest::sendKey(engine::InputEvent::Kind kind, const std::string& key) {
  engine::InputEvent event{kind};
  event.key = key;
  // The event goes in with no fixed step, and the step after it lets the client act on it. A
  // press() therefore takes two steps.
  engine::stepProgram(program, 0, {event});
  steps(1);
}

void ClientTest::type(const std::string& text) {
  engine::InputEvent event{engine::InputEvent::Kind::text};
  event.text = text;
  engine::stepProgram(program, 1, {event});
}

void ClientTest::tap(int x, int y) {
  constexpr int samePlace = 9;
  const auto [lastX, lastY] = std::exchange(lastTap_, {x, y});
  // A tap within 9 pixels of the last one, both ways, first waits 25 steps. After (100, 100), a
  // tap at (105, 92) waits and one at (110, 100) does not. The start value of -100 keeps the first
  // tap on the screen from waiting.
  if (std::abs(x - lastX) <= samePlace && std::abs(y - lastY) <= samePlace) steps(AFTER_DOUBLE_CLICK);
  click(x, y);
}

void ClientTest::tapAgain(int stepsLater) {
  constexpr int ofAClick = 2;
  // The first click has already made 2 steps since its press, so 10 steps later means 8 more here.
  // Below 2 no steps are added.
  steps(stepsLater - ofAClick);
  click(lastTap_.first, lastTap_.second);
}

void ClientTest::click(int x, int y) {
  const int zoom = program.zoom();
  using Kind = engine::InputEvent::Kind;
  // Callers count in game pixels and the engine in screen pixels, hence the zoom.
  engine::stepProgram(program, 0, {pointer(Kind::pointerDown, x * zoom, y * zoom)});
  steps(1);
  engine::stepProgram(program, 0, {pointer(Kind::pointerUp, x * zoom, y * zoom)});
  steps(1);
}

void ClientTest::tap(const std::string& text) {
  // The result is not used: if the wait was in vain, the search below finds nothing and the
  // assertion names the text.
  waitUntil([&] { return isPainted(text); });
  const engine::TextPlace* const place = findPainted(text);
  ASSERT_TRUE(place) << text << " does not stand on the screen";
  // The middle of the text, back in game pixels: x 100 and width 60 at zoom 2 give 130 / 2 = 65.
  // It is worked out before the tap, whose steps paint new frames and may leave `place` pointing
  // at nothing.
  const int x = (place->x + place->w / 2) / program.zoom(), y = (place->y + place->h / 2) / program.zoom();
  ASSERT_TRUE(x >= 0 && x < canvas.width && y >= 0 && y < canvas.height) << text << " lies beyond the edge";
  tap(x, y);
}

void ClientTest::drag(int x, int y, int toX, int toY) {
  const int zoom = program.zoom();
  using Kind = engine::InputEvent::Kind;
  const auto send = [&](Kind kind, int atX, int atY) {
    engine::stepProgram(program, 0, {pointer(kind, atX * zoom, atY * zoom)});
    steps(1);
  };
  send(Kind::pointerDown, x, y);
  // A stop halfway gives the client two moves to follow instead of one jump: from 0 to 100 it sees
  // 50, then 100.
  send(Kind::pointerMove, (x + toX) / 2, (y + toY) / 2);
  send(Kind::pointerMove, toX, toY);
  send(Kind::pointerUp, toX, toY);
}

bool ClientTest::isPainted(const std::string& text) { return findPainted(text) != nullptr; }
