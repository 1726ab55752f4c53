/*
 * Holds the data of one collection card together with what is needed to paint it. The setters take
 * level, state and progress apart from init, so these can change while the rest of the card stays.
 * Look, mob and text block are shared pointers that start out empty.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Only pointers and references to these types occur here, so declarations do; code that uses their
// members has to include their headers.
class Canvas;
class Char;
class ChatPopup;
class Mob;
struct ItemStat;
class InfoEntry;
using InfoEntryPtr = std::shared_ptr<InfoEntry>;

// One card of the player's collection.
class InfoEntry {
 public:
  struct Option {
    std::shared_ptr<ItemStat> stat;
    int fromLevel = 0;
  };

  void init(int id, int number, int iconId, int rarity, bool hasLook, int mobTemplateId, const std::string& name,
            const std::string& description, std::shared_ptr<Char> look, std::vector<Option> options);
  void setLevel(int level);
  void setState(int state);  // 1: active
  void setProgress(int progress, int progressNeeded);

  static std::shared_ptr<Char> makeLook(int head, int body, int leg, int bag);
  static InfoEntryPtr find(const std::vector<InfoEntryPtr>& list, int id);

  void paintPicture(Canvas& g, int x, int y);
  void paintSparkles(Canvas& g, int x, int y);

  int id = 0, number = 0, iconId = 0, rarity = 0;
  int progress = 0, progressNeeded = 0;
  int level = 0, state = 0;
  bool hasLook = false;
  std::string name, description;
  std::shared_ptr<Char> look;
  std::shared_ptr<Mob> mob;
  std::vector<Option> options;
  // Made from other fields, so it does not follow by itself when those change.
  std::shared_ptr<ChatPopup> textBlock;  // description and options, ready to paint

 private:
  struct Sparkle {
    int dx, dy, delay, counter;
  };

  std::string describe() const;
  void buildTextBlock();

  int frameIndex_ = 0;
  int64_t mobRetryTime_ = 0;
  std::vector<Sparkle> sparkles_;
};
