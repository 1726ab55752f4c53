/*
 * Plays the special attacks of a character and the capture of another one by a bubble.
 * startAttack() stores the hits and the phase; act() then steps the phase's frame table and moves
 * the wave or the hops until endAttack() returns to the plain state, in which the ordinary
 * character code acts and paints. The capture runs beside this in any state, on its own step
 * counter.
 */
#include "world/npc/gorvo.h"

#include <array>
#include <cstdlib>

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "ui/game_canvas.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

using Frames = std::vector<int>;

// Indexed by gorvoState, so the rows must stay in the order of the phase values.
const std::array<Frames, 4> SEQUENCES{
    {{0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5},
     {0, 0, 6, 6, 7, 7, 8, 8, 9, 9, 9, 9, 9, 10, 10},
     {0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11, 11, 12, 12},
     {13, 13, 14, 14, 15, 15, 16, 16}}};

// The two sets of pictures: for the first two phases and for the last two.
struct Bodies {
  static EffectData load(int dataId) {
    const std::string folder = "/effectdata/" + std::to_string(dataId);
    EffectData data;
    data.dataId = dataId;
    // If the data fails to load, the picture is left unset.
    if (data.loadFromResourceLogged("/x" + std::to_string(Canvas::shared().zoom) + folder + "/data"))
      data.image = Image::loadX4(folder + "/img.png");
    return data;
  }
  EffectData first = load(102), second = load(103);
};

constexpr int CATCH_STEPS = 30;

int tick() { return GameCanvas::instance().gameTick; }

}  // namespace

Gorvo::~Gorvo() {
  // The captured flag lives in the victim, so it has to be cleared here or the victim would stay
  // captured after its captor is gone.
  if (const CharPtr victim = capturedChar_.lock()) victim->captured = false;
}

void Gorvo::startAttack(int phase, int targetX, std::vector<PendingHitPtr> hits) {
  if (phase < Wave || phase > Hop) return;
  gorvoState = phase;
  aimX_ = targetX;
  // Saved before turnTo() changes it, so that endAttack() can restore the old direction.
  savedDirection_ = direction;
  turnTo(targetX);
  hits_ = std::move(hits);
  step_ = waveOffset_ = 0;
  waveOn_ = false;
  hopIndex_ = 0;
}

void Gorvo::startCapture(int victimId) {
  captureBubble_ = playEffect(EffectId::BUBBLE, x, y + 20, 2);
  capturedChar_ = MapThings::instance().findAnyChar(victimId);
  captureStep_ = 0;
}

void Gorvo::release(const Char& victim) {
  for (const CharPtr& character : MapThings::instance().chars) {
    const auto gorvo = std::dynamic_pointer_cast<Gorvo>(character);
    // Without the reference updateCapture() stops moving the victim and setting its captured flag
    // again. The flag itself is not cleared here.
    if (gorvo && gorvo->capturedChar_.is(&victim)) gorvo->capturedChar_.reset();
  }
}

void Gorvo::act() {
  updateCapture();
  if (gorvoState == Plain) return Char::act();
  // This step can end the attack or turn the leap into a hop, so the wave and hop tests below must
  // read the state after it.
  stepSequence();
  if (waveOn_) updateWave();
  if (gorvoState == Hop) updateHop();
}

// The bubble flies to its victim and brings it back.
void Gorvo::updateCapture() {
  const CharPtr victim = capturedChar_.lock();
  if (!victim || !captureBubble_) return;
  EffectInstance& bubble = *captureBubble_;
  // For 30 steps the bubble closes a third of the remaining distance each time. After that it
  // heads back by quarters and carries the victim along.
  if (captureStep_ < CATCH_STEPS) {
    ++captureStep_;
    bubble.transform = victim->x < bubble.x ? 1 : 0;
    bubble.x += (victim->x - bubble.x) / 3;
    bubble.y += (victim->y - bubble.y) / 3;
    return;
  }
  bubble.x += (x - bubble.x) / 4;
  bubble.y += (y - bubble.y) / 4;
  victim->captured = true;
  victim->placeAt(bubble.x, bubble.y);
}

void Gorvo::endAttack() {
  gorvoState = Plain;
  waveOn_ = false;
  waveOffset_ = step_ = 0;
  hits_.clear();
  direction = savedDirection_;
}

void Gorvo::updateWave() {
  if (tick() % 2 != 0) return;
  waveOffset_ += 30 * direction;
  playEffect(EffectId::WAVE, x + waveOffset_, y + 20, 2)->transform = direction == 1 ? 0 : 1;
  // From x 100 with the aim at 190, facing right, the offsets 30, 60 and 90 bring the wave to 190
  // on its third move, which ends it.
  const bool hasPassed = direction == 1 ? x + waveOffset_ >= aimX_ : x + waveOffset_ <= aimX_;
  if (hasPassed) endWave();
}

void Gorvo::endWave() {
  // The hits must land before endAttack() empties the list.
  for (const PendingHitPtr& hit : hits_) PendingHit::land(hit);
  endAttack();
}

// From one target to the next; those who have left are passed over.
void Gorvo::updateHop() {
  while (hopIndex_ < hits_.size() && !hits_[hopIndex_]->target) ++hopIndex_;
  // The hop lasts as long as there are targets, not as long as its frame table.
  if (hopIndex_ >= hits_.size()) return endAttack();
  const CharPtr target = hits_[hopIndex_]->target.lock();
  x += (target->x - x) / 3;
  y += (target->y - y) / 3;
  if (tick() % 5 == 0) playEffect(EffectId::DUST, x, y, 2);
  // Within 20 pixels on both axes the rest is skipped. From 90 pixels away, steps of a third leave
  // 60, 40, 27 and then 18, so the fourth step lands the hit.
  if (std::abs(target->x - x) > 20 || std::abs(target->y - y) > 20) return;
  x = target->x;
  y = target->y;
  PendingHit::land(hits_[hopIndex_++]);
}

void Gorvo::stepSequence() {
  const int last = static_cast<int>(SEQUENCES[gorvoState].size()) - 1;
  if (gorvoState == Wave && step_ == 11 && !waveOn_) {
    waveOn_ = true;
    playEffect(EffectId::DUST, x, y + 20, 2);
  }
  // The wave also ends when its frames run out, even if it has not reached its aim.
  if (gorvoState == Wave && step_ >= last) return endWave();
  // The leap passes into the hop by itself and keeps the same hits, starting again at frame step
  // 0.
  if (gorvoState == LeapUp && step_ >= last) {
    gorvoState = Hop;
    step_ = 0;
    y -= 15;
    return;
  }
  step_ = step_ >= last ? 0 : step_ + 1;
}

void Gorvo::paint(Canvas& g) {
  if (gorvoState == Plain) return Char::paint(g);
  paintShadow(g);
  const Bodies& bodies = perClient<Bodies>();
  const EffectData& body = gorvoState <= LeapUp ? bodies.first : bodies.second;
  const Frames& frames = SEQUENCES[gorvoState];
  body.paint(g, frames[step_ % frames.size()], x, y + bobOffset, direction == 1 ? 0 : 1, 0);
}
