// What comes of each button on the way into the world, by its caption.

#include <algorithm>

#include "base/record_store.h"
#include "login/account_list.h"
#include "login/connection_watch.h"
#include "login/create_char_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/login_test.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "panel/option_menus.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

namespace {

struct LoginButtons : LoginTest {
  void showMenu() {
    RecordStore::saveString("ResVersion", "9");  // as after a download
    LoginMenuScreen::showLoginMenu();
    steps(2);
  }
};

}  // namespace

TEST_F(LoginButtons, AnotherAccountIsChosenAndForgotten) {
  AccountList& list = AccountList::instance();
  list.rememberAccount(own);
  list.rememberAccount({"An", "x12345"});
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
  EXPECT_FALSE(isPainted("An"));
  list.accounts.clear();
  list.loadAccounts();
  EXPECT_EQ(list.accounts, std::vector{own});
}

TEST_F(LoginButtons, ANewAccountIsLookedAtBeforeItIsSent) {
  const TextTable& texts = TextTable::instance();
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
  fillIn("an@vantaro.vn", "x12345");
  tap("Không");
  fillIn("0912345678", "x12345");
  tap("Đồng ý");
  ASSERT_TRUE(isAsked("registerAccount"));
  const auto requests = server.requests();
  const auto first = std::ranges::find(requests, "registerAccount", &practice::Request::name);
  EXPECT_EQ(first->text("account"), "0912345678");
}

TEST_F(LoginButtons, DataAreDeletedOnlyWithAYes) {
  RecordStore::saveBytes("x2a", Bytes{1});
  for (const bool deletes : {false, true}) {
    showMenu();
    tap("Xóa dữ liệu");
    steps(1);
    tap(deletes ? "Có" : "Không");
    steps(1);
    EXPECT_EQ(RecordStore::loadBytes("x2a").has_value(), !deletes);
  }
}

TEST_F(LoginButtons, TheServerOfTheListIsTheOneToPlayOn) {
  practice::Server other;
  const auto entry = [](const std::string& name, const practice::Server& server) {
    return name + ":127.0.0.1:" + std::to_string(server.port()) + ":0,";
  };
  ServerList::instance().parseServerList(entry("Gió", server) + entry("Mây", other) + "0,0");
  showMenu();
  tap("Máy chủ: Gió");
  steps(1);
  tap("Mây");
  EXPECT_TRUE(waitUntil([&] { return other.waitFor("setClientType", 1, std::chrono::milliseconds(1)); }));
  EXPECT_TRUE(waitUntil([] { return isPainted("Máy chủ: Mây") || isGreeted(); }));
  EXPECT_EQ(RecordStore::loadInt("svselect"), 1) << "at the next start, too";
}

TEST_F(LoginButtons, TheFormOfTheServerMakesAnAccount) {
  hear(ServerCommand::SHOW_REGISTER_FORM, {});
  steps(1);
  for (const char* text : {"an@vantaro.vn", "x12345", "Thu"}) {
    press("down");
    type(text);
  }
  tap("OK");
  ASSERT_TRUE(isAsked("sendAccountForm"));
  const practice::Request form = server.last("sendAccountForm");
  EXPECT_EQ(form.text("t7") + " " + form.text("t8"), "Thu an@vantaro.vn");
  server.with([](practice::Game& game) {
    const practice::Account* made = game.accounts.find("an@vantaro.vn");
    EXPECT_TRUE(made && made->password == "x12345");
  });
}

TEST_F(LoginButtons, ANewCharacterLooksAsChosen) {
  server.with([](practice::Game& game) { game.manners.unanswered = {"createCharacter"}; });
  CreateCharScreen::instance().switchToMe();
  steps(1);
  type("Minh Sơn");
  const auto create = [&](int count) {
    tap("Tạo mới");
    EXPECT_TRUE(isAsked("createCharacter", count));
    const practice::Request request = server.last("createCharacter");
    EXPECT_EQ(request.text("name"), "Minh Sơn");
    return std::pair(request.number("race"), request.number("hair"));
  };
  const TileMap& scenery = TileMap::instance();
  const auto [race, hair] = create(1);
  const int firstMap = scenery.mapId - static_cast<int>(race);
  press("down");
  press("left");
  press("right");
  press("right");
  const auto [otherRace, otherHair] = create(2);
  EXPECT_EQ(otherRace, (race + 1) % 3);
  EXPECT_EQ(scenery.mapId, firstMap + otherRace) << "stands at its own home";
  press("down");
  press("right");
  const auto [sameRace, thirdHair] = create(3);
  EXPECT_EQ(sameRace, otherRace);
  EXPECT_NE(thirdHair, otherHair);
}

// From the world back to the login.

namespace {

struct LeavingTest : PlayingTest {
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
  EXPECT_TRUE(
      waitUntil([&] { return WorldScreen::isCurrent() && !ConnectionWatch::instance().isLoadingMap; }));
  EXPECT_EQ(Char::getOwnChar().charId, charId);
}

TEST_F(LeavingTest, AQuickAccountIsGivenUpOnlyWithAYes) {
  const int charId = Char::getOwnChar().charId;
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
  const auto hasLeft = [&] {
    bool isThere = true;
    server.with([&](practice::Game& game) { isThere = game.world.find(charId); });
    return !isThere;
  };
  EXPECT_TRUE(waitUntil(hasLeft)) << "for the server, too";
}
