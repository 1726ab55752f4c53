/*
 * Paints the score bar of a team battle with its time, names and lives. paint() works out the
 * layout once from the canvas width and the status block, then draws from back to front: the empty
 * halves, the scores over them, the centre piece over their inner ends, and the texts and lives.
 * Both halves share one type that mirrors itself by its side. The battle's data is only read here.
 */
#include "play/scoreboard.h"

#include <algorithm>

#include "base/client.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "play/battle_info.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/char/status_pictures.h"
#include "world/effects/effect_image.h"
#include "world/effects/screen_effects.h"
#include "world/map/tile_map.h"

namespace {

constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;
constexpr int TILE_WIDTH = 6, TILE_HEIGHT = 15, CENTRE_WIDTH = 38, CENTRE_HEIGHT = 21;
constexpr int MIRRORED = 2;
constexpr int BLUE_TEAM = 4;

// The values are the frame numbers in the picture of tiles, so their order must match it.
enum Frame { END_CAP, EMPTY_TILE, RIGHT_CAP, RIGHT_TILE, LEFT_CAP, LEFT_TILE };

struct Pictures {
  EffectImage tiles{Image::loadX4("/mainImage/i_pve_bar_0"), TILE_WIDTH, TILE_HEIGHT};
  EffectImage centre{Image::loadX4("/mainImage/i_pve_bar_1"), CENTRE_WIDTH, CENTRE_HEIGHT};
  ImagePtr versus = Image::loadX4("/mainImage/i_vs"), life = Image::loadX4("/mainImage/i_charlife");
};
// Loaded on first use and then kept for the client.
const Pictures& pictures() { return perClient<Pictures>(); }

// One half of the bar, a row of tiles with a cap at its outer end.
struct Half {
  bool isLeft;
  int x, y, length;

  void paint(Canvas& g, int tile, int cap) const {
    const EffectImage& tiles = pictures().tiles;
    // The left half has its cap before the tiles, the right half after them. Either way the tiles
    // fill the length less one cap.
    const int tilesX = isLeft ? x + TILE_WIDTH : x, tilesEnd = tilesX + length - TILE_WIDTH;
    for (int at = tilesX; at + TILE_WIDTH < tilesEnd; at += TILE_WIDTH)
      tiles.paintFrame(tile, at, y, 0, 0, g);
    // The last tile is set flush with the end and may overlap the one before. For a right half at
    // 0 with length 81 the tiles end at 75: the loop paints at 0 to 66, and this one at 69.
    // Without it a gap would remain.
    tiles.paintFrame(tile, tilesEnd - TILE_WIDTH, y, 0, 0, g);
    tiles.paintFrame(cap, isLeft ? x : tilesEnd, y, isLeft ? MIRRORED : 0, 0, g);
  }

  // The score grows from the middle outward.
  void paintScore(Canvas& g, int score, int goal, int colour) const {
    if (score <= 0) return;
    // A length of 81 with 30 of 100 points gives 24 pixels. A score above the goal fills the half
    // and no more, and the 64 bits keep the product from overflowing.
    const int filled = static_cast<int>(int64_t{length} * std::min(score, goal) / goal);
    // The whole half is painted again in the team's colour, but only the part next to the middle
    // shows: the last 24 pixels of the left half, the first 24 of the right one.
    g.setClip(isLeft ? x + length - filled : x, y, filled, TILE_HEIGHT);
    colour == BLUE_TEAM ? paint(g, LEFT_TILE, LEFT_CAP) : paint(g, RIGHT_TILE, RIGHT_CAP);
    // Opens the clip again to the whole canvas, or everything painted later would be cut off.
    g.setClip(0, 0, GameCanvas::instance().width, GameCanvas::instance().height);
  }
};

// Lives of both teams, the full ones next to the middle.
void paintLives(Canvas& g, const BattleInfo& battle, int middle, int y) {
  constexpr int fromMiddle = 13;
  const ImagePtr& image = pictures().life;
  // The picture holds two marks, one above the other, with the full one below.
  const int width = Image::getWidth(image), height = Image::getHeight(image) / 2;
  for (int i = 0; i < battle.marksPerSide; i++) {
    // With a mark 10 pixels high, the centres lie 13, 24 and 35 pixels from the middle.
    const int away = fromMiddle + i * (height + 1);
    g.drawRegion(image, 0, i < battle.leftMarks ? height : 0, width, height, 0, middle - away, y, CENTER);
    g.drawRegion(image, 0, i < battle.rightMarks ? height : 0, width, height, 0, middle + away, y, CENTER);
  }
}

const TextFont& fontForColourKind(int kind) {
  switch (kind) {
    // clang-format off
    case 1: return TextFont::mediumGreen();
    case 3: return TextFont::smallYellow();
    case 4: return TextFont::mediumBlue();
    case 5: return TextFont::mediumOrange();
    case 6: return TextFont::mediumRed();
    case 7: return TextFont::mediumBrown();
    default: return TextFont::mediumWhite();
      // clang-format on
  }
}

}  // namespace

