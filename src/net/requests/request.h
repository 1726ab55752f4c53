#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/guarded.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"

// What the requests are written with: `send(FRIEND, i8(action), when(charId != -1, i32(charId)))`.
// A field is a function that writes itself; numbers are cut to its width.
inline auto i8(int value) {
  return [=](ByteWriter& out) { out.writeByte(value); };
}
inline auto i16(int value) {
  return [=](ByteWriter& out) { out.writeShort(value); };
}
inline auto i32(int value) {
  return [=](ByteWriter& out) { out.writeInt(value); };
}
inline auto flag(bool value) {
  return [=](ByteWriter& out) { out.writeBoolean(value); };
}
inline auto utf(std::string_view text) {
  return [=](ByteWriter& out) { out.writeUTF(text); };
}

template <class... Fields>
auto when(bool condition, Fields... fields) {
  return [=](ByteWriter& out) {
    if (condition) (fields(out), ...);
  };
}

inline auto partnerText() {
  return when(!ServerProfile::PARTNER_TEXT.empty(), utf(ServerProfile::PARTNER_TEXT));
}

// A request that can't be written is dropped; its caller goes on.
template <class... Fields>
void write(RequestCommand command, const std::function<void(const Message&)>& use, Fields... fields) {
  guarded("request " + std::to_string(static_cast<int>(command)), [&] {
    Message message(command);
    (fields(message.writer()), ...);
    use(message);
  });
}

template <class... Fields>
void sendThrough(Session& session, RequestCommand command, Fields... fields) {
  write(
      command, [&](const Message& message) { session.sendMessage(message); }, fields...);
}

template <class... Fields>
void send(RequestCommand command, Fields... fields) {
  sendThrough(Session::instance(), command, fields...);
}

// What the player waits for. Until the server has done it, the same isn't sent again.
template <class... Fields>
void order(RequestCommand command, Fields... fields) {
  const auto give = [](const Message& message) {
    if (OpenOrders::instance().give(message)) Session::instance().sendMessage(message);
  };
  write(command, give, fields...);
}

// Where only some of a kind are orders.
template <class... Fields>
void orderIf(bool isOrder, RequestCommand command, Fields... fields) {
  isOrder ? order(command, fields...) : send(command, fields...);
}

inline bool secondSessionUsable() {
  const Session& second = SecondSession::instance();
  return second.isConnected() && second.isLoginSent();
}

// Downloads keep the main session free when there is a second one.
template <class... Fields>
void sendDownload(RequestCommand command, Fields... fields) {
  if (secondSessionUsable()) return sendThrough(SecondSession::instance(), command, fields...);
  send(command, fields...);
}
