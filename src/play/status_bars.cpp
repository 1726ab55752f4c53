/*
 * Draws the status at the top of the world's picture and runs two counters, the duel's countdown
 * and the flash after a tap. view() decides what may stand there, and paint() follows the view it
 * is given without deciding again. A duel has two sources, two other fighters on a map that shows
 * duels or the player and the character in focus, and the duelists are looked up anew at each use.
 * update() moves the counters, while painting leaves them as they are.
 */
#include "play/status_bars.h"

#include <algorithm>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/npc_id.h"
#include "panel/panel_screen.h"
#include "play/scoreboard.h"
#include "play/world_screen.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/char/status_pictures.h"
#include "world/effects/screen_effects.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"

namespace {

// Places inside the status frame.
constexpr int BAR_X = 83, HP_Y = 5, HP_HEIGHT = 10, MP_Y = 20, MP_HEIGHT = 6, GAUGE_Y = 29;
constexpr int BAR_PART_OF_FRAME = 95;  // what is left of the frame without its name plate

const GameCanvas& canvas() { return GameCanvas::instance(); }

const TextFont& plateFont() { return TextFont::mediumBrown(); }

// paintClipped() leaves its narrow clip behind, so painters that use it end with this. Otherwise
// the next picture or text would be cut to the last bar.
void clipToScreen(Canvas& g) { g.setClip(0, 0, canvas().width, canvas().height); }

// Draws the whole picture but lets through `width` columns from clipX on. A bar is thus cut to its
// length and not squeezed.
void paintClipped(Canvas& g, const ImagePtr& image, int x, int y, int clipX, int width, int height,
                  int anchor = 0) {
  g.setClip(clipX, y, width, height);
  g.drawImage(image, x, y, anchor);
}

// Who stands at the left and at the right over a duel.
struct Duelists {
  // Either may be null. Check areThere() before using them, for a lone fighter or a lost focus
  // fills just one side.
  CharPtr left, right;
  bool areThere() const { return left && right; }
};

// Others fight, and the player watches.
Duelists watchedDuelists() {
  Duelists found;
  if (!TileMap::instance().showsDuels()) return found;
  for (const CharPtr& character : MapThings::instance().chars) {
    if (character->fightMode == FightMode::PEACE) continue;
    // The first fighter found stands at the right and the second at the left: for fighters A and B
    // in the list's order the result is {B, A}. A third is never reached. With one fighter, left
    // stays null.
    if (found.right) return {character, found.right};
    found.right = character;
  }
  return found;
}

// A watched pair comes first. Otherwise, in a duel, the player stands at the left and the
// character in focus at the right, which is null once that character has gone. isDuel() asks
// watchedDuelists() and not this function, so the two don't call each other in a circle.
Duelists duelists() {
  const Duelists watched = watchedDuelists();
  if (watched.areThere() || !StatusBars::isDuel()) return watched;
  return {Char::ownCharPtr(), Char::getOwnChar().focus.character.lock()};
}

// Two lines that tell what the player looks at.
struct PlateText {
  std::string name, value;
};

// The first match wins: gate, mob, NPC, character, then the player. A focus whose object has gone
// gives null from lock() and falls through to the next. The second line is HP for mobs and
// characters, and beans for the tree, such as "5/10" for 5 beans of at most 10.
PlateText focusText() {
  const OwnChar& own = Char::getOwnChar();
  if (FocusActions::gateToEnter()) return {TextTable::instance().enterGate, ""};
  if (const MobPtr mob = own.focus.mob.lock()) {
    const MobTemplate* tmpl = mob->getTemplate();
    return {tmpl ? tmpl->templateName : "", mob->templateId == Mob::DUMMY ? "" : groupedPoints(mob->hp)};
  }
  if (const NpcPtr npc = own.focus.npc.lock()) {
    const auto& tree = MapThings::instance().beanTree;
    const bool hasBeans = npc->templateId() == NpcId::BEAN_TREE && tree;
    return {npc->tmpl ? npc->tmpl->name : "",
            hasBeans ? std::to_string(tree->beans) + "/" + std::to_string(tree->maxBeans) : ""};
  }
  if (const CharPtr character = own.focus.character.lock()) {
    return {character->name, groupedPoints(character->seenHp())};
  }
  return {own.name, groupedPoints(own.power)};
}

// focusText() falls back to the player's own name, which the compact frame already shows on its
// upper line. Without a focus this gives an empty text instead.
std::string focusName() {
  const OwnChar& own = Char::getOwnChar();
  return own.focus.mob || own.focus.npc || own.focus.character ? focusText().name : "";
}

void paintPlate(Canvas& g) {
  constexpr int room = 72, lines[] = {6, 18};
  const int middle = 42, top = Canvas::shared().keyboardOffsetY;
  const auto line = [&](std::string_view text, int number) {
    plateFont().drawString(g, text, middle, top + lines[number], TextFont::CENTER);
  };
  PlateText text = focusText();
  if (plateFont().getWidth(text.name) > room) {
    const auto parts = plateFont().splitToWidth(text.name, room);
    const bool fills = text.value.empty() && parts.size() == 2;  // a long name may take both lines
    // A name wider than 72 pixels takes both lines when there is no value and it splits into
    // exactly two parts. With a value, or with three parts, it is shortened to one line.
    text =
        fills ? PlateText{parts[0], parts[1]} : PlateText{plateFont().shorten(text.name, room), text.value};
  }
  line(text.name, 0);
  line(text.value, 1);
}

// Must be painted before the status frame, which covers its edges. The filled width is the part of
// GAUGE_WIDTH that countdownValue has of countdownLimit, so 30 of 60 fills half.
void paintTimedGauge(Canvas& g) {
  constexpr int x = 58, y = GAUGE_Y;
  const OwnChar& own = Char::getOwnChar();
  if (own.countdownSeconds <= 0) return;
  const StatusPictures& pictures = StatusPictures::instance();
  g.drawImage(pictures.gaugeFrame, x, y);
  const int width = GameUtil::share(StatusPictures::GAUGE_WIDTH, own.countdownValue, own.countdownLimit);
  paintClipped(g, pictures.gauge, BAR_X, y + 2, BAR_X, width, HP_HEIGHT);
  clipToScreen(g);
}

// Over the frame, which lies on the gauge.
void paintGaugeText(Canvas& g) {
  constexpr int middle = 115;
  const OwnChar& own = Char::getOwnChar();
  if (own.countdownSeconds <= 0) return;
  const std::string text =
      own.countdownText + ":" + std::to_string(own.countdownValue) + "/" + std::to_string(own.countdownLimit);
  TextFont::smallWhite().drawStringOutlined(g, text, middle, GAUGE_Y, TextFont::CENTER);
}

void paintCompactStatus(Canvas& g, int x, int y, const Char& character) {
  const StatusPictures& pictures = StatusPictures::instance();
  g.drawImage(pictures.compactFrame, x, y);
  // One picture holds both bars, one above the other, so a bar has half its height. The upper half
  // is MP and the lower half HP, hence the source row `height` for HP and 0 for MP.
  const int width = Image::getWidth(pictures.compactBars),
            height = Image::getHeight(pictures.compactBars) / 2;
  const auto paintBar = [&](int sourceY, int64_t value, int64_t maximum, int barY) {
    // With a maximum above zero the bar keeps at least one pixel, even at zero points. A maximum
    // of zero or less gives no bar, and share() isn't asked.
    const int length = maximum <= 0 ? 0 : std::max(GameUtil::share(width, value, maximum), 1);
    g.drawRegion(pictures.compactBars, 0, sourceY, length, height, 0, x + 3, barY,
                 Canvas::TOP | Canvas::LEFT);
  };
  paintBar(height, character.seenHp(), character.maxHp, y + 19);
  paintBar(0, character.mp, character.maxMp, y + 25);
  const int middle = x + Image::getWidth(pictures.compactFrame) / 2 + 1;
  plateFont().drawString(g, character.name, middle, y + 2, TextFont::CENTER);
  plateFont().drawString(g, focusName(), middle, y + 30, TextFont::CENTER);
}

// How much of each bar is filled; what has just been lost still shows behind it.
struct Lengths {
  int lostHp, hp, lostMp, mp;
};

Lengths lengthsOf(const Char& character) {
  const auto ofHp = [&](int64_t hp) {
    return GameUtil::share(StatusPictures::HP_WIDTH, hp, character.maxHp);
  };
  const auto ofMp = [](int64_t mp, int64_t maximum) {
    return GameUtil::share(StatusPictures::MP_WIDTH, mp, maximum);
  };
  const OwnChar& own = Char::getOwnChar();
  // MP in points is read for the player alone. For others there is barPercent, out of 100, used
  // for both lengths, so their MP bar shows no lost part.
  const bool isOwn = character.charId == own.charId;
  return {ofHp(character.shownHp.value), ofHp(character.seenHp()),
          isOwn ? ofMp(own.shownMp.value, own.maxMp) : ofMp(character.barPercent, 100),
          isOwn ? ofMp(own.mp, own.maxMp) : ofMp(character.barPercent, 100)};
}

}  // namespace

