#pragma once

#include <memory>
#include <vector>

class Canvas;

// Something short-lived that is drawn over the world or a panel.
class OverlayObject {
 public:
  using List = std::vector<std::shared_ptr<OverlayObject>>;
  struct Shared {
    List worldObjects;  // bubbles, projectiles, effects
    List topObjects;
    List decorObjects;  // not painted in low graphics
    List moveMarkers;
    List loopEffects;      // painted over the panel
    int smallEffects = 0;  // painted in this frame
  };
  static Shared& shared();
  static void updateAll();  // once per step; objects may leave their list meanwhile

  virtual ~OverlayObject() = default;
  virtual void update() {}
  virtual void paint(Canvas& g) {}

 protected:
  void removeFrom(List& list);
  // Counts a small effect of this frame; false when a slow device has painted enough of them.
  static bool takePlaceInFrame();
};
