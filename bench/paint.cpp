/*
 * Measures what Canvas and TextFont cost above the engine's own drawing calls. A frame of 1,000
 * quads and 60 texts is painted through the canvas, then the same amount is replayed straight on
 * the engine, and the difference between the two medians is the figure. At the end it counts the
 * allocations of one more canvas frame.
 */
#include <algorithm>
#include <cstdio>
#include <vector>

#include "base/client.h"
#include "bench/bench.h"
#include "engine/renderer.h"
#include "engine/run.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"

namespace {

constexpr int QUADS = 1000, TEXTS = 60;

void paintThroughCanvas(Canvas& g, const ImagePtr& picture) {
  for (int i = 0; i < QUADS; i++) {
    if (i % 4 == 0) {
      g.setColor(i * 997);
      g.fillRect(i % 500, i % 290, 12, 8);
    } else {
      g.drawRegion(picture, 0, 0, 16, 16, i % 3, i % 500, i % 290, Canvas::HCENTER | Canvas::BOTTOM);
    }
  }
  static const char* const words[] = {"Đăng nhập", "Máy chủ", "Sức mạnh", "Nhiệm vụ", "Kho báu", "Bang hội"};
  for (int i = 0; i < TEXTS; i++) TextFont::smallWhite().drawString(g, words[i % 6], i * 7 % 400, i * 4);
}

// The same quads with nothing in between.
void replayQuads(const ImagePtr& picture) {
  constexpr int zoom = 2;
  const engine::Rect from{0, 0, 32, 32};
  for (int i = 0; i < QUADS; i++) {
    const float x = i % 500 * zoom, y = i % 290 * zoom;
    // Anchored at the bottom centre like the canvas version: for i = 5, x and y are 10, so the
    // square of 32 begins at -6, -22.
    const engine::Rect to{x - 16, y - 32, 32, 32};
    if (i % 4 == 0) {
      engine::fillRect({x, y, 24, 16}, {200, 100, 50});
    } else if (i % 3 == 0) {
      engine::drawTexture(picture->texture, from, to);
    } else {
      engine::drawTexture(picture->texture, from, to, {0, x, y - 16, i % 3 == 2, i % 3 == 1});
    }
  }
  for (int i = 0; i < TEXTS; i++) {
    engine::drawTexture(picture->texture, {0, 0, 60, 20}, {i * 7 % 400 * 2.f, i * 8.f, 60, 20});
  }
}

// The median of many frames, as other work on the machine disturbs single ones.
template <class Paint>
double millisecondsOfFrame(Paint paint) {
  std::vector<double> times;
  // Only the paint call is timed, not what takePicture does around it.
  for (int i = 0; i < 200; i++) engine::takePicture([&] { times.push_back(millisecondsOf(1, paint)); });
  std::ranges::sort(times);
  return times[times.size() / 2];
}

}  // namespace

void benchPaint() {
  engine::Settings settings;
  settings.headless = true;
  engine::start(settings);
  Client client(1);
  Client::Scope scope(client);
  // Has to match the zoom of 2 written into replayQuads.
  Canvas::shared().zoom = 2;
  const ImagePtr picture = Image::createBlank(64, 64);
  Canvas g;
  // Clips nearly everything away, so that the calls are measured rather than the filling of
  // pixels. The replay clips to the same area in doubled coordinates.
  g.setClip(0, 0, 1, 1);

  const double canvas = millisecondsOfFrame([&] { paintThroughCanvas(g, picture); });
  const double bare = millisecondsOfFrame([&] {
    engine::setClip({0, 0, 2, 2});
    replayQuads(picture);
  });
  std::printf(
      "paint 1,000 quads and 60 texts: %.3f ms, bare replay %.3f ms, above it %.3f ms (at most 0.4)\n",
      canvas, bare, canvas - bare);
  // Comes after the timed frames, so that whatever is made on first use already exists.
  engine::takePicture([&] {
    const long allocations = allocationsOf([&] { paintThroughCanvas(g, picture); });
    std::printf("allocations of ours in a warm frame: %ld (0)\n", allocations);
  });
}
