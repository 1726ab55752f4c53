#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/play_effect.h"

// Two become one: a flash hides them until the server shows the new figure.

void Char::startFusion(int kind) {
  fusionTicks = 0;
  if (kind == 4 || kind == 5) {
    if (isOwn) RequestService::instance().fusion(kind);
    playEffect(34, x, y + 12, 2);
  } else if (kind == 6) {
    playEffect(38, x, y + 12, 2);
  }
  if (isOwn) {
    GameCanvas::instance().hidePanels();
    shared().autoMoving = true;
  }
  fusionFlash = true;
  sparkle = kind != 1;
}

void Char::updateFusion() {
  constexpr int longest = 50;  // steps
  if (fusionFlash && ++fusionTicks >= longest) endFusion();
}

void Char::endFusion() {
  fusionFlash = false;
  fusionTicks = 0;
}
