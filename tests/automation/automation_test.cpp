/*
 * Lets the automation play against a practice server and judges it mainly by the requests that
 * reach this server. A test first brings about a situation, by a wish, a change on the server or a
 * packet for the client, and then starts an errand through a chat word, the menu, a key or the
 * settings. That something happens is shown with waitUntil. That something does not happen is
 * shown by letting the game play on and comparing request counts, often after settle, so that
 * messages still under way are not taken for new ones. Much of the state sits in singletons such
 * as ModActions, TravelController and AutoPlaySettings, which work on the same character.
 */
#include "automation/automation_test.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "automation/way_back.h"
#include "base/process.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "net/item_step.h"
#include "net/map_id.h"
#include "net/option_id.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/potential_menu.h"
#include "play/info_ticker.h"
#include "play/mod/chat_words.h"
#include "play/mod/shortcut_keys.h"
#include "play/mod/slaughter.h"
#include "play/mod/switches.h"
#include "play/world_screen.h"
#include "practice/bag.h"
#include "practice/innate.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/item/item_template.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/skill/skill.h"

using namespace std::chrono_literals;

TEST_F(AutomationTest, TravelsAndFights) {
  constexpr int hill = 1, forest = 3;
  travelTo(hill);
  travelTo(forest);
  wishFor("auto 1");  // the world may fight on by itself
  ModController& automation = ModController::instance();
  // The same word starts and stops its way of fighting. Each round must therefore end switched
  // off, or the second word would begin with the first still at work.
  for (const char* word : {"ts", "ak"}) {
    SCOPED_TRACE(word);
    const int before = countRequests("attackMobs");
    WorldScreen::instance().focusActions.act(MapThings::instance().mobs.front());  // the first blow by hand
    automation.performWord(word);
    // More than two new attacks are required, so the blow by hand cannot satisfy this alone: at
    // least two have to come from the automation.
    EXPECT_TRUE(waitUntil([&] { return countRequests("attackMobs") > before + 2; }));
    automation.performWord(word);
    settle();  // the last blow
    const int blows = countRequests("attackMobs");
    playFor(1s);
    EXPECT_EQ(countRequests("attackMobs"), blows) << "no longer told to";
  }
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST_F(AutomationTest, TravelsArrive) {
  // The pairs are map numbers. Each journey needs a different means of getting on, so one that
  // fails points to the means named beside it.
  constexpr struct {
    const char* way;
    int from, to;
  } journeys[] = {{"through the door of the own home", 0, 21},
                  {"by ship and on through a gate", 26, 2},
                  {"down from the clouds", 45, 1},
                  {"with somebody who knows the way", 0, 122},
                  {"to and fro until the guide is found", 27, 102}};
  wishFor("task 5");
  for (const auto& [way, from, to] : journeys) {
    SCOPED_TRACE(way);
    // The start is reached with goTo and only the second leg is the travel under test.
    goTo(from);
    travelTo(to);
  }
  wishFor("hp 0");
  // The list below is opened while the character is down, so the travel has to begin with a dead
  // character and still end on map 1.
  ASSERT_TRUE(waitUntil([] { return Char::getOwnChar().isDown(); }));
  choose({"Di chuyển", "Trái Đất"});
  play(30);  // the list slides in
  tap("Đồi Cỏ Gió [1]");
  EXPECT_TRUE(waitUntil([&] { return map.mapId == 1; })) << "by way of home, where the dead wake up";
}

TEST_F(AutomationTest, OnASlowLineNobodyIsAskedToLeadBack) {
  constexpr int woods = 28, future = 102, guide = 38;  // she stands on both
  wishFor("task 5");
  int asked = 0;
  // The delays are milliseconds. They go up to twenty seconds, so that a travel which asks again
  // after a fixed patience would be caught sending a second request.
  for (const int delay : {1100, 7000, 20000}) {
    // The way to the woods is no part of the test and runs without delay. The slow line begins
    // just before the travel starts.
    server.delay = 0;
    goTo(woods);
    server.delay = delay;
    TravelController::instance().startTravel(future);
    EXPECT_TRUE(waitUntil([&] { return countRequests("talkToNpc") == asked + 1; }));
    ModMenu::openModMenu();  // is no answer
    play(40);
    // This answer is put in by hand and comes before the delayed one of the server. The travel has
    // to choose from it although another menu was opened in the meantime.
    hear(practice::Packet(ServerCommand::NPC_SAY_OPTIONS).int16(guide).text("").byte(1).text("Tương lai"));
    EXPECT_TRUE(waitUntil([&] { return map.mapId == future; }));
    // Plays on for longer than the delay, so that the server's own late answer arrives as well. It
    // must neither move the character nor lead to another question.
    playFor(std::chrono::milliseconds(delay + 1000));
    EXPECT_EQ(map.mapId, future);
    // Counts up with the rounds: 1, 2 and 3 questions in total after the three delays.
    EXPECT_EQ(countRequests("talkToNpc"), ++asked);
  }
}

TEST_F(AutomationTest, ATravelWaitsForTheShipToLand) {
  constexpr int station = 26, village = 16;  // a door leads there
  wishFor("task 5");
  goTo(station);
  OwnChar& own = Char::getOwnChar();
  // Set on the client alone, as if the ship were still flying. As long as it holds, no gate may be
  // asked for.
  own.inTransport = true;
  const int y = own.y;
  TravelController::instance().startTravel(village);
  playFor(13s);  // longer than a travel tries to get on
  EXPECT_EQ(countRequests("requestGateChange"), 0);
  Char::getOwnChar().exitRequested = true;
  // During the flight a position from the server takes back the request to leave, but must not
  // move the character: y stays as it was although 100 less was sent.
  own.resetPosition(own.x, own.y - 100);  // the server says that it stays
  EXPECT_FALSE(Char::getOwnChar().exitRequested);
  EXPECT_EQ(own.y, y);
  // The travel has not given up in those 13 seconds. Landing is enough to let it go on, without a
  // new startTravel.
  own.inTransport = false;
  EXPECT_TRUE(waitUntil([&] { return map.mapId == village; }));
}

TEST_F(AutomationTest, ATravelWithoutAWayEndsWithOneNotice) {
  constexpr struct {
    int from, to;
    const char* notice;
  } journeys[] = {{0, 122, "Lỗi tại dữ liệu"}, {27, 102, "Không thể tìm thấy đường đi"}};
  const auto& notices = InfoTicker::info().bubble.queue;
  wishFor("task 5");
  for (const auto& journey : journeys) {
    goTo(journey.from);
    TravelController::instance().startTravel(journey.to);
    // Empties the list each time the condition is polled and not once beforehand, because entering
    // another map during the search can fill it again.
    const auto nobodyHelps = [] {
      MapThings::instance().npcs.clear();
      return !TravelController::instance().travelActive;
    };
    EXPECT_TRUE(waitUntil(nobodyHelps));
    // Exactly one line is expected. A travel that failed anew in each step would fill the queue
    // with the same text.
    EXPECT_EQ(std::ranges::count(notices, journey.notice, [](const auto& line) { return line->text; }), 1);
  }
}

TEST_F(AutomationTest, OnlyThePlayersOwnCapsuleOpensItsList) {
  constexpr int capsule = 193;
  wishFor("item " + std::to_string(capsule));
  ASSERT_TRUE(waitUntil([] { return ItemUse::bagIndexOf(capsule) != -1; }));
  TravelController& travel = TravelController::instance();
  travel.startTravel(1);
  EXPECT_TRUE(waitUntil([&] { return countRequests("useItem") == 1; }));
  // Stops the travel after the capsule was used but before its list is looked for. The answer then
  // comes without a travel to use it, and must not open the panel for the player.
  travel.stopTravel();
  settle();
  EXPECT_FALSE(PanelScreen::instance().isShown) << "the list was for a travel that has ended";
  ItemUse::useItemByTemplate(capsule);
  EXPECT_TRUE(waitUntil([&] { return PanelScreen::instance().isShown; }));
}

TEST_F(AutomationTest, TheWayBackBeginsAnewWhenItsTravelHasGivenUp) {
  constexpr int village = 0, hill = 1;
  goTo(village);
  auto& gates = TileMap::instance().gates;
  // Takes the gates out of the map and keeps them, so that the travel started by goBack finds no
  // way and gives up. Putting them back later lets a new attempt succeed.
  const auto closed = std::exchange(gates, {});
  settings.goBackMap = hill;
  settings.goBack = true;
  const TravelController& travel = TravelController::instance();
  // First waits for the beginning and then for the end. Without the first wait, the second would
  // be true at once, before a travel had even started.
  EXPECT_TRUE(waitUntil([&] { return travel.travelActive; }));
  EXPECT_TRUE(waitUntil([&] { return !travel.travelActive; }));
  gates = closed;
  EXPECT_TRUE(waitUntil([&] { return map.mapId == hill; }));
}

TEST_F(AutomationTest, TheHarvestOnTheWayBackSendsNoLineAndChoosesNothing) {
  const int home = MapId::home(Char::getOwnChar().race);
  ChatTextField& line = ChatTextField::instance();
  CommandPtr choice;
  // Compares the command itself and not its caption, so a menu that was closed and built anew with
  // the same words would still count as touched.
  const auto isMenuOpen = [&] { return canvas.menu->isOpen() && canvas.menu->commands[0] == choice; };
  const auto openMenu = [&] {
    canvas.menu->show({choice = std::make_shared<Command>("Mua", nullptr)});
  };
  const auto openByKey = [&] {
    press("x");
    choice = canvas.menu->commands[0];
  };
  const struct {
    const char* what;
    std::function<void()> open;
    std::function<bool()> isUntouched;
    // Does nothing by default. Only the last case opens its menu after the harvest was asked for,
    // when the answer may still be on its way.
    std::function<void()> openLater = [] {};
  } cases[] = {
      {"a line", [&] { line.open(), type("xin ch"); }, [&] { return line.unsentLine() == "xin ch"; }},
      {"a menu", openMenu, isMenuOpen},
      {"one that is opened after the harvest", [&] { canvas.menu->drop(); }, isMenuOpen, openByKey},
  };
  goTo(home);
  const auto tree = std::make_shared<BeanTree>(0, CharState::Stand, 200, 200, 4, 0);
  // One bean is there to be picked, which gives the way back a reason to ask for the harvest.
  tree->beans = 1;
  MapThings::instance().beanTree = tree;
  settings.goBackMap = home;
  for (const auto& [what, open, isUntouched, openLater] : cases) {
    // Counted anew for each case, since the requests of the earlier cases stay in the list.
    const int harvests = countRequests("requestMagicTree");
    AutoPlaySettings::instance().returnToSpot();
    open();
    EXPECT_TRUE(waitUntil([&] { return countRequests("requestMagicTree") > harvests; }));
    openLater();
    // The second gives the server's answer time to arrive. It is this answer that could send the
    // line or choose from the open menu.
    playFor(1s);
    EXPECT_TRUE(isUntouched()) << what;
    AutoPlaySettings::instance().stayHere();
    line.close();
  }
}

TEST_F(AutomationTest, GivingUpTheSavedPlaceEndsTheWayBack) {
  settings.goBack = true;
  settings.goBackMap = 3;
  AutoPlaySettings& way = AutoPlaySettings::instance();
  way.returnToSpot();
  EXPECT_TRUE(waitUntil([] { return TravelController::instance().travelActive; }));
  // The switch ends the travel at once, but the way back itself may need some more steps to
  // notice, hence the wait below.
  switchOf(&ModSettings::goBack).press();
  EXPECT_FALSE(TravelController::instance().travelActive);
  EXPECT_TRUE(waitUntil([&] { return !way.isGoingBack(); }));
  settle();
  const int moves = countRequests("sendMove");
  playFor(1100ms);
  EXPECT_EQ(countRequests("sendMove"), moves);
}

TEST_F(AutomationTest, AMobBelowAPlatformIsReached) {
  // The character stands at y 264 and the mob spawns at y 408. That is only 9 to the side but 144
  // further down, with a platform between them.
  constexpr int hill = 1, x = 747, y = 264, mobX = 756, mobY = 408;
  goTo(hill);
  const auto& mobs = MapThings::instance().mobs;
  const auto isBelow = [](const MobPtr& mob) { return mob->spawnX == mobX && mob->spawnY == mobY; };
  const auto below = std::ranges::find_if(mobs, isBelow);
  ASSERT_NE(below, mobs.end());
  jumpTo(x, y);
  Char::getOwnChar().focus.mob = *below;
  const int64_t hp = (*below)->hp;
  settings.slaughterMobs = true;
  // Lost hit points are the proof that the mob was reached; an attack request alone could also
  // have been sent from too far away.
  EXPECT_TRUE(waitUntil([&] { return (*below)->hp < hp; }));
  EXPECT_GT(Char::getOwnChar().currentSkill->lastUseTime, 0) << "the skill rests between two blows";
}

TEST_F(AutomationTest, ChatCommandsAreNoChat) {
  ModController& automation = ModController::instance();
  // Both lines are taken as commands, but only one changeZone is sent in the end. A true result
  // therefore means that the line was understood, not that a request followed.
  EXPECT_TRUE(automation.performWord("k 300"));
  EXPECT_TRUE(automation.performWord("k 1"));
  // These begin with the letter of a command but have no number after it, so performWord must
  // leave them to the chat.
  for (const char* line : {"kẹo", "k biết", "c ơi, đi đâu đấy"})
    EXPECT_FALSE(automation.performWord(line)) << line;
  settle();
  EXPECT_EQ(countRequests("changeZone"), 1);
  EXPECT_EQ(countRequests("chat"), 0);
}

TEST_F(AutomationTest, AWalkThroughMenusWaitsForASlowServer) {
  bool& nothingArrives = Session::instance().isHeld;
  // Holds back what the server sends for 800 ms. The walk must wait for the menu instead of
  // choosing blindly or giving up.
  nothingArrives = true;
  ModActions::instance().innerPowerName = "Sức đánh +3% đến 20%";
  ModActions::instance().chooseInnerPower(20);
  playFor(800ms);
  nothingArrives = false;
  EXPECT_TRUE(waitUntil([&] { return countRequests("npcOption") > 1; }));
  std::vector<int64_t> choices;
  for (const practice::Request& request : server.requests()) {
    if (request.name == "npcOption") choices.push_back(request.number("option"));
  }
  // The order counts: entry 2 belongs to the first menu, entry 0 to the question that follows it.
  // Sent early or twice, the list would look different.
  EXPECT_EQ(choices, (std::vector<int64_t>{2, 0})) << "to roll, and yes";
}

TEST_F(AutomationTest, ARollEndsWithItsOptionOrARefusedChoice) {
  ModActions& actions = ModActions::instance();
  const auto roll = [&](int value) {
    actions.innerPowerName = "Sức đánh +3% đến 20%";
    actions.chooseInnerPower(value);
  };
  roll(12);
  // Another name is now shown, yet the running roll keeps the one it began with: +11% is too
  // little for the target 12, and +12% of the first name ends it.
  actions.innerPowerName = "HP +3% đến 20%";  // looked at, but no number given
  actions.checkInnerPower("Sức đánh +11%");
  EXPECT_EQ(actions.innerPowerTarget, 12);
  actions.checkInnerPower("Sức đánh +12%");
  EXPECT_EQ(actions.innerPowerTarget, -1);
  roll(12);
  // The option goes from 3 to 20, so 21 is refused. The refusal also ends the roll for 12 that was
  // still running.
  roll(21);
  EXPECT_EQ(actions.innerPowerTarget, -1);
  roll(12);
  PanelScreen::instance().hideNow();
  EXPECT_EQ(actions.innerPowerTarget, -1) << "with its panel";
}

TEST_F(AutomationTest, ARollEndsWithItsNumberOrWithTheGold) {
  constexpr int attack = 1, least = 3;
  ModActions& actions = ModActions::instance();
  // The first amount pays for a roll, which then gets its number. The second does not, so the
  // target has to be given up without any roll.
  for (const int64_t gold : {1'000'000'000, 100}) {
    SCOPED_TRACE(gold);
    onServer([&](practice::World&, practice::Hero& hero) { hero.character.gold = gold; });
    // Has to come before the text is cleared; a late message of the previous round would fill it
    // again and spoil the last check.
    settle();  // what was told of the roll before
    PanelScreen::login().intrinsicText.clear();
    actions.innerPowerName = "Sức đánh +3% đến 20%";
    actions.chooseInnerPower(least);
    EXPECT_EQ(actions.innerPowerTarget, least);
    EXPECT_TRUE(waitUntil([&] {
      onServer([&](practice::World&, practice::Hero& hero) {
        practice::Character& who = hero.character;
        // Unchanged gold means that no roll has been paid for yet. With 100 gold it stays that
        // way, so the lucky result is never handed out and the text does not begin with the
        // option.
        if (who.gold == gold) return;
        who.innate = attack, who.innatePercent = least;  // luck, after the first roll
        hero.send(practice::innate(who));
      });
      return actions.innerPowerTarget == -1;
    }));
    EXPECT_EQ(PanelScreen::login().intrinsicText.starts_with("Sức đánh"), gold > 100);
  }
}

TEST_F(AutomationTest, EatsABeanWhenOnlyTheHpAreLow) {
  settings.autoBean = true;
  play(20);
  EXPECT_EQ(countRequests("useItem"), 0);
  wishFor("hp 1");
  EXPECT_TRUE(waitUntil([&] { return countRequests("useItem") == 1; }));
  settle();
  wishFor("hp 1");
  // Emptied on the client, so that the next need for a bean finds none and leads to the complaint.
  Char::getOwnChar().bagItems.clear();
  const auto complains = [] { return isPainted(TextTable::instance().outOfBeans); };
  EXPECT_TRUE(waitUntil(complains));
  // Waits for the complaint to go away first. Otherwise the first one, still on the screen, would
  // be taken for a second.
  EXPECT_TRUE(waitUntil([&] { return !complains(); }));
  playFor(2s);
  EXPECT_FALSE(complains()) << "once is enough";
}

TEST_F(AutomationTest, FightsOnBesideThingsThatCannotBeHad) {
  constexpr int hill = 1, gold = 76, first = 500, second = 501;
  travelTo(hill);
  const OwnChar& own = Char::getOwnChar();
  auto& items = MapThings::instance().items;
  // These two are put on the client's map only, at the character's feet. The server doesn't know
  // them, so picking them up cannot succeed.
  for (const int id : {first, second}) items.push_back(GroundItem::makePlaced(-1, id, gold, own.x, own.y, 0));
  const auto asked = [&] {
    std::vector<int64_t> things;
    for (const practice::Request& request : server.requests()) {
      // The filter leaves out what mobs may drop during the fight, which the automation may pick
      // up as well. It relies on such things having numbers below 500.
      if (request.name == "pickItem" && request.number("itemId") >= first)
        things.push_back(request.number("itemId"));
    }
    return things;
  };
  std::vector<int64_t> each = {first, second};
  settings.slaughterMobs = true;
  EXPECT_TRUE(waitUntil([&] { return asked().size() >= each.size(); }));
  EXPECT_EQ(asked(), each) << "one after the other";
  const int blows = countRequests("attackMobs");
  // For two seconds neither thing is asked for again, and the fight goes on. Later both get a
  // second try in the same order, which gives 500, 501, 500, 501.
  playFor(2s);
  EXPECT_EQ(asked(), each) << "not again so soon";
  EXPECT_TRUE(waitUntil([&] { return countRequests("attackMobs") > blows; }));
  each.insert(each.end(), {first, second});
  EXPECT_TRUE(waitUntil([&] { return asked().size() >= each.size(); }));
  std::vector<int64_t> again = asked();
  again.resize(each.size());  // a busy machine has asked more often by now
  EXPECT_EQ(again, each);
}

TEST_F(AutomationTest, WhatThePlayerThrowsAwayLiesThereUntilHePicksItUp) {
  constexpr int gloves = 12, slot = 5, stars = 2;
  onServer([](practice::World&, practice::Hero& hero) {
    // The stars mark these gloves. That they still have them at the end shows that the same thing
    // came back and not merely one of the same kind.
    hero.character.bag[slot] = {gloves, 1, {{OptionId::STAR_PLACES, stars}}};
    practice::showClothes(hero);
  });
  const OwnChar& own = Char::getOwnChar();
  const auto hasGloves = [] { return ItemUse::bagIndexOf(gloves) != -1; };
  ASSERT_TRUE(waitUntil(hasGloves));
  own.useItem(ItemStep::DROP, ItemStore::BAG, slot);
  ASSERT_TRUE(waitUntil([&] { return canvas.currentDialog != nullptr; }));
  play(30);  // he reads the question
  tap("Có");
  const auto& items = MapThings::instance().items;
  ASSERT_TRUE(waitUntil([&] { return !items.empty(); }));
  EXPECT_FALSE(hasGloves());
  // Makes sure that picking up is switched on; otherwise the missing request below would prove
  // nothing.
  ASSERT_TRUE(settings.autoPickUp);
  playFor(1s);
  EXPECT_EQ(countRequests("pickItem"), 0) << "he doesn't want it";
  press("q");
  ASSERT_TRUE(waitUntil(hasGloves));
  EXPECT_EQ(ItemUse::bagItemAt(ItemUse::bagIndexOf(gloves))->optionValue(OptionId::STAR_PLACES), stars);
}

TEST_F(AutomationTest, AThingOfTheListIsUsedAgainWhenItWorksNoMore) {
  constexpr int usedUp = 0, capsule = 193, seconds = 8;
  Item gone;
  // This template is not in the bag. It stands first in the list, so the capsule behind it is used
  // only if an entry without a thing is passed over.
  gone.tmpl = ItemTemplateTable::get(usedUp);
  ModActions& actions = ModActions::instance();
  actions.toggleAutoItem(gone, true);
  wishFor("item " + std::to_string(capsule));
  ASSERT_TRUE(waitUntil([] { return ItemUse::bagIndexOf(capsule) != -1; }));
  const int icon = ItemUse::iconOfTemplate(capsule);
  actions.toggleAutoItem(*ItemUse::bagItemAt(ItemUse::bagIndexOf(capsule)), true);
  actions.autoItemReadyAt = 1;  // its ten seconds are over
  server.delay = 1100;
  std::vector<int64_t> uses;
  ASSERT_TRUE(waitUntil([&] {
    // One use is noted for each new request, and a timer of 8 seconds is sent in reply. The
    // condition holds with the second use, so the two times are the start and the end of one such
    // span.
    if (countRequests("useItem") == std::ssize(uses)) return false;
    uses.push_back(engine::epochMillis());
    const practice::Packet timer = practice::Packet(ServerCommand::ICON_TIMER).int16(icon).int16(seconds);
    onServer([&](practice::World&, practice::Hero& hero) { hero.send(timer); });
    return uses.size() == 2;
  }));
  // The second use must come more than 8000 ms after the first. On this slow line, an automation
  // that didn't heed the timer would use the capsule again too early.
  EXPECT_GT(uses.back() - uses.front(), seconds * 1000);
  actions.toggleAutoItem(*ItemUse::bagItemAt(ItemUse::bagIndexOf(capsule)), false);
  ASSERT_EQ(actions.autoItems.size(), 1u);
  EXPECT_EQ(actions.autoItems.front().id, usedUp);
}

TEST_F(AutomationTest, BuysAsManyAsThePlayerSays) {
  const auto item = std::make_shared<Item>();
  item->tmpl = ItemTemplateTable::get(0);
  // 501 is refused while 500 is accepted further down, so the limit lies between them. A refused
  // number leaves no purchase behind.
  settings.setAutoBuy(item, "501");
  EXPECT_FALSE(settings.autoBuyItem);
  settings.setAutoBuy(item, "3");
  EXPECT_TRUE(waitUntil([&] { return !settings.autoBuyItem; }));
  // Serves as an end mark: once the chat line has arrived, the purchases sent ahead of it have
  // arrived too and can be counted.
  RequestService::instance().chat("xong");
  EXPECT_TRUE(waitUntil([&] { return countRequests("chat") == 1; }));  // and all that was sent before it
  EXPECT_EQ(countRequests("shopItem"), 3);
  settings.setAutoBuy(item, "500");  // there is no shop
  EXPECT_TRUE(waitUntil([&] { return !settings.autoBuyItem; }));
  // The three from before are part of this count. Without a shop, the order for 500 has to stop
  // after at most 37 more requests.
  EXPECT_LE(countRequests("shopItem"), 40);
  EXPECT_TRUE(waitUntil([&] {
    // More than one dialog may be waiting, so the key is pressed until none is left.
    press("return");
    return !canvas.currentDialog;
  }));
  settings.setAutoBuy(item, "500");
  // A refusal in the words of the server ends the purchase at once, without waiting for more
  // answers.
  hear(practice::Packet(ServerCommand::NPC_SAY).int16(0).text("Bạn không đủ vàng"));
  EXPECT_FALSE(settings.autoBuyItem);
}

TEST_F(AutomationTest, AQuestionWithoutAnAnswerLeavesTheRaisedStatAsItIs) {
  constexpr int hp = 0, mp = 1, player = 16;
  ModActions::instance().setStatRaiseTarget(hp, player, "500");
  // Asking for another stat must not overwrite the goal already set. That may happen only with an
  // answer, and the line is closed without one.
  PotentialMenu::askForGoal(mp, player);
  ChatTextField::instance().close();
  EXPECT_EQ(settings.statRaiseIndex, hp);
}

TEST_F(AutomationTest, MenuChatWordAndKeyTurnTheSameSwitch) {
  ASSERT_TRUE(settings.autoPickUp);
  choose({"Nhặt đồ", "Tự động nhặt [Bật]"});
  EXPECT_FALSE(settings.autoPickUp);
  ModController::instance().performWord("anhat");
  EXPECT_TRUE(settings.autoPickUp);
  // Starting from on, the menu turns it off, the chat word on and the key off again. Each of the
  // three thus has to act on the same flag.
  pressShortcutKey('n');
  EXPECT_FALSE(settings.autoPickUp);

  // The steps are mobs, players, mobs, nobody. Both kinds exclude each other, so the third word
  // changes over and only the fourth one switches off.
  for (const char* word : {"ts", "tsboss", "ts", "ts"}) ModController::instance().performWord(word);
  EXPECT_FALSE(settings.slaughterMobs || settings.slaughterChars) << "mobs instead of players, then nobody";
}

TEST_F(AutomationTest, AnAnswerIsNeitherChatNorACommand) {
  ChatTextField& bar = ChatTextField::instance();
  const auto answer = [&](const std::string& text) {
    // The caption contains the present speed, so it is built anew for each question; a fixed text
    // would not be found after the first answer.
    choose({"Khác", "Tốc độ chạy " + std::to_string(Char::getOwnChar().speed)});
    bar.field.setText(text);
    bar.okCommand->perform();
    EXPECT_FALSE(bar.isShown);
  };
  answer("7");
  // The server sends its own values again, which must not undo the chosen speed.
  onServer([](practice::World&, practice::Hero& hero) { practice::showClothes(hero); });
  settle();
  EXPECT_EQ(Char::getOwnChar().speed, 7) << "whatever the server says";
  answer("ts");
  EXPECT_FALSE(settings.slaughterMobs);
  // Even an empty answer has to end the question. If it didn't, the 9 below would become the speed
  // instead of a chat line.
  answer("");
  bar.open();
  bar.field.setText("9");
  bar.okCommand->perform();
  EXPECT_TRUE(waitUntil([&] { return countRequests("chat") == 1; })) << "the question is over";
  EXPECT_EQ(Char::getOwnChar().speed, 7);
}

TEST_F(AutomationTest, NobodyAsksAboutAMissingDisciple) {
  pressShortcutKey('i');
  settle();
  EXPECT_EQ(countRequests("requestPetInfo"), 0);
}

TEST_F(AutomationTest, TheNextCharacterInheritsNoErrands) {
  ModActions& actions = ModActions::instance();
  TravelController& travel = TravelController::instance();
  AutoPlaySettings& wayBack = AutoPlaySettings::instance();
  // Lives until the end of the test, because the second change connects to it and the checks after
  // that need the connection.
  const practice::Server elsewhere;
  const auto goElsewhere = [&] {  // where another one has this number
    Session::instance().close();
    engine::skipTime(100);
    Session::instance().connect("127.0.0.1", elsewhere.port());
  };
  // A character is known by its number together with its server. The first change gives another
  // number on the same server, the second leads to another server, where the number alone would
  // not tell the difference.
  const std::function<void()> changes[] = {[] { Char::getOwnChar().charId++; }, goElsewhere};
  for (const auto& change : changes) {
    constexpr int hp = 0, disciple = 18;
    actions.setStatRaiseTarget(hp, disciple, "5000000");
    const int asked = countRequests("raiseDisciplePoints");
    // Waits until points are really being raised, so that it is a running errand and not just a
    // stored one that has to end.
    EXPECT_TRUE(waitUntil([&] { return countRequests("raiseDisciplePoints") > asked; }));
    settings.goBack = settings.locateBoss = settings.autoRevive = settings.autoChatOn = true;
    settings.goBackMap = 3;
    settings.autoWheel = settings.autoCrystallize = true;
    settings.setAutoBuy(std::make_shared<Item>(), "9");
    actions.innerPowerTarget = 12;
    travel.startTravel(3);
    wayBack.returnToSpot();
    // Called with the same character first, as on a change of map, where the errands must stay.
    // The call after the change has to drop them.
    settings.setActive(true);
    EXPECT_TRUE(settings.goBack && settings.locateBoss) << "the same character on the next map";
    EXPECT_TRUE(travel.travelActive && settings.autoBuyItem && settings.autoWheel);
    change();
    settings.setActive(true);
    EXPECT_FALSE(settings.goBack || settings.locateBoss || travel.travelActive || settings.autoBuyItem);
    EXPECT_FALSE(settings.autoChatOn || settings.autoWheel || settings.autoCrystallize);
    EXPECT_EQ(settings.goBackMap, -1);
    EXPECT_EQ(settings.statRaiseIndex, -1);
    EXPECT_EQ(actions.innerPowerTarget, -1);
    // The way back gives up in the next step of the program, not within setActive, so it can be
    // checked only now.
    steps(1);
    EXPECT_FALSE(wayBack.isGoingBack());
    EXPECT_TRUE(settings.autoRevive) << "a habit, no errand";
  }
}

TEST_F(AutomationTest, AClickOnTheBadgeOpensTheMenuAndMovesNobody) {
  const int x = Char::getOwnChar().x;
  play(100);
  // The badge is at the top in the middle. Such a tap must not reach the world behind it, where it
  // would send the character walking.
  tap(canvas.width / 2, 12);
  EXPECT_TRUE(canvas.menu->showing);
  play(100);
  EXPECT_EQ(Char::getOwnChar().x, x);
}

TEST_F(AutomationTest, SettingsOutliveTheProgram) {
  MachineSettings& machine = MachineSettings::instance();
  bool* const switches[] = {&settings.zoneChars,   &settings.showAssistButton, &settings.showXmapButton,
                            &settings.bossNotices, &machine.intAmounts,        &machine.resourceBitFlip,
                            &machine.hideNotch,    &machine.debugMode};
  settings.targetFps = 90, settings.beanHpPercent = 37, settings.beanMpPercent = 41;
  // Positions of characters in the record, not numbers of fields. They fit only while the three
  // numbers have two digits each. The last two are not in rising order: hideNotch is stored at 23,
  // behind debugMode at 21.
  constexpr int places[] = {3, 5, 7, 15, 17, 19, 23, 21};  // in a record that earlier versions also read
  for (bool* one : switches) {
    // Exactly one switch is on in each round, so two fields mixed up in saving or loading cannot
    // cancel each other out.
    for (bool* each : switches) *each = each == one;
    std::string record = "90;0;0;0;37;41;0;0;0;0;0";
    record[places[std::ranges::find(switches, one) - switches]] = '1';
    settings.saveSettings();
    EXPECT_EQ(RecordStore::loadString("ModSettings"), record);
    // Turns all switches to the opposite and spoils the numbers, so that the right values can come
    // from nowhere but the record.
    for (bool* each : switches) *each = each != one;
    settings.targetFps = settings.beanHpPercent = settings.beanMpPercent = 1;
    // The speed is not in the record; starting up has to bring it back to 1 whatever it was.
    engine::setGameSpeed(2);
    settings.startUp();
    EXPECT_EQ(engine::gameSpeed(), 1);
    for (size_t i = 0; i < std::size(switches); i++) EXPECT_EQ(*switches[i], switches[i] == one) << i;
  }
  EXPECT_EQ(settings.targetFps, 90);
  EXPECT_EQ(settings.beanHpPercent, 37);
  EXPECT_EQ(settings.beanMpPercent, 41);
  // Read field by field, 75 becomes the frame rate and 1 switches zoneChars on. The ? and the
  // absent rest change nothing: 37 is still there, and debugMode is on from the last round of the
  // loop.
  RecordStore::saveString("ModSettings", "75;1;?");  // of a version that stored less, and damaged
  settings.zoneChars = false;
  settings.loadSettings();
  EXPECT_TRUE(settings.targetFps == 75 && settings.zoneChars);
  EXPECT_TRUE(settings.beanHpPercent == 37 && machine.debugMode) << "what it doesn't tell stays";
}

TEST_F(AutomationTest, ItsHelpIsNoNews) {
  ModController::instance().showHelp();
  const auto& notices = PanelLists::instance().notices;
  EXPECT_EQ(notices.size(), 2u) << "the chat words and the keys";
  // The notices are in the list but already marked as read, so showing the help doesn't announce
  // anything new to the player.
  EXPECT_TRUE(std::ranges::all_of(notices, &NoticeEntry::read));
}
