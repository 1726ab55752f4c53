// Game data at login: the server tells the versions of its four sets of data, the client loads what it has
// stored, asks for the rest, and tells the server when everything is in place.

#include "dispatch/game_data.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "base/bad_input.h"
#include "base/byte_block.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/game_data_blocks.h"
#include "dispatch/handlers.h"
#include "login/game_data_handshake.h"
#include "login/login_screen.h"
#include "login/saved_account.h"
#include "login/sent_account.h"
#include "login/server_list.h"
#include "login/way_in.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/session.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"

namespace {

using Kind = GameDataHandshake::Kind;

GameDataHandshake& handshake() { return GameDataHandshake::instance(); }

constexpr std::array ITEM_BLOCKS = {ItemBlock::Options, ItemBlock::AllTemplates, ItemBlock::MoreTemplates,
                                    ItemBlock::AnimatedHeads};

// The item blocks that have come since the last complete set.
struct ItemParts {
  bool areWhole = true, areStored = true;
};

std::string itemRecord(int type) { return "VTitem" + std::to_string(type); }

// The next blocks may be another server's, and one that never comes must not leave an old one in its place.
void forgetItems() {
  perClient<ItemParts>() = {};
  for (const int type : ITEM_BLOCKS) RecordStore::deleteRecord(itemRecord(type));
}

void request(Kind kind) {
  auto& requests = RequestService::instance();
  handshake().expect(kind);
  switch (kind) {
    case Kind::General:
      return requests.requestGameData();
    case Kind::Map:
      return requests.requestMapData();
    case Kind::Skill:
      return requests.requestSkillData();
    case Kind::Item:
      forgetItems();
      return requests.requestItemData();
  }
}

ByteReader storedBlock(const std::string& record) {
  const auto bytes = RecordStore::loadBytes(record);
  return ByteReader(bytes.value_or(Bytes()));  // a missing record is cut short like a damaged one
}

// After a crash of the machine there may be anything in a record.
void expectBlock(bool isRightOne) {
  if (!isRightOne) throw BadInput("a block of another version or kind");
}

void goOnWhenComplete() {
  if (handshake().takeReady()) {
    if (!std::exchange(WorldScreen::shared().dataLoaded, true)) {
      GameTables::instance().loadParts();
      GameTables::instance().loadAnimations();
    }
    RequestService::instance().sendClientReady();
  }
  if (handshake().takeLogin()) goOn();
}

void settleNew(Kind kind, int version, bool isStored) {
  handshake().settleNew(kind, version, isStored);
  goOnWhenComplete();
}

// What the server sent is damaged: one more try, then the player must start again.
void retry(Kind kind) {
  handshake().markDamaged(kind);
  if (handshake().takeSecondTry(kind)) return request(kind);
  handshake().reset();
  GameApp::instance().askForRestart(TextTable::instance().errorRestart);
}

// Uses the stored copy when it is current and whole, else asks for a new one.
template <class Load>
void loadOrRequest(Kind kind, bool alreadyLoaded, Load load) {
  if (!handshake().isCurrent(kind)) {
    WorldScreen::shared().dataLoaded = false;
    return request(kind);
  }
  if (!alreadyLoaded && !guarded("stored game data", load)) return request(kind);
  handshake().settle(kind);
}

// Unless the server speaks of a login that nobody has sent. A quick-play account is kept after the login with
// another one: nothing else leads back to its character.
void rememberAccount() {
  if (!SentAccount::mayGoAgain()) return;
  LoginScreen::instance().saveRememberedLogin();
  if (!LoginScreen::shared().guestLogin) return;
  SavedAccount::clear();
  // A list of this server may have led to another one, whose quick-play account it must not touch.
  if (!ServerList::instance().isSelected(Session::instance().address())) return;
  SavedAccount::saveGuest(SavedAccount::guest());  // there may be a new name or address
}

// Reads a downloaded block and keeps it as it came.
template <class Read>
void receiveBlock(Kind kind, const char* record, ByteReader& in, Read read) {
  if (!handshake().isExpected(kind)) return;
  in.mark();
  int version = 0;
  if (!guarded(record, [&] { version = read(in); })) return retry(kind);
  in.reset();
  const bool isStored = RecordStore::saveDurably(record, in.readBytes(in.available()));
  settleNew(kind, version, isStored);
}

}  // namespace

