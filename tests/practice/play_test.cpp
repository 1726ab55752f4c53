// What a player does with the practice world, through the client's own buttons.

#include "automation/boss_notice.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "graphics/canvas.h"
#include "net/clan_role.h"
#include "net/item_id.h"
#include "net/option_id.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "net/skill_id.h"
#include "net/skill_phase.h"
#include "net/task_id.h"
#include "panel/combine_page.h"
#include "panel/crystallizing.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/auto_wheel.h"
#include "play/lucky_wheel.h"
#include "play/mod/strikes.h"
#include "play/world_screen.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/followers.h"
#include "practice/smithy.h"
#include "practice/tasks.h"
#include "support/choose_row.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/menu.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/screen_effects.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/talk/private_chat.h"

namespace {

// Ties both sides of a game together. The tests act through keys, taps or requests on the client,
// then wait until the client's singletons and the server's hero show the result. Changes made in
// onServer reach the client just when a packet is sent or the server tells of them itself, so a
// wait has to follow them.
struct PracticePlay : PlayingTest {
  PanelScreen& panel = PanelScreen::instance();
  OwnChar& own = Char::getOwnChar();
  RequestService& requests = RequestService::instance();

  // Taps what a menu or a page shows, once it stands still.
  void choose(const std::string& text) {
    // A tap hits the place where the text was painted last. Thirty steps let a sliding menu or
    // page come to rest, otherwise the finger would land where the text had been.
    constexpr int slide = 30;
    EXPECT_TRUE(waitUntil([&] { return isPainted(text); })) << text;
    play(slide);
    tap(text);
  }

  // The condition runs in onServer, where the hero may be read, and its result is carried out in a
  // local flag. It is called again until it holds or waitUntil gives up, so it must not change
  // anything.
  bool waitForHero(const std::function<bool(const practice::Hero& hero)>& condition) {
    return waitUntil([&] {
      bool is = false;
      onServer([&](practice::World&, practice::Hero& hero) { is = condition(hero); });
      return is;
    });
  }
};

}  // namespace

TEST_F(PracticePlay, EachBlowComesFromWhereTheCharacterStands) {
  constexpr int reach = 50;
  const MobPtr dummy = MapThings::instance().mobAt(1);
  ASSERT_TRUE(dummy);
  // Both coordinates have to agree exactly. Asking for Stand as well rules out a chance match in
  // the middle of a jump.
  const auto standsThere = [&](const practice::Hero& hero) {
    return own.state == CharState::Stand && own.x == hero.x && own.y == hero.y;
  };
  // Both keys stay down until the jump has begun, which makes it a jump to the left and not
  // straight up.
  hold("up");
  hold("left");
  EXPECT_TRUE(waitUntil([&] { return own.state == CharState::Jump; }));
  release("up");
  release("left");
  EXPECT_TRUE(waitForHero(standsThere)) << "landed";
  hold("right");
  // Walks until the dummy is less than 50 pixels to the right, near enough for the blows that
  // follow.
  EXPECT_TRUE(waitUntil([&] { return dummy->x - own.x < reach; }));
  release("right");
  EXPECT_TRUE(waitForHero(standsThere));
  for (const int blow : {1, 2}) {
    SCOPED_TRACE(blow);
    // A press while the skill still recharges would send no blow, and the wait below for the next
    // request would fail.
    EXPECT_TRUE(waitUntil([&] { return isReady(*own.currentSkill); }));
    press("return");
    // The count covers the whole test, so the first round waits for one attack and the second for
    // two. The position is compared again afterwards, as a blow must not leave client and server
    // at different places.
    EXPECT_TRUE(waitUntil([&] { return countRequests("attackMobs") >= blow; }));
    EXPECT_TRUE(waitForHero(standsThere));
  }
  EXPECT_TRUE(waitUntil([&] { return dummy->hpPercent < 100; })) << "its bar shows the blows";
}

TEST_F(PracticePlay, TheChatOpensDuringAStrike) {
  // The client is placed 20 pixels left of the dummy without walking, and one step lets it notice
  // its new surroundings.
  own.x = MapThings::instance().mobAt(0)->x - 20;
  steps(1);
  press("return");
  // The key for the chat must come while the strike is still being shown. Pressed earlier, it
  // would prove nothing about a strike.
  ASSERT_TRUE(waitUntil([&] { return own.skillPlay.anim; }));
  press("r");
  // The chat has to open without breaking off the strike, so both are looked at in the same
  // moment.
  EXPECT_TRUE(own.skillPlay.anim && ChatTextField::instance().isShown);
}

TEST_F(PracticePlay, ANewSkillIsUsedByTheKeyThatItWasPutOn) {
  constexpr int staff = 0, mist = 1, rowOfMist = 7;
  onServer([](practice::World&, practice::Hero& hero) {
    // Writing the task changes the server's record alone, so its description is sent along. The
    // power gained after it brings the second skill.
    hero.character.task = 5;
    hero.send(practice::describeTask(hero.character));
    practice::gainPower(hero, 1000);
  });
  ASSERT_TRUE(waitUntil([&] { return own.skills.size() == 2; }));
  EXPECT_EQ(Char::getOwnChar().taskMapId(), practice::tasks()[5].steps[0].map[0]);
  const SkillBar& bar = SkillBar::instance();
  EXPECT_TRUE(waitUntil([&] { return bar.keySkills[1] == own.skills[1]; })) << "it is at hand at once";
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  choose("Kỹ");
  // Counting from -1 gives eight presses: the first lands on row 0 and the eighth on row 7.
  for (int row = -1; row < rowOfMist; row++) press("down");
  press("return");
  choose("phím tắt");
  choose("phím 3");
  // Slots count from 0, so key 3 is index 2. The skill had been put on index 1 by itself when it
  // was learnt, and that place must be empty again after the move, or it would lie on two keys.
  const std::vector<int> layout = {staff, -1, mist, -1, -1, -1, -1, -1, -1, -1};
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.character.skillSlots == layout; }));
  panel.hide();
  EXPECT_TRUE(waitUntil([&] { return !panel.isShown; }));

  // Beside a dummy the first key strikes at once, and a strike takes no other key.
  const auto pressAtRest = [&](const std::string& key) {
    EXPECT_TRUE(waitUntil([&] { return !own.skillPlay.anim; }));
    press(key);
  };
  own.x = MapThings::instance().mobAt(0)->x - 20;
  pressAtRest("1");
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.skill == staff; }));
  // The first press of a key whose skill is not in hand selects it, and the second one uses it.
  // The server notes the use in readyAt, which is why the selection and the recharge are awaited
  // apart.
  pressAtRest("3");
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.skill == mist; }));
  pressAtRest("3");
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.readyAt.contains(mist); })) << "not used";

  onServer([](practice::World&, practice::Hero& hero) { practice::gainPower(hero, 10000); });
  EXPECT_TRUE(waitUntil([&] { return own.skills.size() == 3; }));
  EXPECT_EQ(own.levelIndex, practice::levelOf(own.power));
  EXPECT_GT(std::ssize(own.levelNames), own.levelIndex);
  // The key bar, the touch bar and the current skill each hold a pointer of their own. After a
  // rise in level all of them must lead to the new skill, as one left behind would go on showing
  // level 1.
  for (const Skill* skill : {bar.keySkills[0], bar.keySkills[2], bar.touchSkills[0], own.currentSkill}) {
    ASSERT_TRUE(skill);
    EXPECT_EQ(skill->level, 2) << skill->tmpl->name;
  }
}

