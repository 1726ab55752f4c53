// What comes of each button on the way into the world, by its caption.

#include <algorithm>

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "base/process.h"
#include "base/record_store.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "collection/radar.h"
#include "login/account_list.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/login_test.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "panel/zone_page.h"
#include "play/battle_info.h"
#include "play/info_ticker.h"
#include "play/mod/chat_words.h"
#include "play/mod/mod_menu.h"
#include "play/scoreboard.h"
#include "play/top_ticker.h"
#include "play/world_screen.h"
#include "sound/music_player.h"
#include "support/playing_test.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/menu.h"
#include "ui/notice_box.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_skill.h"
#include "world/effects/screen_effects.h"
#include "world/item/item_timer.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/talk/speech_line.h"

namespace {

struct LoginButtons : LoginTest {
  // Can be called again in the middle of a test: the download state is replaced by a fresh one
  // each time, so nothing of an earlier round decides what the menu shows.
  void showMenu() {
    PictureDownload::instance() = {};  // as after a download
    LoginMenuScreen::showLoginMenu();
    steps(2);
  }
};

}  // namespace

TEST_F(LoginButtons, AnotherAccountIsChosenAndForgotten) {
  AccountList& list = AccountList::instance();
  list.rememberAccount(own);
  list.rememberAccount({"An", "x12345"});
  list.accounts.clear();  // the next start reads them
  // The saved account is the one the menu offers first. It differs from own, so the login below
  // proves that the choice in the list took effect.
  SavedAccount::save({"An", "x12345"});
  showMenu();
  tap("Đổi tài khoản");
  steps(2);
  tap("Q.L.T.K");
  steps(1);
  tap(own.username);
  steps(1);
  tap("OK");
  steps(1);
  tap("Chơi TK: " + own.username);
  ASSERT_TRUE(isAsked("login"));
  EXPECT_EQ(server.last("login").text("account"), own.username);
  ASSERT_TRUE(waitUntil([] { return isPainted("Tạo mới"); })) << "or the answer comes over the menu";

  showMenu();
  tap("Đổi tài khoản");
  steps(2);
  tap("Q.L.T.K");
  steps(1);
  tap("Xoá");
  steps(1);
  tap("Có");
  steps(1);
  EXPECT_FALSE(isPainted("An"));
  // Each account row brings its own delete caption, so a single one left means that one row went
  // and the other stayed.
  EXPECT_EQ(std::ranges::count(engine::paintedTexts(), "Xoá", &engine::TextPlace::text), 1);
  // Emptying the list and loading it again shows that the deletion reached the store; the list in
  // memory alone would not prove that.
  list.accounts.clear();
  list.loadAccounts();
  EXPECT_EQ(list.accounts, std::vector{own});
}

TEST_F(LoginButtons, OnlyAnAcceptedAccountComesIntoTheList) {
  AccountList& list = AccountList::instance();
  const Account other = {"An", "x12345"};
  list.rememberAccount(other);
  SavedAccount::save(own);
  // ASSERT_TRUE returns from this lambda only, not from the test, so the loop below goes on after
  // a round that failed.
  const auto play = [&](const std::string& answer) {
    tap("Chơi TK: " + own.username);
    ASSERT_TRUE(waitUntil([&] { return isPainted(answer); })) << answer;
  };
  for (int mistake = 1; mistake <= 5; mistake++) {  // as many as the list holds
    showMenu();
    tap("Đổi tài khoản");
    steps(2);
    // Down leads from the account name to the password. The name stays as it is, which the caption
    // tapped in play relies on, and the typed 9 makes the password wrong.
    press("down");
    type("9");
    tap("OK");
    steps(1);
    play("Sai tài khoản hoặc mật khẩu");
    canvas.endDlg();
  }
  // Five refused logins have neither added own nor pushed the other account out of the list.
  EXPECT_EQ(list.accounts, std::vector{other});
  // The right password is stored again after the mistyped ones. The login that follows is
  // accepted, and own then stands before the older entry.
  SavedAccount::save(own);
  showMenu();
  play("Tạo mới");
  EXPECT_EQ(list.accounts, (std::vector{own, other}));
}

