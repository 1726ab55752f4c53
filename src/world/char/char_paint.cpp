#include <algorithm>
#include <array>
#include <cstdlib>

#include "base/process.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "net/requests/request_service.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/body_part.h"
#include "world/char/char.h"
#include "world/char/clan_icon.h"
#include "world/char/companion_pet.h"
#include "world/char/idle_anim.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_instance.h"
#include "world/game_tables.h"
#include "world/map/ground_shadow.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// The figure itself: shadow, body, back item, hat, and the frames of a skill.

namespace {

constexpr int GLOWING_HEAD = 934;
constexpr int HIDDEN_MARK = 1195;

struct Pictures {
  ImagePtr eyesClosed = Image::loadX4("/mainImage/myTexture2dmat-trai-dat.png");
  ImagePtr eyesClosedOlvren = Image::loadX4("/mainImage/myTexture2dmat-olvren.png");
  EffectImage redEye{Image::loadX4("/redeye.png"), 14, 10};
};

int tick() { return GameCanvas::instance().gameTick; }

// Where the top of the body picture is; hats and ghosts are placed from it.
int bodyTop(int bodyId, int frame, int y) {
  const PartPlace& place = framePose(frame).body;
  const PartImage* image = partImage(bodyId, place);
  return y + (image ? image->dy : 0) - place.dy;
}

// By body frame; a frame beyond the table shows no hat.
struct Offset {
  int dx, dy;
};
constexpr std::array<Offset, 32> HAT_OFFSETS{
    {{5, -7}, {5, -7},  {5, -8}, {5, -7}, {5, -6}, {5, -8}, {5, -7}, {9, 0},  {11, 1}, {4, 0},  {4, -1},
     {4, 8},  {6, 5},   {6, -6}, {2, -5}, {7, -8}, {7, -6}, {8, 0},  {7, 5},  {9, -7}, {7, -3}, {2, 8},
     {4, 5},  {10, -5}, {9, -5}, {9, -5}, {6, -6}, {2, -5}, {7, -8}, {7, -6}, {9, -7}, {7, -3}}};

bool showsHatFromSide(int frame) {
  return (frame >= 2 && frame <= 6) || frame == 9 || frame == 10 || (frame >= 13 && frame <= 16) ||
         (frame >= 26 && frame <= 29);
}

bool wearsBackItem(const Char& who) {
  constexpr int nothing = 255;
  return who.outfit.back >= 0 && who.outfit.back != nothing;
}

}  // namespace

bool Char::isOffScreenX() const { return !Camera::instance().showsColumn(x); }

bool Char::isOnScreen() const { return Camera::instance().shows(x, y) && !hold && !fusionFlash; }

bool Char::isInView(const Char& character) {
  if (character.state == CharState::Hidden || character.invisible) return false;
  const Camera& camera = Camera::instance();
  return !character.isOffScreenX() && character.y >= camera.y + 10 && character.y <= camera.y + camera.height;
}

static const std::vector<int>* animationOf(int headId) {
  for (const std::vector<int>& row : Char::shared().animatedHeads)
    if (!row.empty() && row[0] == headId) return &row;
  return nullptr;
}

bool Char::isAnimatedHead(int headId) { return animationOf(headId) != nullptr; }

int Char::headVariant(int head) const {
  const std::vector<int>* row = animationOf(head);
  return row ? (*row)[headAnimTick / 4 % row->size()] : head;
}

int Char::headTop() const {
  const PartPlace& place = framePose(frame).head;
  const PartImage* image = partImage(headVariant(outfit.head), place);
  return y + (image ? image->dy : 0) - place.dy;
}

// The size that collisions and everything above the head go by.
void Char::measure() {
  const PartPlace& standing = framePose(0).head;
  const PartImage* image = partImage(outfit.head, standing);
  if (transformKind == 1 || fusionFlash)
    bodyHeight = 60;
  else if (image)
    bodyHeight = standing.dy + image->dy + 10;
  headTopY = headTop();
  // What hangs over a tall head lies a little lower on it.
  constexpr int tall = 22, overlap = 5;
  const PartImage* now = partImage(outfit.head, framePose(frame).head);
  if (now && std::abs(now->dy) >= tall) headTopY += now->dy < 0 ? overlap : -overlap;
}

const EffectImage* Char::namedStrip(StripKind kind, int id) {
  struct Name {
    const char *before, *after;
  };
  static constexpr std::array<Name, STRIP_COUNT> names{{{"aura_", "_0"},
                                                        {"aura_", "_1"},
                                                        {"set_eff_", "_0"},
                                                        {"set_eff_", "_1"},
                                                        {"hat_sau_", ""},
                                                        {"hat_sau_ngang_", ""},
                                                        {"hat_truoc_", ""},
                                                        {"hat_truoc_ngang_", ""},
                                                        {"mount_", "_0"},
                                                        {"mount_", "_1"}}};
  NamedStrip& strip = strips_[kind];
  if (strip.id != id) strip = {id, nullptr};
  if (!strip.image)
    strip.image = EffectImage::byName(names[kind].before + std::to_string(id) + names[kind].after);
  return strip.image && strip.image->frameCount > 0 ? strip.image.get() : nullptr;
}

