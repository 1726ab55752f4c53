#pragma once

#include <cstdint>
#include <functional>

#include "base/client.h"
#include "base/each_second.h"

class Screen;

// What the client makes of its two connections: greets a server that it has reached, waits for its answers,
// and finds the way back to the login menu when a connection fails or ends.
class ConnectionWatch {
 public:
  static ConnectionWatch& instance() { return perClient<ConnectionWatch>(); }

  void update();   // handles what has happened since the last step
  void connect();  // to the chosen server, unless one is reached already; introduces the client there
  // The gate for whatever sends an account to the chosen server because the player wants it. Where a known
  // name leads to a new address, the player is asked first.
  void visit(std::function<void()> send);
  void awaitAnswer();  // to what was just sent, or tells that no server is there
  // The one way out of a login, and of the world that came with it.
  void logOut(Screen& next);
  std::function<void()> loginEnded = [] {};  // closes what the rooms above show of the world
  static void bringLineBack();               // to the character who was typing it when the connection broke
  bool mustLogOut = false;                   // the next update does, to the login menu

  void startWait();            // covers the screen until the server answers, for half a minute at most
  void limitWait();            // a wait that has begun by other means ends after that time, too
  bool isWaiting() const;      // the screen is covered
  bool coversLogin() const;    // a screen on the way into the world
  bool isInWaitState() const;  // or a message says so
  bool isLoadingMap = false;
  int64_t waitCheckTime = 0;  // when a client that still waits looks what to do about it
  int countdown = 15;

  // For good: nothing more is sent to that server, nor heard or told of it. For the login menu, where nobody
  // is logged in.
  void leaveServer();
  void introduce();  // the client to the game server

 private:
  void updateWait();
  void handleEvents();
  // The same as leaveServer, for a server that is lost, but what has already come is still handled: it may
  // say why.
  void closeConnections();
  void askWhere(std::function<void()> send);
  void enter(const std::function<void()>& send);
  void onDisconnected();
  void onConnectFail();
  void onSecondSessionEnded();
  void retryConnect();

  bool retryPending_ = false;
  EachSecond second_;
};