TEST_F(LoginButtons, ANewAccountIsLookedAtBeforeItIsSent) {
  const TextTable& texts = TextTable::instance();
  // The cases also fix the order of the checks. With both fields empty the answer is about the
  // name, and the missing password is told only once a name is there. Twenty digits are answered
  // as a bad mail address, not as a bad phone number.
  const struct {
    const char *account, *password;
    const std::string& answer;
  } mistakes[] = {
      {"", "", texts.noEmailOrPhone},
      {"an@vantaro.vn", "", texts.noPassword},
      {"a@.v", "x12345", texts.accountNameTooShort},
      {"12345", "x12345", texts.invalidPhone},
      {"-12345678", "x12345", texts.invalidPhone},
      {"84918765432849187654", "x12345", texts.invalidEmail},
      {"an.vantaro", "x12345", texts.invalidEmail},
  };
  // A long answer may be broken into lines, so it is enough that a painted line is the beginning
  // of the answer. The minimum length keeps out short captions and empty texts; an empty text is
  // the beginning of every string. The size counts bytes, and accented letters take more than one.
  const auto isTold = [](const std::string& text) {  // on one line or several
    return std::ranges::any_of(engine::paintedTexts(), [&](const engine::TextPlace& line) {
      return line.text.size() > 15 && text.starts_with(line.text);
    });
  };
  const auto fillIn = [&](const std::string& account, const std::string& password) {
    LoginMenuScreen::showLoginMenu();  // the next form is a new one
    LoginScreen::instance().switchToMe();
    LoginScreen::instance().enterRegisterMode();
    type(account);
    press("down");
    type(password);
    steps(2);
    tap("Đăng ký");
    steps(1);
  };
  for (const auto& [account, password, answer] : mistakes) {
    fillIn(account, password);
    EXPECT_TRUE(isTold(answer)) << answer;
    canvas.endDlg();
  }
  // The first form is well filled in but answered with a no, the second with a yes. Both get past
  // the checks above and reach the question.
  fillIn("an@vantaro.vn", "x12345");
  tap("Không");
  fillIn("0912345678", "x12345");
  tap("Đồng ý");
  ASSERT_TRUE(isAsked("registerAccount"));
  const auto requests = server.requests();
  // find gives the earliest registration of the whole test. Had the form that was answered with a
  // no been sent, its mail address would stand here instead of the phone number. The assertion
  // before it makes sure that there is an element to point at.
  const auto first = std::ranges::find(requests, "registerAccount", &practice::Request::name);
  EXPECT_EQ(first->text("account"), "0912345678");
  EXPECT_TRUE(isAsked("login")) << "whoever has registered there plays on";
}

TEST_F(LoginButtons, APasswordThatIsNotStoredIsAskedForAndHidden) {
  SavedAccount::save({own.username, ""});
  showMenu();
  tap("Chơi TK: " + own.username);
  steps(1);
  // The form opens on the password. Up goes to the name and up again comes back round to the
  // password, so "Ab" and "1" join to "Ab1", which has to equal own.password at the end, while the
  // name has grown by "y".
  type("Ab");
  press("up");
  type("y");  // to the name
  press("up");
  type("1");
  steps(1);
  EXPECT_TRUE(isPainted(own.username + "y"));
  EXPECT_FALSE(isPainted(own.password));
  tap("OK");
  steps(1);
  tap("Chơi TK: " + own.username + "y");
  ASSERT_TRUE(isAsked("login"));
  EXPECT_EQ(server.last("login").text("password"), own.password);
}

