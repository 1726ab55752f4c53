#pragma once

#include <array>
#include <vector>

// Rows that the player scrolls, pulls, flings and chooses from; long item lists come in pages of 20.
class PanelList {
 public:
  // Where a list stands when it is opened again.
  enum class Start { keep, restore, top };

  void updateList();     // keys, drag, long press, release
  void scrollByWheel(int delta);
  int pageRows(int itemCount);  // sets the number of pages, keeps the page within it; rows of the page
  void startRows(int rows, int height, Start start);
  int resetSelection() const;  // -1 in touch mode, else 0

  int contentX = 0, contentY = 0, contentWidth = 0, contentHeight = 0;  // the area of the list
  int rowCount = 0;
  int rowHeight = 24;
  int selectedRow = 0;
  int scrollY = 0;       // painted; leaves 0..scrollMax only while it is pulled
  int scrollTarget = 0;  // where it glides to
  int scrollMax = 0;
  int tab = 0;
  std::vector<int> tabScroll, tabSelection;  // kept for each tab
  int bagPage = 0, bagPageCount = 0;

 protected:
  void updateScroll();  // fling and glide of one step

  int scrollRemainder = 0;
  int flingSpeed = 0;  // hundredths of a pixel per step
  bool listPressed = false, pressStoppedFling = false, releasedOnList = false;
  int pressY = 0, pressFrames = 0;
  std::array<int, 3> recentPointerY{};
  int wheelRow = -1;
  int fireCountdown = 0;  // steps until the chosen row fires
};
