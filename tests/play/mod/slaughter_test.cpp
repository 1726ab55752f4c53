// Whom the automatic fight goes for, and how it gets there.

#include <algorithm>

#include "automation/mod_settings.h"
#include "net/item_type.h"
#include "net/requests/open_orders.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "net/task_id.h"
#include "support/world_test.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"

namespace {

// A world in which the automation is on and one skill lies in the first slot. Picking up is off,
// so that a test which needs it has to ask for it. What the fight does is read from the requests
// sent, from the focus and from the ki.
struct SlaughterTest : WorldTest {
  SlaughterTest() {
    settings.automationActive = true;
    settings.autoPickUp = false;
    // The skill goes into both bars, so it is found whichever of them is in use.
    skill = SkillBar::instance().touchSkills[0] = SkillBar::instance().keySkills[0] = learnSkill(0);
  }
  // Reading the requests also empties them, so each call counts the blows since the last reading.
  // A test that wants to know more about the same stretch must read once and search the result, as
  // is done for the full bag.
  int64_t countBlows() {
    return std::ranges::count_if(asked(), [](const auto& line) { return line.starts_with("attack"); });
  }

  ModSettings& settings = ModSettings::instance();
  Skill* skill;
};

}  // namespace

TEST_F(SlaughterTest, TheNearestMobIsStruckWithAPauseAfterEachBlow) {
  // The nearest is added second of three, so neither the first nor the last in the list can pass
  // for it.
  addMob(own.x + 300);
  const MobPtr nearest = addMob(own.x - 30);
  addMob(own.x + 200);
  settings.slaughterMobs = true;
  // Twenty steps are 0.4 seconds, that is 20 ms a step; four blows in them make about one in five
  // steps.
  steps(20);
  EXPECT_EQ(own.focus.mob.lock(), nearest);
  EXPECT_EQ(countBlows(), 4) << "in four tenths of a second";
}

TEST_F(SlaughterTest, TheFightGoesOnUnderALetter) {
  addMob(own.x - 30);
  settings.slaughterMobs = true;
  hear(practice::Packet(ServerCommand::NPC_POPUP).int16(0).text("Thư của Mây").byte(0));
  steps(20);
  EXPECT_TRUE(isPainted("Thư của Mây"));
  EXPECT_GT(countBlows(), 0);
}

TEST_F(SlaughterTest, FromAPlatformTheWayLeadsOverItsNearerEnd) {
  constexpr int width = 40, platform = 5, left = 10, right = 20;
  constexpr int beyondLeft = left - 1, beyondRight = right + 2;
  // With either of these on, the character would not need to walk round the end of the platform.
  settings.teleportToTarget = settings.crossTerrain = false;
  settings.slaughterMobs = true;
  // From column 12 the left end at 10 is nearer than the right one at 20, so the way leads to 9;
  // from 18 it leads to 22, although the mob is at 15. An end that touches the edge of the map
  // offers no way down, which leaves the other one however far it is. If the platform fills the
  // whole width, the target is the column of the mob, 25.
  const struct {
    int from, to, own, mob;
    int way;  // the column that it leads to
  } platforms[] = {{left, right, left + 2, left + 5, beyondLeft},
                   {left, right, right - 2, left + 5, beyondRight},
                   {0, right, 3, 8, beyondRight},
                   {left, width - 1, width - 4, width - 8, beyondLeft},
                   {0, width - 1, 20, 25, 25}};
  for (const auto& [from, to, ownColumn, mobColumn, way] : platforms) {
    SCOPED_TRACE(std::to_string(from) + " to " + std::to_string(to) + " from " + std::to_string(ownColumn));
    // Nine rows of air, of which row 5 gets the platform with both its ends included: 10 to 20 are
    // 11 tiles. The resize below adds solid rows from 9 to 19 and leaves the first nine alone.
    std::vector<std::string> rows(9, std::string(width, '.'));
    rows[platform].replace(from, to - from + 1, to - from + 1, '=');
    rows.resize(20, std::string(width, '='));
    showTextMap(rows);
    things.mobs.clear();
    own.focus.clear();
    // A target left from the last round would end the wait at once and be taken for the new one.
    own.dropMoveTarget();
    own.x = ownColumn * TILE + TILE / 2;
    own.y = platform * TILE;
    own.vx = own.vy = 0;
    own.state = CharState::Stand;
    addMob(mobColumn * TILE);
    ASSERT_TRUE(waitUntil([&] { return own.moveTarget != nullptr; }));
    EXPECT_EQ(own.moveTarget->x / TILE, way);
  }
}

