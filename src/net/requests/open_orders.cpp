/*
 * Keeps the list of what the player has ordered and decides from it what is still awaited. Each
 * order passes through give() before it is sent, and give() refuses one that is already open. Once
 * orders pause, needsQuestion() calls for a question; its answer, through questionAnswered(),
 * moves everything ordered before it to passed_, where take() can still find it. The waiting and
 * blocking states follow from the age of what remains in orders_.
 */
#include "net/requests/open_orders.h"

#include <algorithm>
#include <cstdlib>

#include "base/clock.h"
#include "net/request_command.h"
#include "net/session/message.h"
#include "net/session/session.h"

namespace {

// In milliseconds.
constexpr int64_t QUESTION_AFTER = 100;  // orders that follow each other quickly share a question
constexpr int64_t SOON = 600;            // an answer within this time feels immediate
constexpr int64_t WAIT_AFTER = 1000;     // "Xin chờ": earlier, it would blink at each answer
constexpr int64_t BLINK = 400;           // what is shown for less than that
constexpr int64_t LATEST = 30'000;       // then nothing comes of an order any more

constexpr int ANY = OpenOrders::ANY;

// Read as a signed byte, so 0xFF gives -1. ANY lies outside the range of a byte and can't be
// mistaken for one.
int firstByte(const Bytes& fields) { return fields.empty() ? ANY : static_cast<int8_t>(fields[0]); }

}  // namespace

bool OpenOrders::Order::isQuestion() const { return command == RequestCommand::LEVEL_CAPTIONS; }

bool OpenOrders::Order::isGate() const {
  return command == RequestCommand::MAP_CHANGE || command == RequestCommand::MAP_CHANGE_SPECIAL;
}

// Whom or what it names stands in its last field.
int OpenOrders::Order::about() const {
  constexpr size_t size = 4;
  // Only meaningful for requests that end in an i32: after a shorter last field, bytes of the
  // field before it are mixed in.
  return fields.size() < size ? -1 : ByteReader(ByteView(fields).last(size)).readInt();
}

bool& OpenOrders::ByItself::now() {
  struct Now {
    bool is = false;
  };
  // A reference, so that ByItself can exchange the value. Each object puts back what it found, and
  // an inner one that ends leaves the outer one in force.
  return perClient<Now>().is;
}

bool OpenOrders::give(const Message& request) {
  const Order order{RequestCommand{request.command}, request.getData(), Clock::currentTimeMillis()};
  if (!order.isQuestion()) {
    // Sent, but not noted. Questions skip this test, since questionAnswered() must find every one
    // that was sent.
    if (ByItself::isOn()) return true;
    const bool isMeantEachTime = order.command == RequestCommand::CLAN_DONATE;  // bean by bean
    // All bytes must match: the same step for another player is a different order. One that is no
    // longer open doesn't count, so the player can try again after the patience has run out.
    const auto isSame = [&, since = openSince()](const Order& other) {
      return other.isOpen(since) && other.command == order.command && other.fields == order.fields;
    };
    if (!isMeantEachTime && std::ranges::any_of(orders_, isSame)) return false;
  }
  orders_.push_back(order);
  return true;
}

int OpenOrders::countOpen(RequestCommand command, int about) const {
  return static_cast<int>(std::ranges::count_if(orders_, [&, since = openSince()](const Order& order) {
    return order.isOpen(since) && order.command == command && order.about() == about;
  }));
}

bool OpenOrders::isOpen(RequestCommand command) const {
  return std::ranges::any_of(orders_, [&, since = openSince()](const Order& order) {
    return order.isOpen(since) && order.command == command;
  });
}

std::optional<int> OpenOrders::take(RequestCommand command, int first, std::optional<int> about) {
  forgetPassed();
  // Open orders come first, then those a question has already passed, for servers that answer it
  // too early. Only the oldest match is removed, so two equal donations need two answers.
  for (std::vector<Order>* const orders : {&orders_, &passed_}) {
    const auto order = std::ranges::find_if(*orders, [&](const Order& each) {
      return each.command == command && (first == ANY || firstByte(each.fields) == first) &&
             (!about || each.about() == *about);
    });
    if (order == orders->end()) continue;
    // Read before erase, which invalidates the iterator. A result of -1 means the order named
    // nobody; an empty one means no order matched.
    const int named = order->about();
    orders->erase(order);
    return named;
  }
  return {};
}

