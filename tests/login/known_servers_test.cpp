// Where the account of a name goes when servers move, share a name, or take another one's.

#include <unistd.h>

#include <map>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "base/game_util.h"
#include "base/guarded.h"
#include "base/process.h"
#include "base/record_store.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "login/known_servers.h"
#include "login/login_test.h"
#include "net/requests/request_service.h"

namespace {

using Names = std::vector<std::pair<std::string, const practice::Server*>>;

// The player has one account, which both servers take, and has played at "Gió".
struct KnownServersTest : LoginTest {
  // Brings about the state that the tests start from: one login at "Gió", which ties that name to
  // the address of wind. The stored lists go before start(), as they would take the place of the
  // built-in one. Because of this first login, later counts for wind begin at 2.
  KnownServersTest() {
    addAccount(cloud);
    RecordStore::deleteServerLists();
    RecordStore::saveString("ResVersion", "1");  // that both servers have
    start({{"Gió", &wind}});
    SavedAccount::save(own);
    play("Gió");
    // A constructor cannot use ASSERT, which returns from a function, so a failed start ends the
    // test by an exception.
    if (!hasLogins(wind, 1)) throw std::runtime_error("no login");
  }
  void TearDown() override {
    // Taken out before the base class tears down, so that the base no longer finds this entry.
    CaughtErrors::instance().byPlace.erase("stored game data");  // which the player deletes
    LoginTest::TearDown();
  }

  void addAccount(practice::Server& to) const {
    to.with([&](practice::Game& game) { game.accounts.add(own.username, own.password); });
  }
  static std::string addressOf(const practice::Server& server) {
    return "127.0.0.1:" + std::to_string(server.port());
  }
  static std::string listOf(const Names& servers) {
    std::string list;
    for (const auto& [name, server] : servers) list += name + ":" + addressOf(*server) + ":0,";
    return list + "0,0";
  }
  // The next start, with this list in the client, unless a server has sent another one.
  void start(const Names& builtIn, const Names& ofThisRun = {}) {
    // Logging out comes first, so that no old connection is left when the lists change. Both lists
    // are set before loadStoredServerList(), which chooses among them; without ofThisRun the list
    // for this run is cleared.
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    MachineSettings::instance().serversOfThisRun = ofThisRun.empty() ? "" : listOf(ofThisRun);
    ServerList::instance().builtInList = listOf(builtIn);
    ServerList::instance().loadStoredServerList();
  }
  void deleteData() {
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    ASSERT_TRUE(waitUntil([&] { return isReady(); }));
    tap("Xóa dữ liệu");
    steps(1);
    tap("Có");
    canvas.endDlg();
    // Put back because deleting the data removes this record too.
    RecordStore::saveString("ResVersion", "1");
  }
  // The menu counts as ready when the connection is open, no dialog covers it and its delete
  // button has been painted. Tests wait for this before they tap or press a key.
  bool isReady() {
    return session() == SessionState::Open && isMenuCurrent() && !canvas.currentDialog &&
           isPainted("Xóa dữ liệu");
  }
  // Chooses a server by its exact name and logs in as a player would. Of two servers with one name
  // it finds the first, so tests about such pairs set the index themselves. A failed ASSERT leaves
  // this function but not the test that called it.
  void play(const std::string& name) {
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    const auto& servers = ServerList::instance().all;
    const auto server = std::ranges::find(servers, name, &ServerList::Server::name);
    ASSERT_NE(server, servers.end()) << name;
    ServerList::instance().selectedServer = static_cast<int>(server - servers.begin());
    LoginMenuScreen::selectServer();
    ASSERT_TRUE(waitUntil([&] { return isReady(); }));
    press("return");
  }
  // Before the menu has connected.
  static void quickPlay() {
    // Unlike play(), this does not wait for isReady(), so the login is asked for before the
    // connection stands.
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    LoginScreen::instance().switchToMe();
    LoginScreen::instance().play();
  }
  static bool isQuestion() { return isPainted("Bạn có muốn vào địa chỉ mới không ?"); }
  // Waits for the last of them, and then for one that should not come.
  bool hasLogins(practice::Server& server, int count) {
    const bool hasCome = waitUntil([&] {
      return server.waitFor("selectCharacter", count, std::chrono::milliseconds(1)) || isQuestion();
    });
    return hasCome && !isQuestion() && !server.waitFor("login", count + 1, std::chrono::milliseconds(0));
  }
  // The server that is connected has accepted the login.
  static void hearList(const Names& servers) {
    // Hands the packet straight to the client, as if the connected server had sent it.
    hear(practice::Packet(ServerCommand::SERVER_LINK, 2).text(listOf(servers)));
  }

