/*
 * Compares the stored versions of the data sets with those the server announces, and holds back
 * the next login steps until the sets are settled. begin() marks all of them pending, settle() or
 * settleNew() clears them one by one, and the take methods then each give true once.
 */
#include "dispatch/game_data_handshake.h"

#include <algorithm>
#include <utility>

#include "base/record_store.h"

namespace {

constexpr int DAMAGED_VERSION = 255;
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
  readySent_ = false;
  for (const Kind kind : KINDS) {
    DataSet& set = sets_[kind];
    // A set that could not be saved counts as outdated at the next login, unless the server
    // announces 255 itself.
    if (!set.isOnDisk) set.stored = DAMAGED_VERSION;
    set.announced = announced[kind];
    set.pending = true;
    set.askedAgain = false;
  }
}

void GameDataHandshake::reset() {
  loginAccepted_ = false;
  for (DataSet& set : sets_) set.pending = false;
}

void GameDataHandshake::settleNew(Kind kind, int version, bool isStored) {
  DataSet& set = sets_[kind];
  set.stored = version;
  set.isOnDisk = isStored;
  // The record gets 255 for an unsaved set, while `stored` keeps the real version for this
  // session.
  RecordStore::saveInt(VERSION_RECORDS[kind], isStored ? version : DAMAGED_VERSION);
  settle(kind);
}

void GameDataHandshake::markDamaged(Kind kind) {
  sets_[kind].stored = DAMAGED_VERSION;
  RecordStore::saveInt(VERSION_RECORDS[kind], DAMAGED_VERSION);
}

bool GameDataHandshake::mayAskAgain(Kind kind) { return !std::exchange(sets_[kind].askedAgain, true); }

bool GameDataHandshake::isAnyPending() const { return std::ranges::any_of(sets_, &DataSet::pending); }

bool GameDataHandshake::isComplete() const {
  return !isAnyPending() && std::ranges::all_of(KINDS, [this](Kind kind) { return isCurrent(kind); });
}

// The order of the operands matters: the flag is used up only once the condition before it holds.
bool GameDataHandshake::takeReady() { return isComplete() && !std::exchange(readySent_, true); }

bool GameDataHandshake::takeLogin() { return !isAnyPending() && std::exchange(loginAccepted_, false); }
