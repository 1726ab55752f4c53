#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "world/item/item_stat.h"
#include "world/pointers.h"

class Canvas;
class ChatPopup;
class InfoEntry;
using InfoEntryPtr = std::shared_ptr<InfoEntry>;

// One card of the player's collection: a mob or a dressed character, and what it gives.
class InfoEntry {
 public:
  // Without a mob template (-1) the card shows a dressed character.
  void init(int id, int number, int iconId, int rarity, bool hasLook, int mobTemplateId,
            const std::string& name, const std::string& description, CharPtr look,
            std::vector<ItemStat> options);
  void setLevel(int level);
  void setState(int state);  // 1: active
  void setProgress(int progress, int progressNeeded);

  static CharPtr makeLook(int head, int body, int leg, int bag);
  static InfoEntryPtr find(const std::vector<InfoEntryPtr>& list, int id);

  void paintPicture(Canvas& g, int x, int y);
  void paintSparkles(Canvas& g, int x, int y);

  int id = 0, number = 0, iconId = 0, rarity = 0;
  int progress = 0, progressNeeded = 0;  // a full card sparkles
  int level = 0, state = 0;
  bool hasLook = false;
  std::string name, description;
  CharPtr look;
  MobPtr mob;
  std::vector<ItemStat> options;         // each counts from its level on
  std::shared_ptr<ChatPopup> textBlock;  // description and options, ready to paint

 private:
  struct Sparkle {
    int dx = 0, dy = 0, delay = 0, waited = 0;
  };

  std::string describe() const;
  char optionColour(const ItemStat& option) const;
  void buildTextBlock();
  void refillSparkles();

  int64_t mobRetryTime_ = 0;
  std::vector<Sparkle> sparkles_;
};
