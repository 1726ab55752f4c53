#pragma once

#include <algorithm>
#include <iterator>

// For a full list whose newest entry stands first, and stays: drops the oldest one that nobody waits for. If
// all are awaited, the oldest goes.
template <class List, class Test>
void dropOldest(List& list, Test isAwaited) {
  const auto newest = std::prev(list.rend());
  const auto oldest = std::find_if_not(list.rbegin(), newest, isAwaited);
  list.erase(std::prev((oldest == newest ? list.rbegin() : oldest).base()));
}
