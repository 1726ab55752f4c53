// The player's own numbers: health, stats, money.

#include "dispatch/own_values.h"

#include <array>
#include <string>

#include "dispatch/handlers.h"
#include "graphics/text_font.h"
#include "net/anim_id.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/companion_pet.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"
#include "world/shots/projectile.h"

namespace {

// These are compared with the companion's imageId, so each kind of gain gets a reaction from one
// companion only.
constexpr int HEALING_COMPANION = 5003, ENERGY_COMPANION = 5001, POWER_COMPANION = 5002;
constexpr int COMPANION_SHOT = 29;

// Gives "+5" for 5, "-5" for -5 and "0" for 0, as to_string brings the minus by itself.
std::string signedText(int64_t value) { return (value > 0 ? "+" : "") + std::to_string(value); }

// The small creature at the player's side shares in it.
void shootFromCompanion(int companionId) {
  const auto& companion = Char::getOwnChar().companionPet;
  if (!companion || companion->imageId != companionId) return;
  // The shot starts 10 to the side the companion faces: from shownX 200 at 210 if facing is 1,
  // otherwise at 190.
  const int side = companion->facing == 1 ? 10 : -10;
  Projectile::launch(companion->shownX + side, companion->shownY + 10, Char::ownCharPtr(), COMPANION_SHOT);
}

// The optional tail of the player's points. Its defaults, all zero and false, stand for a message
// without one.
struct ExtendedStats {
  std::array<int, 7> percents{};
  std::array<bool, 4> abilities{};
  bool present = false;
};

ExtendedStats readExtendedStats(ByteReader& in) {
  ExtendedStats stats;
  // Seven ints and four flags make 7 * 4 + 4 = 32 bytes. With fewer left, nothing is read and
  // present stays false.
  if (in.available() < 7 * 4 + 4) return stats;
  for (int& percent : stats.percents) percent = in.readInt();
  for (bool& ability : stats.abilities) ability = in.readBoolean();
  stats.present = true;
  return stats;
}

// Runs for a message without the tail as well. The zeros then overwrite what an earlier message
// had set, so no old bonus lingers. The indexes follow the order in the message.
void applyExtendedStats(OwnChar& me, const ExtendedStats& stats) {
  const auto& p = stats.percents;
  me.damageCut = p[0];
  me.damageReflect = p[1];
  me.dodge = p[2];
  me.hpDrain = p[3];
  me.mpDrain = p[4];
  me.stunCutPercent = p[5];
  me.stunCutSeconds = p[6];
  me.hasStunImmunity = stats.abilities[0];
  me.hasChillImmunity = stats.abilities[1];
  me.hasInvisibility = stats.abilities[2];
  me.hasTeleport = stats.abilities[3];
  me.extendedStats = stats.present;
}

}  // namespace

// The y axis points down, so both heights are subtracted: with y 300, a body height of 40 and a
// lift of 20 the text starts at 240.
void showChange(const std::string& text, int lift, int direction, int color) {
  const OwnChar& me = Char::getOwnChar();
  FloatTexts::instance().add(text, me.x, me.y - me.bodyHeight - lift, 0, direction, color);
}

void flashCompanion(int companionId) {
  const OwnChar& me = Char::getOwnChar();
  const auto& companion = me.companionPet;
  if (!companion || companion->imageId != companionId) return;
  AnimEffect::atPoint(AnimId::COMPANION_FLASH, companion->shownX, companion->shownY, 1);
  AnimEffect::atPoint(AnimId::COMPANION_FLASH, me.x, me.y, 1);
}

void readOwnHp(Message& message) {
  OwnChar& me = Char::getOwnChar();
  // The change is taken against the old value, so it must be worked out before me.hp is
  // overwritten.
  const int64_t hp = message.readAmount(), change = hp - me.hp;
  me.hp = hp;
  // A loss always shows, for instance 100 to 80 as "-20". A gain stays silent in TRAINING, and an
  // unchanged value shows nothing.
  if (change < 0 || (change > 0 && me.fightMode != FightMode::TRAINING)) {
    showChange(signedText(change) + " " + TextTable::instance().hpWord, 20, -1, TextFont::FLY_HP);
  }
  if (change > 0 && me.fightMode != FightMode::TRAINING) {
    SoundCues::instance().cueHpUp();
    shootFromCompanion(HEALING_COMPANION);
  }
  // Set even if no text has appeared, so that the shown value follows each message.
  me.shownHp.value = me.seenHp();
}

