/*
 * Plays the client against a practice server and checks what the player sees, what is stored and
 * which requests arrive, from the choice of a server through login, registration and download to
 * the return after a lost connection. Tests act by keys, taps and typed text, then move the
 * program on in steps or poll with waitUntil(). Packets reach the client over the line through the
 * server, or through hear(), which works even while the session is idle. Requests listed in
 * manners.unanswered stay open, so a test can time the answer itself. Much of the state lives in
 * singletons and stored records, so the order of preparation matters.
 */
#include "login/login_test.h"
#include "app/layers.h"
#include "base/guarded.h"
#include "login/connection_watch.h"

#include <algorithm>
#include <thread>

#include "automation/mod_settings.h"
#include "base/bad_input.h"
#include "base/process.h"
#include "base/record_store.h"
#include "graphics/effect_data.h"
#include "login/account_list.h"
#include "login/auto_login_state.h"
#include "login/create_char_screen.h"
#include "login/game_data_handshake.h"
#include "login/known_servers.h"
#include "login/loading_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "login/server_list_screen.h"
#include "net/server_command.h"
#include "net/session/message_dispatcher.h"
#include "net/session/session.h"
#include "panel/option_menus.h"
#include "panel/panel_screen.h"
#include "play/mod/chat_words.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "world/char/own_char.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/mob/mob.h"

using namespace std::string_literals;

namespace {

// Each server is name:host:port:region, and two more numbers end the list. Here Gió is index 0
// with region 0, and Mây is index 1 with region 1. Several tests tell the two apart by region.
constexpr const char* TWO_SERVERS = "Gió:127.0.0.1:1:0,Mây:127.0.0.1:2:1,0,0";

struct ServerListTest : ClientTest {
  ServerList& servers = ServerList::instance();
  // Selecting by index changes the object in memory; rememberChoice() is what the next start can
  // find again. Mây is taken because index 1 can't be confused with a fallback to the first entry.
  void chooseSecondOfTwo() {
    servers.parseServerList(TWO_SERVERS);
    servers.selectedServer = 1;
    servers.rememberChoice();
  }
  // Plays the start of the program on the same object: first the list it begins with, then the
  // stored one on top. Besides returning the names it sets selectedServer anew, and callers rely
  // on that after they have moved the index themselves.
  std::vector<std::string> namesAtNextStart() {
    servers.readFirstList();
    servers.loadStoredServerList();
    std::vector<std::string> names;
    for (const ServerList::Server& server : servers.all) names.push_back(server.name);
    return names;
  }
};

// Compared with the painted text, so it has to match the client's own wording letter by letter.
const std::string LOST = "Máy chủ tắt hoặc mất sóng";

}  // namespace

TEST_F(ServerListTest, SurvivesRestarts) {
  chooseSecondOfTwo();
  // The second round shows that a start doesn't spoil what it has read: list and choice must be
  // the same after loading once and after loading again.
  for (int start = 0; start < 2; start++) {
    EXPECT_EQ(namesAtNextStart(), (std::vector<std::string>{"Gió", "Mây"}));
    EXPECT_EQ(servers.selectedServer, 1);
  }
  // 0xFE is 254, far behind the last index of two servers. The start must settle on 0 or 1 and
  // also correct the record, so that the stored number and the one in memory agree.
  RecordStore::saveInt("svselect", 0xFE);
  namesAtNextStart();
  EXPECT_EQ(servers.selectedServer, RecordStore::loadInt("svselect"));
  EXPECT_TRUE(servers.selectedServer == 0 || servers.selectedServer == 1);
}

TEST_F(ServerListTest, AListForOneRunIsNotKept) {
  chooseSecondOfTwo();
  // Two runs with different lists of one server. If the first were stored, or the second ignored,
  // the names would differ from the one just set. Neither may touch the stored pair, which is
  // checked once the setting is empty again.
  for (const std::string name : {"Eins", "Zwei"}) {
    MachineSettings::instance().serversOfThisRun = name + ":127.0.0.1:9:0,0,0";
    EXPECT_EQ(namesAtNextStart(), std::vector{name});
  }
  MachineSettings::instance().serversOfThisRun.clear();
  EXPECT_EQ(namesAtNextStart(), (std::vector<std::string>{"Gió", "Mây"}));
  // The runs above had just one server, index 0. That the choice is 1 again shows that they
  // haven't overwritten it.
  EXPECT_EQ(servers.selectedServer, 1);
}

TEST_F(ServerListTest, TheFirstStartChoosesAServerThatSpeaksThePlayersLanguage) {
  servers.parseServerList("Mây:127.0.0.1:2:1,Gió:127.0.0.1:1:0,0,-1");
  // With -1 no choice has been made yet. Gió, with region 0, stands second in this list, so a
  // start that simply took the first entry would end at Mây and fail.
  RecordStore::saveInt("svselect", -1);
  namesAtNextStart();
  EXPECT_EQ(servers.selectedName(), "Gió");
}

TEST_F(ServerListTest, WhatBelongsToAServerStaysWithIt) {
  const std::string quick = "khach9";
  // The guest account is saved while Mây is selected and so belongs to it. Every list below
  // changes one thing about that server, its place, address or name, or gives both the same name;
  // its region stays 1, by which the test recognises it.
  chooseSecondOfTwo();
  KnownServers::remember(servers.selectedName(), "127.0.0.1:2");
  SavedAccount::saveGuest(quick);
  const std::pair<const char*, const char*> lists[] = {
      {"a new server", "Mưa:127.0.0.1:3:0,Gió:127.0.0.1:1:0,Mây:127.0.0.1:2:1,0,0"},
      {"a new address", "Mây:127.0.0.1:4:1,Gió:127.0.0.1:1:0,0,0"},
      {"a new name", "Sương:127.0.0.1:2:1,Gió:127.0.0.1:1:0,0,0"},
      {"a name twice", "Gió:127.0.0.1:1:0,Gió:127.0.0.1:2:1,0,0"}};
  for (const auto& [what, list] : lists) {
    SCOPED_TRACE(what);
    // Goes back to the two original servers first, so each list is compared with these and not
    // with the list of the round before.
    chooseSecondOfTwo();
    servers.parseServerList(list);
    // Notes the name and address which the server has now. The selection must already have
    // followed it through the new list, or the account would be tied to another one.
    KnownServers::remember(servers.selectedName(), servers.selected().address());
    // The first round looks at the list just parsed, the second at the same list after a start.
    // Each begins with the selected server, which must still be the one with the account.
    for (int start = 0; start < 2; start++) {
      EXPECT_EQ(SavedAccount::guest(), quick);
      // The member itself is the loop variable because SavedAccount::guest() answers for the
      // server that is selected. After the loop it equals count(), which is no valid index;
      // namesAtNextStart() then restores the stored choice.
      for (servers.selectedServer = 0; servers.selectedServer < servers.count(); servers.selectedServer++) {
        const bool isMine = servers.selected().region == 1;
        EXPECT_EQ(SavedAccount::guest(), isMine ? quick : "") << servers.selectedName();
      }
      namesAtNextStart();
    }
  }
}

