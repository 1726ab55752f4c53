/*
 * Runs the loading screen against server lists written by the tests and checks how it ends: after
 * refusals, after silence, or on a greeting that names the stored picture version. The lists hold
 * loopback addresses, so no outside network takes part. stepAfterAnswer first updates the session
 * until it has left Connecting and then takes one step, so that counted steps measure game time
 * and not how long a refusal takes.
 */
#include "login/loading_screen.h"

#include "base/record_store.h"
#include "graphics/small_image_table.h"
#include "login/login_menu_screen.h"
#include "login/server_list.h"
#include "net/session/session.h"
#include "practice/server.h"
#include "support/client_test.h"
#include "texts/text_table.h"

namespace {

struct LoadingScreenTest : ClientTest {
  // A refusal takes real time; the step comes after it.
  void stepAfterAnswer() {
    while (Session::instance().state() == SessionState::Connecting) Session::instance().update();
    steps(1);
  }
};

TEST_F(LoadingScreenTest, AServerThatRefusesIsAskedOnceASecondAndThenGivenUp) {
  RecordStore::saveInt("svselect", 1);  // not the first start
  ServerList::instance().builtInList = "Gone:127.0.0.1:1:0,Gone too:127.0.0.2:2:0,0,1";
  testing::internal::CaptureStdout();
  for (int i = 0; i < 100; i++) stepAfterAnswer();  // two seconds
  const std::string log = testing::internal::GetCapturedStdout();
  int attempts = 0;
  // The at++ starts the next search behind the match; without it, find would return the same place
  // for ever.
  for (size_t at = 0; (at = log.find("host: ", at)) != log.npos; at++) attempts++;
  EXPECT_EQ(attempts, 2);
  EXPECT_NE(log.find("host: 127.0.0.1:1\n"), log.npos) << "the first server, at its own port\n" << log;
  EXPECT_TRUE(LoadingScreen::isCurrent());

  // The bound lets a screen that stays end in a failure instead of a hang. At a hundred steps for
  // two seconds, it allows twenty seconds.
  for (int i = 0; i < 1000 && LoadingScreen::isCurrent(); i++) stepAfterAnswer();
  steps(1);
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
  EXPECT_TRUE(isPainted(TextTable::instance().serverDownOrNoSignal));
}

TEST_F(LoadingScreenTest, EndsThoughNobodyAnswersAnywhere) {
  RecordStore::saveInt("svselect", 0);  // not the first start
  ServerList::instance().builtInList = "Gió:127.0.0.1:2:0,0,0";
  EXPECT_TRUE(waitUntil([] {
    engine::skipTime(1500);  // no answer comes for long
    return LoginMenuScreen::isCurrent();
  }));
}

TEST_F(LoadingScreenTest, EndsWithTheGreetingOfAServerWhosePicturesAreThere) {
  RecordStore::saveInt("svselect", 0);
  RecordStore::saveString("ResVersion", "7");
  ServerList::instance().builtInList = "Gone:127.0.0.1:1:0,0,0";  // only the test greets
  for (int i = 0; i < 50; i++) stepAfterAnswer();
  ASSERT_TRUE(LoadingScreen::isCurrent());
  hear(practice::Packet(ServerCommand::RESOURCE).byte(0).int32(7));
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
  EXPECT_TRUE(SmallImageTable::instance().sheetsLoaded) << "and they are shown from now on";
}

}  // namespace
