/*
 * Shows a scrollable picture of the current planet with the player's head, the task's map and the
 * name of a touched map. Places come from a fixed table for each planet, in pixels of the picture.
 * The view and the cursor are kept in the same pixels, so painting shifts the canvas by the view,
 * and a tap is shifted back. Each update moves by keys, then by drag, and last holds the view
 * inside the picture.
 */
#include "panel/map_page.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_screen.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/guide_hand.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

namespace {
constexpr int PICTURE_WIDTH = 250, PICTURE_HEIGHT = 220;
constexpr int HEAD_HEIGHT = 37;  // with its neck and a tall hat
constexpr int REACH = 15;        // how close to its point a map is touched
// An index into the planet's table, not a map id: entry 4 is map 24, 25 or 26, so each table must
// keep that map in its fifth place.
constexpr int OTHER_PLANET = 4;  // the map from which the way leads there

struct MapPlace {
  int mapId, x, y;
};
using Planet = std::vector<MapPlace>;

// A planetId outside 0 to 2 takes the nearest table. The order of entries counts in two ways:
// OTHER_PLANET is a position in it, and mapAt takes the first entry in reach, so of maps 47 and
// 46, which share a point, a touch finds 47.
const Planet& planet() {
  static const Planet planets[] = {{{21, 39, 28},
                                    {0, 42, 60},
                                    {1, 105, 48},
                                    {2, 93, 96},
                                    {24, 61, 88},
                                    {3, 93, 131},
                                    {4, 142, 136},
                                    {5, 165, 95},
                                    {6, 210, 32},
                                    {27, 100, 200},
                                    {28, 165, 189},
                                    {29, 220, 167},
                                    {30, 233, 120},
                                    {42, 10, 110},
                                    {47, 125, 20},
                                    {46, 125, 20}},
                                   {{22, 55, 136},
                                    {7, 30, 84},
                                    {8, 93, 69},
                                    {9, 80, 34},
                                    {25, 24, 25},
                                    {11, 149, 42},
                                    {12, 219, 32},
                                    {13, 220, 110},
                                    {10, 233, 192},
                                    {31, 170, 70},
                                    {32, 148, 106},
                                    {33, 195, 156},
                                    {34, 148, 210},
                                    {43, 10, 57}},
                                   {{23, 90, 10},
                                    {14, 95, 43},
                                    {15, 144, 20},
                                    {16, 234, 36},
                                    {26, 231, 69},
                                    {17, 122, 87},
                                    {18, 176, 112},
                                    {20, 158, 167},
                                    {19, 205, 160},
                                    {35, 54, 151},
                                    {36, 105, 173},
                                    {37, 159, 207},
                                    {38, 231, 194},
                                    {44, 27, 29}}};
  return planets[std::clamp(TileMap::instance().planetId, 0, 2)];
}

// Gives -1 for a map that isn't in the current planet's table; callers must test for it before
// they index.
int indexOf(int mapId) {
  const auto found =
      std::find_if(planet().begin(), planet().end(), [&](const MapPlace& p) { return p.mapId == mapId; });
  return found == planet().end() ? -1 : static_cast<int>(found - planet().begin());
}
}  // namespace

void MapPage::opened() {
  const TileMap& map = TileMap::instance();
  PanelScreen::shared().planetMapImage = Image::load("/img/map" + std::to_string(map.planetId) + ".png");
  // On a map without a place in the table the cursor stays where it was, at 0, 0 on a new page.
  if (const int here = indexOf(map.mapId); here != -1) cursor_ = {planet()[here].x, planet()[here].y};
  view_ = {cursor_.x - panel.contentWidth / 2, cursor_.y - panel.contentHeight / 2};
  keepInPicture();
  dragging_ = false;
}

void MapPage::keepInPicture() {
  // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't allow. A
  // panel wider than the picture thus always sees it from 0; one 170 wide can scroll to 80.
  view_.x = std::clamp(view_.x, 0, std::max(0, PICTURE_WIDTH - panel.contentWidth));
  view_.y = std::clamp(view_.y, 0, std::max(0, PICTURE_HEIGHT - panel.contentHeight));
}

void MapPage::moveByKeys() {
  const auto& keys = GameCanvas::instance().keyHold;
  const int dx = (keys[KeyCodes::RIGHT] ? 5 : 0) - (keys[KeyCodes::LEFT] ? 5 : 0);
  const int dy = (keys[KeyCodes::DOWN] ? 5 : 0) - (keys[KeyCodes::UP] ? 5 : 0);
  // Without a key the view must stay as a drag left it, since the lines below centre it on the
  // cursor again.
  if (dx == 0 && dy == 0) return;
  cursor_ = {std::clamp(cursor_.x + dx, 0, PICTURE_WIDTH), std::clamp(cursor_.y + dy, 0, PICTURE_HEIGHT)};
  view_ = {cursor_.x - panel.contentWidth / 2, cursor_.y - panel.contentHeight / 2};
  keepInPicture();
}

void MapPage::updateKeys() {
  if (PanelList::isChosenByKey()) return goBack();
  moveByKeys();
  // Comes after the keys: during a drag the view is counted from the anchor and overrides their
  // centring. It may then lie outside of the picture, so the clamp has to follow.
  drag();
  keepInPicture();
}

