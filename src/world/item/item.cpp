/*
 * Answers questions about one item, rates it against what the own character wears, and paints the
 * moving dots around an item box. The rating is stored, so it has to be refreshed after the worn
 * items or the options change. The dots keep no state: their places are worked out anew from the
 * game tick at each paint, and the level picks a row of colours.
 */
#include "world/item/item.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "net/item_type.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"

bool Item::isEquipmentType() const {
  static constexpr std::array<int, 10> worn{
      ItemType::SHIRT, ItemType::TROUSERS, ItemType::GLOVES, ItemType::BOOTS, ItemType::AMULET,
      ItemType::HAT,   ItemType::BACKPACK, ItemType::MOUNT,  ItemType::CLOAK, ItemType::BADGE};
  return tmpl && std::find(worn.begin(), worn.end(), tmpl->type) != worn.end();
}

bool Item::hasOption(int optionId) const { return optionValue(optionId).has_value(); }

std::optional<int> Item::optionValue(int optionId) const {
  std::optional<int> value;
  for (const ItemStat& option : options)
    if (option.tmpl && option.tmpl->id == optionId) value = option.param;
  return value;
}

// The first option against that of the worn item of the same type.
static int deltaToWorn(const Item& item) {
  // Also the null check: past this line item.tmpl is set, which the loop below relies on.
  if (!item.isEquipmentType()) return 0;
  if (item.options.empty()) return -1;
  const int value = item.options[0].param;
  for (const ItemPtr& worn : Char::getOwnChar().bodyItems) {
    if (worn && worn->tmpl && worn->isType(item.tmpl->type) && !worn->options.empty()) {
      return GameUtil::toInt(int64_t{value} - worn->options[0].param);
    }
  }
  // Nothing comparable is worn, so the whole value is the gain: 50 against a worn 30 gives 20,
  // against nothing 50.
  return value;
}

void Item::refreshCompareValue() { compareValue = deltaToWorn(*this); }

ItemPtr Item::clone() const {
  // What isn't copied keeps its default, so besides the options the copy lacks pricePotential,
  // inTrade and compareValue, among others.
  ItemPtr copy = std::make_shared<Item>();
  copy->tmpl = tmpl;
  copy->listingId = listingId;
  copy->slot = slot;
  copy->quantity = quantity;
  copy->priceGold = priceGold;
  copy->priceGems = priceGems;
  return copy;
}

namespace {

constexpr int DOTS = 6;
constexpr std::array<int, DOTS> DOT_SIZES{2, 1, 1, 1, 1, 1};  // head first

using Shades = std::array<int, DOTS>;
constexpr Shades BLUE{0x0048FF, 0x0041E5, 0x003ACC, 0x0033B3, 0x002B99, 0x002480};
constexpr Shades GREEN{0x00B300, 0x009900, 0x008000, 0x006600, 0x004D00, 0x003300};
constexpr Shades ORANGE{0xFF7F00, 0xE57300, 0xCC6600, 0xB35900, 0x994C00, 0x804000};
constexpr Shades PURPLE{0xCE00FF, 0xB800E5, 0xA300CC, 0x8F00B3, 0x7A0099, 0x660080};
constexpr Shades RED{0xFF0019, 0xE50017, 0xCC0014, 0xB30012, 0x99000F, 0x80000D};

// The colours of the two pairs of runners, and the tint behind them.
struct Glow {
  const Shades* first;
  const Shades* second;  // none: only one pair runs
  int tint;
};
constexpr int NO_TINT = -1;
constexpr std::array<Glow, 8> GLOWS{{{&BLUE, &GREEN, NO_TINT},
                                     {&BLUE, nullptr, NO_TINT},
                                     {&BLUE, &BLUE, NO_TINT},
                                     {&BLUE, &GREEN, NO_TINT},
                                     {&GREEN, &GREEN, 0x092B09},
                                     {&ORANGE, &ORANGE, 0x331200},
                                     {&PURPLE, &PURPLE, 0x3C0033},
                                     {&RED, &RED, 0x66000A}}};

// Both swing to the far side and back, each at its own pace, with a rest at either end.
int waveX(int phase) {
  // One round takes 128 ticks: 32 out, 32 at rest, 32 back, 32 at rest. Phase 200 gives m = 72 and
  // so 96 - 72 = 24.
  const int m = phase % 128;
  if (m < 0 || m >= 96) return 0;
  return m < 32 ? m : m < 64 ? 32 : 96 - m;
}

int waveY(int phase) {
  // 88 ticks in four parts of 22, starting with the rest. As 88 and 128 differ, a dot's path as a
  // whole repeats only after 1408 ticks.
  const int m = phase % 88;
  if (m < 0) return 22 - m % 22;
  return m < 22 ? 0 : m < 44 ? m - 22 : m < 66 ? 22 : 88 - m;
}

void paintRunner(Canvas& g, int left, int top, int phaseX, int phaseY, const Shades& shades) {
  const int tick = GameCanvas::instance().gameTick;
  for (int k = 0; k < DOTS; ++k) {
    // Each dot is where the one before it was four ticks ago, so the tail follows the head's path.
    const int phase = tick - 4 * k, size = DOT_SIZES[k];
    g.setColor(shades[k]);
    g.fillRect(left + waveX(phase + phaseX) - size / 2, top + waveY(phase + phaseY) - size / 2, size, size);
  }
}

}  // namespace

void Item::paintUpgradeGlow(Canvas& g, int x, int y, int level) {
  // Levels outside the table take its nearest row: 12 is painted like 7.
  const Glow& glow = GLOWS[std::clamp(level, 0, 7)];
  const int left = x - 17, top = y - 12;
  if (glow.tint != NO_TINT) {
    g.setColor(glow.tint);
    g.fillRect(x - 18, top, 32, 23);
  }
  paintRunner(g, left, top, 0, 0, *glow.first);
  paintRunner(g, left, top, 68, 48, *glow.first);
  if (!glow.second) return;
  paintRunner(g, left, top, 68, 0, *glow.second);
  paintRunner(g, left, top, 0, 48, *glow.second);
}
