/*
 * Two list pages and a menu for notices about bosses. The first page lists the groups and stores
 * the chosen row in the settings; the second reads that row back through `chosenNotices` and shows
 * the group's notices. Choosing a notice that has a map opens the menu, from which the player can
 * travel there, have the boss located as well, or cancel the travel.
 */
#include "panel/boss_pages.h"

#include <algorithm>

#include "automation/boss_notice.h"
#include "automation/boss_notices.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_screen.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/talk/notice.h"

namespace {
using Notices = std::vector<std::shared_ptr<BossNotice>>;

const Notices& chosenNotices() {
  // Static, because the function returns a reference and needs an empty list that outlives the
  // call.
  static const Notices none;
  const ModSettings& settings = ModSettings::instance();
  // As an unsigned number, a negative row becomes huge and fails the range test like one beyond
  // the end, so both give the empty list.
  const size_t group = settings.selectedBossRow;
  return group < settings.bossNoticeMap.size() ? settings.bossNoticeMap[group].second : none;
}

void paintHead(Canvas& g, const PanelScreen& panel, const BossNotice& notice, int y) {
  SmallImageTable::paint(g, notice.iconId, panel.contentX + 2, y + panel.rowHeight / 2, 0,
                         Canvas::LEFT | Canvas::VCENTER);
}
}  // namespace

void openBossMenu(const BossNotice& notice) {
  // The commands copy the map number and the name, since they run later, when the notice passed by
  // reference may be gone.
  const auto goThere = [mapId = notice.mapId] {
    TravelController::instance().startTravel(mapId);
    notify("Di chuyển đến boss ở MAP " + std::to_string(mapId));
  };
  const auto locateIt = [name = trim(notice.bossName), mapId = notice.mapId] {
    // A name of nothing but blanks stops here, before both locating and travelling.
    if (name.empty()) return;
    BossNotices::locate(name);
    TravelController::instance().startTravel(mapId);
  };
  const auto stay = [] {
    TravelController::instance().travelActive = false;  // the list of bosses stays open
    notify("Đã huỷ di chuyển đến Boss");
  };
  GameCanvas::instance().menu->show(
      {std::make_shared<Command>("Đi tới\nMAP " + std::to_string(notice.mapId), goThere),
       std::make_shared<Command>("Định vị " + notice.bossName, locateIt),
       std::make_shared<Command>("Huỷ", stay)});
}

void BossGroupPage::opened() { panel.startRows(24, PanelList::Start::keep); }

int BossGroupPage::rows() const { return static_cast<int>(ModSettings::instance().bossNoticeMap.size()); }

PanelPage::Action BossGroupPage::choice(int row) {
  return [this, row] {
    // Has to be set before the page opens, because the page of notices finds its group through it.
    ModSettings::instance().selectedBossRow = row;
    panel.open(PanelScreen::TYPE_BOSS_NOTICES);
  };
}

void BossGroupPage::paint(Canvas& g) {
  const auto& groups = ModSettings::instance().bossNoticeMap;
  paintRows(g, [&](int row, int y) {
    text_rows::paintCaption(g, panel, groups[row].first, row, y);
    // The group borrows the portrait of its first notice; an empty group has no front to ask for
    // and shows its caption alone.
    if (!groups[row].second.empty()) paintHead(g, panel, *groups[row].second.front(), y);
  });
}

void BossNoticePage::opened() { panel.startRows(48, PanelList::Start::top); }

int BossNoticePage::rows() const { return static_cast<int>(chosenNotices().size()); }

PanelPage::Action BossNoticePage::choice(int row) {
  // The shared pointer goes into the action and keeps the notice alive, even if the list changes
  // before the action runs.
  const auto notice = chosenNotices()[row];
  // -1 means no map to travel to, so the row gets no action.
  if (notice->mapId == -1) return nullptr;
  return [notice] { openBossMenu(*notice); };
}

void BossNoticePage::paint(Canvas& g) {
  constexpr int besideIcon = 30, gap = 5;
  paintRows(g, [&](int row, int y) {
    const BossNotice& notice = *chosenNotices()[row];
    text_rows::paintGround(g, panel, row, y);
    paintHead(g, panel, notice, y);
    const std::string lines[] = {"Xuất hiện: " + notice.appearedAgo(), "Map: " + notice.mapName,
                                 "Tiêu diệt: " + notice.killerText(), "Chết: " + notice.killedAgo()};
    const int besidePortrait = SmallImageTable::sizeOf(notice.iconId).width + gap;
    // The text keeps clear of wide portraits and lines up beside narrow ones: a width of 40 puts
    // it at 45, a width of 20 at 30 instead of 25.
    const int x = panel.contentX + std::max(besideIcon, besidePortrait);
    // The four lines start 1, 12, 23 and 34 below the top of the row, which fits the 48 asked for
    // in `opened`.
    for (int i = 0; i < 4; i++) TextFont::smallBlack().drawString(g, lines[i], x, y + 1 + 11 * i);
  });
}
