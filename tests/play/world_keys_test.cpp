#include "panel/panel_screen.h"
#include "play/skill_bar.h"
#include "support/world_test.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"

namespace {

struct WorldKeysTest : WorldTest {
  void holdFor(const std::string& key, int count) {
    hold(key);
    steps(count);
    release(key);
  }
};

}  // namespace

TEST_F(WorldKeysTest, WhoCanFlyRisesOnAndGlidesAside) {
  constexpr int high = 150, rise = 40, glide = 30;
  for (const bool canFly : {false, true}) {
    SCOPED_TRACE(canFly);
    own.canFly = canFly;
    asked();
    holdFor("up", rise);
    EXPECT_EQ(own.y < GROUND - high, canFly);
    if (canFly) EXPECT_FALSE(asked().empty()) << "the server hears of a long way up";
    const int x = own.x;
    holdFor("right", glide);
    EXPECT_EQ(own.state == CharState::Fly, canFly);
    EXPECT_GT(own.x, x + 2 * TILE);
  }
  const int gliding = own.y;
  holdFor("up", 10);
  EXPECT_LT(own.y, gliding);
}

TEST_F(WorldKeysTest, F1SendsWhatIsTyped) {
  press("r");
  type("xin");
  press("f1");
  EXPECT_EQ(asked(), Lines{"chat text=\"xin\""});
  EXPECT_FALSE(ChatTextField::instance().isShown || PanelScreen::instance().isShown);
}

TEST_F(WorldKeysTest, F2PointsAtTheNextThing) {
  learnSkill(0);
  const MobPtr near = addMob(own.x + 20), next = addMob(own.x + 40);
  steps(4);
  ASSERT_EQ(own.focus.mob.lock(), near);
  press("f2");
  EXPECT_EQ(own.focus.mob.lock(), next);
}

TEST_F(WorldKeysTest, OneAndThreeLeadAsideWhileTheyUseNoSkill) {
  holdFor("right", 6);
  ASSERT_EQ(own.state, CharState::Run);
  const int x = own.x;
  holdFor("1", 8);
  EXPECT_LT(own.y, GROUND);
  EXPECT_LT(own.x, x);
  for (const bool usesSkill : {false, true}) {
    world.skillBar.keySkills[2] = usesSkill ? learnSkill(0) : nullptr;
    steps(60);
    press("up");
    own.direction = -1;
    holdFor("3", 2);
    EXPECT_EQ(own.direction, usesSkill ? -1 : 1);
  }
}