TEST_F(PracticePlay, WhatAMobLeavesFallsDownAndIsPickedUpByTwoSlowTaps) {
  constexpr int apple = 20, goldCoins = 28, away = 150, apart = 40, slow = 400;
  // With the automatic pick-up on, the things could vanish before a finger has touched them.
  ModSettings::instance().autoPickUp = false;
  onServer([](practice::World& world, practice::Hero& hero) {
    // The packet is put together by hand so that the things lie at known places. Its last byte
    // before the loop, 2, announces how many things follow, and must match the number of rounds.
    practice::Packet death(ServerCommand::MOB_DIE);
    death.byte(1).amount(10).flag(false).byte(2);
    for (const int i : {0, 1}) {
      // Each thing goes into the zone and into the packet with the same id, so the server knows
      // what the client will ask for. The two lie 150 and 190 pixels right of the hero and belong
      // to the hero.
      const practice::GroundItem& item =
          hero.zone->items.emplace_back(practice::GroundItem{world.newItemId(),
                                                             {i == 0 ? apple : goldCoins, 40},
                                                             hero.x + away + apart * i,
                                                             hero.y,
                                                             hero.id(),
                                                             world.now() + 60000});
      death.int16(item.id).int16(item.thing.id).int16(item.x).int16(item.y).int32(item.owner);
    }
    hero.zone->tell(death);
  });
  const auto& items = MapThings::instance().items;
  ASSERT_TRUE(waitUntil([&] { return items.size() == 2; }));
  for (const int i : {0, 1}) {
    EXPECT_EQ(items[i]->ownerId, own.charId);
    EXPECT_EQ(items[i]->destX, own.x + away + apart * i);
    // The thing falls first. Its owner and target are known at once, but its height agrees with
    // the ground just when it rests.
    EXPECT_TRUE(waitUntil([&] { return items[i]->state == GroundItem::Resting && items[i]->y == own.y; }));
  }

  const Camera& camera = Camera::instance();
  // Things have places in the world and taps have places on the screen, so the camera's corner is
  // subtracted at the moment of the tap.
  const auto tapThing = [&] { tap(items[0]->x - camera.x, items[0]->y - camera.y); };
  const auto pickUp = [&] {
    // The pointer is kept to recognise the thing later. After a pick-up another one moves to index
    // 0, and tapping that by mistake would spoil the next part.
    const auto thing = items[0];
    tapThing();
    const int64_t first = Clock::currentTimeMillis();
    // Waits for the end of the walk and for more than 400 milliseconds, so that the second tap
    // can't count as a double click.
    EXPECT_TRUE(waitUntil([&] { return !own.moveTarget && Clock::currentTimeMillis() - first > slow; }));
    if (!items.empty() && items[0] == thing) tapThing();  // one is enough for what was already chosen
  };
  pickUp();
  EXPECT_TRUE(waitForHero([&](const auto& hero) {
    return std::ranges::count(hero.character.bag, apple, &practice::Thing::id) == 1;
  }));
  // The apple has to leave the client's list first. Then index 0 is the gold, and the same pickUp
  // works for it.
  ASSERT_TRUE(waitUntil([&] { return items.size() == 1; }));
  const int64_t gold = own.purse.gold;
  pickUp();
  // Gold takes no slot in the bag: its quantity, 40, is added to the purse on the server, and the
  // client has to follow.
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.character.gold == gold + 40; }));
  EXPECT_TRUE(waitUntil([&] { return own.purse.gold == gold + 40; }));
}

TEST_F(PracticePlay, ADoubleClickGoesForWhomItMeant) {
  constexpr int village = 7, head = 14, away = 250;
  goTo(village);
  const NpcPtr npc = MapThings::instance().findNpc(head);
  ASSERT_TRUE(npc);
  const Camera& camera = Camera::instance();
  const auto tapNpc = [&] { tap(npc->x - camera.x, npc->y - camera.y - 10); };
  // Four cases: a short and a long pause, each with a finger that follows the moving picture and
  // one that stays. The walk begins after the first tap, so by the second the person may have
  // moved away from under the finger.
  for (const int pause : {7, 20}) {
    for (const bool fingerFollows : {false, true}) {
      SCOPED_TRACE(std::to_string(pause) + (fingerFollows ? " following" : ""));
      // Each case starts 250 pixels to the left again. The place last sent is set too, so that
      // both agree before the next walk.
      own.x = own.sentX = npc->x - away;
      play(30);  // the picture follows
      tapNpc();
      if (fingerFollows) {
        play(pause);
        tapNpc();
      } else {
        // tapAgain is given the pause alone and no new place, so this finger doesn't look where
        // the person has gone.
        tapAgain(pause);
      }
      EXPECT_TRUE(waitUntil([&] { return canvas.menu->showing; }));
      EXPECT_LT(std::abs(own.x - npc->x), 100);
      // A menu left open would satisfy the wait of the next case before anything had happened.
      canvas.menu->drop();
    }
  }
}

TEST_F(PracticePlay, ATapOnANameLeadsToItsOwner) {
  // Flight is allowed on purpose, so staying on the ground below is a choice of the walk and not a
  // lack of ability.
  own.canFly = true;
  const int ground = own.y;
  tap("[0] Bà Mây");
  steps(2);
  const NpcPtr npc = own.focus.npc.lock();
  ASSERT_TRUE(npc && own.moveTarget);
  int highest = own.y;
  EXPECT_TRUE(waitUntil([&] {
    // Heights grow downwards, so the smallest y is the highest point. It is gathered at every look
    // during the walk, and must equal the ground at the end.
    highest = std::min(highest, own.y);
    return !own.moveTarget && own.state == CharState::Stand;
  }));
  EXPECT_EQ(highest, ground);
  EXPECT_LT(std::abs(own.x - npc->x), 60);
}

TEST_F(PracticePlay, AWalkIntoTheEarthEndsForThoseWhoFly) {
  constexpr int pools = 30;
  goTo(pools);
  own.canFly = true;
  // Character and camera are placed by hand in the air over the pool. The camera follows after the
  // position has been set, since the tap below is reckoned from its corner.
  own.x = 690;
  own.y = 408;
  own.state = CharState::Fly;
  Camera::instance().enterMap(-1, -1);
  WorldScreen::shared().buttons.place();
  const Camera& camera = Camera::instance();
  // The target lies 71 pixels below the character, at 479 against 408, inside the earth. It can't
  // be reached, so the walk must find its end in another way than by arriving.
  tap(767 - camera.x, 479 - camera.y);
  steps(2);
  ASSERT_TRUE(own.moveTarget);
  EXPECT_TRUE(waitUntil([&] { return !own.moveTarget && own.state == CharState::Stand; }));
  // Ten more steps show that the character stays at rest and doesn't rise again towards the
  // target.
  play(10);
  EXPECT_EQ(own.state, CharState::Stand);
  EXPECT_EQ(own.sentX, own.x);
}

TEST_F(PracticePlay, APulledMapIsWholeAtOnce) {
  goTo(1);
  Camera& camera = Camera::instance();
  camera.place(500, camera.maxY);
  steps(1);
  camera.drag(100, 0);
  const int outside = 90;  // beside a narrow map and below its end
  // The lower edge of the picture is moved 90 pixels past the end of the map. With the values of
  // left, the three pictures cover the place after the drag, and views beyond the left and the
  // right edge.
  camera.y = TileMap::instance().pixelHeight - camera.height + outside;
  for (const int left : {camera.x, -outside, TileMap::instance().pixelWidth - camera.width + outside}) {
    camera.x = left;
    const auto picture = engine::takePicture([&] {
      Canvas g;
      // Tiles are painted at their places in the world, so the canvas is shifted by the camera
      // first. Without it the picture would show the map's upper left corner.
      g.translate(-camera.x, -camera.y);
      TileMap::instance().paintTiles(g);
    });
    const Bytes pixels = picture->pixels();
    // Index of the first byte in the line ten pixels above the bottom, with four bytes for each
    // pixel. Starting with a size_t keeps the product from being reckoned in int.
    const size_t row = size_t{4} * picture->width() * (picture->height() - 10);  // in the earth
    for (const int x : {2, picture->width() - 2}) {
      // The three colour bytes together are 0 for a black pixel, which would mean that no tile has
      // been painted this close to the edge.
      EXPECT_GT(pixels[row + 4 * x] + pixels[row + 4 * x + 1] + pixels[row + 4 * x + 2], 0)
          << left << ", " << x;
    }
  }
}

TEST_F(PracticePlay, OnlyDecorationsInTheColoursOfTheMapStayInMemory) {
  // The maps are visited in one session, so pictures kept from an earlier one would still be in
  // the cache and give themselves away by their tile set. Layer 0 is exempt from the rule.
  for (const int mapId : {0, 1, 7, 14, 45}) {
    goTo(mapId);
    for (const auto& [picture, image] : BgItem::shared().images) {
      EXPECT_TRUE(picture.layer == 0 || picture.tileSet == TileMap::instance().tileSetId)
          << mapId << " has " << picture.imageId;
    }
  }
}

TEST_F(PracticePlay, WhoRestsRecoversAsTheServerSees) {
  constexpr int resident = 1;
  ASSERT_TRUE(waitUntil([] { return MapThings::instance().findChar(resident) != nullptr; }));
  const CharPtr other = MapThings::instance().findChar(resident);
  onServer([](practice::World& world, practice::Hero& hero) {
    for (practice::Hero* each : {&hero, world.find(resident)}) each->hp = 20;
    // The gold is changed without sending it, so 77 can reach the purse just through what the
    // server tells by itself while the hero recovers.
    hero.character.gold = 77;
  });
  own.hp = other->hp = 0;  // a blow that only the client has counted
  // More than 20 means that the server's value has arrived and grown. The client's own zero could
  // not lead there by a recovery of its own that started from nothing in the same way for both.
  EXPECT_TRUE(waitUntil([&] { return own.hp > 20 && other->hp > 20; }));
  EXPECT_EQ(own.purse.gold, 77);
}

