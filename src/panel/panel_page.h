#pragma once

class Canvas;
class PanelScreen;

// What one kind of page shows and does; the panel asks the page of its open tab.
class PanelPage {
 public:
  explicit PanelPage(PanelScreen& panel) : panel(panel) {}
  virtual ~PanelPage() = default;

  virtual void setRows() = 0;     // counts its rows; after opening and whenever its content changes
  virtual void updateKeys() = 0;  // once per step while it takes input
  virtual void fire() = 0;        // the selected row was chosen
  virtual void paint(Canvas& g) = 0;
  virtual void paintHeader(Canvas& g) = 0;
  virtual void goBack() = 0;

 protected:
  PanelScreen& panel;
};
