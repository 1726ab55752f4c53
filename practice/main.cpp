/*
 * Starts the practice server from the command line and keeps it until a signal ends it. Defaults
 * are set first and then overwritten by options. The main thread only waits after that, and the
 * server is destroyed on leaving its block.
 */
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "practice/server.h"

namespace {

// Beside other programs' data, so that a player finds the characters again tomorrow.
std::string usualSaveFile() {
  const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
  if (!data && !home) return "";
  const std::filesystem::path folder =
      data ? std::filesystem::path(data) : std::filesystem::path(home) / ".local/share";
  // With this, a folder that can't be made doesn't throw and end the program here.
  std::error_code unable;
  std::filesystem::create_directories(folder, unable);
  return folder / "vantaro-practice.txt";
}

int usage() {
  std::cerr << "practice-server [--port N] [--quiet] [--res DIR] [--save FILE] [--delay MS]\n";
  return 2;
}

}  // namespace

int main(int count, char** words) {
  practice::ServerOptions options;
  int delay = 0;
  options.port = 14445;
  // Runs before the options are read, so the usual folder is made even when --save names another
  // file.
  options.saveFile = usualSaveFile();
  options.resources = std::filesystem::path(words[0]).parent_path() / "res";
  options.log = [](const std::string& line) { std::clog << line << std::endl; };
  for (int i = 1; i < count; i++) {
    const std::string word = words[i];
    // Null after the last word, so an option that lacks its value ends in usage.
    const char* value = i + 1 < count ? words[i + 1] : nullptr;
    if (word == "--quiet") {
      options.log = [](const std::string&) {};
    } else if (word == "--port" && value) {
      options.port = std::atoi(words[++i]);
    } else if (word == "--save" && value) {
      options.saveFile = words[++i];
    } else if (word == "--delay" && value) {
      delay = std::atoi(words[++i]);
    } else if (word == "--res" && value) {
      options.resources = words[++i];
    } else {
      return usage();
    }
  }

  // Blocked before any thread starts, so that only the wait below sees them.
  sigset_t ends;
  sigemptyset(&ends);
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    practice::Server server(options);
    server.delay = delay;
    // The port stands alone on standard output, while the log goes to clog, so a calling program
    // can read it easily.
    std::cout << server.port() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
    options.log("ended by signal " + std::to_string(signal));
  } catch (const std::exception& fault) {
    std::cerr << fault.what() << "\n";
    return 1;
  }
}
