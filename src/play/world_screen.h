#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "graphics/image.h"
#include "play/digit_roll.h"
#include "play/focus_actions.h"
#include "play/map_touch.h"
#include "play/mob_captcha.h"
#include "play/nearby_button.h"
#include "play/server_banner.h"
#include "play/status_bars.h"
#include "play/touch_buttons.h"
#include "ui/screen.h"
#include "world/char/head_icon_entry.h"
#include "world/pointers.h"

class Canvas;
class OwnChar;
class TimedPrompt;

// The game itself: the map with everything on it, the HUD and the player's controls. It says in which order
// they make their step (world_update.cpp), get the keys (world_keys.cpp) and are painted (world_paint.cpp).
// Plain members last until the client goes back to the login menu; what outlives that is in Shared.
class WorldScreen : public Screen {
 public:
  struct Shared;
  static Shared& shared();

  static WorldScreen& instance();  // made on first use
  static bool hasInstance();
  static bool isCurrent();

  WorldScreen();
  ~WorldScreen() override;

  void switchToMe() override;
  void makeWay() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

  // --- life of the screen and of the map on it
  void enterMap();
  void resetView();
  void endDeath();  // the player lives again

  static NpcPtr findTaskNpc();

  // --- acting on the focus
  void buildPlayerMenu();
  void openPlayerMenu();  // of the focused one
  bool isCharBusy() const;
  static bool isPassenger();  // the own character is carried or led

  // --- menus and questions
  void showNpcMenu(const std::vector<std::string>& texts, const NpcPtr& npc);
  static NpcPtr makeTutor();  // speaks without being on the map
  void showServerPrompt(const std::string& text, int first, int second);
  void showChallengeInvite(int charId, const std::string& text, int kind);
  void showTradeInvite(int charId);
  static void setHeadIcon(int charId, int flag);

  std::string sideText;  // of the server, at the left edge

  // --- painting helpers
  static void resetToScreen(Canvas& g);

  std::shared_ptr<Command> menuCommand;

  std::shared_ptr<TimedPrompt> timedPrompt;
  bool tapInvitation();

  // --- the parts of the play; those that outlive it are in Shared
  StatusBars statusBars;
  FocusActions focusActions;
  MapTouch mapTouch;
  NearbyButton nearbyButton;
  MobCaptcha captcha;
  ServerBanner banner;
  DigitRoll digitRoll;

  std::vector<HeadIconEntry> flagImages;  // of team flags, by the flag

 private:
  // The update, step by step.
  void runAutomation();
  void updateDigitRoll();
  void reportMoveTime();
  void updateMap();
  void takeNotes(OwnChar& own);
  void updateHud();

  // Keys, step by step.
  void takeShortcuts();
  bool answerNewest();
  void takeTypedKey();
  void moveByKeys();

  void openMainPanel();
  void showDeathMenu();
  void showPrompt(const std::string& text, const std::string& yes, const std::string& no,
                  std::function<void(bool isYes)> answer);

  // The picture, from back to front.
  bool paintFlash(Canvas& g);  // true when the frame is done
  void paintBackdrop(Canvas& g);
  void translateToMap(Canvas& g) const;
  void paintBehindPeople(Canvas& g) const;
  void paintCapturedHeads(Canvas& g) const;
  void paintPeople(Canvas& g) const;
  void paintInFrontOfPeople(Canvas& g) const;
  void paintArenaEvent(Canvas& g) const;
  void paintTaskArrow(Canvas& g) const;
  void paintExpLine(Canvas& g) const;
  void paintOverWorld(Canvas& g);
  void paintGorvoGauge(Canvas& g) const;
  void paintFusionFlash(Canvas& g) const;
  void paintSoftKeys(Canvas& g);
  void paintClanMembers(Canvas& g) const;
  void paintLeftEdge(Canvas& g) const;
  void paintSideText(Canvas& g, int y) const;

  Weak<Char> menuPlayer_;  // for whom the panel's command list was built
};

struct WorldScreen::Shared {
  // --- state of the game
  bool dataLoaded = false;
  bool controlsEnabled = false;
  int hudVisibility = 0;  // 1 = the whole HUD
  bool zoneChangeAsked = false;
  int64_t moveReportStart = 0;
  int moveHoldSteps = 0;
  int64_t serverClockOffset = 0;
  int gorvoGauge = 0;

  // --- the parts of the play that stay
  TouchButtons buttons;
};
