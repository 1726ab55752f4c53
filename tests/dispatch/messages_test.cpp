/*
 * Feeds hand-built server messages to the client and checks the state they leave in the shared
 * objects: the own character, the tables, the screens and the stored records. Most tests build a
 * Packet field by field in wire order and pass it to hear; a few write raw bytes, and two call a
 * handler directly. The values are mostly distinct, so a field read from the wrong place shows up
 * as a wrong number. Much of the state lives behind instance() or shared(), so a test first sets
 * what it relies on, and later messages in a test build on the earlier ones.
 */
#include "base/guarded.h"
#include "base/process.h"
#include "base/record_store.h"
#include "collection/info_entry.h"
#include "collection/radar.h"
#include "dispatch/handlers.h"
#include "engine/files.h"
#include "graphics/small_image_table.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "net/trade_step.h"
#include "panel/panel_screen.h"
#include "play/battle_info.h"
#include "play/info_ticker.h"
#include "play/scoreboard.h"
#include "play/space_travel_screen.h"
#include "play/world_screen.h"
#include "practice/packet.h"
#include "sound/music_player.h"
#include "support/client_test.h"
#include "texts/text_table.h"
#include "ui/message_dialog.h"
#include "world/char/char_effect.h"
#include "world/char/clan_icon.h"
#include "world/char/own_char.h"
#include "world/effects/effect_layers.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/skill/skill.h"
#include "world/tasks/task.h"

