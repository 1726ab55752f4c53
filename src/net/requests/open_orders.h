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

  // False for an order that is given once while the very same one is open: it isn't to be sent.
  bool give(const Message& request);
  int countOpen(RequestCommand command, int about) const;

  // The player has chosen, opened or closed something, or walks on: late answers to what was asked before
  // that open nothing any more.
  void goOn();
  void walkOn();

  // A message of the server is handled between these two. Meanwhile the others tell which order it answers.
  void hear(Message& message);
  void handled() { heard_ = nullptr; }
  bool isAnswerTo(RequestCommand command) const;
  bool isAbout(int id) const;  // true for what comes unasked
  bool isExpected() const;     // the player has asked just now
  bool isTooLate() const;      // the player has gone on since

  bool isWaitShown() const;  // "Xin chờ"
  bool isBlocking() const;   // nothing else is to happen before a gate opens or a new name is accepted

  // While one lives, the client asks by itself, and waits by itself.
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
  OrderPtr answered_;             // the last one: the rest of its answer comes right behind
  OrderPtr heard_;                // whose answer is being handled
  int64_t lastWait_ = 0;          // ms that the last answer took
};
