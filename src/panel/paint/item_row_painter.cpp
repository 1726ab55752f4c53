/*
 * Paints one row of an item list: the ground first, then name and options, then the icon with its
 * marks, sparks and quantity on top. paint serves the general lists and paintWorn a fuller form
 * with level, key value and star badge. Both read what they show from the item's options and take
 * their measures from the panel. The icon and the border sparks work in a given box, apart from
 * any row.
 */
#include "panel/paint/item_row_painter.h"

#include <algorithm>
#include <array>
#include <map>

#include "automation/mod_actions.h"
#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/item_type.h"
#include "net/option_id.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "ui/text_markup.h"
#include "world/item/item.h"
#include "world/item/star_images.h"

namespace {
constexpr int FIRST_MARK = 34, LAST_MARK = 36;
constexpr int STARS_WITHOUT_SPARKS = 7;
constexpr int SELECTED = 0xf9ff4a, SELECTED_ICON = 0x919600;

// Seven colours, each from bright to dark.
constexpr int SHADES[7][3] = {{0xffffff, 0xe4e4e5, 0xcdcecf}, {0x00f200, 0x00e500, 0x00cc00},
                              {0xce00ff, 0xb800e5, 0xa300cc}, {0xff7f00, 0xe57300, 0xcc6600},
                              {0x0090ff, 0x0082e5, 0x006dcc}, {0xfffc00, 0xe5d800, 0xc0cc00},
                              {0xff0000, 0xe50000, 0xcc0000}};
// Indexed by levelColour, as SHADES is. Entry 0 is a filler, because iconColour answers 0 with the
// usual colour.
constexpr int UPGRADE_COLOURS[7] = {0, 0x2a8600, 0x6c0099, 0xbf4e02, 0x135d9a, 0xcaa200, 0xb10000};

// 0 for the usual colour.
int levelColour(int level) {
  static constexpr int byLevel[] = {0, 0, 0, 0, 0, 0, 0, 0, 0, 4, 1, 5, 3, 2};
  return level < 0 ? 0 : level > 13 ? 6 : byLevel[level];
}

// The most important value of a worn thing.
std::string keyValue(const Item& item) {
  static const std::map<int, const char*> units = {
      {50, "% DMG"}, {77, "% HP"}, {80, "% HP/30s"}, {81, "% KI/30s"}, {94, "% AD"},
      {95, "% BS"},  {96, "% HS"}, {97, "% PST"},    {101, "% EXP"},   {103, "% KI"}};
  if (item.tmpl->type > ItemType::AMULET && !item.isType(ItemType::CLOAK)) return "";
  for (const ItemStat& option : item.options) {
    const auto unit = units.find(option.id());
    if (unit != units.end()) return std::to_string(option.param) + unit->second;
  }
  return "";
}

std::string numberedName(const Item& item) {
  return "[" + std::to_string(item.tmpl->id) + "] " + item.tmpl->name;
}

// As many options as fit; none is cut short.
std::string optionsLine(const Item& item, int most, int room, bool startsWithStars = false) {
  std::string line;
  for (const ItemStat& option : item.options) {
    if (most-- == 0) break;
    const std::string text = option.valueText();
    const bool isOfStars = option.id() == OptionId::STARS || option.id() == OptionId::STAR_PLACES;
    const bool isLeftOut = isOfStars && !(startsWithStars && &option == &item.options.front());
    if (isLeftOut || text.empty()) continue;
    const std::string longer = line + (line.empty() ? "" : ", ") + text;
    // The first text is taken even if it is too wide. After that the first one that doesn't fit
    // ends the line, and shorter ones behind it aren't tried.
    if (!line.empty() && !TextFont::smallBlue().fits(longer, room)) break;
    line = longer;
  }
  return line;
}
}  // namespace

// Both the id and the icon must agree with an entry.
bool ItemRowPainter::isAutoItem(const Item& item) {
  const auto& list = ModActions::instance().autoItems;
  return std::any_of(list.begin(), list.end(), [&](const ItemAuto& entry) {
    return entry.id == item.tmpl->id && entry.iconID == item.tmpl->iconId;
  });
}

void ItemRowPainter::paint(const ItemPtr& item, int row, int y, const ItemRowLook& look) const {
  // No item, or one without its template, still gets its ground, as an empty row.
  const Item* const known = item && item->tmpl ? item.get() : nullptr;
  paintGround(known, row, y, look);
  if (!known) return;
  const auto upgrade = known->optionValue(OptionId::UPGRADE);
  const std::string suffix = upgrade ? " [+" + std::to_string(*upgrade) + "]" : "";
  paintText(*known, y, look.numbered ? numberedName(*known) : known->tmpl->name, suffix,
            optionsLine(*known, look.mostOptions, textRoom(), look.startsWithStars), look.praised);
  paintIcon(*known, panel_.contentX, y, ICON_WIDTH, panel_.rowHeight - 1);
}

