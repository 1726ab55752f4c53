/*
 * Picks one place to point at during the first tasks and marks it with a shaking hand, or with a
 * blinking arrow when it lies outside the view. update() notes whether the map has been opened,
 * lets chooseAim() turn task and step into an aim, and then shifts that aim for the shake; paint()
 * shows what update() left. The aim is built afresh in each update, so shifts never add up. What
 * lasts between updates is the shake's counter, the hints already done, the route found and the
 * chosen mob.
 */
#include "play/task_pointer.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "automation/travel/map_graph.h"
#include "automation/travel/path_finder.h"
#include "automation/travel/travel_controller.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/item_id.h"
#include "net/item_type.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/task_page.h"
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
#include "world/talk/notice.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/tasks/task.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;

// Task 2 and task 3 lead the player to the map in the panel, and then to the place it shows.
enum GuidedTask { FIRST_STEPS = 0, FIRST_FIGHT = 1, FIRST_JOURNEY = 2, SECOND_JOURNEY = 3, FAR_GATE = 9 };

using Aim = TaskPointer::Aim;

bool hasTalk() { return NpcTalk::instance().isOpen(); }

// The player reads or types something that the hand would cover.
bool isAsked() {
  return GameCanvas::instance().currentDialog || ChatTextField::instance().isShown ||
         PanelPrompts::instance().isOpen();
}

// An open menu hides the hand, but the first task leads through one.
bool hidesHand() {
  // Reads the task without a test, and each onScreen() or onMap() aim comes through here.
  // chooseAim() therefore returns before building an aim when there is no task.
  return GameCanvas::instance().menu->showing && Char::getOwnChar().task->taskId > FIRST_STEPS;
}

Aim onScreen(int x, int y, bool isFromRight = false) {
  return {.x = x, .y = y, .hasHand = !hidesHand(), .isFromRight = isFromRight};
}

Aim onMap(int x, int y, bool isToTap) {
  return {.x = x, .y = y, .isOnMap = true, .isToTap = isToTap, .hasHand = !hidesHand()};
}

Aim onCross(const PanelScreen& panel) {
  return onScreen(panel.closeCommand->x + 5, panel.closeCommand->y + 5);
}

Aim onFirstTab(const PanelScreen& panel) { return onScreen(panel.contentX + 17, 65); }

std::optional<Aim> onTaskNpc() {
  const NpcPtr npc = WorldScreen::findTaskNpc();
  if (!npc) return {};
  return onMap(npc->x, npc->y, true);
}

// Without a visible label the aim still exists but has no hand, so just the edge arrow can lead
// there. A label at left 100 with a text 40 wide gives x = 120.
Aim onLabel(const HintPopup& label) {
  return Aim{.x = label.left + label.textWidth / 2,
             .y = label.shownTop() + label.boxHeight - 10,  // on it: there a tap leads through the gate
             .isOnMap = true,
             .hasHand = label.visible && !label.hidden};
}

// Counts in the order of the map's labels. A map with too few labels gives no aim instead of
// reading past the end.
std::optional<Aim> onLabel(size_t index) {
  const auto& labels = HintPopup::shared().popups;
  return index < labels.size() ? std::optional(onLabel(*labels[index])) : std::nullopt;
}

// Things that belong to other players are passed over, even of the right kind. The first match in
// the list is taken, not the nearest.
std::optional<Aim> onTaskItem() {
  for (const GroundItemPtr& item : MapThings::instance().items) {
    const bool isWanted = item->templateId() == ItemId::VILLAGE_LETTER || item->isType(ItemType::TASK_ITEM);
    if (isWanted && item->ownerId == Char::getOwnChar().charId) return onMap(item->x, item->y + 5, true);
  }
  return {};
}

// A gate counts as a top one when its label lies within 24 pixels of the map's upper edge. It gets
// the arrow but no hand.
std::optional<Aim> onTopGate() {
  for (const auto& label : HintPopup::shared().popups) {
    if (label->top > 24) continue;
    return Aim{
        .x = label->left + label->textWidth / 2, .y = label->top + 30, .isOnMap = true, .hasHand = false};
  }
  return {};
}

