/*
 * Plays presses, drags and releases into the canvas and checks what a scrolling list makes of
 * them: a chosen row, a marked row or moved content. A gesture is a run of hold() calls ended by
 * release(), with one handlePointer() and one update() in each; settle() then lets the list come
 * to rest by updates alone.
 */
#include "ui/touch_scroller.h"

#include "support/bare_client_test.h"
#include "ui/game_canvas.h"

namespace {

// Ten rows of 20 in a view of 100.
class Scroller : public BareClientTest {
 protected:
  TouchScroller list;

  Scroller() { list.configure(10, 20, 0, 0, 50, 100, true, 1); }

  ScrollResult hold(int y, int x = 10) {
    canvas.pointerDown ? canvas.onPointerDrag(x, y) : canvas.onPointerPress(x, y);
    return step();
  }
  ScrollResult release() {
    canvas.onPointerRelease(canvas.pointerX, canvas.pointerY);
    const ScrollResult result = step();
    // The list has to use up the release itself, otherwise whatever asks the canvas next would see
    // it too.
    EXPECT_FALSE(canvas.pointerReleased);
    return result;
  }
  ScrollResult step() {
    const ScrollResult result = list.handlePointer();
    list.update();
    return result;
  }
  void settle() {
    for (int i = 0; i < 60; i++) list.update();
  }
};

}  // namespace

TEST_F(Scroller, TapChoosesTheRowUnderIt) {
  list.centerOn(100);
  settle();
  EXPECT_EQ(list.scrollY, 60);
  hold(45);
  hold(45 + 9);
  const ScrollResult result = release();
  EXPECT_TRUE(result.isChosen);
  EXPECT_EQ(result.index, (60 + 45) / 20);

  // The finger ends where it began, yet it has been 10 away, which is no tap any more; the 9 above
  // still was.
  hold(50);
  hold(60);
  hold(50);
  EXPECT_FALSE(release().isChosen);
}

TEST_F(Scroller, LongPressShowsTheRowAndMovementDropsIt) {
  for (int i = 0; i < 7; i++) hold(30);
  EXPECT_EQ(list.selected, 1);
  EXPECT_TRUE(release().isChosen);
  for (int i = 0; i < 3; i++) hold(30);
  EXPECT_EQ(list.selected, -1) << "the next press begins anew";
  release();

  for (int i = 0; i < 7; i++) hold(30);
  hold(40);
  EXPECT_EQ(list.selected, -1);
  EXPECT_FALSE(release().isChosen);
}

TEST_F(Scroller, ContentPulledBeyondItsEndComesBack) {
  hold(10);
  hold(50);
  hold(90);
  EXPECT_EQ(list.scrollY, -60);  // the first 40 followed the finger, the rest half of it
  EXPECT_EQ(list.targetY, 0);
  release();
  settle();
  EXPECT_EQ(list.scrollY, 0);
}

TEST_F(Scroller, ATapOnContentBeyondItsEndBringsItBack) {
  for (const int y : {10, 50, 90, 90, 90}) hold(y);
  release();
  hold(90);  // before the list is back
  EXPECT_LT(list.scrollY, 0);
  EXPECT_TRUE(release().isChosen);
  settle();
  EXPECT_EQ(list.scrollY, 0);
}

TEST_F(Scroller, FlickRunsOnAndAPressStopsIt) {
  for (int y : {90, 70, 50}) hold(y);
  release();
  const int before = list.scrollY;
  settle();
  EXPECT_EQ(list.scrollY, std::min(list.maxY, before + 64));

  list.centerOn(0);
  settle();
  for (int y : {90, 70, 50}) hold(y);
  release();
  hold(50);
  EXPECT_FALSE(release().isChosen);
  const int stopped = list.scrollY;
  settle();
  EXPECT_EQ(list.scrollY, stopped);
}

TEST_F(Scroller, UnusedScrollerChoosesNothing) {
  list = {};
  for (int i = 0; i < 10; i++) EXPECT_FALSE(hold(0, 0).isChosen);
  const ScrollResult result = release();
  EXPECT_FALSE(result.isChosen);
  EXPECT_EQ(result.index, -1);
}

TEST_F(Scroller, GridCountsColumns) {
  // Ten cells in 3 columns need 4 rows, 80 of the 100, so nothing scrolls. A press at y 25 and x
  // 45 is in row 1 and, with columns 20 wide, in column 2: 1 * 3 + 2 = 5.
  list.configure(10, 20, 0, 0, 60, 100, true, 3);
  EXPECT_EQ(list.maxY, 0);
  hold(25, 45);
  EXPECT_EQ(release().index, 5);
}
