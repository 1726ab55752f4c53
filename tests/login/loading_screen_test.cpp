#include "login/loading_screen.h"

#include <chrono>
#include <thread>

#include "base/record_store.h"
#include "login/login_menu_screen.h"
#include "login/server_list.h"
#include "support/client_test.h"
#include "texts/text_table.h"

namespace {

struct LoadingScreenTest : ClientTest {
  bool isLoading() const { return dynamic_cast<LoadingScreen*>(canvas.currentScreen) != nullptr; }
};

TEST_F(LoadingScreenTest, AServerThatRefusesIsAskedOnceASecondAndThenGivenUp) {
  using Clock = std::chrono::steady_clock;
  RecordStore::saveInt("svselect", 1);  // not the first start
  ServerList::instance().currentListText = "Gone:127.0.0.1:1:0,Gone too:127.0.0.2:2:0,0,1";
  testing::internal::CaptureStdout();
  const auto start = Clock::now();
  steps(30);
  for (int i = 0; i < 60; i++) {
    steps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - start).count();
  const std::string log = testing::internal::GetCapturedStdout();
  int attempts = 0;
  for (size_t at = 0; (at = log.find("host: ", at)) != log.npos; at++) attempts++;
  EXPECT_GE(attempts, 2);
  EXPECT_NE(log.find("host: 127.0.0.1:1\n"), log.npos) << "the first server, at its own port\n" << log;
  EXPECT_LE(attempts, seconds + 1);
  EXPECT_TRUE(isLoading());

  for (int i = 0; i < 1000 && isLoading(); i++) steps(1);
  steps(1);
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
  EXPECT_TRUE(isPainted(TextTable::instance().serverDownOrNoSignal));
}

}  // namespace
