/*
 * Gives the map's own characters their behaviour and looks on top of Char. update() steps the
 * countdown, the fireworks and the task marker before it hands over to Char::update(), and paint()
 * picks a drawing by the template's kind. Signs with pictures go through paintImage(), ordinary
 * characters through paintLook(), and whoever isn't in peace mode is left to Char::paint(). Names
 * and speech have calls of their own. The template may be null, so paint() and paintName() ask for
 * it before they use it. Heights are counted upwards from y, where the feet stand, by bodyHeight.
 */
#include "world/npc/npc_char.h"
#include "world/player_options.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/game_util.h"
#include "base/text_line.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/anim_id.h"
#include "net/map_id.h"
#include "net/npc_id.h"
#include "texts/times.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_id.h"
#include "world/effects/name_labels.h"
#include "world/effects/play_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/talk/speech_bubble.h"
#include "world/tasks/task.h"

namespace {

int tick() { return GameCanvas::instance().gameTick; }

bool hasImage(int kind) { return kind == NpcId::FIREWORK_SIGN || kind == NpcId::COUNTDOWN_SIGN; }

// Where their names and the arrow stand differs for two small kinds and a tall one.
bool isSmall(int kind) { return kind == 28 || kind == 41; }
int liftOf(int kind) { return isSmall(kind) ? 12 : kind == 47 ? 32 : 0; }

const TextFont& nameFont() { return TextFont::smallYellow(); }

// x is the middle of the text and bottom its wished lower edge. NameLabels is given the wished
// place and answers with the y to paint at, so a caller can't count on the exact height.
void paintLabel(Canvas& g, std::string_view text, int x, int bottom) {
  const int width = nameFont().getWidth(text), left = x - width / 2;
  const int y = NameLabels::instance().place(g, left, bottom - nameFont().getHeight(), width);
  nameFont().drawStringOutlined(g, text, left, y, TextFont::LEFT);
}

}  // namespace

NpcChar::Shared& NpcChar::shared() { return perClient<Shared>(); }

NpcChar::NpcChar(int index, int state, int x, int y, int templateId, int avatarId) {
  this->x = groundX = x;
  this->y = groundY = y;
  this->state = state;
  this->avatarId = avatarId;
  // A speaker stops here with its position, state and avatar set, but without a template.
  if (index == -1) return;
  const auto& kinds = shared().npcTemplates;
  // An id outside the table leaves tmpl null. templateId() then answers -1, and in peace mode
  // nothing is painted.
  if (templateId >= 0 && templateId < static_cast<int>(kinds.size())) tmpl = kinds[templateId];
  if (templateId == 23 || templateId == 42) bodyHeight = 45;
  if (templateId == NpcId::COUNTDOWN_SIGN) {
    hasShadow = false;
    // A state of 3 becomes imageIndex 3, and the sign itself stands. This has to come before the
    // state is compared below, or the number of a picture could pass for a leap or a glide.
    imageIndex = std::exchange(this->state, CharState::Stand);  // its state is the number of its picture
  }
  if (this->state == CharState::Leap) startLeap();
  movesItself_ = this->state == CharState::Leap || this->state == CharState::Glide;
}

// An NPC that didn't arrive leaping or gliding skips the state handling of Char and merely
// breathes.
void NpcChar::updateState() {
  if (movesItself_) return Char::updateState();
  if (state != CharState::Hidden) breathe();
}

// The number and its clock are set together, because update() takes off the number whatever the
// clock hands out.
void NpcChar::setImageCountdown(int index, int seconds) {
  imageIndex = index;
  countdown = seconds;
  countdownSecond.start();
}

// Once chosen, a marker stays until it is dropped here; the next update of each NPC then chooses
// again. Without this call a changed task would leave the old sign standing.
void NpcChar::clearTaskMarkers() {
  for (const NpcPtr& npc : MapThings::instance().npcs) npc->taskMarker_ = nullptr;
}

bool NpcChar::isFocused() const { return getOwnChar().focus.npc.is(this); }

void NpcChar::update() {
  // The lower bound matters after a long pause: 2 seconds left less 3 gone gives 0, not -1.
  if (templateId() == NpcId::COUNTDOWN_SIGN) countdown = std::max(0, countdown - countdownSecond.take());
  if (fireworkSteps_ > 0) updateFireworks();
  stepTaskMarker();
  Char::update();
  // The rest is for maps with spectators only: NPCs face the player, and those with an even
  // template id switch between two frames. Without a template the id is -1, and -1 % 2 is -1, so
  // the frame stays as it is.
  if (!TileMap::instance().hasSpectators()) return;
  direction = getOwnChar().x < x ? -1 : 1;
  if (templateId() % 2 == 0) frame = tick() % 2;
}

