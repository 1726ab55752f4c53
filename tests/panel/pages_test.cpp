/*
 * Walks through the pages of the panel as a player would and checks where a choice leads. Many
 * tests hand follow() a table of ways: a function that opens a page, the captions chosen there one
 * after another, the request that has to reach the server, a text that has to be painted and,
 * where a prompt comes up, what is typed into it. The openers run when their way is walked, so
 * they can change shared state after the page is open. What the server says comes in through
 * hear(), as raw bytes or as a practice::Packet.
 */
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "base/byte_writer.h"
#include "base/record_store.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "collection/radar.h"
#include "graphics/small_image_table.h"
#include "login/login_screen.h"
#include "login/server_offers.h"
#include "panel/panel_lists.h"
#include "panel/panel_prompts.h"
#include "play/info_ticker.h"
#include "play/task_pointer.h"
#include "practice/packet.h"
#include "support/panel_test.h"
#include "texts/mod_texts.h"
#include "world/camera.h"
#include "world/char/clan_icon.h"
#include "world/map/tile_map.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"

TEST_F(PagesTest, EachFunctionLeadsWhereItSays) {
  own.extendedStats = own.hasDisciple = own.hasPartner = true;
  ServerOffers::instance().accountDeletion = true;
  PanelLists::instance().notices = {{2, "Bảo trì", "Nghỉ đến trưa"}, {3, "Chợ phiên", "Mở cửa từ sáng"}};
  LoginScreen::shared().guestLogin = true;
  const auto open = sheet(FUNCTIONS);
  // The comma runs open() first and sets the gems afterwards, so nothing that opening does can
  // replace them. 5 gems are just enough to speak to the world and 4 are too few.
  const auto rich = [&] { open(), own.purse.gems = 5; };
  const auto poor = [&] { open(), own.purse.gems = 4; };
  const auto dead = [&] { open(), own.state = CharState::Dead; };
  follow({
      {open, {texts.noticesCaption, "Chợ phiên"}, "", "Mở cửa từ sáng"},
      {open, {ModTexts::PLAYER_INFO}, "", "Tộc: Trái Đất"},
      {open, {texts.collectionBook}, "radar action=0", "", "", true},
      {open, {texts.discipleCaption}, "requestPetInfo"},
      {open, {ModTexts::PARTNER}, "requestPartner action=0"},
      {open, {texts.changeFlag}, "npcService action=0"},
      {open, {texts.changeZone}, "requestZoneList"},
      {poor, {texts.worldChat}, "", texts.noGemsForWorldChat},
      {rich, {texts.worldChat}, "chatWorld text=\"chào\"", "", "chào"},
      {open, {texts.accountMenu}, "", texts.protectionCode},
      {open, {texts.settingsMenu}, "", "[x]   " + texts.soundCaption},
      {open, {texts.changeAccount}, "", texts.loseQuickAccount},
      {open, {texts.deleteAccount}, "", texts.confirmDeleteAccount},
      {open, {texts.deleteAccount, texts.captionNo, texts.accountMenu}, "", texts.protectionCode},
      {open, {texts.deleteAccount, texts.captionYes}, "menuExtra"},
      {dead, {texts.changeZone}, "", texts.cannotWhileExhausted},
  });
  // The first way has opened the notice with id 3, and the record's name is made of "notice" and
  // that id. In the list the same notice stands at index 1.
  EXPECT_EQ(RecordStore::loadInt("notice3"), 1) << "no news any more, at the next start either";
  EXPECT_TRUE(PanelLists::instance().notices[1].read);

  // The panel is told to show once more directly before the choice. The book becomes the current
  // screen, so the panel has to go even when it has only just been called up.
  open();
  show();
  panel.show();  // just now
  choose(texts.collectionBook);
  EXPECT_EQ(canvas.currentScreen, &Radar::instance());
  EXPECT_FALSE(panel.isShown) << "or it lies over the book";
}