TEST_F(LoginButtons, TheMenuAndItsServersListenToKeys) {
  std::string list;
  for (const char* name : {"A", "B", "C", "D", "E"}) {
    // All five names lead to the same practice server, so whichever is chosen, a greeting comes.
    list += name + (":127.0.0.1:" + std::to_string(server.port()) + ":0,");
  }
  ServerList& servers = ServerList::instance();
  servers.parseServerList(list + "0,0");
  showMenu();
  // Three stand in a row.
  const std::pair<std::vector<std::string>, const char*> ways[] = {
      {{"right", "down", "left"}, "D"}, {{"right"}, "E"}, {{"up"}, "B"}, {{"left"}, "A"}};
  for (const auto& [way, name] : ways) {
    SCOPED_TRACE(name);
    // These keys walk the menu in both directions and end on the button of the servers; return
    // opens their list, in which the keys of the way then move.
    for (const char* key : {"down", "down", "down", "up", "return"}) press(key);
    for (const std::string& key : way) press(key);
    press("return");
    EXPECT_EQ(servers.selectedName(), name);
    ASSERT_TRUE(waitUntil([] { return isGreeted(); }));
    showMenu();
  }
  tap(20, 20);  // the button of the second client
  steps(20);
  EXPECT_TRUE(isPainted("Tạo Tab 2"));
}

TEST_F(LoginButtons, ADeveloperGivesTheAddressAsAnAccount) {
  MachineSettings::instance().debugMode = true;
  for (const bool isAllowed : {false, true}) {
    // The name field carries address and port with a comma between them, and the password decides
    // whether they are taken. Both rounds paint the same message, so the difference shows only
    // after the stored list has been loaded again.
    SavedAccount::save({"127.0.0.1,14445", isAllowed ? "vtro" : "x12345"});
    showMenu();
    tap(ModTexts::CHANGE_ADDRESS);
    steps(1);
    EXPECT_TRUE(isPainted(TextTable::instance().errorRestart));
    canvas.endDlg();
    ServerList::instance().loadStoredServerList();  // at the next start
    EXPECT_EQ(ServerList::instance().selectedName() == "IP", isAllowed);
  }
}

TEST_F(LoginButtons, DataAreDeletedOnlyWithAYes) {
  RecordStore::saveBytes("x2a", Bytes{1});
  RecordStore::saveForServer("Gió", "7", Bytes{1});
  // The no has to come first: the two records are written once, before the loop, and must still be
  // there for the round that deletes them.
  for (const bool deletes : {false, true}) {
    showMenu();
    tap("Xóa dữ liệu");
    steps(1);
    tap(deletes ? "Có" : "Không");
    steps(1);
    EXPECT_EQ(isPainted(TextTable::instance().restartToUpdate), deletes);
    EXPECT_EQ(RecordStore::loadBytes("x2a").has_value(), !deletes);
    EXPECT_EQ(RecordStore::loadForServer("Gió", "7").has_value(), !deletes);
  }
}

TEST_F(LoginButtons, TheServerOfTheListIsTheOneToPlayOn) {
  practice::Server other;
  constexpr int storedType = 3;
  RecordStore::saveInt("clienttype", storedType);
  const auto entry = [](const std::string& name, const practice::Server& server) {
    return name + ":127.0.0.1:" + std::to_string(server.port()) + ":0,";
  };
  ServerList::instance().parseServerList(entry("Gió", server) + entry("Mây", other) + "0,0");
  showMenu();
  tap("Máy chủ: Gió");
  steps(1);
  tap("Mây");
  // waitUntil repeats its question, so the wait inside is kept to one millisecond; a long one
  // would hold up the client, which still has to send the command.
  EXPECT_TRUE(waitUntil([&] { return other.waitFor("setClientType", 1, std::chrono::milliseconds(1)); }));
  EXPECT_EQ(other.last("setClientType").number("type"), storedType);
  EXPECT_TRUE(waitUntil([] { return isPainted("Máy chủ: Mây") || isGreeted(); }));
  // The stored choice is an index into the list and counts from zero: the first server is 0 and
  // the one tapped is 1.
  EXPECT_EQ(RecordStore::loadInt("svselect"), 1) << "at the next start, too";
}

