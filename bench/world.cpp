/*
 * Measures the game at the login menu and in the world, against a practice server in the same
 * process. Game plays a script up to the wanted place and then hands over its Program, which the
 * benchmarks step and paint themselves. benchWorld fills the shared MapThings with people, items
 * and mobs, keeps them busy and times steps and paints, then looks at memory growth. benchPlay
 * compares the processor time of a second of play with Replay, which only draws rectangles.
 */
#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <string>
#include <utility>

#include "app/program.h"
#include "bench/bench.h"
#include "client/client_tab.h"
#include "engine/renderer.h"
#include "engine/run.h"
#include "practice/server.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

namespace fs = std::filesystem;

// The way of a new player, to the login menu and from there into the world.
const std::string TO_THE_MENU = R"(
until Luyện tập 300
tap Luyện tập
until Tải dữ liệu 500
tap Tải dữ liệu
until Chơi mới 2000
wait 20
)";
// Built from TO_THE_MENU, so it has to stay below it: within a file such constants are initialised
// in the order of their definition.
const std::string INTO_THE_WORLD = TO_THE_MENU + R"(
tap Chơi mới
until Tạo mới 1500
wait 20
tap 256 50
wait 5
type anbinh
wait 5
tap Tạo mới
until Vào game 1500
wait 10
tap Vào game
wait 150
)";

// A headless client of a practice server, as far as the orders lead it.
class Game {
 public:
  // Plays the whole script before it returns. entered() is true only if the run ended with 0, so
  // callers ask it before they touch the world.
  explicit Game(const std::string& orders, bool drawsAlways = false) {
    fs::remove_all(folder_);
    fs::create_directories(folder_);
    // The orders end with a line break, which puts quit on a line of its own.
    std::ofstream(folder_ / "enter.txt") << orders << "quit";
    engine::Settings settings;
    settings.headless = settings.fixedSize = true;
    settings.drawsAlways = drawsAlways;
    settings.dataFolder = folder_;
    settings.script = folder_ / "enter.txt";
    engine::start(settings);
    program_ = std::make_unique<Program>(server_.serverList());
    entered_ = engine::run(*program_) == 0;
  }

  // The program goes while the engine still runs. The server is a member, so it outlives both.
  ~Game() {
    program_.reset();
    engine::stop();
    fs::remove_all(folder_);
  }

  bool entered() const { return entered_; }
  Program& program() { return *program_; }

 private:
  fs::path folder_ = fs::temp_directory_path() / "vantaro-bench";
  practice::Server server_;
  std::unique_ptr<Program> program_;
  bool entered_ = false;
};

// Scatters indexes over the map and keeps 100 pixels free at either end. On a map 1,200 wide,
// index 6 gives 1038 % 1000 = 38, so it lands at 138. The map has to be wider than 200.
int placeOf(int index) { return 100 + index * 173 % (TileMap::instance().pixelWidth - 200); }

// Tops the list up to count rather than adding count: with 60 present, asking for 500 adds 440.
// The index is the size of the list, so the ids given here differ from each other.
void fillWithPeople(size_t count) {
  auto& people = MapThings::instance().chars;
  const OwnChar& own = Char::getOwnChar();
  while (people.size() < count) {
    const int index = static_cast<int>(people.size());
    const CharPtr other = std::make_shared<Char>();
    other->charId = 5000 + index;
    other->name = "nguoi" + std::to_string(index);
    other->outfit = own.outfit;
    other->hp = other->maxHp = 1000;
    other->hasShadow = true;
    other->state = CharState::RemoteStand;
    other->x = placeOf(index);
    other->y = own.y;
    people.push_back(other);
  }
}

void fillWithMobs(int count) {
  auto& mobs = MapThings::instance().mobs;
  while (static_cast<int>(mobs.size()) < count) {
    Mob::Record record;
    record.index = static_cast<int>(mobs.size());
    record.templateId = 1 + record.index % 4;
    record.hp = record.maxHp = 1000;
    record.x = placeOf(record.index);
    record.y = Char::getOwnChar().y;
    record.state = MobState::Move;
    mobs.push_back(Mob::createMapMob(record));
  }
}

// Unlike the two above, adds count more at each call.
void fillWithItems(int count) {
  for (int i = 0; i < count; i++) {
    const int x = placeOf(i), y = Char::getOwnChar().y;
    MapThings::instance().items.push_back(GroundItem::makeDropped(i, i % 10, x, y, x, y));
  }
}

// What the server would report: every second each of them runs to and fro, or strikes and is struck.
void keepBusy(int step, bool fighting) {
  const MapThings& things = MapThings::instance();
  for (size_t i = 0; i < things.chars.size(); i++) {
    // Each person acts once in 50 steps, shifted by the index to spread the work. Person 3 acts at
    // steps 47 and 97, where the sums are 50 and 100, so it runs 80 to the left and then 80 to the
    // right.
    if ((step + i) % 50 != 0) continue;
    const CharPtr& who = things.chars[i];
    if (!fighting) {
      who->queueServerMove(who->x + ((step + i) % 100 == 0 ? 80 : -80), who->y, false);
      continue;
    }
    // Fighting needs at least one mob, as their number is the divisor. With 40 mobs, person 45
    // strikes mob 5.
    const MobPtr& mob = things.mobs[i % things.mobs.size()];
    who->useSkill(GameTables::instance().skillAnimation(static_cast<int>(i) % 30), false);
    who->hitTargets = {mob};
    mob->attackChar(who->takeHit(0));
  }
}

int quadsDrawn() { return engine::drawCounts().quads + engine::drawCounts().texts; }