void ItemRowPainter::paintWorn(const ItemPtr& item, int row, int y) const {
  // The item is withheld, so the icon's ground takes no upgrade or mark colour here; the text and
  // the glow tell the level.
  paintGround(nullptr, row, y, {});
  if (!item || !item->tmpl) return;
  const int x = panel_.contentX, right = x + panel_.contentWidth - 5;
  const int level = item->optionValue(OptionId::UPGRADE).value_or(0),
            places = item->optionValue(OptionId::STAR_PLACES).value_or(0);
  std::string line = level > 0 ? TextTable::instance().levelWord + " " + std::to_string(level) : "";
  const std::string option = optionsLine(*item, 1, textRoom());
  // The comma stands only between two parts that both have text.
  line += (line.empty() || option.empty() ? "" : ", ") + option;
  paintText(*item, y, numberedName(*item), "", line, false);
  TextFont::smallBlue().drawString(g_, keyValue(*item), right, y + 10, TextFont::RIGHT);
  if (places > 0) paintStarBadge(places, right - 10, y);
  // Drawn before the icon, which then lies over the glow.
  if (level > 0) Item::paintUpgradeGlow(g_, x + 18, y + 12, level);
  paintIcon(*item, x, y, ICON_WIDTH, panel_.rowHeight - 1);
}

void ItemRowPainter::paintStarBadge(int count, int x, int y) const {
  const ImagePtr& star = StarImages::instance().filled;
  const TextFont& font = TextFont::mediumOrange();
  const std::string text = std::to_string(count);
  g_.drawImage(star, x, y + 1);
  font.drawStringShadowed(g_, text, x - Image::getWidth(star) / 2 - font.getWidth(text) / 2, y,
                          TextFont::LEFT, TextFont::mediumDarkGreen());
}

void ItemRowPainter::paintGround(const Item* item, int row, int y, const ItemRowLook& look) const {
  struct Colours {
    int text, icon;
  };
  // Indexed by look.ground, so the order must match the values of that type. A locked row never
  // looks selected.
  static constexpr Colours colours[] = {{0xefece7, 0xb49f84}, {0xe7dfd2, 0x987b55}, {0xd1c9bb, 0xd1c9bb}};
  const bool locked = look.ground == ItemRowLook::LOCKED, selected = row == panel_.selectedRow && !locked;
  const Colours& usual = colours[look.ground];
  const int x = panel_.contentX, h = panel_.rowHeight - 1;
  g_.setColor(selected ? SELECTED : usual.text);
  g_.fillRect(x + ICON_WIDTH + 2, y, panel_.contentWidth - ICON_WIDTH - 2, h);
  const int icon = selected ? SELECTED_ICON : usual.icon;
  g_.setColor(item && !locked ? iconColour(*item, selected, icon, look.marksUsed) : icon);
  g_.fillRect(x, y, ICON_WIDTH, h);
}

// The first case that holds wins: picked for combining, then automatic use, then upgrade. The
// first two have a shade of their own for a selected row, but an upgrade colour doesn't change:
// level 10 gives 0x2a8600 either way. The panel type is asked of PanelScreen::instance(), which
// need not be panel_.
int ItemRowPainter::iconColour(const Item& item, bool selected, int usual, bool marksUsed) const {
  const bool isCombining = PanelScreen::instance().type == PanelScreen::TYPE_COMBINE;
  if (marksUsed && item.inTrade && isCombining) return selected ? 0x6b6f0b : 0x5c482d;
  if (marksUsed && isAutoItem(item)) return selected ? 0xff1cff : 0x890eb7;
  const int colour = levelColour(item.optionValue(OptionId::UPGRADE).value_or(0));
  return colour > 0 ? UPGRADE_COLOURS[colour] : usual;
}

// The 9 is the 7 pixels before the text, as in paintText, and 2 left free at the right.
int ItemRowPainter::textRoom() const { return panel_.contentWidth - ICON_WIDTH - 9; }

