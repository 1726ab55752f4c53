// What skills and events do to characters: holds, auras, jumps, fusions, transformations, effects on them.

#include "base/process.h"
#include "dispatch/char_info.h"
#include "dispatch/handlers.h"
#include "net/hold_order.h"
#include "net/session/message.h"
#include "ui/game_canvas.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

void tieUp(const MapTargetPtr& target, int holderId) {
  const auto holder = MapThings::instance().findAnyChar(holderId);
  // The target or the holder may have left the map; a rope needs both.
  if (target && holder) holder->tieUp(target);
}

void switchState(Char& character, int state, bool isOn) {
  // Only the release is handled here. The start needs a holder, so changeCharState and
  // changeMobState send it to tieUp.
  if (state == HoldOrder::TIED && !isOn) {
    character.isTied = false;
    character.rope.reset();
  }
  if (state == HoldOrder::SHIELDED && isOn) character.isShielded = true;
  // The end goes through endShield() and not just the flag, unlike the plain states below.
  if (state == HoldOrder::SHIELDED && !isOn) character.endShield();
  if (state == HoldOrder::FLASHING) character.flashOnce = isOn;
  if (state == HoldOrder::DAZED) character.isDazed = isOn;
  if (state == HoldOrder::ASLEEP) character.isAsleep = isOn;
  // Only the player's own character is blocked; for others this state is ignored.
  if (state == HoldOrder::BLOCKED && character.isOwn) character.isBlocked = isOn;
}

void changeCharState(int order, ByteReader& in) {
  if (order == HoldOrder::END_ALL) {
    if (const auto freed = MapThings::instance().findAnyChar(in.readInt())) freed->endAllStatus();
  }
  const int state = in.readUnsignedByte();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  // Tying is the one start with a further field, the id of the holder. It is read only here, as
  // other messages don't have it.
  if (state == HoldOrder::TIED && order == HoldOrder::START) return tieUp(character, in.readInt());
  // Every order other than START switches the state off.
  if (character) switchState(*character, state, order == HoldOrder::START);
}

void changeMobState(bool starts, ByteReader& in) {
  const int state = in.readUnsignedByte();
  // Mobs are named by a byte, their index on the map, where characters have an int id.
  const auto mob = MapThings::instance().mobAt(in.readByte());
  if (!mob) return;
  if (state == HoldOrder::TIED && starts) return tieUp(mob, in.readInt());
  // Only the release is left here, as a start has returned above.
  if (state == HoldOrder::TIED) mob->isTied = false;
  if (state == HoldOrder::DAZED) mob->isDazed = starts;
  if (state == HoldOrder::ASLEEP) mob->isAsleep = starts;
}

void addBodyEffect(const CharPtr& character, ByteReader& in) {
  const int id = in.readShort(), layer = in.readByte(), loops = in.readByte(), hold = in.readShort();
  const int alwaysShown = in.readByte();
  // The offsets are optional, each on its own: a message with one byte left sets dx and leaves dy
  // at 0.
  const int dx = in.available() > 0 ? in.readByte() : 0, dy = in.available() > 0 ? in.readByte() : 0;
  // Body effects are left out altogether in low graphics and in simple mode.
  if (!character || GameCanvas::instance().lowGraphic || MachineSettings::instance().simpleMode) return;
  character->addBodyEffect(
      std::make_shared<EffectInstance>(id, character, layer, loops, hold, alwaysShown, dx, dy));
}

}  // namespace

void onSkillHold(Message& message) {
  ByteReader& in = message.reader();
  // The target tells which form the rest of the message has, so both bytes must be read before
  // either handler is called.
  const int order = in.readByte(), target = in.readByte();
  if (target == HoldOrder::ON_CHARACTER) changeCharState(order, in);
  if (target == HoldOrder::ON_MOB) changeMobState(order == HoldOrder::START, in);
}

void onCharTimedEffect(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  // Comes before the null check because addBodyEffect makes that check itself.
  if (kind == 0) return addBodyEffect(character, in);
  if (!character) return;
  if (kind == 1) character->removeBodyEffect(0, in.readShort());
  if (kind == 2) character->removeBodyEffect(-1, 0);
}

void onCharScale(Message& message) {
  const auto character = MapThings::instance().findChar(message.readInt());
  if (character) character->barPercent = message.reader().readByte();
}

void onCharJumpTo(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  // Everything is read before the character is looked at, so the reads stay in the order of the
  // message.
  const int x = in.readShort(), y = in.readShort();
  const bool byItself = in.readByte() == 1;
  if (character) character->jumpAsTold(x, y, byItself);
}

void onFusion(Message& message) {
  const int kind = message.reader().readByte();
  const auto character = MapThings::instance().findAnyChar(message.readInt());
  if (character) character->startFusion(kind);
}

void onTransform(Message& message) {
  ByteReader& in = message.reader();
  // The form that ends a transformation stops after the id; the parts and the kind follow only
  // when one starts. Hence the early return before they are read.
  const bool ends = in.readByte() == -1;
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (ends) {
    if (!character) return;
    // Undoes what the start below has set. The outfit isn't put back here.
    character->noBlink = false;
    character->transformKind = 0;
    return;
  }
  const int head = in.readShort(), body = in.readShort(), leg = in.readShort(), kind = in.readByte();
  if (!character) return;
  character->transformPose = false;
  character->transformKind = kind;
  // Stays on for as long as the transformation lasts; the ending above clears it.
  character->noBlink = true;
  character->outfit.change({head, body, leg, -1});
}

void onCharBackPart(Message& message) {
  const auto character = MapThings::instance().findAnyChar(message.readInt());
  const int backItem = message.reader().readUnsignedByte();
  if (!character) return;
  // Stored first, because showBackEffect reads the part from the outfit to choose the effect.
  character->outfit.back = backItem;
  showBackEffect(*character);
}

void onCharClanId(Message& message) {
  const auto character = MapThings::instance().findAnyChar(message.readInt());
  const int clanId = message.readInt();
  if (!character) return;
  // The player's own clan is a full record, so only its id is changed, and without a clan nothing
  // happens. Others just join by id.
  if (character->isOwn) {
    if (const auto& clan = Char::getOwnChar().clan) clan->id = clanId;
    return;
  }
  character->joinClan(clanId);
}

// An effect at a place of the map. What the server leaves out is 0, and it plays without end.
void onMapEffect(Message& message) {
  ByteReader& in = message.reader();
  // Reads a byte if one is left. Once the message runs out, this and each later field take their
  // default.
  const auto byte = [&] { return in.available() >= 1 ? in.readByte() : 0; };
  // Needs two bytes, so a single one left over counts as missing too.
  const auto number = [&](int missing) { return in.available() >= 2 ? in.readShort() : missing; };
  // Bytes are signed when read, so the cast brings the id back to 0 to 255: -56 becomes 200.
  const int loops = byte(), layer = byte(), id = static_cast<uint8_t>(byte());
  // A message of only three bytes gives x 0, y 0 and hold -1; the hold is the one field whose
  // default isn't 0.
  const int x = number(0), y = number(0), hold = number(-1);
  EffectList::instance().add(std::make_shared<EffectInstance>(id, x, y, layer, loops, hold));
}