TEST_F(LoginButtons, TheFormOfTheServerMakesAnAccount) {
  hear(ServerCommand::SHOW_REGISTER_FORM, {});
  steps(1);
  // The form is still empty, so OK brings the request to fill in everything, and nothing is sent
  // yet. Return then closes that message before the typing begins.
  tap("OK");
  steps(1);
  EXPECT_TRUE(isPainted(TextTable::instance().fillInAll));
  press("return");
  press("up");
  type("Thu");
  tap(TextTable::instance().accountNameCaption);
  type("an@vantaro.vn");
  press("down");
  type("x12345");
  steps(1);
  EXPECT_FALSE(isPainted("x12345"));
  canvas.startOKDlg("Tin");
  steps(1);
  type("9");  // reaches no field below the box
  press("return");
  steps(1);
  tap("OK");
  ASSERT_TRUE(isAsked("sendAccountForm"));
  const practice::Request form = server.last("sendAccountForm");
  // The name reached by the up key is sent as t7, and the field behind the account caption as t8.
  EXPECT_EQ(form.text("t7") + " " + form.text("t8"), "Thu an@vantaro.vn");
  // The account is read from the server's own game. An exact password also shows that the 9 typed
  // over the box did not slip into the field that had the focus.
  server.with([](practice::Game& game) {
    const practice::Account* made = game.accounts.find("an@vantaro.vn");
    EXPECT_TRUE(made && made->password == "x12345");
  });
}

TEST_F(LoginButtons, ANewCharacterLooksAsChosen) {
  // The server leaves the request unanswered, so the screen stays open and the same form can be
  // sent four times with different looks.
  server.with([](practice::Game& game) { game.manners.unanswered = {"createCharacter"}; });
  CreateCharScreen::instance().switchToMe();
  steps(1);
  type("Minh");
  press("down");
  type(" Sơn");  // letters are for the name, whatever row is chosen
  // The count is the total of requests so far, not of this call, so the calls have to run in the
  // order 1 to 4; otherwise last could give an older request.
  const auto create = [&](int count) {
    tap("Tạo mới");
    EXPECT_TRUE(isAsked("createCharacter", count));
    const practice::Request request = server.last("createCharacter");
    EXPECT_EQ(request.text("name"), "Minh Sơn");
    return std::pair(request.number("race"), request.number("hair"));
  };
  const TileMap& scenery = TileMap::instance();
  const auto [race, hair] = create(1);
  // The home maps of the races have consecutive numbers, so taking the race from the current map
  // number gives the map of race 0.
  const int firstMap = scenery.mapId - static_cast<int>(race);
  press("down");
  // Left and the first right cancel each other, which leaves one race forward. The choice wraps
  // round: from race 2 the keys lead to 1, 2 and 0, and (2 + 1) % 3 is 0.
  press("left");
  press("right");
  press("right");
  const auto [otherRace, otherHair] = create(2);
  EXPECT_EQ(otherRace, (race + 1) % 3);
  EXPECT_EQ(scenery.mapId, firstMap + otherRace) << "stands at its own home";
  EXPECT_EQ(Scenery::instance().bgType, 4 * otherRace);
  const Camera& camera = Camera::instance();
  const int column = (camera.x + canvas.halfWidth) / TileMap::TILE_SIZE;
  // The last row of tiles that is wholly in view. If the lower edge of the view lies at 11.5
  // tiles, the division gives 11 and the row is 10; row 11 would be cut off.
  const int lowest = (camera.y + canvas.height) / TileMap::TILE_SIZE - 1;
  ASSERT_FALSE(scenery.cells.empty());
  // Cells are stored row by row: on a map 50 tiles wide, row 10 and column 7 give cell 507. A tile
  // other than 0 there means that the character has ground under it. An index outside the map
  // makes at throw.
  EXPECT_NE(scenery.cells.at(lowest * scenery.width + column).tile, 0) << "on the ground";
  press("down");
  press("right");
  const auto [sameRace, thirdHair] = create(3);
  EXPECT_EQ(sameRace, otherRace);
  EXPECT_NE(thirdHair, otherHair);
  // Back from the hair to the race: one left undoes the step made above, so the first race is sent
  // again and its name is painted.
  press("up");
  press("left");
  EXPECT_EQ(create(4).first, race);
  EXPECT_TRUE(isPainted(TextTable::instance().raceNames[race]));
}

