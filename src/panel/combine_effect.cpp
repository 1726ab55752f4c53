/*
 * Plays the combining animation as a state machine that update() moves on. play() takes the icons
 * from the smith's table and resets the counters; update() then waits out a start delay, circles
 * the items until their cycles are used up, and goes on to succeed() or fail(), which both end in
 * finish(). paint() only reads the places, icons and flags left by these steps. smithId must be
 * set before play(), and so must the scene's middle except for SINGLE.
 */
#include "panel/combine_effect.h"

#include <algorithm>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "net/anim_id.h"
#include "net/item_type.h"
#include "panel/panel_screen.h"
#include "panel/smith_table.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/effect_id.h"
#include "world/effects/loop_effect.h"
#include "world/effects/overlay_object.h"
#include "world/effects/play_effect.h"
#include "world/effects/screen_effects.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {
constexpr int WIDEST = 90, SCATTERED = 300, CONSOLED = 20;

// The numbers matter: they arrive as CombineScene::kind, index ORBITS, and kinds up to SEVEN have
// a smith.
enum Kind { UPGRADE, PAIR, SEVEN, SINGLE, ANY_NUMBER };

struct Orbit {
  int items, angle, cycles;
};
// In the order of Kind. UPGRADE has five places, starts at 90 degrees and runs two cycles; the 0
// of ANY_NUMBER gives way to the table's size in play().
constexpr Orbit ORBITS[] = {{5, 90, 2}, {2, 0, 1}, {7, 25, 1}, {1, 1, 4}, {0, 25, 1}};

void drawIcon(Canvas& g, int icon, int x, int y) {
  if (icon >= 0) SmallImageTable::paint(g, icon, x, y, 0, Canvas::HCENTER | Canvas::VCENTER);
}
}  // namespace

void CombineEffect::play(const CombineScene& scene) {
  const int kind = scene.kind;
  const Orbit& orbit = ORBITS[kind];
  kind_ = kind;
  state_ = scene.failed ? FAILURE : SUCCESS;
  radius_ = WIDEST;
  angle_ = baseAngle_ = orbit.angle;
  cyclesLeft_ = orbit.cycles;
  orbit_.assign(kind == ANY_NUMBER ? SmithTable::instance().items.size() : orbit.items, {});
  chooseIcons(scene);
  if (kind == SINGLE) {
    sceneX = GameCanvas::instance().width / 2;
    sceneY = GameCanvas::instance().height / 2;
  }
  spin_ = 1;
  contracting_ = itemsShown_ = true;
  isCircling_ = true;
  startDelay_ = resultTimer_ = 10;
  breathDelay_ = 30;
  // Needs the orbit, radius, angle and middle set above.
  placeItems();
  say(TextTable::instance().combineSpell);
}

void CombineEffect::chooseIcons(const CombineScene& scene) {
  itemIcons.clear();
  firstIcon = secondIcon = -1;
  bool isFirst = true;
  for (const auto& item : SmithTable::instance().items) {
    const int icon = item->tmpl ? item->tmpl->iconId : 0;
    itemIcons.push_back(icon);
    // An upgrade tells its material by type, a pair by position. Where several items share a role,
    // the last one's icon stays.
    const bool isSecond = kind_ == UPGRADE ? item->isType(ItemType::MATERIAL) : kind_ == PAIR && !isFirst;
    (isSecond ? secondIcon : firstIcon) = icon;
    isFirst = false;
  }
  if (kind_ == SINGLE) firstIcon = scene.item;
  resultIcon = scene.result;
}

// The first item stands at the angle, the others follow clockwise.
void CombineEffect::placeItems() {
  // Also keeps the step from dividing by zero when the table is empty.
  if (orbit_.empty()) return;
  // Whole degrees: five items stand 72 apart, seven stand 51 apart and cover 357.
  const int step = 360 / static_cast<int>(orbit_.size());
  for (Place& item : orbit_) {
    angle_ = GameUtil::normalizeAngle(angle_);
    item.x = sceneX + radius_ * GameUtil::cos(angle_) / 1024;
    // The sine is subtracted because y grows downwards on the screen.
    item.y = sceneY - radius_ * GameUtil::sin(angle_) / 1024;
    angle_ -= step;
  }
}

void CombineEffect::update() {
  if (state_ == IDLE) return;
  if (breathDelay_ > 0) breathDelay_--;
  // A delay of 10 holds back nine updates and lets the tenth through. breathDelay_ runs meanwhile,
  // so its 30 leave about 20 updates of spinning before the circle shrinks.
  if (startDelay_ > 0 && --startDelay_ > 0) return;
  if (isCircling_) {
    circle();
  } else if (state_ == SUCCESS) {
    succeed();
  } else {
    fail();
  }
}

void CombineEffect::circle() {
  // With the cycles used up breathing stops, which leaves the items together in the middle.
  if (cyclesLeft_ < 1) {
    if (everyNth(20)) isCircling_ = false;
  } else if (kind_ != SINGLE) {
    breathe();
  } else if (everyNth(10)) {
    playInWorld(EffectId::STARBURST, -10, 25, 1);
    cyclesLeft_--;
  }
  if (!everyNth(20)) return;
  if (kind_ != SINGLE) LoopEffect::add(AnimId::LEAF_SPARKS, sceneX, sceneY, 2);
  LoopEffect::add(AnimId::SPARKLE, sceneX, sceneY + 20, 2);
}

