/*
 * Checks what becomes of the world, the panels, the dialogs and the own character when a MAP_INFO
 * message brings the player to a map. The tests replay or alter the village message kept from the
 * login, feed it to the client with hear(), let frames pass with steps() or play(), and then look
 * at the shared objects or the painted text. Many use a map without a file: awaitTiles() starts
 * the waiting, other messages arrive meanwhile, and tiles() ends it. The shared objects live on
 * between the turns of a loop, so a turn begins with what the last one left.
 */
#include <algorithm>
#include <chrono>
#include <string_view>
#include <thread>

#include "app/layers.h"
#include "base/clock.h"
#include "base/guarded.h"
#include "login/connection_watch.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/lucky_wheel.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/menu.h"
#include "ui/notice_box.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/effects/float_texts.h"
#include "world/effects/overlay_object.h"
#include "world/effects/screen_effects.h"
#include "world/item/ground_item.h"
#include "world/map/hint_popup.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/talk/server_text.h"
#include "world/tasks/task.h"

using namespace std::string_view_literals;
using practice::Packet;

namespace {

// A map number for which the client has to ask the server for tiles. The number after it is used
// in the same way, so it must have no file either.
constexpr int MAP_WITHOUT_FILE = 200;

struct MapEntryTest : PlayingTest {
  MapEntryTest() {
    // The practice server stays silent about tiles, so each test decides when they come and what
    // they look like. Inserting keeps whatever else was already left unanswered.
    server.with([](practice::Game& game) { game.manners.unanswered.insert("requestMapTemplate"); });
  }

  // Only the first byte, the map number, differs from the village message, so the village's own
  // mobs and people appear once the tiles are there. The number has to fit into a byte.
  void awaitTiles(int mapId = MAP_WITHOUT_FILE) {
    Bytes message = village;
    message[0] = static_cast<uint8_t>(mapId);
    hear(ServerCommand::MAP_INFO, message);
    EXPECT_TRUE(ConnectionWatch::instance().isLoadingMap);
  }

  // Three leading bytes and one byte for each tile: tiles(40, 30) has 3 + 1200 = 1203 bytes. Width
  // and height must fit into a byte each. No map number is sent along, so the client has to know
  // itself which map the tiles are for.
  static Bytes tiles(int width, int height) {
    Bytes message(3 + width * height, 1);
    message[0] = 10;
    message[1] = static_cast<uint8_t>(width);
    message[2] = static_cast<uint8_t>(height);
    return message;
  }

  // The village before another background and with another list of effects.
  Bytes villageWith(std::string_view effects) const {
    // Steps back from the first "beff" over two bytes of its length and two bytes of the number of
    // effects. The given effects must therefore begin with their own count. This works only while
    // "beff" is the first key in the village's list. The last three bytes are filled with zeros.
    constexpr int countAndLength = 4, rest = 3;
    constexpr std::string_view key = "beff";
    const auto firstKey = std::search(village.begin(), village.end(), key.begin(), key.end());
    Bytes message(village.begin(), firstKey - countAndLength);
    message[3] = 2;
    message.insert(message.end(), effects.begin(), effects.end());
    message.resize(message.size() + rest);
    return message;
  }

  // The village's ground with these NPCs and effects alone.
  Packet emptyVillage(int y, const std::vector<int>& npcs, int arrival,
                      const std::vector<std::pair<std::string, std::string>>& effects = {}) const {
    Packet map(ServerCommand::MAP_INFO);
    // The copied head is five single bytes, two bytes for the length of the name, the name and the
    // zone. village[6] is the low byte of that length, so a name of 10 bytes gives 18 bytes. A
    // name of 256 bytes or more would break this.
    map.bytes(Bytes(village.begin(), village.begin() + 8 + village[6])).int16(200).int16(y);
    map.byte(0).byte(0).byte(0).byte(static_cast<int>(npcs.size()));
    for (const int npc : npcs) map.byte(0).int16(300).int16(200).byte(npc).int16(0);
    map.byte(0).int16(0).int16(static_cast<int>(effects.size()));
    for (const auto& [key, value] : effects) map.text(key).text(value);
    return map.byte(0).byte(arrival).byte(0);
  }

  // Also plays three frames at the end, so that a half-built map would show itself; callers go on
  // from the state after those frames.
  void expectToStandIn(int mapId, int width) {
    EXPECT_FALSE(ConnectionWatch::instance().isLoadingMap);
    EXPECT_TRUE(WorldScreen::isCurrent());
    EXPECT_FALSE(canvas.waitingPicture);
    EXPECT_EQ(map.mapId, mapId);
    EXPECT_EQ(map.width, width);
    play(3);
  }