// A sign above whoever the player's task leads to.
const EffectAnim* NpcChar::chooseTaskMarker() const {
  // Class 3, for example, leads to template 10. Entry 0 is a filler, as isMaster asks for a class
  // from 1 to 6, which also keeps the index in range.
  static constexpr std::array<int, 7> masters{-1, 9, 9, 10, 10, 11, 11};  // by class
  const OwnChar& own = getOwnChar();
  const int classId = own.charClass ? own.charClass->id : 0;
  const bool isMaster = classId >= 1 && classId < 7 && templateId() == masters[classId];
  if (isMaster && (own.taskIdAtLogin == 9 || own.taskIdAtLogin == 10)) {
    if (!own.task) return GameTables::instance().effect(AnimId::LESSON);
    // Steps count from 0, so with 4 steps the sign for a finished lesson appears at step 3.
    // Earlier steps show nothing, and the general marker below isn't reached from here.
    return own.task->step + 1 == std::ssize(own.task->steps)
               ? GameTables::instance().effect(AnimId::LESSON_DONE)
               : nullptr;
  }
  return own.task && templateId() == own.taskNpcTemplate() ? GameTables::instance().effect(AnimId::TASK)
                                                           : nullptr;
}

// Looks for a marker at each update until there is one, then moves on a frame every second tick.
// With 3 frames the step goes 0, 1, 2 and back to 0. A new marker must start at step 0, or
// paintTaskMarker() could index past the end of a shorter animation.
void NpcChar::stepTaskMarker() {
  if (!taskMarker_) {
    taskMarker_ = chooseTaskMarker();
    taskMarkerStep_ = 0;
  } else if (tick() % 2 == 0 && ++taskMarkerStep_ >= static_cast<int>(taskMarker_->frames.size())) {
    taskMarkerStep_ = 0;
  }
}

void NpcChar::paintTaskMarker(Canvas& g, int atX, int atY) const {
  if (!taskMarker_ || taskMarker_->frames.empty() || fightMode != FightMode::PEACE) return;
  const EffectAnimFrame& now = taskMarker_->frames[taskMarkerStep_];
  SmallImageTable::paint(g, now.imageId, atX + now.dx, atY + now.dy, 0, Anchor::CENTER);
}

// A count above zero is what makes update() run the fireworks. Starting them again midway sets the
// count back to 110.
void NpcChar::startFireworks() {
  for (const NpcPtr& npc : MapThings::instance().npcs)
    if (npc->templateId() == NpcId::FIREWORK_SIGN) npc->fireworkSteps_ = 110;
}

// Fireworks, a flash, and the sign is gone.
void NpcChar::updateFireworks() {
  // The effects follow the global tick, so all signs fire in the same rhythm, while the end
  // follows the sign's own count: the wave starts with 10 updates left, and at 0 the sign is
  // hidden.
  --fireworkSteps_;
  if (tick() % 3 == 0) playEffect(EffectId::DUST, x + GameUtil::randomRange(-50, 50), y, 2);
  if (tick() % 15 == 0)
    playEffect(EffectId::BLAST, x + GameUtil::randomRange(-5, 5), y + GameUtil::randomRange(-90, 0), 2);
  if (fireworkSteps_ == 10) ScreenEffects::instance().wave.start();
  if (fireworkSteps_ == 0) hidden = true;
}

void NpcChar::paint(Canvas& g) {
  if (hidden || !isOnScreen() || state == CharState::Hidden) return;
  // Asked before the template, so an NPC that fights is painted even without one.
  if (fightMode != FightMode::PEACE) return Char::paint(g);
  if (!tmpl) return;
  int markerHeight = 65;
  if (!hasImage(tmpl->id)) g.drawImage(TileMap::instance().shadowImage, x, y, Anchor::CENTER);
  switch (tmpl->id) {
    case NpcId::CHEST:
      SmallImageTable::paint(g, 265, x, y, 0, Anchor::BOTTOM_CENTER);
      paintFocusArrow(g, x, y - bodyHeight + 4);
      markerHeight = 60;
      break;
    case NpcId::ZONE_SIGN:
      SmallImageTable::paint(g, 545, x, y + 5, 0, Anchor::BOTTOM_CENTER);
      paintFocusArrow(g, x, y - bodyHeight - 9);
      paintLabel(g, std::to_string(TileMap::instance().zoneId), x, y - bodyHeight + 19);
      break;
    case NpcId::FIREWORK_SIGN:
    case NpcId::COUNTDOWN_SIGN:
      paintImage(g);
      break;
    default:
      paintLook(g);
  }
  paintTaskMarker(g, x, y - markerHeight);
}

