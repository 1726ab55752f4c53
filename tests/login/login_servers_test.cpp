/*
 * Drives the client against two practice servers on this machine and checks where a login goes,
 * which server stays selected, which account is kept and what the player sees when connections
 * break. The fixture puts both servers into the list, finishes the picture download from the first
 * and leaves the client at its menu, so the tests begin from there. A test lets a server speak
 * through its connection with sendToAll, or hands a packet straight to the client with hear. It
 * then steps the client until a server has received a named request or a text is painted. Servers
 * count requests from their start, so a later round must ask for a higher count.
 */
#include <thread>

#include "automation/mod_settings.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "engine/files.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/known_servers.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/login_test.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/server_list_screen.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/message_dispatcher.h"
#include "net/session/second_session.h"
#include "play/world_screen.h"
#include "texts/text_table.h"

namespace {

// Two servers in the list; the client has downloaded the pictures of the first one and stands at its menu.
struct LoginServersTest : LoginTest {
  LoginServersTest() {
    // Only cloud needs this here. Without the account, a login that is sent on to cloud could not
    // get as far as the characters there.
    cloud.with([&](practice::Game& game) { game.accounts.add(own.username, own.password); });
    ServerList::instance().parseServerList(entry("Gió", wind) + "," + entry("Mây", cloud) + ",0,0");
    download();
  }

  static std::string entry(const std::string& name, const practice::Server& server) {
    return name + ":127.0.0.1:" + std::to_string(server.port()) + ":0";
  }
  // The assertions stand in a void function because a fatal one returns from where it is, which a
  // constructor does not allow. If one fails during construction, googletest does not run the test
  // body at all.
  void download() {
    ASSERT_TRUE(waitUntil(isGreeted));
    press("return");
    ASSERT_TRUE(waitUntil([] { return LoginMenuScreen::page() == LoginMenuScreen::Page::Menu; }));
    steps(1);
  }
  // While the client connects, a dialog takes the taps: then the player taps again.
  void choose(const std::string& from, const std::string& to) {
    // The condition acts as well as asks: each round taps the button again while it is painted,
    // until the wanted entry shows. The entry itself is tapped once, after the loop.
    ASSERT_TRUE(waitUntil([&] {
      if (const std::string button = "Máy chủ: " + from; isPainted(button)) tap(button);
      return isPainted(to);
    }));
    tap(to);
  }
  // Saves the account for the server selected at this moment, then plays. It returns before the
  // server has the login, so a test that depends on the login must wait for it with hears.
  void logIn() {
    SavedAccount::save(own);
    LoginScreen::instance().switchToMe();
    LoginScreen::instance().play();
  }
  void logInForGood() {
    logIn();
    // Automatic login begins after a login that has got as far as choosing a character. The server
    // has therefore counted one login already, and a return to it is seen as the second.
    ASSERT_TRUE(hears(wind, "selectCharacter"));
    AutoLoginState::begin();
  }
  // Of everything that the client has sent to it until now.
  static bool hasHeardALogin(practice::Server& server) {
    // Serves as a marker: it is sent after everything else, so once it has arrived, an earlier
    // login on this connection has arrived too. That is why the next wait can take 0 milliseconds
    // and still give a firm no.
    RequestService::instance().canvasInt37(0);
    EXPECT_TRUE(server.waitFor("canvasInt37"));
    return server.waitFor("login", 1, std::chrono::milliseconds(0));
  }

  const std::string& nothingSaved = TextTable::instance().nothingSaved;
  // The ampersand belongs to wind alone, which is another name for the server of the base class.
  // cloud is a server object of its own that lives as long as the fixture.
  practice::Server &wind = server, cloud;
};

}  // namespace

TEST_F(LoginServersTest, NobodyIsSentOnBeforeALogin) {
  // With an account saved and a valid place 1 in the list, the missing login is the one thing that
  // can hold the redirect back.
  SavedAccount::save(own);
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(1));
  steps(1);
  EXPECT_FALSE(LoginMenuScreen::isRedirecting());
  EXPECT_NE(Session::instance().state(), SessionState::Idle);
}

TEST_F(LoginServersTest, AServerCannotPassForAnotherOne) {
  // The client opens two connections to a server and sends this on both, so one full connect
  // counts 2 and the reconnect after the logout brings it to 4.
  ASSERT_TRUE(hears(wind, "setClientType", 2));  // on both connections
  logIn();
  ASSERT_TRUE(hears(wind, "login"));
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  ASSERT_TRUE(hears(wind, "setClientType", 4));  // for the second time
  // The reply shows that the client has worked through what wind sent before the ping. Without
  // this wait, the greeting could rebuild the menu in the middle of the taps that follow.
  wind.sendToAll(practice::Packet(ServerCommand::PING_A));
  ASSERT_TRUE(hears(wind, "pingReplyA"));  // and so the greeting, which builds the menu anew
  choose("Gió", "Mây");
  ASSERT_TRUE(hears(cloud, "setClientType"));
  // cloud is selected now, and this list puts wind's address under cloud's name. The account was
  // saved for wind, so RELOGIN must not carry it to cloud on the strength of that claim.
  hear(practice::Packet(ServerCommand::SERVER_LINK, 2).text(entry("Mây", wind) + ",0,0"));
  hear(practice::Packet(ServerCommand::RELOGIN, 1));
  EXPECT_FALSE(hasHeardALogin(cloud));
}

