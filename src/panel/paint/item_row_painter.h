#pragma once

#include "world/pointers.h"

class Canvas;
class Item;
class PanelScreen;

// The rows of all item lists: the icon with its marks at the left, name and options beside it.
class ItemRowPainter {
 public:
  static constexpr int ICON_WIDTH = 34;
  enum Ground { LIGHT, DARK };

  ItemRowPainter(Canvas& g, const PanelScreen& panel) : g_(g), panel_(panel) {}

  // An empty place shows its ground alone.
  void paint(const ItemPtr& item, int row, int y, Ground ground = DARK, int mostOptions = 100) const;
  void paintIcon(const Item& item, int x, int y, int w, int h) const;  // centred, with its marks

  // Sparks that run around a box; `colour` is one of seven.
  static void paintBorderSparks(Canvas& g, int x, int y, int w, int h, int count, int colour);

 private:
  int iconColour(const Item& item, bool selected, int usual) const;
  void paintText(const Item& item, int x, int y, int mostOptions) const;
  void paintOptionMark(int optionId, int x, int bottom) const;

  Canvas& g_;
  const PanelScreen& panel_;
};
