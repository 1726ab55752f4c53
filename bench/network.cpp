/*
 * Measures the client's connection in three ways: how many messages a second reach the handler,
 * how long a request takes to the server's end, and whether requests arrive after quick
 * reconnects. The first two talk to Peer, a bare server on this machine that has to greet right
 * after the session connects; the third uses a practice server. Each sets up its own Client and
 * Scope before it asks for the Session.
 */
#include <algorithm>
#include <cstdio>
#include <string>
#include <thread>
#include <vector>

#include "base/client.h"
#include "bench/bench.h"
#include "dispatch/message_order.h"
#include "engine/tcp.h"
#include "net/request_command.h"
#include "net/session/i_message_handler.h"
#include "net/session/session.h"
#include "net/session/stream_cipher.h"
#include "practice/server.h"

namespace {

using Clock = std::chrono::steady_clock;

// The server's side of one connection, without a game behind it.
struct Peer {
  std::unique_ptr<engine::TcpListener> listener = engine::listenTcp(0);
  std::shared_ptr<engine::TcpStream> stream;

  // Blocks until a client connects, so connect() has to come first on the same thread. The last
  // three bytes sent are the key from which benchReceiving builds its cipher.
  void greet() {
    stream = listener->accept();
    Bytes request(3);
    stream->read(request.data(), request.size());
    stream->write(Bytes{0xE5, 0, 4, 3, 1, 3, 5});
  }
};

// Ignored by the client, so that only the way to the handler is measured.
Bytes smallMessage() { return {static_cast<uint8_t>(-89), 0, 8, 1, 2, 3, 4, 5, 6, 7, 8}; }

struct Counter : IMessageHandler {
  void onMessage(Message& message) override {
    handleMessage(message);
    count++;
  }
  void onConnectionFail(bool) override {}
  void onDisconnected(bool) override {}
  void onConnectOK(bool) override {}
  long count = 0;
};

void benchReceiving() {
  constexpr long messages = 2'000'000;
  Peer peer;
  Client client(1);
  Client::Scope scope(client);
  Counter counter;
  Session& session = Session::instance();
  session.setHandler(&counter);
  session.connect("127.0.0.1", peer.listener->port());
  peer.greet();
  // Sends from a thread of its own, so that this one can keep calling update() meanwhile.
  std::thread sender([&] {
    StreamCipher cipher(workingKey({1, 3, 5}));
    const Bytes message = smallMessage();
    Bytes block;
    for (long sent = 0; sent < messages; sent++) {
      block.insert(block.end(), message.begin(), message.end());
      // Gathers messages of 11 bytes until 16 KB are reached: 1,490 of them make 16,390 bytes. The
      // last message flushes too, or the remainder would stay unsent and the loop below would wait
      // for it.
      if (block.size() < 16 * 1024 && sent + 1 < messages) continue;
      cipher.apply(block.data(), block.size());
      peer.stream->write(block);
      block.clear();
    }
  });
  const auto start = Clock::now();
  while (counter.count < messages) session.update();
  const double seconds = std::chrono::duration<double>(Clock::now() - start).count();
  sender.join();
  session.close();
  std::printf("messages received: %.0f a second (at least 500,000)\n", messages / seconds);
}

void benchSending() {
  constexpr int requests = 500;
  Peer peer;
  Client client(1);
  Client::Scope scope(client);
  Session& session = Session::instance();
  session.connect("127.0.0.1", peer.listener->port());
  peer.greet();
  std::vector<double> micros;
  for (int i = 0; i < requests; i++) {
    // The pause keeps requests apart, so that each one is timed alone.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    const auto start = Clock::now();
    session.sendMessage(Message(RequestCommand::CHAT));
    // The message has no content, so its whole frame is these 3 bytes.
    Bytes frame(3);
    peer.stream->read(frame.data(), frame.size());
    micros.push_back(std::chrono::duration<double, std::micro>(Clock::now() - start).count());
  }
  session.close();
  // Once sorted, index 250 gives the median, and 495 of the 500 values lie before index 495.
  std::ranges::sort(micros);
  std::printf("request reaches the server: median %.0f us, 99 of 100 within %.0f us (1,000)\n",
              micros[requests / 2], micros[requests * 99 / 100]);
}

void benchReconnecting() {
  constexpr int rounds = 200;
  practice::Server server;
  Client client(1);
  Client::Scope scope(client);
  Session& session = Session::instance();
  int arrived = 0;
  for (int i = 0; i < rounds; i++) {
    std::this_thread::sleep_for(std::chrono::milliseconds(60));
    session.close();
    session.connect("127.0.0.1", server.port());
    Message message(RequestCommand::CHAT);
    message.writer().writeUTF(std::to_string(i));
    session.sendMessage(message);
    // One server outlives all the connections, so the number of chats to wait for grows by one
    // each round.
    arrived += server.waitFor("chat", i + 1);
  }
  session.close();
  std::printf("reconnects whose request arrived: %d of %d, malformed requests: %zu\n", arrived, rounds,
              server.refusals().size());
}

}  // namespace

void benchNetwork() {
  benchReceiving();
  benchSending();
  benchReconnecting();
}
