/*
 * Checks how a client obtains its game data at login: which sets it asks a practice server for,
 * which it keeps in the record store, and when a stored set counts as unusable. The usual cycle is
 * logIn(), a wait until one more sendClientReady has been counted, and a look at how often each
 * request was made. These counts are running totals for the whole test, so the order of the logins
 * matters.
 */
#include "base/record_store.h"
#include "graphics/small_image_table.h"
#include "login/game_data_handshake.h"
#include "login/login_screen.h"
#include "login/server_list.h"
#include "net/requests/request_service.h"
#include "net/server_command.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "play/world_screen.h"
#include "practice/server.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/item/item_template.h"
#include "world/map/tile_map.h"
#include "world/skill/skill_animation.h"

namespace {

// A client that logs in to a server of its own.
struct GameDataTest : ClientTest {
  GameDataTest() { ServerList::instance().parseServerList(server.serverList()); }
  void TearDown() override {}  // damaged data are errors

  // Counts from the start of the test, not from the last login; a second request of the same name
  // therefore gives 2.
  int count(const std::string& name) {
    const auto requests = server.requests();
    return static_cast<int>(std::ranges::count(requests, name, &practice::Request::name));
  }
  // From the second login on the first wait is met at once, because setClientType has been counted
  // before. A failed ASSERT leaves only this method, and the calling test goes on.
  void logIn() {
    ASSERT_TRUE(waitUntil([&] { return count("setClientType") > 0; }));
    LoginScreen::shared().guestLogin = true;
    RequestService::instance().login("khach1", "", ServerProfile::VERSION, 1);
  }

  practice::Server server;
};

}  // namespace

TEST_F(GameDataTest, ComesOnceAndIsKept) {
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 1; }));
  EXPECT_NE(ItemTemplateTable::get(0), nullptr);
  EXPECT_FALSE(GameTables::instance().charClasses.empty());

  hear(ServerCommand::NOT_MAP, {8, 1, 7});  // an item block that nobody would read
  EXPECT_FALSE(RecordStore::loadBytes("VTitem7"));

  GameTables& tables = GameTables::instance();
  // The sizes are taken before the tables are emptied. After the second login they must be back
  // while each request still stands at 1, so the content can only have come from the records.
  const size_t classes = tables.charClasses.size(), maps = TileMap::instance().mapNames.size();
  tables.charClasses.clear();
  TileMap::instance().mapNames.clear();
  WorldScreen::shared().dataLoaded = false;  // as after a new start
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 2; }));
  EXPECT_EQ(tables.charClasses.size(), classes);
  EXPECT_EQ(TileMap::instance().mapNames.size(), maps);
  for (const char* name : {"requestGameData", "requestMapData", "requestSkillData", "requestItemData"}) {
    EXPECT_EQ(count(name), 1) << name;
  }

  // One missing block is enough to make the whole item set count as absent, which brings its total
  // to 2.
  RecordStore::deleteRecord("VTitem1");
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 3; }));
  EXPECT_EQ(count("requestItemData"), 2);

  RecordStore::saveBytes("VT_part", Bytes{0, 9, 0});
  GameTables::instance().loadParts();
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 4; }));
  EXPECT_EQ(count("requestGameData"), 2);

  // After a power cut there may be zeros in a record, or nothing.
  const int maps1 = count("requestMapData"), items1 = count("requestItemData");
  // Bytes(5000) is 5000 zeros: the records exist and have a length, but hold nothing usable.
  // Deleting VT_image covers the other case, a record that is not there.
  for (const char* record : {"VTmap", "VTitem0"}) RecordStore::saveBytes(record, Bytes(5000));
  RecordStore::deleteRecord("VT_image");
  GameTables::instance().loadParts();
  WorldScreen::shared().dataLoaded = false;
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 5; }));
  EXPECT_EQ(count("requestGameData"), 3);
  EXPECT_EQ(count("requestMapData"), maps1 + 1);
  EXPECT_EQ(count("requestItemData"), items1 + 1);

  // The address of the table's storage is compared, not its content, to show that a login with
  // nothing new leaves the loaded table alone.
  const auto* const effects = GameTables::instance().effects.data();
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 6; }));
  EXPECT_EQ(GameTables::instance().effects.data(), effects);
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST_F(GameDataTest, ADamagedSetIsAskedForOnceMore) {
  // The number is how many answers are spoiled. With 1 the first answer is broken and the second
  // is good, which makes two requests for each set.
  server.with([](practice::Game& game) { game.manners.brokenBlocks = {{"map", 1}, {"item", 1}}; });
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 1; }));
  EXPECT_EQ(count("requestMapData"), 2);
  EXPECT_EQ(count("requestItemData"), 2);
}

