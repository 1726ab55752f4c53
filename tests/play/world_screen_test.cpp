/*
 * Plays the world screen of the game client as a player and a server would: simulated keys, taps
 * and drags go in, packets are handed over, and the program advances in counted steps. The results
 * are read from the own character, the camera, the painted texts and the requests that reached the
 * server. The fixture supplies the character, the map things and the helpers, so a test first
 * places people or mobs, then acts, then lets enough steps pass for the effect to show. Reading
 * the requests through sent or asked also uses them up, so a second reading tells only what came
 * since. Many settings live in shared instances, which tests change directly before they act.
 */
#include "play/world_screen.h"
#include "net/item_type.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "play/task_state.h"
#include "play/top_ticker.h"

#include "automation/mod_settings.h"
#include "base/byte_writer.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/info_ticker.h"
#include "play/timed_prompt.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/menu.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/effects/effect_list.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map/transport.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/painted_box.h"
#include "world/player_options.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"
#include "world/skill/skill_bar.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/private_chat.h"
#include "world/tasks/task.h"

namespace {

using WorldScreenTest = WorldTest;

TEST_F(WorldScreenTest, ArrowKeysRunJumpAndStop) {
  const int x = own.x;
  // One event object serves for both halves of the key stroke: its kind is switched to keyUp
  // later. Between the two the key counts as held, so the ten steps in between are ten steps of
  // running.
  engine::InputEvent key{engine::InputEvent::Kind::keyDown};
  key.key = "right";
  engine::stepProgram(program, 1, {key});
  steps(10);
  EXPECT_EQ(own.state, CharState::Run);
  EXPECT_GT(own.x, x);
  key.kind = engine::InputEvent::Kind::keyUp;
  engine::stepProgram(program, 1, {key});
  steps(10);
  EXPECT_EQ(own.state, CharState::Stand);
  press("up");
  // Heights grow downwards, so a jump makes y smaller than GROUND. Three steps find the character
  // still in the air, and sixty more give it time to land exactly on the ground line.
  steps(3);
  EXPECT_LT(own.y, GROUND);
  steps(60);
  EXPECT_EQ(own.y, GROUND);
}

TEST_F(WorldScreenTest, ATapOnTheGroundWalksThere) {
  const int x = own.x + 3 * TILE, cameraX = camera.x;
  tapMap(x, GROUND - 5);
  steps(60);
  EXPECT_NEAR(own.x, x, TILE / 2);
  EXPECT_NEAR(camera.x - cameraX, 3 * TILE, TILE) << "the picture comes along";
  EXPECT_EQ(own.moveTarget, nullptr);

  // Both flags are set by hand, as if a fight were going on, so that the tap on the ground has
  // something to end.
  own.goesOnStriking = true;
  own.autoAttackArmed = true;
  // Ten tiles are too far to walk in ten steps. The move target must therefore still exist when
  // the left key comes, or the last check would prove nothing about the key.
  tapMap(x + 10 * TILE, GROUND - 5);
  steps(10);
  EXPECT_TRUE(!own.goesOnStriking && !own.autoAttackArmed) << "the fight is over";
  ASSERT_TRUE(own.moveTarget);
  press("left");
  EXPECT_FALSE(own.moveTarget);
}

TEST_F(WorldScreenTest, AQuickTapOnSomethingElseChoosesIt) {
  learnSkill(0);
  // The mobs stand 40 and 160 to the right, and each is tapped in turn. The second tap must
  // replace a focus that is already held, not just fill an empty one.
  const MobPtr first = addMob(own.x + 40), second = addMob(own.x + 160);
  for (const MobPtr& mob : {first, second}) {
    tapMap(mob->x, GROUND - 10);
    steps(1);
    EXPECT_EQ(own.focus.mob.lock(), mob);
  }
  const CharPtr other = addChar(5, own.x - 100);
  const NpcPtr villager = std::make_shared<NpcChar>(0, CharState::Stand, other->x - 30, GROUND, 0, 0);
  villager->tmpl = std::make_shared<NpcTemplate>();
  things.npcs.push_back(villager);
  // This player shares the villager's column, so the later tap hits both of them. The check
  // expects the villager to win.
  addChar(6, villager->x);  // in front of her
  steps(20);
  tapMap(other->x, GROUND - 10);
  EXPECT_EQ(own.focus.character.lock(), other);
  steps(20);
  tapMap(villager->x, GROUND - 10);
  EXPECT_EQ(own.focus.npc.lock(), villager);
}

TEST_F(WorldScreenTest, TapsAtTheEndOfAMapLeaveTheCharacterOnTheGroundAndInThePicture) {
  own.x = 4 * TILE;
  // The character was moved by assignment, so the camera has to enter the map anew and the buttons
  // have to be placed again. Otherwise the taps would be worked out from a picture that still
  // belongs to the old position.
  Camera::instance().enterMap(-1, -1);
  WorldScreen::shared().buttons.place();
  // The tapped column is read from the camera in each round because the picture moves along with
  // the character. Eight rounds of 60 steps bring it from four tiles to less than two, close to
  // the left end, where it could be pushed out of the map or the picture.
  for (int i = 0; i < 8; i++) {
    tapMap(camera.x + 5, GROUND + 12);
    steps(60);
  }
  EXPECT_EQ(own.y, GROUND);
  EXPECT_TRUE(camera.showsColumn(own.x));
  EXPECT_FALSE(own.moveTarget);
  EXPECT_LT(own.x, 2 * TILE);
}

TEST_F(WorldScreenTest, TheStickSteersUntilTheFingerIsLifted) {
  PlayerOptions::instance().hasStick = true;
  WorldScreen::shared().buttons.layout();
  // Raw events are given in pixels of the window, while the test counts in units of the canvas,
  // hence the factor zoom. With a zoom of 2 the point 120, 200 is sent as 240, 400. Two steps
  // follow so that the screen takes the event in.
  const auto finger = [this](engine::InputEvent::Kind kind, int x, int y) {
    engine::InputEvent event{kind};
    event.x = x * program.zoom();
    event.y = y * program.zoom();
    engine::stepProgram(program, 0, {event});
    steps(2);
  };
  constexpr int x = 120, y = 200, far = 110;  // to the right it leaves the stick's zone
  const struct {
    const char* way;
    int dx, dy;
  } ways[] = {{"right", far, 0},
              {"left", -far, 0},
              {"up", 0, -far},
              {"up to the right", far, -far},
              {"right and a little down", 100, 60}};
  for (const auto& [way, dx, dy] : ways) {
    SCOPED_TRACE(way);
    const int fromX = own.x;
    finger(engine::InputEvent::Kind::pointerDown, x, y);
    finger(engine::InputEvent::Kind::pointerMove, x + dx, y + dy);
    steps(8);
    // Each side yields -1, 0 or 1, the direction walked and the direction pulled. For "up" dx is
    // 0, so the character must not have moved sideways by even one unit.
    EXPECT_EQ((own.x > fromX) - (own.x < fromX), (dx > 0) - (dx < 0));
    const AnalogStick& stick = *world.buttons.stick;
    // The knob has to follow the finger by more than 9 to the right or upwards. The row with 100
    // and 60 pulls downwards, so its second value must be false: a slightly low thumb still means
    // running and must not become a jump.
    EXPECT_EQ(std::pair(stick.knobX - stick.baseX > 9, stick.knobY - stick.baseY < -9),
              std::pair(dx > 0, dy < 0));
    EXPECT_EQ(own.y < GROUND, dy < 0);
    finger(engine::InputEvent::Kind::pointerUp, x + dx, y + dy);
    EXPECT_FALSE(own.moveTarget) << "lifting the finger is no tap on the ground";
    steps(60);
    EXPECT_EQ(own.state, CharState::Stand);
  }
  finger(engine::InputEvent::Kind::pointerDown, x, y);
  // The finger is 29 from the base, just one more than the knob can travel, so the limit is tested
  // at its very edge.
  finger(engine::InputEvent::Kind::pointerMove, x + 29, y);
  EXPECT_EQ(world.buttons.stick->knobX - world.buttons.stick->baseX, 28) << "the knob goes as far as it can";
  finger(engine::InputEvent::Kind::pointerUp, x + 29, y);
  steps(60);
  // This is the column 230, outside the zone of the stick, and the stick has been let go before.
  // The same spot was reached earlier by a pull that began inside the zone, and there it did not
  // count as a tap.
  tap(x + far, y);
  steps(1);
  EXPECT_TRUE(own.moveTarget) << "a tap beside the stick is one";
}

TEST_F(WorldScreenTest, TheButtonsBesideTheStickChooseAMobAndGoForIt) {
  PlayerOptions::instance().hasStick = true;
  WorldScreen::shared().buttons.layout();
  learnSkill(0);
  // The nearer mob already has the focus, so the pick button must pass on to the one at 200. The
  // attack button then has to close that gap to less than 100 within 50 steps.
  own.focus.mob = addMob(own.x + 20);
  const MobPtr next = addMob(own.x + 200);
  tap(world.buttons.pickX + 15, world.buttons.pickY + 15);
  EXPECT_EQ(own.focus.mob.lock(), next);
  tap(world.buttons.attackX + 15, world.buttons.attackY + 15);
  steps(50);
  EXPECT_LT(next->x - own.x, 100);
}

TEST_F(WorldScreenTest, ReturnWalksUpToAPlayer) {
  const CharPtr other = addChar(2, own.x + 10 * TILE);
  // Tab puts the focus on the only other player, and return then acts on that focus. The walk
  // starts ten tiles away and has to end within 60 units.
  press("tab");
  press("return");
  steps(80);
  EXPECT_LT(std::abs(own.x - other->x), 60);
}

TEST_F(WorldScreenTest, AWeakDiscipleIsGivenABeanWhileThereAreSome) {
  ModSettings& settings = ModSettings::instance();
  settings.automationActive = settings.beanForDisciple = settings.discipleInfo = true;
  own.hasDisciple = true;
  Char& disciple = Char::getCompanion();
  // Everything but hp is full, so the 10 of 100 hp are the only reason for a bean. Two steps run
  // with the disciple still weak, yet just one request may go out.
  disciple.maxHp = disciple.mp = disciple.maxMp = disciple.stamina = disciple.staminaMax = 100;
  disciple.hp = 10;
  const auto bean = std::make_shared<Item>();
  bean->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = 13, .type = ItemType::BEAN});
  own.bagItems = {bean};
  steps(2);
  EXPECT_EQ(std::ranges::count(asked(), "useItem action=0 index=-1 place=1 templateId=13"), 1);
  own.bagItems.clear();
  // A bean has just been asked for. Clearing its time lifts the pause between two beans, so that
  // the empty bag is what answers the key and not the pause.
  own.lastBeanTime = 0;
  press("space");
  steps(20);
  EXPECT_TRUE(isPainted(TextTable::instance().outOfBeans));
}

