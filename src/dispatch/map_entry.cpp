/*
 * Takes the player from one map into the next. onMapInfo clears the old map and enters the new one
 * at once if its file is at hand; if not, it asks for the tiles and parks the message in
 * AwaitedMaps, where receiveMapTiles takes it up again. Both ways lead through enterMap to
 * readMapObjects, which itself ends in finishMapEntry. Damaged data goes through abandonMapEntry
 * to the same end. So isLoadingMap, raised in leaveOldMap, is lowered in one place for every
 * outcome.
 */
#include "dispatch/map_entry.h"

#include <string>

#include "automation/mod_settings.h"
#include "automation/travel/exit_walker.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "dispatch/handlers.h"
#include "dispatch/map_objects.h"
#include "dispatch/message_order.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "play/mod/mod_buttons.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "ui/notice_box.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/hint_popup.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/map_things.h"

namespace {

constexpr int64_t WAIT_IN_WORLD = 3000,
                  WAIT_ELSEWHERE = 30000;  // ms until the client stops waiting for the map

struct MapHeader {
  int mapId, planetId, tileSetId, bgId, mapType;
  std::string name;
  int zoneId;
};

// The statements follow the order of the message. The map id is the one unsigned byte here, so a
// byte of 0xC8 is map 200 and not -56.
MapHeader readHeader(ByteReader& in) {
  MapHeader header;
  header.mapId = in.readUnsignedByte();
  header.planetId = in.readByte();
  header.tileSetId = in.readByte();
  header.bgId = in.readByte();
  header.mapType = in.readByte();
  header.name = in.readUTF();
  header.zoneId = in.readByte();
  return header;
}

// The wait is counted from now: three seconds if the world is on the screen, thirty if not. The
// bean tree has a pointer of its own besides its place among the NPCs, so it is let go separately.
void leaveOldMap() {
  ConnectionWatch::instance().waitCheckTime =
      Clock::currentTimeMillis() + (WorldScreen::isCurrent() ? WAIT_IN_WORLD : WAIT_ELSEWHERE);
  GameCanvas::instance().waitingPicture = true;
  MapThings::instance().beanTree.reset();
  ConnectionWatch::instance().isLoadingMap = true;
  MapThings::instance().clear();
  GameCanvas::instance().closeQuestion();
  TileMap::instance().gates.clear();
  HintPopup::shared().popups.clear();
}

// The tile set and the background are just noted here; finishMapEntry loads what belongs to them.
void applyHeader(const MapHeader& header) {
  auto& map = TileMap::instance();
  map.mapId = header.mapId;
  map.planetId = header.planetId;
  map.tileSetId = header.tileSetId;
  map.bgId = header.bgId;
  map.mapType = header.mapType;
  map.mapName = header.name;
  map.zoneId = header.zoneId;
}

// The tiles are there: the rest of the message can be used.
void enterMap(Message& message) {
  if (!guarded("map objects", [&] { readMapObjects(message); })) return abandonMapEntry();
  ModSettings::instance().setActive(true);
  ModButtons::instance().loadButtons();
  if (message.reader().available() > 0) TileMap::instance().mirrorDecor = message.reader().readByte() != 0;
  Camera& camera = Camera::instance();
  camera.x = camera.targetX;
  camera.y = camera.targetY;
}

// The player's counterpart to the arrival of other characters, with the same limits: no craft
// below y 10 or for an arrival of 0 or less. The second flag is true here because this craft
// carries the player.
void playArrival(Char& me, int arrival) {
  if (arrival == FlashArrival) return me.reveal();
  if (arrival <= PlainArrival || me.y > 10) return;
  const int kind = arrival == OwnCraftArrival ? me.race : arrival;
  Transport::add(std::make_shared<Transport>(me.x, me.y, me.outfit.head, me.direction, true, true, kind));
  me.inTransport = true;
}

// Tiles answer the oldest question that wasn't in vain. True when that was about a map that has been left.
bool takeTilesOfLeftMap(std::vector<int64_t>& askedAt) {
  constexpr int latest = 30'000;
  std::erase_if(askedAt, [](int64_t time) { return Clock::hasElapsed(time, latest); });
  // With questions asked at 0 s and 5 s, tiles at 6 s find two open: the older is struck off and
  // the tiles are passed over. The next tiles find one open and are used. Questions of 30 s and
  // more are dropped first, or one that got no answer would make good tiles look old.
  const bool isAnotherOpen = askedAt.size() > 1;
  if (!askedAt.empty()) askedAt.erase(askedAt.begin());
  return isAnotherOpen;
}

// A scene that is leaving or has no map is ended first. What remains is dropped if it belongs to
// another map; on this one a dark scene is made to stand.
void updateSummonScene() {
  ScreenEffects& effects = ScreenEffects::instance();
  const bool isOver = effects.summon.phase == SummonScene::Phase::Leaving || effects.summon.mapId < 0;
  if (isOver) effects.endSummon();
  if (!effects.summon.isOnThisMap()) {
    effects.dropSummon();
  } else if (effects.summon.isDark) {
    effects.summon.stand();
  }
}

}  // namespace

