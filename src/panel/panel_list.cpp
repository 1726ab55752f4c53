/*
 * Turns keys and pointer into a selected row, a scroll position and a delayed choice. updateList
 * moves the selection by keys and leads a press through startPress, followPress and endPress. A
 * key or a finished click stores a Choice with a number of steps; updateChoice counts them down
 * and then runs the action. The number of rows is asked from the page each time, so positions are
 * clamped again after changes.
 */
#include "panel/panel_list.h"

#include <algorithm>
#include <utility>

#include "base/guarded.h"
#include "panel/panel_page.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"

namespace {
constexpr int COLUMNS = 5, CELL_GAP = 2, COLUMN_WIDTH = PanelList::CELL_WIDTH + CELL_GAP;
constexpr int LONG_PRESS = 2;  // steps after the first
constexpr int PULL = 50;
constexpr int SHOWN_BY_KEY = 2;
}  // namespace

void PanelList::keepInList() {
  if (const int pages = page().pages(); pages > 0) bagPage = std::min(bagPage, pages - 1);
  // An empty list gives -1, which means no row. The target is clamped below, but not scrollY,
  // which may lie outside while the list is pulled.
  selectedRow = std::min(selectedRow, page().rows() - 1);
  scrollTarget = std::clamp(scrollTarget, 0, scrollMax());
}

int PanelList::scrollMax() {
  const int rows = page().rows(), first = page().firstCell();
  // Rows before the first cell are full width; the cells fill lines of five, rounded up. With 13
  // rows, first cell 2 and row height 24, that is 2 * 24 + 3 * 26 = 126, less the visible height.
  const int lines = first < 0 ? 0 : (rows - first + COLUMNS - 1) / COLUMNS;
  return std::max(0, (first < 0 ? rows : first) * rowHeight + lines * (rowHeight + CELL_GAP) - contentHeight);
}

bool PanelList::isCell(int row) {
  const int first = page().firstCell();
  return first >= 0 && row >= first;
}

int PanelList::rowTop(int row) {
  if (!isCell(row)) return row * rowHeight;
  const int first = page().firstCell();
  return first * rowHeight + (row - first) / COLUMNS * (rowHeight + CELL_GAP);
}

int PanelList::cellX(int cell) { return cell % COLUMNS * COLUMN_WIDTH; }

int PanelList::takePull() {
  // Asking clears the release even when the pull was too short. At -51 the answer is -1, at -50 it
  // is 0.
  if (!std::exchange(releasedOnList, false)) return 0;
  return scrollY < -PULL ? -1 : scrollY > scrollMax() + PULL ? 1 : 0;
}

void PanelList::startRows(int height, Start start) {
  // The height must be set first, because scrollMax reckons with it.
  rowHeight = height;
  const int left = tab < static_cast<int>(tabScroll.size()) ? tabScroll[tab] : 0;
  const int wanted = start == Start::keep ? scrollY : start == Start::top ? 0 : left;
  scrollY = std::clamp(wanted, 0, scrollMax());
  // If the tab was left at 300 and scrollMax is now 200, restore stands at 200 and restoreOrTop at
  // 0.
  if (start == Start::restoreOrTop && wanted != scrollY) scrollY = 0;
  scrollTarget = scrollY;
}

void PanelList::updateList() {
  const GameCanvas& canvas = GameCanvas::instance();
  if (isChosenByKey()) choose(choiceOf(selectedRow), SHOWN_BY_KEY);
  if (page().rows() > 0) moveByKeys();
  if (canvas.pointerDown) {
    releasedOnList = false;
    if (listPressed) {
      followPress();
    } else if (canvas.isPointerHoldIn(contentX, contentY, contentWidth, contentHeight)) {
      startPress();
    }
  }
  if (canvas.pointerReleased && listPressed) endPress();
  if (!canvas.pointerDown) listPressed = false;  // also when somebody else has taken the release
}

bool PanelList::isChosenByKey() {
  const auto& keys = GameCanvas::instance().keyPressed;
  return keys[KeyCodes::LEFT_SOFT] || keys[KeyCodes::FIRE];
}

void PanelList::moveByKeys() {
  const auto& keys = GameCanvas::instance().keyPressed;
  const int step = keys[KeyCodes::UP] ? -1 : keys[KeyCodes::DOWN] ? 1 : 0;
  const int last = page().rows() - 1;
  if (page().firstCell() >= 0) {
    moveInGrid(step);
    return;
  }
  if (step == 0) return;
  const bool leavesSideKeys = page().usesSideKeys();
  if (page().readsText()) {
    selectedRow = std::clamp(selectedRow + 3 * step, 0, last);
  } else {
    selectedRow += step;
    if (selectedRow < 0 || selectedRow > last) {
      if (page().passEnd(step)) return;
      // A page that uses the side keys has no row selected after a step up from its top; others
      // wrap to the last.
      selectedRow = step > 0 ? 0 : leavesSideKeys ? -1 : last;
    }
  }
  centreRow();
}

