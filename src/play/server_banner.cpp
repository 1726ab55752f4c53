/*
 * Runs queued announcements through the foot of the picture from right to left. Only the first
 * text moves; when it has left the picture it is dropped and the next one starts at the right
 * edge. The queue moves on even while the player's options hide the banner.
 */
#include "play/server_banner.h"

#include "base/text_queue.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"
#include "world/effects/screen_effects.h"
#include "world/player_options.h"

void ServerBanner::add(std::string text) {
  if (text.starts_with('!')) {
    text.erase(0, 1);
    ScreenEffects::instance().isFeast = true;
  }
  addText(texts_, text);
  // Only a text that finds the queue empty starts at once; otherwise the running one would jump
  // back to the right edge.
  if (texts_.size() == 1) startFirst();
}

void ServerBanner::startFirst() {
  width_ = TextFont::mediumOrange().getWidth(texts_.front());
  x_ = GameCanvas::instance().width;
}

void ServerBanner::update() {
  if (texts_.empty()) return;
  x_ -= 2;
  // A text 100 pixels wide is done once x is below -100, when its end has passed the left edge.
  if (x_ >= -width_) return;
  texts_.pop_front();
  if (texts_.empty()) {
    // The flag is cleared only when the queue is empty, so it also lasts through the texts that
    // follow.
    ScreenEffects::instance().isFeast = false;
  } else {
    startFirst();
  }
}

void ServerBanner::paint(Canvas& g) const {
  constexpr int height = 15, lift = 13;
  if (texts_.empty() || !PlayerOptions::instance().showsServerNotices) return;
  const GameCanvas& canvas = GameCanvas::instance();
  const int y = canvas.height - lift;
  g.setClip(0, y, canvas.width, height);
  g.fillShade(0, y, canvas.width, height);
  TextFont::mediumOrange().drawStringOutlined(g, texts_.front(), x_, y, TextFont::LEFT);
}
