/*
 * Lays a box with a message and a number of text fields over the world and sends what the player
 * typed. show() rebuilds the fields and both buttons for each request, then makes the form
 * current. From then on update() and paint() keep the world going behind it, while updateKey()
 * moves the focus, which is held both in focusIndex_ and in the fields themselves. The close
 * button and a send() with every field filled both lead back to the world.
 */
#include "ui/screens/input_form_screen.h"

#include <algorithm>

#include "app/game_canvas.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/widgets/frame_painter.h"
#include "world/world_screen.h"

namespace {
enum Action { CLOSE = 1, SEND = 2 };
constexpr int LINE_HEIGHT = 20, FIELD_STEP = 35;
constexpr int BUTTON_SPACE = 34;
}  // namespace

InputFormScreen& InputFormScreen::instance() { return perClient<InputFormScreen>(); }

void InputFormScreen::show(int count, const std::string& message) {
  // The fields must exist before the switch, because switchToMe() focuses the first one.
  layout(count, message);
  switchToMe();
}

void InputFormScreen::layout(int count, const std::string& message) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  width_ = std::min(canvas.width - 20, 320);
  message_ = TextFont::mediumDarkGreen().splitToWidth(message, width_ - 20);
  const int textHeight = LINE_HEIGHT * static_cast<int>(message_.size());
  x_ = (canvas.width - width_) / 2;
  // Many fields move together on a low screen.
  const int room = canvas.height - textHeight - 20 - BUTTON_SPACE;
  // The step shrinks until the fields fit above the buttons. On a canvas 240 high with one line of
  // text the room is 240 - 20 - 20 - 34 = 166, so five fields, which want 175, stand 33 apart.
  const int fieldStep = count * FIELD_STEP > room ? room / count : FIELD_STEP;
  height_ = textHeight + count * fieldStep + 20;
  y_ = std::max(0, canvas.height - textHeight - height_ - 20);

  fields.clear();
  for (int i = 0; i < count; i++) {
    auto field = std::make_unique<InputField>();
    field->x = x_ + 10;
    field->y = y_ + textHeight + 15 + fieldStep * i;
    field->width = width_ - 20;
    field->height = Screen::shared().cmdBarHeight + 2;
    fields.push_back(std::move(field));
  }
  const int buttonY = y_ + height_ + 5;
  left = std::make_shared<Command>(texts.captionClose, this, CLOSE, ActionParam(), canvas.width / 2 - 85,
                                   buttonY);
  center =
      std::make_shared<Command>(texts.captionOk, this, SEND, ActionParam(), canvas.width / 2 + 18, buttonY);
}

void InputFormScreen::switchToMe() {
  focusField(0);
  Screen::switchToMe();
}

void InputFormScreen::focusField(int index) {
  focusIndex_ = index;
  for (int i = 0; i < static_cast<int>(fields.size()); i++) fields[i]->setFocus(i == index);
}

void InputFormScreen::update() {
  WorldScreen::getInstance().update();
  for (const auto& field : fields) field->update();
}

void InputFormScreen::keyPress(int key) {
  const auto focused =
      std::find_if(fields.begin(), fields.end(), [](const auto& field) { return field->isFocused; });
  if (focused != fields.end()) (*focused)->keyPressed(key);
  Screen::keyPress(key);
}

void InputFormScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const int count = static_cast<int>(fields.size());
  const bool up = canvas.keyPressed[KeyCodes::UP], down = canvas.keyPressed[KeyCodes::DOWN];
  if (count > 0 && (up || down)) {
    // Going up adds count - 1 instead of taking 1 away, so the sum never turns negative: from
    // field 0 of 3 it gives 2, the last one.
    focusField((focusIndex_ + (up ? count - 1 : 1)) % count);
    canvas.clearKeyPressed();
  }
  // Adopts the field that holds the focus now, however it got it, so the next arrow key starts
  // from there.
  for (int i = 0; i < count; i++) {
    if (fields[i]->isFocused) focusIndex_ = i;
  }
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void InputFormScreen::paint(Canvas& g) {
  WorldScreen::getInstance().paint(g);
  GameCanvas::getInstance().resetTranslate(g);
  FramePainter::paintTiledFrame(g, x_, y_, width_, height_);
  int lineY = y_ + 15;
  for (const std::string& line : message_) {
    TextFont::mediumDarkGreen().drawString(g, line, x_ + width_ / 2, lineY, TextFont::CENTER);
    lineY += LINE_HEIGHT;
  }
  for (const auto& field : fields) field->paint(g);
  Screen::paint(g);
}

void InputFormScreen::perform(int actionId, const ActionParam&) {
  if (actionId == SEND) send();
  if (actionId == CLOSE) WorldScreen::getInstance().switchToMe();
}

void InputFormScreen::send() {
  std::vector<std::string> texts;
  for (const auto& field : fields) texts.push_back(field->getText());
  // One empty field keeps the form open with everything typed still in it, and nothing is sent.
  if (std::find(texts.begin(), texts.end(), "") != texts.end()) {
    GameCanvas::getInstance().startOKDlg(TextTable::getInstance().fillAllFields);
    return;
  }
  RequestService::instance().sendInputTexts(texts);
  WorldScreen::getInstance().switchToMe();
}
