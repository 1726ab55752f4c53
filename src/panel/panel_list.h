#pragma once

#include <functional>
#include <vector>

#include "ui/fling.h"

class PanelPage;

// Rows that the player scrolls, pulls, flings and chooses from. Long item lists come in pages of 20 below a
// row of page buttons; the bag can also be a grid. How many rows there are is asked whenever it is needed:
// the server changes lists while they are shown.
class PanelList {
 public:
  // Where a list stands when it is opened again. One that has become too short for that stands at its end.
  enum class Start {
    keep,          // where it is
    restore,       // where the player left its tab
    restoreOrTop,  // the same; one that has become too short, at its top
    top
  };
  static constexpr int PAGE_SIZE = 20;
  static constexpr int SELECTOR_HEIGHT = 21;  // the page buttons stay at the top while the rows scroll

  void updateList();  // keys, drag, long press, release
  static bool isChosenByKey();

  virtual PanelPage& page() = 0;  // whose list it is
  int scrollMax();

  void startRows(int height, Start start);  // a list has been opened
  void keepInList();                        // once per step: the list may have become shorter

  void resetRow() { selectedRow = -1; }
  int rowTop(int row);  // seen from the top of the list
  bool isCell(int row);
  static constexpr int CELL_WIDTH = 33;  // of a grid
  static int cellX(int cell);            // seen from the left of the list
  int takePull();  // told once: the player has pulled the list far beyond its top (-1) or its end (1)

  int contentX = 0, contentY = 0, contentWidth = 0, contentHeight = 0;  // the area of the list
  int rowHeight = 24;
  int selectedRow = 0;
  int scrollY = 0;  // as painted; outside of 0..scrollMax while the player pulls the list beyond its ends
  int scrollTarget = 0;  // where it glides to
  int tab = 0;
  std::vector<int> tabScroll, tabSelection;  // kept for each tab
  int bagPage = 0;

 protected:
  ~PanelList() = default;

  static constexpr int SHOWN_BEFORE = 10;  // steps for which a chosen row shows its colour before it acts

  void updateScroll();  // fling and glide of one step
  void updateChoice();  // does what the row is for, once it has shown its colour
  void dropChoice() { chosen_ = {}; }

  Fling fling{1};
  bool listPressed = false, releasedOnList = false;

 private:
  void moveByKeys();
  void moveInGrid(int step);
  void centreRow();
  void startPress();
  void followPress();
  void endPress();
  void chooseTouched();
  int rowAt(int offset);
  Fling::List list() { return {scrollY, scrollTarget, scrollMax()}; }

  struct Choice {
    int row = -1;
    std::function<void()> action;  // what the row does
    int steps = 0;                 // until then
  };
  void choose(Choice choice, int steps);
  Choice choiceOf(int row);

  Choice touched_, chosen_;  // of the row under the finger, and of the one that was chosen last
  bool isClickedQuickly_ = false;
};
