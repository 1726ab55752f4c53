/*
 * Builds mobs from the server's records, manages the pictures that mobs of one template share, and
 * takes orders that change a mob's HP bar, state or looks. A record passes through init, then the
 * pictures are loaded and the built-in frame sequences chosen; bosses and big mobs get classes of
 * their own. Pictures belong to the template, not to the mob: the first mob that needs them loads
 * them or asks the server. Beyond a fixed number of sets, the oldest unused ones are dropped.
 */
#include "world/mob/mob.h"

#include <algorithm>
#include <cstdlib>

#include "base/client.h"
#include "base/game_util.h"
#include "graphics/effect_data.h"
#include "graphics/image.h"
#include "net/mob_move.h"
#include "net/requests/request_service.h"
#include "world/char/life_marks.h"
#include "world/char/own_char.h"
#include "world/map_things.h"
#include "world/mob/big_mob.h"
#include "world/mob/effect_boss.h"
#include "world/mob/projectile_boss.h"
#include "world/mob/walking_boss.h"

// The record of a mob, its pictures and the orders of the server.

namespace {

// A soft limit: sets in use stay loaded even when there are more of them than this.
constexpr size_t HELD_SPRITE_SETS = 16;

struct Pictures {
  ImagePtr hp = Image::loadX4("/mainImage/myTexture2dmobHP.png");
};

template <class T>
std::shared_ptr<T> findFirst() {
  for (const MobPtr& mob : MapThings::instance().mobs)
    if (auto boss = std::dynamic_pointer_cast<T>(mob)) return boss;
  return nullptr;
}

// The own character is checked apart from the list of characters, which does not hold it. Mounts
// count too, because a ridden creature uses the pictures of MOUNT without being a mob on the map.
bool isInUse(int templateId) {
  const auto hasTemplate = [templateId](const MobPtr& mob) { return mob->templateId == templateId; };
  const auto isMount = [](const CharPtr& character) { return character->mount.isCreature(); };
  const MapThings& things = MapThings::instance();
  if (std::any_of(things.mobs.begin(), things.mobs.end(), hasTemplate)) return true;
  const OwnChar& own = Char::getOwnChar();
  if (own.pet && own.pet->templateId == templateId) return true;
  return templateId == Mob::MOUNT &&
         (own.mount.isCreature() || std::any_of(things.chars.begin(), things.chars.end(), isMount));
}

// Drops the oldest picture sets that nobody needs, while there are too many. The newest one stays in any
// case: somebody has just asked for it.
void dropUnusedSprites() {
  std::vector<int>& loaded = Mob::shared().loadedTemplateIds;
  for (size_t i = 0; i + 1 < loaded.size() && loaded.size() > HELD_SPRITE_SETS;) {
    MobTemplate* tmpl = Mob::findTemplate(loaded[i]);
    // The template itself holds one reference, so a count above 1 means that somebody else still
    // uses the set.
    if (tmpl && (isInUse(loaded[i]) || tmpl->spriteData.use_count() > 1)) {
      ++i;
      continue;
    }
    if (tmpl) tmpl->spriteData.reset();
    // The index stays, as the next entry has moved into this place. With 18 sets and only the
    // first in use, index 1 is dropped twice and the loop ends at 16.
    loaded.erase(loaded.begin() + i);
  }
}

}  // namespace

Mob::Shared& Mob::shared() { return perClient<Shared>(); }

// The pointer leads into the vector, so it must not be kept across a change of the template list.
MobTemplate* Mob::findTemplate(int id) {
  std::vector<MobTemplate>& all = shared().mobTemplates;
  return id >= 0 && id < static_cast<int>(all.size()) ? &all[id] : nullptr;
}

const ImagePtr& Mob::hpImage() { return perClient<Pictures>().hp; }

MobPtr Mob::createMob(const Record& record) {
  // The constructor is protected, which rules out make_shared. init has to come first, because the
  // two calls after it read templateId.
  MobPtr mob(new Mob);
  mob->init(record);
  mob->loadTemplateData();
  mob->setSequences();
  return mob;
}

MobId Mob::id() const { return {mobIndex, isPet}; }

void Mob::init(const Record& record) {
  rooted = record.rooted;
  frozen = record.frozen;
  rootedB = record.rootedB;
  mobIndex = record.index;
  templateId = record.templateId;
  state = record.state;
  hp = record.hp;
  maxHp = record.maxHp;
  isBig = record.isBig;
  x = spawnX = record.x;
  y = spawnY = groundY_ = record.y;
  setEliteLevel(record.eliteLevel);
  updateHpBar();
  // Set after updateHpBar, so a mob that arrives wounded shows no white trail.
  hpShownPercent = hpPercent;
}