TEST_F(SlaughterTest, ASkillThatStrikesNobodyIsCastBesideTheMob) {
  SkillBar::instance().touchSkills[0] = SkillBar::instance().keySkills[0] = learnSkill(SkillId::FLASH);
  // The kind is set through the current skill, which has to be the one just learned.
  own.currentSkill->tmpl->kind = SkillKind::AT_ONCE;
  addMob(own.x + 30);
  settings.slaughterMobs = true;
  steps(10);
  EXPECT_TRUE(std::ranges::count(asked(), "skillState state=0"));
}

TEST_F(SlaughterTest, WhoHasRecoveredFightsOn) {
  Skill* const restores = SkillBar::instance().touchSkills[1] = SkillBar::instance().keySkills[1] =
      learnSkill(SkillId::RECHARGE);
  restores->tmpl->kind = SkillKind::AT_ONCE;
  restores->cooldown = 1000;  // the longest, so it comes first
  addMob(own.x + 30);
  own.autoAttackAllowed = own.autoAttackArmed = true;
  // The fight can be driven by the setting or by the leave of the server, and recovering has to
  // end in both cases.
  for (const bool isGranted : {false, true}) {
    SCOPED_TRACE(isGranted ? "as the server grants" : "slaughter");
    settings.slaughterMobs = !isGranted;
    own.mp = own.maxMp / 4;
    ASSERT_TRUE(stepsUntil([&] { return own.recharging; }));
    // Throws away the blows from before the recovery, so that the count below covers the recovery
    // alone.
    asked();
    steps(20);
    EXPECT_EQ(countBlows(), 0);
    own.mp = own.maxMp;
    // The skill is compared first, so the requests are not read, and thereby emptied, before the
    // right skill is back. Where the server grants the fight, the return of the skill is enough.
    const auto strikes = [&] { return own.currentSkill == skill && (isGranted || countBlows() > 0); };
    EXPECT_TRUE(waitUntil(strikes)) << "a mob may go on beating it";
    EXPECT_FALSE(own.recharging);
  }
}

TEST_F(SlaughterTest, ABossIsMetWhereItStandsEvenOnFoot) {
  settings.teleportToTarget = false;
  // Learned last and yet not to be used: the fight has to go back to the skill on the bar.
  learnSkill(2);  // on no slot of the bar
  const CharPtr boss = addChar(-500, own.x + 200);
  boss->hp = boss->maxHp = 100;
  boss->fightMode = FightMode::EVERYBODY;
  settings.slaughterChars = true;
  EXPECT_TRUE(waitUntil([&] { return own.focus.character.lock() == boss; }));
  EXPECT_NEAR(own.x, boss->x, 48);
  EXPECT_EQ(own.currentSkill, skill);
}

TEST_F(SlaughterTest, TheKeyForBossesLeadsOnToTheNextOne) {
  const CharPtr bosses[] = {addChar(-500, own.x + 100), addChar(-501, own.x + 200)};
  for (const CharPtr& boss : bosses) boss->hp = boss->maxHp = 100, boss->fightMode = FightMode::EVERYBODY;
  // The first press takes the nearer boss, the next one the other, and the third comes round to
  // the first again.
  for (const int next : {0, 1, 0}) {
    press("b");
    EXPECT_EQ(own.focus.character.lock(), bosses[next]);
  }
}

