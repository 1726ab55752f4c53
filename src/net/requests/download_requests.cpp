/*
 * Builds the messages that ask the server for game data, resources, images and templates, and
 * sends them at once without waiting for an answer. What goes through sendDownload takes the
 * second session when that is connected and its login has been sent, otherwise the main one; plain
 * send stays on the main session. The level captions alone are an order, because OpenOrders uses
 * that request as its question.
 */
#include "base/debug_log.h"
#include "net/download_step.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"

using enum RequestCommand;

void RequestService::requestGameData() { sendDownload(GAME_DATA); }

// The count and the ids follow only for FILES with a list that isn't empty: {5, 300} gives the
// step byte, then the shorts 2, 5 and 300. A count of zero is never written.
void RequestService::requestResource(int step, const std::vector<int>& ids) {
  DebugLog::log("request resource action= " + std::to_string(step));
  // Set before sending, by the same test that sendDownload makes, to tell which session carries
  // this download.
  resourceViaMainSession = !secondSessionUsable();
  sendDownload(RESOURCE, i8(step), [&](ByteWriter& out) {
    if (step != DownloadStep::FILES || ids.empty()) return;
    out.writeShort(static_cast<int>(ids.size()));
    for (const int id : ids) out.writeShort(id);
  });
}

void RequestService::sendImageVersions(const std::vector<std::string>& sources) {
  DebugLog::log("IMAGE SOURCE size= " + std::to_string(sources.size()));
  sendDownload(IMAGE_SOURCE, i16(static_cast<int>(sources.size())), [&](ByteWriter& out) {
    for (const auto& source : sources) {
      DebugLog::log("gui len str " + source);
      out.writeUTF(source);
    }
  });
}

// Actions other than 1 send their byte alone. Missing data ends the message after the key, while
// empty data still writes a length of 0.
void RequestService::sendServerData(int action, int key, const std::optional<Bytes>& data) {
  DebugLog::log("SERVER DATA");
  send(SERVER_DATA, i8(action), [&](ByteWriter& out) {
    if (action != 1) return;
    out.writeInt(key);
    if (!data) return;
    out.writeShort(static_cast<int>(data->size()));
    out.write(*data);
  });
}

void RequestService::requestMapData() { sendDownload(NOT_MAP, i8(6)); }
void RequestService::requestSkillData() { sendDownload(NOT_MAP, i8(7)); }
void RequestService::requestItemData() { sendDownload(NOT_MAP, i8(8)); }
void RequestService::requestMapTemplate(int mapId) { send(NOT_MAP, i8(10), i8(mapId)); }
void RequestService::sendClientReady() { send(NOT_MAP, i8(13)); }

void RequestService::requestDecorationImage(int bgId) { sendDownload(BG_ITEM_DATA, i16(bgId)); }

void RequestService::requestImage(int imageId) { sendDownload(SMALL_IMAGE, i32(imageId)); }
void RequestService::requestMobTemplate(int templateId) { send(MOB_TEMPLATE_SPRITE, i8(templateId)); }
void RequestService::requestEffectData(int effectId) { send(EFFECT_DATA, i16(effectId)); }
void RequestService::requestImageByName(std::string_view name) { send(IMAGE_BY_NAME, utf(name)); }
void RequestService::requestBackPartImage(int partId) { send(BACK_PART_IMAGE, i8(partId)); }
void RequestService::requestClanIcon(int iconId) { send(CLAN_ICON_IMAGE, i8(iconId)); }
void RequestService::requestLevelCaptions(int race) { order(LEVEL_CAPTIONS, i8(race)); }
