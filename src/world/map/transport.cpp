/*
 * Flies crafts down to the ground and up again, with a character inside on one of the two ways.
 * Creating one finds its landing place, and the shared list then steps it until it is gone. Each
 * craft descends, counts its steps on the ground, waits there again while someone may board, and
 * climbs out of the picture. One counter serves both phases, so it has to return to 0 between
 * them.
 */
#include "world/map/transport.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/anchor.h"
#include "graphics/image.h"
#include "graphics/small_image_table.h"
#include "net/anim_id.h"
#include "net/session/session.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"

namespace {
constexpr int ABOVE_SCREEN = -80;

bool isGround(int x, int y) { return TileMap::instance().tileTypeAtPixelHas(x, y, Standable); }

// The top of the first ground below, or a long way down.
int groundBelow(int x, int y) {
  // Half a tile, so no row is jumped over. From y 100 the probes are 112, 124, 136 and 148; ground
  // found at 148 gives 144. Without ground the result is 1200 pixels below the start.
  constexpr int step = 12, most = 100;
  for (int i = 0; i < most; i++) {
    y += step;
    if (isGround(x, y)) return TileMap::snapToTile(y);
  }
  return y;
}

}  // namespace

// The given y only starts the search for ground; the craft itself begins at its default height
// near the top of the map.
Transport::Transport(int x, int y, int headPartId, int direction, bool arriving, bool carriesPlayer, int kind)
    : x(x),
      groundY(groundBelow(x, y)),
      headPartId(headPartId),
      direction(direction),
      arriving(arriving),
      carriesPlayer(carriesPlayer),
      kind(kind) {
  if (isHeavy()) groundY += 4;
  loadImages();
  if (isOnScreen() && groundY > 100) SoundCues::instance().cueAirShip();
}

void Transport::loadImages() const {
  const auto load = [](ImagePtr& image, const std::string& name) {
    // The pictures are shared by the crafts, so each is loaded by the first craft that needs it.
    if (!image) image = Image::loadX4("/mainImage/" + name + ".png");
  };
  Shared& images = shared();
  if (isHeavy()) {
    load(images.heavyShip, "myTexture2dmaybay4a");
    load(images.heavyShipLanded, "myTexture2dmaybay4b");
    load(images.crater, "hole");
  } else if (kind >= 0) {
    load(images.ships[kind], "myTexture2dmaybay" + std::to_string(kind + 1));
  }
}

void Transport::add(std::shared_ptr<Transport> transport) {
  // A negative kind has no picture to index, so such a craft never enters the list.
  if (transport->kind >= 0) shared().transports.push_back(std::move(transport));
}

void Transport::updateAll() {
  auto& crafts = shared().transports;
  for (size_t i = 0; i < crafts.size(); i++) {
    // The copied pointer keeps the craft alive through its step, even if the list grows meanwhile.
    // Removal waits until the loop is over, so the indices stay valid.
    const auto craft = crafts[i];
    craft->update();
  }
  std::erase_if(crafts, [](const auto& craft) { return craft->gone_; });
}

bool Transport::bringsPlayer() {
  return std::ranges::any_of(shared().transports, [](const auto& craft) {
    // The counter also runs on the ground before departure, so it means leaving only once the
    // descent is over.
    const bool isLeaving = !craft->descending_ && craft->counter_ > 0;
    return craft->carriesPlayer && craft->arriving && !isLeaving;
  });
}

CharPtr Transport::passenger() const {
  // May be empty when the character is no longer on the map; the callers check for that.
  return carriesPlayer ? Char::ownCharPtr() : MapThings::instance().findChar(charId);
}

bool Transport::isOnScreen() const { return Camera::instance().showsColumn(x); }

void Transport::update() {
  // A heavy craft that waits above the picture still counts as moving, hence the test of its
  // height.
  if (isHeavy() && moving && y != ABOVE_SCREEN && everyNth(3)) smoke();
  if (descending_) {
    descend();
  } else {
    rise();
  }
  if (moving && !isHeavy() && std::abs(y - groundY) <= 50 && everyNth(5)) {
    playEffect(EffectId::DUST, x, groundY + 20, 2);
  }
}

void Transport::smoke() const {
  if (!descending_) {
    AnimEffect::atPointTurned(AnimId::SPARKS, x, y + 16, 1, 1);
  } else if (counter_ == 0) {
    AnimEffect::atPoint(AnimId::SPARKS, x, y, 1);
  }
}

void Transport::descend() {
  const int way = groundY - y;
  moving = true;
  showsOccupant_ = arriving;
  if (isHeavy()) {
    if (everyNth(2)) fallSpeed_++;
    if (way < fallSpeed_) moving = false;
    // Never falls past the ground, however fast it has become.
    y += std::min(way, fallSpeed_);
  } else {
    if (way <= 7) moving = false;
    // Slows down as it nears the ground: 100 pixels away it moves 12, and from 7 on a single one.
    y += way > 7 ? way / 8 : 1;
  }
  if (arriving) carry();
  // Once landed, every further step comes here too, because touchDown does the counting.
  if (hasLanded_ || y >= groundY || (std::abs(y - groundY) <= 49 && isGround(x, y))) touchDown();
}

