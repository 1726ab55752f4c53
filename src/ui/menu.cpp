/*
 * Lets the player pick one command from a row of tiles that slides in, takes keys and touches, and
 * slides out again. A choice runs in stages over several calls of update(): input sets
 * performDelay_, its end starts the closing slide, and the chosen command acts once the last tile
 * has left. closing_, chosen_ and closedByPlayer_ carry the outcome across these stages. While the
 * row slides or a choice is pending, updateKey() takes nothing.
 */
#include "ui/menu.h"

#include <algorithm>

#include "base/client.h"
#include "base/debug_log.h"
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
  // Six tiles on a screen 320 wide: (320 - 24) / 60 gives 4 whole ones, so the step is 640 / 9 =
  // 71 and four and a half tiles fill the width.
  const int whole = std::max(1, (width - TILE * 2 / 5) / TILE);
  return 2 * width / (2 * whole + 1);
}

void Menu::show(std::vector<CommandPtr> choices) {
  if (showing) return;
  closing_ = chosen_ = closedByPlayer_ = false;
  openTicks_ = 0;
  // A lone command with the talk caption runs at once and no row appears; another lone command
  // still gets its tile.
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
  const int count = static_cast<int>(commands.size()), step = stepFor(count, canvas.width);
  const int visibleWidth = std::min(count * step, canvas.width - 2);
  left = (canvas.width - visibleWidth) / 2;
  top = canvas.height - 62;
  tileY_.assign(commands.size(), canvas.height);
  tiles_ = {};
  tiles_.configure(count, step, left, top, visibleWidth, TILE, false, count);
  selected = 0;
  showing = true;
}

void Menu::showLocked(std::vector<CommandPtr> choices) {
  show(std::move(choices));
  locked = true;
}

void Menu::showAt(std::vector<CommandPtr> choices, int x, int y) {
  const GameCanvas& canvas = GameCanvas::instance();
  // The width is taken before the move empties the vector. show() sets its own left and top, so
  // the wanted place has to come after it.
  const int rowWidth = static_cast<int>(choices.size()) * TILE;
  show(std::move(choices));
  left = std::max(1, std::min(x, canvas.width - rowWidth));
  top = y;
  while (top + TILE > canvas.height) top -= 2;
}

bool Menu::isSliding() const {
  if (!showing || tileY_.empty()) return false;
  // The tiles start one after another, so the last one tells when the whole row has arrived or
  // gone.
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
  // Brings the tile's right edge to about the middle of the screen: index 3 with a step of 71 on a
  // width of 320 gives 284 - 160 = 124, kept within the scroll range.
  tiles_.targetX =
      std::clamp((index + 1) * tiles_.itemSize - GameCanvas::instance().width / 2, 0, tiles_.maxX);
  if (index == 0 || index + 1 == static_cast<int>(commands.size())) tiles_.scrollX = tiles_.targetX;
}

void Menu::closeByPlayer() {
  closing_ = closedByPlayer_ = true;
  GameCanvas::instance().clickIsDone();
}

void Menu::updatePointer(bool mayClose) {
  GameCanvas& canvas = GameCanvas::instance();
  // showAt() moves the row after tiles_ was configured, so the touch area follows it here.
  tiles_.viewX = left;
  tiles_.viewY = top;
  const ScrollResult touched = tiles_.handlePointer();
  if (touched.isChosen) {
    // Has to be read before `selected` changes below: a tile that was already selected waits one
    // step, another stays lit for ten.
    const bool isShown = selected == touched.index;  // by a long press
    performDelay_ = isShown ? 1 : 10;
    canvas.clickIsDone();
  }
  if (touched.isChosen || tiles_.dragging) selected = touched.index;
  if (!canvas.isClick() || canvas.isPointerHoldIn(left, top, tiles_.viewW, TILE) || locked || !mayClose)
    return;
  canvas.clearPointerEvents();
  DebugLog::log("menu select= " + std::to_string(selected));
  closeByPlayer();
}

void Menu::update() {
  tiles_.update();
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
    // The extra 2 keeps the last pixel moving, as half of 1 is 0: from 178 to a bottom of 240 a
    // tile goes 211, 227, 235, 239, 241.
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
    // Halves the distance, then goes pixel by pixel, since half of 1 is 0 and the slide would
    // never end: 62, 31, 16, 8, 4, 2, 1, 0.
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
  // The copy keeps the command alive while it acts, even if `commands` is replaced meanwhile.
  const CommandPtr command = commands[selected];  // it may open the next menu
  command->act();
}

void Menu::finishClose() {
  // `showing` has to be false before the command acts, as show() refuses a new row while one is
  // up.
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
  g.translate(-tiles_.scrollX, 0);
  for (int i = 0; i < static_cast<int>(commands.size()); i++) {
    const Command& command = *commands[i];
    const bool isSelected = i == selected;
    const int x = left + tiles_.itemSize * i, y = tileY_[i];
    g.drawImage(isSelected ? shared().selectedTileImage : shared().tileImage, x + 1, y);
    const TextFont& font = isSelected ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
    const int lines = static_cast<int>(command.wrappedCaption.size());
    // Four lines at 14 would take 56 of the tile's 60 pixels; at 12 they take 48 and start 7 below
    // its top.
    const int lineHeight = lines > 3 ? LINE_HEIGHT - 2 : LINE_HEIGHT;
    int lineY = y + (TILE - lineHeight * lines) / 2 + 1;
    for (const std::string& line : command.wrappedCaption) {
      font.drawString(g, line, x + TILE / 2, lineY, TextFont::CENTER);
      lineY += lineHeight;
    }
  }
  g.translate(-g.getTranslateX(), -g.getTranslateY());
}
