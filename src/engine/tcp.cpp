#include "engine/tcp.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <asio.hpp>
#include <atomic>

namespace engine {
namespace {

using asio::ip::tcp;

class Stream : public TcpStream {
 public:
  Stream(std::shared_ptr<asio::io_context> context, tcp::socket socket)
      : context_(std::move(context)), socket_(std::move(socket)) {
    asio::error_code ignored;
    socket_.non_blocking(false, ignored);
    socket_.native_non_blocking(false, ignored);
    socket_.set_option(tcp::no_delay(true), ignored);
    noticeLostNetwork();
  }

  size_t read(uint8_t* into, size_t most) override {
    asio::error_code error;
    const size_t count = socket_.read_some(asio::buffer(into, most), error);
    if (error) close();
    return error ? 0 : count;
  }

  bool write(ByteView bytes) override {
    asio::error_code error;
    asio::write(socket_, asio::buffer(bytes.data(), bytes.size()), error);
    if (error) close();
    return !error;
  }

  // Shutting the socket down wakes the threads that wait in it; the last owner releases it.
  void close() override {
    if (open_.exchange(false)) ::shutdown(socket_.native_handle(), SHUT_RDWR);
  }

  bool isOpen() const override { return open_; }

 private:
  // Otherwise a read waits for ever when the cable is out, or the machine has slept.
  void noticeLostNetwork() {
    const auto set = [this](int level, int option, int value) {
      ::setsockopt(socket_.native_handle(), level, option, &value, sizeof value);
    };
    set(SOL_SOCKET, SO_KEEPALIVE, 1);
    set(IPPROTO_TCP, TCP_KEEPIDLE, 15);  // seconds
    set(IPPROTO_TCP, TCP_KEEPINTVL, 5);
    set(IPPROTO_TCP, TCP_KEEPCNT, 3);
    set(IPPROTO_TCP, TCP_USER_TIMEOUT, 30'000);  // ms that something sent may stay unanswered
  }

  std::shared_ptr<asio::io_context> context_;
  tcp::socket socket_;
  std::atomic<bool> open_ = true;
};

class Listener : public TcpListener {
 public:
  Listener(int port, bool everyAddress)
      : acceptor_(context_, tcp::endpoint(everyAddress ? tcp::endpoint(tcp::v4(), port).address()
                                                       : asio::ip::address_v4::loopback(),
                                          port)) {}

  int port() const override { return acceptor_.local_endpoint().port(); }

  std::shared_ptr<TcpStream> accept() override {
    auto context = std::make_shared<asio::io_context>();
    tcp::socket socket(*context);
    asio::error_code error;
    acceptor_.accept(socket, error);
    if (error || closed_) return nullptr;
    return std::make_shared<Stream>(std::move(context), std::move(socket));
  }

  void close() override {
    if (!closed_.exchange(true)) ::shutdown(acceptor_.native_handle(), SHUT_RDWR);
  }

 private:
  asio::io_context context_;
  tcp::acceptor acceptor_;
  std::atomic<bool> closed_ = false;
};

}  // namespace

namespace {

std::shared_ptr<TcpStream> connectTo(const tcp::endpoint& address, std::chrono::milliseconds timeout) {
  auto context = std::make_shared<asio::io_context>();
  tcp::socket socket(*context);
  asio::error_code result = asio::error::timed_out;
  socket.async_connect(address, [&](const asio::error_code& error) { result = error; });
  context->run_for(timeout);
  if (result) {
    asio::error_code ignored;
    socket.close(ignored);
    context->restart();
    context->run();  // lets the cancelled attempt end before its result goes out of scope
    return nullptr;
  }
  return std::make_shared<Stream>(std::move(context), std::move(socket));
}

}  // namespace

// Each address of the host has its time: one that is silent must not use up that of the next.
std::shared_ptr<TcpStream> connectTcp(const std::string& host, int port, std::chrono::milliseconds timeout) {
  asio::io_context context;
  asio::error_code unresolved;
  for (const auto& address : tcp::resolver(context).resolve(host, std::to_string(port), unresolved)) {
    if (auto stream = connectTo(address.endpoint(), timeout)) return stream;
  }
  return nullptr;
}

std::unique_ptr<TcpListener> listenTcp(int port, bool everyAddress) {
  try {
    return std::make_unique<Listener>(port, everyAddress);
  } catch (const std::system_error&) {
    return nullptr;
  }
}

}  // namespace engine
