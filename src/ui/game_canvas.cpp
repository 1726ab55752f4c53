/*
 * Keeps the state of one client's display and input. Pointer and key events set flags that the
 * screens and dialogs read later, while advance moves the clocks and the keyboard lift on. The
 * dialog starters fill the one message dialog and make it current; setUp has to come first, as it
 * creates the dialogs. Two guards protect the player from clicks meant for something else: a
 * finished click drops quick followers at the same spot, and a rest refuses presses for a moment
 * after something has come up.
 */
#include "ui/game_canvas.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "base/clock.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/dialog.h"
#include "ui/frame_painter.h"
#include "ui/input_dialog.h"
#include "ui/input_field.h"
#include "ui/key_map.h"
#include "ui/menu.h"
#include "ui/message_dialog.h"
#include "ui/screen.h"

namespace {

bool isTypedCharacter(int gameKey) {
  // The range from 'A' to 'z' also takes in the six signs that lie between the two alphabets.
  return (gameKey >= '0' && gameKey <= '9') || (gameKey >= 'A' && gameKey <= 'z') || gameKey == 8 ||
         gameKey == '\n' || gameKey == '\r' || gameKey == 31 || gameKey == ' ';
}

constexpr int STILL_CLICK = 9;  // pixels
// In milliseconds.
constexpr int64_t UNSEEN = 300;  // after an answer
constexpr int64_t REST = 500, LONGEST_REST = 2000;
constexpr int64_t HAMMERING = 400;      // from press to press
constexpr int64_t LATE_CLICK = 500;     // from press to press
constexpr int64_t LATEST_CLICK = 1500;  // after the one that has acted

CommandPtr closingCommand(const std::string& caption, Command::Action action = nullptr) {
  // The default goes through closeMessage, so messageClosed is told; an action that only calls
  // endDlg doesn't tell it.
  if (!action) action = [] { GameCanvas::instance().closeMessage(); };
  return std::make_shared<Command>(caption, std::move(action));
}

}  // namespace

GameCanvas::GameCanvas() : menu(std::make_shared<Menu>()) {}

GameCanvas::~GameCanvas() = default;

void GameCanvas::setUp(int screenWidth, int screenHeight, bool isLowGraphic) {
  width = screenWidth;
  height = screenHeight;
  halfWidth = width / 2;
  halfHeight = height / 2;
  isWidthBelow320 = width < 320;
  lowGraphic = isLowGraphic;
  Screen::shared().cmdBarHeight = TextFont::mediumMaroon().getHeight() + 8;

  spinnerImage = Image::loadX4("/mainImage/myTexture2df.png");
  inputFieldIcon = Image::loadX4("/mainImage/myTexture2der.png");
  for (size_t i = 0; i < frameBorderImages.size(); i++) {
    frameBorderImages[i] = Image::loadX4("/mainImage/myTexture2dbd" + std::to_string(i) + ".png");
  }
  Command::loadImages();
  framePainter = std::make_shared<FramePainter>();
  msgDlg = std::make_shared<MessageDialog>();
  inputDlg = std::make_shared<InputDialog>();
}

void GameCanvas::advance() {
  constexpr int lastTick = 10000, lastSpinnerFrame = 8;
  // Tick 10000 and the tick 0 after it are both multiples of five, so the clock is read in two
  // steps running when the count wraps.
  if (gameTick % 5 == 0) timeNow = Clock::currentTimeMillis();
  liftForKeyboard();
  gameTick = gameTick == lastTick ? 0 : gameTick + 1;
  spinnerFrame = spinnerFrame == lastSpinnerFrame ? 0 : spinnerFrame + 1;
}

