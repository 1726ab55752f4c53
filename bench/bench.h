/*
 * Times a callable and counts the allocations it makes, and declares the benchmarks that main runs
 * by name.
 */
#pragma once

#include <chrono>

// Allocations since the program started.
long allocationCount();

template <class Function>
double millisecondsOf(int times, Function&& function) {
  const auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < times; i++) function();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / times;
}

// The counter is shared by the whole program, so allocations made by other threads during the call
// are included.
template <class Function>
long allocationsOf(Function&& function) {
  const long before = allocationCount();
  function();
  return allocationCount() - before;
}

void benchStart();
void benchPaint();
void benchNetwork();
void benchPlay();
void benchWorld();
