/*
 * Feeds server packets to a running client and checks what the player then sees, what the client
 * stores and which requests it sends back. A shared fixture builds a small world with the player,
 * one other player, one creature and one npc, and the tests pass their packets to hear(), let the
 * game run with steps(), and look at the painted text, the shared singletons or the lines from
 * asked(). Much of the state lives in those singletons, so loops reset whatever an earlier pass
 * could have left behind. Expectations on requests also depend on order, because asked() hands
 * over what has gathered since it was last called.
 */
#include <algorithm>

#include "automation/mod_settings.h"
#include "base/record_store.h"
#include "graphics/image_source.h"
#include "login/connection_watch.h"
#include "login/login_screen.h"
#include "login/saved_account.h"
#include "login/server_list.h"
#include "net/item_type.h"
#include "panel/panel_lists.h"
#include "play/info_ticker.h"
#include "play/lucky_wheel.h"
#include "play/mod/mod_status_panel.h"
#include "practice/packet.h"
#include "support/panel_test.h"
#include "ui/message_dialog.h"
#include "world/camera.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/effects/float_texts.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/talk/chat_popup.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/tasks/task.h"
#include "world/text_map.h"

using practice::Packet;
using enum ServerCommand;

namespace {

// What the server says to a player who stands in the world, as it is seen there.
struct WorldNews : PagesTest {
  // Nine empty rows above 21 solid ones put the surface at row 9, which is where GROUND lies.
  // Everybody stands on it within 100 pixels: npc at 200, player at 240, creature at 280, other
  // player at 300. Tests use these ids and places as literals, for example 1 for the player and 7
  // for the other one.
  WorldNews() {
    std::vector<std::string> rows(9, std::string(40, '.'));
    rows.resize(30, std::string(40, '='));
    showTextMap(rows);
    own.charId = 1;
    other->charId = 7;
    other->name = "Mây";
    other->hp = other->maxHp = own.mp = own.maxMp = 100;
    own.x = 240;
    other->x = 300;
    own.y = other->y = GROUND;
    own.state = CharState::Stand;
    MapThings::instance().chars = {other};
    Mob::Record record;
    record.hp = record.maxHp = 50;
    record.x = 280, record.y = GROUND;
    record.state = MobState::Stand;
    mob = Mob::createMob(record);
    MapThings::instance().mobs = {mob};
    const auto smith = std::make_shared<NpcTemplate>();
    smith->name = "Thợ rèn";
    NpcChar::shared().npcTemplates = {smith};
    npc = std::make_shared<NpcChar>(0, CharState::Stand, 200, GROUND, 0, -1);
    MapThings::instance().npcs = {npc};
    own.focus.npc = npc;
    WorldScreen::instance().switchToMe();
    Camera::instance().enterMap(-1, -1);
    WorldScreen::shared().buttons.place();
    // The world runs a little first, and whatever it requests meanwhile is thrown away, so that a
    // test finds only the requests it caused itself.
    steps(3);
    asked();
  }

  // Runs one step before the first look, then up to 400 more until the text is painted. A check
  // that expects the text to stay away therefore costs all 401 steps.
  bool comesToSee(const std::string& text) {
    steps(1);
    for (int i = 0; i < 400 && !isPainted(text); i++) steps(1);
    return isPainted(text);
  }

  static constexpr int GROUND = 9 * TileMap::TILE_SIZE;
  const CharPtr other = std::make_shared<Char>();
  MobPtr mob;
  NpcPtr npc;
};

}  // namespace

