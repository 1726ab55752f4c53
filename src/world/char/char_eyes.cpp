#include "base/game_util.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/char/idle_anim.h"

// The glowing eyes of one head.

// Dark for a moment, then the two glowing frames in turn, then dark again.
static std::vector<int> glow(int dark, std::vector<int> frames, int times, std::vector<int> tail) {
  std::vector<int> sequence(dark, -1);
  for (int i = 0; i < times; ++i) sequence.insert(sequence.end(), frames.begin(), frames.end());
  sequence.insert(sequence.end(), tail.begin(), tail.end());
  sequence.insert(sequence.end(), dark, -1);
  return sequence;
}

const std::vector<int> IdleAnim::FIRST = glow(2, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> IdleAnim::LONG_GLOW = glow(4, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> IdleAnim::SHORT_GLOW = glow(4, {0, 0, 1, 1, 1}, 3, {});

void Char::updateIdleAnim() {
  if (outfit.head != 934) return;
  const int64_t now = GameCanvas::instance().timeNow;
  if (now <= idleAnimAt) {
    idleAnimStep = 0;
    return;
  }
  if (++idleAnimStep < static_cast<int>(idleAnim->size())) return;
  idleAnimStep = 0;
  idleAnimAt = now + GameUtil::randomRange(2000, 3500);
  idleAnim = GameUtil::randomBelow(2) == 0 ? &IdleAnim::LONG_GLOW : &IdleAnim::SHORT_GLOW;
}