void Char::paint(Canvas& g) {
  if (hiddenByEffect) return;
  if (heldByEffect) return paintWithoutSkill(g);
  if (captured || !isOnScreen()) return;
  if (companionPet) companionPet->paint(g);
  paintMount(g, false);
  const TileMap& map = TileMap::instance();
  if (inTransport || (map.isBottomExitMap() && y >= map.pixelHeight - 48)) return;

  if (tie.ties && tick() % 2 == 0) paintLinks(g);
  paintLayersBehind(g);
  if (afterimage.ticks > 0) {
    if (tick() % 2 == 0)
      paintBody(g, afterimage.x, afterimage.y, direction, 25, true);
    else if (afterimage.ticks > 5)
      paintBody(g, afterimage.x, afterimage.y, direction, 7, true);
  }
  if (state == CharState::Hidden || (teleportSteps && teleportSteps->step >= 1)) return;

  paintNameAndBar(g);
  if (!isShowingSkill()) paintWithoutSkill(g);
  if (arrow) arrow->paint(g);
  if (skillFlight) skillFlight->paint(g);
  paintLayersInFront(g);
}

// The lines to whom it ties up.
void Char::paintLinks(Canvas& g) const {
  g.setColor(0xF6F900);
  const int middle = y - bodyHeight / 2;
  if (const CharPtr other = tie.tiedChar.lock())
    g.drawLine(x, middle, other->x, other->y - other->bodyHeight / 2);
  if (const MobPtr mob = tie.tiedMob.lock()) g.drawLine(x, middle, mob->x, mob->y - mob->bodyHeight / 2);
}

void Char::paintWithoutSkill(Canvas& g) {
  if (invisible && !heldByEffect) {
    constexpr int above = 18;
    const int mark = tick() % 50 == 48 ? HIDDEN_MARK + 1 : HIDDEN_MARK;
    if (isOwn) SmallImageTable::paint(g, mark, x, y - above, 0, Anchor::CENTER);
    return;
  }
  if (heldByEffect)
    paintBody(g, heldX, heldY, direction, frame, false);
  else
    paintBody(g, x, y + bobOffset, direction, frame, true);
  if (headEffectA) headEffectA->paint(g);
  if (headEffectB) headEffectB->paint(g);
  paintFlagIcon(g);
}

void Char::paintBody(Canvas& g, int atX, int atY, int dir, int pose, bool withBackItem) {
  const Side side(dir);
  const int top = bodyTop(outfit.body, pose, atY);
  if (state == CharState::Dead) {
    paintDead(g, atX, atY, dir, pose);
  } else {
    if (withBackItem && wearsBackItem(*this)) paintOwnBackItem(g, atX, atY, dir);
    paintHat(g, atX, top, dir, pose, false);
    Outfit shown = outfit;
    shown.head = headVariant(outfit.head);
    shown.paint(g, atX, atY, dir, pose);
    paintHat(g, atX, top, dir, pose, true);
  }
  if (outfit.head == GLOWING_HEAD) paintRedEye(g, atX, atY, dir, pose);
  if (blinks(pose)) {
    const Pictures& pictures = perClient<Pictures>();
    g.drawImage(race == 1 ? pictures.eyesClosedOlvren : pictures.eyesClosed, atX - 2 * side.sign,
                atY - pose - (race == 1 ? 22 : 21), side.anchor);
  }
}

bool Char::blinks(int pose) const {
  if (state != CharState::Stand || charId < 1 || noBlink || isChargeSkill() || transformPose || pose > 1 ||
      skillAnim || wearsBackItem(*this))
    return false;
  return stun.isOn || (charId + tick()) % 30 == 0;
}

// Only the head is left, with a ghost in place of the body and a ring above it.
void Char::paintDead(Canvas& g, int atX, int atY, int dir, int pose) {
  const Side side(dir);
  const int top = bodyTop(outfit.body, pose, atY);
  const bool isLowHead =
      outfit.head == 89 || outfit.head == 457 || (outfit.head >= 460 && outfit.head <= 466);
  if (tick() % 4 >= 1) g.drawImage(Command::shared().flare, atX, atY - bodyHeight - 11, Anchor::CENTER);
  SmallImageTable::paint(g, 834, atX, top + (isLowHead ? 15 : 0) - 2, side.transform, Anchor::TOP_CENTER);
  SmallImageTable::paint(g, 79, atX, atY - bodyHeight - 8, 0, Anchor::BOTTOM_CENTER);
  paintHat(g, atX, top, dir, pose, false);
  paintPart(g, headVariant(outfit.head), framePose(pose).head, atX, atY, side);
  paintHat(g, atX, top, dir, pose, true);
}

// What is worn on the back: pictures that the server sends once for each kind.
void Char::paintOwnBackItem(Canvas& g, int atX, int atY, int dir) {
  auto& known = ClanIcon::shared().table;
  const auto found = known.find(outfit.back);
  if (found == known.end()) {
    known.emplace(outfit.back, std::make_shared<ClanIcon>());
    RequestService::instance().requestBackPartImage(outfit.back);
  } else if (found->second) {
    paintBackItem(g, found->second->parts, atX, atY, dir, true);
  }
}

