/*
 * Paints one frame of a panel from back to front: box, head, money bar, tab bar and page, then the
 * popup, close button and icon dialog on top. The steps share the translation and clip of one
 * canvas, so each reset between them protects what follows. A running combine scene replaces all
 * of it.
 */
#include "base/client.h"
#include "base/guarded.h"
#include "clan/clan_book.h"
#include "clan/clan_icon_dialog.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/combine_effect.h"
#include "panel/panel_screen.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"

namespace {
constexpr int TAB_TOP = 52, TAB_HEIGHT = 25, RULE_Y = 78;
}  // namespace

void PanelScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.resetTranslate(g);
  // Only the main panel draws the scene, yet every panel returns here, so a second panel shows
  // nothing while it plays.
  if (CombineEffect& scene = CombineEffect::instance(); scene.isPlaying()) {
    if (isMain()) scene.paint(g);
    return;
  }
  // Everything up to the next reset slides sideways with the panel.
  g.translate(-slideOffset, 0);
  canvas.framePainter->paintPlainBox(frameX, frameY, frameWidth, frameHeight, g);
  guarded("the head of a panel", [&] { page().paintHeader(g); });
  // The head narrows the clip to its own band; without this the bars and the page would be cut
  // off.
  g.setClip(0, 0, canvas.width, canvas.height);
  paintMoneyBar(g);
  paintTabBar(g);
  page().paint(g);

  // The popup and what follows use screen coordinates, so the slide must not move them.
  canvas.resetTranslate(g);
  if (infoPopup) info.paint(g);
  // The close button waits until the slide has arrived and no menu is open.
  if (slideOffset == slideTarget && !canvas.menu->showing) closeCommand->paint(g);
  if (iconDialog && iconDialog->showing) iconDialog->paint(g);
  canvas.resetTranslate(g);
}

void PanelScreen::paintMoneyBar(Canvas& g) const {
  if (type == TYPE_TRADE_SIDE || (type == TYPE_TRADE && tab == 2)) return;
  const int y = frameHeight - 15;
  g.setColor(0xb49f84);
  g.fillRect(frameX + 1, y, frameWidth - 2, 14);
  g.setColor(0xce5e0c);
  g.fillRect(frameX + 1, y, frameWidth - 2, 1);

  const OwnChar& own = Char::getOwnChar();
  // The members are references. Direct brace initialisation keeps a temporary text alive as long
  // as the array; a constructor would leave it dangling.
  const struct {
    const ImagePtr& image;
    const std::string& amount;
    int imageX, textX;
  } purses[] = {{shared().moneyImage, own.purse.gold.text(), 11, 24},
                {shared().gemImage, own.purse.gems.text(), 75, 85},
                {shared().lockedGemImage, own.purse.boundGems.text(), 130, 140}};
  for (const auto& purse : purses) {
    g.drawImage(purse.image, frameX + purse.imageX, y + 7, Canvas::HCENTER | Canvas::VCENTER);
    TextFont::smallYellow().drawStringShadowed(g, purse.amount, frameX + purse.textX, y + 2, TextFont::LEFT,
                                               TextFont::smallGray());
  }
}

void PanelScreen::paintTabBar(Canvas& g) const {
  g.setColor(0xce5e0c);
  g.fillRect(frameX + 1, RULE_Y, frameWidth - 2, 1);
  const std::string heading = title();
  // A panel with a title shows it in place of the tabs.
  if (!heading.empty()) {
    TextFont::mediumBrown().drawString(g, heading, contentX + contentWidth / 2, TAB_TOP + 7,
                                       TextFont::CENTER);
    return;
  }
  const ImagePtr& flare = Command::shared().flare;
  for (int i = 0; i < static_cast<int>(tabNames.size()); i++) {
    const Caption& caption = tabNames[i];
    const int x = tabBarX + i * tabWidth, center = x + tabWidth / 2;
    FramePainter::paintTiledFrame(g, x, TAB_TOP, tabWidth - 1, TAB_HEIGHT, i == tab);
    if (i == hoverTab_) g.drawImage(flare, center, TAB_TOP + 10, Canvas::HCENTER | Canvas::VCENTER);
    const TextFont& font = i == tab ? TextFont::smallDarkGreen() : TextFont::smallGray();
    // A caption needs at least one line. A second, non-empty one moves the first up from 7 to 3
    // pixels below the tab's top.
    const bool twoLines = caption.size() > 1 && !caption[1].empty();
    font.drawString(g, caption[0], center, TAB_TOP + (twoLines ? 3 : 7), TextFont::CENTER);
    if (twoLines) font.drawString(g, caption[1], center, TAB_TOP + 13, TextFont::CENTER);
  }
  const bool hasNews = hasClanTab() && ClanBook::instance().hasNews;
  if (hasNews && everyNth(4)) {
    g.drawImage(flare, tabBarX + CLAN_TAB * tabWidth + tabWidth / 2, TAB_TOP + TAB_HEIGHT,
                Canvas::HCENTER | Canvas::BOTTOM);
  }
}