  const Bytes village = heard.at({ServerCommand::MAP_INFO, 0});
  TileMap& map = TileMap::instance();
  // Read through the reference above it, so it has to be declared after map. It is the width
  // before any test has changed the map.
  const int villageWidth = map.width;
};

}  // namespace

TEST_F(MapEntryTest, OnlyTheNameOfTheMapStandsInThePicture) {
  // Entering the same map again must give the same numbers. Had the old signs and decorations
  // stayed, there would be twice as many.
  const size_t signs = HintPopup::shared().popups.size(), decorations = map.decorations.size();
  PanelScreen::instance().open(PanelScreen::TYPE_ACCOUNT);
  PanelScreen::instance().show();
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_EQ(HintPopup::shared().popups.size(), signs) << "those of the old map have gone";
  EXPECT_EQ(map.decorations.size(), decorations);
  EXPECT_GT(decorations, 0u);
  EXPECT_FALSE(PanelScreen::instance().isShown);
  EXPECT_GT(NoticeBox::instance().stepsLeft, 0);
  EXPECT_EQ(NoticeBox::instance().text, map.mapName);
  steps(30);  // the panel has closed under the player's finger
  tap(WorldScreen::shared().buttons.chatX + 10, WorldScreen::shared().buttons.chatY + 10);
  EXPECT_TRUE(ChatTextField::instance().isShown);
}

TEST_F(MapEntryTest, NothingOfAPanelIsLeftOnTheNextMap) {
  PanelScreen& panel = PanelScreen::instance();
  OwnChar& own = Char::getOwnChar();
  const int head = own.outfit.head;
  panel.open(PanelScreen::TYPE_SHOP);
  panel.show();
  // The shop, the outfit that is tried on, the open prompt and the box list waiting behind it are
  // four different leftovers, and the map change has to end all of them.
  own.triedOn.change({.head = head + 1, .body = -1, .leg = -1});  // to see how it looks
  PanelPrompts::instance().clanSearch();
  hear(Packet(ServerCommand::BOX_LIST, 1));  // waits for the line
  hear(ServerCommand::MAP_INFO, village);
  steps(1);
  EXPECT_FALSE(panel.isShown || PanelScreen::second() || PanelPrompts::instance().isOpen());
  EXPECT_EQ(own.look().head, head);
}

TEST_F(MapEntryTest, WhatWasAskedForOnTheLastMapOpensNothing) {
  const Packet list = Packet(ServerCommand::OPEN_UIZONE).byte(1).byte(0).byte(0).byte(1).byte(9).byte(0);
  PanelScreen& panel = PanelScreen::instance();
  for (const char* unanswered : {"requestZoneList", "requestLevelCaptions"}) {  // the last tells what is done
    SCOPED_TRACE(unanswered);
    server.with([=](practice::Game& game) { game.manners.unanswered.insert(unanswered); });
    // The first turn stays on the map and shows that this list does open the panel. Without it,
    // the second turn could pass merely because the message is wrong.
    for (const bool isNextMap : {false, true}) {
      RequestService::instance().requestZoneList();
      ASSERT_TRUE(waitUntil([] { return !OpenOrders::instance().isAnyOpen(); }));
      if (isNextMap) hear(ServerCommand::MAP_INFO, village);
      hear(list);
      EXPECT_EQ(panel.isShown, !isNextMap);
      panel.hideNow();
    }
  }
}

TEST_F(MapEntryTest, ALongTextWaitsUntilAQuestionIsAnsweredOrLeftBehind) {
  // The question may end in two ways, by an answer or by the map change, and the letter held back
  // behind it has to open after either.
  for (const bool isAnswered : {true, false}) {
    hear(Packet(ServerCommand::SERVER_CONFIRM, 0).text("Nghỉ nhé?"));
    play(30);
    hear(Packet(ServerCommand::NPC_POPUP).int16(0).text("Thư của Mây").byte(0));
    play(30);
    EXPECT_TRUE(isPainted("Nghỉ nhé?"));
    EXPECT_FALSE(ServerText::instance().isOpen());
    if (isAnswered) {
      press("return");
    } else {
      hear(ServerCommand::MAP_INFO, village);
    }
    play(3);
    EXPECT_EQ(canvas.currentDialog, nullptr);
    EXPECT_TRUE(ServerText::instance().isOpen());
    // Closed by hand, or the second turn would begin with the letter still open.
    ServerText::instance().close();
  }
}

TEST_F(MapEntryTest, NoQuestionOfTheOldMapIsAskedOnTheNext) {
  // Two questions, because the second waits behind the first: closing only the visible one would
  // bring the other up on the new map.
  for (const char* question : {"Nghỉ nhé?", "Còn đó không?"}) {
    hear(Packet(ServerCommand::SERVER_CONFIRM, 0).text(question));
  }
  play(30);
  EXPECT_TRUE(isPainted("Nghỉ nhé?"));
  hear(ServerCommand::MAP_INFO, village);
  play(30);
  EXPECT_EQ(canvas.currentDialog, nullptr);
}

