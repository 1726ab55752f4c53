// Characters come to the map, move over it and leave it.

#include <string>

#include "base/log_wrapper.h"
#include "dispatch/char_info.h"
#include "dispatch/handlers.h"
#include "dispatch/map_entry.h"
#include "net/anim_id.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "net/session/session.h"
#include "play/world_screen.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/map/transport.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/gorvo.h"

namespace {

// The clan number decides the class, and an object can't change its class later. So the id and the
// clan have to be read before the character exists, and everything else is filled in afterwards.
CharPtr makeChar(int id, int clanId) {
  CharPtr character = clanId == Char::BOSS_CLAN ? std::make_shared<Gorvo>() : std::make_shared<Char>();
  character->charId = id;
  character->joinClan(clanId);
  return character;
}

// The craft copies place, head and direction as they are now, so the character's info must have
// been read before. Of the two flags the first says that the craft arrives, the second that it
// carries the player.
void arriveByCraft(Char& character, int kind) {
  auto craft = std::make_shared<Transport>(character.x, character.y, character.outfit.head,
                                           character.direction, true, false, kind);
  craft->charId = character.charId;
  Transport::add(std::move(craft));
  character.inTransport = true;
}

// A flash needs no craft. Otherwise a craft comes for a character at the upper edge, with y at 10
// or less, and for an arrival above 0. Arrival 1 with race 2 brings craft kind 2; arrival 3 brings
// kind 3.
void arrive(Char& character, int arrival) {
  if (arrival == FlashArrival) return character.reveal();
  if (character.y > 10 || arrival <= PlainArrival) return;
  arriveByCraft(character, arrival == OwnCraftArrival ? character.race : arrival);
}

// Who comes back while its craft is still about to leave needs neither the old figure nor that craft.
void dropLeaving(int id) {
  const CharPtr old = MapThings::instance().findChar(id);
  if (!old || !old->boardingTransport) return;
  std::erase(MapThings::instance().chars, old);
  // The player's own craft stays, whatever id it holds.
  std::erase_if(Transport::shared().transports,
                [id](const auto& craft) { return !craft->carriesPlayer && craft->charId == id; });
}

// Reads the place that the character has by now, and puts the pet 40 above it: a character at y
// 336 has its pet at 296.
void takePet(Char& character) {
  character.pet = MapThings::instance().findPet(character.charId);
  if (!character.pet) return;
  character.pet->x = character.x;
  character.pet->y = character.y - 40;
}

// The id is read unsigned, so 0xFFFF is 65535 and means that there is no mount; the character then
// stays as it is.
void readMount(Char& character, ByteReader& in) {
  const int id = in.readUnsignedShort();
  if (id == 0xFFFF) return;
  character.mount.isAtHand = true;
  character.mount.setKind(id);
}

// The back effect is shown once the three ids are set, as it gets nothing but the character. The
// two marks come together or not at all: with fewer than two bytes left both stay unchanged.
void readDecorations(Char& character, ByteReader& in) {
  character.auraId = in.readShort();
  character.setEffectId = in.readByte();
  character.hatId = in.readShort();
  showBackEffect(character);
  if (in.available() < 2) return;
  character.redMark = in.readByte() == 1;
  character.blueMark = in.readByte() == 1;
}

// Somebody else's craft gets the character's id, and the character is marked as boarding. By that
// mark onCharRemove leaves the figure to the craft, and dropLeaving finds both if the same id
// comes back early. The player's own departure sets neither.
void leaveByCraft(Char& character, int kind, bool isOwn) {
  auto craft = std::make_shared<Transport>(character.x, character.y, character.outfit.head,
                                           character.direction, false, isOwn, kind);
  if (!isOwn) {
    craft->charId = character.charId;
    character.boardingTransport = true;
  }
  Transport::add(std::move(craft));
}

}  // namespace

