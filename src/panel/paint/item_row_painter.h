#pragma once

#include <string>

#include "world/pointers.h"

class Canvas;
class Item;
class PanelScreen;

struct ItemRowLook {
  enum Ground { LIGHT, DARK, LOCKED };

  Ground ground = DARK;
  int mostOptions = 100;
  bool startsWithStars = false;  // stars are listed if they are the first option, and nowhere else
  bool marksUsed = false;        // things that lie on a smith's table or are used automatically
  bool praised = false;          // its name stands out
  bool numbered = true;          // with the number of its kind
};

// The rows of all item lists: the icon with its marks at the left, name and options beside it.
class ItemRowPainter {
 public:
  static constexpr int ICON_WIDTH = 34;

  ItemRowPainter(Canvas& g, const PanelScreen& panel) : g_(g), panel_(panel) {}

  // An empty place shows its ground alone.
  void paint(const ItemPtr& item, int row, int y, const ItemRowLook& look = {}) const;
  void paintWorn(const ItemPtr& item, int row, int y) const;  // above a grid, with its most important value
  // Centred, with its marks and its quantity, which a cell of the grid shows in groups of thousands.
  void paintIcon(const Item& item, int x, int y, int w, int h, bool isCell = false) const;

  static bool isAutoItem(const Item& item);  // the automation uses it

  // Sparks that run around a box; `colour` is one of seven.
  static void paintBorderSparks(Canvas& g, int x, int y, int w, int h, int count, int colour);

 private:
  void paintGround(const Item* item, int row, int y, const ItemRowLook& look) const;
  int iconColour(const Item& item, bool selected, int usual, bool marksUsed) const;
  int textRoom() const;
  void paintText(const Item& item, int y, const std::string& name, const std::string& upgrade,
                 const std::string& options, bool praised) const;
  void paintStarBadge(int count, int x, int y) const;
  void paintOptionMark(int optionId, int x, int bottom) const;

  Canvas& g_;
  const PanelScreen& panel_;
};
