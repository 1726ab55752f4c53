/*
 * Reads changes to a character's life, body and speed into its fields. The readers build on each
 * other: body and leg start with the vitals, which start with the life, so a change to an inner
 * one shifts all that use it. updateInfo finds the character itself; the others are given one.
 */
#include "dispatch/char_values.h"

#include "dispatch/char_info.h"
#include "net/anim_id.h"
#include "net/session/message.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/map_things.h"

void readSpeed(Char& character, ByteReader& in) { character.speed = in.readByte(); }

void readLife(Char& character, ByteReader& in) {
  character.hp = in.readInt();
  character.maxHp = in.readInt();
}

void readVitals(Char& character, ByteReader& in) {
  readLife(character, in);
  character.hpRegen = in.readShort();
  character.mpRegen = in.readShort();
}

void readBody(Char& character, ByteReader& in) {
  readVitals(character, in);
  character.outfit.body = in.readShort();
  // Runs after the new part is stored, so that the outfit is completed around it.
  character.outfit.completeFor(character.race);
}

void readLeg(Char& character, ByteReader& in) {
  readVitals(character, in);
  character.outfit.leg = in.readShort();
  character.outfit.completeFor(character.race);
}

void readHit(Char& character, Message& message) {
  character.hp = message.readAmount();
  const int kind = message.reader().readByte();
  if (kind == 1) {
    AnimEffect::onCharacter(AnimId::MEAL, character.self(), 5);
    AnimEffect::onCharacter(AnimId::MEAL_SPARKLE, character.self(), 4);
  }
  if (kind == 2) character.showHurt();
  // The maximum is sent only at times; otherwise the old one stays.
  if (message.reader().available() > 0) character.maxHp = message.readAmount();
}

void updateInfo(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findChar(in.readInt());
  if (!character) return;
  character->joinClan(in.readInt());
  readCharInfo(*character, message);
  // The tail takes 5 bytes: aura 2, set effect 1, hat 2. A shorter rest is ignored as a whole.
  if (in.available() < 5) return;
  character->auraId = in.readShort();
  character->setEffectId = in.readByte();
  character->hatId = in.readShort();
  showBackEffect(*character);
}