// The order of the tests matters. Steps 3 and 4 look at the open panel or menu first, and lead to
// the task's NPC when none of those tests fits. Step 0 on a map without gates gives no aim.
std::optional<Aim> guideFirstSteps(int step) {
  const GameCanvas& canvas = GameCanvas::instance();
  PanelScreen& panel = PanelScreen::instance();
  const auto& gates = TileMap::instance().gates;
  if (step == 0 && !gates.empty()) return onMap(gates.front()->minX - 100, gates.front()->minY + 40, false);
  if (step == 1) return onLabel(0);
  if (step == 3 && panel.isShown) {
    constexpr int firstThing = 1;  // below the pages
    // The way through the panel: from the second tab back to the first, then to the thing in row
    // 1, and once its menu is open, to an entry of that menu.
    if (panel.tab == 1) return onFirstTab(panel);
    if (canvas.menu->showing) return onScreen(canvas.menu->left + 25, canvas.menu->top + 36);
    return onScreen(panel.contentX + panel.contentWidth - 25, panel.contentY + panel.rowTop(firstThing) + 4,
                    true);
  }
  if (step == 4 && panel.isShown) return onCross(panel);
  if (step == 4 && canvas.menu->showing) return onScreen(canvas.halfWidth, canvas.height - 20);
  if (step >= 2 && step <= 5) return onTaskNpc();
  return {};
}

}  // namespace

// The player opens the map in the panel.
void TaskPointer::noteMap() {
  const PanelScreen& panel = PanelScreen::instance();
  const bool isMapOpen = panel.isShown && panel.type == PanelScreen::TYPE_MAP;
  // exchange() must stay first, so that the state is stored on each call. What counts is the
  // moment of opening: a map that stays open passes here once, and one already open when the task
  // begins must be opened again.
  if (std::exchange(wasMapOpen_, isMapOpen) || !isMapOpen) return;
  const Task* const task = Char::getOwnChar().task.get();
  if (!task || task->step != 0) return;
  // Each journey has its own flag. The test below then ends the call for the second journey, so
  // the notice is given in the first one alone.
  if (task->taskId == SECOND_JOURNEY) mapStepDone3 = true;
  if (task->taskId != FIRST_JOURNEY) return;
  mapStepDone = true;
  notify(TextTable::instance().goToFlashingPoint);
}

// The gate that leads towards the place of the step, wherever the player has strayed.
std::optional<Aim> TaskPointer::aimAtWay() {
  const int here = TileMap::instance().mapId, place = Char::getOwnChar().taskMapId();
  if (place < 0 || place == here) return {};
  // Building the graph and searching it is done when the map or the goal changes, not in each
  // update. A failed search is kept as -1 too, so a place without a way isn't searched for again
  // and again.
  if (way_.from != here || way_.to != place) {
    MapGraph graph;
    graph.build();
    const PathFinder::Route route = PathFinder::findPath(graph, here, place);
    // The route begins with the present map, so its second entry is the next one: {5, 6, 9} gives
    // 6. A route of fewer than two maps gives -1.
    way_ = {here, place, route.size() > 1 ? route[1] : -1};
  }
  if (way_.next < 0) return {};
  const auto gate = TravelController::instance().gateTo(way_.next);
  return gate && gate->label ? std::optional(onLabel(*gate->label)) : std::nullopt;
}

// It stays with one mob until that is gone.
std::optional<Aim> TaskPointer::aimAtMob() {
  const auto isThere = [](const MobPtr& mob) { return mob->state != MobState::Gone; };
  const auto& mobs = MapThings::instance().mobs;
  // If the mob no longer exists, lock() gives null and nothing is found. Then, or when it is Gone,
  // the first mob still there takes its place. Without this memory the hand could jump when the
  // list's order changes.
  auto chosen = std::ranges::find(mobs, mob_.lock());
  if (chosen == mobs.end() || !isThere(*chosen)) chosen = std::ranges::find_if(mobs, isThere);
  if (chosen == mobs.end()) return {};
  mob_ = *chosen;
  return onMap((*chosen)->x, (*chosen)->y + 5, true);
}

