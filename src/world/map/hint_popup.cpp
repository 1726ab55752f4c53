/*
 * Lays out, times and paints small text boxes that belong to a spot on the map. Text is split to a
 * width or taken as ready lines, and layOut then fixes the box in map pixels. updateAll decides
 * whether each popup is hidden, and paintAll uses the outcome. The height on the screen is
 * corrected at each paint, so that a box can move clear of what covers the view.
 */
#include "world/map/hint_popup.h"

#include <algorithm>
#include <cstdlib>

#include "base/client.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/image.h"
#include "graphics/text_font.h"
#include "net/task_id.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/name_labels.h"
#include "world/map/tile_map.h"
#include "world/talk/npc_talk.h"
#include "world/tasks/task.h"

namespace {
constexpr int LINE = 12;  // height of a text line
constexpr int TILE = 10;  // side of the tiles that boxes are made of

// 61 becomes 70, 60 stays 60.
int roundUpToTile(int size) { return (size + TILE - 1) / TILE * TILE; }
}  // namespace

HintPopup::Shared& HintPopup::shared() { return perClient<Shared>(); }

HintPopup::HintPopup(std::string_view text, int x, int y) : groundY(y) {
  constexpr int shortText = 9, margin = 10;
  textWidth = characterCount(text) <= shortText ? 60 : 100;
  lines = TextFont::mediumBrown().splitToWidth(text, textWidth - margin);
  layOut(x, y);
}

void HintPopup::setLines(std::vector<std::string> newLines, int x, int y) {
  lines = std::move(newLines);
  textWidth = 0;
  for (const std::string& line : lines)
    textWidth = std::max(textWidth, TextFont::mediumBrown().getWidth(line));
  textWidth += 20;
  layOut(x, y);
}

// Above the point, but inside the picture, which never shows the outermost columns.
void HintPopup::layOut(int x, int y) {
  constexpr int edge = TileMap::TILE_SIZE, border = edge + 30;
  const int height = static_cast<int>(lines.size()) * LINE, mapWidth = TileMap::instance().width * edge;
  left = x - textWidth / 2 - 1;
  // With two lines and a textWidth of 60, the box is 70 by 40 and starts 42 above y, so it ends 2
  // above the point.
  top = y - height - 18;
  boxWidth = roundUpToTile(textWidth + 2);
  boxHeight = roundUpToTile(height + 13);
  // Near a side the box is first moved a good way inwards; the loops then nudge it by two pixels
  // at a time. The last condition ends the second loop when the map is too narrow for the box.
  if (x >= 0 && x <= edge) left += boxWidth / 2 + border;
  if (x >= mapWidth - edge && x <= mapWidth) left -= boxWidth / 2 + 6;
  while (left <= border) left += 2;
  while (left + boxWidth >= mapWidth - border && left > border - boxWidth) left -= 2;
}

int HintPopup::shownTop() const {
  const Camera& camera = Camera::instance();
  const int usual = top - Canvas::shared().spriteOffsetY;
  if (groundY < camera.y) return usual;
  const int shownLeft = left - camera.x, aboveHeads = camera.feetY() - 24 - boxHeight;
  int freeTop = NameLabels::FREE_TOP;
  for (const Cover& cover : shared().covers) {
    // A cover counts if it overlaps the box sideways; it pushes the box down to its lower edge,
    // but no further than aboveHeads.
    if (shownLeft < cover.right && shownLeft + boxWidth > cover.left)
      freeTop = std::max(freeTop, std::min(cover.bottom, aboveHeads));
  }
  return std::max(usual, camera.y + freeTop);
}

void HintPopup::updateAll() {
  auto& popups = shared().popups;
  for (size_t i = 0; i < popups.size(); i++) {
    // update may run a command that changes the list, so the entry is copied and the size read
    // again each round.
    const auto popup = popups[i];
    popup->update();
  }
}

void HintPopup::paintAll(Canvas& g) {
  for (const auto& popup : shared().popups) popup->paint(g);
}

// In the first task everything on the screen counts, later only what is close to the player.
bool HintPopup::isOutOfSight() const {
  constexpr int reach = 100;
  const Camera& camera = Camera::instance();
  const auto& canvas = GameCanvas::instance();
  if (groundY < camera.y || camera.y + canvas.height < top) return true;
  const Task* const task = Char::getOwnChar().task.get();
  if (task && task->taskId == TaskId::FIRST_LESSON)
    return left + boxWidth < camera.x || camera.x + canvas.width < left;
  return std::abs(left + boxWidth / 2 - Char::getOwnChar().x) > reach;
}

void HintPopup::update() {
  hidden = isOutOfSight();
  // A highlight of 3 runs the command once, at the third update, even while the popup is hidden.
  if (highlight > 0 && --highlight == 0 && command) command->act();
  if (autoShow) showByItself();
}

void HintPopup::showByItself() {
  constexpr int delay = 10;
  const Task* const task = Char::getOwnChar().task.get();
  if (task && task->taskId == TaskId::FIRST_LESSON) {
    // Steps outside 0 to 5 leave the popup as it was.
    if (task->step >= 0 && task->step <= 5) visible = task->step == 1;
    return;
  }
  if (visible) return;
  if (++showDelay < delay) return;
  showDelay = 0;
  visible = true;
}

void HintPopup::paint(Canvas& g) const {
  if (!visible || hidden || lines.empty() || NpcTalk::instance().isOpen()) return;
  const int y = shownTop();
  g.setColorAlpha(highlight > 0 ? 0xFFFFFF : 0, 0.5f);
  g.fillRoundedBox(left, y, boxWidth, boxHeight, 10);
  const TextFont& font = highlight > 0 ? TextFont::mediumDarkGreen() : TextFont::mediumWhite();
  // Centres the text: two lines in a box 40 high start at 20 - 12 = 8.
  int lineY = y + boxHeight / 2 - static_cast<int>(lines.size()) * LINE / 2;
  for (const std::string& line : lines) {
    font.drawString(g, line, left + boxWidth / 2, lineY, TextFont::CENTER);
    lineY += LINE;
  }
}
