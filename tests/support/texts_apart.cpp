/*
 * Compares the texts of the last frame pair by pair, by the middle half of their height, so that
 * close lines may share their empty space.
 */
#include "support/texts_apart.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/run.h"

namespace {
bool overlap(const engine::TextPlace& a, const engine::TextPlace& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}
}  // namespace

engine::TextPlace lettersOf(engine::TextPlace place) {
  // A height of 20 at y 100 becomes 10 at y 105.
  place.y += place.h / 4;
  place.h /= 2;
  return place;
}

void expectTextsApart(const std::string& where, int bottom) {
  std::vector<engine::TextPlace> seen;
  for (const auto& painted : engine::paintedTexts()) {
    const engine::TextPlace place = lettersOf(painted);
    if (place.y >= bottom) continue;
    for (const auto& other : seen) {
      EXPECT_FALSE(overlap(place, other)) << where << ": " << place.text << " | " << other.text;
    }
    seen.push_back(place);
  }
}
