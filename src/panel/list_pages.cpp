/*
 * Holds the panel pages that are plain lists: options, account, destinations, notices, texts,
 * server lists, flags and achievements. Their data mostly stays in shared objects such as
 * PanelLists, TravelController and the own character, which rows, choice and paint read by row
 * number. Since those lists can change while a menu or question is open, some actions keep an id
 * or a copy of the text instead of the row. Text pages differ: they split their text once, on
 * opening, and then show those lines.
 */
#include "panel/list_pages.h"

#include <algorithm>

#include "automation/travel/travel_controller.h"
#include "base/client.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/friend_step.h"
#include "net/requests/request_service.h"
#include "net/task_id.h"
#include "net/team_flag.h"
#include "panel/item_commands.h"
#include "panel/option_menus.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/paint/person_row.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/top_up_form.h"
#include "sound/sound_cues.h"
#include "texts/amounts.h"
#include "texts/field.h"
#include "texts/map_names.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/player_options.h"
#include "world/talk/notice.h"

namespace {
constexpr int TEXT_LINE_HEIGHT = 15;

void askForScreenSize() {
  GameCanvas::instance().startYesNoDlg(TextTable::instance().confirmScreenSize, [] {
    RecordStore::deleteDownloads();
    // Stores the opposite of the present size: 1 when the zoom is above 1, otherwise 0. Both steps
    // must come before quit, which ends the client.
    RecordStore::saveInt("levelScreenKN", Canvas::shared().zoom > 1 ? 1 : 0);
    engine::quit();
  });
}

void askForFriends() { RequestService::instance().friendAction(FriendStep::LIST, -1); }

void askForEnemies() { RequestService::instance().enemy(EnemyStep::LIST, -1); }

PanelLists& lists() { return PanelLists::instance(); }

// Row numbers are int, so the unsigned size is turned into one here and comparisons stay signed.
int count(const auto& rows) { return static_cast<int>(rows.size()); }
}  // namespace

// --- options

std::vector<MenuPage::Row> OptionPage::makeRows() {
  const TextTable& texts = TextTable::instance();
  const PlayerOptions& options = PlayerOptions::instance();
  // The mark is part of the caption and fixed when the rows are made, so a turned switch shows
  // only after makeRows has run again.
  const auto switchRow = [](bool isOn, const std::string& caption, Action turn) {
    return Row{(isOn ? "[x]   " : "[  ]   ") + caption, std::move(turn)};
  };
  // The pointer to the member lets one row both read and turn the same option. The action copies
  // that pointer, so it doesn't depend on the local variables here.
  const auto optionRow = [&](bool PlayerOptions::*option, const std::string& caption) {
    return switchRow(options.*option, caption, [option] { PlayerOptions::instance().turn(option); });
  };
  std::vector<Row> rows = {
      optionRow(&PlayerOptions::showsAuras, texts.auraSpecialCaption),
      optionRow(&PlayerOptions::showsLevelAuras, texts.auraPowerCaption),
      switchRow(SoundCues::instance().isOn, texts.soundCaption, [] { SoundCues::instance().turn(); })};
  const bool isPhone = engine::phone().isPhone;
  // The low graphics row below is left out for a second client on a computer as well.
  if (!isPhone && Client::current().isSecond()) return rows;  // the window belongs to the first client
  if (!isPhone) {
    // The caption names the size one would get, not the present one.
    rows.push_back({Canvas::shared().zoom < 2 ? texts.largeScreen : texts.smallScreen, askForScreenSize});
  }
  rows.push_back(switchRow(GameCanvas::instance().lowGraphic, texts.lowGraphicsCaption,
                           [] { OptionMenus::instance().toggleLowGraphics(); }));
  if (isPhone) rows.push_back(optionRow(&PlayerOptions::hasStick, texts.virtualKeypadOn));
  return rows;
}

void OptionPage::paintRow(Canvas& g, const std::string& caption, int row, int y) {
  text_rows::paintText(g, panel, caption, row, y);
}

// --- account

std::vector<MenuPage::Row> AccountPage::makeRows() {
  const TextTable& texts = TextTable::instance();
  std::vector<Row> rows = {{texts.protectionCode, [] { PanelPrompts::instance().protectionCode(); }},
                           {texts.friends, askForFriends},
                           {texts.enemies, askForEnemies},
                           {texts.messages, [this] { panel.open(PanelScreen::TYPE_MESSAGES); }}};
  if (!engine::phone().isPhone) rows.push_back({texts.topUp, [this] { topUp(); }});
  if (Char::getOwnChar().autoAttackAllowed) {
    rows.push_back({texts.autoFunctions, [this] { panel.open(PanelScreen::TYPE_AUTO_REVIVE); }});
  }
  return rows;
}

void AccountPage::topUp() {
  // Hidden in either case, so that the message or the form doesn't stand over the panel.
  panel.hide();
  // Goes by the order of the task ids: a player whose task comes before TOP_UP gets the message.
  if (Char::getOwnChar().currentTaskId() < TaskId::TOP_UP) {
    GameCanvas::instance().startOKDlg(TextTable::instance().topUpNeedsTask);
  } else {
    TwoFieldForm::instance().open();
  }
}