TEST_F(PracticePlay, FriendsAreKnownFromTheLoginOn) {
  constexpr int mai = 99;
  onServer([](practice::World&, practice::Hero& hero) { hero.character.friends = {mai}; });
  // Plays the message of the login again, as it was recorded, after the friend has been added. The
  // client must ask for its friends because of it, without opening the panel that shows them.
  hear(ServerCommand::SUB_COMMAND, heard.at({ServerCommand::SUB_COMMAND, 0}));  // the character comes in
  EXPECT_TRUE(waitUntil([&] { return KnownPeople::instance().ids.contains(mai); }));
  EXPECT_FALSE(panel.isShown);
}

TEST_F(PracticePlay, TheDeadChooseWhereTheyWakeUp) {
  constexpr int hill = 1, home = 21;
  constexpr struct {
    const char* choice;
    int mapId;
  } ways[] = {{"Hồi sinh", hill}, {"Về nhà", home}};
  goTo(hill);
  // The order matters: the first way wakes the hero on the same hill, where the mobs are needed
  // for the second death, and the second leads away from it.
  for (const auto& [choice, mapId] : ways) {
    SCOPED_TRACE(choice);
    onServer([](practice::World&, practice::Hero& hero) {
      practice::Mob& mob = hero.zone->mobs[0];
      // The mob stands on the hero, is angry and may strike at once, and one point of life is
      // left. So the death comes from an ordinary blow and not from a shortcut.
      mob.x = hero.x;
      mob.angryAt = hero.id();
      mob.strikeAt = 0;
      hero.hp = 1;
    });
    panel.open(PanelScreen::TYPE_CHARACTER);  // who dies behind a panel finds the button when it has gone
    panel.show();
    ASSERT_TRUE(waitUntil([&] { return own.state == CharState::Dead; }));
    play(2);
    panel.hideNow();
    choose("Kiệt sức");
    choose(choice);
    // Being awake is not enough, as the new map may still be loading. Both are awaited together
    // before the server is asked for the same.
    ASSERT_TRUE(waitUntil([&] { return !own.isDown() && TileMap::instance().mapId == mapId; }));
    EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.alive() && hero.zone->map.id == mapId; }));
    play(2);
    EXPECT_FALSE(isPainted("Kiệt sức"));
  }
}

