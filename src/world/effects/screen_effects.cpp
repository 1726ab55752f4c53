/*
 * Advances the white flash, the wave and the fireworks at each update, and moves the summon scene
 * on by means of the flash. A summon call sets the phase and asks for a flash; when the flash has
 * run its steps, an arriving creature is made to stand and a leaving one is cleared. Blindness
 * shares the step counter but has no end of its own, so it lasts until it is ended from outside.
 */
#include "world/effects/screen_effects.h"

#include <algorithm>
#include <memory>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "net/map_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/map/tile_map.h"
#include "world/talk/npc_talk.h"

namespace {

constexpr int FLASH_STEPS = 51;

}  // namespace

void ScreenEffects::update() {
  updateFlash();
  if (!isCovered) wave.update();
  updateFireworks();
}

bool ScreenEffects::isFlashing() const {
  // A flash asked for waits, with its step count kept, while a talk is open; blindness doesn't
  // wait.
  return isBlind_ || (isFlashAsked_ && !NpcTalk::instance().isOpen());
}

ScreenEffects::Flash ScreenEffects::flashNow() const {
  constexpr int fasterFrom = 30;
  if (!isFlashing()) return Flash::None;
  if (flashSteps_ >= FLASH_STEPS) return Flash::Lasting;
  // From step 30 on, white comes at every third instead of every fourth.
  return everyNth(flashSteps_ >= fasterFrom ? 3 : 4) ? Flash::White : Flash::None;
}

void ScreenEffects::endBlindness() {
  isBlind_ = false;
  flashSteps_ = 0;
}

// The picture flashes white until the summoned creature stands there, or is gone.
void ScreenEffects::updateFlash() {
  // With blindness alone the count runs past the last step and nothing is reset, which keeps the
  // picture white.
  if (!isFlashing() || ++flashSteps_ < FLASH_STEPS || !isFlashAsked_) return;
  isFlashAsked_ = false;
  flashSteps_ = 0;
  if (summon.phase == SummonScene::Phase::Arriving) {
    summon.isDark = true;
    summon.stand();
  } else if (summon.phase == SummonScene::Phase::Leaving) {
    endSummon();
  }
}

void ScreenEffects::summonAppear(bool withEffect) {
  summon.phase = SummonScene::Phase::Arriving;
  flash();
  const OwnChar& own = Char::getOwnChar();
  if (withEffect) playEffect(EffectId::RAYS, own.x, own.y - 77, 2, 8);
}

void ScreenEffects::summonLeave() {
  summon.phase = SummonScene::Phase::Leaving;
  flash();
}

void ScreenEffects::dropSummon() {
  summon.phase = SummonScene::Phase::None;
  isFlashAsked_ = false;
  flashSteps_ = 0;
}

void ScreenEffects::endSummon() {
  dropSummon();
  summon.vanish();
  // The fresh scene also clears the darkness and the map, which dropSummon leaves as they are.
  summon = {};
}

void ScreenEffects::keepSummonInView() const {
  Camera& camera = Camera::instance();
  // The camera is only ever moved up: with the creature at 400, a camera at 350 goes to 300 and
  // one at 250 stays.
  if (summon.isThere()) camera.y = std::min(camera.y, summon.y - 100);
}

void ScreenEffects::paintShade(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  if (!canvas.lowGraphic) g.fillShade(0, 0, canvas.width, canvas.height);
}

void ScreenEffects::setEvent(int percent) {
  fireworkSteps_ = 0;
  eventPercent = percent;
  if (percent == 100) hasFireworks_ = true;
}

void ScreenEffects::updateFireworks() {
  // On another map the count stands still, so the show waits for the player to get there.
  if (!hasFireworks_ || TileMap::instance().mapId != MapId::ENGINE_ROOM) return;
  const int middle = TileMap::instance().pixelWidth / 2;
  fireworkSteps_++;
  if (everyNth(3)) playEffect(EffectId::DUST, GameUtil::randomRange(middle - 50, middle + 50), 340, 2);
  if (everyNth(15))
    playEffect(EffectId::BLAST, GameUtil::randomRange(middle - 5, middle + 5),
               GameUtil::randomRange(300, 320), 2);
  // The wave starts ten steps before the show ends.
  if (fireworkSteps_ == 100) wave.start();
  if (fireworkSteps_ < 110) return;
  fireworkSteps_ = 0;
  hasFireworks_ = false;
}
