/*
 * Starts a practice server for nearly every test and plays one or more bare clients against it,
 * message by message, without the game's screens. A Player signs in, makes a character and enters
 * the map while it is constructed; after that a test sends requests with say and takes the replies
 * with hear. Hearing the reply also shows that the request has been handled, so it comes before a
 * look at the server's state through server.with. Replies left unheard can be mistaken for later
 * ones, which is why some are taken and dropped. The test of the maps needs no server and compares
 * the data alone.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

#include "engine/step_clock.h"
#include "net/clan_role.h"
#include "net/item_id.h"
#include "net/skill_id.h"
#include "net/trade_step.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/raw_client.h"
#include "practice/routes.h"
#include "practice/server.h"
#include "practice/tasks.h"

using namespace std::string_literals;

namespace {

// A new character that has entered the world.
struct Player : RawClient {
  // The order is fixed: account, new character, list of characters, choice, map. The id isn't
  // known before the list arrives, and the choice needs it. i8 marks the fields that are one byte
  // wide.
  Player(practice::Server& server, const std::string& name) : RawClient(server.port()) {
    say(RequestCommand::ACCOUNT, i8(0), "khach-" + name, "a"s, "5.0.0"s, i8(1));
    say(RequestCommand::NOT_MAP, i8(2), name, i8(0), i8(30));
    Message list = hear(ServerCommand::CHAR_LIST);
    // The fields have to be read in the order they were written; without this byte the id would be
    // read from the wrong place.
    list.reader().readByte();
    id = list.reader().readInt();
    say(RequestCommand::SELECT_CHAR, id);
    enterMap();
  }

  // Has to follow each change of map or zone, or the old message would be taken for the next
  // arrival and x and y would be out of date. The map's number is read unsigned, since 200 would
  // otherwise become -56.
  void enterMap() {
    Message map = hear(ServerCommand::MAP_INFO);
    mapId = map.reader().readUnsignedByte();
    map.reader().readBytes(4);
    map.reader().readUTF();
    map.reader().readByte();
    x = map.reader().readShort();
    y = map.reader().readShort();
  }

  // The next message of this kind that is about this character.
  Message hearOf(ServerCommand command, int32_t charId) {
    // Messages about others are dropped. The id has been read from the one that is returned, so
    // the caller goes on with the field behind it. An empty message counts as a match, whoever was
    // asked for.
    while (true) {
      Message message = hear(command);
      if (message.reader().available() == 0 || message.reader().readInt() == charId) return message;
    }
  }

  int32_t id = 0;
  int mapId = 0, x = 0, y = 0;
};

}  // namespace

TEST(PracticeWorld, PlayersSeeEachOtherWalkTalkAndLeave) {
  practice::Server server;
  Player an(server, "An Nhiên"), binh(server, "Bình Yên");
  an.hearOf(ServerCommand::CHAR_ADD, binh.id);
  binh.hearOf(ServerCommand::CHAR_ADD, an.id);

  // No height is sent along, so the other player has to be told the old one.
  an.say(RequestCommand::CHAR_MOVE, i8(0), i16(an.x + 30));
  Message step = binh.hearOf(ServerCommand::CHAR_MOVE, an.id);
  EXPECT_EQ(step.reader().readShort(), an.x + 30);
  EXPECT_EQ(step.reader().readShort(), an.y);

  an.say(RequestCommand::CHAT, "Chào!"s);
  EXPECT_EQ(binh.hearOf(ServerCommand::CHAT, an.id).reader().readUTF(), "Chào!");
  an.say(RequestCommand::CHAT_PLAYER, binh.id, "Đi|đâu?"s);
  Message line = binh.hear(ServerCommand::CHAT_LINE);
  EXPECT_EQ(line.reader().readUTF(), "An Nhiên");
  // Bars enclose the 5 in front of the text, so a bar that the player typed arrives as a slash.
  EXPECT_EQ(line.reader().readUTF(), "|5|Đi/đâu?");
  EXPECT_EQ(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Đã gửi cho Bình Yên");

  binh.say(RequestCommand::ZONE_CHANGE, i8(2));  // another zone
  binh.enterMap();
  EXPECT_EQ(an.hearOf(ServerCommand::CHAR_REMOVE, binh.id).reader().available(), 0u);
}

TEST(PracticeWorld, WhoeverChoosesACharacterLeavesWithTheLastOne) {
  practice::Server server;
  Player other(server, "An Nhiên"), player(server, "Bình Yên");
  // The constructor has chosen the character once already. Choosing it again on the same
  // connection has to remove the earlier one from the others' view, and the second round shows
  // that this works repeatedly.
  for (int i = 0; i < 2; i++) {
    player.say(RequestCommand::SELECT_CHAR, player.id);
    player.enterMap();
    other.hearOf(ServerCommand::CHAR_REMOVE, player.id);
  }
}

TEST(PracticeWorld, ADiscipleLeavesWithItsMaster) {
  practice::Server server;
  Player other(server, "An Nhiên");
  // Held by pointer so that reset can end this client in the middle of the test while the server
  // and the other player stay.
  auto master = std::make_unique<Player>(server, "Bình Yên");
  // A disciple goes by its master's id with the sign turned: master 7 has disciple -7.
  const int32_t disciple = -master->id;
  server.with([&](practice::Game& game) {
    practice::Hero& hero = *game.world.find(master->id);
    hero.character.disciple.power = 1200;
    game.world.showFollower(hero, hero.character.disciple);
  });
  // The disciple must have been seen before its master goes, or its removal would prove nothing.
  other.hearOf(ServerCommand::CHAR_ADD, disciple);
  master.reset();
  other.hearOf(ServerCommand::CHAR_REMOVE, disciple);
}

TEST(PracticeWorld, ABossThatWasBeatenLateIsNotReplacedAtOnce) {
  constexpr practice::Millis minute = 60'000;
  practice::Server server;
  const Player witness(server, "An Nhiên");
  server.with([](practice::Game& game) {
    practice::World& world = game.world;
    // Searches anew at each call, because the heroes change with the ticks and an earlier iterator
    // might no longer hold.
    const auto boss = [&] { return std::ranges::find_if(world.heroes(), &practice::Hero::isBoss); };
    world.bosses.appear(world);
    // The time is handed to tick, so eleven minutes, 660,000 ms, pass without waiting. The boss is
    // still there then and is beaten at that moment.
    const practice::Millis beaten = world.now() + 11 * minute;
    game.tick(beaten);
    // Leaves the lambda if there is no boss, before the next line dereferences the result.
    ASSERT_NE(boss(), world.heroes().end());
    practice::die(world, *world.find(boss()->id()));
    // The pause counts from the defeat, not from the appearance: one minute later there is still
    // no boss, after four there is one.
    game.tick(beaten + minute);
    EXPECT_EQ(boss(), world.heroes().end());
    game.tick(beaten + 4 * minute);
    EXPECT_NE(boss(), world.heroes().end());
  });
}

TEST(PracticeWorld, GatesLeadToTheNextMapAndBack) {
  practice::Server server;
  Player walker(server, "Lữ Hành");
  EXPECT_EQ(walker.mapId, 0);
  const auto* village = practice::findMap(0);
  int x = 100;
  // Looks for a place at least 100 away from each gate. With a single gate from 0 to 24, x = 100,
  // 110 and 120 are still too near, and 130 is taken.
  const auto nearGate = [&](const practice::Exit& exit) {
    return x > exit.area.left - 100 && x < exit.area.right + 100;
  };
  while (std::any_of(village->exits.begin(), village->exits.end(), nearGate)) x += 10;
  walker.say(RequestCommand::CHAR_MOVE, i8(0), i16(x));
  walker.say(RequestCommand::MAP_CHANGE);
  // Away from a gate the request changes no map; the walker is told his own position instead.
  EXPECT_EQ(walker.hear(ServerCommand::RESET_POINT).reader().readShort(), x);

  const auto gate =
      std::find_if(village->exits.begin(), village->exits.end(), [](auto& exit) { return exit.to == 1; });
  // Five inside the left edge and on the lower one, so that he stands in the gate when he asks for
  // the next map.
  walker.say(RequestCommand::CHAR_MOVE, i8(0), i16(gate->area.left + 5), i16(gate->area.bottom));
  walker.say(RequestCommand::MAP_CHANGE);
  walker.enterMap();
  EXPECT_EQ(walker.mapId, 1);
  EXPECT_LT(walker.x, 100);
  // A last step in the village, still under way.
  walker.say(RequestCommand::CHAR_MOVE, i8(0), i16(gate->area.left));
  // That step carries an x of the village. It must not move him on the new map, where he still
  // stands at the gate that leads back, and it must not count as a refusal either.
  walker.say(RequestCommand::WORLD_REFRESH);
  walker.say(RequestCommand::MAP_CHANGE);
  walker.enterMap();
  EXPECT_EQ(walker.mapId, 0);
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST(PracticeWorld, ThingsAreBoughtWornAndSold) {
  practice::Server server;
  Player buyer(server, "Mua Sắm");
  // Gives back a copy, so that the test can look at it outside server.with while the server goes
  // on changing the original.
  const auto character = [&] {
    practice::Character copy;
    server.with([&](practice::Game& game) { copy = game.world.find(buyer.id)->character; });
    return copy;
  };
  buyer.say(RequestCommand::NPC_SAY_OPTIONS, i16(0), i8(0));  // "Cửa hàng" of the village
  buyer.hear(ServerCommand::SHOP_OPEN);
  buyer.say(RequestCommand::SHOP_ITEM, i8(0), i16(12));  // gloves for 250
  buyer.hear(ServerCommand::SHOP_ITEM);
  // A new character has 2000 gold: 2000 - 250 = 1750.
  EXPECT_EQ(character().gold, 1750);
  // 4 puts on what lies in slot 2 of the bag, where the gloves went; the 5 further down takes off
  // what is worn at place 2. The gloves are back in slot 2 after that, and the sale takes them
  // from there.
  buyer.say(RequestCommand::GET_ITEM, i8(4), i8(2));
  buyer.hear(ServerCommand::BODY_LIST);
  EXPECT_EQ(character().worn[practice::GLOVES].id, 12);
  buyer.say(RequestCommand::GET_ITEM, i8(5), i8(2));
  buyer.hear(ServerCommand::BODY_LIST);
  buyer.say(RequestCommand::PANEL_CONFIRM, i8(1), i8(1), i16(2));
  buyer.hear(ServerCommand::SHOP_ITEM);
  // Selling pays a quarter, rounded down: 250 / 4 = 62, and 1750 + 62 = 1812. An empty slot has
  // the id -1.
  EXPECT_EQ(character().gold, 1812);
  EXPECT_EQ(character().bag[2].id, -1);

  // Gold bars, used or sold
  server.with([&](practice::Game& game) {
    game.world.find(buyer.id)->character.bag[2] = {ItemId::GOLD_BAR, 2};
  });
  buyer.say(RequestCommand::USE_ITEM, i8(0), i8(1), i8(2));
  buyer.hear(ServerCommand::SHOP_ITEM);
  // One bar is worth 500,000,000, whether it is used here or sold below, so two of them add a full
  // 1,000,000,000.
  EXPECT_EQ(character().gold, 500'001'812);
  buyer.say(RequestCommand::PANEL_CONFIRM, i8(1), i8(1), i16(2));
  buyer.hear(ServerCommand::SHOP_ITEM);
  EXPECT_EQ(character().gold, 1'000'001'812);

  // The second byte tells where the thing is: 1 for the bag, as above, 0 for what is worn.
  buyer.say(RequestCommand::PANEL_CONFIRM, i8(1), i8(0), i16(practice::SHIRT));
  buyer.hear(ServerCommand::SHOP_ITEM);
  EXPECT_GT(buyer.hear(ServerCommand::PLAYER_POINTS).reader().available(), 0u) << "weaker without it";
}

TEST(PracticeWorld, MobsFallDropThingsAndComeBackAndHeroesRevive) {
  practice::Server server;
  Player fighter(server, "Đấu Sĩ");
  const auto inWorld = [&](auto work) {
    server.with([&](practice::Game& game) { work(game.world, *game.world.find(fighter.id)); });
  };
  inWorld([](practice::World& world, practice::Hero& hero) {
    world.travel(hero, 1, 4, -1);  // a zone to itself
    // With one HP left and the hero at the mob's own x, a single blow is enough.
    hero.zone->mobs[0].hp = 1;
    hero.x = hero.zone->mobs[0].x;
  });
  fighter.say(RequestCommand::SELECT_SKILL, i16(0));
  fighter.say(RequestCommand::PLAYER_ATTACK_N_MOBS, i8(0), i8(1));
  Message death = fighter.hear(ServerCommand::MOB_DIE);
  EXPECT_EQ(death.reader().readUnsignedByte(), 0);

  // What fell is picked up once, by its owner.
  inWorld([](practice::World& world, practice::Hero& hero) {
    // Whatever the mob dropped is removed, so that the gold below depends on this one thing: 2000
    // + 40 = 2040. It has number 7, belongs to the hero and would vanish in ten seconds.
    hero.zone->items.clear();
    hero.zone->items.push_back({7, {28, 40}, hero.x, hero.y, hero.id(), world.now() + 10000});
  });
  fighter.say(RequestCommand::ME_PICK_ITEM, i16(7));
  fighter.say(RequestCommand::ME_PICK_ITEM, i16(7));
  // Two requests were sent for the same thing. The gold counted below shows that it was paid once.
  EXPECT_EQ(fighter.hear(ServerCommand::ME_PICK_ITEM).reader().readShort(), 7);
  EXPECT_EQ(fighter.hear(ServerCommand::ITEM_REMOVE).reader().readShort(), 7);
  inWorld([](practice::World&, practice::Hero& hero) {
    EXPECT_EQ(hero.character.gold, 2040);
    // A return time of 0 has long passed, so the mob is due to come back as the world goes on.
    hero.zone->mobs[0].backAt = 0;
  });
  EXPECT_EQ(fighter.hear(ServerCommand::MOB_LIVE).reader().readUnsignedByte(), 0);

  // Others get it when the owner hasn't come for it.
  const auto ask = [&] { fighter.say(RequestCommand::ME_PICK_ITEM, i16(8)); };
  inWorld([](practice::World& world, practice::Hero& hero) {
    // The owner is an id other than the hero's own. The number 8 is set by hand because ask names
    // it.
    practice::putDown(world, *hero.zone, {28, 5}, hero.x, hero.id() + 1);
    hero.zone->items.back().id = 8;
  });
  ask();
  EXPECT_EQ(fighter.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Món này của người khác");
  // Moving the end forward by five seconds makes the thing as old as if it had lain there that
  // much longer, and then it is free for others.
  inWorld([](practice::World&, practice::Hero& hero) { hero.zone->items.back().goneAt -= 5000; });
  ask();
  EXPECT_EQ(fighter.hear(ServerCommand::ME_PICK_ITEM).reader().readShort(), 8);

  inWorld([](practice::World&, practice::Hero& hero) {
    // One HP and an angry mob at the same x lead to the death; it is the world's own course that
    // strikes, not the test.
    hero.hp = 1;
    hero.zone->mobs[1].angryAt = hero.id();
    hero.x = hero.zone->mobs[1].x;
  });
  EXPECT_GT(fighter.hear(ServerCommand::ME_DIE).reader().available(), 0u);
  fighter.say(RequestCommand::ME_BACK_TOWN);
  fighter.enterMap();
  EXPECT_EQ(fighter.mapId, 21);
  inWorld([](practice::World&, practice::Hero& hero) { EXPECT_TRUE(hero.alive()); });
}

TEST(PracticeWorld, TasksLeadFromOneToTheNext) {
  practice::Server server;
  Player student(server, "Học Trò");
  const auto task = [&] {
    std::pair<int, int> now;
    server.with([&](practice::Game& game) {
      const practice::Character& who = game.world.find(student.id)->character;
      now = {who.task, who.taskStep};
    });
    return now;
  };
  server.with([&](practice::Game& game) {
    practice::Hero& hero = *game.world.find(student.id);
    // Three kills of kind 0 finish the first step. The tailor, asked next, doesn't belong to the
    // second step, so talking to her leaves (0, 1) as it is.
    for (int i = 0; i < 3; i++) practice::advanceTask(hero, practice::TaskStep::KILL, 0);
  });
  student.hear(ServerCommand::TASK_NEXT);
  EXPECT_EQ(task(), std::pair(0, 1));
  constexpr int16_t villageTailor = 0, uncleAtHome = 68;
  student.say(RequestCommand::OPEN_UI_MENU, villageTailor);
  student.hear(ServerCommand::NPC_SAY_OPTIONS);
  EXPECT_EQ(task(), std::pair(0, 1));
  // Travels on the server, without gates. The talk with the uncle then ends task 0, and task 1
  // starts at step 0.
  server.with([&](practice::Game& game) { game.world.travel(*game.world.find(student.id), 21, 0, -1); });
  student.say(RequestCommand::OPEN_UI_MENU, uncleAtHome);
  EXPECT_EQ(student.hear(ServerCommand::SERVER_INFO).reader().readUTF(),
            "Bạn nhận được 300 sức mạnh và 500 vàng");
  EXPECT_EQ(task(), std::pair(1, 0));
}

TEST(PracticeWorld, TheMarketPaysForWhatItSells) {
  practice::Server server;
  Player seller(server, "Bán Mua");
  const auto with = [&](auto work) {
    server.with([&](practice::Game& game) { work(game, game.world.find(seller.id)->character); });
  };
  // Each request of this kind is followed by five pages, one for each tab, and all have to be
  // taken. Pages left over would make the next call return before its own request had been
  // handled.
  const auto ask = [&](auto... fields) {
    seller.say(RequestCommand::CONSIGN, fields...);
    for (int tab = 0; tab < 5; tab++) seller.hear(ServerCommand::SHOP_PAGE);
  };
  seller.say(RequestCommand::NPC_SAY_OPTIONS, i16(16), i8(1));
  EXPECT_EQ(seller.hear(ServerCommand::SHOP_OPEN).reader().readBytes(2), (Bytes{2, 5}));

  ask(i8(0), i16(0), i8(1), 7, 2);  // two beans for seven gems
  int16_t own = 0;
  with([&](practice::Game& game, practice::Character& who) {
    // Five beans less the two on offer leave three. The newest offer stands at the front of the
    // market.
    EXPECT_EQ(who.bag[0].quantity, 3);
    practice::Listing& offer = game.market.all().front();
    EXPECT_EQ(offer.thing.quantity, 2);
    // With such an early start the offer counts as having been there for ages, so a buyer turns up
    // without any waiting.
    offer.since = 0;  // long ago
    own = i16(offer.id);
  });
  seller.hear(ServerCommand::SERVER_INFO);  // somebody has bought them
  ask(i8(2), own);
  // Collecting a second time must not pay again: 7 gems, not 14.
  ask(i8(2), own);
  with([](practice::Game&, practice::Character& who) { EXPECT_EQ(who.boundGems, 7); });

  int16_t coat = 0;
  with([&](practice::Game& game, practice::Character& who) {
    who.bag[5] = {ItemId::GOLD_BAR, 2};
    const auto isCoat = [](const practice::Listing& offer) { return offer.thing.id == 3; };
    coat = i16(std::ranges::find_if(game.market.all(), isCoat)->id);
  });
  ask(i8(3), coat, i8(0), 1);  // not the price
  with([](practice::Game&, practice::Character& who) { EXPECT_EQ(who.bag[5].quantity, 2); });
  // Sent without ask, since the message about the purchase is what the test waits for here.
  seller.say(RequestCommand::CONSIGN, i8(3), coat, i8(0), 2);
  EXPECT_EQ(seller.hear(ServerCommand::SERVER_INFO).reader().readUTF(),
            "Bạn đã mua " + std::string(practice::findItem(3)->name));
  with([](practice::Game&, practice::Character& who) {
    EXPECT_EQ(std::ranges::count(who.bag, ItemId::GOLD_BAR, &practice::Thing::id), 0);
    // The new bag has its first two slots filled, and the coat makes three. The two bars were the
    // price, and their slot is empty again.
    EXPECT_EQ(std::ranges::count_if(who.bag, [](const practice::Thing& thing) { return bool(thing); }), 3);
  });
}

// Whatever the data names has to exist.
TEST(PracticeWorld, MapsFitTogether) {
  for (const practice::MapPlan& map : practice::mapPlans()) {
    for (const practice::Exit& exit : map.exits) {
      // A map that doesn't exist ends the test here, before next is used below.
      const practice::MapPlan* next = practice::findMap(exit.to);
      ASSERT_TRUE(next) << map.id;
      if (map.id >= 39 && map.id <= 41) continue;  // newcomers don't return to where they began
      // The way back may be a gate or a guide's route in the opposite direction; one of them is
      // enough.
      const bool hasGate = std::ranges::count(next->exits, map.id, &practice::Exit::to) > 0;
      const bool hasGuide = std::ranges::any_of(
          practice::routes(), [&](auto& route) { return route.from == exit.to && route.to == map.id; });
      EXPECT_TRUE(hasGate || hasGuide) << "no way back from " << exit.to << " to " << map.id;
    }
    for (const auto& npc : map.npcs) {
      // Has to end the test when it fails, because the kind is the index in the next line. A
      // template that bears the name STRANGER counts as missing.
      ASSERT_LT(npc.kind, std::ssize(practice::npcTemplates()));
      EXPECT_NE(practice::npcTemplates()[npc.kind].name, practice::STRANGER) << "map " << map.id;
    }
    for (const auto& mob : map.mobs) EXPECT_LT(mob.kind, std::ssize(practice::mobTemplates()));
  }
}

TEST(PracticeWorld, DuelsEndBeforeAnybodyDies) {
  practice::Server server;
  Player an(server, "An Nhiên"), binh(server, "Bình Yên");
  const auto challenge = [&] { an.say(RequestCommand::CHALLENGE, binh.id); };  // from the ranking
  binh.say(RequestCommand::ZONE_CHANGE, i8(2));
  binh.enterMap();
  challenge();
  EXPECT_EQ(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Người này không còn ở đây");
  binh.say(RequestCommand::ZONE_CHANGE, i8(0));
  binh.enterMap();
  // No SERVER_INFO may come of this, or it would be taken for the start of the duel below, whose
  // text is compared.
  an.say(RequestCommand::CHALLENGE, -1);  // the ranking was closed
  const auto startDuel = [&] {
    challenge();
    EXPECT_EQ(binh.hear(ServerCommand::PLAYER_INVITE).reader().readByte(), 3);
    binh.say(RequestCommand::PLAYER_INVITE, i8(1), i8(3), an.id);
    // Other kinds of SUB_COMMAND come in between and are dropped until 35 arrives.
    while (an.hear(ServerCommand::SUB_COMMAND).reader().readByte() != 35) {
    }  // both fight now
    EXPECT_EQ(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Trận đấu với Bình Yên bắt đầu!");
  };
  startDuel();
  an.say(RequestCommand::SELECT_SKILL, i16(0));
  // Three HP are too few for a whole blow, yet the message below says that 1 is left: the loser
  // stays alive.
  server.with([&](practice::Game& game) { game.world.find(binh.id)->hp = 3; });
  an.say(RequestCommand::PLAYER_ATTACK_PLAYERS, binh.id, i8(1));
  Message blow = binh.hear(ServerCommand::CHAR_HP_CHANGE);
  EXPECT_EQ(blow.reader().readInt(), binh.id);
  EXPECT_EQ(blow.reader().readInt(), 1);
  server.with([&](practice::Game& game) {
    EXPECT_EQ(game.world.find(an.id)->duelWith, 0);
    EXPECT_EQ(game.world.find(binh.id)->duelWith, 0);
  });
  // This also takes the result off the line. Otherwise the second startDuel would compare it with
  // the text of its beginning.
  EXPECT_NE(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "") << "who has won";
  // A second duel can start because duelWith is 0 again on both sides. This one ends by leaving
  // the zone.
  startDuel();
  binh.say(RequestCommand::ZONE_CHANGE, i8(2));
  EXPECT_EQ(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Bình Yên đã rời đi");
}

TEST(PracticeWorld, TradesChangeBothBagsOrNone) {
  practice::Server server;
  Player an(server, "An Nhiên"), binh(server, "Bình Yên");
  server.with([&](practice::Game& game) {
    game.world.find(an.id)->character.bag[3] = {18, 5};
    game.world.find(binh.id)->character.gold = 700;
  });
  // Goes as far as the last step before binh locks: an has put in two pieces from slot 3 and
  // locked, binh offers 300 gold, with -1 in place of a slot.
  const auto meet = [&] {
    an.say(RequestCommand::TRADE, i8(TradeStep::INVITE), binh.id);
    EXPECT_EQ(binh.hear(ServerCommand::TRADE).reader().readByte(), TradeNews::INVITED);
    binh.say(RequestCommand::TRADE, i8(TradeStep::ACCEPT_INVITATION), an.id);
    an.hear(ServerCommand::TRADE);
    binh.hear(ServerCommand::TRADE);
    an.say(RequestCommand::TRADE, i8(TradeStep::PUT_IN), i8(3), 2);
    an.say(RequestCommand::TRADE, i8(TradeStep::LOCK));
    Message offer = binh.hear(ServerCommand::TRADE);
    // The thing appears as 0, 18 and the quantity as 0, 0, 0, 2, high byte first.
    EXPECT_EQ(offer.reader().readBytes(13), (Bytes{6, 0, 0, 0, 0, 1, 0, 18, 0, 0, 0, 2, 0}));
    binh.say(RequestCommand::TRADE, i8(TradeStep::PUT_IN), i8(-1), 300);
  };
  const auto expectBeansAndGold = [&](int beans, int64_t gold) {
    server.with([&](practice::Game& game) {
      EXPECT_EQ(game.world.find(an.id)->character.bag[3].quantity, beans);
      EXPECT_EQ(game.world.find(binh.id)->character.gold, gold);
    });
  };

  meet();
  binh.say(RequestCommand::TRADE, i8(TradeStep::CANCEL));
  EXPECT_EQ(an.hear(ServerCommand::TRADE).reader().readByte(), TradeNews::CLOSED);
  // binh gets a message about the end as well. If it stayed, the next meet would read it where it
  // expects the invitation.
  binh.hear(ServerCommand::TRADE);
  expectBeansAndGold(5, 700);

  meet();
  binh.say(RequestCommand::TRADE, i8(TradeStep::LOCK));
  an.hear(ServerCommand::TRADE);
  an.say(RequestCommand::TRADE, i8(TradeStep::AGREE));
  binh.say(RequestCommand::TRADE, i8(TradeStep::AGREE));
  EXPECT_EQ(an.hear(ServerCommand::TRADE).reader().readByte(), TradeNews::CLOSED);
  // Both sides have agreed, so both change together: 5 - 2 = 3 beans and 700 - 300 = 400 gold.
  expectBeansAndGold(3, 400);

  binh.hear(ServerCommand::TRADE);
  // What is left, 3 beans and 400 gold, is still enough for the same offer a third time.
  meet();
  binh.say(RequestCommand::ZONE_CHANGE, i8(2));
  EXPECT_EQ(an.hear(ServerCommand::SERVER_INFO).reader().readUTF(), "Bình Yên đã rời đi");
}

TEST(PracticeWorld, FriendsKnowEachOther) {
  practice::Server server;
  Player an(server, "An Nhiên"), binh(server, "Bình Yên");
  const auto expectFriends = [&](size_t count) {
    server.with([&](practice::Game& game) {
      // Looks on both sides, since a friendship is made and ended for the two at once: an asks for
      // it, and binh alone ends it.
      for (const Player* player : {&an, &binh}) {
        EXPECT_EQ(game.findCharacter(player->id)->friends.size(), count);
      }
    });
  };
  an.say(RequestCommand::FRIEND, i8(1), binh.id);
  binh.hear(ServerCommand::SERVER_INFO);
  expectFriends(1);
  binh.say(RequestCommand::FRIEND, i8(2), an.id);
  binh.hear(ServerCommand::FRIEND);
  expectFriends(0);
}

TEST(PracticeWorld, WhoIsWellKeepsTheBean) {
  practice::Server server;
  Player player(server, "Khỏe Mạnh");
  const auto eat = [&](int64_t hp) {
    int left = 0;
    server.with([&](practice::Game& game) { game.world.find(player.id)->hp = hp; });
    player.say(RequestCommand::USE_ITEM, i8(0), i8(1), i8(0));
    // The reply depends on the HP: above 50 a refusal is expected, otherwise the changed bag.
    // Waiting for the wrong kind would miss the moment at which the bean has been dealt with.
    player.hear(hp > 50 ? ServerCommand::SERVER_INFO : ServerCommand::BAG_LIST);
    server.with([&](practice::Game& game) { left = game.world.find(player.id)->character.bag[0].quantity; });
    return left;
  };
  // Full HP are worked out from a fresh character made with the same 0 and 30 that Player uses.
  // Nothing is eaten, so 5 beans stay; at 50 HP one goes.
  EXPECT_EQ(eat(practice::statsOf(practice::newCharacter(1, "", 0, 30)).hp), 5);
  EXPECT_EQ(eat(50), 4);
}

TEST(PracticeWorld, WhoIsHealedWhileDeadLivesAgain) {
  practice::Server server;
  Player healer(server, "Thầy Thuốc"), patient(server, "Bệnh Nhân");
  server.with([&](practice::Game& game) {
    practice::Hero &one = *game.world.find(healer.id), &other = *game.world.find(patient.id);
    // A new character isn't given this skill here, so its first level is looked up among those of
    // MARSH and added by hand.
    for (const practice::SkillTemplate& skill : practice::skillClasses()[practice::MARSH].skills) {
      if (skill.id == SkillId::HEAL) one.character.skills.push_back(skill.skillId(1));
    }
    other.refill = 10;  // it dies while it gathers strength
    practice::die(game.world, other);
    // One second of gathering strength must not bring a dead hero back to life; that is left to
    // the healer.
    game.tick(game.world.now() + 1000);
    EXPECT_FALSE(other.alive());
  });
  healer.say(RequestCommand::SELECT_SKILL, i16(SkillId::HEAL));
  // Healing goes through the same request as an attack. The skill selected before it makes the
  // difference.
  healer.say(RequestCommand::PLAYER_ATTACK_PLAYERS, patient.id, i8(1));
  patient.hear(ServerCommand::ME_LIVE);
  server.with([&](practice::Game& game) { EXPECT_TRUE(game.world.find(patient.id)->alive()); });
}

TEST(PracticeWorld, FlyingCostsKiUnlessSomethingCarriesOne) {
  constexpr int mount = 349, place = 7, before = 50;
  practice::Server server;
  Player flyer(server, "Cánh Diều");
  const auto kiAfter = [&](int worn, int strength) {
    int64_t ki = 0;
    const auto work = [&](auto act) {
      server.with([&](practice::Game& game) { act(game.world, *game.world.find(flyer.id)); });
    };
    work([&](practice::World& world, practice::Hero& hero) {
      hero.character.task = 5;
      hero.character.worn[place] = {worn};
      hero.spells[SkillId::TRANSFORM] = {world.now() + 60000, strength};
      hero.mp = before;
    });
    // A move 50 upwards counts as flying. The height is taken from where the player entered.
    flyer.say(RequestCommand::CHAR_MOVE, i8(1), i16(flyer.x + 10), i16(flyer.y - 50));
    // The move itself brings no reply to the flyer. The list of zones is asked for so that hearing
    // it shows the move has been handled before the KI is read.
    flyer.say(RequestCommand::OPEN_UIZONE);
    flyer.hear(ServerCommand::OPEN_UIZONE);
    work([&](practice::World&, practice::Hero& hero) { ki = hero.mp; });
    return ki;
  };
  engine::stopClock(true);  // or everybody is given KI meanwhile
  // From 50 KI a flight takes 1, leaving 49; with a transformation of strength 30 it takes 2,
  // leaving 48; on the mount it takes none.
  EXPECT_EQ(kiAfter(-1, 0), before - 1);
  EXPECT_EQ(kiAfter(-1, 30), before - 2) << "a giant machine is heavy";
  EXPECT_EQ(kiAfter(mount, 30), before);
  // The clock isn't part of this server, so it has to run again for the tests that follow.
  engine::stopClock(false);
}

TEST(PracticeWorld, ACardInUseMakesStronger) {
  practice::Server server;
  Player player(server, "Sưu Tầm");
  const auto damage = [&] {
    int64_t damage = 0;
    server.with([&](practice::Game& game) {
      // Worked out from the server's character at each call, so it shows at once what the card
      // changes.
      damage = practice::statsOf(game.world.find(player.id)->character).damage;
    });
    return damage;
  };
  const int64_t before = damage();
  player.say(RequestCommand::RADAR, i8(1), i16(3));
  player.hear(ServerCommand::SERVER_INFO);  // it isn't collected yet
  // The fourth number belongs to card 3, as counting starts at 0. With five kills the same request
  // that was refused above is granted.
  server.with([&](practice::Game& game) { game.world.find(player.id)->character.kills = {0, 0, 0, 5}; });
  player.say(RequestCommand::RADAR, i8(1), i16(3));
  EXPECT_EQ(player.hear(ServerCommand::RADAR_CARDS).reader().readBytes(4), (Bytes{1, 0, 3, 1}));
  EXPECT_EQ(damage(), before + 4);
  // The request works as a switch: sent again for a card in use, it takes the card out, and the 4
  // points of damage go with it.
  player.say(RequestCommand::RADAR, i8(1), i16(3));
  player.hear(ServerCommand::RADAR_CARDS);
  EXPECT_EQ(damage(), before);
}

TEST(PracticeWorld, CapsulesAndShipsTravel) {
  practice::Server server;
  Player traveller(server, "Lữ Hành");
  server.with([&](practice::Game& game) {
    game.world.find(traveller.id)->character.bag[5] = {ItemId::CAPSULE, 1};
  });
  traveller.say(RequestCommand::USE_ITEM, i8(0), i8(1), i8(5));
  traveller.hear(ServerCommand::MAP_TRANSPORT);
  traveller.say(RequestCommand::MAP_TRANSPORT, i8(4));
  traveller.enterMap();
  EXPECT_EQ(traveller.mapId, 24);
  // If this worked a second time, another arrival on map 24 would come before the ship's, and the
  // last comparison would fail.
  traveller.say(RequestCommand::MAP_TRANSPORT, i8(4));  // it was the only one
  traveller.say(RequestCommand::OPEN_UI_MENU, i16(10));
  traveller.hear(ServerCommand::NPC_SAY_OPTIONS);
  traveller.say(RequestCommand::NPC_SAY_OPTIONS, i16(10), i8(1));
  traveller.enterMap();
  EXPECT_EQ(traveller.mapId, 26);
}

TEST(PracticeWorld, ClansAreFoundedJoinedAndShareBeans) {
  practice::Server server;
  Player an(server, "An Nhiên"), binh(server, "Bình Yên");
  // Gives 0 for somebody without a clan, which the loops below use to wait for joining and
  // leaving.
  const auto clanOf = [&](const Player& player) {
    int id = 0;
    server.with([&](practice::Game& game) {
      if (practice::Clan* clan = game.clans.of(player.id)) id = clan->id;
    });
    return id;
  };
  server.with([&](practice::Game& game) { game.world.find(an.id)->character.gold = 9000; });
  an.say(RequestCommand::CLAN_SETUP, i8(2), i8(3), "Hội Gió"s);
  an.hear(ServerCommand::SHOP_ITEM);
  const int clan = clanOf(an);
  ASSERT_NE(clan, 0);

  server.with([&](practice::Game& game) { game.world.find(binh.id)->character.gold = 9000; });
  // The name differs in its capitals alone and is refused all the same.
  binh.say(RequestCommand::CLAN_SETUP, i8(2), i8(3), "hội gió"s);
  EXPECT_EQ(binh.hear(ServerCommand::SERVER_DIALOG).reader().readUTF(), "Đã có bang mang tên này");

  binh.say(RequestCommand::CLAN_MESSAGE, i8(2), clan);
  binh.say(RequestCommand::CLAN_MESSAGE, i8(2), clan);  // asking twice makes one request
  binh.hear(ServerCommand::SERVER_INFO);
  binh.hear(ServerCommand::SERVER_INFO);
  server.with([&](practice::Game& game) { EXPECT_EQ(game.clans.find(clan)->board.size(), 1); });
  Message request = an.hear(ServerCommand::CLAN_MESSAGE);
  EXPECT_EQ(request.reader().readByte(), 2);
  // The number of the request stands behind its kind in the message; the reply has to name it, and
  // 0 accepts.
  an.say(RequestCommand::CLAN_JOIN_REPLY, request.reader().readInt(), i8(0));
  while (clanOf(binh) == 0) binh.hear(ServerCommand::CLAN_INFO);
  // The 3 is the one chosen when the clan was founded.
  EXPECT_EQ(an.hearOf(ServerCommand::CHAR_BACK_PART, binh.id).reader().readUnsignedByte(), 3) << "the icon";
  EXPECT_EQ(an.hear(ServerCommand::CLAN_MESSAGE).reader().readByte(), 0) << "the request became a saying";
  // Somebody who arrives later learns of the clan from the first message about an: it stands right
  // behind the id.
  Player chi(server, "Chi Lan");
  EXPECT_EQ(chi.hearOf(ServerCommand::CHAR_ADD, an.id).reader().readInt(), clan);

  binh.say(RequestCommand::CLAN_MESSAGE, i8(1));
  Message plea = an.hear(ServerCommand::CLAN_MESSAGE);
  EXPECT_EQ(plea.reader().readByte(), 1);
  an.say(RequestCommand::CLAN_DONATE, plea.reader().readInt());
  // Two updates come, the giver's first: an has given 1 and received 0, binh the other way round.
  for (const auto& [member, given, received] : {std::tuple(an.id, 1, 0), std::tuple(binh.id, 0, 1)}) {
    Message update = binh.hear(ServerCommand::CLAN_MEMBER_UPDATE);
    ByteReader& in = update.reader();
    EXPECT_EQ(in.readByte(), 2);
    EXPECT_EQ(in.readInt(), member);
    in.readBytes(8);
    in.readUTF();
    in.readByte();
    EXPECT_EQ(in.readUTF(), "1.200");
    EXPECT_EQ(in.readInt(), given);
    EXPECT_EQ(in.readInt(), received);
  }
  binh.hear(ServerCommand::BAG_LIST);
  server.with([&](practice::Game& game) {
    // Each began with 5 beans: an has 5 - 1 = 4, binh 5 + 1 = 6.
    EXPECT_EQ(game.world.find(an.id)->character.bag[0].quantity, 4);
    EXPECT_EQ(game.world.find(binh.id)->character.bag[0].quantity, 6);
  });

  an.say(RequestCommand::CLAN_LEAVE);
  Message question = an.hear(ServerCommand::YES_NO_QUESTION);
  question.reader().readUTF();
  // Read on a line of its own, because C++ doesn't fix the order in which arguments are evaluated.
  // Both numbers have to go back in the order they came, or the answer would belong to another
  // question.
  const int what = question.reader().readInt();
  an.say(RequestCommand::YES_NO_QUESTION, i8(1), what, question.reader().readInt());
  while (clanOf(an) != 0) an.hear(ServerCommand::CLAN_INFO);
  // The founder has gone, so the lead passes to binh, the one who is left.
  server.with(
      [&](practice::Game& game) { EXPECT_EQ(game.clans.find(clan)->find(binh.id)->rank, ClanRole::LEADER); });
}
