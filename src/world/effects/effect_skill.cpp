/*
 * Runs one numbered skill effect: its kind chooses the pictures and a show, and the show does the
 * moving and drawing. Both constructors set the place first and then call create, which loads the
 * images before it makes the show. Later updates and paints go to the show through survive, so
 * that a standard exception there ends this one effect instead of reaching the caller. A kind
 * without a show still counts its ticks.
 */
#include "world/effects/effect_skill.h"

#include <exception>

#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_layers.h"
#include "world/effects/skill_show.h"

namespace {

// Where the pictures of an effect come from: named by the server, else packaged.
struct Picture {
  // The index ends the name that is looked up first; the packaged id serves when that name yields
  // no image.
  int index, packagedId;
};
struct Pictures {
  int family = 0;  // of skills
  std::vector<Picture> list;
};

// The order of the list becomes the order of `images`. Kinds that fall to the default get an empty
// list, so nothing is loaded for them.
Pictures picturesOf(int kind, int variant) {
  switch (kind) {
    case EffectSkill::Blast:
      if (variant == 0) return {26, {{7, 28}}};
      return variant == 1 ? Pictures{26, {{2, 23}}} : Pictures{};
    // clang-format off
    case EffectSkill::MuzzleFlash: return {25, {{2, 16}}};
    case EffectSkill::Aura24: return {24, {{0, 9}}};
    case EffectSkill::Aura25: return {25, {{0, 14}}};
    case EffectSkill::Aura26: return {26, {{0, 21}}};
    case EffectSkill::Glow24: return {24, {{1, 10}}};
    case EffectSkill::Glow25: return {25, {{1, 15}}};
    case EffectSkill::Glow26: return {26, {{1, 22}}};
    case EffectSkill::Dawn: return {24, {{2, 11}, {3, 12}, {4, 13}}};
    case EffectSkill::Seeds: return {25, {{3, 17}, {4, 18}, {5, 19}, {6, 20}}};
    // clang-format on
    case EffectSkill::SteamBall: {
      // Variant 1 gives index 5 and packaged id 26. An unknown variant still fills the first
      // place, so that the common picture stays second in `images`.
      const bool known = variant >= 0 && variant <= 2;
      return {26, {known ? Picture{4 + variant, 25 + variant} : Picture{0, 0}, {3, 24}}};
    }
    default:
      return {};
  }
}

SkillShowPtr makeShow(EffectSkill& effect) {
  switch (effect.kind) {
    // clang-format off
    case EffectSkill::Banner:
    case EffectSkill::Banner1:
    case EffectSkill::Banner2: return makeBanner(effect);
    case EffectSkill::Sparkles: return makeSparkles(effect);
    case EffectSkill::Lines: return makeLines(effect);
    case EffectSkill::MotesDark:
    case EffectSkill::MotesBright: return makeMotes(effect);
    case EffectSkill::Dawn: return makeDawn(effect);
    case EffectSkill::Seeds: return makeSeeds(effect);
    case EffectSkill::SteamBall: return makeSteamBall(effect);
    // clang-format on
    default:
      // Covers kinds 16 to 23, which are the blast, the muzzle flash, the auras and the glows. A
      // new kind numbered in this range becomes a sprite unless it gets its own case above.
      return effect.kind >= EffectSkill::Blast && effect.kind <= EffectSkill::Glow26 ? makeSprite(effect)
                                                                                     : nullptr;
  }
}

// Large weapons on the back push the effects away from the body.
int distanceFromBody(int kind) {
  // The result is multiplied by the facing. For an owner at x 100 with direction -1, an aura
  // starts at 115, behind the body, and a glow at 90, in front of it.
  if (kind >= EffectSkill::Aura24 && kind <= EffectSkill::Aura26) return -15;
  return kind >= EffectSkill::Glow24 && kind <= EffectSkill::Glow26 ? 10 : 15;
}

}  // namespace