TEST_F(PagesTest, TheAccountLeadsToFriendsAndEnemies) {
  const auto open = [&] { panel.open(PanelScreen::TYPE_ACCOUNT); };
  const auto friends = [&] { panel.open(PanelScreen::TYPE_FRIENDS); };
  const auto enemies = [&] { panel.open(PanelScreen::TYPE_ENEMIES); };
  const auto messages = [&] { panel.open(PanelScreen::TYPE_MESSAGES); };
  const auto automatic = [&] { Char::getOwnChar().autoAttackAllowed = true, open(); };
  // Topping up hangs on the task. Without this opener the player is told that a task is needed;
  // with taskId 11 the same caption leads to the title of the card form.
  const auto later = [&] {
    own.task = std::make_shared<Task>(Task{.taskId = 11, .name = "a", .detail = "b", .steps = {{"c", "d"}}});
    open();
  };
  own.purse.gems = 5;  // for the world to hear
  const SpeechLinePtr person = messageFrom(7);
  person->sender->name = "Mây";
  PanelLists::instance().enemies = PanelScreen::login().messages = {person};
  const SpeechLinePtr above = messageFrom(8), below = messageFrom(9);
  PanelLists::instance().friends = {above, person, below};
  // A deletion needs a yes, and the request alone takes nobody off the list: the way after it
  // still finds the same friend there. The last way turns the world chat off, which the checks of
  // the ticker below rely on.
  follow({
      {open, {texts.protectionCode}, "lockInventory code=123456", "", "123456"},
      {open, {texts.protectionCode}, "", texts.protectionSixDigits, "123"},
      {open, {texts.friends}, "friendAction action=0"},
      {open, {texts.enemies}, "enemy action=0"},
      {open, {texts.messages}, "", texts.hideWorldChat},
      {open, {texts.topUp}, "", texts.topUpNeedsTask, "", true},
      {later, {texts.topUp}, "", texts.cardTopUpTitle, "", true},
      {automatic, {texts.autoFunctions}, "", texts.powerWord + ": 0"},
      {friends, {"Mây"}, "", "Mây " + texts.offlineWord + " Sức mạnh: a"},
      {[&] {
         // Action 3 tells whether a friend is there: the id 7 in four bytes, high byte first, then
         // 1 for online. It comes after the opening, so the page can't go by what it knew then.
         friends(), hear(ServerCommand::FRIEND, {3, 0, 0, 0, 7, 1});
       },
       {"Mây"},
       "",
       texts.onlineWord},
      {friends, {"Mây", texts.captionChat}, "chatPlayer charId=7 text=\"chào\"", "", "chào"},
      {friends, {"Mây", texts.captionDelete, texts.captionYes}, "friendAction action=2 charId=7"},
      {friends, {"Mây", texts.teleportToFriend}, "goToFriend charId=7"},
      {enemies, {"Mây", texts.revenge}, "enemy action=1 charId=7", "", "", true},
      {enemies, {"Mây", texts.captionDelete, texts.captionYes}, "enemy action=2 charId=7"},
      {messages, {"Mây", texts.charMenuActions[3]}, "friendAction action=1 charId=7"},
      {messages, {"Mây", ModTexts::TELEPORT_TO}, "goToFriend charId=7"},
      {messages, {texts.messages + ModTexts::TAP_TO_CHAT}, "chatWorld text=\"chào\"", "", "chào"},
      {messages, {texts.hideWorldChat}, "", texts.showWorldChat},
  });
  // Action 2 is the server's word that friend 7 is deleted. The lists are compared by pointer, so
  // the two that are left must be the very entries put in above, in the same order.
  hear(ServerCommand::FRIEND, {2, 0, 0, 0, 7});
  EXPECT_EQ(PanelLists::instance().friends, (std::vector{above, below})) << "only who was deleted is gone";
  InfoTicker& ticker = InfoTicker::chat();
  ticker.addPrivate("chào", messageFrom(9)->sender, false);
  EXPECT_TRUE(ticker.bubble.queue.empty()) << "it is hidden";
  EXPECT_EQ(RecordStore::loadInt("viewchat"), 0);
}