TEST_F(ServerListTest, EachClientStaysAtItsServer) {
  const std::string wind = "Gió:127.0.0.1:1:0,", cloud = "Mây:127.0.0.1:2:0,", others = "0,0";
  servers.parseServerList(wind + cloud + others);
  ClientTab& tab = ClientTab::instance();
  // Chooses as a player does, by a tap in the list of the client that is shown. forShown() runs
  // its function for that client, so that ServerList::instance() inside it is the list of that
  // client and not of the other.
  const auto choose = [&](const std::string& name) {
    tab.forShown([] {
      GameCanvas::instance().endDlg();  // nobody answers at the last one
      ServerListScreen::showServerList();
    });
    tap(name);
    EXPECT_EQ(tab.forShown([] { return ServerList::instance().selectedName(); }), name);
  };
  const auto atNextStart = [&] {
    return tab.forShown([] {
      ServerList::instance().loadStoredServerList();
      return ServerList::instance().selectedName();
    });
  };
  choose("Mây");
  tab.openSecond();
  steps(100);
  EXPECT_EQ(atNextStart(), "Mây") << "the player has chosen no other for this one";
  tab.showFirst();
  choose("Gió");
  tab.openSecond();
  choose("Mây");
  // The order is now turned round: Mây is index 0 and Gió index 1. Both clients chose under the
  // old order, so a choice kept as a bare index would send each to the other's server.
  servers.parseServerList(cloud + wind + others);
  EXPECT_EQ(atNextStart(), "Mây");
  tab.showFirst();
  EXPECT_EQ(atNextStart(), "Gió");
  choose("Gió");
  tab.openSecond();
  EXPECT_EQ(atNextStart(), "Mây") << "nobody has chosen another one there";
  // Another program overwrites the stored choice while this client runs. A new list must then be
  // matched with the choice the client holds in memory, Mây, and not with the record, which says
  // Gió.
  const auto atNextList = [&] {
    RecordStore::saveString("svselect:", "Gió:127.0.0.1:1");  // by another program
    ServerList::instance().parseServerList(wind + cloud + others);
    return ServerList::instance().selectedName();
  };
  EXPECT_EQ(tab.forShown(atNextList), "Mây");
}

TEST_F(ServerListTest, ABadListChangesNothing) {
  servers.parseServerList(TWO_SERVERS);
  std::string endless;
  // Counts from 0 to 200 inclusive, which makes 201 servers, one more than a round 200. Each entry
  // is valid by itself; it is their number that has to be refused.
  for (int i = 0; i <= 200; i++) endless += "A:h:1:0,";
  const std::string farAway = "A:" + std::string(300, 'h') + ":1:0,0,0";
  // Each text is wrong in its own way: no fields, nothing at all, no server, a port that is no
  // number, region 7, an empty host, too many servers, a host of 300 letters. After each throw the
  // two old servers must remain, so parsing may replace the list just when all of it has been
  // read.
  for (const std::string& text : std::vector<std::string>{"abc", "", "0,0", "A:h:x:0,0,0", "A:h:1:7,0,0",
                                                          "A::1:0,0,0", endless + "0,0", farAway}) {
    EXPECT_THROW(servers.parseServerList(text), BadInput) << text;
    EXPECT_EQ(servers.count(), 2) << text;
  }
  // The same for a stored list that can't be read: the start has to go on with some servers and a
  // selection, since a player with a damaged record could otherwise never log in.
  RecordStore::saveBytes("VTlink2", Bytes{0, 3, 'x', 'y', 'z'});
  EXPECT_FALSE(namesAtNextStart().empty());
  EXPECT_NE(servers.selectedName(), "");
  // The unreadable record is an expected error here, so what was noted about it is removed before
  // the test ends.
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(LoginTest, KeepsThePairThatWasSent) {
  SavedAccount::save(own);
  LoginScreen& form = LoginScreen::instance();
  // The form is opened between two saves of the same account, and guestLogin is left over from a
  // quick game. play() must nevertheless send the named account, and the stored pair must still be
  // that one when "check" has been written.
  form.switchToMe();
  SavedAccount::save(own);
  LoginScreen::shared().guestLogin = true;  // of a quick game before
  form.play();
  EXPECT_TRUE(waitUntil([] { return RecordStore::loadInt("check") != -1; }));
  EXPECT_EQ(SavedAccount::load(), own);
}

TEST_F(LoginTest, ARefusedAccountIsNotStored) {
  registerAccount({"thu@vantaro.vn", "x12345"});
  EXPECT_TRUE(waitUntil([&] { return server.waitFor("registerAccount", 1, std::chrono::milliseconds(1)); }));
  // The request has arrived, but its answer needs time to come back. Without these steps the
  // account would be found missing simply because nothing had been answered yet.
  steps(50);
  EXPECT_EQ(SavedAccount::load(), Account());
  registerAccount({"moi@vantaro.vn", "Xy12345"});
  EXPECT_TRUE(waitUntil([&] { return !SavedAccount::load().username.empty(); }));
  const Account made = {"moi@vantaro.vn", "Xy12345"};
  EXPECT_EQ(SavedAccount::load(), made);
  // The list holds one entry although two registrations were sent, so the refused account hasn't
  // slipped in there either.
  EXPECT_EQ(AccountList::instance().accounts, std::vector{made});
}

TEST_F(LoginTest, TheLastWordOfAServerThatHangsUpCounts) {
  // The server keeps quiet about the registration, so that the test can send the result itself in
  // the same breath as the end of the connection.
  server.with([](practice::Game& game) { game.manners.unanswered = {"registerAccount"}; });
  const Account made = {"moi@vantaro.vn", "Xy12345"};
  registerAccount(made);
  ASSERT_TRUE(isAsked("registerAccount"));
  sendAndHangUp(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  while (session() == SessionState::Open) std::this_thread::yield();
  constexpr int stepsInAFrame = 5;  // as at a high speed of the game
  // No step has run since the result was sent, so the result and the end of the connection both
  // wait for this single frame. The result must be handled first; if the end came first, the new
  // account would be lost to the player.
  engine::stepProgram(program, stepsInAFrame);
  EXPECT_EQ(SavedAccount::load(), made);
}

TEST_F(LoginTest, WhoeverIsRefusedReadsTheReason) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  SavedAccount::save(own);
  const std::string reason = "Đang bảo trì";
  // Runs on through all cases, because the server counts the requests of the whole test: the first
  // case waits for login 1, the fourth for login 4.
  int logins = 0;
  const practice::Packet box = practice::Packet(ServerCommand::SERVER_DIALOG).text(reason);
  const struct {
    const char* what;
    practice::Packet refusal;
    int secondsLater;
  } cases[] = {
      {"a box, and the end", box, 0},
      {"a box", box, 1},
      {"a short text", practice::Packet(ServerCommand::SERVER_INFO).text(reason), 1},
      {"a letter", practice::Packet(ServerCommand::NPC_POPUP).int16(0).text(reason).byte(0), 1},
  };
  for (const auto& [what, refusal, secondsLater] : cases) {
    SCOPED_TRACE(what);
    LoginScreen::instance().switchToMe();
    LoginScreen::instance().play();
    ASSERT_TRUE(isAsked("login", ++logins));
    std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
    // Two orders of events. With a second in between, the text is painted first and the connection
    // ends 50 steps later; with 0 both come together, and the client learns of the end almost as
    // soon as of the reason.
    if (secondsLater > 0) {
      ConnectionWatch::instance().startWait();  // the offer of pictures has ended it
      server.sendToAll(refusal);
      ASSERT_TRUE(waitUntil([&] { return isPainted(reason); }));
      steps(secondsLater * 50);
      server.hangUp();
    } else {
      sendAndHangUp(refusal);
    }
    ASSERT_TRUE(waitUntil([] { return session() == SessionState::Idle; }));
    // Time enough for the message about a lost server to appear. It must not take the place of the
    // reason, and one key must then lead to the menu without a second box.
    steps(100);
    EXPECT_TRUE(isPainted(reason));
    press("return");
    EXPECT_TRUE(isMenuCurrent());
    steps(50);
  }
}

TEST_F(LoginTest, AnInterruptedRedirectDoesNotSpoilTheNext) {
  LoginMenuScreen::showLoginMenu();
  // 100 is no server of the list, so no redirect may begin. The next one, to server 0, does begin
  // and is broken off after 30 steps.
  LoginMenuScreen::startRedirect(100);
  EXPECT_FALSE(LoginMenuScreen::isRedirecting());
  LoginMenuScreen::startRedirect(0);
  steps(30);
  LoginMenuScreen::endRedirect();
  // 5 is stored as a mark. The second redirect must run to its end and write 0 over it; if the one
  // broken off had left anything behind, the 5 could still be there.
  RecordStore::saveInt("svselect", 5);
  LoginMenuScreen::startRedirect(0);
  EXPECT_TRUE(waitUntil([&] { return !LoginMenuScreen::isRedirecting(); }));
  EXPECT_EQ(RecordStore::loadInt("svselect"), 0);
}

TEST_F(LoginTest, ALostServerIsToldAndTriedAgain) {
  LoginMenuScreen::showLoginMenu();
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  server.door = practice::Server::Door::emptyKey;  // a failed attempt, however late its end is noticed
  server.hangUp();
  ASSERT_TRUE(waitUntil([&] { return isPainted(LOST); }));
  // The first return asks for another try, which shows the waiting text and fails again because
  // the door stays shut. The second return gives up: the session stays idle and no box is left.
  press("return");
  ASSERT_TRUE(waitUntil([&] { return isPainted("Xin chờ"); }));
  ASSERT_TRUE(waitUntil([&] { return isPainted(LOST); })) << "after four attempts";
  press("return");
  steps(100);
  EXPECT_EQ(session(), SessionState::Idle);
  EXPECT_EQ(canvas.currentDialog, nullptr);

  ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});
  steps(2);
  // The door opens before the key is pressed, since the key starts the attempt. A loss that is
  // reported later must offer a new try again, although the player gave up the one before.
  server.door = practice::Server::Door::open;
  press("return");
  EXPECT_TRUE(waitUntil([&] { return session() == SessionState::Open; }));
}