  // It has only greeted the client.
  void sayList(practice::Server& from, const std::string& list, int visits = 1) {
    // Goes over the real connection, in contrast to hearList(). Packets keep their order there, so
    // the reply to the ping proves that the client has already read the list sent before it. The
    // visits are totals, and a second round with the same server must pass 2.
    RequestService::instance().canvasInt37(0);  // once it has read that, it knows its visitor
    ASSERT_TRUE(hears(from, "canvasInt37", visits));
    from.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(list));
    from.sendToAll(practice::Packet(ServerCommand::PING_A));
    ASSERT_TRUE(hears(from, "pingReplyA", visits));
    engine::skipTime(50);  // no connection follows another one sooner
  }

  // The & belongs to wind alone: it is another name for the server of the base class, while cloud
  // is a second server owned here.
  practice::Server &wind = server, cloud;
};

}  // namespace

TEST_F(KnownServersTest, AServerThatTakesAnothersNameHearsNoAccountWithoutAYes) {
  int logins = 0;
  // Four spellings that look alike: the plain name, one with a space at the end, one with an
  // invisible space of no width inside, and one whose accent is a character of its own. The
  // question has to come for each of them.
  for (const std::string name : {"Gió", "Gió ", "Gi\u200bó", "Gio\u0301"}) {
    SCOPED_TRACE(name);
    hearList({{"Gió", &wind}, {"Mây", &cloud}});
    play("Mây");
    ASSERT_TRUE(hasLogins(cloud, ++logins));
    // Now the list gives the name of wind to the address of cloud.
    hearList({{name, &cloud}});
    EXPECT_EQ(SavedAccount::guest(), "");
    play(name);
    steps(1);
    ASSERT_TRUE(isQuestion());
    EXPECT_TRUE(isPainted(addressOf(cloud)));
    tap("Không");
    EXPECT_TRUE(isReady());
    // A no leads back to the menu, and nothing of the account may have been sent on this
    // connection.
    EXPECT_FALSE(Session::instance().isLoginSent());
  }
}

TEST_F(KnownServersTest, AYesCountsForTheServerThatWasAskedAbout) {
  // Makes "Mưa" a known name with another address, so that moving it to cloud needs a yes of its
  // own later on.
  KnownServers::remember("Mưa", addressOf(wind));
  hearList({{"Mây", &cloud}});
  play("Mây");
  ASSERT_TRUE(hasLogins(cloud, 1));
  hearList({{"Gió", &cloud}});
  play("Gió");
  steps(1);
  ASSERT_TRUE(isQuestion());
  // While the question is open, a list from the server must not swap the chosen name for an
  // unknown one.
  sayList(cloud, listOf({{"Bão", &cloud}}));
  EXPECT_EQ(ServerList::instance().selectedName(), "Gió") << "a new name would need no yes";
  hearList({{"Mưa", &cloud}});
  ASSERT_EQ(ServerList::instance().selectedName(), "Mưa");
  // The yes was given for "Gió", but "Mưa" is selected by now. So it must not count, and the
  // question comes again for the new name.
  tap("Có");
  steps(1);
  EXPECT_TRUE(isQuestion());
}

TEST_F(KnownServersTest, WhoeverDoesNotWaitForTheConnectionFollowsTheServer) {
  hearList({{"Gió", &cloud}});
  quickPlay();
  // hasLogins() would also fail at a question, so this shows that none was put.
  EXPECT_TRUE(hasLogins(cloud, 1));
}

TEST_F(KnownServersTest, AYesCountsForBothClients) {
  start({{"Gió", &wind}}, {{"Gió", &cloud}});
  ClientTab& tab = ClientTab::instance();
  tab.openSecond();
  constexpr int untilItIsThere = 12;
  steps(untilItIsThere);
  // The second client has records of its own, so the version and the account are saved there once
  // more.
  tab.forShown([&] {
    RecordStore::saveString("ResVersion", "1");
    SavedAccount::save(own);
  });
  // The second client is checked first and the first one last, so the first is shown when the key
  // is pressed below.
  for (const bool isSecond : {true, false}) {
    isSecond ? tab.openSecond() : tab.showFirst();
    ASSERT_TRUE(waitUntil([&] {
      return isPainted("Chơi TK: Thu") && tab.forShown([&] {
        return session() == SessionState::Open && Session::instance().address() == addressOf(cloud);
      });
    }));
  }
  press("return");
  steps(1);
  ASSERT_TRUE(isQuestion());
  tap("Có");
  ASSERT_TRUE(hasLogins(cloud, 1));
  tab.openSecond();
  steps(1);
  press("return");
  // The second login at cloud comes without a question, as hasLogins() would be false otherwise.
  EXPECT_TRUE(hasLogins(cloud, 2));
}

