#include <algorithm>
#include <cstdlib>

#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/dust.h"
#include "world/effects/effect_id.h"
#include "world/effects/move_marker.h"
#include "world/effects/play_effect.h"
#include "world/effects/power_sparks.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/player_options.h"

// Standing, running, being flung about, and the marks that feet leave on the ground.

namespace {

constexpr int TILE = TileMap::TILE_SIZE;
constexpr int FIRST_STRONG = 9;  // from this level on power shows around the figure

const TileMap& map() { return TileMap::instance(); }

}  // namespace

bool Char::standsOnGround() const { return map().tileTypeAtPixelHas(x, y, Standable); }

// A wall that stops the way of the character, so high above its feet.
bool Char::wallAhead(int aboveFeet) const {
  return heading() == 1 ? map().tileTypeAtPixelHas(x + halfWidth, y - aboveFeet, BlockRight)
                        : map().tileTypeAtPixelHas(x - halfWidth - 1, y - aboveFeet, BlockLeft);
}

// In pieces shorter than a wall is thick: in one piece a fast figure would pass through it.
void Char::moveAside(int dx, const std::function<bool()>& isStopped) {
  constexpr int longest = TILE / 2;
  for (int piece = 0; dx != 0; dx -= piece) {
    piece = std::clamp(dx, -longest, longest);
    x += piece;
    if (isStopped()) return;
  }
}

// Another character stands still until it gets its next move.
void Char::stopRemote() {
  vx = vy = stateTick = 0;
  state = CharState::RemoteStand;
}

void Char::puffAtFeet() const {
  Dust::instance().spawn(-1, x + 8, y);
  Dust::instance().spawn(1, x - 8, y);
}

void Char::raiseDust() const {
  puffAtFeet();
  dustCloud(y);
}

void Char::dustBelow() const {
  if (groundY - y <= 5) dustCloud(groundY);
}

void Char::dustCloud(int ground) const {
  if (levelIndex >= FIRST_STRONG && !GameCanvas::instance().lowGraphic)
    playEffect(EffectId::DUST, x - 5, ground + 20, 2);
}

// Drops a target that has not been reached for too long.
void Char::countIdle() {
  if (++idleSteps <= 50) return;
  idleSteps = 0;
  moveTarget.reset();
}

void Char::breathe() {
  stateTick = stateTick >= 30 ? 0 : stateTick + 1;
  frame = stateTick % 15 > 4 ? 1 : 0;
}

void Char::updateStand() {
  vx = vy = 0;
  breathe();
  bendGrass();
  if (!isOwn) countIdle();
  powerSparkles();
}

// It waits for the next move. Until it has reached the place of the last one, it keeps the pose of that.
void Char::updateRemoteStand() {
  const bool onGround = map().tileTypeAtPixelHas(x, y + 1, Standable);
  if (hurtTicks > 0) {
    frame = 0;
  } else if (prevState == CharState::Fly && !onGround) {
    x += vx;
  } else if (frame <= 1) {
    frame = ++stateTick < 7 ? 1 : 0;
    if (stateTick > 10) stateTick = 0;
  }
  if (!onGround && frame != 7 && frame != 12) {
    vx = vy = 0;
    state = CharState::Fall;
    frame = 7;
  }
  if (isOwn) return;
  countIdle();
  if (idleSteps <= 10) return;
  if (onGround)
    frame = 0;
  else
    y += 5;
}

// The legs and as much of the way as there is.
void Char::stepRun(int dx) {
  if (!isOffScreenX() && everyNth(8)) {
    if (transformKind != 0)
      SoundCues::instance().cueKiRun();
    else
      SoundCues::instance().cueFootstep(stepVolume());
  }
  motionTicks = 0;
  endRecharge();
  if (++stateTick > 9) stateTick = 0;
  frame = stateTick / 2 + 2;
  const bool inWater = map().tileTypeAtPixelHas(x, y - 1, WaterSurface);
  moveAside(inWater ? dx >> 1 : dx, [this] { return wallAhead(halfHeight); });
}

void Char::leaveTracks() const {
  const int heel = x - direction * 8;
  Dust::instance().spawn(direction, heel, y);
  bendGrass();
  const GameCanvas& canvas = GameCanvas::instance();
  const bool glitters = sparkle && !(isOwn && transformKind == 1);
  if (glitters && everyNth(5) && !canvas.lowGraphic) playEffect(EffectId::DARK_SMOKE, x - 5, y + 35, 2);
  const int tick = canvas.gameTick;
  if (tick % 6 == 0) MoveMarker::add(heel, y + 16, direction == 1 ? 0 : 2, 600, tick % 12 == 0);
}