void readOwnMp(Message& message) {
  OwnChar& me = Char::getOwnChar();
  // While the player is down the message changes nothing, and its amount stays unread. A caller
  // that wants to read something behind it has to allow for that.
  if (me.isDown()) return;
  const int64_t mp = message.readAmount(), change = mp - me.mp;
  me.mp = mp;
  if (change != 0)
    showChange(signedText(change) + " " + TextTable::instance().kiWord, 23, -2, TextFont::FLY_MP);
  if (change > 0) {
    SoundCues::instance().cueHpUp();
    shootFromCompanion(ENERGY_COMPANION);
  }
  me.shownMp.value = mp;
}

void onPlayerPoints(Message& message) {
  ByteReader& in = message.reader();
  OwnChar& me = Char::getOwnChar();
  // The order of these pointers is the order of the amounts in the message.
  for (int64_t* amount : {&me.baseHp, &me.baseMp, &me.baseDamage, &me.maxHp, &me.maxMp, &me.hp, &me.mp}) {
    *amount = message.readAmount();
  }
  const int speed = in.readByte();
  // A speed that has been chosen wins over the server's. The byte is read in either case, or the
  // fields after it would shift.
  me.speed = me.chosenSpeed.value_or(speed);
  for (int& gain : me.upgradeCounters) gain = in.readByte();
  me.damage = message.readAmount();
  me.defense = in.readInt();
  me.critical = in.readByte();
  me.potential = in.readLong();
  me.upgradeFactor = in.readShort();
  me.baseDefense = in.readShort();
  me.baseCritical = in.readByte();
  // Must stay the last read, because the tail is recognised by how many bytes are left.
  applyExtendedStats(me, readExtendedStats(in));
}

void onMeGainPower(Message& message) {
  const int kind = message.reader().readByte();
  const int64_t value = message.readAmount();
  OwnChar& me = Char::getOwnChar();
  // Kind 0 adds to the power, kind 1 to the potential and kind 2 to both. The level is brought up
  // to date afterwards, from the new values.
  if (kind == 0 || kind == 2) me.power += value;
  if (kind == 1 || kind == 2) me.potential += value;
  me.updateLevel();
  // In a duel the gain still counts, but neither text nor flash appears.
  if (me.fightMode == FightMode::DUEL) return;
  showChange(signedText(value), 0, -4, TextFont::FLY_GEM);
  if (value >= 1) flashCompanion(POWER_COMPANION);
}

// Only shows the text. The purse isn't touched, unlike in the two functions below.
void onMeBonusGold(Message& message) {
  showChange(signedText(message.readInt()), 10, -2, TextFont::FLY_GOLD);
}

// The plus sign is fixed here, so 0 shows as "+0". onMeGoldChange does the same sum but takes the
// sign from the value, so -50 shows as "-50".
void onMeGainGold(Message& message) {
  const int value = message.readInt();
  OwnChar& me = Char::getOwnChar();
  me.purse.gold = me.purse.gold + value;
  showChange("+" + std::to_string(value), 10, -2, TextFont::FLY_GOLD);
}

void onMeGoldChange(Message& message) {
  const int value = message.readInt();
  OwnChar& me = Char::getOwnChar();
  me.purse.gold = me.purse.gold + value;
  showChange(signedText(value), 10, -2, TextFont::FLY_GOLD);
}

void onLevelCaptions(Message& message) {
  ByteReader& in = message.reader();
  std::vector<std::string> names(in.checkedCount(in.readByte(), 2));
  for (auto& name : names) name = in.readUTF();
  Char::getOwnChar().levelNames = std::move(names);
  // The captions also count as the answer to the question that OpenOrders keeps track of, so this
  // call is needed even if the names are the same as before.
  OpenOrders::instance().questionAnswered();
}

void onActivityPoints(Message& message) { Char::getOwnChar().secondPotential = message.readInt(); }

void onMaxStamina(Message& message) { Char::getOwnChar().staminaMax = message.reader().readShort(); }

void onStamina(Message& message) { Char::getOwnChar().stamina = message.reader().readShort(); }

void onMyRank(Message& message) { Char::getOwnChar().topRank = message.readInt(); }

void onMyProgressBar(Message& message) {
  ByteReader& in = message.reader();
  const std::string text = in.readUTF();
  const int value = in.readShort(), limit = in.readShort(), seconds = in.readShort();
  Char::getOwnChar().startCountdown(text, value, limit, seconds);
}

// The shop's answer: what the player has left.
void onShopItem(Message& message) {
  ByteReader& in = message.reader();
  const int64_t gold = in.readLong();
  const int gems = in.readInt(), boundGems = in.readInt();
  OwnChar& me = Char::getOwnChar();
  // These are totals that replace the old ones, while onMeGainGold and onMeGoldChange add a
  // difference.
  me.purse.gold = gold;
  me.purse.gems = gems;
  me.purse.boundGems = boundGems;
  GameCanvas::instance().endWait();
}
