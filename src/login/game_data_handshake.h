#pragma once

#include <array>

#include "base/client.h"

// Whether the client's four sets of game data are those of the server, and how far the login has come, which
// needs them.
class GameDataHandshake {
 public:
  enum Kind { General, Map, Skill, Item };
  static constexpr std::array KINDS = {General, Map, Skill, Item};

  static GameDataHandshake& instance() { return perClient<GameDataHandshake>(); }
  GameDataHandshake();  // knows the versions of the last run

  void begin(const std::array<int, 4>& announced);         // the server has accepted the login
  bool isLoginAccepted() const { return loginAccepted_; }  // by the server that is connected
  void reset();                                            // the connection is gone; the stored versions stay

  // Called before each request. Until the whole set is there, the client's copy counts as damaged. A server
  // that was not asked can't send a set; one that was asked may send blocks even after the set is complete.
  void expect(Kind kind);
  bool isExpected(Kind kind) const { return sets_[kind].expected; }

  bool isCurrent(Kind kind) const { return sets_[kind].stored == sets_[kind].announced; }
  void settle(Kind kind) { sets_[kind].pending = false; }  // the client's copy is in use
  // A new copy is in use. One that could not be stored is asked for again at the next login.
  void settleNew(Kind kind, int version, bool isStored);
  void markDamaged(Kind kind);    // the next login asks for it
  bool takeSecondTry(Kind kind);  // true once per login

  bool isAnyPending() const;
  bool isComplete() const;  // versions equal, nothing pending
  bool takeReady();         // true once per login: the server can be told that the client is ready
  bool takeLogin();         // true once per login: the player can go on

 private:
  static constexpr int NONE = -1;  // no server has that version
  struct DataSet {
    int stored = NONE, announced = 0;
    bool expected = false, pending = false, askedAgain = false;
    bool isOnDisk = true;
  };

  std::array<DataSet, 4> sets_;
  bool loginAccepted_ = false, loginTaken_ = false, readySent_ = false;
};
