/*
 * Puts the figure together from part pictures, placed by framePose and partImage, and sets the
 * order in which everything around it is painted. Char::paint goes from back to front, but leaves
 * the body out while a skill is showing; paintSkill then draws it together with the frames of the
 * skill. Both reach the body through paintWithoutSkill and paintBody, which also handle the held,
 * invisible and dead cases. The same part places give headTop and measure their heights, so names,
 * bars and collisions follow the pictures. Strips for auras, sets, hats and mounts come from the
 * cache in namedStrip.
 */
#include <array>
#include <cstdlib>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/body_part.h"
#include "world/char/char.h"
#include "world/char/companion_pet.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_instance.h"
#include "world/map/ground_shadow.h"
#include "world/map/tile_map.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"

// The figure itself: shadow, body and portrait, and the frames of a skill.

namespace {

constexpr int HIDDEN_MARK = 1195;

int tick() { return GameCanvas::instance().gameTick; }

// Where the top of the body picture is; hats and ghosts are placed from it.
int bodyTop(int bodyId, int frame, int y) {
  const PartPlace& place = framePose(frame).body;
  const PartImage* image = partImage(bodyId, place);
  // A part without a picture counts as offset 0. With y 300, a place of 30 and a picture offset of
  // -4 the top is at 266.
  return y + (image ? image->dy : 0) - place.dy;
}

}  // namespace

bool Char::isOffScreenX() const { return !Camera::instance().showsColumn(x); }

bool Char::isOnScreen() const {
  const bool isOutOfSight = captured || hiddenByEffect || vanishedSteps > 0 || fusionFlash;
  return !isOutOfSight && Camera::instance().shows(x, y);
}

bool Char::isInView(const Char& character) {
  if (character.state == CharState::Hidden || character.invisible) return false;
  const Camera& camera = Camera::instance();
  // Narrower than isOnScreen at the top, where 10 pixels are left out, and it doesn't ask whether
  // the character is captured or held out of sight by an effect.
  return !character.isOffScreenX() && character.y >= camera.y + 10 && character.y <= camera.y + camera.height;
}

static const std::vector<int>* animationOf(int headId) {
  // The first entry of a row is the head it belongs to, and the whole row is the cycle of pictures
  // for it. Empty rows are passed over, so a row that is found can be indexed.
  for (const std::vector<int>& row : Char::shared().animatedHeads)
    if (!row.empty() && row[0] == headId) return &row;
  return nullptr;
}

bool Char::isAnimatedHead(int headId) { return animationOf(headId) != nullptr; }

int Char::headVariant(int head) const {
  const std::vector<int>* row = animationOf(head);
  // Each picture lasts four counts: with a row of three, count 9 gives 9 / 4 % 3 = 2, the third
  // one.
  return row ? (*row)[headAnimTick / 4 % row->size()] : head;
}

int Char::headTop() const {
  const PartPlace& place = framePose(frame).head;
  const PartImage* image = partImage(headVariant(look().head), place);
  return y + (image ? image->dy : 0) - place.dy;
}

// The size that collisions and everything above the head go by.
void Char::measure() {
  // The standing pose is used whatever the current frame, so bodyHeight doesn't change with each
  // step. If the picture is missing, the former height stays.
  const PartPlace& standing = framePose(0).head;
  const PartImage* image = partImage(look().head, standing);
  if (transformKind == 1 || fusionFlash)
    bodyHeight = 60;
  else if (image)
    bodyHeight = standing.dy + image->dy + 10;
  headTopY = headTop();
  // What hangs over a tall head lies a little lower on it.
  constexpr int tall = 22, overlap = 5;
  const PartImage* now = partImage(look().head, framePose(frame).head);
  // A picture offset of -25 moves headTopY down by 5, one of 25 moves it up by 5, and one of 21
  // leaves it.
  if (now && std::abs(now->dy) >= tall) headTopY += now->dy < 0 ? overlap : -overlap;
}

const EffectImage* Char::namedStrip(StripKind kind, int id) {
  struct Name {
    const char *before, *after;
  };
  // The index is the StripKind, so the rows must keep the order of that enum. Kind 0 with id 5
  // asks for "aura_5_0".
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
  // There is one slot for each kind. Another id drops the picture held there, so the returned
  // pointer should be used at once and not kept.
  if (strip.id != id) strip = {id, nullptr};
  if (!strip.image)
    strip.image = EffectImage::byName(names[kind].before + std::to_string(id) + names[kind].after);
  // An empty strip counts as none, because painters take a remainder by frameCount.
  return strip.image && strip.image->frameCount > 0 ? strip.image.get() : nullptr;
}

void Char::paint(Canvas& g) {
  if (hiddenByEffect) return;
  // This must come before the screen test: a held figure is drawn at heldX and heldY, while the
  // test goes by x and y.
  if (heldByEffect) return paintWithoutSkill(g);
  if (!isOnScreen()) return;
  if (companionPet) companionPet->paint(g);
  paintMount(g, false);
  const TileMap& map = TileMap::instance();
  // The pet and the back of the mount are painted already; all the rest is left out in transport
  // and in the lowest 48 pixels of such a map.
  if (inTransport || (map.isBottomExitMap() && y >= map.pixelHeight - 48)) return;

  if (tick() % 2 == 0) paintRope(g);
  paintLayersBehind(g);
  // Two poses alternate by tick. In the last five counts the second one drops out, so the image
  // flickers before it ends.
  if (afterimage.ticks > 0) {
    if (tick() % 2 == 0)
      paintBody(g, afterimage.x, afterimage.y, direction, 25, true);
    else if (afterimage.ticks > 5)
      paintBody(g, afterimage.x, afterimage.y, direction, 7, true);
  }
  // A hidden character still gets its layers behind and its afterimage, but no name, body or
  // projectiles.
  if (state == CharState::Hidden) return;

  paintNameAndBar(g);
  if (!isShowingSkill()) paintWithoutSkill(g);
  if (arrow) arrow->paint(g);
  if (skillFlight) skillFlight->paint(g);
  paintLayersInFront(g);
}

