// Characters die and live again.

#include "dispatch/char_death.h"

#include "dispatch/handlers.h"
#include "net/session/message.h"
#include "play/world_screen.h"
#include "world/char/own_char.h"
#include "world/map_things.h"

namespace {

void reviveAt(Char& character, ByteReader& in) {
  const int x = in.readShort(), y = in.readShort();
  // The character is placed first, so that it revives at the new position.
  character.placeAt(x, y);
  character.revive();
}

}  // namespace

void onCharDie(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findChar(in.readInt());
  if (!character) return;
  // An unused byte, read only so that the coordinates start at the right place.
  in.readByte();
  const int x = in.readShort();
  character->die(x, in.readShort());
}

void onMeDie(Message& message) {
  ByteReader& in = message.reader();
  in.readByte();
  const int x = in.readShort(), y = in.readShort();
  OwnChar& me = Char::getOwnChar();
  me.die(x, y);
  // The power is optional and takes 8 bytes. Without it, power and level stay as they were.
  if (in.available() < 8) return;
  me.power = in.readLong();
  me.updateLevel();
}

void onMeLive(Message&) {
  Char::getOwnChar().revive();
  WorldScreen::instance().endDeath();
}

void onCharReviveAt(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  reviveAt(*character, in);
  // Only the player's own revival ends the death on the world screen.
  if (character->isOwn) WorldScreen::instance().endDeath();
}

void readRevival(Char& character, Message& message) {
  const int64_t hp = message.readAmount();
  character.maxHp = message.readAmount();
  reviveAt(character, message.reader());
  // Set last, though it is read first, so that the server's amount stands whatever revive() does
  // to the life.
  character.hp = hp;
}
