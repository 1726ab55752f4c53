#pragma once

#include <memory>

// Points at something that others own and reads like a plain pointer: empty once that thing is gone.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  template <class U>
  Weak(const std::shared_ptr<U>& object) : object_(object) {}

  std::shared_ptr<T> lock() const { return object_.lock(); }
  std::shared_ptr<T> operator->() const { return object_.lock(); }
  explicit operator bool() const { return !object_.expired(); }
  bool is(const T* object) const { return object != nullptr && object_.lock().get() == object; }
  void reset() { object_.reset(); }

  friend bool operator==(const Weak& a, const Weak& b) { return a.lock() == b.lock(); }
  friend bool operator==(const Weak& a, const std::shared_ptr<T>& b) { return a.lock() == b; }

 private:
  std::weak_ptr<T> object_;
};
