#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/client.h"
#include "engine/bytes.h"
#include "graphics/image.h"
#include "world/pointers.h"

class Canvas;
class EffectData;

// One playing animation of an EffectData, at a point of the map or on a character.
class EffectInstance {
 public:
  enum Mode {
    UntilNear,      // repeats a part of it until the player comes near
    Once,           // from beginning to end
    RandomMirror,   // over and over, mirrored at random
    OnceThenBlank,  // like Once, but its last frame isn't shown
    OnOwner,        // on a character
    BesideOwner
  };

  EffectInstance(int id, int x, int y, int layer, int plays = 1)
      : EffectInstance(id, x, y, layer, plays, 1) {}
  // As servers describe them: `loops` rounds of `hold` plays. With loops -1 it never ends, with hold -1 after
  // the first play.
  EffectInstance(int id, int x, int y, int layer, int loops, int hold);
  EffectInstance(int id, const CharPtr& owner, int layer, int loops, int hold, int alwaysShown,
                 int offsetX = 0, int offsetY = 0);

  int id;
  int mode;
  int loopStart = -1, loopEnd = -1;  // the part that UntilNear repeats
  Weak<Char> owner;
  int frame = 0;
  int x, y;
  int loops, hold;
  int layer;
  int alwaysShown = 0;    // whatever the owner does
  int transform;          // -1 as stored and not lifted with the world, 0 as stored, 1 mirrored
  int64_t expiresAt = 0;  // when the owner drops a timed mark
  int offsetX = 0, offsetY = 0;
  bool finished = false;  // leaves the list it is in

  void update();
  void paint(Canvas& g) const;
  void paintAt(Canvas& g, int originX, int originY) const;

  // The sprites of the effects, shared by all that play the same one.
  struct Shared {
    std::vector<std::shared_ptr<EffectData>> templateCache;  // oldest first
    std::vector<int> recentTemplateIds;
  };
  static Shared& shared() { return perLogin<Shared>(); }
  static std::shared_ptr<EffectData> findTemplate(int id);
  static void removeTemplate(int id);
  // The server's answer to a request for missing sprites.
  static void receiveTemplate(int fileId, ByteView data, int format, const ImagePtr& image);

 private:
  EffectInstance(int id, Mode mode, int layer, int loops, int hold, int transform);
  void playFixedCycle();
  void start(int length);
  void advance(int length);
  void follow(const Char& character);
  void reachEnd();
  bool countPlay();  // true when a repetition is over
  void mirrorAtRandom();
  bool isPlayerNear() const;

  std::shared_ptr<EffectData> data_;
  int step_ = 0;
  int plays_ = 0;
  bool visible_ = true;
  bool playingOut_ = false;  // the player came near
  bool started_ = false;
};
