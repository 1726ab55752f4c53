#pragma once

#include <array>
#include <memory>
#include <string>

#include "core/client.h"
#include "core/process.h"

// The two clients of the program, and which of them is shown. Both go on all the time; only the shown one
// reads input, paints and plays sound.
class ClientTab {
 public:
  static ClientTab& getInstance() { return perProcess<ClientTab>(); }
  ~ClientTab();

  void start();         // makes the first client
  void loadNewScene();  // shows the second client, made at the end of this frame when there is none
  void switchToNewScene();
  void switchToOldScene();
  void unloadNewScene();  // ends the second client at the end of this frame

  bool isNewSceneLoaded() const { return clients_[1] != nullptr && !removing_; }
  const std::string& activeClient() const;  // "Main" or "Main2"
  bool isActive(const Client& client) const { return &client == clients_[active_].get(); }

  // Runs the function for each client, as the current one.
  template <class Function>
  void forEach(Function&& function) {
    for (const auto& client : clients_) {
      if (!client) continue;
      Client::Scope scope(*client);
      function();
    }
  }
  template <class Function>
  void forShown(Function&& function) {
    Client::Scope scope(*clients_[active_]);
    function();
  }
  void endFrame();  // makes and removes the second client, when no client's code runs

 private:
  void make(int index);
  void show(int index);

  std::array<std::unique_ptr<Client>, 2> clients_;
  int active_ = 0;
  bool loading_ = false, removing_ = false;
};