TEST_F(PracticePlay, TheLeaderTakesApplicantsIn) {
  constexpr int clanTab = 3, firstResident = 1;
  int clanId = 0;
  onServer([](practice::World&, practice::Hero& hero) {
    // The last task opens everything that depends on progress, among it the clan.
    hero.character.task = std::ssize(practice::tasks()) - 1;
    hero.send(practice::describeTask(hero.character));
  });
  server.with([&](practice::Game& game) {
    practice::Clan& clan = game.clans.found("Hội Gió", 0, own.charId, 0);
    clanId = clan.id;
    clan.find(own.charId)->beansGiven = 5;
    clan.find(own.charId)->beansReceived = 2;
    // The second resident applies first, so the request of the first is the later one. The taps
    // below depend on that: accepting meets the first resident and refusing the second.
    for (const int32_t applicant : {firstResident + 1, firstResident}) {
      clan.board.push_back({practice::ClanNote::REQUEST, game.clans.newNote(), applicant, 1'000'000'000});
    }
    practice::sendClan(game, *game.world.find(own.charId));
  });
  ASSERT_TRUE(waitUntil([&] { return own.clan != nullptr; }));
  // The chat fills the board, so the requests lie further down and have to be scrolled to. The
  // last message differs from the rest, which makes it a sign that all before it have come in.
  for (int i = 0; i < 20; i++) requests.clanMessage(ClanMessage::CHAT, "chào", -1);
  requests.clanMessage(ClanMessage::CHAT, "hết", -1);
  const auto& board = ClanMessage::shared().board;
  ASSERT_TRUE(waitUntil([&] { return board.front()->lines == std::vector<std::string>{"hết"}; }));
  const ClanMember& self = ClanBook::instance().members.at(0);
  EXPECT_EQ(std::pair(self.beansGiven, self.beansReceived), std::pair(5, 2));
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  play(30);
  panel.tab = clanTab;
  panel.openTab();
  panel.page().scroll(1000);
  play(30);
  // Each tap is followed by a wait for its answer, because the next one must meet a board that has
  // been laid out anew.
  tap("Nhận");
  EXPECT_TRUE(waitUntil([] { return isPainted("Diều Giấy đã vào bang"); }));
  tap("Hủy");
  EXPECT_TRUE(waitUntil([] { return isPainted("Khăn Đỏ không được nhận vào bang"); }));
  EXPECT_FALSE(isPainted("Nhận"));
  server.with([&](practice::Game& game) {
    EXPECT_TRUE(game.clans.find(clanId)->find(firstResident));
    EXPECT_FALSE(game.clans.find(clanId)->find(firstResident + 1));
  });
}

TEST_F(PracticePlay, ABeanOfAnyKindReachesAMemberWhoHasLoggedOff) {
  constexpr int absent = 900;
  const practice::Thing bean = {practice::STRONG_BEAN};
  // Points into the account's list of characters. It stays valid as long as no further character
  // is added there, which holds for this test.
  practice::Character* asker = nullptr;
  int wish = 0;
  server.with([&](practice::Game& game) {
    auto& characters = game.accounts.add("vang@vantaro.vn", "123456").characters;
    asker = &characters.emplace_back(practice::newCharacter(absent, "Vắng Nhà", 0, 64));
    // Empty slots are needed for the gift. With none the bean would have no place to go.
    asker->bag.assign(3, {});
    practice::Clan& clan = game.clans.found("Hội Gió", 0, own.charId, 0);
    clan.members.push_back({absent, ClanRole::MEMBER, 0});
    wish = game.clans.newNote();
    clan.board.push_back({practice::ClanNote::BEANS, wish, absent, 0});
    // The giver has one bean and one empty slot, so slot 0 tells whether the bean has gone.
    game.world.find(own.charId)->character.bag = {bean, {}};
  });
  requests.clanDonate(wish);
  EXPECT_TRUE(waitForHero([](const auto& hero) { return !hero.character.bag[0]; }));
  // The id is compared as well as the arrival: the strong bean must come through as it is, and not
  // as the common kind.
  server.with([&](practice::Game&) { EXPECT_EQ(asker->bag[0].id, bean.id); });
}

TEST_F(PracticePlay, WhoIsInvitedJoinsAndWhoIsThrownOutIsAskedAboutFirst) {
  constexpr int clanTab = 3, resident = 1;
  const TextTable& texts = TextTable::instance();
  requests.chat("!task 99");
  requests.chat("!gold 9000");
  requests.clanSetup(2, 0, "Hội Gió");
  // The chat orders and the founding are answered later. The invitation must wait for the clan,
  // since there is nothing to join before.
  ASSERT_TRUE(waitUntil([&] { return own.clan && own.currentTaskId() > 13; }));
  const auto& members = ClanBook::instance().members;
  requests.answerQuestion(0, resident, -1, -1);
  ASSERT_TRUE(waitUntil([&] { return members.size() == 2; }));
  EXPECT_EQ(MapThings::instance().findChar(resident)->clanId, own.clan->id);

  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  play(30);
  panel.tab = clanTab;
  panel.openTab();
  choose("Thành viên");
  choose(members.at(1).name);
  choose(texts.removeMember);
  EXPECT_TRUE(waitUntil([] { return isPainted("Mời Diều Giấy ra khỏi bang?"); }));
  // Asking must not remove anybody yet. The number falls just after the answer below.
  EXPECT_EQ(members.size(), 2);
  choose(texts.captionYes);
  EXPECT_TRUE(waitUntil([&] { return members.size() == 1; }));

  // The resident is taken in a second time so that the leader doesn't leave an empty clan. A
  // resident who stays behind can't lead, so the clan is dissolved and the resident is freed from
  // it.
  requests.answerQuestion(0, resident, -1, -1);
  EXPECT_TRUE(waitUntil([&] { return members.size() == 2; }));
  requests.leaveClan();
  choose(texts.captionYes);
  EXPECT_TRUE(waitUntil([&] { return !own.clan; }));
  server.with([](practice::Game& game) {
    EXPECT_TRUE(game.clans.all().empty()) << "nobody is left to lead it";
    EXPECT_EQ(game.world.find(resident)->clan, -1);
  });
}

TEST_F(PracticePlay, FollowersComeAndGo) {
  constexpr int teacher = 17, follow = 0, goHome = 3, fuse = 4;
  onServer([](practice::World&, practice::Hero& hero) { hero.character.power = 9000; });
  goTo(5);
  // A disciple goes by its master's id with the sign changed, so the id of 5 gives -5. The same
  // rule finds it on the server.
  const auto isSeen = [&] { return MapThings::instance().findChar(-own.charId) != nullptr; };
  requests.npcOption(teacher, 0);
  EXPECT_TRUE(waitUntil([&] { return own.hasDisciple && isSeen(); }));
  goTo(6);
  EXPECT_TRUE(waitUntil(isSeen)) << "it comes along";
  // Adds the server's life, energy and damage into one number, so a gain in one of them is enough
  // to see the fusion and all must return to their old values after it.
  const auto strength = [&] {
    practice::Stats stats{};
    onServer([&](practice::World&, practice::Hero& hero) { stats = practice::statsOf(hero); });
    return stats.hp + stats.mp + stats.damage;
  };
  const int64_t alone = strength();
  requests.petOrder(fuse);
  // The flash passes quickly, so it is awaited together with the disappearance. The next wait sees
  // it end before another order is given.
  EXPECT_TRUE(waitUntil([&] { return own.fusionFlash && !isSeen(); }));
  EXPECT_GT(strength(), alone + 200);
  EXPECT_TRUE(waitUntil([&] { return !own.fusionFlash; }));
  requests.petOrder(follow);
  EXPECT_TRUE(waitUntil(isSeen));
  EXPECT_EQ(strength(), alone);
  requests.petOrder(goHome);
  EXPECT_TRUE(waitUntil([&] { return !isSeen(); }));

  goTo(5);
  requests.npcOption(teacher, 1);
  const auto isPartnerSeen = [] {
    // The partner is looked for by name, and exactly one is asked for, since a change of map could
    // leave a second copy behind.
    return std::ranges::count(MapThings::instance().chars, "Người iuu", &Char::name) == 1;
  };
  EXPECT_TRUE(waitUntil([&] { return own.hasPartner && isPartnerSeen(); }));
  goTo(6);
  EXPECT_TRUE(waitUntil(isPartnerSeen));
  onServer([](practice::World&, practice::Hero& hero) { hero.character.bag[7] = {12, 1}; });
  // The first number tells where the thing goes: 8 takes it from this slot of the bag to the
  // partner, and 9 takes it from the partner's body back.
  requests.moveItem(8, 7);
  const auto& gloves = Char::getSecondCompanion().bodyItems;
  // The list may still be empty or too short when the wait begins, so its size is asked before the
  // slot.
  ASSERT_TRUE(waitUntil([&] { return gloves.size() > practice::GLOVES && gloves[practice::GLOVES]; }));
  requests.moveItem(9, practice::GLOVES);
  EXPECT_TRUE(waitUntil([&] { return !gloves[practice::GLOVES]; }));
}

namespace {

// Starts with both followers beside the player, without the way over the teacher. The tests can
// then order them about in a valley where nobody else would hurt the mobs.
struct Master : PracticePlay {
  static constexpr int VALLEY = 2, FIRST_POWER = 1200;  // nobody else hunts there

  Master() {
    goTo(VALLEY);
    onServer([](practice::World& world, practice::Hero& hero) {
      // The strength is given first and told afterwards, because the client and the world are to
      // see followers who already have it.
      hero.character.disciple.power = FIRST_POWER;
      hero.character.partner.power = FIRST_POWER;
      hero.x = hero.zone->mobs[0].x;
      practice::tellOfFollowers(hero);
      for (const auto* each : {&hero.character.disciple, &hero.character.partner})
        world.showFollower(hero, *each);
    });
    // A constructor can't use the ASSERT macros, so a failure here is noted and the test goes on.
    EXPECT_TRUE(waitUntil([&] { return own.hasDisciple && own.hasPartner && disciple(); }));
  }
  CharPtr disciple() const { return MapThings::instance().findChar(-own.charId); }
  // Reads one field of one follower on the server through two member pointers. For example
  // &Follower::order with &Character::partner gives hero.character.partner.order. The value is
  // copied out, so it may be used after onServer has ended.
  template <class Value>
  Value ask(Value practice::Follower::*value, practice::Follower practice::Character::*follower) {
    Value found{};
    onServer([&](practice::World&, practice::Hero& hero) { found = hero.character.*follower.*value; });
    return found;
  }
};

}  // namespace

TEST_F(Master, TheEarringMakesTwoOneAndTwoAgain) {
  requests.chat("!item " + std::to_string(ItemId::EARRING));
  // Empty slots of the bag are null and have to be passed over.
  const auto isEarring = [](const ItemPtr& item) { return item && item->templateId() == ItemId::EARRING; };
  ASSERT_TRUE(waitUntil([&] { return std::ranges::any_of(own.bagItems, isEarring); }));
  const int64_t alone = own.maxHp;
  press("f");
  // Both signs belong together: the disciple has gone from the map and its strength shows in the
  // player's life. The second press must bring both back to where they were.
  EXPECT_TRUE(waitUntil([&] { return !disciple() && own.maxHp > alone; }));
  EXPECT_TRUE(waitUntil([] { return !Char::getOwnChar().isMovedByOthers(); }));
  // Lets the requests and answers under way come to an end. Otherwise the second press could meet
  // a fusion that is only half done.
  settle();
  press("f");
  EXPECT_TRUE(waitUntil([&] { return disciple() && own.maxHp == alone; }));
  settle();
  EXPECT_TRUE(disciple() && std::abs(disciple()->x - own.x) < 100);
  EXPECT_EQ(ask(&practice::Follower::order, &practice::Character::partner), FollowerOrder::FOLLOW);

  requests.requestPetInfo();  // from now on it is the player who sends it home
  requests.petOrder(FollowerOrder::GO_HOME);
  EXPECT_TRUE(waitUntil([&] { return !disciple(); }));
}

TEST_F(Master, ADiscipleFightsAsItWasTold) {
  const auto isHurt = [](const practice::Mob& mob) { return mob.hp < mob.kind->hp; };
  const auto hurtMobs = [&](const practice::Hero& hero) {
    return std::ranges::count_if(hero.zone->mobs, isHurt);
  };
  // Five seconds are given for the disciple to do wrong. While it protects, it has no reason to
  // strike until a mob is angry with its master.
  requests.petOrder(FollowerOrder::PROTECT);
  playFor(std::chrono::seconds(5));
  onServer([&](practice::World&, practice::Hero& hero) {
    EXPECT_EQ(hurtMobs(hero), 0) << "nobody fights yet";
    hero.zone->mobs[0].angryAt = hero.id();
  });
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return isHurt(hero.zone->mobs[0]); }));
  // It must stop fighting before the mobs are healed. Still protecting, it could hurt one again,
  // and the attack below would seem to have begun by itself.
  requests.petOrder(FollowerOrder::FOLLOW);
  settle();
  onServer([](practice::World&, practice::Hero& hero) {
    // Nobody is angry any more, so the harm that follows comes from the order to attack and not
    // from defence.
    for (practice::Mob& mob : hero.zone->mobs) mob.hp = mob.kind->hp, mob.angryAt = 0;
  });
  requests.petOrder(FollowerOrder::ATTACK);
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hurtMobs(hero) > 0; }));
  onServer([](practice::World& world, practice::Hero& hero) {
    const int64_t power = hero.character.disciple.power;
    EXPECT_GT(power, FIRST_POWER);
    // The strength is kept twice, with the master's follower and with the disciple as a fighter in
    // the world. Both have to grow together.
    EXPECT_EQ(world.find(hero.character.disciple)->character.power, power) << "it grows while it fights";
  });
  constexpr int left = 100, right = 1600;
  // The master is put on the far side of the map, from below 800 to 1600 and from above it to 100,
  // so at least 700 pixels away. That is twice the distance within which the disciple must turn
  // up.
  onServer([](practice::World&, practice::Hero& hero) { hero.x = hero.x < right / 2 ? right : left; });
  EXPECT_TRUE(waitForHero([&](const auto& hero) {
    const practice::Hero* disciple = hero.zone->find(-hero.id());
    return disciple && std::abs(disciple->x - hero.x) < 350;
  })) << "it comes along";
}

