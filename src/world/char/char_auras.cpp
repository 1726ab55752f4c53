#include "base/clock.h"
#include "base/process.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_instance.h"
#include "world/player_options.h"

// What glows behind and in front of a figure: auras, and the effects that hang on it.

namespace {

constexpr int AURA_AFTER_REST = 1500;  // ms until the aura of a character at rest appears

int tick() { return GameCanvas::instance().gameTick; }

// A picture of four frames one below the other.
void paintAuraImage(Canvas& g, int imageId, int x, int y) {
  const std::vector<Small>& images = SmallImageTable::instance().smalls;
  if (imageId >= static_cast<int>(images.size())) return;
  const ImagePtr& image = images[imageId].image;
  if (!image) return SmallImageTable::load(imageId);
  const int height = Image::getHeight(image) / 4;
  g.drawRegion(image, 0, tick() / 4 % 4 * height, Image::getWidth(image), height, 0, x, y,
               Anchor::BOTTOM_CENTER);
}

}  // namespace

// In the second client an aura that the server named takes the place of the one for power.
bool Char::auraReplacesPower() { return Client::current().isSecond(); }

bool Char::showsLevelAura() const {
  const PlayerOptions& options = PlayerOptions::instance();
  if (!options.showsLevelAuras) return false;
  return !auraReplacesPower() || auraId < 0 || (isOwn && options.showsAuras);
}

bool Char::showsNamedAura(bool front) const {
  if (auraId < 0) return false;
  if (!auraReplacesPower()) return PlayerOptions::instance().showsAuras;
  return !isOwn || PlayerOptions::instance().showsAuras == front;
}

bool Char::isAtRest() const { return state == CharState::Stand || state == CharState::RemoteStand; }

// Auras appear some time after the character came to rest, two puffs of dust before them.
void Char::updateAura() {
  const int64_t now = Clock::currentTimeMillis();
  if (!isAtRest()) {
    auraStartAt = now + AURA_AFTER_REST;
    auraPuffEarly = auraPuffLate = true;
    return;
  }
  if (!auraPuffEarly && !auraPuffLate) return;
  const bool early = auraPuffEarly && now >= auraStartAt - 999,
             late = auraPuffLate && now >= auraStartAt - 499;
  if (!early && !late) return;
  auraPuffEarly = auraPuffEarly && !early;
  auraPuffLate = auraPuffLate && !late;
  const bool isStrong = levelIndex >= 14 && !noAuraEffects && showsLevelAura();
  if (isStrong || showsNamedAura(true)) raiseDust();
}

bool Char::isAuraDue() const {
  return isAtRest() && !GameCanvas::instance().isPanelShown() && Clock::currentTimeMillis() > auraStartAt;
}

void Char::paintLayersBehind(Canvas& g) {
  const bool auraDue = isAuraDue();
  if (auraDue && levelIndex >= 16 && !noAuraEffects && showsLevelAura()) {
    const int glow = levelIndex <= 18 ? 7598 : levelIndex <= 21 ? 7676 : levelIndex <= 24 ? 7677 : 7678;
    paintAuraImage(g, glow, x, y + 2);
  }
  if (auraDue && showsNamedAura(false)) paintStrip(g, AuraBack, auraId, 0);
  paintBodyEffects(g, 0);
  if (setEffectId != -1) paintStrip(g, SetBack, setEffectId, 3);
}

void Char::paintLayersInFront(Canvas& g) {
  paintHitSparks(g);
  paintMount(g, true);
  if (setEffectId != -1) paintStrip(g, SetFront, setEffectId, 8);
  const bool auraDue = isAuraDue();
  if (auraDue && levelIndex >= 16 && levelIndex <= 21 && !noAuraEffects && showsLevelAura())
    paintAuraImage(g, 7599, x, y + 2);
  if (auraDue && showsNamedAura(true) && !GameCanvas::instance().lowGraphic)
    paintStrip(g, AuraFront, auraId, 2);
  paintBodyEffects(g, 1);
}

void Char::paintStrip(Canvas& g, StripKind kind, int id, int below) {
  if (const EffectImage* strip = namedStrip(kind, id))
    strip->paintFrame(tick() / 4 % strip->frameCount, x, y + below, direction == 1 ? 0 : 2,
                      Anchor::BOTTOM_CENTER, g);
}

// Effects above 200 belong to the back item and lie behind the figure.
void Char::paintBodyEffects(Canvas& g, int layer) const {
  if (MachineSettings::instance().simpleMode) return;
  for (const std::shared_ptr<EffectInstance>& effect : bodyEffects) {
    const bool isOfBackItem = effect->id > 200;
    if (isOfBackItem ? layer == 0 : effect->layer == layer && (effect->alwaysShown || isAtRest()))
      effect->paint(g);
  }
}
