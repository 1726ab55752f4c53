/*
 * Packs the practice game's fixed tables (shots, arrows, effects, looks, skill motions, maps,
 * skills and items) into byte blocks and sends them to clients on request. The DataBlocks
 * constructor builds the blocks of four named sets once and derives a version from the bytes of
 * each; later calls only read them. A client is told the versions by versions(), and a request for
 * a set goes through sendSet, which takes the packets from messages(). The order of the writes is
 * the format itself, so a field that is moved or left out shifts everything behind it. Level names
 * stand apart: they have no version and are put together anew for each request.
 */
#include "practice/data_blocks.h"

#include "practice/data/looks.h"
#include "practice/data/motions.h"
#include "practice/data/tables.h"
#include "practice/game.h"
#include "texts/map_names.h"

namespace practice {

namespace {

// Writes no count of its own. effectBlock puts a byte with the number of frames in front, while
// partBlock sends just the kind, so the number of images in a part is nowhere in the data.
void writeImages(ByteWriter& out, const std::vector<PlacedImage>& images) {
  for (const PlacedImage& image : images) {
    out.writeShort(image.image);
    out.writeByte(image.dx);
    out.writeByte(image.dy);
  }
}

// The count goes first, so an empty list still takes its place as a single 0.
void writeIds(ByteWriter& out, const std::vector<int>& ids) {
  out.writeShort(static_cast<int>(ids.size()));
  for (const int id : ids) out.writeShort(id);
}

Bytes shotBlock() {
  ByteWriter out;
  out.writeShort(static_cast<int>(shots().size()));
  for (size_t id = 0; id < shots().size(); id++) {
    const Shot& shot = shots()[id];
    // The id is the place in the table. Inserting a shot in the middle renumbers those behind it.
    out.writeShort(static_cast<int>(id));
    out.writeShort(shot.subSteps);
    out.writeShort(shot.speed);
    out.writeShort(shot.sparkChance);
    writeIds(out, shot.trail);
    writeIds(out, shot.glow);
    // Two lists in a row are filled from the same sparks, so a shot without sparks still needs
    // both zero counts.
    writeIds(out, shot.sparks);
    writeIds(out, shot.sparks);
    // Both rounds write the same heads: a shot with 3 of them yields the count 3 and its lists,
    // then the count 3 and the same lists again.
    for (int layer = 0; layer < 2; layer++) {
      out.writeShort(static_cast<int>(shot.heads.size()));
      for (const auto& head : shot.heads) writeIds(out, {head.begin(), head.end()});
    }
  }
  return out.bytes();
}

Bytes arrowBlock() {
  ByteWriter out;
  out.writeShort(static_cast<int>(arrows().size()));
  for (size_t id = 0; id < arrows().size(); id++) {
    out.writeShort(static_cast<int>(id));
    // No count here, unlike the lists of a shot: the number of images of an arrow is not part of
    // the message.
    for (const int image : arrows()[id]) out.writeShort(image);
  }
  return out.bytes();
}

Bytes effectBlock() {
  ByteWriter out;
  out.writeShort(static_cast<int>(effectAnimations().size()));
  for (size_t i = 0; i < effectAnimations().size(); i++) {
    const Frames& frames = effectAnimations()[i];
    // Effects are numbered from 1, so the animation at place 0 goes out as effect 1.
    out.writeShort(static_cast<int>(i + 1));
    out.writeByte(static_cast<int>(frames.size()));
    writeImages(out, frames);
  }
  return out.bytes();
}

Bytes sheetBlock(const Looks& looks) {
  ByteWriter out;
  out.writeShort(static_cast<int>(looks.sheets.size()));
  for (const Looks::Sheet& place : looks.sheets) {
    out.writeByte(place.sheet);
    for (const int value : {place.x, place.y, place.width, place.height}) out.writeShort(value);
  }
  return out.bytes();
}

Bytes partBlock(const Looks& looks) {
  ByteWriter out;
  out.writeShort(static_cast<int>(looks.parts.size()));
  for (const Looks::Part& part : looks.parts) {
    out.writeByte(part.kind);
    writeImages(out, part.images);
  }
  return out.bytes();
}

void writeFrames(ByteWriter& out, const std::vector<SkillFrame>& frames) {
  out.writeByte(static_cast<int>(frames.size()));
  for (const SkillFrame& frame : frames) {
    out.writeByte(frame.pose);
    for (const int value : {frame.effect, frame.effectDx, frame.effectDy}) out.writeShort(value);
    // Six empty shorts hold their places between the effect and the throw. Without them the throw
    // would be read from the wrong offset.
    for (int unused = 0; unused < 6; unused++) out.writeShort(0);
    for (const int value : {frame.throws, frame.throwDx, frame.throwDy}) out.writeShort(value);
  }
}

Bytes skillMotionBlock() {
  ByteWriter out;
  const std::vector<SkillMotion> motions = skillMotions();
  out.writeShort(static_cast<int>(motions.size()));
  for (const SkillMotion& motion : motions) {
    out.writeShort(motion.id);
    out.writeShort(motion.hitEffect);
    out.writeByte(0);
    writeFrames(out, motion.ground);
    writeFrames(out, motion.air);
  }
  return out.bytes();
}

// Names, NPCs and mobs carry no ids; their place in the list is their number. mapEntry relies on
// this when it sends a map id, the kind of an NPC or the template of a mob. The three counts are
// single bytes, which limits how long these tables can grow.
Bytes mapBlock() {
  ByteWriter out;
  out.writeByte(static_cast<int>(MAP_NAMES.size()));
  for (const std::string_view name : MAP_NAMES) out.writeUTF(name);
  out.writeByte(static_cast<int>(npcTemplates().size()));
  for (const NpcTemplate& npc : npcTemplates()) {
    out.writeUTF(npc.name);
    for (const int part : {npc.head, npc.body, npc.leg}) out.writeShort(part);
    out.writeByte(0);  // menus are asked for when somebody talks
  }
  out.writeByte(static_cast<int>(mobTemplates().size()));
  for (const MobTemplate& mob : mobTemplates()) {
    out.writeByte(mob.move);
    out.writeUTF(mob.name);
    out.writeInt(mob.hp);
    for (const int value : {mob.roamRange, mob.speed, mob.shot}) out.writeByte(value);
  }
  return out.bytes();
}

void writeSkill(ByteWriter& out, const SkillTemplate& skill) {
  out.writeByte(skill.id);
  out.writeUTF(skill.name);
  out.writeByte(static_cast<int>(skill.levels.size()));
  out.writeByte(skill.manaKind);
  out.writeByte(skill.kind);
  out.writeShort(skill.icon);
  out.writeUTF(skill.damageText);
  out.writeUTF(skill.description);
  // The number of levels was already sent above, among the skill's own fields. This second one
  // announces the entries that follow, so the two have to agree.
  out.writeByte(static_cast<int>(skill.levels.size()));
  for (int level = 1; level <= static_cast<int>(skill.levels.size()); level++) {
    // Levels count from 1 but the vector from 0: level 1 reads levels[0].
    const SkillLevel& numbers = skill.levels[level - 1];
    // Each level has an id of its own. Characters keep these ids in their skills, and skillOf
    // finds the way back from them to the template.
    out.writeShort(skill.skillId(level));
    out.writeByte(level);
    out.writeLong(numbers.power);
    out.writeShort(numbers.mana);
    out.writeInt(numbers.cooldownMs);
    out.writeShort(numbers.rangeX);
    out.writeShort(numbers.rangeY);
    out.writeByte(1);
    out.writeShort(numbers.damage);
    out.writeShort(0);
    out.writeUTF("");
  }
}

Bytes skillBlock() {
  ByteWriter out;
  out.writeByte(1);
  out.writeUTF("Sức đánh #%");
  out.writeByte(static_cast<int>(skillClasses().size()));
  for (const SkillClass& people : skillClasses()) {
    out.writeUTF(people.name);
    out.writeByte(static_cast<int>(people.skills.size()));
    for (const SkillTemplate& skill : people.skills) writeSkill(out, skill);
  }
  return out.bytes();
}

Bytes itemOptionBlock() {
  ByteWriter out;
  // The first byte tells the item messages apart: 0 for options, 1 and 2 for the two parts of the
  // item table, 100 for the moving heads. messages() puts the version in front of it.
  out.writeByte(0);
  // This count is an int, where the other tables use a byte or a short.
  out.writeInt(static_cast<int>(itemOptions().size()));
  for (const ItemOption& option : itemOptions()) {
    out.writeUTF(option.text);
    out.writeByte(option.activation);
  }
  return out.bytes();
}

// The id of the item isn't written, so the caller has to send the items in order and without gaps.
void writeItem(ByteWriter& out, const ItemTemplate& item) {
  out.writeByte(item.type);
  out.writeByte(item.race);
  out.writeUTF(item.name);
  out.writeUTF(item.description);
  out.writeByte(item.level);
  out.writeInt(item.power);
  out.writeShort(item.icon);
  out.writeShort(item.part);
  out.writeBoolean(item.stackable);
}

// Clients number items by their place, so numbers that nobody uses are sent as pebbles.
void writeItems(ByteWriter& out, int from, int to) {
  static const ItemTemplate pebble = {0, MATERIAL, EVERYONE, "Đá cuội", "", 1, 0, 1024};
  // The upper end is excluded: 0 to 100 sends items 0 to 99, and the second call goes on with 100.
  for (int id = from; id < to; id++) {
    const ItemTemplate* item = findItem(id);
    writeItem(out, item ? *item : pebble);
  }
}

std::vector<Bytes> itemBlocks() {
  constexpr int split = 100;  // two messages, as for any large table
  // Takes the number after the last entry, so the item table must end with its highest id. With a
  // last id of 250, end is 251 and the second message carries items 100 to 250.
  const int end = itemTemplates().back().id + 1;
  ByteWriter first, second, heads;
  first.writeByte(1);
  first.writeShort(split);
  writeItems(first, 0, split);
  second.writeByte(2);
  // The second part names both its start and its end, the first only its end, as it starts at 0.
  second.writeShort(split);
  second.writeShort(end);
  writeItems(second, split, end);
  heads.writeByte(100);  // heads that move by themselves: their frames, the head worn first
  heads.writeShort(1);
  heads.writeByte(2);
  heads.writeShort(542);
  heads.writeShort(543);
  // The second table ends the set, so it goes last.
  return {itemOptionBlock(), first.bytes(), heads.bytes(), second.bytes()};
}

// A version is a byte, 255 means "broken" to clients; equal contents get equal versions.
int versionOf(const std::vector<Bytes>& blocks) {
  // This is the 32-bit FNV-1a hash. It depends on unsigned arithmetic wrapping around, and it runs
  // on across the blocks, so their order counts too.
  uint32_t hash = 2166136261u;
  for (const Bytes& block : blocks) {
    for (const uint8_t byte : block) hash = (hash ^ byte) * 16777619u;
  }
  // The remainder lies between 0 and 250, so it fits a byte and can't become 255.
  return static_cast<int>(hash % 251);
}

// Any name other than "map" and "skill" ends up as items. "data" doesn't get here, because
// messages() returns earlier for it.
NotMapSub subCommandOf(const std::string& set) {
  return set == "map"     ? NotMapSub::UPDATE_MAP
         : set == "skill" ? NotMapSub::UPDATE_SKILL
                          : NotMapSub::UPDATE_ITEM;
}

void sendSet(Visitor& visitor, const std::string& set) {
  // A reference, so that the countdown at the end is kept for the next request.
  int& broken = visitor.game.manners.brokenBlocks[set];
  for (const Packet& whole : visitor.game.blocks.messages(set)) {
    if (broken <= 0) {
      visitor.send(whole);
      continue;
    }
    // Keeps the command but only the first half of the payload, rounded down: 101 bytes become 50.
    const ByteView half = ByteView(whole.payload()).first(whole.payload().size() / 2);
    visitor.send(Packet(whole.command()).bytes(half));
  }
  // Counts requests, not messages. With a value of 1, all four item messages are cut, and the next
  // request for items gets them whole.
  if (broken > 0) broken--;
}

}  // namespace

DataBlocks::DataBlocks(const Looks& looks) {
  // These six blocks travel in one packet in just this order, while the other sets send one
  // message for each block.
  blocks_["data"] = {shotBlock(),       arrowBlock(),     effectBlock(),
                     sheetBlock(looks), partBlock(looks), skillMotionBlock()};
  blocks_["map"] = {mapBlock()};
  blocks_["skill"] = {skillBlock()};
  blocks_["item"] = itemBlocks();
  // Comes last, since versions are reckoned from the finished blocks. A set that is missing here
  // makes version() throw.
  for (const auto& [set, blocks] : blocks_) versions_[set] = versionOf(blocks);
}

Packet DataBlocks::versions() const {
  Packet packet(ServerCommand::NOT_MAP, NotMapSub::DATA_VERSIONS);
  // The versions go out without names, so clients can tell them apart only by this order.
  for (const char* set : {"data", "map", "skill", "item"}) packet.byte(version(set));
  packet.byte(0).byte(static_cast<int>(levelThresholds().size()));
  // The same thresholds that levelOf goes by.
  for (const int64_t power : levelThresholds()) packet.int64(power);
  return packet;
}

// Throws std::out_of_range for the name of an unknown set, as both maps are read with at().
std::vector<Packet> DataBlocks::messages(const std::string& set) const {
  std::vector<Packet> messages;
  if (set == "data") {
    Packet packet(ServerCommand::GAME_DATA);
    packet.byte(version(set));
    for (const Bytes& block : blocks_.at(set)) packet.block(block);
    return {packet};
  }
  for (const Bytes& block : blocks_.at(set)) {
    // The version is repeated in each message of the set, so any one of them tells which version
    // it belongs to.
    messages.push_back(Packet(ServerCommand::NOT_MAP, subCommandOf(set)).byte(version(set)).bytes(block));
  }
  return messages;
}

// These four handlers ignore the request and differ only in the set they name.
void sendGameData(Visitor& visitor, const Request&) { sendSet(visitor, "data"); }
void sendMapData(Visitor& visitor, const Request&) { sendSet(visitor, "map"); }
void sendSkillData(Visitor& visitor, const Request&) { sendSet(visitor, "skill"); }
void sendItemData(Visitor& visitor, const Request&) { sendSet(visitor, "item"); }

void sendLevelNames(Visitor& visitor, const Request& request) {
  const auto names = levelNames(static_cast<int>(request.number("race")));
  Packet packet(ServerCommand::LEVEL_CAPTIONS);
  packet.byte(static_cast<int>(names.size()));
  for (const std::string_view name : names) packet.text(name);
  visitor.send(packet);
}

}  // namespace practice
