/*
 * Holds the shared lists of short-lived objects and steps them list by list; an object ends by
 * taking itself out of its list.
 */
#include "world/effects/overlay_object.h"

#include <algorithm>

#include "base/client.h"
#include "graphics/canvas.h"
#include "world/update_each.h"

OverlayObject::Shared& OverlayObject::shared() { return perClient<Shared>(); }

void OverlayObject::updateAll() {
  Shared& lists = shared();
  for (List* list : {&lists.worldObjects, &lists.topObjects, &lists.decorObjects, &lists.moveMarkers,
                     &lists.loopEffects}) {
    updateEach(*list);
  }
}

void OverlayObject::removeFrom(List& list) {
  const auto found = std::ranges::find(list, this, [](const auto& object) { return object.get(); });
  // An object that isn't in the list is passed over.
  if (found != list.end()) list.erase(found);
}

bool OverlayObject::takePlaceInFrame() {
  constexpr int most = 7;
  // At zoom 1, calls after the seventh get false until the counter is set back; other zooms don't
  // count.
  return Canvas::shared().zoom != 1 || ++shared().smallEffects <= most;
}
