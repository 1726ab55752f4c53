#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "graphics/image.h"

class Canvas;
class Char;
class EffectImage;
class EffectSprite;

// A numbered special-skill effect: banner, sparkles, lines, motes, aura, glow, beam, volley, sphere.
class EffectSkill {
 public:
  using Targets = std::vector<std::shared_ptr<EffectSprite>>;

  // On a copy of a character, toward an aim point.
  EffectSkill(int kind, int variant, int imageParam, std::shared_ptr<Char> owner, std::shared_ptr<EffectSprite> target,
              int layer, int lifetimeMs, int spread, int extra);
  // At a point.
  EffectSkill(int kind, int variant, int imageParam, int x, int y, int layer, int direction, int lifetimeMs,
              Targets targets, int extra = 0);
  ~EffectSkill();

  int kind;
  int variant;
  int imageParam;  // chooses the pictures that the server names
  int extra = 0;   // handed on to the effects that this one starts
  int16_t spread = 0;
  int x = 0, y = 0;
  int direction = 0;
  int mirror = 0;
  int layer;
  int tick = 0;
  int16_t lifetimeMs;  // below 1: until the kind's own end
  int64_t createdAt;
  bool ended = false;

  void update();
  void paint(Canvas& g);

  // A packaged picture, or none.
  static ImagePtr loadBuiltInImage(int id);
  // Frame width, height of the strip and number of frames of a packaged picture.
  struct Size {
    int width, stripHeight, count;
  };
  static Size builtInSize(int id);

 private:
  struct Behaviour;  // what one kind adds
  std::unique_ptr<Behaviour> behaviour_;
};
