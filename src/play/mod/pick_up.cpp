/*
 * Asks the server for at most one thing on the ground at a time, the first that isWanted accepts.
 * The askedAt of each item spaces out repeated requests.
 */
#include "play/mod/pick_up.h"

#include <algorithm>
#include <cstdlib>

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/map_things.h"

static bool isWanted(const GroundItem& item) {
  constexpr int nearby = 100, ownersTime = 5000;
  const ModSettings& settings = ModSettings::instance();
  const OwnChar& own = Char::getOwnChar();
  const bool isMine = item.ownerId == -1 || item.ownerId == own.charId;
  // With pickAll, a thing owned by another player counts only 5000 ms after it came.
  const bool isLeft = item.ownerId <= 0 || Clock::hasElapsed(item.cameAt, ownersTime);
  if (item.isThrownAway || (!isMine && !(settings.pickAll && isLeft)) || !own.hasRoomFor(item) ||
      std::ranges::count(settings.noPickList, item.templateId())) {
    return false;
  }
  const bool isNear = std::abs(own.x - item.destX) < nearby && std::abs(own.y - item.destY) < nearby;
  // Being near is enough; any one of these settings lifts the limit of distance.
  return isNear || settings.pickFar || ItemUse::isHelperActive() || settings.slaughterMobs;
}

void pickUp() {
  constexpr int stepsBetween = 4, askAgainAfter = 5000;
  if (!everyNth(stepsBetween)) return;
  const int64_t now = Clock::currentTimeMillis();
  const auto& items = MapThings::instance().items;
  const auto next = std::ranges::find_if(items, [&](const GroundItemPtr& item) {
    // An item asked for is passed over for 5000 ms, so one that stays on the ground does not block
    // those behind it.
    return now - item->askedAt >= askAgainAfter && isWanted(*item);
  });
  if (next == items.end()) return;
  (*next)->askedAt = now;
  RequestService::instance().pickItem((*next)->mapItemId);
}
