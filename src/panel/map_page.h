#pragma once

#include <string>

#include "panel/panel_page.h"

// The picture of the planet: where the player is, and where the task leads.
class MapPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override;  // loads the picture and shows the player's place
  void updateKeys() override;
  bool holdsPointer() const override { return dragging_; }
  void paint(Canvas& g) override;
  void paintHeader(Canvas& g) override;

 private:
  struct Point {
    int x = 0, y = 0;
  };

  void moveByKeys();
  void drag();
  void keepInPicture();
  int mapAt(Point point) const;  // an index of the planet's table, or -1
  void paintLabel(Canvas& g, const std::string& text, Point point) const;
  void paintEdgeArrows(Canvas& g, Point target) const;

  Point view_;    // top left of what is seen of the picture
  Point cursor_;  // of the keys, or where the picture was tapped
  Point anchor_;  // the view when a drag began
  bool dragging_ = false;
};