void GameCanvas::liftForKeyboard() {
  constexpr int stepsUntilLifted = 10, margin = 10;
  const InputField* field = InputField::withKeyboard();
  // Whenever no field is being written in or the keyboard is away, the picture goes down and the
  // count of steps starts again.
  if (!field || !engine::phone().keyboardVisible) return hideKeyboard();
  if (++keyboardShownSteps <= stepsUntilLifted) return;
  // With a height of 400 the lift would be 180, but a field at y = 150 allows just 140. A field
  // nearer to the top than the margin isn't lifted at all.
  const int mostForField = std::max(field->y - margin, 0);  // it stays on the screen
  liftTo(std::min(height * 45 / 100, mostForField));
}

void GameCanvas::liftTo(int offset) {
  // Only a change counts as a finished click. This is called in each step, and otherwise every
  // press would be marked as done at once.
  if (std::exchange(Canvas::shared().keyboardOffsetY, offset) != offset) clickIsDone();
}

void GameCanvas::resetTranslate(Canvas& g) {
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, width, height);
}

bool GameCanvas::isWaitShown() const { return currentDialog == msgDlg.get() && msgDlg->spinner; }

bool GameCanvas::isNoticeShown() const { return currentDialog == msgDlg.get() && msgDlg->isNotice; }

void GameCanvas::paintSpinner(int x, int y, Canvas& g) {
  constexpr int size = 16;
  // The frames lie below one another in the picture: frame 3 starts at row 48.
  g.drawRegion(spinnerImage, 0, size * spinnerFrame, size, size, 0, x, y, Canvas::HCENTER | Canvas::VCENTER);
}

void GameCanvas::open(Dialog& dialog) {
  currentDialog = &dialog;
  waitingPicture = false;
}

void GameCanvas::showMessage(const std::string& text, CommandPtr left, CommandPtr center, CommandPtr right) {
  msgDlg->setInfo(text, std::move(left), std::move(center), std::move(right));
  open(*msgDlg);
}

void GameCanvas::startOKDlg(const std::string& text, Command::Action ok) {
  // Must be read before `ok` is moved away.
  const bool isNotice = !ok;
  showMessage(text, nullptr, closingCommand(TextTable::instance().captionOk, std::move(ok)), nullptr);
  msgDlg->isNotice = isNotice;
}

void GameCanvas::startOKDlgImage(const std::string& text, const ImagePtr& image) {
  msgDlg->setInfoWithImage(text, nullptr, closingCommand(TextTable::instance().captionOk), nullptr, image);
  msgDlg->isNotice = true;
  open(*msgDlg);
}

void GameCanvas::startCancelDlg(const std::string& text) {
  showMessage(text, nullptr, closingCommand(TextTable::instance().captionCancel), nullptr);
  msgDlg->spinner = true;
}

void GameCanvas::startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no) {
  const TextTable& texts = TextTable::instance();
  showMessage(question, closingCommand(texts.captionYes, std::move(yes)), nullptr,
              closingCommand(texts.captionNo, std::move(no)));
}

void GameCanvas::startYesNoDlg(const std::string& text, CommandPtr left, CommandPtr right) {
  showMessage(text, std::move(left), nullptr, std::move(right));
}

void GameCanvas::askToDelete(const std::string& name, Command::Action deleteIt) {
  startYesNoDlg(TextTable::instance().captionDelete + " " + name + "?", [this, deleteIt] {
    // Closing comes first, so that a dialog which deleteIt opens stays open.
    endDlg();
    deleteIt();
  });
}

void GameCanvas::endDlg() {
  if (currentDialog == inputDlg.get()) inputDlg->textField.loseKeyboard();
  // Without an open dialog nothing has changed under the pointer, and the last click isn't marked.
  if (std::exchange(currentDialog, nullptr)) clickIsDone();
  msgDlg->clear();
}

void GameCanvas::closeQuestion() {
  if (!isNoticeShown() && currentDialog != inputDlg.get()) endDlg();
}

void GameCanvas::endWait() {
  if (isWaitShown()) endDlg();
}

