/*
 * Brings a client up to the login menu of a practice server for the login tests. The constructor
 * adds the account, feeds the server's list to ServerList and waits for the greeting to finish.
 * Tests then act through registerAccount or sendAndHangUp and watch the outcome through isAsked,
 * isMenuCurrent and session.
 */
#pragma once

#include <chrono>
#include <string>

#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/saved_account.h"
#include "login/server_list.h"
#include "login/way_in.h"
#include "net/session/session.h"
#include "practice/server.h"
#include "support/client_test.h"

// A client at the login menu of a practice server that knows one account.
struct LoginTest : ClientTest {
  LoginTest() {
    skipLoading();
    server.with([](practice::Game& game) { game.accounts.add("Thu", "Ab1"); });
    ServerList::instance().parseServerList(server.serverList());
    EXPECT_TRUE(waitUntil(isGreeted));
  }
  // The server's greeting ends with the offer of a download.
  static bool isGreeted() {
    return LoginMenuScreen::page() == LoginMenuScreen::Page::DownloadPrompt &&
           !GameCanvas::instance().currentDialog;
  }
  void registerAccount(const Account& account) {
    LoginScreen::instance().switchToMe();
    LoginScreen::instance().sendRegistration(account);
  }
  // A try waits at most 1 ms on the server, so waitUntil gets its turn again between tries.
  bool hears(practice::Server& each, const std::string& request, int count = 1) {
    return waitUntil([&] { return each.waitFor(request, count, std::chrono::milliseconds(1)); });
  }
  bool isAsked(const std::string& request, int count = 1) { return hears(server, request, count); }
  void sendAndHangUp(const practice::Packet& lastWord) {
    server.with([&](practice::Game& game) {
      for (auto& visitor : game.visitors) {
        // The packet must go out before finish() ends the connection.
        visitor->send(lastWord);
        visitor->connection->finish();
      }
    });
  }
  bool isMenuCurrent() const { return LoginMenuScreen::isCurrent(); }
  static SessionState session() { return Session::instance().state(); }

  practice::Server server;
  // Equals the account added in the constructor; change both together.
  const Account own = {"Thu", "Ab1"};
};
