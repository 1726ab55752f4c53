// Mobs live, fight and die as the server says.

#include <cstdlib>
#include <string>

#include "dispatch/handlers.h"
#include "dispatch/map_mobs.h"
#include "graphics/text_font.h"
#include "net/anim_id.h"
#include "net/session/message.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"
#include "world/effects/play_effect.h"
#include "world/item/ground_item.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

// The byte is the mob's place in the map's list, unsigned so that places above 127 work. The
// result may be null, so each caller either checks it or passes it on to code that does.
MobPtr readMob(ByteReader& in) { return MapThings::instance().mobAt(in.readUnsignedByte()); }

// One body for the messages that carry a mob and a yes or no; the caller picks the field through a
// pointer to member.
void setFlag(Message& message, bool Mob::*flag) {
  const auto mob = readMob(message.reader());
  const bool value = message.reader().readBoolean();
  if (mob) (*mob).*flag = value;
}

// Starts at the top of the body: with y 300 and a height of 40 the text appears at 260.
void addTextOver(const Mob& mob, const std::string& text, int color) {
  FloatTexts::instance().add(text, mob.x, mob.y - mob.bodyHeight, 0, -2, color);
}

// Sets the HP and the bar together, so that the bar doesn't go on showing the old value.
void changeHp(Mob& mob, int64_t hp) {
  mob.hp = hp;
  mob.updateHpBar();
}

// What a mob leaves falls down where it died. Right beside the player it takes the focus from people.
void dropItem(const Mob& mob, ByteReader& in, bool hasOwner) {
  // Declarators are evaluated from left to right, so these four reads keep the order of the
  // message even in one statement.
  const int mapItemId = in.readShort(), templateId = in.readShort(), toX = in.readShort(),
            toY = in.readShort();
  auto item = GroundItem::makeDropped(mapItemId, templateId, mob.x, mob.y, toX, toY);
  // The owner's id is in the message just when a mob has died. Reading it for a mob that turned
  // into an item would take bytes that aren't meant for it.
  if (hasOwner) item->ownerId = in.readInt();
  MapThings::instance().items.push_back(std::move(item));
  OwnChar& me = Char::getOwnChar();
  // The height is measured from the mob, the width from where the item lands. An item landing 20
  // to the side of the player clears the focus, one landing 30 away doesn't.
  if (std::abs(mob.y - me.y) <= 23 && std::abs(toX - me.x) <= 23) me.focus.character.reset();
}

// A miss sends the mob home.
void addDamageText(Mob& mob, int64_t damage) {
  if (damage != 0) return addTextOver(mob, "-" + std::to_string(damage), TextFont::FLY_HIT_OTHER);
  mob.x = mob.spawnX;
  mob.y = mob.spawnY;
  addTextOver(mob, TextTable::instance().missText, TextFont::FLY_MISS);
}

}  // namespace

// takeHit books the loss on the target and returns the part that is still to be seen. That part
// has one owner and is moved on: to the mob, which brings it with its blow, or straight to its
// landing if mob is null.
void strikeAsMob(const MobPtr& mob, Char& target, int64_t damage) {
  PendingHitPtr hit = target.takeHit(damage, false, true);
  mob ? mob->attackChar(std::move(hit)) : PendingHit::land(std::move(hit));
}

// With 80 HP and damage 20 the bar goes to 80 and "-20" rises. The hp given is what is left, so
// the damage isn't subtracted here.
void showMobHit(Mob& mob, int64_t hp, int64_t damage) {
  changeHp(mob, hp);
  addDamageText(mob, damage);
}

void onMobLive(Message& message) {
  const auto mob = readMob(message.reader());
  // A mob that is alive already keeps its HP and its place.
  if (!mob || mob->isAlive()) return;
  message.reader().readByte();
  // Read ahead of the call, because the amount follows it in the message and arguments have no
  // fixed order.
  const int eliteLevel = message.reader().readByte();
  mob->respawn(eliteLevel, message.readAmount());
}

void onMobDie(Message& message) {
  ByteReader& in = message.reader();
  const auto mob = readMob(in);
  if (!mob || mob->state == MobState::Gone) return;
  mob->die();
  const int64_t damage = message.readAmount();
  const bool critical = in.readBoolean();
  addTextOver(*mob, "-" + std::to_string(damage), critical ? TextFont::FLY_CRIT : TextFont::FLY_HIT_OTHER);
  // Twelve bytes is one item: four shorts and the owner's int.
  for (size_t left = in.checkedCount(in.readByte(), 12); left > 0; left--) dropItem(*mob, in, true);
}