Char::BackPlace Char::backPlace() const {
  if (isShowingSkill()) return {17, -1};
  if (hurtTicks > 0) return {18, 5};
  const bool flat = frame == 8;
  switch (state) {
    case CharState::Stand:
      return {stateTick % 15 < 5 ? 17 : 18, 8};
    case CharState::Run:
      return {frame < 4 ? 17 : 18, 7};
    case CharState::Jump:
    case CharState::Leap:
      return {20, 5};
    case CharState::Fall:
      return {flat ? 16 : 20, 5};
    case CharState::RemoteStand:
      return {17, 8};
    case CharState::Fly:
      return {flat ? 23 : 22, flat ? 0 : 5};
    default:
      return {0, 0};
  }
}

void Char::paintBackItem(Canvas& g, const std::vector<int>& images, int atX, int atY, int dir, bool inWorld) {
  if (images.empty() || MachineSettings::instance().simpleMode) return;
  const int count = static_cast<int>(images.size());
  backItemTick = backItemTick >= 10000 ? 0 : backItemTick + 1;
  int shown = backItemTick / 4 % count;
  if (!inWorld) {
    if (count == 2) shown = 1;
    if (count == 3) shown = images[2] < 0 ? 1 : tick() % 10 < 6 ? 2 : 1;
  } else if (state != CharState::Stand && state != CharState::RemoteStand && shown <= 1 && count >= 2) {
    backItemTick = 0;
    shown = tick() % 10 > 5 ? 1 : 0;
  }
  const BackPlace place = backPlace();
  const Side side(dir);
  SmallImageTable::paint(g, images[shown], atX - side.sign * place.behind, atY - place.above, side.transform,
                         Anchor::CENTER);
}

void Char::paintHat(Canvas& g, int atX, int top, int dir, int pose, bool front) {
  if (hatId == -1 || pose < 0 || pose >= static_cast<int>(HAT_OFFSETS.size())) return;
  const bool fromSide = showsHatFromSide(pose);
  const StripKind kind = front ? (fromSide ? HatFrontSide : HatFront) : (fromSide ? HatBackSide : HatBack);
  const EffectImage* strip = namedStrip(kind, hatId);
  if (!strip) return;
  const Side side(dir);
  const Offset& offset = HAT_OFFSETS[pose];
  strip->paintFrame(tick() / 4 % strip->frameCount, atX + side.sign * offset.dx, top + offset.dy,
                    side.transform, Anchor::BOTTOM_CENTER, g);
}

void Char::paintRedEye(Canvas& g, int atX, int atY, int dir, int pose) const {
  if (state != CharState::Stand && state != CharState::RemoteStand) return;
  const int glow = (*idleAnim)[idleAnimStep];
  const PartPlace& place = framePose(pose).head;
  const PartImage* image = partImage(outfit.head, place);
  if (glow == -1 || !image) return;
  const Side side(dir);
  perClient<Pictures>().redEye.paintFrame(glow, atX + side.sign * (place.dx + image->dx + 8),
                                          atY + image->dy - place.dy + 15, side.transform, side.anchor, g);
}

void Char::paintFlagIcon(Canvas& g) const {
  if (teamFlag == 0 || teamFlag == -1) return;
  const int bob = tick() % 20 < 11 ? 0 : tick() % 4 / 2;
  const bool right = direction == 1;
  SmallImageTable::paint(g, flagIcon, right ? x - 10 : x, y + bob - bodyHeight - 30, right ? 2 : 0, 0);
}

void Char::paintShadow(Canvas& g) {
  if (captured || outfit.head == 377 || outfit.leg == 471 || inTransport || risingOut) return;
  paintFigureShadow(g, TileMap::instance().shadowImage, groundX, groundY);
}

// One frame of the skill in use; called while isShowingSkill.
void Char::paintSkillAnimation(Canvas& g) {
  paintWithoutSkill(g);
  const Side side(direction);
  for (const FrameEffect& effect : frameEffects) {
    if (!effect.anim || effect.step >= static_cast<int>(effect.anim->frames.size())) continue;
    const EffectAnimFrame& now = effect.anim->frames[effect.step];
    SmallImageTable::paint(g, now.imageId, x + side.sign * (effect.x + now.dx), y + effect.y + now.dy,
                           side.transform, Anchor::CENTER);
  }
}

void Char::paintHeadPortrait(Canvas& g, int atX, int atY, int transform) const {
  const PartPlace& place = framePose(0).head;
  const PartImage* image = partImage(outfit.head, place);
  if (image)
    SmallImageTable::paint(g, image->imageId, atX + place.dx + image->dx - 3, atY + 3, transform,
                           Anchor::BOTTOM_LEFT);
}

void Char::paintHeadAt(Canvas& g, int atX, int atY, bool mirrored) const {
  const PartImage* image = partImage(outfit.head, framePose(0).head);
  if (image)
    SmallImageTable::paint(g, image->imageId, atX, atY, mirrored ? 2 : 0, Canvas::RIGHT | Canvas::VCENTER);
}