TEST_F(LoginButtons, ANewCharacterIsChosenByFinger) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"createCharacter"}; });
  const TextTable& texts = TextTable::instance();
  CreateCharScreen::instance().switchToMe();
  steps(1);
  // The pieces are typed into one field and add up: first nothing, then "Minh", then the whole
  // long name. Each stage has its own complaint, and the order cannot be changed without changing
  // the answers.
  const std::pair<const char*, const std::string&> names[] = {{"", texts.charNameEmpty},
                                                              {"Minh", texts.charNameTooShort},
                                                              {" Sơn và Lục Vân", texts.charNameTooLong}};
  for (const auto& [typed, answer] : names) {
    type(typed);
    tap("Tạo mới");
    steps(1);
    EXPECT_TRUE(isPainted(answer)) << answer;
    press("return");
  }
  // Shortens the name that was too long until it is accepted; create below counts on a form that
  // is sent.
  for (int i = 0; i < 10; i++) press("backspace");
  const auto create = [&](int count) {
    tap("Tạo mới");
    EXPECT_TRUE(isAsked("createCharacter", count));
    const practice::Request request = server.last("createCharacter");
    return std::pair(request.number("race"), request.number("hair"));
  };
  constexpr int arrow = 60, raceY = 38, hairY = 103;  // from the middle, and from the top of the panel
  // The panel is 160 high and stands in the middle. On a canvas 240 high its top is 40, so the
  // arrows for the race are tapped at 78 and those for the hair at 143.
  const int top = (canvas.height - 160) / 2;
  const auto [race, hair] = create(1);
  EXPECT_TRUE(waitUntil([&] { return isPainted(texts.pleaseWait); }));
  // The server's message has to take the place of the waiting box. Once it is closed with return,
  // the form must take fingers and keys again.
  hear(practice::Packet(ServerCommand::SERVER_INFO).text("Tên đã có"));
  EXPECT_TRUE(waitUntil([] { return isPainted("Tên đã có"); }));
  press("return");
  // One tap and one key make two steps: race 2 goes to 0 and then to 1, which is (2 + 2) % 3. The
  // tap also chooses the row, without which the key would not act on the race.
  tap(canvas.halfWidth + arrow, top + raceY);
  press("right");  // the same, once it is chosen
  const auto [last, itsHair] = create(2);
  EXPECT_EQ(last, (race + 2) % 3);
  // The same two steps backwards lead to the first race; after that the hair goes two steps
  // forward. Thus create(3) sends the old race with another hair, and create(4) has both as at
  // first.
  tap(canvas.halfWidth - arrow, top + raceY);
  press("left");
  tap(canvas.halfWidth + arrow, top + hairY);
  press("right");
  const auto [same, otherHair] = create(3);
  EXPECT_EQ(same, race);
  EXPECT_NE(otherHair, hair);
  tap(canvas.halfWidth - arrow, top + hairY);
  press("left");
  EXPECT_EQ(create(4), std::pair(race, hair));
}

TEST_F(LoginButtons, WhoeverTurnsBackFromANewCharacterIsWarned) {
  for (const bool isGuest : {true, false}) {
    LoginScreen::shared().guestLogin = isGuest;
    CreateCharScreen::instance().switchToMe();
    steps(1);
    tap("Trở ra");
    steps(1);
    // A guest is still on this screen, behind a question that wants a yes. A player with an
    // account has left at once, so there is nothing to tap.
    EXPECT_EQ(CreateCharScreen::isCurrent(), isGuest);
    if (isGuest) tap("Có");
    EXPECT_TRUE(isMenuCurrent());
    ASSERT_TRUE(waitUntil(isGreeted));  // on a new connection
  }
}

