/*
 * Rebuilds the player's character from the one message that opens the game: it empties what
 * belonged to the old world, then fills identity, skills, purse, items and looks in wire order.
 * Later steps lean on earlier ones, such as the head for wear() and the race for the ticker faces
 * and level captions. Requests to the server go out before the optional tail is read.
 */
#include "dispatch/game_entry.h"

#include "base/clock.h"
#include "collection/radar.h"
#include "dispatch/bags.h"
#include "dispatch/char_info.h"
#include "dispatch/read_items.h"
#include "dispatch/skills.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "world/char/own_char.h"
#include "world/item/item_timer.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/map_things.h"
#include "world/talk/private_chat.h"

namespace {

void leaveOldWorld() {
  Radar::instance().allEntries.clear();
  Transport::shared().transports.clear();
  MapThings& things = MapThings::instance();
  things.chars.clear();
  things.items.clear();
  ItemTimer::shared().icons.clear();
  TileMap::instance().loadWaterImages();
}

void readIdentity(OwnChar& me, ByteReader& in) {
  me.charId = in.readInt();
  me.taskIdAtLogin = in.readByte();
  me.race = readRace(in);
  me.outfit.head = in.readShort();
  me.name = in.readUTF();
  // Unused, but it must be read to reach the next field.
  in.readByte();
  me.fightMode = in.readByte();
  me.power = in.readLong();
  me.updateLevel();
  me.hpRegen = in.readShort();
  me.mpRegen = in.readShort();
  me.charClass = charClassAt(in.readByte());
}

// Which face stands for which head, in lists and talks.
void readAvatars(ByteReader& in) {
  std::map<int, int> avatars;
  for (size_t left = in.checkedCount(in.readShort(), 4); left > 0; left--) {
    const int head = in.readShort();
    // emplace keeps the first face when a head comes twice; the second value is still read.
    avatars.emplace(head, in.readShort());
  }
  Char::shared().avatarOfHead = std::move(avatars);
}

void readTickerFaces(int race, ByteReader& in) {
  std::array<int, 3> faces;
  for (int& face : faces) face = in.readShort();
  // Clears the faces of the other races, left from a character played before.
  InfoTicker::info().faces = {};
  InfoTicker::info().faces[race] = faces;
}

}  // namespace

void readOwnChar(Message& message) {
  ByteReader& in = message.reader();
  OwnChar& me = Char::getOwnChar();
  leaveOldWorld();
  readIdentity(me, in);
  me.shownHp.value = me.hp;
  me.shownMp.value = me.mp;
  readSkillList(in);
  me.purse.gold = in.readLong();
  me.purse.boundGems = in.readInt();
  me.purse.gems = in.readInt();

  me.wear(me.outfit.head, readItems(in, in.readByte()));
  fillBag(readItems(in, in.readByte(), OptionCount::Signed));
  fillBox(readItems(in, in.readByte(), OptionCount::Signed));
  me.state = CharState::Fall;

  readAvatars(in);
  readTickerFaces(me.race, in);
  me.sparkle = in.readByte() == 1;
  auto& world = WorldScreen::shared();
  // Local time minus server time, in milliseconds. The server sends seconds, widened to 64 bits
  // before the multiplication, which would overflow an int. Local 1700000005000 against server
  // 1700000000 gives 5000.
  world.serverClockOffset = Clock::currentTimeMillis() - int64_t{1000} * in.readInt();
  me.hasTitleMark = me.blueMark = in.readByte() == 1;
  RequestService::instance().requestLevelCaptions(me.race);
  RequestService::instance().sendStoredCode();
  KnownPeople::instance().askForFriends();

  // The tail may end early: each field is read if enough bytes are left, and otherwise keeps its
  // former value.
  if (in.available() >= 2) me.auraId = in.readShort();
  if (in.available() >= 1) me.setEffectId = in.readByte();
  if (in.available() >= 2) me.hatId = in.readShort();
  if (in.available() >= 1) me.redMark = in.readByte() == 1;
}
