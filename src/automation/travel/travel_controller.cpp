/*
 * Leads the player to a chosen map over many maps, by gates, NPC menus and capsules. A routine
 * builds the graph, finds a path and follows it one step at a time; whenever the player leaves the
 * path, it starts over from the map at hand. Answers from the server reach it through shared flags
 * for the destination list and the menu, which the routine polls while it waits. Clearing
 * travelActive ends the journey at the routine's next check. The same list of destinations also
 * serves the player's own choice from a panel.
 */
#include "automation/travel/travel_controller.h"

#include <algorithm>
#include <optional>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "automation/travel/map_graph.h"
#include "base/clock.h"
#include "engine/utf8.h"
#include "net/item_id.h"
#include "net/map_id.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "texts/map_names.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/talk/notice.h"

namespace {

constexpr const char* NO_WAY = "Không thể tìm thấy đường đi";
constexpr std::string_view BACK_TO = "Về chỗ cũ: ";
constexpr std::string_view AMBIGUOUS_NAME = "Rừng đá";

// While this is false, following only waits: no step is taken or counted.
bool canAct() {
  const OwnChar& own = Char::getOwnChar();
  const bool isWaiting = GameCanvas::instance().waitingPicture || Session::instance().isHeld;
  return !own.isAboard() && !own.exitRequested && !isWaiting;
}

std::string plain(std::string_view text) { return toLower(trim(std::string(text))); }

// The entry of the open menu that names the place. Without one the numbers of the graph choose.
std::optional<int> findEntryTo(int mapId) {
  // Both ends of a range count: for map 95 the first entry containing "tương lai" is taken.
  // Captions are lowered before the comparison, so the words here must be in lower case.
  constexpr struct {
    int first, last;
    std::string_view word;
  } places[] = {{129, 129, "võ thuật"}, {92, 103, "tương lai"}, {131, 133, "quelmor"}};
  const Menu& menu = *GameCanvas::instance().menu;
  for (size_t i = 0; menu.showing && i < menu.commands.size(); i++) {
    const std::string caption = plain(menu.commands[i]->caption);
    for (const auto& place : places) {
      const bool isWanted = mapId >= place.first && mapId <= place.last;
      if (isWanted && caption.find(place.word) != caption.npos) return static_cast<int>(i);
    }
  }
  return std::nullopt;
}

std::string labelOf(const Waypoint& gate) {
  std::string text;
  if (!gate.label) return text;
  // A name broken over several lines is joined with spaces, or it would not match the map's name.
  for (const std::string& line : gate.label->lines) text += (text.empty() ? "" : " ") + line;
  return plain(text);
}

}  // namespace

// An id outside the table gives the name of the current map.
std::string TravelController::mapName(int mapId) const {
  const bool isKnown = mapId >= 0 && mapId < static_cast<int>(MAP_NAMES.size());
  return isKnown ? std::string(MAP_NAMES[mapId]) : TileMap::instance().mapName;
}

// Both names are trimmed and lowered before they are compared. Of gates with the same name the
// first is taken; null means that none fits.
std::shared_ptr<Waypoint> TravelController::gateTo(int mapId) const {
  const auto& gates = TileMap::instance().gates;
  const std::string wanted = plain(mapName(mapId));
  const auto found = std::ranges::find_if(gates, [&](const auto& gate) { return labelOf(*gate) == wanted; });
  return found == gates.end() ? nullptr : *found;
}

void TravelController::startTravel(int mapId) {
  // The count of detours survives a restart towards the same target, so starting again doesn't
  // prolong a vain search for an NPC.
  if (!travelActive || mapId != targetMap) detours_ = 0;
  targetMap = mapId;
  travelActive = true;
  CoroutineRunner::instance().run("travel", travel());
}

// Only clears the flag; the routine itself ends when it next resumes and looks at it.
void TravelController::stopTravel() {
  travelActive = false;
  GameCanvas::instance().hidePanels();
}

void TravelController::finish(const std::string& notice) {
  notify(notice);
  stopTravel();
}

