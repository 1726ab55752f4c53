#include "net/anim_id.h"
#include "net/fight_mode.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/map_things.h"
#include "world/npc/gorvo.h"

// How a character falls, and stands up again.

void Char::die(int toX, int toY) {
  hp = 0;
  if (hitsOnTheWay.empty()) return startDying(toX, toY);
  fallsTo = {toX, toY};
}

void Char::startDying(int toX, int toY) {
  transformKind = 0;
  transformPose = false;
  fallsTo.reset();
  // Nothing holds the dead any more: they fall. What they charge is lost, but an explosion still goes off.
  endStun();
  isTied = isDazed = isAsleep = false;
  rope.reset();
  captured = false;
  Gorvo::release(*this);
  if (charge.kind != Charge::EXPLOSION) charge.end();
  hp = 0;
  flungToX = toX;
  flungToY = toY;
  stateTick = 0;
  state = CharState::Dying;
  enemyId = NOBODY;
  fightMode = FightMode::PEACE;
}

void OwnChar::startDying(int toX, int toY) {
  Char::startDying(toX, toY);
  hasFallen = true;
  goesOnStriking = false;
  for (const CharPtr& other : MapThings::instance().chars) other->enemyId = NOBODY;
}

void Char::updateDying() {
  endRecharge();
  if (fling()) state = CharState::Dead;
}

void Char::revive() {
  mp = maxMp;
  hp = maxHp;
  stateTick = 0;
  fallsTo.reset();
  charge.end();
  state = CharState::Stand;
  AnimEffect::onCharacter(AnimId::NEW_LIFE, self(), 2);
}
