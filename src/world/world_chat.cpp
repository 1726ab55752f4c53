/*
 * Closes the chat field, offers the trimmed, lower-case text to the mod controller, and sends it
 * as chat if that doesn't take it and it isn't empty.
 */
#include "automation/mod_controller.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "ui/widgets/chat_text_field.h"
#include "world/world_screen.h"

void WorldScreen::onChatText(const std::string& typed, const std::string&) {
  const std::string text = toLower(trim(typed));
  ChatTextField::instance().isShown = false;
  if (ModController::getInstance().Chat(text) || text.empty()) return;
  RequestService::instance().chat(text);
}
