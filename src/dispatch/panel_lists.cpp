// Lists of people, ranks, rewards and places that the panel shows.

#include <algorithm>
#include <string>
#include <vector>

#include "automation/travel/travel_controller.h"
#include "dispatch/handlers.h"
#include "net/friend_step.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/talk/private_chat.h"
#include "world/talk/speech_line.h"

namespace {

PanelScreen& mainPanel() { return PanelScreen::instance(); }

// Somebody who is no character of the map, only a row with a face.
CharPtr readRowChar(ByteReader& in) {
  // The 12 bytes that friends and enemies have in common: an int and four shorts. The back part is
  // left to the callers, since the two messages send it in different widths.
  auto character = std::make_shared<Char>();
  character->charId = in.readInt();
  character->outfit.head = in.readShort();
  character->avatarImage = in.readShort();
  character->outfit.body = in.readShort();
  character->outfit.leg = in.readShort();
  return character;
}

SpeechLinePtr readFriend(ByteReader& in) {
  auto row = std::make_shared<SpeechLine>();
  row->sender = readRowChar(in);
  // One unsigned byte here, but a short in readEnemy. The connected flag also comes before the
  // text here and after it there, so the two readers can't be merged as they are.
  row->sender->outfit.back = in.readUnsignedByte();
  row->sender->name = in.readUTF();
  row->connected = in.readBoolean();
  row->text = TextTable::instance().powerWord + ": " + in.readUTF();
  return row;
}

SpeechLinePtr readEnemy(ByteReader& in) {
  auto row = std::make_shared<SpeechLine>();
  row->sender = readRowChar(in);
  row->sender->outfit.back = in.readShort();
  row->sender->name = in.readUTF();
  row->text = in.readUTF();
  row->connected = in.readBoolean();
  return row;
}

std::vector<SpeechLinePtr> readRows(ByteReader& in, SpeechLinePtr (*readRow)(ByteReader&)) {
  // The smallest row is a friend's: 12 bytes for the character, 1 for the back, 2 for the length
  // of the name, 1 for the flag and 2 for the length of the text, 18 in all. An enemy needs 19, so
  // the lower bound suits both.
  std::vector<SpeechLinePtr> rows(in.checkedCount(in.readUnsignedByte(), 18));
  for (auto& row : rows) row = readRow(in);
  return rows;
}

// Kind 3 changes whether a friend is connected, kind 2 removes him. For somebody who isn't in the
// list, kind 3 does nothing and leaves its flag unread.
void updateFriends(int kind, ByteReader& in) {
  const int charId = in.readInt();
  auto& friends = PanelLists::instance().friends;
  const auto row = std::ranges::find(friends, charId, [](const auto& each) { return each->sender->charId; });
  if (kind == 3 && row != friends.end()) (*row)->connected = in.readBoolean();
  if (kind != 2) return;
  // Done even without a row in the list, for the known ids are kept apart from it and may hold
  // more.
  KnownPeople::instance().ids.erase(charId);
  if (row != friends.end()) friends.erase(row);
}

RankEntry readRank(ByteReader& in) {
  RankEntry entry;
  entry.rank = in.readInt();
  entry.playerId = in.readInt();
  entry.head = in.readShort();
  entry.iconId = in.readShort();
  entry.body = in.readShort();
  entry.leg = in.readShort();
  entry.name = in.readUTF();
  entry.info = in.readUTF();
  entry.info2 = in.readUTF();
  return entry;
}

void readAchievements(ByteReader& in) {
  const int count = in.readByte();
  // An empty list leaves the old lines as they are and opens no panel.
  if (count <= 0) return;
  std::vector<TaskLine> lines(in.checkedCount(count, 8));
  for (size_t i = 0; i < lines.size(); i++) {
    // Rows are numbered from 1 for the player, so index 0 reads "1. " and then the title.
    // onGetGems gets the index that starts at 0.
    lines[i].title = std::to_string(i + 1) + ". " + in.readUTF();
    lines[i].description = in.readUTF();
    lines[i].reward = in.readShort();
    lines[i].done = in.readBoolean();
    lines[i].rewardTaken = in.readBoolean();
  }
  Char::getOwnChar().taskLines = std::move(lines);
  mainPanel().showForServer(PanelScreen::TYPE_ACHIEVEMENTS);
}

}  // namespace

void onFriend(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 2 || kind == 3) return updateFriends(kind, in);
  if (kind != 0) return;
  auto& friends = PanelLists::instance().friends;
  friends = readRows(in, readFriend);
  KnownPeople& known = KnownPeople::instance();
  // Ids are only added here. One leaves the set through updateFriends, not by being absent from a
  // new list.
  for (const SpeechLinePtr& row : friends) known.ids.insert(row->sender->charId);
  const bool hasAsked = OpenOrders::instance().take(RequestCommand::FRIEND, FriendStep::LIST).has_value();
  // The panel stays closed only if the list was expected for the known people and no order for it
  // was open. A list that nobody expected is shown.
  if (hasAsked || !known.areExpected()) mainPanel().showForServer(PanelScreen::TYPE_FRIENDS);
}

void onEnemy(Message& message) {
  if (message.reader().readByte() != 0) return;
  // The reader has already moved past the kind, so the rows start at the right place.
  PanelLists::instance().enemies = readRows(message.reader(), readEnemy);
  mainPanel().showForServer(PanelScreen::TYPE_ENEMIES);
}

void onPanelText(Message& message) {
  ByteReader& in = message.reader();
  const bool asksServer = in.readByte() != 0;
  const std::string title = in.readUTF();
  // A rank takes at least 22 bytes: two ints, four shorts and the lengths of three texts, 8 + 8 +
  // 6.
  std::vector<RankEntry> ranking(in.checkedCount(in.readByte(), 22));
  for (auto& entry : ranking) entry = readRank(in);
  // Title, rows and flag are stored together after the last read, so the panel doesn't get the
  // title of one ranking over the rows of another.
  PanelLists& lists = PanelLists::instance();
  lists.rankingTitle = title;
  lists.ranking = std::move(ranking);
  lists.rankingAsksServer = asksServer;
  mainPanel().showForServer(PanelScreen::TYPE_RANKING);
}

void onGetGems(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0) readAchievements(in);
  if (kind != 1) return;
  auto& lines = Char::getOwnChar().taskLines;
  const size_t row = in.readUnsignedByte();
  // The lines may be fewer than when the server counted them, or not be there at all, so an index
  // past the end is ignored.
  if (row < lines.size()) lines[row].rewardTaken = true;
}

void onMapTransport(Message& message) {
  ByteReader& in = message.reader();
  std::vector<TravelController::Destination> destinations(in.checkedCount(in.readByte(), 4));
  for (auto& [name, detail] : destinations) {
    name = in.readUTF();
    detail = in.readUTF();
  }
  // takeDestinations gets the list in any case, and its result decides whether the panel opens as
  // well.
  const bool hasAsked = TravelController::instance().takeDestinations(std::move(destinations));
  if (hasAsked) mainPanel().showForServer(PanelScreen::TYPE_DESTINATIONS);
}

void onPlayerView(Message& message) {
  ByteReader& in = message.reader();
  const int charId = in.readInt();
  const int64_t power = in.readLong();
  const std::string title = in.readUTF();
  // The person looked at and the partner in a trade may be the same or two different ones, and
  // either may be null. The title is copied rather than moved because both can match.
  for (const CharPtr& viewed : {mainPanel().targetChar, Trade::instance().person}) {
    if (!viewed || viewed->charId != charId) continue;
    viewed->power = power;
    viewed->powerTitle = title;
  }
}
