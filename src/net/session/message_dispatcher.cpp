/*
 * Keeps connection events in order of arrival until takeEvent fetches them one by one; an event
 * equal to a waiting one is dropped.
 */
#include "net/session/message_dispatcher.h"

#include <algorithm>

void MessageDispatcher::report(ConnectionEvent event) {
  if (std::ranges::find(events_, event) == events_.end()) events_.push_back(event);
}

std::optional<ConnectionEvent> MessageDispatcher::takeEvent() {
  if (events_.empty()) return std::nullopt;
  const ConnectionEvent event = events_.front();
  events_.pop_front();
  return event;
}
