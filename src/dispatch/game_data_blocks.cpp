/*
 * Turns the binary blocks that describe the game into the shared tables that the rest of the
 * client looks things up in. Fields are read strictly in wire order, and entries without an id on
 * the wire take their position as id. Maps, skills, options and item templates are first parsed
 * into local containers and moved into the tables after the last read, so a BadInput halfway
 * leaves the old contents whole. The animated heads work differently: they fall back to a built-in
 * row.
 */
#include "dispatch/game_data_blocks.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "base/bad_input.h"
#include "base/byte_reader.h"
#include "graphics/text_font.h"
#include "world/char/char.h"
#include "world/game_tables.h"
#include "world/item/item_stat.h"
#include "world/item/item_template.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"

namespace {

// Two bytes is the least a text can take, its length prefix alone.
std::vector<std::string> readTexts(ByteReader& in, int64_t count) {
  std::vector<std::string> texts(in.checkedCount(count, 2));
  for (auto& text : texts) text = in.readUTF();
  return texts;
}

std::shared_ptr<NpcTemplate> readNpcTemplate(ByteReader& in, int id) {
  auto npc = std::make_shared<NpcTemplate>();
  npc->id = id;
  npc->name = in.readUTF();
  npc->head = in.readShort();
  npc->body = in.readShort();
  npc->leg = in.readShort();
  // A menu may consist of nothing but its count byte, hence the minimum of 1.
  npc->menus.resize(in.checkedCount(in.readByte(), 1));
  for (auto& menu : npc->menus) menu = readTexts(in, in.readByte());
  return npc;
}

MobTemplate readMobTemplate(ByteReader& in, int id) {
  MobTemplate mob;
  mob.id = id;
  mob.moveKind = in.readByte();
  mob.templateName = in.readUTF();
  mob.baseHp = in.readInt();
  mob.roamRange = in.readByte();
  mob.moveSpeed = in.readByte();
  mob.projectileStyle = in.readByte();
  return mob;
}

std::unique_ptr<Skill> readSkill(ByteReader& in) {
  auto skill = std::make_unique<Skill>();
  skill->id = in.readShort();
  skill->level = in.readByte();
  skill->powerRequired = in.readLong();
  skill->manaCost = in.readShort();
  skill->cooldown = in.readInt();
  skill->rangeX = in.readShort();
  skill->rangeY = in.readShort();
  // Read and dropped, as is the short below: without these reads every later field would be taken
  // from the wrong offset.
  in.readByte();
  skill->damage = in.readShort();
  in.readShort();
  skill->moreInfo = in.readUTF();
  return skill;
}

// A skill with its levels, not yet in the table.
struct SkillEntry {
  // The entry owns the template and its levels until the whole block has been read, so a failed
  // read frees them without a trace in SkillTable.
  std::unique_ptr<SkillTemplate> tmpl = std::make_unique<SkillTemplate>();
  std::vector<std::unique_ptr<Skill>> levels;
};

SkillEntry readSkillTemplate(ByteReader& in) {
  SkillEntry entry;
  SkillTemplate& tmpl = *entry.tmpl;
  tmpl.templateId = in.readByte();
  tmpl.name = in.readUTF();
  tmpl.maxLevel = in.readByte();
  tmpl.subType = in.readByte();
  tmpl.kind = in.readByte();
  tmpl.iconId = in.readShort();
  tmpl.nextLevelText = in.readUTF();
  // Wrapped here once, so the table holds finished lines for a width of 130 and not the raw text.
  tmpl.description = TextFont::smallDarkGreen().splitToWidth(in.readUTF(), 130);
  // 28 is the size of one level with an empty moreInfo, dropped fields included:
  // 2+1+8+2+4+2+2+1+2+2+2. It has to change along with readSkill.
  entry.levels.resize(in.checkedCount(in.readByte(), 28));
  for (auto& level : entry.levels) level = readSkill(in);
  return entry;
}

// Consumes the entry. The template goes in first because its levels need its final pointer.
SkillTemplate* addToTable(SkillEntry entry) {
  SkillTemplate* tmpl = SkillTable::keep(std::move(entry.tmpl));
  for (auto& level : entry.levels) {
    // Has to precede the move below, after which `level` is empty.
    level->tmpl = tmpl;
    tmpl->skills.push_back(SkillTable::add(std::move(level)));
  }
  return tmpl;
}

std::shared_ptr<ItemTemplate> readItemTemplate(ByteReader& in, int id) {
  auto item = std::make_shared<ItemTemplate>();
  item->id = id;
  item->type = in.readByte();
  item->race = in.readByte();
  item->name = in.readUTF();
  item->description = in.readUTF();
  item->level = in.readByte();
  item->powerRequired = in.readInt();
  item->iconId = in.readShort();
  item->partId = in.readShort();
  item->stackable = in.readBoolean();
  return item;
}

void readOptionTemplates(ByteReader& in) {
  // At least 3 bytes an option: an empty name and the byte that is dropped.
  std::vector<std::shared_ptr<const ItemStatTemplate>> options(in.checkedCount(in.readInt(), 3));
  for (size_t i = 0; i < options.size(); i++) {
    auto option = std::make_shared<ItemStatTemplate>();
    option->id = static_cast<int>(i);
    option->name = in.readUTF();
    in.readByte();  // when it counts on a worn item
    options[i] = option;
  }
  GameTables::instance().itemOptions = std::move(options);
}

// `end` is exclusive: first 10 and end 13 read three templates with the ids 10, 11 and 12. An
// `end` at or below `first` reads none, though with replaceAll the table is still emptied.
void readItemTemplates(ByteReader& in, int first, int end, bool replaceAll) {
  std::vector<std::shared_ptr<ItemTemplate>> items;
  // Called for its check alone, the result isn't needed. 16 bytes is a template with empty name
  // and description.
  in.checkedCount(std::max(end - first, 0), 16);
  for (int id = first; id < end; id++) items.push_back(readItemTemplate(in, id));
  // Waits until all templates have been parsed, since a throw above must not cost the old ones.
  if (replaceAll) ItemTemplateTable::clear();
  for (auto& item : items) ItemTemplateTable::add(std::move(item));
}

// A damaged table leaves the heads that always move.
void readAnimatedHeads(ByteReader& in) {
  auto& heads = Char::shared().animatedHeads;
  // Set before anything is read, so a BadInput below leaves this one row, not the rows of an
  // earlier block. The exception ends here and the caller sees a normal return.
  heads = {{542, 543}};
  try {
    std::vector<std::vector<int>> rows(in.checkedCount(in.readShort(), 1));
    for (auto& row : rows) {
      row.resize(in.checkedCount(in.readByte(), 2));
      for (int& part : row) part = in.readShort();
    }
    heads = std::move(rows);
  } catch (const BadInput&) {
  }
}

}  // namespace