TEST_F(LoginServersTest, ARedirectLogsInAtTheOtherServer) {
  int logins = 0;
  for (const int delay : {0, 1500}) {  // until it answers: the login may be faster
    SCOPED_TRACE(delay);
    wind.with([](practice::Game& game) { game.manners.redirectTo = 1; });
    cloud.delay = delay;
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    // The redirect of the first round has moved the selection to place 1. It has to go back to
    // wind, or the second round would log in at cloud directly and test no redirect.
    ServerList::instance().selectedServer = 0;
    LoginMenuScreen::selectServer();
    logIn();
    // cloud keeps its count over both rounds, so the first waits for login 1 and the second for
    // login 2.
    ASSERT_TRUE(hears(cloud, "login", ++logins));
    ASSERT_TRUE(waitUntil([] { return isPainted("Tạo mới"); }));
    EXPECT_EQ(cloud.requests().front().name, "setClientType") << "a server answers that with its menu";
    // cloud does not listen on port 1. If following the redirect had recorded cloud's real address
    // for the name, this other address would no longer be accepted.
    EXPECT_TRUE(KnownServers::isAt("Mây", "127.0.0.1:1")) << "a new name: it may be another one's";
  }
}

TEST_F(LoginServersTest, AServerSendsThePlayerOnIntoItsNewList) {
  // Unanswered, the login leaves the client waiting, so the list and the redirect reach it in the
  // order chosen below.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  int rounds = 0;
  for (const bool isGreeting : {true, false}) {
    SCOPED_TRACE(isGreeting ? "told with the greeting" : "told after the login");
    rounds++;
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    // Puts the short list back, in which place 2 does not exist. The second round would otherwise
    // start with the longer list of the first and prove nothing.
    ServerList::instance().parseServerList(entry("Gió", wind) + ",Xa:127.0.0.1:9:0,0,0");
    ASSERT_TRUE(waitUntil([] { return session() == SessionState::Open; }));
    const auto tellList = [&] {
      RequestService::instance().canvasInt37(0);
      // The marker must come from the connection of this round, hence count 1, then 2. After it,
      // sendToAll reaches the connection that the client uses now.
      ASSERT_TRUE(hears(wind, "canvasInt37", rounds));
      const std::string list = entry("Gió", wind) + ",Xa:127.0.0.1:9:0," + entry("Mây", cloud) + ",0,0";
      wind.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(list));
    };
    if (isGreeting) tellList();
    logIn();
    ASSERT_TRUE(hears(wind, "login", rounds));
    if (!isGreeting) tellList();
    // Place 2 exists in the new list alone: Gió is 0, Xa is 1 and Mây is 2. Reaching cloud proves
    // that the list was in force when the redirect was followed, even where it came before the
    // login.
    wind.sendToAll(practice::Packet(ServerCommand::SWITCH_SERVER).byte(2));
    EXPECT_TRUE(hears(cloud, "login", rounds));
  }
}

TEST_F(LoginServersTest, ALoginFromTheMenuLeadsToTheCharacters) {
  // The fixture has not logged in, so RELOGIN has just this saved account to work with. The wait
  // for selectCharacter covers the whole way through login and game data.
  SavedAccount::save(own);
  markSent();
  hear(practice::Packet(ServerCommand::RELOGIN, 1));
  EXPECT_TRUE(hears(wind, "selectCharacter"));
}

TEST_F(LoginServersTest, ARedirectWithoutAnAccountThereEndsAtTheMenu) {
  wind.with([](practice::Game& game) { game.manners.redirectTo = 1; });
  tap("Chơi mới");
  // wind's menu shows "Chơi mới" too, so the arrival at cloud must be awaited first. Otherwise the
  // next check could pass on the menu that the client is about to leave.
  ASSERT_TRUE(hears(cloud, "setClientType"));
  EXPECT_TRUE(waitUntil([] { return isPainted("Chơi mới"); }));
  EXPECT_FALSE(hasHeardALogin(cloud));
}

TEST_F(LoginServersTest, AQuickPlayerIsNotSentToAStrangerInAnothersPlace) {
  // A quick player's name is kept for the selected server, so the selection goes to place 1 for
  // the saving and then back to wind for the play.
  ServerList::instance().selectedServer = 1;
  SavedAccount::saveGuest("khach9");  // at the server that stood there before
  ServerList::instance().selectedServer = 0;
  tap("Chơi mới");
  ASSERT_TRUE(hears(wind, "login"));
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(1));
  ASSERT_TRUE(waitUntil([] { return !LoginMenuScreen::isRedirecting(); }));
  EXPECT_FALSE(hasHeardALogin(cloud));
  // The selection now stands at place 1, so this reads the name kept for that place. It is neither
  // sent to the server there nor lost.
  EXPECT_EQ(SavedAccount::guest(), "khach9");
}

TEST_F(LoginServersTest, AutomaticLoginFollowsAServerThatMoves) {
  logInForGood();
  // The name stays and the port becomes cloud's. Automatic login has to follow the name to its new
  // address after the hang-up, not return to the old port.
  hear(practice::Packet(ServerCommand::SERVER_LINK, 2).text(entry("Gió", cloud) + ",0,0"));
  wind.hangUp();
  EXPECT_TRUE(waitUntil([&] {
    AutoLoginState::current()->armedAt = 0;  // each screen has stood long enough
    // A wait of 1 millisecond merely looks: the client must get its frames between two looks, or
    // it would not come to send the login.
    return cloud.waitFor("login", 1, std::chrono::milliseconds(1));
  }));
}

