#pragma once

#include <array>

#include "base/client.h"

// How the client's four sets of game data stand against those of the server, and how far the login has come
// that needs them.
class GameDataHandshake {
 public:
  enum Kind { General, Map, Skill, Item };
  static constexpr std::array KINDS = {General, Map, Skill, Item};

  static GameDataHandshake& instance() { return perClient<GameDataHandshake>(); }
  GameDataHandshake();  // knows the versions of the last run

  void begin(const std::array<int, 4>& announced);  // the server has accepted the login
  bool isLoginAccepted() const { return loginAccepted_; }
  void reset();  // the connection is gone; the stored versions stay

  bool isCurrent(Kind kind) const { return sets_[kind].stored == sets_[kind].announced; }
  void settle(Kind kind) { sets_[kind].pending = false; }  // the client's copy is in use
  // So is a new one. What could not be stored is asked for again at the next login.
  void settleNew(Kind kind, int version, bool isStored);
  void markDamaged(Kind kind);
  bool mayAskAgain(Kind kind);  // once a login

  bool isAnyPending() const;
  bool isComplete() const;  // versions equal, nothing pending
  bool takeReady();         // true once a login: now the server can be told
  bool takeLogin();         // true once a login: now the characters can be asked for

 private:
  struct DataSet {
    int stored = -1, announced = 0;
    bool pending = false, askedAgain = false;
    bool isOnDisk = true;
  };

  std::array<DataSet, 4> sets_;
  bool loginAccepted_ = false, readySent_ = false;
};
