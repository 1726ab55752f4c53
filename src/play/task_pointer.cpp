#include "play/task_pointer.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/task_page.h"
#include "play/analog_stick.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/float_texts.h"
#include "world/effects/guide_hand.h"
#include "world/effects/name_labels.h"
#include "world/effects/screen_effects.h"
#include "world/item/ground_item.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/tasks/task.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;

// Task 2 and task 3 lead the player to the map in the panel, and then to the place it shows.
enum GuidedTask { FIRST_STEPS = 0, FIRST_FIGHT = 1, FIRST_JOURNEY = 2, SECOND_JOURNEY = 3, FAR_GATE = 9 };

bool hasTalk() { return NpcTalk::instance().isOpen(); }

// The player reads or types something that the hand would cover.
bool isAsked() {
  return GameCanvas::instance().currentDialog || ChatTextField::instance().isShown ||
         PanelPrompts::instance().isOpen();
}

}  // namespace

bool TaskPointer::isTaskStep(int taskId, int step) const {
  const auto& task = Char::getOwnChar().task;
  return task && task->taskId == taskId && task->step == step;
}

void TaskPointer::pointAtMap(int x, int y, bool tap) {
  targetX = x;
  targetY = y;
  mapTarget = true;
  tapMode = tap;
  isAimed_ = true;
}

void TaskPointer::pointAtScreen(int x, int y) {
  targetX = x;
  targetY = y;
  mapTarget = false;
  isAimed_ = true;
}

// There is nothing here to point at.
void TaskPointer::hideHand() { handVisible = active = tapMode = false; }

void TaskPointer::pointAtTaskNpc() {
  const GameCanvas& canvas = GameCanvas::instance();
  if (PanelScreen::instance().isShown) handVisible = false;
  const NpcPtr npc = WorldScreen::findTaskNpc();
  if (!npc) return hideHand();
  fromRight = 0;
  pointAtMap(npc->x, npc->y, canvas.isTouch);
}

void TaskPointer::pointAtLabel(int index) {
  const auto& labels = HintPopup::shared().popups;
  if (PanelScreen::instance().isShown || index >= static_cast<int>(labels.size())) {
    return hideHand();
  }
  const HintPopup& label = *labels[index];
  handVisible = label.visible && !label.hidden;
  fromRight = 0;
  pointAtMap(label.left + label.textWidth / 2, label.shownTop() + 42, false);
}

void TaskPointer::pointAtMob() {
  tapMode = true;
  if (PanelScreen::instance().isShown) handVisible = false;
  const auto& mobs = MapThings::instance().mobs;
  const auto marked = std::ranges::find_if(mobs, [](const MobPtr& mob) { return mob->taskMarked; });
  if (marked != mobs.end()) {
    Mob& mob = **marked;
    pointAtMap(mob.x, mob.y + 5, true);
    if (mob.state == MobState::Gone) mob.taskMarked = false;
    return;
  }
  const auto alive =
      std::ranges::find_if(mobs, [](const MobPtr& mob) { return mob->state != MobState::Gone; });
  if (alive == mobs.end()) return hideHand();
  (*alive)->taskMarked = true;
}

bool TaskPointer::pointAtTaskItem() {
  constexpr int taskItem = 73;
  if (PanelScreen::instance().isShown) handVisible = false;
  for (const GroundItemPtr& item : MapThings::instance().items) {
    if (item->ownerId != Char::getOwnChar().charId || item->templateId() != taskItem) continue;
    pointAtMap(item->x, item->y + 5, true);
    return true;
  }
  return false;
}

