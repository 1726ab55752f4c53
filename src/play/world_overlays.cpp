/*
 * Paints two overlays of the world screen: in map coordinates the edge arrow toward the task's
 * nearest NPC, and in screen coordinates the line of level progress along the bottom.
 */
#include <cstdlib>

#include "graphics/canvas.h"
#include "play/task_pointer.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/talk/npc_talk.h"

namespace {

const GameCanvas& canvas() { return GameCanvas::instance(); }

// The NPC of the task that is nearest to the player.
NpcPtr nearestTaskNpc() {
  const int wanted = Char::getOwnChar().taskNpcTemplate();
  const int ownX = Char::getOwnChar().x;
  NpcPtr nearest;
  for (const NpcPtr& npc : MapThings::instance().npcs) {
    if (npc->templateId() != wanted) continue;
    // Only the distance along x counts, and on a tie the earlier NPC stays.
    if (!nearest || std::abs(npc->x - ownX) < std::abs(nearest->x - ownX)) nearest = npc;
  }
  return nearest;
}

}  // namespace

void WorldScreen::paintTaskArrow(Canvas& g) const {
  if (NpcTalk::instance().isOpen() || Char::getOwnChar().taskNpcTemplate() == -1) return;
  const NpcPtr npc = nearestTaskNpc();
  if (npc && npc->state != CharState::Hidden) TaskPointer::paintEdgeArrow(g, npc->x, npc->y);
}

void WorldScreen::paintExpLine(Canvas& g) const {
  constexpr int thickness = 2, full = 10000, marks = 10;
  const int w = canvas().width, y = canvas().height - thickness;
  g.setColor(0x808080);
  g.fillRect(0, y, w, thickness);
  g.setColor(0xFFFFFF);
  // levelPercent runs to 10000, so 2500 on a width of 320 fills 80 pixels.
  g.fillRect(0, y, static_cast<int>(Char::getOwnChar().levelPercent * w / full), thickness);
  g.setColor(0x000000);
  // The division cuts: a width of 325 puts the marks 32 apart.
  for (int i = 1; i < marks; i++) g.fillRect(i * (w / marks), y, 1, thickness);
}
