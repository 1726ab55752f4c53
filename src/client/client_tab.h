#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>

#include "base/client.h"
#include "base/process.h"

// The two clients of the program, and which of them is shown. Both go on all the time; only the shown one
// reads input, paints and plays sound.
class ClientTab {
 public:
  static ClientTab& instance() { return perProcess<ClientTab>(); }

  void start(std::function<void()> begin);  // makes the first client; `begin` runs in each new one
  void end();                               // both

  void openSecond();  // shows the second client; when there is none, it is made at the end of this frame
  void showSecond();
  void showFirst();
  void closeSecond();  // ends the second client; it goes at the end of this frame

  bool hasSecond() const { return clients_[1] && !unloading_; }
  const std::string& activeClient() const;  // "Main" or "Main2"
  bool isActive(const Client& client) const { return &client == clients_[active_].get(); }

  // Runs the function as each client.
  template <class Function>
  void forEach(Function&& function) {
    for (const auto& client : clients_) {
      if (!client) continue;
      Client::Scope scope(*client);
      function();
    }
  }
  // Runs the function as the client that is shown.
  template <class Function>
  decltype(auto) forShown(Function&& function) {
    Client::Scope scope(*clients_[active_]);
    return function();
  }

  void endFrame();  // makes or removes the second client; called while no client's code runs

 private:
  void show(int index);
  void make(int index);
  void remove(int index);

  std::array<std::unique_ptr<Client>, 2> clients_;
  std::function<void()> begin_;
  int active_ = 0;
  bool loading_ = false, unloading_ = false;
};
