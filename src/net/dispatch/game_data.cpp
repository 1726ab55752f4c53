// Game data at login: the server tells the versions of its four sets of data, the client loads what it has
// stored, asks for the rest, and tells the server when everything is in place.

#include "net/dispatch/game_data.h"

#include <algorithm>
#include <array>
#include <string>

#include "app/game_canvas.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "base/text_util.h"
#include "net/dispatch/game_data_blocks.h"
#include "net/dispatch/handlers.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "texts/text_table.h"
#include "ui/login/login_screen.h"
#include "world/world_screen.h"

namespace {

using World = WorldScreen::Shared;
using Login = LoginScreen::Shared;

// Marks a stored copy as unusable: isCurrent() then fails for every announced version below 255.
constexpr int brokenVersion = 255;

// Pointers to members let the same functions serve all four sets; the values themselves stay in
// the shared state of the two screens.
struct DataSet {
  int World::*stored;  // version of the client's own copy
  int World::*announced;
  // Set when the versions are announced, cleared when the set is usable or the login is given up.
  bool Login::*pending;
  const char* versionRecord;
  void (RequestService::*request)();
};

constexpr DataSet generalData = {&World::storedDataVersion, &World::serverDataVersion, &Login::dataPending,
                                 "VTdataVersion", &RequestService::requestGameData};
constexpr DataSet mapData = {&World::storedMapVersion, &World::serverMapVersion, &Login::mapPending,
                             "VTmapVersion", &RequestService::requestMapData};
constexpr DataSet skillData = {&World::storedSkillVersion, &World::serverSkillVersion, &Login::skillPending,
                               "VTskillVersion", &RequestService::requestSkillData};
constexpr DataSet itemData = {&World::storedItemVersion, &World::serverItemVersion, &Login::itemPending,
                              "VTitemVersion", &RequestService::requestItemData};
// The order matters: the version bytes of the server's message come in it, and askedAgain is
// indexed by it.
constexpr std::array allData = {&generalData, &mapData, &skillData, &itemData};

// Each type has a record of its own, and all four must be readable for the stored items to count.
constexpr std::array itemBlocks = {ItemBlock::Options, ItemBlock::AllTemplates, ItemBlock::MoreTemplates,
                                   ItemBlock::AnimatedHeads};

// How far the current login has come.
struct Handshake {
  // Keeps a later settle() from sending the ready message twice.
  bool readySent = false;
  // Holds a failure until the last block that counts, because items are settled or asked for only
  // as a whole.
  bool itemBlockFailed = false;
  // By place in allData: whether the set has used up its one retry.
  std::array<bool, allData.size()> askedAgain{};
};

bool isCurrent(const DataSet& set) {
  const auto& world = WorldScreen::shared();
  return world.*set.stored == world.*set.announced;
}

void request(const DataSet& set) { (RequestService::instance().*set.request)(); }

std::string itemRecord(int type) { return "VTitem" + std::to_string(type); }

ByteReader storedBlock(const std::string& record) {
  const auto bytes = RecordStore::loadBytes(record);
  return ByteReader(bytes.value_or(Bytes()));  // a missing record is cut short like a damaged one
}

// Runs whenever a set may have been the last one missing. Only the first call that finds all four
// current and none pending goes on to the ready message.
void startWhenComplete() {
  auto& handshake = perClient<Handshake>();
  const auto& login = LoginScreen::shared();
  const bool complete =
      std::ranges::all_of(allData, [&](auto* set) { return isCurrent(*set) && !(login.*set->pending); });
  if (!complete || handshake.readySent) return;
  handshake.readySent = true;
  // An outdated set has cleared dataLoaded in loadOrRequest(), so these readers must run before
  // the server hears that the client is ready.
  if (!WorldScreen::shared().dataLoaded) {
    WorldScreen::readDart();
    WorldScreen::readEffect();
    WorldScreen::readArrow();
    WorldScreen::readSkill();
  }
  RequestService::instance().sendClientReady();
}

// The client's copy is good, with this version.
void settle(const DataSet& set, int version) {
  WorldScreen::shared().*set.stored = version;
  RecordStore::saveBytes(set.versionRecord, Bytes{static_cast<uint8_t>(version)});
  LoginScreen::shared().*set.pending = false;
  // Comes last because it checks the version and the flag that were just set.
  startWhenComplete();
}

// What the server sent is damaged: one more try, then the player must start again.
void retry(const DataSet& set) {
  WorldScreen::shared().*set.stored = brokenVersion;
  // The set is found by its address, so it must be one of the constants above and not a copy; for
  // mapData the place is 1.
  bool& askedAgain = perClient<Handshake>().askedAgain[std::ranges::find(allData, &set) - allData.begin()];
  if (!askedAgain) {
    askedAgain = true;
    return request(set);
  }
  auto& login = LoginScreen::shared();
  // The second failure ends the attempt: no set stays pending, and only the restart dialog is
  // left.
  login.loginAccepted = false;
  for (const auto* each : allData) login.*each->pending = false;
  GameCanvas::getInstance().askForRestart(TextTable::getInstance().errorRestart);
}

// Uses the stored copy when it is current and whole, else asks for a new one.
template <class Load>
void loadOrRequest(const DataSet& set, bool alreadyLoaded, Load load) {
  auto& world = WorldScreen::shared();
  if (!isCurrent(set)) {
    // This also affects the sets checked later: the map and skill calls pass dataLoaded as
    // alreadyLoaded, so they then read their records again.
    world.dataLoaded = false;
    // The pending flag stays set until the answer has been settled.
    return request(set);
  }
  if (!alreadyLoaded && !guarded(set.versionRecord, load)) {
    world.*set.stored = brokenVersion;
    return request(set);
  }
  LoginScreen::shared().*set.pending = false;
}

// Keeps one kind of login on record: a guest's overwrites the stored account and password, another
// overwrites the guest account.
void rememberAccount() {
  GameCanvas::getInstance().getLoginScreen().saveRememberedLogin();
  if (LoginScreen::shared().guestLogin) {
    RecordStore::saveString("acc", "");
    RecordStore::saveSecret("pass", "");
  } else {
    RecordStore::saveString(LoginScreen::guestAccountKey(), "");
  }
}

// Reads a downloaded block and keeps it as it came.
template <class Read>
void receiveBlock(const DataSet& set, const char* record, ByteReader& in, Read read) {
  // The mark allows two passes over the same bytes: the first parses them as a test, the second
  // copies them. A block that fails the test is never saved, so the former record survives.
  in.mark();
  int version = 0;
  if (!guarded(record, [&] { version = read(in); })) return retry(set);
  in.reset();
  // Saved before settle() writes the version record, so that a stored version does not run ahead
  // of its data.
  RecordStore::saveBytes(record, in.readBytes(in.available()));
  settle(set, version);
}

}  // namespace

