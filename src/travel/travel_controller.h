#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/client.h"
#include "ui/widgets/action_listener.h"

// Takes the player to a map by itself, map by map.
class TravelController final : public ActionListener {
 public:
  static TravelController& getInstance() { return perClient<TravelController>(); }

  bool travelActive = false;
  int targetMap = 0;
  bool ownListShown = false;            // the panel's map list is the travel menu's
  bool destinationListArrived = true;   // false while a capsule was used for its list

  void startTravel(int mapId);
  void stopTravel();
  void onFrame();
  void openTravelMenu();
  void perform(int actionId, const ActionParam& param) override;

  void onMapListChosen(int row);
  void onDestinationList();
  void onInfoText(std::string_view text);

  std::string mapName(int mapId) const;  // the current map's for an unknown id

 private:
  void pause(int millis);
  bool isPaused();
  void prepareGraph();
  void addCapsuleEdges();
  int destinationMapId(std::string text) const;
  void tick();
  void giveUp(const std::string& reason);
  void takeStep(int nextMap);
  void stepTo(int nextMap);
  void walkIntoGate();
  void talkToNpc(const std::vector<int>& info);
  void detourForNpc();
  void showMapList(const std::vector<int>& mapIds);

  std::vector<int> path_;  // empty: to be planned
  size_t pathIndex_ = 0;
  bool replanRequested_ = false, settling_ = false;
  bool waiting_ = false;
  int64_t waitStart_ = 0;
  int waitMs_ = 0;
  int64_t listAskedAt_ = 0;
  int stepTarget_ = 0;
  bool detourFrom29_ = false;
  int steppedFrom_ = -1, stepsHere_ = 0;  // on one map without leaving it
  int detours_ = 0;                       // since the last NPC was met
  int mapBeforeCapsule_ = -1;
};
