/*
 * Reads the record that describes a character and keeps the effect of its back part in step with
 * the outfit. The fields are stored as they are read, in the order of the message. Race and class
 * are checked on the way and throw when they are unknown, so the rest of the record is then left
 * unread. Showing the back effect is a separate call, which needs outfit.back to be set already.
 */
#include "dispatch/char_info.h"

#include "base/bad_input.h"
#include "net/session/message.h"
#include "world/char/char.h"
#include "world/char/char_effect.h"
#include "world/effects/effect_instance.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"

namespace {

constexpr int FIRST_BACK_EFFECT = 201, LAST_BACK_EFFECT = 254;

bool hidesFromFocus(const CharEffectTemplate& effect) {
  return effect.type == CharEffectTemplate::HIDDEN || effect.type == CharEffectTemplate::HIDDEN_REFILL;
}

void readEffects(Char& character, ByteReader& in) {
  // The list in the record replaces the old one, so bonuses that have ended vanish.
  character.timedBonuses.clear();
  const int count = in.readByte();
  for (int i = 0; i < count; i++) {
    const int id = in.readByte(), start = in.readInt(), millis = in.readInt(), param = in.readShort();
    character.timedBonuses.emplace_back(id, start, millis, param);
    // Only ever switches the flag on: readCharInfo has set it from the record before, and an
    // effect may hide a character whom the record shows.
    if (hidesFromFocus(*character.timedBonuses.back().tmpl)) character.invisible = true;
  }
}

}  // namespace

int readRace(ByteReader& in) {
  const int race = in.readByte();
  if (race < 0 || race > 2) throw BadInput("an unknown race");
  return race;
}

// The reference points into the table of classes, so keep a copy of the pointer if the table may
// change.
const std::shared_ptr<CharClass>& charClassAt(int index) {
  const auto& classes = GameTables::instance().charClasses;
  if (index < 0 || static_cast<size_t>(index) >= classes.size()) throw BadInput("an unknown class");
  return classes[index];
}

void readCharInfo(Char& character, Message& message) {
  ByteReader& in = message.reader();
  character.levelIndex = in.readByte();
  character.invisible = in.readBoolean();
  character.fightMode = in.readByte();
  character.charClass = charClassAt(in.readByte());
  character.race = readRace(in);
  character.outfit.head = in.readShort();
  character.takeName(in.readUTF());
  character.hp = character.shownHp.value = message.readAmount();
  if (character.hp == 0) character.state = CharState::Dead;
  character.maxHp = message.readAmount();
  if (character.y >= TileMap::instance().pixelHeight - 100) character.risingOut = true;
  character.outfit.body = in.readShort();
  character.outfit.leg = in.readShort();
  character.outfit.back = in.readUnsignedByte();
  character.hasShadow = true;
  in.readByte();
  // Waits until race, head, body, leg and back are all read, since it works on the whole outfit.
  character.outfit.completeFor(character.race);
  character.groundX = in.readShort();
  character.groundY = in.readShort();
  character.placeAt(character.groundX, character.groundY);
  character.hpRegen = in.readShort();
  character.mpRegen = in.readShort();
  readEffects(character, in);
}

void dropBackEffect(Char& character) {
  // Tries all 54 ids, because outfit.back may hold the new part by now and no longer tells which
  // effect was shown.
  for (int id = FIRST_BACK_EFFECT; id <= LAST_BACK_EFFECT; id++) character.removeBodyEffect(0, id);
}

void showBackEffect(Char& character) {
  dropBackEffect(character);
  // The old effect is gone by now, so a part outside 201 to 254, such as 200, leaves the character
  // without one.
  if (character.outfit.back < FIRST_BACK_EFFECT || character.outfit.back > LAST_BACK_EFFECT) return;
  auto effect = std::make_shared<EffectInstance>(character.outfit.back, character.self(), 2, -1, 10, 1);
  effect->mode = 5;
  character.addBodyEffect(effect);
}