TEST_F(WorldNews, AreReadWhereTheyHappen) {
  // Registers a template and lays one such item at the player's feet, using the same number for
  // template and item. The pick-up messages below name the items by these ids.
  const auto thing = [](int id, int type) {
    ItemTemplateTable::add(
        std::make_shared<ItemTemplate>(ItemTemplate{.id = id, .type = type, .name = "Đá"}));
    MapThings::instance().items.push_back(GroundItem::makePlaced(-1, id, id, 240, GROUND, 0));
  };
  // Gems, bound gems and gold are announced as a bare amount such as "+21", while type 27 stands
  // for the items that are announced with count and name.
  thing(1, ItemType::GEM);
  thing(2, ItemType::BOUND_GEM);
  thing(3, ItemType::GOLD);
  thing(4, 27);
  // The first step has no hint and the second has one, so the hint can only appear once TASK_NEXT
  // has moved the task on.
  own.task = std::make_shared<Task>(Task{.taskId = 20, .steps = {{}, {.hint = "Vào rừng"}}});
  const std::string& miss = texts.missText;
  // The cases run in order on one world, and some need what an earlier one left. The player's
  // second hp message sets 60 with a loss of 0, which paints the miss text; ME_HP with 90 then
  // paints 90 - 60 = "+30". Likewise ME_KI with 98 paints "-2", because the fixture started mp at
  // 100. Inserting or moving an hp or mp case changes these differences.
  const struct {
    Packet news;
    std::string text;
  } cases[] = {
      {Packet(CHAR_HP_CHANGE).int32(7).amount(60).amount(40), "-40"},
      {Packet(CHAR_HP_CHANGE).int32(1).amount(60).amount(0), miss},
      {Packet(MOB_MISS).byte(0).int32(40), miss},
      {Packet(MOB_HP).byte(0).amount(30).amount(0).flag(false).byte(-1), miss},
      {Packet(MOB_HP).byte(0).amount(20).amount(11).flag(true).byte(-1), "-11"},
      {Packet(COMPANION_MOB, 3).int32(7).int32(0).amount(9).amount(8), "-8"},
      {Packet(MOB_DIE, 0).amount(12).flag(true).byte(0), "-12"},
      {Packet(PLAYER_INVITE, FightMode::DUEL).int32(7).int32(0).text("Đấu nhé?"), "Đấu nhé?"},
      {Packet(ME_PICK_ITEM).int16(1).text("").int16(1).int16(21), "+21"},
      {Packet(ME_PICK_ITEM).int16(2).text("").int16(1).int16(22), "+22"},
      {Packet(ME_PICK_ITEM).int16(3).text("").int16(1).int16(23), "+23"},
      {Packet(ME_PICK_ITEM).int16(4).text("").int16(3), texts.youReceived + " 3 Đá"},
      {Packet(ME_PICK_ITEM).int16(4).text("Con được đá").int16(3), "Con được đá"},
      {Packet(ME_BONUS_GOLD).int32(24), "+24"},
      {Packet(ME_GAIN_GOLD).int32(25), "+25"},
      {Packet(ME_GOLD_CHANGE).int32(26), "+26"},
      {Packet(ME_GAIN_POWER, 0).amount(27), "+27"},
      {Packet(TASK_NEXT), "Vào rừng"},
      {Packet(SUB_COMMAND, CharSub::ME_NEW_SKILL).int16(6), texts.learnedSkillPrefix + "Bay"},
      {Packet(SUB_COMMAND, CharSub::ME_UPDATE_SKILL).int16(7),
       texts.upgradedSkillPrefix + "Bay" + texts.upgradedSkillMiddle + "2"},
      {Packet(SUB_COMMAND, CharSub::ME_HP).amount(90), "+30 " + texts.hpWord},
      {Packet(SUB_COMMAND, CharSub::ME_KI).amount(98), "-2 " + texts.kiWord},
      {Packet(CUU_SAT_START).int32(7), "Mây" + texts.startsKillingYou},
      {Packet(NOT_MAP, NotMapSub::HOSTILITY_POINTS).byte(3), texts.hostilityPoints + " 3"},
      {Packet(NOT_MAP, NotMapSub::WAIT_END_NOTICE).text("Vào đi"), "Vào đi"},
      {Packet(SERVER_INFO).text("Bảo trì"), "Bảo trì"},
      {Packet(SERVER_INFO_LINE).text("Trời mưa"), "Trời mưa"},
      {Packet(NPC_BUBBLE).int16(0).text("Rèn không?"), "Rèn không?"},
      {Packet(CHAT).int32(7).text("Chào nhé"), "Chào nhé"},
      {Packet(MISC_STATE, 4).text("Hội làng"), "Hội làng"},
      {Packet(WORLD_NOTICE).text("Chợ mở"), "Chợ mở"},
      {Packet(SERVER_DIALOG).text("Máy chủ đầy"), "Máy chủ đầy"},
      {Packet(SERVER_DIALOG).text("Vui lòng mở giới hạn sức mạnh"), "Chỉ số đã đạt tối đa"},
      {Packet(SERVER_DIALOG).text("Hãy đợi").byte(2), texts.pleaseWait},
      {Packet(NPC_POPUP).int16(0).text("Thư của Mây").byte(0), "Thư của Mây"},
      {Packet(NPC_POPUP).int16(0).text("Thư của Gió").byte(1).text("https://a.b").text("Xem"), "Xem"},
  };
  SkillTemplate* const flight =
      SkillTable::keep(std::make_unique<SkillTemplate>(SkillTemplate{.name = "Bay"}));
  // Gives ids 6 and 7 to levels 1 and 2 of the same skill, matching the ids in the two skill
  // messages above.
  for (const int level : {1, 2})
    SkillTable::add(std::make_unique<Skill>(Skill{.tmpl = flight, .id = 5 + level, .level = level}));
  // Marks a stat raise as under way. The server's sentence about the power limit is then replaced
  // by the client's own text, and the index falls back to -1, which is checked after the loop.
  ModSettings::instance().statRaiseIndex = 2;
  for (const auto& [news, text] : cases) {
    // Three cases in a row expect the same miss text, so floating texts and the ticker are emptied
    // first; otherwise a leftover would pass for the new message.
    FloatTexts::instance() = {};
    InfoTicker::info().bubble.clear();
    hear(news);
    EXPECT_TRUE(comesToSee(text)) << text;
    // Closes whatever speech or dialog the case opened, so that the next message meets the plain
    // world again.
    ServerText::instance().close();
    canvas.endDlg();
  }
  // The gold is 23 picked up + 25 gained + 26 changed = 74. The bonus of 24 is painted but does
  // not enter the purse.
  EXPECT_EQ((std::vector<int64_t>{own.purse.gems, own.purse.boundGems, own.purse.gold}),
            (std::vector<int64_t>{21, 22, 74}));
  hear(Packet(AUTOMATION_NOTICE).text("Boss xuất hiện"));
  EXPECT_EQ(ModStatusPanel::instance().announcements.back(), "Boss xuất hiện");
  // These are the end values of the whole sequence: the creature died, hp was last set to 90 and
  // mp to 98.
  EXPECT_EQ((std::vector{mob->hp, own.hp, own.mp}), (std::vector<int64_t>{0, 90, 98}));
  EXPECT_TRUE(own.mayFight(*other));
  EXPECT_EQ(ModSettings::instance().statRaiseIndex, -1) << "no value rises any further";
  InfoTicker::info().bubble.clear();
  hear(Packet(SERVER_DIALOG).text("").byte(1));
  EXPECT_FALSE(comesToSee("Chỉ số đã đạt tối đa")) << "none was to rise";
  canvas.endDlg();
  // Picked items stay in the list while they fly, so they are counted only after some time has
  // passed.
  steps(60);
  EXPECT_TRUE(MapThings::instance().items.empty()) << "they have flown to the player";
}

