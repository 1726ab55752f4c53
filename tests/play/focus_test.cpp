// What Return does to the thing in focus.

#include <algorithm>

#include "automation/mod_settings.h"
#include "base/clock.h"
#include "net/fight_mode.h"
#include "net/item_type.h"
#include "net/mob_move.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/mob/mob_template.h"
#include "world/skill/skill_bar.h"

using enum ServerCommand;

namespace {

struct FocusTest : WorldTest {
  // What the server heard, without where the character stands and missing pictures.
  Lines heard() {
    // asked() empties the record, so a bare heard() serves to forget what was sent so far.
    Lines lines = asked();
    std::erase_if(lines, [](const std::string& line) {
      return line.starts_with("sendMove") || line.starts_with("requestImage");
    });
    return lines;
  }
};

}  // namespace

TEST_F(FocusTest, EachKindOfSkillIsUsedInItsOwnWay) {
  const MobPtr mob = addMob(own.x - 40);
  const std::string x = std::to_string(own.x), mobX = std::to_string(mob->x), y = std::to_string(GROUND);
  const struct {
    int id, kind;
    std::string request;
  } skills[] = {
      {SkillId::FLASH, SkillKind::AT_ONCE, "skillState state=0"},
      {SkillId::DAWN, SkillKind::AIMED,
       "useSpecialSkill direction=-1 skillId=24 targetX=" + mobX + " targetY=" + y + " x=" + x + " y=" + y},
      {SkillId::SPHERE, SkillKind::STRIKE, "skillState state=4"}};
  for (const auto& [id, kind, request] : skills) {
    SCOPED_TRACE(request);
    // The hero looks away from the mob on his left; direction=-1 in the aimed request shows that
    // he turned before using the skill.
    own.direction = 1;
    // The skill counts as the one used last, so a single press already uses it and doesn't go to
    // the change of skill.
    screen.focusActions.lastSkill = learnSkill(id);
    own.currentSkill->tmpl->kind = kind;
    own.setFocus(mob);
    press("return");
    steps(6);  // soon after another one it begins a row
    EXPECT_EQ(heard(), Lines{request});
    // A charge still running would carry over into the next skill.
    own.charge.end();
  }
}

TEST_F(FocusTest, ABlowIsStruckTowardItsTargetAndNotFromInsideIt) {
  constexpr int closest = 20;
  learnSkill(0)->manaCost = 1;
  const int x = own.x;
  // At a distance of 5 the hero stands inside his target and has to step back to at least 20; at
  // 40 he may stay where he is. He starts out facing the other way.
  for (const int away : {-40, -5, 5, 40}) {
    for (const bool isMob : {true, false}) {
      SCOPED_TRACE(std::to_string(away) + (isMob ? " mob" : " player"));
      things.mobs.clear();
      things.chars.clear();
      // The mob is there in the player's case too, at the same place, so the focus has to decide
      // who is meant.
      MapTargetPtr target = addMob(x + away);
      if (!isMob) {
        const CharPtr enemy = addChar(5, x + away);
        enemy->hp = enemy->maxHp = 100;
        enemy->fightMode = FightMode::EVERYBODY;
        target = enemy;
      }
      own.x = x;
      own.mp = 100;
      own.goesOnStriking = false;
      own.direction = away > 0 ? -1 : 1;
      own.setFocus(target);
      press("return");
      steps(6);
      // A blow costs 1 KI, so less KI is the sign that one was struck. Other tests here use the
      // same sign.
      EXPECT_LT(own.mp, 100);
      EXPECT_EQ(own.direction, away > 0 ? 1 : -1);
      EXPECT_GE(std::abs(target->targetX() - own.x), closest);
    }
  }
}

TEST_F(FocusTest, ATapOnTheMobInFocusGoesOnStriking) {
  learnSkill(0)->manaCost = 1;
  const MobPtr mob = addMob(own.x + 40);
  own.setFocus(mob);
  tapMap(mob->x, GROUND - 10);
  steps(30);
  // From 100 KI at 1 a blow, less than 98 means at least three blows from one tap.
  EXPECT_LT(own.mp, 98);

  ModSettings& settings = ModSettings::instance();
  settings.slaughterMobs = true;
  // The list names another kind of mob than the one in focus, so the tap is answered with a
  // message.
  settings.slaughterList = {mob->templateId + 1};
  tapMap(mob->x, GROUND - 10);
  EXPECT_TRUE(waitUntil([] { return isPainted(TextTable::instance().notInSlaughterList); }));
}

