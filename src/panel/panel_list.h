#pragma once

#include <array>
#include <vector>

// Rows that the player scrolls, pulls, flings and chooses from. Long item lists come in pages of 20 below a
// row of page buttons; the bag can also be a grid.
class PanelList {
 public:
  // Where a list stands when it is opened again: as it is, where its tab was left, the same or else at the
  // top, or at the top. All but the third keep within the list.
  enum class Start { keep, restore, restoreOrTop, top };
  static constexpr int pageSize = 20;

  void updateList();  // keys, drag, long press, release
  void scrollByWheel(int delta);

  void startRows(int rows, int height, Start start);
  void startPagedRows(int itemCount, Start start);
  // Some entries in rows, the others behind them as cells, five to a line.
  void startGrid(int rows, int cells, int height, Start start);
  void refreshPagedRows(int itemCount);  // the items have changed: the page stays as long as it exists
  int pageRows(int itemCount);           // sets the number of pages; the rows of the open page

  int resetSelection() const;  // -1 in touch mode, else 0
  void resetRow() { selectedRow = resetSelection(); }
  void keepRowInList();
  int rowTop(int row) const;  // seen from the top of the list
  bool isCell(int row) const { return firstCell >= 0 && row >= firstCell; }
  static int cellX(int cell);  // seen from the left of the list
  int takePull();  // the list was let go far before its start (-1) or behind its end (1); told once

  int contentX = 0, contentY = 0, contentWidth = 0, contentHeight = 0;  // the area of the list
  int rowCount = 0;
  int rowHeight = 24;
  int firstCell = -1;  // of a grid; -1: rows only
  int selectedRow = 0;
  int scrollY = 0;       // painted; leaves 0..scrollMax only while it is pulled
  int scrollTarget = 0;  // where it glides to
  int scrollMax = 0;
  int tab = 0;
  std::vector<int> tabScroll, tabSelection;  // kept for each tab
  int bagPage = 0, bagPageCount = 0;         // no pages: 0

 protected:
  ~PanelList() = default;

  void updateScroll();  // fling and glide of one step
  void stopPress();     // the finger no longer moves the list

  // What a panel adds to the plain list.
  virtual bool readsText() const { return false; }        // moves by three lines and never wraps
  virtual bool passEnd(int direction) { return false; }   // true: another page is on its way
  virtual void rowMoved() {}                              // by a key
  virtual void rowTouched() {}                            // by the pointer
  virtual bool startsAboveRows() const { return false; }  // up from the first row selects none

  int flingSpeed = 0;  // hundredths of a pixel per step
  bool listPressed = false, releasedOnList = false;
  int fireCountdown = 0;  // steps until the chosen row fires

 private:
  void moveByKeys();
  void moveInGrid(int step);
  void centreRow();
  void startPress();
  void followPress();
  void endPress();
  void choose(int offset);
  int rowAt(int offset) const;
  void startScroll(Start start);

  int scrollFraction_ = 0;
  bool pressStoppedFling_ = false;
  int pressY_ = 0, pressFrames_ = 0;
  std::array<int, 3> recentPointerY_{};  // newest first
};