TEST_F(WorldScreenTest, NobodyEatsTwoBeansAtOnce) {
  const auto bean = std::make_shared<Item>();
  const auto kind = std::make_shared<ItemTemplate>();
  kind->id = 13, kind->type = ItemType::BEAN;
  bean->tmpl = kind;
  own.bagItems = {bean};
  // The button and the space key are two ways to the same request. The tap sends it once, and the
  // key right after it must add nothing while the server has not yet answered.
  tap(world.buttons.beanX + 15, world.buttons.beanY + 15);
  steps(1);
  const std::string eats = "useItem action=0 index=-1 place=1 templateId=13";
  EXPECT_EQ(std::ranges::count(sent(), eats), 1);
  press("space");
  EXPECT_EQ(std::ranges::count(sent(), eats), 0);

  // The bag is set to 78 and the packet ends in 77, so the painted count must come from the
  // answer. That answer shows that the first bean is gone, but it does not end the pause before
  // the next one.
  bean->quantity = 78;
  hear(ServerCommand::BAG_LIST, {2, 0, 0, 0, 0, 77});  // one has gone
  steps(1);
  EXPECT_TRUE(isPainted("77"));
  press("space");
  EXPECT_EQ(std::ranges::count(sent(), eats), 0) << "it has hardly swallowed that";
}

TEST_F(WorldScreenTest, WhoHoldsSomebodyCanWalkAway) {
  const CharPtr held = addChar(5, own.x + 50);
  held->hp = held->maxHp = 100;
  const auto byKey = [&] {
    hold("right");
    steps(10);
    release("right");
  };
  const auto byTap = [&] {
    tapMap(own.x + 200, GROUND - 5);
    steps(20);
  };
  // The two lambdas have different types, so both are wrapped in std::function to share one list.
  // The hold is tied anew in each round, since walking away is expected to have ended the last
  // one.
  for (const std::function<void()>& walk : {std::function<void()>(byKey), std::function<void()>(byTap)}) {
    const int x = own.x;
    own.tieUp(held);
    walk();
    EXPECT_GT(own.x, x);
    steps(20);
  }
}

TEST_F(WorldScreenTest, WhoRunsIntoAGateIsKnownToStandThere) {
  const int gateX = own.x + 70;
  Waypoint::add(gateX, GROUND - 50, gateX + 40, GROUND + 10, false, false, "Rừng");
  hold("right");
  EXPECT_TRUE(waitUntil([] { return Char::getOwnChar().exitRequested; }));
  const Lines lines = asked();
  // The next line reads the last but one entry. With fewer than two entries the unsigned index
  // would wrap around, so the test stops here in that case.
  ASSERT_GE(lines.size(), 2u);
  // The order matters: the position is reported immediately before the request to leave, with the
  // x at which the character now stands, so the server can see that it is at the gate.
  EXPECT_TRUE(lines[lines.size() - 2].starts_with("sendMove inAir=0 x=" + std::to_string(own.x)));
  EXPECT_EQ(lines.back(), "requestGateChange");
}

TEST_F(WorldScreenTest, ReturnOpensTheDoorAtTheFeet) {
  for (const auto& [isHome, asks] :
       {std::pair{false, "requestGateChange"}, {true, "requestGateChangeSpecial"}}) {
    // The second round puts its door on the same spot. Without clearing the gates the ordinary
    // door of the first round would still be there and could answer in place of the home door.
    TileMap::instance().gates.clear();
    Waypoint::add(own.x - 30, GROUND - 50, own.x + 30, GROUND + 10, true, isHome, "Nhà");
    const auto timesAsked = [&] {
      // Return is pressed twice, and even at an open door only one request is expected from both.
      // The second press may also switch on continued striking, which is cleared so that it does
      // not reach into the next check.
      press("return");
      press("return");
      own.goesOnStriking = false;
      return std::ranges::count(asked(), asks);
    };
    steps(36);
    EXPECT_EQ(timesAsked(), 0) << "who has just come in doesn't want to go back";
    steps(20);  // until its name can be seen
    // A boss here is a player object with a negative id that fights everybody, while a mob is
    // another type. Both are turned into MapTargetPtr so that one loop can show that either kind
    // of foe holds the door shut.
    const CharPtr boss = addChar(-20, own.x + 100);
    boss->hp = boss->maxHp = 100;
    boss->fightMode = FightMode::EVERYBODY;
    for (const MapTargetPtr& foe : {MapTargetPtr(boss), MapTargetPtr(addMob(own.x + 100))}) {
      own.setFocus(foe);
      EXPECT_EQ(timesAsked(), 0) << "who fights doesn't run away";
    }
    own.dropFocus();
    EXPECT_EQ(timesAsked(), 1);
    // Forgetting the open orders does not make the door ask again: the character is still waiting
    // to be taken to a map. The RESET_POINT packet ends this wait and frees the next round to ask.
    OpenOrders::instance() = {};
    EXPECT_EQ(timesAsked(), 0) << "the map may still come";
    hear(practice::Packet(ServerCommand::RESET_POINT).int16(own.x).int16(own.y));  // it is closed
  }
}

