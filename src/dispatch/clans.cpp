// The player's clan, its members and its board; other clans and their icons.

#include <algorithm>
#include <string>
#include <vector>

#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "dispatch/message_order.h"
#include "graphics/text_font.h"
#include "net/clan_role.h"
#include "net/clan_setup.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "texts/times.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/char/clan_icon.h"
#include "world/char/own_char.h"

namespace {

// Where an entry goes on the board: the entries sent with the clan are added in their order, a
// single new one goes to the front.
enum Position { AtEnd = -1, AtFront = 0 };

PanelScreen& mainPanel() { return PanelScreen::instance(); }

ClanMember readMember(ByteReader& in, bool withOwnCapsules) {
  ClanMember member;
  member.memberId = in.readInt();
  member.head = in.readShort();
  member.avatar = in.readShort();
  member.leg = in.readShort();
  member.body = in.readShort();
  member.name = in.readUTF();
  member.role = in.readByte();
  member.powerText = in.readUTF();
  member.beansGiven = in.readInt();
  member.beansReceived = in.readInt();
  member.clanCapsules = in.readInt();
  // This field stands in the middle of the record. With the wrong flag, the joining day and
  // everything after it would be read from the wrong place.
  if (withOwnCapsules) member.personalCapsules = in.readInt();
  member.joinedText = dayText(in.readInt());
  return member;
}

std::vector<std::string> wrapChat(const std::string& text) {
  const int width = PanelScreen::shared().standardWidth;
  const auto& font = TextFont::smallBlack();
  // A text stays on one line if it leaves 60 pixels free; a longer one is split to lines that
  // leave 10. With a width of 200, a text of 140 stays whole and one of 141 is split at 190.
  if (font.getWidth(text) <= width - 60) return {text};
  return font.splitToWidth(text, width - 10);
}

// One entry of the board; true when it is news to the player.
bool readChat(ClanMessage& entry, ByteReader& in) {
  entry.lines = wrapChat(in.readUTF());
  entry.lineColour = in.readByte();
  return true;
}

bool readDonation(ClanMessage& entry, ByteReader& in) {
  entry.donated = in.readByte();
  entry.donationMax = in.readByte();
  // The player's own bean is among them now.
  OpenOrders::instance().take(RequestCommand::CLAN_DONATE, OpenOrders::ANY, entry.id);
  // The server decides with this byte whether a donation entry is news, while a chat always is.
  return in.readByte() == 1;
}

void readBoardEntry(ByteReader& in, Position position) {
  auto entry = std::make_shared<ClanMessage>();
  entry->kind = in.readByte();
  entry->id = in.readInt();
  entry->senderId = in.readInt();
  entry->senderName = in.readUTF();
  entry->senderRole = in.readByte();
  // The message counts the time from the epoch of the board, not from that of the clock.
  entry->time = CLAN_BOARD_EPOCH + in.readInt();
  bool isNews = false;
  if (entry->kind == ClanMessage::CHAT) isNews = readChat(*entry, in);
  if (entry->kind == ClanMessage::DONATION) isNews = readDonation(*entry, in);
  // A request to join has no fields of its own, and only the leader is told of it.
  if (entry->kind == ClanMessage::JOIN) isNews = Char::getOwnChar().clanPosition == ClanRole::LEADER;
  // The mark is set only in the world and while the clan isn't on view, since the player would see
  // the entry there anyway.
  if (isNews && WorldScreen::isCurrent() && !mainPanel().showsClan()) ClanBook::instance().hasNews = true;
  const bool moveToFront = isNews && entry->kind == ClanMessage::DONATION;
  ClanMessage::insert(std::move(entry), position, moveToFront);
}

void leaveClan() {
  // The clan, board and members are cleared before the panel opens its tab again, so that it is
  // built without them.
  Char::getOwnChar().clan.reset();
  ClanMessage::shared().board.clear();
  ClanBook::instance().members.clear();
  if (mainPanel().showsClan()) mainPanel().openTab();
}

void readOwnClan(int clanId, ByteReader& in) {
  // Clan and members are read into locals first. If the message is cut short within them, the
  // player's present clan stays untouched.
  Clan clan;
  clan.id = clanId;
  clan.name = in.readUTF();
  clan.slogan = in.readUTF();
  clan.iconId = in.readUnsignedByte();
  clan.power = in.readUTF();
  clan.leaderName = in.readUTF();
  clan.memberCount = in.readUnsignedByte();
  clan.maxMembers = in.readUnsignedByte();
  const int position = in.readByte();
  clan.capsules = in.readInt();
  clan.level = in.readByte();
  // A member takes at least 37 bytes, with both texts empty and the personal capsules included.
  std::vector<ClanMember> members(in.checkedCount(clan.memberCount, 37));
  for (auto& member : members) member = readMember(in, true);

  OwnChar& me = Char::getOwnChar();
  ClanBook& book = ClanBook::instance();
  // Must be worked out before me.clan is replaced below, as it compares the old clan's id with the
  // new one.
  const bool isReadingMembers = me.clan && me.clan->id == clanId && book.view == ClanView::Members;
  me.clan = std::make_shared<Clan>(std::move(clan));
  me.clanPosition = position;
  auto& panel = mainPanel();
  panel.iconDialog.reset();
  book.members = std::move(members);
  // Comes after clanPosition is set, because readBoardEntry uses it to tell whether a request to
  // join is news.
  for (int left = in.readUnsignedByte(); left > 0; left--) readBoardEntry(in, AtEnd);
  // A player who is reading the members of this same clan isn't thrown back to the start of the
  // tab.
  if (panel.showsClan() && !isReadingMembers) panel.openTab();
}

void replaceMember(ClanMember member) {
  auto& members = ClanBook::instance().members;
  const auto old = std::ranges::find(members, member.memberId, &ClanMember::memberId);
  // Someone who isn't in the list is ignored, not added; joining has an action of its own.
  if (old == members.end()) return;
  OwnChar& me = Char::getOwnChar();
  // The player's own role is held in two places, and both must change together.
  if (member.memberId == me.charId) me.clanPosition = member.role;
  member.personalCapsules = old->personalCapsules;  // the news doesn't tell them
  *old = std::move(member);
}

Clan readFoundClan(ByteReader& in) {
  Clan clan;
  clan.id = in.readInt();
  clan.name = in.readUTF();
  clan.slogan = in.readUTF();
  clan.iconId = in.readUnsignedByte();
  ClanIcon::get(clan.iconId);  // for its row
  clan.power = in.readUTF();
  clan.leaderName = in.readUTF();
  clan.memberCount = in.readUnsignedByte();
  clan.maxMembers = in.readUnsignedByte();
  clan.foundedDate = in.readInt();
  return clan;
}

void readIconList(ByteReader& in) {
  ClanIcon::shared().list.clear();
  // An icon takes at least 11 bytes: id 1, an empty name 2, and two prices of 4.
  for (size_t left = in.checkedCount(in.readUnsignedByte(), 11); left > 0; left--) {
    // get() hands out the shared icon, so name and prices are set on the one that others may hold
    // too.
    const ClanIconPtr icon = ClanIcon::get(in.readUnsignedByte());
    icon->name = in.readUTF();
    icon->goldPrice = in.readInt();
    icon->gemPrice = in.readInt();
    ClanIcon::shared().list.push_back(icon);
  }
  openInTurn(DIALOG, [] {
    GameCanvas::instance().endDlg();
    // Checked when the turn comes, not when the message arrives, as the player may have left the
    // clan or closed the panel by then.
    if (Char::getOwnChar().clan && mainPanel().showsClan()) mainPanel().openClanIconChooser();
  });
}

void changeOwnClan(ByteReader& in) {
  const int iconId = in.readUnsignedByte();
  const std::string slogan = in.readUTF();
  const auto& clan = Char::getOwnChar().clan;
  // Both fields are read before this, so the message is used up in the same way with or without a
  // clan.
  if (!clan) return;
  clan->iconId = iconId;
  clan->slogan = slogan;
}

// Small images of an icon or a back part: short ids, which longer ones may replace.
struct IconParts {
  int id = 0, entryId = 0;
  std::vector<int> images;
};

IconParts readIconParts(ByteReader& in) {
  IconParts parts;
  parts.id = parts.entryId = in.readUnsignedByte();
  // A negative count becomes 0, so -1 gives an empty list and not an error.
  parts.images.resize(in.checkedCount(std::max<int>(in.readByte(), 0), 2));
  for (int& image : parts.images) image = in.readShort();
  // Without a longer id, the entry keeps the short one set above.
  if (in.available() >= 2) parts.entryId = in.readShort();
  for (int& image : parts.images) {
    // Longer image ids replace the short ones from the front as far as the bytes go: with 3 images
    // and 8 bytes left, the first two are replaced and the third keeps its short id.
    if (in.available() >= 4) image = in.readInt();
  }
  return parts;
}

}  // namespace

