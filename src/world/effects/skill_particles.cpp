/*
 * Shows four effects made of small pieces: a dropping banner, sparkles that pop up again and
 * again, bursts of lines, and rising motes. Constructors choose the random places and speeds,
 * update moves the pieces and ends the effect, and paint only reads what is stored. The lines
 * measure their lifetime by the clock, the others by the effect's ticks. The banner can also start
 * another effect when it lands.
 */
#include <algorithm>
#include <array>
#include <vector>

#include "base/bad_input.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/skill_show.h"

// The skill effects that are made of small moving pieces.
namespace {

int between(int low, int high) { return GameUtil::randomRange(low, high); }

// Drops from the top of the screen and stays a while; what it says depends on the kind.
class BannerShow : public SkillShow {
 public:
  // The kind is part of the image number: kind 2 takes image 6.
  explicit BannerShow(EffectSkill& effect) : SkillShow(effect), image_(4 + effect.kind) {}

  void update() override {
    constexpr int lifeTicks = 100, fullSpeed = 15;
    const auto& canvas = GameCanvas::instance();
    const int landingY = canvas.height / 3 + 10;
    effect.x = canvas.halfWidth;
    // Set before the drop moves on, so the picture shows the height reached in the step before.
    effect.y = bottom_;
    if (effect.tick > lifeTicks) effect.end();
    speed_ = std::min(speed_ + 1, fullSpeed);
    // On a screen 300 high the landing is at 110. The bottom goes 11, 23, 36, 50, 65, 80, 95, and
    // the next 15 would reach 110, so the banner lands.
    if (bottom_ + speed_ < landingY) {
      bottom_ += speed_;
      return;
    }
    // Must come before the line below: only the difference tells the landing step from the later
    // ones, and it keeps the next effect from starting at every update.
    if (bottom_ != landingY) startNext();
    bottom_ = landingY;
  }

  void paint(Canvas& g) const override {
    image_.paintFrame(image_.frameAt(effect.tick / 5), effect.x, effect.y, 0, Anchor::BOTTOM_CENTER, g);
  }

 private:
  void startNext() const {
    // The variant is the kind of effect to start next, with -1 for none.
    if (effect.variant != -1) effect.start(effect.variant, 0, effect.x, bottom_, effect.layer, 0);
  }

  const EffectImage image_;
  int speed_ = 10, bottom_ = 0;
};

class SparkleShow : public SkillShow {
 public:
  explicit SparkleShow(EffectSkill& effect) : SkillShow(effect), image_(7) {
    if (effect.variant != 0) throw BadInput("sparkles without a picture");
    sparkles_.resize(between(3, 5));
    for (size_t i = 0; i < sparkles_.size(); i++) place(i);
  }

  void update() override {
    constexpr int lifeTicks = 90;
    for (size_t i = 0; i < sparkles_.size(); i++) {
      EffectSprite& sparkle = sparkles_[i];
      // The test for equality plays the sound at most once for each placing.
      if (++sparkle.steps == sparkle.delay) effect.playSound(SoundCues::FIREWORK);
      // With a delay of 5 and 4 frames a sparkle is placed anew at step 17, with another delay and
      // position.
      if (sparkle.steps - sparkle.delay >= TICKS_PER_FRAME * image_.frameCount) place(i);
    }
    if (effect.tick >= lifeTicks) effect.end();
  }

  void paint(Canvas& g) const override {
    for (const EffectSprite& sparkle : sparkles_) {
      const int shown = sparkle.steps - sparkle.delay;
      // Still in its delay, so nothing shows yet.
      if (shown < 0) continue;
      image_.paintFrame(image_.frameAt(shown / TICKS_PER_FRAME), sparkle.x, sparkle.y, 0, Anchor::CENTER, g);
    }
  }

 private:
  static constexpr int TICKS_PER_FRAME = 3;

  void place(size_t i) {
    EffectSprite& sparkle = sparkles_[i];
    const int side = GameUtil::randomBelow(45);
    sparkle.steps = 0;
    sparkle.delay = GameUtil::randomBelow(10);
    // Odd ones go to the right and even ones to the left, so sparkles are spread over both sides.
    sparkle.x = effect.x + (i % 2 == 1 ? side : -side);
    sparkle.y = effect.y - GameUtil::randomBelow(34);
  }

  const EffectImage image_;
  std::vector<EffectSprite> sparkles_;
};

// A gliding streak. All values in thousandths of a pixel.
struct Mover {
  int x1 = 0, y1 = 0, x2 = 0, y2 = 0;
  int vx = 0, vy = 0;  // per step
  bool thick = false;

  void step() { x1 += vx, y1 += vy, x2 += vx, y2 += vy; }
};

// Bursts of eight short lines that rush in toward a point.
class LineShow : public SkillShow {
 public:
  explicit LineShow(EffectSkill& effect) : SkillShow(effect) {
    // The variant picks a row of the colour table in startBurst, which has three.
    if (effect.variant < 0 || effect.variant > 2) throw BadInput("lines without colours");
    startBurst();
  }