TEST_F(LoginTest, ALostServerLeavesWhatIsBeingTyped) {
  LoginScreen::instance().switchToMe();
  LoginScreen::instance().enterRegisterMode();
  steps(1);
  press("down");
  press("up");
  type("bao@mail.vn");
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  // The loss must put its box over the form without leaving or rebuilding it. Otherwise the typed
  // address would be gone once the box is closed.
  server.hangUp();
  ASSERT_TRUE(waitUntil([&] { return isPainted(LOST); }));
  press("return");
  steps(2);
  EXPECT_TRUE(isPainted("bao@mail.vn"));
}

TEST_F(LoginTest, AServerThatNeverStopsTalkingCanBeLeft) {
  LoginMenuScreen::showLoginMenu();
  // Returns whether the text is painted one step after it was said. False therefore means held
  // back or dropped, and the checks further down tell which of the two.
  const auto say = [&](const char* text) {
    hear(practice::Packet(ServerCommand::SERVER_DIALOG).text(text));
    steps(1);
    return isPainted(text);
  };
  EXPECT_TRUE(say("Một"));
  EXPECT_FALSE(say("Hai")) << "one reads the first one";
  tap("OK");
  // Twenty rounds of 100 ms are two seconds in all, but the server is never silent for longer than
  // 100 ms. It is the silence that counts, so no box may open, while each text still ends the wait
  // that was just started.
  for (int i = 0; i < 20; i++) {
    engine::skipTime(100);
    ConnectionWatch::instance().startWait();
    EXPECT_FALSE(say("Ba"));
    EXPECT_FALSE(canvas.waitingPicture) << "that is an answer, too";
  }
  EXPECT_FALSE(canvas.currentDialog);
  // A whole second without a word is silence enough. What was held back now comes in one box,
  // which is why "Hai" and "Ba" are looked for together.
  engine::skipTime(1000);
  steps(2);
  EXPECT_TRUE(isPainted("Hai") && isPainted("Ba")) << "once it is silent";
  press("return");
  engine::skipTime(1000);
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("").byte(2));
  EXPECT_FALSE(canvas.currentDialog) << "this one has no button";
  LoginScreen::instance().switchToMe();
  // At the form the player waits for an answer, so the text appears at once. The next one finds a
  // box open and is kept for later.
  ConnectionWatch::instance().startWait();
  EXPECT_TRUE(say("Sai mật khẩu")) << "it answers the player";
  EXPECT_FALSE(say("Năm"));
  press("return");
  LoginScreen::instance().switchToMe();
  say("Bảo trì");
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("").byte(2));
  EXPECT_FALSE(canvas.currentDialog);
  // Two seconds of silence would bring up the kept text at the menu, but not at the form, where a
  // box would catch the keys. Back at the menu it appears within two steps.
  engine::skipTime(2000);
  steps(2);
  EXPECT_FALSE(canvas.currentDialog) << "while he types";
  EXPECT_TRUE(LoginScreen::isCurrent());
  LoginMenuScreen::showLoginMenu();
  steps(2);
  EXPECT_TRUE(isPainted("Năm"));
  EXPECT_FALSE(say("Sáu"));
  press("return");

  // This text goes over the real line just before the player leaves for the list of servers.
  // Leaving closes the session, and whatever is still on its way must not open a box over the
  // list.
  server.sendToAll(practice::Packet(ServerCommand::SERVER_DIALOG).text("Ba"));
  ServerListScreen::showServerList();
  steps(5);
  EXPECT_EQ(session(), SessionState::Idle);
  EXPECT_EQ(canvas.currentScreen, &ServerListScreen::instance());
  EXPECT_FALSE(canvas.currentDialog);
  LoginMenuScreen::showLoginMenu();
  // "Sáu" was held back when its server was left. It has to be dropped with that connection, or it
  // would now look like a word of the next server.
  engine::skipTime(2000);
  steps(2);
  EXPECT_FALSE(isPainted("Sáu")) << "the next server has not said it";
}

TEST_F(LoginTest, ARegistrationWithoutAServerDoesNotWait) {
  server.door = practice::Server::Door::emptyKey;
  Session::instance().close();
  steps(3);  // the next attempt is taken at once
  // With the door shut the registration can't be sent. It must end with the message at the menu
  // and not with a wait for an answer that can't come.
  registerAccount({"thu@vantaro.vn", "x12345"});
  EXPECT_TRUE(waitUntil([&] { return isPainted(LOST); }));
  EXPECT_TRUE(isMenuCurrent());

  press("return");
  ConnectionWatch::instance().connect();
  Session::instance().close();
  registerAccount({"thu@vantaro.vn", "x12345"});
  steps(1);
  EXPECT_TRUE(isPainted(LOST)) << "so soon after the last attempt there is no other";
}