TEST_F(WorldScreenTest, ATapOnTheNameOfADoorLeadsThroughIt) {
  const int x = own.x;
  // The doors lie equally far to both sides, from 50 to 90 units away. Distance therefore cannot
  // decide, and only the tapped name leads to the right one.
  Waypoint::add(x - 90, GROUND - 50, x - 50, GROUND + 10, true, false, "Rừng");
  Waypoint::add(x + 50, GROUND - 50, x + 90, GROUND + 10, true, false, "Nhà");
  tap("Nhà");
  ASSERT_TRUE(waitUntil([] { return Char::getOwnChar().exitRequested; }));
  EXPECT_GT(own.x, x) << "not through the other one";
  EXPECT_EQ(asked().back(), "requestGateChange");
}

TEST_F(WorldScreenTest, APrivateMessageIsListedAndOpensByATapOrAKey) {
  PanelScreen& panel = PanelScreen::instance();
  press("y");
  EXPECT_FALSE(panel.isShown) << "nothing has come yet";
  for (const bool byKey : {true, false}) {
    // The panel is left on another page first. When the message opens, the page must change to the
    // messages, which the check of the type would not show if the panel were there already.
    panel.open(PanelScreen::TYPE_CHARACTER);
    InfoTicker::chat().addPrivate("|5|Đi câu không?", addChar(5, own.x), false);
    steps(40);
    EXPECT_GT(InfoTicker::chat().replyCommand->x, canvas.halfWidth)
        << "below the message, beside the buttons";
    EXPECT_LT(InfoTicker::chat().replyCommand->y, canvas.halfHeight);
    byKey ? press("y") : tap("Đi câu không?");
    steps(40);
    EXPECT_TRUE(panel.isShown && panel.type == PanelScreen::TYPE_MESSAGES);
    EXPECT_TRUE(isPainted("Đi câu không?"));
    panel.hideNow();
  }
}

TEST_F(WorldScreenTest, APrivateMessageIsAnsweredByItsButton) {
  InfoTicker::chat().addPrivate("|5|Đi câu không?", addChar(5, own.x), false);
  steps(60);
  SpeechLine& message = *InfoTicker::chat().bubble.current;
  const int left = message.barValue;
  // A tick of 0 makes the time since the last one enormous. The bar may still lose just 2 in ten
  // steps: a long gap counts as one tick and is not made up for at once.
  message.barTick = 0;  // that was long ago
  steps(10);
  EXPECT_EQ(message.barValue, left - 2) << "one for each tenth of a second";
  tap(TextTable::instance().captionChat);
  type("đi");
  press("return");
  EXPECT_EQ(asked(), Lines{"chatPlayer charId=5 text=\"đi\""});
}

TEST_F(WorldScreenTest, InADuelATapChoosesNobodyElse) {
  learnSkill(0);
  const CharPtr opponent = addChar(5, own.x + 50), bystander = addChar(6, own.x - 100);
  own.fightMode = opponent->fightMode = FightMode::DUEL;
  own.setFocus(opponent);
  tapMap(bystander->x, GROUND - 10);
  steps(2);
  // The focus stays on the opponent although the tap hit a player who could be chosen outside a
  // duel. The tap is not lost but counts as one on the ground behind the bystander.
  EXPECT_EQ(own.focus.character.lock(), opponent);
  EXPECT_TRUE(own.moveTarget) << "one walks there";
}

TEST_F(WorldScreenTest, TheServerHearsOfSkillsThatItPlays) {
  // Each row holds a skill and the states the server must hear, one for each press. RECHARGE has
  // two, so its first press reports state 1 and its second state 3, each after a selectSkill.
  const struct {
    int id;
    std::vector<int> states;  // told by one press after the other
  } skills[] = {{SkillId::FLASH, {0}},     {SkillId::RECHARGE, {1, 3}}, {SkillId::SUMMON, {8}},
                {SkillId::TRANSFORM, {6}}, {SkillId::SHIELD, {9}},      {SkillId::WHISTLE, {10}},
                {SkillId::EXPLOSION, {7}}};
  constexpr int tekkar = 2;
  own.race = tekkar;
  // Reading the requests empties them, so each call tells only what the last press caused. Moves
  // and other lines are dropped, which leaves the exact order of selecting and state to compare.
  const auto heard = [this] {
    Lines lines = asked();
    std::erase_if(lines, [](const std::string& line) {
      return !line.starts_with("skillState") && !line.starts_with("selectSkill");
    });
    return lines;
  };
  for (const auto& [id, told] : skills) {
    SCOPED_TRACE(id);
    Skill* const skill = SkillBar::instance().keySkills[0] = screen.focusActions.lastSkill = learnSkill(id);
    skill->tmpl->kind = SkillKind::AT_ONCE;
    skill->manaCost = 1;
    // The skill costs 1, so with 0 the press must send nothing at all, not even the selection.
    // With 100 there is enough for all presses of a row.
    own.mp = 0;
    press("1");
    EXPECT_EQ(heard(), Lines{}) << "without KI";
    own.mp = 100;
    for (const int state : told) {
      press("1");
      EXPECT_EQ(heard(), (Lines{"selectSkill skillTemplateId=" + std::to_string(id),
                                "skillState state=" + std::to_string(state)}));
    }
    // Without this a round could begin in the pose that the skill before it has left behind.
    own.transformPose = false;
  }
  // EXPLOSION is the last row, so its charge is still running here. A limit of -1 lies in the past
  // at once, and the end of the charge is reported as state 8 without another key.
  own.charge.limitMs = -1;  // its time is over
  steps(2);
  EXPECT_EQ(heard(), Lines{"skillState state=8"}) << "it bursts";
}

TEST_F(WorldScreenTest, ASecondSkillBringsTheBar) {
  SkillBar& bar = SkillBar::instance();
  bar.keySkills[0] = bar.touchSkills[0] = learnSkill(0);
  EXPECT_TRUE(bar.isHidden());
  bar.keySkills[1] = learnSkill(2);
  own.currentSkill = bar.keySkills[0];
  EXPECT_FALSE(bar.isHidden());
  tap(bar.slotX(1) + 10, bar.slotY(1) + 10);
  EXPECT_EQ(own.currentSkill, bar.keySkills[1]);
  EXPECT_EQ(std::ranges::count(asked(), "selectSkill skillTemplateId=2"), 1);
  // The test fills only slots 0 and 1. Where a slot is empty the bar must let the tap through, and
  // it becomes a walk on the map.
  tap(bar.slotX(3) + 10, bar.slotY(3) + 10);  // one sees the map there
  steps(1);
  EXPECT_TRUE(own.moveTarget);
}

TEST_F(WorldScreenTest, TheCompanionStandsInNobodysWay) {
  learnSkill(0)->manaCost = 1;
  // The companion carries the player's own id with the sign turned round. That is how this test
  // makes him the own disciple and not a stranger.
  const CharPtr disciple = addChar(-own.charId, own.x + 10);
  steps(4);
  EXPECT_FALSE(own.focus.character) << "there is nothing to do with him";
  // The kind of the current skill decides whether he is chosen by himself: a striking skill passes
  // him over, one for others takes him.
  own.currentSkill->tmpl->kind = SkillKind::FOR_OTHERS;
  steps(4);
  EXPECT_EQ(own.focus.character.lock(), disciple);

  own.currentSkill->tmpl->kind = SkillKind::STRIKE;
  own.setFocus(disciple);
  const MobPtr mob = addMob(own.x + 40);
  steps(4);
  EXPECT_EQ(own.focus.character.lock(), disciple) << "whom the player has chosen";
  // The first return only moves the focus from the disciple to the mob, which is why mp is still
  // 100 after 50 steps. The second return strikes, and the cost of 1 shows in mp.
  press("return");
  steps(50);
  EXPECT_EQ(own.focus.mob.lock(), mob);
  EXPECT_EQ(own.mp, 100);
  press("return");
  steps(6);
  EXPECT_LT(own.mp, 100);
}

