/*
 * These tests check how names and speech boxes avoid each other on the picture, and how the camera
 * keeps to the map. A NameLabels object remembers what was placed since it was last cleared, so
 * the order of calls decides who has to move. The camera tests set size and limits by hand and
 * then compare its position with the target it follows.
 */
#include "world/effects/name_labels.h"

#include "graphics/canvas.h"
#include "support/client_test.h"
#include "world/camera.h"

namespace {

class NameLabelsTest : public ClientTest {
 protected:
  Canvas g;
  NameLabels labels;
};

TEST_F(NameLabelsTest, TheLaterOfTwoNamesStandsHigher) {
  EXPECT_EQ(labels.place(g, 100, 50, 40), 50);
  EXPECT_EQ(labels.place(g, 140, 50, 40), 50) << "beside it";
  // This name spans 130 to 150 and so meets both earlier ones, 100 to 140 and 140 to 180. It goes
  // to 40, which is 10 above them.
  EXPECT_EQ(labels.place(g, 130, 55, 20), 40) << "over both";
  EXPECT_EQ(labels.place(g, 120, 45, 40), 30) << "over the raised one, too";
  labels.clear();
  EXPECT_EQ(labels.place(g, 100, 50, 40), 50) << "in the next frame";
}

TEST_F(NameLabelsTest, ABoxRisesAboveTheNamesItWouldCover) {
  labels.place(g, 100, 50, 40);
  EXPECT_EQ(labels.riseOf(g, 110, 20, 80, 35), 5);
  EXPECT_EQ(labels.riseOf(g, 140, 20, 80, 35), 0) << "beside it";
  EXPECT_EQ(labels.riseOf(g, 110, 20, 80, 30), 0) << "above it";
  EXPECT_EQ(labels.riseOf(g, 110, 40, 80, 60), 0) << "too far to rise";
}

TEST_F(NameLabelsTest, WhatIsSaidBesideEachOtherCanBeRead) {
  // The addresses tell the speakers apart; the values are all the same and play no part.
  const int first = 0, second = 0, third = 0;  // three speakers
  EXPECT_EQ(labels.placeBox(&first, g, 100, 110, 80, 30), 0);
  // The first box covers y 110 to 140. This one would end at 115 + 30 = 145, so it rises by 35 to
  // end at 110. The third must then clear the raised top at 80: 110 + 30 - 80 = 60.
  EXPECT_EQ(labels.placeBox(&second, g, 150, 115, 80, 30), 35);
  EXPECT_EQ(labels.placeBox(&third, g, 120, 110, 80, 30), 60) << "over both";
  // A speaker's own earlier box must not push it, or it would climb with every frame.
  EXPECT_EQ(labels.placeBox(&third, g, 120, 110, 80, 30), 60) << "painted again";
  EXPECT_EQ(labels.placeBox(&third, g, 120, 110, 80, 100), 0) << "without room above them";
  EXPECT_EQ(labels.placeBox(&third, g, 400, 22, 80, 100), -20)
      << "so long that it would reach under the map's name";
  EXPECT_EQ(labels.placeBox(&third, g, 400, -200, 80, 100), 0) << "above the picture";
}

TEST(CameraTest, AMapNarrowerThanThePictureStandsInItsMiddle) {
  Camera camera;
  camera.width = 720;
  constexpr int tile = 24, columns = 24;  // the outermost ones stay out of the picture
  // 24 * 23 - 720 = -168: a negative limit means the map is narrower than the picture. Equal
  // margins need x = -72, which leaves 96 on either side.
  camera.maxX = tile * (columns - 1) - camera.width;
  camera.place(300, 0);
  const int leftOfMap = tile - camera.x, rightOfMap = camera.width - (tile * (columns - 1) - camera.x);
  EXPECT_EQ(leftOfMap, rightOfMap);
}

TEST(CameraTest, FollowsThePlayerAndTheFinger) {
  Camera camera;
  camera.width = 720;
  camera.height = 300;
  camera.maxX = camera.maxY = 1000;
  camera.place(100, 100);
  constexpr int feetX = 800, feetY = 700;
  camera.aimAt(feetX, feetY);
  for (int i = 0; i < 60; i++) camera.follow();
  EXPECT_NEAR(camera.x + camera.width / 2, feetX, 3);
  EXPECT_NEAR(camera.y + camera.feetY(), feetY, 3);

  camera.place(500, 500);
  camera.drag(30, -40);
  // The map moves with the finger, so the camera goes the other way: 500 - 30 = 470 and 500 + 40 =
  // 540. The target has to move too, or follow() would pull the camera back.
  EXPECT_EQ(std::pair(camera.x, camera.y), std::pair(470, 540));
  for (int i = 0; i < 10; i++) camera.follow();
  EXPECT_EQ(std::pair(camera.x, camera.y), std::pair(470, 540)) << "it stays there";
}

TEST(CameraTest, StaysOnTheMap) {
  Camera camera;
  camera.width = 720;
  camera.maxX = 1000;
  camera.maxY = 500;
  // The smallest x is 24 rather than 0, as the outermost column stays out of the picture; y may go
  // down to 0. The target is held to the same limits as the position.
  const struct {
    int x, y, keptX, keptY;
  } places[]{{300, 200, 300, 200}, {-50, -50, 24, 0}, {5000, 5000, 1000, 500}};
  for (const auto& place : places) {
    camera.place(place.x, place.y);
    EXPECT_EQ(std::pair(camera.x, camera.y), std::pair(place.keptX, place.keptY));
    EXPECT_EQ(std::pair(camera.targetX, camera.targetY), std::pair(place.keptX, place.keptY));
  }
}

}  // namespace
