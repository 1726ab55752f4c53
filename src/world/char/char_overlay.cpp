/*
 * Paints in passes that Char::paint calls in order: paintLayersBehind, then paintNameAndBar, then
 * the body, then paintLayersInFront. The auras wait for a deadline, auraStartAt, that updateAura
 * pushes on while the character moves and isAuraDue compares with the clock, so updateAura has to
 * keep running for the auras to vanish and return properly. Whether the aura for the level, the
 * named one or both appear is settled by showsLevelAura and showsNamedAura, which the dust puffs
 * ask as well. The name and bar depend on the own character's focus, clan and flag.
 */
#include <algorithm>
#include <array>

#include "base/clock.h"
#include "base/process.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"
#include "world/char/account_ticks.h"
#include "world/char/clan.h"
#include "world/char/life_marks.h"
#include "world/char/own_char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_instance.h"
#include "world/effects/hit_effect.h"
#include "world/effects/name_labels.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

// What surrounds the figure: auras, attached effects, name, HP bar, sparks and the guide arrow.

namespace {

constexpr int AURA_AFTER_REST = 1500;  // ms until the aura of a character at rest appears

int tick() { return GameCanvas::instance().gameTick; }

// A picture of four frames one below the other.
void paintAuraImage(Canvas& g, int imageId, int x, int y) {
  const std::vector<Small>& images = SmallImageTable::instance().smalls;
  if (imageId >= static_cast<int>(images.size())) return;
  const ImagePtr& image = images[imageId].image;
  // A picture that isn't in the table yet is requested and nothing is drawn this time.
  if (!image) return SmallImageTable::load(imageId);
  const int height = Image::getHeight(image) / 4;
  // A frame stays for four ticks: at tick 9 the index is 9 / 4 % 4 = 2, so a picture 160 high is
  // cut from 80 to 120.
  g.drawRegion(image, 0, tick() / 4 % 4 * height, Image::getWidth(image), height, 0, x, y,
               Anchor::BOTTOM_CENTER);
}

bool isClanMate(const Char& character) {
  const Clan* clan = Char::getOwnChar().clan.get();
  return clan && clan->id == character.clanId;
}

// The first match wins: a name mark beats the fight mode, and the fight mode beats the clan, so a
// clan mate in a duel is red, not green.
const TextFont& nameFont(const Char& character) {
  if (character.nameMarkDollar) return TextFont::smallCyan();
  if (character.nameMarkHash) return TextFont::smallAmberLow();
  if (character.fightMode == FightMode::DUEL || character.fightMode == FightMode::EVERYBODY)
    return TextFont::mediumRed();
  if (character.fightMode == FightMode::TRAINING) return TextFont::mediumOrange();
  return isClanMate(character) ? TextFont::mediumGreen() : TextFont::mediumWhite();
}

int hpPercent(const Char& character) {
  if (character.maxHp <= 0) return 0;
  // 100.0 makes the division fractional before the cast cuts it: 199 of 200 gives 99. The clamp
  // holds HP above the maximum at 100 and negative HP at 0.
  return static_cast<int>(std::clamp(100.0 * character.hp / character.maxHp, 0.0, 100.0));
}

}  // namespace

// In the second client an aura that the server named takes the place of the one for power.
bool Char::auraReplacesPower() { return Client::current().isSecond(); }

bool Char::showsLevelAura() const {
  if (!shared().showLevelAura) return false;
  // Where named auras take over, only the own character with showAuras on keeps the level aura
  // beside a named one.
  return !auraReplacesPower() || auraId < 0 || (isOwn && shared().showAuras);
}

bool Char::showsNamedAura(bool front) const {
  if (auraId < 0) return false;
  if (!auraReplacesPower()) return shared().showAuras;
  // Others get both the back and the front strip. The own character gets one: the front strip with
  // showAuras on, where the level aura shows too, or the back strip with it off.
  return !isOwn || shared().showAuras == front;
}

bool Char::isAtRest() const { return state == CharState::Stand || state == CharState::RemoteStand; }