TEST_F(PagesTest, AClanIsFoundAndAskedToTakeOneIn) {
  constexpr int leader = 1;
  const std::string names[] = {"Hội Gió", "Hội Mây"};
  const ClanBook& book = ClanBook::instance();
  // The list of clans is the practice server's answer to a search, so it comes some time after the
  // page. A way that chose a clan by name before that would find nothing.
  const auto open = [&] {
    sheet(CLAN)();
    EXPECT_TRUE(waitUntil([&] { return !book.found.empty(); }));
  };
  // The inner lambda copies name, because the parameter is a reference that may be gone when the
  // way is walked. Having chosen its captions it waits for the view to change, since the members
  // come from the server, too.
  const auto membersOf = [&](const std::string& name) {
    return [&, name] {
      open();
      show();
      choose(name);
      choose(texts.viewMembers);
      EXPECT_TRUE(waitUntil([&] { return book.view == ClanView::OtherMembers; }));
    };
  };
  std::vector<Way> ways = {
      {open, {"Tìm bang", texts.enterClanName}, "searchClan name=\"Gió\"", "", "Gió"},
      {open, {texts.clanList}, "searchClan name=\"\""},
  };
  for (const std::string& name : names) {  // one after the other
    std::string id;
    // The clan is founded inside the practice server's game, and the requests must carry the id it
    // gets there. With an id of 5, say, the wish to join would read clanMessage id=5 kind=2.
    server.with([&](practice::Game& game) { id = std::to_string(game.clans.found(name, 0, leader, 0).id); });
    const std::string wish = "clanMessage id=" + id + " kind=2", heading = texts.clanMember + " " + name;
    ways.insert(ways.end(), {{open, {name}, "", texts.clanLeader + ": Diều Giấy"},
                             {open, {name, texts.askJoin}, wish},
                             {open, {name, texts.viewMembers}, "requestClanMembers clanId=" + id},
                             {membersOf(name), {heading}, "", texts.confirmJoinClan + name},
                             {membersOf(name), {heading, texts.captionYes}, wish},
                             {membersOf(name), {"Diều Giấy"}, "", texts.captionClose}});
  }
  follow(ways);
  membersOf(names[0])();
  choose("Diều Giấy");
  EXPECT_EQ(canvas.menu->commands.size(), 1u) << "nobody here takes orders";
}

TEST_F(PagesTest, WhatAClanOffersItsMembers) {
  // A role of 0 is the leader, 1 a deputy and 2 a plain member, as the requests below show:
  // promoteLeader sends role=0, promoteDeputy role=1, demote role=2. Removing a member is the same
  // request with role=-1.
  const auto member = [](int id, const char* name, int role) {
    ClanMember member;
    member.memberId = id, member.name = name, member.role = role, member.beansGiven = 6;
    return member;
  };
  const auto note = [](int id, ClanMessage::Kind kind, int beans = 0) {
    auto note = std::make_shared<ClanMessage>();
    note->id = id, note->kind = kind, note->senderId = 9, note->senderName = "Suối";
    note->donated = beans, note->donationMax = 5;
    return note;
  };
  own.charId = 7;
  own.clan = std::make_shared<Clan>();
  own.clan->iconId = 3;
  ClanBook& book = ClanBook::instance();
  book.members = {member(7, "Mây", 0), member(8, "Gió", 1), member(9, "Suối", 2)};
  const auto open = sheet(CLAN);
  const auto members = [&] { open(), book.view = ClanView::Members; };
  // The board is copied, as the argument doesn't outlive this call. The lambda's name hides the
  // fixture's asked() for the rest of the test, so the requests are read with sent() here.
  const auto asked = [&](std::vector<ClanMessagePtr> board) {
    return [&, board] { open(), ClanMessage::shared().board = board; };
  };
  const auto talk = asked({note(3, ClanMessage::CHAT)});
  const auto beans = asked({note(4, ClanMessage::DONATION)});
  const auto wish = asked({note(5, ClanMessage::JOIN)});
  // The ids of the notes, 4 and 5, must come back in the answers. In clanJoinReply answer=0 takes
  // the applicant in and answer=1 refuses. A changed slogan carries the clan's present icon, 3,
  // along.
  follow({
      {open, {"Chat bang"}, "clanMessage kind=0 text=\"chào\"", "", "chào"},
      {open, {"Xin đậu"}, "clanMessage kind=1"},
      {open, {"Thành viên"}, "", "Suối"},
      {talk, {"Suối"}, "", texts.beansGiven + ": 6" + texts.timesSuffix},
      {talk, {"Suối"}, "", texts.captionClose},
      {beans, {texts.giveWord}, "clanDonate messageId=4"},
      {wish, {texts.captionCancel}, "clanJoinReply answer=1 messageId=5"},
      {wish, {texts.receiveWord}, "clanJoinReply answer=0 messageId=5"},
      {members, {"Tin nhắn"}, "", "Chat bang"},
      {members, {"Rời bang"}, "leaveClan"},
      {members, {"Khẩu hiệu"}, "clanSetup action=4 iconId=3 text=\"bay\"", "", "bay"},
      {members, {"Biểu tượng"}, "clanSetup action=3"},
      {members, {"Suối"}, "", texts.beansGiven + ": 6" + texts.timesSuffix},
      {members, {"Mây"}, "", texts.captionClose},
      {members, {"Suối", texts.promoteDeputy}, "clanRole memberId=9 role=1"},
      {members, {"Suối", texts.promoteLeader}, "clanRole memberId=9 role=0"},
      {members, {"Suối", texts.removeMember}, "clanRole memberId=9 role=-1"},
      {members, {"Gió", texts.demote}, "clanRole memberId=8 role=2"},
      {members, {"Gió", ModTexts::TELEPORT_TO}, "goToFriend charId=8"},
  });
  own.clanPosition = 1;
  for (const auto& note : {note(4, ClanMessage::DONATION, 5), note(5, ClanMessage::JOIN)}) {
    asked({note})();
    show();
    // The dropped result empties the list of requests, so what opening the page has sent doesn't
    // count. From no row at all, three downs lead to row 2, where the first note stands, and
    // return would press its button.
    sent();
    for (const char* key : {"down", "down", "down", "return"}) press(key);
    steps(5);
    EXPECT_FALSE(isPainted(texts.giveWord) || isPainted(texts.receiveWord));
    EXPECT_EQ(sent(), Lines{}) << "a wish that is fulfilled, and one that only the leader answers";
    panel.hideNow();
  }
  own.clanPosition = 2;
  enum Change { JOINED, LEFT, CHANGED };
  for (const auto& [change, id] : {std::pair{CHANGED, 7}, {JOINED, 10}}) {
    practice::Packet news(ServerCommand::CLAN_MEMBER_UPDATE, change);
    // The byte after the name is the role. For id 7 it makes the player a deputy; id 10 isn't in
    // the list yet and is added, which turns three members into four.
    news.int32(id).int64(0).text("Mây").byte(1).text("").int64(0).int64(0);
    hear(news.command(), news.payload());
  }
  EXPECT_EQ(book.members.size(), 4u);
  members();
  show();
  choose("Suối");
  EXPECT_TRUE(isPainted(texts.removeMember)) << "who has become deputy may";
  // LEFT, which is 1, is followed by a position in the list and not by an id. Member 8 stands at
  // position 1, so member 9 moves up into that place.
  hear(ServerCommand::CLAN_MEMBER_UPDATE, {LEFT, 1});
  EXPECT_EQ(book.members.at(1).memberId, 9);
}