TEST_F(LoginTest, TheFormOfTheServerStaysFilledInWhenTheServerIsGone) {
  hear(ServerCommand::SHOW_REGISTER_FORM, {});
  steps(1);
  tap(TextTable::instance().accountNameCaption);
  type("an@vantaro.vn");
  // The failure is handed in while the form is half filled. The box lies over the form, and once
  // it is closed both the text and the way to a connection must still be there.
  ConnectionWatch::instance().handle({ConnectionEvent::Failed, true});
  steps(2);
  EXPECT_TRUE(isPainted(LOST));
  press("return");
  steps(1);
  EXPECT_TRUE(isPainted("an@vantaro.vn"));
  press("down");
  type("Xy12345");
  tap("OK");
  ASSERT_TRUE(isAsked("sendAccountForm"));
  // Sent by the server over the line and not through hear(), because the point is that the client
  // listens to the connection that was made after the failure.
  server.sendToAll(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  EXPECT_TRUE(waitUntil([] { return SavedAccount::name() == "an@vantaro.vn"; }))
      << "the new connection is heard, too";
}

TEST_F(LoginTest, AnAccountThatIsTypedBeforeTheDownloadLeadsBackToIt) {
  LoginScreen::instance().switchToMe();
  steps(1);
  tap(TextTable::instance().accountCaption);
  type(own.username);
  press("down");
  type(own.password);
  steps(1);
  tap("OK");
  // The OK can't lead into the game before the pictures are there. The player lands at the menu
  // with its greeting, and the account is stored so that it needn't be typed again.
  EXPECT_TRUE(isMenuCurrent() && isGreeted());
  EXPECT_EQ(SavedAccount::load(), own);
}

TEST_F(LoginTest, WhatIsToldOfALeftServerCountsNoMore) {
  MessageDispatcher& dispatcher = MessageDispatcher::instance();
  // Both reports arrive while no session is open, so they tell of a connection that is over.
  // Neither may change the screen or the state, nor may a loss with false lead to the page for the
  // download.
  dispatcher.report({ConnectionEvent::Lost, true});
  dispatcher.report({ConnectionEvent::Connected, true});
  steps(2);
  EXPECT_TRUE(isMenuCurrent());
  EXPECT_EQ(session(), SessionState::Idle);
  dispatcher.report({ConnectionEvent::Lost, false});
  steps(2);
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::Menu) << "nothing to download";
}

TEST_F(LoginTest, ACalledOffDownloadStoresNothingMore) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestResource"}; });
  // The first byte tells what kind of message follows. The offer carries version 9 and the end 8;
  // the difference is wanted, as it shows below which of the two is stored.
  const Bytes offer = {0, 0, 0, 0, 9}, begin = {1, 0, 1}, file = {2, 0, 1, 'a', 0, 0, 0, 1, 7},
              end = {3, 0, 0, 0, 8};
  press("return");
  // Two files are announced and one arrives, hence the 50% expected below.
  hear(ServerCommand::RESOURCE, {1, 0, 2});
  hear(ServerCommand::RESOURCE, file);
  steps(1);
  EXPECT_TRUE(isPainted("Đang tải... 50%"));
  // Calls the download off. The file and the end that still come in must be ignored: a stored
  // version would make an incomplete set look complete, and nobody would be offered it again.
  press("return");
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::Menu);
  EXPECT_FALSE(RecordStore::loadBytes("x2a"));
  hear(ServerCommand::RESOURCE, file);
  hear(ServerCommand::RESOURCE, end);
  EXPECT_FALSE(RecordStore::loadString("ResVersion"));
  EXPECT_FALSE(RecordStore::loadBytes("x2a"));
  steps(50);
  EXPECT_EQ(session(), SessionState::Idle) << "or the server offers it again";

  hear(ServerCommand::RESOURCE, offer);
  press("return");
  hear(ServerCommand::RESOURCE, begin);
  steps(1);
  EXPECT_TRUE(isPainted("Đang tải... 0%"));
  hear(ServerCommand::RESOURCE, end);
  // The version of the offer is kept, 9, and not the 8 of the end.
  EXPECT_EQ(RecordStore::loadString("ResVersion"), "9") << "what was offered";
  EXPECT_EQ(LoginMenuScreen::page(), LoginMenuScreen::Page::Menu);
}

// On a slow line the player has tapped before the question for the download comes.
TEST_F(LoginTest, NobodyPlaysWithoutThePictures) {
  SavedAccount::save(own);
  LoginScreen::instance().switchToMe();
  LoginScreen::instance().play();
  // Waits until the login has gone through before the request to create a character is heard. The
  // question about the download must still come first, and no character may be selected behind it.
  ASSERT_TRUE(isAsked("sendClientReady"));
  hear(practice::Packet(ServerCommand::OPEN_CREATE_CHAR));  // asked for before the offer came
  steps(2);
  ASSERT_TRUE(isPainted("Tải dữ liệu"));
  EXPECT_FALSE(server.waitFor("selectCharacter", 1, std::chrono::milliseconds(50)));

  server.with([](practice::Game& game) { game.manners.unanswered = {"requestResource"}; });
  tap("Tải dữ liệu");
  hear(ServerCommand::RESOURCE, {1, 0, 2});
  hear(ServerCommand::RESOURCE, {2, 0, 1, 'a', 0, 0, 0, 1, 7});
  // The same offer once more, in the middle of the download. It must not begin anew: one of two
  // files is there, so the bar stays at 50%.
  hear(practice::Packet(ServerCommand::RESOURCE, 0).int32(1));
  steps(1);
  EXPECT_TRUE(isPainted("Đang tải... 50%")) << "though it was offered again";
  hear(ServerCommand::RESOURCE, {3, 0, 0, 0, 1});
  // The interrupted way into the game goes on by itself after the download, up to the list where a
  // character can be made.
  EXPECT_TRUE(waitUntil([] { return isPainted("Tạo mới"); }));
}

TEST_F(LoginTest, ADownloadThatLacksAFileForTheSecondClientIsNoSet) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestResource"}; });
  // A folder stands where the second client's copy of the file would go, so writing that copy
  // fails while the first one succeeds. The version must then stay unset, as it vouches for the
  // files of both clients.
  std::filesystem::create_directories(dataFolder() + "/second/x2a");
  hear(practice::Packet(ServerCommand::RESOURCE, 0).int32(9));
  press("return");
  hear(ServerCommand::RESOURCE, {1, 0, 1});
  hear(ServerCommand::RESOURCE, {2, 0, 1, 'a', 0, 0, 0, 1, 7});
  hear(ServerCommand::RESOURCE, {3, 0, 0, 0, 9});
  EXPECT_TRUE(RecordStore::loadBytes("x2a"));
  EXPECT_FALSE(RecordStore::loadString("ResVersion"));
}

TEST_F(LoginTest, WhoeverRegistersOnTheFormOfTheServerPlaysOn) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"sendAccountForm", "login"}; });
  hear(ServerCommand::SHOW_REGISTER_FORM, {});
  // The address ends with a space on purpose; the request must carry it without one. Otherwise the
  // account would be registered under a name that no later login sends.
  for (const char* text : {"moi@vantaro.vn ", "Xy12345"}) {
    press("down");
    type(text);
  }
  tap("OK");
  ASSERT_TRUE(isAsked("sendAccountForm"));
  EXPECT_EQ(server.last("sendAccountForm").text("t8"), "moi@vantaro.vn") << "as a login would send it";
  hear(practice::Packet(ServerCommand::REGISTER_RESULT, 0).text("Đã có người dùng"));
  steps(1);
  EXPECT_TRUE(isPainted("Đã có người dùng"));
  press("return");
  steps(1);
  // The refusal has left both fields filled in, so OK alone is enough to send the form a second
  // time. Once it is accepted, the login follows without another key.
  tap("OK");
  ASSERT_TRUE(isAsked("sendAccountForm", 2));
  hear(practice::Packet(ServerCommand::REGISTER_RESULT, 1));
  EXPECT_TRUE(isAsked("login"));
}

TEST_F(LoginTest, WhereNothingCanBeKeptNoRestartIsAskedFor) {
  const TextTable& texts = TextTable::instance();
  // The same message is ignored as long as nobody is logged in, and asks for a restart afterwards.
  hear(ServerCommand::CLIENT_TYPE, {1});
  steps(1);
  EXPECT_FALSE(isPainted(texts.restartToUpdate)) << "it has only greeted";
  acceptLogin();
  hear(ServerCommand::CLIENT_TYPE, {1});
  steps(1);
  EXPECT_TRUE(isPainted(texts.restartToUpdate));
  std::filesystem::remove(dataFolder() + "/lastZoomlevel");
  // A folder takes the place of the record, so it can't be written any more. The file has to be
  // removed first, as a folder can't be made under a name in use. A restart would then change
  // nothing and could be asked for again and again, so the player reads that nothing is saved.
  std::filesystem::create_directory(dataFolder() + "/lastZoomlevel");
  hear(ServerCommand::CLIENT_TYPE, {1});
  steps(1);
  EXPECT_FALSE(isPainted(texts.restartToUpdate));
  EXPECT_TRUE(isPainted(texts.nothingSaved));
}