void TaskPointer::chooseTarget() {
  const GameCanvas& canvas = GameCanvas::instance();
  const OwnChar& own = Char::getOwnChar();
  if (!own.task || !WorldScreen::isCurrent()) {
    handVisible = active = false;
    return;
  }
  const int id = own.task->taskId, step = own.task->step;
  mapTarget = tapMode = false;
  fromRight = 0;
  handVisible = active = true;
  if (canvas.menu->showing && id > 0) handVisible = false;
  if (id <= SECOND_JOURNEY && (hasTalk() || own.state == CharState::Dead)) {
    return pointAtScreen(canvas.halfWidth, canvas.height - 15);
  }
  const bool isAtHome = TileMap::instance().isNoCombatMap();
  if (id == FIRST_STEPS) {
    guideFirstSteps(step);
  } else if (id == FIRST_FIGHT && step == 0) {
    isAtHome ? pointAtLabel(0) : pointAtMob();
  } else if (id == FIRST_FIGHT && step == 1) {
    isAtHome ? pointAtTaskNpc() : pointAtLabel(1);
  } else if (id == FIRST_JOURNEY && step == 0) {
    if (!isAtHome) mapStepDone = true;
    guideJourney(mapStepDone);
  } else if (id == SECOND_JOURNEY && step == 0) {
    guideJourney(mapStepDone3);
  } else if (id == FAR_GATE && step == 2) {
    pointAtTopGate();
  } else {
    handVisible = active = false;
  }
}

void TaskPointer::guideFirstSteps(int step) {
  const GameCanvas& canvas = GameCanvas::instance();
  PanelScreen& panel = PanelScreen::instance();
  const auto& gates = TileMap::instance().gates;
  if (step == 0 && !gates.empty()) {
    pointAtMap(gates.front()->minX - 100, gates.front()->minY + 40, false);
  } else if (step == 1) {
    pointAtLabel(0);
  } else if (step == 2 || step == 5 || (step == 3 && !panel.isShown)) {
    pointAtTaskNpc();
  } else if (step == 3) {
    if (panel.tab == 1) {
      pointAtScreen(panel.contentX + 10, 65);
    } else if (canvas.menu->showing) {
      pointAtScreen(canvas.menu->left + 25, canvas.menu->top + 36);
    } else {
      constexpr int firstThing = 1;  // below the pages
      pointAtScreen(panel.contentX + panel.contentWidth - 25, panel.contentY + panel.rowTop(firstThing) + 4);
      fromRight = 1;
    }
  } else if (step == 4) {
    if (panel.isShown) {
      pointAtScreen(panel.closeCommand->x + 5, panel.closeCommand->y + 5);
    } else if (canvas.menu->showing) {
      pointAtScreen(canvas.halfWidth, canvas.height - 20);
    } else {
      pointAtTaskNpc();
    }
  }
}

void TaskPointer::guideJourney(bool mapSeen) {
  const PanelScreen& panel = PanelScreen::instance();
  const WorldScreen::Shared& world = WorldScreen::shared();
  if (panel.isShown && mapSeen) {
    if (closeHintDone) handVisible = false;
    pointAtScreen(panel.closeCommand->x + 5, panel.closeCommand->y + 5);
  } else if (panel.isShown && panel.type != PanelScreen::TYPE_CHARACTER) {
    hideHand();
  } else if (panel.isShown) {
    if (panel.tab != 0) {
      pointAtScreen(panel.contentX + 10, 65);
    } else {
      pointAtScreen(panel.contentX + panel.contentWidth / 2, TaskPage::buttonY(panel));
    }
  } else if (!mapSeen) {
    const Command& menu = *WorldScreen::instance().menuCommand;
    pointAtScreen(menu.x, menu.y + 13);
    fromRight = 1;
  } else {
    if (Char::getOwnChar().taskMapId() != TileMap::instance().mapId) {
      pointAtLabel(0);
    } else if (!pointAtTaskItem()) {
      pointAtMob();
    }
    if (mapStepDone) closeHintDone = true;
  }
  if (Char::getOwnChar().hp <= 0) pointAtScreen(world.buttons.beanX + 5, world.buttons.beanY + 13);
}

void TaskPointer::pointAtTopGate() {
  handVisible = active = false;
  for (const auto& label : HintPopup::shared().popups) {
    if (label->top > 24) continue;
    active = true;
    return pointAtMap(label->left + label->textWidth / 2, label->top + 30, false);
  }
}

