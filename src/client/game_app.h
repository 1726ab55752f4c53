#pragma once

#include <cstdint>
#include <string>

#include "base/client.h"

// The application object of a client: where its server is, and how it ends.
class GameApp {
 public:
  static GameApp& instance() { return perClient<GameApp>(); }

  void setUp();  // connects the sessions with their listener, makes the canvas and the first screen
  void exit();
  void exitClient();                            // ends the program; the second client only itself
  void askForRestart(const std::string& text);  // "OK" ends the client

  std::string host;  // the chosen server
  int port = 14445;
  int8_t region = 0;
  std::string version;
};
