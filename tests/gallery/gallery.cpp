/*
 * Opens scenes one at a time in a real client without a window and hands each to a callback, which
 * may write a picture or check the layout. Widgets stand before a painted ground; panels stand in
 * a world that is reached by playing a script against a practice server in the same process. Each
 * call starts and stops the engine for one screen size, while the server is shared by all of them.
 * Between scenes whatever was open is closed, but other changes to the game's state stay.
 */
#include "gallery/gallery.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/program.h"
#include "client/client_tab.h"
#include "engine/run.h"
#include "engine/script.h"
#include "graphics/canvas.h"
#include "net/requests/open_orders.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "practice/server.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "ui/notice_box.h"
#include "ui/screen.h"
#include "world/char/own_char.h"
#include "world/effects/overlay_object.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {
// A plain ground for the things in front of it.
class Backdrop : public Screen {
 public:
  void paint(Canvas& g) override {
    const GameCanvas& canvas = GameCanvas::instance();
    g.setColor(0x5b8fb0);
    g.fillRect(0, 0, canvas.width, canvas.height);
    g.setColor(0x6f9e55);
    // The extra row makes up for two divisions that round down: at a height of 320 the ground
    // starts at 213 and needs 107 rows, but 320 / 3 is 106.
    g.fillRect(0, canvas.height * 2 / 3, canvas.width, canvas.height / 3 + 1);
    Screen::paint(g);
  }
};

// Keeps the engine running for as long as it lives, with a data folder of its own that goes after
// the engine has stopped.
class ShownClient {
 public:
  explicit ShownClient(const gallery::Size& size) {
    settings_.headless = settings_.fixedSize = true;
    settings_.width = size.width;
    settings_.height = size.height;
    settings_.phone = size.phone;
    // mkdtemp writes the name over the X's, so this has to be an array that can be changed.
    char folder[] = "/tmp/vantaro-gallery-XXXXXX";
    settings_.dataFolder = mkdtemp(folder);
    engine::start(settings_);
  }
  ~ShownClient() {
    engine::stop();
    std::filesystem::remove_all(settings_.dataFolder);
  }

 private:
  engine::Settings settings_;
};

std::string resourceFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "res"; }

practice::Server& server() {
  // Made at the first use and kept until the process ends, so characters from earlier sizes still
  // exist on it.
  static practice::Server server({.resources = resourceFolder()});
  return server;
}

// From the first screen to the first map with a new character, whose name has to be new as well.
std::string road() {
  static int characters = 0;
  return R"(
until Luyện tập
tap Luyện tập
until Tải dữ liệu
tap Tải dữ liệu
until Chơi mới
tap Chơi mới
until Tạo mới
tap Tên nhân vật
type Gió Nhẹ )" +
         std::to_string(++characters) + R"(
tap Tạo mới
until Vào game
tap Vào game
wait 150
)";
}

// Steps the client with the script's input until the script is done. A script that waits in vain
// for a text ends as failed, and this becomes an exception that stops the scenes of that size.
void play(engine::Program& program, const std::string& orders) {
  engine::Script script(orders);
  while (!script.done()) {
    engine::stepProgram(program, 1, script.advance(program, 1));
    std::this_thread::sleep_for(std::chrono::milliseconds(2));  // for the answers of the server
  }
  if (script.failed()) throw std::runtime_error("the way into the world is blocked");
}

void closeEverything() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.endDlg();
  canvas.menu->finishClose();
  NoticeBox::instance() = {};
  OpenOrders::instance() = {};
  NpcTalk::instance().drop();
  ServerText::instance().close();
  OverlayObject::updateAll();
  ChatTextField::instance().close();
  PanelScreen::instance().openDelay = 0;
  PanelScreen::instance().hide();
}

void showEach(Program& program, Screen& ground, const std::vector<gallery::Scene>& scenes,
              const gallery::Look& look) {
  for (const gallery::Scene& scene : scenes) {
    closeEverything();
    // Set anew for each scene, because a scene or the callback may have put another screen there
    // or none.
    GameCanvas::instance().currentScreen = &ground;
    scene.open();
    for (int i = 0; i < scene.steps; i++) engine::stepProgram(program, 1);
    look(program, scene);
  }
  // The ground may be a local of the caller, so the canvas must let go of it before it is
  // destroyed.
  GameCanvas::instance().currentScreen = nullptr;
}

Client& shownClient() {
  return ClientTab::instance().forShown([]() -> Client& { return Client::current(); });
}

std::vector<gallery::Scene> scenesFrom(const std::vector<gallery::Scene>& all, const std::string& start) {
  std::vector<gallery::Scene> chosen;
  for (const auto& scene : all) {
    if (scene.name.starts_with(start)) chosen.push_back(scene);
  }
  return chosen;
}
}  // namespace

const std::vector<gallery::Size>& gallery::sizes() {
  static const std::vector<Size> sizes = {
      {"desktop", 1024, 600, false},     {"small-window", 720, 320, false},
      {"phone-zoom2", 1136, 640, true},  {"phone-zoom3", 1280, 720, true},
      {"phone-zoom4", 2340, 1080, true}, {"phone-upright", 720, 1280, true}};
  return sizes;
}

void gallery::show(const Size& size, const std::vector<Scene>& scenes, const Look& look) {
  // With nothing chosen no engine is started, and in the world below no character is made either.
  if (scenes.empty()) return;
  // The order of these locals matters: they are destroyed in reverse, so the engine stops only
  // after the scope and the program are gone.
  ShownClient engineRun(size);
  Program program;
  Client::Scope scope(shownClient());
  for (int i = 0; i < 10; i++) engine::stepProgram(program, 1);
  TextTable::instance().load(0);
  Backdrop backdrop;
  showEach(program, backdrop, scenes, look);
}

void gallery::showInWorld(const Size& size, const std::vector<Scene>& scenes, const Look& look) {
  if (scenes.empty()) return;
  ShownClient engineRun(size);
  Program program(server().serverList());
  Client::Scope scope(shownClient());
  play(program, road());
  showEach(program, WorldScreen::instance(), scenes, look);
}

// Finds the hero by the id of the client's own character, so it works only once play() has brought
// one into the world; without a match `work` is not called.
void gallery::withHero(const std::function<void(practice::Hero&)>& work) {
  const int32_t id = Char::getOwnChar().charId;
  server().with([&](practice::Game& game) {
    if (practice::Hero* hero = game.world.find(id)) work(*hero);
  });
}

// An empty `start` chooses every scene. A picture is named like "panel-bag-desktop.png". The first
// error ends the current size, gets printed and counted, and the next size still has its turn.
int gallery::writePictures(const std::string& folder, const std::string& start) {
  std::filesystem::create_directories(folder);
  int failures = 0;
  for (const Size& size : sizes()) {
    const auto write = [&](engine::Program& program, const Scene& scene) {
      const std::string path = folder + "/" + scene.name + "-" + size.name + ".png";
      if (!engine::savePicture(program, path)) throw std::runtime_error("can't write " + path);
    };
    try {
      show(size, scenesFrom(widgetScenes(), start), write);
      showInWorld(size, scenesFrom(panelScenes(), start), write);
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s: %s\n", size.name.c_str(), error.what());
      failures++;
    }
  }
  return failures == 0 ? 0 : 1;
}
