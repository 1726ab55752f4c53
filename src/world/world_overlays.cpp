/*
 * Paints two things over the world: an arrow at the edge of the picture that points to the task's
 * NPC, and the experience line along the bottom. Both only read the state of the world and work in
 * screen coordinates.
 */
#include <cstdlib>

#include "app/game_canvas.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/widgets/frame_painter.h"
#include "ui/widgets/npc_talk.h"
#include "world/char/char.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;

const GameCanvas& canvas() { return GameCanvas::getInstance(); }

// The NPC of the task that is nearest to the player.
NpcPtr nearestTaskNpc() {
  // Only the horizontal distance counts, and of two equally near the first in the list stays.
  const int wanted = WorldScreen::taskNpcTemplate();
  const int ownX = Char::getOwnChar().x;
  NpcPtr nearest;
  for (const NpcPtr& npc : WorldScreen::shared().mapNpcs) {
    if (npc->templateId() != wanted) continue;
    if (!nearest || std::abs(npc->x - ownX) < std::abs(nearest->x - ownX)) nearest = npc;
  }
  return nearest;
}

}  // namespace

void WorldScreen::paintTaskArrow(Canvas& g) const {
  enum { RIGHTWARD = 0, LEFTWARD = 3, DOWNWARD = 5, UPWARD = 6 };
  constexpr int inset = 10;
  if (NpcTalk::instance().isOpen() || taskNpcTemplate() == -1) return;
  const NpcPtr npc = nearestTaskNpc();
  const Shared& world = shared();
  // The arrow blinks: it is hidden for ticks 0 to 4 of each ten and shown for 5 to 9.
  if (!npc || npc->state == CharState::Hidden || canvas().gameTick % 10 < 5) return;
  const int x = npc->x - world.camera.x, y = npc->y - world.camera.y;
  // An NPC in the picture needs no arrow. One exactly on the edge still gets it.
  if (x > 0 && x < world.camera.width && y > 0 && y < world.camera.height) return;

  const int dx = npc->x - Char::getOwnChar().x, dy = npc->y - Char::getOwnChar().y;
  resetToScreen(g);
  const auto paint = [&](int transform, int arrowX, int arrowY) {
    g.drawRegion(world.arrow3Image, 0, 0, 13, 16, transform, arrowX, arrowY, CENTER);
  };
  // The longer distance picks the side, and a tie goes sideways. An NPC 300 to the left and 120
  // below gets the left arrow.
  if (std::abs(dx) >= std::abs(dy)) {
    const int middle = world.camera.height / 2 + inset;
    dx > 0 ? paint(RIGHTWARD, world.camera.width - inset, middle) : paint(LEFTWARD, inset, middle);
  } else {
    const int middle = world.camera.width / 2;
    dy > 0 ? paint(DOWNWARD, middle, world.camera.height - inset) : paint(UPWARD, middle, inset);
  }
}

void WorldScreen::paintExpLine(Canvas& g) const {
  constexpr int thickness = 2, full = 10000, marks = 10;
  const int w = canvas().width, y = canvas().height - thickness;
  g.setColor(0x808080);
  g.fillRect(0, y, w, thickness);
  g.setColor(0xFFFFFF);
  // levelPercent counts to 10000, so 2500 on a width of 320 fills 80 pixels.
  g.fillRect(0, y, static_cast<int>(Char::getOwnChar().levelPercent * w / full), thickness);
  g.setColor(0x000000);
  // Nine marks make ten parts. The spacing is a whole number: a width of 325 gives 32, and the
  // last part is wider.
  for (int i = 1; i < marks; i++) g.fillRect(i * (w / marks), y, 1, thickness);
}