TEST_F(WorldScreenTest, APersonOfTheListIsChosenAndThenVisited) {
  constexpr int firstRow = 77;
  const CharPtr other = addChar(5, own.x + 150);
  other->hp = other->maxHp = 100;
  steps(1);
  const int x = own.x;
  // The two values are where the character has to be after each tap. The first tap only chooses
  // the person, so x is unchanged; the second on the same row brings the character to that person.
  for (const int there : {x, other->x}) {
    tap(canvas.width - 40, firstRow);
    EXPECT_EQ(own.focus.character.lock(), other);
    EXPECT_EQ(own.x, there);
  }
  const CharPtr next = addChar(6, own.x + 100);
  steps(1);
  tap(canvas.width - 40, firstRow + 10);
  EXPECT_EQ(own.focus.character.lock(), next);
}

TEST_F(WorldScreenTest, TheOwnPetComesAlongAndIsNoTarget) {
  learnSkill(0);
  own.pet = Mob::createPet(Char::ownCharPtr(), 1, 50);
  things.mobs.push_back(own.pet);
  own.pet->x = own.x - 300;
  steps(40);
  EXPECT_FALSE(own.focus.mob);
  EXPECT_NEAR(own.pet->x, own.x, 60);
  // The pet was just found within 60 units, and the mob is put at 65. If distance alone decided,
  // the pet could be taken, so this shows that it is left out of the search.
  const MobPtr mob = addMob(own.x + 65);
  steps(4);
  EXPECT_EQ(own.focus.mob.lock(), mob);
}

TEST_F(WorldScreenTest, ABlowIsSeenAndTheDeadAreLeftAlone) {
  using practice::Packet;
  learnSkill(0);
  const MobPtr mob = addMob(own.x + 30), next = addMob(own.x + 50);
  own.setFocus(mob);
  // The first byte picks the mob by its place in the list, here the first one added. It has 40
  // left after losing 12, and the loss is what is painted over it.
  hear(Packet(ServerCommand::MOB_HP).byte(0).amount(40).amount(12).flag(false).byte(-1));
  steps(2);
  EXPECT_TRUE(isPainted("-12"));
  hear(Packet(ServerCommand::MOB_DIE).byte(0).amount(40).flag(false).byte(0));
  steps(6);
  EXPECT_EQ(own.focus.mob.lock(), next);
  steps(60);
  // The mob comes back with 50, and this must count as its full strength: the percentage is 100
  // again and not what was left by the blow.
  hear(Packet(ServerCommand::MOB_LIVE).byte(0).byte(0).byte(0).amount(50));
  EXPECT_EQ(mob->hpPercent, 100);
}

TEST_F(WorldScreenTest, WhatSomebodySaysStandsThereForAWhile) {
  addChar(5, own.x + 60)->say("Chào cả nhà");
  int seen = 0;
  steps(1);
  // The limit of 1000 steps makes a bubble that never goes fail the last check instead of keeping
  // the test running for ever. More than 50 steps are asked for so that the words can be read.
  for (constexpr int tooLong = 1000; seen < tooLong && isPainted("Chào cả nhà"); seen++) steps(1);
  EXPECT_GT(seen, 50);
  EXPECT_LT(seen, 1000);
}

TEST_F(WorldScreenTest, AMobInThePictureCanBeAttackedWhereverTheCharacterStands) {
  learnSkill(0);
  own.x = 60;
  Camera::instance().enterMap(-1, -1);
  WorldScreen::shared().buttons.place();
  // This column lies 20 units past the right edge of the picture. The mob at 200 can be seen and
  // is walked to, while the one out here must not set a move target.
  const int beyond = camera.x + camera.width + 20;
  for (const auto& [x, approaches] : {std::pair{200, true}, {beyond, false}}) {
    own.dropMoveTarget();
    own.focus.mob = addMob(x);
    screen.focusActions.fire(true);
    EXPECT_EQ(own.moveTarget != nullptr, approaches) << x;
  }
}

TEST_F(WorldScreenTest, AStrikeFromTooNearBeginsWithAStepBackThatTheServerKnows) {
  learnSkill(0);
  const MobPtr mob = addMob(own.x + 5);
  own.setFocus(mob);
  press("return");
  // The character began 5 units away and ends at 20, so it stepped back by 15. The new x is the
  // only thing sent so far, which puts the report of the step ahead of the blow.
  EXPECT_EQ(mob->x - own.x, 20);
  EXPECT_EQ(sent(), Lines{"sendMove inAir=0 x=" + std::to_string(own.x) + " y=" + std::to_string(GROUND)});
}

TEST_F(WorldScreenTest, ReturnTwiceGoesOnStriking) {
  learnSkill(0)->manaCost = 1;
  own.setFocus(addMob(own.x + 40));
  // The first step uses up the key that was just pressed. Only then is mp set to 50, so a value
  // below 50 afterwards comes from a blow that no key asked for.
  const auto strikesByItself = [this] {
    steps(1);  // takes the key
    own.mp = 50;
    steps(20);
    return own.mp < 50;
  };
  press("return");
  EXPECT_FALSE(strikesByItself());
  // On a busy machine the second press may come too late for the first.
  EXPECT_TRUE(waitUntil([&] {
    press("return");
    return strikesByItself();
  }));
  for (const char* end : {"return", "left"}) {
    press(end);
    EXPECT_FALSE(strikesByItself()) << end;
    // The fight is switched on again directly and not by two presses, so the next round does not
    // depend on how quickly they follow each other.
    own.goesOnStriking = true;
    EXPECT_TRUE(strikesByItself());
  }
  canvas.startYesNoDlg("Mua?", nullptr);
  EXPECT_TRUE(strikesByItself()) << "while the player is asked something";
  canvas.endDlg();
  own.goesOnStriking = false;

  own.mp = 0;
  press("return");
  EXPECT_TRUE(waitUntil([] { return isPainted("Không đủ KI để sử dụng"); }));
}

TEST_F(WorldScreenTest, AKeyDuringABlowCountsOnce) {
  // Fifteen frames make the blow last beyond the two steps that pass before the key comes. The
  // check of the running animation below makes sure that the press really falls into it.
  SkillAnimation& blow = GameTables::instance().skillAnimations.emplace_back();
  blow.id = 0;
  blow.frames.resize(15);
  learnSkill(0);
  own.setFocus(addMob(own.x + 40));
  // Both rounds end in the same state for opposite reasons. From false, the one press must not
  // turn on continued striking; from true, it must turn it off once and not on again.
  for (const bool goesOn : {false, true}) {
    own.goesOnStriking = goesOn;
    steps(60);
    own.useSkill(&blow, false);
    steps(2);
    ASSERT_TRUE(own.skillPlay.anim);
    press("return");
    steps(30);
    EXPECT_FALSE(own.goesOnStriking) << (goesOn ? "ends it" : "is no second press");
  }
}

TEST_F(WorldScreenTest, NoClickIsLostInAFightOrOnArrival) {
  auto opensChat = [this, x = world.buttons.chatX + 5]() mutable {
    // The column swings around the middle of the button: an offset of 5 becomes 25, then 5 again.
    // The lambda is mutable because it keeps x from one call to the next.
    x = 2 * world.buttons.chatX + 30 - x;  // no double click: from side to side of the button
    canvas.onPointerPress(x, world.buttons.chatY + 10);
    canvas.onPointerRelease(x, world.buttons.chatY + 10);
    steps(1);
    // std::exchange tells whether the chat was open and closes it in the same move, so the next
    // click starts from a closed chat.
    return std::exchange(ChatTextField::instance().isShown, false);
  };
  SkillBar::instance().touchSkills[0] = screen.focusActions.lastSkill = learnSkill(0);
  own.focus.mob = addMob(own.x + 40);
  Char::getOwnChar().autoAttackAllowed = true;
  for (int i = 0; i < 20; i++) {
    own.autoAttackArmed = true;
    EXPECT_TRUE(opensChat()) << i;
  }
  own.focus.mob.reset();
  // The target is just 5 units away, so the character arrives at about the moment of the click.
  FocusActions::approach(own.x + 5, own.y);
  EXPECT_TRUE(opensChat());
}

