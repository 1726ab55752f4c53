#pragma once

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

// A request that can't be written is dropped, as is one that would only repeat an open order; its caller goes
// on.
template <class... Fields>
void sendThrough(Session& session, RequestCommand command, Fields... fields) {
  guarded("request " + std::to_string(static_cast<int>(command)), [&] {
    Message message(command);
    (fields(message.writer()), ...);
    if (OpenOrders::instance().give(message)) session.sendMessage(message);
  });
}

template <class... Fields>
void send(RequestCommand command, Fields... fields) {
  sendThrough(Session::instance(), command, fields...);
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
