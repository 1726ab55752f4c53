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
    List removals;      // leave worldObjects at the next update
    List topObjects;
    List decorObjects;  // not painted in low graphics
    List moveMarkers;
    List loopEffects;  // painted over the panel
  };
  static Shared& shared();

  virtual ~OverlayObject() = default;
  virtual void update() {}
  virtual void paint(Canvas& g) {}

  static void updateAll();  // all six lists; objects may leave their list meanwhile
  static void paintList(const List& list, Canvas& g);
  static void clearAll();

 protected:
  void removeFrom(List& list);  // this object may be gone afterwards unless its caller holds it
};
