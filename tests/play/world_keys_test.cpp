/*
 * Drives the game with keys, taps and messages from the practice server, then checks what the own
 * character does and which orders go out. The list that asked returns is emptied by the call,
 * which is why it is often called just before the part that counts. Many tests turn on keys with
 * two meanings, a letter in a line or an order, and on menus and questions that come while
 * somebody is typing. The numbers of steps belong to what is tested, because a key can count
 * differently shortly after something has opened or closed.
 */
#include <algorithm>

#include "automation/mod_settings.h"
#include "net/requests/open_orders.h"
#include "net/trade_step.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/mod/mod_status_panel.h"
#include "play/status_bars.h"
#include "support/world_test.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "world/npc/gorvo.h"
#include "world/player_options.h"
#include "world/skill/skill_animation.h"
#include "world/skill/skill_bar.h"
#include "world/talk/npc_talk.h"
#include "world/talk/private_chat.h"
#include "world/talk/server_text.h"

namespace {

struct WorldKeysTest : WorldTest {
  // Differs from 2 and 5, the numbers that the tests here give to other players.
  static constexpr int BOSS = 9;
  void holdFor(const std::string& key, int count) {
    hold(key);
    steps(count);
    release(key);
  }
  // A boss has caught the own character.
  void sitInBubble() {
    // The boss has to be in the list before the message comes, as the message names both only by
    // their numbers. Being caught takes a while, hence the 60 steps.
    const auto boss = std::make_shared<Gorvo>();
    boss->charId = BOSS;
    boss->x = own.x + 50;
    boss->y = GROUND;
    boss->hp = boss->maxHp = 100;
    things.chars.push_back(boss);
    hear(practice::Packet(ServerCommand::SPECIAL_CHAR_STATE, 2).int32(BOSS).int32(own.charId));
    steps(60);
    EXPECT_TRUE(own.captured);
  }
};

}  // namespace

TEST_F(WorldKeysTest, WhoCanFlyRisesOnAndGlidesAside) {
  constexpr int high = 150, rise = 40, glide = 30;
  // The round without flying is the comparison: the same keys must end in a jump below 150 and in
  // no flight, yet still lead more than two tiles aside. Since y grows downwards, being higher
  // means a smaller y.
  for (const bool canFly : {false, true}) {
    SCOPED_TRACE(canFly);
    own.canFly = canFly;
    asked();
    holdFor("up", rise);
    EXPECT_EQ(own.y < GROUND - high, canFly);
    if (canFly) {
      EXPECT_FALSE(asked().empty()) << "the server hears of a long way up";
    }
    const int x = own.x;
    holdFor("right", glide);
    EXPECT_EQ(own.state == CharState::Fly, canFly);
    EXPECT_GT(own.x, x + 2 * TILE);
  }
  // The character can still fly from the last round. Four steps of the key do not yet turn the
  // fall into a glide; by the end of four more they have.
  own.state = CharState::Fall;
  own.vy = 8;
  holdFor("right", 4);
  EXPECT_EQ(own.state, CharState::Fall) << "the next glide takes its time, too";
  holdFor("right", 4);
  EXPECT_EQ(own.state, CharState::Fly);
  const int gliding = own.y;
  holdFor("up", 10);
  EXPECT_LT(own.y, gliding);
}

TEST_F(WorldKeysTest, AFallIsSteered) {
  const int x = own.x;
  own.canFly = false;
  own.y = GROUND - 150;
  own.state = CharState::Fall;
  own.direction = 1;
  // Eight steps are few enough for a fall from 150 to be still going on, so the way aside was made
  // in the air and not by running.
  holdFor("right", 8);
  EXPECT_GT(own.x, x);
  EXPECT_LT(own.y, GROUND) << "still on the way down";
}

TEST_F(WorldKeysTest, WhoFallsCatchesItselfAndFlies) {
  own.canFly = true;
  own.y = GROUND - 150;
  own.state = CharState::Fall;
  steps(8);
  const int fallen = own.y;
  // Makes sure that it has really fallen, or rising above this height would say nothing about
  // catching itself.
  ASSERT_GT(fallen, GROUND - 150);
  holdFor("up", 8);
  EXPECT_LT(own.y, fallen);
}