int readMapData(ByteReader& in) {
  const int version = in.readUnsignedByte();
  auto mapNames = readTexts(in, in.readUnsignedByte());
  // Nine bytes is an NPC with an empty name and no menus: 2+3*2+1. For mobs below it is
  // 1+2+4+1+1+1 = 10.
  std::vector<std::shared_ptr<NpcTemplate>> npcs(in.checkedCount(in.readByte(), 9));
  for (size_t i = 0; i < npcs.size(); i++) npcs[i] = readNpcTemplate(in, static_cast<int>(i));
  std::vector<MobTemplate> mobs(in.checkedCount(in.readByte(), 10));
  for (size_t i = 0; i < mobs.size(); i++) mobs[i] = readMobTemplate(in, static_cast<int>(i));

  TileMap::instance().mapNames = std::move(mapNames);
  NpcChar::shared().npcTemplates = std::move(npcs);
  Mob::shared().mobTemplates = std::move(mobs);
  // The fresh templates lack the sprite data that onMobTemplateSprite gave the old ones, so what
  // was noted about loaded ids no longer holds.
  Mob::shared().loadedTemplateIds.clear();
  return version;
}

int readSkillData(ByteReader& in) {
  struct ClassEntry {
    std::string name;
    std::vector<SkillEntry> skills;
  };
  const int version = in.readUnsignedByte();
  const auto optionNames = readTexts(in, in.readByte());
  std::vector<ClassEntry> classes(in.checkedCount(in.readByte(), 3));
  for (auto& entry : classes) {
    entry.name = in.readUTF();
    // A skill without levels and with empty texts takes 13 bytes: 1+2+1+1+1+2+2+2+1.
    entry.skills.resize(in.checkedCount(in.readByte(), 13));
    for (auto& skill : entry.skills) skill = readSkillTemplate(in);
  }

  // Nothing is read from `in` past this point, so the tables can't be left half replaced by a
  // short block.
  GameTables& tables = GameTables::instance();
  tables.skillOptions.clear();
  for (const auto& name : optionNames) {
    // The size before the push is the id, so the options count from 0 in wire order; the classes
    // below do the same.
    tables.skillOptions.push_back({static_cast<int>(tables.skillOptions.size()), name});
  }
  tables.charClasses.clear();
  for (auto& entry : classes) {
    auto charClass = std::make_shared<CharClass>();
    charClass->id = static_cast<int>(tables.charClasses.size());
    charClass->name = std::move(entry.name);
    for (auto& skill : entry.skills) charClass->templates.push_back(addToTable(std::move(skill)));
    tables.charClasses.push_back(std::move(charClass));
  }
  return version;
}

// Version and type are stored in `block` before any read of the contents, so the caller has them
// even when that throws. For a type not listed here the rest stays unread.
void readItemData(ByteReader& in, ItemBlock& block) {
  block.version = in.readUnsignedByte();
  block.type = in.readUnsignedByte();
  if (block.type == ItemBlock::Options) {
    readOptionTemplates(in);
  } else if (block.type == ItemBlock::AllTemplates) {
    readItemTemplates(in, 0, in.readShort(), true);
  } else if (block.type == ItemBlock::MoreTemplates) {
    // Needs its own statement: C++ leaves the order of argument evaluation open, so two reads
    // within one call could swap first and end.
    const int first = in.readShort();
    readItemTemplates(in, first, in.readShort(), false);
  } else if (block.type == ItemBlock::AnimatedHeads) {
    readAnimatedHeads(in);
  }
}
