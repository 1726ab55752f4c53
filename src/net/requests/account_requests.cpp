#include "app/game_canvas.h"
#include "app/main.h"
#include "base/clock.h"
#include "base/data_reader.h"
#include "base/debug_log.h"
#include "base/record_store.h"
#include "base/resource_loader.h"
#include "graphics/canvas.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"
#include "ui/widgets/input_field.h"

using enum RequestCommand;

namespace {

// Type and screen of this client, and the block that a build may bring along.
auto clientDescription(int clientType) {
  return [=](ByteWriter& out) {
    const auto& canvas = GameCanvas::getInstance();
    out.writeByte(clientType);
    out.writeByte(Canvas::shared().zoom);
    out.writeBoolean(false);
    out.writeInt(canvas.width);
    out.writeInt(canvas.height);
    out.writeBoolean(InputField::shared().hasQwertyKeyboard);
    out.writeBoolean(canvas.isTouch);
    out.writeUTF(GameCanvas::getPlatformName() + "|" + ServerProfile::version);
    const auto info = ResourceLoader::open("/info");
    if (!info) return;
    const Bytes block = info->readBytes(info->available());
    out.writeShort(static_cast<int>(block.size()));
    out.write(block);
    DebugLog::logError("write " + std::to_string(block.size()) + "|" + ServerProfile::version);
  };
}

// The record, once there is one, decides for good.
template <class Number>
int chosenClientType(Number& type) {
  const int stored = RecordStore::loadInt("clienttype");
  if (stored != -1) type = stored;
  return type;
}

}  // namespace

void RequestService::requestGuestAccount(std::string_view name) {
  send(GUEST_ACCOUNT, partnerText(), utf(name), i8(1));
}

void RequestService::login(std::string_view account, std::string_view password, std::string_view version,
                           int kind) {
  send(ACCOUNT, partnerText(), i8(0), utf(account), utf(password), utf(version), i8(kind));
}

void RequestService::registerAccount(std::string_view account, std::string_view password,
                                     std::string_view guestName, std::string_view, std::string_view) {
  send(ACCOUNT, partnerText(), i8(1), utf(account), utf(password),
       when(!guestName.empty(), utf(guestName), utf(ServerProfile::guestPassword)));
}

void RequestService::setClientType() {
  send(ACCOUNT, partnerText(), i8(2), clientDescription(chosenClientType(Main::getInstance().typeClient)));
}

void RequestService::setClientTypeSecond() {
  DebugLog::log("SET CLIENT TYPE");
  DebugLog::log("setType");
  DebugLog::log("gui zoomlevel = " + std::to_string(Canvas::shared().zoom));
  sendThrough(SecondSession::getInstance(), ACCOUNT, partnerText(), i8(2),
              clientDescription(chosenClientType(Clock::shared().clientType)));
}

void RequestService::sendAccountForm(const std::array<std::string, 9>& fields) {
  send(ACCOUNT_FORM, [&](ByteWriter& out) {
    for (const auto& field : fields) out.writeUTF(field);
  });
}

void RequestService::requestSelectChar() { send(SELECT_CHAR); }

void RequestService::selectCharacter(int charId) { send(SELECT_CHAR, i32(charId)); }

void RequestService::createCharacter(std::string_view name, int race, int hair) {
  send(NOT_MAP, i8(2), utf(name), i8(race), i8(hair));
}

void RequestService::sendStoredCode() {
  const auto& text = Clock::shared().clientNote;
  if (!text.empty()) send(STORED_CODE, utf(text));
}

void RequestService::sendStoredCodeSecond() {
  const auto& text = Clock::shared().clientNote;
  if (!text.empty()) sendDownload(STORED_CODE, utf(text));
}

void RequestService::pingReplyA() { send(PING_A); }
void RequestService::pingReplyB() { send(PING_B); }