namespace {

using practice::Packet;

// What single messages do to a client.
struct Messages : ClientTest {};

// The message has no field names or lengths, so each write must have the width and the place that
// onCharAdd reads. One field too many or too few shifts all that follows, which is why late values
// such as the flag are checked as well as early ones.
TEST_F(Messages, ANewCharacterMayBeUnderAnEffect) {
  GameTables::instance().charClasses = {std::make_shared<CharClass>()};
  ByteWriter out;
  out.writeInt(77);
  out.writeInt(-1);
  for (int byte : {0, 0, 0, 0, 0}) out.writeByte(byte);  // level to race
  out.writeShort(1);
  out.writeUTF("Lan");
  for (int amount : {50, 60}) out.writeInt(amount);
  for (int part : {1, 1}) out.writeShort(part);
  for (int byte : {0, 0}) out.writeByte(byte);
  for (int value : {300, 200, 0, 0}) out.writeShort(value);  // place, bonuses
  // The effect is 14, 0, 9000 and 5. Its time is sent in milliseconds and kept in seconds, so 9000
  // becomes the 9 checked below. An unknown kind must still be read to its end, or the flag behind
  // it would not come out as 3.
  out.writeByte(1);                                          // one effect of a kind that nobody has told of
  out.writeByte(14);
  out.writeInt(0);
  out.writeInt(9000);
  out.writeShort(5);
  // The two 0xFF bytes make one short of -1, which stands for no mount. The 3 behind them is the
  // teamFlag that is checked at the end.
  for (int byte : {0, 0, 0xFF, 0xFF, 3, 1}) out.writeByte(byte);  // arrival, form, no mount, flag, sparkle
  for (int value : {-1, 0xFF00, -1}) out.writeShort(value);
  Message message(ServerCommand::CHAR_ADD, out.bytes());
  onCharAdd(message);

  const CharPtr character = MapThings::instance().findChar(77);
  ASSERT_TRUE(character);
  EXPECT_EQ(character->x, 300);
  EXPECT_EQ(std::pair(character->hp, character->maxHp), (std::pair<int64_t, int64_t>(50, 60)));
  ASSERT_EQ(character->timedBonuses.size(), 1u);
  EXPECT_EQ(character->timedBonuses[0].seconds, 9);
  EXPECT_EQ(character->teamFlag, 3);
}

TEST_F(Messages, AShopLeavesEachKindOfMoneyInItsPlace) {
  ByteWriter out;
  out.writeLong(7);
  for (const int gems : {8, 9}) out.writeInt(gems);
  hear(ServerCommand::SHOP_ITEM, out.bytes());
  // A reference, so the checks further down see what later messages do to the same purse.
  const Purse& purse = Char::getOwnChar().purse;
  EXPECT_EQ((std::vector<int64_t>{purse.gold, purse.gems, purse.boundGems}), (std::vector<int64_t>{7, 8, 9}));
  // Both messages carry an amount to add, not a new total: 7 + 5 + 5 gives 17.
  for (const ServerCommand gain : {ServerCommand::ME_GAIN_GOLD, ServerCommand::ME_GOLD_CHANGE})
    hear(gain, {0, 0, 0, 5});
  EXPECT_EQ(purse.gold, 17);

  // This one sets totals instead, so the 17 becomes 1. The bound gems come last, behind hp and mp,
  // and not next to the gems as in the shop message.
  Packet all(ServerCommand::SUB_COMMAND, CharSub::ME_MONEY_AND_VITALS);
  all.int64(1).int32(2).amount(3).amount(4).int32(5);
  hear(all);
  const OwnChar& own = Char::getOwnChar();
  EXPECT_EQ((std::vector<int64_t>{purse.gold, purse.gems, own.hp, own.mp, purse.boundGems}),
            (std::vector<int64_t>{1, 2, 3, 4, 5}));
}

TEST_F(Messages, PowerAndPotentialRiseTogetherOrAlone) {
  OwnChar& own = Char::getOwnChar();
  own.power = own.potential = 0;
  enum Gain { POWER, POTENTIAL, BOTH };
  // The character is not reset between the rounds, so the expected numbers are running sums: power
  // goes 5, 5, 10 and potential 0, 5, 10. One entry has to spell out std::tuple, because a list of
  // bare braces gives the compiler no type to deduce.
  for (const auto& [gain, power, potential] : {std::tuple(POWER, 5, 0), {POTENTIAL, 5, 5}, {BOTH, 10, 10}}) {
    const auto news = Packet(ServerCommand::ME_GAIN_POWER, gain).amount(5);
    hear(news);
    EXPECT_EQ(own.power, power) << gain;
    EXPECT_EQ(own.potential, potential) << gain;
  }
}

TEST_F(Messages, TheNextStepOfATaskBeginsWithNothingDone) {
  // Two steps are needed so that step 1 exists after the move. The count starts at 5 to show that
  // it is put back to 0 and not merely left alone.
  const auto task = std::make_shared<Task>(Task{.taskId = 20, .count = 5, .steps = {{}, {}}});
  Char::getOwnChar().task = task;
  hear(ServerCommand::TASK_NEXT, {});
  EXPECT_EQ(std::pair(task->step, task->count), std::pair(1, 0));
  // The two bytes are one big-endian short, 3. It replaces the count of the current step.
  hear(ServerCommand::TASK_UPDATE, {0, 3});
  EXPECT_EQ(task->count, 3);
}

TEST_F(Messages, ABattleShowsTheScoreOfEachSide) {
  enum News { BEGINS = 0, SCORES = 1, ENDS = 2, MARKS = 4, TIME = 5 };
  // A reference to the pointer itself, not a copy: it follows the battle from its creation to the
  // moment when the scoreboard lets go of it.
  const auto& battle = Scoreboard::instance().battle;
  Packet beginning(ServerCommand::BATTLE_INFO, 0);
  beginning.byte(BEGINS).int16(1).text("Đỏ").text("Xanh");
  // Behind the names of the sides come the highest score 9, the 60 seconds and the 2 marks for
  // each side. The calls append to the packet that was begun above.
  hear(beginning.int32(9).int16(60).byte(2));
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(SCORES).int32(3).int32(4));
  ASSERT_TRUE(battle);
  EXPECT_EQ(std::pair(battle->leftScore, battle->rightScore), std::pair(3, 4));
  EXPECT_EQ((std::vector{battle->maxScore, battle->durationSeconds, battle->marksPerSide}),
            (std::vector{9, 60, 2}));
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(MARKS).byte(1).byte(2));
  // The time left can be corrected during the battle; 60 becomes 50 while the marks heard just
  // before stay as they are.
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(TIME).int16(50));
  EXPECT_EQ((std::vector{battle->leftMarks, battle->rightMarks, battle->durationSeconds}),
            (std::vector{1, 2, 50}));
  hear(Packet(ServerCommand::BATTLE_INFO, 0).byte(ENDS).byte(1));
  // The end drops the battle and leaves one effect on the screen layer to tell the result.
  EXPECT_FALSE(battle);
  EXPECT_EQ(EffectLayers::instance().screen.size(), 1u) << "who has won";
}

TEST_F(Messages, TheEndOfADownloadReadsTheSheetsAnew) {
  hear(Packet(ServerCommand::RESOURCE, 0).int32(5));
  // Accepts the offered download, so that the client is in the middle of one when the closing
  // message comes.
  press("return");
  SmallImageTable::loadSheets();
  // The comparison below is between pointers, not pictures: reading the sheets again must put a
  // new object into the table, even if the picture looks the same.
  const ImagePtr old = SmallImageTable::instance().sheets[0];
  // Kind 3 closes the download. No file was announced before it, so nothing is lacking and the
  // client goes on to the menu, unlike in the test of a download that lacks a file.
  Message message(ServerCommand::RESOURCE, Bytes{3, 0, 0, 0, 1});
  onResource(message);
  EXPECT_NE(SmallImageTable::instance().sheets[0], old);
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::Menu);
}

