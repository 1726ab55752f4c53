/*
 * Hands out one slot number per type and keeps each client's objects in those slots.
 */
#include "base/client.h"

namespace {
size_t& slotCount() {
  static size_t count = 0;  // counted while the program loads, never again
  return count;
}
}  // namespace

size_t Client::newSlot() { return slotCount()++; }

Client::Held& Client::slot(size_t index) {
  if (slots_.empty()) {
    slots_.reserve(slotCount());
    for (size_t i = 0; i < slotCount(); i++) slots_.emplace_back(nullptr, [](void*) {});
  }
  // An empty slot is noted here because perClient fills it right after.
  if (!slots_[index]) order_.push_back(index);
  return slots_[index];
}

void Client::endLogin() {
  for (const auto& renew : renewals_) renew();
}

Client::~Client() {
  // Destructors that run below find this client as the current one.
  Scope scope(*this);
  for (size_t i = order_.size(); i-- > 0;) slots_[order_[i]].reset();
}