TEST_F(KnownServersTest, NoServerTakesAnothersQuickCharacterAway) {
  SavedAccount::saveGuest("khach9");  // at "Gió"
  hearList({{"Gió", &wind}, {"Mây", &cloud}});
  play("Mây");
  ASSERT_TRUE(hasLogins(cloud, 1));
  // The list drops the server that the client is connected to, so "Gió" is selected while cloud is
  // still on the line.
  hearList({{"Gió", &wind}});
  hear(practice::Packet(ServerCommand::NOT_MAP, NotMapSub::DATA_VERSIONS).int32(0).byte(0).byte(0));
  // The result comes from cloud but meets the selected name "Gió". The quick account kept for that
  // name must not be replaced by it.
  hear(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  EXPECT_EQ(ServerList::instance().selectedName(), "Gió");
  EXPECT_EQ(SavedAccount::guest(), "khach9");
}

TEST_F(KnownServersTest, ANewcomerIsNotLedAstrayByAServerThatHeLooksAt) {
  start({{"Gió", &wind}}, {{"Mây", &cloud}});
  // Waits until cloud knows its visitor, since sendToAll() reaches those who are connected.
  ASSERT_TRUE(waitUntil(
      [&] { return isReady() && cloud.waitFor("setClientType", 1, std::chrono::milliseconds(1)); }));
  cloud.sendToAll(practice::Packet(ServerCommand::SERVER_LINK, 2).text(listOf({{"Gió", &cloud}})).byte(1));
  ASSERT_TRUE(waitUntil([] { return ServerList::instance().selectedName() == "Gió"; }));
  play("Gió");
  steps(1);
  // cloud has claimed the name "Gió" for itself. Looking at cloud without a login there is no
  // consent, so the question is still put.
  EXPECT_TRUE(isQuestion());
  start({{"Gió", &wind}});
  play("Gió");
  // The first login at wind was made by the fixture.
  EXPECT_TRUE(hasLogins(wind, 2)) << "of the own list nothing is lost, and no other is locked out";
}

TEST_F(KnownServersTest, AYesCountsWhereNothingCanBeKept) {
  start({{"Gió", &wind}}, {{"Gió", &cloud}});
  const std::string fresh = dataFolder() + "/serverPlaces." + std::to_string(::getpid()) + ".new";
  // A directory stands where the new file would be written, so opening that file fails. The yes
  // must still count for this login, though it cannot be stored.
  std::filesystem::create_directory(fresh);  // as good as a full disk
  play("Gió");
  steps(1);
  tap("Có");
  EXPECT_TRUE(hasLogins(cloud, 1));
}

TEST_F(KnownServersTest, AServerIsFollowedWhereItMoves) {
  // Without a saved account the client plays with a quick one, whose name is compared further
  // down.
  SavedAccount::clear();
  play("Gió");
  ASSERT_TRUE(hasLogins(wind, 2));
  const std::string quick = wind.last("login").text("account");
  // The two lists show a move in steps: first both addresses under one name, then the new one
  // alone. The last entry is selected, which is index 1 and then 0, and both times that is cloud.
  for (const Names& news : {Names{{"Gió", &wind}, {"Gió", &cloud}}, Names{{"Gió", &cloud}}}) {
    hearList(news);  // at first it has two machines
    ServerList::instance().selectedServer = static_cast<int>(news.size()) - 1;
  }
  wind.door = practice::Server::Door::emptyKey;  // as good as none
  wind.hangUp();
  // Because the login at cloud needs no yes, the client has learned from the lists that this is
  // the same server, and it takes the quick account along.
  play("Gió");
  ASSERT_TRUE(hasLogins(cloud, 1));
  EXPECT_EQ(cloud.last("login").text("account"), quick);

  deleteData();
  start({{"Gió", &cloud}});  // a new client
  play("Gió");
  EXPECT_TRUE(hasLogins(cloud, 2));
  // Even after the data has been deleted, the same quick account is used.
  EXPECT_EQ(cloud.last("login").text("account"), quick);
}

// It hears of no login at its old address, where it names the new one and hangs up.
TEST_F(KnownServersTest, AServerThatOnlyLeavesItsNewAddressIsFollowed) {
  start({{"Gió", &wind}});
  ASSERT_TRUE(waitUntil([&] { return isReady(); }));
  // When the server has heard this message, it knows the visitor to whom the new list goes.
  RequestService::instance().canvasInt37(0);
  ASSERT_TRUE(isAsked("canvasInt37"));
  std::this_thread::sleep_for(std::chrono::milliseconds(700));  // an earlier end is a failed attempt
  sendAndHangUp(practice::Packet(ServerCommand::SERVER_LINK, 2).text(listOf({{"Gió", &cloud}})));
  ASSERT_TRUE(waitUntil([&] { return Session::instance().address() == addressOf(cloud); }))
      << "without a tap";
  // The client starts twice more with the old built-in list. What it has learned must outweigh
  // that list, so it goes to the new address without trying the old one.
  for (const int visits : {1, 2}) {
    play("Gió");
    ASSERT_TRUE(hasLogins(cloud, visits));
    start({{"Gió", &wind}});
    EXPECT_EQ(Session::instance().address(), addressOf(cloud)) << "at once";
  }
}

TEST_F(KnownServersTest, AServerThatAnswersALoginWithItsNewAddressIsFollowed) {
  // The server leaves the login without an answer, so that the list with the new address is the
  // first thing that the client hears.
  wind.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  play("Gió");
  ASSERT_TRUE(hears(wind, "login", 2));
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  sendAndHangUp(practice::Packet(ServerCommand::SERVER_LINK, 2).text(listOf({{"Gió", &cloud}})));
  // The client changes the address by itself and stands at the menu again; the login there still
  // takes a key press.
  ASSERT_TRUE(waitUntil([&] { return isReady() && Session::instance().address() == addressOf(cloud); }))
      << "without a tap";
  press("return");
  EXPECT_TRUE(hasLogins(cloud, 1));
}

TEST_F(KnownServersTest, WhoeverHadHisCharactersReadsWhyHeIsBackAtTheMenu) {
  // The fixture has already logged in, and the account gets as far as creating a character. At
  // this point the player is told that the connection ended instead of being moved on silently.
  ASSERT_TRUE(waitUntil(CreateCharScreen::isCurrent));
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  sendAndHangUp(practice::Packet(ServerCommand::SERVER_LINK, 2).text(listOf({{"Gió", &cloud}})));
  EXPECT_TRUE(waitUntil([] { return isPainted("Máy chủ tắt hoặc mất sóng"); }));
}

TEST_F(KnownServersTest, TwoMachinesOfOneNameStayTwo) {
  const Names both = {{"Gió", &wind}, {"Gió", &cloud}};
  hearList(both);
  std::map<practice::Server*, int> logins = {{&wind, 1}, {&cloud, 0}};
  for (practice::Server* const machine : {&cloud, &wind, &cloud}) {
    SCOPED_TRACE(machine == &cloud);
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    // The comparison gives 1 for cloud and 0 for wind, the places in the list. play() would find
    // wind both times.
    ServerList::instance().selectedServer = machine == &cloud;
    LoginMenuScreen::selectServer();
    ASSERT_TRUE(waitUntil([&] { return isReady(); }));
    press("return");
    steps(1);
    // Asks at the first visit to cloud and at no other: wind has its login from the fixture, and
    // the yes for cloud is kept for the third round.
    EXPECT_EQ(isQuestion(), machine == &cloud && logins[machine] == 0);
    if (isQuestion()) tap("Có");
    ASSERT_TRUE(hasLogins(*machine, ++logins[machine]));
  }
  ServerList::instance().selectedServer = 0;
  ServerList::instance().rememberChoice();
  start(both);
  wind.door = practice::Server::Door::emptyKey;
  wind.hangUp();
  ASSERT_TRUE(waitUntil([] { return isPainted("Máy chủ tắt hoặc mất sóng"); }));
  // With wind gone, the client must not slip over to the other machine of the same name.
  EXPECT_TRUE(ServerList::instance().isSelected(addressOf(wind)));
}

// The font lacks both letters, and paints the same box for them.
TEST_F(KnownServersTest, ServersWithUnreadableNamesStayTwo) {
  SavedAccount::clear();
  // Without this, both servers could give their first quick player the same name, and the last
  // comparison would tell nothing.
  cloud.with([](practice::Game& game) { game.accounts.addGuest(); });  // its next one has another name
  hearList({{"漢", &wind}, {"字", &cloud}});
  play("漢");
  ASSERT_TRUE(hasLogins(wind, 2));
  play("字");
  ASSERT_TRUE(hasLogins(cloud, 1));
  EXPECT_NE(cloud.last("login").text("account"), wind.last("login").text("account"));
}

TEST_F(KnownServersTest, OneChangesBetweenTheServersOfTwoFriends) {
  practice::Server rain;
  addAccount(rain);
  // The question is expected in the first round for both friends. In the second, the yes for one
  // must not have undone the yes for the other, although they share a name.
  for (const int logins : {1, 2}) {
    for (practice::Server* const friends : {&cloud, &rain}) {
      start({{"Gió", &wind}}, {{"Gió", friends}});
      play("Gió");
      steps(1);
      EXPECT_EQ(isQuestion(), logins == 1);
      if (isQuestion()) tap("Có");
      ASSERT_TRUE(hasLogins(*friends, logins));
      hearList({{"Gió", friends}});
    }
  }
}

TEST_F(KnownServersTest, AFriendsListAsksOnceAndTakesNothing) {
  SavedAccount::clear();
  play("Gió");
  ASSERT_TRUE(hasLogins(wind, 2));
  // The quick account at wind. It must not be shown to the friend's server, and it has to be still
  // in use at the end.
  const std::string quick = wind.last("login").text("account");
  cloud.with([](practice::Game& game) {
    for (int i = 0; i < 5; i++) game.accounts.addGuest();  // its next one has another name
  });
  for (const int logins : {1, 2}) {
    start({{"Gió", &wind}}, {{"Gió", &cloud}});
    play("Gió");
    steps(1);
    EXPECT_EQ(isQuestion(), logins == 1);
    if (isQuestion()) tap("Có");
    EXPECT_TRUE(hasLogins(cloud, logins));
    EXPECT_NE(cloud.last("login").text("account"), quick);
  }
  start({{"Gió", &wind}});
  play("Gió");
  EXPECT_TRUE(hasLogins(wind, 3));
  // Two visits to the friend's server under the same name have not replaced the account of wind.
  EXPECT_EQ(wind.last("login").text("account"), quick);
}

// A list may have its address in figures, the server's own list its name.
TEST_F(KnownServersTest, AServerMayWriteItsAddressInAnotherWay) {
  SavedAccount::clear();
  // Name, port and server stay the same; the list differs in how the address is written.
  const std::string inWords = GameUtil::replace(listOf({{"Bão", &cloud}}), "127.0.0.1", "localhost");
  std::string quick;
  for (const int visits : {1, 2}) {
    start({{"Gió", &wind}}, {{"Bão", &cloud}});
    ASSERT_TRUE(waitUntil([&] { return isReady(); }));
    sayList(cloud, inWords, visits);
    ASSERT_EQ(ServerList::instance().selected().host, "localhost");
    press("return");
    ASSERT_TRUE(hasLogins(cloud, visits));
    const std::string account = cloud.last("login").text("account");
    // The first visit sets the account to compare with. The second must get the same one, although
    // each start begins with the address in figures and the list then changes it.
    if (visits == 1) quick = account;
    EXPECT_EQ(account, quick);
  }
}

// With several servers, the list counts when the account has been asked for, but before it comes.
TEST_F(KnownServersTest, ANewQuickPlayerGetsInWhereTheListWritesAnotherAddress) {
  SavedAccount::clear();
  const Names both = {{"Gió", &wind}, {"Mây", &cloud}};
  start(both);
  hearList(both);
  ServerList::instance().selectedServer = 1;
  LoginMenuScreen::selectServer();
  ASSERT_TRUE(waitUntil([&] { return isReady(); }));
  // The list changes the spelling of the address after the menu is ready and before the key is
  // pressed. The quick account asked for must still belong to the selected server when it arrives.
  sayList(cloud, GameUtil::replace(listOf(both), "127.0.0.1", "localhost"));
  press("return");
  EXPECT_TRUE(hasLogins(cloud, 1));
}

TEST_F(KnownServersTest, AutomaticLoginDoesNotGoToANewAddress) {
  AutoLoginState::begin();
  start({{"Gió", &wind}}, {{"Gió", &cloud}});
  ASSERT_TRUE(waitUntil([] {
    // Set anew at each look, so that no screen holds up the automatic login by its waiting time.
    AutoLoginState::current()->armedAt = 0;  // each screen has stood long enough
    return LoginScreen::isCurrent() && AutoLoginState::current()->done;
  }));
  // Sent after the automatic login has finished. Once cloud has heard it, a login sent earlier on
  // this connection would have arrived too, so looking without waiting is enough.
  RequestService::instance().canvasInt37(0);
  ASSERT_TRUE(hears(cloud, "canvasInt37"));
  EXPECT_FALSE(cloud.waitFor("login", 1, std::chrono::milliseconds(0)));
}
