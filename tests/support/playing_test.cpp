/*
 * Logs a client in on a practice server and lets a test wait for what passes between the two. The
 * constructor puts a recorder between the sessions and the message dispatcher, then goes from
 * loading through login to the world, waiting wherever the next step needs an answer. Messages
 * land in heard on their way to the dispatcher, and goTo waits on that map, while settle goes by
 * the requests that have reached the server.
 */
#include "support/playing_test.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "engine/platform.h"
#include "graphics/small_image_table.h"
#include "login/connection_watch.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/message_dispatcher.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "play/world_screen.h"
#include "world/char/char.h"
#include "world/char/own_char.h"

namespace {

// Keeps what the dispatcher is told. Lives as long as the client, whose connections may report
// to it to the end.
struct Recorder : IMessageHandler {
  void onMessage(Message& message) override {
    // Reading uses up the message's reader, so the client gets a copy with a fresh one. What it
    // sets in goesOn then has to be carried back to the original.
    const Bytes payload = message.reader().readBytes(message.reader().available());
    const ServerCommand command{message.command};
    // An empty payload counts as first byte 0 and so shares its entry with a payload that begins
    // with 0.
    heard[{command, payload.empty() ? 0 : payload[0]}] = payload;
    Message copy(command, payload);
    copy.isDownload = message.isDownload;
    client.onMessage(copy);
    message.goesOn = copy.goesOn;
  }
  void onConnectionFail(bool isMain) override { client.onConnectionFail(isMain); }
  void onDisconnected(bool isMain) override { client.onDisconnected(isMain); }
  void onConnectOK(bool isMain) override { client.onConnectOK(isMain); }

  MessageDispatcher& client = MessageDispatcher::instance();
  std::map<std::pair<ServerCommand, int>, Bytes> heard;
};

}  // namespace

PlayingTest::PlayingTest(int width, int height, bool phone)
    : ClientTest(width, height, phone), heard(perClient<Recorder>().heard) {
  // Set before the server list leads the client to the server, so that the login is recorded too.
  Session::instance().setHandler(&perClient<Recorder>());
  SecondSession::instance().setHandler(&perClient<Recorder>());
  skipLoading();
  ServerList::instance().parseServerList(server.serverList());
  auto& requests = RequestService::instance();
  // Without a login there is nothing to test, and the first wait in vain ends it.
  const auto await = [&](const char* what, const std::function<bool()>& condition) {
    if (!waitUntil(condition)) throw std::runtime_error(std::string("No login: waited in vain for ") + what);
  };
  const auto awaitRequest = [&](const char* name) { await(name, [&] { return countRequests(name) > 0; }); };
  awaitRequest("setClientType");
  await("the question for the download",
        [] { return LoginMenuScreen::page() == LoginMenuScreen::Page::DownloadPrompt; });
  press("return");
  await("the pictures", [] { return SmallImageTable::instance().sheetsLoaded; });
  LoginScreen::shared().guestLogin = true;
  markSent();
  requests.login("khach1", "", ServerProfile::VERSION, 1);
  awaitRequest("sendClientReady");
  requests.createCharacter("Gió Nhẹ", 0, 30);
  // A reference, so that the wait sees the roster fill; roster[0] may be read only after it.
  const auto& roster = SelectCharScr::shared().roster;
  await("a character", [&] { return !roster.empty(); });
  requests.selectCharacter(roster[0].charId);
  await("the world", [] { return WorldScreen::isCurrent() && !ConnectionWatch::instance().isLoadingMap; });
  awaitRequest("requestWorldRefresh");  // the last of a login: what a test counts from now on is its own
}

void PlayingTest::play(int count) {
  for (int i = 0; i < count; i++) playStep();
}

void PlayingTest::playFor(std::chrono::milliseconds time) {
  // Real time, not a number of steps; the last step may end a little after it.
  const int64_t end = engine::epochMillis() + time.count();
  while (engine::epochMillis() < end) playStep();
}

// Two round trips that rely on messages keeping their order: once the server has the mark, it has
// what was asked before, and once it has the reply to its ping, the client has heard what was sent
// before that.
void PlayingTest::settle() {
  const auto isAnswered = [&](const std::string& name, int before) {
    return waitUntil([&] { return countRequests(name) > before; });
  };
  steps(UNTIL_QUESTION);
  // Counted before either is sent, or a request that arrives at once would be in the count already
  // and be waited for in vain.
  const int marks = countRequests("canvasInt37"), answers = countRequests("pingReplyA");
  RequestService::instance().canvasInt37(0);
  EXPECT_TRUE(isAnswered("canvasInt37", marks));
  onServer(
      [](practice::World&, practice::Hero& hero) { hero.send(practice::Packet(ServerCommand::PING_A)); });
  EXPECT_TRUE(isAnswered("pingReplyA", answers));
}

int PlayingTest::countRequests(const std::string& name) {
  const auto requests = server.requests();
  return static_cast<int>(std::ranges::count(requests, name, &practice::Request::name));
}

void PlayingTest::onServer(const std::function<void(practice::World& world, practice::Hero& hero)>& work) {
  // The character must already stand in the server's world, because what find gives is
  // dereferenced.
  const int32_t id = Char::getOwnChar().charId;
  server.with([&](practice::Game& game) { work(game.world, *game.world.find(id)); });
}

void PlayingTest::goTo(int mapId) {
  // The first byte of the map message is taken for the map id: goTo(5) waits for the entry of
  // MAP_INFO and 5.
  const std::pair entry(ServerCommand::MAP_INFO, mapId);
  heard.erase(entry);  // it may stand there already
  onServer([&](practice::World& world, practice::Hero& hero) { world.travel(hero, mapId, 0, -1); });
  EXPECT_TRUE(waitUntil([&] { return heard.contains(entry) && !ConnectionWatch::instance().isLoadingMap; }));
}