TEST_F(Messages, ANewCharacterIsMadeWithAllThatItMayWear) {
  acceptLogin();
  // A dialog and the waiting picture are both put up first, so that the check below proves that
  // the message takes both away.
  canvas.startOKDlg("Hãy đợi");
  canvas.waitingPicture = true;
  // The stored record holds a single part. The message has to load the parts from the records
  // before the screen can dress a character, and the table then has one entry.
  RecordStore::saveBytes("VT_part", Bytes{0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
  hear(Packet(ServerCommand::OPEN_CREATE_CHAR));
  EXPECT_TRUE(CreateCharScreen::isCurrent());
  EXPECT_FALSE(canvas.currentDialog || canvas.waitingPicture);
  EXPECT_EQ(GameTables::instance().parts.size(), 1u);
}

TEST_F(Messages, TheOwnCharacterComesWithAllThatIsKnownOfIt) {
  // Two separate objects, so that comparing pointers tells class 1 from class 0.
  GameTables::instance().charClasses = {std::make_shared<CharClass>(), std::make_shared<CharClass>()};
  // With a power of 14 the level must be 1, since 14 lies between 10 and 20.
  GameTables::instance().levelExp = {0, 10, 20};
  MapThings& things = MapThings::instance();
  // Things of an earlier world: a character, an item on the ground, a radar entry and a timer. The
  // message must clear them all, or they would show up in the new world.
  things.chars = {std::make_shared<Char>()};
  things.items = {GroundItem::makePlaced(-1, 1, 1, 0, 0, 0)};
  Radar::instance().allEntries = {std::make_shared<InfoEntry>()};
  ItemTimer::shared().icons = {std::make_shared<ItemTimer>(3, 60)};  // of the world that was left
  // Writes a whole list of one thing. The quantity is what later tells the three lists apart.
  const auto writeThings = [](Packet& out, int quantity) {
    out.byte(1).int16(30'000).int32(quantity).text("").text("").byte(0);
  };
  Packet news(ServerCommand::SUB_COMMAND, CharSub::ME_ALL_INFO);
  news.int32(11).byte(12).byte(1).int16(13).text("Lan").byte(0).byte(1).int64(14).int16(15).int16(16).byte(1);
  // Here the bound gems (18) come before the gems (19), the other way round from the shop message.
  // Each message has its own order.
  news.byte(0).int64(17).int32(18).int32(19);
  for (const int quantity : {20, 21, 22}) writeThings(news, quantity);  // worn, carried, stored
  // Head 23 gets the avatar 24, and the face with the number 1 gets the three parts 25, 26 and 27.
  news.int16(1).int16(23).int16(24).int16(25).int16(26).int16(27).byte(1).int32(0).byte(1);
  hear(news.int16(28).byte(29).int16(30).byte(1));

  const OwnChar& own = Char::getOwnChar();
  EXPECT_EQ(own.name, "Lan");
  EXPECT_EQ((std::vector<int64_t>{own.charId, own.taskIdAtLogin, own.race, own.outfit.head, own.fightMode,
                                  own.power, own.hpRegen, own.mpRegen, own.purse.gold, own.purse.boundGems,
                                  own.purse.gems}),
            (std::vector<int64_t>{11, 12, 1, 13, 1, 14, 15, 16, 17, 18, 19}));
  EXPECT_EQ((std::vector{own.bodyItems.at(0)->quantity, own.bagItems.at(0)->quantity,
                         own.boxItems.at(0)->quantity}),
            (std::vector{20, 21, 22}));
  EXPECT_EQ(Char::avatarForHead(23), 24);
  EXPECT_EQ(InfoTicker::info().faces[1], (std::array{25, 26, 27}));
  EXPECT_EQ((std::vector<int>{own.sparkle, own.hasTitleMark, own.blueMark, own.auraId, own.setEffectId,
                              own.hatId, own.redMark}),
            (std::vector{1, 1, 1, 28, 29, 30, 1}));
  EXPECT_EQ(own.levelIndex, 1);
  EXPECT_EQ(own.charClass, GameTables::instance().charClasses[1]);
  EXPECT_TRUE(Radar::instance().allEntries.empty());
  EXPECT_TRUE(things.chars.empty() && things.items.empty() && ItemTimer::shared().icons.empty());
}

TEST_F(Messages, AListOfServersMayBeTheLast) {
  // Sends a list with one server and returns the name that is selected afterwards. An unchanged
  // name means that the list was turned down.
  const auto nameAfter = [&](const std::string& name) {
    hear(Packet(ServerCommand::SERVER_LINK, 2).text(name + ":127.0.0.1:1:0,0,0").byte(1));
    return ServerList::instance().selectedName();
  };
  EXPECT_EQ(nameAfter("Mưa"), "Mưa");
  EXPECT_EQ(nameAfter("Gió"), "Gió") << "who has accepted no login locks nothing";
  acceptLogin();
  // Once a login has been accepted, a new list no longer replaces the selected server, so the
  // earlier name stays.
  EXPECT_EQ(nameAfter("Mây"), "Gió");

  // With 0 in this record a list is taken again in spite of the login. The steps build on each
  // other and cannot be reordered.
  RecordStore::saveInt("AdminLink", 0);
  EXPECT_EQ(nameAfter("Mây"), "Mây");
  // After the lost connection the next list is turned down again, so the name from before stays.
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  EXPECT_EQ(nameAfter("Gió"), "Mây") << "its server has hung up behind it";
}

TEST_F(Messages, ADownloadThatLacksAFileIsOfferedAgain) {
  hear(Packet(ServerCommand::RESOURCE, 0).int32(5));
  press("return");
  ASSERT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::Downloading);
  // Announces a file whose content never comes. When kind 3 then closes the download, the client
  // must go back to the offer and must not store a version, or it would take the incomplete set
  // for a finished one.
  hear(Packet(ServerCommand::RESOURCE, 2).text("/a/b").int32(100));
  hear(Packet(ServerCommand::RESOURCE, 3).int32(5));
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::DownloadPrompt);
  EXPECT_FALSE(RecordStore::loadString("ResVersion"));
  EXPECT_TRUE(canvas.currentDialog) << "that asks for a new start";
  // The failure is provoked on purpose. The collection of errors is shared, so it is emptied here
  // and leaves nothing behind for whoever reads it next.
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(Messages, SongsOfTheServerCanBePlayed) {
  MusicPlayer& player = MusicPlayer::instance();
  player.musicLoading = true;
  hear(Packet(ServerCommand::RESOURCE, 0).int32(5));
  const auto hearSong = [](const char* name, Bytes song) {
    hear(Packet(ServerCommand::RESOURCE, 4).text(name).block(std::move(song)));
  };
  const Bytes first = {1, 2, 3};
  hearSong("Gió.mp3", first);
  // A second song of the same name must not replace the first; the file is later expected to hold
  // 1, 2, 3 and not 4.
  hearSong("Gió.mp3", {4});
  // Kind 5 ends the songs and clears musicLoading. What comes after it is not kept, so the list
  // has one clip.
  hear(Packet(ServerCommand::RESOURCE, 5));
  hearSong("Mây.mp3", {5});  // nobody asks for it any more
  // Fills the list from the stored files, so the checks cover what was really written.
  player.loadMusicList();
  ASSERT_EQ(player.musicClips.size(), 1u);
  EXPECT_TRUE(player.musicClips[0].ends_with("/Gió.mp3"));
  EXPECT_EQ(engine::readFile(player.musicClips[0]), first);
  EXPECT_FALSE(player.musicLoading);
}

TEST_F(Messages, TheServerMayCloseWhatIsShownAndOfferItsMenu) {
  canvas.startOKDlg("Hãy đợi");
  hear(Packet(ServerCommand::OPEN_SERVER_LIST));
  EXPECT_FALSE(canvas.currentDialog);
  EXPECT_TRUE(Screen::isCurrent(&LoginMenuScreen::instance()));
  hear(Packet(ServerCommand::SERVER_LINK, 4).flag(true));
  EXPECT_TRUE(MachineSettings::instance().resourceBitFlip);
  // A value changed behind the client's back serves as a probe: if the repeated message wrote the
  // settings again, the 90 would be gone.
  RecordStore::saveString("ModSettings", "90");  // by another program
  hear(Packet(ServerCommand::SERVER_LINK, 4).flag(true));
  EXPECT_EQ(RecordStore::loadString("ModSettings"), "90") << "what the server repeats changes nothing";
}

TEST_F(Messages, AClanIconIsKnownByItsNumber) {
  // The same icon is told twice at different prices. It must stay one entry and take the later
  // price, 6.
  for (const int price : {5, 6}) {
    hear(Packet(ServerCommand::CLAN_SETUP, 1).byte(1).byte(46).text("Cánh").int32(price).int32(0));
  }
  hear(Packet(ServerCommand::CLAN_ICON_IMAGE, 46).byte(2).int16(47).int16(48));
  const auto& icons = ClanIcon::shared().list;
  ASSERT_EQ(icons.size(), 1u);
  EXPECT_EQ(icons[0]->goldPrice, 6);
  EXPECT_EQ(icons[0]->parts, (std::vector{47, 48}));
  hear(Packet(ServerCommand::BACK_PART_IMAGE, 49).byte(1).int16(50));
  EXPECT_EQ(ClanIcon::shared().table.at(49)->parts, std::vector{50});
  // The icon is asked for first and the pointer kept; the image message has to fill this very
  // object and not a new one.
  const ClanIconPtr icon = ClanIcon::get(300);  // what takes more than a byte comes once more behind
  // The narrow fields hold only the low bits: 300 - 256 = 44 and 70000 - 65536 = 4464. The full
  // numbers follow, and the handler must prefer them, or the picture would go to icon 44.
  hear(Packet(ServerCommand::CLAN_ICON_IMAGE, 44).byte(1).int16(4464).int16(300).int32(70'000));
  EXPECT_EQ(icon->parts, std::vector{70'000});
}

TEST_F(Messages, ARefusedLoginLeadsBackToTheMenu) {
  LoginScreen::instance().switchToMe();
  canvas.waitingPicture = true;
  hear(Packet(ServerCommand::SERVER_DIALOG).text("Sai mật khẩu"));
  EXPECT_TRUE(Screen::isCurrent(&LoginMenuScreen::instance()));
  EXPECT_TRUE(canvas.currentDialog);
  EXPECT_FALSE(canvas.waitingPicture);
  canvas.endDlg();
  engine::skipTime(1100);
  const Bytes picture = engine::encodePng(*Image::createBlank(4, 4)->texture);
  // The picture is an optional tail: the first dialog ended after its text, this one goes on with
  // a 1 and the bytes of a PNG.
  hear(Packet(ServerCommand::SERVER_DIALOG).text("Quà").byte(1).bytes(picture));
  EXPECT_TRUE(canvas.msgDlg->image);
}

TEST_F(Messages, AnAccountShowsItsCharacters) {
  acceptLogin();
  Packet characters = Packet(ServerCommand::CHAR_LIST, 1);
  // The three parts come as head 11, body 12 and leg 13, then the power and last the race.
  characters.int32(5).text("Lan").int16(11).int16(12).int16(13).int64(14).byte(2);
  hear(characters);
  const auto& roster = SelectCharScr::shared().roster;
  ASSERT_EQ(roster.size(), 1u);
  const CharSummary& lan = roster[0];
  EXPECT_EQ(lan.name, "Lan");
  EXPECT_EQ((std::vector<int64_t>{lan.charId, lan.headPart, lan.bodyPart, lan.legPart, lan.power, lan.race}),
            (std::vector<int64_t>{5, 11, 12, 13, 14, 2}));
}

TEST_F(Messages, ATravelThroughSpaceHasItsTimeAndItsWay) {
  hear(Packet(ServerCommand::TRANSPORT_NOW).int16(7).byte(SpaceTravelScreen::UNDER_WATER));
  const SpaceTravelScreen& travel = SpaceTravelScreen::instance();
  EXPECT_EQ(canvas.currentScreen, &travel);
  // The unary plus turns the enumerator into an int, so that both pairs have the same type.
  EXPECT_EQ(std::pair(travel.durationSeconds, travel.mode), std::pair(7, +SpaceTravelScreen::UNDER_WATER));
}

TEST_F(Messages, TheAccountCanBeDeletedWhileTheServerOffersIt) {
  TextTable::instance().load(0);
  PanelScreen& panel = PanelScreen::instance();
  panel.tabTable[PanelScreen::TYPE_CHARACTER] = {{"a"}, {"b"}, {"c"}, {"d"}};
  // The panel opens on the remembered tab, and the four tabs set above make index 3 a valid one.
  panel.rememberedTab[PanelScreen::TYPE_CHARACTER] = 3;
  // First offered, then withdrawn: the page has 10 rows and then 9, so the extra row must not
  // outlive the offer.
  for (const uint8_t offered : {1, 0}) {
    hear(ServerCommand::MENU_EXTRA, {offered});
    panel.open(PanelScreen::TYPE_CHARACTER);
    EXPECT_EQ(panel.page().rows(), 9 + offered);
  }
}

}  // namespace
