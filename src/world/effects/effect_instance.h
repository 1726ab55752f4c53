#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/client.h"

class Canvas;
class Char;
class EffectData;

// One playing animation of an EffectData, at a point of the map or on a character.
class EffectInstance {
 public:
  EffectInstance(int id, int x, int y, int layer, int loops, int hold);
  EffectInstance(int id, const std::shared_ptr<Char>& owner, int layer, int loops, int hold, int alwaysShown,
                 int offsetX = 0, int offsetY = 0);

  int id;
  int mode = 1;  // 0 loops until the player comes near, 1 plays, 2 plays mirrored at random, 3 like 1, 4 and 5 follow
  int loopStart = -1, loopEnd = -1;
  bool playingOut = false;
  std::weak_ptr<Char> owner;
  int step = 0, frame = 0;
  int x = 0, y = 0;
  int loops;  // left to play, -1 endless
  int hold;   // plays per loop, -1 ends at the first end
  int holdCounter = 0;
  bool alive = true;  // painted
  int layer;
  int alwaysShown = 0;
  int transform = 0;  // -1, 0, or 1 for mirrored
  int64_t expiresAt = 0;  // ms; when the owner drops a timed mark
  int offsetX = 0, offsetY = 0;

  struct Shared {
    std::vector<std::shared_ptr<EffectData>> templateCache;  // oldest first
    std::vector<int> recentTemplateIds;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static std::shared_ptr<EffectData> findTemplate(int id);
  static void cacheTemplate(std::shared_ptr<EffectData> data);
  static void removeTemplate(int id);

  void update();
  void paint(Canvas& g) const;
  void paintAt(Canvas& g, int originX, int originY) const;

 private:
  void loadTemplate();

  std::shared_ptr<EffectData> data_;
  bool started_ = false;
};