TEST_F(Master, FollowersRunBehindAndStandOnTheGround) {
  constexpr int plain = 5, clouds = 45, farthest = 120;
  const auto& others = MapThings::instance().chars;
  const auto standAround = [&] {
    // The count comes first, because all_of is true for an empty list and would accept followers
    // who have not arrived.
    return others.size() == 2 && std::ranges::all_of(others, [&](const CharPtr& other) {
             return other->y == own.y && std::abs(other->x - own.x) < farthest;
           });
  };
  goTo(plain);
  EXPECT_TRUE(waitUntil(standAround));
  constexpr int steps = 150;
  int64_t leaping = 0;  // steps in which somebody does
  hold("left");
  for (int step = 0; step < steps; step++) {
    play(1);
    // any_of gives 0 or 1, so a step counts once even if both leap. Fewer than 50 of the 150 steps
    // may have one.
    leaping += std::ranges::any_of(others, [](const CharPtr& other) { return other->afterimage.ticks > 0; });
  }
  release("left");
  EXPECT_LT(leaping, steps / 3) << "a busy server may fall behind once or twice";
  EXPECT_TRUE(waitUntil(standAround));
  // The run went to the left, so behind means to the right, and by more than 20 pixels.
  EXPECT_TRUE(std::ranges::all_of(others, [&](const CharPtr& other) { return other->x > own.x + 20; }));
  press("d");  // it looks to the right
  settle();
  goTo(clouds);
  play(50);
  EXPECT_TRUE(standAround()) << "where there is little ground";
  const int cloud = own.y;
  press("w");
  playFor(std::chrono::seconds(2));
  // Smaller heights lie further up. The player must have risen above the cloud, while the
  // followers may stay level with it or rise too.
  EXPECT_LT(own.y, cloud);
  EXPECT_TRUE(std::ranges::all_of(others, [&](const CharPtr& other) { return other->y <= cloud; }))
      << "their master flies, and they sink no deeper than the cloud";
}

TEST_F(Master, ADiscipleIsFedInThreeWays) {
  constexpr int weak = 10, carrots = 1;
  // The order matters in two ways: the carrot is recognised below by its place, index 1, and the
  // automation comes last because its setting stays on once it is set.
  const struct {
    const char* name;
    std::function<void()> feed;
  } ways[] = {{"all eat one bean", [&] { press("space"); }},
              {"it is given a carrot",
               [&] {
                 RequestService::instance().requestPetInfo();
                 // An ASSERT in here ends just this function. The loop goes on, and its own wait
                 // for the missing piece then fails as well.
                 ASSERT_TRUE(waitUntil([&] { return panel.isShown && PanelScreen::second(); }));
                 PanelScreen& bag = *PanelScreen::second();
                 // The rows hold one line at the top, then what is worn, then the bag. With 6
                 // places on the body, slot 1 of the bag would be row 6 + 1 + 1 = 8.
                 chooseRow(bag, static_cast<int>(own.bodyItems.size()) + carrots + 1);
                 choose("Cho");
                 panel.hideNow();
               }},
              {"the automation looks after it", [] { ModSettings::instance().beanForDisciple = true; }}};
  // A bean comes from slot 0 and the carrot from slot 1, so their sum falls by one whichever way
  // was taken.
  const auto pieces = [](const practice::Hero& hero) {
    return hero.character.bag[0].quantity + hero.character.bag[carrots].quantity;
  };
  for (const auto& way : ways) {
    SCOPED_TRACE(way.name);
    int before = 0;
    int64_t hp = weak;
    onServer([&](practice::World& world, practice::Hero& hero) {
      world.find(hero.character.disciple)->hp = world.find(hero.character.partner)->hp = weak;
      before = pieces(hero);
    });
    way.feed();
    EXPECT_TRUE(waitForHero([&](const auto& hero) { return pieces(hero) < before; }));
    onServer([&](practice::World& world, practice::Hero& hero) {
      EXPECT_EQ(pieces(hero), before - 1);
      hp = world.find(hero.character.disciple)->hp;
      // The ways are told apart by address. Beans strengthen the partner as well, while the carrot
      // is for the disciple alone.
      const bool isAlone = &way == &ways[1];
      EXPECT_EQ(world.find(hero.character.partner)->hp > 100, !isAlone);
    });
    EXPECT_GT(hp, 100);
    // The client may be ahead of the value read before, as the disciple also recovers by itself,
    // so at least that much is asked for.
    EXPECT_TRUE(waitUntil([&] { return disciple() && disciple()->hp >= hp; }));
  }
}

TEST_F(Master, WhoFusesForeverKeepsTheStrengthAndNotTheDisciple) {
  int64_t potential = 0;
  onServer([&](practice::World&, practice::Hero& hero) { potential = hero.character.potential; });
  requests.petOrder(FollowerOrder::FUSE_FOREVER);
  // The disciple's whole power, 1200, is added to the player's potential. Its disappearance alone
  // would look the same as an ordinary fusion.
  EXPECT_TRUE(
      waitUntil([&] { return !own.hasDisciple && !disciple() && own.potential == potential + FIRST_POWER; }));
  // An order to follow ends an ordinary fusion. Here it must have no effect, since there is no
  // disciple left to come back.
  requests.petOrder(FollowerOrder::FOLLOW);
  settle();
  EXPECT_FALSE(disciple());
}

TEST_F(PracticePlay, RevengeIsADuelWithWhomeverItIs) {
  constexpr int rival = 1, another = 2, revenge = 1;
  onServer([](practice::World& world, practice::Hero& hero) {
    // With one point left the rival's strike is deadly, and the defeat is told as it would be
    // after a real fight.
    hero.hp = 1;
    practice::strikeHero(world, *world.find(rival), hero, practice::findSkill(0));
  });
  EXPECT_TRUE(waitUntil([] { return isPainted("Bạn đã bị Diều Giấy đánh bại"); }));
  requests.returnTownDead();
  // Waking in town takes the player away from the rival. So when the rival is seen again below, it
  // has been brought by the revenge.
  ASSERT_TRUE(waitUntil([&] { return !own.isDown() && !MapThings::instance().findChar(rival); }));
  requests.enemy(revenge, rival);
  EXPECT_TRUE(waitUntil([&] { return own.canAttackChar(MapThings::instance().findChar(rival)); }));
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.hp < practice::statsOf(hero).hp; }))
      << "it fights";
  // The second duel starts while the first is still open and has to replace it.
  requests.enemy(revenge, another);
  EXPECT_TRUE(waitUntil([&] { return own.canAttackChar(MapThings::instance().findChar(another)); }));
  EXPECT_FALSE(own.canAttackChar(MapThings::instance().findChar(rival))) << "one at a time";
}

TEST_F(PracticePlay, ABossIsAnnouncedFoundAndBeaten) {
  constexpr practice::Millis aWhile = 11 * 60'000;
  server.with([](practice::Game& game) {
    game.world.bosses.appear(game.world);
    const practice::Millis now = game.world.now();
    // One tick sees a clock 660,000 milliseconds ahead and the next the present time again. The
    // boss must outlast both, as it is looked for afterwards.
    for (const practice::Millis time : {now + aWhile, now}) game.tick(time);  // it waits
  });
  const auto& bosses = ModSettings::instance().bossNoticeMap;
  ASSERT_TRUE(waitUntil([&] { return !bosses.empty(); }));
  // The notice itself is kept, not a copy, because the name of the victor is written into it later
  // and read from here.
  const BossNotice& notice = *bosses[0].second.at(0);
  goTo(notice.mapId);
  const auto findBoss = [&]() -> CharPtr {
    const auto& chars = MapThings::instance().chars;
    const auto boss =
        std::ranges::find_if(chars, [](const CharPtr& c) { return ModActions::isBossTarget(c.get()); });
    return boss == chars.end() ? nullptr : *boss;
  };
  ASSERT_TRUE(waitUntil([&] { return findBoss() != nullptr; }));
  const CharPtr boss = findBoss();
  EXPECT_EQ(boss->name, notice.bossName);
  onServer([&](practice::World& world, practice::Hero& hero) {
    practice::Hero& other = *world.find(boss->charId);
    // The hero is put beside the boss, whose life is cut to 20 so that a few blows decide the
    // fight.
    hero.x = other.x;
    other.hp = 20;
  });
  const int64_t hp = own.hp, gold = own.purse.gold;
  requests.selectSkill(0);
  requests.attack({}, {boss->charId}, 1, 2);
  EXPECT_TRUE(waitUntil([&] { return own.hp < hp; })) << "it strikes back";
  EXPECT_TRUE(waitUntil([&] {
    // Blows are repeated with each look until the notice has a name, because one may miss the
    // moment when the skill is ready.
    if (notice.killerName.empty()) requests.attack({}, {boss->charId}, 1, 2);
    return notice.killerName == own.name;
  }));
  EXPECT_TRUE(waitUntil([&] { return !findBoss() && own.purse.gold > gold; }));
}