void NpcChar::paintFocusArrow(Canvas& g, int atX, int atY) const {
  if (!isFocused() || NpcTalk::instance().isOpen() || ServerText::instance().isOpen()) return;
  // The arrow is the upper left corner, 9 by 6 pixels, of the picture for the mobs' HP.
  g.drawRegion(Mob::hpImage(), 0, 0, 9, 6, 0, atX, atY, Anchor::BOTTOM_CENTER);
}

// Answers 0 for an index without a picture, so that paintName() can call it at any time.
int NpcChar::heightOfImage() const {
  const bool isThere = imageIndex >= 0 && imageIndex < static_cast<int>(images.size());
  return isThere ? SmallImageTable::sizeOf(images[imageIndex]).height : 0;
}

void NpcChar::paintImage(Canvas& g) {
  if (imageIndex < 0 || imageIndex >= static_cast<int>(images.size())) return;
  // The picture stands on y, so its upper edge is at y less its height; top lies another
  // bodyHeight above that. The arrow and the countdown are placed from top, and the countdown
  // moves up by 8 while the sign is focused.
  const int top = y - heightOfImage() - bodyHeight;
  SmallImageTable::paint(g, images[imageIndex], x + GameUtil::randomRange(-1, 1), y, 0,
                         Anchor::BOTTOM_CENTER);
  paintFocusArrow(g, x, top + 7);
  paintLabel(g, remainingText(countdown), x, top - (isFocused() ? 20 : 12));
}

void NpcChar::paintLook(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  const bool hasAura =
      PlayerOptions::instance().showsAuras && auraId >= 0 && !canvas.lowGraphic && !canvas.isPanelShown();
  if (hasAura) {
    // Both strips are painted before the outfit, so the body covers them.
    paintStrip(g, AuraBack, auraId, 0);
    paintStrip(g, AuraFront, auraId, 2);
  }
  Outfit{tmpl->head, tmpl->body, tmpl->leg}.paint(g, x, y, direction, frame);
  if (TileMap::instance().hasSpectators()) return;
  paintFocusArrow(g, x + (isSmall(tmpl->id) ? 3 : 0), y - liftOf(tmpl->id) - bodyHeight - 7);
}

void NpcChar::paintSpeech(Canvas& g) const {
  if (speech) speech->paint(g, x, y - bodyHeight - Canvas::shared().spriteOffsetY, direction);
}

void NpcChar::paintName(Canvas& g) {
  const bool visible = !hidden && isOnScreen() && state != CharState::Hidden;
  if (!visible || !tmpl || tmpl->id == NpcId::BEAN_TREE) return;
  const TextLine text("[", tmpl->id, "] ", tmpl->name);
  const int top = y - bodyHeight;
  const bool focused = isFocused();
  switch (tmpl->id) {
    case NpcId::CHEST:
      // In focus a name moves up to clear the arrow. Here the arrow ends at top + 4 and is 6 high,
      // so it reaches top - 2, and the name stays above it at top - 5.
      return paintLabel(g, text, x, top - (focused ? 5 : 3));
    case NpcId::ZONE_SIGN:
      return paintLabel(g, text, x, top - (focused ? 16 : 8));
    case NpcId::FIREWORK_SIGN:
    case NpcId::COUNTDOWN_SIGN:
      // Both offsets keep the name 20 pixels below the countdown of paintImage(): 0 against -20 in
      // focus, 8 against -12 otherwise.
      if (!images.empty()) paintLabel(g, text, x, top - heightOfImage() + (focused ? 0 : 8));
      return;
  }
  const TileMap& map = TileMap::instance();
  if (map.hasSpectators() || map.mapId == MapId::ARENA_IN_ICE) return;
  // For kind 47 in focus the lift of 32 puts the arrow's lower end at top - 39 and its upper edge
  // at top - 45, so the name at top - 47 stays clear of it.
  paintLabel(g, text, x + (isSmall(tmpl->id) ? 3 : 0), top - liftOf(tmpl->id) - (focused ? 15 : 8));
}
