#pragma once

#include <cstdint>

#include "world/pointers.h"

struct Skill;
class Waypoint;

// What the player does to the thing in focus: strikes it, talks to it, picks it up.
class FocusActions {
 public:
  void act(const MapTargetPtr& target);  // until it is done, or the player does something else
  void fire(bool skipGate);     // once. A gate at the feet is entered first, unless that is to be skipped
  void useSkill(Skill* skill);  // a skill that wasn't selected is only selected
  void useSkillNow(Skill* skill);
  void pickUp();
  bool checkSkill();  // false when the current one can't be used; the player is told why

  static const Waypoint* gateToEnter();                      // by `fire`; none while a foe is in focus
  static void approach(int x, int y);                        // walks there, then acts on the focus
  static bool stopUnderCeiling(const MapTargetPtr& target);  // true when one lies between

  void takeKeys();  // choose the focus, act on it, or pick up the nearest thing on the ground
  void update();

  Skill* lastSkill = nullptr;
  bool usedSkill = false;  // in this frame

 private:
  void actOnFocus();
  void actOnMob(const MobPtr& mob);
  void actOnChar(const CharPtr& character);
  void strike();
  void takeFireKey();  // pressed twice it goes on striking until the player does something else
  void goOnStriking();
  void talkTo(NpcChar& npc);
  static bool canUseSkill();
  void castSelfSkill(Skill* skill);
  static void askSpecialPickUp();

  bool lastWasForNobody_ = false;  // the last skill helps others, and nobody was in focus
  int64_t lastFirePress_ = 0;
  int talkPause_ = 0;  // steps until the next talk
};
