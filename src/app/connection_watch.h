#pragma once

#include "base/client.h"

// What the client makes of its two connections: greets a server that it has reached, and finds the way back
// to the login menu when a connection fails or ends.
class ConnectionWatch {
 public:
  static ConnectionWatch& getInstance() { return perClient<ConnectionWatch>(); }

  void update();  // handles what has happened since the last step
  // For good: nothing more is sent to that server, nor heard or told of it.
  void leaveServer();
  void tellClientKind();  // to the game server, which hears it first of all

 private:
  // The same for a server that is lost, but what has already come is still handled: it may say why.
  void endConnections();
  void greet(bool fromMainSession);
  void onDisconnected();
  void onConnectFail();
  void onSecondSessionEnded();
  void retryConnect();

  bool retryPending_ = false;
};
