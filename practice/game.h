#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "practice/accounts.h"
#include "practice/clans.h"
#include "practice/connection.h"
#include "practice/data/looks.h"
#include "practice/data_blocks.h"
#include "practice/market.h"
#include "practice/pictures.h"
#include "practice/request.h"
#include "practice/world.h"

namespace practice {

class Game;

// One connected client, from its first byte to its last.
struct Visitor {
  Visitor(Game& game, ConnectionPtr connection) : game(game), connection(std::move(connection)) {}

  Game& game;
  const ConnectionPtr connection;
  int zoom = 1;
  Account* account = nullptr;  // once logged in
  Hero* hero = nullptr;        // once it plays

  void send(const Packet& packet) { connection->send(packet); }
  void showDialog(std::string_view text);
};

// How the game behaves toward its clients; tests make it misbehave.
struct Manners {
  std::set<std::string> unanswered;         // requests, by name, that get no answer at all
  std::map<std::string, int> brokenBlocks;  // "data", "map", "skill", "item": so many times cut in half
  std::string refuseLogin;                  // the reason, shown to everybody who logs in
  int redirectTo = -1;                      // server index told to the next one who logs in, once
};

// Everything behind the connections. Lives on one thread.
class Game {
 public:
  explicit Game(const std::string& resourceFolder) : pictures(resourceFolder), blocks(loadLooks()) {}

  Manners manners;
  Accounts accounts;
  Pictures pictures;
  DataBlocks blocks;
  World world;
  Clans clans;
  Market market;
  std::vector<std::unique_ptr<Visitor>> visitors;

  void tick(Millis now);
  void answer(Visitor& visitor, const Request& request);
  void remove(const Visitor& visitor);
  Character* findCharacter(int32_t id);  // whether or not somebody plays it now
  const Character* findCharacter(int32_t id) const { return const_cast<Game*>(this)->findCharacter(id); }
};

}  // namespace practice