void GameCanvas::closeMessage() {
  // Asked before endDlg, after which no dialog is current and the answer would be false.
  const bool wasNotice = isNoticeShown();
  endDlg();
  if (messageClosed) messageClosed(wasNotice);
}

void GameCanvas::onKeyPress(int gameKey) {
  if (isTypedCharacter(gameKey)) lastTypedKey = gameKey;
  const int slot = KeyMap::slotOf(gameKey);
  // The release clears keyHold alone, so a key pressed and released between two steps still shows
  // in keyPressed.
  if (slot != -1) keyPressed[slot] = keyHold[slot] = true;
}

void GameCanvas::onKeyRelease(int gameKey) {
  // When the player rolls from one key to the next, the late release of the first leaves the
  // second in place.
  if (lastTypedKey == gameKey) lastTypedKey = 0;
  const int slot = KeyMap::slotOf(gameKey);
  if (slot != -1) keyHold[slot] = false;
}

void GameCanvas::onPointerPress(int x, int y) {
  // Judged against the previous press, so pressedAt_ is set afterwards. It is set for dropped
  // presses too: after a click that acted at 0, presses at 400, 800 and 1200 are all dropped, each
  // being close to the one before, but one at 1600 counts because LATEST_CLICK is over.
  const bool isLate = isLateClick(x, y);
  pressedAt_ = Clock::currentTimeMillis();
  if (isLate) return dropPress();
  isClickDone_ = ignoresPress_ = pointerReleased = false;
  pointerDown = pointerClick = dragActive = true;
  pointerFirstX = pointerX = x;
  pointerFirstY = pointerY = y;
  pressedLift_ = Canvas::shared().keyboardOffsetY;
}

bool GameCanvas::isLateClick(int x, int y) const {
  // Undoes a change of the lift since that press: a finger at y = 200 without lift gives 340 at a
  // lift of 140, and 340 + 0 - 140 is 200 again.
  const int sameGlassY = y + pressedLift_ - Canvas::shared().keyboardOffsetY;
  return isClickDone_ && isNearPress(x, sameGlassY) && !Clock::hasElapsed(pressedAt_, LATE_CLICK) &&
         !Clock::hasElapsed(doneAt_, LATEST_CLICK);
}

bool GameCanvas::isNearPress(int x, int y) const {
  return std::abs(x - pointerFirstX) <= STILL_CLICK && std::abs(y - pointerFirstY) <= STILL_CLICK;
}

void GameCanvas::onPointerDrag(int x, int y) {
  if (ignoresPress_) return;
  if (!isNearPress(x, y)) {
    // Once the finger has left the spot, the press is no click any more, even if it comes back.
    pointerClick = false;
    pointerDown = true;
  }
  pointerX = x;
  pointerY = y;
  pointerTrailIndex = (pointerTrailIndex + 1) % static_cast<int>(pointerTrail.size());
  pointerTrail[pointerTrailIndex] = {x, y};
}

void GameCanvas::onPointerRelease(int x, int y) {
  // Soft key and hover are reset for a dropped press as well, or they would stay lit after the
  // finger has gone.
  Screen::shared().keyTouch = -1;
  if (engine::phone().isPhone) hoverX = hoverY = -1;  // a lifted finger points at nothing
  if (ignoresPress_) return;
  pointerDown = false;
  pointerReleased = true;
  pointerX = x;
  pointerY = y;
}

void GameCanvas::onPointerHover(int x, int y) {
  hoverX = x;
  hoverY = y;
}

void GameCanvas::hideKeyboard() {
  liftTo(0);
  keyboardShownSteps = 0;
  // A keyboard that this client hasn't opened is left alone.
  if (std::exchange(hasKeyboard, false)) engine::hideKeyboard();
}

void GameCanvas::clearPointerEvents() {
  pointerClick = pointerDown = pointerReleased = dragActive = false;
  tapTime = 0;
}

void GameCanvas::clickIsDone() {
  isClickDone_ = true;
  doneAt_ = Clock::currentTimeMillis();
}