TEST_F(PagesTest, ASkillIsExplainedOrPutOnAKey) {
  // Builds a template with its levels from 1 up. SkillTable takes over the objects and hands back
  // plain pointers for the template to list. Template 2 at level 1 gets the id 10 * 2 + 1 = 21 and
  // a damage of 10.
  const auto skill = [](int id, const char* name, int kind, int levels) {
    auto made = std::make_unique<SkillTemplate>();
    made->templateId = id, made->name = name, made->kind = kind, made->maxLevel = levels;
    made->description = {"Đánh mạnh"}, made->nextLevelText = "Gây #%";
    SkillTemplate* tmpl = SkillTable::keep(std::move(made));
    for (int level = 1; level <= levels; level++) {
      auto next = std::make_unique<Skill>();
      next->tmpl = tmpl, next->id = 10 * id + level, next->level = level, next->powerRequired = 500;
      next->damage = 10 * level, next->manaCost = 3, next->cooldown = 1500, next->percentTenths = 125;
      tmpl->skills.push_back(SkillTable::add(std::move(next)));
    }
    return tmpl;
  };
  own.charClass = std::make_shared<CharClass>();
  own.charClass->templates = {skill(2, "Cú đấm", 1, 2), skill(3, "Khiên", 1, 1), skill(24, "Tuyệt kỹ", 4, 2)};
  const auto& templates = own.charClass->templates;
  // Two skills are known at level 1. The first can still rise to 2, the second has reached its
  // highest level and the third isn't learnt yet: three cases that the descriptions must tell
  // apart.
  own.skills = {templates[0]->skills[0], templates[1]->skills[0]};
  PanelScreen::login().intrinsicText = "Sức mạnh ẩn";
  const auto open = sheet(SKILLS);
  const auto dead = [&] { open(), own.state = CharState::Dead; };
  // The ways that fill the keys build on one another, so their order matters. Skill 3 goes to slot
  // 1, then skill 2 to slot 3. When skill 2 is put on slot 1 after that, it replaces skill 3 and
  // leaves slot 3 empty, as a skill stands in one slot at a time. The numbers are template ids, -1
  // an empty slot.
  follow({
      {open, {"Sức mạnh ẩn"}, "requestIntrinsic action=0"},
      {open,
       {"Cú đấm", texts.upgradeCaption},
       "",
       texts.freeUpgradePrefix + "500" + texts.freeUpgradeMiddle + texts.freeUpgradeSuffix},
      {open,
       {"Cú đấm"},
       "",
       "Cú đấm Đánh mạnh Cấp độ: 1 Gây 10% KI tiêu hao: 3 Hồi chiêu: 1.5s Cấp kế cần 500 tiềm năng Gây 20%"},
      {open, {"Khiên"}, "", "Hồi chiêu: 1.5s Đã đạt cấp tối đa"},
      {open, {"Khiên"}, "", texts.captionClose},
      {open,
       {"Tuyệt kỹ"},
       "",
       "Tuyệt kỹ Đánh mạnh Chưa học Để học cần 500 tiềm năng Gây 10% KI tiêu hao: 3 Hồi chiêu: 1.5s"},
      {open, {"Khiên"}, "", texts.maxLevelReached},
      {open, {"Tuyệt kỹ", texts.captionLearn}, "", texts.goLearnAtMaster},
      {open,
       {"Khiên", texts.assignHotKey, texts.keySlotCaptions[1]},
       "saveSkillSlots slot=-1,3,-1,-1,-1,-1,-1,-1,-1,-1"},
      {open,
       {"Cú đấm", texts.assignHotKey, texts.keySlotCaptions[3]},
       "saveSkillSlots slot=-1,3,-1,2,-1,-1,-1,-1,-1,-1"},
      {open,
       {"Cú đấm", texts.assignHotKey, texts.keySlotCaptions[1]},
       "saveSkillSlots slot=-1,2,-1,-1,-1,-1,-1,-1,-1,-1"},
      {dead, {"Khiên"}, "", texts.cannotWhileExhausted},
  });
  EXPECT_EQ(SkillBar::instance().touchSkills[1], own.skills[0]) << "for the automatic fight, too";
  own.skills.push_back(templates[2]->skills[0]);
  follow({{open, {}, "", "Tuyệt kỹ Cấp: 1 Thành thạo: (12.5%)"}});
  // This order has skill 2 in front. The message then brings ten slots as template ids, 3 and 2
  // and after them 0xff for the empty ones, so skill 3 must be in hand afterwards.
  own.skillSlots = own.skills;
  hear(ServerCommand::SKILL_SHORTCUTS, {3, 2, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff, 0xff});
  EXPECT_EQ(own.currentSkill, own.skills[1]) << "the first one is in hand";
}

