#include "net/session/message_dispatcher.h"

#include <algorithm>
#include <utility>

#include "base/guarded.h"
#include "dispatch/commands.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "net/requests/open_orders.h"
#include "net/session/session.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"

namespace {

bool isHeard(const CommandRow& row, const Message& message) {
  if (message.isDownload && !(row.also & DOWNLOAD)) return false;
  return row.also & GREETING || Session::instance().isLoginSent();
}

// What the server asks while the player reads or answers something else.
struct WaitingQuestions {
  std::deque<Message> messages;
};
std::deque<Message>& waitingQuestions() { return perLogin<WaitingQuestions>().messages; }

// The dialogs end where a map begins.
bool canAsk() {
  const GameCanvas& canvas = GameCanvas::instance();
  return !ConnectionWatch::instance().isLoadingMap && (!canvas.currentDialog || canvas.isWaitShown());
}

void handle(const CommandRow& row, Message& message) {
  bool& isUnexpected = GameCanvas::instance().isUnexpected;
  isUnexpected = WorldScreen::isCurrent() && !OpenOrders::instance().isExpected();
  guarded(row.name, [&] { row.handle(message); });
  isUnexpected = false;
}

}  // namespace

MessageDispatcher::MessageDispatcher() = default;
MessageDispatcher::~MessageDispatcher() = default;

void MessageDispatcher::onMessage(Message& message) {
  ConnectionWatch::instance().countdown = 15;
  takeServerList();
  const CommandRow* row = findCommandRow(ServerCommand{message.command});
  if (!row || !isHeard(*row, message)) return;
  if (parkedMap && row->also & OF_MAP) {
    constexpr size_t most = 4 << 20;  // bytes: a server may talk without end
    parkedMap->bytes += sizeof(Message) + message.reader().available();
    const bool isAwaited = ConnectionWatch::instance().isLoadingMap && parkedMap->bytes < most;
    if (isAwaited) return parkedMap->later.push_back(std::move(message));
    hearLater();
  }
  OpenOrders& orders = OpenOrders::instance();
  orders.hear(message);
  if (row->command == ServerCommand::MAP_INFO) waitingQuestions().clear();
  if (row->also & QUESTION && (!canAsk() || !waitingQuestions().empty())) {
    constexpr size_t most = 20;
    if (waitingQuestions().size() < most) waitingQuestions().push_back(std::move(message));
  } else if (!(row->also & MENU && orders.isTooLate())) {
    handle(*row, message);
  }
  orders.handled();
}

void MessageDispatcher::askNextQuestion() {
  if (waitingQuestions().empty() || !canAsk()) return;
  Message message = std::move(waitingQuestions().front());
  waitingQuestions().pop_front();
  handle(*findCommandRow(ServerCommand{message.command}), message);
}

void MessageDispatcher::hearLater() {
  if (!parkedMap) return;
  for (Message& message : std::exchange(parkedMap->later, {})) onMessage(message);
}

void MessageDispatcher::takeServerList() {
  if (!savedServerList || !GameDataHandshake::instance().isLoginAccepted()) return;
  const auto list = std::move(savedServerList);
  onMessage(*list);
}

void MessageDispatcher::report(ConnectionEvent event) {
  std::lock_guard hold(eventsLock_);
  if (std::ranges::find(events_, event) == events_.end()) events_.push_back(event);
}

std::optional<ConnectionEvent> MessageDispatcher::takeEvent() {
  std::lock_guard hold(eventsLock_);
  if (events_.empty()) return std::nullopt;
  const ConnectionEvent event = events_.front();
  events_.pop_front();
  return event;
}

void MessageDispatcher::forgetEvents() {
  std::lock_guard hold(eventsLock_);
  events_.clear();
}
