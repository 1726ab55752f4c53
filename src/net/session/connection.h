#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/bytes.h"
#include "engine/tcp.h"
#include "net/session/message.h"
#include "net/session/stream_cipher.h"

// The messages that wait between a session and the threads of its connections. They outlive a connection:
// what was sent while there was none goes out with the next.
struct SessionQueues {
  void takeIncoming(std::vector<Message>& into);  // in place of what was there; the reader has room again

  std::mutex lock;
  std::condition_variable outgoingChanged, incomingChanged;
  std::deque<Bytes> outgoing;  // whole frames, not yet enciphered
  std::vector<Message> incoming;
  size_t incomingBytes = 0;
  std::atomic<int64_t> lastRead = 0;  // when the network last brought something
};

// One TCP connection from the attempt to its end, with its socket, its key and the key's positions. Its
// threads hold this object and nothing else, so an old connection can't disturb the one that follows it.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(std::string host, int port, bool isMain, std::shared_ptr<SessionQueues> queues);

  void start();
  // From the main thread. Afterwards nothing is read or written any more.
  void close();

  bool isOpen() const { return state_ == Open; }
  bool hasEnded() const { return state_ >= Failed; }  // and all that it has brought is in the queue
  bool hasFailed() const { return state_ == Failed; }

 private:
  enum State { Opening, Open, Failed, Lost };

  void run();
  bool open();
  void readMessages();
  void writeMessages();
  void end(State how);

  Message readMessage();
  void readKey(Message& message);
  size_t readLength(ServerCommand command);
  uint8_t readByte();
  void readPlain(uint8_t* into, size_t count);
  void deliver();

  const std::string host_;
  const int port_;
  const bool isMain_;
  const std::shared_ptr<SessionQueues> queues_;

  std::atomic<State> state_ = Opening;
  std::mutex lock_;  // guards the stream, which `close` may end at any time
  std::shared_ptr<engine::TcpStream> stream_;

  // The reader's own.
  StreamCipher incomingCipher_;
  bool hasKey_ = false;
  bool refused_ = false;  // the server's key can't be used
  Bytes buffer_;
  size_t position_ = 0, filled_ = 0;
  std::vector<Message> received_;

  StreamCipher outgoingCipher_;  // the writer's own, set before it starts
};