EffectSkill::EffectSkill(int kind, int variant, int imageParam, CharPtr character,
                         std::shared_ptr<EffectSprite> aim, int layer, int lifetimeMs, int spread, int extra)
    : kind(kind),
      variant(variant),
      imageParam(imageParam),
      extra(extra),
      layer(layer),
      lifetimeMs(static_cast<int16_t>(lifetimeMs)),
      spread(static_cast<int16_t>(spread)),
      createdAt(Clock::currentTimeMillis()),
      owner(std::move(character)),
      target(std::move(aim)) {
  constexpr int largeWeapon = 1265;
  if (owner) {
    // This moves the character that was passed in, which is why it has to be a copy. The shift
    // comes before x is read, so that the effect starts at the shifted place too.
    if (owner->wearsItemTemplate(largeWeapon)) owner->x += distanceFromBody(kind) * owner->direction;
    x = owner->x;
    y = owner->y;
    direction = owner->direction;
  }
  create();
}

EffectSkill::EffectSkill(int kind, int variant, int imageParam, int x, int y, int layer, int direction,
                         int lifetimeMs, Targets targets, int extra)
    : kind(kind),
      variant(variant),
      imageParam(imageParam),
      extra(extra),
      layer(layer),
      lifetimeMs(static_cast<int16_t>(lifetimeMs)),
      spread(0),
      createdAt(Clock::currentTimeMillis()),
      x(x),
      y(y),
      direction(direction),
      targets(std::move(targets)) {
  create();
}

// Defined here because the header only declares SkillShow, and unique_ptr needs the complete type
// to delete it.
EffectSkill::~EffectSkill() = default;

// Logs a std::exception from the step and ends the effect; other thrown types pass through.
template <class Step>
void EffectSkill::survive(const char* what, Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    CaughtErrors::instance().byPlace.emplace("an effect", error.what());
    DebugLog::logError(what + std::string(error.what()));
    // If the show failed while being made, `show_` is still empty and this just sets the flag.
    end();
  }
}

void EffectSkill::create() {
  loadImages();
  survive("ERR create_Effect: ", [&] { show_ = makeShow(*this); });
}

void EffectSkill::loadImages() {
  const Pictures pictures = picturesOf(kind, variant);
  // Kind 18 with imageParam 3 asks for "Skills_24_3_0" and falls back to packaged image 9.
  const std::string name =
      "Skills_" + std::to_string(pictures.family) + "_" + std::to_string(imageParam) + "_";
  for (const Picture& picture : pictures.list) {
    auto image = EffectImage::byName(name + std::to_string(picture.index));
    images.push_back(image ? std::move(image) : std::make_shared<EffectImage>(picture.packagedId));
  }
}

void EffectSkill::update() {
  // Counted before the show steps, so its first update sees tick 1. Updates go on after the end,
  // while painting stops.
  tick++;
  if (show_) survive("ERR update: ", [&] { show_->update(); });
}

void EffectSkill::paint(Canvas& g) {
  if (show_ && !ended) survive("", [&] { show_->paint(g); });
}

void EffectSkill::end() {
  if (ended) return;
  // Set before the show is told, so that a show which calls end() again from its own end() returns
  // at once.
  ended = true;
  if (show_) show_->end();
}

bool EffectSkill::isTimeUp() const {
  // The lifetime is held in 16 bits, so the longest that fits is 32767 ms.
  return lifetimeMs >= 1 && GameCanvas::instance().timeNow - createdAt >= lifetimeMs;
}

void EffectSkill::start(int otherKind, int otherVariant, int px, int py, int otherLayer, int otherDirection,
                        int millis) const {
  // The new effect takes over imageParam and extra but gets no targets, owner or aim; with the
  // default of -1 ms its time never runs out.
  EffectLayers::add(std::make_shared<EffectSkill>(otherKind, otherVariant, imageParam, px, py, otherLayer,
                                                  otherDirection, millis, Targets{}, extra));
}

void EffectSkill::playSound(int number) const { SoundCues::instance().play(number); }
