#pragma once

#include <any>
#include <functional>
#include <string>

// What goes along with an action: a number, a std::string, a record, or nothing.
using ActionParam = std::any;

// The parameter as a T; null when it is something else or missing.
template <class T>
const T* paramAs(const ActionParam& param) {
  return std::any_cast<T>(&param);
}

// Receives what the player chose.
class ActionListener {
 public:
  virtual void perform(int actionId, const ActionParam& param) = 0;

 protected:
  ~ActionListener() = default;
};

// Takes one text, in place of a listener.
using ActionChat = std::function<void(const std::string& text)>;
