#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/each_second.h"
#include "net/fight_mode.h"
#include "world/char/afterimage.h"
#include "world/char/charge.h"
#include "world/char/eye_glow.h"
#include "world/char/focus.h"
#include "world/char/mount.h"
#include "world/char/move_step.h"
#include "world/char/outfit.h"
#include "world/char/pending_hit.h"
#include "world/char/shown_amount.h"
#include "world/char/skill_play.h"
#include "world/char/skill_script.h"
#include "world/map_target.h"
#include "world/pointers.h"
#include "world/skill/stun.h"

class Arrow;
class Canvas;
class CompanionPet;
class Dart;
class EffectImage;
class EffectInstance;
class EffectSprite;
class OwnChar;
class SpeechBubble;
struct CharClass;
struct CharEffect;
struct HitEffect;
struct Skill;
struct SkillAnimation;
struct SkillAnimFrame;

// What a character is doing; kept in Char::state.
struct CharState {
  enum : int {
    Stand = 1,  // the own character on the ground
    Run = 2,
    Jump = 3,  // rising
    Fall = 4,
    Dying = 5,        // flung toward (flungToX, flungToY)
    RemoteStand = 6,  // anybody else at rest, taking moves from the queue
    Leap = 9,         // a short hop of an NPC
    Fly = 10,
    Glide = 12,
    Dead = 14,
    Hidden = 15,  // an NPC that is neither painted nor focusable
    Return = 16,  // the own character is pulled back to (flungToX, flungToY)
  };
};

// What a character is in the middle of, or what somebody does to it. None of it comes along to the next map.
struct UntilNextMap {
  // --- out of sight
  // Who sets which:
  // inTransport     a craft that has it aboard
  // captured        a Gorvo that has it in its bubble, where its portrait is seen; it makes no step there
  // hiddenByEffect  a beam that takes it away, or the ball of steam that has swallowed it; no step either
  // vanishedSteps   a jump or a pull (vanishTo): after these it is seen at its new place
  // fusionFlash     a fusion, until its time is over
  // The server can also hide it (Char::invisible); an NPC has CharState::Hidden and NpcChar::hidden.
  bool inTransport = false;
  bool captured = false;
  bool hiddenByEffect = false;
  int vanishedSteps = 0;
  int appearEffect = 0;  // played where it is seen again
  bool fusionFlash = false;
  int fusionTicks = 0;

  // --- moved by others
  int64_t leaptAt = 0;             // onto its target; 0 once the server has told where to
  bool boardingTransport = false;  // a craft is taking it aboard
  bool isAboard() const { return inTransport || boardingTransport; }
  bool heldByEffect = false;  // the ball of steam pulls it in: it is painted at (heldX, heldY)
  int heldX = 0, heldY = 0, heldTicks = 0;
  bool risingOut = false;  // lifted in from below the map

  // --- a skill under way: its own, or that of another
  SkillPlay skillPlay;
  std::shared_ptr<Arrow> arrow;
  std::shared_ptr<Dart> skillFlight;
  Charge charge;
  SkillScript script;
  int poseTicks = 0;
  bool transformPose = false;
  Weak<MapTarget> rope;  // the one that it ties up
  bool isDazed = false, isAsleep = false;
  std::vector<PendingHitPtr> hitsOnTheWay;     // to this one
  std::optional<std::pair<int, int>> fallsTo;  // where it will fall when the last blow has landed
};

// A character of the world: the player's own, another player's, a companion, or an NPC (NpcChar).
// Positions are map pixels, y grows downward, (x, y) are the feet.
// A step has two halves. Time passes for everybody (`passTime`): skills, shots, words and countdowns go on,
// whatever happens to the figure. Then whoever is free acts (`act`).
class Char : public MapTarget, public UntilNextMap {
 public:
  Char();
  ~Char() override;

  // What all characters of a client share.
  struct Shared;
  static Shared& shared();

  static OwnChar& getOwnChar();  // made on first use
  static Char& getCompanion();
  static Char& getSecondCompanion();
  static const std::shared_ptr<OwnChar>& ownCharPtr();

