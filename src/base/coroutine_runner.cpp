/*
 * Keeps a client's routines in a list and resumes the innermost awaited one of each when its wake
 * time has come. A routine that ends hands control back to its caller; when the outermost one has
 * ended, its error is reported and its entry erased.
 */
#include "base/coroutine_runner.h"

#include <algorithm>

#include "base/guarded.h"
#include "engine/platform.h"

int64_t delay::timeIn(int64_t millis) { return engine::epochMillis() + millis; }

bool CoroutineRunner::run(const std::string& name, Routine<> routine) {
  if (isRunning(name)) return false;
  Running& running = running_.emplace_back(Running{name, std::move(routine), {}});
  running.thread.innermost = running.routine.handle_;
  // The list never moves its elements, so this pointer stays good while other routines come and
  // go.
  running.routine.handle_.promise().thread = &running.thread;
  return true;
}

bool CoroutineRunner::isRunning(const std::string& name) const {
  return std::any_of(running_.begin(), running_.end(),
                     [&](const Running& running) { return running.name == name && !running.stopped; });
}

void CoroutineRunner::stop(const std::string& name) {
  // Only marks the entry and leaves erasing to update(), since a routine may stop itself while it
  // is running.
  for (Running& running : running_) running.stopped |= running.name == name;
}

void CoroutineRunner::update() {
  const int64_t now = engine::epochMillis();
  const size_t count = running_.size();  // those started meanwhile wait for the next update
  auto it = running_.begin();
  for (size_t i = 0; i < count; i++) {
    if (!it->stopped && it->thread.wakeTime <= now) resume(*it);
    it = it->stopped ? running_.erase(it) : std::next(it);
  }
}

void CoroutineRunner::resume(Running& running) {
  running.thread.innermost.resume();
  // Still set when the routine merely waits; null once the outermost one has reached its end.
  if (running.thread.innermost) return;
  running.stopped = true;
  const auto& error = running.routine.handle_.promise().error;
  if (error) guarded(running.name, [&] { std::rethrow_exception(error); });
}