TEST_F(SlaughterTest, ABlowTakesItsKiUntilThereIsNone) {
  // From full ki three blows take 90 and leave 10, which is too little for a fourth, however many
  // steps follow.
  skill->manaCost = 30;
  addMob(own.x + 30);
  for (bool ModSettings::*const flag : {&ModSettings::slaughterMobs, &ModSettings::autoAttack}) {
    own.mp = own.maxMp;
    settings.*flag = true;
    steps(150);
    EXPECT_EQ(countBlows(), 3);
    EXPECT_EQ(own.mp, 10);
    // Filled up again, so that a lack of blows can come from the switch and not from a lack of ki.
    own.mp = own.maxMp;
    settings.*flag = false;
    steps(150);
    EXPECT_EQ(countBlows(), 0) << "it was switched off";
  }
}

TEST_F(SlaughterTest, TheStunnedAndTheSleepingNeitherStrikeNorStepAside) {
  // A price of 1 makes even a single blow visible in the ki.
  skill->manaCost = 1;
  const MobPtr mob = addMob(own.x + 10);
  for (const bool isAsleep : {false, true}) {
    SCOPED_TRACE(isAsleep);
    const int x = own.x = mob->x - 10;
    own.setFocus(mob);
    own.mp = own.maxMp;
    own.autoAttackAllowed = own.autoAttackArmed = true;
    own.isAsleep = isAsleep;
    if (!isAsleep) own.stun.start(100);
    // A blow by hand is tried before the automation is switched on, for both have to be held back.
    press("return");
    steps(50);
    settings.slaughterMobs = settings.autoAttack = true;
    steps(50);
    EXPECT_EQ(countBlows(), 0);
    EXPECT_EQ(own.mp, own.maxMp);
    EXPECT_EQ(own.x, x);
    // Both states are ended in either round. The blows that follow prove that it was the state,
    // and not the place or the focus, that held the fight back.
    own.isAsleep = false;
    own.endStun();
    steps(50);
    EXPECT_GT(countBlows(), 0);
    settings.slaughterMobs = settings.autoAttack = false;
  }
}

TEST_F(SlaughterTest, WithAFullBagItFightsOnAndTakesWhatNeedsNoSlot) {
  enum Thing { CAPE = 1, SEED = 27, GOLD = 28 };
  for (const auto& [id, type, stacks] :
       {std::tuple{CAPE, int{ItemType::SHIRT}, false}, {SEED, 27, true}, {GOLD, int{ItemType::GOLD}, false}})
    ItemTemplateTable::add(
        std::make_shared<ItemTemplate>(ItemTemplate{.id = id, .type = type, .stackable = stacks}));
  const auto seeds = std::make_shared<Item>();
  seeds->tmpl = ItemTemplateTable::get(SEED);
  // One slot with something in it makes the bag full.
  own.bagItems = {seeds};
  settings.autoPickUp = settings.slaughterMobs = true;
  addMob(own.x + 30);
  // Lays down one thing as the only one on the ground and tells whether it was asked for and
  // whether more than five blows fell meanwhile. An owner of -1 stands for nobody.
  const auto lie = [&](int id, int owner = -1) {
    things.items = {GroundItem::makePlaced(owner, id, id, own.x + 10, own.y, 0)};
    steps(100);
    const Lines lines = asked();
    return std::pair(
        std::ranges::count(lines, "pickItem itemId=" + std::to_string(id)) > 0,
        std::ranges::count_if(lines, [](const auto& line) { return line.starts_with("attack"); }) > 5);
  };
  EXPECT_EQ(lie(CAPE), std::pair(false, true));
  // The seed joins the stack that is already in the bag, and gold takes no slot; the cape would
  // need one of its own.
  for (const int id : {SEED, GOLD}) EXPECT_TRUE(lie(id).first) << id;
  EXPECT_FALSE(lie(GOLD, own.charId + 1).first) << "its owner comes for it";
  // The gold of the other player is still lying there. Once its time has passed it may be taken by
  // anybody.
  engine::skipTime(5000);
  steps(10);
  EXPECT_TRUE(std::ranges::count(asked(), "pickItem itemId=28")) << "or doesn't";
}

