#pragma once

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/tcp.h"
#include "practice/game.h"

namespace practice {

struct ServerOptions {
  int port = 0;           // 0: any free one
  std::string resources;  // folder of the built pictures; empty: it has none to send
  std::string saveFile;   // where accounts are kept; empty: nowhere
  std::function<void(const std::string&)> log = [](const std::string&) {};
};

// The practice server: listens, greets, reads requests strictly and hands them to the game's one thread.
// Tests start it on a free port, look at what clients sent and make it misbehave.
class Server {
 public:
  explicit Server(ServerOptions options = {});  // throws when the port is taken or it can't save
  ~Server();
  Server(const Server&) = delete;
  Server& operator=(const Server&) = delete;

  int port() const { return listeners_[0]->port(); }
  std::string serverList() const;  // by which clients find this server

  // How the door greets those who connect from now on.
  enum class Door {
    open,
    silent,      // accepts, then says nothing
    hangsUp,     // accepts, then closes
    keyUnasked,  // sends its key before anybody asks
    keyTwice,
    emptyKey,      // a key of length 0
    cutKey,        // a key message that ends within the key
    keyAlone,      // a key message that ends behind the key
    withoutSecond  // no second connection
  };
  std::atomic<Door> door = Door::open;

  std::atomic<int> delay = 0;  // milliseconds until clients hear what the server says: a slow line

  // Runs something on the game's thread and waits until it has.
  void with(const std::function<void(Game&)>& work);

  void sendToAll(const Packet& packet);
  void hangUp();  // ends every connection; others may come

  // What clients have sent, oldest first; the latest few thousand are kept.
  std::vector<Request> requests();
  Request last(const std::string& name);  // the latest of this name; without a name when there is none
  std::vector<std::string> refusals();    // what was malformed, by request and field
  // Waits until a request of this name has come, counted from the start; false when it doesn't in time.
  bool waitFor(const std::string& name, int count = 1,
               std::chrono::milliseconds most = std::chrono::seconds(30));

 private:
  void acceptLoop(engine::TcpListener& listener, Connection::Kind kind);
  void serve(const ConnectionPtr& connection);
  bool greet(Connection& connection, Door manner);
  void handle(Visitor& visitor, const Frame& frame);
  void load();
  void save();        // throws when it can't
  void saveInPlay();  // the game goes on when it can't
  void gameLoop();    // what clients ask, and ten times a second the world
  void post(std::function<void()> work);

  const ServerOptions options_;
  std::vector<std::unique_ptr<engine::TcpListener>> listeners_;  // the main one, then the second connection's

  std::mutex mutex_;  // guards what follows
  std::condition_variable wake_, heard_;
  std::deque<std::function<void()>> work_;
  std::deque<Request> requests_;
  std::vector<std::string> refusals_;
  std::map<std::string, int> counts_;
  bool stopping_ = false;

  struct Guest {
    ConnectionPtr connection;
    std::thread thread;
    std::atomic<bool> gone = false;
  };
  std::list<Guest> guests_;

  std::unique_ptr<Game> game_;
  std::vector<std::thread> threads_;
};

}  // namespace practice
