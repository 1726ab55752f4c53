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

  void begin(const std::array<int, 4>& announced);         // the server has accepted the login
  bool isLoginAccepted() const { return loginAccepted_; }  // by the server that is connected
  void reset();                                            // the connection is gone; the stored versions stay

  // Comes before each request. Until the set is whole, the client's copy counts as damaged. Without it a
  // server's blocks are not taken; with it any number, for some come behind the one that completes the set.
  void expect(Kind kind);
  bool isExpected(Kind kind) const { return sets_[kind].expected; }

  bool isCurrent(Kind kind) const { return sets_[kind].stored == sets_[kind].announced; }
  void settle(Kind kind) { sets_[kind].pending = false; }  // the client's copy is in use
  // So is a new one. What could not be stored is asked for again at the next login.
  void settleNew(Kind kind, int version, bool isStored);
  void markDamaged(Kind kind);    // the next login asks for it
  bool takeSecondTry(Kind kind);  // once a login

  bool isAnyPending() const;
  bool isComplete() const;  // versions equal, nothing pending
  bool takeReady();         // true once a login: now the server can be told
  bool takeLogin();         // true once a login: now the player can go on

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
