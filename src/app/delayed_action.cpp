/*
 * Keeps one pending action with its due time and performs it from the first poll that comes later
 * than that time.
 */
#include "app/delayed_action.h"

#include "base/clock.h"
#include "base/guarded.h"
#include "world/world_screen.h"

void DelayedAction::arm(int actionId, int64_t delayMillis) {
  actionId_ = actionId;
  dueTime_ = Clock::currentTimeMillis() + delayMillis;
  armed_ = true;
}

void DelayedAction::poll() {
  if (!armed_ || dueTime_ >= Clock::currentTimeMillis()) return;
  // Disarmed before the action runs, so an action that arms a new one keeps it.
  armed_ = false;
  if (actionId_ > 0) guarded("delayed action", [&] { WorldScreen::getInstance().perform(actionId_, {}); });
}
