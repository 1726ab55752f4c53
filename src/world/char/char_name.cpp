/*
 * Paints the name, mark and HP bar above a figure. takeName splits the leading marks off a name
 * into flags, and nameFont later turns these, the fight mode and the clan into a font.
 * paintNameAndBar puts everything together: the bar for the focused character, then the name if it
 * is to be shown, then the confirmed mark behind it.
 */
#include <algorithm>

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/map_id.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/char/confirmed_mark.h"
#include "world/char/life_marks.h"
#include "world/char/own_char.h"
#include "world/effects/name_labels.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

// What stands over the head of a figure: name, mark and HP bar.

namespace {

int tick() { return GameCanvas::instance().gameTick; }

bool isClanMate(const Char& character) {
  const Clan* clan = Char::getOwnChar().clan.get();
  return clan && clan->id == character.clanId;
}

const TextFont& nameFont(const Char& character) {
  // The first match wins, so a marked name keeps its colour even in a duel, and a clan mate looks
  // green only outside the fight modes tested here.
  if (character.nameMarkDollar) return TextFont::smallCyan();
  if (character.nameMarkHash) return TextFont::smallAmberLow();
  if (character.fightMode == FightMode::DUEL || character.fightMode == FightMode::EVERYBODY)
    return TextFont::mediumRed();
  if (character.fightMode == FightMode::TRAINING) return TextFont::mediumOrange();
  return isClanMate(character) ? TextFont::mediumGreen() : TextFont::mediumWhite();
}

int hpPercent(const Char& character) {
  if (character.maxHp <= 0) return 0;
  // Uses seenHp and not hp, so the bar waits for blows that are still on the way.
  return static_cast<int>(std::clamp(100.0 * character.seenHp() / character.maxHp, 0.0, 100.0));
}

}  // namespace

// Marks in front of a name tell what its owner is; they are not shown.
void Char::takeName(std::string_view marked) {
  nameMarkDollar = marked.starts_with('$');
  if (nameMarkDollar) marked.remove_prefix(1);
  // Tested after the dollar sign is cut off, so the order counts: "$#Bob" sets both flags and
  // leaves "Bob", while "#$Bob" sets only the second and leaves "$Bob".
  nameMarkHash = marked.starts_with('#');
  if (nameMarkHash) marked.remove_prefix(1);
  name = marked;
}

void Char::paintNameAndBar(Canvas& g) const {
  const int top = headTop();
  if (invisible || (TileMap::instance().mapId == MapId::ARENA_IN_ICE && y > 359)) return;
  const OwnChar& own = getOwnChar();
  const bool focused = own.focus.character.is(this), mate = isClanMate(*this);
  if (focused) paintHpBar(g, x, top - 7);
  // Relies on the numeric order of the fight modes: below DUEL, a stranger in a crowd stays
  // nameless. The bar is painted before this, so a focused one still has it.
  if (!mate && fightMode < FightMode::DUEL && !isAlone) return;

  const TextFont& font = nameFont(*this);
  const bool isBesideIcon = mate && !focused;
  const int room = GameCanvas::instance().width / 2;
  const std::string shortened = font.fits(name, room) ? "" : font.shorten(name, room);
  // A reference to one of two strings that both live until the end of the method, so the usual
  // short name is not copied.
  const std::string& shown = shortened.empty() ? name : shortened;
  const int width = font.getWidth(shown), left = isBesideIcon ? x - 10 : x - width / 2;
  const int usualY = top - (focused ? 10 : isBesideIcon ? 2 : 5) - TextFont::mediumWhite().getHeight();
  // The label may end up on another line than usualY, so the name and its mark both use the
  // returned height.
  const int lineY = NameLabels::instance().place(g, left, usualY, width);
  font.drawStringOutlined(g, shown, left, lineY, TextFont::LEFT);
  paintConfirmedMark(g, left + width + (isBesideIcon ? 4 : 1), lineY);
}

void Char::paintConfirmedMark(Canvas& g, int atX, int atY) const {
  if (isConfirmed()) ConfirmedMark::instance().paint(g, !redMark, atX, atY);
}

// The bar shows in fights only; the icon beside it always.
void Char::paintHpBar(Canvas& g, int atX, int atY) const {
  if (!isOwn) paintHpIcon(g, atX, atY);
  if (fightMode == FightMode::PEACE && !isOfOtherFlag(getOwnChar())) return;
  const LifeMarks& marks = LifeMarks::instance();
  const int percent = hpPercent(*this);
  // The width of the low picture is the measure for every filling: at 45 percent and a width of
  // 40, 18 pixels are drawn.
  const int width = Image::getWidth(marks.low), left = atX - width / 2;
  g.drawImage(marks.frame, left, atY - 1);
  const bool isNearlyEmpty = percent <= 20;
  // At 20 percent or less the filling is left out for three ticks of every six, so it blinks
  // inside its frame.
  if (isNearlyEmpty && tick() % 6 > 2) return;
  g.drawRegion(marks.filling(percent), 0, 0, percent * width / 100, Image::getHeight(marks.low), 0, left,
               atY - 1, Anchor::TOP_LEFT);
}

void Char::paintHpIcon(Canvas& g, int atX, int atY) const {
  const int percent = hpPercent(*this);
  // The icons lie below each other, 6 pixels high, from full to empty: 100 percent gives row 0, 55
  // gives row 5, and anything under 20 gives row 9.
  const int row = percent < 10 ? 9 : percent < 110 ? 10 - percent / 10 : 0;
  g.drawRegion(Mob::hpImage(), 0, 6 * row, 9, 6, 0, atX, atY, Anchor::CENTER);
}