  CharPtr self() { return pointerTo(this); }

  int targetX() const override { return x; }
  int targetY() const override { return y; }
  int targetWidth() const override { return 24; }
  int targetHeight() const override { return 32; }

  static void updatePulses();     // once per fixed step, before the characters
  virtual void update();          // once per fixed step
  virtual void paint(Canvas& g);  // all layers of the figure

  // --- who it is
  static constexpr int OWN_COPY = -114;  // the number of a figure that looks like the player
  int charId = 0;
  std::string name;
  int race = 0;  // 0, 1 or 2
  bool isOwn = false;
  bool cameraFollows = false;
  enum ClanId { BOSS_CLAN = -100, PLAIN_CLAN = -2 };  // in place of a clan that one can join
  int clanId = 0;
  int fightMode = FightMode::PEACE;
  bool invisible = false;  // to others; the player sees a mark in place of the own figure
  int transformKind = 0;   // 1 = the large transformed form
  bool noAuraEffects = false;
  void joinClan(int id);  // also hides the auras of a PLAIN_CLAN

  // --- where it is and how it moves
  int x = 24, y = 24;
  int vx = 0, vy = 0;  // pixels per step
  static constexpr int JUMP_SPEED = -10;
  int state = CharState::RemoteStand;
  int prevState = 0;  // what it did before a queued move stopped it
  int direction = 1;  // 1 right, -1 left
  int speed = 4;
  int frame = 0;  // body frame, a row of FRAME_PART_TABLE
  int stateTick = 0;
  int flungToX = 0, flungToY = 0;
  int idleSteps = 0;     // at rest, since the last move or skill
  int motionTicks = 0;   // steps of level flight, or of standing still
  int flightStartY = 0;  // where the flight began, 0 = none
  int hoverTicks = 0;    // steps that a fall still hangs in the air
  int leapCounter = 0;
  int bobStep = 0, bobOffset = 0;  // the figure swings 0 to 10 pixels in level flight
  bool bobRising = false;
  int bodyWidth = 22, bodyHeight = 32;
  int halfWidth = 11, halfHeight = 16;  // distance of the wall probes from the feet
  int headTopY = 32;
  bool hasShadow = true;
  int groundX = 0, groundY = 0;  // the ground below, for the shadow
  std::unique_ptr<MoveStep> moveTarget;
  std::vector<MoveStep> moveQueue;
  int sentX = 0, sentY = 0;  // where the server was told that it is
  int hurtTicks = 0;
  bool pacesRight = false;  // on one map somebody walks to and fro beside the player

  // --- HP, MP, power and stats
  int64_t hp = 0, maxHp = 0;
  int64_t mp = 0, maxMp = 0;
  ShownAmount shownHp;
  int hpRegen = 0, mpRegen = 0;
  int64_t power = 0, potential = 0;
  int levelIndex = 0;
  int64_t levelPercent = 0;  // 0 to 10000
  int64_t damage = 0;
  int defense = 0, critical = 0;
  int64_t baseHp = 0, baseMp = 0, baseDamage = 0;
  int baseDefense = 0, baseCritical = 0;
  int64_t baseValue(int stat) const;  // one of these five
  int stamina = 0, staminaMax = 0;

  // --- skills and fight
  std::shared_ptr<CharClass> charClass;
  std::vector<Skill*> skills;  // learned
  Skill* currentSkill = nullptr;
  std::vector<CharEffect> timedBonuses;
  Focus focus;
  bool isAlone = true;                      // nobody stands close by
  std::vector<HitEffect> hitMarks;          // of the last attack
  std::vector<Weak<MapTarget>> hitTargets;  // whom another character's attack hits, as the server reports it
  static constexpr int NOBODY = -9999;
  int enemyId = NOBODY;
  PendingHitPtr blow;  // its own, until that lands
  int teamFlag = 0;    // a TeamFlag; -1 none, too
  int flagIcon = 0;
  bool recharging = false;  // the skill that restores HP and KI runs
  Stun stun;

