/*
 * Shows one of several lists under two fixed rows: board messages, clans found by a search, or
 * clan members. The view in ClanBook chooses the list, and rows(), choice() and paint() go by it,
 * so they must agree on what a row means. button_ is the shared cursor among the buttons of the
 * selected row: keys and touches set it, choice() reads it and painting highlights it. choice()
 * sends nothing itself; it returns an action that holds copies or ids, so the action doesn't
 * depend on list entries staying where they were.
 */
#include "panel/clan_page.h"

#include <algorithm>

#include "clan/clan_book.h"
#include "clan/clan_member.h"
#include "clan/clan_message.h"
#include "graphics/canvas.h"
#include "graphics/marquee_text.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/clan_role.h"
#include "net/clan_setup.h"
#include "net/requests/request_service.h"
#include "panel/paint/panel_header.h"
#include "panel/paint/person_row.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "texts/field.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/char/clan_icon.h"
#include "world/char/own_char.h"

namespace {
constexpr int BUTTON_ROW = 0, HEADING_ROW = 1, FIRST_ENTRY = 2;
constexpr int ANSWER_WIDTH = 40;  // of a button on the board
constexpr int CAPSULE = 7223;

ClanBook& book() { return ClanBook::instance(); }

bool hasClan() { return Char::getOwnChar().clan != nullptr; }

// Ends the open dialog first, since the yes/no question of the heading leads here as well as the
// row menu.
void askToJoin(int clanId) {
  GameCanvas::instance().endDlg();
  RequestService::instance().clanMessage(ClanMessage::JOIN, "", clanId);
}

const TextFont& roleFont(int role) {
  switch (role) {
    case ClanRole::LEADER:
      return TextFont::mediumRed();
    case ClanRole::DEPUTY:
      return TextFont::mediumGreen();
    case ClanRole::MEMBER:
      return TextFont::mediumDarkGreen();
    default:
      return TextFont::mediumBrown();
  }
}
}  // namespace

// Returns a reference into the book, so don't keep it across a change of the lists. Views other
// than OtherMembers get the player's own clan.
const std::vector<ClanMember>& ClanPage::members() const {
  return book().view == ClanView::OtherMembers ? book().otherMembers : book().members;
}

// viewedClan_ stays set after the view has changed, which is why the view is tested too. The
// result is null for a player without a clan who isn't viewing another one. The pointer is
// borrowed, not owned.
const Clan* ClanPage::shownClan() const {
  return book().view == ClanView::OtherMembers && viewedClan_ ? viewedClan_.get()
                                                              : Char::getOwnChar().clan.get();
}

void ClanPage::opened() {
  book().hasNews = false;
  book().view = hasClan() ? ClanView::Board : ClanView::Search;
  if (!hasClan()) {
    // Old results go before the new search, so rows() falls to the two fixed rows and
    // paintNothing() can show the search status in their place.
    book().found.clear();
    book().searchStatus = TextTable::instance().searchingClan;
    RequestService::instance().searchClan("");
  }
  panel.startRows(24, PanelList::Start::restore);
}

// The fixed rows count too: five messages on the board make seven rows, and an empty list still
// gives two. Both member views are counted through members().
int ClanPage::rows() const {
  const size_t entries = book().view == ClanView::Board    ? ClanMessage::shared().board.size()
                         : book().view == ClanView::Search ? book().found.size()
                                                           : members().size();
  return static_cast<int>(entries) + FIRST_ENTRY;
}

// The order here is the order on the screen, and button_ is an index into it. No case gives more
// than four buttons, which buttonWidth() relies on.
std::vector<ClanPage::Button> ClanPage::buttons() const {
  if (!hasClan()) return {FIND, CREATE};
  // An empty member list counts as alone too. A leader who is alone isn't offered LEAVE, and
  // nobody alone is offered CHAT or ASK_BEANS.
  const bool isAlone = book().members.size() <= 1;
  if (book().view == ClanView::Board)
    return isAlone ? std::vector<Button>{MEMBERS} : std::vector<Button>{CHAT, ASK_BEANS, MEMBERS};
  if (Char::getOwnChar().clanPosition != ClanRole::LEADER) return {BOARD, LEAVE};
  return isAlone ? std::vector<Button>{BOARD, SLOGAN, ICON} : std::vector<Button>{BOARD, LEAVE, SLOGAN, ICON};
}

// Null means that the row isn't a board entry: a fixed row, a row out of range or another view.
// choice() and paint() use that to fall through to the other lists. The board keeps ownership, so
// use the pointer only while the board stays unchanged.
ClanMessage* ClanPage::messageOfRow(int row) const {
  const auto& board = ClanMessage::shared().board;
  const int entry = row - FIRST_ENTRY;
  return book().view == ClanView::Board && entry >= 0 && entry < static_cast<int>(board.size())
             ? board[entry].get()
             : nullptr;
}

