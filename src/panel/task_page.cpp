/*
 * Shows the current task with its steps, then the side orders, as one scrolling text, with a
 * button for the map below it where hasMap() allows one. paint() lays the text out from top to
 * bottom, each part returning the y where the next goes on, and stores the number of lines.
 * updateKeys() gives that number to the scroller, so the scroll range follows the last paint. Both
 * use textHeight(), which keeps the text clear of the button.
 */
#include "panel/task_page.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/race.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"

namespace {
constexpr int LINE_HEIGHT = 12;
constexpr int BUTTON_SPACE = 36;
constexpr int SCHOOL_TASK = 9;

std::string progress(int count, int needed) {
  return " (" + std::to_string(count) + "/" + std::to_string(needed) + ")";
}
}  // namespace

// The limit depends on the caller. The button uses the default of 52 and the key passes 62, so on
// maps 53 to 62 the key opens the map although no button is painted.
bool TaskPage::hasMap(int lastMap) {
  return PanelScreen::shared().mapAvailable && TileMap::instance().mapId <= lastMap;
}

// 18 is half of BUTTON_SPACE, which centres the button in the strip that textHeight() leaves free.
int TaskPage::buttonY(const PanelScreen& panel) { return panel.contentY + panel.contentHeight - 18; }

int TaskPage::textHeight() const { return panel.contentHeight - (hasMap() ? BUTTON_SPACE : 0); }

bool TaskPage::isOnButton() const {
  const GameCanvas& canvas = GameCanvas::instance();
  // The area reaches 35 pixels to each side of the button's middle and 13 above and below it.
  return hasMap() &&
         canvas.isPointerHoldIn(panel.contentX + panel.contentWidth / 2 - 35, buttonY(panel) - 13, 70, 26);
}

void TaskPage::updateKeys() {
  GameCanvas& canvas = GameCanvas::instance();
  // The extra line makes up for the division in paint(), which rounds down: 101 pixels of text
  // count as 8 lines or 96 pixels, and the ninth covers the remaining 5.
  scroller_.configure(lineCount_ + 1, LINE_HEIGHT, panel.contentX, panel.contentY, panel.contentWidth,
                      textHeight(), true, 1);
  // Up and down held together cancel each other out.
  scroll((canvas.keyHold[KeyCodes::DOWN] ? 5 : 0) - (canvas.keyHold[KeyCodes::UP] ? 5 : 0));
  // The button comes before the scroller, and its click is cleared so that it isn't handled a
  // second time.
  if (isOnButton() && canvas.isClick()) {
    SoundCues::instance().cueButtonClick();
    canvas.clearPointerEvents();
    panel.open(PanelScreen::TYPE_MAP);
  } else if (PanelList::isChosenByKey()) {
    if (hasMap(LAST_MAP_BY_KEY)) panel.open(PanelScreen::TYPE_MAP);
  } else {
    scroller_.handlePointer();
  }
}

TaskPage::Step TaskPage::stepOf(const Task& task, int step) {
  // A count above 1 is shown as progress. With -1 the current step stays OPEN whatever task.count
  // says.
  const int needed = task.steps[step].count;
  const bool isCounted = needed > 1;
  int named = step;  // a step without a name belongs to the one before
  while (named > 0 && task.steps[named].name.empty()) named--;
  Step result{"- " + task.steps[named].name};
  // task.count belongs to the current step, so a past one shows its full number, such as (5/5).
  if (step < task.step) {
    result.state = Step::DONE;
    if (isCounted) result.text += progress(needed, needed);
  } else if (step == task.step && needed != -1) {
    // With 5 needed, a count of 3 adds (3/5) and stays OPEN, while 5 makes the step REACHED.
    if (isCounted) result.text += progress(task.count, needed);
    if (task.count == needed) result.state = Step::REACHED;
  }
  return result;
}

void TaskPage::paint(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  if (hasMap()) paintButton(g);
  // The button is painted before this clip because it lies below the text area. The clip is set
  // before the translation, so it stays in place while the text moves.
  g.setClip(panel.contentX, panel.contentY, panel.contentWidth, textHeight());
  g.translate(0, -scroller_.scrollY);
  int y = panel.contentY + 6;
  if (own.task) {
    y = paintTask(g, *own.task, y);
  } else if (own.taskIdAtLogin == SCHOOL_TASK && own.race == Race::TRAVELLER) {
    for (const std::string& line :
         TextFont::smallGray().splitToWidth(texts.schoolHint, panel.contentWidth - 20)) {
      TextFont::smallGray().drawString(g, line, panel.contentX + 10, y);
      y += LINE_HEIGHT;
    }
  }
  y = paintSideOrders(g, y);
  lineCount_ = (y - panel.contentY) / LINE_HEIGHT;
  // Undoes the shift, so that the arrows stay at the panel's edges instead of scrolling along.
  g.translate(0, scroller_.scrollY);
  paintArrows(g);
}

