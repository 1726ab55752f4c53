// What stands around the picture of the world.

#include "automation/boss_notices.h"
#include "net/server_command.h"
#include "panel/panel_screen.h"
#include "play/battle_info.h"
#include "play/scoreboard.h"
#include "play/status_bars.h"
#include "play/task_pointer.h"
#include "play/task_state.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "ui/game_canvas.h"
#include "world/map/waypoint.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill_bar.h"

namespace {

using practice::Packet;
// Checks what is drawn around the world and what the keys there do: skill bars, status bars, the
// plate of whoever is in focus, the list of players and the scoreboard. The tests set the player,
// the task or the map directly or let a packet do it, run a step or more so that it gets painted,
// and look for the text with isPainted. Requests are read with asked where the server has to learn
// of a choice. The fixture adds nothing of its own to WorldTest.
struct HudTest : WorldTest {};

}  // namespace

TEST_F(HudTest, SkillsLieWhereTheServerKeepsThem) {
  // The values are the template ids that the layouts carry; 0xFF marks a slot that stays empty.
  enum { PUNCH, WAVE, NONE = 0xFF };
  Skill* const punch = learnSkill(PUNCH);
  Skill* const wave = learnSkill(WAVE);
  // The order in which the skills fill a bar for which the server has no layout.
  own.skillSlots = {punch, wave};
  const auto keep = [](const char* bar, const Bytes& layout) {
    hear(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_SKILL_SLOTS).text(bar).block(layout));
  };
  const SkillBar& bar = SkillBar::instance();
  // Only the first three slots are compared; slots beyond them don't matter here.
  const auto begins = [](const SkillBar::Slots& slots, const SkillBar::Slots& expected) {
    return std::equal(slots.begin(), slots.begin() + 3, expected.begin());
  };
  // The bytes 1, 0xFF, 0 become wave, nothing, punch. The server knows this layout already, so
  // nothing may be sent back.
  keep("KSkill", {WAVE, NONE, PUNCH});
  EXPECT_TRUE(begins(bar.keySkills, {wave, nullptr, punch}));
  EXPECT_EQ(asked(), Lines{});
  // An empty layout means that the server has none: the bar is filled from skillSlots and then
  // saved.
  keep("OSkill", {});
  EXPECT_TRUE(begins(bar.touchSkills, {punch, wave, nullptr}));
  EXPECT_TRUE(asked().at(0).starts_with("saveSkillSlots")) << "it hears of the first layout";
  // The skill last in use comes as a layout of one byte. Where it is empty the first skill is
  // taken, and both times the server is told.
  for (const auto& [layout, skill] : {std::pair<Bytes, Skill*>{{WAVE}, wave}, {{}, punch}}) {
    keep("CSkill", layout);
    EXPECT_EQ(own.currentSkill, skill);
    EXPECT_EQ(asked(), Lines{"selectSkill skillTemplateId=" + std::to_string(skill->id)});
  }
}

TEST_F(HudTest, TheFirstTasksBringTheControlsLittleByLittle) {
  PanelScreen& panel = PanelScreen::instance();
  // The rows aren't in the order of play: step 5 of task 0 comes after task 2, so the menu has to
  // follow from the task given and not from what was shown before.
  constexpr struct {
    int task, step;
    bool hasBars, hasMenu, canFly;
    size_t tabs;
  } tasks[] = {{0, 2, false, false, false, 4}, {0, 4, true, false, false, 4}, {2, 0, true, true, false, 4},
               {0, 5, true, true, false, 4},   {3, 0, true, true, true, 4},   {12, 0, true, true, true, 5}};
  // Six steps, 0 to 5, because the table goes up to step 5.
  own.task->steps.assign(6, {.hint = "Ra đồng đi"});
  Skill* const punch = learnSkill(0);
  Skill* const wave = SkillBar::instance().keySkills[0] = learnSkill(1);
  TaskPointer::instance().mapStepDone3 = true;  // of another character
  for (const auto& [task, step, hasBars, hasMenu, canFly, tabs] : tasks) {
    SCOPED_TRACE(std::to_string(task) + ", " + std::to_string(step));
    own.task->taskId = task;
    own.task->step = step;
    applyTaskState(true);
    EXPECT_EQ(world.controlsEnabled, task > 0);
    EXPECT_EQ(StatusBars::view() != StatusBars::View::None, hasBars);
    EXPECT_EQ(own.canFly, canFly);
    // Set back in every round, so that a change to the wave can only come from the key.
    own.currentSkill = punch;
    press("1");
    EXPECT_EQ(own.currentSkill == wave, task > 1);
    press("f1");
    EXPECT_EQ(panel.isShown, hasMenu);
    // The tabs are counted only where the key has opened the panel.
    if (hasMenu) {
      EXPECT_EQ(panel.tabNames.size(), tabs);
    }
    // An open panel would make the next round's check of the menu meaningless.
    panel.hideNow();
  }
  EXPECT_FALSE(TaskPointer::instance().mapStepDone3);
  steps(20);
  EXPECT_TRUE(isPainted("Ra đồng đi"));
}

