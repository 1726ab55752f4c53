#include "net/session/message_dispatcher.h"

#include <algorithm>

void MessageDispatcher::report(ConnectionEvent event) {
  std::lock_guard hold(eventsLock_);
  if (std::ranges::find(events_, event) == events_.end()) events_.push_back(event);
}

std::optional<ConnectionEvent> MessageDispatcher::takeEvent() {
  std::lock_guard hold(eventsLock_);
  if (events_.empty()) return std::nullopt;
  const ConnectionEvent event = events_.front();
  events_.pop_front();
  return event;
}

void MessageDispatcher::forgetEvents() {
  std::lock_guard hold(eventsLock_);
  events_.clear();
}
