// Attacks of the characters on the map, and who is after whom.

#include <algorithm>
#include <string>
#include <utility>

#include "base/client.h"
#include "base/clock.h"
#include "dispatch/combat.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/float_texts.h"
#include "world/effects/play_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

// Bounds the lists whose length is worked out from the bytes left in the message instead of being
// sent.
constexpr size_t MOST_TARGETS = 10;

// A mob takes one byte, its index. One that isn't found still gets an entry here, which showAttack
// drops later.
void readMobs(ByteReader& in, size_t count, Targets& targets) {
  for (; count > 0; count--) targets.emplace_back(MapThings::instance().mobAt(in.readByte()));
}

// A character takes four bytes, its id, so callers divide or check the remaining length by 4.
void readChars(ByteReader& in, size_t count, Targets& targets) {
  for (; count > 0; count--) targets.emplace_back(MapThings::instance().findAnyChar(in.readInt()));
}

// Under attack, the automatic fight leaves for another zone, once.
void escapeToAnotherZone() {
  auto& world = WorldScreen::shared();
  const OwnChar& own = Char::getOwnChar();
  // The flag zoneChangeAsked is set below, so further hits don't send the request again while it
  // stands.
  if (!own.autoAttackAllowed || !own.autoAttackArmed || world.zoneChangeAsked) return;
  RequestService::instance().changeZone(-1);
  world.zoneChangeAsked = true;
}

// What the last target loses. One sees it now, or when the shot arrives.
void readPlayerHit(Message& message, Char& attacker, const CharPtr& target) {
  ByteReader& in = message.reader();
  // This part of the message is optional: nothing left, or a first byte other than 1, means that
  // no hit is told.
  if (in.available() == 0 || in.readByte() != 1) return;
  const bool deferred = in.readByte() != 0;
  const int64_t damage = message.readAmount();
  const bool kills = in.readBoolean(), critical = in.readBoolean();
  if (!target) return;
  PendingHitPtr hit = target->takeHit(damage, critical);
  // A deferred hit takes its place in the attacker's blow, and the one that waited there lands
  // now, so a quick second strike doesn't lose the first one's hit. A hit that isn't deferred
  // lands itself and leaves the blow alone.
  PendingHit::land(deferred ? std::exchange(attacker.blow, hit) : hit);
  if (kills) target->die(target->groundX, target->groundY);
}

void dropPeacefulFocus(OwnChar& me) {
  me.clearNpcFocus();
  me.focus.item.reset();
}

// The two of a duel are told of together. Whoever fights already doesn't look up when others begin one.
void lookAtDuellist(const CharPtr& fighter) {
  // In milliseconds: two messages further apart than this don't belong to the same duel.
  constexpr int together = 1000;
  struct Last {
    Weak<Char> fighter;
    int64_t time = 0;
  };
  OwnChar& me = Char::getOwnChar();
  // Each call leaves its fighter for the next one. If A is told of at 5000 and B at 5600, the call
  // for B finds A as the opponent; at 6500 it would find none.
  const Last last = std::exchange(perLogin<Last>(), {fighter, Clock::currentTimeMillis()});
  const CharPtr opponent = Clock::hasElapsed(last.time, together) ? nullptr : last.fighter.lock();
  if (fighter->isOwn) {
    // When the player's own message comes first there is nobody to look at yet. The second call
    // then finds him as the opponent and moves the focus to the other one, even from a target he
    // already has.
    if (opponent) me.focus.character = opponent;
  } else if (!me.hasAttackTarget() || (opponent && opponent->isOwn)) {
    me.focus.character = fighter;
  }
}

}  // namespace

void showAttack(Char& attacker, int skillPaint, Targets targets) {
  // This must come before front() is used: the entry locked below is dereferenced without another
  // check. If nothing remains, the aiming is skipped but the strike is still shown.
  std::erase_if(targets, [](const Weak<MapTarget>& target) { return !target; });
  if (!targets.empty()) {
    const MapTargetPtr first = targets.front().lock();
    attacker.focus.set(first);
    attacker.turnTo(first->targetX());
    attacker.hitTargets = std::move(targets);
  }
  attacker.strikeWith(GameTables::instance().skillAnimation(skillPaint));
}

// Works in two steps: the new mode is stored with the character named, then the player's focus is
// checked against everybody's mode. An id that isn't found skips the first step only.
void changeFightMode(ByteReader& in) {
  const int charId = in.readInt();
  OwnChar& me = Char::getOwnChar();
  auto& screen = WorldScreen::instance();
  if (TileMap::instance().showsDuels()) screen.statusBars.startCountdown();
  if (charId == me.charId) {
    me.fightMode = in.readByte();
    if (StatusBars::isDuel() && me.fightMode != FightMode::PEACE) screen.statusBars.startCountdown();
    dropPeacefulFocus(me);
    // The mode is already the new one here, so a mob that it no longer lets him attack loses the
    // focus.
    if (!me.canAttackMob(me.focus.mob.lock())) me.focus.mob.reset();
    if (me.isInDuel()) lookAtDuellist(Char::ownCharPtr());
  } else if (const auto other = MapThings::instance().findChar(charId)) {
    other->fightMode = in.readByte();
    if (other->isInDuel()) lookAtDuellist(other);
  }
  // Runs whoever has changed, since either side can bring about the match. One character with the
  // player's own mode, other than PEACE, is enough to take the focus off mobs, people to talk to
  // and items; a focused pet stays.
  for (const auto& other : MapThings::instance().chars) {
    if (other->fightMode == FightMode::PEACE || other->fightMode != me.fightMode) continue;
    if (me.focus.mob && !me.focus.mob->isPet) me.focus.mob.reset();
    dropPeacefulFocus(me);
    break;
  }
}