TEST_F(LoginServersTest, AutomaticLoginOutlastsAMaintenance) {
  logInForGood();
  // The door changes before the hang-up. In the other order the client could be back and logged in
  // before the maintenance begins.
  wind.door = practice::Server::Door::emptyKey;  // as good as none
  wind.hangUp();
  ASSERT_TRUE(waitUntil([&] { return isMenuCurrent() && session() != SessionState::Open; }));
  // In the first round the player closes the message, in the second nobody does and it has to go
  // by itself. Automatic login must outlive both.
  for (const bool isClosed : {true, false}) {  // by the player
    canvas.startOKDlg("Bảo trì");
    if (isClosed) press("return");
    EXPECT_TRUE(waitUntil([] { return !isPainted("Bảo trì"); }));
    ASSERT_TRUE(AutoLoginState::current());
  }
  wind.door = practice::Server::Door::open;
  EXPECT_TRUE(waitUntil([&] {
    AutoLoginState::current()->armedAt = 0;
    // Login 1 came from logInForGood, so the second is the one sent after the maintenance.
    return wind.waitFor("login", 2, std::chrono::milliseconds(1));
  }));
}

TEST_F(LoginServersTest, AutomaticLoginWaitsForNoAnswerAtTheCharacters) {
  logInForGood();
  ASSERT_TRUE(waitUntil([] { return isPainted("Tạo mới"); }));
  // This question is left unanswered to the end. The loss of the connection beneath it must still
  // lead to a new login.
  canvas.startYesNoDlg("Còn đó không?", [] {});
  steps(1);
  ASSERT_TRUE(isPainted("Còn đó không?"));
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  wind.hangUp();
  EXPECT_TRUE(waitUntil([&] {
    AutoLoginState::current()->armedAt = 0;  // each screen has stood long enough
    return wind.waitFor("login", 2, std::chrono::milliseconds(1));
  }));
}

TEST_F(LoginServersTest, TheEndOfAServerLeavesTheListOfServersOpen) {
  ModSettings::instance().autoLogin = true;
  // The second value tells which connection is meant: true for the main one, false for the second
  // one, as in the tests below that lose just the second.
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  ServerListScreen::showServerList();  // by a tap in the same moment
  // Long enough for an automatic login to get in the way. The idle session below shows that no
  // attempt was started behind the open list.
  steps(50);
  EXPECT_TRUE(isPainted("Mây"));
  EXPECT_FALSE(canvas.currentDialog);
  EXPECT_EQ(session(), SessionState::Idle);
}

TEST_F(LoginServersTest, AutomaticLoginEndsWithTheChoiceOfAnotherServer) {
  logInForGood();
  // A server that hangs up on newcomers keeps automatic login trying, so its "Hủy" button stays to
  // be tapped.
  wind.door = practice::Server::Door::hangsUp;
  wind.hangUp();
  ASSERT_TRUE(waitUntil([] { return isPainted("Hủy"); }));
  tap("Hủy");
  choose("Gió", "Mây");
  ASSERT_TRUE(hears(cloud, "setClientType"));
  EXPECT_FALSE(AutoLoginState::current());
  EXPECT_FALSE(hasHeardALogin(cloud));
  const std::string play = "Chơi TK: " + own.username;
  // A dialog would take the tap, so it is not enough that the button is painted. The login that
  // follows shows that the choice ended automatic login and not the player's own way in.
  ASSERT_TRUE(waitUntil([&] { return isPainted(play) && !canvas.currentDialog; }));
  tap(play);
  EXPECT_TRUE(hears(cloud, "login"));
}

TEST_F(LoginServersTest, WhatAServerHasSaidEndsWithTheNextConnection) {
  cloud.door = practice::Server::Door::withoutSecond;
  wind.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(entry("Mưa", wind) + ",0,0"));
  // No frame runs during this sleep: the list has reached the client but is not handled yet when
  // the session closes. If it outlived the close, the selected name would come from a list that
  // holds just Mưa.
  std::this_thread::sleep_for(std::chrono::milliseconds(60));  // between two frames
  Session::instance().close();
  ServerList::instance().selectedServer = 1;
  ConnectionWatch::instance().connect();
  // Checked before a frame runs: connecting must drop the old server's second connection at once.
  // cloud offers none, so nothing would replace it.
  EXPECT_EQ(SecondSession::instance().state(), SessionState::Idle);
  ASSERT_TRUE(hears(cloud, "setClientType"));
  EXPECT_EQ(ServerList::instance().selectedName(), "Mây");
}

TEST_F(LoginServersTest, AnotherProgramsAccountIsNotTakenOver) {
  logIn();
  // Overwrites the shared records as another program would. The account used at this server must
  // still win, both when loaded and in the login after RELOGIN.
  RecordStore::saveString("acc", "Binh");
  RecordStore::saveSecret("pass", "Xy9");
  EXPECT_EQ(SavedAccount::load(), own);
  hear(practice::Packet(ServerCommand::RELOGIN, 1));
  ASSERT_TRUE(hears(wind, "login", 2));
  EXPECT_EQ(wind.last("login").text("account"), own.username);
}