TEST_F(MapEntryTest, WhatTheServerSaysOfItCanBeReadOnTheNextMap) {
  // Unlike a question, a plain message from the server needs no answer that could go astray, so it
  // outlives the map change.
  hear(Packet(ServerCommand::SERVER_DIALOG).text("Hết giờ rồi"));
  hear(ServerCommand::MAP_INFO, village);
  play(30);
  EXPECT_TRUE(isPainted("Hết giờ rồi"));
}

TEST_F(MapEntryTest, WhatWasInTheOldMapIsGone) {
  MapThings& things = MapThings::instance();
  // Emptied so that the first count depends on nothing that was lying or walking about before.
  things.items.clear();
  things.chars.clear();
  const auto countThings = [&] {
    return std::vector{things.items.size(),
                       things.mobs.size(),
                       things.npcs.size(),
                       things.chars.size(),
                       Transport::shared().transports.size(),
                       OverlayObject::shared().worldObjects.size()};
  };
  hear(ServerCommand::MAP_INFO, village);
  // The numbers after a fresh entry are the measure. One more thing of several kinds is then
  // added, and the next entry has to bring the numbers back to these.
  const auto usual = countThings();
  things.items.push_back(GroundItem::makeDropped(1, 0, 100, 100, 100, 100));
  things.chars.push_back(std::make_shared<Char>());
  Transport::add(std::make_shared<Transport>(100, 100, 0, 1, true, false, 0));
  AnimEffect::atPoint(1, 100, 100, 1000);
  FloatTexts::instance().add("-77", Char::getOwnChar().x, Char::getOwnChar().y, 0, -2, 0);
  steps(1);
  EXPECT_TRUE(isPainted("-77"));
  // The overlay objects stand last in the list of counts, hence back(); the effect at a point adds
  // exactly one.
  EXPECT_EQ(OverlayObject::shared().worldObjects.size(), usual.back() + 1);
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_EQ(countThings(), usual);
  steps(1);
  EXPECT_FALSE(isPainted("-77"));
}

