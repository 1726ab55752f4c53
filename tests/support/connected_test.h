#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "login/connection_watch.h"
#include "login/login_menu_screen.h"
#include "login/server_list.h"
#include "login/way_in.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "practice/server.h"
#include "support/client_test.h"

// A client that is connected to a practice server, which tells what it was asked.
class ConnectedTest : public ClientTest {
 protected:
  explicit ConnectedTest(int width = 1024, int height = 600, bool phone = false)
      : ClientTest(width, height, phone) {
    Session::instance().close();
    server.door = practice::Server::Door::withoutSecond;  // what it is asked comes in one order
    skipLoading();
    ServerList::instance().all = {{"Gió", "127.0.0.1", server.port()}};
    const auto connects = [] {
      ConnectionWatch::instance().connect();
      return Session::instance().state() != SessionState::Idle;
    };
    EXPECT_TRUE(waitUntil(connects));
    // The server's greeting ends with the offer of a download, which would come over the test's screen.
    EXPECT_TRUE(waitUntil([] { return LoginMenuScreen::page() == LoginMenuScreen::Page::DownloadPrompt; }));
    PictureDownload::instance() = {};  // as if they were here
    Session::instance().markLogin();   // or it would hear no answers
  }

  // What the server has read since the last call, one line a request.
  std::vector<std::string> sent() {
    requests.canvasInt37(++marks_);
    EXPECT_TRUE(server.waitFor("canvasInt37", marks_));
    std::vector<std::string> lines;
    for (const auto& request : server.requests()) {
      if (request.name != "canvasInt37") lines.push_back(request.toString());
    }
    lines.erase(lines.begin(), lines.begin() + static_cast<std::ptrdiff_t>(seen_));
    seen_ += lines.size();
    return lines;
  }

  // The same without what the client says by itself: the greeting, which comes when it notices its
  // connection, and the question that follows an order.
  std::vector<std::string> asked() {
    std::vector<std::string> lines = sent();
    std::erase_if(lines, [](const std::string& line) {
      return line.starts_with("setClientType") || line.starts_with("requestLevelCaptions");
    });
    return lines;
  }

  // Until the client has heard the answers to all that it asked; sent() begins anew.
  void settle() {
    steps(UNTIL_QUESTION);
    sent();
    server.sendToAll(practice::Packet(ServerCommand::PING_A));
    EXPECT_TRUE(waitUntil([&] { return std::ranges::count(sent(), "pingReplyA") > 0; }));
  }

  practice::Server server;
  RequestService& requests = RequestService::instance();

 private:
  int marks_ = 0;
  size_t seen_ = 0;
};
