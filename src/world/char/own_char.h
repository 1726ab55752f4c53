#pragma once

#include <optional>

#include "net/base_value.h"
#include "world/char/char.h"
#include "world/char/purse.h"
#include "world/tasks/task_line.h"

class Waypoint;
struct Clan;
struct SkillTemplate;
struct Task;
struct TaskOrder;

// The player's own character, with what no other figure has: tasks, a bag, a purse, and all that the panel
// tells about it. Where it moves in another way than the others, it overrides that part of their step.
// Char::ownCharPtr makes the one that there is.
class OwnChar final : public Char {
 public:
  OwnChar() { isOwn = cameraFollows = true; }

  std::string uniqueId() const;  // with its server: others give the same numbers

  // --- tasks
  std::shared_ptr<Task> task;
  int taskIdAtLogin = 0;  // until the task itself has come
  std::vector<TaskLine> taskLines;
  std::vector<std::shared_ptr<TaskOrder>> taskOrders;
  int currentTaskId() const;    // 0 without a task
  int taskNpcTemplate() const;  // of its step; -1 without a task
  int taskMapId() const;        // -1 without a task
  void dropTaskItems();

  // --- money and things
  Purse purse;
  std::vector<ItemPtr> bagItems, boxItems;        // by slot; empty slots are null
  ItemPtr itemAt(int store, int index) const;     // worn or in the bag
  bool hasRoomFor(const GroundItem& item) const;  // always for money and for what joins a stack
  int goldBarCount() const;                       // in the bag, to pay with in some shops
  void sortBox();                                 // merges equal stacks and closes gaps
  void useItem(int step, int place, int index, int templateId = -1) const;  // the dead use nothing

  // --- beans, which restore HP and KI
  int beanCount() const;  // in the bag
  void eatBean();
  void eatBeanByItself();  // when there is none left, it says so only once
  bool useBeanItem();      // false without a bean
  int64_t lastBeanTime = 0;
  static constexpr int BEAN_PAUSE = 10000;  // ms from one bean to the next

  // --- the way that the player chooses
  void moveTo(int x, int y);             // as far as the map lets it
  std::function<void()> pendingCommand;  // what happens when that walk ends
  void runPendingCommand();
  void enterMap();                   // what it was doing stays on the old one
  void resetPosition(int x, int y);  // back to where the server sees it
  Waypoint* gateAtFeet() const;      // the one that is entered by an action, home gates first
  bool isAtTouchExit() const;
  // Tells the server where it is, unless that is known. Each report from the air costs KI, here and there.
  void reportPlace();
  void reportIfFar();
  bool isLeaping() const;  // the server will tell where to
  // With the answer to this small question, the server has done all that was sent before: see OpenOrders.
  void askWhetherDone() const;
  bool showMoveMarker = false;          // until the next step
  int liftSteps = 0, steeredSteps = 0;  // by key, in this jump and in this fall
  int guideX = 0, guideY = 0;           // where the guide arrow points; 0 = none

  bool exitRequested = false;  // the server was asked to change the map
  bool exitRefused = false;    // and did not: the next try begins further away
  // Or will be in a moment: keys do nothing.
  bool isMovedByOthers() const { return exitRequested || risingOut || fusionFlash; }

  // --- focus
  void chooseFocus();
  void cycleFocus();
  void nearestGroundItem();
  void setFocus(const MapTargetPtr& thing);
  enum FocusKind { NoFocus = -1, MobFocus = 0, NpcFocus = 1, CharFocus = 2, ItemFocus = 3 };
  void keepOnlyFocus(int kind);
  void clearNpcFocus();
  void dropFocus();

  // --- striking by itself
  bool canAttackMob(const MobPtr& mob) const;  // a pet only when its owner may be attacked
  bool canAttackChar(const CharPtr& other) const;
  bool canActOn(const Char& other) const;  // not on the own disciple and the like: they have no menu
  bool hasAttackTarget() const;
  void lowerWeapon();              // ends both of the following
  bool goesOnStriking = false;     // at what is in focus, blow after blow
  bool autoAttackArmed = false;    // it goes on from mob to mob, if the server allows it
  bool autoAttackAllowed = false;  // and the server does

