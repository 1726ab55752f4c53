/*
 * Lays out a question with a text field below it and links both to the dialog's three commands.
 * The constructor fixes the field's place from the canvas size, show fills in question and
 * commands, and each key and update goes to the field first and then to Dialog.
 */
#include "ui/widgets/input_dialog.h"

#include "app/game_canvas.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/screens/screen.h"
#include "ui/widgets/frame_painter.h"

InputDialog::InputDialog() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const int fieldHeight = Screen::shared().cmdBarHeight;
  margin_ = canvas.width <= 176 ? 10 : 40;
  textField.x = margin_ + 10;
  textField.y = canvas.height - fieldHeight - 43;
  // On a canvas 240 wide the margin is 40, so the frame takes 160 and the field 140, ten less on
  // each side. The question is wrapped to the same 140.
  textField.width = canvas.width - 2 * margin_ - 20;
  textField.height = fieldHeight + 2;
  textField.isFocused = textField.keepsFocus = true;
}

void InputDialog::show(const std::string& prompt, CommandPtr confirm, int inputMode) {
  textField.setText("");
  textField.setMode(inputMode);
  lines_ = TextFont::mediumMaroon().splitToWidth(prompt, GameCanvas::getInstance().width - 2 * margin_ - 20);
  const TextTable& texts = TextTable::getInstance();
  left = std::make_shared<Command>(texts.captionClose, [] { GameCanvas::getInstance().closeMessage(); });
  // The command holds a bare pointer to this dialog and must not be performed after the dialog is
  // gone.
  right = std::make_shared<Command>(texts.captionDelete, [this] { textField.deleteBeforeCaret(); });
  center = std::move(confirm);
  show();
}

void InputDialog::show() { GameCanvas::getInstance().currentDialog = this; }

void InputDialog::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  // Further lines of a long question push the frame up, away from the field.
  const int lineHeight = TextFont::mediumMaroon().getHeight();
  // Three lines of height 15 give 30: the frame starts 30 higher and is 99 high instead of 69, so
  // its lower edge stays put. The cast comes before the subtraction because an unsigned size of 0
  // would wrap around.
  const int extra = std::max(0, static_cast<int>(lines_.size()) - 1) * lineHeight;
  canvas.framePainter->paintTextFrame(g, margin_, canvas.height - Screen::shared().cmdH - 77 - extra,
                                      canvas.width - 2 * margin_, 69 + extra, lines_);
  textField.paint(g);
  Dialog::paint(g);
}

void InputDialog::keyPress(int key) {
  textField.keyPressed(key);
  Dialog::keyPress(key);
}

void InputDialog::update() {
  // Has to come first, as Dialog::update clears all pressed and held keys.
  textField.update();
  Dialog::update();
}