void onMobAttackMe(Message& message) {
  const auto mob = readMob(message.reader());
  const int64_t damage = message.readAmount();
  // The loss of MP is optional: an int if four bytes are left, otherwise 0.
  const int mpLoss = message.reader().available() >= 4 ? message.readInt() : 0;
  OwnChar& me = Char::getOwnChar();
  me.loseMp(mpLoss);
  // The mob may be null here; the player is hit all the same.
  strikeAsMob(mob, me, damage);
}

void onMobAttackChar(Message& message) {
  const auto mob = readMob(message.reader());
  const auto target = MapThings::instance().findChar(message.readInt());
  if (!target) return;
  // The message tells the HP that is left, not the damage: with 500 before and 420 in the message
  // the blow is 80. It must be worked out before strikeAsMob lowers the target's HP.
  const int64_t damage = target->hp - message.readAmount();
  if (message.reader().available() >= 4) target->mp = message.readInt();
  strikeAsMob(mob, *target, damage);
}

// The HP changes in each case, the rest depends on the damage. 1 shows nothing, more makes the mob
// flinch, and 0 without a critical mark is a miss. A message that ends before the effect id shows
// no number.
void onMobHp(Message& message) {
  ByteReader& in = message.reader();
  const auto mob = readMob(in);
  if (!mob) return;
  changeHp(*mob, message.readAmount());
  const int64_t damage = message.readAmount();
  if (damage == 1) return;  // a change that nobody is to see
  if (damage > 1) mob->startHurt();
  const bool critical = in.available() > 0 && in.readBoolean();
  if (in.available() == 0) return;
  const int effectId = in.readByte();
  // Comes before the text, since a miss moves the mob home and the effect belongs where it stood.
  if (effectId != -1) playEffect(effectId, mob->x, mob->y, 3);
  if (critical) return addTextOver(*mob, "-" + std::to_string(damage), TextFont::FLY_CRIT);
  if (damage >= 0) addDamageText(*mob, damage);
}

// Shows the miss but leaves the mob where it is, unlike a damage of 0 in onMobHp.
void onMobMiss(Message& message) {
  const auto mob = readMob(message.reader());
  if (!mob) return;
  changeHp(*mob, message.readInt());
  addTextOver(*mob, TextTable::instance().missText, TextFont::FLY_MISS);
}

void onMobToItem(Message& message) {
  const auto mob = readMob(message.reader());
  if (!mob || mob->state == MobState::Gone) return;
  // Marks it as gone without die(), so there is a puff and no death; a later onMobDie for it is
  // ignored.
  mob->state = MobState::Gone;
  AnimEffect::atPoint(AnimId::PUFF, mob->x, mob->y, 1);
  dropItem(*mob, message.reader(), false);
}

// The two holds are separate fields, so the end of one doesn't lift the other.
void onMobHold(Message& message) { setFlag(message, &Mob::rooted); }
void onMobHold2(Message& message) { setFlag(message, &Mob::rootedB); }

void onMobFreeze(Message& message) {
  const auto mob = readMob(message.reader());
  const bool frozen = message.reader().readBoolean();
  if (!mob) return;
  mob->frozen = frozen;
  // The effect belongs to the end of the freezing; its beginning sets just the flag.
  if (!frozen) AnimEffect::atPoint(AnimId::THAW, mob->x, mob->y - 9, 1);
}

void onMobMaxHp(Message& message) {
  const auto mob = readMob(message.reader());
  const int maxHp = message.readInt();
  if (mob) mob->maxHp = maxHp;
}

void onMobBossLevel(Message& message) {
  const auto mob = readMob(message.reader());
  const int level = message.reader().readByte();
  if (mob) mob->setEliteLevel(level);
}

// A mob that looks like something else for a while.
void onMobImage(Message& message) {
  ByteReader& in = message.reader();
  // The kind comes before the mob, unlike in the other messages here. Kind 1 is followed by the
  // number of the disguise, kind 0 ends it, and others are left unread.
  const int kind = in.readByte();
  if (kind != 0 && kind != 1) return;
  const auto mob = readMob(in);
  if (!mob) return;
  if (kind == 1) return mob->setDisguise(in.readShort());
  mob->clearDisguise();
}