// Gives the answers from left to right, as button_ counts them. Only a leader may answer a request
// to join. A donation takes GIVE while beans are lacking, so 4 of 5 is open and 5 of 5 is not, and
// the one who asked can't give to himself.
std::vector<ClanPage::Answer> ClanPage::answers(const ClanMessage& message) {
  const OwnChar& own = Char::getOwnChar();
  if (message.kind == ClanMessage::JOIN && own.clanPosition == ClanRole::LEADER) return {REFUSE, ACCEPT};
  const bool isOpen = message.kind == ClanMessage::DONATION && message.given() < message.donationMax;
  return isOpen && message.senderId != own.charId ? std::vector{GIVE} : std::vector<Answer>();
}

// The buttons of a row: the page's own, or the answers to an entry of the board.
int ClanPage::buttonCount(int row) const {
  if (row == BUTTON_ROW) return static_cast<int>(buttons().size());
  const ClanMessage* message = messageOfRow(row);
  return message ? static_cast<int>(answers(*message).size()) : 0;
}

// A quarter of the width lets the largest set of four buttons fit in the row.
int ClanPage::buttonWidth(int row) const { return row == BUTTON_ROW ? panel.contentWidth / 4 : ANSWER_WIDTH; }

// The page's own buttons are centred, answers stand at the right with a margin of 2. With a
// content width of 170, two answers take 80 and start 88 from the left. A row without answers
// yields the right edge less 2, which paintMessage() uses as the limit for its text.
int ClanPage::buttonsLeft(int row) const {
  const int width = buttonCount(row) * buttonWidth(row);
  return panel.contentX +
         (row == BUTTON_ROW ? (panel.contentWidth - width) / 2 : panel.contentWidth - width - 2);
}

// The old index may not exist in the new row, so the cursor starts again at the first button.
void ClanPage::rowMoved() { button_ = 0; }

// Claims the left and right keys only while there are buttons to move between.
bool ClanPage::usesSideKeys() const { return buttonCount(panel.selectedRow) > 0; }

// Turns the pointer's place into a button, or -1 beside them. With answers 40 wide, an offset of
// 45 is button 1, and with two answers 85 gives 2 and so becomes -1.
void ClanPage::rowTouched(int row) {
  const int dx = GameCanvas::instance().pointerX - buttonsLeft(row);
  // The sign needs its own test: integer division rounds towards zero, so -5 / 40 would pick
  // button 0.
  button_ = dx < 0 ? -1 : dx / buttonWidth(row);
  if (button_ >= buttonCount(row)) button_ = -1;
}

void ClanPage::updateKeys() {
  const auto& keys = GameCanvas::instance().keyPressed;
  panel.updateList();
  // Counted after updateList(), which may have moved the selection to a row with other buttons.
  // Leaving at zero also keeps the remainders below from dividing by zero.
  const int count = buttonCount(panel.selectedRow);
  if (count == 0) return;
  // Adding count keeps the number from going negative when stepping left from the first: with
  // three buttons, 0 becomes (0 + 3 - 1) % 3 = 2. After a touch beside the buttons, stepping right
  // goes from -1 to 0.
  if (keys[KeyCodes::LEFT]) button_ = (button_ + count - 1) % count;
  if (keys[KeyCodes::RIGHT]) button_ = (button_ + 1) % count;
}

// Null means that the row has nothing to do. The row must lie within rows(), because the search
// and member lists are indexed without a check of their own.
PanelPage::Action ClanPage::choice(int row) {
  const int entry = row - FIRST_ENTRY;
  if (row == BUTTON_ROW) {
    // button_ is -1 after a touch in this row that missed the buttons.
    if (button_ < 0 || button_ >= buttonCount(row)) return nullptr;
    return [this, button = buttons()[button_]] { press(button); };
  }
  if (row == HEADING_ROW) return headingChoice();
  if (const ClanMessage* message = messageOfRow(row)) return messageChoice(*message);
  if (book().view == ClanView::Search) {
    return [this, clan = book().found[entry]] { showClan(clan); };
  }
  // The member is copied into the action, which then doesn't depend on the list it came from.
  return [this, member = members()[entry]] {
    panel.showRowMenu(commandsFor(member));
    panel.info.showClanMember(member);
  };
}