// Whoever was asked on that map has led the player on, or shown a menu.
bool TravelController::isAnswered(int askedOn) const {
  return !travelActive || TileMap::instance().mapId != askedOn || menuHasCome_;
}

Routine<> TravelController::travel() {
  co_await ModWorkers::pause(0);
  while (travelActive) {
    co_await buildGraph();
    // The travel may have been stopped while the capsule's list was awaited.
    if (!travelActive) co_return;
    const PathFinder::Route path =
        PathFinder::findPath(MapGraph::instance(), TileMap::instance().mapId, targetMap);
    // A path is never empty from here on, which follow relies on when it reads the last map.
    if (path.empty()) co_return finish(NO_WAY);
    co_await follow(path);
  }
}

// A capsule in the bag adds the places that it leads to. Its list is awaited even when the travel has ended
// meanwhile, or the panel would show it.
Routine<> TravelController::buildGraph() {
  MapGraph::instance().build();
  // The lasting capsule is preferred when both are in the bag.
  const bool isLasting = ItemUse::bagIndexOf(ItemId::LASTING_CAPSULE) != -1;
  const int capsule = isLasting ? ItemId::LASTING_CAPSULE : ItemId::CAPSULE;
  if (Char::getOwnChar().isDead() || ItemUse::bagIndexOf(capsule) == -1) co_return;
  // Must be cleared before the capsule is used: takeDestinations hands back the old value, and
  // false tells its caller that the list was awaited here.
  destinationListArrived = false;
  ItemUse::useItemByTemplate(capsule);
  const bool hasCome = co_await ModWorkers::answered([this] { return destinationListArrived; });
  if (hasCome) addCapsuleEdges();
  // Set even when no list came, so that a later one doesn't count as awaited.
  destinationListArrived = true;
}

// Ends at the target, and where the path is no use any more: off it, after a death, with another target.
Routine<> TravelController::follow(PathFinder::Route path) {
  // An answered question costs one step, one in vain five. After four in vain the count stands at
  // 20, and the next attempt ends the travel.
  constexpr int stepPause = 600, mostSteps = 20, questionInVain = 5;
  size_t at = 0;
  int steps = 0;  // on this map
  while (travelActive && targetMap == path.back()) {
    const int here = TileMap::instance().mapId;
    if (Char::getOwnChar().isDead()) {
      RequestService::instance().returnTownDead();
      co_await ModWorkers::answered([] { return !Char::getOwnChar().isDead(); });
      co_await ModWorkers::pause(stepPause);
      co_return;
    }
    // Must come before path[at + 1] is read: the target is the last map of the path, so there is
    // nothing behind it.
    if (here == targetMap) co_return finish("|4|Modded by kovel");
    if (here == path[at + 1]) {
      at++;
      steps = 0;
    }
    // Returning with the travel still active makes the caller build the graph and search again
    // from this map.
    if (here != path[at]) co_return;
    if (canAct()) {
      // Too many steps on one map: its gate is missing, the menu has no effect or the server refuses.
      if (++steps > mostSteps) co_return finish(NO_WAY);
      const int64_t askedAt = Clock::currentTimeMillis();
      const bool hasAsked = stepTo(path[at + 1]);
      // Reset only after the step, since stepTo still reads the flag to learn whether a menu came
      // earlier, and before the wait, which needs a fresh answer.
      menuHasCome_ = false;
      // A step that asked nothing, such as a gate, satisfies the condition at once.
      const bool goesOn = co_await ModWorkers::answered([=, this] { return !hasAsked || isAnswered(here); });
      if (!goesOn) steps += questionInVain - 1;
      if (menuHasCome_) co_await ModWorkers::handled(askedAt);  // the next map may follow it
    }
    co_await ModWorkers::pause(stepPause);
    // The next map would close the player's menu, and with it the entry that ends this journey.
    const auto isFree = [this] { return menuHasCome_ || !GameCanvas::instance().menu->showing; };
    // A menu that came for the travel doesn't block. One of the player's own holds the journey up
    // only until the wait runs out, as the result is ignored.
    co_await ModWorkers::answered(isFree);
  }
}

