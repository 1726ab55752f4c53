/*
 * Keeps the state of the summoning scene, the darkened sky and the notice at the top. The summon
 * phase and flashPending are set together, so a new phase must set both.
 */
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "world/char/own_char.h"
#include "world/effects/play_effect.h"
#include "world/map/scenery.h"

// What the server and the skills start on the screen: effects and scenes.

void WorldScreen::summonAppear(bool withEffect) {
  constexpr int arrival = 20;
  summon.phase = SummonScene::Phase::Arriving;
  flashPending = true;
  const OwnChar& own = Char::getOwnChar();
  if (withEffect) playEffect(arrival, own.x, own.y - 77, 2, 8, 1);
}

void WorldScreen::summonLeave() {
  summon.phase = SummonScene::Phase::Leaving;
  flashPending = true;
}

void WorldScreen::dropSummon() {
  summon.phase = SummonScene::Phase::None;
  flashPending = false;
  // Back to 0, so that the next scene does not start in the middle of a flash.
  flashFrame = 0;
}

void WorldScreen::darkenSky() {
  sceneActive = true;
  darkSkyColor = Canvas::blendChannel(0.4f, 0, Scenery::instance().bgSkyColor);
}

void WorldScreen::setTopText(const std::string& text) {
  // Cleared first, so an empty text removes the notice.
  noticeLines_.clear();
  if (!text.empty()) noticeLines_ = TextFont::smallBlack().splitToWidth(text, 500);
}
