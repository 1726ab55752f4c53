/*
 * Reads the part of the map message that says what is on the map and puts it into the shared
 * TileMap, MapThings and effect lists. The parts follow each other without marks or lengths, so
 * each reader must take exactly its own bytes, even for things that aren't shown. Each list begins
 * with its count, which is checked against the least size of one entry. The map's size must be
 * known beforehand, and the last byte leads into finishMapEntry, so the map has been entered when
 * readMapObjects returns.
 */
#include "dispatch/map_objects.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <string>
#include <vector>

#include "dispatch/ground_items.h"
#include "dispatch/map_entry.h"
#include "graphics/canvas.h"
#include "net/map_id.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/tree_step.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/item/ground_item.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/tasks/task.h"

namespace {

// All three pairs of coordinates are set together, so that none keeps a place from the old map.
// Near a side edge the player is turned towards the middle: on a map 720 wide, x 50 gives 1, x 650
// gives -1, and x 360 keeps the old direction.
void placeOwnChar(int x, int y) {
  OwnChar& me = Char::getOwnChar();
  me.x = me.sentX = me.groundX = x;
  me.y = me.sentY = me.groundY = y;
  const int mapWidth = TileMap::instance().width * TileMap::TILE_SIZE;
  if (x >= 0 && x <= 100) {
    me.direction = 1;
  } else if (x >= mapWidth - 100 && x <= mapWidth) {
    me.direction = -1;
  }
  const Camera& camera = Camera::instance();
  if (InfoTicker& ticker = InfoTicker::info(); !ticker.idle) {
    ticker.x = x - camera.x;
    ticker.y = y - camera.y;
  }
}

void readGates(ByteReader& in) {
  // Twelve bytes is a gate with an empty name: four shorts, two booleans and the length of the
  // text.
  for (size_t left = in.checkedCount(in.readByte(), 12); left > 0; left--) {
    const int minX = in.readShort(), minY = in.readShort(), maxX = in.readShort(), maxY = in.readShort();
    const bool isEntry = in.readBoolean(), isRaceGate = in.readBoolean();
    Waypoint::add(minX, minY, maxX, maxY, isEntry, isRaceGate, in.readUTF());
  }
}

// Values without a use are read as well, since skipping one would shift all that follow. With
// amounts of four bytes a mob takes 23, the size that readMobs checks by.
Mob::Record readMob(Message& message, int index) {
  ByteReader& in = message.reader();
  Mob::Record mob;
  mob.index = index;
  in.readBoolean();  // this mark and the other one change nothing that a player sees
  mob.rooted = in.readBoolean();
  in.readBoolean();
  mob.frozen = in.readBoolean();
  mob.rootedB = in.readBoolean();
  mob.templateId = in.readByte();
  mob.infoByte = in.readByte();
  mob.hp = message.readAmount();
  in.readByte();
  mob.maxHp = message.readAmount();
  mob.x = in.readShort();
  mob.y = in.readShort();
  mob.state = in.readByte();
  mob.eliteLevel = in.readByte();
  mob.isBig = in.readBoolean();
  return mob;
}

// Later messages name a mob by its place in this list, so the own pet comes last.
void readMobs(Message& message) {
  auto& mobs = MapThings::instance().mobs;
  const size_t count = message.reader().checkedCount(message.reader().readByte(), 23);
  // The index is the place in the list as well, which holds only if the list is empty before the
  // first mob.
  for (size_t i = 0; i < count; i++) mobs.push_back(Mob::createMapMob(readMob(message, static_cast<int>(i))));

  const OwnChar& me = Char::getOwnChar();
  // The pet belongs to the player and outlives the map, so it is put back into the new list unless
  // it is there already.
  if (!me.pet || MapThings::instance().findPet(me.charId)) return;
  me.pet->loadTemplateData();
  me.pet->x = me.x;
  me.pet->y = me.y - 40;
  mobs.push_back(me.pet);
}

// Some people show up only when the player's task has come to them.
bool isNpcPresent(int templateId) {
  if (templateId == NpcId::ZONE_SIGN) return false;
  const auto& task = Char::getOwnChar().task;
  if (!task) return true;
  // With task 7 these three appear from step 2 on: step 1 hides them, step 2 or any step of task 8
  // shows them. The trader below needs task 6 or later. A player without a task sees all but the
  // zone sign.
  if (templateId >= 7 && templateId <= 9) return task->taskId > 7 || (task->taskId == 7 && task->step > 1);
  return templateId != NpcId::TRADER || task->taskId > 5;
}

// The tree goes among the NPCs and into beanTree, where it can be found without a search. The map
// message has just its place and state, so the rest is asked from the server.
void placeBeanTree(int index, int state, int x, int y, int avatarId) {
  auto tree = std::make_shared<BeanTree>(index, state, x, y, NpcId::BEAN_TREE, avatarId);
  MapThings::instance().beanTree = tree;
  MapThings::instance().npcs.push_back(tree);
  tree->setUp();
  RequestService::instance().requestMagicTree(TreeStep::LOOK);
}

void readNpcs(ByteReader& in) {
  in.readByte();
  const size_t count = in.checkedCount(in.readByte(), 8);
  for (size_t i = 0; i < count; i++) {
    // Counts the entries of the message, not the NPCs shown: if the second of three is absent, the
    // third still has index 2.
    const int index = static_cast<int>(i);
    const int state = in.readByte(), x = in.readShort(), y = in.readShort();
    const int templateId = in.readByte(), avatarId = in.readShort();
    if (!isNpcPresent(templateId)) continue;
    if (templateId == NpcId::BEAN_TREE) {
      placeBeanTree(index, state, x, y, avatarId);
    } else {
      auto npc = std::make_shared<NpcChar>(index, state, x, y + 3, templateId, avatarId);
      MapThings::instance().npcs.push_back(std::move(npc));
    }
  }
}

void readGroundItems(ByteReader& in) {
  auto& items = MapThings::instance().items;
  for (size_t left = in.checkedCount(in.readByte(), 12); left > 0; left--) {
    auto item = readPlacedItem(in);
    // An item is the same if its number on the map is. The one already there stays, and the
    // repeated one is dropped after it has been read.
    const auto isSame = [&](const GroundItemPtr& other) { return other->mapItemId == item->mapItemId; };
    if (std::ranges::none_of(items, isSame)) items.push_back(std::move(item));
  }
}

void readDecorations(ByteReader& in) {
  auto& map = TileMap::instance();
  const size_t count = in.checkedCount(in.readShort(), 6);
  for (size_t i = 0; i < count; i++) {
    const int templateId = in.readShort(), col = in.readShort(), row = in.readShort();
    const BgItem* decorTemplate = map.findDecorTemplate(templateId);
    if (!decorTemplate) continue;
    BgItem decoration = BgItem::placed(*decorTemplate, col, row);
    // Every second decoration of a repeated kind gets transform 2, except on the cloud deck. Odd
    // and even go by the place in the message, so entries with an unknown template count too.
    if (map.isRepeatedDecor(templateId))
      decoration.transform = map.mapId != MapId::CLOUD_DECK && i % 2 == 1 ? 2 : 0;
    BgItem::loadImage(decoration.imageId);
    // Noted for dropUnusedImages, which runs after all decorations have been read.
    BgItem::shared().usedImages.insert(decoration.imageId);
    decoration.prepareTint();
    map.decorations.push_back(std::move(decoration));
  }
}

// "3.1.240.-50" gives 3, 1, 240 and -50. One bad part makes the whole text invalid: an empty text,
// "1.", "1..2", a letter or a number too big for an int gives nullopt.
std::optional<std::vector<int>> splitNumbers(std::string_view text) {
  std::vector<int> numbers;
  while (true) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) return std::nullopt;
    numbers.push_back(number);
    text.remove_prefix(end - text.data());
    if (text.empty()) return numbers;
    if (text.front() != '.') return std::nullopt;
    text.remove_prefix(1);
  }
}

