/*
 * Keeps what a character wears and paints its hat and back item. look lays the tried-on pieces
 * over the outfit, and the painters of the back item go by that result. Pictures for the back come
 * from a shared table filled on demand; updateBackItem moves their counter, paintBackItem picks
 * the picture from it, and backPlace tells where it sits for the current pose.
 */
#include <array>
#include <utility>

#include "base/process.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "net/item_type.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/char/body_part.h"
#include "world/char/char.h"
#include "world/char/clan_icon.h"
#include "world/effects/effect_image.h"
#include "world/item/item.h"
#include "world/item/renew_items.h"

// What a character wears, what it tries on, and how its hat and what is on its back are painted.

namespace {

int tick() { return GameCanvas::instance().gameTick; }

// By body frame; a frame beyond the table shows no hat.
struct Offset {
  int dx, dy;
};
// Indexed by body frame, for a figure facing right; paintHat mirrors dx for the other side. A
// negative dy lifts the hat.
constexpr std::array<Offset, 32> HAT_OFFSETS{
    {{5, -7}, {5, -7},  {5, -8}, {5, -7}, {5, -6}, {5, -8}, {5, -7}, {9, 0},  {11, 1}, {4, 0},  {4, -1},
     {4, 8},  {6, 5},   {6, -6}, {2, -5}, {7, -8}, {7, -6}, {8, 0},  {7, 5},  {9, -7}, {7, -3}, {2, 8},
     {4, 5},  {10, -5}, {9, -5}, {9, -5}, {6, -6}, {2, -5}, {7, -8}, {7, -6}, {9, -7}, {7, -3}}};

bool showsHatFromSide(int frame) {
  return (frame >= 2 && frame <= 6) || frame == 9 || frame == 10 || (frame >= 13 && frame <= 16) ||
         (frame >= 26 && frame <= 29);
}

}  // namespace

Outfit Char::look() const {
  // Works on a copy, so trying something on never alters what is really worn.
  Outfit seen = outfit;
  seen.change(triedOn);
  return seen;
}

// The clothes of its race, and over them what it wears.
void Char::wear(int head, std::vector<ItemPtr> items) {
  outfit.head = head;
  // Marks both slots as unfilled before the items are read; completeFor comes after the loop so
  // that worn pieces take precedence. Of two shirts in the list the later one counts.
  outfit.body = outfit.leg = -1;
  for (const ItemPtr& item : items) {
    if (!item) continue;
    if (item->isType(ItemType::SHIRT)) outfit.body = item->tmpl->partId;
    if (item->isType(ItemType::TROUSERS)) outfit.leg = item->tmpl->partId;
  }
  outfit.completeFor(race);
  // Must stay last, since it moves away the items that the loop reads.
  renewItems(bodyItems, std::move(items));
}

// What is worn on the back: pictures that the server sends once for each kind.
void Char::paintOwnBackItem(Canvas& g, int atX, int atY, int dir) const {
  auto& known = ClanIcon::shared().table;
  const int back = look().back;
  const auto found = known.find(back);
  if (found == known.end()) {
    // The empty entry goes in along with the request, so the next paint finds it and does not ask
    // again. Until it has parts, paintBackItem returns early.
    known.emplace(back, std::make_shared<ClanIcon>());
    RequestService::instance().requestBackPartImage(back);
  } else if (found->second) {
    paintBackItem(g, found->second->parts, atX, atY, dir, true);
  }
}

// Gives the distance behind the middle of the figure, then the height above the given point; -1
// therefore lies one pixel below it. A skill comes before a hurt, and both before the state.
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

// What is worn on the back goes through its pictures; on the move it ends with the first two by turns.
void Char::updateBackItem() {
  backItemTick = backItemTick >= 10000 ? 0 : backItemTick + 1;
  const auto& known = ClanIcon::shared().table;
  // A plain lookup: a missing entry must not be added here, or paintOwnBackItem would never
  // request its pictures.
  const auto found = known.find(look().back);
  if (isAtRest() || found == known.end() || !found->second) return;
  const size_t count = found->second->parts.size();
  // On the move the counter plays the later pictures to their end and then is held at 0. With six
  // pictures and a counter of 12 it goes through 3, 4 and 5; at 24 it would be back at picture 0,
  // so it is reset now and in each later step.
  if (count >= 2 && backItemTick / 4 % count <= 1) backItemTick = 0;
}

void Char::paintBackItem(Canvas& g, const std::vector<int>& images, int atX, int atY, int dir,
                         bool inWorld) const {
  // The test for an empty list also guards the remainder by count below.
  if (images.empty() || MachineSettings::instance().simpleMode) return;
  const int count = static_cast<int>(images.size());
  // Each picture lasts four steps of the counter.
  int shown = backItemTick / 4 % count;
  if (!inWorld) {
    if (count == 2) shown = 1;
    // Outside the world a third picture takes turns with the second, six ticks to four; a negative
    // id there means that there is none.
    if (count == 3) shown = images[2] < 0 ? 1 : tick() % 10 < 6 ? 2 : 1;
  } else if (!isAtRest() && shown <= 1 && count >= 2) {
    // updateBackItem holds the counter at 0 on the move, so the game tick has to swap the first
    // two pictures.
    shown = tick() % 10 > 5 ? 1 : 0;
  }
  const BackPlace place = backPlace();
  const Side side(dir);
  SmallImageTable::paint(g, images[shown], atX - side.sign * place.behind, atY - place.above, side.transform,
                         Anchor::CENTER);
}

void Char::paintHat(Canvas& g, int atX, int top, int dir, int pose, bool front) {
  // The upper bound keeps the lookup in HAT_OFFSETS inside the table: body frame 32, the pose of a
  // charged sphere, has no hat.
  if (hatId == -1 || pose < 0 || pose >= static_cast<int>(HAT_OFFSETS.size())) return;
  const bool fromSide = showsHatFromSide(pose);
  const StripKind kind = front ? (fromSide ? HatFrontSide : HatFront) : (fromSide ? HatBackSide : HatBack);
  const EffectImage* strip = namedStrip(kind, hatId);
  // Without a strip for this hat nothing is painted; the frame count below needs one.
  if (!strip) return;
  const Side side(dir);
  const Offset& offset = HAT_OFFSETS[pose];
  strip->paintFrame(tick() / 4 % strip->frameCount, atX + side.sign * offset.dx, top + offset.dy,
                    side.transform, Anchor::BOTTOM_CENTER, g);
}
