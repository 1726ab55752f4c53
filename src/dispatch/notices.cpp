// Announcements, news, chat, the zones of the map, battles between two teams, and the innate skill.

#include <string>
#include <utility>
#include <vector>

#include "automation/boss_notices.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "base/record_store.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/caption.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/zone_page.h"
#include "play/battle_info.h"
#include "play/info_ticker.h"
#include "play/mod/chat_words.h"
#include "play/mod/mod_status_panel.h"
#include "play/scoreboard.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_skill.h"

namespace {

// The caller has already read the name, as an empty one means that no speaker follows. The reads
// stand in the order of the message, so moving one shifts all that come after it.
CharPtr readSpeaker(const std::string& name, ByteReader& in) {
  auto speaker = std::make_shared<Char>();
  speaker->name = name;
  speaker->charId = in.readInt();
  speaker->outfit.head = in.readShort();
  speaker->avatarImage = in.readShort();
  speaker->outfit.body = in.readShort();
  speaker->outfit.back = in.readShort();
  speaker->outfit.leg = in.readShort();
  return speaker;
}

std::shared_ptr<BattleInfo> readBattle(ByteReader& in) {
  const int mapId = in.readShort();
  // Declarators in one statement are evaluated from left to right, so the left team is read first.
  // As arguments of one call the two reads would have no fixed order.
  const std::string left = in.readUTF(), right = in.readUTF();
  const int goal = in.readInt(), seconds = in.readShort();
  auto battle = std::make_shared<BattleInfo>(false, mapId, left, right, goal, seconds);
  battle->marksPerSide = in.readByte();
  battle->setMarks(false, 0, 0);
  return battle;
}

// Results 1 and 2 choose their own banner, and any other result, say 3, falls back to banner 0.
void endBattle(int result) {
  Scoreboard::instance().battle.reset();
  const auto& canvas = GameCanvas::instance();
  const int banner = result == 1 || result == 2 ? result : 0;
  EffectLayers::add(std::make_shared<EffectSkill>(banner, -1, 0, canvas.halfWidth, canvas.halfHeight, 0, 0,
                                                  -1, EffectSkill::Targets()));
}

// Lists of innate skills, one a tab.
void openIntrinsicLists(ByteReader& in) {
  // A tab takes at least 3 bytes: two for the length of its caption and one for the number of its
  // rows. A row takes at least 4, two for the icon and two for the length of its text.
  const size_t count = in.checkedCount(in.readByte(), 3);
  PanelScreen::Captions captions(count);
  std::vector<std::vector<PanelLists::ServerRow>> rows(count);
  for (size_t tab = 0; tab < count; tab++) {
    captions[tab] = splitCaption(in.readUTF());
    for (size_t left = in.checkedCount(in.readByte(), 4); left > 0; left--) {
      const int icon = in.readShort();
      rows[tab].push_back({icon, in.readUTF()});
    }
  }
  // Rows and captions belong together by tab index. Both are built in locals and handed over only
  // when the whole message has been read, before the panel opens on them.
  PanelLists::instance().serverRows = std::move(rows);
  auto& panel = PanelScreen::instance();
  panel.tabTable[PanelScreen::TYPE_SERVER_ROWS] = std::move(captions);
  panel.showForServer(PanelScreen::TYPE_SERVER_ROWS);
}

}  // namespace

void onServerInfoLine(Message& message) { tellPlayer(message.reader().readUTF()); }

// With an empty name the text is a plain notice, and nothing after it is read. Otherwise the
// speaker's looks follow, and the line goes to the chat ticker as a private one.
void onChatLine(Message& message) {
  ByteReader& in = message.reader();
  const std::string name = in.readUTF(), text = in.readUTF();
  auto& canvas = GameCanvas::instance();
  if (WorldScreen::isCurrent()) canvas.endWait();
  if (name.empty()) {
    return tellPlayer(text);
  }
  const CharPtr speaker = readSpeaker(name, in);
  const bool nameInSecondFont = in.readByte() == 0;
  // The two marks are optional at the end of the message. They are read only if both are there,
  // else the new Char keeps its defaults.
  if (in.available() >= 2) {
    speaker->redMark = in.readByte() == 1;
    speaker->blueMark = in.readByte() == 1;
  }
  InfoTicker::chat().addPrivate(text, speaker, nameInSecondFont);
}