TEST_F(WorldKeysTest, F1SendsWhatIsTyped) {
  press("r");
  EXPECT_EQ(StatusBars::view(), StatusBars::View::None) << "the keyboard of a phone lifts the picture";
  type("xin");
  press("f1");
  EXPECT_EQ(asked(), Lines{"chat text=\"xin\""});
  // F1 has to do one thing only: the line is gone, and no panel has opened in its place.
  EXPECT_FALSE(ChatTextField::instance().isShown || PanelScreen::instance().isShown);
}

TEST_F(WorldKeysTest, QuickKeysAllCount) {
  using Kind = engine::InputEvent::Kind;
  // Builds events by hand so that several can arrive in one step. Only a one-letter key going down
  // carries text; "return", "right" and releases have none.
  const auto key = [](Kind kind, const std::string& name) {
    engine::InputEvent event{kind, name};
    if (kind == Kind::keyDown && name.size() == 1) event.text = name;
    return event;
  };
  SkillBar::instance().keySkills[0] = learnSkill(0);
  SkillBar::instance().keySkills[1] = learnSkill(1);
  hold("right");
  asked();
  // The 2 goes down and up within a single step, together with the release of the running key, and
  // must still choose the second skill.
  engine::stepProgram(program, 0,
                      {key(Kind::keyDown, "2"), key(Kind::keyUp, "right"), key(Kind::keyUp, "2")});
  steps(5);
  EXPECT_EQ(asked().at(0), "selectSkill skillTemplateId=1");
  std::vector<engine::InputEvent> typed;
  // Ten events in one step: r opens the line, a and the next r are its text, return sends it, and
  // 1 is an order again. So the meaning of a key has to be settled event by event, not once for
  // the step.
  for (const char* name : {"r", "a", "r", "return", "1"}) {
    for (const Kind kind : {Kind::keyDown, Kind::keyUp}) typed.push_back(key(kind, name));
  }
  engine::stepProgram(program, 0, typed);
  steps(10);
  EXPECT_EQ(asked(), (Lines{"chat text=\"ar\"", "selectSkill skillTemplateId=0"}));
}

TEST_F(WorldKeysTest, TheNextLineOfChatIsNoOrder) {
  constexpr int twoSeconds = 100;
  // Writes as a keyboard does, five steps a letter, without a line having been opened. Each letter
  // could therefore be taken for an order.
  const auto write = [this](const std::string& line) {
    for (const char letter : line) {
      const std::string text(1, letter), key = letter == ' ' ? "space" : text;
      engine::stepProgram(program, 0, {{engine::InputEvent::Kind::keyDown, key, text}});
      release(key);
      steps(5);
    }
  };
  const ModSettings& settings = ModSettings::instance();
  const int x = own.x;
  own.setFocus(addChar(5, x));
  // The line before is opened once with r and once as an answer to player 5. The words after it
  // begin with letters that would do something as orders: t switches slaughterMobs on, d moves the
  // character.
  for (const bool isAnswer : {false, true}) {
    for (const char* next : {"than", "da vao"}) {
      SCOPED_TRACE(next);
      isAnswer ? PrivateChat::instance().write(5, "Mây") : press("r");
      type("chào");
      press("return");
      EXPECT_EQ(asked().size(), 1u);
      write(next);
      EXPECT_FALSE(settings.slaughterMobs || settings.autoRevive);
      EXPECT_EQ(own.x, x);
      EXPECT_EQ(asked(), Lines{});
      steps(twoSeconds);
    }
  }
  // The long pause at the end of the last round makes letters count as orders again, which also
  // shows that the words above could have done harm.
  write("t");
  EXPECT_TRUE(settings.slaughterMobs);
  write("t");

  press("r");
  type("chào");
  press("return");
  // The key r with a capital R opens the next line at once, without waiting for the pause after
  // the last one.
  engine::stepProgram(program, 0, {{engine::InputEvent::Kind::keyDown, "r", "R"}});
  steps(1);
  EXPECT_TRUE(ChatTextField::instance().isShown);
}

TEST_F(WorldKeysTest, AKeyboardSteersBesideTheStick) {
  PlayerOptions::instance().hasStick = true;
  // The option is written directly, so the buttons have to be laid out again to follow it.
  world.buttons.layout();
  const int x = own.x;
  holdFor("right", 20);
  EXPECT_GT(own.x, x + TILE);
}

