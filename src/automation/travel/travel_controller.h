#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "automation/travel/path_finder.h"
#include "base/client.h"
#include "base/coroutine_runner.h"

class Waypoint;

// Takes the player to a map by itself, map by map.
class TravelController {
 public:
  static TravelController& instance() { return perClient<TravelController>(); }

  bool travelActive = false;
  int targetMap = 0;

  // What the player chooses from in the panel: places that the server offers, or maps of the travel menu.
  struct Destination {
    std::string name, detail;
  };
  std::vector<Destination> destinations;
  bool areOwnMaps = false;             // of the travel menu
  bool destinationListArrived = true;  // false while a capsule was used for its list

  void startTravel(int mapId);
  void stopTravel();

  void offerMaps(const std::vector<int>& mapIds);
  void onDestinationChosen(int row);
  // True when the player has asked for the list, false when the travel did.
  bool takeDestinations(std::vector<Destination> offered);
  void onNpcMenu() { menuHasCome_ = true; }
  void onInfoText(std::string_view text);

  std::string mapName(int mapId) const;               // the current map's for an unknown id
  std::shared_ptr<Waypoint> gateTo(int mapId) const;  // of this map, by its name; null when there is none

 private:
  Routine<> travel();
  Routine<> buildGraph();
  Routine<> follow(PathFinder::Route path);
  void finish(const std::string& notice);
  void addCapsuleEdges();
  int destinationMapId(std::string text) const;
  bool isAnswered(int askedOn) const;
  void walkIntoGate();
  // These are true when an NPC or the server was asked, whose answer has to be awaited.
  bool stepTo(int nextMap);
  bool talkToNpc(const std::vector<int>& info);
  bool detourForNpc();

  int stepTarget_ = 0;
  bool menuHasCome_ = false;  // from the NPC who was asked for the last step
  bool detourFrom29_ = false;
  int detours_ = 0;  // since the last NPC was met
  int mapBeforeCapsule_ = -1;
};
