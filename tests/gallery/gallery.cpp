#include "gallery/gallery.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "core/client_tab.h"
#include "core/game_canvas.h"
#include "core/program.h"
#include "core/screen.h"
#include "engine/run.h"
#include "graphics/canvas.h"
#include "ui/login/text_table.h"
#include "ui/widgets/chat_text_field.h"

namespace {
// A plain ground for the things in front of it.
class Backdrop : public Screen {
 public:
  void paint(Canvas& g) override {
    const GameCanvas& canvas = GameCanvas::getInstance();
    g.setColor(0x5b8fb0);
    g.fillRect(0, 0, canvas.width, canvas.height);
    g.setColor(0x6f9e55);
    g.fillRect(0, canvas.height * 2 / 3, canvas.width, canvas.height / 3 + 1);
    Screen::paint(g);
    ChatTextField::instance().paint(g);
  }
};

struct ShownClient {
  explicit ShownClient(const gallery::Size& size) {
    settings.headless = settings.fixedSize = true;
    settings.width = size.width;
    settings.height = size.height;
    settings.phone = size.phone;
    char folder[] = "/tmp/vantaro-gallery-XXXXXX";
    settings.dataFolder = mkdtemp(folder);
    engine::start(settings);
  }
  ~ShownClient() {
    engine::stop();
    std::filesystem::remove_all(settings.dataFolder);
  }
  engine::Settings settings;
};
}  // namespace

const std::vector<gallery::Size>& gallery::sizes() {
  static const std::vector<Size> sizes = {{"desktop", 1024, 600, false},
                                          {"small-window", 720, 320, false},
                                          {"phone-zoom2", 640, 360, true},
                                          {"phone-zoom3", 1280, 720, true},
                                          {"phone-zoom4", 2340, 1080, true}};
  return sizes;
}

void gallery::show(const Size& size, const Scene& scene, const std::function<void(engine::Program&)>& look) {
  ShownClient engineRun(size);
  Program program;
  Client::Scope scope(ClientTab::getInstance().forShown([]() -> Client& { return Client::current(); }));
  GameCanvas& canvas = GameCanvas::getInstance();
  for (int i = 0; i < 10; i++) engine::stepProgram(program, 1);
  TextTable::getInstance().load(0);
  Backdrop backdrop;
  canvas.currentScreen = &backdrop;
  scene.open();
  for (int i = 0; i < scene.steps; i++) engine::stepProgram(program, 1);
  look(program);
  canvas.currentScreen = nullptr;
}

int gallery::writePictures(const std::string& folder, const std::string& start) {
  int failures = 0;
  std::filesystem::create_directories(folder);
  for (const Scene& scene : scenes()) {
    if (!scene.name.starts_with(start)) continue;
    for (const Size& size : sizes()) {
      const std::string path = folder + "/" + scene.name + "-" + size.name + ".png";
      try {
        show(size, scene, [&](engine::Program& program) {
          if (!engine::savePicture(program, path)) throw std::runtime_error("can't write " + path);
        });
      } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", scene.name.c_str(), error.what());
        failures++;
        break;
      }
    }
  }
  return failures == 0 ? 0 : 1;
}
