#pragma once

#include <functional>
#include <string>
#include <vector>

// Everything that can stand on the screen, opened by itself: to look at (--gallery DIR writes a picture of
// each in every size) and to check that nothing overlaps or leaves the screen.
namespace engine {
class Program;
}

namespace gallery {

struct Scene {
  std::string name;
  std::function<void()> open;
  int steps = 40;  // until it stands still
};
const std::vector<Scene>& scenes();

struct Size {
  std::string name;
  int width, height;
  bool phone;
};
const std::vector<Size>& sizes();

// Shows one scene in a client of that size and hands over while it stands there.
void show(const Size& size, const Scene& scene, const std::function<void(engine::Program&)>& look);

// Of all scenes, or of those whose name begins so; the exit code.
int writePictures(const std::string& folder, const std::string& start);

}  // namespace gallery