TEST_F(WorldScreenTest, KeysOfTheChatLeaveTheFightAndTheCharacterAlone) {
  screen.focusActions.lastSkill = own.currentSkill = learnSkill(0);
  own.focus.mob = addMob(own.x + 20);
  const int x = own.x;
  const auto type = [this](const std::string& key) {
    ChatTextField& chat = ChatTextField::instance();
    // Some keys, such as return, may close the chat, so it is opened again when needed. Otherwise
    // the next key would go to the world and the test would check the wrong thing.
    if (!chat.isShown) chat.open();
    chat.field.setText("xin");
    press(key);
  };
  for (const bool before : {false, true}) {  // resting, then fighting
    // Return stands there twice on purpose: two presses in a row start continued striking in the
    // world, so a leak from the chat would show in the round that begins at rest.
    for (const std::string key : {"return", "return", "left", "right", "up"}) {
      own.goesOnStriking = before;
      type(key);
      EXPECT_EQ(own.goesOnStriking, before) << key;
    }
  }
  EXPECT_EQ(own.x, x);
  EXPECT_EQ(own.state, CharState::Stand);
}

TEST_F(WorldScreenTest, ASwipeIsNoTapWhereItEnds) {
  const MobPtr mob = addMob(own.x + 30), other = addMob(own.x + 250);
  for (const bool hasStick : {true, false}) {
    PlayerOptions::instance().hasStick = hasStick;
    for (const int toX : {other->x, own.x + 400}) {
      SCOPED_TRACE(testing::Message() << hasStick << " " << toX);
      own.setFocus(mob);
      // The drag is given in places on the screen, so the camera is taken off the map position. It
      // starts 60 to the right and 100 above and ends either on the other mob or on bare ground.
      const int x = toX - camera.x, y = GROUND - 10 - camera.y;
      drag(x + 60, y - 100, x, y);
      steps(3);
      EXPECT_EQ(own.focus.mob.lock(), mob);
      EXPECT_FALSE(own.moveTarget);
      // The next round works out its end point from the camera, so the picture has to be back at
      // rest first.
      steps(60);  // the picture comes back
    }
  }
}

TEST_F(WorldScreenTest, APulledMapIsNoTapAndPassesButtons) {
  const int cameraX = camera.x, ownX = own.x;
  const TouchButtons& buttons = WorldScreen::shared().buttons;
  for (const auto& [startX, y] : {std::pair{200, 100}, {buttons.chatX + 37, buttons.chatY + 17}}) {
    SCOPED_TRACE(startX);
    canvas.onPointerPress(startX, y);
    steps(1);
    // The finger moves one unit to the left in each step, so the camera may move at most one to
    // the right. A larger jump, for instance when a pull begins to count as one, would fail here.
    for (int x = startX; x >= startX - 40; x--) {
      const int before = camera.x;
      canvas.onPointerDrag(x, y);
      steps(1);
      EXPECT_LE(camera.x, before + 1) << "the picture jumps";
    }
    const int pulled = camera.x;
    EXPECT_GT(pulled, cameraX);
    // With the finger held still the camera must not drift back. That begins only with the
    // release, which must also not send the character anywhere, even when the pull began at the
    // chat button.
    steps(10);
    EXPECT_EQ(camera.x, pulled);
    canvas.onPointerRelease(startX - 40, y);
    steps(30);
    EXPECT_EQ(own.x, ownX);
    EXPECT_LT(camera.x, pulled) << "the picture comes back";
  }
}

TEST_F(WorldScreenTest, ATalkAsksTheServerOnceAndApproachesFirst) {
  auto npc = std::make_shared<NpcChar>(0, 1, own.x + 200, GROUND, 0, 0);
  npc->tmpl = std::make_shared<NpcTemplate>();
  npc->tmpl->id = 7;
  things.npcs = {npc};
  own.setFocus(npc);
  screen.focusActions.fire(true);
  ASSERT_NE(own.moveTarget, nullptr);
  EXPECT_LT(std::abs(own.moveTarget->x - npc->x), 60);
  steps(100);
  const Lines lines = sent();
  const auto talk = std::ranges::find(lines, "talkToNpc npcTemplateId=7");
  // The talk must not be the first line, because the next check looks at the one before it, which
  // has to be the report of the position.
  ASSERT_TRUE(talk != lines.begin() && talk != lines.end());
  EXPECT_TRUE((talk - 1)->starts_with("sendMove inAir=0 x=" + std::to_string(own.x))) << "and knows where";
  EXPECT_EQ(std::count(talk + 1, lines.end(), *talk), 0);
  // The bubble packet is the answer to the last talk. It is needed before each new press, as an
  // open talk could by itself explain why nothing is asked.
  const auto asksAgain = [&] {
    hear(ServerCommand::NPC_BUBBLE, {0, 7, 0, 0});
    press("return");
    return std::ranges::count(asked(), *talk) > 0;
  };
  settle();
  EXPECT_TRUE(asksAgain());
  EXPECT_FALSE(asksAgain()) << "so soon";
  steps(50);
  settle();
  EXPECT_TRUE(asksAgain());
  // The packet hides the npc with template 7. The last talk has had no answer, so a hundred steps
  // pass first; the silence after return then comes from the missing npc and not from the waiting.
  hear(ServerCommand::NPC_VISIBLE, {7, 0});
  steps(100);  // no answer came
  press("return");
  EXPECT_EQ(asked(), Lines{}) << "nobody stands there any more";
}

TEST_F(WorldScreenTest, OneKeyPicksUpWhatLiesClosest) {
  // Picking up by itself is turned off, or the items might be asked for before the key is pressed.
  ModSettings::instance().autoPickUp = false;
  // The farther item comes first in the list, at 45 against 30, so taking item 4 shows that the
  // distance decides and not the order.
  things.items = {GroundItem::makePlaced(-1, 3, 20, own.x + 45, GROUND, 0),
                  GroundItem::makePlaced(-1, 4, 20, own.x + 30, GROUND, 0)};
  press("q");
  EXPECT_EQ(asked(), Lines{"pickItem itemId=4"});
}