void ClanPage::press(Button button) {
  RequestService& requests = RequestService::instance();
  switch (button) {
    case FIND:
      return PanelPrompts::instance().clanSearch();
    case CREATE:
      // The name prompt opens at once, while the icons to choose from are requested alongside it.
      PanelPrompts::instance().clanName();
      return requests.clanSetup(ClanSetup::ICONS_OF_NEW, -1, "");
    case BOARD:
    case MEMBERS:
      // Only the view changes; rows, buttons and heading follow from it when they are next asked
      // for. MEMBERS shows the list that the book already holds.
      book().view = button == BOARD ? ClanView::Board : ClanView::Members;
      return;
    case LEAVE:
      return requests.leaveClan();
    case SLOGAN:
      return PanelPrompts::instance().clanSlogan();
    case ICON:
      return requests.clanSetup(ClanSetup::ICONS, -1, "");
    case CHAT:
      return PanelPrompts::instance().clanChat();
    case ASK_BEANS:
      return requests.clanMessage(ClanMessage::DONATION, "", -1);
  }
}

// In a search the heading starts it afresh with an empty text. Over another clan's members it
// offers to join that clan, but only to a player without one.
PanelPage::Action ClanPage::headingChoice() const {
  if (book().view == ClanView::Search) return [] { RequestService::instance().searchClan(""); };
  if (hasClan() || !viewedClan_) return nullptr;
  // Sharing ownership keeps this clan alive even if showClan() replaces viewedClan_ before the
  // action runs. The dialog's answer needs only the id.
  return [clan = viewedClan_] {
    GameCanvas::instance().startYesNoDlg(TextTable::instance().confirmJoinClan + clan->name,
                                         [id = clan->id] { askToJoin(id); });
  };
}

void ClanPage::showClan(const Clan& clan) {
  const TextTable& texts = TextTable::instance();
  // A copy of its own, so the heading and header can still name the clan after the search results
  // have been replaced. The view isn't switched here.
  viewedClan_ = std::make_shared<Clan>(clan);
  const int id = viewedClan_->id;
  Commands commands;
  if (!hasClan()) commands.push_back(std::make_shared<Command>(texts.askJoin, [id] { askToJoin(id); }));
  commands.push_back(std::make_shared<Command>(texts.viewMembers,
                                               [id] { RequestService::instance().requestClanMembers(id); }));
  panel.showRowMenu(std::move(commands));
  panel.info.showClan(*viewedClan_);
}

// The menu depends on both ranks. A leader who picks a deputy gets close, promote to leader,
// demote, removal if the ranks allow it, and teleport; a plain member, or anyone picking himself,
// gets just close and teleport.
ClanPage::Commands ClanPage::commandsFor(const ClanMember& member) const {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const int id = member.memberId;
  const auto setRole = [id](const std::string& caption, int role) {
    return std::make_shared<Command>(caption, [id, role] { RequestService::instance().clanRole(id, role); });
  };
  const auto close = std::make_shared<Command>(texts.captionClose, nullptr);
  // Members seen in another clan's list can't be managed, so closing is the only choice.
  if (book().view == ClanView::OtherMembers) return {close};

  Commands commands;
  const bool isSelf = member.memberId == own.charId;
  const int ownRole = own.clanPosition;
  if (isSelf || ownRole == ClanRole::MEMBER) {
    commands.push_back(close);
  } else {
    // The first place holds the promotion to deputy if it applies, otherwise close, so the menu
    // never has both.
    commands.push_back(member.role == ClanRole::MEMBER ? setRole(texts.promoteDeputy, ClanRole::DEPUTY)
                                                       : close);
    if (ownRole == ClanRole::LEADER) {
      commands.push_back(setRole(texts.promoteLeader, ClanRole::LEADER));
      if (member.role == ClanRole::DEPUTY) commands.push_back(setRole(texts.demote, ClanRole::MEMBER));
    }
    // The smaller role number counts as the higher rank here, so equals can't remove each other.
    if (ownRole < member.role) commands.push_back(setRole(texts.removeMember, ClanRole::EXPELLED));
  }
  commands.push_back(
      std::make_shared<Command>(ModTexts::TELEPORT_TO, [id] { RequestService::instance().goToFriend(id); }));
  return commands;
}

