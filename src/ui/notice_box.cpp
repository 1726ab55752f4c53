/*
 * Shows two lines in a framed box for a set number of steps, ahead of the wait text that paint()
 * draws while an answer is awaited, and lets a new notice replace the old one at once.
 */
#include "ui/notice_box.h"

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

NoticeBox& NoticeBox::instance() { return perLogin<NoticeBox>(); }

void NoticeBox::show(const std::string& text, const std::string& secondText, int steps) {
  instance() = {text, secondText, steps};
}

void NoticeBox::countDown() {
  // Stops at 0, the value by which paint() knows that the notice is over; below it the box would
  // not go away.
  if (instance().stepsLeft > 0) instance().stepsLeft--;
}

void NoticeBox::paint(Canvas& g, bool isAnswerAwaited) {
  const NoticeBox& box = instance();
  if (box.stepsLeft == 0 && !isAnswerAwaited) return;
  GameCanvas& canvas = GameCanvas::instance();
  const TextFont& font = TextFont::mediumMaroon();
  const int center = canvas.width / 2;
  canvas.framePainter->paintDialogFrame(center - 75, 10, 150, 55, g);
  if (box.stepsLeft > 0) {
    font.drawString(g, box.text, center, 23, TextFont::CENTER);
    TextFont::smallDarkGreen().drawString(g, box.secondText, center, 40, TextFont::CENTER);
  } else {
    const std::string& text = TextTable::instance().pleaseWait;
    canvas.paintSpinner(center - font.getWidth(text) / 2 - 10, 38, g);
    font.drawString(g, text, center + 5, 31, TextFont::CENTER);
  }
}
