/*
 * Loads and stores the player's switches through one table, which ties each member to its record
 * and to the number that means on.
 */
#include "world/player_options.h"

#include <algorithm>

#include "base/record_store.h"
#include "engine/platform.h"

namespace {

struct StoredOption {
  bool PlayerOptions::*option;
  const char* record;
  bool atFirst;  // while the player hasn't chosen
  // Must be 0 or 1, because turn() stores 1 - whenOn for off: "serverchat" holds 0 when on and 1
  // when off.
  int whenOn = 1;
};
using P = PlayerOptions;
constexpr StoredOption OPTIONS[] = {
    {&P::showsAuras, "isPaintAura", true},
    {&P::showsLevelAuras, "isPaintAura2", false},
    {&P::showsServerNotices, "serverchat", true, 0},
    {&P::showsWorldChat, "viewchat", true},
    {&P::hasStick, "analog", true},
};

}  // namespace

void PlayerOptions::load() {
  for (const StoredOption& each : OPTIONS) {
    const int stored = RecordStore::loadInt(each.record);
    this->*each.option = stored == -1 ? each.atFirst : stored == each.whenOn;
  }
  // Only the member is cleared off a phone; the stored choice stays.
  hasStick = hasStick && engine::phone().isPhone;
}

void PlayerOptions::turn(bool PlayerOptions::*option) {
  // The option needs a row in OPTIONS, as the result is used unchecked.
  const StoredOption& stored = *std::ranges::find(OPTIONS, option, &StoredOption::option);
  this->*option = !(this->*option);
  RecordStore::saveInt(stored.record, this->*option ? stored.whenOn : 1 - stored.whenOn);
}
