/*
 * Puts figures with rules of their own on a small map made of text and updates them tick by tick,
 * without a running play screen. Most tests build a figure, advance it by a fixed number of ticks
 * and check position, state or what was painted. Figures that must be found by others, such as a
 * captured person or a sign to focus, also go into the shared lists of map things.
 */
#include "graphics/small_image_table.h"
#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/npc/bean_tree.h"
#include "world/npc/gorvo.h"
#include "world/npc/npc_char.h"
#include "world/painted_box.h"
#include "world/tasks/task.h"
#include "world/text_map.h"

namespace {

constexpr int GROUND = 9 * TileMap::TILE_SIZE;

// Figures of the map that have rules of their own.
class SpecialFiguresTest : public BareClientTest {
 protected:
  SpecialFiguresTest() {
    // Nine rows of air lie over two rows of ground, each 120 tiles wide. Row 9 is the first solid
    // one, which is why GROUND is nine tiles down.
    std::vector<std::string> rows(9, std::string(120, '.'));
    rows.resize(11, std::string(120, '#'));
    showTextMap(rows);
    NpcChar::Shared& npcs = NpcChar::shared();
    // Ids run from 0 to 59 in the order of the list, which covers the highest kind used here, 51.
    for (int id = 0; id < 60; ++id) {
      npcs.npcTemplates.push_back(std::make_shared<NpcTemplate>());
      npcs.npcTemplates.back()->id = id;
    }
  }

  // Advances the shared tick together with this one figure. Others on the map stand still unless
  // they are updated too.
  void steps(Char& figure, int count) {
    for (int i = 0; i < count; ++i) {
      ++canvas.gameTick;
      figure.update();
    }
  }

  CharPtr addPerson(int x) {
    const CharPtr person = std::make_shared<Char>();
    // The id grows with the list: 7 for the first person, 8 for the second. The boss is in the
    // same list once it is added, so it takes up a number as well.
    person->charId = 7 + static_cast<int>(people.size());
    person->x = x;
    person->y = GROUND;
    person->hp = person->maxHp = 1000;
    people.push_back(person);
    return person;
  }

  std::vector<CharPtr>& people = MapThings::instance().chars;
};

}  // namespace

TEST_F(SpecialFiguresTest, AnNpcThatComesHoppingStandsAfterOneHop) {
  const auto npc = std::make_shared<NpcChar>(0, CharState::Leap, 200, GROUND, 1, 0);
  int highest = GROUND;
  // Keeps the smallest y on the way, because y grows downwards. The end position alone could not
  // tell a hop from standing still.
  for (int i = 0; i < 60; ++i) {
    steps(*npc, 1);
    highest = std::min(highest, npc->y);
  }
  EXPECT_LT(highest, GROUND);
  EXPECT_EQ(npc->y, GROUND);
  EXPECT_NE(npc->state, CharState::Leap);
}

TEST_F(SpecialFiguresTest, AnNpcThatComesGlidingLands) {
  const auto npc = std::make_shared<NpcChar>(0, CharState::Glide, 200, GROUND - 100, 1, 0);
  steps(*npc, 100);
  EXPECT_EQ(npc->y, GROUND);
  EXPECT_EQ(npc->state, CharState::RemoteStand);
}

TEST_F(SpecialFiguresTest, SpectatorsLookAtThePlayer) {
  TileMap::instance().mapId = 51;
  NpcChar spectator(0, CharState::Stand, 200, GROUND, 12, 0);
  for (const int side : {-1, 1}) {
    // With side -1 the player stands at 150, left of the spectator at 200, and with side 1 at 250.
    // The expected direction is the side itself.
    Char::getOwnChar().x = 200 + 50 * side;
    steps(spectator, 1);
    EXPECT_EQ(spectator.direction, side);
  }
}

