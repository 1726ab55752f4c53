#pragma once

#include <string>

#include "base/client.h"

// The application object of a client: how it ends, and what servers take it for.
class GameApp {
 public:
  static GameApp& instance() { return perClient<GameApp>(); }

  void quit();        // closes the connections; the first client ends the program
  void exitClient();  // by the player's wish: ends the program, or only the second client
  void askForRestart(const std::string& text);  // "OK" ends the client

  // What the connected server takes this client for, and is told. 6: it can't be ended from inside.
  int typeForServer = 4;
};