TEST_F(LoginServersTest, APasswordIsReadOnlyWithItsAccount) {
  // Name and password are two separate records, so one can be changed without the other. This is
  // how a password could come to stand beside a name it does not belong to.
  const auto store = [](const Account& account) {
    RecordStore::saveStringSecond("acc", account.username);
    RecordStore::saveStringSecond("pass", account.password);
  };
  const auto load = [] { return ClientTab::instance().forShown(SavedAccount::load); };
  // Opens the second client while the records hold its own account, gives it 12 frames to start,
  // then replaces both. The running client knows its name, while the stored password is now
  // Binh's.
  const auto start = [&] {
    store(own);
    ClientTab::instance().openSecond();
    constexpr int untilItIsThere = 12;
    steps(untilItIsThere);
    store({"Binh", "Xy9"});  // by another program
  };
  start();
  // The name stays and the password comes back empty: "Xy9" belongs to Binh and must not be paired
  // with this name.
  EXPECT_EQ(load(), (Account{own.username, ""}));
  store(own);
  EXPECT_EQ(load(), own);

  ClientTab::instance().closeSecond();
  steps(1);
  start();
  // The entries have the form name$password and are parted by "|". The pass record still holds
  // Binh's password, so the right one can come from the second entry here alone.
  RecordStore::saveStringSecond("accManager", "Binh$Xy9|" + own.username + "$" + own.password);
  EXPECT_EQ(load(), own) << "the list of accounts knows it, too";
}

TEST_F(LoginServersTest, AQuickPlayerLeavesAnotherProgramsAccountAlone) {
  RecordStore::saveString("acc", "Binh");
  RecordStore::saveSecret("pass", "Xy9");
  tap("Chơi mới");
  ASSERT_TRUE(hears(wind, "login"));
  EXPECT_EQ(wind.last("login").number("kind"), 1) << "of a quick player";
  // Waits until the login has been accepted, so that the next check looks at the record after the
  // point where an account might be written.
  ASSERT_TRUE(hears(wind, "selectCharacter"));
  EXPECT_EQ(RecordStore::loadString("acc"), "Binh");
}

TEST_F(LoginServersTest, ALateRegistrationKeepsTheQuickCharacter) {
  // Neither request gets an answer from the server, so the test can deliver both results itself,
  // late and in a chosen order.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"registerAccount", "login"}; });
  const Account made = {"moi@vantaro.vn", "Xy12345"};
  SavedAccount::saveGuest("khach1");
  registerAccount(made);
  ASSERT_TRUE(hears(wind, "registerAccount"));
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Chờ chút"));  // and the form is gone
  steps(1);
  press("return");
  tap("Chơi mới");
  ASSERT_TRUE(hears(wind, "login"));
  WorldScreen::instance().switchToMe();
  hear(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  EXPECT_EQ(SavedAccount::load(), made);
  EXPECT_EQ(SavedAccount::guest(), "") << "its character has moved";
  EXPECT_FALSE(wind.waitFor("login", 2, std::chrono::milliseconds(50))) << "in the middle of the world";
  // Stands for the answer to the quick player's login, which arrives after the registration.
  // Accepting that login must not write the quick player over the account just made.
  hear(practice::Packet(ServerCommand::NOT_MAP, NotMapSub::DATA_VERSIONS).int32(0).byte(0).byte(0));
  EXPECT_EQ(SavedAccount::load(), made) << "though the quick player's login is accepted";

  // The result above has used up the registration. A second result, with no request behind it,
  // must not take the quick player's name away.
  SavedAccount::clear();
  SavedAccount::saveGuest("khach1");
  hear(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  EXPECT_EQ(SavedAccount::guest(), "khach1") << "nobody has asked for another account";
}

TEST_F(LoginServersTest, ARedirectToASilentServerIsGivenUp) {
  logIn();
  ASSERT_TRUE(hears(wind, "login"));
  // Must come before the redirect, or the client could get through to cloud first.
  cloud.door = practice::Server::Door::hangsUp;
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(1));
  EXPECT_TRUE(waitUntil([] { return isPainted("Máy chủ tắt hoặc mất sóng"); }));
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(0));
  ConnectionWatch::instance().waitCheckTime = 0;  // half a minute later
  steps(2);
  EXPECT_FALSE(LoginMenuScreen::isRedirecting());
}

TEST_F(LoginServersTest, ServersThatSendThePlayerRoundAndRoundLoseHim) {
  for (practice::Server* const each : {&wind, &cloud}) {
    each->with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  }
  logIn();
  // Tells whether the client follows: true if the redirect was taken up, false if it was refused.
  // It does not wait for the arrival.
  const auto sendOn = [](int server) {
    hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(server));
    return LoginMenuScreen::isRedirecting();
  };
  EXPECT_TRUE(sendOn(0));
  // Starts the count anew, so the redirect above does not count towards the limit below.
  SelectCharScr::instance().switchToMe();  // whoever has arrived may be sent on as often again
  // Five redirects in a row are followed and the sixth, back to 0, is refused. Each must have
  // ended before the next is sent. The last one followed led to place 1, so Mây stays selected.
  for (const int server : {1, 0, 1, 0, 1}) {
    EXPECT_TRUE(sendOn(server));
    ASSERT_TRUE(waitUntil([] { return !LoginMenuScreen::isRedirecting(); }));
  }
  EXPECT_FALSE(sendOn(0));
  EXPECT_EQ(ServerList::instance().selectedName(), "Mây");
  ASSERT_TRUE(
      waitUntil([&] { return session() == SessionState::Open && isPainted("Chơi TK: " + own.username); }));
  tap("Chơi TK: " + own.username);
  EXPECT_TRUE(sendOn(0)) << "the count begins anew";
}