// Runs through the foot of the picture.
void onWorldNotice(Message& message) {
  const std::string text = message.reader().readUTF();
  WorldScreen::instance().banner.add(BossNotices::withoutPicture(text));
  // starts_with gives 0 or 1, which serves as the offset: "!abc" is passed on as "abc", and "abc"
  // stays whole. The view points into the local text and is valid only until this function
  // returns.
  BossNotices::onServerNotice(std::string_view(text).substr(text.starts_with('!')));
}

void onAutomationNotice(Message& message) {
  ModStatusPanel::instance().addAnnouncement(message.reader().readUTF());
}

void onNewsList(Message& message) {
  ByteReader& in = message.reader();
  std::vector<NoticeEntry> news;
  for (int left = in.readByte(); left > 0; left--) {
    NoticeEntry entry;
    entry.id = in.readShort();
    entry.title = in.readUTF();
    entry.text = in.readUTF();
    // An entry counts as read unless the store gives -1 for its key. For id 12 the key is
    // "notice12".
    entry.read = RecordStore::loadInt("notice" + std::to_string(entry.id)) != -1;
    news.push_back(std::move(entry));
  }
  auto& list = PanelLists::instance().notices;
  ModController::instance().showHelp();  // in place of all that was there
  // This has to come after showHelp, which would otherwise replace the news just added.
  list.insert(list.end(), news.begin(), news.end());
}

void onOpenUizone(Message& message) {
  ByteReader& in = message.reader();
  std::vector<Zone> zones(in.checkedCount(in.readByte(), 5));
  for (Zone& zone : zones) {
    zone.id = in.readByte();
    zone.state = in.readByte();
    zone.players = in.readByte();
    zone.maxPlayers = in.readByte();
    // The names and ranks are in the message only if this flag is 1. Reading them for any other
    // zone would eat into the next one. The fixed part is four bytes and the flag, hence the 5
    // above.
    if (in.readByte() != 1) continue;
    zone.topName1 = in.readUTF();
    zone.topRank1 = in.readInt();
    zone.topName2 = in.readUTF();
    zone.topRank2 = in.readInt();
  }
  // The zones are stored whoever asked for them. The panel opens only if an open OPEN_UIZONE order
  // can be taken.
  ZonePage::zones() = std::move(zones);
  // The automation asks for this list, too.
  if (OpenOrders::instance().take(RequestCommand::OPEN_UIZONE))
    PanelScreen::instance().showForServer(PanelScreen::TYPE_ZONES);
}

void onWorldReset(Message&) { WorldScreen::instance().resetView(); }

void onBattleInfo(Message& message) {
  ByteReader& in = message.reader();
  if (in.readByte() != 0) return;
  // A reference to the scoreboard's own pointer, not a copy. So the check further down sees both
  // the battle that kind 0 has just set and the reset that endBattle does for kind 2.
  auto& battle = Scoreboard::instance().battle;
  const int kind = in.readByte();
  if (kind == 0) battle = readBattle(in);
  if (kind == 2) endBattle(in.readByte());
  // Kinds 1, 4 and 5 only change a running battle. Without one they are dropped unread.
  if (!battle) return;
  if (kind == 1) {
    const int left = in.readInt();
    battle->setScores(false, left, in.readInt());
  }
  if (kind == 4) {
    const int left = in.readByte();
    battle->setMarks(false, left, in.readByte());
  }
  if (kind == 5) battle->setDuration(false, in.readShort());
}

// Kind 0 is the player's own skill, whose text also goes to checkInnerPower. Kind 1 brings the
// lists to show, and other kinds do nothing.
void onIntrinsicInfo(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0) {
    auto& own = PanelScreen::login();
    own.intrinsicIcon = in.readShort();
    own.intrinsicText = in.readUTF();
    ModActions::instance().checkInnerPower(own.intrinsicText);
  }
  if (kind == 1) openIntrinsicLists(in);
}
