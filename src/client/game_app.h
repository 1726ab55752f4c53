#pragma once

#include <string>

#include "base/client.h"

// The application object of a client: where its server is, and how it ends.
class GameApp {
 public:
  static GameApp& instance() { return perClient<GameApp>(); }

  void quit();        // closes the connections; the first client ends the program
  void exitClient();  // by the player's wish: ends the program, or only the second client
  void askForRestart(const std::string& text);  // "OK" ends the client

  std::string host;  // where the next connection goes: to the chosen server, or where it is looked for
  int port = 14445;
  std::string address() const { return host + ":" + std::to_string(port); }
  // What the connected server takes this client for, and is told. 6: it can't be ended from inside.
  int typeForServer = 4;
};