// The list is the server's now, so a chosen row goes back to it unchanged. The result is false
// when the travel was waiting for this list, true otherwise.
bool TravelController::takeDestinations(std::vector<Destination> offered) {
  destinations = std::move(offered);
  areOwnMaps = false;
  return std::exchange(destinationListArrived, true);
}

void TravelController::addCapsuleEdges() {
  MapGraph& graph = MapGraph::instance();
  const int here = TileMap::instance().mapId;
  for (size_t row = 0; row < destinations.size(); row++) {
    const int mapId = destinationMapId(destinations[row].name);
    // The row is kept because the server is asked by place in the list, not by map. Entries whose
    // name gives no map are left out.
    if (mapId != -1) graph.addEdge(here, mapId, TypeMapNext::Capsule, {static_cast<int>(row)});
  }
}

int TravelController::destinationMapId(std::string text) const {
  const int race = Char::getOwnChar().race;
  if (text == "Về nhà") return MapId::home(race);
  // This name stands for one map per race: race 1 gets 25.
  if (text == MAP_NAMES[24]) return race + 24;
  if (const size_t at = text.find(BACK_TO); at != text.npos) {
    text.erase(at, BACK_TO.size());
    // The map left by the last capsule is tried first, as it can settle a name that the table
    // alone can't. The ambiguous name is given up otherwise, before the table's first match could
    // be wrongly taken.
    if (text == mapName(mapBeforeCapsule_)) return mapBeforeCapsule_;
    if (text == AMBIGUOUS_NAME) return -1;
  }
  const auto found = std::ranges::find(MAP_NAMES, text);
  return found == MAP_NAMES.end() ? -1 : static_cast<int>(found - MAP_NAMES.begin());
}

// Takes one step towards a neighbouring map. True means that the server was asked and an answer is
// worth waiting for; gates give false, and following simply looks at the map again after its
// pause.
bool TravelController::stepTo(int nextMap) {
  stepTarget_ = nextMap;
  const std::vector<MapNext>* edges = MapGraph::instance().neighbours(TileMap::instance().mapId);
  // The first edge to that map counts, so a capsule edge, added last, is used only where no gate
  // or link leads there.
  const auto edge =
      edges ? std::ranges::find(*edges, nextMap, &MapNext::MapID) : std::vector<MapNext>::const_iterator();
  if (!edges || edge == edges->end()) {
    finish("Lỗi tại dữ liệu");
    return false;
  }
  RequestService& requests = RequestService::instance();
  const std::vector<int>& info = edge->Info;
  switch (edge->Type) {
    case TypeMapNext::AutoWaypoint:
      walkIntoGate();
      return false;
    case TypeMapNext::NpcMenu:
      return !info.empty() && talkToNpc(info);
    case TypeMapNext::NpcPanel:
      if (info.size() < 3) return false;
      jumpToNpc(info[0]);
      requests.talkToNpc(info[0]);
      requests.npcOption(info[0], info[1]);
      requests.selectTransportDestination(info[2]);
      return true;
    case TypeMapNext::Capsule:
      if (info.empty()) return false;
      // Noted before leaving, so that the next capsule list's entry for the way back can be
      // matched to a map.
      mapBeforeCapsule_ = TileMap::instance().mapId;
      requests.selectTransportDestination(info[0]);
      return true;
    case TypeMapNext::Position:
      GameCanvas::instance().startOKDlg("Đây là lỗi, vui lòng báo cáo lại với ADMIN");
  }
  return false;
}