TEST_F(LoginTest, ASilentServerIsGivenUpWithoutAFrame) {
  server.with([](practice::Game& game) {
    game.manners.unanswered = {"login", "selectCharacter", "sendAccountForm", "requestGuestAccount"};
  });
  SavedAccount::save(own);
  // Each case begins a wait in another way, and the server leaves its request unanswered. The loop
  // below then gives all of them the same end.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"form of the server",
       [&] {
         hear(ServerCommand::SHOW_REGISTER_FORM, {});
         for (int i = 0; i < 2; i++) {
           press("down");
           type("Binh1");
         }
         tap("OK");
       }},
      {"quick game",
       [&] {
         // Without a stored account the return key at the menu starts a quick game. The account is
         // put back at once because the cases that follow need it.
         SavedAccount::clear();
         PictureDownload::instance() = {};  // as after a download
         LoginMenuScreen::showLoginMenu();
         press("return");
         SavedAccount::save(own);
       }},
      {"login",
       [&] {
         LoginScreen::instance().switchToMe();
         LoginScreen::instance().play();
       }},
      {"character",
       [&] {
         SelectCharScr::shared().roster = {CharSummary()};
         SelectCharScr::showCharSelect();
         SelectCharScr::showCharList(1);
         press("return");
       }},
      {"redirect", [&] {
         LoginMenuScreen::showLoginMenu();
         LoginScreen::instance().play();
       }}};
  for (const auto& [name, ask] : cases) {
    SCOPED_TRACE(name);
    ask();
    // layers::update() moves the client on without painting. A program that isn't shown must
    // notice the silence as well, so the box is painted just in the one step after the return to
    // the menu.
    layers::update();
    EXPECT_TRUE(canvas.waitingPicture);
    EXPECT_EQ(session(), SessionState::Open);
    // With the time set to 0 the limit has long passed, which saves the real wait. The session is
    // still open at this point, so it is the silence that ends it and not a lost line.
    ConnectionWatch::instance().waitCheckTime = 0;  // half a minute later
    layers::update();
    layers::update();
    EXPECT_TRUE(isMenuCurrent());
    EXPECT_FALSE(canvas.waitingPicture);
    steps(1);
    EXPECT_TRUE(isPainted(LOST));
    canvas.endDlg();
    // The next case needs a connection again. Without the greeting its request would fail at once
    // instead of waiting.
    ASSERT_TRUE(waitUntil(isGreeted));
  }
}

TEST_F(LoginTest, OnlyAServerThatThePlayerKnowsLearnsTheAccount) {
  SavedAccount::save(own);
  LoginScreen::instance().switchToMe();
  // Three messages that may each bring about a login: the order to log in again, an accepted
  // registration and a wait of one second. Before the player has logged in here himself, none of
  // them may draw the account out of the client.
  hear(ServerCommand::RELOGIN, {1});
  hear(ServerCommand::REGISTER_RESULT, {1});
  hear(ServerCommand::LOGIN_WAIT, {0, 1});
  // Makes the countdown's next second due at once, so that it has run out before the check below.
  // Otherwise no login would prove nothing.
  LoginScreen::shared().relogTickAt = 0;
  steps(2);
  EXPECT_FALSE(server.waitFor("login", 1, std::chrono::milliseconds(100)));
  // Login 1 is the player's own, and now the order to log in again is obeyed with login 2. After
  // the password has been changed it is refused again, as this server has never been sent the new
  // one.
  LoginScreen::instance().play();
  hear(ServerCommand::RELOGIN, {1});
  EXPECT_TRUE(isAsked("login", 2));
  SavedAccount::save({own.username, "Xy9"});  // typed since then
  hear(ServerCommand::RELOGIN, {1});
  EXPECT_FALSE(server.waitFor("login", 3, std::chrono::milliseconds(100)));
}

TEST_F(LoginTest, AServerCannotTakeAnAccountAway) {
  const Bytes quickAccount = {0, 1, 'x'}, loginAccepted = {4, 0, 0, 0, 0, 0, 0};
  const std::string guest = "khach1";
  // Both messages come unasked. A server could send them to put its own quick account in the place
  // of the player's, so neither the guest nor the named account may change.
  const auto harm = [&] {
    hear(ServerCommand::QUICK_ACCOUNT, quickAccount);
    hear(ServerCommand::NOT_MAP, loginAccepted);
  };
  SavedAccount::saveGuest(guest);
  harm();
  EXPECT_EQ(SavedAccount::guest(), guest);
  // The guest is removed so that the second call meets a client with nothing but the named
  // account.
  SavedAccount::saveGuest("");
  SavedAccount::save(own);
  harm();
  EXPECT_EQ(SavedAccount::load(), own);
}

TEST_F(LoginTest, ALongCountdownEndsInALogin) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"login"}; });
  SavedAccount::save(own);
  Screen* const screens[] = {&LoginScreen::instance(), &LoginMenuScreen::instance()};
  int logins = 0;
  for (Screen* screen : screens) {
    screen->switchToMe();
    // Counts the stored account as one that this server has been sent already. The countdown ends
    // in a login for such an account alone.
    markSent();
    hear(ServerCommand::LOGIN_WAIT, {0, 40});
    steps(20);
    // Twenty steps are less than a second, so of the 40 seconds more than 20 must be left. The
    // exact number is read back because it may change by one around a tick.
    EXPECT_GT(LoginScreen::shared().relogSeconds, 20);
    const std::string seconds = std::to_string(LoginScreen::shared().relogSeconds) + "s";
    EXPECT_TRUE(isPainted(TextTable::instance().pleaseWait + " " + seconds));
    EXPECT_TRUE(waitUntil([&] {
      // Each poll makes a second of the countdown pass and at the same time lets the limit for an
      // answer run out. The countdown has to go on regardless: 40 seconds are longer than the half
      // minute after which a silent server is given up.
      LoginScreen::shared().relogTickAt = ConnectionWatch::instance().waitCheckTime =
          0;  // a second later, and half a minute
      return LoginScreen::shared().relogSeconds == 0;
    }));
    // The loop has left waitCheckTime at 0. Without a new start the wait for the coming login
    // would count as over before the request is sent.
    ConnectionWatch::instance().startWait();
    EXPECT_TRUE(isAsked("login", ++logins));
  }

  hear(ServerCommand::LOGIN_WAIT, {0, 1});
  // Going back to the menu must end the countdown. The tick is made due again, so that a countdown
  // still running would send its login at once.
  LoginMenuScreen::showLoginMenu();  // the connection was lost meanwhile
  LoginScreen::shared().relogTickAt = 0;
  steps(2);
  EXPECT_FALSE(server.waitFor("login", logins + 1, std::chrono::milliseconds(100)));
}

TEST_F(LoginTest, AnAcceptedLoginEndsWithItsConnection) {
  // Holds the login right after it is accepted, before a character is asked for. Leaving at this
  // moment must reset the accepted state, or the next connection would ask for a character without
  // any login.
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestMapData"}; });
  SavedAccount::save(own);
  LoginScreen::instance().play();
  ASSERT_TRUE(waitUntil([] { return GameDataHandshake::instance().isLoginAccepted(); }));
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  LoginScreen::instance().switchToMe();
  steps(3);
  EXPECT_FALSE(server.waitFor("selectCharacter", 1, std::chrono::milliseconds(100)));
}

