#pragma once

#include <memory>
#include <vector>

#include "base/client.h"

class Canvas;
class EffectInstance;

// The effects of the map in the order of their making, painted by layer.
class EffectList {
 public:
  static EffectList& instance() { return perLogin<EffectList>(); }

  std::vector<std::shared_ptr<EffectInstance>> effects;

  void add(std::shared_ptr<EffectInstance> effect) { effects.push_back(std::move(effect)); }
  std::shared_ptr<EffectInstance> findById(int id) const;
  void removeById(int id);
  void clear() { effects.clear(); }
  void updateAll();

  void paintLayer1(Canvas& g) const { paintLayer(g, 1); }  // behind the tiles
  void paintLayer2(Canvas& g) const { paintLayer(g, 2); }
  void paintLayer3(Canvas& g) const { paintLayer(g, 3); }
  void paintLayer4(Canvas& g) const { paintLayer(g, 4); }  // over everything
  // Effects that hang in the scenery, moved with it; `layer` is 0 to -3.
  void paintBackgroundLayer(Canvas& g, int offsetX, int offsetY, int layer) const;

 private:
  void paintLayer(Canvas& g, int layer) const;
};
