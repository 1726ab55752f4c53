/*
 * Keeps a glow on the figure while isShielded is set: updateShield renews it at intervals and
 * carries it along, and endShield drops flag and glow together.
 */
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_id.h"
#include "world/effects/effect_instance.h"

// The shield around a figure.

void Char::updateShield() {
  if (!isShielded) return;
  const int top = headTopY + 73;
  if (everyNth(5)) shieldGlow = std::make_shared<EffectInstance>(EffectId::SHIELD, x, top, 3, 3);
  if (shieldGlow) {
    shieldGlow->update();
    shieldGlow->x = x;
    shieldGlow->y = top;
  }
}

void Char::endShield() {
  isShielded = false;
  shieldGlow.reset();
}