// On duel ground it is enough that the player fights, even with nobody in focus. A player at peace
// needs two other fighters on the map.
bool StatusBars::isDuel() {
  return TileMap::instance().isDuelGround() &&
         (Char::getOwnChar().fightMode != FightMode::PEACE || watchedDuelists().areThere());
}

// hudVisibility must be exactly 1. applyTaskState() sets -1 in the early steps of the first
// lesson, which keeps the bars away until step 4.
StatusBars::View StatusBars::view() {
  const WorldScreen::Shared& world = WorldScreen::shared();
  const bool isCovered =
      ScreenEffects::instance().isCovered || world.hudVisibility != 1 || PanelScreen::instance().isShown;
  return isCovered ? View::None : uncoveredView();
}

StatusBars::View StatusBars::uncoveredView() {
  constexpr int halfBattleBar = 100;
  if (ChatTextField::instance().isShown) return View::None;
  if (duelists().areThere()) return View::Duel;
  // The battle bar reaches 100 pixels to each side of the middle. A screen 320 wide leaves 160 -
  // 100 = 60 pixels beside it, so a frame wider than 60 gives way to the compact one while the
  // scoreboard is shown.
  const bool isNarrow =
      canvas().width / 2 - halfBattleBar < Image::getWidth(StatusPictures::instance().frame);
  return Scoreboard::instance().isShown() && isNarrow ? View::Compact : View::Own;
}

