/*
 * Implements what characters have in common: access to the player's own figures, level progress,
 * speech, sounds and copies for effects. The own character and both companions are made when first
 * asked for, so callers always get an object, though perhaps one still without data. Most other
 * methods only work on the fields of the one character.
 */
#include "world/char/char.h"

#include <algorithm>
#include <limits>

#include "base/client.h"
#include "base/debug_log.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/char_effect.h"
#include "world/char/own_char.h"
#include "world/effects/hit_effect.h"
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/skill/skill_animation.h"
#include "world/talk/speech_bubble.h"

namespace {

// Whose figures the panel shows.
struct OwnFigures {
  std::shared_ptr<OwnChar> ownChar;
  CharPtr companion, secondCompanion;
};
OwnFigures& ownFigures() { return perLogin<OwnFigures>(); }

// Takes the stored pointer by reference, so that the new character stays there for later calls.
Char& madeOnFirstUse(CharPtr& character) {
  if (!character) character = std::make_shared<Char>();
  return *character;
}

}  // namespace

Char::Char() = default;

Char::~Char() = default;

Char::Shared::Shared() = default;

Char::Shared::~Shared() = default;

Char::Shared& Char::shared() { return perClient<Shared>(); }

const std::shared_ptr<OwnChar>& Char::ownCharPtr() {
  std::shared_ptr<OwnChar>& own = ownFigures().ownChar;
  if (!own) own = std::make_shared<OwnChar>();
  return own;
}

OwnChar& Char::getOwnChar() { return *ownCharPtr(); }

Char& Char::getCompanion() { return madeOnFirstUse(ownFigures().companion); }

Char& Char::getSecondCompanion() { return madeOnFirstUse(ownFigures().secondCompanion); }

// 0 is HP, 1 MP, 2 damage, 3 defense and 4 critical; the index is not checked, so callers must
// keep to these.
int64_t Char::baseValue(int stat) const {
  const int64_t values[] = {baseHp, baseMp, baseDamage, baseDefense, baseCritical};
  return values[stat];
}

void Char::updateLevel() {
  const std::vector<int64_t>& thresholds = GameTables::instance().levelExp;
  // The thresholds must ascend. With 0, 100 and 300, a power of 150 finds 300, so the level index
  // is 1; 50 of 200 gained give 2500, in hundredths of a percent. A power below the first
  // threshold, or an empty table, leaves both results at 0.
  const auto next = std::upper_bound(thresholds.begin(), thresholds.end(), power);
  levelIndex = 0;
  levelPercent = 0;
  if (next == thresholds.begin()) return;
  levelIndex = static_cast<int>(next - thresholds.begin()) - 1;
  const int64_t gained = power - thresholds[levelIndex];
  // The last level has no next threshold; with a span of 1, the first point gained beyond it
  // already counts as full.
  const int64_t span = next == thresholds.end() ? 1 : std::max<int64_t>(1, *next - thresholds[levelIndex]);
  constexpr int64_t whole = 10000;
  const bool isHuge = span > std::numeric_limits<int64_t>::max() / whole;
  // The full case is handled first, so gained is below span afterwards and the product can
  // overflow only for a huge span. There the span is divided instead, at the cost of a little
  // precision.
  levelPercent = gained >= span ? whole : isHuge ? gained / (span / whole) : gained * whole / span;
}

int Char::avatarForHead(int headId) {
  const std::map<int, int>& avatars = shared().avatarOfHead;
  const auto found = avatars.find(headId);
  return found == avatars.end() ? -1 : found->second;
}

void Char::startCountdown(std::string_view text, int value, int limit, int seconds) {
  countdownText = text;
  countdownValue = value;
  countdownLimit = limit;
  countdownSeconds = seconds;
  countdownSecond.start();
}

void Char::joinClan(int id) {
  clanId = id;
  if (id == PLAIN_CLAN) noAuraEffects = true;
}

void Char::say(std::string_view text) {
  // One bubble is made at the first words and takes all later lines as well.
  if (!speech) speech = std::make_shared<SpeechBubble>();
  speech->addLine(std::string(text));
}

void Char::updateSounds() const {
  if (!everyNth(5) || !isShowingSkill() || !playsSkillSounds()) return;
  // Others are heard only while within the picture's width, and at half the value of the own
  // character.
  if (isOwn || !isOffScreenX()) SoundCues::instance().cueHit(frame >= 9 && frame <= 11, isOwn ? 0.1f : 0.05f);
}

bool Char::wearsItemTemplate(int templateId) const {
  // Empty slots hold null and are skipped. Each failed search writes to the log, so frequent calls
  // fill it.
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
  // Empty slots are copied as null, which keeps each item at its index. Fields not named here keep
  // the defaults of a new character.
  for (const ItemPtr& item : bodyItems) copy->bodyItems.push_back(item ? item->clone() : nullptr);
  return copy;
}
