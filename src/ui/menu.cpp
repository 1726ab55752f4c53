#include "ui/menu.h"

#include <algorithm>
#include <cstdlib>

#include "base/client.h"
#include "base/debug_log.h"
#include "base/glide.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

namespace {
constexpr int LINE_HEIGHT = 14;
}  // namespace

Menu::Shared& Menu::shared() { return perClient<Shared>(); }

void Menu::loadImages() {
  shared().tileImage = Image::loadX4("/mainImage/myTexture2dbtMenu1.png");
  shared().selectedTileImage = Image::loadX4("/mainImage/myTexture2dbtMenu2.png");
}

// A row wider than the screen ends there with half a tile, so that one sees that it goes on.
int Menu::stepFor(int count, int width) {
  if (count * TILE <= width) return TILE;
  const int whole = std::max(1, (width - TILE * 2 / 5) / TILE);
  return 2 * width / (2 * whole + 1);
}

void Menu::show(std::vector<CommandPtr> choices) {
  if (showing) return;
  closing_ = chosen_ = closedByPlayer_ = false;
  endDrag();
  openTicks_ = 0;
  if (choices.size() == 1) {
    selected = 0;
    if (choices[0]->caption == TextTable::instance().captionTalk) {
      choices[0]->perform();
      return;
    }
  }
  SoundCues::instance().cueButtonClose();
  locked = false;
  if (opening) opening();
  if (choices.empty()) return;

  commands = std::move(choices);
  for (const CommandPtr& command : commands) {
    command->playsClickSound = false;
    command->wrappedCaption = TextFont::mediumBrown().splitToWidth(command->caption, TILE - 14);
  }
  const GameCanvas& canvas = GameCanvas::instance();
  step_ = stepFor(static_cast<int>(commands.size()), canvas.width);
  const int rowWidth = static_cast<int>(commands.size()) * step_;
  left = canvas.width - rowWidth < 2 ? 1 : (canvas.width - rowWidth) / 2;
  top = canvas.height - (canvas.isTouch ? 62 : 59);
  tileY_.assign(commands.size(), canvas.height);
  scrollMax_ = std::max(0, rowWidth - canvas.width);
  scrollTarget_ = scrollPos_ = 0;
  visibleWidth = std::min(rowWidth - 1, canvas.width - 2);
  selected = 0;
  showing = true;
}

void Menu::showLocked(std::vector<CommandPtr> choices) {
  show(std::move(choices));
  locked = true;
}

void Menu::showAt(std::vector<CommandPtr> choices, int x, int y) {
  const GameCanvas& canvas = GameCanvas::instance();
  const int rowWidth = static_cast<int>(choices.size()) * TILE;
  show(std::move(choices));
  left = std::max(1, std::min(x, canvas.width - rowWidth));
  top = y;
  while (top + TILE > canvas.height) top -= 2;
}

bool Menu::isSliding() const {
  if (!showing || tileY_.empty()) return false;
  return closing_ ? tileY_.back() < GameCanvas::instance().height : top < tileY_.back();
}

void Menu::updateKey(Taken taken) {
  if (!showing || isSliding() || isPerforming()) return;  // update() may just have closed it
  updateKeys(taken.softKeys);
  if (taken.pointer) updatePointer(taken.softKeys);
}

void Menu::updateKeys(bool softKeysOn) {
  const auto& keys = GameCanvas::instance().keyPressed;
  const int last = static_cast<int>(commands.size()) - 1;
  if (keys[KeyCodes::UP] || keys[KeyCodes::LEFT]) {
    select(selected <= 0 ? last : selected - 1);
  } else if (keys[KeyCodes::DOWN] || keys[KeyCodes::RIGHT]) {
    select(selected >= last ? 0 : selected + 1);
  } else if (keys[KeyCodes::FIRE] || (keys[KeyCodes::LEFT_SOFT] && softKeysOn)) {
    performDelay_ = 2;
  } else if (keys[KeyCodes::RIGHT_SOFT] && softKeysOn && !locked) {
    closeByPlayer();
  }
}

void Menu::select(int index) {
  selected = index;
  scrollTarget_ = std::clamp((index + 1) * step_ - GameCanvas::instance().width / 2, 0, scrollMax_);
  if (index == 0 || index + 1 == static_cast<int>(commands.size())) scrollPos_ = scrollTarget_;
}

void Menu::closeByPlayer() {
  closing_ = closedByPlayer_ = true;
  GameCanvas::instance().clickIsDone();
}

void Menu::updatePointer(bool mayClose) {
  GameCanvas& canvas = GameCanvas::instance();
  const bool onRow = canvas.isPointerHoldIn(left, top, visibleWidth, TILE);
  if (canvas.pointerReleased && !onRow && !locked && !dragging_ && mayClose) {
    canvas.clearPointerEvents();
    DebugLog::log("menu select= " + std::to_string(selected));
    closeByPlayer();
    return;
  }
  if (canvas.pointerDown && (dragging_ || onRow)) pointerHeld();
  if (canvas.pointerReleased && dragging_) pointerLifted();
  if (!canvas.pointerDown) endDrag();  // something else may have ended the press
}

