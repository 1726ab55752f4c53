#include <cstdlib>

#include "automation/mod_actions.h"
#include "automation/mod_buttons.h"
#include "automation/mod_controller.h"
#include "automation/mod_settings.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "ui/widgets/chat_text_field.h"
#include "world/world_screen.h"

namespace {

// "Nhập ID item - 3" asks about button 3.
int buttonOf(const std::string& title) {
  const size_t dash = title.find('-');
  return dash == std::string::npos ? 0 : std::atoi(title.c_str() + dash + 1);
}

void makeButton(const std::string& title, const std::string& text, bool isSymbol) {
  constexpr int firstButtonAction = 1007;
  ModButtons::getInstance().createButton(text, buttonOf(title) + firstButtonAction, isSymbol, -1, true);
}

// The chat bar also asks for the values of the automation; its title tells for which. False for mere chat.
bool answerPrompt(const std::string& title, const std::string& text) {
  ModSettings& settings = ModSettings::getInstance();
  ModActions& actions = ModActions::getInstance();
  if (title == "Nhập tốc độ game") {
    settings.setGameSpeed(text);
  } else if (title == "Nhập tốc độ chạy") {
    settings.setRunSpeed(text);
  } else if (title == "Nhập số lượng mua") {
    settings.setAutoBuyCount(text);
  } else if (title == "Nhập FPS") {
    settings.applyTargetFps(text, true);
  } else if (title == "Tăng đến mức") {
    actions.setStatRaiseTarget(text);
  } else if (title == "% HP" || title == "% MP") {
    actions.setBeanPercent(text, title == "% MP");
  } else if (title == "Thời gian ăn đậu") {
    actions.setBeanInterval(text);
  } else if (title.starts_with("Nhập ID item - ")) {
    makeButton(title, text, false);
  } else if (title.starts_with("Nhập ký hiệu - ")) {
    makeButton(title, text, true);
  } else if (title.starts_with("Nhập nội dung - ")) {
    ModButtons::getInstance().chatButtonText = text;
    makeButton(title, "CH", true);
  } else if (title.starts_with("Nhập vị trí nút - ")) {
    ModButtons::getInstance().moveButton(text, buttonOf(title));
  } else {
    return false;
  }
  return true;
}

}  // namespace

void WorldScreen::onChatText(const std::string& typed, const std::string&) {
  const std::string text = toLower(trim(typed));
  ChatTextField& bar = ChatTextField::instance();
  bar.isShown = false;
  if (ModController::getInstance().Chat(text)) return;
  if (text.empty()) return;
  if (answerPrompt(bar.title, text)) {
    bar.title = "Chat";
    bar.field.placeholder = "chat";
    bar.field.setMode(InputField::INPUT_ANY);
  } else {
    RequestService::instance().chat(text);
  }
}
