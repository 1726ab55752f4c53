/*
 * Checks how the own character turns power into a level text, how a task without steps is applied,
 * and how a skill words its cooldown and progress. The tests write straight into the shared
 * character and tables, so no server is needed.
 */
#include "play/task_state.h"
#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"

namespace {

class CharRecordTest : public BareClientTest {
 protected:
  OwnChar& own = Char::getOwnChar();
};

}  // namespace

TEST_F(CharRecordTest, PowerGivesALevelAndHowFarItIs) {
  // Two equal thresholds make a level of no width: power 1000 skips it and lands in the later one.
  // There 1001 is 1 of the 2000 points up to 3000, or 0.05%.
  GameTables::instance().levelExp = {0, 1000, 1000, 3000};
  own.levelNames = {"Tân thủ", "Tập sự cấp 1", "Tập sự cấp 2", "Chiến binh vùng đất cấp 3"};
  const struct {
    int64_t power;
    const char* text;
  } cases[]{{-5, "Tân thủ+0.0%"},          {500, "Tân thủ+50.0%"},
            {1000, "Tập sự cấp 2+0.0%"},   {1001, "Tập sự cấp 2+0.05%"},
            {2999, "Tập sự cấp 2+99.95%"}, {int64_t{1} << 62, "Chiến binh vùng đất c3+100.0%"}};
  for (const auto& [power, text] : cases) {
    own.power = power;
    own.updateLevel();
    EXPECT_EQ(own.levelText(), text);
  }
  own.levelNames.clear();
  EXPECT_EQ(own.levelText(), "+100.0%") << "before the names are here";
}

TEST_F(CharRecordTest, ATaskWithoutStepsHasNoHint) {
  own.task = std::make_shared<Task>(Task{5, 3});
  applyTaskState(true);
  EXPECT_EQ(own.task->step, 0);
  EXPECT_TRUE(own.canFly);
}

TEST_F(CharRecordTest, ASkillTellsItsTimeAndItsProgress) {
  Skill skill;
  // Seconds lose their trailing zeros but keep inner ones, so 2500 gives 2.5 and 2050 gives 2.05.
  for (const auto& [millis, text] :
       {std::pair{3000, "3"}, {2500, "2.5"}, {2250, "2.25"}, {2050, "2.05"}, {500, "0.5"}}) {
    skill.cooldown = millis;
    EXPECT_EQ(skill.cooldownText(), text);
  }
  for (const auto& [tenths, text] : {std::pair{0, "0%"}, {125, "12.5%"}, {990, "99%"}, {1000, "MAX"}}) {
    skill.percentTenths = tenths;
    EXPECT_EQ(skill.percentText(), text);
  }
}