TEST_F(PracticePlay, SkillsHoldAMobForAWhile) {
  // A character owns skills by their level, so the search goes from the template's id to its first
  // level. Energy is filled up each time, since the skills before have used some.
  const auto learn = [&](int skill) {
    onServer([&](practice::World&, practice::Hero& hero) {
      for (const auto& people : practice::skillClasses()) {
        for (const auto& tmpl : people.skills) {
          if (tmpl.id == skill) hero.character.skills.push_back(tmpl.firstSkill);
        }
      }
      hero.mp = 1000;
    });
    requests.selectSkill(skill);
  };
  goTo(1);
  const MobPtr mob = MapThings::instance().mobAt(0);
  const std::pair<int, std::function<bool()>> holds[] = {
      {SkillId::CANDY, [&] { return mob->disguised; }},
      {SkillId::LULLABY, [&] { return mob->isAsleep; }},
      {SkillId::CHAINS, [&] { return mob->isTied && own.rope; }}};
  for (const auto& [skill, isHeld] : holds) {
    learn(skill);
    requests.attack({mob->id()}, {}, own.direction, 1);
    EXPECT_TRUE(waitUntil(isHeld)) << skill;
    onServer([](practice::World& world, practice::Hero& hero) {
      practice::Mob& held = hero.zone->mobs[0];
      EXPECT_GT(held.strikeAt, world.now() + 1000) << "it doesn't strike meanwhile";
      // Ending the hold on the server saves waiting it out. The client still has to be told, and
      // the next skill must begin with a mob that is free.
      held.heldUntil = world.now();
    });
    EXPECT_TRUE(waitUntil([&] { return !isHeld() && !own.rope; })) << skill;
  }
}

TEST_F(PracticePlay, AHealerWakesTheFallen) {
  constexpr int resident = 1;
  ASSERT_TRUE(waitUntil([] { return MapThings::instance().findChar(resident) != nullptr; }));
  const CharPtr fallen = MapThings::instance().findChar(resident);
  requests.chat("!task 5");
  onServer([](practice::World& world, practice::Hero& hero) {
    for (const practice::SkillTemplate& skill : practice::skillClasses()[practice::MARSH].skills) {
      if (skill.id == SkillId::HEAL) practice::teach(hero, skill);
    }
    practice::Hero& other = *world.find(resident);
    practice::die(world, other);
    // A thousand seconds without a thought outlast the test, so nothing but the healer can wake
    // the resident.
    other.nextThought = world.now() + 1'000'000;  // it doesn't wake by itself
  });
  // Three changes arrive apart from each other. The keys must wait for all of them, as without the
  // second skill key 2 has nothing to select.
  ASSERT_TRUE(waitUntil(
      [&] { return fallen->isDead() && own.skills.size() == 2 && own.currentTaskId() >= TaskId::SKILLS; }));
  own.x = fallen->x - 30;
  own.setFocus(fallen);
  // The first key takes the healing skill in hand, and the second uses it on the one in focus.
  for (const char* key : {"2", "return"}) press(key);
  EXPECT_TRUE(waitUntil([&] { return !fallen->isDown(); }));
}

TEST_F(PracticePlay, TheWindCarriesWhomItBringsToAFoeOnFromThere) {
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.task = 5;
    hero.send(practice::describeTask(hero.character));
    practice::gainPower(hero, 600000);
  });
  const auto isWind = [](const Skill* skill) { return skill->tmpl->templateId == SkillId::WIND_STEP; };
  ASSERT_TRUE(waitUntil([&] { return std::ranges::any_of(own.skills, isWind); }));
  const MobPtr dummy = MapThings::instance().mobAt(0);
  own.x = dummy->x - 100;
  // The focus is emptied before the dummy is set, so the skill can't choose another target that
  // was held before.
  own.focus.clear();
  own.focus.mob = dummy;
  WorldScreen::instance().focusActions.useSkillNow(*std::ranges::find_if(own.skills, isWind));
  // The server is asked whether the hero stands exactly at the dummy, as it is the one to move it
  // there.
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.x == dummy->x; }));
  // Walking has to wait until the skill has been shown. The walk then begins at the dummy, and a
  // client that still stood at the old place would show itself here.
  EXPECT_TRUE(waitUntil([&] { return !own.skillPlay.anim; }));
  hold("right");
  EXPECT_TRUE(waitForHero([&](const auto& hero) { return hero.x > dummy->x + 50; })) << "it walks on";
  release("right");
}

TEST_F(PracticePlay, SkillsStrengthenForAWhile) {
  // Two numbers are needed because the character owns a level of a skill, firstSkill, while the
  // request names its template, skill. The server must know the level before the skill is
  // selected.
  const auto cast = [&](int firstSkill, int skill, int phase) {
    onServer([&](practice::World&, practice::Hero& hero) { hero.character.skills.push_back(firstSkill); });
    requests.selectSkill(skill);
    requests.skillState(phase);
  };
  // Sets the end of every running spell into the past. The server then ends them in its own way,
  // so the return to normal is tested too and not just written.
  const auto letEnd = [&] {
    onServer([](practice::World&, practice::Hero& hero) {
      for (auto& [id, spell] : hero.spells) spell.until = 0;
    });
  };
  goTo(1);
  // What the player is without a spell. Each one must lead away from these values, and its end
  // exactly back to them.
  const int64_t hp = own.maxHp, damage = own.damage;
  const int head = own.outfit.head;
  cast(91, SkillId::TRANSFORM, SkillPhase::POSE);
  EXPECT_TRUE(waitUntil([&] { return own.transformKind == 1 && own.outfit.head != head && own.maxHp > hp; }));
  letEnd();
  EXPECT_TRUE(
      waitUntil([&] { return own.transformKind == 0 && own.outfit.head == head && own.maxHp == hp; }));

  cast(121, SkillId::WHISTLE, SkillPhase::WHISTLE);
  EXPECT_TRUE(waitUntil([&] { return own.damage > damage; }));
  letEnd();
  EXPECT_TRUE(waitUntil([&] { return own.damage == damage; }));

  cast(84, SkillId::SUMMON, SkillPhase::RELEASE);
  EXPECT_TRUE(waitUntil([&] { return own.pet != nullptr; }));
  letEnd();
  EXPECT_TRUE(waitUntil([&] { return own.pet == nullptr; }));

  onServer([](practice::World&, practice::Hero& hero) {
    hero.x = hero.zone->mobs[0].x;
    hero.character.skills.push_back(98);
  });
  requests.selectSkill(SkillId::EXPLOSION);
  // The client strikes and bursts in one moment.
  requests.attack({MapThings::instance().mobAt(0)->id()}, {}, own.direction, 1);
  // Sent without waiting for an answer to the attack, so the server has to cope with both in one
  // go. The player falls by it, which is why this part comes last.
  requests.skillState(SkillPhase::RELEASE);
  EXPECT_TRUE(waitUntil([&] {
    return own.isDown() && MapThings::instance().mobAt(0)->hp < MapThings::instance().mobAt(0)->maxHp;
  }));
}

TEST_F(PracticePlay, ABookTeachesASpecialSkill) {
  constexpr int book = 33, slot = 7;
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.power = 9000;
    hero.character.bag[slot] = {book, 1};
  });
  goTo(1);
  // The slot is given by its place in the bag. The book must be used up there once the skill is
  // known.
  requests.useItem(0, 1, slot, -1);
  const auto isKnown = [](const Skill* skill) { return skill->tmpl->templateId == SkillId::DAWN; };
  EXPECT_TRUE(waitUntil([&] { return std::ranges::any_of(own.skills, isKnown); }));
  const MobPtr mob = MapThings::instance().mobAt(0);
  onServer([](practice::World&, practice::Hero& hero) {
    EXPECT_FALSE(hero.character.bag[slot]);
    hero.mp = 1000;
    // The hero stands 50 pixels from the mob, and the energy is filled up so that the skill can't
    // fail for want of it.
    hero.x = hero.zone->mobs[0].x - 50;
  });
  requests.useSpecialSkill(SkillId::DAWN, own.x, own.y, 1, mob->x, mob->y);
  // The skill is shown by a script first, and the harm to the mob is awaited after it.
  EXPECT_TRUE(waitUntil([&] { return own.script.isPlaying; }));
  EXPECT_TRUE(waitUntil([&] { return mob->hp < mob->maxHp; }));
}

