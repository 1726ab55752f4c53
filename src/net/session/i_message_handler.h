#pragma once

class Message;

// Listener of both sessions of a client; `isMain` tells them apart.
class IMessageHandler {
 public:
  virtual ~IMessageHandler() = default;
  virtual void onMessage(Message& message) = 0;  // on the main thread
  // These come from the network threads.
  virtual void onConnectionFail(bool isMain) = 0;
  virtual void onDisconnected(bool isMain) = 0;
  virtual void onConnectOK(bool isMain) = 0;
};