TEST_F(GameDataTest, ASetThatStaysDamagedEndsTheWaiting) {
  server.with([](practice::Game& game) { game.manners.brokenBlocks = {{"map", 2}}; });
  // Stores a version first, so that the -1 at the end shows that it was taken away and not that
  // there never was one.
  RecordStore::saveInt("VTmapVersion", 7);
  logIn();
  EXPECT_TRUE(waitUntil([] { return isPainted(TextTable::instance().errorRestart); }));
  EXPECT_FALSE(GameDataHandshake::instance().isLoginAccepted());
  EXPECT_EQ(count("sendClientReady"), 0);
  EXPECT_EQ(RecordStore::loadInt("VTmapVersion"), -1) << "the next start asks for it again";
}

TEST_F(GameDataTest, HalfASetCountsAsNone) {
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 1; }));
  const auto isStored = [] { return RecordStore::loadInt("VTitemVersion") != -1; };
  const auto heads = [] { return RecordStore::loadBytes("VTitem100"); };
  // The blocks may be stored a little after the client has reported ready, hence the wait for this
  // one.
  ASSERT_TRUE(isStored() && waitUntil([&] { return heads().has_value(); }));
  // With no answer to the second request, the store shows what the client itself removed before
  // asking: version and blocks must both be gone.
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestItemData"}; });
  GameDataHandshake::instance().markDamaged(GameDataHandshake::Item);  // as by a new version
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("requestItemData") == 2; }));
  EXPECT_FALSE(isStored() || heads()) << "one of them may come, and the others not";
}

TEST_F(GameDataTest, AServerThatWasNotAskedChangesNothing) {
  const Bytes options = {8, 1, 0, 0, 0, 0, 0}, noMaps = {6, 1, 0, 0, 0};
  Bytes general = {1};
  // One byte and six blocks of six bytes, 37 bytes in all; the blocks are the same empty tables as
  // in the last test below.
  for (int block = 0; block < 6; block++) general.insert(general.end(), {0, 0, 0, 2, 0, 0});
  const auto say = [&] {
    hear(ServerCommand::NOT_MAP, options);
    hear(ServerCommand::NOT_MAP, noMaps);
    hear(ServerCommand::GAME_DATA, general);
  };
  say();
  for (const char* record : {"VTitem0", "VTmap", "VT_dart"})
    EXPECT_FALSE(RecordStore::loadBytes(record)) << record;
  logIn();
  ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == 1; }));
  const auto maps = RecordStore::loadBytes("VTmap");
  // After the reset no request is open, so the same three messages are unasked for again and must
  // not replace the stored maps.
  GameDataHandshake::instance().reset();  // the connection is gone
  say();
  EXPECT_EQ(RecordStore::loadBytes("VTmap"), maps);
}

TEST_F(GameDataTest, WhatCouldNotBeStoredIsAskedForAgain) {
  // A folder with the record's name keeps a file from being written there. The maps are thus asked
  // for at each login, 1 and then 2 times, while the skills are stored and stay at 1.
  std::filesystem::create_directory(dataFolder() + "/VTmap");  // where the record should lie
  for (int login = 1; login <= 2; login++) {
    logIn();
    ASSERT_TRUE(waitUntil([&] { return count("sendClientReady") == login; }));
    EXPECT_EQ(count("requestMapData"), login);
    EXPECT_EQ(count("requestSkillData"), 1);
  }
  EXPECT_EQ(RecordStore::loadInt("VTmapVersion"), -1) << "no version that a server could have";
}

TEST_F(PlayingTest, NewGameDataAreUsedAtTheNextLogin) {
  EXPECT_TRUE(waitUntil([] { return !Char::getOwnChar().levelNames.empty(); })) << "asked for at each login";
  ASSERT_FALSE(GameTables::instance().arrows.empty());
  EXPECT_GT(GameTables::instance().arrows.front().images[0], 0);
  EXPECT_FALSE(GameTables::instance().darts.empty());
  const auto showsItsHit = [](const SkillAnimation& skill) { return skill.hitEffect > 0; };
  EXPECT_TRUE(std::ranges::any_of(GameTables::instance().skillAnimations, showsItsHit));
  EXPECT_FALSE(SmallImageTable::instance().parts.empty());
  Bytes data = {heard[{ServerCommand::NOT_MAP, 4}][1]};  // the announced version
  for (int block = 0; block < 6; block++)
    data.insert(data.end(), {0, 0, 0, 2, 0, 0});  // tables without entries
  const Bytes versions = heard[{ServerCommand::NOT_MAP, 4}];
  // The new data are heard first; the repeated version message then plays the part of the next
  // login, after which the empty tables are in use.
  hear(ServerCommand::GAME_DATA, data);
  hear(ServerCommand::NOT_MAP, versions);
  EXPECT_TRUE(GameTables::instance().arrows.empty());
}