TEST_F(WorldNews, QuestionsAreAnswered) {
  // A row holds the question, the captions to choose, the texts to type beforehand and the first
  // request expected. Captions must not be empty, since the first one is also the sign that the
  // question has appeared. An empty request means that nothing may be sent, as for a rename
  // confirmed without a name. Menu answers count from 0: "Bón" is the second entry and gives
  // menuId=1.
  const struct {
    Packet question;
    Lines captions, typed;
    std::string request;
  } cases[] = {
      {Packet(SERVER_CONFIRM, 0).text("Nghỉ nhé?"), {texts.captionYes}, {}, ""},
      {Packet(SERVER_MENU_ONE).text("Rèn"), {"Rèn"}, {}, "menu menuId=0 npcTemplateId=0 optionId=0"},
      {Packet(MAGIC_TREE, 1).text("Hái").text("Bón"),
       {"Bón"},
       {},
       "menu menuId=1 npcTemplateId=4 optionId=0"},
      {Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(77),
       {texts.captionOk},
       {"Gió"},
       "sendRename charId=77 name=\"Gió\""},
      {Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(77), {texts.captionOk}, {}, ""},
      {Packet(INPUT_FORM).text("Đổi quà").byte(2).text("Mã").byte(1).text("Số").byte(0),
       {texts.captionOk},
       {"a1", "b2"},
       "sendInputTexts count=2 text=\"a1\",\"b2\""},
      {Packet(NOT_MAP, NotMapSub::TOPUP_FORM),
       {texts.cardTopUp},
       {"123", "456"},
       "sendTopUpForm first=\"123\" second=\"456\""},
  };
  for (const auto& [question, captions, typed, request] : cases) {
    SCOPED_TRACE(captions[0]);
    hear(question);
    ASSERT_TRUE(comesToSee(captions[0]));
    steps(30);  // the time to see it
    for (const std::string& text : typed) {
      // Moves to the next field before each text but the first. Addresses are compared rather than
      // contents, so two fields with equal texts would still be told apart.
      if (&text != &typed[0]) press("down");
      type(text);
    }
    // Drops what opening and typing caused, so that the first line heard afterwards is the answer
    // to the chosen caption.
    asked();
    for (const std::string& caption : captions) choose(caption);
    const Lines heard = asked();
    EXPECT_EQ(heard.empty() ? "" : heard[0], request);
    canvas.endDlg();
    EXPECT_TRUE(WorldScreen::isCurrent());
  }
}