  // --- what it is and can do
  std::shared_ptr<Clan> clan;
  int clanPosition = 0;
  bool hasDisciple = false, hasPartner = false;
  int topRank = 0;
  bool hasTitleMark = false;  // before its name in the panel
  std::vector<std::string> levelNames;
  std::string levelText() const;
  std::vector<Skill*> skillSlots;                           // those that can be put on a bar
  Skill* skillOfTemplate(const SkillTemplate& tmpl) const;  // the learned level of it
  bool canFly = true;
  bool reviveAllowed = false;  // since the server said that it is dead, until it is revived
  bool isDoomed() const { return reviveAllowed && !isDown(); }  // dead; falls when the last blow lands
  bool takesMoves() const;                                      // neither dead, stunned, posing nor charging

  // --- the chosen skill
  void reportSkill(int templateId) const;
  bool usesKind(int skillKind) const;
  bool isChargeSkill() const;
  void takeSkillCost();
  void useCurrentSkillNow();
  void pressChargeSkill();
  void sendPointSkill(int templateId) const;
  bool attackSent = false;
  EachSecond recharge;  // the skill that restores HP and KI pays once a second

  // --- stats
  std::optional<int> chosenSpeed;  // by the player, in place of the server's
  ShownAmount shownMp;
  void loseMp(int64_t amount);
  int64_t secondPotential = 0;
  std::array<int, 3> upgradeCounters{};  // what one upgrade of HP, MP and damage gains
  int gainOf(int value) const { return value <= BaseValue::DAMAGE ? upgradeCounters[value] : 1; }
  int64_t priceOf(int value, int64_t base, int times) const;  // of so many upgrades, in potential
  int upgradeFactor = 0;
  bool extendedStats = false;  // the server tells the following ones
  int damageCut = 0, damageReflect = 0, dodge = 0, hpDrain = 0, mpDrain = 0;  // percent
  int stunCutPercent = 0, stunCutSeconds = 0;
  bool hasStunImmunity = false, hasChillImmunity = false, hasInvisibility = false, hasTeleport = false;

  // --- what the world's screen takes note of in the same step (WorldScreen::takeNotes)
  bool hasFallen = false;  // it begins to die
  bool hasDied = false;

  // --- what it does beyond the others
  void update() override;
  void die(int x, int y) override;
  void startDying(int x, int y) override;
  void revive() override;
  void showHurt() override;
  void jumpAsTold(int x, int y, bool byItself) override;
  void startFusion(int kind) override;
  void useSkill(const SkillAnimation* anim, bool inAir) override;
  void fireAttack() override;
  void startCharge(Charge::Kind kind) override;
  void releaseCharge() override;
  void endRecharge() override;
  void startFlying();

 private:
  bool isOutOfHp() const override { return reviveAllowed; }
  bool findWay() override;
  bool leaveThroughExit() override;
  void updateSounds() const override;
  void updateState() override;
  void updateStand() override;
  void updateDying() override;
  void updateRun() override;
  void updateJump() override;
  void updateFall() override;
  void updateFly() override;
  void updateRisingOut() override;
  void updateRecharge() override;
  void land() override;
  void throwDart(const SkillAnimFrame& now) override;
  bool isTargetLost() const override;
  bool strikesAtEnd() const override;
  void checkCallMount() override;
  void paintNameAndBar(Canvas& g) const override;
  void paintLayersInFront(Canvas& g) override;

  bool isOutOfBeans_ = false;  // as the player was told

  void walkToTarget();
  void endWalk();
  void walkOnGround(int targetX, int targetY);
  bool climbHill();
  void walkInAir(int targetX, int targetY);
  void updateReturn();
  void payForFlight();
  void snapToWall();
  void steerFlight();
  void slowFlight();
  void checkGroundBelow();
  bool takeAim();
  bool paySkill();
  bool beginSkill();
  void startPose();
  void paceBesideOwn();
  bool findMountKind();
  void paintGuideArrow(Canvas& g) const;
};