TEST_F(LoginTest, AnotherProgramsAccountsStayInTheList) {
  AccountList& list = AccountList::instance();
  list.rememberAccount(own);
  const Account theirs[] = {{"An", "x12345"}, {"Binh", "x12345"}};
  const std::string stored = own.username + "$" + own.password;
  // Another program has written An in front of the own account, while the list in memory knows
  // just the own one. Adding Binh must start from the record, which gives Binh, An, own; writing
  // the list in memory would have lost An.
  RecordStore::saveSecret("accManager", "An$x12345|" + stored);
  list.rememberAccount(theirs[1]);
  EXPECT_EQ(list.accounts, (std::vector{theirs[1], theirs[0], own}));
  // The record again lacks Binh, whom the list in memory still has. After the own account is
  // removed An alone is left, so removing reads the record first as well.
  RecordStore::saveSecret("accManager", "An$x12345|" + stored);
  list.removeAccount(own);
  EXPECT_EQ(list.accounts, std::vector{theirs[0]});
}

TEST_F(LoginTest, TheAccountListEndsWithItsForm) {
  AccountList::instance().rememberAccount(own);
  LoginScreen& form = LoginScreen::instance();
  form.switchToMe();
  steps(1);
  EXPECT_FALSE(isPainted(own.username));
  press("f1");  // the left soft key opens the list
  ASSERT_TRUE(isPainted(own.username));
  // Leaves while the list is still open. If the list outlived its form it would go on catching
  // keys, and the chat field below would stay empty.
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());

  InputField chat;
  chat.focus();
  // One update after the focus and one after the keys, since the field isn't part of a screen that
  // would do it.
  chat.update();
  type("xính");
  chat.update();
  EXPECT_EQ(chat.getText(), "xính");
}

TEST_F(PlayingTest, TheMapBehindANewCharacterHasItsColours) {
  auto& images = BgItem::shared().images;
  // Pictures and tile set of the map played before are removed, so that a match below must come
  // from the map behind the new character.
  images.clear();
  TileMap::instance().tileSetId = 0;  // of another map
  CreateCharScreen::instance().switchToMe();
  steps(1);
  press("down");
  bool isTinted = false;
  for (int race = 0; race < 3; race++) {  // only one of them has such things
    press("right");
    // The key of each picture holds its layer and tile set. A layer other than 0 with the current
    // tile set is a tinted one, and the |= keeps a find from any of the three rounds.
    isTinted |= std::ranges::any_of(images, [](const auto& each) {
      return each.first.layer != 0 && each.first.tileSet == TileMap::instance().tileSetId;
    });
  }
  EXPECT_TRUE(isTinted);
}

TEST_F(ClientTest, ANewNameIsTypedWithoutATap) {
  CreateCharScreen::instance().switchToMe();
  steps(2);
  type("Minh Sơn");
  steps(1);
  EXPECT_TRUE(isPainted("Minh Sơn"));
}

TEST_F(PlayingTest, AutomaticLoginComesBackFromALostServer) {
  SavedAccount::saveGuest("khach1");
  markSent();
  ModController::instance().performWord("alogin");
  // Gives the character something to go on with. Together with the line typed below it shows that
  // settings and unsent text outlive the connection, not just the place in the world.
  ModController::instance().performWord("atc mua cá");
  const int charId = Char::getOwnChar().charId;
  press("r");
  type("chào bạn");
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Bảo trì"));
  server.hangUp();
  ASSERT_TRUE(waitUntil([&] { return !WorldScreen::isCurrent(); }));
  EXPECT_TRUE(waitUntil([&] {
    // Set at each poll because each screen on the way starts its time anew. Set just once, it
    // would hurry the first screen alone.
    AutoLoginState::current()->armedAt = 0;  // each screen has stood long enough
    return WorldScreen::isCurrent() && !ConnectionWatch::instance().isLoadingMap;
  }));
  EXPECT_EQ(Char::getOwnChar().charId, charId);
  EXPECT_TRUE(ModSettings::instance().autoChatOn) << "the character goes on with what it was told to do";
  EXPECT_TRUE(waitUntil([] { return isPainted("chào bạn"); })) << "the line is still to be sent";
  EXPECT_TRUE(isPainted("Bảo trì")) << "why it was";
  EXPECT_EQ(countRequests("login"), 2) << "each time once";
  // Two selections for each login: 2 for the way in at the beginning and 2 for the way back make
  // 4. A higher number would mean that the automatic login had acted twice on one screen.
  EXPECT_EQ(countRequests("selectCharacter"), 4) << "each time to see them, then to play";

  constexpr int hill = 1;
  const ChatTextField& line = ChatTextField::instance();
  // The key is repeated because a line may not be accepted at once after the last one. Once it is
  // gone a change of map must not bring it back, as it would if it were still noted as unsent.
  EXPECT_TRUE(waitUntil([&] {
    press("return");
    return !line.isShown;
  }));
  goTo(hill);
  EXPECT_FALSE(line.isShown) << "it has been sent";
}

TEST_F(PlayingTest, AutomaticLoginWaitsForNoAnswerToTheOldServer) {
  SavedAccount::saveGuest("khach1");
  markSent();
  ModController::instance().performWord("alogin");
  // Two questions, of which one is shown and the other waits behind it. Both belong to the old
  // server; left open, they would block the way back, since nobody is there to answer.
  for (const char* question : {"Nghỉ nhé?", "Còn đó không?"}) {
    hear(practice::Packet(ServerCommand::SERVER_CONFIRM, 0).text(question));
  }
  steps(2);
  ASSERT_TRUE(isPainted("Nghỉ nhé?"));
  RecordStore::deleteRecord("ResVersion");                      // and the pictures are loaded on the way, too
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  server.hangUp();
  ASSERT_TRUE(waitUntil([&] { return !WorldScreen::isCurrent(); }));
  ASSERT_TRUE(waitUntil([] {
    if (wayIn() == WayIn::Pictures) return true;
    // Marks the automatic login as done at each poll, so that it can't go on before the offer of
    // the pictures has come. The loop after this one then lets it act again from that page.
    AutoLoginState::current()->done = true;  // on a slow line, all that it can do so far
    return false;
  }));
  EXPECT_TRUE(waitUntil([&] {
    AutoLoginState::current()->armedAt = 0;  // each screen has stood long enough
    return WorldScreen::isCurrent() && !ConnectionWatch::instance().isLoadingMap;
  }));
}

TEST_F(PlayingTest, AutomaticLoginLeavesTheChoiceToThePlayer) {
  constexpr int another = 4711;
  SavedAccount::saveGuest("khach1");
  markSent();
  server.with([](practice::Game& game) {
    // A second character for the same guest. Who comes back at the end tells whether the player's
    // choice was respected.
    game.accounts.find("khach1")->characters.push_back(practice::newCharacter(another, "Minh Sơn", 1, 0));
  });
  ModController::instance().performWord("alogin");
  for (const bool byHand : {true, false}) {
    const int logins = countRequests("login");
    std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
    // Without delay the menu connects quickly. The delay is raised afterwards, so that the
    // automatic login would have time to act while the player's own request is still under way.
    server.delay = 0;
    server.hangUp();
    ASSERT_TRUE(waitUntil([] { return LoginMenuScreen::isCurrent() && Session::instance().isConnected(); }));
    server.delay = 4000;  // longer than any screen stands before it is left
    if (byHand) {
      play(10);
      // The player is faster than the automatic login and picks the second character. In the next
      // round nobody presses a key, and the client must come back with the same one, as it was
      // played last.
      press("return");
      ASSERT_TRUE(waitUntil(SelectCharScr::isCurrent));
      press("down");
      press("return");
    }
    ASSERT_TRUE(waitUntil([] { return Char::getOwnChar().charId != 0; }));
    playFor(std::chrono::seconds(5));
    EXPECT_EQ(Char::getOwnChar().charId, another);
    // One login per round. A second would mean that the automatic login had sent its own beside
    // the player's.
    EXPECT_EQ(countRequests("login"), logins + 1);
  }
}

