/*
 * Reads the map plans from a text file once and hands out references and pointers into that single
 * copy. The first word of a line decides how the rest is read: a map line opens a new plan, and
 * the ground, gates and mobs that follow go into the newest one. Tile flags come from a second
 * file and are likewise kept after the first call.
 */
#include "practice/data/maps.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/files.h"

namespace practice {

namespace {

struct Places {
  std::vector<DecorationKind> decorations;
  std::vector<MapPlan> maps;
};

Exit readExit(std::istream& words) {
  const std::map<std::string, Exit::Kind> kinds = {
      {"edge", Exit::EDGE}, {"door", Exit::DOOR}, {"home", Exit::HOME}};
  Exit exit;
  std::string kind;
  words >> exit.area.left >> exit.area.top >> exit.area.right >> exit.area.bottom >> kind >> exit.to >>
      exit.x >> exit.y;
  // at() throws for a word outside the table, so a misspelt gate kind stops the loading instead of
  // turning into an edge.
  exit.kind = kinds.at(kind);
  return exit;
}

void readLine(Places& places, const std::string& kind, std::istream& words) {
  int a = 0, b = 0, c = 0;
  if (kind == "decoration") {
    DecorationKind& look = places.decorations.emplace_back();
    words >> look.image >> look.layer >> look.dx >> look.dy;
    return;
  }
  if (kind == "map") {
    MapPlan& map = places.maps.emplace_back();
    words >> map.id >> map.planet >> map.tileSet >> map.background >> map.columns >> map.rows;
    return;
  }
  MapPlan& map = places.maps.back();
  if (kind == "ground") {
    while (words >> a) map.ground.push_back(a);
    // The loop ends only when a read fails, which leaves the stream in a failed state. Without
    // this reset readPlaces would reject every ground line.
    words.clear();
  } else if (kind == "gate") {
    map.exits.push_back(readExit(words));
  } else if (kind == "stand") {
    words >> map.startX >> map.startY;
  } else if (kind == "animation") {
    MapPlan::Animation& part = map.animations.emplace_back();
    words >> part.effect >> part.layer >> part.x >> part.y;
  } else if (kind == "weather") {
    words >> map.weather.emplace_back();
  } else {
    words >> a >> b >> c;
    if (kind == "npc") map.npcs.push_back({a, b, c});
    if (kind == "mob") map.mobs.push_back({a, b, c});
    if (kind == "put") map.decorations.push_back({a, b, c});
  }
}

// The top of art/maps.txt explains the lines.
Places readPlaces() {
  const std::string path = RES_FOLDER "/mymap/places.txt";
  std::ifstream file(path);
  Places places;
  for (std::string text; std::getline(file, text);) {
    std::istringstream words(text);
    std::string kind;
    words >> kind;
    readLine(places, kind, words);
    // Reading the last number up to the end of the line doesn't count as a failure, but a missing
    // or malformed one does.
    if (!words) throw std::runtime_error(path + ": can't read \"" + text + "\"");
  }
  if (places.maps.empty()) throw std::runtime_error(path + " has no maps; build the target res");
  return places;
}

const Places& places() {
  // Built on the first call; if reading throws, the next call tries again.
  static const Places all = readPlaces();
  return all;
}

}  // namespace

const std::vector<DecorationKind>& decorationKinds() { return places().decorations; }
const std::vector<MapPlan>& mapPlans() { return places().maps; }

const MapPlan* findMap(int id) {
  for (const MapPlan& map : mapPlans()) {
    // The pointer leads into the static list, so it stays valid while the program runs.
    if (map.id == id) return &map;
  }
  return nullptr;
}

// Places beyond either side take the height of the outermost column: x = 50 gives column 2, x =
// -30 gives column 0. The plan needs at least one column and a ground entry for each.
int MapPlan::groundY(int x) const { return ground[std::clamp(x / TILE, 0, columns - 1)]; }

Bytes MapPlan::file() const {
  return engine::readFile(RES_FOLDER "/mymap/" + std::to_string(id)).value_or(Bytes{});
}

// "flag VALUE TILE...  what it means"; other lines are comments.
const std::vector<TileFlag>& tileFlags() {
  static const std::vector<TileFlag> flags = [] {
    std::vector<TileFlag> flags;
    std::ifstream file(ART_FOLDER "/tiles.txt");
    for (std::string text; std::getline(file, text);) {
      std::istringstream words(text);
      std::string kind;
      TileFlag flag{};
      if (!(words >> kind >> flag.flag) || kind != "flag") continue;
      for (int tile; words >> tile;) flag.tiles.push_back(tile);
      flags.push_back(flag);
    }
    return flags;
  }();
  return flags;
}

}  // namespace practice
