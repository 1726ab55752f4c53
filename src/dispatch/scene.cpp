// Events that take hold of the whole screen: the summoned creature, the captcha, a far journey, fireworks;
// and NPCs that come and go.

#include "dispatch/handlers.h"
#include "graphics/canvas.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "play/space_travel_screen.h"
#include "play/world_screen.h"
#include "world/char/own_char.h"
#include "world/effects/screen_effects.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {

// Reads the whole event and then picks one of three displays: for the summoner himself, for others
// on the same map, and a mere darkening for players elsewhere, provided the zoom is above 1.
void startSummon(ByteReader& in) {
  SummonScene summon;
  summon.mapId = in.readShort();
  // Unused, like the text below, but it has to be read so that the next fields are found at their
  // places.
  in.readShort();
  summon.zoneId = in.readByte();
  const int summonerId = in.readInt();
  in.readUTF();
  summon.x = in.readShort();
  summon.y = in.readShort();
  summon.isOtherKind = in.readByte() == 1;
  ScreenEffects& effects = ScreenEffects::instance();
  // This is a copy. Later changes, such as isDark below, have to go to effects.summon and not to
  // the local one.
  effects.summon = summon;

  if (summonerId == Char::getOwnChar().charId) {
    PanelScreen::instance().hide();
    effects.summonAppear(true);
  } else if (summon.isOnThisMap()) {
    effects.summonAppear(false);
  } else if (Canvas::shared().zoom > 1) {
    effects.summon.isDark = true;
  }
}

void endSummon() {
  ScreenEffects& effects = ScreenEffects::instance();
  // On this map the creature gets its departure; elsewhere the state is ended directly.
  if (effects.summon.isOnThisMap()) return effects.summonLeave();
  effects.endSummon();
}

void startCaptcha(ByteReader& in) {
  const Bytes picture = in.readBytes(in.readUnsignedShort());
  auto& world = WorldScreen::instance();
  // The picture's bytes have been taken already, so the text is next in the message.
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
  if (kind == 1) WorldScreen::instance().captcha.rush();
  if (kind == 2) WorldScreen::instance().captcha.finish();
}

void onNpcVisible(Message& message) {
  const auto npc = MapThings::instance().findNpc(message.reader().readByte());
  // 0 hides the NPC and other values show it. The byte is last in the message, so it may stay
  // unread when there is no such NPC.
  if (npc) npc->hidden = message.reader().readByte() == 0;
}

void onTransportNow(Message& message) {
  // Read in a statement of its own, because C++ doesn't fix the order in which arguments of one
  // call are evaluated, and two reads there could change places.
  const int seconds = message.reader().readShort();
  SpaceTravelScreen::instance().start(seconds, message.reader().readByte());
}

// How far an event of the whole world has come; at 100 and 101 its two fireworks begin.
void onMapEventState(Message& message) {
  const int percent = message.reader().readByte();
  ScreenEffects::instance().setEvent(percent);
  // Every value, 100 included, goes to setEvent; the fireworks of 101 need this extra call.
  if (percent == 101) NpcChar::startFireworks();
}