// The fields have no names or lengths in the message, so the calls below must keep their order.
// The id has a statement of its own because C++ doesn't fix the order in which arguments are
// evaluated.
void onCharAdd(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readInt();
  const CharPtr character = makeChar(id, in.readInt());
  readCharInfo(*character, message);
  // This must come before the arrival: the new craft has the same id and would be thrown out
  // together with the old one.
  dropLeaving(id);
  arrive(*character, in.readByte());
  takePet(*character);
  auto& chars = MapThings::instance().chars;
  // An id that is still on the map keeps its figure in the list. The rest of the message is read
  // all the same.
  if (!MapThings::instance().findChar(id)) chars.push_back(character);
  character->transformKind = in.readByte();
  readMount(*character, in);
  character->teamFlag = in.readByte();
  character->sparkle = in.readByte() == 1;
  readDecorations(*character, in);
  WorldScreen::setHeadIcon(id, character->teamFlag);
}

void onCharRemove(Message& message) {
  const auto character = MapThings::instance().findChar(message.readInt());
  if (!character || character->boardingTransport) return;  // the craft takes it away
  if (!character->invisible) AnimEffect::atPoint(AnimId::PUFF, character->x, character->y, 1);
  std::erase(MapThings::instance().chars, character);
}

void onCharMove(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findChar(in.readInt());
  if (!character) return;
  // Read ahead of the call, or x and y could be taken from the message in the wrong order.
  const int x = in.readShort();
  character->queueServerMove(x, in.readShort(), false);
}

void onGotoPlayer(Message& message) {
  ByteReader& in = message.reader();
  for (int left = in.readByte(); left > 0; left--) {
    const auto character = MapThings::instance().findChar(in.readInt());
    // Read before the check: the values of an unknown character must be passed over too, or the
    // next entry would start in the middle of this one.
    const int x = in.readShort(), y = in.readShort(), hp = in.readInt();
    if (!character) continue;
    character->placeAt(x, y);
    character->hp = hp;
  }
}

void onChat(Message& message) {
  const auto speaker = MapThings::instance().findAnyChar(message.readInt());
  const std::string text = message.reader().readUTF();
  if (speaker) speaker->say(text);
}

void onResetPoint(Message& message) {
  ByteReader& in = message.reader();
  OwnChar& own = Char::getOwnChar();
  LogWrapper::warning(std::string("Controler RESET_POINT  ") + (own.exitRequested ? "True" : "False"));
  const int x = in.readShort(), y = in.readShort();
  own.resetPosition(x, y);
  OpenOrders::instance().leaveGate();
}

// A flash from here to there; it may bring a second character along.
void onMoveFast(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  const int x = in.readShort(), y = in.readShort();
  constexpr int vanishedFor = 10;
  character->vanishTo(x, y, vanishedFor, AnimId::PUFF);
  // Only the player's own place is reported, and not while it hangs in the air.
  if (character->isOwn && character->standsOnGround()) Char::getOwnChar().reportPlace();
  // The second id is an int of four bytes; with fewer left, nobody comes along.
  if (in.available() < 4) return;
  const auto other = MapThings::instance().findAnyChar(in.readInt());
  // If both ids name the same character, placing it here would interfere with the flash that has
  // just begun.
  if (other && other != character) other->placeAt(x, y);
}

void onShipTravel(Message& message) {
  enum Kind { Stay = 0, OwnCraft = 1, BeamOut = 2, HeavyCraft = 3 };
  const auto character = MapThings::instance().findAnyChar(message.readInt());
  const int kind = message.reader().readByte();
  if (kind == Stay || !character) return;
  // For the player the game is held as well: 50 steps for the beam, 500 for the other kinds.
  if (character->isOwn) {
    Session::instance().isHeld = true;
    WorldScreen::shared().moveHoldSteps = kind == BeamOut ? 50 : 500;
    WorldScreen::instance().center.reset();
  }
  // The character's own craft takes its kind from the race, the heavy one is kind 3 for everybody.
  // The beam has no craft and just hides the figure.
  if (kind == OwnCraft) leaveByCraft(*character, character->race, character->isOwn);
  if (kind == HeavyCraft) leaveByCraft(*character, 3, character->isOwn);
  if (kind == BeamOut) character->hide();
}

// Another map is coming: the player lets go of everything here.
void onMapChangeWait(Message&) {
  OwnChar& me = Char::getOwnChar();
  me.exitRequested = true;
  me.focus.clear();
  // The candidates belong to the map that is being left, so they go together with the focus
  // itself.
  me.focus.candidates.clear();
  me.enemyId = Char::NOBODY;
  WorldScreen::instance().resetView();
  WorldScreen::instance().center.reset();
}
