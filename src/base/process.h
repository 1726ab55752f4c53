#pragma once

#include <optional>
#include <string>

#include "base/client.h"

// The few things that both clients of a program share hang on this object: the switch between the clients
// (ClientTab), the sound player (SoundFunc) and the settings that belong to the machine (MachineSettings).
// Everything else belongs to one client.
class Process {
 public:
  Process() : before_(current_) {
    current_ = this;
    holder_.emplace(0);
  }
  ~Process() {
    holder_.reset();
    current_ = before_;
  }
  Process(const Process&) = delete;
  Process& operator=(const Process&) = delete;

 private:
  template <class T>
  friend T& perProcess();

  static inline Process* current_ = nullptr;
  Process* const before_;
  std::optional<Client> holder_;  // holds objects as clients do, and plays no game
};

// The one T of the whole program, made on first use and gone with the process object.
template <class T>
T& perProcess() {
  Client::Scope scope(*Process::current_->holder_);
  return perClient<T>();
}

// Settings that both clients read.
struct MachineSettings {
  static MachineSettings& instance() { return perProcess<MachineSettings>(); }

  bool hideNotch = false;         // keep the picture clear of a phone's notch
  bool notchShiftActive = false;  // the picture stands to the right of the notch now
  bool simpleMode = false;        // hides auras, effects and pets of the characters
  bool resourceBitFlip = false;   // pictures from the server come with flipped bits
  bool intAmounts = true;         // amounts from the server have 4 bytes, else 8
  bool debugMode = false;         // the login menu offers another address
  std::string serversOfThisRun;   // the server list that the program was started with; empty: the stored one
};