void readDataVersions(ByteReader& in) {
  std::array<int, 4> announced;
  for (int& version : announced) version = in.readUnsignedByte();
  in.readByte();
  std::vector<int64_t> levels(in.checkedCount(in.readByte(), 8));
  for (auto& level : levels) level = std::max<int64_t>(in.readLong(), 0);
  std::ranges::sort(levels);

  auto& world = WorldScreen::shared();
  Char::getOwnChar().autoAttackAllowed = Char::getOwnChar().autoAttackArmed = false;
  GameTables::instance().levelExp = std::move(levels);
  rememberAccount();
  handshake().begin(announced);
  loadOrRequest(Kind::General, true, [] {});
  loadOrRequest(Kind::Map, world.dataLoaded, [&] {
    ByteReader in = storedBlock("VTmap");
    expectBlock(readMapData(in) == announced[Kind::Map]);
  });
  loadOrRequest(Kind::Skill, world.dataLoaded, [&] {
    ByteReader in = storedBlock("VTskill");
    expectBlock(readSkillData(in) == announced[Kind::Skill]);
  });
  loadOrRequest(Kind::Item, false, [&] {
    for (const int type : ITEM_BLOCKS) {
      ByteReader in = storedBlock(itemRecord(type));
      ItemBlock block;
      readItemData(in, block);
      expectBlock(block.type == type && block.version == announced[Kind::Item]);
    }
  });
  goOnWhenComplete();
}

void receiveMapData(ByteReader& in) { receiveBlock(Kind::Map, "VTmap", in, readMapData); }

void receiveSkillData(ByteReader& in) { receiveBlock(Kind::Skill, "VTskill", in, readSkillData); }

// Items come in several blocks; the one with the further templates is the last that counts.
void receiveItemData(Message& message) {
  ByteReader& in = message.reader();
  DebugLog::log("GET UPDATE_ITEM " + std::to_string(in.available()) + " bytes");
  if (!handshake().isExpected(Kind::Item)) return;
  auto& parts = perClient<ItemParts>();
  in.mark();
  ItemBlock block;
  const bool isWhole = guarded("item data", [&] { readItemData(in, block); });
  message.goesOn = block.type != ItemBlock::MoreTemplates;
  if (std::ranges::find(ITEM_BLOCKS, block.type) == ITEM_BLOCKS.end()) return;  // nobody would read it
  if (isWhole) {
    in.reset();
    parts.areStored &= RecordStore::saveDurably(itemRecord(block.type), in.readBytes(in.available()));
  } else {
    parts.areWhole = false;
  }
  if (message.goesOn) return;
  const auto [areWhole, areStored] = std::exchange(parts, {});
  areWhole ? settleNew(Kind::Item, block.version, areStored) : retry(Kind::Item);
}

void onGameData(Message& message) {
  if (!handshake().isExpected(Kind::General)) return;
  ByteReader& in = message.reader();
  const int version = in.readUnsignedByte();
  std::array<std::optional<Bytes>, 6> blocks;
  for (auto& block : blocks) {
    block = readLoggedBlock(in);
    if (!block) return retry(Kind::General);
  }
  constexpr std::array records = {"VT_dart", "VT_arrow", "VT_effect", "VT_image", "VT_part", "VT_skill"};
  bool areStored = true;
  for (size_t i = 0; i < blocks.size(); i++) areStored &= RecordStore::saveDurably(records[i], *blocks[i]);
  RecordStore::deleteRecord("VTdata");
  WorldScreen::shared().dataLoaded = false;  // what was read of the old ones is out of date
  settleNew(Kind::General, version, areStored);
}