// Chat can always be opened, and its action takes a copy of the message. Other kinds need a chosen
// answer; an entry without answers, or a touch beside them, gives null. The answer is fixed now,
// not when the action runs, so later moves of button_ don't alter it.
PanelPage::Action ClanPage::messageChoice(const ClanMessage& message) {
  if (message.kind == ClanMessage::CHAT) {
    return [this, message] {
      panel.showRowMenu({std::make_shared<Command>(TextTable::instance().captionClose, nullptr)});
      panel.info.showClanMessage(message);
    };
  }
  const std::vector<Answer> choices = answers(message);
  if (button_ < 0 || button_ >= static_cast<int>(choices.size())) return nullptr;
  return [answer = choices[button_], id = message.id] {
    RequestService& requests = RequestService::instance();
    const auto isMeant = [id](const ClanMessagePtr& entry) { return entry->id == id; };
    // The entry may have left the board since it was chosen; then nothing is sent.
    if (std::ranges::none_of(ClanMessage::shared().board, isMeant)) return;
    // The reply carries 1 for a refusal and 0 for an acceptance.
    answer == GIVE ? requests.clanDonate(id) : requests.clanJoinReply(id, answer == REFUSE ? 1 : 0);
  };
}

// Each quick click gives a bean, as long as the entry stays under the pointer. One further down moves to the
// top with its first bean, and after the last bean the entry goes: then a quick click would meet another one.
bool ClanPage::isClickedQuickly(int row) const {
  const ClanMessage* const message = messageOfRow(row);
  // The bean now being given is counted in: with a maximum of 5, 3 given still allows a quick
  // click (4 < 5), while 4 given doesn't (5 < 5 fails).
  return message && row == FIRST_ENTRY && button_ == 0 && answers(*message) == std::vector{GIVE} &&
         message->given() + 1 < message->donationMax;
}

std::string ClanPage::heading() const {
  const TextTable& texts = TextTable::instance();
  if (book().view == ClanView::Search) return texts.clanList;
  if (book().view == ClanView::Board) return texts.messages;
  return texts.clanMember + (shownClan() ? " " + shownClan()->name : "");
}

void ClanPage::paint(Canvas& g) {
  if (rows() <= FIRST_ENTRY) paintNothing(g);
  // The kinds of row are told apart in the same order as in choice(), so what is drawn is what a
  // choice acts on.
  paintRows(g, [&](int row, int y) {
    const int entry = row - FIRST_ENTRY;
    if (row == BUTTON_ROW) {
      paintButtons(g, y);
    } else if (row == HEADING_ROW) {
      text_rows::paintCaption(g, panel, heading(), row, y);
    } else if (const ClanMessage* message = messageOfRow(row)) {
      paintMessage(g, *message, row, y);
    } else if (book().view == ClanView::Search) {
      paintClan(g, book().found[entry], row, y);
    } else {
      paintMember(g, members()[entry], row, y);
    }
  });
}

void ClanPage::paintNothing(Canvas& g) const {
  const TextTable& texts = TextTable::instance();
  const int x = panel.contentX + panel.contentWidth / 2;
  const int belowHeading = panel.contentY + FIRST_ENTRY * panel.rowHeight + 2;
  // Aims for the middle of the list but stays clear of the two fixed rows. With a height of 60 and
  // rows of 24, the middle is 24 down and the rows end at 50, so 50 is taken.
  int y = std::max(panel.contentY + panel.contentHeight / 2 - 6, belowHeading);
  g.setClip(panel.contentX, panel.contentY, panel.contentWidth, panel.contentHeight);
  if (book().view == ClanView::Search) {
    TextFont::smallDarkGreen().drawString(g, book().searchStatus, x, y, TextFont::CENTER);
  } else if (book().view == ClanView::Board && book().members.size() == 1) {
    for (const std::string& line : texts.clanAloneMessage) {
      TextFont::mediumBrown().drawString(g, line, x, y, TextFont::CENTER);
      y += 12;
    }
  }
}

void ClanPage::paintButtons(Canvas& g, int y) const {
  const TextTable& t = TextTable::instance();
  // Indexed by Button, so the captions must keep the order of that enum.
  const std::array<std::string, 2>* const captions[] = {
      &t.buttonFindClan, &t.buttonCreateClan, &t.buttonMessages, &t.buttonLeaveClan, &t.buttonSlogan,
      &t.buttonClanIcon, &t.buttonClanChat,   &t.buttonAskBeans, &t.buttonMembers};
  const int width = buttonWidth(BUTTON_ROW);
  int x = buttonsLeft(BUTTON_ROW), index = 0;
  for (const Button button : buttons()) {
    // index advances only when this row is selected, because && skips the rest otherwise; in other
    // rows its value isn't needed.
    const bool focused = panel.selectedRow == BUTTON_ROW && button_ == index++;
    g.setColor(focused ? 0xf9ff4a : 0xefece7);
    g.fillRect(x, y, width - 1, 23);
    for (int line = 0; line < 2; line++) {
      TextFont::smallGray().drawString(g, (*captions[button])[line], x + width / 2, y + 1 + 11 * line,
                                       TextFont::CENTER);
    }
    x += width;
  }
}