TEST_F(SpecialFiguresTest, ASignStandsOverThoseToWhomTheTaskLeads) {
  constexpr int picture = 7, kinds[] = {10, 12};
  // Every effect gets frames that hold nothing but picture 7, so it does not matter which of the
  // 99 serves as the sign.
  GameTables::instance().effects.assign(99, {.frames = {{picture}}});
  Char::getOwnChar().task = std::make_shared<Task>(Task{20});
  Char::getOwnChar().task->steps = {{.npc = kinds[0]}, {.npc = kinds[1]}};
  auto& npcs = MapThings::instance().npcs;
  for (const int kind : kinds)
    npcs.push_back(std::make_shared<NpcChar>(0, CharState::Stand, 200, GROUND, kind, 0));
  const auto hasSign = [&](NpcChar& npc) {
    auto& pictures = SmallImageTable::instance().smalls;
    // The table is emptied first. If the entry for picture 7 carries its id after painting,
    // something asked for that picture, so the sign is noticed without any image being there.
    pictures.assign(picture + 1, {});
    steps(npc, 1);
    engine::takePicture([&] {
      Canvas g;
      npc.paint(g);
    });
    return pictures[picture].id == picture;  // it was looked for
  };
  for (const int step : {0, 1}) {
    for (const int i : {0, 1}) EXPECT_EQ(hasSign(*npcs[i]), i == step) << "step " << step;
    // Moves the task on by one step. In the second round the sign must therefore have passed from
    // the first NPC to the second.
    hear(ServerCommand::TASK_NEXT, {});
  }
  // The loop has gone past both steps, so the first is set again. This gives a sign that clearing
  // the task can take away.
  Char::getOwnChar().task->step = 0;
  EXPECT_TRUE(hasSign(*npcs[0]));
  hear(ServerCommand::NOT_MAP, {static_cast<uint8_t>(NotMapSub::TASK_CLEAR)});
  EXPECT_FALSE(hasSign(*npcs[0]));
}

TEST_F(SpecialFiguresTest, NpcsRestWhereTheServerPutsThem) {
  // Starts 100 pixels above the ground, so any state that let the NPC fall would show in y.
  constexpr int inTheAir = GROUND - 100;
  for (int state = 0; state <= 16; ++state) {
    if (state == CharState::Leap || state == CharState::Glide) continue;
    NpcChar npc(0, state, 200, inTheAir, 1, 0);
    steps(npc, 100);
    EXPECT_EQ(std::pair(npc.x, npc.y), std::pair(200, inTheAir)) << state;
    EXPECT_EQ(npc.state, state);
  }
}

TEST_F(SpecialFiguresTest, ASignWithACountdownStaysWhateverPictureItShows) {
  OwnChar& own = Char::getOwnChar();
  own.x = 210;
  own.y = GROUND;
  auto& npcs = MapThings::instance().npcs;
  for (int picture = 0; picture <= 16; ++picture) {
    // For kind 51 the second argument ends up as the picture number. Values that mean leaping or
    // gliding for other NPCs must not move it, and it must stay within reach of the focus.
    npcs = {std::make_shared<NpcChar>(0, picture, 200, GROUND, 51, 0)};
    steps(*npcs[0], 100);
    EXPECT_EQ(std::pair(npcs[0]->x, npcs[0]->y), std::pair(200, GROUND)) << picture;
    EXPECT_EQ(npcs[0]->imageIndex, picture);
    own.cycleFocus();
    EXPECT_TRUE(own.focus.npc.is(npcs[0].get())) << picture;
  }
}

TEST_F(SpecialFiguresTest, FireworksEndEachTime) {
  const auto sign = std::make_shared<NpcChar>(0, CharState::Stand, 200, GROUND, 50, 0);
  MapThings::instance().npcs.push_back(sign);
  for (int event = 0; event < 2; ++event) {
    sign->hidden = false;
    NpcChar::startFireworks();
    int length = 0;
    // The limit of 1000 ticks turns fireworks that never end into a failed check instead of an
    // endless loop. The second event starts from the same sign and must end as well.
    for (; !sign->hidden && length < 1000; ++length) steps(*sign, 1);
    EXPECT_GT(length, 20);
    EXPECT_LT(length, 1000);
  }
  EXPECT_EQ(sign->templateId(), 50);
}