// Leads from the menu to the map, then out of the panel and on to the goal. The tests run from the
// most urgent: no HP, an open panel, a map not yet seen, the wrong map, and last the thing to pick
// up or the mob to fight.
std::optional<Aim> TaskPointer::guideJourney(bool mapSeen) {
  const PanelScreen& panel = PanelScreen::instance();
  const OwnChar& own = Char::getOwnChar();
  if (own.hp <= 0) {
    const TouchButtons& buttons = WorldScreen::shared().buttons;
    return onScreen(buttons.beanX + 5, buttons.beanY + 13);
  }
  if (panel.isShown && mapSeen) {
    Aim cross = onCross(panel);
    cross.hasHand = cross.hasHand && !closeHintDone;
    return cross;
  }
  if (panel.isShown) {
    if (panel.type != PanelScreen::TYPE_CHARACTER) return {};
    return panel.tab == 0 ? onScreen(panel.contentX + panel.contentWidth / 2, TaskPage::buttonY(panel))
                          : onFirstTab(panel);
  }
  if (!mapSeen) {
    const Command& menu = *WorldScreen::instance().menuCommand;
    return onScreen(menu.x, menu.y + 13, true);
  }
  // Reached with the panel closed after the map was seen, so the player has found the way out.
  // From then on the cross gets no hand.
  if (mapStepDone) closeHintDone = true;
  if (own.taskMapId() != TileMap::instance().mapId) {
    const std::optional<Aim> way = aimAtWay();
    // If no way is known, or its gate has no label, the first label of the map serves instead.
    return way ? way : onLabel(0);
  }
  const std::optional<Aim> item = onTaskItem();
  return item ? item : aimAtMob();
}

std::optional<Aim> TaskPointer::chooseAim() {
  const GameCanvas& canvas = GameCanvas::instance();
  const OwnChar& own = Char::getOwnChar();
  if (!own.task || !WorldScreen::isCurrent()) return {};
  const int id = own.task->taskId, step = own.task->step;
  // In tasks 0 to 3 an open talk or death comes before the step: the hand points at the bottom
  // middle of the screen. When the player is dead and the panel is open, nothing is pointed at,
  // unless a talk is open too.
  if (id <= SECOND_JOURNEY && (hasTalk() || own.state == CharState::Dead)) {
    const bool isButtonShown = hasTalk() || !PanelScreen::instance().isShown;
    return isButtonShown ? std::optional(onScreen(canvas.halfWidth, canvas.height - 15)) : std::nullopt;
  }
  const bool isAtHome = TileMap::instance().isNoCombatMap();
  if (id == FIRST_STEPS) return guideFirstSteps(step);
  if (id == FIRST_FIGHT && step <= 1) {
    // Comes first, for the player may have strayed to a third map. Without a way the lines below
    // go by whether fighting is forbidden here: the first label leads out and the second leads
    // back.
    if (const std::optional<Aim> way = aimAtWay()) return way;
  }
  if (id == FIRST_FIGHT && step == 0) return isAtHome ? onLabel(0) : aimAtMob();
  if (id == FIRST_FIGHT && step == 1) return isAtHome ? onTaskNpc() : onLabel(1);
  if (id == FIRST_JOURNEY && step == 0) {
    // Whoever has left home without opening the map is treated as having seen it, and is led on
    // instead of back to the menu.
    if (!isAtHome) mapStepDone = true;
    return guideJourney(mapStepDone);
  }
  if (id == SECOND_JOURNEY && step == 0) return guideJourney(mapStepDone3);
  if (id == FAR_GATE && step == 2) return onTopGate();
  return {};
}