void onPlayerAttackNMobs(Message& message) {
  ByteReader& in = message.reader();
  const auto attacker = MapThings::instance().findChar(in.readInt());
  if (!attacker) return;
  const int skill = in.readUnsignedByte();
  Targets mobs;
  // No count is sent: each byte left is one mob. With 4 bytes left 4 are read, with 14 only the
  // first 10.
  readMobs(in, std::min(in.available(), MOST_TARGETS), mobs);
  showAttack(*attacker, skill, std::move(mobs));
}

void onPlayerAttackNP(Message& message) {
  ByteReader& in = message.reader();
  const auto attacker = MapThings::instance().findChar(in.readInt());
  if (!attacker) return;
  const int skill = in.readUnsignedByte();
  Targets mobs, targets;
  readMobs(in, in.checkedCount(in.readByte(), 1), mobs);
  // Only the mobs have a count; the characters fill the rest at four bytes each. With 11 bytes
  // left, 11 / 4 gives 2, and the odd 3 stay unread.
  readChars(in, std::min(in.available() / 4, MOST_TARGETS), targets);
  targets.insert(targets.end(), mobs.begin(), mobs.end());  // people first: he turns to them
  showAttack(*attacker, skill, std::move(targets));
}

void onPlayerAttackPlayers(Message& message) {
  ByteReader& in = message.reader();
  const int attackerId = in.readInt();
  // The player's own strike isn't shown again here, only its hit is read. The two bytes skipped
  // stand where the other branch reads the skill and the count.
  if (attackerId == Char::getOwnChar().charId) {
    in.readByte();
    in.readByte();
    return readPlayerHit(message, Char::getOwnChar(), MapThings::instance().findAnyChar(in.readInt()));
  }
  const auto attacker = MapThings::instance().findChar(attackerId);
  if (!attacker) return;
  // A walk still under way is finished at once, so that he strikes from where he was going. The
  // afterimage comes first, while x and y still hold the old place.
  if (attacker->moveTarget) {
    attacker->leaveAfterimage(10);
    attacker->x = attacker->moveTarget->x;
    attacker->y = attacker->moveTarget->y;
  }
  const int skill = in.readUnsignedByte();
  Targets targets;
  readChars(in, in.checkedCount(in.readByte(), 4), targets);
  if (std::ranges::count(targets, MapTargetPtr(Char::ownCharPtr())) > 0) escapeToAnotherZone();
  // Taken before the list is moved away on the next line. The cast holds because readChars puts
  // nothing but characters in, and it keeps null for one that wasn't found.
  const CharPtr last = targets.empty() ? nullptr : std::static_pointer_cast<Char>(targets.back().lock());
  showAttack(*attacker, skill, std::move(targets));
  readPlayerHit(message, *attacker, last);  // the new skill carries it
}

void onCharHpChange(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  character->hp = message.readAmount();
  const int64_t damage = message.readAmount();
  if (damage != 0) character->showHurt();
  // The last two fields may be missing: the hit then counts as not critical, and -1 stands for no
  // effect.
  const bool critical = in.available() > 0 && in.readBoolean();
  const int effectId = in.available() > 0 ? in.readByte() : -1;
  if (effectId != -1) playEffect(effectId, character->x, character->y, 3);
  // In training the health, the hurt pose and the effect are still brought up to date; only the
  // floating number is left out.
  if (character->fightMode == FightMode::TRAINING) return;
  const bool isOwn = character->isOwn;
  // Critical goes before whose hit it is, so a critical hit on the player has the same colour as
  // one on others.
  const int hitColor = critical ? TextFont::FLY_CRIT : isOwn ? TextFont::FLY_HIT : TextFont::FLY_HIT_OTHER;
  const int missColor = isOwn ? TextFont::FLY_MISS_OWN : TextFont::FLY_MISS;
  // Damage 120 gives "-120", while 0 counts as a miss and shows the word for it.
  const std::string text = damage != 0 ? "-" + std::to_string(damage) : TextTable::instance().missText;
  FloatTexts::instance().add(text, character->x, character->y - character->bodyHeight, 0, -3,
                             damage != 0 ? hitColor : missColor);
}

void onPetAttackMob(Message& message) {
  const auto owner = MapThings::instance().findAnyChar(message.readInt());
  // The mob's index is read before any check on the owner or his pet.
  const auto mob = MapThings::instance().mobAt(message.reader().readUnsignedByte());
  if (owner && owner->pet && mob) owner->pet->attackMob(mob);
}

// Another player is after this one.
void onCuuSatStart(Message& message) {
  const auto enemy = MapThings::instance().findChar(message.readInt());
  if (!enemy) return;
  OwnChar& me = Char::getOwnChar();
  // The field enemyId holds whom a character is after, so it is set on the other one here, not on
  // the player.
  enemy->enemyId = me.charId;
  me.setFocus(enemy);
  tellPlayer(enemy->name + TextTable::instance().startsKillingYou);
}

void onCuuSatTarget(Message& message) {
  OwnChar& me = Char::getOwnChar();
  // The id stays even if that character isn't found on the map.
  me.enemyId = message.readInt();
  me.setFocus(MapThings::instance().findChar(me.enemyId));
}

void onClearCuuSat(Message& message) {
  // Four bytes are room for an id. A shorter message means the player himself.
  const bool namesOne = message.reader().available() >= 4;
  const auto character = namesOne ? MapThings::instance().findChar(message.readInt()) : Char::ownCharPtr();
  if (character) character->enemyId = Char::NOBODY;
}
