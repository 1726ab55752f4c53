/*
 * Frames packets, enciphers them and writes them from a thread of its own, so that send() doesn't
 * wait for the client. Senders put framed bytes into a queue under `mutex_`, where each piece
 * stays until its time has come; writeLoop() joins what is due and writes it. receive() works on
 * the caller's thread. finish() lets the queue drain first, while close() shuts the stream at
 * once.
 */
#include "practice/connection.h"

#include <chrono>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/platform.h"

namespace practice {

// `writer_` is declared last, so the thread starts when the queue and the mutex already exist.
Connection::Connection(std::shared_ptr<engine::TcpStream> stream, Kind kind, const std::atomic<int>& delay)
    : kind(kind), stream_(std::move(stream)), delay_(delay), writer_([this] { writeLoop(); }) {}

Connection::~Connection() {
  close();
  writer_.join();
}

void Connection::sendKey(const Greeting& greeting) {
  Packet key(ServerCommand::KEY_EXCHANGE);
  key.byte(static_cast<int>(greeting.key.size())).bytes(greeting.key);
  key.text(greeting.secondHost).int32(greeting.secondPort).byte(greeting.secondPort != 0);
  sendKeyMessage(key, greeting.key);
}

void Connection::sendKeyAlone(const Bytes& key) {
  sendKeyMessage(Packet(ServerCommand::KEY_EXCHANGE).byte(static_cast<int>(key.size())).bytes(key), key);
}

// The first key message leaves under the ciphers as they stood, and only then are both replaced.
// One lock covers it all, so no other packet can slip between. Later calls keep the ciphers, whose
// places in the key have moved on.
void Connection::sendKeyMessage(const Packet& message, const Bytes& key) {
  Bytes frame = framed(message);
  std::lock_guard lock(mutex_);
  sending_.apply(frame.data(), frame.size());
  queue(std::move(frame));
  if (!std::exchange(hasKey_, true)) sending_ = receiving_ = StreamCipher(workingKey(key));
}

Bytes Connection::framed(const Packet& packet) const {
  const Bytes& payload = packet.payload();
  const size_t length = payload.size();
  Bytes frame = {static_cast<uint8_t>(packet.command())};
  if (hasLongLength(packet.command(), kind == Kind::main)) {
    // Three bytes, the lowest first, each less 128: a length of 300 becomes 172, 129, 128. The
    // short form below is plain, highest first: 1, 44.
    for (int shift = 0; shift < 24; shift += 8)
      frame.push_back(static_cast<uint8_t>((length >> shift) - 128));
  } else {
    if (length > 0xFFFF)
      throw std::length_error("command " + std::to_string(static_cast<int>(packet.command())) +
                              " is too long");
    frame.push_back(static_cast<uint8_t>(length >> 8));
    frame.push_back(static_cast<uint8_t>(length));
  }
  frame.insert(frame.end(), payload.begin(), payload.end());
  return frame;
}

void Connection::send(const Packet& packet) {
  Bytes frame = framed(packet);
  std::lock_guard lock(mutex_);
  sending_.apply(frame.data(), frame.size());
  queue(std::move(frame));
}

// The caller holds `mutex_` from enciphering until here, because the bytes must go out in the
// order in which the cipher took them.
void Connection::queue(Bytes bytes) {
  constexpr size_t mostWaiting = 64 << 20;  // a client that reads nothing for this long is gone
  if (finishing_) return;
  if (bytesWaiting_ > mostWaiting) return stream_->close();
  bytesWaiting_ += bytes.size();
  waiting_.push_back({engine::epochMillis() + delay_, std::move(bytes)});
  wake_.notify_one();
}

// What has waited for `delay` by now. Once the connection is to end, all the rest goes out at once.
Bytes Connection::takeDue() {
  Bytes due;
  while (!waiting_.empty() && (finishing_ || waiting_.front().due <= engine::epochMillis())) {
    due.insert(due.end(), waiting_.front().bytes.begin(), waiting_.front().bytes.end());
    waiting_.pop_front();
  }
  bytesWaiting_ -= due.size();
  return due;
}

void Connection::writeLoop() {
  std::unique_lock lock(mutex_);
  while (true) {
    wake_.wait(lock, [this] { return !waiting_.empty() || finishing_; });
    if (waiting_.empty()) break;
    const Bytes next = takeDue();
    if (next.empty()) {
      // Not until it is due: in tests the clock goes by steps.
      wake_.wait_for(lock, std::chrono::milliseconds(5));
      continue;
    }
    // Unlocked while writing, so a slow client doesn't hold up send().
    lock.unlock();
    const bool written = stream_->write(next);
    lock.lock();
    if (!written) break;
  }
  stream_->close();
}

bool Connection::readAll(Bytes& into) {
  for (size_t done = 0; done < into.size();) {
    const size_t got = stream_->read(into.data() + done, into.size() - done);
    if (got == 0) return false;
    done += got;
  }
  std::lock_guard lock(mutex_);
  if (keyAskedFor_) receiving_.apply(into.data(), into.size());
  return true;
}

std::optional<Frame> Connection::receive() {
  Bytes head(3);
  if (!readAll(head)) return {};
  Frame frame{RequestCommand(head[0]), Bytes(head[1] << 8 | head[2])};
  if (!readAll(frame.payload)) return {};
  std::lock_guard lock(mutex_);
  // Set after the payload, so that the whole first frame is read plain.
  keyAskedFor_ = true;
  return frame;
}

void Connection::finish() {
  std::lock_guard lock(mutex_);
  finishing_ = true;
  wake_.notify_one();
}

void Connection::close() {
  stream_->close();
  finish();
}

}  // namespace practice
