/*
 * Shows a small form over the world, which goes on updating and painting behind it. switchToMe
 * builds the fields and buttons through layout before the base class makes the screen current;
 * update, updateKey and paint dereference the fields, so none of them may run earlier. The center
 * button goes to send, which either asks for the missing text or sends both and returns to the
 * world.
 */
#include "panel/two_field_form.h"

#include <algorithm>

#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

namespace {
constexpr int LINE_HEIGHT = 20;

Screen& world() { return GameCanvas::instance().world(); }
}  // namespace

void TwoFieldForm::layout() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  // At most 320 wide, else with a margin of 10 on either side: a canvas 240 wide gives a box of
  // 220 at x 10.
  boxWidth_ = std::min(canvas.width - 20, 320);
  lines_ = TextFont::mediumDarkGreen().splitToWidth(texts.cardTopUpTitle, boxWidth_ - 20);
  const int textHeight = LINE_HEIGHT * static_cast<int>(lines_.size());
  boxX_ = (canvas.width - boxWidth_) / 2;
  // The box grows upwards with its title. Two lines make textHeight 40, so the top lies 170 above
  // the canvas bottom and the height is 130; the lower edge stays 40 above the bottom for any
  // title, which leaves the buttons their place.
  boxY_ = canvas.height - textHeight - 130;
  boxHeight_ = textHeight + 90;

  // Making new fields is what empties the form. The old ones are destroyed here, so no pointer to
  // them may be kept across a call.
  serialField = std::make_unique<InputField>();
  codeField = std::make_unique<InputField>();
  serialField->placeholder = texts.cardSerial;
  codeField->placeholder = texts.cardCode;
  serialField->y = boxY_ + textHeight + 15;
  codeField->y = serialField->y + 35;
  for (InputField* field : {serialField.get(), codeField.get()}) {
    field->x = boxX_ + 10;
    field->width = boxWidth_ - 20;
    field->height = Screen::shared().cmdBarHeight + 2;
    field->caretEnabled = !engine::phone().isPhone;
    field->setMode(InputField::INPUT_CODE);
  }

  const int buttonY = boxY_ + boxHeight_ + 5;
  left = Command::beside(-85, buttonY, texts.captionClose, [] { world().switchToMe(); });
  center = Command::beside(18, buttonY, texts.cardTopUp, [this] { send(); });
}

void TwoFieldForm::switchToMe() {
  world().makeWay();
  layout();
  focusField(0);
  Screen::switchToMe();
}

void TwoFieldForm::focusField(int index) {
  focusIndex_ = index;
  serialField->setFocus(index == 0);
  codeField->setFocus(index == 1);
}

void TwoFieldForm::update() {
  world().update();
  serialField->update();
  codeField->update();
}

void TwoFieldForm::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  if (canvas.keyPressed[KeyCodes::UP] || canvas.keyPressed[KeyCodes::DOWN] ||
      canvas.keyPressed[KeyCodes::TAB]) {
    // With two fields, 1 - index swaps 0 and 1, so all three keys do the same.
    focusField(1 - focusIndex_);
    canvas.clearKeyPressed();
  }
  if (canvas.pointerReleased) {  // the fields have moved their focus themselves
    // Without this, a key after a tap on the second field would still count from 0 and "move" the
    // focus to where it already is.
    if (serialField->isFocused) focusIndex_ = 0;
    if (codeField->isFocused) focusIndex_ = 1;
  }
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void TwoFieldForm::paint(Canvas& g) {
  world().paint(g);
  GameCanvas::instance().resetTranslate(g);
  FramePainter::paintTiledFrame(g, boxX_, boxY_, boxWidth_, boxHeight_);
  int y = boxY_ + 15;
  for (const std::string& line : lines_) {
    TextFont::mediumDarkGreen().drawString(g, line, boxX_ + boxWidth_ / 2, y, TextFont::CENTER);
    y += LINE_HEIGHT;
  }
  serialField->paint(g);
  codeField->paint(g);
  Screen::paint(g);
}

void TwoFieldForm::send() {
  const TextTable& texts = TextTable::instance();
  // Only a form with both texts leaves the screen; otherwise what was typed stays in the fields.
  if (serialField->getText().empty()) {
    GameCanvas::instance().startOKDlg(texts.enterSerial);
  } else if (codeField->getText().empty()) {
    GameCanvas::instance().startOKDlg(texts.enterCode);
  } else {
    RequestService::instance().sendTopUpForm(serialField->getText(), codeField->getText());
    world().switchToMe();
  }
}