void onMapInfo(Message& message) {
  const MapHeader header = readHeader(message.reader());
  AwaitedMaps& awaited = AwaitedMaps::instance();
  // A map still waiting for its tiles is given up, but its time stays in askedAt, since its tiles
  // may yet come and must be recognised.
  awaited.entry.reset();
  leaveOldMap();
  applyHeader(header);
  bool isPackaged = false;
  // If reading the file fails, isPackaged stays false and the server is asked, just as for a map
  // without a file.
  guarded("map file", [&] { isPackaged = TileMap::instance().loadMapFile(header.mapId); });
  if (isPackaged) return enterMap(message);
  RequestService::instance().requestMapTemplate(header.mapId);
  awaited.askedAt.push_back(Clock::currentTimeMillis());
  // The header has been read already, so enterMap can later go on with the objects. The message is
  // moved in last, after the last use of it here.
  awaited.entry = std::make_unique<AwaitedMaps::Entry>(AwaitedMaps::Entry{std::move(message), {}});
}

void receiveMapTiles(ByteReader& in) {
  AwaitedMaps& awaited = AwaitedMaps::instance();
  // Returns before the entry is touched: it goes on waiting for its own tiles.
  if (takeTilesOfLeftMap(awaited.askedAt)) return;
  // Taken out of the shared place first, so that a new map among the messages handled below can
  // store its own entry there.
  const auto entry = std::move(awaited.entry);
  if (!entry) return DebugLog::logError("map tiles that nobody waits for");
  TileGrid grid;
  // Read into a grid of its own, so that damaged tiles leave the map's grid as it was.
  const bool whole = guarded("map tiles", [&] { grid = TileMap::readGrid(in.readBytes(in.available())); });
  if (whole) {
    MapThings::instance().clear();  // who has come since nobody waited is told again
    TileMap::instance().setGrid(grid);
    enterMap(entry->message);
  } else {
    abandonMapEntry();
  }
  // Comes after either outcome, as these messages speak of things in the new map.
  handleWhatWaited(std::move(entry->later));
}

// Finishes as a plain arrival, so that the client doesn't stay in the loading state, and then asks
// the server for the world again.
void abandonMapEntry() {
  finishMapEntry(PlainArrival);
  RequestService::instance().requestWorldRefresh();
}

void finishMapEntry(int arrival) {
  auto& map = TileMap::instance();
  OwnChar& me = Char::getOwnChar();
  SoundCues::instance().stopAllSounds();
  if (!WorldScreen::shared().dataLoaded) GameTables::instance().loadParts();
  WorldScreen::shared().buttons.place();  // the camera asks what they cover
  // Arrival 1 gives the camera the player's x and 0, arrival 0 gives -1 and -1, and any other
  // gives -1 and 0.
  Camera::instance().enterMap(arrival == OwnCraftArrival ? me.x : -1, arrival == PlainArrival ? -1 : 0);
  map.reloadTileImagesIfChanged();
  // Without the tile types the entry is still carried through to its end; the logout is just
  // noted.
  if (!guarded("tile set", [&] { map.loadTileTypes(map.tileSetId); }))
    ConnectionWatch::instance().mustLogOut = true;
  Scenery::instance().loadBackground(map.bgId);
  Scenery::instance().lightningOn = BgEffect::hasLightning();  // the map may want it over any background
  me.enterMap();
  ExitWalker::instance().enterMap();
  OpenOrders::instance().enterMap();
  WorldScreen::instance().enterMap();
  CreateCharScreen::dropInstance();  // it may have been the current screen until now

  playArrival(me, arrival);
  updateSummonScene();
  NoticeBox::show(map.mapName, TextTable::instance().zoneCaption + " " + std::to_string(map.zoneId), 30);
  // Comes last, when the map, the player and the screen have been set up.
  ConnectionWatch::instance().isLoadingMap = false;
  ConnectionWatch::bringLineBack();
}