// The circle draws together while it spins faster, and widens again.
void CombineEffect::breathe() {
  if (everyNth(2)) {
    // From 1 the spin climbs in twos to 41 at most, and falls back to 9 at the least.
    if (contracting_ && spin_ <= 39) spin_ += 2;
    if (!contracting_ && spin_ > 10) spin_ -= 2;
  }
  if (breathDelay_ == 0) {
    // Steps of 5 take the radius from 90 to 0 in 18 updates. A cycle is counted at the narrowest
    // point, not after widening.
    if (contracting_ ? radius_ > 0 : radius_ < WIDEST) {
      radius_ += contracting_ ? -5 : 5;
    } else if (everyNth(10)) {
      if (contracting_) {
        resultTimer_ = 10;
        cyclesLeft_--;
      }
      breathDelay_ = contracting_ ? 5 : 10;
      contracting_ = !contracting_;
    }
  }
  // placeItems() moves angle_ from item to item, so the circle's own angle is kept in baseAngle_.
  angle_ = baseAngle_ = GameUtil::normalizeAngle(baseAngle_ - spin_);
  placeItems();
}

void CombineEffect::succeed() {
  if (resultTimer_ == 10) {
    if (kind_ == SEVEN) {
      playInWorld(EffectId::RAYS, -3, 15, 2);
    } else {
      playInWorld(EffectId::STARBURST, -10, 25, 1);
    }
    say(TextTable::instance().combineSuccess);
    itemsShown_ = false;
  }
  // Counts from 10 down to -50, so the 61st call finishes.
  if (resultTimer_-- <= -50) finish();
}

void CombineEffect::fail() {
  if (resultTimer_ == 10) playInWorld(EffectId::DARK_SMOKE, -3, 25, 1);
  if (resultTimer_ > 0) resultTimer_--;
  if (radius_ < SCATTERED) {
    radius_ += 10;
    // The equality holds because the radius grows from 0 in tens. SINGLE starts from 90 and misses
    // 20, but has no smith to speak.
    if (radius_ == CONSOLED) say(TextTable::instance().combineFailure);
  } else if (everyNth(20)) {
    finish();
    return;
  }
  placeItems();
}

void CombineEffect::finish() {
  // Read before end(), which resets the state.
  const bool showsBag = state_ == FAILURE || kind_ <= SEVEN;
  end();
  PanelScreen& panel = PanelScreen::instance();
  if (showsBag) panel.openBeside();
  if (kind_ == ANY_NUMBER) panel.hide();
}

// In some scenes the items circle in the air, and no smith is seen or heard.
bool CombineEffect::hasSmith() const { return kind_ <= SEVEN; }

void CombineEffect::say(const std::string& text) const {
  if (!hasSmith()) return;
  for (const NpcPtr& npc : MapThings::instance().npcs) {
    if (npc->templateId() == smithId) npc->say(text);
  }
}

void CombineEffect::playInWorld(int effectId, int dx, int dy, int loops) const {
  const Camera& camera = Camera::instance();
  // Scene coordinates are on the screen; adding the camera's position turns them into places in
  // the world.
  playEffect(effectId, sceneX + dx + camera.x, sceneY + dy + camera.y, 4, loops);
}

void CombineEffect::paint(Canvas& g) {
  if (!GameCanvas::instance().lowGraphic) ScreenEffects::paintShade(g);
  if (hasSmith()) paintSmith(g);
  // The smith is drawn shifted by the camera; what follows uses screen coordinates again.
  GameCanvas::instance().resetTranslate(g);
  if (everyNth(4)) {
    for (const int dx : {-5, 5, 0}) {
      g.drawImage(Command::shared().flare, sceneX + dx, sceneY + 15, Canvas::HCENTER | Canvas::BOTTOM);
    }
  }
  for (const auto& effect : OverlayObject::shared().loopEffects) effect->paint(g);
  paintItems(g);
}

void CombineEffect::paintSmith(Canvas& g) const {
  const Camera& camera = Camera::instance();
  g.translate(-camera.x, -camera.y);
  for (const NpcPtr& npc : MapThings::instance().npcs) {
    if (npc->templateId() != smithId) continue;
    npc->paint(g);
    npc->paintSpeech(g);
  }
}

void CombineEffect::paintItems(Canvas& g) const {
  // The upgraded item stays in the middle throughout, even after success, so resultIcon isn't
  // drawn for it.
  if (kind_ == UPGRADE) drawIcon(g, firstIcon, sceneX, sceneY);
  if (!itemsShown_) {
    if (kind_ != UPGRADE) drawIcon(g, resultIcon, sceneX, sceneY);
    return;
  }
  if (kind_ == SINGLE) drawIcon(g, firstIcon, sceneX, sceneY);
  if (kind_ == SINGLE) return;
  for (size_t i = 0; i < orbit_.size(); i++) {
    // An upgrade circles copies of the material's icon; in a pair only the second place shows the
    // second item.
    const bool isSecond = kind_ == UPGRADE || (kind_ == PAIR && i == 1);
    drawIcon(g,
             kind_ == ANY_NUMBER ? itemIcons[i]
             : isSecond          ? secondIcon
                                 : firstIcon,
             orbit_[i].x, orbit_[i].y);
  }
}
