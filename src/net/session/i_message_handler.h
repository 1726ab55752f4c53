#pragma once

class Message;

// Listener of both sessions of a client, on the main thread; `isMain` tells them apart.
class IMessageHandler {
 public:
  virtual ~IMessageHandler() = default;
  virtual void onMessage(Message& message) = 0;
  virtual void onConnectionFail(bool isMain) = 0;
  virtual void onDisconnected(bool isMain) = 0;
  virtual void onConnectOK(bool isMain) = 0;
};