TEST_F(PagesTest, AClanIsFoundedWithAnIconAndChangesIt) {
  // The server's offer: 3 is the kind of the message, 2 the count, then follow an id, a name and
  // two prices for each icon, in gold and in gems. Icon 4 costs 5000 gold and icon 6 costs 7 gems;
  // a price of 0 isn't painted.
  ByteWriter icons;
  for (const int byte : {3, 2}) icons.writeByte(byte);  // to choose from, two
  for (const auto& [id, name] : {std::pair{4, "Cánh diều"}, {6, "Mái chèo"}}) {
    icons.writeByte(id);
    icons.writeUTF(name);
    for (const int price : {id == 4 ? 5000 : 0, id == 4 ? 0 : 7}) icons.writeInt(price);
  }
  const auto offer = [&] {
    hear(ServerCommand::CLAN_SETUP, icons.bytes());
    asked();  // the icon's pictures
  };
  const auto chooseIcon = [&] {
    choose("Cánh diều");
    choose(texts.captionSelect);
  };
  sheet(CLAN)();
  show();
  asked();
  choose("Lập bang");
  EXPECT_EQ(asked(), Lines{"clanSetup action=1"});
  offer();
  type("Hội Gió");
  press("return");
  chooseIcon();
  EXPECT_EQ(asked(), Lines{"clanSetup action=2 iconId=4 text=\"Hội Gió\""});

  // With a clan of one's own the same offer means a change. No name is asked for, the action is 4
  // in place of 2, and the text stays empty.
  own.clan = std::make_shared<Clan>();
  offer();
  chooseIcon();
  EXPECT_EQ(asked(), Lines{"clanSetup action=4 iconId=4 text=\"\""});

  const auto isOpen = [&] { return isPainted(texts.chooseClanIcon); };
  const auto slideOut = [&] {
    steps(30);
    EXPECT_FALSE(isOpen());
  };
  slideOut();
  offer();
  steps(30);
  EXPECT_TRUE(isPainted("Cánh diều 5000 vàng Mái chèo 7 ngọc"));
  tap(texts.chooseClanIcon);  // it lies within the screen
  choose("Mái chèo");
  choose(texts.captionSelect);
  EXPECT_EQ(asked(), Lines{"clanSetup action=4 iconId=6 text=\"\""});
  slideOut();
  offer();
  steps(30);
  choose(texts.captionClose);
  EXPECT_EQ(asked(), Lines{});
  slideOut();
  offer();
  steps(30);
  // The first icon is chosen from the start, so down, up and down again end on the second one, id
  // 6, and f1 confirms it.
  for (const char* key : {"down", "up", "down", "f1"}) press(key);
  EXPECT_EQ(asked(), Lines{"clanSetup action=4 iconId=6 text=\"\""});
  slideOut();
  offer();
  steps(30);
  EXPECT_TRUE(isOpen());
  press("f2");
  slideOut();
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(PagesTest, ListsAreThereToChooseFrom) {
  RankEntry rival;
  rival.playerId = 7, rival.name = "Mây";
  PanelLists::instance().ranking = {rival};
  PanelLists::instance().rankingTitle = "Top 100";
  PanelLists::instance().flags = {item("Cờ đỏ"), item("Cờ xanh")};
  // The first flag says that the goal is reached, the second that the reward has been taken. So
  // row 1 alone has something to receive, and the request has to name the row, not the count of
  // buttons.
  own.taskLines = {{"Săn thú", "a", 5, false, false}, {"Bay xa", "b", 5, true, false}};
  const auto ranking = [&](bool flag) {
    return [&, flag] {
      PanelLists::instance().rankingAsksServer = flag;
      panel.open(PanelScreen::TYPE_RANKING);
    };
  };
  const auto flags = [&] { panel.open(PanelScreen::TYPE_FLAGS); };
  const auto achievements = [&] { panel.open(PanelScreen::TYPE_ACHIEVEMENTS); };
  const auto capsule = [] {
    TravelController::instance().offerMaps({0});  // the travel menu's were the last ones
    hear(practice::Packet(ServerCommand::MAP_TRANSPORT, 2).text("Nhà").text("").text("Rừng").text(""));
  };
  follow({
      {ranking(0), {"Mây", texts.charMenuActions[0]}, "challenge charId=7"},
      {ranking(1), {"Mây"}, "sendPanelText row=0 text=\"Top 100\""},
      {flags, {"Cờ xanh", texts.changeFlag}, "npcService action=1 value=1", "", "", true},
      {achievements, {texts.receiveWord}, "claimGems row=1"},
      {achievements, {"Bay xa"}, ""},
      {capsule, {"Rừng"}, "selectTransportDestination index=1", "", "", true},
  });
  ranking(1)();
  show();
  choose("Mây");
  EXPECT_FALSE(canvas.menu->showing) << "the server is asked, that is all";
  hear(ServerCommand::GET_GEMS, {1, 1});
  achievements();
  show();
  EXPECT_FALSE(isPainted(texts.receiveWord)) << "it has been given";
}

TEST_F(PagesTest, SettingsAreSwitched) {
  const auto open = [&] { panel.open(PanelScreen::TYPE_OPTIONS); };
  const auto off = [](const std::string& caption) { return "[  ]   " + caption; };
  const auto on = [](const std::string& caption) { return "[x]   " + caption; };
  const struct {
    std::string caption, record;
  } switches[] = {{texts.auraSpecialCaption, "isPaintAura"},
                  {texts.auraPowerCaption, "isPaintAura2"},
                  {texts.soundCaption, "isPlaySound"}};
  // The state at the start is read off the screen, so the test doesn't depend on defaults. The
  // switch is pressed twice and ends as it began: if it was on, the first press paints it off and
  // records 0, the second paints it on and records 1.
  for (const auto& each : switches) {
    open();
    show();
    const bool wasOn = isPainted(on(each.caption));
    for (const bool isOn : {wasOn, !wasOn}) {
      follow({{open,
               {isOn ? on(each.caption) : off(each.caption)},
               "",
               isOn ? off(each.caption) : on(each.caption)}});
      EXPECT_EQ(RecordStore::loadInt(each.record), isOn ? 0 : 1);
    }
  }
  follow({{open, {off(texts.lowGraphicsCaption)}, "", texts.restartToUpdate},
          {open, {texts.smallScreen}, "", texts.confirmScreenSize}});
  EXPECT_EQ(RecordStore::loadInt("lowGraphic"), 1);
  RecordStore::saveInt("levelScreenKN", -1);
  const std::string picture = SmallImageTable::recordName(8001);
  RecordStore::saveBytes(picture, Bytes{1, 2});
  open();
  show();
  choose(texts.smallScreen);
  choose(texts.captionYes);
  EXPECT_EQ(RecordStore::loadInt("levelScreenKN"), 1) << "for the next start";
  EXPECT_FALSE(RecordStore::loadBytes(picture)) << "it is of the other size";
}

TEST_F(PagesTest, TheCrossLeadsToWhereOneCameFrom) {
  const struct {
    std::function<void()> open;
    std::string shown;
  } pages[] = {
      {[&] { panel.open(PanelScreen::TYPE_FRIENDS); }, texts.protectionCode},
      {[&] { panel.open(PanelScreen::TYPE_ENEMIES); }, texts.protectionCode},
      {[&] { panel.open(PanelScreen::TYPE_MESSAGES); }, texts.protectionCode},
      {[&] { panel.open(PanelScreen::TYPE_ACCOUNT); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_OPTIONS); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_FLAGS); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_ZONES); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_MAP); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_DESTINATIONS); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_NOTICES); }, texts.worldChat},
      {[&] { panel.open(PanelScreen::TYPE_PLAYER_INFO); }, texts.worldChat},
      {[&] {
         // Read when the lambda runs. The notices are filled after this table is built, but before
         // the first of its pages is opened.
         PanelLists::instance().noticeText = PanelLists::instance().notices[0].text,
         panel.open(PanelScreen::TYPE_NOTICE_TEXT);
       },
       "Chợ phiên"},
  };
  PanelLists::instance().notices = {{3, "Chợ phiên", "Mở cửa từ sáng"}};
  sheet(FUNCTIONS)();
  for (const auto& page : pages) {
    page.open();
    show();
    // The text must be missing here, or finding it later would not prove that the cross has led
    // back.
    EXPECT_FALSE(isPainted(page.shown));
    tap(panel.closeCommand->x + 8, panel.closeCommand->y + 8);
    steps(20);
    EXPECT_TRUE(panel.isShown && isPainted(page.shown)) << page.shown;
    panel.hideNow();
  }
}