void onClanInfo(Message& message) {
  const int clanId = message.readInt();
  // For no clan the message holds only this -1, so nothing more may be read.
  if (clanId == -1) return leaveClan();
  readOwnClan(clanId, message.reader());
}

void onClanMemberUpdate(Message& message) {
  ByteReader& in = message.reader();
  auto& members = ClanBook::instance().members;
  const int action = in.readByte();
  // Actions are 0 to add, 1 to remove and 2 to replace. None of the records carries personal
  // capsules.
  if (action == 2) return replaceMember(readMember(in, false));
  if (action == 0) members.push_back(readMember(in, false));
  if (action == 1) {
    const size_t index = in.readUnsignedByte();
    // Members are removed by position, not by id, so the list must keep the order in which the
    // server sent it. An index past the end is ignored.
    if (index < members.size()) members.erase(members.begin() + static_cast<std::ptrdiff_t>(index));
  }
}

void onClanMessage(Message& message) { readBoardEntry(message.reader(), AtFront); }

void onClanMembers(Message& message) {
  ByteReader& in = message.reader();
  std::vector<ClanMember> members;
  for (int left = in.readByte(); left > 0; left--) members.push_back(readMember(in, false));
  // The old list is replaced only once the new one is complete. The view changes after that, so it
  // never shows half a list.
  ClanBook::instance().otherMembers = std::move(members);
  ClanBook::instance().view = ClanView::OtherMembers;
}

