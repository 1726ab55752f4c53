/*
 * Fills four panel pages whose rows are people or things to do with them: friends or enemies,
 * recent messages, a ranking, and the commands for one player. None of the pages keeps rows of its
 * own; rows(), choice() and paint() read the shared lists or the panel again at each call, so a
 * row number counts just as long as its list stays unchanged. choice() does not act itself but
 * returns an action for the chosen row. That action mostly opens a row menu and puts a description
 * into panel.info, while the entries of the menu send the requests.
 */
#include "panel/people_pages.h"

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/friend_step.h"
#include "net/requests/request_service.h"
#include "panel/paint/panel_header.h"
#include "panel/paint/person_row.h"
#include "panel/panel_lists.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "texts/field.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/player_options.h"
#include "world/talk/private_chat.h"
#include "world/talk/speech_line.h"

namespace {
RequestService& requests() { return RequestService::instance(); }

// Id and name are copied into the command, because the menu may be used after the reference to the
// partner has ended.
CommandPtr chatCommand(const Char& partner) {
  return std::make_shared<Command>(
      TextTable::instance().captionChat,
      [id = partner.charId, name = partner.name] { PrivateChat::instance().write(id, name); });
}

CommandPtr goToCommand(const std::string& caption, int charId) {
  return std::make_shared<Command>(caption, [charId] { RequestService::instance().goToFriend(charId); });
}

// The deletion is handed on to the question instead of being run here, so choosing the menu entry
// sends nothing by itself.
CommandPtr deleteCommand(const std::string& name, Command::Action deleteIt) {
  return std::make_shared<Command>(TextTable::instance().captionDelete,
                                   [name, deleteIt] { GameCanvas::instance().askToDelete(name, deleteIt); });
}
}  // namespace

// One class serves two panel types. Whatever is not TYPE_FRIENDS counts as enemies, here and in
// each method that asks this.
bool PeoplePage::showsFriends() const { return panel.type == PanelScreen::TYPE_FRIENDS; }

const std::vector<SpeechLinePtr>& PeoplePage::people() const {
  return showsFriends() ? PanelLists::instance().friends : PanelLists::instance().enemies;
}

int PeoplePage::rows() const { return static_cast<int>(people().size()); }

// The row must lie within people(). The action holds its entry weakly, as the list may be replaced
// between the choice and the moment it runs; if the person is gone by then, nothing is shown. It
// also holds this page, which therefore has to outlive it.
PanelPage::Action PeoplePage::choice(int row) {
  return [this, entry = Weak<SpeechLine>(people()[row])] {
    const SpeechLinePtr person = entry.lock();
    if (!person) return;
    panel.showRowMenu(commandsFor(*person->sender));
    panel.info.showFriend(*person);
  };
}

// Friends get chat, delete and teleport; enemies get revenge and delete. The commands keep the id
// and not the Char, so they still work when the list entry has been dropped.
PeoplePage::Commands PeoplePage::commandsFor(const Char& person) const {
  const TextTable& texts = TextTable::instance();
  const int id = person.charId;
  if (showsFriends()) {
    return {chatCommand(person),
            deleteCommand(person.name, [id] { requests().friendAction(FriendStep::REMOVE, id); }),
            goToCommand(texts.teleportToFriend, id)};
  }
  return {std::make_shared<Command>(texts.revenge,
                                    [id] {
                                      // The request goes out first, then the main panel hides,
                                      // whichever panel the row was in.
                                      requests().enemy(EnemyStep::REVENGE, id);
                                      PanelScreen::instance().hide();
                                    }),
          deleteCommand(person.name, [id] { requests().enemy(EnemyStep::REMOVE, id); })};
}

void PeoplePage::paint(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  // There is no return after this notice: paintRows still follows, with a list that has no rows.
  if (people().empty()) person_row::paintNobody(g, panel, showsFriends() ? texts.noFriends : texts.noEnemies);
  paintRows(g, [&](int row, int y) {
    const SpeechLine& person = *people()[row];
    person_row::paintGround(g, panel, row, y);
    person_row::paintFace(g, panel, person.sender->outfit.head, person.sender->avatarImage, y);
    // Someone who is connected gets a green name and blue text; for others both lines are gray.
    person_row::paintLines(g, panel, y, person.sender->name,
                           person.connected ? TextFont::mediumGreen() : TextFont::smallGray(), person.text,
                           person.connected ? TextFont::smallBlue() : TextFont::smallGray());
  });
}

// The extra row is the switch at the top, so the page has a row even without messages. A message
// stands one row below its index: with 3 messages there are 4 rows, and row 3 shows messages[2].
int MessagePage::rows() const { return static_cast<int>(PanelScreen::login().messages.size()) + 1; }

PanelPage::Action MessagePage::choice(int row) {
  // Row 0 has to be handled before the list is touched, since row - 1 would be an index of -1.
  if (row == 0) {
    return [this] {
      PlayerOptions::instance().turn(&PlayerOptions::showsWorldChat);
      panel.resetRow();
    };
  }
  // Unlike the friends list, this holds the message itself and not a weak reference. A message
  // that has left the list in the meantime can still be shown and answered.
  return [this, message = PanelScreen::login().messages[row - 1]] {
    const int id = message->sender->charId;
    panel.showRowMenu({chatCommand(*message->sender),
                       std::make_shared<Command>(TextTable::instance().charMenuActions[3],
                                                 [id] { KnownPeople::instance().befriend(id); }),
                       goToCommand(ModTexts::TELEPORT_TO, id)});
    panel.info.showMessage(*message);
  };
}

bool MessagePage::tapTitle() {
  PanelPrompts::instance().worldChat();
  return true;
}

