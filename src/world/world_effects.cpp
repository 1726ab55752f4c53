/*
 * Starts effects and switches the scenes of the world screen. The createEffect functions differ
 * only in what they pass on: each builds an EffectSkill, and startEffect hands it to the effect
 * layers. The summon functions set a phase together with flashPending, so the two have to change
 * together.
 */
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "sound/sound_cues.h"
#include "world/char/own_char.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_skill.h"
#include "world/effects/play_effect.h"
#include "world/map/scenery.h"
#include "world/world_screen.h"

// What the server and the skills start on the screen: effects and scenes.

void WorldScreen::createEffect(int kind, int variant, int level, int x, int y, int layer, int direction, int duration,
                               const std::vector<std::shared_ptr<EffectSprite>>& targets) {
  // The last argument is the extra value, 0 for effects that have none.
  createEffectTimed(kind, variant, level, x, y, layer, direction, duration, targets, 0);
}

void WorldScreen::createEffectTimed(int kind, int variant, int level, int x, int y, int layer, int direction,
                                    int duration, const std::vector<std::shared_ptr<EffectSprite>>& targets,
                                    int extra) {
  startEffect(std::make_shared<EffectSkill>(kind, variant, level, x, y, layer, direction, duration, targets, extra));
}

// The effect stays where the character was, whatever it does then.
void WorldScreen::createEffectOnChar(int kind, int variant, int level, const Char& character,
                                     const std::shared_ptr<EffectSprite>& target, int layer, int duration, int spread,
                                     int extra) {
  startEffect(std::make_shared<EffectSkill>(kind, variant, level, character.copyForEffect(), target, layer, duration,
                                            spread, extra));
}

void WorldScreen::startEffect(std::shared_ptr<EffectSkill> effect) { EffectLayers::add(std::move(effect)); }

void WorldScreen::summonAppear(bool withEffect) {
  constexpr int arrival = 20;
  summon.phase = SummonScene::Phase::Arriving;
  flashPending = true;
  // The effect starts 77 above the character's own position and is left out on request; the phase
  // and the flash come either way.
  const OwnChar& own = Char::getOwnChar();
  if (withEffect) playEffect(arrival, own.x, own.y - 77, 2, 8, 1);
}

void WorldScreen::summonLeave() {
  summon.phase = SummonScene::Phase::Leaving;
  flashPending = true;
}

// Ends the scene at once from any phase. The flash frame goes back to 0 too, so the next flash
// doesn't begin halfway.
void WorldScreen::dropSummon() {
  summon.phase = SummonScene::Phase::None;
  flashPending = false;
  flashFrame = 0;
}

void WorldScreen::darkenSky() {
  sceneActive = true;
  // Mixed from the present sky colour, so call it after the map's sky is set.
  darkSkyColor = Canvas::blendChannel(0.4f, 0, Scenery::instance().bgSkyColor);
}

void WorldScreen::setTopText(const std::string& text) {
  // Cleared first, so an empty text takes the notice away. Other text is wrapped at a width of
  // 500.
  noticeLines_.clear();
  if (!text.empty()) noticeLines_ = TextFont::smallBlack().splitToWidth(text, 500);
}