TEST_F(LoginButtons, KeysLeadToEachCharacter) {
  auto& roster = SelectCharScr::shared().roster;
  for (const int id : {5, 6, 7}) {
    roster.emplace_back();
    roster.back().charId = id;
  }
  SelectCharScr::showCharSelect();
  SelectCharScr::showCharList(3);
  steps(1);
  // From the first entry, the keys pass ids 6 and 7 and come back to 6, which return then selects.
  for (const char* key : {"down", "down", "up", "return"}) press(key);
  ASSERT_TRUE(isAsked("selectCharacter"));
  EXPECT_EQ(server.last("selectCharacter").number("charId"), 6);
}

// From the world back to the login.

namespace {

struct LeavingTest : PlayingTest {
  // A constructor runs before SetUp, so the guest account is already stored when the fixture sets
  // up the test.
  LeavingTest() { SavedAccount::saveGuest("khach1"); }
};

}  // namespace

TEST_F(LeavingTest, WhoeverCancelsTheRegistrationPlaysOn) {
  const int charId = Char::getOwnChar().charId;
  OptionMenus::instance().logOutToLoginForm();
  steps(2);
  tap("Hủy");
  EXPECT_TRUE(waitUntil([&] { return SelectCharScr::isCurrent(); }));
  steps(2);
  tap("Vào game");
  // The world screen alone is not enough, as it can be current while the map is still being
  // loaded; the character is compared only after both.
  EXPECT_TRUE(
      waitUntil([&] { return WorldScreen::isCurrent() && !ConnectionWatch::instance().isLoadingMap; }));
  EXPECT_EQ(Char::getOwnChar().charId, charId);
}

TEST_F(LeavingTest, AQuickAccountIsGivenUpOnlyWithAYes) {
  const int charId = Char::getOwnChar().charId;
  // Prepares what leaving has to undo: the automatic login that this word turns on and, below, an
  // open panel. The no must leave the player in the world, and the yes must end both.
  ModController::instance().performWord("alogin");
  PanelScreen& panel = PanelScreen::instance();
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  steps(30);
  LoginScreen::instance().switchAccount();
  steps(1);
  tap("Không");
  steps(1);
  EXPECT_TRUE(WorldScreen::isCurrent());
  LoginScreen::instance().switchAccount();
  steps(1);
  tap("Có");
  steps(1);
  EXPECT_TRUE(LoginScreen::isCurrent());
  EXPECT_FALSE(AutoLoginState::current()) << "nobody is brought back";
  steps(30);
  EXPECT_FALSE(panel.isShown);
  for (const char* key : {"down", "down"}) press(key);
  type("Thu");
  steps(1);
  EXPECT_TRUE(isPainted("Thu")) << "the form is the player's";
  // Asks the server's world and not the client. isThere begins as true, so the wait ends only when
  // a lookup has really found no such character.
  const auto hasLeft = [&] {
    bool isThere = true;
    server.with([&](practice::Game& game) { isThere = game.world.find(charId); });
    return !isThere;
  };
  EXPECT_TRUE(waitUntil(hasLeft)) << "for the server, too";
}

TEST_F(LeavingTest, NoCharacterComesBackAsTheGhostOfTheLastOne) {
  const auto toProtect = [] { OptionMenus::instance().logOutToLoginForm(); };
  const auto toGiveUp = [&] {
    LoginScreen::instance().switchAccount();
    steps(1);
    tap("Có");
  };
  // std::function gives the two lambdas a common type. The second way starts where the first
  // ended, on the login form; only the dead state is set anew for it.
  for (const std::function<void()>& leave :
       std::initializer_list<std::function<void()>>{toProtect, toGiveUp}) {
    Char::getOwnChar().state = CharState::Dead;
    leave();
    steps(1);
    EXPECT_TRUE(LoginScreen::isCurrent());
    EXPECT_NE(Char::getOwnChar().state, CharState::Dead);
  }
}

