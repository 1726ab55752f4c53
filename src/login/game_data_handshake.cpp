/*
 * Compares the versions of the stored game data with those the server announces, and holds back
 * the next login steps until they fit. begin() marks all four sets as pending, settle() or
 * settleNew() clears them one by one, and takeReady() and takeLogin() then each answer true a
 * single time.
 */
#include "login/game_data_handshake.h"

#include <algorithm>
#include <utility>

#include "base/record_store.h"

namespace {

// Indexed by Kind, so the order must be that of the enum.
constexpr const char* VERSION_RECORDS[] = {"VTdataVersion", "VTmapVersion", "VTskillVersion",
                                           "VTitemVersion"};

}  // namespace

GameDataHandshake::GameDataHandshake() {
  for (const Kind kind : KINDS) {
    const auto record = RecordStore::loadBytes(VERSION_RECORDS[kind]);
    if (record && !record->empty()) sets_[kind].stored = record->front();
  }
}

void GameDataHandshake::begin(const std::array<int, 4>& announced) {
  loginAccepted_ = true;
  loginTaken_ = readySent_ = false;
  for (const Kind kind : KINDS) {
    DataSet& set = sets_[kind];
    if (!set.isOnDisk) set.stored = NONE;
    set.announced = announced[kind];
    set.pending = true;
    set.askedAgain = false;
  }
}

void GameDataHandshake::reset() {
  loginAccepted_ = false;
  for (DataSet& set : sets_) set.expected = set.pending = false;
}

void GameDataHandshake::expect(Kind kind) {
  markDamaged(kind);
  sets_[kind].expected = true;
}

void GameDataHandshake::settleNew(Kind kind, int version, bool isStored) {
  DataSet& set = sets_[kind];
  set.stored = version;
  set.isOnDisk = isStored;
  if (isStored) {
    RecordStore::saveInt(VERSION_RECORDS[kind], version);
  } else {
    // Otherwise the next run would read a version from the record although this copy was not
    // stored.
    RecordStore::deleteRecord(VERSION_RECORDS[kind]);
  }
  settle(kind);
}

void GameDataHandshake::markDamaged(Kind kind) {
  sets_[kind].stored = NONE;
  RecordStore::deleteRecord(VERSION_RECORDS[kind]);
}

// exchange() returns the old flag, so the first call gives true and later ones false, until
// begin() clears it.
bool GameDataHandshake::takeSecondTry(Kind kind) { return !std::exchange(sets_[kind].askedAgain, true); }

bool GameDataHandshake::isAnyPending() const { return std::ranges::any_of(sets_, &DataSet::pending); }

bool GameDataHandshake::isComplete() const {
  return !isAnyPending() && std::ranges::all_of(KINDS, [this](Kind kind) { return isCurrent(kind); });
}

// Completeness is tested first, so that a call made too early doesn't use up the one true answer.
bool GameDataHandshake::takeReady() { return isComplete() && !std::exchange(readySent_, true); }

bool GameDataHandshake::takeLogin() {
  return loginAccepted_ && !isAnyPending() && !std::exchange(loginTaken_, true);
}
