/*
 * Builds the messages for logging in, registering and choosing a character, with the fields in the
 * order in which they are sent. ACCOUNT serves three purposes, told apart by the byte after the
 * partner text: 0 logs in, 1 registers and 2 describes the client. Requests that log in or
 * register mark their session with markLogin() before they send.
 */
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/resource_loader.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"

using enum RequestCommand;

namespace {

// Type and screen of this client, and the block that a build may bring along.
auto description(const ClientKind& client) {
  // Captures the client by copy, so the returned writer does not depend on the caller's object.
  return [=](ByteWriter& out) {
    constexpr bool hasKeyboard = true, isTouch = true;
    out.writeByte(client.type);
    out.writeByte(client.zoom);
    out.writeBoolean(false);
    out.writeInt(client.width);
    out.writeInt(client.height);
    out.writeBoolean(hasKeyboard);
    out.writeBoolean(isTouch);
    out.writeUTF("Pc platform xxx|" + ServerProfile::VERSION);
    const auto info = ResourceLoader::open("/info");
    // Without this resource the message ends after the text, with no length of 0 in its place.
    if (!info) return;
    const Bytes block = info->readBytes(info->available());
    // The length goes first, so that the reader knows where the block ends.
    out.writeShort(static_cast<int>(block.size()));
    out.write(block);
    DebugLog::logError("write " + std::to_string(block.size()) + "|" + ServerProfile::VERSION);
  };
}

}  // namespace

void RequestService::requestGuestAccount(std::string_view name) {
  Session::instance().markLogin();
  send(GUEST_ACCOUNT, partnerText(), utf(name), i8(1));
}

void RequestService::login(std::string_view account, std::string_view password, std::string_view version,
                           int kind) {
  Session::instance().markLogin();
  send(ACCOUNT, partnerText(), i8(0), utf(account), utf(password), utf(version), i8(kind));
}

void RequestService::registerAccount(std::string_view account, std::string_view password,
                                     std::string_view guestName) {
  Session::instance().markLogin();
  // A guest who registers sends the guest name and password as well; with an empty name the
  // message ends after the new password.
  send(ACCOUNT, partnerText(), i8(1), utf(account), utf(password),
       when(!guestName.empty(), utf(guestName), utf(ServerProfile::GUEST_PASSWORD)));
}

void RequestService::setClientType(const ClientKind& client) {
  send(ACCOUNT, partnerText(), i8(2), description(client));
}

void RequestService::setClientTypeSecond(const ClientKind& client) {
  DebugLog::log("SET CLIENT TYPE");
  DebugLog::log("setType");
  DebugLog::log("gui zoomlevel = " + std::to_string(client.zoom));
  // The mark must be set on the session that carries the message, here the second one.
  SecondSession::instance().markLogin();
  sendThrough(SecondSession::instance(), ACCOUNT, partnerText(), i8(2), description(client));
}

void RequestService::sendAccountForm(const std::array<std::string, 9>& fields) {
  Session::instance().markLogin();
  send(ACCOUNT_FORM, [&](ByteWriter& out) {
    // No count is sent, as the array type fixes it at nine.
    for (const auto& field : fields) out.writeUTF(field);
  });
}

void RequestService::requestSelectChar() { send(SELECT_CHAR); }

// Only the id tells this from requestSelectChar(), which sends the same command bare.
void RequestService::selectCharacter(int charId) { send(SELECT_CHAR, i32(charId)); }

void RequestService::createCharacter(std::string_view name, int race, int hair) {
  // The 2 selects the order within NOT_MAP, which other requests use with other numbers.
  order(NOT_MAP, i8(2), utf(name), i8(race), i8(hair));
}

void RequestService::sendStoredCode() {
  const auto& text = Clock::instance().clientNote;
  if (!text.empty()) send(STORED_CODE, utf(text));
}

void RequestService::sendStoredCodeSecond() {
  const auto& text = Clock::instance().clientNote;
  // The same text as above, but sent by way of sendDownload().
  if (!text.empty()) sendDownload(STORED_CODE, utf(text));
}

void RequestService::pingReplyA() { send(PING_A); }
void RequestService::pingReplyB() { send(PING_B); }