// Auras appear some time after the character came to rest, two puffs of dust before them.
void Char::updateAura() {
  const int64_t now = Clock::currentTimeMillis();
  if (!isAtRest()) {
    // Each update in motion moves the deadline, so the 1500 ms count from the last one, and both
    // puffs are armed again.
    auraStartAt = now + AURA_AFTER_REST;
    auraPuffEarly = auraPuffLate = true;
    return;
  }
  if (!auraPuffEarly && !auraPuffLate) return;
  // With the deadline 1500 ms after the last motion, the puffs fall due 501 ms and 1001 ms after
  // it.
  const bool early = auraPuffEarly && now >= auraStartAt - 999,
             late = auraPuffLate && now >= auraStartAt - 499;
  if (!early && !late) return;
  // The flags are cleared before the checks below, so a puff that may not show is used up, not put
  // off. If both are due at once, they make a single puff.
  auraPuffEarly = auraPuffEarly && !early;
  auraPuffLate = auraPuffLate && !late;
  const bool isStrong = levelIndex >= 14 && !noAuraEffects && showsLevelAura();
  if ((!isStrong && !showsNamedAura(true)) || GameCanvas::instance().lowGraphic) return;
  landingDust();
  dustPuff(1);
}

bool Char::isAuraDue() const {
  return isAtRest() && !GameCanvas::instance().isPanelShown() && Clock::currentTimeMillis() > auraStartAt;
}

void Char::paintLayersBehind(Canvas& g) {
  const bool auraDue = isAuraDue();
  if (auraDue && levelIndex >= 16 && !noAuraEffects && showsLevelAura()) {
    // Levels 16 to 18 take the first picture, 19 to 21 the second, 22 to 24 the third and higher
    // ones the last; level 20 gives 7676.
    const int glow = levelIndex <= 18 ? 7598 : levelIndex <= 21 ? 7676 : levelIndex <= 24 ? 7677 : 7678;
    paintAuraImage(g, glow, x, y + 2);
  }
  if (auraDue && showsNamedAura(false)) paintStrip(g, AuraBack, auraId, 0);
  paintBodyEffects(g, 0);
  if (setEffectId != -1) paintStrip(g, SetBack, setEffectId, 3);
}

void Char::paintLayersInFront(Canvas& g) {
  paintHitSparks(g);
  paintMount(g, true);
  if (setEffectId != -1) paintStrip(g, SetFront, setEffectId, 8);
  const bool auraDue = isAuraDue();
  // From level 22 on there is no picture in front, only the one behind.
  if (auraDue && levelIndex >= 16 && levelIndex <= 21 && !noAuraEffects && showsLevelAura())
    paintAuraImage(g, 7599, x, y + 2);
  if (auraDue && showsNamedAura(true) && !GameCanvas::instance().lowGraphic)
    paintStrip(g, AuraFront, auraId, 2);
  paintBodyEffects(g, 1);
}

void Char::paintStrip(Canvas& g, StripKind kind, int id, int below) {
  // namedStrip gives null for a strip without frames, so the remainder below never divides by
  // zero.
  if (const EffectImage* strip = namedStrip(kind, id))
    strip->paintFrame(tick() / 4 % strip->frameCount, x, y + below, direction == 1 ? 0 : 2,
                      Anchor::BOTTOM_CENTER, g);
}

// Effects above 200 belong to the back item and lie behind the figure.
void Char::paintBodyEffects(Canvas& g, int layer) const {
  if (MachineSettings::instance().simpleMode) return;
  for (const std::shared_ptr<EffectInstance>& effect : bodyEffects) {
    const bool isOfBackItem = effect->id > 200;
    // Effects of the back item ignore their own layer and show in motion too. The others go by
    // their layer and, unless alwaysShown, vanish while the character moves.
    if (isOfBackItem ? layer == 0 : effect->layer == layer && (effect->alwaysShown || isAtRest()))
      effect->paint(g);
  }
}

// Marks in front of a name tell what its owner is; they are not shown.
void Char::takeNameMarks() {
  // This changes name itself and runs at each paint that gets this far, so the marks must be kept
  // as flags. "$#Bob" becomes "Bob" with both flags set in one call.
  if (!name.empty() && name[0] == '$') {
    name.erase(0, 1);
    nameMarkDollar = true;
  }
  if (!name.empty() && name[0] == '#') {
    name.erase(0, 1);
    nameMarkHash = true;
  }
}

