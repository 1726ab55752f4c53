#pragma once

#include "base/client.h"

// What the client makes of its two connections: greets a server that it has reached, and finds the way back
// to the login menu when a connection fails or ends.
class ConnectionWatch {
 public:
  static ConnectionWatch& getInstance() { return perClient<ConnectionWatch>(); }

  void update();  // handles what has happened since the last step
  // Closes both sessions. Whatever was still to be told of them is forgotten.
  void leaveServer();
  void leaveMainSession();  // the second one stays open

 private:
  void greet(bool fromMainSession);
  void onDisconnected();
  void onConnectFail();
  void onSecondSessionEnded(bool wasConnected);
  void retryConnect();

  bool retryPending_ = false;
};