TEST_F(WorldScreenTest, TheMenuOfAPlayerIsAboutThatPlayer) {
  const auto befriend = [this](int id) {
    own.setFocus(things.findChar(id));
    screen.buildPlayerMenu();
    PanelScreen::instance().commandList.front()->perform();
    return asked();
  };
  addChar(5, own.x + 10);
  addChar(6, own.x + 10);
  EXPECT_EQ(befriend(5), Lines{"friendAction action=1 charId=5"});
  // Both players stand on the same spot, so only the focus tells them apart. The menu has to be
  // built again for it, and its commands must carry the new id.
  EXPECT_EQ(befriend(6), Lines{"friendAction action=1 charId=6"});
  EXPECT_EQ(KnownPeople::instance().ids, (std::set{5, 6})) << "they are heard though the world is hidden";
  own.clan = std::make_shared<Clan>();
  own.clan->id = things.findChar(5)->clanId = 3;
  own.setFocus(things.findChar(5));
  screen.buildPlayerMenu();
  PanelScreen::instance().commandList.back()->perform();
  EXPECT_EQ(asked(), Lines{"answerInvite action=4 id=5 kind=0"}) << "clan mates train";
  // The commands outlive the menu's subject. Each one must look the player up when it is performed
  // and do nothing when nobody is found.
  things.chars.clear();  // gone while the menu was open
  for (const CommandPtr& command : PanelScreen::instance().commandList) command->perform();
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(WorldScreenTest, AWaveEndsThoughNobodyPaintsIt) {
  ScreenEffects::instance().wave.start();
  EXPECT_TRUE(screen.isCharBusy());
  // The screen is updated directly and not through steps, so nothing is painted in between. The
  // wave must run out by updates alone, or the character would stay busy while the client is
  // hidden.
  for (int i = 0; i < 200; i++) screen.update();
  EXPECT_FALSE(screen.isCharBusy());
}

TEST_F(WorldScreenTest, TheHiddenClientGoesOnAndWaitsForItsPlayer) {
  hideUsualServer();
  const SpeechBubble& messages = InfoTicker::chat().bubble;
  int timeLeft = 0;
  engine::InputEvent finger{engine::InputEvent::Kind::pointerDown};
  finger.x = finger.y = 200;
  const struct {
    const char* what;
    std::function<void()> begin;
    std::function<bool()> holds;
  } things[] = {
      {"a ship lands",
       [&] {
         own.inTransport = true;
         Transport::add(std::make_shared<Transport>(own.x, own.y, 0, 1, true, true, 0));
       },
       [&] { return !own.inTransport && own.y == GROUND && !Transport::bringsPlayer(); }},
      {"a private message waits",
       [&] { InfoTicker::chat().addPrivate("hi", std::make_shared<Char>(), false); },
       [&] { return messages.current && messages.current->barValue == timeLeft; }},
      {"a finger is let go", [&] { engine::stepProgram(program, 1, {finger}); },
       [&] {
         ClientTab::instance().showFirst();
         const int x = camera.x;
         finger.kind = engine::InputEvent::Kind::pointerMove;
         finger.x -= 100;
         engine::stepProgram(program, 0, {finger});
         steps(2);
         return camera.x == x;
       }},
  };
  for (const auto& thing : things) thing.begin();
  ClientTab::instance().openSecond();
  ASSERT_TRUE(waitUntil([] { return ClientTab::instance().hasSecond(); }));
  // The value is read only once the second client is in front, and the check compares with it
  // through the captured reference. From then on it must not fall, although each step is told that
  // much time has passed.
  timeLeft = messages.current->barValue;
  for (int i = 0; i < 150; i++) {
    steps(1);
    if (messages.current) messages.current->barTick = 0;  // as if much time had passed
  }
  // The order of the list matters: the first two conditions are read while this client is still
  // hidden, and the last one brings it back to the front itself before it moves the finger.
  for (const auto& thing : things) EXPECT_TRUE(thing.holds()) << thing.what;
}

TEST_F(WorldScreenTest, AHundredMovesAreReportedOnce) {
  // The count goes from 99 to 101 and never equals 100 on the way. The report must therefore be
  // due from 100 on, go out once and set the count back to 0.
  Char::shared().moveReportCount = 99;
  steps(1);
  Char::shared().moveReportCount += 2;
  steps(3);
  EXPECT_EQ(Char::shared().moveReportCount, 0);
  const Lines lines = sent();
  EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return line.starts_with("sendElapsedSeconds"); }),
            1);
}

TEST_F(WorldScreenTest, TheLastCaptchaLetterReachesToTheEdge) {
  constexpr int cell = 40;
  screen.captcha.show(nullptr, "ABCDEF");
  // Six cells of 40 are 240 wide and centred, so this x is the right edge of the last one. The tap
  // must still count as F, which is sent as its code 70.
  tap((canvas.width + 6 * cell) / 2, canvas.height - 30);
  EXPECT_EQ(screen.captcha.typed(), "----F");
  EXPECT_EQ(asked(), Lines{"sendCaptchaChar char=70 zero=0"});
  tap(canvas.halfWidth, 150);
  EXPECT_EQ(asked(), Lines{}) << "above the letters";
  press("r");  // elsewhere the key of the chat
  // Five places are kept, with the newest letter on the right. The F moves one to the left, and R
  // is taken although it is not among the letters shown.
  EXPECT_EQ(screen.captcha.typed(), "---FR");
}

TEST_F(WorldScreenTest, TheDeadCanGoHomeBesideTheCaptcha) {
  const auto& captions = TextTable::instance().deathMenu;
  screen.captcha.show(nullptr, "ABCDEF");
  own.reviveAllowed = true;
  own.die(own.x, own.y);
  steps(60);
  // This throws away what was sent while dying, so that the next reading holds the letter alone.
  // Its code 67 is C.
  asked();
  tap("C");
  EXPECT_EQ(asked(), Lines{"sendCaptchaChar char=67 zero=0"});
  tap(captions[0]);
  steps(30);
  EXPECT_EQ(asked(), Lines{});
  EXPECT_TRUE(isPainted("Về nhà"));
}

TEST_F(WorldScreenTest, ThePictureOfTheLettersStaysInViewAtTheEndOfAMap) {
  constexpr int end = 60, width = 60;
  // The image is made in pixels, so the 60 units are multiplied by the zoom. When it is painted
  // whole, the box is 60 wide again; a part cut off at the end of the map would make it narrower.
  const int pixels = width * program.zoom();
  own.x = end;
  own.direction = 1;
  screen.captcha.show(Image::createRGBImage(std::vector<int>(pixels * pixels, -1), pixels, pixels), "");
  steps(100);
  const PaintedBox seen = paintedBox([&](Canvas& g) { screen.captcha.paint(g); });
  EXPECT_EQ(seen.right - seen.left, width) << seen;
}

TEST_F(WorldScreenTest, TheCreatureWithTheLettersKeepsEverybodyFromFightingUntilItLeaves) {
  using practice::Packet;
  // The order gives the values 0, 1 and 2, which are sent as the kind of the packet, so the names
  // must not be rearranged.
  enum News { COMES, RUSHES, LEAVES };
  learnSkill(0)->manaCost = 1;
  own.setFocus(addMob(own.x + 40));
  const auto strikes = [this] {
    own.mp = 50;
    press("return");
    steps(6);
    return own.mp < 50;
  };
  // Painted places are in window pixels. Dividing by zoom and adding the camera turns them into
  // map positions, which must lie within 60 units of the player to either side and at most 150
  // above.
  const auto isBesidePlayer = [this](const engine::TextPlace& place) {
    const int zoom = program.zoom(), x = place.x / zoom + camera.x, y = place.y / zoom + camera.y;
    return place.text == "-----" && std::abs(x - own.x) < 60 && y < own.y && y > own.y - 150;
  };
  for (const char* time : {"the first", "the next"}) {
    SCOPED_TRACE(time);
    hear(Packet(ServerCommand::CAPTCHA_CHAR, COMES).int16(0).text("ABCDEF"));
    steps(60);
    EXPECT_TRUE(isPainted("A") && isPainted("F"));
    EXPECT_TRUE(std::ranges::any_of(engine::paintedTexts(), isBesidePlayer));
    EXPECT_FALSE(strikes());
    hear(Packet(ServerCommand::CAPTCHA_CHAR, RUSHES));
    steps(10);
    EXPECT_TRUE(isPainted("-----"));
    hear(Packet(ServerCommand::CAPTCHA_CHAR, LEAVES));
    steps(2);
    EXPECT_FALSE(isPainted("-----"));
    EXPECT_TRUE(strikes());
    // The second round strikes again with return. Without this reset it would begin in the middle
    // of a fight that goes on by itself.
    own.goesOnStriking = false;
  }
}

TEST_F(WorldScreenTest, AnInvitationWithoutAnAnswerGoes) {
  addChar(5, own.x + 10);
  screen.showTradeInvite(5);
  ASSERT_TRUE(screen.timedPrompt);
  // The reference points into the prompt, so it may be used only as long as the prompt exists.
  // Setting 0 below is its last use before the prompt goes.
  int& secondsLeft = screen.timedPrompt->secondsLeft;
  secondsLeft = 3;
  EXPECT_TRUE(waitUntil([&] { return secondsLeft < 3; }));
  steps(3);
  ASSERT_TRUE(screen.timedPrompt) << "there is time left";
  secondsLeft = 0;
  steps(1);
  EXPECT_FALSE(screen.timedPrompt);
  // Running out of time is no answer: nothing is sent to the other player, not even a refusal.
  EXPECT_EQ(asked(), Lines{});
  for (const bool byKey : {true, false}) {
    screen.showTradeInvite(5);
    steps(30);
    EXPECT_GT(screen.timedPrompt->accept->x, canvas.halfWidth) << "beside the button of the chat";
    byKey ? press("y") : tap(TextTable::instance().captionYes);
    EXPECT_EQ(asked(), Lines{"trade action=1 playerId=5"});
    // The trade just asked for stays open as an order, and it would hold back the same request in
    // the second round.
    OpenOrders::instance() = {};  // the trade is over
  }
}

