#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "graphics/image.h"
#include "world/mob/map_target.h"
#include "world/mob/mob_template.h"
#include "world/pointers.h"

class Canvas;
class EffectData;

// What a mob is doing; kept in Mob::state.
struct MobState {
  enum : int { Gone = 0, Dying = 1, Stand = 2, Attack = 3, Settle = 4, Move = 5, Drop = 6, Hurt = 7 };
};

// A monster of the map, or a character's pet. The server decides about its HP, its attacks and its death;
// between these orders it stands, roams and fights by itself.
class Mob : public MapTarget {
 public:
  using Frames = std::vector<int>;  // frame numbers of the picture set, one per step

  struct Shared {
    std::vector<MobTemplate> mobTemplates;  // by id
    std::vector<int> loadedTemplateIds;     // those that hold pictures, oldest first
    std::map<int, std::vector<Frames>> frameTables;  // by template id, as the server sent them
    ImagePtr mobHpImage;                             // cells of 9 x 6: HP icons and the focus arrow
  };
  static Shared& shared();
  static MobTemplate* findTemplate(int id);  // none for an unknown id
  static const ImagePtr& hpImage();

  // One mob of the map's list as the server describes it.
  struct Record {
    int index = 0;  // its place in the list, or its owner's character id
    bool markA = false, rooted = false, markB = false, frozen = false, rootedB = false;
    int templateId = 0, infoByte = 0;
    int64_t hp = 0, maxHp = 0;
    int level = 0;
    int x = 0, y = 0;
    int state = 0, eliteLevel = 0;
    bool isBig = false;
  };
  static MobPtr createMob(const Record& record);
  // The same for a place in the map's list: mixes the facing, and makes the boss that the record asks for.
  static MobPtr createMapMob(const Record& record);
  static MobPtr createPet(const CharPtr& owner, int templateId, int64_t hp);

  ~Mob() override = default;

  int targetX() const override { return x; }
  int targetY() const override { return y; }
  int targetWidth() const override { return bodyWidth; }
  int targetHeight() const override { return bodyHeight; }
  void onTargetA() override;
  bool targetFlag() const override { return state == MobState::Gone || state == MobState::Dying; }
  virtual void update();
  virtual void paint(Canvas& g);

  // Orders of the server.
  void setDisguise(int imageId);
  void clearDisguise() { disguised = false; }
  void updateHpBar();
  void attackChar(const CharPtr& target);
  void attackMob(const MobPtr& target);
  void startHurt();
  void die();
  void respawn(int infoByte, int eliteLevel, int64_t hp);
  void stun(int seconds);
  void setEliteLevel(int level);  // draws its aura
  void releaseHold() { holdSkillId = 0; }
  void clearSkillMark40() { skillMark40 = false; }
  void clearSkillMark41() { skillMark41 = false; }

  void loadTemplateData();    // the pictures, from the resources or from the server
  static void onTemplateData(int templateId);  // they have arrived
  MobTemplate* getTemplate() const { return findTemplate(templateId); }
  EffectData* sprites() const;  // none until loaded
  bool isAlive() const { return state != MobState::Gone && state != MobState::Dying; }
  virtual bool isBoss() const { return false; }
  static bool isBossMob(const MobPtr& mob) { return mob && mob->isBoss(); }
  // The first boss of that class on the map.
  static std::shared_ptr<class EffectBoss> findEffectBoss();
  static std::shared_ptr<class ProjectileBoss> findProjectileBoss();
  static std::shared_ptr<class WalkingBoss> findWalkingBoss();
  static std::shared_ptr<class BigMob> bigMobAt(int position);
  static void removePetsOf(int ownerId);  // from the map's list

  int mobIndex = 0;  // place in the map's list; of a pet its owner's character id
  int templateId = 0;
  int x = 0, y = 0;  // the feet
  int spawnX = 0, spawnY = 0;
  int direction = 1, verticalDirection = 1;
  int state = MobState::Gone;
  int64_t hp = 0, maxHp = 0;
  int hpPercent = 100;
  int hpShownPercent = 100;  // end of the white part that trails after a hit
  int bodyWidth = 0, bodyHeight = 0;
  int infoByte = 0, level = 0;
  int eliteLevel = 0, auraKind = 0;
  bool isBig = false, isPet = false;

  // What skills do to it.
  bool markA = false, markB = false;
  bool rooted = false, rootedB = false, frozen = false;
  int holdSkillId = 0;  // 32 = held by a character
  bool skillMark40 = false, skillMark41 = false;
  bool stunned = false;
  int stunSeconds = 0;
  int64_t stunTickAt = 0, stunStartAt = 0;
  bool disguised = false;
  int disguiseImageId = 0;
  bool held = false;  // by a skill effect, at (heldX, heldY)
  int heldX = 0, heldY = 0;
  bool hidden = false;

  // Its attack.
  Weak<Char> targetChar;
  Weak<Mob> targetMob;
  int64_t hitDamage = 0;
  int hitMpDamage = 0;
  bool hitPending = true;  // not dealt yet
  Weak<Char> lastAttacker;

  int fallSpeed = 0, driftX = 0, dieTicks = 0, hurtTicks = 0;  // counters of the states
  int standHold = 0;
  bool deadFlag = false, deathPending = false;
  bool taskMarked = false;  // the task pointer shows it
  int64_t autoLastTime = 0, hitEstimate = 0;  // for the automatic attack
  int autoCount = 0;

 protected:
  Mob() = default;
  void init(const Record& record);

  ImagePtr hpFillImage_;
  int hpTrailStep_ = 0;

  void paintHeld(Canvas& g, const EffectData* sprites, int frame) const;
  void paintBody(Canvas& g, const EffectData* sprites, int frame, int y) const;
  // The part of the ground that a shadow may cover, so that it does not hang over an edge.
  static void clipShadow(Canvas& g, int x, int y);
  static void resetClip(Canvas& g);
  void paintHpBar(Canvas& g, int widths, int trailPercent) const;
  int stepHpTrail(int& trailStep);

 private:
  void setSequences();
  void takeFrameRows();
  bool usesFrameRows() const;
  void stepSequence(const Frames& sequence);
  bool isActive() const;
  bool isInView() const;
  bool isHeldStill() const;  // by a skill
  void showSkillMarks();
  void shootAtChargers();
  void countStun();
  void dealHit();
  void playAura();
  void dyingStep();
  void leaveMap();
  void standStep();
  void strikeStep();
  void strike(int targetX);
  void moveStep();
  void walk(const MobTemplate& tmpl);
  void fly(const MobTemplate& tmpl);
  void bob();
  void hurtStep();
  void endHurt();
  bool showsLastHurtFrame() const;
  int hurtFrame(int which) const;
  void trackShadow();
  void paintShadow(Canvas& g) const;

  Frames seqStand_, seqWalk_, seqWalkSmall_, seqAttack_, seqAttackFar_, seqHurt_;
  bool frameTablePending_ = true;
  int sequenceStep_ = 0, currentFrame_ = 0;
  int shadowX_ = 0, shadowY_ = 0;
  bool shadowSearching_ = false;
  bool bobDown_ = false;
  int bobStep_ = 0, bobOffset_ = 0;
};
