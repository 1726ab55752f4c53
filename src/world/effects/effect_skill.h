#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "world/pointers.h"

class Canvas;
class EffectImage;
class EffectSprite;
class SkillShow;

// A numbered special-skill effect: banner, sparkles, lines, motes, aura, glow, and those of the aimed skills.
class EffectSkill {
 public:
  // clang-format off
  enum Kind {
    Banner = 0, Banner1 = 1, Banner2 = 2, Sparkles = 3, Lines = 9, MotesDark = 10, MotesBright = 11, Blast = 16,
    MuzzleFlash = 17, Aura24 = 18, Aura25 = 19, Aura26 = 20, Glow24 = 21, Glow25 = 22, Glow26 = 23, Dawn = 24,
    Seeds = 25, SteamBall = 26
  };
  // clang-format on
  using Targets = std::vector<std::shared_ptr<EffectSprite>>;

  // On a copy of a character, toward an aim point.
  EffectSkill(int kind, int variant, int imageParam, CharPtr owner, std::shared_ptr<EffectSprite> target,
              int layer, int lifetimeMs, int spread, int extra);
  // At a point.
  EffectSkill(int kind, int variant, int imageParam, int x, int y, int layer, int direction, int lifetimeMs,
              Targets targets, int extra = 0);
  ~EffectSkill();

  void update();
  void paint(Canvas& g);
  void end();

  const int kind;
  const int variant;
  const int imageParam;  // chooses the pictures that the server names
  const int extra;       // handed on to the effects that this one starts
  const int layer;
  const int16_t lifetimeMs;  // below 1: until the kind's own end
  const int16_t spread;      // how far the aim scatters
  const int64_t createdAt;
  int x = 0, y = 0;
  int direction = 0;
  int tick = 0;
  bool ended = false;

  const CharPtr owner;
  const std::shared_ptr<EffectSprite> target;
  const Targets targets;
  std::vector<std::shared_ptr<EffectImage>> images;

  int mirror() const { return direction == -1 ? 2 : 0; }  // as a drawing transform
  bool isTimeUp() const;                                  // never without a lifetime
  // Another effect with the same pictures.
  void start(int otherKind, int otherVariant, int px, int py, int otherLayer, int otherDirection,
             int millis = -1) const;
  void playSound(int number) const;

 private:
  void create();
  void loadImages();
  template <class Step>
  void survive(const char* what, Step step);

  std::unique_ptr<SkillShow> show_;  // none for kinds that nobody knows: those do nothing
};
