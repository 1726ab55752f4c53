/*
 * Runs the client without a window and checks what a player gets from it: choices that outlive a
 * restart, requests for pictures, input during a wait, and the back key, pause and notch of a
 * phone. The tests prepare a screen or dialog through the singletons, send a tap, key or server
 * packet, and step the program on. They then look at painted texts, the current dialog or the quit
 * flag. The steps between input and check matter, because several effects show only after the
 * program has gone round again.
 */
#include "app/program.h"

#include "base/clock.h"
#include "base/process.h"
#include "client/client_tab.h"
#include "engine/platform.h"
#include "graphics/image_cache.h"
#include "graphics/small_image_table.h"
#include "login/connection_watch.h"
#include "login/login_screen.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "support/choose_row.h"
#include "support/connected_test.h"
#include "support/no_game.h"
#include "texts/text_table.h"
#include "ui/dialog.h"
#include "ui/input_dialog.h"
#include "ui/message_dialog.h"
#include "world/char/char.h"
#include "world/player_options.h"

namespace {

using Kind = engine::InputEvent::Kind;

// Each run starts the engine and a new Program over the same data folder, so a choice made in one
// run has to be stored there to be seen in the next.
struct NextStart : EngineTest {
  // A whole run of the program on the same data folder, in a window of its own size.
  void run(const std::function<void()>& play) {
    engine::Settings settings;
    settings.headless = true;
    settings.dataFolder = dataFolder();
    engine::start(settings);
    Program program;
    constexpr int untilSettingsAreRead = 50;
    // The stored settings are read while the program steps. With play called before these 50
    // steps, the comparison could meet values that are not loaded yet.
    engine::stepProgram(program, untilSettingsAreRead);
    ClientTab::instance().forShown(play);
  }
};

TEST_F(NextStart, KeepsWhatWasChosenInTheOptions) {
  struct Chosen {
    bool auras, levelAuras, sound, lowGraphics;
    int width;
    auto operator<=>(const Chosen&) const = default;
  };
  const auto chosen = [] {
    return Chosen{PlayerOptions::instance().showsAuras, PlayerOptions::instance().showsLevelAuras,
                  SoundCues::instance().isOn, GameCanvas::instance().lowGraphic, engine::screenWidth()};
  };
  const auto fire = [](std::initializer_list<int> rows) {
    TextTable::instance().load(0);
    PanelScreen& panel = PanelScreen::instance();
    panel.open(PanelScreen::TYPE_OPTIONS);
    for (const int row : rows) chooseRow(panel, row);
  };
  run([&] {
    EXPECT_EQ(chosen(), (Chosen{true, false, true, false, 1024}));
    // Rows 0, 1, 2 and 4 turn true, false, true, false into false, true, false, true. Row 3 waits
    // for the second run, because its question ends the program.
    fire({0, 1, 2, 4});
    acceptLogin();
    hear(ServerCommand::CLIENT_TYPE, {5});
  });
  run([&] {
    EXPECT_EQ(chosen(), (Chosen{false, true, false, true, 1024}));
    EXPECT_EQ(Clock::instance().clientType, 5);
    fire({3});
    GameCanvas::instance().msgDlg->left->perform();  // yes, a small window
    EXPECT_TRUE(isQuitting());
  });
  // The width goes from 1024 to 720 only with this new start, while the four switches of the first
  // run have survived two restarts.
  run([&] { EXPECT_EQ(chosen(), (Chosen{false, true, false, true, 720})); });
}

struct MissingPicture : ConnectedTest {};

TEST_F(MissingPicture, IsAskedForOnce) {
  constexpr int serverOnly = 30'000;
  // Takes away what was asked before, so that the comparison below sees the requests of this test
  // alone.
  asked();
  // 30001 entries have the indices 0 to 30000, which makes the wanted picture the last one
  // announced. One entry less and its index would lie outside the table.
  SmallImageTable::announce(std::vector<int8_t>(serverOnly + 1));
  for (int i = 0; i < 2; i++) SmallImageTable::single(serverOnly);
  ImageCache::get("banner_3");
  EXPECT_EQ(asked(),
            (std::vector<std::string>{"requestImage imageId=30000", "requestImageByName name=\"banner_3\""}));
}

TEST_F(ClientTest, NothingCanBeMeantUnderTheWaitingPicture) {
  TextTable::instance().load(0);
  LoginScreen::instance().switchToMe();
  LoginScreen::instance().enterRegisterMode();
  steps(1);
  const auto button = *std::ranges::find(engine::paintedTexts(), TextTable::instance().registerCaption,
                                         &engine::TextPlace::text);
  // Both rounds use the same button and key. The second round, where a dialog must open, proves
  // that the first one stayed quiet because of the waiting picture and not because the tap missed.
  for (const bool waits : {true, false}) {
    if (waits) ConnectionWatch::instance().startWait();
    canvas.waitingPicture = waits;
    steps(2);
    // Painted texts are placed in screen pixels but a tap is given in canvas units, hence the
    // division by the zoom.
    tap(button.x / program.zoom(), button.y / program.zoom());
    EXPECT_EQ(canvas.currentDialog == nullptr, waits) << "a tap";
    // Without this the dialog opened by the tap would still be there and the key would seem to
    // have worked.
    canvas.endDlg();
    press("return");
    EXPECT_EQ(canvas.currentDialog == nullptr, waits) << "a key";
    canvas.endDlg();
  }
}

struct PhoneProgram : ClientTest {
  PhoneProgram() : ClientTest(1280, 720, true) { hideUsualServer(); }
  const TextTable& texts = TextTable::instance();
};

TEST_F(PhoneProgram, ItsBackKeyEndsAClientOutsideTheWorld) {
  ASSERT_TRUE(waitUntil([&] { return texts.isLoaded; }));
  // In the world the back key must not bring up the question, so the screen is set directly,
  // without a login.
  canvas.currentScreen = &WorldScreen::instance();
  press("back");
  EXPECT_EQ(canvas.currentDialog, nullptr);

  ClientTab& tab = ClientTab::instance();
  tab.openSecond();
  steps(1);
  ASSERT_TRUE(waitUntil([&] { return tab.forShown([] { return TextTable::instance().isLoaded; }); }));
  press("back");
  ASSERT_TRUE(isPainted(texts.confirmExitGame));
  tap(texts.captionYes);
  steps(1);
  // The same Yes has two meanings: with a second client open it closes that one and returns to
  // Main, and with Main alone it quits the program, as the last lines check.
  EXPECT_FALSE(tab.hasSecond());
  EXPECT_EQ(tab.activeClient(), "Main");

  LoginScreen::instance().switchToMe();
  press("back");
  tap(texts.captionYes);
  EXPECT_TRUE(isQuitting());
}

TEST_F(PhoneProgram, ItsBackKeyEndsNoWait) {
  ASSERT_TRUE(waitUntil([&] { return texts.isLoaded; }));
  LoginScreen::instance().switchToMe();
  ConnectionWatch::instance().startWait();
  steps(1);
  press("back");
  ASSERT_TRUE(isPainted(texts.confirmExitGame));
  tap(texts.captionNo);
  steps(1);
  EXPECT_TRUE(isPainted(texts.pleaseWait)) << "the form would invite to log in once more";
  // The question is open again when the server's message arrives. The message must neither replace
  // it nor get lost, but appear after the No.
  press("back");
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Sai mật khẩu"));
  tap(texts.captionNo);
  engine::skipTime(1000);  // one box follows the other not at once
  steps(2);
  EXPECT_TRUE(isPainted("Sai mật khẩu"));
}

TEST_F(PhoneProgram, GoesOnWhereItWasPutAway) {
  const auto lookAtAnotherApp = [&] {
    program.pauseChanged(true);
    // An hour passes while paused. If the wait counted it, it would have run out long ago on
    // return.
    engine::skipTime(3'600'000);
    program.pauseChanged(false);
    steps(2);
  };
  ASSERT_TRUE(waitUntil([&] { return texts.isLoaded; }));
  canvas.inputDlg->show("Tên", nullptr, InputField::INPUT_ANY);
  steps(1);
  type("Gió");
  lookAtAnotherApp();
  EXPECT_TRUE(isPainted("Gió"));
  canvas.endDlg();

  LoginScreen::instance().switchToMe();
  ConnectionWatch::instance().startWait();
  lookAtAnotherApp();
  EXPECT_TRUE(ConnectionWatch::instance().isWaiting()) << "the answer may be here already";
  EXPECT_FALSE(isQuitting());
}

TEST_F(PhoneProgram, BesideANotchATapMeansWhatItTouches) {
  constexpr int notch = 90;
  engine::phone().safeAreaLeft = notch;
  engine::phone().landscapeLeft = true;
  // Where the picture begins: the first column that is not black.
  const auto edge = [&] {
    const auto picture = engine::takePicture([&] { program.paint(); });
    const Bytes pixels = picture->pixels();
    // Starts one past the last column, so a completely black picture gives its width. The minimum
    // over all rows is needed because the leftmost bright pixel may be in any row; at % width is
    // its column.
    int first = picture->width();
    for (int at = 0; at < picture->width() * picture->height(); at++) {
      if (pixels[at * 4] + pixels[at * 4 + 1] + pixels[at * 4 + 2] > 0)
        first = std::min(first, at % picture->width());
    }
    return first;
  };
  canvas.startOKDlg("Xin chào");
  const int before = edge();
  MachineSettings::instance().hideNotch = true;
  EXPECT_EQ(edge(), before + notch);
  engine::InputEvent down{Kind::pointerDown};
  down.x = notch + 300;
  engine::stepProgram(program, 1, {down});
  // The tap is at 90 + 300 = 390 screen pixels. Taking off the notch leaves 300, which is 100 on
  // the canvas at three pixels to the unit.
  EXPECT_EQ(canvas.pointerX, 100);
}

}  // namespace
