/*
 * Starts and times the flash of a fusion: startFusion sets fusionFlash and resets its counter, and
 * updateFusion clears the flag on the fiftieth step.
 */
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"

// Two become one: a flash hides them for a second.

void Char::startFusion(int kind) {
  fusionTicks = 0;
  if (kind == 4 || kind == 5) {
    playEffect(EffectId::FUSION, x, y + 12, 2);
  } else if (kind == 6) {
    playEffect(EffectId::OTHER_FUSION, x, y + 12, 2);
  }
  fusionFlash = true;
  sparkle = kind != 1;
}

void OwnChar::startFusion(int kind) {
  Char::startFusion(kind);
  // Only the player's own character reports the fusion, and only for these two kinds.
  if (kind == 4 || kind == 5) RequestService::instance().fusion(kind);
  GameCanvas::instance().hidePanels();
}

void Char::updateFusion() {
  constexpr int longest = 50;  // steps
  if (fusionFlash && ++fusionTicks >= longest) fusionFlash = false;
}