// A call during a running countdown begins again at 180 seconds. The second counter starts here
// too, so that time before the call isn't taken off.
void StatusBars::startCountdown() {
  constexpr int duelSeconds = 180;
  second_.start();
  countdownSeconds_ = duelSeconds;
}

// The flare lasts for six updates, and another tap sets the count back to six.
void StatusBars::flash() {
  constexpr int steps = 6;
  flashSteps_ = steps;
}

void StatusBars::update() {
  if (flashSteps_ > 0) flashSteps_--;
  updateCountdown();
}

void StatusBars::paint(Canvas& g, View view) const {
  if (view == View::None) return;
  WorldScreen::resetToScreen(g);
  if (view == View::Duel) {
    // The two pointers are copies that keep both characters alive while they are painted. They are
    // used without a test, so the view passed in must still hold: Duel demands that both are
    // there.
    const auto [left, right] = duelists();
    paintDuel(g, *left, *right);
  } else if (view == View::Compact) {
    paintCompactStatus(g, 1, 1, Char::getOwnChar());
  } else {
    paintStatusBlock(g, Char::getOwnChar());
    paintPlate(g);
  }
  // paintDuel() returns with the origin moved, so the countdown and the flare need it put back.
  WorldScreen::resetToScreen(g);
  paintCountdown(g);
  if (flashSteps_ > 0) g.drawImage(Command::shared().flare, 40, 35, Canvas::BOTTOM | Canvas::HCENTER);
}

void StatusBars::paintDuel(Canvas& g, Char& left, Char& right) const {
  constexpr int faceY = 37;  // the pictures of heads have empty rows at their foot
  constexpr int besideBars = 119, atEdge = 17, widest = 137;
  // The heads stand 119 pixels from the middle, within limits: a width of 320 gives 160 - 119 =
  // 41, 240 gives 1 and is raised to 17, and 600 gives 181 and is lowered to 137.
  const int middle = canvas().width / 2, faceX = std::clamp(middle - besideBars, atEdge, widest);
  // The shifts add up: middle - 62, then 65 - middle, leaves the origin 3 pixels to the right. The
  // right side's bars begin at middle - 62 + 83 = middle + 21, and the left side's end at middle -
  // 23 + 3 = middle - 20. Changing one shift moves all that is painted after it, the heads too.
  g.translate(middle - 62, 0);
  paintStatusBlock(g, right);
  g.translate(65 - middle, 0);
  paintMirroredStatusBlock(g, left);
  left.paintHeadPortrait(g, faceX, faceY, 0);
  right.paintHeadPortrait(g, canvas().width - faceX, faceY, 2);
}

