/*
 * Puts the summoned creature on the map as an effect that plays without end, and takes it off
 * again by its effect id, keeping the phase in step.
 */
#include "world/effects/summon_scene.h"

#include "world/effects/effect_list.h"
#include "world/effects/play_effect.h"
#include "world/map/tile_map.h"

namespace {
enum Creature { USUAL = 17, OTHER = 25 };
}

bool SummonScene::isOnThisMap() const {
  const TileMap& map = TileMap::instance();
  return map.mapId == mapId && map.zoneId == zoneId;
}

void SummonScene::stand() {
  vanish();  // the player may have come back to its map
  // Must follow vanish, which sets the phase to None.
  phase = Phase::Here;
  playEffect(isOtherKind ? OTHER : USUAL, x, y - 77, 2, -1);
}

void SummonScene::vanish() {
  phase = Phase::None;
  // Removes both kinds, whichever of them the scene names now.
  for (const int creature : {USUAL, OTHER}) EffectList::instance().removeById(creature);
}
