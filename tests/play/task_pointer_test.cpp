/*
 * Checks where the pointer of a task aims for a given step and map, when it has no aim, and that
 * tapping where it points gets the player further. One group of tests plays against the practice
 * server and mostly sets the task there; the WorldTest cases write it straight into the own
 * character. The aim is found anew as the game runs, so some steps have to pass between a change
 * and the look at it. Expected places are worked out from gates, people, labels and the panel, and
 * are compared with some room because the hand shakes.
 */
#include "play/task_pointer.h"

#include "net/item_id.h"
#include "net/item_type.h"
#include "panel/panel_screen.h"
#include "practice/descriptions.h"
#include "practice/shops.h"
#include "practice/tasks.h"
#include "support/playing_test.h"
#include "support/world_test.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/map/hint_popup.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/tasks/task.h"

namespace {

struct TaskPointerTest : PlayingTest {
  // Begins a step of one of the peoples, in its village or some maps behind it.
  void begin(int race, int task, int step, int mapsAway = 0) {
    // The hero is changed first, since both messages are made from it: one loads the hero anew,
    // the other describes the task.
    onServer([&](practice::World&, practice::Hero& hero) {
      practice::Character& who = hero.character;
      who.race = race;
      who.task = task;
      who.taskStep = step;
      hero.send(practice::fullLoad(hero));
      hero.send(practice::describeTask(who));
    });
    // The maps of a people begin at a multiple of seven: for people 2 the village is map 14, and
    // two maps behind it is map 16.
    goTo(7 * race + mapsAway);
    play(15);  // until the labels of the gates show
  }
  // Gives the middle of the first gate that leads from one map to the other. Without one the test
  // counts as failed but goes on with 0.
  static int gateX(int from, int to) {
    for (const practice::Exit& exit : practice::findMap(from)->exits) {
      if (exit.to == to) return (exit.area.left + exit.area.right) / 2;
    }
    ADD_FAILURE() << "no gate leads there";
    return 0;
  }
};

}  // namespace

TEST_F(TaskPointerTest, LeadsANewcomerOfEachPeople) {
  constexpr int aroundLabel = 124;  // labels keep inside the map, and the hand shakes
  TaskPointer& pointer = TaskPointer::instance();
  for (const int race : {0, 1, 2}) {
    SCOPED_TRACE(race);
    begin(race, 0, 0);
    // The aim need not be on a certain mob: any of them counts if it is less than 10 away
    // sideways.
    const auto isAimedAt = [&](const MobPtr& mob) { return std::abs(mob->x - pointer.aim->x) < 10; };
    ASSERT_TRUE(pointer.aim);
    EXPECT_TRUE(waitUntil([&] { return std::ranges::any_of(MapThings::instance().mobs, isAimedAt); }));
    enum { VILLAGE, FIELD, WOODS };
    struct Case {
      int task, step, place;
      std::optional<int> next = {};  // where the way begins; none: at once to the step's map
    };
    // Read as task, step, maps away from the village, and where the way begins. {0, 0, WOODS,
    // FIELD} has to go through the field first, while {0, 0, FIELD} expects the gate straight to
    // the map of the step.
    const std::vector<Case> cases = {{0, 1, VILLAGE},      {1, 0, VILLAGE},      {2, 0, VILLAGE},
                                     {0, 0, FIELD},        {0, 0, WOODS, FIELD}, {0, 1, FIELD, VILLAGE},
                                     {0, 1, WOODS, FIELD}, {1, 0, WOODS},        {2, 0, WOODS}};
    for (const auto& [task, step, place, next] : cases) {
      begin(race, task, step, place);
      pointer.mapStepDone3 = true;  // the player has looked at the map
      play(1);
      ASSERT_TRUE(pointer.aim);
      // A step has a target map for each people. For people 1 the village is 7, so {0, 1, WOODS,
      // FIELD} looks for the gate from map 9 to map 8.
      const int village = 7 * race, target = practice::tasks()[task].steps[step].map[race];
      const int gate = gateX(village + place, next ? village + *next : target);
      EXPECT_TRUE(waitUntil([&] { return std::abs(pointer.aim->x - gate) < aroundLabel; }))
          << "task " << task << ", step " << step << ", " << place << " maps away: " << pointer.aim->x
          << " for " << gate;
    }
  }
}

