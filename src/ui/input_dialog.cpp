#include "ui/input_dialog.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

namespace {
constexpr int MARGIN = 40;
constexpr int FIELD_SPACE = 69;  // of the frame with one line of text
}  // namespace

InputDialog::InputDialog() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int fieldHeight = Screen::shared().cmdBarHeight;
  textField.x = MARGIN + 10;
  textField.y = canvas.height - fieldHeight - 43;
  textField.width = canvas.width - 2 * MARGIN - 20;
  textField.height = fieldHeight + 2;
  textField.isFocused = textField.keepsFocus = true;
}

void InputDialog::show(const std::string& prompt, CommandPtr confirm, int inputMode) {
  textField.setText("");
  textField.setMode(inputMode);
  layOut(prompt);
  const TextTable& texts = TextTable::instance();
  left = std::make_shared<Command>(texts.captionClose, [] { GameCanvas::instance().closeMessage(); });
  right = std::make_shared<Command>(texts.captionDelete, [this] { textField.deleteByButton(); });
  right->isClickedQuickly = true;
  center = std::move(confirm);
  GameCanvas::instance().open(*this);
}

// Further lines of a long question push the frame up, away from the field, as far as the screen goes.
void InputDialog::layOut(const std::string& prompt) {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextFont& font = TextFont::mediumMaroon();
  const int width = canvas.width - 2 * MARGIN, lineHeight = font.getHeight();
  const int bottom = canvas.height - Screen::shared().cmdH - 8;
  std::vector<std::string> lines = font.splitToWidth(prompt, width - 20);
  const int textHeight = lineHeight * std::max(1, static_cast<int>(lines.size()));
  frameHeight_ = std::min(textHeight + FIELD_SPACE - lineHeight, bottom - 4);
  text_.show(std::move(lines), font, lineHeight, MARGIN, bottom - frameHeight_ - lineHeight + 20, width,
             frameHeight_ - FIELD_SPACE + lineHeight);
}

void InputDialog::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const int top = canvas.height - Screen::shared().cmdH - 8 - frameHeight_;
  canvas.framePainter->paintRoundFrame(MARGIN, top, canvas.width - 2 * MARGIN, frameHeight_, g);
  text_.paint(g);
  canvas.resetTranslate(g);
  textField.paint(g);
  Dialog::paint(g);
}

void InputDialog::update() {
  text_.update();
  textField.update();
  Dialog::update();
}