// --- destinations

int DestinationPage::rows() const { return count(TravelController::instance().destinations); }

PanelPage::Action DestinationPage::choice(int row) {
  // Keeps only the row number, so the destinations must be the same list when it runs.
  const auto go = [row] { TravelController::instance().onDestinationChosen(row); };
  const bool isJourney = TravelController::instance().areOwnMaps;  // automatic: the dead begin it at home
  return isJourney ? panel.closingThen(go) : panel.closingAndGo(go);
}

void DestinationPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    text_rows::paintGround(g, panel, row, y);
    const auto& [name, detail] = TravelController::instance().destinations[row];
    TextFont::mediumBlue().drawString(g, name, panel.contentX + 5, y + 1);
    TextFont::smallGray().drawString(g, detail, panel.contentX + 5, y + 11);
  });
}

void DestinationPage::paintHeader(Canvas& g) { PanelHeader(panel, g).place(); }

// --- notices

void NoticePage::opened() { panel.startRows(24, PanelList::Start::keep); }

int NoticePage::rows() const { return count(lists().notices); }

PanelPage::Action NoticePage::choice(int row) {
  // Keeps the id and not the row, since the list may have been replaced by the time the action
  // runs. A notice that is gone by then is simply not opened.
  return [this, id = lists().notices[row].id] {
    const auto notice = std::ranges::find(lists().notices, id, &NoticeEntry::id);
    if (notice == lists().notices.end()) return;
    notice->read = true;
    // The field above serves the list in memory, the record outlasts it: notice 12 is stored as
    // "notice12".
    RecordStore::saveInt("notice" + std::to_string(id), 1);
    // Must be set before the text page opens, because TextPage::opened reads and splits it.
    lists().noticeText = notice->text;
    panel.open(PanelScreen::TYPE_NOTICE_TEXT);
  };
}

// Leads back to the character sheet, where the row that opens the notices is.
void NoticePage::goBack() { panel.open(PanelScreen::TYPE_CHARACTER); }

void NoticePage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    const NoticeEntry& notice = lists().notices[row];
    text_rows::paintCaption(g, panel, notice.title, row, y);
    if (!notice.read) text_rows::paintNewMark(g, panel, y);
  });
}

// --- texts

void TextPage::opened() {
  // Uses the same font as paint, or the measured widths would not hold. Of the 15 pixels taken
  // off, 5 are the indent on the left and 10 stay free on the right.
  lines_ = TextFont::mediumBrown().splitToWidth(text(), panel.contentWidth - 15);
  panel.startRows(TEXT_LINE_HEIGHT, PanelList::Start::top);
}

int TextPage::rows() const { return count(lines_); }

void TextPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    TextFont::mediumBrown().drawString(g, lines_[row], panel.contentX + 5, y + 2);
  });
}

std::string NoticeTextPage::text() const { return lists().noticeText; }

// Joins all values into one string with a line break between entries, which TextPage::opened then
// splits. The page therefore shows the values as they were on opening, not as they change.
std::string PlayerInfoPage::text() const {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const std::string stun = "QMBX";
  std::string text;
  const auto line = [&](const std::string& name, const std::string& value) {
    // Puts the break before each entry but the first, so the text neither begins nor ends with an
    // empty line.
    text += (text.empty() ? "" : "\n") + field(name, value);
  };
  const auto percent = [&](const std::string& name, int value) { line(name, std::to_string(value) + "%"); };
  const auto yesNo = [&](const std::string& name, bool on) {
    line(name, on ? texts.captionYes : texts.captionNo);
  };
  // Every race other than 0 and 1 takes entry 2, which keeps the index within the first three
  // names.
  line("Tộc", std::string(PLANETS[own.race == 0 || own.race == 1 ? own.race : 2]));
  line(texts.hpWord, grouped(own.hp) + " / " + grouped(own.maxHp));
  line(texts.kiWord, grouped(own.mp) + " / " + grouped(own.maxMp));
  line("SĐ", grouped(own.damage));
  percent(texts.criticalWord, own.critical);
  percent(texts.damageReduction, own.damageCut);
  percent(texts.damageReflection, own.damageReflect);
  percent(texts.dodgeWord, own.dodge);
  percent(texts.hpDrain, own.hpDrain);
  percent(texts.kiDrain, own.mpDrain);
  percent("Giảm " + stun, own.stunCutPercent);
  line("Giảm " + stun, std::to_string(own.stunCutSeconds) + " giây");
  yesNo("Kháng " + stun, own.hasStunImmunity);
  yesNo(texts.coldResistance, own.hasChillImmunity);
  yesNo(texts.invisibleWord, own.hasInvisibility);
  yesNo(texts.teleportWord, own.hasTeleport);
  return text;
}

// --- what the server lists

