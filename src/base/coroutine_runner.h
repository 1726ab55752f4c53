#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <list>
#include <optional>
#include <string>
#include <utility>

#include "base/client.h"

// Long work that reads like a loop and takes a piece of its time in each update of its client:
//
//   Routine<> eatBeans(int count) {
//     while (count-- > 0) {
//       if (!useBean()) co_return;
//       co_await delay(500);
//     }
//   }
//   CoroutineRunner::instance().run("beans", eatBeans(10));
//
// Routines may await routines, also for a value. They end with their client, wherever they stand. So:
// - A `co_await` stands alone in its statement, as in `auto x = co_await f(y);`. Inside `?:` or braces, g++
//   12 destroys temporaries twice.
// - Arguments are taken by value, and a lambda that is a routine captures nothing.
// - Nothing is held across a `co_await` that may end meanwhile: no scope guard, and no reference to the own
//   character, which each login makes anew.
template <class T>
class Routine;

namespace routine {

// One running routine and those that it awaits.
struct Thread {
  std::coroutine_handle<> innermost;
  int64_t wakeTime = 0;  // not before this time
};

struct PromiseBase {
  Thread* thread = nullptr;
  std::coroutine_handle<> caller;  // awaits this routine
  std::exception_ptr error;

  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Return {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> ended) noexcept {
      PromiseBase& promise = ended.promise();
      promise.thread->innermost = promise.caller;
      return promise.caller ? promise.caller : std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Return final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase {
  std::optional<T> value;
  Routine<T> get_return_object();
  void return_value(T result) { value = std::move(result); }
  T take() { return std::move(*value); }
};

template <>
struct Promise<void> : PromiseBase {
  Routine<void> get_return_object();
  void return_void() {}
  void take() {}
};

}  // namespace routine

template <class T = void>
class Routine {
 public:
  using promise_type = routine::Promise<T>;
  using Handle = std::coroutine_handle<promise_type>;

  explicit Routine(Handle handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  bool await_ready() const { return false; }
  template <class Promise>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> caller) {
    handle_.promise().caller = caller;
    handle_.promise().thread = caller.promise().thread;
    handle_.promise().thread->innermost = handle_;
    return handle_;
  }
  T await_resume() {
    if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    return handle_.promise().take();
  }

 private:
  friend class CoroutineRunner;
  Handle handle_;
};

template <class T>
Routine<T> routine::Promise<T>::get_return_object() {
  return Routine<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Routine<void> routine::Promise<void>::get_return_object() {
  return Routine<void>(std::coroutine_handle<Promise>::from_promise(*this));
}

// `co_await delay(500)` goes on in the first update after 500 ms; `delay(0)` in the next one.
struct delay {
  explicit delay(int64_t millis) : millis(millis) {}
  int64_t millis;

  bool await_ready() const { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> waiting) {
    waiting.promise().thread->wakeTime = timeIn(millis);
  }
  void await_resume() const {}

 private:
  static int64_t timeIn(int64_t millis);
};

// The running routines of a client.
class CoroutineRunner {
 public:
  static CoroutineRunner& instance() { return perClient<CoroutineRunner>(); }

  // Starts at the next update. Nothing happens while a routine of that name runs.
  bool run(const std::string& name, Routine<> routine);
  bool isRunning(const std::string& name) const;
  void stop(const std::string& name);  // where it stands now
  void endAll() { running_.clear(); }  // with the client, while none of them runs
  void update();                       // resumes all whose time has come

 private:
  struct Running {
    std::string name;
    Routine<> routine;
    routine::Thread thread;
    bool stopped = false;
  };
  void resume(Running& running);

  std::list<Running> running_;
};
