/*
 * Lays out a speech box, places it at the bottom of the screen, scrolls it and paints it. The size
 * is settled once from the text, while the place is found anew at each update, since a menu may
 * open or the screen's buttons may change. Wrapped lines keep their marks, which are parsed at
 * each painting. The scroll offset is shared by keys, dragging and painting.
 */
#include "world/talk/chat_popup.h"

#include <algorithm>
#include <utility>

#include "base/clock.h"
#include "base/game_util.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/npc_id.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "ui/screen.h"
#include "ui/text_markup.h"
#include "world/effects/screen_effects.h"
#include "world/item/star_images.h"
#include "world/npc/npc_char.h"

namespace {
constexpr int MOST_WIDTH = 320;
// Places count from 0, so this is the eighth star.
constexpr int THIRD_STAR_FROM = 7;
}  // namespace

ChatPopup::ChatPopup() : shownSince_(Clock::currentTimeMillis()) {}

ChatPopupPtr ChatPopup::speech(const std::string& text, const std::shared_ptr<NpcChar>& npc, bool hasButtons,
                               int iconId) {
  const auto popup = std::make_shared<ChatPopup>();
  // Face, icon and buttons are set before the layout, which reads the icon for the height and the
  // buttons for the place.
  popup->faceId = npc ? npc->avatarId : -1;
  popup->iconId = iconId;
  popup->hasButtons_ = hasButtons;
  popup->isOfTutor = npc && npc->charId == NpcId::TUTOR;
  popup->layOut(text);
  return popup;
}

void ChatPopup::layOut(const std::string& text) {
  const GameCanvas& canvas = GameCanvas::instance();
  width = std::min(canvas.width - 30, MOST_WIDTH);
  if (characterCount(text) <= 9) width = 64;
  lines = wrapMarked(GameUtil::replace(text, "\r\n", "\n"), width - 20);

  // Twenty lines want 20 * 12 + 25 = 265 pixels. On a canvas 240 high the box gets 160, becomes
  // scrollable and can move by 105.
  const int wanted = static_cast<int>(lines.size()) * LINE_HEIGHT + 25;
  height = std::min(wanted, canvas.height - 80);
  scrollable = height < wanted;
  maxScroll = wanted - height;
  // The room for the icon is added after the scroll range is settled, so it doesn't change that
  // range. The place depends on the final height and therefore comes last.
  if (iconId != 0) height += 15;
  place();
}

void ChatPopup::place() {
  const GameCanvas& canvas = GameCanvas::instance();
  const Screen* screen = canvas.currentScreen;
  yShift_ = 0;
  x = canvas.width / 2 - width / 2 - 1;
  // A box without buttons stands on top of an open menu. Otherwise it keeps 20 pixels free below
  // it for buttons, its own or the screen's, or just 5 if there are none.
  if (canvas.menu->showing && !hasButtons_) {
    y = canvas.menu->top - height;
  } else if (hasButtons_ || (screen && (screen->left || screen->center || screen->right))) {
    yShift_ = 5;
    y = canvas.height - height - 20;
  } else {
    y = canvas.height - height - 5;
  }
}

void ChatPopup::update() { place(); }

bool ChatPopup::isNew() const {
  constexpr int64_t newFor = 200;
  return !Clock::hasElapsed(shownSince_, newFor);
}

void ChatPopup::scrollBy(int pixels) { scrollOffset = std::clamp(scrollOffset + pixels, 0, maxScroll); }

void ChatPopup::scrollByInput() {
  GameCanvas& canvas = GameCanvas::instance();
  // Taking the key press clears it, so that whoever looks at it later doesn't act on it again.
  if (std::exchange(canvas.keyPressed[KeyCodes::DOWN], false)) scrollBy(LINE_HEIGHT);
  if (std::exchange(canvas.keyPressed[KeyCodes::UP], false)) scrollBy(-LINE_HEIGHT);
  if (!canvas.pointerDown) {
    dragLastY_ = 0;
  } else if (canvas.isPointerHoldIn(x, y, width + 2, height)) {
    // A last position of 0 means that no drag has begun, so the first touch only notes where it
    // is. Moving from 100 up to 90 scrolls the text on by 10.
    if (dragLastY_ != 0) scrollBy(dragLastY_ - canvas.pointerY);
    dragLastY_ = canvas.pointerY;
  }
}

