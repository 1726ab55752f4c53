/*
 * Adds to the steps of Char what the player's own figure needs toward the server and the screen.
 * updateState keeps the Return state for updateReturn and leaves the others to Char; resetPosition
 * starts that state, and updateReturn ends it once the figure has arrived. sentX and sentY hold
 * the place that the server is taken to know. exitRequested bars a second request for a map change
 * until enterMap, resetPosition or updateReturn clears it.
 */
#include <algorithm>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "net/item_type.h"
#include "net/map_id.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/guide_hand.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"

// What only the own character does, before or after the step that all characters make.

void OwnChar::update() {
  // Runs before Char::update, so a change of mp made there shows one step later. Without the hold
  // that showHurt starts, a drop from 100 to 60 is shown as 80, 70, 65 and so on.
  shownMp.follow(mp);
  Char::update();
}

void OwnChar::updateSounds() const {
  if (state == CharState::Fly && frame == 8 && motionTicks > 20 && everyNth(20))
    SoundCues::instance().cueFly();
  Char::updateSounds();
}

void OwnChar::updateState() {
  if (state == CharState::Return)
    updateReturn();
  else
    Char::updateState();
}

void OwnChar::updateStand() {
  Char::updateStand();
  if (TileMap::instance().mapId == MapId::CLOUD_GARDEN) paceBesideOwn();
}

// On this map somebody whom no player moves keeps walking to and fro around the player.
void OwnChar::paceBesideOwn() {
  const std::vector<CharPtr>& others = MapThings::instance().chars;
  const auto found = std::ranges::find_if(others, [](const CharPtr& each) { return each->charId < 0; });
  if (found == others.end()) return;
  const CharPtr other = *found;
  // The goal follows the player's x in each step. With x at 300 it is 345; at 336 the gap is 9, so
  // pacesRight flips and the next goal is 255.
  const int goal = x + (other->pacesRight ? 45 : -45);
  if (other->state != CharState::Run) other->queueServerMove(goal, y, false);
  if (std::abs(other->x - goal) <= 10) other->pacesRight = !other->pacesRight;
  if (everyNth(100)) other->say("Cắc cùm cum");
}

bool OwnChar::takesMoves() const {
  return !isDown() && !reviveAllowed && !stun.isOn && !transformPose && !charge.isGrowing();
}

void OwnChar::enterMap() {
  constexpr int fallsOff = 100;  // this close to the lower edge it is lifted in
  // Resets only the UntilNextMap part of the character, so a field outside it that must not
  // outlive the map needs a line of its own here.
  static_cast<UntilNextMap&>(*this) = {};
  isTied = exitRequested = goesOnStriking = false;
  vx = 0;
  state = CharState::Fall;
  dropMoveTarget();
  focus.clear();
  shownHp.value = hp;
  shownMp.value = mp;
  // In a map 600 pixels high, a y of 500 or more goes on to be lifted in; updateRisingOut then
  // hands over to Fall.
  if (y < TileMap::instance().pixelHeight - fallsOff) return;
  risingOut = true;
  x += std::abs(GameUtil::randomRange(0, 80));
  reportPlace();
}

void OwnChar::resetPosition(int toX, int toY) {
  moveTarget.reset();
  // Aboard, nothing is moved. On the same height the figure is placed at once; a different height
  // needs the flight of the Return state, and exitRequested then stays set until that ends.
  if (isAboard() || toY == y) {
    if (!isAboard()) placeAt(toX, toY);
    exitRequested = false;
    return;
  }
  stateTick = 0;
  flungToX = toX;
  flungToY = toY;
  state = CharState::Return;
  sentX = toX;
  sentY = toY;
}

void OwnChar::updateReturn() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.clearKeyHold();
  canvas.clearKeyPressed();
  moveTarget.reset();
  // Until fling() reports the arrival, each step wipes keys and target again, so the player can't
  // steer against the flight.
  if (!fling()) return;
  state = CharState::Stand;
  exitRequested = false;
  reportPlace();
}

void OwnChar::updateRisingOut() {
  Char::updateRisingOut();
  if (!risingOut) state = CharState::Fall;
}

void OwnChar::updateDying() {
  Char::updateDying();
  if (state != CharState::Dead) return;
  hasDied = true;
  reportPlace();
}

void OwnChar::die(int toX, int toY) {
  reviveAllowed = true;
  Char::die(toX, toY);
}

void OwnChar::revive() {
  Char::revive();
  reviveAllowed = false;
}

void OwnChar::showHurt() {
  shownMp.noteLoss();
  Char::showHurt();
}

void OwnChar::jumpAsTold(int toX, int toY, bool byItself) {
  Char::jumpAsTold(toX, toY, byItself);
  if (byItself) {
    // Read after the Char call, so findWay measures its next report from where the jump ended.
    sentX = x;
    sentY = y;
  }
  GameCanvas::instance().hidePanels();
}

void OwnChar::checkCallMount() {
  // findMountKind must come first: it also sets the kind of mount, even on a map that forbids
  // mounts.
  mount.isAtHand = findMountKind() && !TileMap::instance().forbidsMounts();
  Char::checkCallMount();
}

// The first mount among what it wears.
bool OwnChar::findMountKind() {
  const auto isMount = [](const ItemPtr& item) {
    return item && (item->isType(ItemType::MOUNT) || item->isType(ItemType::OTHER_MOUNT));
  };
  const auto found = std::find_if(bodyItems.begin(), bodyItems.end(), isMount);
  if (found == bodyItems.end()) return false;
  const ItemTemplate& tmpl = *(*found)->tmpl;
  // A partId of 0 already counts as named; only a negative one falls back to the id of the
  // template.
  mount.setKind(tmpl.partId >= 0 ? Mount::NAMED + tmpl.partId : tmpl.id);
  return true;
}

void OwnChar::paintNameAndBar(Canvas& g) const { paintHpBar(g, x, headTop() - 7); }

void OwnChar::paintLayersInFront(Canvas& g) {
  Char::paintLayersInFront(g);
  paintGuideArrow(g);
}

void OwnChar::paintGuideArrow(Canvas& g) const {
  const bool isHidden = GameCanvas::instance().gameTick % 10 < 5;
  // A zero in either guide coordinate means that there is nothing to point at.
  if (isHidden || script.isPlaying || guideX == 0 || guideY == 0 || state == CharState::Dead) return;
  if (std::abs(x - guideX) <= 100) {
    g.drawImage(guideHand(), guideX - 30, guideY - 55);
    return;
  }
  int atX = x, atY = y - 15, transform;
  // The arrow stays beside the character, and height wins over side. From (500, 300) toward (900,
  // 100) the heights differ by 200, so it stands above, at y 225.
  if (std::abs(y - guideY) > 150) {
    const bool above = guideY < y;
    atY = above ? y - 75 : y + 45;
    transform = above ? 7 : 5;
  } else {
    const bool left = guideX < x;
    atX = left ? x - 30 : x + 30;
    transform = left ? 2 : 0;
  }
  g.drawRegion(guideArrow(), 0, 0, 13, 16, transform, atX, atY, Anchor::CENTER);
}