// It runs as long as that brings it nearer to where it was sent.
void Char::updateRun() {
  const int leftBefore = moveTarget ? moveTarget->x - x : 0;
  stepRun(transformKind == 1 ? 2 * vx : vx);
  const int left = moveTarget ? moveTarget->x - x : 0;
  const bool isThere = left * leftBefore <= 0;
  if (moveTarget && isThere) x = moveTarget->x;
  if (isThere || std::abs(left) >= std::abs(leftBefore) || wallAhead(halfHeight) || !standsOnGround())
    stopRemote();
  leaveTracks();
}

// A hop that ends at (flungToX, flungToY).
bool Char::fling() {
  x += (flungToX - x) / 4;
  if (stateTick < 7)
    y += stateTick - 9;
  else
    y += (flungToY - y) / 4;
  ++stateTick;
  frame = 23;
  if (std::abs(flungToX - x) > 3 || std::abs(flungToY - y) > 9) return false;
  x = flungToX;
  y = flungToY;
  return true;
}

void Char::findGround() {
  groundX = x;
  groundY = y;
  if (standsOnGround()) return;
  for (int i = 0; i < 30; ++i) {
    groundY += TILE;
    if (!map().tileTypeAtPixelHas(groundX, groundY, Standable)) continue;
    groundY = TileMap::snapToTile(groundY);
    return;
  }
}

// A crowd shows fewer names.
void Char::checkAlone() {
  if (charId < 0 || !everyNth(20)) return;
  const MapThings& things = MapThings::instance();
  const auto crowds = [this](const CharPtr& other) {
    const int dx = std::abs(other->x - x), above = y - other->y;
    return other.get() != this && ((above == 0 && dx <= 34) || (above >= 1 && above <= 31 && dx <= 23));
  };
  const auto stands = [this](const NpcPtr& npc) { return npc->y == y && std::abs(npc->x - x) <= 23; };
  isAlone = std::none_of(things.chars.begin(), things.chars.end(), crowds) &&
            std::none_of(things.npcs.begin(), things.npcs.end(), stands);
}

// Grass sinks under the feet and rises behind them.
void Char::bendGrass() const {
  if (GameCanvas::instance().lowGraphic) return;
  TileMap& tiles = TileMap::instance();
  if (tiles.tileTypeAtPixelHas(x, y + 1, Markable)) {
    tiles.setTileTypeAtPixel(x, y + 1, Pressed);
    tiles.setTileTypeAtPixel(x, y - 2, Pressed);
  }
  for (const int side : {x - TILE, x + TILE}) {
    if (!tiles.tileTypeAtPixelHas(side, y + 1, Pressed)) continue;
    tiles.clearTileTypeAtPixel(side, y + 1, Pressed);
    tiles.clearTileTypeAtPixel(side, y - 2, Pressed);
  }
}

bool Char::showsPower() const {
  if (GameCanvas::instance().isPanelShown()) return false;
  if (noAuraEffects || fusionFlash || nameMarkDollar || nameMarkHash || transformKind == 1) return false;
  if (auraReplacesPower()) return auraId < 0 || (isOwn && PlayerOptions::instance().showsAuras);
  return PlayerOptions::instance().showsLevelAuras;
}

// Sparks around strong characters that stand still for a while.
void Char::powerSparkles() {
  if (!showsPower()) return;
  const int before = motionTicks++;
  if (levelIndex > 13 || levelIndex < FIRST_STRONG) return;
  if (before == 49 || before == 39) raiseDust();
  if (motionTicks < 51) return;

  const int own = std::clamp(race, 0, 2);
  const auto show = [&](const PowerSpark& spark) {
    if (everyNth(spark.everyTicks)) AnimEffect::onCharacter(spark.effectId, self(), 1);
  };
  show(POWER_SPARKS[own]);
  if (levelIndex > 12) show(POWER_SPARKS[(own + 1) % 3]);
}

float Char::stepVolume() const { return isOwn || std::abs(x - getOwnChar().x) <= 50 ? 0.1f : 0.05f; }