// "id.layer.x.y", then loops and hold, the mode, and the frames that the mode repeats.
void addMapAnimation(const std::vector<int>& p) {
  if (p.size() != 4 && p.size() != 6 && p.size() != 7 && p.size() != 9) return;
  const bool loops = p.size() > 4;
  // The text has the layer second, the constructor wants it fourth. "12.2.300.200.5.3" is effect
  // 12 at 300, 200 on layer 2 with 5 loops and hold 3; with four numbers these are -1 and 1.
  auto effect = std::make_shared<EffectInstance>(p[0], p[2], p[3], p[1], loops ? p[4] : -1, loops ? p[5] : 1);
  if (p.size() > 6) effect->mode = p[6];
  if (p.size() > 7) {
    effect->loopStart = p[7];
    effect->loopEnd = p[8];
  }
  EffectList::instance().add(std::move(effect));
}

void addMapEffect(const std::string& key, const std::string& value) {
  const int graphics = PanelScreen::shared().lowGraphicSetting;
  const auto numbers = splitNumbers(value);
  if (!numbers) return;
  // Animations need the setting 0, background effects still come with 1, and from 2 on there are
  // neither.
  if (key == "eff" && graphics < 1) addMapAnimation(*numbers);
  if (key == "beff" && graphics <= 1 && numbers->size() == 1) BgEffect::add(numbers->front());
}

