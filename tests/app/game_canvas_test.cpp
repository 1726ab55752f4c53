/*
 * Drives a whole client with made-up input and checks what the canvas makes of it: keys fill slots
 * or reach an open dialog, and pointer events become clicks or do not. Events go in through feed,
 * which runs no update of its own, so the tests call steps when time should pass. TestScreen
 * counts updates and paints and can fail on demand. Other tests end the connection, change version
 * or zoom, or start on windows of several sizes, and look at which screen, records and size
 * result.
 */
#include "ui/game_canvas.h"
#include "login/connection_watch.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "app/main.h"
#include "base/clock.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "login/login_menu_screen.h"
#include "login/server_list.h"
#include "net/session/message_dispatcher.h"
#include "net/session/session.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/message_dialog.h"
#include "ui/screen.h"

namespace {

using Kind = engine::InputEvent::Kind;

engine::InputEvent key(Kind kind, const std::string& name, bool shift = false) {
  engine::InputEvent event{kind};
  event.key = name;
  event.shift = shift;
  return event;
}

// Records what reaches it and can fail.
struct TestScreen : Screen {
  void update() override { updates++; }
  void paint(Canvas&) override {
    if (fails) throw std::runtime_error("no picture");
    paints++;
  }
  int updates = 0, paints = 0;
  bool fails = false;
};

class GameCanvasTest : public ClientTest {
 protected:
  GameCanvasTest() { screen.switchToMe(); }
  // The canvas outlives the screen, which is a member here, so its pointer must not stay behind.
  ~GameCanvasTest() override { canvas.currentScreen = nullptr; }

  void feed(const engine::InputEvent& event) { engine::stepProgram(program, 0, {event}); }
  std::vector<int> pressedSlots() const {
    std::vector<int> slots;
    for (int i = 0; i < KeyCodes::COUNT; i++) {
      if (canvas.keyPressed[i]) slots.push_back(i);
    }
    return slots;
  }