void MapPage::drag() {
  const GameCanvas& canvas = GameCanvas::instance();
  if (canvas.pointerDown &&
      canvas.beganIn(panel.contentX, panel.contentY, panel.contentWidth, panel.contentHeight)) {
    // Taken once for each drag. The view is worked out from this start and the whole way of the
    // pointer, so no steps add up: anchor 60, pressed at 100 and now at 130 gives 30, and the
    // picture follows the finger.
    if (!dragging_) anchor_ = view_;
    dragging_ = true;
    view_ = {anchor_.x + canvas.pointerFirstX - canvas.pointerX,
             anchor_.y + canvas.pointerFirstY - canvas.pointerY};
    return;
  }
  // Reached once the pointer is up or the press began elsewhere. Only a click that began on the
  // picture moves the cursor: with contentX 2 and the view at 60, a tap at 52 means 110 in the
  // picture. The view itself stays.
  if (dragging_ && canvas.isClick()) {
    cursor_ = {canvas.pointerX - panel.contentX + view_.x, canvas.pointerY - panel.contentY + view_.y};
  }
  dragging_ = false;
}

// A place is touched within a square of 15 pixels to each side, bounds included.
int MapPage::mapAt(Point point) const {
  const auto found = std::find_if(planet().begin(), planet().end(), [&](const MapPlace& place) {
    return std::abs(place.x - point.x) <= REACH && std::abs(place.y - point.y) <= REACH;
  });
  return found == planet().end() ? -1 : static_cast<int>(found - planet().begin());
}

void MapPage::paint(Canvas& g) {
  const PanelScreen::Shared& images = PanelScreen::shared();
  const TileMap& map = TileMap::instance();
  g.setClip(panel.contentX, panel.contentY, panel.contentWidth, panel.contentHeight);
  const int dx = panel.contentX - view_.x, dy = panel.contentY - view_.y;
  g.translate(dx, dy);
  g.drawImage(images.planetMapImage, 0, 0);
  const int here = indexOf(map.mapId);
  // Held at 37 or lower down, so that the head isn't cut off by the picture's top: a place at y 20
  // would give 28 and gets 37.
  const Point head =
      here == -1 ? Point() : Point{planet()[here].x, std::max(planet()[here].y + 8, HEAD_HEIGHT)};
  if (here != -1) Char::getOwnChar().paintHeadPortrait(g, head.x - 8, head.y, 0);
  const int taskMap = Char::getOwnChar().taskMapId();
  // Three cases: no task map gives -1, a map of this planet its own index, and a map of another
  // planet the entry from which the way leads there.
  const int taskIndex = taskMap == -1 ? -1 : indexOf(taskMap) == -1 ? OTHER_PLANET : indexOf(taskMap);
  if (taskIndex != -1 && !everyNth(4)) {
    g.drawImage(Command::shared().flare, planet()[taskIndex].x, planet()[taskIndex].y,
                Canvas::HCENTER | Canvas::VCENTER);
  }
  if (here != -1) paintLabel(g, map.mapName, head);
  const int touched = mapAt(cursor_);
  // The player's own map already has its label above.
  if (touched != -1 && touched != here) {
    const MapPlace& place = planet()[touched];
    g.drawImage(guideHand(), place.x, place.y, Canvas::TOP | Canvas::RIGHT);
    paintLabel(g, TileMap::instance().nameOf(place.mapId), {place.x, place.y - 12});
  }
  // Undone before the arrows, which are placed in screen pixels at the panel's edges.
  g.translate(-dx, -dy);
  if (taskIndex != -1) paintEdgeArrows(g, {planet()[taskIndex].x, planet()[taskIndex].y});
}

// Never beyond the picture's sides.
void MapPage::paintLabel(Canvas& g, const std::string& text, Point point) const {
  // The text is centred on x, so x keeps half its width from both sides: a text 80 wide has half
  // 42, and a place at 10 is labelled at 42. For a text wider than the picture both bounds become
  // the middle, 125, and the clamp stays valid.
  const TextFont& font = TextFont::mediumOrange();
  const int half = font.getWidth(text) / 2 + 2;
  const int x = std::clamp(point.x, std::min(half, PICTURE_WIDTH / 2),
                           std::max(PICTURE_WIDTH - half, PICTURE_WIDTH / 2));
  font.drawStringOutlined(g, text, x, std::max(1, point.y), TextFont::CENTER);
}

// Toward the task's map when it lies outside of what is seen.
void MapPage::paintEdgeArrows(Canvas& g, Point target) const {
  const int x = panel.contentX, y = panel.contentY, w = panel.contentWidth, h = panel.contentHeight;
  const auto arrow = [&](int transform, int arrowX, int arrowY, int anchor) {
    g.drawRegion(Mob::hpImage(), 0, 0, 9, 6, transform, arrowX, arrowY, anchor);
  };
  // The target is compared in picture pixels, the arrow drawn in screen pixels. The tests are
  // independent, so a target beyond a corner gets two arrows.
  if (target.x < view_.x) arrow(5, x + 5, y + h / 2, Canvas::LEFT | Canvas::VCENTER);
  if (target.x > view_.x + w) arrow(6, x + w - 5, y + h / 2, Canvas::RIGHT | Canvas::VCENTER);
  if (target.y < view_.y) arrow(1, x + w / 2, y + 5, Canvas::TOP | Canvas::HCENTER);
  if (target.y > view_.y + h) arrow(0, x + w / 2, y + h - 5, Canvas::BOTTOM | Canvas::HCENTER);
}

void MapPage::paintHeader(Canvas& g) { PanelHeader(panel, g).place(); }