// The same number of quads with nothing in between.
void replay(int quads, const engine::TexturePtr& texture) {
  for (int i = 0; i < quads; i++) engine::drawTexture(texture, {0, 0, 32, 32}, {10, 10, 32, 32});
}

// Figures are medians, as other work on the machine disturbs single steps.
void measure(const char* scene, engine::Program& program, bool fighting, double mostPerStep) {
  std::vector<double> steps, paints;
  long allocations = 0;
  int quads = 0;
  for (int step = 0; step < 1000; step++) {
    keepBusy(step, fighting);
    steps.push_back(millisecondsOf(1, [&] { program.fixedStep(); }));
    engine::stepProgram(program, 0);  // a frame of the engine, then one more to be measured
    const int before = quadsDrawn();
    allocations += allocationsOf([&] { paints.push_back(millisecondsOf(1, [&] { program.paint(); })); });
    quads = quadsDrawn() - before;
  }
  const ImagePtr picture = Image::createBlank(64, 64);
  const double bare = millisecondsOf(200, [&] { replay(quads, picture->texture); });
  std::ranges::sort(steps);
  std::ranges::sort(paints);
  // Index 500 is the median of the 1,000 sorted values. For a paint of 0.9 ms, 0.3 ms bare and
  // 1,500 quads, 0.6 * 1000 / 1500 gives 0.4 ms per 1,000 quads.
  std::printf(
      "%s: step %.3f ms (at most %.1f), painting %d quads %.3f ms, per 1,000 quads %.3f ms above the bare "
      "replay (0.4), %.1f allocations a frame\n",
      scene, steps[500], mostPerStep, quads, paints[500], (paints[500] - bare) * 1000 / quads,
      allocations / 1000.0);
}

// An hour of the fight.
void measureGrowth(engine::Program& program) {
  const auto fight = [&](int steps) {
    for (int step = 0; step < steps; step++) {
      keepBusy(step, true);
      program.fixedStep();
      if (step % 10 == 0) program.frame({});
    }
    // What malloc has handed out and not got back, in KB.
    return static_cast<double>(mallinfo2().uordblks) / 1024;
  };
  // The first 20,000 steps let lists and caches grow to their usual size before the baseline is
  // taken. The 180,000 after it are 3,600 seconds at 50 steps each.
  const double before = fight(20'000);
  std::printf("kept after 180,000 steps of fighting: %.0f KB more\n", fight(180'000) - before);
}

// Draws as many rectangles as a frame of the game, covering as much, and does nothing else.
class Replay : public engine::Program {
 public:
  // Shares the pixels out evenly: 200,000 pixels over 500 quads are 400 each, so squares with a
  // side of 20. There has to be at least one quad.
  explicit Replay(const engine::DrawCounts& counts)
      : quads_(counts.quads),
        side_(std::sqrt(static_cast<float>(counts.pixels) / counts.quads)),
        picture_(Image::createBlank(1024, 1024)) {}
  void paint() override {
    for (int i = 0; i < quads_; i++)
      engine::drawTexture(picture_->texture, {0, 0, side_, side_}, {0, 0, side_, side_});
  }
  void fixedStep() override {}
  void frame(const std::vector<engine::InputEvent>&) override {}
  void focusChanged(bool) override {}
  void pauseChanged(bool) override {}
  void quitting() override {}
  int zoom() const override { return 1; }
  void clientOrder(const std::string&) override {}

 private:
  const int quads_;
  const float side_;
  const ImagePtr picture_;
};

// Processor time of a second of play.
double millisecondsOfSecond(engine::Program& program) {
  constexpr int stepsPerSecond = 50;
  std::vector<double> times;
  for (int second = 0; second < 9; second++) {
    // Processor time leaves out waiting. Of the nine sorted seconds, the fifth is the median.
    const std::clock_t before = std::clock();
    for (int i = 0; i < stepsPerSecond; i++) engine::stepProgram(program, 1);
    times.push_back(1000. * (std::clock() - before) / CLOCKS_PER_SEC);
  }
  std::ranges::sort(times);
  return times[times.size() / 2];
}

}  // namespace

void benchPlay() {
  // The first entry names std::pair and so fixes the type of the list, which lets the second be
  // bare braces.
  for (const auto& [place, orders] :
       {std::pair{"at the login menu", TO_THE_MENU}, {"in the village", INTO_THE_WORLD}}) {
    Game game(orders, true);
    if (!game.entered()) continue;
    const double play = millisecondsOfSecond(game.program());
    // Copied before the replay runs, as its drawing changes the counts.
    const engine::DrawCounts counts = engine::drawCounts();
    Replay replay(counts);
    std::printf("a second %s: %.0f ms of processor time, %.1f times the bare replay of its %d quads\n", place,
                play, play / millisecondsOfSecond(replay), counts.quads);
  }
}

void benchWorld() {
  Game game(INTO_THE_WORLD);
  if (!game.entered()) return;
  // The order matters: the mobs have to be there before the fight, and the last scene builds on
  // the 60 people already present. The rain, once added, is not taken away here.
  ClientTab::instance().forShown([&] {
    fillWithPeople(60);
    fillWithItems(30);
    BgEffect::add(BgEffect::Rain);
    measure("60 people walking", game.program(), false, 0.5);
    fillWithMobs(40);
    measure("60 people fighting 40 mobs", game.program(), true, 0.7);
    measureGrowth(game.program());
    fillWithPeople(500);
    // The limit grows with the crowd: 0.5 * 500 / 60 is about 4.2 ms.
    measure("500 people walking", game.program(), false, 0.5 * 500 / 60);
  });
}