void PanelList::moveInGrid(int step) {
  const auto& keys = GameCanvas::instance().keyPressed;
  const bool inCells = isCell(selectedRow);
  const int first = page().firstCell(), last = page().rows() - 1;
  if (step != 0) {
    selectedRow += inCells ? COLUMNS * step : step;
    // Going up out of the cells lands on the row just before them: with first cell 2, row 4 would
    // become -1 and is set to 1.
    if (inCells && selectedRow < first) selectedRow = first - 1;
  } else if (inCells && keys[KeyCodes::LEFT]) {
    selectedRow = std::max(first, selectedRow - 1);
  } else if (inCells && keys[KeyCodes::RIGHT]) {
    selectedRow++;
  } else {
    return;
  }
  if (selectedRow < 0) selectedRow = last;
  if (selectedRow > last) selectedRow = 0;
  centreRow();
}

void PanelList::centreRow() {
  tabSelection[tab] = selectedRow;
  page().rowMoved();
  // Setting both values makes the list jump there without a glide.
  scrollTarget = scrollY = std::clamp(rowTop(selectedRow) - contentHeight / 2, 0, scrollMax());
}

void PanelList::startPress() {
  fling.press(GameCanvas::instance().pointerY);
  listPressed = true;
  const int row = rowAt(scrollY);
  page().rowTouched(row);
  // The action is fetched at the press, so the release does what the touched row stood for even if
  // the list has changed meanwhile.
  touched_ = choiceOf(row);
  isClickedQuickly_ = row >= 0 && page().isClickedQuickly(row);
}

// As long as the press is a click, it means its row. A long one shows it already.
void PanelList::followPress() {
  const GameCanvas& canvas = GameCanvas::instance();
  fling.drag(canvas.pointerY, list());
  if (!canvas.pointerClick) {
    selectedRow = -1;
  } else if (fling.isLongerThan(LONG_PRESS)) {
    selectedRow = touched_.row;
  }
}

void PanelList::endPress() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.pointerReleased = false;
  releasedOnList = true;
  if (fling.release(canvas.pointerY, canvas.pointerClick, list())) chooseTouched();
}

void PanelList::chooseTouched() {
  selectedRow = touched_.row;
  if (touched_.action && !isClickedQuickly_) GameCanvas::instance().clickIsDone();
  // The time already held counts towards the colour: after 4 steps 6 remain, after 15 just 1. It
  // must not reach 0, which updateChoice reads as nothing chosen.
  choose(std::move(touched_), isClickedQuickly_ ? 1 : std::max(SHOWN_BEFORE - fling.steps(), 1));
  SoundCues::instance().cuePanelClick();
}

PanelList::Choice PanelList::choiceOf(int row) {
  return {row, row >= 0 && row < page().rows() ? page().choice(row) : nullptr};
}

void PanelList::choose(Choice choice, int steps) {
  chosen_ = std::move(choice);
  chosen_.steps = steps;
}

void PanelList::updateChoice() {
  if (chosen_.steps == 0 || --chosen_.steps > 0) return;
  // The choice is emptied before its action runs, so a choice made by the action itself is not
  // wiped afterwards.
  const Choice choice = std::exchange(chosen_, {});
  tabSelection[tab] = selectedRow = choice.row;
  const bool keepsSelection = page().keepsSelection();  // asked first: the action may open another page
  if (choice.action) guarded("the chosen row of a panel", choice.action);
  if (!keepsSelection) resetRow();
}

int PanelList::rowAt(int offset) {
  const GameCanvas& canvas = GameCanvas::instance();
  const int dy = canvas.pointerY - contentY;
  if (page().pages() > 0 && dy < SELECTOR_HEIGHT) return 0;
  const int y = offset + dy;
  // Needed before the division, which would round -5 / 24 to row 0.
  if (y < 0) return -1;
  int row = y / rowHeight;
  if (isCell(row)) {
    // Lines of cells are taller than rows, so the row is worked out anew. With first cell 2, row
    // height 24 and y 110, the line is (110 - 48) / 26 = 2; 70 pixels from the left is column 2,
    // giving row 14.
    const int line = (y - page().firstCell() * rowHeight) / (rowHeight + CELL_GAP);
    row = page().firstCell() + line * COLUMNS +
          std::clamp((canvas.pointerX - contentX) / COLUMN_WIDTH, 0, COLUMNS - 1);
  }
  return row < page().rows() ? row : -1;
}

void PanelList::updateScroll() {
  // During a press followPress moves the list, so the fling waits.
  if (!listPressed) fling.update(list());
  if (tab < static_cast<int>(tabScroll.size())) tabScroll[tab] = scrollY;
}