int TaskPage::paintTask(Canvas& g, const Task& task, int y) const {
  const int textX = panel.contentX + 10, textWidth = PanelScreen::shared().standardWidth - 20;
  for (const std::string& line : TextFont::smallGray().splitToWidth(task.name, textWidth)) {
    TextFont::smallGray().drawString(g, line, panel.contentX + panel.contentWidth / 2, y, TextFont::CENTER);
    y += LINE_HEIGHT;
  }
  y += 3;
  bool isFirstOpen = true;
  for (int i = 0; i < static_cast<int>(task.steps.size()); i++) {
    if (task.steps[i].name.empty() && i < task.step) continue;  // past steps without a name aren't listed
    const Step step = stepOf(task, i);
    if (step.state == Step::DONE) {
      TextFont::smallGray().drawString(g, step.text, textX, y);
    } else if (step.state == Step::REACHED) {
      TextFont::smallBlack().drawString(g, step.text, textX, y);
    } else if (isFirstOpen) {
      // Only the first open step shows its text, shaking now and then; later ones appear as dots.
      // Once the current step is REACHED, the one after it is the first open one and becomes
      // readable.
      const int tick = GameCanvas::instance().gameTick;
      const int shake = tick % 20 > 10 ? tick % 4 / 2 : 0;
      TextFont::smallBlue().drawString(g, step.text, textX + shake, y);
      isFirstOpen = false;
    } else {
      TextFont::smallGray().drawString(g, "- ...", textX, y);
    }
    y += LINE_HEIGHT;
  }
  y += 5;
  for (const std::string& line : TextFont::smallDarkGreen().splitToWidth(task.detail, textWidth)) {
    TextFont::smallDarkGreen().drawString(g, line, textX, y);
    y += LINE_HEIGHT;
  }
  return y;
}

int TaskPage::paintSideOrders(Canvas& g, int y) const {
  const TextTable& texts = TextTable::instance();
  const int textX = panel.contentX + 10;
  for (const auto& order : Char::getOwnChar().taskOrders) {
    y += 5;
    TextFont::mediumBrown().drawString(g, order->name, textX, y);
    y += LINE_HEIGHT;
    // An unknown mob leaves the name empty, and the order still shows its progress.
    const MobTemplate* mob = Mob::findTemplate(order->mobTemplateId);
    const TextFont& font = order->progress == order->target ? TextFont::smallBlack() : TextFont::smallBlue();
    font.drawString(g,
                    (order->id == 0 ? texts.killOrder : texts.catchOrder) + " " +
                        (mob ? mob->templateName : "") + progress(order->progress, order->target),
                    textX, y);
    y += LINE_HEIGHT;
    for (const std::string& line :
         TextFont::smallDarkGreen().splitToWidth(order->description, panel.contentWidth - 20)) {
      TextFont::smallDarkGreen().drawString(g, line, textX, y);
      y += LINE_HEIGHT;
    }
  }
  return y;
}

void TaskPage::paintButton(Canvas& g) const {
  const int x = panel.contentX + panel.contentWidth / 2;
  g.drawImage(isOnButton() ? FramePainter::shared().btnLFocusImage : FramePainter::shared().btnLImage, x,
              buttonY(panel), Canvas::HCENTER | Canvas::VCENTER);
  TextFont::mediumBrown().drawString(g, TextTable::instance().mapCaption, x, buttonY(panel) - 5,
                                     TextFont::CENTER);
}

void TaskPage::paintArrows(Canvas& g) const {
  const int x = panel.contentX + panel.contentWidth - 12;
  const auto arrow = [&](int transform, int y) {
    g.drawRegion(Mob::hpImage(), 0, 0, 9, 6, transform, x, y, Canvas::TOP | Canvas::LEFT);
  };
  // An arrow appears only on a side where text is left to scroll to; at scrollY 0 the upper one is
  // missing.
  if (scroller_.scrollY > 0) arrow(1, panel.contentY + 3);
  if (scroller_.scrollY < scroller_.maxY) arrow(0, panel.contentY + textHeight() - 9);
}
