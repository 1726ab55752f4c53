#pragma once

#include <cstdint>
#include <functional>

#include "base/client.h"
#include "base/coroutine_runner.h"

// Starts each automatic function when its time has come.
class ModWorkers {
 public:
  static ModWorkers& instance() { return perClient<ModWorkers>(); }

  void workersTick();  // every update of the world
  // How routines of the automation wait: that long, and then until the workers run. They don't outside the
  // world, or with the automation off.
  static Routine<> pause(int millis);
  // Waits after a request until the condition says that the server has answered. False when five seconds have
  // passed and the server has surely handled it; only then may the same thing be asked again.
  static Routine<bool> answered(std::function<bool()> hasCome);
  static Routine<> handled(int64_t sentAt);  // waits until the server is done with what was sent then
  void resetBuyCount(int count) { buyLeft_ = count; }

 private:
  bool isWorking() const;  // in this step
  // True once in that time; notes when that was.
  static bool takeTurn(int64_t& last, int64_t millis);
  void buyStep();
  static Routine<> endPurchase();
  void statRaiseStep();
  void returnCheck();
  void playerBeanStep();
  void discipleBeanStep();

  int workedAt_ = -1;  // tick
  int64_t discipleInfoAt_ = 0, buyAt_ = 0, statRaiseAt_ = 0, returnCheckAt_ = 0, beanAt_ = 0,
          periodicBeanAt_ = 0;
  int64_t discipleBeanAt_ = 0, chatAt_ = 0, worldChatAt_ = 0, autoItemAt_ = 0, reviveAt_ = 0;
  int64_t bossFocusAt_ = 0;
  int buyLeft_ = 0;
};
