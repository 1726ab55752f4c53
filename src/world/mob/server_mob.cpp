/*
 * Shared behaviour of the bosses: gliding home, playing frame tables, and carrying out a strike.
 * startStrike() stores the hits and enters the attack state; the subclass then calls stepStrike()
 * on each update, together with the dash, hit or shot helpers, which all work on hits_. When the
 * table ends, the state returns to standing, and the next update() clears the hits.
 */
#include "world/mob/server_mob.h"

#include <algorithm>

#include "base/client.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "net/anim_id.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/shots/projectile.h"

namespace {

struct Pictures {
  ImagePtr shadow = Image::loadX4("/mainImage/shadowBig.png");
};

}  // namespace

ServerMob::ServerMob(const Record& record) {
  init(record);
  // Home, spawn point and position start out equal, so a new boss does not glide anywhere.
  homeX = spawnX = x = record.x + 20;
  homeY = spawnY = y = shadowY_ = record.y;
  state = MobState::Stand;
}

void ServerMob::loadBody(int dataId) {
  const std::string folder = "/effectdata/" + std::to_string(dataId);
  auto data = std::make_shared<EffectData>();
  data->dataId = dataId;
  // Without local data body_ stays empty and body() falls back on the sprites of the mob's kind,
  // which are requested here. The size is 0 if those are absent too.
  if (data->loadFromResourceLogged("/x" + std::to_string(Canvas::shared().zoom) + folder + "/data")) {
    data->image = Image::loadX4(folder + "/img.png");
    body_ = std::move(data);
  } else {
    RequestService::instance().requestMobTemplate(templateId);
  }
  bodyWidth = body() ? body()->width : 0;
  bodyHeight = body() ? body()->height : 0;
}

void ServerMob::onChosen() {
  if (state != MobState::Move) return;
  state = MobState::Stand;
  clearCounts();
}

void ServerMob::startStrike(std::vector<PendingHitPtr> hits, int kind) {
  hits_ = std::move(hits);
  strikeKind_ = kind;
  animStep_ = 0;
  state = MobState::Attack;
}

void ServerMob::update() {
  if (state != MobState::Attack) hits_.clear();  // hits of a strike that has ended early land now
}

// Home and spawn point move along with the position; otherwise glideHome() would pull the boss
// back and the shadow would stay on the map.
void ServerMob::hideFarAway() { homeX = homeY = spawnX = spawnY = x = y = -1000; }

void ServerMob::stepAnim(const Frames& frames) {
  if (frames.empty()) return;
  // The step advances before the frame is read, so after a reset to 0 the first picture shown is
  // entry 1; entry 0 comes up when the table wraps.
  if (++animStep_ >= static_cast<int>(frames.size())) animStep_ = 0;
  animFrame_ = frames[animStep_];
}

void ServerMob::glideHome() {
  // Integer division ends the glide within 3 pixels of home: a distance of 100 shrinks by 25, then
  // by 18, but 3 / 4 is 0.
  x += (homeX - x) / 4;
  y += (homeY - y) / 4;
}

void ServerMob::rest(const Frames& frames) {
  stepAnim(frames);
  glideHome();
}

void ServerMob::recover() {
  if (--hurtTicks <= 0) state = MobState::Stand;
}

void ServerMob::smoke(int halfWidth, int top, int bottom) const {
  if (!everyNth(5)) return;
  AnimEffect::atPoint(AnimId::BOSS_SMOKE, GameUtil::randomRange(x - halfWidth, x + halfWidth),
                      GameUtil::randomRange(y + top, y + bottom), 1);
}

void ServerMob::stepStrike(const Frames& frames) {
  // This test comes before the step. With 12 entries, eleven updates show steps 1 to 11, and the
  // twelfth sets the state to standing while the table wraps to 0.
  if (animStep_ + 1 >= static_cast<int>(frames.size())) state = MobState::Stand;
  if (const CharPtr target = firstTarget()) direction = x < target->x ? 1 : -1;
  stepAnim(frames);
}

// Returns the target of the first hit that still has one, or null if there are no hits or every
// target is gone.
CharPtr ServerMob::firstTarget() const {
  for (const PendingHitPtr& hit : hits_)
    if (hit->target) return hit->target.lock();
  return nullptr;
}

void ServerMob::dashAtTarget(bool alsoUp) {
  const CharPtr target = firstTarget();
  if (!target) return;
  x += (target->x - x) / 4;
  // Home follows on the x axis, so the boss stays where the dash ended. homeY is left alone, so
  // after a dash upwards it glides back to its old height.
  homeX = x;
  if (alsoUp) y += (target->y - y) / 4;
}

void ServerMob::hitTargets(int effectId) {
  for (const PendingHitPtr& hit : hits_) {
    PendingHit::land(hit);
    const CharPtr target = hit->target.lock();
    if (target && effectId > 0) AnimEffect::atPoint(effectId, target->x, target->y, 1);
  }
}

void ServerMob::shootAtTargets(int height) {
  constexpr int style = 24;
  // Each hit travels with its own projectile and is not landed here. A hit whose target is gone
  // gets no projectile.
  for (const PendingHitPtr& hit : hits_)
    if (const CharPtr target = hit->target.lock())
      Projectile::launch(x + 45 * direction, y - height, target, style, hit);
}

void ServerMob::paintBoss(Canvas& g, int trailPercent) {
  if (hidden || !body()) return;
  if (held) return paintHeld(g, body(), animFrame_);
  paintShadow(g, perClient<Pictures>().shadow);
  paintSprite(g, body(), animFrame_, y);
  if (showsHpBar()) paintHpBar(g, 2, trailPercent);
}

void ServerMob::paintShadow(Canvas& g, const ImagePtr& shadow) const {
  if (state != MobState::Gone) g.drawImage(shadow, x, shadowY_, Anchor::CENTER);
}
