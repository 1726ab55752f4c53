#pragma once

#include <functional>
#include <string>
#include <vector>

// Everything that can stand on the screen, opened by itself: to look at (--gallery DIR writes a picture of
// each in every size) and to check that nothing overlaps or leaves the screen.
namespace engine {
class Program;
}
namespace practice {
class Server;
struct Hero;
}  // namespace practice

namespace gallery {

struct Scene {
  std::string name;
  std::function<void()> open;
  int steps = 40;             // until it stands still
  bool partlyHidden = false;  // texts go on behind an edge or a box
};
const std::vector<Scene>& widgetScenes();  // before a plain ground
const std::vector<Scene>& panelScenes();   // in the world

struct Size {
  std::string name;
  int width, height;
  bool phone;
};
const std::vector<Size>& sizes();

// Shows one scene after the other in a client of that size and hands over while each stands there.
using Look = std::function<void(engine::Program&, const Scene&)>;
void show(const Size& size, const std::vector<Scene>& scenes, const Look& look);
void showInWorld(const Size& size, const std::vector<Scene>& scenes, const Look& look);

// The server's side of the shown character, for scenes that the server opens.
void withHero(const std::function<void(practice::Hero&)>& work);

// Of all scenes, or of those whose name begins so; the exit code.
int writePictures(const std::string& folder, const std::string& start);

}  // namespace gallery