void ClanPage::paintClan(Canvas& g, const Clan& clan, int row, int y) const {
  person_row::paintGround(g, panel, row, y);
  const ClanIconPtr icon = ClanIcon::find(clan.iconId);
  // An unknown icon, or one without parts, leaves its place blank.
  if (icon && !icon->parts.empty()) {
    SmallImageTable::paint(g, icon->parts[0], panel.contentX + 12, y + 11, 0,
                           Canvas::HCENTER | Canvas::VCENTER);
  }
  const std::string members = std::to_string(clan.memberCount) + "/" + std::to_string(clan.maxMembers);
  const TextFont &nameFont = TextFont::mediumDarkGreen(), &countFont = TextFont::smallDarkGreen();
  // The name is cut to what the member count leaves free, so a long name can't run into it.
  const int room = panel.contentWidth - person_row::TEXT_X - 10 - countFont.getWidth(members);
  person_row::paintLines(g, panel, y, nameFont.shorten(clan.name, room), nameFont, clan.slogan,
                         TextFont::smallBlue());
  countFont.drawString(g, members, panel.contentX + panel.contentWidth - 5, y, TextFont::RIGHT);
}

void ClanPage::paintMember(Canvas& g, const ClanMember& member, int row, int y) const {
  const int right = panel.contentX + panel.contentWidth;
  person_row::paintGround(g, panel, row, y);
  person_row::paintFace(g, panel, member.head, member.avatar, y);
  person_row::paintLines(g, panel, y, member.name, roleFont(member.role),
                         field(TextTable::instance().powerWord, member.powerText), TextFont::smallBlue());
  SmallImageTable::paint(g, CAPSULE, right - 7, y + 12, 0, Canvas::HCENTER | Canvas::VCENTER);
  TextFont::smallBlue().drawString(g, std::to_string(member.clanCapsules), right - 15, y + 6,
                                   TextFont::RIGHT);
}

void ClanPage::paintMessage(Canvas& g, const ClanMessage& message, int row, int y) const {
  const TextTable& texts = TextTable::instance();
  // Indexed by Answer, so the captions must keep the order REFUSE, ACCEPT, GIVE.
  const std::string* const captions[] = {&texts.captionCancel, &texts.receiveWord, &texts.giveWord};
  const std::vector<Answer> choices = answers(message);
  const bool selected = row == panel.selectedRow;
  // A selected row lights up as a whole only if it has no answers; otherwise the highlight goes to
  // the chosen button.
  g.setColor(selected && choices.empty() ? 0xf9ff4a : 0xe7dfd2);
  g.fillRect(panel.contentX, y, panel.contentWidth, panel.rowHeight - 1);
  message.paintRow(g, panel.contentX, y, buttonsLeft(row) - panel.contentX);
  // The middle of the first button, as images and captions are drawn centred on x.
  int x = buttonsLeft(row) + ANSWER_WIDTH / 2;
  for (int i = 0; i < static_cast<int>(choices.size()); i++) {
    const bool focused = selected && button_ == i;
    g.drawImage(focused ? FramePainter::shared().btnLFocus2Image : FramePainter::shared().btnL2Image, x,
                y + panel.rowHeight / 2, Canvas::HCENTER | Canvas::VCENTER);
    const TextFont& font = focused ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
    font.drawString(g, *captions[choices[i]], x, y + 6, TextFont::CENTER);
    x += ANSWER_WIDTH;
  }
}

void ClanPage::paintHeader(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const PanelHeader header(panel, g);
  header.portrait(Char::getOwnChar());
  const Clan* clan = shownClan();
  // Without a clan to show there are no figures or slogan, so the header ends with a note.
  if (!clan) {
    header.centred(20, texts.notInClan, TextFont::mediumWhite());
    return;
  }
  header.title(clan->name);
  if (book().view == ClanView::Members || book().view == ClanView::OtherMembers) {
    header.line(1, field(texts.clanMember,
                         std::to_string(clan->memberCount) + "/" + std::to_string(clan->maxMembers)));
    header.line(2, field(texts.clanLeader, clan->leaderName));
  } else {
    header.amount(1, texts.clanPoints, {clan->power});
    header.line(2, field(texts.clanCapsules, std::to_string(clan->capsules)) + "  " +
                       field(texts.levelWord, std::to_string(clan->level)));
  }
  MarqueeText::paint(g, clan->slogan, header.lineX(), 38, panel.contentWidth - 70, panel.rowHeight,
                     TextFont::smallYellow());
  GameCanvas::instance().resetTranslate(g);
}
