#pragma once

#include <cstdint>

#include "world/pointers.h"

struct Skill;

// What the player does to the thing in focus: strikes it, talks to it, picks it up.
class FocusActions {
 public:
  void act(const MapTargetPtr& target);  // as often as it takes
  void fire(bool skipGate);              // once; else a gate at the feet goes first
  void useSkill(Skill* skill);           // the first use of another one only selects it, the next one acts
  void useSkillNow(Skill* skill);
  void pickUp();
  bool checkSkill();  // tells the player what is missing for the current one

  static void approach(int x, int y);  // and act on the focus again on arrival
  static bool isBlockedByCeiling(const MapTargetPtr& target);

  void takeKeys();     // choose the focus, or the nearest thing on the ground to pick up
  void takeFireKey();  // pressed twice it goes on acting until the player does something else
  void update();

  Skill* lastSkill = nullptr;
  bool usedSkill = false;  // in this frame

 private:
  void actOnFocus();
  void actOnMob(const MobPtr& mob);
  void actOnChar(const CharPtr& character);
  void strike();
  void talkTo(NpcChar& npc);
  static bool canUseSkill();
  void castSelfSkill(Skill* skill);
  static void askSpecialPickUp();

  bool lastWasForNobody_ = false;  // the last skill was one for others, and there was none
  int64_t lastFirePress_ = 0;
  int talkPause_ = 0;  // steps until the next talk
};