TEST_F(TaskPointerTest, RestsWhereNothingOfTheTaskIs) {
  constexpr int mapWithoutMobs = 84;
  begin(0, 0, 0);
  // There has to be an aim before the journey, or its absence afterwards would prove nothing about
  // the map.
  EXPECT_TRUE(TaskPointer::instance().aim);
  goTo(mapWithoutMobs);
  play(60);  // the hand would have shaken and told to tap
  EXPECT_FALSE(TaskPointer::instance().aim);
}

TEST_F(TaskPointerTest, ItsStarGoesOutThoughTheTargetChanges) {
  constexpr int between = 6;  // a hand on something to tap moves twice
  TaskPointer& pointer = TaskPointer::instance();
  begin(0, 0, 0);
  // Catches the hand in the middle of a shake, while the star is lit, because the target has to
  // change at just that moment.
  ASSERT_TRUE(waitUntil([&] { return pointer.shaking && pointer.tick == between; }));
  EXPECT_TRUE(pointer.flareVisible);
  // Written into the game's own task without asking the server, so that no waiting lies between
  // the lit star and the new target.
  Char::getOwnChar().task->step = 1;  // now it points at a gate
  play(5);
  EXPECT_FALSE(pointer.flareVisible);
}

TEST_F(TaskPointerTest, WhoFollowsItTakesAThingOutOfTheChest) {
  constexpr int home = 21, chestStep = 3;
  const TaskPointer& pointer = TaskPointer::instance();
  const auto chestHolds = [&] {
    bool holds = false;
    // Asks the server and not the panel, so the test ends only when the thing has really left the
    // first place of the chest.
    onServer([&](practice::World&, practice::Hero& hero) { holds = bool(hero.character.box[0]); });
    return holds;
  };
  goTo(home);
  Task& task = *Char::getOwnChar().task;
  task.taskId = 0;
  task.step = chestStep;
  onServer([](practice::World&, practice::Hero& hero) { practice::openBox(hero); });
  ASSERT_TRUE(waitUntil([] { return PanelScreen::instance().isShown; }));
  // With an empty chest the last check would hold without a single tap.
  ASSERT_TRUE(chestHolds());
  // The first tap opens the menu of the thing, the second chooses in it. The aim is read again
  // each time, after the hand has had 60 steps to move on. In the panel it already counts in
  // places of the screen, so no camera is taken off.
  for (const char* place : {"the thing", "its menu"}) {
    play(60);
    ASSERT_TRUE(pointer.aim && pointer.aim->hasHand) << place;
    tap(pointer.aim->x, pointer.aim->y);
  }
  EXPECT_TRUE(waitUntil([&] { return !chestHolds(); }));
}

TEST_F(TaskPointerTest, ATapWhereItPointsLeadsThroughAGate) {
  constexpr int home = 21;
  begin(0, 0, 1);
  OwnChar& own = Char::getOwnChar();
  own.x = own.sentX = gateX(0, home) - 60;
  play(60);  // the picture follows
  const auto& aim = TaskPointer::instance().aim;
  ASSERT_TRUE(aim && aim->hasHand);
  // This aim lies on the map, but a tap counts from the corner of the screen: an aim at x 1000
  // with the camera at 800 is tapped at 200.
  tap(aim->x - Camera::instance().x, aim->y - Camera::instance().y);
  EXPECT_TRUE(waitUntil([] { return TileMap::instance().mapId == home; }));
}

