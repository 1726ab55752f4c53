// Plays the scripts of tests/scripts against a server, faster than a player could.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "app/program.h"
#include "engine/script.h"
#include "practice/server.h"
#include "support/client_test.h"

namespace {

// A server step takes real time even though the client's clock is stepped by hand, so play()
// really sleeps this long after each step.
constexpr auto ANSWER_TIME = std::chrono::milliseconds(4);  // of the server, at each step

class ScriptTest : public EngineTest, public testing::WithParamInterface<const char*> {
 protected:
  ScriptTest() { std::filesystem::current_path(dataFolder()); }  // for the pictures
  ~ScriptTest() override { std::filesystem::current_path(before); }

  void play() {
    engine::Script script(read(GetParam()));
    // The program is local and the server a member, so the client ends before the server it talks
    // to.
    Program program("Vantaro 1:127.0.0.1:" + std::to_string(server.port()) + ":0,0,0");
    while (!script.done()) {
      // The script moves on by the same single step as the client, and what it returns goes in as
      // that step's input, so both keep one count.
      engine::stepProgram(program, 1, script.advance(program, 1));
      std::this_thread::sleep_for(ANSWER_TIME);
    }
    // The loop ends on done() alone, so whether the script got through is asked apart from it.
    EXPECT_FALSE(script.failed());
    ClientTab::instance().forEach(expectNoErrors);
    EXPECT_EQ(server.refusals(), std::vector<std::string>{});
  }

  practice::Server server;

 private:
  static std::string read(const std::string& name) {
    std::ostringstream text;
    text << std::ifstream(TEST_FOLDER "/scripts/" + name + ".txt").rdbuf();
    return text.str();
  }

  // Set before the constructor's body runs, so it holds the folder from before the change. The
  // destructor goes back there before ~EngineTest() removes the data folder, which would otherwise
  // still be the current one.
  const std::filesystem::path before = std::filesystem::current_path();
};

struct SlowScriptTest : ScriptTest {
  SlowScriptTest() { server.delay = 1100; }
};

std::string nameOf(const testing::TestParamInfo<const char*>& info) {
  // GoogleTest takes no hyphens in these names: "first-start" becomes "first_start".
  std::string name = info.param;
  std::ranges::replace(name, '-', '_');
  return name;
}

}  // namespace

TEST_P(ScriptTest, RunsToItsEnd) { play(); }
TEST_P(SlowScriptTest, RunsToItsEnd) { play(); }

INSTANTIATE_TEST_SUITE_P(Played, ScriptTest,
                         testing::Values("first-start", "travel", "battle", "two-players", "trade", "panel",
                                         "register", "account", "hidden-fight"),
                         nameOf);
INSTANTIATE_TEST_SUITE_P(Played, SlowScriptTest, testing::Values("travel", "trade"), nameOf);
