#include "world/map/hint_popup.h"

#include <algorithm>
#include <cstdlib>

#include "app/game_canvas.h"
#include "base/client.h"
#include "engine/utf8.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/image.h"
#include "graphics/text_font.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/command.h"
#include "world/char/char.h"
#include "world/map/tile_map.h"
#include "world/tasks/task.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

namespace {
constexpr int LINE = 12;  // height of a text line
constexpr int TILE = 10;  // side of the tiles that boxes are made of

int roundUpToTile(int size) { return (size + TILE - 1) / TILE * TILE; }

// Null before the first task.
const Task* currentTask() {
  const CharPtr& player = Char::shared().ownChar;
  return player ? player->task.get() : nullptr;
}
}  // namespace

HintPopup::Shared& HintPopup::shared() { return perClient<Shared>(); }

HintPopup::HintPopup(std::string_view text, int x, int y) {
  constexpr int shortText = 9, tinyScreen = 128, margin = 10;
  textWidth = characterCount(text) <= shortText ? 60 : 100;
  if (GameCanvas::getInstance().width == tinyScreen) textWidth = tinyScreen;
  lines = TextFont::mediumBrown().splitToWidth(text, textWidth - margin);
  layOut(x, y);
}

void HintPopup::setLines(std::vector<std::string> newLines, int x, int y) {
  lines = std::move(newLines);
  textWidth = 0;
  for (const std::string& line : lines) textWidth = std::max(textWidth, TextFont::mediumBrown().getWidth(line));
  textWidth += 20;
  layOut(x, y);
}

// Above the point, but inside the map.
void HintPopup::layOut(int x, int y) {
  constexpr int edge = TileMap::tileSize, border = 30;
  const int height = static_cast<int>(lines.size()) * LINE, mapWidth = TileMap::getInstance().width * edge;
  left = x - textWidth / 2 - 1;
  top = y - height - 18;
  boxWidth = roundUpToTile(textWidth + 2);
  boxHeight = roundUpToTile(height + 13);
  if (x >= 0 && x <= edge) left += boxWidth / 2 + border;
  if (x >= mapWidth - edge && x <= mapWidth) left -= boxWidth / 2 + 6;
  while (left <= border) left += 2;
  while (left + boxWidth >= mapWidth - border && left > border - boxWidth) left -= 2;
}

void HintPopup::updateAll() {
  auto& popups = shared().popups;
  for (size_t i = 0; i < popups.size(); i++) {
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
  const auto& view = WorldScreen::shared();
  const auto& canvas = GameCanvas::getInstance();
  if (top + boxHeight < view.cameraY || view.cameraY + canvas.height < top) return true;
  const Task* task = currentTask();
  if (task && task->taskId == 0) return left + boxWidth < view.cameraX || view.cameraX + canvas.width < left;
  const CharPtr& player = Char::shared().ownChar;
  return player && std::abs(left + boxWidth / 2 - player->x) > reach;
}

void HintPopup::update() {
  hidden = isOutOfSight();
  if (highlight > 0 && --highlight == 0 && command) command->perform();
  if (autoShow) showByItself();
}

void HintPopup::showByItself() {
  constexpr int delay = 10;
  const Task* task = currentTask();
  if (task && task->taskId == 0) {
    if (task->step >= 0 && task->step <= 5) visible = task->step == 1;
    return;
  }
  if (visible) return;
  auto& pointer = TaskPointer::getInstance();
  if (!task) pointer.handVisible = false;
  if (++showDelay < delay) return;
  showDelay = 0;
  visible = true;
  if (!task) pointer.handVisible = true;
}

void HintPopup::paint(Canvas& g) const {
  if (!visible || hidden || lines.empty() || ChatPopup::shared().currentTalk) return;
  const int y = top - Canvas::shared().spriteOffsetY;
  paintShade(g, left, y, boxWidth, boxHeight, highlight > 0 ? 1 : 0);
  const TextFont& font = highlight > 0 ? TextFont::mediumDarkGreen() : TextFont::mediumWhite();
  int lineY = y + boxHeight / 2 - static_cast<int>(lines.size()) * LINE / 2;
  for (const std::string& line : lines) {
    font.drawString(g, line, left + boxWidth / 2, lineY, TextFont::CENTER);
    lineY += LINE;
  }
}

void HintPopup::loadImages() {
  const auto load = [](ImagePtr& image, const char* name) {
    if (!image) image = Image::loadX4(std::string("/mainImage/myTexture2d") + name + ".png");
  };
  load(shared().cornerImage, "bd3");
  load(shared().tileImage, "imgPopup");
  load(shared().tileImageAlt, "imgPopup2");
}

void HintPopup::paintShade(Canvas& g, int x, int y, int w, int h, int style) {
  g.setColorAlpha(style == 1 ? 0xFFFFFF : 0, 0.5f);
  g.fillRoundedBox(x, y, w, h, 10);
}

namespace {

void paintPlainFrame(Canvas& g, const ImagePtr& corner, int x, int y, int w, int h, int color) {
  constexpr int cornerW = 7, cornerH = 6;
  g.setColor(0);
  g.fillRect(x + 6, y, w - 13, h);
  g.fillRect(x, y + 6, w, h - 11);
  g.setColor(color);
  g.fillRect(x + 6, y + 1, w - 12, h - 2);
  g.fillRect(x + 1, y + 6, w - 2, h - 12);
  // Behind the corner pieces.
  g.fillRect(x + 2, y + 2, w - 4, h - 4);
  g.fillRect(x + 1, y + 4, w - 2, h - 8);
  g.fillRect(x + 4, y + 1, w - 8, h - 2);
  const int right = x + w - cornerW, bottom = y + h - cornerH;
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 0, x, y, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 2, right, y, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 1, x, bottom, 0);
  g.drawRegion(corner, 0, 0, cornerW, cornerH, 3, right, bottom, 0);
}

// The tiles of the column: corners 0, 2, 5, 7 and edges 1 above, 3 left, 4 right, 6 below.
void paintTiledFrame(Canvas& g, const ImagePtr& tiles, int x, int y, int w, int h, int color) {
  const auto tile = [&](int number, int tx, int ty, int width = TILE, int height = TILE) {
    g.drawRegion(tiles, 0, number * TILE, width, height, 0, tx, ty, 0);
  };
  const int right = x + w - TILE, bottom = y + h - TILE;
  tile(0, x, y);
  tile(2, right, y);
  tile(5, x, bottom);
  tile(7, right, bottom);
  for (int at = x + TILE; at < right; at += TILE) {
    tile(1, at, y, std::min(TILE, right - at));
    tile(6, at, bottom, std::min(TILE, right - at));
  }
  for (int at = y + TILE; at < bottom; at += TILE) {
    tile(3, x, at, TILE, std::min(TILE, bottom - at));
    tile(4, right, at, TILE, std::min(TILE, bottom - at));
  }
  g.setColor(color);
  g.fillRect(x + TILE, y + TILE, w - 2 * TILE, h - 2 * TILE);
}

}  // namespace

void HintPopup::paintFrame(Canvas& g, int x, int y, int w, int h, int style, int kind) {
  const Shared& images = shared();
  if (kind == 0) return paintPlainFrame(g, images.cornerImage, x, y, w, h, style);
  const bool highlighted = style == 1;
  paintTiledFrame(g, highlighted ? images.tileImageAlt : images.tileImage, x, y, w, h,
                  highlighted ? 0xB7E8B0 : 0xFFE5C7);
}