TEST_F(PracticePlay, TheFunctionPageOpensTheZones) {
  // Without a clan the functions are on tab 3, the same number that holds the clan's page in the
  // tests with a clan.
  constexpr int functionTab = 3;
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  panel.tab = functionTab;
  panel.openTab();
  play(30);
  tap("Đổi khu vực");
  EXPECT_TRUE(waitUntil([&] { return panel.isShown && panel.type == PanelScreen::TYPE_ZONES; }));
  EXPECT_TRUE(waitUntil([] { return isPainted("0/15"); })) << "one is empty";
}

TEST_F(PracticePlay, AThingIsBoughtAndSoldAgain) {
  constexpr int tailor = 0, gloves = 12;
  // Reads the gold in the very look in which the number of gloves is right, so payment and goods
  // are seen together. The result stays -1 if no look has taken place.
  const auto goldWith = [&](int count) {
    int64_t gold = -1;
    EXPECT_TRUE(waitForHero([&](const practice::Hero& hero) {
      gold = hero.character.gold;
      return std::ranges::count(hero.character.bag, gloves, &practice::Thing::id) == count;
    }));
    return gold;
  };
  const int64_t before = goldWith(0);
  onServer([&](practice::World&, practice::Hero& hero) {
    const practice::Character& who = hero.character;
    EXPECT_EQ((std::vector<int64_t>{own.purse.gold, own.purse.gems, own.purse.boundGems}),
              (std::vector<int64_t>{who.gold, who.gems, who.boundGems}));
  });
  requests.npcOption(tailor, 0);
  choose("kiện");
  choose("[12] Găng vải");
  choose("Mua bằng 250 vàng");
  EXPECT_EQ(goldWith(1), before - 250);

  const auto isGloves = [](const ItemPtr& item) { return item && item->templateId() == gloves; };
  ASSERT_TRUE(waitUntil([&] { return std::ranges::any_of(own.bagItems, isGloves); }));
  ASSERT_TRUE(PanelScreen::second()) << "the bag lies beside";
  // The place in the bag is found anew, as the server chooses where a bought thing goes. The row
  // adds what is worn and the line at the top.
  const auto slot = std::ranges::find_if(own.bagItems, isGloves) - own.bagItems.begin();
  chooseRow(*PanelScreen::second(), static_cast<int>(own.bodyItems.size() + slot) + 1);
  choose("Bán");
  choose("Có");
  // Selling brings 62, a quarter of the price of 250 without the fraction. After both trades 188
  // gold are gone.
  EXPECT_EQ(goldWith(0), before - 250 + 62);
  EXPECT_FALSE(canvas.currentDialog);
  EXPECT_TRUE(waitUntil([&] { return own.purse.gold == before - 250 + 62; }));
}

TEST_F(PracticePlay, TheChestOpensEachTimeAndTheTreeGrows) {
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.task = 5;
    hero.send(practice::describeTask(hero.character));
  });
  ASSERT_TRUE(waitUntil([&] { return own.currentTaskId() > 3; }));
  const NpcPtr chest = MapThings::instance().findNpc(3);
  ASSERT_TRUE(chest && MapThings::instance().beanTree);
  own.x = chest->x - 40;
  // The second round shows that closing the chest leaves nothing behind that would keep it from
  // opening again.
  for (const char* time : {"the first time", "and again"}) {
    SCOPED_TRACE(time);
    own.setFocus(chest);
    press("return");
    choose("Mở rương");
    EXPECT_TRUE(waitUntil([&] { return panel.isShown && panel.type == PanelScreen::TYPE_BOX; }));
    panel.hideNow();
    play(60);
  }
  onServer([](practice::World& world, practice::Hero& hero) {
    constexpr int growing = 60'000;
    // The last harvest is put 210,000 milliseconds back: time for three beans and half of a
    // fourth. The half on either side keeps a slow test from meeting another number.
    hero.character.harvestedAt = world.now() - 3 * growing - growing / 2;
  });
  BeanTree& tree = *MapThings::instance().beanTree;
  // The client is given a wrong number and a countdown that has run out. It must ask the server by
  // itself and take the 3 from the answer.
  tree.beans = 2;
  tree.restartCountdown(0);
  const int asked = countRequests("requestMagicTree");
  EXPECT_TRUE(waitUntil([&] { return countRequests("requestMagicTree") > asked; }));
  EXPECT_TRUE(waitUntil([&] { return tree.beans == 3; }));
}

TEST_F(PracticePlay, AFlagIsSeenOverTheHead) {
  constexpr int fire = 1;
  requests.npcService(0, -1);
  choose("Cờ Lửa");
  choose("Đổi cờ");
  // The icon is awaited besides the flag, because the flag alone would leave nothing to be seen
  // over the head.
  EXPECT_TRUE(waitUntil([&] { return own.teamFlag == fire && own.flagIcon > 0; }));
}

namespace {

// Brings a thing to the smith and starts the automation, which then works through requests and
// menus by itself. The tests watch when it stops, and read the stars from the server's copy of the
// thing.
struct CrystalSmith : PracticePlay {
  static constexpr int SLOT = 7, STAR_OPTION = OptionId::STAR_PLACES;
  Crystallizing& work = Crystallizing::instance();

  // Lays a thing with some stars on her table and wishes for more.
  void begin(int stars, int wanted) {
    onServer([&](practice::World&, practice::Hero& hero) {
      hero.character.gold = 2'000'000'000;
      // The slot is overwritten each time, so a test can begin again with another number of stars.
      // Bag and money must be sent before the smithy opens, since the client lays its own copy of
      // the thing on the table.
      hero.character.bag[SLOT] = {12, 1, {{STAR_OPTION, stars}}};
      hero.send(practice::bag(hero.character));
      hero.send(practice::money(hero.character));
      practice::openCrystalSmithy(hero);
    });
    // An ASSERT here leaves begin alone, and the test that called it goes on.
    ASSERT_TRUE(waitUntil([&] { return panel.isShown && own.bagItems.size() > SLOT && own.bagItems[SLOT]; }));
    // The automation has to be on before the work starts, and the wish is typed before it as well,
    // since it tells the work where to end.
    ModSettings::instance().autoCrystallize = true;
    CombinePage::putIn(own.bagItems[SLOT]);
    play(30);  // the panel slides in
    chooseRow(panel, 0);
    choose("Nhập số sao");
    ASSERT_TRUE(waitUntil([] { return PanelPrompts::instance().isOpen(); }));
    type(std::to_string(wanted));
    press("return");
    work.start();
  }
  // Adds the values of the star option, so a thing that has no such option counts as 0.
  int stars() {
    int count = 0;
    onServer([&](practice::World&, practice::Hero& hero) {
      for (const auto& [id, value] : hero.character.bag[SLOT].options) count += id == STAR_OPTION ? value : 0;
    });
    return count;
  }
};

}  // namespace

TEST_F(CrystalSmith, EndsAtTheWantedStarHoweverSlowSheIs) {
  constexpr int delay = 700, most = 8;
  goTo(5);
  // The first pair stops at the wish, 3. The second starts with 7 and wishes for 9, one more than
  // a thing can have, so it must stop at 8 instead of asking on.
  for (const auto& [has, wanted] : {std::pair{1, 3}, {most - 1, most + 1}}) {
    SCOPED_TRACE(wanted);
    begin(has, wanted);
    // A reference to the session's own switch: while it is set, answers are held back.
    bool& nothingArrives = Session::instance().isHeld;
    const auto count = [&] { return countRequests("combine") + countRequests("npcOption"); };
    int asked = count();
    int64_t askedAt = 0;
    EXPECT_TRUE(waitUntil([&] {
      // Each new request starts the 700 milliseconds again, during which no answer comes in. The
      // number goes up by one at each look, so two requests at once are noticed one after the
      // other.
      if (count() > asked) asked++, askedAt = Clock::currentTimeMillis();
      nothingArrives = !Clock::hasElapsed(askedAt, delay);
      return !work.item();
    }));
    // The session outlives this loop, so the switch must be cleared before anything else waits for
    // an answer.
    nothingArrives = false;
    EXPECT_LE(countRequests("combine"), countRequests("npcOption") + 1)
        << "each opens a menu, but for the last";
    EXPECT_EQ(stars(), std::min(wanted, most));
    panel.hideNow();
    canvas.menu->showing = false;
  }
}

