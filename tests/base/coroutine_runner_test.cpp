/*
 * Checks how named routines are run, resumed once per update and ended. The small routines below
 * write numbers to a log, and the tests compare the log after a known count of updates.
 */
#include "base/coroutine_runner.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

namespace {

using Log = std::vector<int>;

// Writes -1 when it is destroyed, so the log shows when a routine's locals were freed, even if the
// routine never reached its end.
struct NotesItsEnd {
  Log* log;
  explicit NotesItsEnd(Log* log) : log(log) {}
  ~NotesItsEnd() { log->push_back(-1); }
};

Routine<int> doubled(int value) {
  co_await delay(0);
  co_return value * 2;
}

Routine<> count(Log* log, int until) {
  const NotesItsEnd end(log);
  for (int i = 1; i <= until; i++) {
    const int value = co_await doubled(i);
    log->push_back(value);
  }
}

Routine<int> failing() {
  co_await delay(0);
  throw std::runtime_error("no");
}

Routine<> survivesFailure(Log* log) {
  try {
    co_await failing();
  } catch (const std::runtime_error&) {
    log->push_back(1);
  }
  co_await failing();
  log->push_back(2);
}

Routine<> stopsItself(Log* log) {
  const NotesItsEnd end(log);
  CoroutineRunner::instance().stop("self");
  log->push_back(1);
  co_await delay(0);
  log->push_back(2);
}

class CoroutineRunnerTest : public testing::Test {
 protected:
  Client client{1};
  // Members are set up in this order: the client must be current before its runner is fetched.
  Client::Scope scope{client};
  CoroutineRunner& runner = CoroutineRunner::instance();
  Log log;
};

TEST_F(CoroutineRunnerTest, resumesEachRoutineOnceInEveryUpdate) {
  runner.run("count", count(&log, 2));
  // The refused routine never began, so its local doesn't exist and no -1 appears in the log.
  EXPECT_FALSE(runner.run("count", count(&log, 5))) << "the name is taken";
  runner.update();
  EXPECT_EQ(log, Log{});
  runner.update();
  EXPECT_EQ(log, (Log{2}));
  runner.update();
  EXPECT_EQ(log, (Log{2, 4, -1}));
  EXPECT_FALSE(runner.isRunning("count"));
}

TEST_F(CoroutineRunnerTest, waitsForItsTime) {
  // The log is a parameter and not a capture, since captures would die with the temporary lambda
  // while the routine still waits.
  runner.run("late", [](Log* log) -> Routine<> {
    co_await delay(60000);
    log->push_back(1);
  }(&log));
  for (int i = 0; i < 3; i++) runner.update();
  EXPECT_TRUE(log.empty());
  EXPECT_TRUE(runner.isRunning("late"));
}

TEST_F(CoroutineRunnerTest, failuresReachTheCallerAndEndOnlyTheirRoutine) {
  runner.run("fails", survivesFailure(&log));
  runner.run("other", count(&log, 1));
  for (int i = 0; i < 4; i++) runner.update();
  // The 2 comes from the other routine, as the second failure ends the first one before it writes
  // its own.
  EXPECT_EQ(log, (Log{1, 2, -1}));
  EXPECT_FALSE(runner.isRunning("fails"));
}

TEST_F(CoroutineRunnerTest, freesWhatARoutineHoldsWhereverItStops) {
  runner.run("self", stopsItself(&log));
  runner.update();
  // A routine that stops itself still runs to its next wait, so 1 is written but 2 is not.
  EXPECT_EQ(log, (Log{1, -1}));

  log.clear();
  runner.run("count", count(&log, 9));
  runner.update();
  runner.endAll();
  EXPECT_EQ(log, (Log{-1}));
}

}  // namespace