void Char::paintNameAndBar(Canvas& g) {
  const int top = headTop();
  if (invisible || (TileMap::instance().mapId == 113 && y > 359)) return;
  takeNameMarks();
  const OwnChar& own = getOwnChar();
  const bool focused = own.focus.character.is(this), mate = isClanMate(*this);
  // The bar comes before the returns below, so a focused character keeps it even when its name is
  // left out.
  if (focused) paintHpBar(g, x, top - 7);
  // This relies on the order of the FightMode values: those from DUEL on get a name, lower ones
  // only for clan mates or with isAlone set.
  if (!mate && fightMode < FightMode::DUEL && !isAlone) return;
  const bool isNamedAbove = focused && own.mayFight(*this) && !GameCanvas::instance().hasHeadroom();
  if (isNamedAbove) return;  // with its HP, where this name would be

  const TextFont& font = nameFont(*this);
  const bool isBesideIcon = mate && !focused;
  const int room = GameCanvas::instance().width / 2;
  const std::string shortened = font.fits(name, room) ? "" : font.shorten(name, room);
  const std::string& shown = shortened.empty() ? name : shortened;
  const int width = font.getWidth(shown), left = isBesideIcon ? x - 10 : x - width / 2;
  // The height is that of the medium white font whatever font the name has, so the line doesn't
  // shift with the font. With top 100, focus and a height of 12 it is 100 - 10 - 12 = 78.
  const int usualY = top - (focused ? 10 : isBesideIcon ? 2 : 5) - TextFont::mediumWhite().getHeight();
  const int lineY = NameLabels::instance().place(g, left, usualY, width);
  font.drawStringOutlined(g, shown, left, lineY, TextFont::LEFT);
  paintBadge(g, left + width + (isBesideIcon ? 4 : 1), lineY);
}

void Char::paintBadge(Canvas& g, int atX, int atY) const {
  // Red wins if both ticks are set.
  if (redTick || blueTick) AccountTicks::instance().paint(g, !redTick, atX, atY);
}

// The bar shows in fights only; the icon beside it always.
void Char::paintHpBar(Canvas& g, int atX, int atY) {
  if (!isOwn) paintHpIcon(g, atX, atY);
  const int ownFlag = getOwnChar().teamFlag;
  // Without a flag on both sides there is no fight. Flags 3 and 5 fight, 3 and 3 don't, and 8
  // fights any flag, another 8 included.
  const bool flagsFight =
      ownFlag != 0 && teamFlag != 0 && (ownFlag == 8 || teamFlag == 8 || ownFlag != teamFlag);
  if (fightMode == FightMode::PEACE && !flagsFight) return;
  const LifeMarks& marks = LifeMarks::instance();
  const int percent = hpPercent(*this);
  const int width = Image::getWidth(marks.low), left = atX - width / 2;
  g.drawImage(marks.frame, left, atY - 1);
  const bool isNearlyEmpty = percent <= 20;
  // At 20 percent or less the filling blinks, three ticks on and three off, while the frame stays.
  if (isNearlyEmpty && tick() % 6 > 2) return;
  // The filling is cut, not scaled: 35 percent of a bar 40 wide leaves 14 pixels.
  g.drawRegion(marks.filling(percent), 0, 0, percent * width / 100, Image::getHeight(marks.low), 0, left,
               atY - 1, Anchor::TOP_LEFT);
}

void Char::paintHpIcon(Canvas& g, int atX, int atY) const {
  const int percent = hpPercent(*this);
  // Row 0 is full and row 9 nearly empty: 100 gives 0, 55 gives 5, and everything below 20 gives
  // 9.
  const int row = percent < 10 ? 9 : percent < 110 ? 10 - percent / 10 : 0;
  g.drawRegion(Mob::hpImage(), 0, 6 * row, 9, 6, 0, atX, atY, Anchor::CENTER);
}

void Char::paintHitSparks(Canvas& g) const {
  for (const HitEffect& mark : hitMarks) {
    // A mark doesn't keep its target alive, so both may be gone by now, and then it is skipped. A
    // mob comes before a character.
    const MobPtr mob = mark.mob.lock();
    const CharPtr other = mark.character.lock();
    if (mark.imageId() < 0 || (!mob && !other)) continue;
    const int atX = mob ? mob->x : other->x, atY = mob ? mob->y - mob->hitHeight() : other->y;
    SmallImageTable::paint(g, mark.imageId(), atX, atY, 0, Anchor::BOTTOM_CENTER);
  }
}
