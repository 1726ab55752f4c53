#pragma once

#include <functional>

class Canvas;
class PanelScreen;

// What one kind of page shows and does; the panel asks the page of its open tab. What the server tells for it
// lies in a record, such as PanelLists, Shop or Trade: the page may have to wait until it can open.
class PanelPage {
 public:
  using Action = std::function<void()>;

  explicit PanelPage(PanelScreen& panel) : panel(panel) {}
  virtual ~PanelPage() = default;

  virtual void opened();      // once: height of its rows, place of the list, pictures, requests
  virtual void update() {}    // once per step
  virtual void updateKeys();  // once per step while it takes input
  virtual void goBack();
  virtual void scroll(int pixels);                     // by the mouse wheel
  virtual bool holdsPointer() const { return false; }  // during a drag that the page follows itself
  virtual bool tapTitle() { return false; }            // true: the title does something of its own
  virtual void paint(Canvas& g) = 0;
  virtual void paintHeader(Canvas& g);  // the player's name and strength

  // Of its list, which may change while it is shown: asked whenever needed, never stored.
  virtual int rows() const { return 0; }
  virtual int pages() const { return 0; }                // of a long item list, with a row of page buttons
  virtual int firstCell() const { return -1; }           // of a grid, five cells to a line
  virtual bool bringsMore() const { return false; }      // pulling the list beyond its ends loads more
  virtual bool passEnd(int direction) { return false; }  // by a key; true when the page loads more rows
  virtual bool readsText() const { return false; }       // keys move by three lines and never wrap
  virtual void rowMoved() {}                             // by a key
  virtual void rowTouched(int row) {}                    // by the pointer

  // What a row does, if anything. The panel asks for it when the finger comes down, and does it when the tap
  // has ended. The server may change the list until then: so it holds an id, a copy or a `Weak` of the entry,
  // and does nothing once that has gone.
  virtual Action choice(int row) { return nullptr; }
  virtual bool isClickedQuickly(int row) const { return false; }  // each click counts
  virtual bool keepsSelection() const { return true; }            // after a row was chosen
  // Left and right act on the selected row and don't change the tab. Up from the first row then selects none.
  virtual bool usesSideKeys() const { return false; }

 protected:
  // Runs `paintRow(row, y)` for every row in sight, clipped to the list, and shows where there is more.
  template <class PaintRow>
  void paintRows(Canvas& g, PaintRow&& paintRow, int firstRow = 0) {
    startList(g);
    for (int row = firstRow; row < rows(); row++) {
      if (isInSight(row)) paintRow(row, rowY(row));
    }
    endList(g);
  }
  void startList(Canvas& g) const;
  void endList(Canvas& g) const;
  bool isInSight(int row) const;
  int rowY(int row) const;

  PanelScreen& panel;
};