TEST_F(WorldScreenTest, ATapOnTheWordsOfAnInvitationMovesNobody) {
  addChar(5, own.x + 10);
  screen.showTradeInvite(5);
  steps(30);
  const TimedPrompt& prompt = *screen.timedPrompt;
  tap(prompt.x + 10, prompt.y + 10);
  steps(3);
  EXPECT_FALSE(own.moveTarget);
  EXPECT_TRUE(screen.timedPrompt) << "it was no answer";
}

TEST_F(WorldScreenTest, TheShownHpFallsHalfWayEachStep) {
  own.shownHp.value = 100;
  own.hp = 40;
  std::vector<int64_t> shown;
  for (int i = 0; i < 7; i++) {
    steps(1);
    shown.push_back(own.shownHp.value);
  }
  // The gap to 40 runs 60, 30, 15, 8, 4, 2, 1, 0. Half of it, rounded down, is taken off in each
  // step, so 15 loses 7 and 55 becomes 48. The last 1 is taken off whole, or the bar would stop at
  // 41.
  EXPECT_EQ(shown, (std::vector<int64_t>{70, 55, 48, 44, 42, 41, 40}));
  // A gain is shown at once: one step takes the bar from 40 to 90, without the slow halving of a
  // loss.
  own.hp = 90;
  steps(1);
  EXPECT_EQ(own.shownHp.value, 90);

  own.hp = own.mp = 50;
  own.showHurt();
  using Bars = std::pair<int64_t, int64_t>;
  // After fifteen steps both bars still stand at their old values, although halving alone would
  // have ended by then. Being hurt holds them first, and the fall follows within the next twenty
  // steps.
  steps(15);
  EXPECT_EQ(Bars(own.shownHp.value, own.shownMp.value), Bars(90, 100))
      << "after a blow one sees what is lost";
  steps(20);
  EXPECT_EQ(Bars(own.shownHp.value, own.shownMp.value), Bars(50, 50));
}

TEST_F(WorldScreenTest, WhoeverWatchesADuelSeesBothAndItsTime) {
  using practice::Packet;
  constexpr int arena = 130;
  TileMap::instance().mapId = arena;
  addChar(5, own.x + 30);
  addChar(6, own.x + 60);
  steps(5);
  EXPECT_EQ(StatusBars::view(), StatusBars::View::Own);
  for (const int fighter : {5, 6}) {
    // Each fighter gets the duel mode by an own packet, and the view changes only after both have
    // come. The watcher is in no duel, which makes this the view of a spectator.
    hear(Packet(ServerCommand::SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(fighter).byte(FightMode::DUEL));
  }
  steps(1);
  EXPECT_EQ(StatusBars::view(), StatusBars::View::Duel);
  EXPECT_TRUE(isPainted("180"));
  EXPECT_TRUE(waitUntil([] { return isPainted("179"); }));

  for (const CharPtr& fighter : things.chars) fighter->hp = fighter->shownHp.value = fighter->maxHp = 100;
  const auto seen = [&] {
    return paintedBox([&](Canvas& g) { screen.statusBars.paint(g, StatusBars::View::Duel); });
  };
  own.shownHp.value = own.shownMp.value = 100;
  const PaintedBox before = seen();
  own.shownHp.value = own.shownMp.value = 10;
  // The painted boxes are compared before and after. The own values fall from 100 to 10 without a
  // trace, while half the hp of one fighter must change the picture.
  EXPECT_EQ(seen(), before) << "the own losses are no matter of theirs";
  things.chars.front()->hp = 50;
  EXPECT_NE(seen(), before);
}

TEST_F(WorldScreenTest, ANoticeRunsWhole) {
  screen.banner.add("a notice");
  steps(50);
  screen.switchToMe();
  steps(canvas.width / 2 - 55);
  EXPECT_TRUE(isPainted("a notice")) << "on the next map, too";

  // The mark in front turns a notice into a feast and is not painted itself. The feast must end
  // together with its text.
  screen.banner.add("!a feast");
  steps(60);
  EXPECT_TRUE(isPainted("a feast") && !isPainted("a notice"));
  EXPECT_TRUE(ScreenEffects::instance().isFeast);
  steps(300);
  EXPECT_FALSE(isPainted("a feast") || ScreenEffects::instance().isFeast);
  // The number between BOSS and the bar is left out of the painted text. The same packet also adds
  // one entry to the recent appearances.
  hear(practice::Packet(ServerCommand::WORLD_NOTICE)
           .text("!BOSS 123|Chúa Ong vừa xuất hiện tại Đồi Cỏ Gió khu vực 2"));
  EXPECT_EQ(ModSettings::instance().recentAppearances.size(), 1u) << "and listed";
  steps(60);
  EXPECT_TRUE(isPainted("BOSS Chúa Ong vừa xuất hiện tại Đồi Cỏ Gió khu vực 2"));
}

TEST_F(WorldScreenTest, EachNewsStaysLongEnoughToBeRead) {
  constexpr int comesAndStays = 300;
  TopTicker::instance().queue = {"tin một", "tin hai"};
  for (const char* news : {"tin một", "tin hai"}) {
    // The count starts at -1 because the condition also counts the check made first, before the
    // news has stayed for a step.
    int seen = -1;
    EXPECT_TRUE(waitUntil([&] { return isPainted(news); }));
    EXPECT_TRUE(stepsUntil([&] { return seen++, !isPainted(news); }));
    EXPECT_GT(seen, comesAndStays) << news;
  }
}

TEST_F(WorldScreenTest, ALongTextIsReadToItsEnd) {
  std::string text = "sương mai";
  for (int i = 1; i < 16; i++) text += " sương mai";
  // A text containing "mai" must end inside the canvas, whose width is turned into pixels by the
  // zoom. Texts without that word are let through, since other things on the screen do not matter
  // here.
  const auto isReadable = [&] {
    return std::ranges::all_of(engine::paintedTexts(), [&](const engine::TextPlace& place) {
      return place.text.find("mai") == text.npos || place.x + place.w <= canvas.width * program.zoom();
    });
  };
  screen.sideText = text;
  steps(1);
  EXPECT_TRUE(isPainted(text) && isReadable());
  screen.sideText.clear();
  TopTicker::instance().queue = {text};
  ASSERT_TRUE(stepsUntil([&] { return isPainted(text); }));
  // The check for the text comes after the wait. With no such text on the screen the condition
  // would hold for lack of anything to test, so the ticker could pass by dropping its news.
  EXPECT_TRUE(stepsUntil(isReadable) && isPainted(text));
}

TEST_F(WorldScreenTest, WhatAThingGivesEndsWithItsTime) {
  constexpr int icon = 50;
  // The same icon is announced with 1 second and then with 2. The second must replace the first:
  // with 1 the timer would be gone after one round, and with a sum of 3 it would outlast both.
  for (const uint8_t seconds : {1, 2}) hear(ServerCommand::ICON_TIMER, {0, icon, 0, seconds});  // used again
  for (int second = 0; second < 2; second++) {
    ASSERT_TRUE(ItemTimer::hasIconTimer(icon)) << second;
    // Moving the last tick back by 1000 lets a whole second pass in one step without any waiting.
    ItemTimer::findIconTimer(icon)->lastTick -= 1000;
    steps(1);
  }
  EXPECT_FALSE(ItemTimer::hasIconTimer(icon));
  // A text timer is set by 9 seconds and taken away by 0, both under the same number 1.
  for (const int seconds : {9, 0}) {
    hear(practice::Packet(ServerCommand::ITEM_TIMER, 1).text("Gió lớn").int16(seconds));
    steps(1);
    EXPECT_EQ(ItemTimer::findTextTimer(1) != nullptr, seconds > 0);
  }
}

TEST_F(WorldScreenTest, TheDigitsOfADrawRollUntilTheyAreTheResult) {
  const std::string title = TextTable::instance().luckyNumber, result = "Chúc mừng bạn";
  for (const auto& [digits, shown] : {std::pair{"407", "4 0 7 "}, {"52", "5 2 "}}) {
    SCOPED_TRACE(digits);
    ByteWriter draw;
    for (const int byte : {1, 0}) draw.writeByte(byte);  // the digits, and one that says nothing
    for (const std::string& text : {std::string(digits), result}) draw.writeUTF(text);
    hear(ServerCommand::LUCKY_DRAW, draw.bytes());
    steps(1);
    int seen = 0, settled = 0;
    for (constexpr int longest = 3000; seen < longest && isPainted(title); seen++) {
      // Only an unbroken run of the final digits counts. If they appear by chance while rolling,
      // the count falls back to 0 with the next change, so 90 is the time for which the result
      // really stands.
      settled = isPainted(shown) ? settled + 1 : 0;
      steps(1);
    }
    EXPECT_GT(seen, settled) << "they roll";
    EXPECT_GE(settled, 90) << "the result can be read";
    EXPECT_TRUE(waitUntil([&] { return isPainted(result); }));
  }
}

TEST_F(WorldScreenTest, ANarrowPhoneShowsItsBeansBesideTheSkills) {
  canvas.width = 270;
  PlayerOptions::instance().hasStick = true;
  world.buttons.stick = std::make_shared<AnalogStick>();
  WorldScreen::shared().buttons.layout();
  // The beans have to fit between the right edge of the fifth slot and the attack button, which
  // leaves little room on a canvas of 270.
  EXPECT_GE(world.buttons.beanX, SkillBar::instance().slotX(4) + SkillBar::instance().slotSize);
  EXPECT_LE(world.buttons.beanX + SkillBar::instance().slotSize, world.buttons.attackX);
}

TEST_F(WorldScreenTest, ASummonedCreatureLeavesThoughAPlayerFlashedBesideIt) {
  constexpr int creature = 17, arrival = 20, flashSteps = 60;
  ScreenEffects& effects = ScreenEffects::instance();
  const auto isThere = [&] { return EffectList::instance().findById(creature) != nullptr; };
  const auto flashes = [&] {
    int flashing = 0;
    // The flash is looked at over ten steps and one hit is enough, because a single look could
    // fall between two flickers. The steps in the loop also move the program on.
    for (int i = 0; i < 10; i++, steps(1)) flashing += effects.flashNow() != ScreenEffects::Flash::None;
    return flashing > 0;
  };
  effects.summonAppear(true);
  EXPECT_TRUE(EffectList::instance().findById(arrival));
  EXPECT_TRUE(flashes());
  steps(flashSteps);
  EXPECT_TRUE(isThere() && effects.isDark());
  EXPECT_FALSE(flashes());
  // A player's flash uses the same screen effects as the summoning. When it is over it must leave
  // the darkness and the creature, which go only with summonLeave.
  effects.flash();  // as a skill does
  steps(flashSteps);
  EXPECT_TRUE(isThere() && effects.isDark());
  effects.summonLeave();
  steps(flashSteps);
  EXPECT_FALSE(isThere() || effects.isDark());
}

TEST_F(WorldScreenTest, WhoIsStunnedSeesNothingUntilItIsOver) {
  ScreenEffects& effects = ScreenEffects::instance();
  // The second round shows that ending the blindness also resets its slow start: after ten steps
  // it must again not have reached the lasting state.
  for (int time = 0; time < 2; time++) {
    effects.blind();
    steps(10);
    EXPECT_NE(effects.flashNow(), ScreenEffects::Flash::Lasting) << "it comes slowly";
    steps(60);
    EXPECT_EQ(effects.flashNow(), ScreenEffects::Flash::Lasting);
    effects.endBlindness();
    steps(1);
    EXPECT_EQ(effects.flashNow(), ScreenEffects::Flash::None);
  }
}

}  // namespace

