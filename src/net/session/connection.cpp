/*
 * Runs one connection on two threads: the reader connects, asks for the key, decodes messages and
 * hands them to the game in batches, and the writer encrypts and sends the queued frames. Both
 * share SessionQueues with the game, under its lock. The writer starts only after the key has
 * arrived. The end of the stream or bad input unwinds the reader, which then delivers what it has,
 * sets the final state and waits for the writer.
 */
#include "net/session/connection.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <thread>

#include "base/bad_input.h"
#include "engine/platform.h"
#include "net/server_command.h"

namespace {

constexpr auto KEY_EXCHANGE = static_cast<int8_t>(ServerCommand::KEY_EXCHANGE);
constexpr auto CONNECT_LIMIT = std::chrono::seconds(10);
constexpr auto FAILURE_LIMIT = std::chrono::milliseconds(500);

// Of what the game has not taken yet. With more than that waiting nothing is read, and the network holds the
// server back.
constexpr size_t MOST_INCOMING_BYTES = 16 << 20;

// The stream has ended; unwinds the reader.
struct StreamEnded {};

}  // namespace

void SessionQueues::takeIncoming(std::vector<Message>& into) {
  // Emptied first, or the swap would put old messages back into the queue. Swapping keeps the lock
  // short; the notice wakes a reader that waits for room in deliver().
  into.clear();
  {
    std::lock_guard hold(lock);
    into.swap(incoming);
    incomingBytes = 0;
  }
  incomingChanged.notify_all();
}

Connection::Connection(std::string host, int port, bool isMain, std::shared_ptr<SessionQueues> queues)
    : host_(std::move(host)), port_(port), isMain_(isMain), queues_(std::move(queues)), buffer_(64 * 1024) {}

void Connection::start() {
  // The thread holds a share of the object, which therefore lives until run() returns. The
  // connection must already belong to a shared_ptr.
  std::thread([self = shared_from_this()] { self->run(); }).detach();
}

void Connection::close() { end(Failed); }

// Closing the stream ends the reader, the changed state ends the writer and whoever waits for room.
void Connection::end(State how) {
  std::lock_guard holdStream(lock_);
  {
    // The state changes under the lock the waiting threads use, so none can miss it between its
    // test and its sleep. lock_ is taken before this one.
    std::lock_guard hold(queues_->lock);
    state_ = how;
  }
  queues_->outgoingChanged.notify_all();
  queues_->incomingChanged.notify_all();
  if (stream_) stream_->close();
}

void Connection::run() {
  if (!open()) return;
  const auto opened = std::chrono::steady_clock::now();

  std::thread writer;
  try {
    while (!hasKey_) {
      Message message = readMessage();
      if (message.command == KEY_EXCHANGE) readKey(message);
      received_.push_back(std::move(message));
    }
    // Not earlier: readKey() sets the outgoing cipher on this thread, and the writer uses it
    // without a lock.
    writer = std::thread([this] { writeMessages(); });
    readMessages();
  } catch (const StreamEnded&) {
  } catch (const BadInput&) {
    refused_ = true;
  }
  // Before end(), because deliver() throws the messages away once the connection has ended.
  deliver();
  // A stream that ends 300 ms after opening counts as Failed, one that ends after 2 s as Lost.
  // Refused input is Failed at any age.
  const bool lived = !refused_ && std::chrono::steady_clock::now() - opened > FAILURE_LIMIT;
  end(lived ? Lost : Failed);
  // After end(), which wakes the writer; it uses this object, and destroying a thread that is
  // still joinable would terminate the program.
  if (writer.joinable()) writer.join();
}

bool Connection::open() {
  const auto stream = engine::connectTcp(host_, port_, CONNECT_LIMIT);
  std::lock_guard hold(lock_);
  // Connecting runs without the lock, so close() may have come in the meantime; the new stream is
  // then closed at once.
  if (stream && hasEnded()) stream->close();
  if (!stream) state_ = Failed;
  if (hasEnded()) return false;
  stream_ = stream;
  state_ = Open;
  // The command and a length of zero, unencrypted since there is no key yet.
  const Bytes keyRequest = {static_cast<uint8_t>(KEY_EXCHANGE), 0, 0};
  stream_->write(keyRequest);
  return true;
}

