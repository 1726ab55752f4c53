/*
 * Asks a question beside the running game and takes it away when its time is up. The constructor
 * derives the time from the text's length and prepares the buttons; update() places the prompt
 * anew and counts down, and paint() draws the frame, the moving text and the accept button where
 * place() last put them.
 */
#include "play/timed_prompt.h"

#include "base/clock.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/marquee_text.h"
#include "graphics/text_font.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"

namespace {

void dressButton(Command& button) {
  button.image = FramePainter::shared().btnL2Image;
  button.focusImage = FramePainter::shared().btnLFocus2Image;
  button.width = Image::getWidth(button.image);
  button.height = Image::getHeight(button.image);
}

// Counts characters and not bytes, so an accented letter counts once. 44 characters give 15
// seconds, 45 also give 15, and 90 give 30.
int secondsToRead(const std::string& text) {
  const int length = static_cast<int>(characterCount(text));
  return length < 45 ? 15 : length / 3;
}

}  // namespace

// Both commands are used at once and must not be null. The time is read from the member `text`, as
// `line` has been moved away, so `text` must be declared before `secondsLeft`.
TimedPrompt::TimedPrompt(std::string line, CommandPtr acceptCommand, CommandPtr declineCommand)
    : accept(std::move(acceptCommand)),
      decline(std::move(declineCommand)),
      text(std::move(line)),
      secondsLeft(secondsToRead(text)),
      shownSince_(Clock::currentTimeMillis()) {
  second_.start();
  dressButton(*accept);
  dressButton(*decline);
  accept->caption.clear();  // the button says "Có" whatever the question is
  MarqueeText::reset();
  place();
}

void TimedPrompt::place() {
  const int screenWidth = GameCanvas::instance().width;
  // Wide means at least 206 pixels beside the prompt. A width of 180 on a screen of 400 gives x =
  // 400 - 180 - 78 = 142. On a narrow screen the button ends 2 pixels from the right edge, and the
  // prompt sits 40 pixels lower.
  const bool isWide = width + 155 < screenWidth - 50;
  x = screenWidth - width - (isWide ? 78 : accept->width + 4);  // room for the chat button in the corner
  y = Canvas::shared().keyboardOffsetY + (isWide ? 5 : 45);
  accept->x = x + width + 2;
  accept->y = y - 1;
}

void TimedPrompt::update() {
  place();
  secondsLeft -= second_.take();
  // Let no use of a member follow this line.
  if (secondsLeft <= 0) WorldScreen::instance().timedPrompt = nullptr;  // this object ends here
}

// True for the first half second after the prompt was made.
bool TimedPrompt::isNew() const {
  constexpr int64_t newFor = 500;
  return !Clock::hasElapsed(shownSince_, newFor);
}

void TimedPrompt::paint(Canvas& g) {
  FramePainter::paintPlainFrame(g, x, y, width, height, 0xFFFFFF);
  MarqueeText::paint(g, text, x + 5, y + height / 2 - 4, width - 10, height, TextFont::smallBlack());
  GameCanvas::instance().resetTranslate(g);
  accept->paint(g);

  const std::string& caption = TextTable::instance().captionYes;
  const TextFont& font = TextFont::mediumBrown();
  // The caption is centred by hand over the button: 60 wide with a text of 20 starts 30 - 10 = 20
  // pixels in.
  font.drawString(g, caption, accept->x + accept->width / 2 - font.getWidth(caption) / 2,
                  accept->y + accept->height / 2 - font.getHeight() / 2);
}
