#include "dispatch/message_order.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "base/guarded.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "dispatch/server_texts.h"
#include "login/connection_watch.h"
#include "login/server_offers.h"
#include "login/way_in.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

bool isHeard(const CommandRow& row, const Message& message) {
  if (message.isDownload && !(row.also & DOWNLOAD)) return false;
  return row.also & GREETING || Session::instance().isLoginSent();
}

// What the server asks or writes while the player answers or writes something else.
struct WaitingQuestions {
  std::deque<Message> messages;
};
std::deque<Message>& waitingQuestions() { return perLogin<WaitingQuestions>().messages; }

bool isTalking() {
  return GameCanvas::instance().menu->showing || NpcTalk::instance().isOpen() ||
         ServerText::instance().isOpen();
}

int marksOf(const Message& message) { return findCommandRow(ServerCommand{message.command})->also; }

bool mayCome(const Message& message) { return mayOpen(marksOf(message)); }

// Nothing overtakes its like. A menu doesn't wait for a talk, for the automation may need it.
bool isOvertaking(const Message& message) {
  return std::ranges::any_of(waitingQuestions(), [marks = marksOf(message)](const Message& other) {
    return marksOf(other) == marks && mayCome(other);
  });
}

// What somebody says is worth reading on the next one, too.
void forgetQuestionsOfLastMap() {
  const auto isQuestion = [](const Message& message) {
    const ServerCommand command{message.command};
    return command != ServerCommand::NPC_POPUP && command != ServerCommand::NPC_SAY;
  };
  std::erase_if(waitingQuestions(), isQuestion);
}

// On the way into the world the player waits for what comes.
bool isComingIn() { return wayIn() != WayIn::World || ConnectionWatch::isLoginCurrent(); }

void handle(const CommandRow& row, Message& message) {
  GameCanvas& canvas = GameCanvas::instance();
  const bool isWaitedFor = isComingIn(), isAnswer = OpenOrders::instance().isExpected();
  canvas.noticeTop(true);  // what the player has opened or closed since the last step
  guarded(row.name, [&] { row.handle(message); });
  canvas.noticeTop(isWaitedFor, isAnswer);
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
  lockServerList();
  ServerOffers& offers = ServerOffers::instance();
  if (!offers.serverList || !Session::instance().isLoginSent()) return;
  Message list = std::move(*offers.serverList);
  offers.serverList.reset();
  handleMessage(list);
}

// One after the other, or the player would only see the last.
void askNextQuestion() {
  if (isTalking() || (mayOpen(TALK) && NpcTalk::instance().showNext())) return;
  auto& waiting = waitingQuestions();
  const auto next = std::ranges::find_if(waiting, mayCome);
  if (next == waiting.end()) return;
  Message message = std::move(*next);
  waiting.erase(next);
  const CommandRow& row = *findCommandRow(ServerCommand{message.command});
  guarded(row.name, [&] { row.handle(message); });
}

void handleInTurn(const CommandRow& row, Message& message) {
  auto& waiting = waitingQuestions();
  if (row.command == ServerCommand::MAP_INFO) forgetQuestionsOfLastMap();
  if (row.also & (QUESTION | DIALOG | TALK) && (!mayCome(message) || isOvertaking(message))) {
    constexpr size_t most = 20;
    if (waiting.size() < most) waiting.push_back(std::move(message));
  } else {
    handle(row, message);
  }
  // Without a character there is no question that would tell what is done.
  if (wayIn() != WayIn::World) OpenOrders::instance() = {};
}

// All that is open or waits ends with the login. What is written there may tell why, and can still be read.
void keepLongTexts() {
  if (!ConnectionWatch::instance().mustLogOut) return;
  const ServerText& open = ServerText::instance();
  if (open.isOpen()) addServerText(open.text());
  for (Message& message : waitingQuestions()) {
    if (ServerCommand{message.command} != ServerCommand::NPC_POPUP) continue;
    guarded("last text", [&] {
      message.reader().readShort();  // its face
      addServerText(message.reader().readUTF());
    });
  }
}

// It follows the player's orders, on whatever screen he is.
void askWhetherOrdersAreDone() {
  if (wayIn() != WayIn::World || !OpenOrders::instance().needsQuestion()) return;
  RequestService::instance().requestLevelCaptions(Char::getOwnChar().race);
}

}  // namespace

// A line of chat lies over whatever comes up. So only the second thing waits for it: the first isn't seen
// yet.
bool mayOpen(int marks) {
  const GameCanvas& canvas = GameCanvas::instance();
  const bool isTrading = marks & TALK && PanelScreen::instance().isTrading();  // it would close the panel
  const bool isAsked = marks & DIALOG && canvas.currentDialog && !canvas.isWaitShown();
  const bool isCovered = (marks & TALK || ChatTextField::instance().isShown) && isTalking();
  return !ConnectionWatch::instance().isLoadingMap && !PanelPrompts::isPlayerWriting() && !isTrading &&
         !isAsked && !isCovered;
}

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
  GameCanvas& canvas = GameCanvas::instance();
  canvas.noticeTop(true);
  takeServerList();  // whether the server says more or not
  askNextQuestion();
  PanelScreen::instance().showWaitingPage();
  keepLongTexts();
  if (!canvas.currentDialog) showServerTexts();
  canvas.noticeTop(isComingIn());
  askWhetherOrdersAreDone();
}
