#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "automation/boss_notice.h"
#include "base/client.h"
#include "net/base_value.h"

class Item;

// What the player has the automation do for one character. It goes on after a lost connection, and ends when
// another character plays.
struct Errands {
  bool goBack = false;  // to this place after death
  int goBackMap = -1, goBackZone = -1;
  int goBackX = 0, goBackY = 0;
  bool locateBoss = false;
  bool autoChatOn = false, worldChatOn = false;
  std::shared_ptr<Item> autoBuyItem;
  int autoBuyCount = 0;
  int statRaiseIndex = -1;  // a BaseValue
  int statRaiseOwner = BaseValue::OF_PLAYER;
  int statRaiseTarget = 0;
  bool autoCrystallize = false, autoWheel = false;
};

// The switches and values of the automation layer, and those of them that outlive the program.
// What both clients share is in MachineSettings.
class ModSettings : public Errands {
 public:
  static ModSettings& instance() { return perClient<ModSettings>(); }

  bool automationActive = false;  // from the first map on, until the login menu

  // Fighting
  bool autoAttack = false;
  bool slaughterMobs = false, slaughterChars = false;
  std::vector<int> slaughterList;  // mob templates; empty: all
  bool dodgeBigMobs = false;
  bool crossTerrain = true;
  bool teleportToTarget = true;

  // Picking up
  bool autoPickUp = true, pickAll = true, pickFar = false;
  std::vector<int> noPickList;  // item templates

  // Beans
  bool autoBean = false, beanForDisciple = false;
  static constexpr int USUAL_BEAN_PERCENT = 20, USUAL_FPS = 60;
  int beanHpPercent = USUAL_BEAN_PERCENT, beanMpPercent = USUAL_BEAN_PERCENT;
  int beanInterval = 0;  // seconds, 0 is off

  // Bosses
  bool bossNotices = true, lineToBoss = false, focusBoss = false;
  std::string locateBossName;
  // By boss in the order of their first notice; each list newest first.
  std::vector<std::pair<std::string, std::vector<std::shared_ptr<BossNotice>>>> bossNoticeMap;
  std::vector<std::shared_ptr<BossNotice>> recentAppearances;  // at most 5, oldest first
  int selectedBossRow = -1;

  // Functions
  bool autoRevive = false, autoLogin = false;
  bool discipleInfo = false, zoneChars = true, autoZoneUpdate = false;
  bool showXmapButton = true, showAssistButton = true;
  bool gridInventory = false;
  std::string autoChatText, worldChatText;
  int targetFps = USUAL_FPS;

  void loadSettings();
  void saveSettings();
  void saveSwitches();   // when the player says so
  void resetSettings();  // the stored ones that the player chose
  void startUp();
  void setActive(bool on);  // on each map, or back at the login menu

  void applyTargetFps(std::string_view text, bool save);
  void setGameSpeed(std::string_view text);
  void setRunSpeed(std::string_view text);
  void setAutoBuy(const std::shared_ptr<Item>& item, std::string_view text);

 private:
  void dropErrands();

  std::string activeChar_;  // on the last map
};