TEST_F(PagesTest, APanelThatSlidesOutTakesNoKey) {
  sheet(FUNCTIONS)();
  show();
  press("down");
  asked();
  tap(panel.closeCommand->x + 8, panel.closeCommand->y + 8);
  press("return");
  steps(30);
  EXPECT_EQ(asked(), Lines{});
  EXPECT_FALSE(panel.isShown || PanelPrompts::instance().isOpen());
}

TEST_F(PagesTest, EachTabOpensItsPage) {
  const auto open = sheet(TASKS);
  const std::string searches = "searchClan name=\"\"";
  follow({
      {open, {"b"}, "", "1"},
      {open, {"c"}, "", texts.potentialPoints},
      {open, {"d"}, searches, texts.notInClan},
      {open, {"d", "e"}, searches, texts.worldChat},
      {open, {"e", "a"}, "", texts.mapCaption},
  });
  open();
  show();
  for (const auto& [key, shown] : {std::pair{"left", texts.worldChat}, {"right", texts.mapCaption}}) {
    press(key);
    EXPECT_TRUE(isPainted(shown)) << key;
  }
}

TEST_F(PagesTest, TheBagIsLeafedThroughOrAGrid) {
  own.bodyItems.assign(8, nullptr);
  // 8 places on the body and 37 in the bag make 45, leafed through in twenties. The last of the
  // bag is therefore on the third page, behind the button "3".
  own.bagItems.assign(37, nullptr);
  own.bagItems[7] = item("Lá"), own.bagItems.back() = item("Hạt"), own.bodyItems.back() = item("Mũ");
  const auto open = sheet(BAG);
  follow({{open, {"3"}, "", "[0] Hạt"}});

  ModSettings::instance().gridInventory = true;
  own.bagItems[7]->quantity = 12345;
  open();
  show();
  EXPECT_TRUE(isPainted("12.345"));
  // The eight worn places stand above the cells and are 24 high each. A line holds five cells, so
  // bag place 7 is in the second line, the third from the left, and the tap falls there.
  tap(panel.contentX + 80, panel.contentY + 8 * 24 + 36);
  steps(12);
  EXPECT_TRUE(isPainted("Lá"));
  canvas.menu->finishClose();
  panel.infoPopup = nullptr;
  // Row 8 is the first one below the worn places. Down adds a line of five cells, and right,
  // right, left, right add two in sum: 5 + 2 = 7, the thing that was tapped before.
  panel.selectedRow = 8;
  for (const char* key : {"down", "right", "right", "left", "right", "return"}) press(key);
  steps(5);
  EXPECT_TRUE(isPainted("Lá"));
  canvas.menu->finishClose();
  for (const char* key : {"up", "up", "return"}) press(key);
  steps(5);
  EXPECT_TRUE(isPainted("Mũ")) << "above the cells lies what is worn";
  canvas.menu->finishClose();
  // Eight presses from row 7: seven reach row 0, and the eighth goes over the top to the last
  // place of the bag.
  for (int row = 7; row >= 0; row--) press("up");
  press("return");
  steps(5);
  EXPECT_TRUE(isPainted("Hạt")) << "and above that the end";
  canvas.menu->finishClose();
  // Eight again: the first leads round to row 0, the other seven to row 7.
  for (int row = 0; row <= 7; row++) press("down");
  press("return");
  steps(5);
  EXPECT_TRUE(isPainted("Mũ")) << "down from there it begins anew";
}

