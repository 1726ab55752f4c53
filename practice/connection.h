#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/bytes.h"
#include "engine/tcp.h"
#include "net/request_command.h"
#include "net/session/stream_cipher.h"
#include "practice/packet.h"

namespace practice {

// What a client sent, before anybody has looked at its fields.
struct Frame {
  RequestCommand command;
  Bytes payload;
};

// One client's TCP connection. Everything after the key message is enciphered, each direction with
// its own place in the key. Sending only queues; a thread of the connection writes.
class Connection {
 public:
  enum class Kind { main, second };

  // The client hears everything `delay` milliseconds late.
  Connection(std::shared_ptr<engine::TcpStream> stream, Kind kind, const std::atomic<int>& delay);
  ~Connection();

  // What the client is told when it asks for the key. Second port 0: no second connection.
  struct Greeting {
    Bytes key;
    std::string secondHost;
    int secondPort = 0;
  };
  void sendKey(const Greeting& greeting);  // a second time: the same key again, enciphered

  void sendKeyAlone(const Bytes& key);  // without a word about the second connection

  void send(const Packet& packet);
  // Waits for the next whole frame; nothing once the connection has ended.
  std::optional<Frame> receive();

  void finish();  // writes what is queued, then closes
  void close();   // at once

  const Kind kind;

 private:
  void sendKeyMessage(const Packet& message, const Bytes& key);
  Bytes framed(const Packet& packet) const;
  bool readAll(Bytes& into);
  void writeLoop();
  Bytes takeDue();
  void queue(Bytes bytes);

  struct Waiting {
    int64_t due;
    Bytes bytes;
  };

  const std::shared_ptr<engine::TcpStream> stream_;
  const std::atomic<int>& delay_;
  std::mutex mutex_;  // guards everything below
  std::condition_variable wake_;
  std::deque<Waiting> waiting_;
  size_t bytesWaiting_ = 0;
  StreamCipher sending_, receiving_;
  bool hasKey_ = false;
  bool keyAskedFor_ = false;  // the first frame of a client is that request, and always plain
  bool finishing_ = false;
  std::thread writer_;
};

using ConnectionPtr = std::shared_ptr<Connection>;

}  // namespace practice