// The one inside comes down with the craft.
void Transport::carry() const {
  const CharPtr character = passenger();
  if (!character || !character->inTransport) return;
  character->x = x;
  character->y = y - 30;
  character->state = CharState::Fall;
  if (carriesPlayer) Camera::instance().aimAt(x, y);
}

void Transport::touchDown() {
  if (isHeavy()) {
    y = groundY;
    if (!hasLanded_) {
      AnimEffect::atPoint(AnimId::CRASH, x + 4, groundY + 14, 1);
      Camera::instance().shake(10);
    }
  } else {
    // Undoes the small move that descend still makes in each step on the ground.
    y = TileMap::snapToTile(y);
  }
  hasLanded_ = true;
  // The crater maker stays 31 steps, a ship 11; until then the passenger remains inside.
  if (++counter_ < (isHeavy() ? 31 : 11)) return;
  counter_ = 0;
  descending_ = moving = false;
  if (!arriving) return;
  if (const CharPtr character = passenger()) character->inTransport = false;
  showsOccupant_ = false;
}

void Transport::rise() {
  constexpr int onGround = 31, heavyStays = 80;
  counter_++;
  if (counter_ < onGround) {
    if (!arriving) board();
  } else if (goneSteps_ == 0) {
    // Starts with 24 / 8 = 3 pixels and speeds up with the height, reaching the limit of 30 at 216
    // pixels above the ground.
    y -= std::min((groundY - y + 24) / 8, 30);
    moving = true;
  }
  if (carriesPlayer && !arriving) Camera::instance().aimAt(x, y);
  if (y > ABOVE_SCREEN) return;
  // Only the first step above the picture takes the passenger away.
  if (goneSteps_ == 0 && !arriving) leaveWithPassenger();
  y = ABOVE_SCREEN;
  // A ship is dropped at once. A heavy craft stays listed for 80 more steps, during which its
  // crater can still be painted.
  gone_ = goneSteps_++ >= (isHeavy() ? heavyStays : 0);
}

// Who leaves jumps up, and is inside the craft a moment later.
void Transport::board() {
  constexpr int jump = 12;  // steps
  showsOccupant_ = counter_ > jump;
  const CharPtr character = passenger();
  if (!character) return;
  character->inTransport = showsOccupant_;
  if (!showsOccupant_) {
    // The dead are taken along too, but keep their state.
    if (character->state != CharState::Dead) character->state = CharState::Jump;
    character->vy = -3;
  } else if (!carriesPlayer) {
    character->x = x;
    character->y = y;
  }
}

void Transport::leaveWithPassenger() const {
  if (carriesPlayer) {
    Session::instance().isHeld = false;
    Char::getOwnChar().exitRequested = true;
  } else if (const CharPtr character = passenger()) {
    // MapThings::step has finished its loop over the characters before it updates the crafts, so
    // erasing here doesn't disturb it.
    std::erase(MapThings::instance().chars, character);
  }
}

void Transport::paint(Canvas& g) const {
  if (!isOnScreen()) return;
  const Shared& images = shared();
  const int transform = direction == 1 ? 2 : 0;
  const auto draw = [&](const ImagePtr& image, int px, int py) {
    g.drawRegion(image, 0, 0, Image::getWidth(image), Image::getHeight(image), transform, px, py,
                 Anchor::BOTTOM_CENTER);
  };
  if (!isHeavy()) {
    // Painted before the ship, which covers part of the head.
    if (showsOccupant_) paintOccupant(g);
    draw(images.ships[kind], x, y);
  } else if (descending_ ? counter_ < 11 : counter_ > 19) {
    draw(images.heavyShip, x, y);
  } else {
    // Shown from step 11 on the ground through step 19 of the departure count, so the change back
    // comes before the craft lifts at 31.
    draw(images.heavyShipLanded, x + (direction == 1 ? -11 : 11), y + 2);
  }
}

void Transport::paintOccupant(Canvas& g) const {
  struct Seat {
    int forward, above;
  };
  constexpr Seat seats[] = {{15, 40}, {7, 55}, {18, 52}};
  const BodyPart* head = GameTables::instance().part(headPartId);
  if (!head || head->images.empty()) return;
  // There are seats for kinds 0 to 2 only; paint comes here for no heavy craft.
  const Seat& seat = seats[kind];
  SmallImageTable::paint(g, head->images.front().imageId, x + (direction == 1 ? seat.forward : -seat.forward),
                         y - seat.above, direction == 1 ? 0 : 2, Anchor::TOP_CENTER);
}

void Transport::paintHole(Canvas& g) const {
  if (isHeavy() && hasLanded_) g.drawImage(shared().crater, x, groundY + 20, Anchor::BOTTOM_CENTER);
}