void TaskPointer::update() {
  constexpr int idleTicks = 50;
  noteMap();
  aim = chooseAim();
  if (!aim) return;
  tick++;
  if (!shaking) {
    flareVisible = false;
    // The hand rests for 50 updates before a shake. While there is no aim the count stands still.
    if (tick < idleTicks) return;
    tick = 0;
    shaking = true;
    return;
  }
  // A hand that comes from the right is mirrored, so its sideways moves are too.
  const int side = aim->isFromRight ? -1 : 1;
  const auto move = [&](int dx, int dy, bool flare) {
    aim->x += side * dx;
    aim->y += dy;
    flareVisible = flare;
  };
  const auto rest = [&] {
    shaking = false;
    tick = 0;
  };
  // A place to tap flares twice: on at tick 2, off at 4, on at 6, off at 8, and the end at 10.
  // Other places flare once, from tick 2 to 4. In the ticks between, the aim has its plain place
  // and the flare stays as it was.
  if (tick == 2) {
    move(4, -4, true);
    const Camera& camera = Camera::instance();
    if (aim->isToTap && camera.showsFreely(aim->x, aim->y)) {
      constexpr int height = 30;  // of the text, and the way that it sinks
      // Keeps the text above the lower edge of the free view. With the camera at 100, a free
      // bottom of 200 and an aim at 285 it is the smaller of 295 and 270, so 270.
      const int y = std::min(aim->y + 10, camera.y + camera.freeBottom() - height);
      FloatTexts::instance().add(TextTable::instance().tapTwice, aim->x, y, 0, 20, TextFont::FLY_MISS);
    }
  } else if (!aim->isToTap && tick >= 4) {  // later when it pointed at something to tap until now
    move(-4, 4, false);
    rest();
  } else if (aim->isToTap && tick == 6) {
    move(2, -2, true);
  } else if (aim->isToTap && (tick == 4 || tick == 8 || tick >= 10)) {
    move(-2, 2, false);
    if (tick >= 10) rest();
  }
}

void TaskPointer::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  const OwnChar& own = Char::getOwnChar();
  const bool isAllWhite = ScreenEffects::instance().isBlind();
  if (!aim || !WorldScreen::isCurrent() || ServerText::instance().isOpen() || own.inTransport ||
      own.isLeaping() || isAllWhite)
    return;
  const PanelScreen& panel = PanelScreen::instance();
  const auto& [x, y, isOnMap, isToTap, hasHand, isFromRight] = *aim;
  // Stands before the tests for the hand, because the arrow is also meant for aims without one.
  if (isOnMap && !hasTalk() && !panel.isShown) paintEdgeArrow(g, x, y);
  const bool isHidden = isOnMap && !Camera::instance().showsFreely(x, y);
  // An open panel covers places on the map, and while it slides its own places aren't where the
  // aim says. Both leave the hand out.
  if (isHidden || canvas.menu->isSliding() || !hasHand || isAsked() || own.exitRequested ||
      (panel.isShown && (isOnMap || panel.slideOffset != 0))) {
    return;
  }
  if (isOnMap) Camera::instance().translateToWorld(g);
  const ImagePtr& hand = guideHand();
  if (isFromRight) {
    g.drawRegion(hand, 0, 0, 14, 16, 2, x + 15, y, Canvas::TOP | Canvas::RIGHT);
  } else {
    // On the screen the hand is held at the left edge: x = 10 would give -5 and becomes 0. On the
    // map x counts from the world's origin, so it isn't held.
    g.drawImage(hand, isOnMap ? x - 15 : std::max(x - 15, 0), y);
  }
  if (flareVisible) g.drawImage(Command::shared().flare, x, y, CENTER);
  canvas.resetTranslate(g);
}

void TaskPointer::paintEdgeArrow(Canvas& g, int x, int y) {
  enum Turn { right = 0, left = 3, down = 5, up = 6 };
  constexpr int inset = 10;
  GameCanvas& canvas = GameCanvas::instance();
  const Camera& camera = Camera::instance();
  // Nothing is painted for a place in view, nor in the first five of each ten ticks, which makes
  // the arrow blink.
  if (camera.showsFreely(x, y) || canvas.gameTick % 10 < 5) return;
  const OwnChar& own = Char::getOwnChar();
  const int dx = x - own.x, dy = y - own.y;
  canvas.resetTranslate(g);
  const auto paintArrow = [&](Turn turn, int arrowX, int arrowY) {
    g.drawRegion(guideArrow(), 0, 0, 13, 16, turn, arrowX, arrowY, CENTER);
  };
  // The longer distance from the player picks the edge, and a tie goes to the sides. A place 300
  // to the right and 120 above gives the right edge. The arrow stands at the middle of that edge
  // and not at the height of the place.
  if (std::abs(dx) >= std::abs(dy)) {
    const int middle = camera.height / 2 + inset;
    dx >= 0 ? paintArrow(right, camera.freeRight() - inset, middle) : paintArrow(left, inset, middle);
  } else {
    const int middle = camera.width / 2;
    dy >= 0 ? paintArrow(down, middle, camera.freeBottom() - inset)
            : paintArrow(up, middle, NameLabels::FREE_TOP + inset);
  }
}
