#pragma once

#include <memory>
#include <vector>

class Canvas;
class EffectSkill;

// The running special-skill effects, in four layers of the world's picture.
class EffectLayers {
 public:
  using List = std::vector<std::shared_ptr<EffectSkill>>;
  struct Shared {
    List layer0;  // over everything
    List layer1;
    List layer2;
    List other;  // under everything
  };
  static Shared& shared();

  static void add(std::shared_ptr<EffectSkill> effect);  // into the list of its layer
  static void updateAll();
  static void paint(const List& list, Canvas& g);
  static void clearAll();
};
