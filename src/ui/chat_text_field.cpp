/*
 * Shows one input bar that serves both for chat and for questions with an answer callback. ask
 * opens it, and the presence of answer_ decides where send takes the line. Answers go straight to
 * their callback, while chat lines join a queue that sayNextLine empties one at a time, at least a
 * second apart. close clears the text and the callback, so whatever is needed from them must be
 * taken before.
 */
#include "ui/chat_text_field.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "base/client.h"
#include "base/clock.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

namespace {
constexpr int64_t SEND_PAUSE = 1000, NEXT_LINE = 1000;

struct LastLine {
  int64_t sentAt = 0;
};

// Lines of chat that wait until the last one is a second old: servers take no faster ones.
struct WaitingLines {
  // Kept per login, so lines left over from one login are not said in another.
  std::deque<std::string> lines;
};
}  // namespace

ChatTextField& ChatTextField::instance() {
  struct Holder {
    std::unique_ptr<ChatTextField> bar;
  };
  auto& bar = perClient<Holder>().bar;
  // Built on first use, since the constructor reads the canvas size and the command bar height.
  if (!bar) bar = std::make_unique<ChatTextField>();
  return *bar;
}

ChatTextField::ChatTextField() {
  const GameCanvas& canvas = GameCanvas::instance();
  field.caretEnabled = !engine::phone().isPhone;
  // Leaves 13 pixels on each side of a narrow canvas and stops at 250: a width of 240 gives 214,
  // one of 300 gives 250.
  field.width = std::min(canvas.width - 26, 250);
  field.height = Screen::shared().cmdBarHeight + 2;
  field.x = canvas.width / 2 - field.width / 2;
  field.y = canvas.height - field.height - 40;
  field.isFocused = field.keepsFocus = true;
  okCommand = std::make_shared<Command>("", [this] { send(); });
  closeCommand = std::make_shared<Command>("", [this] { deleteOrClose(); });
  boxWidth = field.width + 20;
  boxHeight = field.height + 56;
  boxX = canvas.width / 2 - boxWidth / 2;
  // The frame starts 33 above the field and ends 23 below it, which leaves room for the title over
  // the field.
  boxY = field.y - 33;
  okCommand->x = canvas.width / 2 - 73;
  closeCommand->x = canvas.width / 2 + 5;
  okCommand->y = closeCommand->y = canvas.height - 30;
}

// Without a callback the bar is in chat mode.
void ChatTextField::open() { ask({"Chat ", "chat"}, nullptr); }

// Text typed as an answer to a question does not count as chat and gives an empty string.
std::string ChatTextField::unsentLine() const { return isShown && !answer_ ? field.getText() : ""; }

void ChatTextField::ask(const Question& question, std::function<void(const std::string&)> answer) {
  title_ = question.title;
  answer_ = std::move(answer);
  field.clear();
  field.placeholder = question.hint;
  field.setMode(question.mode);
  field.maxLength = question.maxLength;
  isShown = true;
  field.focus();
  nameCommands();
}

void ChatTextField::close() {
  field.clear();
  field.loseKeyboard();
  answer_ = nullptr;
  isShown = false;
}

void ChatTextField::nameCommands() {
  const TextTable& texts = TextTable::instance();
  okCommand->caption = texts.captionOk;
  // Counted in characters, not bytes, as an accented letter takes several bytes in UTF-8.
  const size_t length = characterCount(field.getText());
  closeCommand->caption = length == 0 ? texts.captionClose : texts.captionDelete;
  // Turns false when one character is left, before the same button changes from deleting to
  // closing.
  closeCommand->isClickedQuickly = length > 1;
}

void ChatTextField::deleteOrClose() {
  if (field.getText().empty()) return close();
  field.deleteByButton();
  nameCommands();
}

void ChatTextField::send() {
  if (!answer_) return sendChat();
  // A copy, because takeLine closes the bar and thereby clears answer_. It also lets the callback
  // open the bar for a next question without destroying itself.
  const auto answer = answer_;
  const std::string text = takeLine();
  if (!text.empty()) answer(text);
}

std::string ChatTextField::takeLine() {
  // Copied before close empties the field.
  const std::string line = field.getText();
  close();
  // Both chat lines and answers set this time, so hasJustSent covers either.
  if (!line.empty()) perClient<LastLine>().sentAt = Clock::currentTimeMillis();
  return line;
}

bool ChatTextField::hasJustSent() { return !Clock::hasElapsed(perClient<LastLine>().sentAt, NEXT_LINE); }

void ChatTextField::sendChat() {
  if (const std::string line = takeLine(); !line.empty()) perLogin<WaitingLines>().lines.push_back(line);
  sayNextLine();
}

void ChatTextField::sayNextLine() {
  auto& waiting = perLogin<WaitingLines>().lines;
  // A line that comes too early stays in the queue for a later call.
  if (waiting.empty() || !Clock::hasElapsed(lastSendTime_, SEND_PAUSE)) return;
  lastSendTime_ = Clock::currentTimeMillis();
  // Taken out of the queue before say runs, so a nested call cannot send it twice.
  const std::string line = std::move(waiting.front());
  waiting.pop_front();
  if (say) say(line);
}

void ChatTextField::update() {
  constexpr int64_t untilItCloses = 500;  // after the last letter has gone
  field.update();
  nameCommands();
  GameCanvas& canvas = GameCanvas::instance();
  const bool isEmpty = field.getText().empty();
  // Renewed on each update with text, so the half second starts when the field becomes empty.
  // Clearing the last letter therefore does not close the bar with the same key press.
  if (!isEmpty) hadTextAt_ = Clock::currentTimeMillis();
  if (canvas.keyPressed[KeyCodes::CLEAR] && Clock::hasElapsed(hadTextAt_, untilItCloses)) {
    close();
    return canvas.rest();
  }
  (!isEmpty && Screen::performOn(KeyCodes::FIRE, okCommand)) ||
      Screen::performOn(KeyCodes::LEFT_SOFT, okCommand) ||
      Screen::performOn(KeyCodes::RIGHT_SOFT, closeCommand);
}

void ChatTextField::paint(Canvas& g) {
  if (!isShown) return;
  const GameCanvas& canvas = GameCanvas::instance();
  FramePainter::paintTiledFrame(g, boxX, boxY, boxWidth, boxHeight);
  const int titleY = field.y - 17;
  TextFont::mediumDarkGreen().drawString(g, title_, field.x, titleY);
  canvas.framePainter->paintCommandBar(g, okCommand, nullptr, closeCommand);
  // Painted after the frame, which would otherwise cover it.
  field.paint(g);
}