// The byte after a field's label selects its kind. Kind 2 hides the input, so the three typed
// characters show as three stars.
TEST_F(WorldNews, AFormSaysWhatBelongsInItAndHidesAPassword) {
  hear(Packet(INPUT_FORM).text("Nhập mã").byte(1).text("Mật mã").byte(2));
  EXPECT_TRUE(comesToSee("Mật mã"));
  steps(30);  // the time to see it
  type("a1b");
  steps(40);
  EXPECT_TRUE(isPainted("***"));
}

// Both messages take the waiting dialog away, but they differ otherwise: a required rename ends
// the map loading and leaves the menu open, while the notice closes the menu and leaves the
// loading flag as it was.
TEST_F(WorldNews, WhatThePlayerWaitedForHasCome) {
  for (const Packet& news : {Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(77),
                             Packet(NOT_MAP, NotMapSub::WAIT_END_NOTICE).text("Vào đi")}) {
    ConnectionWatch::instance().isLoadingMap = true;
    canvas.menu->show({std::make_shared<Command>("Hái", [] {})});
    canvas.msgDlg->showWait();
    hear(news);
    // The first payload byte of a NOT_MAP packet is its sub-command, which tells the two passes
    // apart.
    const bool isRename = news.payload()[0] == static_cast<int>(NotMapSub::RENAME_REQUIRED);
    EXPECT_EQ(canvas.menu->showing, isRename);
    EXPECT_EQ(ConnectionWatch::instance().isLoadingMap, !isRename);
    EXPECT_NE(canvas.currentDialog, canvas.msgDlg.get());
  }
  ConnectionWatch::instance().isLoadingMap = false;
  hear(Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(77));
  steps(30);
  type("Gió");
  // The notice arrives while the rename form is open and must not close it or lose the typed text.
  hear(Packet(NOT_MAP, NotMapSub::WAIT_END_NOTICE).text("Vào đi"));
  steps(1);
  EXPECT_TRUE(isPainted("Gió")) << "he goes on writing his new name";
}

TEST_F(WorldNews, PicturesOfASkillAreFetchedAhead) {
  SkillTemplate* const kind =
      SkillTable::keep(std::make_unique<SkillTemplate>(SkillTemplate{.templateId = 4}));
  own.skills = {SkillTable::add(std::make_unique<Skill>(Skill{.tmpl = kind, .id = 6}))};
  // Skill 6 belongs to template 4 and the last byte is 3, so the pictures are named Skills_4_3_
  // and a number. Twenty requests counted from 0 end with 19.
  hear(Packet(SUB_COMMAND, CharSub::ME_UPDATE_SKILL).int16(6).byte(1).byte(3));
  const Lines lines = asked();
  ASSERT_EQ(lines.size(), 20u);
  EXPECT_EQ(lines.back(), "requestImageByName name=\"Skills_4_3_19\"");
}

