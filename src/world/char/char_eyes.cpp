/*
 * Works out when eyes are shut or glow, and paints both over the head. A glow is a list of picture
 * numbers, one per step, in which -1 means dark. EyeGlow walks through one list, rests, then picks
 * the next at random; paintEyes asks it for the current number and asks blinks for the lids.
 */
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "net/race.h"
#include "ui/game_canvas.h"
#include "world/char/body_part.h"
#include "world/char/own_char.h"
#include "world/effects/effect_image.h"

// Eyes that close now and then, and those of one head that glow.

namespace {

struct Pictures {
  ImagePtr closed = Image::loadX4("/mainImage/myTexture2dmat-trai-dat.png");
  ImagePtr closedOlvren = Image::loadX4("/mainImage/myTexture2dmat-olvren.png");
  EffectImage red{Image::loadX4("/redeye.png"), 14, 10};
};

// Dark for a moment, then the two glowing frames in turn, then dark again.
std::vector<int> glow(int dark, std::vector<int> frames, int times, std::vector<int> tail) {
  // The length is twice the dark part, plus the repeated frames, plus the tail: FIRST_GLOW has 2 +
  // 24 + 2 + 2 = 30 steps, SHORT_GLOW 4 + 15 + 4 = 23.
  std::vector<int> sequence(dark, -1);
  for (int i = 0; i < times; ++i) sequence.insert(sequence.end(), frames.begin(), frames.end());
  sequence.insert(sequence.end(), tail.begin(), tail.end());
  sequence.insert(sequence.end(), dark, -1);
  return sequence;
}

const std::vector<int> FIRST_GLOW = glow(2, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> LONG_GLOW = glow(4, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> SHORT_GLOW = glow(4, {0, 0, 1, 1, 1}, 3, {});

}  // namespace

EyeGlow::EyeGlow() : sequence_(&FIRST_GLOW) {}

void EyeGlow::update() {
  const int64_t now = GameCanvas::instance().timeNow;
  if (now <= restsUntil_) {
    // Step 0 is dark in all three lists, so the eyes do not glow during the rest.
    step_ = 0;
    return;
  }
  if (++step_ < static_cast<int>(sequence_->size())) return;
  // Going back to 0 together with the change of list keeps step_ inside the new one, which may be
  // shorter.
  step_ = 0;
  restsUntil_ = now + GameUtil::randomRange(2000, 3500);
  sequence_ = GameUtil::randomBelow(2) == 0 ? &LONG_GLOW : &SHORT_GLOW;
}

int EyeGlow::frame() const { return (*sequence_)[step_]; }

bool Char::blinks(int pose) const {
  const bool isReadyToCharge = isOwn && getOwnChar().isChargeSkill();
  if (state != CharState::Stand || charId < 1 || noBlink || isReadyToCharge || transformPose || pose > 1 ||
      skillPlay.anim || look().hasBackItem())
    return false;
  // A stunned character keeps its eyes shut. Others shut them for one tick in thirty, shifted by
  // charId so that a crowd does not blink in step: id 7 blinks at tick 23, id 8 at tick 22.
  return stun.isOn || (charId + GameCanvas::instance().gameTick) % 30 == 0;
}

void Char::paintEyes(Canvas& g, int atX, int atY, int dir, int pose) const {
  const Pictures& pictures = perClient<Pictures>();
  const Side side(dir);
  const PartPlace& place = framePose(pose).head;
  const int glow = look().head == EyeGlow::HEAD && isAtRest() ? eyeGlow.frame() : -1;
  // The head's picture is needed only to place the glow, so it is not asked for while the eyes are
  // dark.
  if (const PartImage* head = glow == -1 ? nullptr : partImage(look().head, place)) {
    pictures.red.paintFrame(glow, atX + side.sign * (place.dx + head->dx + 8), atY + head->dy - place.dy + 15,
                            side.transform, side.anchor, g);
  }
  if (blinks(pose)) {
    g.drawImage(race == Race::MARSH ? pictures.closedOlvren : pictures.closed, atX - 2 * side.sign,
                atY - pose - (race == Race::MARSH ? 22 : 21), side.anchor);
  }
}