void ChatPopup::paint(Canvas& g) const {
  GameCanvas& canvas = GameCanvas::instance();
  if (ScreenEffects::instance().summon.phase == SummonScene::Phase::Arriving) return;
  if ((x <= 0 || y <= 0) && !canvas.isPanelShown()) return;
  canvas.resetTranslate(g);
  FramePainter::paintPlainFrame(g, x, y, width + 2, height, 0xffffff);
  paintFace(g);

  if (scrollable) {
    const int foot = starSlots > 0 ? 24 : hasButtons_ || iconId != 0 ? 17 : 5;  // stars, buttons or an icon
    // The clip is set before the shift, so the window stays still while the lines move behind it.
    // Frame and face are already painted and don't scroll.
    g.setClip(x, y + 1, width + 2, height - foot);
    g.translate(0, -scrollOffset);
  }
  paintLines(g, Ground::light);
  canvas.resetTranslate(g);
  paintStars(g);
}

void ChatPopup::paintFace(Canvas& g) const {
  const int bob = GameCanvas::instance().gameTick % 10 < 3 ? 1 : 0;
  SmallImageTable::paint(g, faceId, x + 14, y + bob, 0, Canvas::BOTTOM | Canvas::LEFT);
  if (iconId != 0) {
    SmallImageTable::paint(g, iconId, x + (width + 2) / 2, y + bob + height - 15, 0,
                           Canvas::HCENTER | Canvas::VCENTER);
  }
}

// The line positions include the box's own y, so top is exact only while that is 0.
void ChatPopup::paintLinesAt(Canvas& g, int left, int top) const {
  g.translate(left, top);
  paintLines(g, Ground::dark);
  g.translate(-left, -top);
}

void ChatPopup::paintLines(Canvas& g, Ground ground) const {
  const bool dark = ground == Ground::dark;
  // A colour holds for the following lines until another line brings its own. Rules are painted
  // before the colour is read and leave it as it was.
  int colour = -1;
  for (size_t i = 0; i < lines.size(); i++) {
    const int lineY = LINE_HEIGHT * (static_cast<int>(i) + 1) + textOffset + y;
    const MarkedLine line = MarkedLine::parse(lines[i]);
    if (line.isRule) {
      g.setColor(dark ? 0xffffff : 0);
      g.fillRect(x + 10, lineY - yShift_ + 5, width - (dark ? 20 : 18), 1);
      continue;
    }
    if (line.colour != MarkedLine::NO_COLOUR) colour = line.colour;
    const TextFont& font = dark ? markupFontOnDark(colour) : markupFont(colour);
    const auto draw = dark ? &TextFont::drawStringOutlined : &TextFont::drawString;
    if (line.countdownFrom > 0) {
      const int64_t seconds = (Clock::currentTimeMillis() - shownSince_) / 1000;
      // The countdown starts over when it runs out: from 10, after 13 seconds, it shows 10 - 13 %
      // 10 = 7. It goes from 10 to 1 and never shows 0.
      const std::string left = std::to_string(line.countdownFrom - seconds % line.countdownFrom);
      (font.*draw)(g, left + " " + std::string(line.text), x + width / 2, lineY - yShift_, TextFont::CENTER);
    } else if (line.align == MarkedLine::RIGHT) {
      (font.*draw)(g, line.text, x + width - 5, lineY - yShift_, TextFont::RIGHT);
    } else if (line.align == MarkedLine::CENTER) {
      (font.*draw)(g, line.text, x + width / 2, lineY - yShift_, TextFont::CENTER);
    }
  }
}

void ChatPopup::paintStars(Canvas& g) const {
  const StarImages& images = StarImages::instance();
  const int bottom = y + height;
  // One row of places, the first of which has the number `from`.
  const auto paintRow = [&](int from, int count, int rowY) {
    for (int k = 0; k < count; k++) {
      const int place = from + k;
      // With 8 filled of 10 places, 0 to 6 get the filled image, 7 the high one, 8 and 9 the empty
      // one.
      const ImagePtr& star = place >= filledStars       ? images.empty
                             : place >= THIRD_STAR_FROM ? images.high
                                                        : images.filled;
      const int starX = x + (width + 2) / 2 + k * 20 + Image::getWidth(star) - count * 10;
      g.drawImage(star, starX, rowY, Canvas::HCENTER | Canvas::VCENTER);
    }
  };
  if (starSlots <= 4) {
    paintRow(0, starSlots, bottom - 13);
  } else {
    // The upper row takes the odd star: seven places become four and three.
    const int top = (starSlots + 1) / 2;
    paintRow(0, top, bottom - 17);
    paintRow(top, starSlots - top, bottom - 8);
  }
}
