#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "base/client.h"
#include "engine/bytes.h"

class Message;
enum class RequestCommand : int8_t;

// What the player has asked of the server and what isn't done yet. The server answers one request after the
// other. So a small question that every server answers, the one for the names of the levels, follows each
// order: with its answer, all that was ordered before is done, whatever the server said to it. An order is
// what a request sends with `order` in place of `send`.
class OpenOrders {
 public:
  static constexpr int ANY = 1000;           // whatever the first byte is
  static constexpr int64_t PATIENCE = 5000;  // ms
  static OpenOrders& instance() { return perLogin<OpenOrders>(); }

  bool give(const Message& request);  // false: the very same is open, and isn't sent again
  int countOpen(RequestCommand command, int about) const;
  bool isOpen(RequestCommand command) const;
  // The order's answer is here, however late. Tells whom or what it named; nothing when it wasn't given.
  std::optional<int> take(RequestCommand command, int first = ANY, std::optional<int> about = {});
  void leaveGate();  // the player has passed it, or was sent back
  void enterMap();   // whoever asked for a page on the last one has waited in vain

  bool needsQuestion() const;
  void questionAnswered();
  // The server doesn't answer the question, or the line has halted.
  bool isUnanswered(int64_t patience = PATIENCE) const;
  bool isHandled(int64_t sentAt) const;  // what was sent then: a question that followed it is answered

  bool isAnyOpen() const { return oldestOpen(); }
  bool isExpected() const;   // the player has asked just now
  bool isWaitShown() const;  // "Xin chờ"
  bool isBlocking() const;   // the player waits for a gate, and can do nothing else

  // As long as one exists, requests are the automation's and aren't noted.
  class ByItself {
   public:
    ByItself() : before_(std::exchange(now(), true)) {}
    ~ByItself() { now() = before_; }
    ByItself(const ByItself&) = delete;
    ByItself& operator=(const ByItself&) = delete;

    static bool isOn() { return now(); }

   private:
    static bool& now();
    const bool before_;
  };

 private:
  struct Order {
    RequestCommand command;
    Bytes fields;
    int64_t givenAt;

    bool isQuestion() const;
    bool isOpen(int64_t since) const { return !isQuestion() && givenAt >= since; }
    bool isGate() const;
    int about() const;  // -1: nobody
  };

  int64_t openSince() const;  // orders that were given earlier hold nothing back any more
  const Order* oldestOpen() const;
  void forgetPassed();

  std::vector<Order> orders_;  // with the questions between them, the oldest first
  std::vector<Order> passed_;  // done, as it seems; but some servers answer the question first
  int64_t handledUntil_ = 0;   // when the last question with an answer was asked
  int64_t answerTook_ = 0;     // to that one
};
