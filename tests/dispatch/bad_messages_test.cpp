/*
 * Feeds the client damaged messages and passes if it survives them; nothing is checked about what
 * they lead to. One test first makes the practice server send many real messages and damages each
 * of them, the other sends made-up payloads for each row of the command table. A step after each
 * group lets the client go on with whatever state was left behind.
 */
#include <algorithm>

#include "dispatch/commands.h"
#include "net/requests/request_service.h"
#include "support/playing_test.h"
#include "world/char/own_char.h"

namespace {

struct BadMessagesTest : PlayingTest {
  void TearDown() override {}  // all errors are meant

  // Makes the server say as much as it can.
  void askForEverything() {
    auto& requests = RequestService::instance();
    requests.requestGameData();
    requests.requestMapData();
    requests.requestSkillData();
    requests.requestItemData();
    requests.requestLevelCaptions(0);
    requests.requestImage(2000);
    requests.requestDecorationImage(1);
    requests.requestBackPartImage(1);
    requests.requestImageByName("aura_0_0");
    requests.requestZoneList();
    requests.requestMagicTree(1);
    for (const int npc : {7, 13}) {
      requests.talkToNpc(npc);
      requests.npcOption(npc, 0);
    }
    requests.chat("Chào");
    requests.viewPlayer(Char::getOwnChar().charId);
    requests.friendAction(0, 0);
    requests.searchClan("");
    requests.npcService(0, 0);
    requests.sellItem(0, 1, 0);
    requests.useItem(0, 1, 0, -1);
    requests.changeZone(1);
    settle();
  }
};

}  // namespace

// Whatever the server says: a message may fail, the client goes on.
TEST_F(BadMessagesTest, CutOrChangedOnesStopNothing) {
  constexpr size_t cuts = 4;
  askForEverything();
  // A copy, so that messages heard inside the loop can't disturb the iteration.
  const auto samples = heard;
  // With too few samples the loop would pass while testing little.
  EXPECT_GT(samples.size(), 40u);
  for (const auto& [kind, payload] : samples) {
    SCOPED_TRACE("command " + std::to_string(static_cast<int>(kind.first)) + ", kind " +
                 std::to_string(kind.second));
    // Tries at most four places: 100 bytes give steps of 26, so 0, 26, 52 and 78. The + 1 keeps
    // the step above zero for payloads shorter than four bytes.
    for (size_t i = 0; i < payload.size(); i += payload.size() / cuts + 1) {
      const auto place = static_cast<long>(i);
      hear(kind.first, Bytes(payload.begin(), payload.begin() + place));
      for (const uint8_t value : {0x00, 0x7F, 0xFF}) {
        // Two kinds of damage from the same place: first a single byte, then everything up to the
        // end.
        Bytes changed = payload;
        changed[i] = value;
        hear(kind.first, changed);
        std::fill(changed.begin() + place, changed.end(), value);
        hear(kind.first, changed);
      }
    }
    steps(1);
  }
}

TEST_F(BadMessagesTest, SenselessOnesStopNothing) {
  for (const CommandRow& row : commandRows()) {
    SCOPED_TRACE(row.name);
    hear(row.command, {});
    for (int kind = -1; kind < 12; kind++) {
      for (const uint8_t filler : {0x01, 0xFF}) {
        Bytes payload(300, filler);
        // The first byte often selects the kind of message; -1 becomes 255 here.
        payload[0] = static_cast<uint8_t>(kind);
        hear(row.command, payload);
      }
    }
    steps(1);
  }
}