TEST_F(PlayingTest, AMapThatNeverComesHoldsNobody) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"requestGateChange", "transportNow"}; });
  OwnChar& own = Char::getOwnChar();
  const auto& gates = TileMap::instance().gates;
  // Finds the first gate whose isEntry is false. The character is then put into the middle of it,
  // at its lower edge, which is enough to make the client ask for the next map.
  const auto gate = std::ranges::find(gates, false, [](const auto& each) { return each->isEntry; });
  ASSERT_NE(gate, gates.end());
  const int before = own.x, asked = countRequests("requestGateChange");
  own.x = ((*gate)->minX + (*gate)->maxX) / 2;
  own.y = (*gate)->maxY;
  ASSERT_TRUE(waitUntil([&] { return countRequests("requestGateChange") > asked; }));
  play(50);
  // A hit arrives during the wait. It must not free the character: the left key still moves it
  // nowhere, because the answer to the gate may yet come.
  hear(practice::Packet(ServerCommand::MOB_ATTACK_ME, 0).amount(1).int32(0));
  const int waitsAt = own.x;
  hold("left");
  play(20);
  release("left");
  EXPECT_EQ(own.x, waitsAt) << "the map may still come";
  engine::skipTime(10'000);
  EXPECT_TRUE(waitUntil([&] { return !own.isMovedByOthers(); }));
  play(20);
  // The client has given up, but the character still stands in the gate. It must not ask again at
  // each step, so the count stays at one more than before.
  EXPECT_EQ(countRequests("requestGateChange"), asked + 1) << "though the feet are still in the gate";
  // Stepping out of the gate clears the refusal; without that the gate would stay shut for good.
  own.x = before;
  play(5);
  EXPECT_FALSE(Char::getOwnChar().exitRefused) << "the next try counts";

  // The second attempt meets a server that leaves requestLevelCaptions unanswered as well. The
  // character must get free all the same, and the time skipped is therefore longer, 15 seconds
  // instead of 10.
  server.with([](practice::Game& game) { game.manners.unanswered.insert("requestLevelCaptions"); });
  own.x = ((*gate)->minX + (*gate)->maxX) / 2;
  ASSERT_TRUE(waitUntil([&] { return countRequests("requestGateChange") == asked + 2; }));
  play(20);
  engine::skipTime(15'000);
  EXPECT_TRUE(waitUntil([] { return !Char::getOwnChar().exitRequested; }))
      << "nor with a server that is mute";
  server.with([](practice::Game& game) { game.manners.unanswered.erase("requestLevelCaptions"); });

  // The same for a journey: the client leaves the world's screen and waits for a map, and must
  // return to it when none comes.
  hear(practice::Packet(ServerCommand::TRANSPORT_NOW).int16(0).byte(0));
  ASSERT_TRUE(waitUntil([&] { return countRequests("transportNow") > 0; }));
  play(5);
  engine::skipTime(10'000);
  EXPECT_TRUE(waitUntil([] { return WorldScreen::isCurrent(); }));
}

TEST_F(PlayingTest, AGateThatWasAskedForEndsWithTheLogin) {
  // Set by hand, as if the gate had been asked for just before leaving. Were it still set after
  // the logout, the ten seconds skipped below would bring a request to a server where nobody is
  // logged in.
  Char::getOwnChar().exitRequested = true;
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  ASSERT_TRUE(waitUntil([] { return Session::instance().isConnected(); }));  // the menu connects
  const int asked = countRequests("requestLevelCaptions");
  play(3);
  engine::skipTime(10'000);
  play(20);
  EXPECT_EQ(countRequests("requestLevelCaptions"), asked) << "nobody is logged in";
}

TEST_F(PlayingTest, NobodyWaitsForATradeThatEndsWithTheConnection) {
  // Opened without a partner, so an answer is awaited from the start. Losing the connection must
  // end that wait together with the panel.
  PanelScreen::instance().open(PanelScreen::TYPE_TRADE);
  PanelScreen::instance().show();
  play(30);
  server.door = practice::Server::Door::emptyKey;  // it doesn't come back at once
  server.hangUp();
  ASSERT_TRUE(waitUntil([] { return LoginMenuScreen::isCurrent(); }));
  play(60);  // longer than an answer may take before the player is told to wait
  EXPECT_FALSE(isPainted("Xin chờ"));
}

TEST_F(PlayingTest, ThePicturesOfAMobThatNeverCameAreAskedForAgain) {
  MobTemplate& mob = *Mob::findTemplate(0);
  // An object without content stands for pictures that are on their way, and as long as it is
  // there nobody asks for them. The answer can't come after the logout, so the pointer has to be
  // emptied.
  mob.spriteData = std::make_shared<EffectData>();  // as while the server is asked
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  EXPECT_FALSE(mob.spriteData) << "until the next one appears";
}

TEST_F(PlayingTest, WhoeverLeavesAboardAShipStaysAtTheMenu) {
  Session::instance().isHeld = true;
  // 500 steps are more than the 100 and 20 played here, so the hold can't run out by itself. If
  // the session is free at the end, it is the logout that has freed it.
  WorldScreen::shared().moveHoldSteps = 500;
  // The map arrives behind the hold. It has to be dropped with the old connection, or once freed
  // it would take the player from the menu back into the world.
  onServer([](practice::World& world, practice::Hero& hero) { world.travel(hero, 1, 0, -1); });
  play(100);  // the new map has come and is held back
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  play(20);
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
  EXPECT_FALSE(Session::instance().isHeld) << "the next server is heard";
}

TEST_F(PlayingTest, WhoWasAskedSomethingReadsWhyTheServerHangsUp) {
  canvas.startYesNoDlg("Mua?", [] {});
  // The text comes while a question is open and so has to wait behind it. The lost connection puts
  // its own box first; the reason must still follow when that one is closed.
  server.sendToAll(practice::Packet(ServerCommand::SERVER_DIALOG).text("Bảo trì"));
  play(10);
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  server.hangUp();
  EXPECT_TRUE(waitUntil([] { return isPainted(LOST); }));
  play(30);
  press("return");
  EXPECT_TRUE(waitUntil([] { return isPainted("Bảo trì"); }));
}

TEST_F(PlayingTest, LongTextsAreReadThoughTheServerHangsUpBehindThem) {
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  // Two popups one after the other. Both must outlast the change from the world to the menu, and
  // the second may not replace the first.
  for (const char* text : {"Sắp bảo trì", "Hẹn gặp lại"}) {
    hear(practice::Packet(ServerCommand::NPC_POPUP).int16(0).text(text).byte(0));
  }
  server.hangUp();
  EXPECT_TRUE(waitUntil([] { return LoginMenuScreen::isCurrent(); }));
  play(30);
  EXPECT_TRUE(isPainted("Sắp bảo trì") && isPainted("Hẹn gặp lại"));
}

TEST_F(PlayingTest, ATalkIsReadThoughTheServerHangsUpBehindIt) {
  std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
  // The first talk has two lines, the second one, and in the world they would be turned page by
  // page. After the loss all three lines have to be painted together, as the last check looks for
  // them in one frame.
  for (const char* text : {"Sắp bảo trì\nVề nhà đi", "Hẹn gặp lại"}) {
    hear(practice::Packet(ServerCommand::NPC_SAY).int16(0).text(text).int16(0));
  }
  server.hangUp();
  EXPECT_TRUE(waitUntil([] { return isPainted(LOST); }));
  play(30);
  press("return");
  const auto texts = {"Sắp bảo trì", "Về nhà đi", "Hẹn gặp lại"};
  EXPECT_TRUE(waitUntil([&] { return std::ranges::all_of(texts, isPainted); }));
}

TEST_F(PlayingTest, WhoFightsOnWhenTheConnectionBreaksPressesNothingElse) {
  // Presses return before, during and after the loss, as someone does who is in a fight. These
  // presses are not meant for the boxes and buttons that appear in the meantime, so none of them
  // may be taken for an answer.
  const auto fightOn = [&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(550));  // an earlier end is a failed attempt
    server.door = practice::Server::Door::emptyKey;               // each attempt fails
    press("return");                                              // the end may be heard before the next one
    server.hangUp();
    EXPECT_TRUE(waitUntil([&] {
      press("return");
      return !WorldScreen::isCurrent();
    }));
    for (int i = 0; i < 40; i++) press("return");
    server.door = practice::Server::Door::open;
  };
  SavedAccount::saveGuest("khach1");
  markSent();
  ModController::instance().performWord("alogin");
  fightOn();
  ASSERT_TRUE(waitUntil([] { return WorldScreen::isCurrent(); })) << "nobody has ended the automatic login";
  // The word switches: said a second time, it turns the automatic login off. Now the message has
  // to be still there after the 40 presses, since nobody has had time to read it.
  ModController::instance().performWord("alogin");
  fightOn();
  EXPECT_TRUE(isPainted(LOST));
}

TEST_F(PlayingTest, WhoeverLeavesByChoiceIsNotBroughtBack) {
  const auto toTheForm = [] { OptionMenus::instance().logOutToLoginForm(); };
  const auto overTheCharacters = [] {
    SelectCharScr::showCharSelect();
    SelectCharScr::showCharList(1);
    // The left command of the list of characters leads out of the game, so this way ends the login
    // through a screen that the automatic login passes as well.
    SelectCharScr::instance().left->perform();
  };
  const auto toAnotherAccount = [] {
    LoginScreen::shared().guestLogin = false;
    LoginScreen::instance().switchAccount();
  };
  const auto overTheMenu = [this] {
    ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
    EXPECT_TRUE(waitUntil([] {
      // Starts the time of the automatic login anew at each poll, so that it doesn't act before
      // the button is there to be tapped.
      AutoLoginState::arm();  // or its time passes meanwhile
      return isPainted("Đổi tài khoản");
    }));
    tap("Đổi tài khoản");
    play(3);
  };
  for (const std::function<void()>& leave : std::initializer_list<std::function<void()>>{
           toTheForm, overTheCharacters, toAnotherAccount, overTheMenu}) {
    // Since the word switches, it turns the automatic login on just if the round before has left
    // it off. The check after leave() makes sure of that for the next round too.
    ModController::instance().performWord("alogin");
    leave();
    const Screen* const screen = canvas.currentScreen;
    ASSERT_FALSE(WorldScreen::isCurrent() || SelectCharScr::isCurrent());
    EXPECT_FALSE(ModSettings::instance().autoLogin);
    for (int i = 0; i < 100; i++) {  // meanwhile the menu connects
      // If anything is still armed its time is up at once. A hundred steps on the same screen then
      // show that it has really been called off and isn't merely waiting.
      if (AutoLoginState::current()) AutoLoginState::current()->armedAt = 0;
      play(1);
      ASSERT_EQ(canvas.currentScreen, screen);
    }
  }
}

namespace {
// A low, wide screen of 1280 by 720, where lists and forms have little height and buttons may come
// to lie over other things.
struct LowPhone : ClientTest {
  LowPhone() : ClientTest(1280, 720, true) {}
};
}  // namespace

TEST_F(LowPhone, ReachesAllCharactersByFinger) {
  auto& roster = SelectCharScr::shared().roster;
  for (const char* name : {"Một", "Hai", "Ba"}) {
    roster.emplace_back();
    roster.back().name = name;
  }
  SelectCharScr::showCharSelect();
  SelectCharScr::showCharList(3);
  // Goes down and up again: a character that was reachable once must be so after the list has
  // moved, too.
  for (const std::string name : {"Hai", "Ba", "Hai", "Một"}) {
    SCOPED_TRACE(name);
    steps(3);
    const Screen& screen = *canvas.currentScreen;
    const CommandPtr before = screen.center;
    tap(name);
    steps(3);
    // The command in the middle belongs to the chosen character, so a new one shows that the tap
    // has hit. The checks after it go from top to bottom: the middle button ends above the left
    // one, and that one ends within the screen.
    EXPECT_NE(screen.center, before);
    EXPECT_GE(screen.center->y, 0);
    EXPECT_LE(screen.center->y + screen.center->height, screen.left->y);
    EXPECT_LE(screen.left->y + screen.left->height, canvas.height);
  }
}

TEST_F(LowPhone, ReachesAllServersByFinger) {
  std::string list;
  // Servers 1 to 20 have region 0 and the 21st has region 1. So one page is longer than the screen
  // is high, and the other has a single entry.
  for (int i = 1; i <= 21; i++) list += "Sao " + std::to_string(i) + ":127.0.0.1:9:" + (i > 20 ? "1," : "0,");
  ServerList::instance().parseServerList(list + "0,5");
  ServerListScreen::showServerList();
  steps(2);
  tap("GLOBAL");
  steps(1);
  EXPECT_TRUE(isPainted("Sao 21") && !isPainted("Sao 1"));
  tap("VIỆT NAM");
  steps(1);
  // Far enough down the list of twenty to show that its lower part can be reached, too.
  tap("Sao 14");
  EXPECT_EQ(ServerList::instance().selectedName(), "Sao 14");
}

TEST_F(LowPhone, ClosesTheListOfAccountsWithoutAChoice) {
  ServerList::instance().readFirstList();  // and the texts
  for (const char* name : {"Một", "Hai", "Ba", "Bốn", "Năm"}) {
    AccountList::instance().rememberAccount({name, "x12345"});
  }
  LoginScreen::instance().switchToMe();
  LoginScreen::instance().showAccounts(true);
  steps(1);
  tap("Đóng");
  // No name is stored, so closing hasn't taken the account that lay under the finger.
  EXPECT_EQ(SavedAccount::name(), "");
  steps(1);
  EXPECT_FALSE(isPainted("Đóng"));
}

TEST_F(LowPhone, LeavesTheFormsOfANewAccount) {
  ServerList::instance().readFirstList();  // and the texts
  LoginScreen::instance().switchToMe();
  LoginScreen::instance().enterRegisterMode();
  steps(2);
  press("down");
  // Leaves the registration for the login on the same form. The focus must be on the account
  // again, as the name is then typed without a tap.
  tap("Hủy");
  steps(1);
  EXPECT_TRUE(isPainted("OK")) << "to log in";
  type("an");
  EXPECT_EQ(LoginScreen::instance().typedAccount(), "an") << "one can begin at once";

  hear(ServerCommand::SHOW_REGISTER_FORM, {});
  steps(2);
  // If the OK button covered this field the tap would send the unfinished form and a box would
  // open. That no box is there shows that the field itself was hit.
  tap("Mã giới thiệu");
  EXPECT_FALSE(canvas.currentDialog) << "OK lies over the field";
  tap("Thoát");
  EXPECT_EQ(canvas.currentScreen, &LoginMenuScreen::instance());
}
