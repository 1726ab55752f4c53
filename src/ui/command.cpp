/*
 * Runs and draws the player's commands. A click or key goes through perform, which uses up the
 * pointer press and then calls act; a click that was taken earlier goes straight to act. Painting
 * depends on whether a picture is set: either that picture with its flare, or a button pieced
 * together from the slices that loadImages has put into the client's shared set.
 */
#include "ui/command.h"

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

namespace {
constexpr int NORMAL_WIDTH = 76, WIDE_WIDTH = 160, SMALL_WIDTH = 50;
constexpr int SLICE_WIDTH = 10, SLICE_HEIGHT = 24;

const TextFont& captionFont(bool focused) {
  return focused ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
}
}  // namespace

Command::Shared& Command::shared() { return perClient<Shared>(); }

void Command::loadImages() {
  shared().flare = Image::loadX4("/mainImage/myTexture2dflare.png");
  const char* const parts[] = {"left", "mid", "right"};
  for (int i = 0; i < 3; i++) {
    shared().normal[i] = Image::loadX4(std::string("/mainImage/btn0") + parts[i] + ".png");
    shared().focused[i] = Image::loadX4(std::string("/mainImage/btn1") + parts[i] + ".png");
  }
}

Command::Command() : width(Screen::shared().cmdW), height(Screen::shared().cmdH) {}

Command::Command(std::string caption, Action action, int x, int y) : Command() {
  this->caption = std::move(caption);
  action_ = std::move(action);
  this->x = x;
  this->y = y;
}

// The click is marked as done before the action runs, so the mark holds whatever the action opens
// or closes. With isClickedQuickly the mark is left out, and quick further clicks at the same
// place count.
void Command::perform() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.clearPointerEvents();  // the same touch can't act twice
  if (!isClickedQuickly) canvas.clickIsDone();
  act();
}

void Command::act() {
  // A command with neither picture nor caption is silent, and so is the talk caption unless a
  // picture comes with it.
  const bool clicks = !caption.empty() && caption != TextTable::instance().captionTalk;
  if (playsClickSound && (clicks || image)) SoundCues::instance().cueButtonClick();
  const Action kept = action_;  // it may delete this command
  if (kept) kept();
}

CommandPtr Command::beside(int fromMiddle, int y, std::string caption, Action action) {
  const int middle = GameCanvas::instance().width / 2;
  return std::make_shared<Command>(std::move(caption), std::move(action), middle + fromMiddle, y);
}

void Command::setWide() {
  kind = WIDE;
  width = WIDE_WIDTH;
  textOffsetX = WIDE_WIDTH / 2;
}

void Command::setSmall() {
  kind = SMALL;
  width = SMALL_WIDTH;
  textOffsetX = 28;
}

bool Command::takeTap() {
  GameCanvas& canvas = GameCanvas::instance();
  const bool inside = canvas.isPointerHoldIn(x, y, shownWidth(), height);
  focused = inside && canvas.pointerDown;
  // The click is taken only when the pointer is inside, so a tap elsewhere is left for others.
  return inside && canvas.takeClick();
}

int Command::shownWidth() const { return kind == NORMAL && !image ? NORMAL_WIDTH : width; }

void Command::paint(Canvas& g) {
  if (image) {
    paintImage(g);
  } else {
    paintButton(g);
  }
}

void Command::paintButton(Canvas& g) const {
  if (caption.empty()) return;
  paintThreeSlice(focused ? shared().focused : shared().normal, x, y, shownWidth(), g);
  const int center = kind == NORMAL ? shownWidth() / 2 : textOffsetX;
  captionFont(focused || highlighted).drawString(g, caption, x + center, y + 7, TextFont::CENTER);
}

void Command::paintImage(Canvas& g) const {
  g.drawImage(image, x, y);
  if (focused) {
    if (focusImage) {
      g.drawImage(focusImage, x, y);
    } else if (closeStyle) {
      g.drawImage(shared().flare, x + 8, y + 8, Canvas::HCENTER | Canvas::VCENTER);
    } else {
      g.drawImage(shared().flare, x + flareX, y);
    }
  }
  // The caption "menu" is not drawn over the picture.
  if (caption.empty() || caption == "menu") return;
  captionFont(focused).drawString(g, caption, x + image->getWidth() / 2, y + image->getHeight() / 2 - 5,
                                  TextFont::CENTER);
}

// At width 76 the middles start at 10 to 50 and reach to 60, the rest of 6 is cut to fill 60 to
// 66, and the right cap starts at 66. Width 160 leaves no rest.
void Command::paintThreeSlice(const ImagePtr (&slices)[3], int x, int y, int width, Canvas& g) {
  for (int offset = SLICE_WIDTH; offset <= width - 2 * SLICE_WIDTH; offset += SLICE_WIDTH) {
    g.drawImage(slices[1], x + offset, y);
  }
  const int rest = width % SLICE_WIDTH;
  if (rest > 0) {
    g.drawRegion(slices[1], 0, 0, rest, SLICE_HEIGHT, 0, x + width - rest - SLICE_WIDTH, y,
                 Canvas::TOP | Canvas::LEFT);
  }
  g.drawImage(slices[0], x, y);
  g.drawImage(slices[2], x + width - SLICE_WIDTH, y);
}