TEST_F(LeavingTest, ACharacterThatTheServerSendsToTheMenuComesBackAlive) {
  constexpr int newPictures = 77;
  for (const practice::Packet& packet : {practice::Packet(ServerCommand::OPEN_SERVER_LIST),
                                         practice::Packet(ServerCommand::RESOURCE, 0).int32(newPictures)}) {
    SCOPED_TRACE(static_cast<int>(packet.command()));
    Char::getOwnChar().state = CharState::Dead;
    Radar::instance().switchToMe();  // over the world
    hear(packet);
    steps(2);
    // Both conditions are needed: the menu can play only over an open session, and a dialog still
    // standing would take the tap meant for the button.
    ASSERT_TRUE(waitUntil(
        [&] { return Session::instance().state() == SessionState::Open && !canvas.currentDialog; }));
    steps(1);
    tap("Chơi mới");
    ASSERT_TRUE(waitUntil([] { return isPainted("Vào game"); }));
    tap("Vào game");
    ASSERT_TRUE(waitUntil([] { return WorldScreen::isCurrent(); }));
    EXPECT_NE(Char::getOwnChar().state, CharState::Dead);
  }
}

TEST_F(LeavingTest, NewGameDataInterruptNoPlay) {
  const int before = countRequests("selectCharacter");
  Radar::instance().switchToMe();
  const std::pair versions(ServerCommand::NOT_MAP, static_cast<int>(NotMapSub::DATA_VERSIONS));
  // Plays the message from the login a second time, in the middle of play. at throws if that
  // message was not heard, so the test cannot pass without it. The unchanged count shows that no
  // character was selected anew.
  hear(versions.first, heard.at(versions));
  settle();
  EXPECT_EQ(countRequests("selectCharacter"), before);
}

TEST_F(LeavingTest, AnotherAccountIsTypedIntoTheForm) {
  // Without the guest flag no question comes up: the form is there at once, and the connection is
  // already closed.
  LoginScreen::shared().guestLogin = false;
  LoginScreen::instance().switchAccount();
  EXPECT_TRUE(LoginScreen::isCurrent());
  EXPECT_EQ(Session::instance().state(), SessionState::Idle);
}

