/*
 * Goes through the gallery's scenes in several screen sizes and checks the texts that were painted
 * last: they must not overlap, and those of the widgets must also lie within the screen. Scenes
 * marked as partly hidden are passed over, since their texts run on behind something else.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>

#include "gallery/gallery.h"
#include "support/texts_apart.h"
#include "ui/game_canvas.h"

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

TEST(Layout, WhatStandsInTheWorldIsApart) {
  for (const gallery::Size& size : gallery::sizes()) {
    if (size.name != "desktop" && size.name != "phone-zoom3" && size.name != "phone-upright") continue;
    // In the world only the upper fifth counts, 120 of 600 on the desktop; a panel is checked over
    // the full height.
    const int aboveFigures = size.height / 5;
    gallery::showInWorld(
        size, gallery::panelScenes(), [&](engine::Program& program, const gallery::Scene& scene) {
          if (scene.partlyHidden) return;
          const bool isPanel = scene.name.starts_with("panel-");
          if (isPanel) {  // without the world under it
            GameCanvas::instance().currentScreen = nullptr;
            // Painting once more with no screen set leaves only the panel's texts in the list. The
            // gallery sets the world again before the next scene.
            engine::stepProgram(program, 0);
          }
          expectTextsApart(size.name + " " + scene.name, isPanel ? size.height : aboveFigures);
        });
  }
}
