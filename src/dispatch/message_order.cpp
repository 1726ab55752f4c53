#include "dispatch/message_order.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <string>
#include <utility>

#include "base/guarded.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "dispatch/unread_texts.h"
#include "login/connection_watch.h"
#include "login/register_screen.h"
#include "login/server_offers.h"
#include "login/way_in.h"
#include "net/requests/open_orders.h"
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

// What the server opens while the player answers or writes something else.
struct Waiting {
  int marks;
  std::function<void()> open;
  std::shared_ptr<Message> message;  // null when all else that it says is known
};
std::deque<Waiting>& waitingOnes() { return perLogin<std::deque<Waiting>>(); }

// Each once: the player may be away for a night.
void keep(Waiting late) {
  constexpr size_t most = 200;
  auto& waiting = waitingOnes();
  const auto isSame = [&](const Waiting& other) {
    return late.message && other.message && other.message->command == late.message->command &&
           other.message->reader() == late.message->reader();
  };
  if (waiting.size() < most && std::ranges::none_of(waiting, isSame)) waiting.push_back(std::move(late));
}

bool isTalking() {
  return GameCanvas::instance().menu->showing || NpcTalk::instance().isOpen() ||
         ServerText::instance().isOpen();
}

// Nothing overtakes its like. A menu doesn't wait for a talk, for the automation may need it.
bool mustWait(int marks) {
  return !mayOpen(marks) || std::ranges::count(waitingOnes(), marks, &Waiting::marks);
}

bool isSaid(const Waiting& late) {
  return late.message && (ServerCommand{late.message->command} == ServerCommand::NPC_POPUP ||
                          ServerCommand{late.message->command} == ServerCommand::NPC_SAY);
}

// What somebody says is worth reading on the next one, too.
void forgetQuestionsOfLastMap() { std::erase_if(waitingOnes(), std::not_fn(isSaid)); }

// On the way into the world the player waits for what comes.
bool isComingIn() { return wayIn() != WayIn::World || ConnectionWatch::isLoginCurrent(); }

GameCanvas::Answer answerNow() {
  const OpenOrders& orders = OpenOrders::instance();
  if (orders.isExpected()) return GameCanvas::Answer::Quick;
  return orders.isAnyOpen() ? GameCanvas::Answer::Late : GameCanvas::Answer::None;
}

void handle(const CommandRow& row, Message& message) {
  GameCanvas& canvas = GameCanvas::instance();
  const bool isWaitedFor = isComingIn();
  const GameCanvas::Answer answer = answerNow();
  canvas.noticeTop(true);  // what the player has opened or closed since the last step
  guarded(row.name, [&] { row.handle(message); });
  canvas.noticeTop(isWaitedFor, answer);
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
  if (GameCanvas::instance().menu->showing) return;
  if (mayOpen(TALK) && NpcTalk::instance().showNext()) return;
  auto& waiting = waitingOnes();
  const auto next = std::ranges::find_if(waiting, mayOpen, &Waiting::marks);
  if (next == waiting.end()) return;
  const auto open = std::move(next->open);
  waiting.erase(next);
  guarded("what waited", open);
}

void handleInTurn(const CommandRow& row, Message& message) {
  if (row.command == ServerCommand::MAP_INFO) forgetQuestionsOfLastMap();
  if (row.also & (QUESTION | DIALOG | TALK) && mustWait(row.also)) {
    const auto late = std::make_shared<Message>(std::move(message));
    keep({row.also, [&row, late] { row.handle(*late); }, late});
  } else {
    handle(row, message);
  }
  // Without a character there is no question that would tell what is done.
  if (wayIn() != WayIn::World) OpenOrders::instance() = {};
}

// All that is open or waits ends with the login. What is written there may tell why, and can still be read.
void keepWhatIsSaid() {
  if (!ConnectionWatch::instance().mustLogOut) return;
  std::string texts = ServerText::instance().isOpen() ? ServerText::instance().text() : "";
  const auto add = [&](const std::string& text) {
    if (!text.empty()) texts += (texts.empty() ? "" : "\n\n") + text;
  };
  add(NpcTalk::instance().unread());
  for (const Waiting& late : waitingOnes()) {
    if (!isSaid(late)) continue;
    guarded("last text", [&] {
      late.message->reader().readShort();  // who says it
      add(late.message->reader().readUTF());
    });
  }
  if (!texts.empty()) addUnreadText(texts);
}

// The tiles don't come in time, or never will.
void goOnWithoutTiles() {
  const auto& entry = AwaitedMaps::instance().entry;
  const ConnectionWatch& watch = ConnectionWatch::instance();
  if (entry && (!watch.isLoadingMap || watch.mustLogOut)) handleWhatWaited(std::exchange(entry->later, {}));
}

// It follows the player's orders, on whatever screen he is.
void askWhetherOrdersAreDone() {
  if (wayIn() != WayIn::World || !OpenOrders::instance().needsQuestion()) return;
  Char::getOwnChar().askWhetherDone();
}

}  // namespace

// A line of chat lies over whatever comes up. So only the second thing waits for it: the first isn't seen
// yet.
bool mayOpen(int marks) {
  const GameCanvas& canvas = GameCanvas::instance();
  const bool isTrading = marks & TALK && PanelScreen::instance().isTrading();  // it would close the panel
  const bool isAsked = marks & (DIALOG | TALK) && canvas.currentDialog && !canvas.isWaitShown();
  const bool isCovered = (marks & TALK || ChatTextField::instance().isShown) && isTalking();
  const bool isAnswer = marks & DIALOG && RegisterScreen::isCurrent();  // whoever registers waits for one
  const bool isWriting = PanelPrompts::isPlayerWriting() && !isAnswer;
  return !ConnectionWatch::instance().isLoadingMap && !isWriting && !isTrading && !isAsked && !isCovered;
}

void openInTurn(int marks, std::function<void()> open) {
  mustWait(marks) ? keep({marks, std::move(open), nullptr}) : open();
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
  goOnWithoutTiles();
  askNextQuestion();
  PanelScreen::instance().showWaitingPage();
  keepWhatIsSaid();
  if (!canvas.currentDialog) showUnreadTexts();
  canvas.noticeTop(isComingIn());
  askWhetherOrdersAreDone();
}