const std::vector<ServerListPage::Row>& ServerListPage::entries() const {
  // Lives on after the call, so that a reference can be returned even when there is nothing to
  // show.
  static const std::vector<Row> none;
  const auto& tabs = lists().serverRows;
  // The panel may stand on a tab for which no rows have come: with 2 lists, tab 2 gives the empty
  // one.
  return panel.tab < static_cast<int>(tabs.size()) ? tabs[panel.tab] : none;
}

int ServerListPage::rows() const { return count(entries()); }

PanelPage::Action ServerListPage::choice(int row) {
  // The text is copied, as the server's rows may be replaced while the menu is open.
  return [this, text = entries()[row].text] {
    notify(text);
    panel.showRowMenu({std::make_shared<Command>(ModTexts::CHOOSE_INNER_POWER,
                                                 [text] { PanelPrompts::instance().statValue(text); })});
  };
}

void ServerListPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    person_row::paintGround(g, panel, row, y);
    const Row& entry = entries()[row];
    SmallImageTable::paint(g, entry.icon, panel.contentX + 12, y + panel.rowHeight / 2, 0,
                           Canvas::HCENTER | Canvas::VCENTER);
    int lineY = y + 1;
    // Three lines of text come to stand at y + 1, y + 12 and y + 23. The width leaves out the 35
    // pixels that the icon's side takes.
    for (const std::string& line : TextFont::smallGray().splitToWidth(entry.text, panel.contentWidth - 35)) {
      TextFont::smallGray().drawString(g, line, panel.contentX + person_row::TEXT_X, lineY);
      lineY += 11;
    }
  });
}

// --- flags

int FlagPage::rows() const { return count(lists().flags); }

PanelPage::Action FlagPage::choice(int row) {
  // A row without an item gets no action. What the server is told is the row number, not the
  // item's slot, so the order of the flags must stay as it came.
  return item_commands::withItem(lists().flags[row], [this, row](const ItemPtr&) {
    const TextTable& texts = TextTable::instance();
    panel.showRowMenu({std::make_shared<Command>(texts.changeFlag,
                                                 [row] {
                                                   RequestService::instance().npcService(FlagStep::WEAR, row);
                                                   // Reaches the panel through its instance, so this
                                                   // command needs nothing of the page.
                                                   PanelScreen::instance().hide();
                                                 }),
                       std::make_shared<Command>(texts.captionClose, nullptr)});
  });
}

void FlagPage::paint(Canvas& g) {
  const ItemRowPainter painter(g, panel);
  paintRows(g, [&](int row, int y) {
    painter.paint(lists().flags[row], row, y, {.mostOptions = 1, .numbered = false});
  });
}

// --- achievements

void AchievementPage::opened() { panel.startRows(24, PanelList::Start::restoreOrTop); }

int AchievementPage::rows() const { return count(Char::getOwnChar().taskLines); }

PanelPage::Action AchievementPage::choice(int row) {
  const GameCanvas& canvas = GameCanvas::instance();
  const TaskLine& line = Char::getOwnChar().taskLines[row];
  // With the pointer down, only the last 40 pixels of the row count, where the button is. If the
  // content starts at 5 and is 170 wide, a tap at 135 or less is beside it. A choice by key isn't
  // bound to a place.
  const bool isBeside = canvas.pointerDown && canvas.pointerX <= panel.contentX + panel.contentWidth - 40;
  // Checked while the row is being chosen, when the pointer's position still belongs to that tap.
  if (!line.done || line.rewardTaken || isBeside) return nullptr;
  // Only asks for the reward; rewardTaken isn't changed here, so the row keeps its button until
  // the line itself changes.
  return [row] { RequestService::instance().claimGems(row); };
}

void AchievementPage::paint(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const auto& lines = Char::getOwnChar().taskLines;
  const int x = panel.contentX + 5, right = panel.contentX + panel.contentWidth;
  // Without lines no row is painted below, and this text is all that shows.
  if (lines.empty()) person_row::paintNobody(g, panel, texts.noTask);
  paintRows(g, [&](int row, int y) {
    const TaskLine& line = lines[row];
    const std::string reward = std::to_string(line.reward) + " " + texts.rubyWord;
    text_rows::paintGround(g, panel, row, y);
    TextFont::smallBlack().drawString(g, line.title, x, y);
    // The button appears under the same condition as the one under which choice gives an action;
    // change both together.
    if (line.done && !line.rewardTaken) {
      TextFont::smallBlue().drawString(g, texts.taskDoneReward + reward, x, y + 11);
      g.drawImage(row == panel.selectedRow ? FramePainter::shared().btnLFocus2Image
                                           : FramePainter::shared().btnL2Image,
                  right - 20, y + panel.rowHeight / 2, Canvas::HCENTER | Canvas::VCENTER);
      TextFont::mediumBrown().drawString(g, texts.receiveWord, right - 20, y + 6, TextFont::CENTER);
    } else {
      // Serves two cases, not done yet and already rewarded. The label on the right tells them
      // apart: the reward still to be had, or the word for received.
      TextFont::smallPink().drawString(g, line.description, x, y + 11);
      TextFont::smallLime().drawString(g, line.done ? texts.receivedWord : reward, right - 5, y,
                                       TextFont::RIGHT);
    }
  });
}