TEST_F(PagesTest, TheMapTellsWhereOneCouldGo) {
  TileMap& map = TileMap::instance();
  map.planetId = 0, map.mapId = 21;
  map.mapNames = {"Làng", "Đồi"};
  sheet(TASKS)();
  show();
  choose(texts.mapCaption);
  tap(panel.contentX + 105, panel.contentY + 48);
  steps(1);
  EXPECT_TRUE(isPainted("Đồi"));
  hold("left");
  steps(12);
  release("left");
  EXPECT_TRUE(isPainted("Làng"));
}

TEST_F(PagesTest, WhoWasToldToLooksAtTheMap) {
  constexpr int hill = 1;
  const TaskPointer& pointer = TaskPointer::instance();
  TileMap::instance().mapId = hill;
  // Tasks 2 and 3 both want the map to be looked at, but each has a mark of its own for having
  // done so.
  for (const int journey : {2, 3}) {
    own.task = std::make_shared<Task>(Task{.taskId = journey, .steps = {{}}});
    panel.open(PanelScreen::TYPE_MAP);
    panel.show();
    steps(1);
    EXPECT_TRUE(journey == 2 ? pointer.mapStepDone : pointer.mapStepDone3);
    panel.hideNow();
    steps(1);
  }
  const auto& told = InfoTicker::info().bubble.queue;
  EXPECT_TRUE(!told.empty() && told.back()->text == texts.goToFlashingPoint);
  panel.open(PanelScreen::TYPE_CHARACTER);
  TileMap::instance().mapId = 100;
  show();
  press("return");
  EXPECT_EQ(panel.type, PanelScreen::TYPE_CHARACTER) << "no planet has this one";
}

