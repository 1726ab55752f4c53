// Events that take hold of the whole screen: the summoned creature, the captcha; and NPCs that come and go.

#include <string>

#include "app/game_canvas.h"
#include "graphics/canvas.h"
#include "net/dispatch/handlers.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "world/char/char.h"
#include "world/map/tile_map.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

namespace {

// Map and zone must both match: the same map in another zone does not show the scene.
bool isSceneHere(const WorldScreen& world) {
  const auto& map = TileMap::getInstance();
  return map.mapId == world.sceneMapId && map.zoneId == world.sceneZoneId;
}

void startSummon(ByteReader& in) {
  auto& world = WorldScreen::getInstance();
  const int mapId = in.readShort();
  // Unused, but it must be read to reach the fields behind it, like the text below.
  in.readShort();
  // Declarators are initialised from left to right, so the zone is read before the id.
  const int zone = in.readByte(), summonerId = in.readInt();
  in.readUTF();
  world.sceneX = in.readShort();
  world.sceneY = in.readShort();
  world.summonVariant = in.readByte() == 1;
  // The place must be stored before isSceneHere() compares it with the player's.
  world.sceneMapId = mapId;
  world.sceneZoneId = zone;

  // The summoner sees the full scene without the panel, others in the same map and zone see it as
  // bystanders, and the rest get at most a dark sky.
  if (summonerId == Char::getOwnChar().charId) {
    if (const auto& panel = GameCanvas::getInstance().panel) panel->hide();
    world.summonAppear(true);
  } else if (isSceneHere(world)) {
    world.summonAppear(false);
  } else if (Canvas::shared().zoom > 1) {
    world.darkenSky();
  }
}

void endSummon() {
  auto& world = WorldScreen::getInstance();
  // Elsewhere there is nothing to play out, so the flags are just reset.
  if (isSceneHere(world)) return world.summonLeave();
  world.sceneActive = world.summonVariant = false;
  world.summonCamera = world.flashSummon = world.flashPending = false;
  world.flashFrame = 0;
}

void startCaptcha(ByteReader& in) {
  // Read in a statement of its own, because arguments are evaluated in no fixed order and the
  // picture precedes the text.
  const Bytes picture = in.readBytes(in.readUnsignedShort());
  auto& world = WorldScreen::getInstance();
  world.captcha.show(Image::createFromBytes(picture), in.readUTF());
  world.right.reset();
}

}  // namespace

void onSummon(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0) startSummon(in);
  if (kind == 1) endSummon();
}

void onCaptchaChar(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0) startCaptcha(in);
  if (kind == 1) WorldScreen::getInstance().captcha.rush();
  if (kind == 2) WorldScreen::getInstance().captcha.finish();
}

void onNpcVisible(Message& message) {
  const auto npc = WorldScreen::findNpcByTemplate(message.reader().readByte());
  // The second byte is read only if the NPC exists; 0 hides it, any other value shows it.
  if (npc) npc->hidden = message.reader().readByte() == 0;
}
