/*
 * Lays out a framed text above the button row, with an optional picture or spinner, and closes
 * itself after a deadline or when isMeant turns false. setInfo() and showWait() go through
 * setInfoWithImage(), which resets the dialog's state, while setText() alone only measures the
 * text and box again. paint() relies on the margin and height measured there, so a picture of
 * another height needs a new measurement.
 */
#include "ui/message_dialog.h"

#include <algorithm>

#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

namespace {
constexpr int BOTTOM_SPACE = 38;  // room for the buttons below the box
constexpr int PADDING = 18, LEAST_HEIGHT = 80;
constexpr int WAIT_MILLIS = 5000;
}  // namespace

void MessageDialog::setInfo(const std::string& text, CommandPtr leftCommand, CommandPtr centerCommand,
                            CommandPtr rightCommand) {
  setInfoWithImage(text, std::move(leftCommand), std::move(centerCommand), std::move(rightCommand), nullptr);
}

void MessageDialog::setInfoWithImage(const std::string& text, CommandPtr leftCommand,
                                     CommandPtr centerCommand, CommandPtr rightCommand, ImagePtr picture) {
  const GameCanvas& canvas = GameCanvas::instance();
  image = std::move(picture);
  // Subtracts the picture's height from the room for the box, so the picture has to be set first.
  setText(text);
  left = std::move(leftCommand);
  center = std::move(centerCommand);
  right = std::move(rightCommand);
  // On a screen 320 wide the three commands get x = 87, 125 and 165.
  const std::pair<CommandPtr&, int> places[] = {{left, -73}, {center, -35}, {right, 5}};
  for (const auto& [command, dx] : places) {
    if (!command) continue;
    command->x = canvas.width / 2 + dx;
    command->y = canvas.height - BOTTOM_SPACE + 5;
  }
  spinner = isNotice = false;
  closeAt = -1;
  isMeant = [] { return true; };
}

void MessageDialog::setText(const std::string& text) {
  wording_ = text;
  const TextFont& font = TextFont::mediumMaroon();
  const int width = GameCanvas::instance().width, height = GameCanvas::instance().height;
  const int room = std::max(LEAST_HEIGHT, height - BOTTOM_SPACE - 4 - Image::getHeight(image));
  std::vector<std::string> lines;
  int textHeight = 0;
  // A text that is too high for the screen takes its whole width.
  for (const int margin : {width > 320 ? 80 : 35, 8}) {
    margin_ = margin;
    lines = font.splitToWidth(text, width - 2 * margin - 24);
    textHeight = static_cast<int>(lines.size()) * font.getHeight();
    boxHeight_ = std::max(LEAST_HEIGHT, textHeight + 2 * PADDING);
    if (boxHeight_ <= room) break;
  }
  // If even the small margin leaves the text too high, the box is cut to the room and text_ gets
  // less height than its lines need.
  boxHeight_ = std::min(boxHeight_, room);
  const int shownHeight = std::min(textHeight, boxHeight_ - 2 * PADDING);
  // Centres the shown text in the box: on a screen 240 high, a text of 100 gets a box of 136 and
  // starts at 240 - 38 - 136 + 18 - 2 = 82.
  const int top = height - BOTTOM_SPACE - boxHeight_ + (boxHeight_ - shownHeight) / 2 - 2;
  text_.show(std::move(lines), font, font.getHeight(), margin_, top, width - 2 * margin_, shownHeight);
}

void MessageDialog::showWait() {
  setInfo(TextTable::instance().pleaseWait, nullptr, nullptr, nullptr);
  GameCanvas::instance().open(*this);
  // Comes after setInfo(), which turns the spinner off and sets the deadline to never.
  spinner = true;
  closeAt = Clock::currentTimeMillis() + WAIT_MILLIS;
}

void MessageDialog::clear() {
  spinner = false;
  text_ = {};
  image = nullptr;
}

void MessageDialog::update() {
  // Without the test for -1 a dialog that has no deadline would close at once.
  const bool isOver = closeAt != -1 && closeAt < Clock::currentTimeMillis();
  if (isOver || !isMeant()) return GameCanvas::instance().endDlg();
  text_.update();
  Dialog::update();
}

void MessageDialog::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const int imageHeight = Image::getHeight(image);
  const int boxTop = canvas.height - boxHeight_ - BOTTOM_SPACE;
  g.setClip(0, 0, canvas.width, canvas.height);
  // The frame grows upward by the picture's height, while the text keeps its place.
  canvas.framePainter->paintDialogFrame(margin_, boxTop - imageHeight, canvas.width - 2 * margin_,
                                        boxHeight_ + imageHeight, g);

  if (spinner) {
    canvas.paintSpinner(canvas.width / 2, text_.top() - 4, g);
    g.translate(0, 8);  // the text makes room
  }
  text_.paint(g);
  canvas.resetTranslate(g);
  g.drawImage(image, canvas.width / 2, boxTop - imageHeight + 12, Canvas::TOP | Canvas::HCENTER);
  Dialog::paint(g);
}
