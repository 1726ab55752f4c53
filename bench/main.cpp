/*
 * Counts calls of the plain operator new across the whole program and runs the benchmarks named on
 * the command line, in a fixed order.
 */
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <new>
#include <string_view>

#include "bench/bench.h"

namespace {
// Atomic, because other threads allocate too, such as the sender in benchReceiving.
std::atomic<long> allocations = 0;
}

long allocationCount() { return allocations; }

void* operator new(size_t size) {
  allocations++;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// The memory above comes from malloc, so it has to go back through free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// All of them, or those that are named.
int main(int count, char** names) {
  const auto isWanted = [&](std::string_view name) {
    return count == 1 || std::find(names, names + count, name) != names + count;
  };
  if (isWanted("start")) benchStart();
  if (isWanted("paint")) benchPaint();
  if (isWanted("network")) benchNetwork();
  if (isWanted("play")) benchPlay();
  if (isWanted("world")) benchWorld();
}