void TravelController::walkIntoGate() {
  constexpr int edge = 60, inside = 15;
  const TileMap& map = TileMap::instance();
  const bool isLastGate = targetMap == 124 && map.mapId == 123;  // two gates of one name there
  const std::shared_ptr<Waypoint> gate =
      isLastGate && !map.gates.empty() ? map.gates.back() : gateTo(stepTarget_);
  // Some maps are left through the bottom, without a gate of that name; the player drops to the
  // lowest row at the same x.
  if (!gate && map.isBottomExitMap()) jumpTo(Char::getOwnChar().x, map.pixelHeight - TileMap::TILE_SIZE);
  if (!gate) return;
  // On a map 1000 pixels wide, a gate ending at 40 gives x = 15, one starting at 950 gives 985,
  // and one starting at 400 gives 430.
  const int x = gate->maxX < edge                    ? inside
                : gate->minX > map.pixelWidth - edge ? map.pixelWidth - inside
                                                     : gate->minX + 30;
  jumpTo(x, gate->maxY);
  if (Char::getOwnChar().gateAtFeet() && gate->label && gate->label->command) gate->label->command->perform();
}

bool TravelController::talkToNpc(const std::vector<int>& info) {
  const int npc = info.front();
  // info.front() above needs at least the NPC's number, which stepTo has checked.
  if (!MapThings::instance().findNpc(npc)) return detourForNpc();
  detours_ = 0;
  jumpToNpc(npc);
  std::vector<int> choices(info.begin() + 1, info.end());
  // The first try sends the numbers of the graph. If a menu has come and still shows, the entry
  // that names the place replaces all of them.
  const auto entry = menuHasCome_ ? findEntryTo(stepTarget_) : std::nullopt;
  if (entry) choices = {*entry};
  RequestService& requests = RequestService::instance();
  requests.talkToNpc(npc);
  // The choices are sent right after the talk, in order, without waiting for a menu between them.
  for (const int choice : choices) requests.npcOption(npc, choice);
  return true;
}

// The traveller between the times stands on only one of the maps 27, 28 and 29.
bool TravelController::detourForNpc() {
  constexpr int mostDetours = 3;
  const int here = TileMap::instance().mapId;
  // From 27 the search goes to 28, then 29, then back to 28, where the fourth miss ends the
  // travel. Finding an NPC sets the count back to zero.
  if (++detours_ > mostDetours) {
    finish(NO_WAY);
    return false;
  }
  // On 28 the search goes on to the side that it didn't come from. Being off the path there, the
  // travel then plans anew.
  if (here != 27 && here != 29) return stepTo(detourFrom29_ ? 27 : 29);
  detourFrom29_ = here == 29;
  return stepTo(28);
}

void TravelController::offerMaps(const std::vector<int>& mapIds) {
  areOwnMaps = true;
  destinations.clear();
  // The id in brackets is what onDestinationChosen reads back, so both must keep the same form.
  for (const int id : mapIds) destinations.push_back({mapName(id) + " [" + std::to_string(id) + "]", ""});
}

void TravelController::onDestinationChosen(int row) {
  // A list from the server is answered with the bare row; only lists made by offerMaps start a
  // travel.
  if (!areOwnMaps) {
    mapBeforeCapsule_ = TileMap::instance().mapId;
    return RequestService::instance().selectTransportDestination(row);
  }
  if (row < 0 || row >= static_cast<int>(destinations.size())) return;
  const std::string& name = destinations[row].name;
  const size_t bracket = name.find('[');
  if (bracket == name.npos) return;
  // Cuts out what lies between the brackets: "Abc [24]" has 8 characters and the bracket at 4, so
  // two characters from 5 on give 24. Text that is no number gives -1.
  startTravel(parseInt(std::string_view(name).substr(bracket + 1, name.size() - bracket - 2)).value_or(-1));
}

void TravelController::onInfoText(std::string_view text) {
  // This refusal must match the whole line and also hides the panels when no travel is on. The
  // phrases below may stand anywhere in a line, in any case, but count only during a travel.
  if (text == "Bạn chưa thể đến khu vực này") return stopTravel();
  const std::string lower = toLower(text);
  const auto says = [&](std::string_view words) { return lower.find(words) != lower.npos; };
  if (travelActive && (says("chức năng bảo vệ") || says("đã hủy xmap"))) stopTravel();
}