MobPtr Mob::createMapMob(const Record& record) {
  // Goes before the template: a big record becomes a BigMob even with the template of a boss.
  if (record.isBig) return std::make_shared<BigMob>(record);
  switch (record.templateId) {
    case EFFECT_BOSS:
      return std::make_shared<EffectBoss>(record);
    case WALKING_BOSS:
      return std::make_shared<WalkingBoss>(record);
    case PROJECTILE_BOSS:
      return std::make_shared<ProjectileBoss>(record);
  }
  MobPtr mob = createMob(record);
  const MobTemplate* tmpl = mob->getTemplate();
  if (tmpl && tmpl->moveKind != MobMove::STANDS) {
    // Spreads mobs that share a spawn point: index 6 faces left and stands 4 to the right, index
    // 19 faces right and stands 9 to the left. spawnX keeps the true place, from which roaming is
    // measured.
    mob->direction = record.index % 3 == 0 ? -1 : 1;
    mob->x += 10 - record.index % 20;
  }
  return mob;
}

// The owner's character id takes the place of the list index. The pet is tied to its owner here
// but not entered in the map's list.
MobPtr Mob::createPet(const CharPtr& owner, int templateId, int64_t hp) {
  Record record;
  record.index = owner->charId;
  record.templateId = templateId;
  record.infoByte = 1;
  record.hp = record.maxHp = hp;
  record.x = owner->isOwn ? owner->x + (owner->direction == 1 ? 40 : -40) : owner->x;
  record.y = owner->y;
  record.state = MobState::Settle;
  MobPtr pet = createMob(record);
  pet->isPet = true;
  owner->pet = pet;
  return pet;
}

bool Mob::isLongLegged() const {
  return (templateId >= 58 && templateId <= 65) || templateId == 67 || templateId == 68;
}

void Mob::setSequences() {
  seqStand_ = {0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1};
  seqWalk_ = {1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 2, 2, 2};
  seqWalkSmall_ = {1, 1, 2, 2, 3, 3, 2};
  seqAttack_ = {4, 5, 6};
  seqAttackFar_ = {7, 8, 9};
  seqHurt_ = {10, 11};
  // RESTLESS is also above PROJECTILE_BOSS, so it must be tested before the last branch. Templates
  // that match no branch keep the sequences above.
  if (templateId == RESTLESS) {
    seqStand_ = seqWalk_ = seqWalkSmall_ = {0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 2};
    seqAttack_ = seqAttackFar_ = seqHurt_ = {3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5};
  } else if (isLongLegged()) {
    seqWalk_ = {2, 2, 3, 3, 2, 2, 4, 4, 2, 2, 3, 3, 2, 2, 4, 4};
    seqWalkSmall_ = {2, 2, 3, 3, 2, 2, 4, 4};
    seqAttack_ = {5, 6, 7, 8, 9, 10, 11, 12};
    seqAttackFar_ = {5, 12, 13, 14};
    seqHurt_ = {1, 15};
  } else if (templateId > PROJECTILE_BOSS) {
    seqWalk_ = {1, 1, 1, 1, 2, 2, 2, 2, 1, 1, 1, 1, 3, 3, 3, 3};
    seqWalkSmall_ = {1, 1, 2, 2, 1, 1, 3, 3};
    seqAttack_ = {4, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6};
    seqAttackFar_ = {7, 7, 7, 8, 8, 8, 9, 9, 9, 9, 9};
  }
}

// Newer pictures bring their own sequences.
void Mob::takeFrameRows() {
  const EffectData* data = sprites();
  // Update calls this again and again, since pictures and table may come late; once the rows are
  // taken, hasFrameRows_ ends it.
  if (hasFrameRows_ || !data || data->kind != 2) return;
  const auto rows = shared().frameTables.find(templateId);
  if (rows == shared().frameTables.end() || rows->second.size() < 6) return;
  // This order is the order of the first six rows in the table. An empty row leaves the built-in
  // sequence in place.
  Frames* const sequences[]{&seqStand_, &seqWalk_, &seqWalkSmall_, &seqAttack_, &seqAttackFar_, &seqHurt_};
  for (size_t i = 0; i < 6; ++i)
    if (!rows->second[i].empty()) *sequences[i] = rows->second[i];
  hasFrameRows_ = true;
}