TEST_F(SlaughterTest, ItStrikesTheMobAndNotTheDiscipleBesideIt) {
  // In focus from the start and nearer than the mob, at 10 pixels against 30, so neither of these
  // may decide.
  own.focus.character = addChar(-1, own.x + 10);
  addMob(own.x + 30);
  settings.slaughterMobs = true;
  skill->tmpl->kind = SkillKind::AT_ONCE;
  steps(20);
  EXPECT_FALSE(own.focus.character);
}

TEST_F(SlaughterTest, ASkillThatCannotBeChosenYetIsLeftOut) {
  Skill* const better = SkillBar::instance().touchSkills[1] = SkillBar::instance().keySkills[1] =
      learnSkill(2);
  // With the longest cooldown it would come first, if the task allowed it.
  better->cooldown = 1000;
  own.currentSkill = skill;
  // One task short of the one that opens the choice. The skill has to stay unused, with 0 as its
  // last use, without stopping the fight.
  own.task->taskId = TaskId::SKILLS - 1;
  addMob(own.x + 30);
  settings.slaughterMobs = true;
  steps(20);
  EXPECT_GT(countBlows(), 0);
  EXPECT_EQ(better->lastUseTime, 0);
  own.task->taskId = TaskId::SKILLS;
  steps(20);
  EXPECT_GT(better->lastUseTime, 0);
}

TEST_F(SlaughterTest, OnceTheBossIsDeadNobodyElseIsStruck) {
  const CharPtr boss = addChar(-500, own.x + 30);
  boss->hp = boss->maxHp = 100;
  boss->fightMode = FightMode::EVERYBODY;
  settings.slaughterChars = true;
  skill->manaCost = 1;
  // The ki that is spent here proves that the boss was really being struck before it dies.
  steps(50);
  EXPECT_LT(own.mp, own.maxMp);
  // The mob stands where the boss stood, within reach, but fighting mobs has not been switched on.
  addMob(own.x + 30);
  boss->die(boss->x, boss->y);
  const int64_t left = own.mp;
  steps(300);
  EXPECT_EQ(own.mp, left);
}

TEST_F(SlaughterTest, NobodyIsToldToWaitForABeanThatIsEatenByItself) {
  const ItemPtr bean = std::make_shared<Item>();
  bean->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = 13, .type = ItemType::BEAN});
  own.bagItems = {bean};
  // So little life calls for the bean, while the fight goes on by leave of the server.
  own.hp = 1;
  addMob(own.x + 30);
  own.autoAttackAllowed = own.autoAttackArmed = true;
  steps(60);
  EXPECT_TRUE(std::ranges::any_of(asked(), [](const auto& line) { return line.starts_with("useItem"); }));
  EXPECT_FALSE(OpenOrders::instance().isWaitShown());
}

TEST_F(SlaughterTest, WithoutGemsNobodyAsksForANewLifeForEver) {
  // The refusal may come as a line or as a dialog. Either has to switch the setting off, which is
  // why each round sets it anew.
  for (const ServerCommand refusal : {ServerCommand::SERVER_INFO_LINE, ServerCommand::SERVER_DIALOG}) {
    settings.autoRevive = true;
    own.hp = 0;
    steps(60);
    EXPECT_TRUE(std::ranges::count(asked(), "reviveHere"));
    hear(practice::Packet(refusal).text("Bạn không đủ ngọc"));
    EXPECT_FALSE(settings.autoRevive);
  }
}
