/*
 * Prepares the chat bar as a prompt: old text and target are cleared, then the hint, input mode
 * and length are set before the field takes the focus.
 */
#include "automation/mod_input.h"

#include "ui/widgets/chat_text_field.h"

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
  // Holds for each kind, so a text answer is cut at ten as well.
  bar.field.maxLength = longestAnswer;
  bar.field.focus();
}
