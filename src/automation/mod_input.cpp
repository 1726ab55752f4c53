#include "automation/mod_input.h"

#include "app/game_canvas.h"
#include "panel/panel_screen.h"
#include "texts/text_table.h"
#include "ui/screens/screen.h"
#include "ui/widgets/chat_text_field.h"
#include "world/char/char.h"

void ModInput::openPrompt(ChatTextField& bar, const std::string& title, const std::string& hint) {
  openPromptWithKind(bar, title, hint, InputField::INPUT_NUMERIC);
}

void ModInput::openPromptWithKind(ChatTextField& bar, const std::string& title, const std::string& hint, int kind) {
  constexpr int longestAnswer = 10;
  bar.title = title;
  bar.target.clear();
  bar.isShown = true;
  bar.field.clear();
  bar.field.placeholder = hint;
  bar.field.setMode(kind);
  bar.field.maxLength = longestAnswer;
  bar.field.focus();
}

void ModInput::openWorldChatPrompt() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  canvas.endDlg();
  constexpr int price = 5;
  if (Char::getOwnChar().totalGems() < price) return canvas.startOKDlg(texts.noGemsForWorldChat);
  PanelScreen& panel = *canvas.panel;
  if (!panel.inputBar) {
    panel.inputBar = std::make_shared<ChatTextField>();
    panel.inputBar->field.y = canvas.height - panel.inputBar->field.height - 35;
    panel.inputBar->layout();
  }
  ChatTextField& bar = *panel.inputBar;
  bar.listener = &panel;
  openPromptWithKind(bar, texts.worldChatChannel, texts.captionChat, InputField::INPUT_ANY);
  bar.field.setMode(InputField::INPUT_ANY);  // takes the limit of the length away
}
