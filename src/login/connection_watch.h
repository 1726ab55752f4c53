#pragma once

#include <cstdint>
#include <functional>

#include "base/client.h"
#include "base/each_second.h"
#include "net/session/message_dispatcher.h"

class Screen;

// What the client makes of its two connections: greets a server that it has reached, waits for its answers,
// and finds the way back to the login menu when a connection fails or ends.
class ConnectionWatch {
 public:
  static ConnectionWatch& instance() { return perClient<ConnectionWatch>(); }

  void handle(ConnectionEvent event);
  void update();
  void connect();  // to the chosen server, unless one is reached already; introduces the client there
  // Connects to the chosen server and calls `send`, which sends an account. Every tap that does so goes
  // through here: when a name that the player knows leads to a new address, he is asked first.
  void visit(std::function<void()> send);
  void awaitAnswer();  // waits for an answer to what was sent, or says that there is no connection
  // Ends the login, the world that came with it and the connection, and shows `next`. There is no other way.
  void logOut(Screen& next);
  std::function<void()> closePanels = [] {};  // given by the program
  // Opens the chat line that was being typed when the connection broke, once the same character is back.
  static void bringLineBack();
  bool mustLogOut = false;  // the next update logs out, to the login menu

  void startWait();          // covers the screen with the waiting picture, until the server answers
  void limitWait();          // to half a minute from now
  bool isWaiting() const;    // the waiting picture covers the screen
  bool coversLogin() const;  // the same, and a login screen is under it
  static bool isLoginCurrent();
  bool isLoadingMap = false;
  int64_t waitCheckTime = 0;  // a client that still waits then gives the server up, or shows the world anew
  // The server has spoken. Only DebugLog counts the seconds from then on; `waitCheckTime` ends the wait.
  void restartCount() { secondsToLog_ = 15; }

  // Closes the connections, and drops what was still to be sent, and what has come. Whoever is logged in
  // calls logOut.
  void leaveServer();
  void introduce();  // tells the server what kind of client this is

 private:
  void updateWait();
  void enter(const std::function<void()>& send);
  void onDisconnected();
  void onConnectFail();
  void onSecondSessionEnded();
  void retryConnect();

  bool retryPending_ = false;
  EachSecond second_;
  int secondsToLog_ = 15;
};
