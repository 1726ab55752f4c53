#pragma once

#include <cstdint>
#include <string>

// Time, and a few things about the client that every room may ask.
class Clock {
 public:
  static Clock& instance();

  bool debugLog = false;  // the logs of DebugLog and LogWrapper speak only while it is on
  int clientType = 4;     // 1 to 7, from the last run: chooses texts and pictures. See GameApp::typeForServer
  std::string adPublicId;  // told by the server
  std::string clientNote;  // when set, the server is told once

  static int64_t currentTimeMillis();  // since 1970; never set back, counts sleep
  static bool hasElapsed(int64_t start, int64_t wait) { return currentTimeMillis() - start > wait; }
};
