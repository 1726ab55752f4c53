/*
 * Tests the session's connection, framing, key exchange, queues and threads over real local
 * sockets. Where exact bytes matter, RawServer plays the other side by hand; elsewhere
 * practice::Server reads the requests and can greet in odd ways. The tests call session.update()
 * to have messages and connection events told to Listener, which stores them for the checks.
 * Sending and receiving go on meanwhile, so results are polled with waitUntil.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <mutex>
#include <thread>

#include "base/client.h"
#include "base/process.h"
#include "engine/tcp.h"
#include "net/requests/request_service.h"
#include "net/session/i_message_handler.h"
#include "net/session/second_session.h"
#include "practice/server.h"

using namespace std::chrono_literals;
using Door = practice::Server::Door;

namespace {

// Checks about once a millisecond and gives up after 30 seconds. The condition runs many times, so
// it may carry work such as session.update(), but must bear repetition.
bool waitUntil(const std::function<bool()>& condition) {
  const auto end = std::chrono::steady_clock::now() + 30s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::sleep_for(1ms);
  }
  return true;
}

// Takes the place of the dispatcher and writes down what it is told.
struct Listener : IMessageHandler {
  void onMessage(Message& message) override {
    // Moved out, since the message is only lent by reference and is read after the call.
    messages.push_back(std::move(message));
    // Set during delivery, so it must stop the messages that are already waiting behind this one.
    if (holds) Session::instance().isHeld = true;
  }
  void onConnectionFail(bool) override { failed++; }
  void onDisconnected(bool) override { lost++; }
  void onConnectOK(bool) override { connected++; }

  std::vector<Message> messages;
  bool holds = false;  // the others back, as a journey does
  int connected = 0, failed = 0, lost = 0;
};

struct SessionTest : testing::Test {
  SessionTest() { session.setHandler(&listener); }
  ~SessionTest() override {
    // Both sessions are closed while the listener, a member, still exists.
    session.close();
    SecondSession::instance().close();
  }

  void chat(const std::string& text) {
    Message message(RequestCommand::CHAT);
    message.writer().writeUTF(text);
    session.sendMessage(message);
  }
  bool waitForMessages(size_t count) {
    return waitUntil([&] {
      session.update();
      return listener.messages.size() >= count;
    });
  }

  Process process;
  Client client{1};
  // Members are built in this order, so the scope is in place before the session is fetched below.
  Client::Scope scope{client};
  Listener listener;
  Session& session = Session::instance();
};

// The server's side of one connection, byte by byte.
struct RawServer {
  std::unique_ptr<engine::TcpListener> listener = engine::listenTcp(0);
  std::shared_ptr<engine::TcpStream> stream;

  // Blocks until count bytes have come; the first call also accepts the connection. An empty
  // result means that the client ended it early.
  Bytes read(size_t count) {
    if (!stream) stream = listener->accept();
    Bytes bytes(count);
    for (size_t done = 0; done < count;) {
      const size_t part = stream->read(bytes.data() + done, count - done);
      if (part == 0) return {};
      done += part;
    }
    return bytes;
  }
  // Needs an earlier read(), which sets the stream.
  bool write(const Bytes& bytes) { return stream->write(bytes); }
};

// Linux lists one entry per thread of the process here. Comparing counts shows whether a closed
// session has ended its threads.
size_t countThreads() {
  const std::filesystem::directory_iterator threads("/proc/self/task");
  return std::distance(begin(threads), end(threads));
}

}  // namespace

TEST_F(SessionTest, FramesAreExactInBothDirections) {
  RawServer server;
  chat("ab");  // waits for the connection
  session.connect("127.0.0.1", server.listener->port());
  EXPECT_NE(session.state(), SessionState::Idle);
  // Command 0xE5 with length 0 asks for the key, and goes out unencrypted ahead of the waiting
  // chat.
  EXPECT_EQ(server.read(3), (Bytes{0xE5, 0, 0}));

  // Raw key 1 3 5: both sides work with 1 2 7.
  server.write({0xE5, 0, 4, 3, 1, 3, 5});
  // Each key byte is xored with the one before: 1, 3 ^ 1 = 2, 5 ^ 2 = 7. The frame is command 44,
  // length 4 in two bytes, then the text length 2 and "ab". The key starts over after its third
  // byte.
  EXPECT_EQ(server.read(7), (Bytes{44 ^ 1, 0 ^ 2, 4 ^ 7, 0 ^ 1, 2 ^ 2, 'a' ^ 7, 'b' ^ 1}));
  session.sendMessage(Message(RequestCommand::SELECT_CHAR));
  // The key runs on across frames: seven bytes are used, so this one starts at the second key
  // byte, 2.
  EXPECT_EQ(server.read(3), (Bytes{0xDA ^ 2, 0 ^ 7, 0 ^ 1}));

  // A short frame, then one of the commands with a long length: 2 bytes, told as 82 80 80.
  server.write({50 ^ 1, 0 ^ 2, 1 ^ 7, 9 ^ 1, 11 ^ 2, 0x82 ^ 7, 0x80 ^ 1, 0x80 ^ 2, 5 ^ 7, 6 ^ 1});
  // Receiving has its own place in the key, starting at 1 again. In the long length each byte is
  // 0x80 too high and the lowest comes first: 0x82 - 0x80 = 2, then two zeros.
  ASSERT_TRUE(waitForMessages(2));
  EXPECT_EQ(listener.messages[0].command, 50);
  EXPECT_EQ(listener.messages[0].reader().readByte(), 9);
  EXPECT_EQ(listener.messages[1].command, 11);
  // Bytes 5 and 6, high byte first: 5 * 256 + 6 = 0x506.
  EXPECT_EQ(listener.messages[1].reader().readShort(), 0x506);
  EXPECT_EQ(listener.messages[1].reader().available(), 0u);
}

TEST_F(SessionTest, OnlyTheMainSessionReadsNamedPicturesWithALongLength) {
  auto& second = SecondSession::instance();
  second.setHandler(&listener);
  // The cast gives both list entries one type, which the braces need.
  for (Session* each : {&session, static_cast<Session*>(&second)}) {
    RawServer server;
    each->connect("127.0.0.1", server.listener->port());
    server.read(3);
    server.write({0xE5, 0, 2, 1, 0});  // a key that changes nothing
    // Both frames carry the single byte 7: the main session reads the length 1 from three bytes,
    // the second from the usual two.
    server.write(each == &session ? Bytes{66, 0x81, 0x80, 0x80, 7} : Bytes{66, 0, 1, 7});
    ASSERT_TRUE(waitUntil([&] {
      each->update();
      return !listener.messages.empty();
    }));
    EXPECT_EQ(listener.messages[0].reader().readByte(), 7);
    EXPECT_EQ(listener.messages[0].reader().available(), 0u);
    listener.messages.clear();
  }
}

TEST_F(SessionTest, TheSecondConnectionIntroducesItselfFirst) {
  RequestService& requests = RequestService::instance();
  RawServer server;
  SecondSession::instance().connect("127.0.0.1", server.listener->port());
  server.read(3);
  server.write({0xE5, 0, 2, 1, 0});  // a key that changes nothing
  ASSERT_TRUE(waitUntil([] { return SecondSession::instance().isConnected(); }));
  // The server here holds only the second connection, so this request must not show up in what it
  // reads.
  requests.requestGameData();  // through the main one
  requests.setClientTypeSecond({});
  const Bytes introduction = server.read(3);
  EXPECT_EQ(introduction[0], static_cast<uint8_t>(RequestCommand::ACCOUNT));
  // Skips the body, whose length stands in the two bytes after the command, so that the next read
  // starts at a new frame.
  server.read(introduction[1] * 256 + introduction[2]);
  requests.requestMapData();
  EXPECT_EQ(server.read(1)[0], static_cast<uint8_t>(RequestCommand::NOT_MAP));
}

TEST_F(SessionTest, ServersThatGreetInTheirOwnWay) {
  struct Case {
    Door door;
    bool talks;
    int failures;
  };
  for (const Case& c :
       {Case{Door::open, true, 0}, Case{Door::keyUnasked, true, 0}, Case{Door::keyTwice, true, 0},
        Case{Door::keyAlone, true, 0}, Case{Door::withoutSecond, true, 0}, Case{Door::emptyKey, false, 1},
        Case{Door::cutKey, false, 1}, Case{Door::hangsUp, false, 1}, Case{Door::silent, false, 0}}) {
    SCOPED_TRACE(static_cast<int>(c.door));
    practice::Server server;
    server.door = c.door;
    listener.failed = 0;
    // connect() can leave the session idle when it follows the last attempt too closely, so it is
    // repeated until taken.
    ASSERT_TRUE(waitUntil([&] {
      session.connect("127.0.0.1", server.port());
      return session.state() != SessionState::Idle;
    }));
    chat("xin chào");
    // A chat that must arrive gets 30 seconds; where none may arrive, 100 ms of silence is enough.
    EXPECT_EQ(server.waitFor("chat", 1, c.talks ? 30s : 100ms), c.talks);
    EXPECT_TRUE(waitUntil([&] {
      session.update();
      // On a busy machine the end may come too late for a failed attempt: then once more.
      if (c.door == Door::hangsUp && std::exchange(listener.lost, 0) > 0)
        session.connect("127.0.0.1", server.port());
      return listener.failed == c.failures;
    }));
    // A failed greeting ends in Idle. The silent server causes no failure, so the session is still
    // not idle there.
    EXPECT_EQ(session.state() == SessionState::Idle, c.failures > 0);
    EXPECT_TRUE(server.refusals().empty());
    session.close();
    // A chat that was never sent stays queued after close() and would reach the next server.
    session.clearSendQueue();
  }
  EXPECT_EQ(listener.lost, 0);
}

TEST_F(SessionTest, TellsAnEarlyEndFromALateOne) {
  practice::Server server;
  session.connect("127.0.0.1", server.port());
  chat("một");
  ASSERT_TRUE(server.waitFor("chat"));
  // A connection that ends after this long counts as lost, while the server that hangs up at once
  // causes a failure.
  std::this_thread::sleep_for(550ms);
  server.hangUp();
  EXPECT_TRUE(waitUntil([&] {
    session.update();
    return listener.lost == 1;
  }));
  EXPECT_EQ(session.state(), SessionState::Idle);
  EXPECT_EQ(listener.failed, 0);
}

// Whoever connects as soon as the old connection has ended still hears of its end.
TEST_F(SessionTest, EveryLossIsTold) {
  practice::Server server;
  constexpr int rounds = 10;
  for (int i = 0; i < rounds; i++) {
    ASSERT_TRUE(waitUntil([&] {
      session.connect("127.0.0.1", server.port());
      session.update();
      // connected adds up over the rounds, so passing i means that this round's connection is up.
      return listener.connected > i;
    }));
    chat("vòng");
    ASSERT_TRUE(server.waitFor("chat", i + 1));
    std::this_thread::sleep_for(60ms);  // the next attempt is taken at once
    server.hangUp();
    while (session.isConnected()) std::this_thread::yield();
    // The connection is gone, but the state stays until update() has told the listener.
    EXPECT_EQ(session.state(), SessionState::Connecting) << "nobody has heard of the end";
    session.connect("127.0.0.1", server.port());
    session.update();
    // One update() must tell the loss even though a new attempt has just been asked for. The end
    // may count as lost or failed so soon after connecting, hence the sum.
    EXPECT_EQ(listener.lost + listener.failed, i + 1);
  }
}

// Old connections are still ending while the next one begins.
TEST_F(SessionTest, ReconnectsLoseAndMixUpNothing) {
  practice::Server server;
  constexpr int rounds = 25;
  // Queued without a connection and then cleared, so it must not appear among the requests below.
  chat("cho máy chủ cũ");
  session.clearSendQueue();
  for (int i = 0; i < rounds; i++) {
    ASSERT_TRUE(waitUntil([&] {
      session.close();
      session.connect("127.0.0.1", server.port());
      return session.state() != SessionState::Idle;
    }));
    chat("vòng " + std::to_string(i));
    // The server counts over all connections. Waiting here makes sure the chat is out before the
    // next round closes the session.
    ASSERT_TRUE(server.waitFor("chat", i + 1));
  }
  int next = 0;
  for (const auto& request : server.requests()) {
    if (request.name != "chat") continue;
    // The texts must come in the order of the rounds, with none missing or doubled.
    EXPECT_EQ(request.text("text"), "vòng " + std::to_string(next++));
  }
  EXPECT_EQ(next, rounds);
  EXPECT_TRUE(server.refusals().empty());
  // Closing a connection oneself is told neither as a loss nor as a failure.
  EXPECT_EQ(listener.lost + listener.failed, 0);
}

TEST_F(SessionTest, AMessageTooLongForItsFrameIsNotSent) {
  practice::Server server;
  session.connect("127.0.0.1", server.port());
  Message tooLong(RequestCommand::SERVER_DATA);
  // Two length bytes reach 65535 at most, so 70000 bytes don't fit.
  tooLong.writer().write(Bytes(70000));
  session.sendMessage(tooLong);
  chat("sau đó");
  ASSERT_TRUE(server.waitFor("chat"));
  // The chat behind it still arrives, so dropping the long message leaves the connection usable.
  EXPECT_EQ(server.requests().back().text("text"), "sau đó");
}

TEST_F(SessionTest, HeldMessagesWaitInOrder) {
  RawServer server;
  session.connect("127.0.0.1", server.listener->port());
  server.read(3);
  // The key and two empty messages, commands 1 and 2, in one write.
  server.write({0xE5, 0, 2, 1, 0, 1, 0, 0, 2, 0, 0});
  Session::instance().isHeld = true;
  // Gives the bytes time to arrive, so that an empty list is due to the hold.
  std::this_thread::sleep_for(50ms);
  session.update();
  EXPECT_TRUE(listener.messages.empty());
  Session::instance().isHeld = false;
  ASSERT_TRUE(waitForMessages(2));
  EXPECT_EQ(listener.messages[0].command, 1);
  EXPECT_EQ(listener.messages[1].command, 2);

  // The listener sets the hold when it gets command 3, which leaves command 4 waiting.
  listener.holds = true;
  server.write({3, 0, 0, 4, 0, 0});
  ASSERT_TRUE(waitForMessages(3));
  // Command 4 has to be there before clearReceived(), or it would be delivered later as the fourth
  // message.
  std::this_thread::sleep_for(10ms);
  session.clearReceived();
  Session::instance().isHeld = false;
  server.write({5, 0, 0});
  ASSERT_TRUE(waitForMessages(4));
  EXPECT_EQ(listener.messages[3].command, 5) << "what was held is dropped, what comes then isn't";
}

TEST_F(SessionTest, WhoeverLeavesIsGoneFromTheServer) {
  RawServer server;
  const size_t threads = countThreads();
  session.connect("127.0.0.1", server.listener->port());
  // The key never comes, so close() has to end threads that are still waiting for it.
  EXPECT_EQ(server.read(3).size(), 3u) << "it asks for the key, and waits";
  session.close();
  EXPECT_TRUE(waitUntil([&] { return countThreads() <= threads; }));
}

TEST_F(SessionTest, AServerThatKeepsTalkingIsHeldBack) {
  constexpr int messages = 700, length = 60'000;  // 40 MB
  const size_t threads = countThreads();
  // First the held messages are read after all, then the session is closed with them unread.
  for (const bool isLeft : {false, true}) {
    SCOPED_TRACE(isLeft);
    // Held before connecting, so nothing is taken from the queue while the server talks.
    Session::instance().isHeld = true;
    std::this_thread::sleep_for(60ms);  // the next attempt is taken at once
    RawServer server;
    session.connect("127.0.0.1", server.listener->port());
    server.read(3);
    server.write({0xE5, 0, 2, 1, 0});
    std::atomic<int> written = 0;
    std::thread talk([&] {
      Bytes frame(3 + length);
      frame[0] = 1;
      // 60000 is 0xEA60, sent as 0xEA and 0x60. The key byte 0 leaves the frame as it is.
      frame[1] = length >> 8;
      frame[2] = length & 0xFF;
      for (int i = 0; i < messages; i++, written++) {
        // The low byte of the number marks the message for the order check below.
        frame[3] = static_cast<uint8_t>(i);
        if (!server.write(frame)) return;
      }
    });
    // Stuck means that no frame was finished within 100 ms. Starting from -1 makes the loop look
    // at least once.
    for (int before = -1; before != written;) {  // until it is stuck
      before = written;
      std::this_thread::sleep_for(100ms);
    }
    EXPECT_LT(written, messages);
    if (!isLeft) {
      Session::instance().isHeld = false;
      EXPECT_TRUE(waitForMessages(messages));
      // readByte() is signed, so message 200 reads as -56 and the expected number is cut the same
      // way.
      for (size_t i = 0; i < listener.messages.size(); i++)
        EXPECT_EQ(listener.messages[i].reader().readByte(), static_cast<int8_t>(i));
    }
    session.close();
    // Both ends are closed before join(), since the talking thread may still be blocked in a
    // write.
    server.stream->close();
    talk.join();
    EXPECT_TRUE(waitUntil([&] { return countThreads() <= threads; }));
  }
}

TEST_F(SessionTest, WhatAServerDoesNotReadIsDroppedInTheEnd) {
  practice::Server server;
  // One more than the 10000 that arrive below.
  for (int i = 0; i < 10'001; i++) session.sendMessage(Message(RequestCommand::PING_A));
  session.connect("127.0.0.1", server.port());
  ASSERT_TRUE(server.waitFor("pingReplyA", 10'000));
  // Sent after the pings, so once it has arrived no ping can still be on its way and the last
  // check needs no waiting time.
  chat("sau đó");
  ASSERT_TRUE(server.waitFor("chat"));
  EXPECT_FALSE(server.waitFor("pingReplyA", 10'001, 0ms));
}
