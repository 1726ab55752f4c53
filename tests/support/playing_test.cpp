#include "support/playing_test.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "graphics/small_image_table.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "ui/login/login_screen.h"
#include "ui/login/select_char_scr.h"
#include "ui/login/server_list.h"

namespace {

void listenWith(IMessageHandler* handler) {
  Session::getInstance().setHandler(handler);
  SecondSession::getInstance().setHandler(handler);
}

}  // namespace

PlayingTest::PlayingTest() {
  ServerList::getInstance().parseServerList(server.serverList());
  auto& requests = RequestService::instance();
  EXPECT_TRUE(waitUntil([&] { return countRequests("setClientType") > 0; }));
  listenWith(&recorder_);  // the connections go on reporting to the client itself
  requests.requestResource(1);
  EXPECT_TRUE(waitUntil([] { return SmallImageTable::shared().sheetsLoaded; }));
  LoginScreen::shared().guestLogin = true;
  requests.login("khach1", "", ServerProfile::version, 1);
  EXPECT_TRUE(waitUntil([&] { return countRequests("sendClientReady") > 0; }));
  requests.createCharacter("Gió Nhẹ", 0, 30);
  const auto& roster = SelectCharScr::shared().roster;
  EXPECT_TRUE(waitUntil([&] { return !roster.empty(); }));
  if (!roster.empty()) requests.selectCharacter(roster[0].charId);
  EXPECT_TRUE(waitUntil([&] { return canvas.isWorldCurrent() && !canvas.isLoadingMap; }));
}

PlayingTest::~PlayingTest() {
  // Their threads must not report to the recorder any more.
  Session::getInstance().close();
  SecondSession::getInstance().close();
}

void PlayingTest::hear(int command, Bytes payload) {
  Message message(command, std::move(payload));
  MessageDispatcher::getInstance().onMessage(message);
}

void PlayingTest::Recorder::onMessage(Message& message) {
  Bytes payload = message.reader().readBytes(message.reader().available());
  test.heard[{message.command, payload.empty() ? 0 : payload[0]}] = payload;
  test.hear(message.command, std::move(payload));
}

bool PlayingTest::waitUntil(const std::function<bool()>& condition) {
  for (int i = 0; i < 5000; i++) {
    if (condition()) return true;
    play(1);
  }
  return false;
}

void PlayingTest::play(int count) {
  for (int i = 0; i < count; i++) {
    steps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

int PlayingTest::countRequests(const std::string& name) {
  const auto requests = server.requests();
  return static_cast<int>(std::ranges::count(requests, name, &practice::Request::name));
}
