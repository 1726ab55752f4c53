#include "world/char/char.h"

#include <algorithm>
#include <limits>

#include "app/game_canvas.h"
#include "base/client.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "sound/sound_cues.h"
#include "ui/widgets/speech_bubble.h"
#include "world/char/char_effect.h"
#include "world/char/idle_anim.h"
#include "world/char/own_char.h"
#include "world/effects/hit_effect.h"
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/skill/skill_animation.h"
#include "world/tasks/task.h"

Char::Char() : idleAnim(&IdleAnim::first) {}

Char::~Char() = default;

Char::Shared::Shared() = default;

Char::Shared::~Shared() = default;

Char::Shared& Char::shared() { return perClient<Shared>(); }

const std::shared_ptr<OwnChar>& Char::ownCharPtr() {
  std::shared_ptr<OwnChar>& own = shared().ownChar;
  if (!own) own = std::make_shared<OwnChar>();
  return own;
}

OwnChar& Char::getOwnChar() { return *ownCharPtr(); }

void Char::resetOwnChar() { shared().ownChar.reset(); }

static Char& madeOnFirstUse(CharPtr& character) {
  if (!character) character = std::make_shared<Char>();
  return *character;
}

Char& Char::getCompanion() { return madeOnFirstUse(shared().companion); }

Char& Char::getSecondCompanion() { return madeOnFirstUse(shared().secondCompanion); }

void Char::updateLevel() {
  const std::vector<int64_t>& thresholds = GameTables::getInstance().levelExp;
  const auto next = std::upper_bound(thresholds.begin(), thresholds.end(), power);
  levelIndex = 0;
  levelPercent = 0;
  if (next == thresholds.begin()) return;
  levelIndex = static_cast<int>(next - thresholds.begin()) - 1;
  const int64_t gained = power - thresholds[levelIndex];
  const int64_t span = next == thresholds.end() ? 1 : std::max<int64_t>(1, *next - thresholds[levelIndex]);
  constexpr int64_t whole = 10000;
  const bool isHuge = span > std::numeric_limits<int64_t>::max() / whole;
  levelPercent = gained >= span ? whole : isHuge ? gained / (span / whole) : gained * whole / span;
}

int Char::avatarForHead(int headId) {
  const Shared& all = shared();
  for (size_t i = 0; i < all.headAvatarKeys.size() && i < all.headAvatarValues.size(); ++i)
    if (all.headAvatarKeys[i] == headId) return all.headAvatarValues[i];
  return -1;
}

void Char::startCountdown(std::string_view text, int value, int limit, int seconds) {
  countdownText = text;
  countdownValue = value;
  countdownLimit = limit;
  countdownSeconds = seconds;
  countdownTick = Clock::currentTimeMillis();
}

void Char::say(std::string_view text) {
  if (!speech) speech = std::make_shared<SpeechBubble>();
  speech->addLine(std::string(text));
}

// The search ends at a gate that the tasks haven't opened.
static Waypoint* gateAt(const Char& character, bool isRaceGate) {
  const Task* task = Char::getOwnChar().task.get();
  if (task && task->taskId == 0 && task->step <= 5) return nullptr;
  for (const std::shared_ptr<Waypoint>& gate : TileMap::getInstance().gates) {
    if (gate->label && !gate->label->visible) return nullptr;
    const bool inside = character.x >= gate->minX && character.x <= gate->maxX && character.y >= gate->minY &&
                        character.y <= gate->maxY;
    if (inside && gate->isEntry && gate->isRaceGate == isRaceGate) return gate.get();
  }
  return nullptr;
}

Waypoint* Char::gateAtFeet() const {
  Waypoint* const home = gateAt(*this, true);
  return home ? home : gateAt(*this, false);
}

bool Char::isAtTouchExit() const {
  const TileMap& map = TileMap::getInstance();
  const bool bottomExit = map.isBottomExitMap();
  if (bottomExit && y >= map.pixelHeight - 48) return true;
  if (isAboard()) return false;
  for (const std::shared_ptr<Waypoint>& gate : map.gates) {
    if ((bottomExit || map.mapId == 47) && gate->minY + gate->maxY >= y && gate->minX < x && x < gate->maxX)
      return !bottomExit || pkMode == 0;
    if (x >= gate->minX && x <= gate->maxX && y >= gate->minY && y <= gate->maxY && !gate->isEntry)
      return true;
  }
  return false;
}

bool Char::playsSkillSounds() const {
  if (!skillAnim) return false;
  const int id = skillAnim->id;
  return (id >= 0 && id <= 6) || (id >= 14 && id <= 20) || (id >= 28 && id <= 34) || (id >= 63 && id <= 69) ||
         id == 164 || id == 183 || id == 186 || id == 192;
}

void Char::updateSounds() const {
  const int tick = GameCanvas::getInstance().gameTick;
  SoundCues& sounds = SoundCues::instance();
  if (isOwn && state == CharState::Fly && frame == 8 && motionTicks > 20 && tick % 20 == 0) sounds.cueFly();
  if (tick % 5 != 0 || !playsSkillSounds() || !isShowingSkill()) return;
  if (isOwn || !isOffScreenX()) sounds.cueHit(frame >= 9 && frame <= 11, isOwn ? 0.1f : 0.05f);
}

const std::vector<SkillAnimFrame>* Char::skillAnimFrames() const {
  if (!skillAnim || !skillAnimPlaying) return nullptr;
  return skillInAir ? &skillAnimPlaying->altFrames : &skillAnimPlaying->frames;
}

bool Char::isShowingSkill() const {
  const std::vector<SkillAnimFrame>* frames = skillAnimFrames();
  return frames && skillFrame >= 0 && skillFrame < static_cast<int>(frames->size());
}

bool Char::wearsItemTemplate(int templateId) const {
  for (const ItemPtr& item : bodyItems)
    if (item && item->templateId() == templateId) return true;
  DebugLog::log("tim kiem id cai trang " + std::to_string(templateId) + " ko tim thay");
  return false;
}

CharPtr Char::copyForEffect() const {
  CharPtr copy = std::make_shared<Char>();
  copy->charId = charId;
  copy->x = x;
  copy->y = y;
  copy->direction = direction;
  for (const ItemPtr& item : bodyItems) copy->bodyItems.push_back(item ? item->clone() : nullptr);
  return copy;
}

