#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>

#include "engine/run.h"
#include "gallery/gallery.h"

namespace {
// Letters, without the empty space above and below them.
engine::TextPlace lettersOf(engine::TextPlace place) {
  place.y += place.h / 4;
  place.h /= 2;
  return place;
}

bool overlap(const engine::TextPlace& a, const engine::TextPlace& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

// Those of the last frame, down to a height.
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
}  // namespace

TEST(Layout, TextsOfDialogsStayOnTheScreenAndApart) {
  for (const gallery::Size& size : gallery::sizes()) {
    gallery::show(size, gallery::widgetScenes(), [&](engine::Program&, const gallery::Scene& scene) {
      if (scene.partlyHidden) return;
      for (const auto& painted : engine::paintedTexts()) {
        const engine::TextPlace place = lettersOf(painted);
        const bool isInside = place.x >= 0 && place.y >= 0 && place.x + place.w <= size.width &&
                              place.y + place.h <= size.height;
        EXPECT_TRUE(isInside) << size.name << " " << scene.name << ": " << place.text;
      }
      expectTextsApart(size.name + " " + scene.name, size.height);
    });
  }
}

TEST(Layout, WhatStandsAtTheTopOfTheWorldIsApart) {
  std::vector<gallery::Scene> scenes;
  std::ranges::copy_if(gallery::panelScenes(), std::back_inserter(scenes),
                       [](const gallery::Scene& scene) { return scene.name.starts_with("world-"); });
  for (const gallery::Size& size : gallery::sizes()) {
    if (size.name != "desktop" && size.name != "phone-upright") continue;
    const int aboveFigures = size.height / 5;
    gallery::showInWorld(size, scenes, [&](engine::Program&, const gallery::Scene& scene) {
      expectTextsApart(size.name + " " + scene.name, aboveFigures);
    });
  }
}