// The waiting may end in three ways: the tiles come, another map with a file takes their place, or
// the tiles are unreadable. The client must stand in the world after each of them.
TEST_F(MapEntryTest, WaitsForTheTilesOfAMapWithoutAFile) {
  awaitTiles();
  EXPECT_TRUE(waitUntil([&] { return countRequests("requestMapTemplate") == 1; }));
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  expectToStandIn(MAP_WITHOUT_FILE, 40);

  awaitTiles();
  hear(ServerCommand::MAP_INFO, village);  // the server has changed its mind
  expectToStandIn(0, villageWidth);
  // Nobody waits for these tiles any more. If they were taken, the village would become 40 wide.
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  expectToStandIn(0, villageWidth);

  awaitTiles();
  Bytes cut = tiles(40, 30);
  // Leaves 100 of 1203 bytes. The player still gets to the new map, but with the width from
  // before, which is the village's.
  cut.resize(100);
  hear(ServerCommand::NOT_MAP, cut);
  expectToStandIn(MAP_WITHOUT_FILE, villageWidth);
  // The cut message leaves a caught error behind. It is expected here and is removed so that it
  // does not count against the test.
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(MapEntryTest, WhatIsSaidOfAMapWhileItsTilesAreAwaitedComesTrueThere) {
  constexpr int stranger = 9;
  awaitTiles();
  // What is said during the waiting is kept and carried out in its order once the map is there.
  // The companion must join after the map's own mobs: MOB_DIE and MOB_ATTACK_ME name a mob by its
  // place in the list, and a companion in front would shift the places.
  hear(Packet(ServerCommand::COMPANION_MOB, 0).int32(stranger).int16(1).amount(50));
  hear(Packet(ServerCommand::MOB_DIE, 1).amount(50).flag(false).byte(0));
  hear(Packet(ServerCommand::MOB_ATTACK_ME, 0).amount(30));
  Packet points(ServerCommand::PLAYER_POINTS);  // what is left after that blow
  // The 370 is 400 less the blow of 30. The points have to be applied after the blow, or it would
  // be counted twice.
  for (const int amount : {400, 400, 10, 400, 400, 370, 400}) points.amount(amount);
  hear(points.int32(0).amount(10).int32(0).byte(0).int64(0).int32(0).byte(0));
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  EXPECT_EQ(Char::getOwnChar().hp, 370);
  const MapThings& things = MapThings::instance();
  ASSERT_GT(things.mobs.size(), 3u);
  EXPECT_TRUE(things.mobs.front()->isAlive() && !things.mobs.front()->isPet);
  EXPECT_FALSE(things.mobs[1]->isAlive());
  EXPECT_TRUE(things.mobs.back()->isPet);
}

TEST_F(MapEntryTest, WhoTypesGoesOnMeanwhile) {
  const InputField& line = ChatTextField::instance().field;
  const auto fromThePanel = [] {
    PanelScreen::instance().open(PanelScreen::TYPE_ACCOUNT);
    PanelScreen::instance().show();
    PanelPrompts::instance().worldChat();
  };
  Char::getOwnChar().purse.gems = 5;
  // The line is opened once by key and once from the panel. Each text is typed in three parts,
  // before, during and after the waiting, so a line that lost its focus or its content would miss
  // a part.
  for (const std::function<void()>& begin : {std::function([&] { press("r"); }), {fromThePanel}}) {
    begin();
    type("Chờ ");
    awaitTiles();
    steps(2);
    type("tôi ");
    EXPECT_EQ(line.getText(), "Chờ tôi ");
    hear(ServerCommand::NOT_MAP, tiles(40, 30));
    steps(2);
    type("với!");
    EXPECT_EQ(line.getText(), "Chờ tôi với!");
    press("return");
  }
  settle();
  // Only the line opened from the panel speaks to the world, so two texts make one such request.
  EXPECT_EQ(countRequests("chatWorld"), 1);
}

TEST_F(MapEntryTest, AFormIsFilledInOnTheNextMap) {
  const std::pair<Packet, std::string> forms[] = {
      {Packet(ServerCommand::INPUT_FORM).text("Mã quà").byte(1).text("Mã").byte(1), "sendInputTexts"},
      {Packet(ServerCommand::INPUT_PROMPT).text("Mã quà").int16(3), "answerPrompt"},
  };
  // Each form is paired with the request that has to carry its answer. The word is typed as "gi",
  // "a" and "o" around the waiting, and "giao" in one piece proves that the form was neither
  // closed nor emptied.
  for (const auto& [form, answer] : forms) {
    SCOPED_TRACE(answer);
    hear(form);
    play(30);
    type("gi");
    awaitTiles();
    steps(2);
    type("a");
    hear(ServerCommand::NOT_MAP, tiles(40, 30));
    steps(2);
    type("o");
    steps(1);
    EXPECT_TRUE(isPainted("giao"));
    press("return");
    EXPECT_TRUE(waitUntil([&] { return countRequests(answer) == 1; }));
    expectToStandIn(MAP_WITHOUT_FILE, 40);
  }
}

TEST_F(MapEntryTest, TilesThatComeLateAreStillWelcome) {
  const std::vector<MobPtr>& mobs = MapThings::instance().mobs;
  awaitTiles();
  hear(Packet(ServerCommand::COMPANION_MOB, 0).int32(9).int16(1).amount(50));
  // The companion is held back while the tiles are awaited.
  EXPECT_TRUE(mobs.empty());
  // Puts the end of the waiting into the past, so the next update gives up on the tiles.
  ConnectionWatch::instance().waitCheckTime = 0;
  layers::update();  // without a frame, as in a hidden client
  expectToStandIn(MAP_WITHOUT_FILE, villageWidth);
  hear(Packet(ServerCommand::COMPANION_MOB, 0).int32(10).int16(1).amount(50));
  // The first companion was kept until the waiting ended, the second is taken at once, which makes
  // two.
  EXPECT_EQ(mobs.size(), 2u) << "the world goes on without them";
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  expectToStandIn(MAP_WITHOUT_FILE, 40);
  // The late tiles still build the map, and its own mobs then stand before the companions.
  EXPECT_FALSE(mobs.front()->isPet);
}

TEST_F(MapEntryTest, WithoutTilesNobodyWaitsForEver) {
  // The flag tells whether the screen outlasts the waiting: the journey gives way to the world,
  // while the form stays open with its question.
  const std::pair<Packet, bool> cases[] = {
      {Packet(ServerCommand::TRANSPORT_NOW).int16(100).byte(0), false},
      {Packet(ServerCommand::INPUT_FORM).text("Mã quà").byte(1).text("Mã").byte(1), true},
  };
  for (const auto& [screen, stays] : cases) {
    SCOPED_TRACE(stays);
    hear(screen);
    play(30);
    awaitTiles();
    steps(2);
    ASSERT_TRUE(isPainted("Xin chờ"));
    ConnectionWatch::instance().waitCheckTime = 0;
    steps(2);
    EXPECT_FALSE(isPainted("Xin chờ"));
    EXPECT_EQ(isPainted("Mã quà"), stays);
    EXPECT_EQ(WorldScreen::isCurrent(), !stays);
  }
}

TEST_F(MapEntryTest, TilesOfTheMapBeforeAreNotForThisOne) {
  constexpr int next = MAP_WITHOUT_FILE + 1;
  awaitTiles();
  // Two requests for tiles are now open, and the answers carry no map number. The first answer, 40
  // wide, belongs to the map that was left and must be dropped; only the second, 50 wide, ends the
  // waiting.
  awaitTiles(next);
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  EXPECT_TRUE(ConnectionWatch::instance().isLoadingMap);
  hear(ServerCommand::NOT_MAP, tiles(50, 30));
  expectToStandIn(next, 50);
}

TEST_F(MapEntryTest, AQuestionThatComesBeforeTheTilesIsAskedOnTheMap) {
  awaitTiles();
  // Held back like the other messages. If it were shown at once, the entry into the map could
  // close it as a question of the old one.
  hear(Packet(ServerCommand::SERVER_CONFIRM, 0).text("Nghỉ nhé?"));
  steps(2);
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  steps(2);
  EXPECT_TRUE(isPainted("Nghỉ nhé?"));
}

TEST_F(MapEntryTest, WhatTheServerOpensBeforeTheTilesComeIsShownOnTheMap) {
  using enum ServerCommand;
  // A menu and a panel are opened by different means, so both are tried; only the one that was
  // sent may be showing.
  for (const bool isMenu : {true, false}) {
    awaitTiles();
    hear(isMenu ? Packet(SERVER_MENU).text("").byte(1).text("Ước").int16(1) : Packet(BOX_LIST, 1));
    hear(ServerCommand::NOT_MAP, tiles(40, 30));
    steps(2);
    EXPECT_EQ(canvas.menu->showing, isMenu);
    EXPECT_EQ(PanelScreen::instance().isShown, !isMenu);
  }
}

TEST_F(MapEntryTest, AQuestionThatComesBeforeLateTilesStaysOpen) {
  awaitTiles();
  // Here the waiting is over before the question comes, so it is asked at once. The late tiles
  // then belong to the map the player is already on, and unlike a map change they must not take
  // the question away.
  ConnectionWatch::instance().waitCheckTime = 0;
  steps(2);
  hear(Packet(ServerCommand::SERVER_CONFIRM, 0).text("Nghỉ nhé?"));
  steps(2);
  hear(ServerCommand::NOT_MAP, tiles(40, 30));
  steps(2);
  EXPECT_TRUE(isPainted("Nghỉ nhé?"));
}

TEST_F(MapEntryTest, WhatIsWrittenBeforeTheTilesIsReadThoughTheServerHangsUp) {
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  awaitTiles();
  hear(Packet(ServerCommand::SERVER_DIALOG).text("Hết giờ rồi"));
  // The tiles can no longer come now. The message kept for the map must still appear, after the
  // notice about the lost connection has been dismissed.
  server.hangUp();
  EXPECT_TRUE(waitUntil([] { return isPainted(TextTable::instance().serverDownOrNoSignal); }));
  play(30);
  press("return");
  EXPECT_TRUE(waitUntil([] { return isPainted("Hết giờ rồi"); }));
}

TEST_F(MapEntryTest, WhatIsToldBeforeTheNextMapIsNotLost) {
  const int64_t gold = Char::getOwnChar().purse.gold;
  awaitTiles();
  hear(Packet(ServerCommand::ME_GAIN_GOLD).int32(1000));
  // The kept message is not tied to the awaited map: the gold counts although another map has come
  // instead, and it is added once.
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_EQ(Char::getOwnChar().purse.gold, gold + 1000);
}

TEST_F(MapEntryTest, LightningBelongsToTheMap) {
  // The suffix sv keeps the zero bytes, at which a plain string would end. An octal escape takes
  // three digits at most, so "\0\0013" is a length of 1 followed by the character 3.
  const Bytes stormy = villageWith("\0\1\0\4beff\0\0013"sv), fair = villageWith("\0\0"sv);
  // The village has its own effects, whereas fair has the same background as stormy and none. The
  // lightning must go out even where only the effects differ.
  for (const Bytes& next : {village, fair}) {
    hear(ServerCommand::MAP_INFO, stormy);
    EXPECT_TRUE(Scenery::instance().lightningOn);
    hear(ServerCommand::MAP_INFO, next);
    EXPECT_FALSE(Scenery::instance().lightningOn);
  }
}

TEST_F(MapEntryTest, ASummonEndsWithItsMap) {
  ScreenEffects& effects = ScreenEffects::instance();
  // The village is map 0, so a summon on map 5 is not there for a player who enters it.
  effects.summon.mapId = 5;
  effects.summonAppear(false);
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_FALSE(effects.summon.isThere());

  effects.summon.mapId = 0;
  // Map and zone both have to be the player's for the summon to be found.
  effects.summon.zoneId = map.zoneId;
  effects.summonAppear(false);
  effects.summon.isDark = true;
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_TRUE(effects.summon.isThere());
  EXPECT_TRUE(EffectList::instance().findById(17)) << "to be seen as before";

  effects.summonLeave();
  // Two entries, because the first may still meet a summon on its way out; neither may show its
  // darkness or its effect.
  for (const char* const visit : {"it was about to go", "it has gone"}) {
    hear(ServerCommand::MAP_INFO, village);
    EXPECT_FALSE(effects.isDark() || EffectList::instance().findById(17)) << visit;
  }
  // The darkness does not depend on the place: it stays although the summon is on map 5 and the
  // player enters map 0.
  effects.summon.mapId = 5;
  effects.summon.isDark = true;
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_TRUE(effects.isDark()) << "it is still there";
}

TEST_F(MapEntryTest, TheLuckyWheelEndsWithItsMap) {
  LuckyWheelAuto& wheel = LuckyWheelAuto::instance();
  settle();  // nothing comes up any more
  play(40);  // the name of the map has gone
  wheel.open({1, 2, 3}, 0, 0, 0);
  press("0");
  EXPECT_TRUE(wheel.autoOn && ScreenEffects::instance().isDark());
  // Taken before the map change, so that exactly one request for a refresh can be shown to follow
  // from the end of the wheel.
  const int asked = countRequests("requestWorldRefresh");
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_FALSE(ScreenEffects::instance().isDark());
  EXPECT_TRUE(waitUntil([&] { return !wheel.autoOn; }));
  settle();
  EXPECT_EQ(countRequests("requestWorldRefresh"), asked + 1) << "who is here?";
}

TEST_F(MapEntryTest, WhatTheCharacterWasDoingStaysBehind) {
  const auto holdsSomebody = [](Char& own) { own.tieUp(std::make_shared<Char>()); };
  const auto chargesASphere = [](Char& own) { own.startCharge(Charge::SPHERE); };
  const auto playsASpecialSkill = [](Char& own) { own.startSpecialCharge(0, false, 1, 0, 1, 10000, 0); };
  const auto jumpedOntoSomebody = [](Char& own) {
    own.leaptAt = Clock::currentTimeMillis() + 60'000;  // or the leap would end by itself
  };
  // None of the lambdas captures anything, which is what lets them be stored as plain function
  // pointers.
  const std::pair<const char*, void (*)(Char&)> cases[]{{"holds somebody", holdsSomebody},
                                                        {"charges a sphere", chargesASphere},
                                                        {"plays a special skill", playsASpecialSkill},
                                                        {"jumped onto somebody", jumpedOntoSomebody}};
  OwnChar& own = Char::getOwnChar();
  for (const auto& [what, begin] : cases) {
    SCOPED_TRACE(what);
    begin(own);
    WorldScreen::shared().zoneChangeAsked = true;
    hear(ServerCommand::MAP_INFO, village);
    EXPECT_FALSE(WorldScreen::shared().zoneChangeAsked);
    play(60);
    // Both are read after the entry has settled. That the character is free again is shown by a
    // walk: it has to get more than 50 of the 100 steps to the right, and the server has to be
    // told of it.
    const int start = own.x, moves = countRequests("sendMove");
    EXPECT_GT(start, 50);
    EXPECT_FALSE(WorldScreen::instance().isCharBusy());
    own.moveTo(start + 100, own.y);
    play(60);
    EXPECT_GT(own.x, start + 50);
    EXPECT_TRUE(waitUntil([&] { return countRequests("sendMove") > moves; }));
  }
}

TEST_F(MapEntryTest, WhoComesFromBelowTellsWhereHeIs) {
  OwnChar& own = Char::getOwnChar();
  own.exitRequested = true;
  // Puts the character 30 above the lower edge of the map, from where it has to rise.
  hear(emptyVillage(map.pixelHeight - 30, {}, 0));
  EXPECT_TRUE(own.risingOut);
  // Equal values mean that the place on the new map counts as the one last reported.
  EXPECT_EQ(own.sentX, own.x);
}

TEST_F(MapEntryTest, WhoWasShotFallsWhereHeIsNow) {
  OwnChar& own = Char::getOwnChar();
  const PendingHitPtr shot = own.takeHit(10);
  // The place of the fall lies 400 to the right on the old map. Carried over, it would drag the
  // fallen character along.
  own.die(own.x + 400, own.y);
  hear(ServerCommand::MAP_INFO, village);
  const int start = own.x;
  play(60);
  EXPECT_TRUE(own.isDown());
  EXPECT_EQ(own.x, start);
}

TEST_F(MapEntryTest, ACutMessageFreezesNothing) {
  // Lengths 0, 5, 10 and so on, each shorter than the whole message. Wherever the reading breaks
  // off, the client must be out of the waiting and still in a village of the old width.
  for (size_t length = 0; length < village.size(); length += 5) {
    SCOPED_TRACE(length);
    hear(ServerCommand::MAP_INFO, Bytes(village.begin(), village.begin() + static_cast<long>(length)));
    expectToStandIn(0, villageWidth);
  }
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(MapEntryTest, AMapMayHoldNothingButMobs) {
  constexpr size_t mobs = 30, bytesPerMob = 23, mobCountAt = 5, restAfterMobs = 9;
  const size_t header = 8 + village[6];
  Bytes message(village.begin(), village.begin() + static_cast<long>(header));
  // The new bytes are zeros. Their number is 5 + 1 + 30 * 23 + 9 = 705, and only the count of mobs
  // is set. It follows two coordinates of two bytes each and one more count, hence the 5.
  message.resize(header + mobCountAt + 1 + mobs * bytesPerMob + restAfterMobs);
  message[header + mobCountAt] = mobs;
  hear(ServerCommand::MAP_INFO, message);
  ASSERT_EQ(MapThings::instance().mobs.size(), mobs);
  // The message holds no index for a mob; the client gives each its place in the list.
  EXPECT_EQ(MapThings::instance().mobs[7]->mobIndex, 7) << "what the server is told of a blow";
}

TEST_F(MapEntryTest, BringsTheOwnCharacterBackIntoTheWorld) {
  OwnChar& own = Char::getOwnChar();
  // Each of these flags alone would keep the character out of sight or unable to move, and nothing
  // on the new map would clear it later.
  own.hiddenByEffect = own.inTransport = own.boardingTransport = own.captured = true;
  own.isTied = own.isDazed = own.isAsleep = true;  // the server tells their end on the old map only
  own.pet = Mob::createPet(own.self(), 1, 100);
  // Moved away from its owner, so that the equal places below can only come from the entry.
  own.pet->x = 0;
  hear(ServerCommand::MAP_INFO, village);
  EXPECT_TRUE(MapThings::instance().findPet(own.charId)) << "it comes along";
  EXPECT_EQ(own.pet->x, own.x);
  EXPECT_FALSE(own.isStopped() || own.isAboard() || own.isTied);
}

TEST_F(MapEntryTest, EndsInTheLoginMenuWhenTheMapCannotCome) {
  awaitTiles();
  // With the connection gone while the tiles are awaited there is no map to stand in, so the
  // client has to leave the world and also end the loading.
  server.hangUp();
  EXPECT_TRUE(waitUntil([&] { return !WorldScreen::isCurrent(); }));
  EXPECT_FALSE(ConnectionWatch::instance().isLoadingMap);
}

TEST_F(MapEntryTest, AnUnknownTileSetEndsInTheLoginMenu) {
  Bytes message = village;
  // The third byte chooses the tile set, and the client has none with this number. This ends the
  // visit, unlike cut tiles, after which the world goes on.
  message[2] = 99;
  hear(ServerCommand::MAP_INFO, message);
  EXPECT_TRUE(waitUntil([&] { return !WorldScreen::isCurrent(); }));
  EXPECT_FALSE(ConnectionWatch::instance().isLoadingMap);
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(MapEntryTest, AnotherMapBeginsAnew) {
  OwnChar& own = Char::getOwnChar();
  WorldScreen::Shared& world = WorldScreen::shared();
  // From here on everything is set that a character, a key or a world in motion could carry over;
  // each has its counterpart in the expectations below.
  own.vx = 5, own.direction = -1, own.state = CharState::Run;
  world.moveHoldSteps = 9;
  own.goesOnStriking = true;
  own.moveTarget = std::make_unique<MoveStep>();
  own.vanishedSteps = 5;
  own.setFocus(MapThings::instance().mobs.at(0));
  const PendingHitPtr hit = own.takeHit(1);
  canvas.keyHold[KeyCodes::RIGHT] = canvas.keyPressed[KeyCodes::RIGHT] = true;
  Char::getOwnChar().exitRequested = true;
  Packet next(ServerCommand::MAP_INFO);
  // The values differ where they can, so that two fields read in the wrong order would be noticed:
  // planet 1, background 3, type 4, zone 5 and, further on, variant 6.
  next.byte(0).byte(1).byte(village[2]).byte(3).byte(4).text("Làng Mây").byte(5).int16(50).int16(200);
  next.byte(0).byte(0).byte(0).byte(0).byte(0).int16(0).int16(0).byte(6).byte(0).byte(1);
  hear(next);
  EXPECT_EQ(map.mapName, "Làng Mây");
  EXPECT_EQ(
      (std::vector<int>{map.planetId, map.bgId, map.mapType, map.zoneId, map.bgVariant, map.mirrorDecor}),
      (std::vector{1, 3, 4, 5, 6, 1}));
  EXPECT_EQ((std::vector<int>{own.vx, own.state, own.direction, own.goesOnStriking, world.moveHoldSteps}),
            (std::vector<int>{0, CharState::Fall, 1, 0, 0}));
  EXPECT_FALSE(own.focus.mob);
  EXPECT_TRUE(own.hitsOnTheWay.empty());
  EXPECT_FALSE(own.moveTarget || own.vanishedSteps);
  EXPECT_FALSE(Char::getOwnChar().exitRequested);
  EXPECT_EQ(map.lastBgType, 3);
  EXPECT_FALSE(canvas.keyHold[KeyCodes::RIGHT] || canvas.keyPressed[KeyCodes::RIGHT]);
  const Camera& camera = Camera::instance();
  // The camera has to stand at its goal at once instead of gliding there from the old map.
  EXPECT_EQ(std::pair(camera.x, camera.y), std::pair(camera.targetX, camera.targetY));
}

TEST_F(MapEntryTest, ABeanTreeIsAskedForItsBeans) {
  constexpr int tree = 4;
  const int asked = countRequests("requestMagicTree");
  hear(emptyVillage(200, {tree}, 0));
  ASSERT_EQ(MapThings::instance().npcs.size(), 1u);
  EXPECT_TRUE(MapThings::instance().beanTree);
  EXPECT_TRUE(waitUntil([&] { return countRequests("requestMagicTree") > asked; }));
  // The tree is also kept apart from the list of people, so that reference has to be cleared when
  // a map has none.
  hear(emptyVillage(200, {}, 0));
  EXPECT_FALSE(MapThings::instance().beanTree);
}

TEST_F(MapEntryTest, SomePeopleComeWithTheirTask) {
  const struct {
    int task, step;
    // All five people are sent each time, and the client leaves some out by task and step: 5.0
    // shows only 1, 6.0 adds 16, and 7.2 adds 7 and 9. Number 6 does not appear in these cases.
    std::vector<int> people;
  } cases[] = {{5, 0, {1}}, {6, 0, {1, 16}}, {7, 1, {1, 16}}, {7, 2, {1, 7, 9, 16}}, {8, 0, {1, 7, 9, 16}}};
  for (const auto& [task, step, people] : cases) {
    Char::getOwnChar().task = std::make_shared<Task>(Task{task, step});
    hear(emptyVillage(200, {1, 6, 7, 9, 16}, 0));
    std::vector<int> present;
    for (const NpcPtr& npc : MapThings::instance().npcs) present.push_back(npc->templateId());
    EXPECT_EQ(present, people) << task << "." << step;
  }
}

TEST_F(MapEntryTest, AShipBringsThePlayerDown) {
  const OwnChar& own = Char::getOwnChar();
  // With low graphics the ship may not depend on being drawn: the player has to reach the ground
  // in both cases.
  for (const bool isLowGraphic : {false, true}) {
    canvas.lowGraphic = isLowGraphic;
    hear(emptyVillage(0, {}, 1, {{"eff", "5.2.9.8"}}));
    EXPECT_TRUE(own.inTransport);
    EXPECT_TRUE(waitUntil([&] { return !own.inTransport && own.standsOnGround(); }));
  }
}

TEST_F(MapEntryTest, EffectsBelongToTheMap) {
  const int fog = BgEffect::StillFog;
  // The effect's value is a list parted by dots: 5 is the number it is found by, then come layer
  // 2, x 9 and y 8. After two more values follow mode 0, loop start 3 and loop end 4.
  hear(emptyVillage(200, {}, 0, {{"eff", "5.2.9.8.1.1.0.3.4"}, {"beff", std::to_string(fog)}}));
  const auto effect = EffectList::instance().findById(5);
  ASSERT_TRUE(effect);
  EXPECT_EQ(
      (std::vector{effect->layer, effect->x, effect->y, effect->mode, effect->loopStart, effect->loopEnd}),
      (std::vector{2, 9, 8, 0, 3, 4}));
  EXPECT_TRUE(BgEffect::shared().fogOn);
  // A map without effects has to remove the fog as well as the effect, since nothing in its
  // message tells the client to do so.
  hear(emptyVillage(200, {}, 0));
  EXPECT_FALSE(BgEffect::shared().fogOn);
  EXPECT_FALSE(EffectList::instance().findById(5));
}

TEST_F(MapEntryTest, MapsWithTheSameBackgroundAllHaveItsWeather) {
  constexpr int stormy = 4;
  Bytes message = village;
  message[3] = stormy;
  // The second entry finds the background unchanged. Weather that was set up only on a change of
  // background would be missing there.
  for (const char* map : {"the first", "the next"}) {
    hear(ServerCommand::MAP_INFO, message);
    EXPECT_TRUE(BgEffect::hasLightning()) << map;
  }
}