TEST_F(PagesTest, AnInnerPowerIsRolledUntilItHasTheNumber) {
  PanelLists::instance().serverRows = {{{0, "Sức đánh +3% đến 20%"}}};
  panel.open(PanelScreen::TYPE_SERVER_ROWS);
  show();
  choose("Sức đánh +3% đến 20%");
  choose(ModTexts::CHOOSE_INNER_POWER);
  type("12");
  press("return");
  EXPECT_EQ(ModActions::instance().innerPowerTarget, 12);
}

TEST_F(PagesTest, ClanButtonsAreChosenByKey) {
  own.clan = std::make_shared<Clan>();
  ClanBook::instance().members.resize(2);
  sheet(CLAN)();
  show();
  asked();
  // Down leads to the row of buttons, and right, right, left ends on the second of them, "Xin
  // đậu", whose request is kind=1.
  for (const char* key : {"down", "right", "right", "left", "return"}) press(key);
  steps(5);
  EXPECT_EQ(asked(), Lines{"clanMessage kind=1"});
}

class PhonePagesTest : public PagesTest {
 protected:
  PhonePagesTest() : PagesTest(true) {}
};

TEST_F(PhonePagesTest, TheStickIsSwitchedOn) {
  const auto open = [&] { panel.open(PanelScreen::TYPE_OPTIONS); };
  const std::string off = "[  ]   " + texts.virtualKeypadOn, on = "[x]   " + texts.virtualKeypadOn;
  // The stick is on at the start, so it is switched off first. Its width has to follow at once and
  // not just the record, or its corner would stay taken.
  follow({{open, {on}, "", off}});
  EXPECT_EQ(RecordStore::loadInt("analog"), 0);
  EXPECT_EQ(Camera::instance().stick.width, 0) << "its corner is free";
  follow({{open, {off}, "", on}});
  EXPECT_EQ(RecordStore::loadInt("analog"), 1);
  EXPECT_GT(Camera::instance().stick.width, 0);
}
