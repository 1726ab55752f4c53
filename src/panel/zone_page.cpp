/*
 * Lists zones as panel rows, each with a coloured box, a player count and up to two ranked names,
 * and requests a change of zone for the row chosen. A row number is an index into the shared list
 * of zones(), for counting, choosing and painting alike.
 */
#include "panel/zone_page.h"

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_screen.h"
#include "texts/text_table.h"
#include "world/map/tile_map.h"

namespace {
constexpr int ZONE_PICTURE = 561;
constexpr int BOX_WIDTH = 34;
constexpr int FULLNESS_COLOURS[] = {0x00aa00, 0xe0f812, 0xd80000};
constexpr int HALF_FULL = 1;
}  // namespace

void ZonePage::opened() { panel.startRows(24, PanelList::Start::top); }

int ZonePage::rows() const { return static_cast<int>(zones().size()); }

PanelPage::Action ZonePage::choice(int row) {
  // The request carries the row, not the zone's id, so it relies on the order of the list. The
  // lambda copies the row and so stays valid after this method has returned.
  return panel.closingAndGo([row] { RequestService::instance().changeZone(row); });
}

void ZonePage::paint(Canvas& g) {
  const int x = panel.contentX, h = panel.rowHeight - 1, right = x + panel.contentWidth - 2;
  paintRows(g, [&](int row, int y) {
    const Zone& zone = zones()[row];
    g.setColor(row == panel.selectedRow ? 0xf9ff4a : 0xe7dfd2);
    g.fillRect(x + BOX_WIDTH + 2, y, panel.contentWidth - BOX_WIDTH - 2, h);
    // A state outside 0 to 2 gets the first colour: 5 is painted like 0 instead of reading past
    // the table.
    g.setColor(FULLNESS_COLOURS[zone.state >= 0 && zone.state < 3 ? zone.state : 0]);
    g.fillRect(x, y, BOX_WIDTH, h);
    if (zone.id != -1) {
      // Yellow digits would hardly show on the yellow box of this state, hence the gray font.
      const TextFont& font = zone.state == HALF_FULL ? TextFont::smallGray() : TextFont::smallYellow();
      font.drawString(g, std::to_string(zone.id), x + BOX_WIDTH / 2, y + 6, TextFont::CENTER);
      TextFont::smallDarkGreen().drawString(
          g, std::to_string(zone.players) + "/" + std::to_string(zone.maxPlayers), x + 41, y + 6);
    }
    const auto best = [&](const std::string& name, int rank, int lineY) {
      if (name.empty()) return;
      const TextFont& font = TextFont::smallGray();
      const std::string place = "(Top " + std::to_string(rank) + ")";
      // Names end at the right edge. Keeping back the box and 40 pixels lets a name that fits
      // start no further left than x + 72, clear of the player count that begins at x + 41.
      const int room = panel.contentWidth - BOX_WIDTH - 40;
      font.drawString(g, font.shorten(name, room, place), right, lineY, TextFont::RIGHT);
    };
    best(zone.topName1, zone.topRank1, y + 1);
    best(zone.topName2, zone.topRank2, y + 11);
  });
}

void ZonePage::paintHeader(Canvas& g) {
  const TileMap& map = TileMap::instance();
  const std::string zone = std::to_string(map.zoneId);
  const PanelHeader header(panel, g);
  header.picture(ZONE_PICTURE);
  header.title(TextTable::instance().zoneCaption + " " + zone);
  header.line(1, map.mapName);
  TextFont::mediumWhite().drawString(g, zone, panel.frameX + 25, 36, TextFont::CENTER);
}
