/*
 * Moves the creatures along: followPet waits out petDelay and then eases towards a spot behind the
 * character, while companionPet learns the new position only at intervals but updates each time.
 */
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/char/companion_pet.h"
#include "world/mob/mob.h"

// The small creatures that go with a character.

void Char::followPet() {
  if (petDelay > 1) {
    --petDelay;
    return;
  }
  petDelay = 0;
  pet->spawnX = x - 30 * direction;
  pet->spawnY = y - 60;
  pet->x += (pet->spawnX - pet->x) / 4;
  pet->y += (pet->spawnY - pet->y) / 4;
  pet->direction = direction;
}

void Char::updateCompanionPet() {
  if (!companionPet) return;
  if (everyNth(3)) companionPet->follow(x, y, direction);
  companionPet->update();
}