  TestScreen screen;
};

TEST_F(GameCanvasTest, KeysReachTheirSlots) {
  struct Case {
    std::string name;
    bool shift;
    int typed;
    std::vector<int> slots;
  };
  // Keys without a character fill a slot and type nothing, while q and 5 do both. With shift no
  // slot is filled: "a" still types its letter, "-" types the underscore, and "2" gives nothing at
  // all.
  const std::vector<Case> cases = {
      {"left", false, 0, {KeyCodes::LEFT}},
      {"return", false, 0, {KeyCodes::FIRE}},
      {"tab", false, 0, {KeyCodes::TAB}},
      {"q", false, 'q', {KeyCodes::Q}},
      {"a", true, 'a', {}},
      {"2", true, 0, {}},
      {"-", true, '_', {}},
      {"5", false, '5', {5}},
  };
  for (const Case& c : cases) {
    canvas.clearKeyPressed();
    canvas.lastTypedKey = 0;
    feed(key(Kind::keyDown, c.name, c.shift));
    EXPECT_EQ(canvas.lastTypedKey, c.typed) << c.name;
    EXPECT_EQ(pressedSlots(), c.slots) << c.name;
    steps(1);
    feed(key(Kind::keyUp, c.name));
  }
  canvas.clearKeyPressed();
  engine::InputEvent again = key(Kind::keyDown, "left");
  again.repeated = true;
  feed(again);
  EXPECT_EQ(pressedSlots(), std::vector<int>{}) << "a key that is held";
}

TEST_F(GameCanvasTest, AReleasedKeyIsNotHeld) {
  steps(1);
  feed(key(Kind::keyDown, "return"));
  steps(1);
  EXPECT_TRUE(canvas.keyHold[KeyCodes::FIRE]);
  feed(key(Kind::keyUp, "return"));
  EXPECT_FALSE(canvas.keyHold[KeyCodes::FIRE]);
}

TEST_F(GameCanvasTest, APressThatMovesIsNoClick) {
  canvas.onPointerPress(100, 100);
  // Being 9 off in both directions still counts as a click, 10 in one direction does not.
  canvas.onPointerDrag(109, 91);
  EXPECT_TRUE(canvas.pointerClick);
  canvas.onPointerDrag(110, 100);
  EXPECT_FALSE(canvas.pointerClick);
  canvas.onPointerRelease(110, 100);
  // The pointer is at 110, 100, on the far edges of the area from 100 to 110 and from 90 to 100.
  EXPECT_TRUE(canvas.isPointerHoldIn(100, 90, 10, 10)) << "edges belong to a place";
  EXPECT_FALSE(canvas.isPointerHoldIn(111, 90, 10, 10));
}

TEST_F(GameCanvasTest, DialogsTakeKeysAndUpdatesAndCloseByTheirButton) {
  canvas.startOKDlg("Hello");
  const int updates = screen.updates;
  feed(key(Kind::keyDown, "return"));
  steps(1);
  EXPECT_EQ(canvas.currentDialog, nullptr);
  EXPECT_EQ(screen.updates, updates + 1) << "the screen behind goes on";

  canvas.startYesNoDlg("Sure?", nullptr);
  canvas.startOKDlg("Instead");
  steps(1);
  EXPECT_TRUE(isPainted("Instead"));
  EXPECT_FALSE(isPainted("Sure?"));

  canvas.endDlg();
  canvas.msgDlg->showWait();
  EXPECT_TRUE(canvas.isWaitShown());
  EXPECT_GT(canvas.msgDlg->closeAt, 0);
  EXPECT_FALSE(canvas.msgDlg->center) << "the button of the message before";
  canvas.msgDlg->closeAt = 0;  // its time is up
  steps(1);
  EXPECT_EQ(canvas.currentDialog, nullptr);
  canvas.msgDlg->showWait();
  // The time of the wait is up already, so a question that took it over would close at the next
  // step.
  canvas.msgDlg->closeAt = 0;
  canvas.startYesNoDlg("And now?", nullptr);
  steps(1);
  EXPECT_TRUE(isPainted("And now?")) << "a question has all the time";
}

TEST_F(GameCanvasTest, WhatIsHeldEndsWithADialog) {
  feed(key(Kind::keyDown, "left"));
  EXPECT_TRUE(canvas.keyHold[KeyCodes::LEFT]);
  canvas.startOKDlg("Hello");
  steps(1);
  EXPECT_FALSE(canvas.keyHold[KeyCodes::LEFT]) << "nobody runs on behind it";
  // Ends only a dialog that shows a wait; the message stays.
  canvas.endWait();
  EXPECT_TRUE(canvas.currentDialog) << "this one waits for nothing";
}

TEST_F(GameCanvasTest, OnlyTheLeftButtonTapsAndNotToBringTheWindowToTheFront) {
  engine::InputEvent click{Kind::pointerDown};
  click.button = 1;
  feed(click);
  EXPECT_FALSE(canvas.pointerDown);
  click.button = 0;
  // The click right after the window gains focus only brings it forward, so even the left button
  // leaves pointerDown unset this once.
  program.focusChanged(true);
  feed(click);
  EXPECT_FALSE(canvas.pointerDown);
}

TEST_F(GameCanvasTest, AnAnswerMayOpenTheNextQuestion) {
  std::vector<std::string> chosen;
  canvas.startYesNoDlg("First?", [&chosen] {
    // The new dialog opens while the first one's answer is still running, so closing after an
    // answer must not take the new one away.
    GameCanvas::instance().startOKDlg("Second", [&chosen] { chosen.push_back("second"); });
    chosen.push_back("first");
  });
  canvas.msgDlg->left->perform();
  steps(1);
  EXPECT_TRUE(isPainted("Second"));
  canvas.msgDlg->center->perform();
  EXPECT_EQ(chosen, (std::vector<std::string>{"first", "second"}));

  canvas.startYesNoDlg("Third?", [&chosen] { chosen.push_back("third"); });
  // The right button declines: the dialog closes and its action is not called.
  canvas.msgDlg->right->perform();
  EXPECT_EQ(canvas.currentDialog, nullptr);
  EXPECT_EQ(chosen.size(), 2u);
}

TEST_F(GameCanvasTest, AScreenThatFailsToPaintDoesNotStopTheClient) {
  screen.fails = true;
  const int updates = screen.updates;
  testing::internal::CaptureStderr();
  // Fails once with the switch off, which writes nothing; then the caught errors are cleared, so
  // the same failure counts as new. Of the two steps after that only one writes a line.
  steps(1);
  CaughtErrors::instance().byPlace.clear();
  Clock::instance().debugLog = true;
  steps(2);
  const std::string log = testing::internal::GetCapturedStderr();
  EXPECT_EQ(std::ranges::count(log, '\n'), 1) << "one line, and only while the debug switch is on:\n" << log;
  EXPECT_EQ(screen.updates, updates + 3);
  screen.fails = false;
  steps(1);
  EXPECT_GT(screen.paints, 0);
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(GameCanvasTest, TheWheelHasNineFrames) {
  std::vector<int> frames;
  for (int i = 0; i < 10; i++) {
    steps(1);
    frames.push_back(canvas.spinnerFrame);
  }
  // Nine frames numbered from 0 end at 8, and the tenth step is back at the frame of the first.
  EXPECT_EQ(*std::ranges::max_element(frames), 8);
  EXPECT_EQ(frames.front(), frames.back());
}

TEST_F(GameCanvasTest, LosingTheConnectionLeadsBackToTheLoginMenu) {
  ServerList::instance().readFirstList();           // and the texts
  ConnectionWatch::instance().isLoadingMap = true;  // the server will never send it now
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  steps(2);
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
  EXPECT_TRUE(isPainted(TextTable::instance().serverDownOrNoSignal));
  EXPECT_FALSE(ConnectionWatch::instance().isLoadingMap);
}

TEST_F(PlayingTest, AMapThatWaitsForTheShipIsNotEnteredWithoutAServer) {
  Session::instance().isHeld = true;
  WorldScreen::shared().moveHoldSteps = 500;
  onServer([](practice::World& world, practice::Hero& hero) { world.travel(hero, 1, 0, -1); });
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  server.hangUp();
  ASSERT_TRUE(waitUntil([&] { return LoginMenuScreen::isCurrent(); }));
  // Time in which the map that was held back could still be entered.
  play(20);
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
}

TEST_F(GameCanvasTest, AnotherVersionOrZoomDropsDownloadsAlone) {
  const auto left = [] {
    // -1 means that nothing is stored. The first of the pair stands for a download, the second for
    // a choice of the player.
    return std::pair{RecordStore::loadInt("x2b20") != -1, RecordStore::loadInt("svselect") != -1};
  };
  RecordStore::saveInt("svselect", 3);
  RecordStore::saveInt("x2b20", 1);
  Main::instance().checkVersion(false);
  EXPECT_EQ(left(), std::pair(true, true));
  Canvas::shared().zoom = 3;
  Main::instance().checkVersion(false);
  EXPECT_EQ(left(), std::pair(false, true));
  RecordStore::saveInt("x2b20", 1);
  // With true the download goes even though the zoom has not changed since the last check.
  Main::instance().checkVersion(true);
  EXPECT_EQ(left(), std::pair(false, true));
  EXPECT_TRUE(std::filesystem::exists(RecordStore::musicFolder()));

  const std::string version = *RecordStore::loadString("GameVersion");
  Client second(2);
  // While this lives, RecordStore reads the records of the second client.
  const Client::Scope inSecond(second);
  EXPECT_EQ(RecordStore::loadString("GameVersion"), version)
      << "or the second client would drop what it was given";
  EXPECT_EQ(RecordStore::loadInt("lastZoomlevel"), 3);
}

TEST_F(GameCanvasTest, AFailedSecondConnectionLeavesTheMainOneAlone) {
  MessageDispatcher& dispatcher = MessageDispatcher::instance();
  dispatcher.report({ConnectionEvent::Connected, true});
  // false marks the second connection; the main one has reported true and must stay up.
  dispatcher.report({ConnectionEvent::Failed, false});
  steps(1);
  EXPECT_FALSE(ConnectionWatch::instance().mustLogOut);
  EXPECT_EQ(canvas.currentScreen, &screen);
}

struct StartCase {
  int width, height;
  bool phone;
  int zoom, gameWidth, gameHeight;
};

class StartTest : public ClientTest, public testing::WithParamInterface<StartCase> {
 protected:
  // The window has to be known at construction, where the client starts and chooses its zoom; the
  // test only reads the result.
  StartTest() : ClientTest(GetParam().width, GetParam().height, GetParam().phone) {}
};

TEST_P(StartTest, TheScreenDecidesAboutTheZoom) {
  // A window of 2400 by 1080 on a phone gets zoom 4 and so 600 by 270. The width is not always the
  // plain quotient: 1280 at zoom 3 gives 428, not 426.
  EXPECT_EQ(Canvas::shared().zoom, GetParam().zoom);
  EXPECT_EQ(canvas.width, GetParam().gameWidth);
  EXPECT_EQ(canvas.height, GetParam().gameHeight);
}

INSTANTIATE_TEST_SUITE_P(
    Screens, StartTest,
    testing::Values(StartCase{1024, 600, false, 2, 512, 300}, StartCase{720, 320, false, 1, 720, 320},
                    StartCase{2400, 1080, true, 4, 600, 270}, StartCase{1280, 720, true, 3, 428, 240},
                    StartCase{1136, 640, true, 2, 568, 320}, StartCase{640, 1136, true, 2, 320, 568},
                    StartCase{480, 320, true, 1, 480, 320}));

}  // namespace