void OpenOrders::forgetPassed() {
  std::erase_if(passed_, [](const Order& order) { return Clock::hasElapsed(order.givenAt, LATEST); });
}

void OpenOrders::leaveGate() { std::erase_if(orders_, &Order::isGate); }

void OpenOrders::enterMap() {
  leaveGate();
  passed_.clear();
  // A server that doesn't answer the question never tells that they are done.
  std::erase_if(orders_, [since = openSince()](const Order& order) {
    // Questions stay, because each later answer is matched with the oldest one in the list.
    return !order.isQuestion() && !order.isOpen(since);
  });
}

// Each new order starts the pause again: orders at 0, 60 and 120 ms get one question at about 220.
// While a question stays unanswered, no other follows.
bool OpenOrders::needsQuestion() const {
  return !orders_.empty() && !orders_.back().isQuestion() &&
         Clock::hasElapsed(orders_.back().givenAt, QUESTION_AFTER) && !isUnanswered();
}

void OpenOrders::questionAnswered() {
  const auto question = std::ranges::find_if(orders_, &Order::isQuestion);
  if (question == orders_.end()) return;
  // Both values are taken from the question before it is erased below. With A, B, Q1, C, Q2 in the
  // list, A and B move to passed_, Q1 goes, and C and Q2 remain.
  handledUntil_ = question->givenAt;
  answerTook_ = Clock::currentTimeMillis() - question->givenAt;
  forgetPassed();
  passed_.insert(passed_.end(), orders_.begin(), question);
  orders_.erase(orders_.begin(), question + 1);
}

bool OpenOrders::isUnanswered(int64_t patience) const {
  const auto question = std::ranges::find_if(orders_, &Order::isQuestion);
  return question != orders_.end() && Clock::hasElapsed(question->givenAt, patience);
}

// Strictly later: a request from the same millisecond as the question doesn't count as handled.
bool OpenOrders::isHandled(int64_t sentAt) const { return handledUntil_ > sentAt; }

// With the clock at 10000, orders since 5000 are open. If a question has waited beyond its
// patience, only those since 9400 are, so that a silent server doesn't hold the player up for
// long.
int64_t OpenOrders::openSince() const {
  return Clock::currentTimeMillis() - (isUnanswered() ? SOON : PATIENCE);
}

// The pointer leads into orders_ and is valid only until that list changes.
const OpenOrders::Order* OpenOrders::oldestOpen() const {
  const auto isOpen = [since = openSince()](const Order& order) { return order.isOpen(since); };
  const auto order = std::ranges::find_if(orders_, isOpen);
  return order == orders_.end() ? nullptr : &*order;
}

bool OpenOrders::isExpected() const {
  const Order* const order = oldestOpen();
  return order && !Clock::hasElapsed(order->givenAt, SOON);
}

bool OpenOrders::isWaitShown() const {
  if (Session::instance().isHeld) return false;  // the answer is held back, too
  // On a line that always answers about then, it would blink each time.
  const int64_t usual = QUESTION_AFTER + answerTook_;
  // If the last answer took 800 ms, the usual time is 900, too close to 1000, and the sign waits
  // until 1300. With 100 ms it is 200, and the sign comes at 1000.
  const bool wouldBlink = std::abs(usual - WAIT_AFTER) < BLINK;
  const Order* const order = oldestOpen();
  return order && Clock::hasElapsed(order->givenAt, wouldBlink ? usual + BLINK : WAIT_AFTER);
}

bool OpenOrders::isBlocking() const {
  return std::ranges::any_of(
      orders_, [since = openSince()](const Order& order) { return order.isGate() && order.isOpen(since); });
}
