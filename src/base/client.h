#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

// One running game client. Two can live side by side in one process; everything a client knows
// hangs on this object and goes with it.
class Client {
 public:
  explicit Client(int number) : number_(number) {}
  ~Client();
  Client(const Client&) = delete;
  Client& operator=(const Client&) = delete;

  // The client whose code runs right now; named by a Scope.
  static Client& current() { return *current_; }
  static bool hasCurrent() { return current_ != nullptr; }

  int number() const { return number_; }  // 1 or 2
  bool isSecond() const { return number_ == 2; }  // asked where the second client has to differ

  void endLogin();  // all that perLogin gives begins anew

  // Names the current client until the end of the block.
  class Scope {
   public:
    explicit Scope(Client& client) : before_(current_) { current_ = &client; }
    ~Scope() { current_ = before_; }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

   private:
    Client* before_;
  };

 private:
  template <class T>
  friend T& perClient();
  template <class T>
  friend T& perLogin();

  using Held = std::unique_ptr<void, void (*)(void*)>;
  static size_t newSlot();
  template <class T>
  static inline const size_t SLOT_OF = newSlot();

  Held& slot(size_t index);

  static inline thread_local Client* current_ = nullptr;
  const int number_;
  std::vector<Held> slots_;
  std::vector<size_t> order_;  // slots in the order of their making; taken down in reverse
  std::vector<std::function<void()>> renewals_;
};

// The current client's one T, made on first use and gone with its client. So that the second client can go at
// any time:
// - The constructor of T may load pictures, but asks for no other such object. What needs one is done later,
//   in a function of its own. Screens and panels can't do without: see madeOnFirstUse.
// - The destructor of T asks for none at all: that may have gone before.
template <class T>
T& perClient() {
  Client::Held& held = Client::current().slot(Client::SLOT_OF<T>);
  if (!held) held = Client::Held(new T, [](void* object) { delete static_cast<T*>(object); });
  return *static_cast<T*>(held.get());
}

// The same for what belongs to one login. Its end makes the T anew in the same place, so references to it
// stay good.
template <class T>
T& perLogin() {
  struct Held {
    Held() {
      Client::current().renewals_.push_back([this] { now = T(); });
    }
    T now;
  };
  return perClient<Held>().now;
}

// What a class's Shared holds, made on first use. For objects whose making asks for others of the client,
// which perClient forbids.
template <class Pointer>
auto& madeOnFirstUse(Pointer& held) {
  if (!held) held.reset(new typename Pointer::element_type);
  return *held;
}