void Menu::pointerHeld() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int x = canvas.pointerX;
  if (!dragging_) {
    std::fill(std::begin(dragHistory_), std::end(dragHistory_), x);
    dragging_ = true;
    flingWasActive_ = flingSpeed_ != 0;
    pressX_ = x;
    flingSpeed_ = 0;
    return;
  }
  dragTicks_++;
  const bool longPress = dragTicks_ > 5 && x == pressX_ && !flingWasActive_;
  if (longPress) {
    pressX_ = -1000;
    selected = tileAt(x, scrollTarget_);
  }
  int moved = x - dragHistory_[0];
  if (!canvas.pointerClick) selected = -1;
  dragHistory_[2] = dragHistory_[1];
  dragHistory_[1] = dragHistory_[0];
  dragHistory_[0] = x;
  scrollTarget_ = std::clamp(scrollTarget_ - moved, 0, scrollMax_);
  if (scrollPos_ < 0 || scrollPos_ > scrollMax_) moved /= 2;  // beyond an end the row follows at half speed
  scrollPos_ -= moved;
}

void Menu::pointerLifted() {
  GameCanvas& canvas = GameCanvas::instance();
  const int x = canvas.pointerX;
  const bool isTap = std::abs(x - dragHistory_[0]) < 20 && std::abs(x - pressX_) < 20 && !flingWasActive_;
  if (isTap) {
    flingSpeed_ = 0;
    pressX_ = -1000;
    selected = tileAt(x, scrollPos_);
    scrollTarget_ = std::clamp(scrollPos_, 0, scrollMax_);
    performDelay_ = 10;
  } else if (selected != -1) {
    if (dragTicks_ > 5) performDelay_ = 1;
  } else if (!flingWasActive_) {
    const int flick = x - dragHistory_[2];
    if (scrollPos_ < 0 || scrollPos_ > scrollMax_) {
      scrollTarget_ = std::clamp(scrollPos_, 0, scrollMax_);
    } else {
      flingSpeed_ = flick > 10 ? -1000 : flick < -10 ? 1000 : 0;
    }
  }
  if (performDelay_ > 0) canvas.clickIsDone();
  canvas.pointerReleased = false;
}

void Menu::endDrag() {
  dragging_ = false;
  dragTicks_ = 0;
}

void Menu::updateScroll() {
  if (dragging_) return;
  if (flingSpeed_ != 0) {
    const int target = scrollTarget_ + flingSpeed_ / 100;
    scrollTarget_ = std::clamp(target, 0, scrollMax_);
    if (target == scrollTarget_) scrollPos_ = target;
    flingSpeed_ = std::abs(9 * flingSpeed_) < 1000 ? 0 : flingSpeed_ * 9 / 10;
  }
  glide(scrollPos_, scrollTarget_, scrollFraction_);
}

void Menu::update() {
  updateScroll();
  openTicks_++;
  if (closing_) {
    slideOut();
  } else {
    slideIn();
  }
  if (!isSliding() && performDelay_ > 0 && --performDelay_ == 0) finishDelay();
}

void Menu::slideOut() {
  const int bottom = GameCanvas::instance().height;
  for (int i = 0; i < static_cast<int>(tileY_.size()) && i < openTicks_; i++) {
    if (tileY_[i] < bottom) tileY_[i] += (bottom - tileY_[i]) / 2 + 2;
  }
  if (isSliding()) return;
  openTicks_ = 0;
  finishClose();
}

void Menu::slideIn() {
  if (!isSliding()) return;
  for (int i = 0; i < static_cast<int>(tileY_.size()) && i < openTicks_; i++) {
    const int distance = tileY_[i] - top;
    if (distance > 0) tileY_[i] -= distance > 3 ? distance / 2 : 1;
  }
  if (!isSliding()) openTicks_ = 0;
}

void Menu::finishDelay() {
  if (selected == -1) {
    performSelected();
    return;
  }
  closing_ = chosen_ = true;
  if (closed) closed(false);
}

void Menu::performSelected() {
  if (selected < 0 || selected >= static_cast<int>(commands.size())) return;
  const CommandPtr command = commands[selected];  // it may open the next menu
  command->act();
}

void Menu::finishClose() {
  closing_ = showing = false;
  if ((closedByPlayer_ || chosen_) && closed) closed(closedByPlayer_);
  if (chosen_ && !closedByPlayer_) performSelected();
}

void Menu::drop() {
  if (!showing) return;
  closing_ = showing = false;
  performDelay_ = 0;  // else the next menu would perform one of its own commands
  GameCanvas::instance().clickIsDone();
  if (closed) closed(true);
}

void Menu::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, canvas.width, canvas.height);
  g.translate(-scrollPos_, 0);
  for (int i = 0; i < static_cast<int>(commands.size()); i++) {
    const Command& command = *commands[i];
    const bool isSelected = i == selected;
    const int x = left + step_ * i, y = tileY_[i];
    g.drawImage(isSelected ? shared().selectedTileImage : shared().tileImage, x + 1, y);
    const TextFont& font = isSelected ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
    const int lines = static_cast<int>(command.wrappedCaption.size());
    const int lineHeight = lines > 3 ? LINE_HEIGHT - 2 : LINE_HEIGHT;
    int lineY = y + (TILE - lineHeight * lines) / 2 + 1;
    for (const std::string& line : command.wrappedCaption) {
      font.drawString(g, line, x + TILE / 2, lineY, TextFont::CENTER);
      lineY += lineHeight;
    }
  }
  g.translate(-g.getTranslateX(), -g.getTranslateY());
}