// Runs even if the new map's effects are skipped, or the old map's weather would go on in the new
// one.
void dropOldEffects() {
  auto& weather = BgEffect::shared();
  weather.layers.clear();
  weather.fogOn = false;
  weather.fogX = 0;
  EffectList::instance().clear();
  EffectInstance::shared().recentTemplateIds.clear();
}

void readEffects(ByteReader& in) {
  for (size_t left = in.checkedCount(in.readShort(), 4); left > 0; left--) {
    // The key needs its own statement, as both texts come from the same reader and arguments have
    // no fixed order.
    const std::string key = in.readUTF();
    addMapEffect(key, in.readUTF());
  }
}

// With low graphics the decorations still appear on maps that keep them and on those from the
// cloud deck to the cloud island.
bool showsDecorations() {
  const auto& map = TileMap::instance();
  return !GameCanvas::instance().lowGraphic || map.keepsDecorInLowGraphics() ||
         (map.mapId >= MapId::CLOUD_DECK && map.mapId <= MapId::CLOUD_ISLAND);
}

// Must pass over exactly what the two readers would have taken. A decoration is three shorts, so
// 40 of them are 240 bytes; an effect is two texts, so 3 of them are 6 calls.
void skipDecorationsAndEffects(ByteReader& in) {
  in.readBytes(6 * in.checkedCount(in.readShort(), 6));
  for (size_t left = 2 * in.checkedCount(in.readShort(), 4); left > 0; left--) in.readUTF();
}

}  // namespace

void readMapObjects(Message& message) {
  ByteReader& in = message.reader();
  const int x = in.readShort();
  placeOwnChar(x, in.readShort());
  readGates(in);
  // Needs the player's place from above, because the own pet is put beside it.
  readMobs(message);
  readNpcs(in);
  readGroundItems(in);
  TileMap::instance().decorations.clear();
  // Just the marks are cleared here. The images stay loaded until dropUnusedImages, so those that
  // the new map marks again can be kept.
  BgItem::shared().usedImages.clear();
  dropOldEffects();
  if (showsDecorations()) {
    readDecorations(in);
    readEffects(in);
  } else {
    skipDecorationsAndEffects(in);
  }
  BgItem::dropUnusedImages();
  TileMap::instance().bgVariant = in.readByte();
  // Must stay last: it looks at the weather and the player's place, which the steps above have
  // set.
  finishMapEntry(in.readByte());
}