void TaskPointer::update() {
  constexpr int idleTicks = 50;
  isAimed_ = false;
  chooseTarget();
  if (!isAimed_) handVisible = active = tapMode = false;  // nothing of the task is on this map
  tick++;
  if (!shaking) {
    flareVisible = false;
    if (tick < idleTicks) return;
    tick = 0;
    shaking = true;
    return;
  }
  const int side = fromRight == 1 ? -1 : 1;
  const auto move = [&](int dx, int dy, bool flare) {
    targetX += side * dx;
    targetY += dy;
    flareVisible = flare;
  };
  const auto rest = [&] {
    shaking = false;
    tick = 0;
  };
  if (tick == 2) {
    move(4, -4, true);
    const Camera& camera = Camera::instance();
    if (tapMode && GameCanvas::instance().isTouch && camera.shows(targetX, targetY)) {
      constexpr int height = 30;  // with the way that it falls
      WorldScreen::Shared& world = WorldScreen::shared();
      const std::string& text = TextTable::instance().tapTwice;
      const int y = targetY + 10, width = TextFont::bigWhite().getWidth(text);
      const int x = world.buttons.stick->besideStick(targetX - camera.x, width, y - camera.y, height);
      FloatTexts::instance().add(text, x + camera.x, y, 0, 20, TextFont::FLY_MISS);
    }
  } else if (!tapMode && tick >= 4) {  // or later: what it points at may have changed
    move(-4, 4, false);
    rest();
  } else if (tapMode && tick == 6) {
    move(2, -2, true);
  } else if (tapMode && (tick == 4 || tick == 8 || tick >= 10)) {
    move(-2, 2, false);
    if (tick >= 10) rest();
  }
}

void TaskPointer::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const OwnChar& own = Char::getOwnChar();
  const bool isAllWhite = ScreenEffects::instance().isBlind();
  if (!WorldScreen::isCurrent() || ServerText::instance().isOpen() || own.inTransport || own.teleportMark ||
      isAllWhite)
    return;
  if (active && mapTarget && !hasTalk() && !PanelScreen::instance().isShown)
    paintEdgeArrow(g, targetX, targetY);
  if (canvas.menu->isSliding() || !handVisible || isAsked() || Char::shared().exitRequested ||
      (PanelScreen::instance().isShown && PanelScreen::instance().slideOffset != 0)) {
    return;
  }
  if (mapTarget) Camera::instance().translateToWorld(g);
  const ImagePtr& hand = guideHand();
  if (fromRight == 0) {
    g.drawImage(hand, mapTarget ? targetX - 15 : std::max(targetX - 15, 0), targetY);
  } else {
    g.drawRegion(hand, 0, 0, 14, 16, 2, targetX + 15, targetY, Canvas::TOP | Canvas::RIGHT);
  }
  if (flareVisible) g.drawImage(Command::shared().flare, targetX, targetY, CENTER);
  canvas.resetTranslate(g);
}

void TaskPointer::paintEdgeArrow(Canvas& g, int x, int y) {
  enum Turn { right = 0, left = 3, down = 5, up = 6 };
  constexpr int inset = 10;
  GameCanvas& canvas = GameCanvas::instance();
  const Camera& camera = Camera::instance();
  const bool isInView =
      x > camera.x && x < camera.x + camera.width && y > camera.y && y < camera.y + camera.height;
  if (isInView || canvas.gameTick % 10 < 5) return;
  const OwnChar& own = Char::getOwnChar();
  const int dx = x - own.x, dy = y - own.y;
  canvas.resetTranslate(g);
  const auto paintArrow = [&](Turn turn, int arrowX, int arrowY) {
    g.drawRegion(guideArrow(), 0, 0, 13, 16, turn, arrowX, arrowY, CENTER);
  };
  if (std::abs(dx) >= std::abs(dy)) {
    const int middle = camera.height / 2 + inset;
    dx >= 0 ? paintArrow(right, camera.width - inset, middle) : paintArrow(left, inset, middle);
  } else {
    const int middle = camera.width / 2;
    dy >= 0 ? paintArrow(down, middle, camera.height - inset)
            : paintArrow(up, middle, NameLabels::FREE_TOP + inset);
  }
}