  // --- status effects and what hangs on the figure
  std::shared_ptr<SpeechBubble> speech;
  std::shared_ptr<CompanionPet> companionPet;  // the small creature that glides beside it
  bool isShielded = false;
  std::shared_ptr<EffectInstance> shieldGlow, banner;
  std::vector<std::shared_ptr<EffectInstance>> bodyEffects;
  bool isBlocked = false;  // by the server; the own character then does nothing at all
  bool flashOnce = false, sparkle = false;
  bool noBlink = false;
  std::string countdownText;
  int countdownValue = 0, countdownLimit = 0, countdownSeconds = 0;
  EachSecond countdownSecond;
  Afterimage afterimage;
  MobPtr pet;
  int petDelay = 0;
  bool redMark = false, blueMark = false;             // of a confirmed account; with both, the red one shows
  bool nameMarkDollar = false, nameMarkHash = false;  // the name came with this mark in front

  // --- looks
  std::vector<ItemPtr> bodyItems;  // by slot; empty slots are null
  Outfit outfit;                   // what it wears
  Outfit triedOn{-1, -1, -1, -1};  // lies over it
  int auraId = -1, setEffectId = -1, hatId = -1;
  int avatarId = 0;  // an NPC's portrait
  int backItemTick = 0, headAnimTick = 0;
  EyeGlow eyeGlow;
  int64_t auraStartAt = 0;
  bool auraPuffEarly = false, auraPuffLate = false;
  Mount mount;

  // --- kept for the panel
  int barPercent = 100;  // MP of another character in the status bar
  int followerState = 0;
  std::string powerTitle;
  int avatarImage = -1;  // face of a list row; -1 = paint the head

  // --- the record
  void updateLevel();  // from power
  int headAvatarId() const { return avatarForHead(look().head); }
  static int avatarForHead(int headId);  // -1 without a pair
  void startCountdown(std::string_view text, int value, int limit, int seconds);
  void say(std::string_view text);
  void takeName(std::string_view marked);  // as the server tells it
  bool wearsItemTemplate(int templateId) const;
  CharPtr copyForEffect() const;  // id, place, facing and worn items

  // --- movement
  void placeAt(int x, int y);  // by somebody else: where it was on its way to lies behind it
  virtual void startDying(int x, int y);
  void endStun();
  void findGround();
  void queueServerMove(int x, int y, bool jump);
  bool standsOnGround() const;  // the tile at the feet can be stood on
  void dropMoveTarget() { moveTarget.reset(); }
  void turnTo(int targetX) { direction = x < targetX ? 1 : -1; }
  int heading() const { return vx == 0 ? direction : vx > 0 ? 1 : -1; }  // who has just turned moves backward

  // --- skills
  bool mayFight(const Char& other) const;  // by fight mode, enmity and flags
  bool isOfOtherFlag(const Char& other) const;
  virtual void useSkill(const SkillAnimation* anim, bool inAir);
  void startSkillAnimation(const SkillAnimation* anim, bool inAir);
  void strikeWith(const SkillAnimation* anim);  // and lets off what is charged
  virtual void fireAttack();
  virtual void startCharge(Charge::Kind kind);
  virtual void releaseCharge();
  virtual void endRecharge();
  bool isStriking() const { return skillPlay.anim || arrow || skillFlight; }
  bool isShowingSkill() const { return skillPlay.now() != nullptr; }
  void startSpecialCharge(int skillId, bool inAir, int poseKind, int imageParam, int direction, int duration,
                          int extra);
  void startSpecialRelease(int skillId, const std::shared_ptr<EffectSprite>& target, int duration, int spread,
                           int imageParam, const std::vector<std::shared_ptr<EffectSprite>>& targets,
                           int variant, int extra);