void MessagePage::paint(Canvas& g) {
  // The notice does not replace the rows; the switch is painted in any case, so that world chat
  // can be turned on again from an empty list.
  if (PanelScreen::login().messages.empty())
    person_row::paintNobody(g, panel, TextTable::instance().noMessages, 24);
  paintRows(g, [&](int row, int y) {
    if (row == 0) {
      paintSwitch(g, y);
      return;
    }
    const SpeechLine& message = *PanelScreen::login().messages[row - 1];
    const Char& sender = *message.sender;
    // The text comes as fields separated by "|", and the third one is shown: "a|b|hello" gives
    // "hello". With fewer than three fields the second line stays empty.
    const auto fields = GameUtil::split(message.text, "|");
    person_row::paintGround(g, panel, row, y);
    person_row::paintFace(g, panel, sender.outfit.head, sender.avatarImage, y);
    // The six spaces push the name of a confirmed sender to the right and leave room for the mark,
    // which is painted near the start of the text. Another font needs another number of spaces.
    person_row::paintLines(g, panel, y, (sender.isConfirmed() ? "      " : "") + sender.name,
                           TextFont::mediumDarkGreen(), fields.size() > 2 ? fields[2] : "",
                           message.nameInSecondFont ? TextFont::smallPink() : TextFont::smallBlue());
    sender.paintConfirmedMark(g, panel.contentX + person_row::TEXT_X - 1, y);
  });
}

// Row 0 is painted by hand, with its own button and without a face. The selected state changes the
// button and its font, while the ground keeps its color.
void MessagePage::paintSwitch(Canvas& g, int y) const {
  const TextTable& texts = TextTable::instance();
  const bool selected = panel.selectedRow == 0;
  const int right = panel.contentX + panel.contentWidth;
  g.setColor(0xe7dfd2);
  g.fillRect(panel.contentX, y, panel.contentWidth, panel.rowHeight - 1);
  g.drawImage(selected ? FramePainter::shared().btnLFocus2Image : FramePainter::shared().btnL2Image,
              right - 5, y + 2, Canvas::RIGHT | Canvas::TOP);
  const TextFont& font = selected ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
  font.drawString(g, texts.captionSelect, right - 22, y + 7, TextFont::CENTER);
  const bool isShown = PlayerOptions::instance().showsWorldChat;
  // The label names what a tap will do and not the present state: while world chat is shown it
  // offers to hide it.
  TextFont::smallGray().drawString(g, isShown ? texts.hideWorldChat : texts.showWorldChat, panel.contentX + 5,
                                   y + 7);
}

int RankingPage::rows() const { return static_cast<int>(PanelLists::instance().ranking.size()); }

// A ranking works in one of two ways. Either the server decides what a row does and gets the
// list's title and the row number, or the row opens a menu here. Since the server gets a position,
// the rows must stay in the order in which the list holds them.
PanelPage::Action RankingPage::choice(int row) {
  const PanelLists& lists = PanelLists::instance();
  if (lists.rankingAsksServer) {
    return [title = lists.rankingTitle, row] { requests().sendPanelText(title, row); };
  }
  // The entry is copied, so the challenge and the description concern the same player even if a
  // new ranking arrives before the action runs.
  return [this, entry = lists.ranking[row]] {
    panel.showRowMenu({std::make_shared<Command>(TextTable::instance().charMenuActions[0],
                                                 [id = entry.playerId] { requests().challenge(id); })});
    panel.info.showRanked(entry);
  };
}

void RankingPage::paint(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const int ownId = Char::getOwnChar().charId, right = panel.contentX + panel.contentWidth - 5;
  paintRows(g, [&](int row, int y) {
    const RankEntry& entry = PanelLists::instance().ranking[row];
    person_row::paintGround(g, panel, row, y);
    person_row::paintFace(g, panel, entry.head, entry.iconId, y);
    // The player finds himself by the red name; the comparison is by id, as a name alone would not
    // do for it.
    person_row::paintLines(g, panel, y, entry.name,
                           entry.playerId == ownId ? TextFont::mediumRed() : TextFont::mediumGreen(),
                           field(texts.rankWord, std::to_string(entry.rank)), TextFont::smallDarkGreen());
    TextFont::smallBlue().drawString(g, entry.info, right, y + 11, TextFont::RIGHT);
  });
}

int CommandPage::rows() const { return static_cast<int>(panel.commandList.size()); }

// The command is taken out of the list now and not looked up by row later: the panel slides out
// first, and commandList may have changed by then.
PanelPage::Action CommandPage::choice(int row) {
  return panel.closingThen([command = panel.commandList[row]] { command->act(); });
}

void CommandPage::paint(Canvas& g) {
  const TextFont& font = TextFont::mediumBrown();
  paintRows(g, [&](int row, int y) {
    const Command& command = *panel.commandList[row];
    const int x = panel.contentX + panel.contentWidth / 2;
    const bool twoLines = !command.subCaption.empty();
    g.setColor(row == panel.selectedRow ? 0xf9ff4a : 0xe7dfd2);
    g.fillRect(panel.contentX, y, panel.contentWidth - 1, panel.rowHeight - 1);
    // One caption stands in the middle of the row at y + 6. With a second caption the two move to
    // y + 1 and y + 11.
    font.drawString(g, command.caption, x, y + (twoLines ? 1 : 6), TextFont::CENTER);
    if (twoLines) font.drawString(g, command.subCaption, x, y + 11, TextFont::CENTER);
  });
}

void CommandPage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  // The panel may have no target; then no account is painted.
  if (panel.targetChar) header.account(*panel.targetChar);
}
