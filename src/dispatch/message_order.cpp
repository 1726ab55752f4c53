#include "dispatch/message_order.h"

#include <deque>
#include <utility>

#include "base/guarded.h"
#include "base/record_store.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/server_offers.h"
#include "login/way_in.h"
#include "net/requests/open_orders.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"

namespace {

bool isHeard(const CommandRow& row, const Message& message) {
  if (message.isDownload && !(row.also & DOWNLOAD)) return false;
  return row.also & GREETING || Session::instance().isLoginSent();
}

// What the server asks or writes while the player reads or answers something else.
struct WaitingQuestions {
  std::deque<Message> messages;
};
std::deque<Message>& waitingQuestions() { return perLogin<WaitingQuestions>().messages; }

// The dialogs end where a map begins.
bool canAsk() {
  const GameCanvas& canvas = GameCanvas::instance();
  return !ConnectionWatch::instance().isLoadingMap && (!canvas.currentDialog || canvas.isWaitShown());
}

// A long text that waits among them is worth reading on the next one, too.
void forgetQuestionsOfLastMap() {
  const auto isQuestion = [](const Message& message) {
    return ServerCommand{message.command} != ServerCommand::NPC_POPUP;
  };
  std::erase_if(waitingQuestions(), isQuestion);
}

void handle(const CommandRow& row, Message& message) {
  bool& isUnexpected = GameCanvas::instance().isUnexpected;
  isUnexpected = WorldScreen::isCurrent() && !OpenOrders::instance().isExpected();
  guarded(row.name, [&] { row.handle(message); });
  isUnexpected = false;
}

// While the tiles of a new map are still to come, all but pictures waits: until the next map, or until the
// player waits no longer, or when the server talks without end.
bool waitsForTiles(const CommandRow& row, Message& message) {
  const auto& entry = AwaitedMaps::instance().entry;
  if (!entry || row.also & DOWNLOAD) return false;
  constexpr size_t most = 4 << 20;  // bytes
  entry->bytes += sizeof(Message) + message.reader().available();
  const bool isTooMuch = entry->bytes >= most || !ConnectionWatch::instance().isLoadingMap;
  if (isTooMuch || row.command == ServerCommand::MAP_INFO) {
    handleWhatWaited(std::exchange(entry->later, {}));
    return false;
  }
  entry->later.push_back(std::move(message));
  return true;
}

void takeServerList() {
  ServerOffers& offers = ServerOffers::instance();
  if (offers.listLock && GameDataHandshake::instance().isLoginAccepted())
    RecordStore::saveInt("AdminLink", *std::exchange(offers.listLock, {}));
  if (!offers.serverList || !Session::instance().isLoginSent()) return;
  Message list = std::move(*offers.serverList);
  offers.serverList.reset();
  handleMessage(list);
}

void askNextQuestion() {
  if (waitingQuestions().empty() || !canAsk()) return;
  Message message = std::move(waitingQuestions().front());
  waitingQuestions().pop_front();
  handle(*findCommandRow(ServerCommand{message.command}), message);
}

void showWaitingPage() {
  bool& isUnexpected = GameCanvas::instance().isUnexpected;
  isUnexpected = true;
  PanelScreen::instance().showWaitingPage();
  isUnexpected = false;
}

void handleInTurn(const CommandRow& row, Message& message) {
  if (row.command == ServerCommand::MAP_INFO) forgetQuestionsOfLastMap();
  if (row.also & QUESTION && (!canAsk() || !waitingQuestions().empty())) {
    constexpr size_t most = 20;
    if (waitingQuestions().size() < most) waitingQuestions().push_back(std::move(message));
  } else {
    handle(row, message);
  }
  // Without a character there is no question that would tell what is done.
  if (wayIn() != WayIn::World) OpenOrders::instance() = {};
}

}  // namespace

void handleMessage(Message& message) {
  ConnectionWatch::instance().restartCount();
  takeServerList();
  const CommandRow* row = findCommandRow(ServerCommand{message.command});
  if (!row || !isHeard(*row, message)) return;
  if (!waitsForTiles(*row, message)) handleInTurn(*row, message);
}

void handleWhatWaited(std::vector<Message> messages) {
  for (Message& message : messages) handleInTurn(*findCommandRow(ServerCommand{message.command}), message);
}

void handleWaiting() {
  takeServerList();  // whether the server says more or not
  askNextQuestion();
  showWaitingPage();
  showLateDialog();
}
