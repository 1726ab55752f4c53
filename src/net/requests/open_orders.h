#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "base/client.h"
#include "engine/bytes.h"

class Message;
enum class RequestCommand : int8_t;

// What the player has asked of the server and has no answer to yet. Orders are noted where they are sent, and
// answered where messages come in: no button and no handler has to know of it.
class OpenOrders {
 public:
  static OpenOrders& instance() { return perLogin<OpenOrders>(); }

  // False when the same order is open already and must not be sent twice.
  bool give(const Message& request);
  int countOpen(RequestCommand command, int about) const;

  // The player has chosen, opened or closed something, or walks on: late answers to what was asked before
  // that open nothing any more.
  void goOn();
  void walkOn();

  // Called before and after a message of the server is handled. In between, the questions below are about the
  // order that this message answers.
  void hear(Message& message);
  void handled() { heard_ = nullptr; }
  bool isAnswerTo(RequestCommand command) const;
  bool isAbout(int id) const;  // also true when the message answers no order
  bool isExpected() const;     // the player has asked just now
  bool isTooLate() const;      // the player has gone on since

  bool isWaitShown() const;  // "Xin chờ"
  bool isBlocking() const;   // the player waits for a gate or for a new name, and can do nothing else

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
  struct Rule;
  struct Order;
  using OrderPtr = std::shared_ptr<Order>;

  static const Rule* ruleFor(const Message& request);
  void mayAlsoAnswerNext(Message& message);
  template <class Test>
  bool hasOpen(Test test) const;

  std::vector<OrderPtr> orders_;  // the oldest first
  OrderPtr answered_;             // the last order with an answer; more messages of that may follow
  OrderPtr heard_;                // whose answer is being handled
  int64_t lastWait_ = 0;          // ms that the last answer took
};