TEST_F(LoginServersTest, GameDataMayTakeTheirTimeButNotStop) {
  wind.with([](practice::Game& game) { game.manners.unanswered = {"requestMapData"}; });
  logIn();
  ASSERT_TRUE(hears(wind, "requestMapData"));
  // Three times 15 seconds make 45, longer than the 31 seconds of silence that end the wait below.
  // A message in each pause must therefore start the time anew.
  for (int i = 1; i <= 3; i++) {
    engine::skipTime(15'000);
    wind.sendToAll(practice::Packet(ServerCommand::PING_A));
    ASSERT_TRUE(hears(wind, "pingReplyA", i));
  }
  EXPECT_TRUE(ConnectionWatch::instance().isWaiting() && LoginScreen::isCurrent());
  engine::skipTime(31'000);
  steps(3);
  EXPECT_TRUE(isMenuCurrent());
}

TEST_F(LoginServersTest, WhatALeftServerHasSaidIsForgotten) {
  wind.sendToAll(practice::Packet(ServerCommand::CHAR_LIST).byte(0));
  // The list of characters lies unhandled when the client leaves. Handled afterwards, it would
  // open the characters in place of cloud's menu.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));  // between two frames
  ServerList::instance().selectedServer = 1;
  LoginMenuScreen::selectServer();
  ASSERT_TRUE(hears(cloud, "setClientType"));
  EXPECT_TRUE(isMenuCurrent());
}

TEST_F(LoginServersTest, TheListOfALeftServerIsForgotten) {
  cloud.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  SavedAccount::save(own);
  wind.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(entry("Mưa", wind) + ",0,0"));
  // Here the client has handled the list before it leaves, and holds it back until a login. The
  // login that follows is at cloud, so it must not bring wind's list into force.
  wind.sendToAll(practice::Packet(ServerCommand::PING_A));
  ASSERT_TRUE(hears(wind, "pingReplyA"));
  choose("Gió", "Mây");
  ASSERT_TRUE(hears(cloud, "setClientType"));
  logIn();
  ASSERT_TRUE(hears(cloud, "login"));
  steps(2);
  EXPECT_EQ(ServerList::instance().selectedName(), "Mây");
}

TEST_F(LoginServersTest, WhatALeftServerWasNotToldIsForgotten) {
  wind.door = practice::Server::Door::silent;
  Session::instance().close();
  steps(3);  // the next attempt is taken at once
  // The login cannot go out before the key is there, so it is still pending when the player turns
  // to cloud. It belongs to wind and must be dropped, not sent over the next connection.
  logIn();   // waits for the server's key
  ServerList::instance().selectedServer = 1;
  LoginMenuScreen::showLoginMenu();
  LoginMenuScreen::selectServer();
  ASSERT_TRUE(hears(cloud, "setClientType"));
  EXPECT_FALSE(hasHeardALogin(cloud));
}

TEST_F(LoginServersTest, EachServersDataComeFromItselfAndBeforeALogin) {
  const std::string pictures = dataFolder() + "/pictures";
  // Gives this server pictures of its own, so its version is not that of the pictures already
  // downloaded from wind.
  engine::makeFolder(pictures + "/x2/img");
  engine::writeFile(pictures + "/x2/img/Big0.png", Bytes{1, 2, 3});
  practice::Server rain({.resources = pictures});
  int version = 0;
  rain.with([&](practice::Game& game) { version = game.pictures.downloadVersion(2); });
  ServerList::instance().parseServerList(entry("Gió", wind) + "," + entry("Mưa", rain) + ",0,0");
  logIn();
  ASSERT_TRUE(hears(wind, "login"));
  rain.door = practice::Server::Door::emptyKey;  // a failed attempt, however late its end is noticed
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(1));
  constexpr int usualLogin = 100, slowAnswer = 10, most = 500;
  // At 20 milliseconds a step, 500 steps allow about 10 seconds. The door opens at step 100, and
  // the session is held for steps 100 to 109. A redirect that ends sooner leaves the loop.
  for (int i = 0; i < most && LoginMenuScreen::isRedirecting(); i++) {
    if (i == usualLogin) rain.door = practice::Server::Door::open;  // only the third attempt gets through
    Session::instance().isHeld = i >= usualLogin && i < usualLogin + slowAnswer;
    steps(1);
    // As in play, so that the server has its second.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  EXPECT_FALSE(hasHeardALogin(rain));
  download();
  EXPECT_EQ(RecordStore::loadString("ResVersion"), std::to_string(version));
}

TEST_F(LoginServersTest, WhoeverIsSentToAKnownNameElsewhereGetsItsPicturesFirst) {
  // The name is known at another address than the one cloud has here. The server behind the
  // redirect therefore counts as a stranger, and the pictures come before the login.
  KnownServers::remember("Mây", "127.0.0.1:1");
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  logIn();
  ASSERT_TRUE(hears(wind, "login"));
  RecordStore::saveString("ResVersion", "7");  // which nobody else has
  hear(practice::Packet(ServerCommand::SWITCH_SERVER).byte(1));
  // Stops at whichever screen comes first, so that a login that goes ahead shows up at once as a
  // failure below and not as a long wait.
  EXPECT_TRUE(waitUntil([] { return isGreeted() || SelectCharScr::isCurrent() || isPainted("Tạo mới"); }));
  EXPECT_TRUE(isGreeted());
}

TEST_F(LoginServersTest, TheLoginFormStaysWithoutASecondConnection) {
  LoginScreen::instance().switchToMe();
  ConnectionWatch::instance().handle({ConnectionEvent::Failed, false});
  steps(2);
  EXPECT_TRUE(LoginScreen::isCurrent());
}

TEST_F(LoginServersTest, ADownloadThatLosesItsConnectionIsOfferedAgain) {
  // The request for pictures stays unanswered, so the download is still open when its connection
  // is lost.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"requestResource"}; });
  RequestService::instance().resourceViaMainSession = true;  // as the one before
  ASSERT_TRUE(waitUntil([] { return SecondSession::instance().isLoginSent(); }));
  hear(practice::Packet(ServerCommand::RESOURCE, 0).int32(9));
  press("return");
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, false});
  steps(2);
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::DownloadPrompt);
  RecordStore::deleteRecord("ResVersion");  // as the download has
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  ASSERT_TRUE(waitUntil(isGreeted)) << "by the next connection, too";

  // These two messages begin a download and leave it unfinished. This time the main connection
  // goes, so the player is first told about the server and offered the download again later.
  press("return");
  EngineTest::hear(ServerCommand::RESOURCE, {1, 0, 2});
  EngineTest::hear(ServerCommand::RESOURCE, {2, 0, 1, 'a', 0, 0, 0, 1, 7});
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  steps(2);
  EXPECT_TRUE(isPainted(TextTable::instance().serverDownOrNoSignal));
  press("return");
  wind.with([](practice::Game& game) { game.manners.unanswered.clear(); });
  download();
  // The record was deleted above, so its presence shows that the new download ran to its end.
  EXPECT_TRUE(RecordStore::loadString("ResVersion")) << "and half a set does no harm";
}