void GameCanvas::dropInput() {
  clickIsDone();
  dropPress();
  clearKeys();
  lastTypedKey = 0;
}

bool GameCanvas::isCovered() const {
  const Layers open = layers();
  // The last layer is the screen itself, which covers nothing.
  return std::any_of(open.begin(), open.end() - 1, std::identity());
}

// Compares the layers with those of the last call. A changed layer is marked as a surprise when it
// came by itself or lies hidden below the top; the mark is used up when that layer gets to the
// top. So a dialog that opens under a menu makes the keys rest only once the menu has gone.
void GameCanvas::noticeTop(bool isOwnDoing, Answer answer) {
  const Layers open = layers(), before = std::exchange(known_, open);
  const auto uppermost = [](const Layers& all) {
    // Gives the index of the first open layer, or the number of layers when none is open.
    return std::ranges::find_if(all, std::identity()) - all.begin();
  };
  const auto top = uppermost(open), screen = std::ssize(open) - 1;
  for (int i = 0; i <= screen; i++) {
    const bool isUnseen = top < i && i < screen;
    if (open[i] != before[i]) isSurprise_[i] = isUnseen || !isOwnDoing;
  }
  if (top == std::ssize(open)) return;
  // A higher index lies deeper: when a dialog at 1 closes over the screen at 7, 7 > 1 says that
  // the screen was uncovered.
  const bool isNew = open[top] != before[top], wasUncovered = top > uppermost(before);
  const bool isSurprise = std::exchange(isSurprise_[top], false);
  if (isNew) dropInput();
  if (isSurprise || (wasUncovered && !isOwnDoing)) rest(answer);
}

void GameCanvas::rest(Answer answer) {
  const int64_t now = Clock::currentTimeMillis();
  const bool isQuick = answer == Answer::Quick;
  // Somebody is hammering if the last try was less than 400 ms ago. With a key at 9800 and a rest
  // from 10000, the rest ends at 10500 but may be drawn out to 12000.
  const bool isHammering = !isQuick && !Clock::hasElapsed(triedAt_, HAMMERING);
  restsUntil_ = now + (isQuick ? UNSEEN : REST);
  restsAtMostUntil_ = isHammering ? now + LONGEST_REST : restsUntil_;
  isAnswered_ = answer != Answer::None;
  dropInput();
  isClickDone_ = false;  // clicks rest anyway, and the first one after that is meant
}

void GameCanvas::goOnResting() {
  const int64_t now = Clock::currentTimeMillis();
  // Has to be called again before the rest runs out, as one that is over isn't revived.
  if (now < restsUntil_ && isCovered()) restsUntil_ = restsAtMostUntil_ = now + REST;
}

bool GameCanvas::refusesPress(bool isRepeated, bool isWriting) {
  const int64_t now = Clock::currentTimeMillis();
  // Noted even for a press that is let through, since rest measures the hammering from it.
  if (!isRepeated) triedAt_ = now;
  if (now >= restsUntil_ || (isWriting && isAnswered_)) return false;
  // Without hammering both limits are the same, and a press draws nothing out. With a limit of
  // 12000, a press at 10400 moves the end to 10900.
  if (!isRepeated) restsUntil_ = std::min(now + REST, restsAtMostUntil_);
  return true;
}

// Copies exactly what isLateClick reads; held keys, dialogs and a running rest stay with their own
// client.
void GameCanvas::takeOverFrom(const GameCanvas& before) {
  pointerFirstX = before.pointerFirstX;
  pointerFirstY = before.pointerFirstY;
  pressedLift_ = before.pressedLift_;
  pressedAt_ = before.pressedAt_;
  isClickDone_ = before.isClickDone_;
  doneAt_ = before.doneAt_;
}

void GameCanvas::dropPress() {
  clearPointerEvents();
  // Stays set until a press is accepted, so the drags and the release of this one have no effect.
  ignoresPress_ = true;
}
