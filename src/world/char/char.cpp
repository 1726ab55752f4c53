#include "world/char/char.h"

#include <algorithm>
#include <limits>
#include <unordered_map>

#include "app/game_canvas.h"
#include "base/client.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/npc_talk.h"
#include "ui/widgets/speech_bubble.h"
#include "world/char/char_effect.h"
#include "world/char/companion_pet.h"
#include "world/char/idle_anim.h"
#include "world/char/own_char.h"
#include "world/effects/hit_effect.h"
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

Char::Char() : idleAnim(&IdleAnim::first) {}

Char::~Char() = default;

Char::Shared::Shared() = default;

Char::Shared::~Shared() = default;

Char::Shared& Char::shared() { return perClient<Shared>(); }

const CharPtr& Char::ownCharPtr() {
  CharPtr& own = shared().ownChar;
  if (!own) own = std::make_shared<OwnChar>();
  return own;
}

OwnChar& Char::getOwnChar() { return static_cast<OwnChar&>(*ownCharPtr()); }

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

std::string Char::levelText() const {
  const int last = static_cast<int>(levelNames.size()) - 1;
  std::string text = last < 0 ? "" : levelNames[std::clamp(levelIndex, 0, last)];
  text += "+" + std::to_string(levelPercent / 100) + "." + std::to_string(levelPercent % 100) + "%";
  return characterCount(text) < 24 ? text : GameUtil::replace(text, "cấp ", "c");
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

void Char::sortBox() {
  std::unordered_map<int, ItemPtr> stacks;  // the first stack of each kind
  for (ItemPtr& item : boxItems) {
    if (!item || !item->tmpl || !item->tmpl->stackable) continue;
    const auto [first, isNew] = stacks.try_emplace(item->tmpl->id, item);
    if (isNew) continue;
    first->second->quantity = GameUtil::toInt(int64_t{first->second->quantity} + item->quantity);
    item.reset();
  }
  size_t free = 0;
  for (ItemPtr& item : boxItems) {
    if (!item) continue;
    item->slot = static_cast<int>(free);
    std::swap(boxItems[free++], item);
  }
}

int Char::currentTaskId() const { return task ? task->taskId : 0; }

Skill* Char::skillOfTemplate(const SkillTemplate& tmpl) const {
  for (Skill* skill : skills)
    if (skill && skill->tmpl && skill->tmpl->templateId == tmpl.templateId) return skill;
  return nullptr;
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

// The hint of the current step: told by the tutor when it is marked so, else by the ticker.
static void tellTaskHint(const Task& task, bool showHint) {
  if (task.contentInfo.empty()) return;
  const std::string& hint = task.contentInfo[task.step];
  if (hint.empty()) return;
  WorldScreen::Shared& world = WorldScreen::shared();
  if (hint[0] != '#') {
    if (showHint) world.infoTicker->addInfo(hint);
    return;
  }
  const int race = std::clamp(Char::getOwnChar().race, 0, 2);
  const NpcPtr tutor = std::make_shared<NpcChar>(5, 0, -100, -100, 5, world.infoTicker->faces[race][2]);
  tutor->charId = 5;
  if (GameCanvas::getInstance().isWorldCurrent())
    NpcTalk::instance().queue(GameUtil::replace(hint, "#", ""), tutor);  // never over another NPC's words
}

template <size_t N>
static PanelScreen::Captions captions(const std::array<TextTable::TwoLines, N>& tabs) {
  PanelScreen::Captions result;
  for (const TextTable::TwoLines& tab : tabs) result.emplace_back(tab.begin(), tab.end());
  return result;
}

void Char::applyTaskState(bool showHint) {
  Task* task = getOwnChar().task.get();
  if (!task) return;
  const int lastHint = static_cast<int>(task->contentInfo.size()) - 1;
  task->step = std::max(0, std::min(task->step, lastHint));
  tellTaskHint(*task, showHint);

  WorldScreen::Shared& world = WorldScreen::shared();
  WorldScreen& screen = WorldScreen::getInstance();
  world.controlsEnabled = true;
  DebugLog::log("TASKx " + std::to_string(task->taskId));
  getOwnChar().canFly = task->taskId > 2;
  screen.right = nullptr;
  if (task->taskId == 0) {
    TaskPointer& pointer = TaskPointer::getInstance();
    pointer.mapStepDone = pointer.mapStepDone3 = false;
    screen.left = task->step > 4 ? screen.menuCommand : nullptr;
    world.controlsEnabled = false;
    if (task->step <= 4) {
      BeanTree::shared().infoBoxAllowed = task->step == 4;
      world.hudVisibility = task->step == 4 ? 1 : -1;
    }
  } else {
    screen.left = screen.menuCommand;
    screen.right = nullptr;
  }

  PanelScreen::shared().mapAvailable = task->taskId >= 0;
  if (PanelScreen* panel = GameCanvas::getInstance().panel.get()) {
    const TextTable& texts = TextTable::getInstance();
    panel->tabTable[PanelScreen::TYPE_CHARACTER] =
        task->taskId < 12 ? captions(texts.mainTabs) : captions(texts.mainTabsWithClan);
  }
  if (task->taskId > 10) RecordStore::saveString("fake", "aa");
}