TEST_F(WorldScreenTest, ANoticeStaysReadableWhileTheTutorAsks) {
  constexpr int tutor = 5;
  for (int i = 0; i < 2; i++) InfoTicker::info().addInfo("Hết đậu thần");
  EXPECT_EQ(InfoTicker::info().bubble.queue.size(), 1u) << "it is said once";
  steps(10);
  const auto npc = std::make_shared<NpcChar>(tutor, 0, 0, 0, tutor, 0);
  npc->charId = tutor;
  MenuQuestion::instance().show("Con muốn gì?", 1000, npc);
  steps(1);
  EXPECT_TRUE(isPainted("Con muốn gì?"));
  EXPECT_TRUE(isPainted("Hết đậu thần"));

  // The focus first goes to the one who asks and then to another player. It is this turning away
  // that closes the question, long before its 1000 steps are over.
  own.setFocus(npc);
  own.setFocus(addChar(5, own.x + 50));
  steps(1);
  EXPECT_FALSE(isPainted("Con muốn gì?")) << "the player has turned to somebody else";
}

TEST_F(WorldScreenTest, WhoFallsWhileTypingGoesOn) {
  press("r");
  type("cứu ");
  // Death comes between two parts of a message. The field must stay open and keep its words, so
  // that the rest is added behind them.
  own.hasDied = true;
  steps(1);
  type("tôi");
  EXPECT_EQ(ChatTextField::instance().field.getText(), "cứu tôi");
}

TEST_F(WorldScreenTest, AMenuThatIsTakenAwayLeavesNeitherItsQuestionNorAChoice) {
  const auto ask = [&] {
    practice::Packet question(ServerCommand::NPC_SAY_OPTIONS);
    question.int16(0).text("Con muốn gì?").byte(1).text("Cửa hàng").int16(0);
    hear(question);
    steps(30);
    EXPECT_TRUE(isPainted("Con muốn gì?") && isPainted("Cửa hàng"));
  };
  ask();
  tap("Cửa hàng");
  // The death takes the menu away right after the tap, while the choice may still be pending. If
  // it were kept, the second menu would be answered at once, and the checks inside ask would no
  // longer find it.
  own.hasDied = true;
  steps(1);
  EXPECT_FALSE(isPainted("Con muốn gì?") || isPainted("Cửa hàng"));
  ask();  // and nothing is chosen in the next one
}

TEST_F(WorldScreenTest, TheTutorWaitsUntilAnotherNpcHasSpoken) {
  NpcTalk& talk = NpcTalk::instance();
  talk.show("Chào con", nullptr);
  own.task = std::make_shared<Task>(Task{.taskId = 20, .steps = {{.hint = "#Hãy ra đồng"}}});
  // The task brings a hint of the tutor while the other talk is still open. The hint must wait for
  // it, and it is painted without the mark at its beginning.
  applyTaskState(true);
  steps(1);
  EXPECT_TRUE(isPainted("Chào con"));
  press("return");  // a talk takes no key in its first moment
  EXPECT_TRUE(isPainted("Chào con"));
  steps(30);
  press("return");
  EXPECT_TRUE(isPainted("Hãy ra đồng"));
}

TEST_F(WorldScreenTest, AQuestionEndsWithItsTimeAndAPanelWithAFusion) {
  constexpr int shown = 20, byEarrings = 6;
  MenuQuestion::instance().show("Con muốn gì?", shown, nullptr);
  // The time of a question is counted in steps, so one more than its 20 is enough to find it
  // closed.
  steps(shown + 1);
  EXPECT_FALSE(MenuQuestion::instance().box());
  PanelScreen::instance().open(PanelScreen::TYPE_CHARACTER);
  PanelScreen::instance().show();
  steps(60);
  // The panel needs some steps to come in. It has to be seen open first, or its absence after the
  // fusion would say nothing.
  ASSERT_TRUE(PanelScreen::instance().isShown);
  own.startFusion(byEarrings);
  steps(60);
  EXPECT_FALSE(PanelScreen::instance().isShown);
}
