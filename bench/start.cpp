/*
 * Measures how quickly the program starts and what it costs when idle. The start time and the idle
 * load come from running the real program as a child process; the unpacked pictures and the cost
 * of a hidden client come from driving a Program and a Client inside this process. Each part works
 * in a Folder that is removed at its end, and the inside parts stop the engine before another one
 * starts it.
 */
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

#include "app/main.h"
#include "app/program.h"
#include "base/record_store.h"
#include "bench/bench.h"
#include "login/loading_screen.h"
#include "ui/game_canvas.h"

namespace {

namespace fs = std::filesystem;

class Folder {
 public:
  Folder() { fs::create_directories(path); }
  ~Folder() { fs::remove_all(path); }
  const fs::path path = fs::temp_directory_path() / "vantaro-bench-start";
};

// Covers only children that have ended and been waited for. std::system waits, so the difference
// around a run is the time of that run, in user and system mode together.
double secondsOfChildren() {
  rusage usage{};
  getrusage(RUSAGE_CHILDREN, &usage);
  const auto seconds = [](const timeval& time) { return time.tv_sec + time.tv_usec / 1e6; };
  return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

// Runs the program itself; the processor time that it took.
double play(const fs::path& folder, const std::string& orders) {
  // The temporary stream closes at the end of this statement, so the orders are written out before
  // the program starts.
  std::ofstream(folder / "orders.txt") << orders;
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "vantaro";
  const double before = secondsOfChildren();
  const std::string command = program.string() + " --headless --data " + (folder / "data").string() +
                              " --script " + (folder / "orders.txt").string() + " >/dev/null 2>&1";
  if (std::system(command.c_str()) != 0) std::printf("the program did not run: %s\n", command.c_str());
  return secondsOfChildren() - before;
}

void benchProgram() {
  const Folder folder;
  const std::string firstPicture = "wait 10\nshot " + (folder.path / "first.png").string() + "\n";
  double quickest = 1e9;  // other work on the machine only adds
  for (int i = 0; i < 10; i++) {
    quickest = std::min(quickest, millisecondsOf(1, [&] { play(folder.path, firstPicture + "quit"); }));
  }
  std::printf("start, first picture on the disk, end: %.0f ms (at most 500)\n", quickest);

  // Both runs pay for the start, so the subtraction leaves 250 idle steps, or 5 seconds at 0.02
  // each. A difference of 0.05 seconds then prints as 1 %.
  const double idle = play(folder.path, "wait 300\nquit") - play(folder.path, "wait 50\nquit");
  std::printf("the program while nobody touches it: %.1f %% of a core\n", idle / (250 * 0.02) * 100);
}

void startHeadless(const Folder& folder) {
  engine::Settings settings;
  settings.headless = true;
  settings.dataFolder = folder.path;
  engine::start(settings);
}

void countPictures() {
  const Folder folder;
  startHeadless(folder);
  {
    // Lives in an inner block, so that it is gone before the engine stops.
    Program program;
    engine::stepProgram(program, 10);  // the client is set up with the tenth
    std::printf("pictures unpacked before the first frame: %d (at most 10)\n", engine::unpackedPictures());
  }
  engine::stop();
}

void benchHiddenClient() {
  const Folder folder;
  startHeadless(folder);
  {
    const Program program;  // its own client stays in front
    Client hidden(2);
    const Client::Scope scope(hidden);
    RecordStore::saveInt("svselect", 0);
    Main& client = Main::instance();
    client.create();
    const auto live = [&](int steps) {
      for (int i = 0; i < steps; i++) {
        client.fixedStep();
        client.guiStep({}, false);
      }
    };
    // Setup work falls into these 50 steps, which stay out of the figure.
    live(50);
    constexpr int steps = 100;
    const std::clock_t before = std::clock();
    live(steps);
    const double seconds = static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC;
    // The figure depends on the screen reached, so it is printed along with it.
    const bool isLoading = dynamic_cast<LoadingScreen*>(GameCanvas::instance().currentScreen) != nullptr;
    // 100 steps stand for 2 seconds, so 0.02 seconds of processor time print as 1 %.
    std::printf("a hidden client on %s screen: %.2f %% of a core (at most 1)\n",
                isLoading ? "the loading" : "another", seconds / (steps * 0.02) * 100);
  }
  engine::stop();
}

}  // namespace

void benchStart() {
  benchProgram();
  countPictures();
  benchHiddenClient();
}
