#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/bytes.h"

// Blocking TCP for the threads of a connection. `close` may be called from any thread and wakes all others.
namespace engine {

class TcpStream {
 public:
  virtual ~TcpStream() = default;
  // At least one byte; 0 when the other side has ended, or the stream is closed.
  virtual size_t read(uint8_t* into, size_t most) = 0;
  virtual bool write(ByteView bytes) = 0;  // all of it, or false
  virtual void close() = 0;
  virtual bool isOpen() const = 0;
};

// Null when the host can't be reached in time.
std::shared_ptr<TcpStream> connectTcp(const std::string& host, int port, std::chrono::milliseconds timeout);

class TcpListener {
 public:
  virtual ~TcpListener() = default;
  virtual int port() const = 0;
  virtual std::shared_ptr<TcpStream> accept() = 0;  // null once closed
  virtual void close() = 0;
};

// On the loopback address; port 0 takes a free one. Null when the port is taken.
std::unique_ptr<TcpListener> listenTcp(int port, bool everyAddress = false);

}  // namespace engine