TEST_F(LoginServersTest, WhatTheSecondConnectionOwedIsAskedForAgain) {
  wind.with([](practice::Game& game) { game.manners.unanswered = {"requestDecorationImage"}; });
  ASSERT_TRUE(waitUntil([] { return SecondSession::instance().isLoginSent(); }));
  RequestService::instance().requestDecorationImage(5);
  // With the record gone, its return proves that the game data were answered. That request is then
  // settled, while the one for the image is still owed.
  RecordStore::deleteRecord("VT_skill");
  GameDataHandshake::instance().expect(GameDataHandshake::General);
  RequestService::instance().requestGameData();
  ASSERT_TRUE(waitUntil([] { return RecordStore::loadBytes("VT_skill").has_value(); })) << "this is answered";
  // Closing by hand does not replace the report of the loss, so the test delivers that itself.
  // What was owed must be asked for once more, what was answered must not.
  SecondSession::instance().close();
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, false});
  EXPECT_TRUE(hears(wind, "requestDecorationImage", 2));
  EXPECT_FALSE(wind.waitFor("requestGameData", 3, std::chrono::milliseconds(20)));
}

TEST_F(LoginServersTest, ItemsThatBreakOffAreAskedForAgain) {
  ASSERT_TRUE(waitUntil([] { return SecondSession::instance().isLoginSent(); }));
  wind.with([](practice::Game& game) { game.manners.unanswered = {"requestItemData"}; });
  logIn();
  ASSERT_TRUE(hears(wind, "requestItemData"));
  // Runs the given work for those visitors of wind that came over the second connection, and
  // leaves the main connection alone.
  const auto onSecond = [&](const std::function<void(practice::Visitor&)>& work) {
    wind.with([&](practice::Game& game) {
      for (auto& visitor : game.visitors)
        if (visitor->connection->kind == practice::Connection::Kind::second) work(*visitor);
    });
  };
  // Sends the first block of items and no more, so the client has saved one part and still waits
  // for the rest when the connection closes.
  onSecond([](practice::Visitor& visitor) { visitor.send(visitor.game.blocks.messages("item").front()); });
  ASSERT_TRUE(waitUntil([] { return RecordStore::loadBytes("VTitem0").has_value(); }));
  // Must precede the close, or the repeated request would stay unanswered as well and the login
  // would not reach the characters.
  wind.with([](practice::Game& game) { game.manners.unanswered.clear(); });
  onSecond([](practice::Visitor& visitor) { visitor.connection->close(); });
  EXPECT_TRUE(hears(wind, "selectCharacter"));
}

TEST_F(LoginServersTest, ALossDuringAnAttemptLeavesNoWaitingDialog) {
  ModSettings::instance().autoLogin = true;
  // The loss is reported while wind still accepts connections, so the new attempt can succeed. A
  // waiting dialog left over from the loss would stand in its way.
  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  steps(2);
  EXPECT_TRUE(waitUntil([] { return session() == SessionState::Open; }));
}