TEST_F(CrystalSmith, AThingThatHasItsStarsCanBeGivenMore) {
  goTo(5);
  begin(0, 1);
  EXPECT_TRUE(waitUntil([&] { return !work.item(); }));
  // The same thing is laid down again after its wish has come true. An old wish that still counted
  // would make it look finished or set it to work unasked.
  work.put(own.bagItems[SLOT]);
  EXPECT_FALSE(work.hasWork()) << "the wish was for the last time";
  settle();  // a late answer would close the menu
  EXPECT_TRUE(waitUntil([&] {
    // The line on the table is tapped just when no menu is open, as another tap would close the
    // one that is wanted.
    if (!canvas.menu->showing) tap(panel.contentX + 60, panel.contentY + 12), play(30);
    return isPainted("Lấy ra");
  }));
  tap("Nhập số sao");
  play(20);
  // The wish is the number of stars in all: the thing has one already, and ends with two.
  type("2");
  press("return");
  EXPECT_TRUE(waitUntil([&] { return stars() == 2; }));
}

TEST_F(CrystalSmith, IsLeftAloneWhenThePanelCloses) {
  goTo(5);
  // Eight stars take many turns, so the work is still going on when the panel is closed.
  begin(0, 8);
  EXPECT_TRUE(waitUntil([&] { return countRequests("npcOption") > 0; }));
  EXPECT_TRUE(waitUntil([&] {
    tap(panel.closeCommand->x + 5, panel.closeCommand->y + 5);
    return !panel.isShown;
  }));
  settle();
  canvas.menu->showing = false;
  play(30);  // keys rest after a menu that came late
  // The requests are counted after everything under way has been answered. From here on each
  // further one would come from work that should have ended.
  const int asked = countRequests("combine"), x = own.x;
  hold("right");
  EXPECT_TRUE(waitUntil([&] { return own.x > x + 100; }));
  release("right");
  // A second without keys gives the automation time to show itself, by a request or by moving the
  // player.
  playFor(std::chrono::seconds(1));
  EXPECT_EQ(countRequests("combine"), asked);
  EXPECT_GT(own.x, x + 100) << "nobody pulls the player back";
}

TEST_F(PracticePlay, NobodyFightsAloneUntilTheServerAllowsIt) {
  EXPECT_FALSE(Char::getOwnChar().autoAttackAllowed);
  // The permission comes from the server, and a chat order is how a player of the practice world
  // asks for it.
  requests.chat("!auto 1");
  EXPECT_TRUE(waitUntil([] { return Char::getOwnChar().autoAttackAllowed; }));
}

TEST_F(PracticePlay, TheWheelIsTurnedByFingerAndByKey) {
  // The gold is enough for two turns at 1000 and leaves 500, so a third pick must be turned down.
  constexpr int gold = 2500, price = 1000, byKey = 0, byFinger = 4;
  // Counts pieces and not slots, because a prize may join a pile that is there already.
  const auto things = [](const practice::Hero& hero) {
    int count = 0;
    for (const practice::Thing& slot : hero.character.bag) count += slot ? slot.quantity : 0;
    return count;
  };
  int before = 0;
  onServer([&](practice::World&, practice::Hero& hero) {
    hero.character.gold = gold;
    hero.send(practice::money(hero.character));
    before = things(hero);
  });
  goTo(45);
  requests.luckyRound(0, 0);
  LuckyWheelAuto& wheel = LuckyWheelAuto::instance();
  const auto comesTo = [&](int state) {
    return waitUntil([&, state] { return canvas.currentScreen == &wheel && wheel.state == state; });
  };
  ASSERT_TRUE(comesTo(LuckyWheelAuto::PICKING));
  press("f1");
  EXPECT_EQ(wheel.state, LuckyWheelAuto::PICKING) << "nothing is picked yet";
  press("1");
  const Camera& camera = Camera::instance();
  tap(wheel.slots[byFinger].x - camera.x, wheel.slots[byFinger].y - camera.y);
  press("3");  // nothing is left for it while the others still fall
  EXPECT_TRUE(waitUntil([&] { return wheel.slots[byKey].landed && wheel.slots[byFinger].landed; }));
  steps(1);
  // The cost shown follows the picks, so two of them give 2000. The gold itself is still whole, as
  // it is paid when the turn begins.
  EXPECT_TRUE(isPainted(own.purse.gold.text()) && isPainted(" -" + std::to_string(2 * price)));
  press("f1");
  EXPECT_TRUE(comesTo(LuckyWheelAuto::PRIZES_FLY));
  onServer([&](practice::World&, practice::Hero& hero) {
    EXPECT_EQ(hero.character.gold, gold - 2 * price);
    EXPECT_EQ(things(hero), before + 2);
  });
  for (int i = 0; i < std::ssize(wheel.slots); i++) {
    // Slots 0 and 4 are the picked ones. They must be revealed, and the others have to be out of
    // sight while the prizes fly.
    const bool isPicked = i == byKey || i == byFinger;
    EXPECT_EQ(wheel.slots[i].revealed, isPicked) << i;
    EXPECT_TRUE(isPicked || !wheel.slots[i].visible) << i;
  }
  const int buttonY = canvas.height - 25;
  EXPECT_TRUE(waitUntil([&] {
    if (wheel.state == LuckyWheelAuto::PRIZES_FLY) tap(35, buttonY);  // once the prizes have been shown
    return wheel.state == LuckyWheelAuto::ORBITING;
  }));
  settle();  // each tap asked for a round of its own
  // A round opened twice could leave slots that have landed from before, so all of them must be
  // back in their orbit.
  EXPECT_TRUE(std::ranges::none_of(wheel.slots, &WheelSlot::landed));
  onServer([](practice::World&, practice::Hero& hero) {
    // Gold for exactly one turn limits the automatic play to one slot, and makes clear when it can
    // pick no more.
    hero.character.gold = price;
    hero.send(practice::money(hero.character));
  });
  ASSERT_TRUE(waitUntil([&] { return own.purse.gold == price; }));
  press("0");
  // A slot that has not been picked still has the target height of a new one, so any other value
  // means that it is on its way down.
  const auto isFalling = [](const WheelSlot& slot) { return slot.targetY != WheelSlot().targetY; };
  EXPECT_TRUE(waitUntil([&] { return std::ranges::any_of(wheel.slots, isFalling); })) << "it plays alone";
  playFor(std::chrono::milliseconds(2500));  // until it has picked all that it can
  // An answer that nobody expects any more resets the wheel. The automatic play must recover from
  // it by picking again, and not stand still.
  wheel.open({1, 2, 3}, 0, price, -1);       // a late answer
  EXPECT_TRUE(waitUntil([&] { return std::ranges::any_of(wheel.slots, isFalling); })) << "it picks again";
  press("0");
  EXPECT_FALSE(wheel.autoOn);
  tap(canvas.width - 25, buttonY);
  // Leaving the wheel has to undo what it changed on the screen: the world comes back, the
  // darkness goes, and the bars show the player again.
  EXPECT_TRUE(WorldScreen::isCurrent());
  EXPECT_FALSE(ScreenEffects::instance().isDark());
  EXPECT_EQ(StatusBars::view(), StatusBars::View::Own);
}

TEST_F(PracticePlay, AKeyEndsTheAutomaticWheel) {
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.gold = 2'000'000'000;
    hero.send(practice::money(hero.character));
  });
  goTo(45);
  ModSettings& settings = ModSettings::instance();
  settings.autoWheel = true;
  startWheel();
  // The key is pressed after the first turn has been paid, so it ends play that is really under
  // way.
  ASSERT_TRUE(waitForHero([](const auto& hero) { return hero.character.gold < 2'000'000'000; }));
  press("q");
  EXPECT_FALSE(settings.autoWheel);
  EXPECT_TRUE(WorldScreen::isCurrent());
  // A turn already asked for may still be answered. Only after that is the number of rounds fixed
  // for the comparison.
  settle();
  const int rounds = countRequests("luckyRound");
  playFor(std::chrono::milliseconds(3000));
  EXPECT_EQ(countRequests("luckyRound"), rounds) << "no further turn is paid";
}

TEST_F(PracticePlay, TheAutomaticWheelEndsWithAFullBag) {
  onServer([](practice::World&, practice::Hero& hero) {
    hero.character.gold = 2'000'000'000;
    for (practice::Thing& slot : hero.character.bag) {
      // Filled slots are left as they are, and each empty one gets a thing, so no prize finds
      // room.
      if (!slot) slot = {12, 1};
    }
    hero.send(practice::money(hero.character));
  });
  goTo(45);
  ModSettings& settings = ModSettings::instance();
  settings.autoWheel = true;
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Sắp bảo trì"));  // and nobody is there to read it
  startWheel();
  EXPECT_TRUE(waitUntil([&] { return !settings.autoWheel; }));
  // The gold must be untouched: the play has to end before a turn is paid whose prize could not be
  // kept.
  onServer([](practice::World&, practice::Hero& hero) { EXPECT_EQ(hero.character.gold, 2'000'000'000); });
}