  void update() override {
    for (Mover& line : lines_) line.step();
    // The effect's tick counts within one burst, so the lifetime is checked only between bursts
    // and the last one runs to its end. A lifetime of 0 gives a single burst.
    if (effect.tick < burstTicks_) return;
    effect.tick = 0;
    const bool goesOn = GameCanvas::instance().timeNow - effect.createdAt < effect.lifetimeMs;
    if (goesOn) {
      startBurst();
    } else {
      effect.end();
    }
  }

  void paint(Canvas& g) const override {
    for (size_t i = 0; i < lines_.size(); i++) {
      const Mover& line = lines_[i];
      const int x1 = line.x1 / 1000, y1 = line.y1 / 1000, x2 = line.x2 / 1000, y2 = line.y2 / 1000;
      // A line and its opposite partner stand next to each other in the array and share a colour.
      g.setColor(colors_[i / 2]);
      g.drawLine(x1, y1, x2, y2);
      if (line.thick) g.drawLine(x1 + 1, y1, x2 + 1, y2);
    }
  }

 private:
  void startBurst() {
    constexpr int sets[3][3] = {
        {0xF8E020, 0xF8B048, 0xFFFFFF}, {0x6B8000, 0xC0EE78, 0xFFFFFF}, {0x24BBFF, 0xB6E8FF, 0xFFFFFF}};
    constexpr int sectors[] = {40, 85, 130, 175}, sectorWidth = 35;
    burstTicks_ = between(4, 6);
    for (int& color : colors_) {
      // One half of the draws takes white directly, the other picks among all three, so white
      // comes up two times in three.
      color = sets[effect.variant][GameUtil::randomBelow(2) != 0 ? 2 : GameUtil::randomBelow(3)];
    }
    for (size_t i = 0; i < std::size(sectors); i++) {
      const int length = between(10, 20), speed = between(5, 8);
      // Each sector spans 35 degrees up to its number, 5 to 40, then 50 to 85 and so on. The gaps
      // of 10 keep neighbouring lines apart.
      const int angle = between(sectors[i] - sectorWidth, sectors[i]), near = between(13, 23);
      const bool thick = GameUtil::randomBelow(4) == 0;
      lines_[2 * i] = line(angle, near, near + length, speed, thick);
      // The partner lies across the point, a few degrees off, with the same length and speed.
      lines_[2 * i + 1] = line(angle + GameUtil::randomSigned(2, 5) + 180, near, near + length, speed, thick);
    }
  }

  // In thousandths of a pixel; the sine's 1024 comes close enough.
  Mover line(int angle, int near, int far, int speed, bool thick) const {
    const int sin = GameUtil::sin(angle), cos = GameUtil::cos(angle), x = effect.x * 1000,
              y = effect.y * 1000;
    // The first end is the outer one, and the speed points inward. At angle 0 around y 100, with
    // near 20, far 30 and speed 6, the line runs from 69280 to 79520, pixels 69 to 79, and comes
    // down 6144 a step.
    return {x - far * sin, y - far * cos, x - near * sin, y - near * cos, speed * sin, speed * cos, thick};
  }

  std::array<Mover, 8> lines_;
  std::array<int, 4> colors_{};  // one for two lines
  int burstTicks_ = 0;
};

// One or two small lights that rise and vanish.
class MoteShow : public SkillShow {
 public:
  explicit MoteShow(EffectSkill& effect) : SkillShow(effect), image_(8), vanishY_(effect.y - 40) {
    motes_.resize(between(1, 3));
    for (EffectSprite& mote : motes_) {
      mote.x = effect.x + GameUtil::randomSigned(0, 20);
      mote.y = effect.y + GameUtil::randomNonZero(7);
      const int frames = image_.frameCount;
      // The direction serves as the frame number and stays for life. Bright motes leave out the
      // first two frames and the others the upper ones, so the picture needs more than two.
      mote.direction = effect.kind == EffectSkill::MotesBright ? between(2, frames) : between(0, frames - 2);
      mote.vy = -between(1, 4);
    }
  }

  void update() override {
    for (EffectSprite& mote : motes_) mote.move();
    // Motes that have risen past the limit go one by one; the effect still waits for its ticks,
    // even with none left.
    std::erase_if(motes_, [&](const EffectSprite& mote) { return mote.y < vanishY_; });
    if (effect.tick >= lifeTicks_) effect.end();
  }

  void paint(Canvas& g) const override {
    for (const EffectSprite& mote : motes_) {
      image_.paintFrame(mote.direction, mote.x, mote.y, 0, Anchor::CENTER, g);
    }
  }

 private:
  const EffectImage image_;
  const int vanishY_;
  const int lifeTicks_ = between(23, 27);
  std::vector<EffectSprite> motes_;
};

}  // namespace

SkillShowPtr makeBanner(EffectSkill& effect) { return std::make_unique<BannerShow>(effect); }
SkillShowPtr makeSparkles(EffectSkill& effect) { return std::make_unique<SparkleShow>(effect); }
SkillShowPtr makeLines(EffectSkill& effect) { return std::make_unique<LineShow>(effect); }
SkillShowPtr makeMotes(EffectSkill& effect) { return std::make_unique<MoteShow>(effect); }