TEST_F(LoginServersTest, AQuickPlayerHearsOfAFullDiskBeforeThereIsACharacter) {
  const std::string address = "127.0.0.1%3A" + std::to_string(wind.port());
  for (const std::string& of : {std::string("Gi%C3%B3"), address}) {
    // A folder where the record's file should be makes the write fail. The quick player is stored
    // under the server's name and under its address, both percent-encoded ("%3A" is a colon), so
    // both places are blocked.
    std::filesystem::create_directory(dataFolder() + "/userAo%3A" + of);  // as good as a full disk
  }
  tap("Chơi mới");
  ASSERT_TRUE(waitUntil([&] { return isPainted(nothingSaved + " " + dataFolder()); }));
  EXPECT_FALSE(isPainted("Xin chờ")) << "over it";
  // The player has to read first that nothing can be saved. The login goes out once the message is
  // closed, not behind it.
  EXPECT_FALSE(hasHeardALogin(wind));
  press("return");
  ASSERT_TRUE(hears(wind, "login"));
  EXPECT_EQ(wind.last("login").number("kind"), 1) << "of a quick player";
  EXPECT_NE(SavedAccount::guest(), "") << "for this run";
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  ASSERT_TRUE(waitUntil([] { return session() == SessionState::Open && isPainted("Chơi mới"); }));
  tap("Chơi mới");
  ASSERT_TRUE(hears(wind, "login", 2));
  EXPECT_EQ(wind.last("login").number("kind"), 1);
}

TEST_F(LoginServersTest, AQuickAccountBelongsToItsServer) {
  cloud.with([](practice::Game& game) { game.accounts.addGuest(); });  // so the next one has another name
  // Uses EXPECT throughout: the lambda returns a string, and an ASSERT can leave only a function
  // that returns nothing. The count is that of the given server, so the second game at wind waits
  // for its login 2.
  const auto play = [&](practice::Server& at, int count) {
    ServerList::instance().selectedServer = &at == &wind ? 0 : 1;
    LoginMenuScreen::selectServer();
    EXPECT_TRUE(waitUntil([] { return session() == SessionState::Open && isPainted("Chơi mới"); }));
    tap("Chơi mới");
    EXPECT_TRUE(hears(at, "login", count));
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    return at.last("login").text("account");
  };
  const std::string first = play(wind, 1);
  EXPECT_NE(play(cloud, 1), first);
  EXPECT_EQ(play(wind, 2), first);
}

