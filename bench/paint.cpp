#include <cstdio>

#include "bench/bench.h"
#include "core/client.h"
#include "engine/renderer.h"
#include "engine/run.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"

namespace {

constexpr int quads = 1000, texts = 60;

void paintThroughCanvas(Canvas& g, const ImagePtr& picture) {
  for (int i = 0; i < quads; i++) {
    if (i % 4 == 0) {
      g.setColor(i * 997);
      g.fillRect(i % 500, i % 290, 12, 8);
    } else {
      g.drawRegion(picture, 0, 0, 16, 16, i % 3, i % 500, i % 290, Canvas::HCENTER | Canvas::BOTTOM);
    }
  }
  static const char* const words[] = {"Đăng nhập", "Máy chủ", "Sức mạnh", "Nhiệm vụ", "Kho báu", "Bang hội"};
  for (int i = 0; i < texts; i++) TextFont::smallWhite().drawString(g, words[i % 6], i * 7 % 400, i * 4);
}

// The same number of the same quads, with nothing in between.
void replayQuads(const ImagePtr& picture) {
  const engine::Rect from{0, 0, 32, 32}, to{10, 10, 32, 32};
  for (int i = 0; i < quads + texts; i++) {
    if (i % 4 == 0) {
      engine::fillRect(to, {200, 100, 50});
    } else {
      engine::drawTexture(picture->texture, from, to);
    }
  }
}

}  // namespace

void benchPaint() {
  engine::Settings settings;
  settings.headless = true;
  engine::start(settings);
  Client client(1);
  Client::Scope scope(client);
  Canvas::shared().zoom = 2;
  const ImagePtr picture = Image::createBlank(64, 64);
  Canvas g;
  g.setClip(0, 0, 1, 1);
  paintThroughCanvas(g, picture);

  engine::takePicture([&] {
    const double canvas = millisecondsOf(200, [&] { paintThroughCanvas(g, picture); });
    engine::setClip({0, 0, 1, 1});
    const double bare = millisecondsOf(200, [&] { replayQuads(picture); });
    std::printf("paint 1,000 quads and 60 texts: %.3f ms, bare replay %.3f ms, above it %.3f ms (at most 0.4)\n",
                canvas, bare, canvas - bare);
    const long allocations = allocationsOf([&] { paintThroughCanvas(g, picture); });
    std::printf("allocations of ours in a warm frame: %ld (0)\n", allocations);
  });
}