TEST_F(SpecialFiguresTest, AHarvestEndsWithWhatTheServerSays) {
  const auto tree = std::make_shared<BeanTree>(0, CharState::Stand, 200, GROUND, 4, 0);
  tree->maxBeans = 10;
  tree->setUp();
  // The last popup after setUp is the label of this tree, and the test follows it through all
  // harvests.
  const HintPopup& label = *HintPopup::shared().popups.back();
  // Fewer beans than the 7 at the start, none, and more than before. The count must land on the
  // server's number each time, and the label shows it out of 10.
  for (const int left : {2, 0, 9}) {
    tree->beans = 7;
    tree->startHarvest(left, 60);
    steps(*tree, 20);
    EXPECT_EQ(tree->beans, left);
    ASSERT_FALSE(label.lines.empty());
    EXPECT_EQ(label.lines.front(), std::to_string(left) + "/10");
  }
  tree->beans = 7;
  tree->startHarvest(2, 60);
  steps(*tree, 2);
  // Arrives after 2 of the ticks of a harvest that was to end with 2 beans. The later count of 1
  // has to win and must not be overwritten when the harvest would have finished.
  tree->takeCount(1, 10, 60);
  steps(*tree, 20);
  EXPECT_EQ(tree->beans, 1) << "newer data end it";
}

TEST_F(SpecialFiguresTest, WhoIsLetGoByTheBossStaysFree) {
  const CharPtr victim = addPerson(500);
  const auto boss = std::make_shared<Gorvo>();
  boss->x = 200;
  boss->y = GROUND - 100;
  people.push_back(boss);
  boss->startCapture(victim->charId);
  steps(*boss, 60);
  EXPECT_TRUE(victim->captured);
  // The victim began at 500, so it has been pulled almost all the way to the boss at 200, and up
  // to its height.
  EXPECT_LT(victim->x, 250);
  EXPECT_NEAR(victim->y, boss->y, 30);
  victim->captured = false;
  Gorvo::release(*victim);
  // The boss goes on being updated after the release, which would show if its capture took hold of
  // the victim again.
  steps(*boss, 5);
  EXPECT_FALSE(victim->captured);
}

TEST_F(SpecialFiguresTest, EveryAttackOfTheBossHitsAndEnds) {
  const auto boss = std::make_shared<Gorvo>();
  boss->hp = boss->maxHp = 1000;
  boss->x = 200;
  boss->y = GROUND;
  for (const int phase : {Gorvo::Wave, Gorvo::LeapUp, Gorvo::Hop}) {
    boss->startAttack(phase, 300, {});
    // The hop is measured right at its start, the other two after five ticks, when they are under
    // way.
    if (phase != Gorvo::Hop) steps(*boss, 5);
    const PaintedBox box = paintedBox([&](Canvas& g) { boss->paint(g); });
    EXPECT_NEAR(box.middleX(), boss->x, 60);
    EXPECT_NEAR(box.bottom, GROUND, 60);
  }
  for (const int distance : {200, 2000}) {  // the wave reaches only the first
    for (const int phase : {Gorvo::LeapUp, Gorvo::Wave}) {
      boss->x = 200;
      // Looks away from the target, which stands to the right. Finding -1 again afterwards shows
      // that the attack leaves the old direction in place at its end.
      boss->direction = -1;
      const CharPtr target = addPerson(200 + distance);
      // The hit is worked out before the attack and handed over with it. After 100 ticks the
      // visible hp must be 1000 - 40 = 960, even for the target 2000 pixels away.
      boss->startAttack(phase, target->x, {target->takeHit(40)});
      steps(*boss, 100);
      EXPECT_EQ(target->seenHp(), 960) << "phase " << phase << ", " << distance << " px away";
      EXPECT_EQ(boss->gorvoState, Gorvo::Plain);
      EXPECT_EQ(boss->direction, -1) << "it turns back";
    }
  }
}

TEST_F(SpecialFiguresTest, AnUnknownKindOfChargeKeepsThePose) {
  const CharPtr person = addPerson(200);
  person->startSpecialCharge(200, false, 5, 0, 1, 1000, -1);
  // Twenty ticks pass with a kind that has no movement of its own, and x must still be 200.
  steps(*person, 20);
  EXPECT_EQ(person->x, 200);
}
