#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <string>
#include <utility>

#include "engine/bytes.h"
#include "net/server_command.h"
#include "practice/server.h"
#include "support/client_test.h"

// A client that has logged in on a practice server of its own and stands in the world with a new character.
class PlayingTest : public ClientTest {
 protected:
  explicit PlayingTest(int width = 1024, int height = 600, bool phone = false);

  void play(int steps);  // with time for the server to answer
  void playFor(std::chrono::milliseconds time);
  void settle();  // until the server has answered all that it was asked, and the client has heard it
  int countRequests(const std::string& name);
  // Works on the server with the own character.
  void onServer(const std::function<void(practice::World& world, practice::Hero& hero)>& work);
  void goTo(int mapId);

  practice::Server server;
  // The last message of each kind: by command and first byte.
  std::map<std::pair<ServerCommand, int>, Bytes>& heard;
};
