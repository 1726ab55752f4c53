/*
 * Makes, shows and removes the clients, each under a Client::Scope so that instance() calls inside
 * reach that client's objects. Requests to open or close the second one only set a flag, and
 * endFrame carries them out, so a client can ask for its own end while its code is still running.
 */
#include "client/client_tab.h"

#include <utility>

#include "base/coroutine_runner.h"
#include "engine/platform.h"
#include "net/session/second_session.h"
#include "ui/game_canvas.h"

const std::string& ClientTab::activeClient() const {
  static const std::string names[] = {"Main", "Main2"};
  return names[active_];
}

void ClientTab::start(std::function<void()> begin) {
  begin_ = std::move(begin);
  make(0);
}

void ClientTab::end() {
  remove(1);
  remove(0);
}

void ClientTab::openSecond() {
  if (hasSecond()) {
    showSecond();
  } else {
    loading_ = true;
  }
}

void ClientTab::showSecond() {
  if (!hasSecond()) {
    engine::log("New scene is not valid!");
    return;
  }
  show(1);
  engine::log("Switched to new scene: " + activeClient());
}

void ClientTab::showFirst() {
  show(0);
  engine::log("Switched back to old scene: " + activeClient());
}

void ClientTab::show(int index) {
  // forShown looks up active_ at each call: this one gives the old client's canvas, the one below
  // the new client's.
  const GameCanvas& before = forShown(GameCanvas::instance);
  active_ = index;
  forShown([&] { GameCanvas::instance().takeOverFrom(before); });
}

void ClientTab::closeSecond() {
  if (!hasSecond()) {
    engine::log("New scene is not loaded or not valid!");
    return;
  }
  if (active_ == 1) showFirst();
  unloading_ = true;
  engine::log("Unloaded new scene");
}

void ClientTab::endFrame() {
  // Removing comes first: if the second client is closed and opened again within a frame, both
  // flags are set and a fresh one is made.
  if (unloading_) {
    remove(1);
    unloading_ = false;
  }
  if (!loading_) return;
  loading_ = false;
  make(1);
  showSecond();
}

void ClientTab::make(int index) {
  clients_[index] = std::make_unique<Client>(index + 1);
  Client::Scope scope(*clients_[index]);
  begin_();
}

// Routines and network threads use the client's objects, so they end first.
void ClientTab::remove(int index) {
  if (!clients_[index]) return;
  {
    Client::Scope scope(*clients_[index]);
    CoroutineRunner::instance().endAll();
    Session::instance().close();
    // The scope ends before the reset, so the client is no longer the current one when it is
    // destroyed.
    SecondSession::instance().close();
  }
  clients_[index].reset();
}