void ItemRowPainter::paintText(const Item& item, int y, const std::string& name, const std::string& upgrade,
                               const std::string& options, bool praised) const {
  static constexpr int gradeColours[] = {0, 2, 8, 7};
  const int x = panel_.contentX + ICON_WIDTH + 7, grade = item.optionValue(OptionId::GRADE).value_or(0);
  // Grades run from 1 to 4 and index the colours less one; any other value falls back to the
  // praised or the plain font. A grade goes before praise.
  const bool hasGrade = grade >= 1 && grade <= 4;
  const TextFont& nameFont = hasGrade  ? markupFont(gradeColours[grade - 1])
                             : praised ? TextFont::mediumGreen()
                                       : TextFont::smallDarkGreen();
  const int nameY = hasGrade || praised ? y : y + 1;  // the larger letters need the room
  nameFont.drawString(g_, nameFont.shorten(name, textRoom(), upgrade), x, nameY);
  // A negative comparison turns the options pink, except for hats.
  const bool isWorse = item.compareValue < 0 && !item.isType(ItemType::HAT);
  const TextFont& optionFont = isWorse ? TextFont::smallPink() : TextFont::smallBlue();
  optionFont.drawString(g_, options, x, y + 11);
}

void ItemRowPainter::paintIcon(const Item& item, int x, int y, int w, int h, bool isCell) const {
  SmallImageTable::paint(g_, item.tmpl->iconId, x + w / 2, y + h / 2, 0, Canvas::HCENTER | Canvas::VCENTER);
  for (const ItemStat& option : item.options) paintOptionMark(option.id(), x, y + h);
  const int stars = item.optionValue(OptionId::STARS).value_or(0);
  // Sparks count the stars beyond seven: 9 stars give two sparks in colour 4, while 8 give one in
  // colour 0.
  if (stars > STARS_WITHOUT_SPARKS) {
    paintBorderSparks(g_, x, y, w, h, stars - STARS_WITHOUT_SPARKS, levelColour(stars));
  }
  if (item.quantity > 1) {
    const TextFont& font = TextFont::mediumYellow();
    const std::string quantity = isCell ? grouped(item.quantity) : std::to_string(item.quantity);
    font.drawStringShadowed(g_, quantity, x + w, y + h - font.getHeight(), TextFont::RIGHT,
                            TextFont::mediumBrown());
  }
}

// Lays two images on each other at the icon's lower left: image 0 as the ground, then 1, 2 or 3
// for option 34, 35 or 36. Other options draw nothing.
void ItemRowPainter::paintOptionMark(int optionId, int x, int bottom) const {
  if (optionId < FIRST_MARK || optionId > LAST_MARK) return;
  struct Marks {
    std::array<ImagePtr, 4> images;  // the ground, then one for each option
    Marks() {
      for (int i = 0; i < 4; i++) images[i] = Image::loadX4("/mainImage/o_" + std::to_string(i) + ".png");
    }
  };
  // Loaded in the constructor of the kept object, not at each paint.
  const auto& marks = perClient<Marks>().images;
  for (const ImagePtr& image : {marks[0], marks[optionId - FIRST_MARK + 1]}) {
    g_.drawImage(image, x, bottom - Image::getHeight(image));
  }
}

// Sends count sparks clockwise round the box, one pixel a tick, evenly spaced. Each is a square of
// 2 pixels with a darker trail, 4 pixels between the squares; with more than four sparks the trail
// is one square shorter. The colour must be a row of SHADES, 0 to 6.
void ItemRowPainter::paintBorderSparks(Canvas& g, int x, int y, int w, int h, int count, int colour) {
  // Also keeps the spacing below from dividing by zero.
  if (count <= 0) return;
  static constexpr int sizes[] = {2, 1, 1};  // the head and its trail
  const int squares = count > 4 ? 2 : 3, border = 2 * (w + h);
  for (int spark = 0; spark < count; spark++) {
    for (int k = 0; k < squares; k++) {
      const int size = sizes[k], inset = size < 2 ? 1 : size / 2 + 1;
      // The added border keeps the remainder from going negative in the first ticks, when the
      // trail reaches back up to 8.
      const int time = GameCanvas::instance().gameTick - 4 * k + border;
      const int p = (spark * (border / count) + time) % border;
      int dx = 0, dy = 0;
      // Unrolls the way round: top, right side down, bottom leftwards, left side up. In a box of
      // 24 by 23 the way is 94 long; for the head p 30 is 6 down the right side, and p 50 lies on
      // the bottom at dx 19, dy 21. The inset keeps a square inside the right and lower edges.
      if (p < w) {
        dx = p;
      } else if (p < w + h) {
        dx = w - inset, dy = p - w;
      } else if (p < 2 * w + h) {
        dx = w - inset - (p - w - h), dy = h - inset;
      } else {
        dy = h - inset - (p - 2 * w - h);
      }
      g.setColor(SHADES[colour][k]);
      g.fillRect(x + dx, y + dy, size, size);
    }
  }
}