  // --- damage
  // Takes the HP at once. The caller lands the hit, which shows it, when the blow arrives.
  [[nodiscard]] PendingHitPtr takeHit(int64_t damage, bool isCritical = false, bool isOfMob = false);
  int64_t seenHp() const;  // what a bar shows: without the hits that are still on their way
  virtual void showHurt();
  // The server says that it is dead. It falls there when the last blow on its way has landed.
  virtual void die(int x, int y);
  bool isDown() const { return state == CharState::Dying || state == CharState::Dead; }
  bool isDead() const { return hp < 1 || state == CharState::Dead; }
  virtual void revive();
  static bool isNoRevengeMap();
  bool isConfirmed() const { return redMark || blueMark; }
  bool isInDuel() const { return fightMode == FightMode::DUEL || fightMode == FightMode::TRAINING; }

  // --- status effects
  void hide();
  void reveal();
  void leaveAfterimage(int ticks) { afterimage = {x, y, ticks}; }
  void vanishTo(int x, int y, int steps, int effectId);
  virtual void jumpAsTold(int x, int y, bool byItself);  // or pulled by another
  virtual void startFusion(int kind);
  bool isStopped() const;  // it can do nothing: time passes all the same
  void tieUp(const MapTargetPtr& target);
  void endShield();
  void endAllStatus();

  // --- outfit
  Outfit look() const;  // what one sees of it
  void wear(int head, std::vector<ItemPtr> items);
  void addBodyEffect(const std::shared_ptr<EffectInstance>& effect);
  void removeBodyEffect(int all, int id);  // all = -1 drops every one

  // --- painting
  void paintBody(Canvas& g, int x, int y, int dir, int frame, bool withBackItem);
  void paintWithoutSkill(Canvas& g);
  void paintShadow(Canvas& g);
  void paintSkill(Canvas& g);  // in place of the body while it shows one
  void paintMount(Canvas& g, bool front);
  void paintBackItem(Canvas& g, const std::vector<int>& images, int x, int y, int dir, bool inWorld) const;
  void updateBackItem();  // for those whom only a panel shows; the others do it in their update
  void paintHeadPortrait(Canvas& g, int x, int y, int transform) const;
  void paintHeadAt(Canvas& g, int x, int y, bool mirrored) const;
  void paintConfirmedMark(Canvas& g, int x, int y) const;  // if there is one
  void paintHpBar(Canvas& g, int x, int y) const;
  void paintHpIcon(Canvas& g, int x, int y) const;
  bool isOffScreenX() const;
  bool isOnScreen() const;                      // and not out of sight
  static bool isInView(const Char& character);  // false for hidden and invisible ones
  static bool isAnimatedHead(int headId);
  int headVariant(int headId) const;  // the picture of an animated head that is on now

 protected:
  virtual void act();  // a step of whoever is free to make one

  // Pictures that the server sends by name, one for each place around a figure.
  // clang-format off
  enum StripKind {
    AuraBack, AuraFront, SetBack, SetFront, HatBack, HatBackSide, HatFront, HatFrontSide, MountBack,
    MountFront, STRIP_COUNT
  };
  // clang-format on
  const EffectImage* namedStrip(StripKind kind, int id);  // none while it is not here
  void paintStrip(Canvas& g, StripKind kind, int id, int below);
  virtual void measure();  // bodyHeight and headTopY
  virtual bool isOutOfHp() const { return hp < 1 && clanId != BOSS_CLAN; }
  void startLeap();
  virtual void updateState();
  void breathe();                                    // the two frames of a figure at rest
  virtual bool findWay();                            // where to in this step; false when it leaves the map
  virtual bool leaveThroughExit() { return false; }  // only the own character asks for the next map
  bool wallAhead(int aboveFeet) const;
  bool fling();  // a step of it; true when it is there
  int headTop() const;

  // parts of these steps
  void stepRun(int dx);
  void leaveTracks() const;
  void moveAside(int dx, const std::function<bool()>& isStopped);
  void rise();
  bool bumpHead();
  bool fall();
  bool endFlightUnderCeiling();
  void flyOn();
  void puffAtFeet() const;  // to both sides
  void raiseDust() const;   // the same, and a cloud when it is strong
  void dustBelow() const;   // the cloud alone, on the ground close below
  const SkillAnimation* strikingSkill() const;