// The confirmation arrives while the menu is still open. It has to close the menu, and then return
// has to reach the dialog and close it too.
TEST_F(WorldNews, AQuestionTakesThePlaceOfAMenuAndIsAnsweredByKey) {
  hear(Packet(MAGIC_TREE, 1).text("Hái"));
  ASSERT_TRUE(comesToSee("Hái"));
  hear(Packet(SERVER_CONFIRM, 0).text("Nghỉ nhé?"));
  steps(30);
  EXPECT_FALSE(canvas.menu->showing);
  press("return");
  steps(2);
  EXPECT_FALSE(canvas.currentDialog);
}

TEST_F(WorldNews, WhoFightsByItselfLeavesTheZoneOnceWhenAttacked) {
  // Both flags are set and the same attack is heard twice, yet only one zone change may be
  // requested.
  own.autoAttackAllowed = own.autoAttackArmed = true;
  const Packet attack = Packet(PLAYER_ATTACK_PLAYERS).int32(7).byte(0).byte(1).int32(1).byte(0);
  // The attacker stands at 300 but is on its way to 260. It is put at that target at once, and as
  // the player is at 240 it then faces left, which is -1.
  other->moveTarget = std::make_unique<MoveStep>();
  other->moveTarget->x = 260, other->moveTarget->y = GROUND - 5;
  for (int i = 0; i < 2; i++) hear(attack);
  EXPECT_EQ(asked(), Lines{"changeZone zone=-1"});
  EXPECT_EQ(other->direction, -1) << "towards the player";
  EXPECT_EQ(std::pair(other->x, other->y), std::pair(260, GROUND - 5))
      << "it strikes from where it was going";
}

TEST_F(WorldNews, ALoginWithAnotherAccountKeepsTheQuickPlayOne) {
  ServerList::instance().parseServerList(server.serverList());
  // Both accounts are saved anew in each pass, because the guest login of the first pass does not
  // keep the named one. The guest account has to survive either way.
  for (const bool isGuest : {true, false}) {
    SavedAccount::save({"may", "bimat"});
    SavedAccount::saveGuest("khach");
    markSent();
    LoginScreen::shared().guestLogin = isGuest;
    Char::getOwnChar().autoAttackAllowed = true;
    // The two experience values arrive as 200, 100 and are stored in rising order.
    hear(Packet(NOT_MAP, NotMapSub::DATA_VERSIONS).int32(0).byte(0).byte(2).int64(200).int64(100));
    EXPECT_EQ(GameTables::instance().levelExp, (std::vector<int64_t>{100, 200}));
    EXPECT_FALSE(Char::getOwnChar().autoAttackAllowed) << "until the server allows it again";
    EXPECT_EQ(SavedAccount::name(), isGuest ? "" : "may");
    EXPECT_EQ(SavedAccount::guest(), "khach");
  }
}

// Neither speaker stands on the map, so the face comes from the message itself, here 77. Only
// number 5 is marked as the tutor.
TEST_F(WorldNews, SomebodyElsewhereSpeaksWithAFace) {
  constexpr int tutor = 5;
  for (const int speaker : {tutor, 9}) {
    hear(Packet(NPC_SAY).int16(speaker).text("Chào con").int16(77));
    ASSERT_TRUE(NpcTalk::instance().isOpen());
    EXPECT_EQ(NpcTalk::instance().box()->faceId, 77);
    EXPECT_EQ(NpcTalk::instance().box()->isOfTutor, speaker == tutor);
    NpcTalk::instance().drop();
  }
}

