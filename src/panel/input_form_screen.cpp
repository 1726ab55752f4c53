/*
 * Lays a form with a message and text fields over the world, which goes on being updated and
 * painted beneath it. show makes the layout and the fields and then switches to the form; send
 * collects the texts and close gives the screen back to the world. send is virtual, so that a
 * derived form can do something else with its texts.
 */
#include "panel/input_form_screen.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/connection_watch.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

namespace {
constexpr int LINE_HEIGHT = 20, FIELD_STEP = 35;
constexpr int BUTTON_SPACE = 34, PADDING = 20;
constexpr int LEAST_TEXT = 3 * LINE_HEIGHT;  // stays of a long message over many fields

Screen& world() { return GameCanvas::instance().world(); }
}  // namespace

InputFormScreen& InputFormScreen::instance() { return perClient<InputFormScreen>(); }

bool InputFormScreen::isCurrent() {
  // The cast also accepts forms derived from this class; without a current screen it gives null
  // and so false.
  return dynamic_cast<InputFormScreen*>(GameCanvas::instance().currentScreen);
}

void InputFormScreen::show(int count, const std::string& message) {
  // The fields must exist before the switch, which gives the first one the focus.
  layout(count, message);
  switchToMe();
}

void InputFormScreen::layout(int count, const std::string& message) {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  width_ = std::min(canvas.width - 20, 320);
  x_ = (canvas.width - width_) / 2;
  std::vector<std::string> lines = TextFont::mediumDarkGreen().splitToWidth(message, width_ - 20);
  // On a low screen a long message scrolls, and many fields move together.
  const int wantedText = LINE_HEIGHT * static_cast<int>(lines.size());
  const int room = canvas.height - PADDING - BUTTON_SPACE;
  const int fieldRoom = room - std::min(wantedText, LEAST_TEXT);
  // With 5 lines and 4 fields on a canvas 180 high, room is 126 and fieldRoom 66, so the fields
  // stand 16 apart and 62 of the 100 pixels of text stay visible. On one 320 high the step reaches
  // its limit of 35 and all the text fits. Zero fields must not get to the division.
  const int fieldStep = count > 0 ? std::clamp(fieldRoom / count, 1, FIELD_STEP) : 0;
  const int textHeight = std::min(wantedText, std::max(LINE_HEIGHT, room - count * fieldStep));
  height_ = textHeight + count * fieldStep + PADDING;
  // On a low screen the sum is negative, and the frame then starts at the top edge.
  y_ = std::max(0, canvas.height - textHeight - height_ - 20);
  message_.show(std::move(lines), TextFont::mediumDarkGreen(), LINE_HEIGHT, x_, y_ + 15, width_, textHeight);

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
  left = Command::beside(-85, buttonY, texts.captionClose, [this] { close(); });
  center = Command::beside(18, buttonY, texts.captionOk, [this] { send(); });
}

void InputFormScreen::switchToMe() {
  world().makeWay();
  focusField(0);
  Screen::switchToMe();
}

void InputFormScreen::focusField(int index) {
  focusIndex_ = index;
  // Gives the focus to one field and takes it from the others.
  for (int i = 0; i < static_cast<int>(fields.size()); i++) fields[i]->setFocus(i == index);
}

void InputFormScreen::update() {
  if (!ConnectionWatch::instance().isLoadingMap) world().update();
  for (const auto& field : fields) field->update();
}

void InputFormScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  const int count = static_cast<int>(fields.size());
  const bool up = canvas.keyPressed[KeyCodes::UP];
  const bool down = canvas.keyPressed[KeyCodes::DOWN] || canvas.keyPressed[KeyCodes::TAB];
  if (count > 0 && (up || down)) {
    // Adding count - 1 goes one back without a negative number: with 3 fields, up from field 0
    // gives 2 % 3 = 2, the last.
    focusField((focusIndex_ + (up ? count - 1 : 1)) % count);
    canvas.clearKeyPressed();
  }
  message_.update();
  for (int i = 0; i < count; i++) {
    // Takes over a focus that was set other than by focusField, so that the next arrow key goes on
    // from there.
    if (fields[i]->isFocused) focusIndex_ = i;
  }
  // A command run from here may close the form and so destroy the fields; don't use them or count
  // after this.
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void InputFormScreen::paint(Canvas& g) {
  world().paint(g);
  GameCanvas::instance().resetTranslate(g);
  FramePainter::paintTiledFrame(g, x_, y_, width_, height_);
  message_.paint(g);
  // The fields have screen coordinates, so a shift left over from the message must not apply to
  // them.
  GameCanvas::instance().resetTranslate(g);
  for (const auto& field : fields) field->paint(g);
  Screen::paint(g);
}

void InputFormScreen::send() {
  std::vector<std::string> texts;
  for (const auto& field : fields) texts.push_back(field->getText());
  // One empty field is enough to stop; the form stays open with what was typed.
  if (std::find(texts.begin(), texts.end(), "") != texts.end()) {
    GameCanvas::instance().startOKDlg(TextTable::instance().fillAllFields);
    return;
  }
  RequestService::instance().sendInputTexts(texts);
  close();
}

void InputFormScreen::close() {
  fields.clear();  // the next key is the world's
  world().switchToMe();
}
