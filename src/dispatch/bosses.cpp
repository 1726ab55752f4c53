// Bosses whose every move comes from the server.

#include <memory>

#include "dispatch/handlers.h"
#include "net/session/message.h"
#include "play/world_screen.h"
#include "world/char/char.h"
#include "world/map_things.h"
#include "world/mob/big_mob.h"
#include "world/mob/effect_boss.h"
#include "world/mob/projectile_boss.h"
#include "world/mob/walking_boss.h"
#include "world/npc/gorvo.h"

namespace {

// Whom a boss strikes, and how hard. Who isn't on the map is left out.
std::vector<PendingHitPtr> readHits(ByteReader& in) {
  // Each target takes 8 bytes, an int for the id and an int for the damage; the count is checked
  // against that before the list is made.
  std::vector<std::pair<CharPtr, int>> targets(in.checkedCount(in.readByte(), 8));
  for (auto& [target, damage] : targets) {
    target = MapThings::instance().findAnyChar(in.readInt());
    damage = in.readInt();
  }
  // Hits are dealt only after the whole list has been read, so a message cut short fails before
  // anybody is struck.
  std::vector<PendingHitPtr> hits;
  for (const auto& [target, damage] : targets)
    if (target) hits.push_back(target->takeHit(damage));
  return hits;
}

void actProjectileBoss(int action, ByteReader& in) {
  const auto boss = Mob::findProjectileBoss();
  if (!boss) return;
  // This action has no list of targets, so it must leave before readHits takes bytes that aren't
  // there.
  if (action == 6) return boss->hideFarAway();
  boss->startStrike(readHits(in), action);
}

void actWalkingBoss(int action, ByteReader& in) {
  const auto boss = Mob::findWalkingBoss();
  if (!boss) return;
  if (action == 7) return boss->hideFarAway();
  // Walking brings only an x, no targets. Every action that gets past this line is read as a
  // strike with a list of hits.
  if (action == 5) return boss->walkToX(in.readShort());
  boss->startStrike(readHits(in), action);
}

void actBigMob(int action, ByteReader& in) {
  // The index of the mob comes before the fields of each action, so it is read first whatever the
  // action is.
  const auto mob = Mob::bigMobAt(in.readByte());
  if (!mob) return;
  if (action == 10 || action == 21) {
    const int x = in.readShort(), y = in.readShort();
    return action == 10 ? mob->moveTo(x, y) : mob->setHomeAndWait(x, y);
  }
  if (action >= 11 && action <= 20) {
    // The hits go into a variable first because one more byte follows them; as two arguments of
    // one call they could be read in either order.
    std::vector<PendingHitPtr> hits = readHits(in);
    // Actions 11 to 20 become strikes 1 to 10, so 13 starts strike 3.
    return mob->startStrike(std::move(hits), action - 10, in.readByte());
  }
  if (action == 23) mob->markGone();
}

}  // namespace

void onBossAAction(Message& message) {
  const auto boss = Mob::findEffectBoss();
  if (!boss) return;
  ByteReader& in = message.reader();
  const int action = in.readByte();
  switch (action) {
    case EffectBoss::Ranged:
    case EffectBoss::Dash:
    case EffectBoss::Slam:
    case EffectBoss::AtOnce:
      return boss->startStrike(readHits(in), action);
    case 3: {
      // x gets its own statement so that it is read before y; the order of arguments isn't fixed.
      const int x = in.readShort();
      return boss->dropFromSky(x, in.readShort());
    }
    case 5:
      boss->altSequences = true;
      boss->state = MobState::Stand;
      return;
    case 6:
      boss->loadSecondBody();
      boss->x = in.readShort();
      boss->y = in.readShort();
      return;
    case EffectBoss::HoldPose:
      // The pose brings no targets, so the strike starts with an empty list and nothing more is
      // read.
      return boss->startStrike({}, action);
    case 8: {
      const int x = in.readShort();
      return boss->moveTo(x, in.readShort());
    }
    case 9:
      return boss->hideFarAway();
  }
}

void onBossBcAction(Message& message) {
  ByteReader& in = message.reader();
  const int action = in.readByte();
  // The ranges don't overlap, so at most one of the three handlers reads from the message: 0 to 2
  // and 6, 3 to 5 and 7, or 10 to 29. Other actions do nothing.
  if (action == 6 || (action >= 0 && action <= 2)) actProjectileBoss(action, in);
  if (action == 7 || (action >= 3 && action <= 5)) actWalkingBoss(action, in);
  if (action >= 10 && action <= 29) actBigMob(action, in);
}

void onSpecialCharAttack(Message& message) {
  ByteReader& in = message.reader();
  // The id may belong to an ordinary character or to nobody; the cast gives null in both cases.
  const auto gorvo = std::dynamic_pointer_cast<Gorvo>(MapThings::instance().findChar(in.readInt()));
  if (!gorvo) return;
  const int phase = in.readByte(), x = in.readShort();
  in.readShort();  // its height: the wave runs along the ground
  gorvo->startAttack(phase, x, readHits(in));
}

// Whom that boss has caught in its bubble, and how its gauge stands.
void onSpecialCharState(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  // The gauge belongs to no character, so this kind has no id and must be handled before one is
  // read.
  if (kind == 3) {
    WorldScreen::shared().gorvoGauge = in.readByte();
    return;
  }
  if (kind < 0 || kind > 3) return;
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  if (kind == 2) {
    const auto gorvo = std::dynamic_pointer_cast<Gorvo>(character);
    return gorvo ? gorvo->startCapture(in.readInt()) : void();
  }
  // Only a capture brings a place, and the character is moved there before being marked as
  // captured.
  if (kind == 1) {
    const int x = in.readShort(), y = in.readShort();
    character->placeAt(x, y);
  }
  // Kinds 0 and 1 get here: 1 catches, 0 lets go.
  character->captured = kind == 1;
  if (!character->captured) Gorvo::release(*character);
}