TEST_F(WorldNews, AnotherLoginIsThatOfTheSavedAccount) {
  SavedAccount::save({"may", "bimat"});
  markSent();
  canvas.startOKDlg("Hãy đợi");
  hear(Packet(LOGIN_WAIT).int16(30));
  EXPECT_FALSE(canvas.currentDialog) << "the countdown can be read";
  LoginScreen::instance().switchToMe();
  // Either order must lead to a login with the saved account. The guest flag is set again in each
  // pass because a successful pass clears it.
  for (const Packet& order : {Packet(RELOGIN, 1), Packet(REGISTER_RESULT, 1)}) {
    LoginScreen::shared().guestLogin = true;
    LoginScreen::shared().registered = {"may", "bimat"};
    hear(order);
    const auto isLogin = [](const std::string& line) {
      return line.starts_with("login kind=0 account=\"may\"");
    };
    // Other requests may go out along with the login, so it is enough that one line begins as
    // expected; the rest of that line is left open.
    EXPECT_TRUE(std::ranges::any_of(asked(), isLogin));
    EXPECT_FALSE(LoginScreen::shared().guestLogin) << "else the account would be forgotten";
  }
}

TEST_F(WorldNews, AShipTakesAnotherPlayerAway) {
  // A reference to the live list, so the loop below notices when the game removes the player.
  auto& people = MapThings::instance().chars;
  for (const int ship : {1, 3}) {
    people = {std::make_shared<Char>()};
    people[0]->charId = 7, people[0]->x = 300, people[0]->y = GROUND;
    hear(Packet(SHIP_TRAVEL).int32(7).byte(ship));
    // The removal message arrives while the ship is still at work. The player must stay in the
    // list until the departure is over, which may take up to 600 steps.
    hear(Packet(CHAR_REMOVE).int32(7));
    EXPECT_FALSE(people.empty()) << "it is still to be seen";
    for (int i = 0; i < 600 && !people.empty(); i++) steps(1);
    EXPECT_TRUE(people.empty());
  }
}

TEST_F(WorldNews, TheChoiceOfTheDeadEndsWithTheirRevival) {
  const WorldScreen& world = WorldScreen::instance();
  hear(Packet(ME_DIE, 0).int16(240).int16(GROUND));
  // The death takes a while to play out before the centre command appears, and return then opens
  // the menu of choices.
  for (int i = 0; i < 600 && !world.center; i++) steps(1);
  EXPECT_TRUE(world.center);
  press("return");
  EXPECT_TRUE(comesToSee(texts.deathMenu[1]));
  hear(Packet(CHAR_REVIVE_AT).int32(1).int16(240).int16(GROUND));
  // Checked without another step: handling the revival message itself has to remove both the
  // command and the menu.
  EXPECT_FALSE(world.center || canvas.menu->showing);
}

// Five different messages can open a menu, and each must replace the one that is showing. The old
// entry has no action because it is only looked at, never chosen.
TEST_F(WorldNews, WhatTheServerAsksTakesThePlaceOfAnOpenMenu) {
  const Packet questions[] = {Packet(SERVER_MENU).text("").byte(1).text("Một").int16(8),
                              Packet(SERVER_MENU_ONE).text("Một"), Packet(OPEN_UI_MENU).text("Một"),
                              Packet(NPC_SAY_OPTIONS).int16(0).text("Mấy?").byte(1).text("Một"),
                              Packet(MAGIC_TREE, 1).text("Một")};
  for (const Packet& question : questions) {
    SCOPED_TRACE(static_cast<int>(question.command()));
    canvas.menu->show({std::make_shared<Command>("Hai", nullptr)});
    EXPECT_TRUE(comesToSee("Hai"));
    hear(question);
    EXPECT_TRUE(comesToSee("Một"));
    EXPECT_FALSE(isPainted("Hai"));
    canvas.menu->drop();
  }
}

TEST_F(WorldNews, AWhisperIsKeptWithItsSender) {
  Packet whisper =
      Packet(CHAT_LINE).text("Mây").text("chào").int32(7).int16(11).int16(12).int16(13).int16(14);
  hear(whisper.int16(15).byte(0).byte(0).byte(1));
  const SpeechLine& line = *PanelScreen::login().messages.at(0);
  const Char& sender = *line.sender;
  EXPECT_EQ(sender.name, "Mây");
  EXPECT_EQ((std::vector<int>{sender.charId, sender.outfit.head, sender.avatarImage, sender.outfit.body,
                              sender.outfit.back, sender.outfit.leg, sender.redMark, sender.blueMark,
                              line.nameInSecondFont}),
            (std::vector<int>{7, 11, 12, 13, 14, 15, false, true, true}));
}