TEST_F(WorldTest, AHandLeadsThroughTheFirstTasks) {
  enum { FIRST_STEPS = 0, SECOND_JOURNEY = 3, FAR_GATE = 9 };
  constexpr int person = 7;
  TaskPointer& pointer = TaskPointer::instance();
  PanelScreen& panel = PanelScreen::instance();
  const auto npc = std::make_shared<NpcChar>(0, 1, own.x + 100, GROUND, 0, 0);
  npc->tmpl = std::make_shared<NpcTemplate>();
  npc->tmpl->id = person;
  things.npcs = {npc};
  // All six steps name the same person, so where the pointer leads elsewhere, that comes from the
  // task, the step number or the panel.
  own.task->steps.assign(6, {.npc = person});
  Waypoint::add(own.x + 200, GROUND - 50, own.x + 240, GROUND + 10, false, false, "Làng");
  // Adding the gate has also made its label, which is the newest popup at this moment.
  const HintPopup& sign = *HintPopup::shared().popups.back();
  // Lets one step pass so that the pointer can follow the new numbers. The aim must lie on the map
  // exactly when no panel is shown, and within 5 of the expected x.
  const auto expect = [&](int task, int step, int x) {
    constexpr int shaking = 5;
    own.task->taskId = task;
    own.task->step = step;
    steps(1);
    ASSERT_TRUE(pointer.aim) << task << ", " << step;
    EXPECT_NE(pointer.aim->isOnMap, panel.isShown) << task << ", " << step;
    EXPECT_NEAR(pointer.aim->x, x, shaking) << task << ", " << step;
  };
  expect(FIRST_STEPS, 0, own.x + 100);
  expect(FIRST_STEPS, 1, sign.left + sign.textWidth / 2);
  for (const int step : {2, 3, 4, 5}) expect(FIRST_STEPS, step, npc->x);
  own.task->taskId = SECOND_JOURNEY;
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  steps(60);
  // Both places are read after the 60 steps, when the panel has had time to come to rest; read
  // earlier, they could still move.
  const int tab = panel.contentX + 17, cross = panel.closeCommand->x + 5;
  expect(SECOND_JOURNEY, 0, panel.contentX + panel.contentWidth / 2);
  // From the second tab the same step leads to the first tab instead of the contents, while a step
  // that needs nothing from the panel leads to its cross.
  panel.tab = 1;
  expect(FIRST_STEPS, 3, tab);
  expect(SECOND_JOURNEY, 0, tab);
  expect(FIRST_STEPS, 4, cross);
  // With this set, the journey has no more business in the panel, so its aim moves from the tab to
  // the cross.
  pointer.mapStepDone3 = true;
  expect(SECOND_JOURNEY, 0, cross);
  own.state = CharState::Dead;
  steps(1);
  EXPECT_FALSE(pointer.aim) << "the panel covers the button of the dead";
  own.state = CharState::Stand;
  panel.hideNow();
  // The step now belongs to the map where the character stands, so the pointer can look for its
  // things here.
  own.task->steps[0].map = TileMap::instance().mapId;
  own.task->step = 0;
  // The first thing is known as a goal by its id, the second by its type.
  for (const ItemTemplate& wanted :
       {ItemTemplate{.id = ItemId::VILLAGE_LETTER}, ItemTemplate{.id = 27, .type = ItemType::TASK_ITEM}}) {
    things.items.clear();
    // The thing of somebody else comes first in the list, and the two lie apart: with a charId of
    // 1, the own one is 30 away and the other 60. A pointer that took the first thing would miss.
    for (const int owner : {own.charId + 1, own.charId}) {
      things.items.push_back(GroundItem::makePlaced(owner, owner, wanted.id, own.x + 30 * owner, GROUND, 0));
      things.items.back()->tmpl = std::make_shared<ItemTemplate>(wanted);
    }
    expect(SECOND_JOURNEY, 0, own.x + 30 * own.charId);
  }
  // The things for the task still lie there, so an aim at the bean button shows that empty HP go
  // first.
  own.hp = 0;
  own.task->taskId = SECOND_JOURNEY;
  own.task->step = 0;
  steps(1);
  ASSERT_TRUE(pointer.aim);
  EXPECT_NEAR(pointer.aim->x, world.buttons.beanX, 10) << "a bean would help";
  own.hp = 100;
  HintPopup::addText(own.x + 50, 30, "Tháp");
  const HintPopup& top = *HintPopup::shared().popups.back();
  expect(FAR_GATE, 2, top.left + top.textWidth / 2);
}

TEST_F(WorldTest, TwoTapsAreWishedForWhereTheirTargetIsInView) {
  constexpr int firstFight = 1, oneRound = 100;
  own.task->taskId = firstFight;
  own.task->step = 0;
  own.x = 30 * TILE;
  // The wish comes and goes, so a whole round is watched and one sighting is enough. Whether the
  // mob is in view is asked of the camera, as that depends on the width of the screen.
  for (const int away : {600, 50}) {
    things.mobs.clear();
    addMob(own.x - away);
    bool isWished = false;
    for (int step = 0; step < oneRound; step++) {
      steps(1);
      isWished = isWished || isPainted(TextTable::instance().tapTwice);
    }
    EXPECT_EQ(isWished, camera.showsColumn(own.x - away)) << away;
  }
}