TEST_F(HudTest, ThePlateTellsWhatThePlayerLooksAt) {
  own.name = "Gió";
  // The power is painted with dots between the thousands: 7654321 reads "7.654.321".
  own.power = 7'654'321;
  steps(1);
  EXPECT_TRUE(isPainted("Gió") && isPainted("7.654.321"));
  const MobPtr mob = addMob(own.x + 40);
  // Mob and player get different numbers, so the text alone tells whose values the plate shows.
  mob->hp = mob->maxHp = 4321;
  own.setFocus(mob);
  steps(1);
  EXPECT_TRUE(isPainted("4.321"));
  const CharPtr other = addChar(5, own.x + 60);
  other->hp = other->maxHp = 8765;
  own.setFocus(other);
  steps(1);
  EXPECT_TRUE(isPainted("8.765"));
  // The gate spans 30 to both sides of the player, who thus stands in it.
  Waypoint::add(own.x - 30, GROUND - 50, own.x + 30, GROUND + 10, true, false, "Nhà");
  steps(60);  // until its name can be seen
  EXPECT_TRUE(isPainted(TextTable::instance().enterGate));
}

TEST_F(HudTest, ATapOnANameAtTheEdgeChoosesThatPlayer) {
  for (const int id : {5, 6}) addChar(id, own.x + 20 * id);
  // The first round is without a boss notice, the second with one. The names then stand elsewhere,
  // and the place where a tap counts has to move along with the painted text.
  for (const char* news : {"", "BOSS 9|Vua Cua vừa xuất hiện tại Làng Gió khu vực 2"}) {
    BossNotices::onServerNotice(news);  // its line stands above the names
    steps(1);
    for (const CharPtr& character : things.chars) {
      tap(character->name + " [0/0] - TĐ");
      EXPECT_EQ(own.focus.character.lock(), character) << news;
    }
  }
}

TEST_F(HudTest, ABattleShowsItsSidesAndItsTime) {
  enum News { BEGINS = 0, LIVES = 4, LASTS = 5 };
  constexpr int field = 1;
  TileMap::instance().mapId = field;
  // One second less is accepted too, since the clock may have gone on before the picture is
  // painted.
  const auto isRunning = [](int seconds) {
    return isPainted(std::to_string(seconds)) || isPainted(std::to_string(seconds - 1));
  };
  hear(Packet(ServerCommand::BATTLE_INFO, 0)
           .byte(BEGINS)
           .int16(field)
           .text("Đỏ")
           .text("Xanh")
           .int32(9)
           .int16(600)
           .byte(2));
  steps(1);
  EXPECT_TRUE(isPainted("Đỏ") && isPainted("Xanh") && isRunning(600));
  BattleInfo& battle = *Scoreboard::instance().battle;
  // With the start wiped out, 900 can be read only if the message starts the clock again and
  // doesn't merely change its length.
  battle.startTime = 0;
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(LASTS).int16(900));
  steps(1);
  EXPECT_TRUE(isRunning(900));
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(LIVES).byte(1).byte(2));
  EXPECT_EQ(std::pair(battle.leftMarks, battle.rightMarks), std::pair(1, 2));
  // The scoreboard belongs to the map named in the first message, so it has to vanish once the
  // player is elsewhere.
  TileMap::instance().mapId++;
  steps(1);
  EXPECT_FALSE(isPainted("Đỏ"));
}