void readDataVersions(ByteReader& in) {
  auto& world = WorldScreen::shared();
  auto& login = LoginScreen::shared();
  world.autoFightEnabled = world.autoAttackArmed = false;
  for (const auto* set : allData) world.*set->announced = in.readUnsignedByte();
  in.readByte();
  // 8 is the size in bytes of each long read below.
  std::vector<int64_t> levels(in.checkedCount(in.readByte(), 8));
  // Negative values become 0, and sorting makes the list ascend whatever order it came in: 300,
  // -5, 100 ends as 0, 100, 300.
  for (auto& level : levels) level = std::max<int64_t>(in.readLong(), 0);
  std::ranges::sort(levels);
  world.levelExp = std::move(levels);

  rememberAccount();
  // Each login starts with its retries unused and its ready message unsent.
  perClient<Handshake>() = {};
  login.loginAccepted = true;
  // All four wait at first; a usable copy clears its flag in the calls below, a requested one when
  // its data is settled.
  for (const auto* set : allData) login.*set->pending = true;
  // With true and an empty loader only the version is checked here.
  loadOrRequest(generalData, true, [] {});
  loadOrRequest(mapData, world.dataLoaded, [] {
    ByteReader in = storedBlock("VTmap");
    readMapData(in);
  });
  loadOrRequest(skillData, world.dataLoaded, [] {
    ByteReader in = storedBlock("VTskill");
    readSkillData(in);
  });
  // The false makes the items come from their records at every login, even while dataLoaded is
  // true.
  loadOrRequest(itemData, false, [] {
    for (const int type : itemBlocks) {
      ByteReader in = storedBlock(itemRecord(type));
      ItemBlock block;
      readItemData(in, block);
    }
  });
  // When all copies are current no data will arrive to trigger this, so it has to be called here.
  startWhenComplete();
}

void receiveMapData(ByteReader& in) { receiveBlock(mapData, "VTmap", in, readMapData); }

void receiveSkillData(ByteReader& in) { receiveBlock(skillData, "VTskill", in, readSkillData); }

// Items come in several blocks; the one with the further templates is the last that counts.
void receiveItemData(ByteReader& in) {
  DebugLog::log("GET UPDATE_ITEM " + std::to_string(in.available()) + " bytes");
  bool& failed = perClient<Handshake>().itemBlockFailed;
  in.mark();
  ItemBlock block;
  if (guarded("item data", [&] { readItemData(in, block); })) {
    in.reset();
    RecordStore::saveBytes(itemRecord(block.type), in.readBytes(in.available()));
  } else {
    failed = true;
  }
  // Other blocks are only stored or noted as failed. This one settles the set with its own
  // version, or has all of it sent again if any block so far was damaged.
  if (block.type != ItemBlock::MoreTemplates) return;
  if (!failed) return settle(itemData, block.version);
  // Cleared before the retry, or the blocks of the second try would count as failed, too.
  failed = false;
  retry(itemData);
}

// Reads all six blocks before it stores the first, so that a message cut short leaves the former
// records as they were.
void onGameData(Message& message) {
  ByteReader& in = message.reader();
  const int version = in.readUnsignedByte();
  std::array<std::optional<Bytes>, 6> blocks;
  for (auto& block : blocks) {
    block = TextUtil::readBytesLogged(in);
    if (!block) return retry(generalData);
  }
  // In the order of the blocks in the message.
  constexpr std::array records = {"VT_dart", "VT_arrow", "VT_effect", "VT_image", "VT_part", "VT_skill"};
  for (size_t i = 0; i < blocks.size(); i++) RecordStore::saveBytes(records[i], *blocks[i]);
  RecordStore::deleteRecord("VTdata");
  settle(generalData, version);
}