TEST_F(WorldNews, AreListedOnceBehindTheHelp) {
  const auto& list = PanelLists::instance().notices;
  // The list already holds the help entries, so new ones are counted from its present size.
  const size_t help = list.size();
  // The same news, number 5, is sent twice and must be listed once.
  for (int i = 0; i < 2; i++) hear(Packet(NEWS_LIST, 1).int16(5).text("Chợ phiên").text("Từ sáng"));
  ASSERT_EQ(list.size(), help + 1);
  EXPECT_EQ(list.back().title + list.back().text, "Chợ phiênTừ sáng");
  EXPECT_FALSE(list.back().read);
  // The read mark is stored under "notice" plus the number of the news, and it is looked up when
  // the list arrives again.
  RecordStore::saveInt("notice5", 1);
  hear(Packet(NEWS_LIST, 1).int16(5).text("Chợ phiên").text("Từ sáng"));
  EXPECT_TRUE(list.back().read) << "at the next login";
}

TEST_F(WorldNews, WhatTheClientKeepsForTheServerIsGivenBack) {
  // Action 0 stores two bytes under key 5 and gets no reply. Action 1 asks for them back; key 6
  // was never stored and is answered with key=-1.
  hear(Packet(SERVER_DATA, 0).int32(5).int16(2).bytes(Bytes{8, 9}));
  hear(Packet(SERVER_DATA, 1).int32(5));
  hear(Packet(SERVER_DATA, 1).int32(6));
  for (int i = 0; i < 2; i++) hear(Packet(IMAGE_SOURCE).int16(1).text("a").byte(3));
  EXPECT_EQ(ImageSource::storedVersion("a"), 3) << "known at the next start";
  hear(Packet(FUSION, 4).int32(1));
  hear(Packet(PING_A));
  hear(Packet(PING_B));
  // Eight messages bring seven replies in the order in which they came, since storing is silent.
  // The comparison is exact, so an additional or reordered request fails here.
  EXPECT_EQ(asked(), (Lines{"sendServerData action=1 data=8,9 key=5 length=2",
                            "sendServerData action=1 key=-1", "sendImageVersions count=0",
                            "sendImageVersions count=0", "fusion mode=4", "pingReplyA", "pingReplyB"}));
}

TEST_F(WorldNews, TheCaptchaStaysUntilTheServerIsContent) {
  const MobCaptcha& captcha = WorldScreen::instance().captcha;
  // The letter C is third in one set and first in the other, so the tap has to follow the letter
  // and not a fixed position. The second pass also needs a captcha that starts again with dashes.
  for (const char* letters : {"ABCDEF", "CDEFGH"}) {
    SCOPED_TRACE(letters);
    hear(Packet(CAPTCHA_CHAR, 0).int16(0).text(letters));
    EXPECT_TRUE(comesToSee("-----"));
    asked();
    tap("C");
    // 67 is the character code of C. The letter is sent as soon as it is tapped.
    EXPECT_EQ(asked(), Lines{"sendCaptchaChar char=67 zero=0"});
    hear(Packet(CAPTCHA_CHAR, 2));
    steps(2);
    EXPECT_FALSE(captcha.isShown());
  }
}

