#include "dispatch/message_order.h"

#include <deque>
#include <utility>

#include "base/guarded.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/server_offers.h"
#include "net/requests/open_orders.h"
#include "net/session/session.h"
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

// The player waits for the map no longer, or its server talks without end.
void handleWhatWaitsForMap() {
  const auto& entry = AwaitedMaps::instance().entry;
  if (!entry) return;
  for (Message& message : std::exchange(entry->later, {})) handleMessage(message);
}

void takeServerList() {
  auto& waiting = ServerOffers::instance().serverList;
  if (!waiting || !GameDataHandshake::instance().isLoginAccepted()) return;
  Message list = std::move(*waiting);
  waiting.reset();
  handleMessage(list);
}

void askNextQuestion() {
  if (waitingQuestions().empty() || !canAsk()) return;
  Message message = std::move(waitingQuestions().front());
  waitingQuestions().pop_front();
  handle(*findCommandRow(ServerCommand{message.command}), message);
}

}  // namespace

void handleMessage(Message& message) {
  ConnectionWatch::instance().restartCount();
  takeServerList();
  const CommandRow* row = findCommandRow(ServerCommand{message.command});
  if (!row || !isHeard(*row, message)) return;
  if (const auto& entry = AwaitedMaps::instance().entry; entry && row->also & OF_MAP) {
    constexpr size_t most = 4 << 20;  // bytes: a server may talk without end
    entry->bytes += sizeof(Message) + message.reader().available();
    const bool isAwaited = ConnectionWatch::instance().isLoadingMap && entry->bytes < most;
    if (isAwaited) return entry->later.push_back(std::move(message));
    handleWhatWaitsForMap();
  }
  OpenOrders& orders = OpenOrders::instance();
  orders.hear(message);
  if (row->command == ServerCommand::MAP_INFO) forgetQuestionsOfLastMap();
  if (row->also & QUESTION && (!canAsk() || !waitingQuestions().empty())) {
    constexpr size_t most = 20;
    if (waitingQuestions().size() < most) waitingQuestions().push_back(std::move(message));
  } else if (!(row->also & MENU && orders.isTooLate())) {
    handle(*row, message);
  }
  orders.handled();
}

void handleWaiting() {
  takeServerList();  // whether the server says more or not
  askNextQuestion();
  showLateDialog();
}