  // what the own character adds something to
  virtual void updateSounds() const;
  virtual void updateStand();
  virtual void updateDying();
  virtual void updateRun();
  virtual void updateJump();
  virtual void updateFall();
  virtual void updateFly();
  virtual void updateRisingOut();
  virtual void updateRecharge();
  virtual void land();
  virtual void throwDart(const SkillAnimFrame& now);
  virtual bool isTargetLost() const;
  virtual bool strikesAtEnd() const;
  virtual void checkCallMount();
  virtual void paintNameAndBar(Canvas& g) const;
  virtual void paintLayersInFront(Canvas& g);

 private:
  // update, in its order
  void passTime();
  void playSkill();
  void landHits();
  void updateCompanionPet();
  void playScript();
  void updateStatusEffects();
  void updateShield();
  void updateFusion();
  void updateBanner();
  void updateVanished();
  bool playsSkillSounds() const;
  void updateStunned();
  void swing();
  void updateTransformPose();
  void updateCharge();
  void liftSphere();
  void showCharge();
  void updateNormalFrame();
  void followPet();
  void advanceHitMarks();
  void strikeMark(HitEffect& mark);
  void updateTying();
  void updateMovingFrame();
  void regenerate();
  void aimCamera() const;
  void followServer();
  void checkAlone();
  void approach(int targetX, int targetY);
  void takeNextMove();
  void updateAfterState();
  void updateBodyEffects();
  void updateAura();
  void poseForSkill();

  // one step of each state
  void updateGlide();
  void updateLeap();
  void updateRemoteStand();

  // parts of them
  void stopAtWallInAir();
  void fallAside();
  bool hitsCeiling() const;
  void clampToTarget();
  void stopRemote();
  void countIdle();
  void dustCloud(int ground) const;
  void flyLevel();
  void bendGrass() const;
  float stepVolume() const;
  bool showsPower() const;
  void powerSparkles();

  // skills
  const SkillAnimation* substitute(const SkillAnimation* anim);
  const SkillAnimation* variantOf(const SkillAnimation* anim) const;
  void jumpOntoTarget();
  void shootArrow(const SkillAnimFrame& now);
  void faceTarget();
  void endSkill();

  // mount
  void updateMount();

  // painting
  void paintRope(Canvas& g) const;
  void paintLayersBehind(Canvas& g);
  void paintDead(Canvas& g, int x, int y, int dir, int frame);
  void paintOwnBackItem(Canvas& g, int x, int y, int dir) const;
  struct BackPlace {
    int above, behind;
  };
  BackPlace backPlace() const;
  void paintHat(Canvas& g, int x, int bodyTop, int dir, int frame, bool front);
  void paintEyes(Canvas& g, int x, int y, int dir, int frame) const;
  bool blinks(int frame) const;
  void paintFlagIcon(Canvas& g) const;
  static bool auraReplacesPower();
  bool showsLevelAura() const;
  bool showsNamedAura(bool front) const;
  bool isAtRest() const;
  bool isAuraDue() const;
  void paintBodyEffects(Canvas& g, int layer) const;
  void paintHitSparks(Canvas& g) const;

  struct NamedStrip {
    int id = -1;
    std::shared_ptr<EffectImage> image;
  };
  std::array<NamedStrip, STRIP_COUNT> strips_;
};

struct Char::Shared {
  Shared();
  ~Shared();

  std::map<int, int> avatarOfHead;                          // small images
  std::vector<std::vector<int>> animatedHeads{{542, 543}};  // the first of a row is the head's own id

  // Pictures that a character shows over its head for some seconds, by the character's id.
  struct Banner {
    int imageId = 0, seconds = 0;
  };
  std::map<int, Banner> banners;
  // HP and MP come back at these.
  struct Pulse {
    const int interval;
    bool isOn = false;  // for one step
    int64_t lastTime = 0;
    void update(int64_t now);
  };
  Pulse shortPulse{780}, longPulse{7800};
  bool focusLock = false;   // the focus was chosen on request
  bool charPicked = false;  // the focused character was chosen from the list of the zone
  int moveReportCount = 0;  // moves sent since the last report of their time
};