TEST_F(WorldNews, ASummonedCreatureDarkensTheSkyAndLeaves) {
  ScreenEffects& effects = ScreenEffects::instance();
  // Looks for the creature by its effect id and also compares x with the 250 sent in the message,
  // so an effect elsewhere does not count.
  const auto isSeen = [] {
    constexpr int otherKind = 25;
    const auto creature = EffectList::instance().findById(otherKind);
    return creature && creature->x == 250;
  };
  TileMap::instance().mapId = 5;
  TileMap::instance().zoneId = 2;
  // The four passes are the player's own summons, another's in the same place, another's in a
  // different zone and another's on a different map. The sky darkens in all of them, but the
  // creature appears only if map 5 and zone 2 both match.
  for (const auto& [summoner, map, zone] : {std::tuple{1, 5, 2}, {7, 5, 2}, {7, 5, 3}, {7, 6, 2}}) {
    const bool isHere = map == 5 && zone == 2;
    panel.open(PanelScreen::TYPE_ACCOUNT);
    show();
    Packet summons = Packet(SUMMON, 0);
    summons.int16(map).int16(0).byte(zone).int32(summoner).text("").int16(250).int16(GROUND).byte(1);
    hear(summons);
    steps(60);
    // Only the summoner's own panel is closed; somebody else's summons leaves it open.
    EXPECT_EQ(panel.isShown, summoner != own.charId);
    EXPECT_EQ(isSeen(), isHere);
    panel.hideNow();
    // Opens the wheel and leaves it again with f2 while the summons lasts. The darkness must
    // remain until the server ends the summons.
    LuckyWheelAuto::instance().open({1}, 0, 0, 0);
    press("f2");
    EXPECT_TRUE(WorldScreen::isCurrent());
    EXPECT_TRUE(effects.isDark()) << "the wheel takes only its own night away";
    hear(Packet(SUMMON, 1));
    steps(60);
    EXPECT_FALSE(isSeen());
    EXPECT_FALSE(effects.isDark());
  }
}

TEST_F(WorldNews, ADuelShowsItsTimeAndTakesTheEyesOffOthers) {
  constexpr int arena = 130, ring = 112;
  // In the first pass the message turns the player from peace to duel. In the second the player is
  // already duelling and the other one joins. Both must start the count.
  for (const auto& [map, fighter] : {std::pair{ring, 1}, {arena, 7}}) {
    TileMap::instance().mapId = map;
    // Removes the bars of the pass before, so that its 180 cannot be taken for the new one.
    WorldScreen::instance().statusBars = {};
    own.fightMode = fighter == 1 ? FightMode::PEACE : FightMode::DUEL;
    own.focus.npc = npc;
    hear(Packet(SUB_COMMAND, CharSub::CHAR_PK_TYPE).int32(fighter).byte(FightMode::DUEL));
    EXPECT_FALSE(own.focus.npc);
    steps(2);
    EXPECT_TRUE(isPainted("180")) << map;
  }
}

TEST_F(WorldNews, TimersRunUntilTheyAreTakenAway) {
  const ItemTimer::Shared& timers = ItemTimer::shared();
  const auto secondsLeft = [](const std::vector<std::shared_ptr<ItemTimer>>& list) {
    std::vector<int> seconds;
    for (const auto& timer : list) seconds.push_back(60 * timer->minutesPart + timer->secondsPart);
    return seconds;
  };
  // The second round reuses the same ids, so it must replace the running timers, not add to them.
  // 36000 is more than a signed 16-bit number can hold (32767), so the seconds have to be read as
  // unsigned.
  for (const int seconds : {300, 36000}) {
    hear(Packet(ITEM_TIMER, 3).text("Đậu thần").int16(seconds));
    hear(Packet(ICON_TIMER).int16(40).int16(seconds));
    EXPECT_EQ(secondsLeft(timers.texts), std::vector{seconds});
    EXPECT_EQ(secondsLeft(timers.icons), std::vector{seconds});
  }
  // Zero seconds for a known id removes its timer.
  hear(Packet(ITEM_TIMER, 3).text("").int16(0));
  EXPECT_TRUE(timers.texts.empty());
}

TEST_F(WorldNews, NpcsChangeTheirLookAndHide) {
  hear(Packet(NPC_AURA, 1).byte(0).int16(6));
  // After the npc's number come the image count 2, the images 71 and 72, the index 1 to start with
  // and the countdown 30.
  hear(Packet(NPC_AVATARS).int16(0).byte(2).int16(71).int16(72).byte(1).int32(30));
  EXPECT_EQ(npc->auraId, 6);
  EXPECT_EQ(npc->images, (std::vector{71, 72}));
  EXPECT_EQ(std::pair(npc->imageIndex, npc->countdown), std::pair(1, 30));
  // Hiding comes first, so that the second message has a hidden npc to bring back.
  for (const int visible : {0, 1}) {
    hear(Packet(NPC_VISIBLE, 0).byte(visible));
    EXPECT_EQ(npc->hidden, visible == 0);
  }
}