void onClanSearch(Message& message) {
  ByteReader& in = message.reader();
  // A found clan takes at least 19 bytes, with its four texts empty.
  std::vector<Clan> clans(in.checkedCount(in.readByte(), 19));
  for (auto& clan : clans) clan = readFoundClan(in);
  ClanBook& book = ClanBook::instance();
  // Set only for an empty result; a successful search leaves the status as it is.
  if (clans.empty()) book.searchStatus = TextTable::instance().clanNotFound;
  book.found = std::move(clans);
  if (!Char::getOwnChar().clan) book.view = ClanView::Search;  // who was accepted meanwhile has a board
}

void onClanSetup(Message& message) {
  ByteReader& in = message.reader();
  const int step = in.readByte();
  if (step == ClanSetup::ICONS_OF_NEW || step == ClanSetup::ICONS) readIconList(in);
  if (step == ClanSetup::CHANGE) changeOwnClan(in);
}

void onClanIconImage(Message& message) {
  IconParts parts = readIconParts(message.reader());
  // Images for an icon that isn't known are dropped; nothing is created for them here.
  if (const auto icon = ClanIcon::find(parts.entryId)) icon->parts = std::move(parts.images);
}

void onBackPartImage(Message& message) {
  IconParts parts = readIconParts(message.reader());
  // An empty answer must not replace an entry that already has images.
  if (parts.images.empty()) return;
  auto icon = std::make_shared<ClanIcon>();
  icon->id = parts.entryId;
  icon->parts = std::move(parts.images);
  // The table is keyed by the short id, while the icon carries the longer one if it was sent. A
  // new icon takes the place, so whoever still holds the old one keeps it unchanged.
  ClanIcon::shared().table[parts.id] = std::move(icon);
}
