#pragma once

class ByteReader;

// Readers of the blocks that describe the game: maps, NPCs and mobs, skills, items. Each gives the version
// of its block and throws BadInput for one that is cut short; the tables then keep what they had.
int readMapData(ByteReader& in);
int readSkillData(ByteReader& in);

struct ItemBlock {
  enum Type { Options = 0, AllTemplates = 1, MoreTemplates = 2, AnimatedHeads = 100 };
  int version = 0;
  int type = MoreTemplates;
};
void readItemData(ByteReader& in, ItemBlock& block);  // `block` tells what it was, also when it fails