void StatusBars::paintStatusBlock(Canvas& g, const Char& character) const {
  const StatusPictures& pictures = StatusPictures::instance();
  const OwnChar& own = Char::getOwnChar();
  const Lengths lengths = lengthsOf(character);

  paintTimedGauge(g);
  // For anybody but the player just the last 95 columns of the frame are let through, so the name
  // plate is left out.
  if (character.charId != own.charId)
    g.setClip(Image::getWidth(pictures.frame) - BAR_PART_OF_FRAME, 0, BAR_PART_OF_FRAME, 100);
  g.drawImage(pictures.frame, 0, 0);
  // The lost part goes first and the present bar over it, so what stays visible is the difference.
  // In the other order the lost part would hide the bar.
  paintClipped(g, pictures.hpLost, BAR_X, HP_Y, BAR_X, lengths.lostHp, HP_HEIGHT);
  paintClipped(g, pictures.hp, BAR_X, HP_Y, BAR_X, lengths.hp, HP_HEIGHT);
  paintClipped(g, pictures.mpLost, BAR_X, MP_Y, BAR_X, lengths.lostMp, MP_HEIGHT);
  paintClipped(g, pictures.mp, BAR_X, MP_Y, BAR_X, lengths.mp, MP_HEIGHT);
  // With the player's own MP at zero, a stub two pixels wide shows in ticks 6 to 9 of each ten, so
  // the empty bar blinks.
  if (own.mp == 0 && canvas().gameTick % 10 > 5)
    paintClipped(g, pictures.mpLost, BAR_X, MP_Y, BAR_X, 2, MP_HEIGHT);
  clipToScreen(g);
  paintGaugeText(g);
}

// The right side of a duel: the same bars, seen in a mirror.
void StatusBars::paintMirroredStatusBlock(Canvas& g, const Char& character) const {
  constexpr int anchor = Canvas::TOP | Canvas::RIGHT;
  const StatusPictures& pictures = StatusPictures::instance();
  const int middle = canvas().width / 2, right = middle - 23;
  const int frameWidth = Image::getWidth(pictures.frame);
  // Mirrored, the name plate lies at the right end. The clip starts 2 pixels before the frame's
  // left edge, which is at middle + 60 - frameWidth, and its 95 columns end before the plate.
  g.setClip(middle - frameWidth + 58, 0, BAR_PART_OF_FRAME, 100);
  g.drawRegion(pictures.frame, 0, 0, frameWidth, Image::getHeight(pictures.frame), 2, middle + 60, 0, anchor);

  // These bars are fixed at their right end and shrink towards the middle of the screen: a width
  // of 40 lets through the columns from right - 40 to right.
  const auto paintBar = [&](const ImagePtr& image, int y, int width, int height) {
    paintClipped(g, image, right, y, right - width, width, height, anchor);
  };
  const Lengths lengths = lengthsOf(character);
  paintBar(pictures.hpLost, HP_Y, lengths.lostHp, HP_HEIGHT);
  paintBar(pictures.hp, HP_Y, lengths.hp, HP_HEIGHT);
  paintBar(pictures.mpLost, MP_Y, lengths.lostMp, MP_HEIGHT);
  paintBar(pictures.mp, MP_Y, lengths.mp, MP_HEIGHT);
  clipToScreen(g);
}

void StatusBars::paintCountdown(Canvas& g) const {
  if (countdownSeconds_ <= 0 || !isDuel()) return;
  TextFont::mediumYellow().drawStringOutlined(g, std::to_string(countdownSeconds_), canvas().halfWidth, 13,
                                              TextFont::CENTER);
}

// The fight's time runs whether its client is shown or not.
void StatusBars::updateCountdown() {
  // Outside a duel the number stands still. Several seconds may be taken at once and carry it
  // below zero, so paintCountdown() tests for <= 0.
  if (countdownSeconds_ > 0 && isDuel()) countdownSeconds_ -= second_.take();
}
