#pragma once

#include <memory>
#include <vector>

class Canvas;
class EffectSkill;

// The running special-skill effects, in four layers of the world's picture.
class EffectLayers {
 public:
  using List = std::vector<std::shared_ptr<EffectSkill>>;
  static EffectLayers& instance();

  List screen;  // over everything; goes on when the map changes
  List front;
  List middle;
  List behind;  // behind the people

  static void add(std::shared_ptr<EffectSkill> effect);  // into the list of its layer
  static void updateAll();
  static void paint(const List& list, Canvas& g);
  static void clearMap();  // those of the screen stay
  static void clearAll();
};