void Char::paintWithoutSkill(Canvas& g) {
  if (invisible && !heldByEffect) {
    constexpr int above = 18;
    // The second picture shows for one tick in fifty. Others see nothing of an invisible
    // character, and its shield, banner and flag are skipped too.
    const int mark = tick() % 50 == 48 ? HIDDEN_MARK + 1 : HIDDEN_MARK;
    if (isOwn) SmallImageTable::paint(g, mark, x, y - above, 0, Anchor::CENTER);
    return;
  }
  if (heldByEffect)
    paintBody(g, heldX, heldY, direction, frame, false);
  else
    paintBody(g, x, y + bobOffset, direction, frame, true);
  if (shieldGlow) shieldGlow->paint(g);
  if (banner) banner->paint(g);
  paintFlagIcon(g);
}

void Char::paintBody(Canvas& g, int atX, int atY, int dir, int pose, bool withBackItem) {
  const int top = bodyTop(look().body, pose, atY);
  if (state == CharState::Dead) {
    paintDead(g, atX, atY, dir, pose);
  } else {
    if (withBackItem && look().hasBackItem()) paintOwnBackItem(g, atX, atY, dir);
    // The hat is painted in two parts around the body: this one lies behind the head, the one
    // below in front of it.
    paintHat(g, atX, top, dir, pose, false);
    // A copy, so the head picture of the moment doesn't get into the outfit itself.
    Outfit shown = look();
    shown.head = headVariant(shown.head);
    shown.paint(g, atX, atY, dir, pose);
    paintHat(g, atX, top, dir, pose, true);
  }
  paintEyes(g, atX, atY, dir, pose);
}

// Only the head is left, with a ghost in place of the body and a ring above it.
void Char::paintDead(Canvas& g, int atX, int atY, int dir, int pose) {
  const Side side(dir);
  const int top = bodyTop(look().body, pose, atY);
  const bool isLowHead =
      look().head == 89 || look().head == 457 || (look().head >= 460 && look().head <= 466);
  // The flare is missing in one tick of four, which makes it flicker.
  if (tick() % 4 >= 1) g.drawImage(Command::shared().flare, atX, atY - bodyHeight - 11, Anchor::CENTER);
  SmallImageTable::paint(g, 834, atX, top + (isLowHead ? 15 : 0) - 2, side.transform, Anchor::TOP_CENTER);
  SmallImageTable::paint(g, 79, atX, atY - bodyHeight - 8, 0, Anchor::BOTTOM_CENTER);
  paintHat(g, atX, top, dir, pose, false);
  paintPart(g, headVariant(look().head), framePose(pose).head, atX, atY, side);
  paintHat(g, atX, top, dir, pose, true);
}

void Char::paintFlagIcon(Canvas& g) const {
  if (teamFlag == 0 || teamFlag == -1) return;
  // Still for 11 ticks of 20, then it sways by a pixel every two ticks: at tick 14, 14 % 4 / 2 =
  // 1.
  const int bob = tick() % 20 < 11 ? 0 : tick() % 4 / 2;
  const bool right = direction == 1;
  SmallImageTable::paint(g, flagIcon, right ? x - 10 : x, y + bob - bodyHeight - 30, right ? 2 : 0, 0);
}

void Char::paintShadow(Canvas& g) {
  if (captured || look().head == 377 || look().leg == 471 || inTransport || risingOut) return;
  paintFigureShadow(g, TileMap::instance().shadowImage, groundX, groundY);
}

void Char::paintSkill(Canvas& g) {
  // Held figures are left out because Char::paint has drawn them already, skill or not.
  if (!isShowingSkill() || heldByEffect || inTransport || !isOnScreen()) return;
  paintWithoutSkill(g);
  const Side side(direction);
  for (const SkillPlay::Effect& effect : skillPlay.effects) {
    // Effects of one skill can differ in length, so one that has run out is skipped while the
    // others go on.
    if (!effect.anim || effect.step >= static_cast<int>(effect.anim->frames.size())) continue;
    const EffectAnimFrame& now = effect.anim->frames[effect.step];
    // The sign turns both x offsets with the figure, while the y offsets stay as they are.
    SmallImageTable::paint(g, now.imageId, x + side.sign * (effect.x + now.dx), y + effect.y + now.dy,
                           side.transform, Anchor::CENTER);
  }
  // The body was painted just now, so the front of the mount has to follow or the rider would
  // cover it.
  paintMount(g, true);
}

void Char::paintHeadPortrait(Canvas& g, int atX, int atY, int transform) const {
  // Portraits use the standing pose and the plain head, so they don't move with the figure.
  const PartPlace& place = framePose(0).head;
  const PartImage* image = partImage(look().head, place);
  if (image)
    SmallImageTable::paint(g, image->imageId, atX + place.dx + image->dx - 3, atY + 3, transform,
                           Anchor::BOTTOM_LEFT);
}

void Char::paintHeadAt(Canvas& g, int atX, int atY, bool mirrored) const {
  const PartImage* image = partImage(look().head, framePose(0).head);
  if (image)
    SmallImageTable::paint(g, image->imageId, atX, atY, mirrored ? 2 : 0, Canvas::RIGHT | Canvas::VCENTER);
}