bool Scoreboard::isShown() const {
  // A battle of another map stays stored but isn't shown.
  return battle && battle->mapId == TileMap::instance().mapId && !battle->hideBar;
}

void Scoreboard::paint(Canvas& g) const {
  constexpr int widest = 200;
  const WorldScreen::Shared& world = WorldScreen::shared();
  const GameCanvas& canvas = GameCanvas::instance();
  const bool isHidden =
      ScreenEffects::instance().isCovered || world.hudVisibility != 1 || PanelScreen::instance().isShown;
  if (isHidden || !isShown()) return;
  // Only valid after isShown(), which has ruled out null.
  const BattleInfo& info = *battle;

  // Narrow screens have the status block beside the bar.
  const int half = std::max(std::min(canvas.halfWidth, widest), CENTRE_WIDTH + 4 * TILE_WIDTH) / 2;
  const int statusWidth = Image::getWidth(StatusPictures::instance().compactFrame) + 10;
  // The bar is centred unless it would cover the status block; keeping clear of that block wins
  // over the right border. On a canvas 320 wide, half is 80; with a status width of 100 the middle
  // moves from 160 to 180.
  const int middle = std::max(std::min(canvas.width - half, canvas.width / 2), half + statusWidth);
  const int length = half - CENTRE_WIDTH / 2;
  const Half left{true, middle - half, 3, length}, right{false, middle + CENTRE_WIDTH / 2, 3, length};
  left.paint(g, EMPTY_TILE, END_CAP);
  right.paint(g, EMPTY_TILE, END_CAP);
  left.paintScore(g, info.leftScore, info.maxScore, info.leftColour);
  right.paintScore(g, info.rightScore, info.maxScore, info.rightColour);
  // This x is the inner end of the left half, so the piece fills the space between the halves.
  pictures().centre.paintFrame(0, middle - half + length, 0, 0, 0, g);

  const int64_t seconds =
      (info.startTime + info.durationSeconds * int64_t{1000} - Clock::currentTimeMillis()) / 1000;
  const TextFont& timeFont = TextFont::mediumBrown();
  // The division drops the rest: 1999 ms still shows 1, while 999 ms and a battle that is over
  // show nothing.
  timeFont.drawString(g, seconds < 1 ? "" : std::to_string(seconds), middle + 1,
                      (CENTRE_HEIGHT - timeFont.getHeight()) / 2, TextFont::CENTER);
  const int namesY = TILE_HEIGHT + Image::getHeight(pictures().life) / 2;
  fontForColourKind(info.leftColour)
      .drawStringOutlined(g, info.leftName, middle - 5, namesY + 7, TextFont::RIGHT);
  fontForColourKind(info.rightColour)
      .drawStringOutlined(g, info.rightName, middle + 5, namesY + 7, TextFont::LEFT);
  g.drawImage(pictures().versus, middle, CENTRE_HEIGHT + 2, CENTER);
  paintLives(g, info, middle, namesY + 2);
}