TEST_F(FocusTest, WhoStrikesAMobGoesOnThoughOthersBeginADuel) {
  learnSkill(0)->manaCost = 1;
  const MobPtr mob = addMob(own.x + 40);
  own.setFocus(mob);
  tapMap(mob->x, GROUND - 10);
  for (const int fighter : {5, 6}) {
    addChar(fighter, own.x - 100)->hp = 100;
    hear(practice::Packet(SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(fighter).byte(FightMode::DUEL));
  }
  own.mp = own.maxMp;
  steps(60);
  // KI was filled up after the duel began, so what is missing now was spent since then: at least
  // two blows.
  EXPECT_LT(own.mp, own.maxMp - 1);

  own.goesOnStriking = false;
  mob->state = MobState::Gone;
  // Ends the pause in which the focus stays as it is, so the next mob can be picked within the 4
  // steps. One press must then be enough to strike it.
  own.focus.pause = 0;
  const MobPtr next = addMob(own.x + 30);
  steps(4);
  own.mp = own.maxMp;
  press("return");
  steps(6);
  EXPECT_LT(own.mp, own.maxMp);
}

TEST_F(FocusTest, WhoFightsKeepsHisOpponentThoughOthersBeginADuel) {
  learnSkill(0);
  for (const int fighter : {5, 6, 7, 8, 9}) addChar(fighter, own.x - 100)->hp = 100;
  const CharPtr opponent = things.findChar(7), boss = addChar(-5, own.x + 40);
  boss->hp = 100;
  boss->fightMode = FightMode::EVERYBODY;
  const auto beginDuel = [](int one, int other) {
    engine::skipTime(3000);
    for (const int fighter : {one, other})
      hear(practice::Packet(SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(fighter).byte(FightMode::DUEL));
  };
  own.setFocus(boss);
  beginDuel(5, 6);
  EXPECT_EQ(own.focus.character.lock(), boss);
  // The server tells the two sides of a duel in separate messages. Whichever comes first, the
  // focus goes from the mob to the opponent, and the later duel of 8 and 9 must not move it.
  for (const bool isToldFirst : {true, false}) {
    own.fightMode = FightMode::PEACE;
    own.setFocus(addMob(own.x + 40));
    isToldFirst ? beginDuel(own.charId, 7) : beginDuel(7, own.charId);
    EXPECT_EQ(own.focus.character.lock(), opponent);
    beginDuel(8, 9);
    EXPECT_EQ(own.focus.character.lock(), opponent);
  }
}

TEST_F(FocusTest, TheDeadMakeWayForTheNextMobAndForNothingElse) {
  learnSkill(0);
  const MobPtr first = addMob(own.x + 20), next = addMob(own.x + 50);
  // The thing lies at the hero's feet, nearer than both mobs, and still must not be taken into
  // focus when they die.
  things.items = {GroundItem::makePlaced(own.charId, 9, 20, own.x, GROUND, 0)};
  own.setFocus(first);
  own.focus.pause = 200;  // as after a blow
  first->die();
  steps(2);
  EXPECT_EQ(own.focus.mob.lock(), next);
  next->die();
  steps(2);
  EXPECT_EQ(own.focus.item.lock(), nullptr);
}

TEST_F(FocusTest, WhoTakesAThingWithATapStrikesNobodyAfterwards) {
  learnSkill(0)->manaCost = 1;
  // Without this the thing could be picked up by itself, and the request would prove nothing about
  // the tap.
  ModSettings::instance().autoPickUp = false;
  things.items = {GroundItem::makePlaced(own.charId, 9, 20, own.x + 40, GROUND, 0)};
  own.setFocus(things.items.front());
  tapMap(own.x + 40, GROUND);
  EXPECT_EQ(heard(), Lines{"pickItem itemId=9"});
  things.items.clear();
  const MobPtr mob = addMob(own.x + 30);
  steps(60);
  // The mob comes into focus on its own, but full KI shows that the earlier tap did not turn into
  // striking.
  EXPECT_EQ(own.focus.mob.lock(), mob);
  EXPECT_EQ(own.mp, own.maxMp);
}

TEST_F(FocusTest, WhoIsRevivedOrComesToANewMapStrikesNobodyByItself) {
  learnSkill(0)->manaCost = 1;
  const MobPtr mob = addMob(own.x + 40);
  for (const bool isRevived : {false, true}) {
    SCOPED_TRACE(isRevived);
    // Two presses begin a row of blows, which has to be running before the death or the new map
    // can end it.
    own.setFocus(mob);
    press("return");
    press("return");
    steps(30);
    EXPECT_LT(own.mp, 98);
    if (isRevived) {
      own.die(own.x, GROUND);
      steps(30);
      own.revive();
    } else {
      own.enterMap();
      // Filled by hand here; after a revival the KI is expected to be full already.
      own.mp = own.maxMp;
    }
    own.setFocus(mob);
    steps(30);
    EXPECT_EQ(own.mp, own.maxMp);
  }
}

TEST_F(FocusTest, TheSkillThatTakesThingsTakesWhatLiesInTheFocus) {
  constexpr int takes = 6, thing = 9;
  learnSkill(takes);
  ModSettings::instance().autoPickUp = false;
  things.items = {GroundItem::makePlaced(own.charId, thing, 20, own.x + 10, GROUND, 0)};
  own.setFocus(things.items.front());
  press("return");
  EXPECT_EQ(heard(), Lines{"pickItem itemId=9"});
}

TEST_F(FocusTest, ABossThatWaitsIsLeftAlone) {
  constexpr int bossKind = 70;
  learnSkill(0);
  Mob::Record record;
  record.templateId = bossKind;
  record.hp = record.maxHp = 50;
  record.x = own.x + 100;
  record.y = GROUND;
  const MobPtr boss = Mob::createMapMob(record);
  things.mobs.push_back(boss);
  boss->state = MobState::Settle;
  own.setFocus(boss);
  // Gives the hero a way to go, so that the check below shows it being dropped together with the
  // focus.
  own.moveTo(boss->x, GROUND);
  heard();
  screen.focusActions.fire(false);
  EXPECT_FALSE(own.focus.mob || own.moveTarget);
  EXPECT_EQ(heard(), Lines{});
}

TEST_F(FocusTest, EachBossIsStruckAtCloseRange) {
  learnSkill(0)->manaCost = 1;
  own.currentSkill->rangeX = own.currentSkill->rangeY = 40;
  const int x = own.x;
  for (const int kind : {70, 71, 72}) {
    SCOPED_TRACE(kind);
    Mob::Record record;
    record.templateId = kind;
    record.hp = record.maxHp = 50;
    record.x = x + 30;
    record.y = GROUND;
    // A boss on the move can be struck, unlike one that is settling. At 30 away with a range of 40
    // the blow reaches it.
    record.state = MobState::Move;
    things.mobs = {Mob::createMapMob(record)};
    own.x = x;
    own.mp = 100;
    own.setFocus(things.mobs.front());
    press("return");
    steps(60);
    EXPECT_LT(own.mp, 100);
  }
}

TEST_F(FocusTest, AFlyingMobIsMetInTheAir) {
  learnSkill(0);
  // Makes room first, since writing to entry 1 of a shorter vector would be out of bounds.
  Mob::shared().mobTemplates.resize(2);
  Mob::shared().mobTemplates[1].moveKind = MobMove::FLIES;
  const MobPtr bird = addMob(own.x + 10);
  bird->y = GROUND - 50;
  own.setFocus(bird);
  press("return");
  ASSERT_TRUE(own.moveTarget);
  // y grows downward, so a smaller value is higher: the hero aims for a point more than 20 above
  // the ground.
  EXPECT_LT(own.moveTarget->y, GROUND - 20);
}

TEST_F(FocusTest, WhoIsOutOfReachIsWalkedUpToAndStruck) {
  learnSkill(0)->manaCost = 1;
  const CharPtr enemy = addChar(5, own.x + 10 * TILE);
  enemy->hp = enemy->maxHp = 100;
  enemy->fightMode = FightMode::EVERYBODY;
  own.setFocus(enemy);
  press("return");
  steps(60);
  EXPECT_NEAR(own.x, enemy->x, own.currentSkill->rangeX);
  EXPECT_LT(own.mp, 100);
}

TEST_F(FocusTest, NobodyStrikesThroughACeiling) {
  constexpr int row = 6;
  learnSkill(0);
  const MobPtr mob = addMob(own.x + 20);
  mob->y = (row - 2) * TILE;
  TileMap& map = TileMap::instance();
  // Cells are stored row by row. The ceiling is put in row 6 of the hero's column, with the mob at
  // the height of row 4, above it.
  map.cells[row * map.width + own.x / TILE].flags = Ceiling;
  own.setFocus(mob);
  own.moveTo(own.x + TILE, own.y);
  // Both the way and the striking are set beforehand, so that finding them gone proves that fire()
  // ended them.
  own.goesOnStriking = true;
  screen.focusActions.fire(true);
  EXPECT_FALSE(own.moveTarget);
  EXPECT_FALSE(own.goesOnStriking);
}

TEST_F(FocusTest, ARareThingIsPickedUpWithAYes) {
  constexpr int rare = 673;
  const auto kind = std::make_shared<ItemTemplate>();
  kind->id = rare;
  const GroundItemPtr thing = GroundItem::makePlaced(own.charId, 9, 20, own.x + 10, GROUND, 0);
  thing->tmpl = kind;
  things.items = {thing};
  ModSettings::instance().autoPickUp = false;
  const TextTable& texts = TextTable::instance();
  // "No" comes first: the thing still lies there afterwards, and the second round must be able to
  // ask again.
  for (const bool isWanted : {false, true}) {
    own.setFocus(thing);
    press("return");
    steps(30);
    EXPECT_TRUE(isPainted(texts.confirmPickUp));
    tap(isWanted ? texts.captionYes : texts.captionNo);
    steps(20);
    EXPECT_FALSE(isPainted(texts.confirmPickUp));
    EXPECT_EQ(heard(), isWanted ? Lines{"pickItem itemId=673"} : Lines{});
  }
}

TEST_F(FocusTest, ASkillForNobodyDoesNotCostTheNextBlowItsFirstPress) {
  Skill* const heal = learnSkill(SkillId::HEAL);
  heal->tmpl->kind = SkillKind::FOR_OTHERS;
  Skill* const punch = learnSkill(0);
  punch->manaCost = 1;
  own.setFocus(addMob(own.x + 30));
  // Healing finds nobody to heal, as a mob is in focus. It must not count as the last skill used,
  // or the punch would be taken for a change of skill and its first press would strike nothing.
  for (Skill* const before : {static_cast<Skill*>(nullptr), punch}) {
    own.mp = own.maxMp;
    // Clears the cooldown and the running movement of the punch from the round before, either of
    // which could hold back the blow.
    punch->lastUseTime = 0;
    own.skillPlay.end();
    screen.focusActions.lastSkill = before;
    screen.focusActions.useSkill(heal);
    screen.focusActions.useSkill(punch);
    EXPECT_LT(own.mp, own.maxMp);
  }
}

TEST_F(FocusTest, ASkillForOthersIsChosenFromTheirMenu) {
  Skill* const skill = learnSkill(SkillId::HEAL);
  skill->tmpl->kind = SkillKind::FOR_OTHERS;
  skill->tmpl->name = "Trị thương";
  skill->manaCost = 1;
  own.charClass = std::make_shared<CharClass>(CharClass{0, "", {skill->tmpl}});
  own.skills = {skill};
  // Another skill is current, so the choice from the menu has to switch to healing by itself.
  own.currentSkill = learnSkill(0);
  const CharPtr friendly = addChar(5, own.x + 30);
  friendly->hp = 1, friendly->maxHp = 100;
  own.setFocus(friendly);
  press("return");
  steps(30);
  heard();
  friendly->x += 100;
  steps(2);
  EXPECT_FALSE(screen.nearbyButton.command) << "too far away";
  friendly->x -= 100;
  steps(10);
  tapMap(friendly->x, GROUND - friendly->bodyHeight - 30);  // the button over the head
  EXPECT_EQ(heard(), (Lines{"viewPlayer charId=5", "requestPlayerActions charId=5"}));
  steps(30);
  tap("Trị thương");
  steps(20);
  EXPECT_EQ(own.currentSkill, skill);
  // 99 of 100 KI: healing was used exactly once.
  EXPECT_EQ(own.mp, 99);
}

TEST_F(FocusTest, ASkillThatWasNeverRaisedOrLacksKiIsToldInsteadOfUsed) {
  const MobPtr mob = addMob(own.x + 40);
  Skill* const skill = learnSkill(0);
  skill->manaCost = 10;
  skill->tmpl->maxLevel = 7;
  const TextTable& texts = TextTable::instance();
  // First the KI would do but the level is 0; then the level would do but 5 KI fall short of the
  // 10 needed. Neither may cost KI.
  for (const auto& [level, mp, told] :
       {std::tuple{0, 100, texts.skillNotLevelled}, {1, 5, texts.notEnoughKi}}) {
    skill->level = level;
    own.mp = mp;
    own.setFocus(mob);
    press("return");
    EXPECT_TRUE(waitUntil([&] { return isPainted(told); })) << told;
    EXPECT_EQ(own.mp, mp);
    canvas.endDlg();
  }
  own.goesOnStriking = true;
  steps(6);
  EXPECT_FALSE(own.goesOnStriking) << "nobody goes on without KI";
}

TEST_F(FocusTest, TheAutomaticFightGoesFromMobToMobWithTheBestSkill) {
  enum Kind { PUNCH = 0, BEST = 2, COOLING = 4, BY_HAND = SkillId::EXPLOSION };
  constexpr int turn = 25, bean = 13;
  // The fight prefers the ready skill with the longest cooldown. The one with 9000 is left to the
  // player and the one with 8000 was used just now, so the one with 5000 is chosen. The punch is
  // learned last and is therefore current at the start.
  for (const auto& [kind, cooldown] : {std::pair{BY_HAND, 9000}, {COOLING, 8000}, {BEST, 5000}, {PUNCH, 0}}) {
    Skill* const skill = learnSkill(kind);
    skill->cooldown = cooldown;
    skill->manaCost = 1;
    SkillBar::instance().touchSkills[kind / 2] = skill;
    if (kind == COOLING) skill->lastUseTime = Clock::currentTimeMillis();
  }
  const auto beans = std::make_shared<Item>();
  beans->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = bean, .type = ItemType::BEAN});
  own.bagItems = {beans};
  screen.focusActions.lastSkill = own.currentSkill;
  const MobPtr first = addMob(own.x + 30), next = addMob(own.x + 200);
  own.setFocus(first);
  press("return");
  steps(turn);
  EXPECT_EQ(own.currentSkill->id, PUNCH) << "the server has not allowed it";
  heard();
  Char::getOwnChar().autoAttackAllowed = true;
  steps(turn);
  EXPECT_EQ(heard().at(0), "selectSkill skillTemplateId=2");

  // Low HP calls for a bean, and the death of the first mob sends the hero 170 further on to the
  // next; both must happen in the same turn.
  own.hp = 20;
  first->hp = 0;
  steps(turn);
  EXPECT_EQ(own.focus.mob.lock(), next);
  EXPECT_NEAR(own.x, next->x, 30);
  // asked() and not heard(), which would drop the sendMove lines that are looked for here.
  const Lines lines = asked();
  EXPECT_TRUE(std::ranges::count(lines, "useItem action=0 index=-1 place=1 templateId=13"));
  const std::string move = "sendMove inAir=0 x=" + std::to_string(next->x);
  EXPECT_TRUE(std::ranges::any_of(lines, [&](const std::string& line) { return line.starts_with(move); }));

  first->state = next->state = MobState::Gone;
  // Takes away the wait between two beans, so that the silence can only come from the lack of
  // mobs.
  own.lastBeanTime = 0;
  steps(turn);
  EXPECT_EQ(heard(), Lines{}) << "no bean is wasted when nobody is left";
}
