/*
 * Sends the player's choices and entries from menus, dialogs and panels. Nearly every method is a
 * single message whose field widths are part of the protocol, so changing an i8 to an i16 would
 * shift all that follows. Where several methods share a command, as with NOT_MAP, the first byte
 * tells them apart.
 */
#include "base/debug_log.h"
#include "base/log_wrapper.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"

using enum RequestCommand;

void RequestService::talkToNpc(int npcTemplateId) { order(OPEN_UI_MENU, i16(npcTemplateId)); }

void RequestService::menu(int npcTemplateId, int menuId, int optionId) {
  LogWrapper::trace("menuid: " + std::to_string(menuId));
  // The NPC's number is a byte here, but a short in talkToNpc() and npcOption().
  order(NPC_MENU, i8(npcTemplateId), i8(menuId), i8(optionId));
}

void RequestService::npcOption(int npcTemplateId, int option) {
  order(NPC_SAY_OPTIONS, i16(npcTemplateId), i8(option));
}
void RequestService::serverMenu(int param) { order(SERVER_MENU, i16(param)); }
void RequestService::answerPrompt(int id, std::string_view text) { order(INPUT_PROMPT, i16(id), utf(text)); }

void RequestService::sendInputTexts(const std::vector<std::string>& fields) {
  DebugLog::log(" gui input ");
  DebugLog::log("byte lent = " + std::to_string(fields.size()));
  // The count tells the reader how many texts follow; an empty list sends just a 0.
  order(INPUT_FIELDS, i8(static_cast<int>(fields.size())), [&](ByteWriter& out) {
    for (const auto& field : fields) out.writeUTF(field);
  });
}

void RequestService::sendCaptchaChar(int c) {
  DebugLog::log("cap char c= " + std::to_string(c));
  // One character per message, behind a fixed 0.
  send(CAPTCHA_CHAR, i8(0), i8(c));
}

void RequestService::sendTopUpForm(std::string_view first, std::string_view second) {
  // 16 is also the number by which onNotMap() opens the form with two fields.
  send(NOT_MAP, i8(16), utf(first), utf(second));
}

void RequestService::sendRename(std::string_view name, int charId) {
  // Answers askForNewName(), which has the same number 18: the id that came with the question goes
  // back ahead of the name.
  order(NOT_MAP, i8(18), i32(charId), utf(name));
}
// This and the next two differ only in their number within NOT_MAP.
void RequestService::setProtectionCode(int code) { send(NOT_MAP, i8(37), i32(code)); }
void RequestService::sendCodeInput(int code) { send(NOT_MAP, i8(39), i32(code)); }
void RequestService::cancelProtection(int code) { send(NOT_MAP, i8(41), i32(code)); }

void RequestService::canvasText17(std::string_view text) { send(DIALOG_TEXT_17, utf(text)); }
void RequestService::canvasInt37(int value) { send(DIALOG_INT_37, i32(value)); }
void RequestService::canvasNoArg50() { send(NEWS_LIST); }
void RequestService::canvasText53(std::string_view text) { send(DIALOG_TEXT_53, utf(text)); }
void RequestService::canvasInt76(int value) { send(DIALOG_INT_76, i32(value)); }
void RequestService::canvasInt77(int value) { send(DIALOG_INT_77, i32(value)); }

void RequestService::raisePoints(int owner, int value, int times) {
  // Owner and value are numbers from BaseValue: ten increases of a disciple's damage go out as 18,
  // 2, 10.
  order(SUB_COMMAND, i8(owner), i8(value), i16(times));
}

void RequestService::requestZoneList() { order(OPEN_UIZONE); }
void RequestService::requestIntrinsic(int action) { order(INTRINSIC_INFO, i8(action)); }
void RequestService::radar(int action, int cardId) {
  // A card of -1 means none, and the message then ends after the action.
  order(RADAR, i8(action), when(cardId != -1, i16(cardId)));
}
void RequestService::menuExtra() { send(MENU_EXTRA); }
void RequestService::requestPartner() { order(PARTNER_INFO, i8(0)); }
// The leading 1 marks an order, where requestPartner() sends 0 to ask.
void RequestService::partnerCommand(int value) { send(PARTNER_INFO, i8(1), i8(value)); }
void RequestService::requestPetInfo() { order(PET_INFO); }
// The parameter hides the method order() in here, so the message goes through send().
void RequestService::petOrder(int order) { send(PET_ORDER, i8(order)); }
void RequestService::sendPanelText(std::string_view text, int row) { order(PANEL_TEXT, utf(text), i8(row)); }
