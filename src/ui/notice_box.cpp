#include "ui/notice_box.h"

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

NoticeBox& NoticeBox::instance() { return perClient<NoticeBox>(); }

void NoticeBox::show(const std::string& text, const std::string& secondText, int steps) {
  instance().shown = true;
  instance().text = text;
  instance().secondText = secondText;
  instance().stepsLeft = steps;
}

void NoticeBox::showWait() {
  show(TextTable::instance().pleaseWait, "", Client::current().isSecond() ? 1000 : 100);
  instance().waiting = true;
}

void NoticeBox::hide() { instance() = {}; }

void NoticeBox::countDown() {
  if (instance().stepsLeft > 0 && --instance().stepsLeft == 0) hide();
}

void NoticeBox::paint(Canvas& g) {
  const NoticeBox& box = instance();
  if (!box.shown) return;
  GameCanvas& canvas = GameCanvas::instance();
  const TextFont& font = TextFont::mediumMaroon();
  const int center = canvas.width / 2;
  canvas.framePainter->paintDialogFrame(center - 75, 10, 150, 55, g);
  if (box.waiting) {
    canvas.paintSpinner(center - font.getWidth(box.text) / 2 - 10, 38, g);
    font.drawString(g, box.text, center + 5, 31, TextFont::CENTER);
  } else if (!box.secondText.empty()) {
    font.drawString(g, box.text, center, 23, TextFont::CENTER);
    TextFont::smallDarkGreen().drawString(g, box.secondText, center, 40, TextFont::CENTER);
  } else {
    font.drawString(g, box.text, center, 31, TextFont::CENTER);
  }
}