TEST_F(WorldKeysTest, WhoIsCarriedHasTheLogoAndNothingWaitsForTheArrival) {
  own.inTransport = true;
  // The tap on the ground and the return both come during the ride, and neither may be kept for
  // later; the badge, however, has to answer at once.
  tap(canvas.width - 100, GROUND - camera.y);
  press("return");
  const auto [x, y] = ModStatusPanel::badgePlace();
  tap(x + 5, y + 5);
  EXPECT_TRUE(canvas.menu->showing);
  canvas.menu->drop();
  // Emptied before the arrival, so that the last check sees just what getting out sets off.
  asked();
  own.inTransport = false;
  steps(20);
  EXPECT_FALSE(own.moveTarget);
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(WorldKeysTest, AnInvitationIsSeenBeforeAKeyAnswersIt) {
  addChar(5, own.x + 10);
  asked();
  screen.showTradeInvite(5);
  // The first y comes right after the invitation, before it could be read, and sends nothing. The
  // same key answers it with one order after 30 steps.
  press("y");
  EXPECT_EQ(asked(), Lines{});
  steps(30);
  press("y");
  EXPECT_EQ(asked().size(), 1u);
}

TEST_F(WorldKeysTest, NobodyWalksWhileSomethingElseGoesOn) {
  // A thousand frames keep the shot on its way while the keys are tried. The enemy points at this
  // local object, so the event sets the pointer back to null when it ends.
  const SkillAnimation throwing{.frames = std::vector<SkillAnimFrame>(1000)};
  const CharPtr enemy = addChar(2, own.x + 100);
  // One function switches an event on and off again. Standing still while it is on and walking
  // right after it show that the event was what held the character.
  const std::pair<const char*, std::function<void(bool)>> events[] = {
      {"a deadly shot is on its way",
       [&](bool on) {
         enemy->skillPlay = {on ? &throwing : nullptr};
         if (!on) return own.revive();
         // The own character dies while the blow still hangs on the enemy's unfinished throw, so
         // the shot has yet to land.
         enemy->blow = own.takeHit(1);
         own.die(own.x, own.y);
       }},
      {"a gate is asked for",
       [this](bool on) { on ? requests.requestGateChange() : void(OpenOrders::instance() = {}); }},
      {"a gate opens", [](bool on) { Char::getOwnChar().exitRequested = on; }},
      {"a menu is open", [this](bool on) {
         on ? canvas.menu->show({std::make_shared<Command>("a", nullptr)}) : canvas.menu->drop();
       }}};
  for (const auto& [what, happens] : events) {
    for (const bool isOn : {true, false}) {
      happens(isOn);
      const int x = own.x;
      holdFor("right", 6);
      EXPECT_EQ(own.x == x, isOn) << what;
      // Lets the last walk run out, so that the next x is taken from a character at rest.
      steps(10);
    }
  }
}

TEST_F(WorldKeysTest, TheServerHearsWhereAWayBegins) {
  for (const char* key : {"up", "right"}) {
    own.x += 10;  // as after a strike
    own.direction = 1;
    // The character has been moved by 10 without telling the server, so the first order must name
    // this place, on the ground, and not the one after the first step. What follows the x is left
    // open.
    const std::string from = "sendMove inAir=0 x=" + std::to_string(own.x);
    press(key);
    const Lines lines = asked();
    EXPECT_TRUE(!lines.empty() && lines.front().starts_with(from)) << key;
    steps(60);
    asked();
  }
  hold("right");
  steps(10);
  // The run has sent orders of its own; without emptying them the jump would seem to have been
  // told.
  asked();
  press("up");
  EXPECT_FALSE(asked().empty()) << "a jump out of a run";
  release("right");
}

TEST_F(WorldKeysTest, WhoSitsInABubbleWalksOnWhenItsBossLeaves) {
  sitInBubble();
  // No message sets the character free by name: the boss going away has to be enough.
  hear(practice::Packet(ServerCommand::CHAR_REMOVE).int32(BOSS));
  steps(20);
  const int x = own.x;
  holdFor("right", 10);
  EXPECT_GT(own.x, x);
}

TEST_F(WorldKeysTest, ReturnOffersTheDeadAWayHome) {
  using practice::Packet;
  using enum ServerCommand;
  const int x = own.x, high = GROUND - 100;
  const auto dies = [&] { hear(Packet(ME_DIE).byte(0).int16(x).int16(GROUND)); };
  const auto jumps = [&] { hear(Packet(CHAR_JUMP_TO).int32(own.charId).int16(x).int16(high).byte(1)); };
  SkillBar::instance().keySkills[0] = SkillBar::instance().touchSkills[0] = learnSkill(10);
  // In each case but the first, death meets something else that sets the state or the place of the
  // character, before or after it. Whatever comes last, it must stay dead and be offered the way
  // home.
  const struct {
    const char* what;
    std::function<void()> happens;
  } cases[] = {{"it only dies", dies},
               {"it reaches for the energy sphere",
                [&] {
                  addMob(own.x + 20);
                  steps(4);
                  dies();
                  press("1");
                }},
               {"it jumps in the same moment",
                [&] {
                  dies();
                  jumps();
                }},
               {"it has flashed away",
                [&] {
                  hear(Packet(MOVE_FAST).int32(own.charId).int16(x).int16(high));
                  steps(5);
                  dies();
                }},
               {"it is pulled back",
                [&] {
                  dies();
                  hear(Packet(RESET_POINT).int16(x).int16(high));
                }},
               {"a blow kills it in the bubble of a boss", [&] {
                  sitInBubble();
                  addMob(own.x + 20);
                  hear(Packet(MOB_ATTACK_ME, 0).amount(1));
                  dies();
                }}};
  for (const auto& [what, happens] : cases) {
    SCOPED_TRACE(what);
    happens();
    steps(60);
    EXPECT_EQ(own.state, CharState::Dead);
    // With the controls off, return must still work, as it is what brings up the menu of the dead.
    EXPECT_FALSE(world.controlsEnabled);
    settle();
    press("return");
    steps(30);
    // The third entry of that menu is the way home, and it must lead to this one order and no
    // other.
    tap(TextTable::instance().deathMenu[2]);
    steps(20);
    EXPECT_EQ(asked(), Lines{"returnTownDead"});
    hear(Packet(ME_LIVE));
    EXPECT_TRUE(world.controlsEnabled);
    // All cases share one character, so it goes back to where the next one expects it to stand.
    own.x = x;
    own.y = GROUND;
    steps(5);
  }
}

TEST_F(WorldKeysTest, F2PointsAtTheNextThing) {
  learnSkill(0);
  const MobPtr near = addMob(own.x + 20), next = addMob(own.x + 40);
  steps(4);
  // The nearer mob is in focus without any key; this has to hold first, or F2 would have nothing
  // to move on from.
  ASSERT_EQ(own.focus.mob.lock(), near);
  press("f2");
  EXPECT_EQ(own.focus.mob.lock(), next);
}

TEST_F(WorldKeysTest, OneAndThreeLeadAsideWhileTheyUseNoSkill) {
  holdFor("right", 6);
  ASSERT_EQ(own.state, CharState::Run);
  const int x = own.x;
  // The run goes right, so ending left of x shows that the key has turned the character round as
  // well as lifted it.
  holdFor("1", 8);
  EXPECT_LT(own.y, GROUND);
  EXPECT_LT(own.x, x);
  // Facing left in a jump, key 3 turns the character to the right if its place is empty. With a
  // skill there the key belongs to the skill, and the direction stays -1.
  for (const bool usesSkill : {false, true}) {
    SkillBar::instance().keySkills[2] = usesSkill ? learnSkill(0) : nullptr;
    // Time to land from the last jump, so that each round begins with a new one.
    steps(60);
    press("up");
    own.direction = -1;
    holdFor("3", 2);
    EXPECT_EQ(own.direction, usesSkill ? -1 : 1);
  }
}

TEST_F(WorldKeysTest, WhoWritesALineFinishesItAndAnswersNothingUnseen) {
  using practice::Packet;
  using enum ServerCommand;
  // A menu that is already carrying out a choice does not count as being there.
  const auto hasMenu = [&] { return canvas.menu->isOpen() && !canvas.menu->isPerforming(); };
  const auto hasDialog = [&] { return canvas.currentDialog != nullptr; };
  // Each message opens something that takes keys itself, and each comes with its own way of
  // telling that it has opened.
  const struct {
    Packet comes;
    std::function<bool()> isThere;
  } cases[] = {
      {Packet(TRADE, TradeNews::OPENED).int32(5), [] { return PanelScreen::instance().isTrading(); }},
      {Packet(NPC_POPUP).int16(0).text("Thư").byte(0), [] { return ServerText::instance().isOpen(); }},
      {Packet(SERVER_DIALOG).text("Tin"), hasDialog},
      {Packet(INPUT_PROMPT).text("Tên").int16(7), hasDialog},
      {Packet(NPC_SAY).int16(12).text("Chào con").int16(0), [] { return NpcTalk::instance().isOpen(); }},
      {Packet(SERVER_MENU).text("").byte(1).text("Mua").int16(1), hasMenu},
      {Packet(INPUT_FORM).text("Mã quà").byte(1).text("Mã").byte(2),
       [] { return !WorldScreen::isCurrent(); }},
  };
  addChar(5, own.x + 100);
  for (const auto& [comes, isThere] : cases) {
    SCOPED_TRACE(static_cast<int>(comes.command()));
    press("r");
    type("xin ");
    // Comes in the middle of the line: "xin " and "chào" must still go out as one.
    hear(comes);
    steps(2);
    type("chào");
    steps(30);
    asked();
    // The first return sends the line. The four after it, eight steps apart, are those of an
    // impatient hand and must neither answer nor close what has come meanwhile.
    for (int i = 0; i < 5; i++) {
      press("return");
      steps(8);
    }
    EXPECT_EQ(asked(), Lines{"chat text=\"xin chào\""});
    steps(60);
    EXPECT_TRUE(isThere());
    // The cases open different things, so all of them are closed each time, and switching back
    // leaves the screen that the form has opened.
    canvas.endDlg();
    canvas.menu->drop();
    ServerText::instance().close();
    NpcTalk::instance().drop();
    PanelScreen::instance().hideNow();
    screen.switchToMe();
    steps(30);
  }
}

TEST_F(WorldKeysTest, WhoTypesALineBehindAMenuThatHeHasNotSeenChoosesNothingInIt) {
  constexpr int moment = 10, untilTheNextLetter = 5;
  hear(practice::Packet(ServerCommand::SERVER_MENU).text("").byte(1).text("Mua").int16(1));
  steps(moment);
  asked();
  // The menu is ten steps old at the first letter, and the next ones follow too quickly for a
  // rest. Neither they nor the return after them may choose its only entry.
  for (const char letter : std::string("rchotoimuonmotchutnhedi")) {
    press({letter});
    steps(untilTheNextLetter);
  }
  press("return");
  steps(50);
  EXPECT_EQ(asked(), Lines{});
  // The hands have rested for 50 steps, so the same key now does choose.
  press("return");
  steps(50);
  EXPECT_EQ(asked().size(), 1u) << "it is still there";
}

TEST_F(WorldKeysTest, WhoHasAskedForAQuestionWritesAtOnceAndSendsNothingUnseen) {
  constexpr int untilAllRests = 120, never = -1;
  server.delay = 10000;  // nothing else answers
  // A question that comes unasked must not swallow "150" into its field. One that was asked for,
  // just now or 60 steps ago, takes the text at once. In all three rounds the return sends nothing
  // and the dialog stays.
  for (const int stepsAgo : {never, 0, 60}) {
    SCOPED_TRACE(stepsAgo);
    const bool isAsked = stepsAgo != never;
    steps(untilAllRests);
    // The steps serve as the option too, so the two requests differ from each other.
    if (isAsked) requests.npcOption(12, stepsAgo);
    steps(std::max(stepsAgo, 0));
    hear(practice::Packet(ServerCommand::INPUT_PROMPT).text("Bao nhiêu?").int16(7));
    steps(2);
    type("150");
    press("return");
    EXPECT_EQ(canvas.inputDlg->textField.getText(), isAsked ? "150" : "");
    EXPECT_TRUE(canvas.currentDialog);
    canvas.endDlg();
  }
}

TEST_F(WorldKeysTest, TheFirstLetterCountsInAFieldThatHasOpenedSinceTheLastStep) {
  // The practice server leaves this request open, so the only question that comes is the one sent
  // below.
  server.with([](practice::Game& game) { game.manners.unanswered = {"npcOption"}; });
  requests.npcOption(12, 0);
  // The loop stops at the very step that brings the dialog, so the letter g arrives before another
  // step has passed.
  server.sendToAll(practice::Packet(ServerCommand::INPUT_PROMPT).text("Mã quà").int16(7));
  while (!canvas.currentDialog) engine::stepProgram(program, 0);
  for (const char* letter : {"g", "i", "o"}) {
    engine::stepProgram(program, 0, {{engine::InputEvent::Kind::keyDown, letter, letter}});
    steps(1);
  }
  EXPECT_EQ(canvas.inputDlg->textField.getText(), "gio");
}

TEST_F(WorldKeysTest, WhoJumpsOnIsNotHeldUpForLongWhenTheServerClosesAMenu) {
  constexpr int untilSeen = 60, jumps = 10, pause = 15;
  hear(practice::Packet(ServerCommand::SERVER_MENU).text("").byte(1).text("Mua").int16(1));
  steps(untilSeen);
  // The server closes a menu that has been seen. Keys may be held back for a moment after that,
  // but not through all ten presses, which take 150 steps.
  hear(practice::Packet(ServerCommand::SERVER_CONFIRM).byte(1));
  ASSERT_FALSE(canvas.isCovered());
  const int x = own.x;
  for (int i = 0; i < jumps; i++) {
    press("d");
    steps(pause);
  }
  EXPECT_GT(own.x, x);
}

TEST_F(WorldKeysTest, ATradeWaitsForALineInThePanelUnlessItHasEndedBefore) {
  using practice::Packet;
  PanelScreen& panel = PanelScreen::instance();
  addChar(5, own.x + 100);
  // A trade and the list of friends both want the panel while a clan's name is being typed there.
  // The line has to be finished first, and a trade that is over by then must not open late.
  for (const bool hasEnded : {false, true}) {
    panel.open(PanelScreen::TYPE_ACCOUNT);
    panel.show();
    PanelPrompts::instance().clanSearch();
    type("Gió ");
    hear(Packet(ServerCommand::TRADE, TradeNews::OPENED).int32(5));
    hear(Packet(ServerCommand::FRIEND, 0).byte(0));
    if (hasEnded) hear(Packet(ServerCommand::TRADE, TradeNews::CLOSED));
    type("Nhẹ");
    asked();
    press("return");
    steps(30);
    EXPECT_EQ(asked(), Lines{"searchClan name=\"Gió Nhẹ\""});
    EXPECT_EQ(panel.isTrading(), !hasEnded);
    panel.hideNow();
    steps(30);
    // The list came while the line was open and the trade had the first claim, yet it must not get
    // lost in either round.
    EXPECT_EQ(panel.type, PanelScreen::TYPE_FRIENDS) << "behind the trade";
    panel.hideNow();
    settle();  // or the second search would be the same order
  }
}

TEST_F(WorldKeysTest, OfTwoMenusThatComeWhileOneWritesBothAreSeen) {
  const auto menu = [](const char* caption) {
    return practice::Packet(ServerCommand::SERVER_MENU).text("").byte(1).text(caption).int16(1);
  };
  press("r");
  type("a");
  // Both come while the line is open, so they have to wait side by side: the second may not
  // replace the first, and each is tapped in the order of coming.
  hear(menu("Mua"));
  hear(menu("Bán"));
  press("return");
  for (const char* caption : {"Mua", "Bán"}) {
    steps(60);
    tap(caption);
  }
}

TEST_F(WorldKeysTest, BackspaceClosesOnlyALineThatIsEmptyForAWhile) {
  ChatTextField& bar = ChatTextField::instance();
  press("r");
  type("abc");
  // Two more than the line has letters. They meet an empty line and must leave it open, or "chào"
  // would be typed as orders.
  for (int i = 0; i < 5; i++) press("backspace");
  type("chào");
  EXPECT_EQ(bar.unsentLine(), "chào");
  for (int i = 0; i < 4; i++) press("backspace");
  // The line has now been empty for 30 steps, so the next backspace is meant for the line itself
  // and closes it.
  steps(30);
  press("backspace");
  EXPECT_FALSE(bar.isShown);
  press("r");
  EXPECT_FALSE(bar.isShown) << "what one goes on typing is no order";
}

TEST_F(WorldKeysTest, TheButtonsOfALineHaveKeysAndDeleteWhereverTheCaretIs) {
  const ChatTextField& bar = ChatTextField::instance();
  press("r");
  type("ab");
  // With the caret in front of the a, F2 still takes the b, the last letter. The second F2 empties
  // the line and leaves it open; the third finds nothing to delete and closes it.
  press("home");
  press("f2");
  EXPECT_EQ(bar.unsentLine(), "a");
  press("f2");
  EXPECT_TRUE(bar.isShown);
  press("f2");
  EXPECT_FALSE(bar.isShown);
}
