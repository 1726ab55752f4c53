/*
 * Checks what the client keeps about servers and accounts, and how its login screens take refusals
 * and lost connections. The list tests parse texts and then repeat the loading of a start; the
 * login tests run against a practice server and wait until its answer shows in the record store,
 * the menu or the picture. The record store is the common ground: tests write a state into it,
 * act, and read what has become of it.
 */
#include "base/bad_input.h"
#include "base/record_store.h"
#include "practice/server.h"
#include "support/client_test.h"
#include "ui/login/loading_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/server_list.h"

using namespace std::string_literals;

namespace {

// Entries are parted by commas and their fields by colons, name, host and port first; two further
// numbers close the list.
constexpr const char* TWO_SERVERS = "Gió:127.0.0.1:1:0,Mây:127.0.0.1:2:1,0,0";

struct ServerListTest : ClientTest {
  ServerList& servers = ServerList::getInstance();
  // The built-in list comes first and the stored one after it, so that a stored list which cannot
  // be used leaves names to choose from.
  std::vector<std::string> namesAtNextStart() {
    servers.readBuiltInList();
    servers.loadStoredServerList();
    return servers.serverNames;
  }
};

struct LoginTest : ClientTest {
  LoginTest() {
    server.with([](practice::Game& game) { game.accounts.add("Thu", "Ab1"); });
    ServerList::getInstance().parseServerList(server.serverList());
    // The server is asked for a millisecond at a time, because the client has to go on stepping
    // between the questions for its request to go out.
    waitUntil([&] { return server.waitFor("setClientType", 1, std::chrono::milliseconds(1)); });
  }
  static std::pair<std::string, std::string> stored() {
    return {RecordStore::loadString("acc").value_or(""), RecordStore::loadSecret("pass").value_or("")};
  }
  static void store(const std::string& account, const std::string& password) {
    RecordStore::saveString("acc", account);
    RecordStore::saveSecret("pass", password);
  }
  // The form gets its fields from the store, which is then emptied: a pair found there later can
  // only come from the registration.
  void registerAccount(const std::string& account, const std::string& password) {
    constexpr int confirm = 4000;
    LoginScreen& form = canvas.getLoginScreen();
    store(account, password);
    form.switchToMe();
    form.refillFields();
    store("", "");
    form.perform(confirm, {});
  }

  practice::Server server;
};

}  // namespace

TEST_F(ServerListTest, SurvivesRestarts) {
  servers.parseServerList(TWO_SERVERS);
  RecordStore::saveInt("svselect", 1);
  for (int start = 0; start < 2; start++) {
    EXPECT_EQ(namesAtNextStart(), (std::vector<std::string>{"Gió", "Mây"}));
    EXPECT_EQ(servers.selectedServer, 1);
  }
  // A choice outside the list must be replaced by one of the two servers, and the replacement
  // written back.
  RecordStore::saveInt("svselect", 0xFE);
  namesAtNextStart();
  EXPECT_EQ(servers.selectedServer, RecordStore::loadInt("svselect"));
  EXPECT_TRUE(servers.selectedServer == 0 || servers.selectedServer == 1);
}

TEST_F(ServerListTest, ABadListChangesNothing) {
  servers.parseServerList(TWO_SERVERS);
  // No list at all, no server in it, a port that is no number, a fourth field of 7, and a missing
  // host. Each must throw before the two known servers are touched.
  for (const char* text : {"abc", "", "0,0", "A:h:x:0,0,0", "A:h:1:7,0,0", "A::1:0,0,0"}) {
    EXPECT_THROW(servers.parseServerList(text), BadInput) << text;
    EXPECT_EQ(servers.count(), 2) << text;
  }
  RecordStore::saveBytes("VTlink2", Bytes{0, 3, 'x', 'y', 'z'});
  EXPECT_FALSE(namesAtNextStart().empty());
  EXPECT_NE(servers.selectedName(), "");
}

TEST_F(LoginTest, KeepsThePairThatWasSent) {
  store("Thu", "Ab1");
  LoginScreen& form = canvas.getLoginScreen();
  form.switchToMe();
  store("Thu", "Ab1");
  // Left on, it must not keep the saved pair from being sent and stored.
  LoginScreen::shared().guestLogin = true;  // of a quick game before
  form.loginWithSavedAccount();
  EXPECT_TRUE(waitUntil([] { return RecordStore::loadInt("check") != -1; }));
  EXPECT_EQ(stored(), std::pair("Thu"s, "Ab1"s));
}

TEST_F(LoginTest, ARefusedAccountIsNotStored) {
  registerAccount("thu@vantaro.vn", "x12345");
  EXPECT_TRUE(waitUntil([&] { return server.waitFor("registerAccount", 1, std::chrono::milliseconds(1)); }));
  // That nothing gets stored cannot be waited for, so the answer is given fifty steps to do its
  // harm.
  steps(50);
  EXPECT_EQ(stored().first, "");
  registerAccount("moi@vantaro.vn", "Xy12345");
  EXPECT_TRUE(waitUntil([&] { return !stored().first.empty(); }));
  EXPECT_EQ(stored(), std::pair("moi@vantaro.vn"s, "Xy12345"s));
}

TEST_F(LoginTest, AnInterruptedRedirectDoesNotSpoilTheNext) {
  LoginMenuScreen::showLoginMenu();
  const auto& menu = LoginMenuScreen::shared();
  // Beyond the end of the list, so no redirect may begin.
  LoginMenuScreen::startRedirect(100);
  EXPECT_FALSE(menu.redirectPending);
  LoginMenuScreen::startRedirect(0);
  steps(30);
  // Breaks off the running redirect from outside. The 5 stored next shows that the 0 at the end
  // was written by the second redirect and is not left from the first.
  LoginMenuScreen::shared().redirectPending = false;
  RecordStore::saveInt("svselect", 5);
  LoginMenuScreen::startRedirect(0);
  EXPECT_TRUE(waitUntil([&] { return !menu.redirectPending; }));
  EXPECT_EQ(RecordStore::loadInt("svselect"), 0);
}

TEST_F(LoginTest, ALostServerIsToldAtTheMenu) {
  LoginMenuScreen::showLoginMenu();
  // Set before the connection is cut, so that a client which comes back at once is not let in.
  server.door = practice::Server::Door::hangsUp;
  server.hangUp();
  EXPECT_TRUE(waitUntil([&] { return isPainted("Máy chủ tắt hoặc mất sóng"); }));
}