TEST_F(LeavingTest, NothingOfTheWorldStaysBehind) {
  const std::string line = "Hội chợ";
  ConnectionWatch& watch = ConnectionWatch::instance();
  PanelScreen& panel = PanelScreen::instance();
  const auto sheet = [&] {
    panel.open(PanelScreen::TYPE_CHARACTER);
    panel.show();
  };
  // Each entry has a name for the failure message, an action that brings the thing about, and a
  // question whether it is there. Where the action is empty, playing has already brought it.
  const struct {
    const char* what;
    std::function<void()> comes;
    std::function<bool()> isThere;
  } things[] = {
      {"the bag", [] {}, [] { return !Char::getOwnChar().bagItems.empty(); }},
      {"people and NPCs", [] {}, [] { return !MapThings::instance().npcs.empty(); }},
      {"the list of zones", [] { ZonePage::zones().emplace_back(); },
       [] { return !ZonePage::zones().empty(); }},
      {"a call to the clan", [] { ClanBook::instance().hasNews = true; },
       [] { return ClanBook::instance().hasNews; }},
      {"the members of the clan", [] { ClanBook::instance().members.emplace_back(); },
       [] { return !ClanBook::instance().members.empty(); }},
      {"the disciple", [] { Char::getCompanion().maxHp = 9; },
       [] { return Char::getCompanion().maxHp == 9; }},
      {"a letter", [&] { panel.addMessage(std::make_shared<SpeechLine>()); },
       [&] { return !PanelScreen::login().messages.empty(); }},
      {"the innate skill", [&] { PanelScreen::login().intrinsicText = line; },
       [] { return !PanelScreen::login().intrinsicText.empty(); }},
      {"the collection book", [] { Radar::instance().switchToMe(); },
       [] { return ScreenEffects::instance().isCovered; }},
      {"half a chat line", [] { ChatTextField::instance().open(); },
       [] { return ChatTextField::instance().isShown; }},
      {"news", [&] { InfoTicker::info().addInfo(line); },
       [&] { return !InfoTicker::info().bubble.queue.empty(); }},
      {"news over the map", [&] { TopTicker::instance().queue.push_back(line); },
       [] { return !TopTicker::instance().queue.empty(); }},
      {"the name of the map", [&] { NoticeBox::show(line, "", 30); },
       [] { return NoticeBox::instance().stepsLeft > 0; }},
      {"private news", [&] { InfoTicker::chat().addInfo(line); },
       [&] { return !InfoTicker::chat().bubble.queue.empty(); }},
      {"a timed effect",
       [] {
         // Two numbers of two bytes each, high byte first: 5, the icon asked about below, and 60.
         hear(ServerCommand::ICON_TIMER, {0, 5, 0, 60});
       },
       [] { return ItemTimer::hasIconTimer(5); }},
      {"a timed text", [&] { ItemTimer::shared().texts.push_back(std::make_shared<ItemTimer>()); },
       [] { return !ItemTimer::shared().texts.empty(); }},
      {"rain", [] { BgEffect::add(BgEffect::Rain); }, BgEffect::hasRain},
      {"what the clan has said", [] { ClanMessage::insert(std::make_shared<ClanMessage>(), -1, false); },
       [] { return !ClanMessage::shared().board.empty(); }},
      {"the panel", sheet, [&] { return panel.isShown; }},
      {"the tab", [&] { panel.tab = panel.rememberedTab[panel.type] = 1; },
       [&] {
         // Opening the panel is what brings back the tab remembered for its type, so the question
         // has to open it. Before the logout that gives 1; afterwards a remembered tab must be
         // gone, too.
         panel.open(PanelScreen::TYPE_CHARACTER);
         return panel.tab == 1;
       }},
      {"a menu", ModMenu::openModMenu, [&] { return canvas.menu->showing; }},
      {"a talk",
       [] {
         // A second line is queued behind the first, so a logout that closed just the open one
         // would leave another waiting. front needs an NPC on the map, which an earlier entry
         // checks.
         NpcTalk::instance().show("a", MapThings::instance().npcs.front());
         NpcTalk::instance().queue("b", nullptr);
       },
       [] { return NpcTalk::instance().isOpen(); }},
      {"a long text", [] { ServerText::instance().show("a", 0); },
       [] { return ServerText::instance().isOpen(); }},
      {"a battle",
       [] { Scoreboard::instance().battle = std::make_shared<BattleInfo>(false, 1, "a", "b", 1, 60); },
       [] { return Scoreboard::instance().battle != nullptr; }},
      {"an order", [] { RequestService::instance().requestGateChange(); },
       [] { return OpenOrders::instance().isBlocking(); }},
      {"songs on their way", [] { MusicPlayer::instance().musicLoading = true; },
       [] { return MusicPlayer::instance().musicLoading; }},
      {"the automation", [] {}, [] { return ModSettings::instance().automationActive; }},
      {"items that are used at once", [] { ModActions::instance().autoItemReadyAt = 1; },
       [] { return ModActions::instance().autoItemReadyAt == 1; }},
      {"lightning",
       [] {
         EffectLayers::add(
             std::make_shared<EffectSkill>(EffectSkill::Blast, 0, 0, 0, 0, 0, 1, 0, EffectSkill::Targets()));
       },
       [] { return !EffectLayers::instance().screen.empty(); }},
      {"a map on its way", [&] { watch.isLoadingMap = true; }, [&] { return watch.isLoadingMap; }},
  };
  // Everything is brought about first and then cleared by one logout. The check before it keeps a
  // thing that never came from passing as cleared.
  for (const auto& [what, comes, isThere] : things) {
    comes();
    EXPECT_TRUE(isThere()) << what;
  }
  watch.logOut(LoginMenuScreen::instance());
  for (const auto& [what, comes, isThere] : things) EXPECT_FALSE(isThere()) << what;
  Session::instance().isHeld = true;  // the server's greeting opens the menu anew, and clears the keys
  // A new talk has one line, so a single return must end it. Had "b" outlived the logout in the
  // queue, return would lead on to it and the talk would still be open.
  NpcTalk::instance().show("c", nullptr);
  steps(12);
  press("return");
  EXPECT_FALSE(NpcTalk::instance().isOpen()) << "nothing waits behind it";
}