void Connection::readMessages() {
  while (true) {
    Message message = readMessage();
    if (message.command != KEY_EXCHANGE) received_.push_back(std::move(message));  // one key per connection
  }
}

Message Connection::readMessage() {
  const ServerCommand command{static_cast<int8_t>(readByte())};
  Bytes payload(readLength(command));
  readPlain(payload.data(), payload.size());
  return Message(command, std::move(payload));
}

size_t Connection::readLength(ServerCommand command) {
  if (hasLongLength(command, isMain_)) {
    size_t length = 0;
    // Three bytes, the lowest first, each with its top bit flipped: 0x85, 0x81, 0x80 give 5 + 256
    // + 0 = 261.
    for (int shift = 0; shift < 24; shift += 8) length |= static_cast<size_t>(readByte() ^ 0x80) << shift;
    return length;
  }
  // A statement of its own, because C++ doesn't fix which of two reads in one expression comes
  // first. 0x01, 0x02 give 258.
  const size_t high = readByte();
  return high << 8 | readByte();
}

void Connection::readKey(Message& message) {
  const int length = message.reader().readByte();
  if (length < 1) throw BadInput("a key without bytes");
  const Bytes key = workingKey(message.reader().readBytes(length));
  // Two copies of one cipher, since each direction advances through the key at its own pace.
  incomingCipher_ = outgoingCipher_ = StreamCipher(key);
  hasKey_ = true;
}

uint8_t Connection::readByte() {
  uint8_t byte;
  readPlain(&byte, 1);
  return byte;
}

void Connection::readPlain(uint8_t* into, size_t count) {
  for (size_t done = 0; done < count;) {
    // A request may span several reads: with 4 bytes left and 10 wanted, it copies 4, refills and
    // copies 6.
    if (position_ == filled_) {
      deliver();  // whatever is complete is handled while this thread waits
      position_ = 0;
      filled_ = stream_->read(buffer_.data(), buffer_.size());
      if (filled_ == 0) throw StreamEnded();
      queues_->lastRead = engine::epochMillis();
    }
    const size_t part = std::min(count - done, filled_ - position_);
    std::memcpy(into + done, buffer_.data() + position_, part);
    position_ += part;
    done += part;
  }
  // Once for each byte and in the order of arrival, or the key position would no longer match the
  // server's.
  incomingCipher_.apply(into, count);
}

void Connection::deliver() {
  if (received_.empty()) return;
  std::unique_lock hold(queues_->lock);
  // The limit is tested before the batch is added, so the queue may exceed it by one batch.
  // takeIncoming() resets the count and ends the wait.
  queues_->incomingChanged.wait(
      hold, [this] { return hasEnded() || queues_->incomingBytes <= MOST_INCOMING_BYTES; });
  if (hasEnded()) return received_.clear();
  // The size of the object counts too, so that many empty messages also reach the limit.
  for (Message& message : received_) queues_->incomingBytes += sizeof(Message) + message.reader().available();
  auto& incoming = queues_->incoming;
  incoming.insert(incoming.end(), std::make_move_iterator(received_.begin()),
                  std::make_move_iterator(received_.end()));
  received_.clear();
}

void Connection::writeMessages() {
  while (true) {
    Bytes frame;
    {
      std::unique_lock hold(queues_->lock);
      queues_->outgoingChanged.wait(hold, [this] { return hasEnded() || !queues_->outgoing.empty(); });
      // Tested before the queue is used: frames still waiting when the connection ends are not
      // sent.
      if (hasEnded()) return;
      frame = std::move(queues_->outgoing.front());
      queues_->outgoing.pop_front();
    }
    // Encrypted outside the lock, in the order of sending, so the game can go on queueing during a
    // slow write.
    outgoingCipher_.apply(frame.data(), frame.size());
    // Half a frame leaves the server at another key position than ours: the connection is of no more use.
    if (!stream_->write(frame)) return stream_->close();
  }
}