EffectData* Mob::sprites() const {
  const MobTemplate* tmpl = getTemplate();
  return tmpl ? tmpl->spriteData.get() : nullptr;
}

void Mob::loadTemplateData() {
  loadSprites(templateId);
  if (const EffectData* data = sprites()) {
    bodyWidth = data->width;
    bodyHeight = data->height;
  }
}

void Mob::loadSprites(int templateId) {
  MobTemplate* tmpl = findTemplate(templateId);
  // The set exists from the first call on, even while its image is still awaited, so further mobs
  // of this template do not ask the server again.
  if (!tmpl || tmpl->spriteData) return;
  tmpl->spriteData = std::make_shared<EffectData>();
  const std::string folder = "/Mob/" + std::to_string(templateId);
  if (tmpl->spriteData->loadFromResource(folder + "/data"))
    tmpl->spriteData->image = Image::loadX4(folder + "/img.png");
  else
    RequestService::instance().requestMobTemplate(templateId);
  // Must come before the clean-up, which spares the last entry and would otherwise not know the
  // new set.
  shared().loadedTemplateIds.push_back(templateId);
  dropUnusedSprites();
}

void Mob::forgetMissingSprites() {
  for (MobTemplate& tmpl : shared().mobTemplates) {
    // A set without an image is one still awaited. Taking it away lets loadSprites ask anew.
    if (!tmpl.spriteData || tmpl.spriteData->image) continue;
    tmpl.spriteData = nullptr;
    std::erase(shared().loadedTemplateIds, tmpl.id);
  }
}

void Mob::onTemplateData(int templateId) {
  // The set is already there, so loadTemplateData only takes over the body size.
  for (const MobPtr& mob : MapThings::instance().mobs)
    if (mob->templateId == templateId && !mob->isBoss()) mob->loadTemplateData();
}

std::shared_ptr<EffectBoss> Mob::findEffectBoss() { return findFirst<EffectBoss>(); }

std::shared_ptr<ProjectileBoss> Mob::findProjectileBoss() { return findFirst<ProjectileBoss>(); }

std::shared_ptr<WalkingBoss> Mob::findWalkingBoss() { return findFirst<WalkingBoss>(); }

std::shared_ptr<BigMob> Mob::bigMobAt(int position) {
  return std::dynamic_pointer_cast<BigMob>(MapThings::instance().mobAt(position));
}

void Mob::removePetsOf(int ownerId) {
  // Both tests are needed: an ordinary mob's place in the list may equal a character id.
  std::erase_if(MapThings::instance().mobs,
                [ownerId](const MobPtr& mob) { return mob->isPet && mob->mobIndex == ownerId; });
}

void Mob::onChosen() {
  if (state != MobState::Move) return;
  // standStep counts this down and keeps the mob standing for 50 steps.
  standHold = 50;
  state = MobState::Stand;
  clearCounts();
}

void Mob::clearCounts() {
  fallSpeed = driftX = dieTicks = restSteps = windUp = 0;
  hitDealt = isFarAttack = false;
}

void Mob::setDisguise(int imageId) {
  disguiseImageId = imageId;
  disguised = true;
}

void Mob::updateHpBar() {
  hpPercent = GameUtil::share(100, hp, maxHp);
  // The trail starts slowly again after each change. At 100 percent the shown value follows at
  // once, so a full heal leaves no trail.
  hpTrailStep_ = 0;
  if (hpPercent > 99) hpShownPercent = hpPercent;
  hpFillImage_ = LifeMarks::instance().filling(hpPercent);
}

void Mob::startHurt() {
  // A hit does not interrupt an attack and does not restart a hurt state that is still playing.
  if (!isAlive() || hp < 1 || state == MobState::Attack || state == MobState::Hurt) return;
  hurtTicks = 4;
  state = MobState::Hurt;
  const MobTemplate* tmpl = getTemplate();
  // The push goes against the facing. Because of the limit, repeated hits cannot drive the mob far
  // off: at 29 from its spawn it may still land at 39, at 30 it stays.
  if (tmpl && tmpl->moveKind != MobMove::STANDS && std::abs(x - spawnX) <= 29) x -= direction * 10;
}

void Mob::setEliteLevel(int newLevel) {
  eliteLevel = newLevel;
  // The result, 0 to 2, is the index into POWER_SPARKS that playAura uses.
  if (eliteLevel > 0) auraKind = GameUtil::randomBelow(3);
}