TEST_F(LoginServersTest, ARefusalAtTheCharactersCanBeRead) {
  wind.with([](practice::Game& game) { game.manners.unanswered = {"selectCharacter"}; });
  // Fills the list of characters by hand, so the screen can be used without a login before it.
  SelectCharScr::shared().roster = {CharSummary()};
  SelectCharScr::showCharSelect();
  SelectCharScr::showCharList(1);
  steps(1);
  tap("Vào game");
  ASSERT_TRUE(hears(wind, "selectCharacter"));
  ASSERT_TRUE(isPainted("Xin chờ"));
  wind.sendToAll(practice::Packet(ServerCommand::SERVER_DIALOG).text("Đang bảo trì"));
  EXPECT_TRUE(waitUntil([] { return isPainted("Đang bảo trì"); }));
  EXPECT_FALSE(isPainted("Xin chờ")) << "over it";
  press("return");

  // That the same button sends a second request shows that closing the refusal has also ended the
  // wait for the first answer.
  tap("Vào game");
  ASSERT_TRUE(hears(wind, "selectCharacter", 2));
  hear(practice::Packet(ServerCommand::NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(1));
  steps(1);
  EXPECT_TRUE(isPainted(TextTable::instance().renameCharacter));
  steps(30);  // the time to see it
  type("Gió");
  press("return");
  ASSERT_TRUE(hears(wind, "sendRename"));
  wind.sendToAll(practice::Packet(ServerCommand::SERVER_DIALOG).text("Tên đã có"));
  EXPECT_TRUE(waitUntil([] { return isPainted("Tên đã có"); }));
}

TEST_F(LoginServersTest, ATypedAccountHoldsForARunOnAFullDisk) {
  // A folder in place of the record's file makes saving the account fail, so the account can only
  // be kept in memory.
  std::filesystem::create_directory(dataFolder() + "/acc");
  LoginScreen::shared().guestLogin = true;  // of a quick game before
  tap("Đổi tài khoản");
  std::vector<engine::InputEvent> typed;  // quickly
  // Each text follows a tab, which moves to the next field: the first tab leads to the password
  // and the second round to the name. All four events go into a single step.
  for (const std::string& text : {own.password, own.username}) {
    typed.push_back({engine::InputEvent::Kind::keyDown, "tab"});
    typed.emplace_back(engine::InputEvent::Kind::text).text = text;
  }
  engine::stepProgram(program, 0, typed);
  steps(3);
  tap("OK");
  steps(1);
  ASSERT_TRUE(isPainted(nothingSaved + " " + dataFolder()));
  press("return");
  tap("Chơi TK: " + own.username);
  EXPECT_TRUE(hears(wind, "login"));
  EXPECT_EQ(SavedAccount::load(), own);
}

TEST_F(LoginServersTest, AMessageThatAsksForARestartClosesWhereTheClientStays) {
  GameApp::instance().typeForServer = 6;
  GameApp::instance().askForRestart(nothingSaved);
  steps(1);
  press("return");
  EXPECT_FALSE(isPainted(nothingSaved));
}

// The login form and the characters still lie under the waiting picture.
TEST_F(LoginServersTest, WhoeverWaitsTapsNothingUnseen) {
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login", "selectCharacter"}; });
  constexpr int aMoment = 27;
  logIn();
  tapAgain(aMoment);
  EXPECT_TRUE(LoginScreen::isCurrent());

  SelectCharScr::shared().roster = {CharSummary()};
  SelectCharScr::showCharSelect();
  SelectCharScr::showCharList(1);
  steps(1);
  tap("Vào game");
  tapAgain(aMoment);
  EXPECT_TRUE(hears(wind, "selectCharacter"));
  // The marker follows whatever the second tap may have sent. Once it has arrived, a second
  // selectCharacter would be there too, and 0 milliseconds are enough to rule it out.
  RequestService::instance().canvasInt37(0);
  ASSERT_TRUE(hears(wind, "canvasInt37"));
  EXPECT_FALSE(wind.waitFor("selectCharacter", 2, std::chrono::milliseconds(0))) << "of a double click";
}

TEST_F(LoginServersTest, DamagedDataAreToldWhileThePlayerWaits) {
  // The unanswered login keeps the waiting dialog up, and no good data arrive in between. The
  // error must take the dialog's place, not lie beneath it.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login", "requestGameData"}; });
  logIn();
  for (int i = 0; i < 2; i++) EngineTest::hear(ServerCommand::GAME_DATA, {1});
  steps(1);
  EXPECT_TRUE(isPainted(TextTable::instance().errorRestart));
  EXPECT_FALSE(isPainted("Xin chờ")) << "over it";
}

// Whoever is only looked at may greet, and nothing else.
TEST_F(LoginServersTest, AServerHasNoSayBeforeALogin) {
  using enum ServerCommand;
  const practice::Packet unasked[] = {
      practice::Packet(INPUT_FORM).text("Mật khẩu").byte(1).text("a").byte(0),
      practice::Packet(TRANSPORT_NOW).int16(32'000).byte(0),
      practice::Packet(QUICK_ACCOUNT).text("khach7"),
      practice::Packet(SHOW_REGISTER_FORM).byte(0),
      practice::Packet(OPEN_SERVER_LIST),
      practice::Packet(SWITCH_SERVER).byte(1),
  };
  const auto isTheMenuThere = [&] { return isMenuCurrent() && isPainted("Chơi mới"); };
  // The ping goes last, so its reply shows that the client has dealt with the packets before it.
  // The checks after it then look at their effect, not at a moment too early.
  for (const practice::Packet& packet : unasked) wind.sendToAll(packet);
  wind.sendToAll(practice::Packet(PING_A));
  ASSERT_TRUE(hears(wind, "pingReplyA")) << "which belongs to a greeting";
  steps(2);
  EXPECT_TRUE(isTheMenuThere());
  EXPECT_EQ(SavedAccount::guest(), "");
  EXPECT_FALSE(hasHeardALogin(wind));

  // The host for downloads brings downloads, after a login too.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  logIn();
  ASSERT_TRUE(hears(wind, "login"));
  // Speaks over the second connection alone and returns false while there is none, so waitUntil
  // repeats it until the packets have gone out once.
  const auto sayAsDownloadHost = [&] {
    bool isSaid = false;
    wind.with([&](practice::Game& game) {
      for (auto& visitor : game.visitors) {
        if (visitor->connection->kind != practice::Connection::Kind::second) continue;
        visitor->send(practice::Packet(SERVER_LINK, 2).text(entry("Mưa", cloud) + ",0,0"));
        visitor->send(practice::Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(1));
        visitor->send(practice::Packet(SWITCH_SERVER).byte(1));
        visitor->send(practice::Packet(RESOURCE, 0).int32(7));
        visitor->send(practice::Packet(PING_A));
        isSaid = true;
      }
    });
    return isSaid;
  };
  ASSERT_TRUE(waitUntil(sayAsDownloadHost));
  ASSERT_TRUE(hears(wind, "pingReplyA", 2));
  // The packets would have changed the screen, opened the form for a new name or moved the
  // selection. The login in progress must go on as if they had not come.
  EXPECT_TRUE(LoginScreen::isCurrent());
  EXPECT_FALSE(canvas.currentDialog);
  EXPECT_EQ(ServerList::instance().selectedName(), "Gió");
}

TEST_F(LoginServersTest, AListOfServersWaitsForALogin) {
  // A reference, so the checks below see the list as it is at that moment, before and after the
  // login.
  const ServerList& servers = ServerList::instance();
  SavedAccount::save(own);
  const std::string list = entry("Mưa", cloud) + "," + entry("Gió", wind) + ",0,0";
  wind.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(list));
  wind.sendToAll(practice::Packet(ServerCommand::PING_A));
  ASSERT_TRUE(hears(wind, "pingReplyA"));
  // The ping has been answered, so the new list has been received, and still the old one holds.
  // After the login Mưa stands at place 0, and the selection must move to place 1 to stay with
  // Gió.
  EXPECT_EQ(servers.all.front().name, "Gió");
  steps(1);
  tap("Chơi TK: " + own.username);
  ASSERT_TRUE(hears(wind, "selectCharacter"));
  EXPECT_EQ(servers.count(), 2);
  EXPECT_EQ(servers.all.front().name, "Mưa");
  EXPECT_EQ(servers.selectedName(), "Gió") << "though another stands in its place";
}

TEST_F(LoginServersTest, AServerThatRepeatsItsGreetingTakesNoKeyAway) {
  const int version = std::stoi(*RecordStore::loadString("ResVersion"));
  for (int i = 0; i < 2; i++) {
    // Each round moves down by one and repeats the greeting with the version already stored, so no
    // download is due. If a greeting rebuilt the menu, the two moves would be lost and return
    // would choose another item.
    press("down");
    hear(practice::Packet(ServerCommand::RESOURCE, 0).int32(version));
  }
  press("return");
  steps(1);
  EXPECT_TRUE(isPainted("Mây")) << "in the list of servers";
}
