#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "graphics/image.h"
#include "world/char/pending_hit.h"
#include "world/map_target.h"
#include "world/mob/mob_template.h"
#include "world/pointers.h"
#include "world/skill/stun.h"

class Canvas;
class EffectData;
struct MobId;

// What a mob is doing; kept in Mob::state.
struct MobState {
  enum : int { Gone = 0, Dying = 1, Stand = 2, Attack = 3, Settle = 4, Move = 5, Drop = 6, Hurt = 7 };
};

// A monster of the map, or a character's pet. The server decides about its HP, its attacks and its death;
// between these orders it stands, roams and fights by itself.
class Mob : public MapTarget {
 public:
  // Kinds, by their template, that are different from the others.
  enum Kind {
    DUMMY = 0,
    MOUNT = 50,  // its pictures also carry characters
    EFFECT_BOSS = 70,
    WALKING_BOSS = 71,
    PROJECTILE_BOSS = 72,
    RESTLESS = 76  // never stands still
  };
  using Frames = std::vector<int>;  // frame numbers of the picture set, one per step

  struct Shared {
    std::vector<MobTemplate> mobTemplates;           // by id
    std::vector<int> loadedTemplateIds;              // those that hold pictures, oldest first
    std::map<int, std::vector<Frames>> frameTables;  // by template id, as the server sent them
  };
  static Shared& shared();
  static MobTemplate* findTemplate(int id);  // none for an unknown id
  static const ImagePtr& hpImage();          // cells of 9 x 6: HP icons and the focus arrow

  // One mob of the map's list as the server describes it.
  struct Record {
    int index = 0;  // its place in the list, or its owner's character id
    bool rooted = false, frozen = false, rootedB = false;
    int templateId = 0, infoByte = 0;
    int64_t hp = 0, maxHp = 0;
    int x = 0, y = 0;
    int state = 0, eliteLevel = 0;
    bool isBig = false;
  };
  static MobPtr createMob(const Record& record);
  // For the map's list: faces left or right by its place in it, and may be a boss.
  static MobPtr createMapMob(const Record& record);
  static MobPtr createPet(const CharPtr& owner, int templateId, int64_t hp);

  ~Mob() override = default;

  int targetX() const override { return x; }
  int targetY() const override { return y; }
  int targetWidth() const override { return bodyWidth; }
  int targetHeight() const override { return bodyHeight; }
  void onChosen() override;
  bool canBeChosen() const override { return isAlive(); }
  virtual void update();
  virtual void paint(Canvas& g);

  // Orders of the server.
  void setDisguise(int imageId);
  void clearDisguise() { disguised = false; }
  void updateHpBar();
  void attackChar(PendingHitPtr hit);  // lands the hit at once when the mob is busy or dead
  void attackMob(const MobPtr& target);
  void startHurt();
  void die();
  void respawn(int eliteLevel, int64_t hp);
  void setEliteLevel(int level);  // draws its aura

  MobTemplate* getTemplate() const { return findTemplate(templateId); }
  EffectData* sprites() const;  // none until loaded
  void loadTemplateData();
  static void loadSprites(int templateId);     // from the resources or from the server
  static void onTemplateData(int templateId);  // the server has sent them
  static void forgetMissingSprites();          // that never came: the next login asks for them again
  bool isAlive() const { return state != MobState::Gone && state != MobState::Dying; }
  virtual bool isBoss() const { return false; }
  virtual int hitHeight() const { return 0; }  // how far above the feet hits are shown
  // The first boss of that class on the map.
  static std::shared_ptr<class EffectBoss> findEffectBoss();
  static std::shared_ptr<class ProjectileBoss> findProjectileBoss();
  static std::shared_ptr<class WalkingBoss> findWalkingBoss();
  static std::shared_ptr<class BigMob> bigMobAt(int position);
  static void removePetsOf(int ownerId);  // from the map's list

  MobId id() const;  // for requests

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
  int eliteLevel = 0, auraKind = 0;
  bool isBig = false, isPet = false;

  // What skills do to it.
  bool rooted = false, rootedB = false;  // it stays at its place; the server has two messages for that
  bool frozen = false;                   // and its pictures stand still
  bool isDazed = false, isAsleep = false;
  Stun stun;
  bool disguised = false;
  int disguiseImageId = 0;
  bool held = false;  // by a skill effect, at (heldX, heldY)
  int heldX = 0, heldY = 0;
  bool hidden = false;

  // Its attack.
  Weak<Char> targetChar;
  Weak<Mob> targetMob;
  PendingHitPtr blow;  // until it lands
  Weak<Char> lastAttacker;

  // Counts of the states.
  int fallSpeed = 0, driftX = 0, dieTicks = 0;  // falling and dying
  int hurtTicks = 0;
  int restSteps = 0;  // standing and settling
  int windUp = 0;     // steps of an attack before its blow
  bool hitDealt = false, isFarAttack = false;
  int standHold = 0;
  bool deathPending = false;

 protected:
  Mob() = default;
  void init(const Record& record);

  ImagePtr hpFillImage_;

  void paintHeld(Canvas& g, const EffectData* sprites, int frame) const;
  void paintSprite(Canvas& g, const EffectData* sprites, int frame, int y) const;
  // The bar is as long as that many of its pictures. A white line shows what was lost last, and gets shorter.
  void paintHpBar(Canvas& g, int pictures, int trailPercent) const;
  void clearCounts();  // all but hurtTicks
  void stepHpTrail();  // the white line gets shorter, faster and faster

 private:
  void setSequences();
  void takeFrameRows();
  void stepSequence(const Frames& sequence);
  bool isInView() const;
  bool isStopped() const;  // by a skill
  void showSkillMarks() const;
  void shootAtChargers() const;
  void windUpAgainst(int targetX, int targetY);
  bool isWindingUp() const;  // to a blow that nothing keeps it from
  void countStun();
  void playAura();
  void stepState();
  void dyingStep();
  void leaveMap();
  void standStep();
  void strikeStep();
  void strike();
  void moveStep();
  void walk(const MobTemplate& tmpl);
  void fly(const MobTemplate& tmpl);
  void bob();
  void hurtStep();
  void endHurt();
  int hurtFrame(bool second) const;
  bool isLongLegged() const;  // its pictures are in another order
  void trackShadow();

  Frames seqStand_, seqWalk_, seqWalkSmall_, seqAttack_, seqAttackFar_, seqHurt_;
  bool hasFrameRows_ = false;  // the sequences came from the server
  int sequenceStep_ = 0, currentFrame_ = 0;
  int hpTrailStep_ = 0;
  int groundY_ = 0;  // where its shadow lies
  bool shadowSearching_ = false;
  bool bobDown_ = false;
  int bobStep_ = 0, bobOffset_ = 0;
};
