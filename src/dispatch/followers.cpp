// Those who follow a character: its disciple and its partner, its fighting pet, and a creature that only
// glides along.

#include <map>
#include <string>

#include "base/guarded.h"
#include "dispatch/combat.h"
#include "dispatch/handlers.h"
#include "dispatch/map_mobs.h"
#include "dispatch/read_items.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "world/char/companion_pet.h"
#include "world/char/own_char.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

namespace {

// A place for a skill that the follower hasn't got yet, with the text that tells how to get it.
struct LockedSkills {
  // Followers keep bare pointers to these skills. A std::map never moves its entries when others
  // are added, so the pointers stay good; a vector's wouldn't.
  std::map<std::string, Skill> byText;
};

// An id of -1 is followed by a text instead of a skill. Places with the same text share one entry,
// so reading a sheet again doesn't pile up new ones.
Skill* readFollowerSkill(ByteReader& in) {
  const int id = in.readShort();
  if (id != -1) return SkillTable::find(id);
  const std::string text = in.readUTF();
  Skill& locked = perClient<LockedSkills>().byText[text];
  locked.moreInfo = text;
  return &locked;
}

void readFollowerSheet(Char& follower, Message& message) {
  ByteReader& in = message.reader();
  // Read into a variable of its own: C++ doesn't fix the order in which arguments are evaluated,
  // and the head must come off the stream before the items.
  const int head = in.readShort();
  follower.wear(head, readItems(in, in.readUnsignedByte()));
  // The order of this list is the order in the message.
  for (int64_t* amount : {&follower.hp, &follower.maxHp, &follower.mp, &follower.maxMp, &follower.damage}) {
    *amount = message.readAmount();
  }
  follower.name = in.readUTF();
  follower.powerTitle = in.readUTF();
  follower.power = in.readLong();
  follower.potential = in.readLong();
  follower.followerState = in.readByte();
  follower.stamina = in.readShort();
  follower.staminaMax = in.readShort();
  follower.critical = in.readByte();
  follower.defense = in.readShort();
  // Two bytes are the least for a skill, its short id.
  follower.skills.resize(in.checkedCount(in.readByte(), 2));
  for (Skill*& skill : follower.skills) skill = readFollowerSkill(in);
}

void readBaseStats(Char& follower, Message& message) {
  follower.baseHp = message.readAmount();
  follower.baseMp = message.readAmount();
  follower.baseDamage = message.readAmount();
  follower.baseDefense = message.readInt();
  follower.baseCritical = message.readInt();
}

// The automation looks at the sheets, too, and some orders change them.
void openIfAsked(RequestCommand request, PanelScreen::Type page) {
  // The sheet has been stored by the time this is asked, so one that comes without an open order
  // still updates the follower but doesn't put a page before the player.
  if (OpenOrders::instance().take(request)) PanelScreen::instance().showForServer(page);
}

void showSummoning(int x, int y) { playEffect(EffectId::BLAST, x, y, 2); }

// Its owner is not on the map yet and will take it on arrival.
MobPtr makeWaitingPet(int ownerId, int templateId, int64_t hp) {
  Mob::Record record;
  // With no owner to hang it on, the pet carries his id as its index.
  record.index = ownerId;
  record.templateId = templateId;
  record.infoByte = 1;
  record.hp = record.maxHp = hp;
  // Keeps it out of sight at (-100, -100) until the owner is there.
  record.x = record.y = -100;
  record.state = MobState::Settle;
  auto pet = Mob::createMob(record);
  pet->isPet = true;
  return pet;
}

void createPet(int ownerId, int templateId, int64_t hp) {
  SoundCues::instance().cueExplode();
  // Must come before the new pet joins the mobs below, or it would be removed along with the old
  // ones.
  Mob::removePetsOf(ownerId);
  const auto owner = MapThings::instance().findAnyChar(ownerId);
  const auto pet = owner ? Mob::createPet(owner, templateId, hp) : makeWaitingPet(ownerId, templateId, hp);
  // Only the player's own pet gets the blast and the delay here. For others, showPetAppearing
  // plays the blast on its own message.
  if (owner && owner->isOwn) {
    showSummoning(pet->x, pet->y);
    owner->petDelay = 30;
  }
  MapThings::instance().mobs.push_back(pet);
}

void petAttacksChar(int ownerId, Message& message) {
  const auto target = MapThings::instance().findAnyChar(message.readInt());
  const int64_t damage = message.readAmount();
  // Looked up by the owner's id and not through the owner, who may not be on the map.
  const MobPtr pet = MapThings::instance().findPet(ownerId);
  if (target) strikeAsMob(pet, *target, damage);
}

void petHitsMob(const CharPtr& owner, Message& message) {
  const auto mob = MapThings::instance().findMob(message.readInt());
  const int64_t hp = message.readAmount(), damage = message.readAmount();
  // Checked after the reads. Without a pet at hand the mob still shows its loss, but without an
  // owner nothing is shown.
  if (!owner || !mob) return;
  if (owner->pet) owner->pet->attackMob(mob);
  showMobHit(*mob, hp, damage);
}

void ownerHitsMob(const CharPtr& owner, ByteReader& in) {
  const int skill = in.readByte();
  const auto mob = MapThings::instance().findMob(in.readInt());
  // Here the damage comes before the health, the other way round from petHitsMob, and both are
  // plain ints.
  const int damage = in.readInt(), hp = in.readInt();
  if (!owner) return;
  // The mob may be null: showAttack drops it, and the owner still makes his strike.
  showAttack(*owner, skill, {mob});
  if (mob) showMobHit(*mob, hp, damage);
}

void showPetAppearing(const CharPtr& owner) {
  // For the player himself the blast is placed at his pet, so without one there is nothing to
  // show. For others it is placed at the owner and needs no pet.
  if (!owner || (owner->isOwn && !owner->pet)) return;
  if (owner->isOwn) {
    showSummoning(owner->pet->x, owner->pet->y);
  } else {
    showSummoning(owner->x, owner->y);
  }
  SoundCues::instance().cueExplode();
}

void readCustomFrames(CompanionPet& companion, ByteReader& in) {
  // The frames are optional: a message that ends here gives -1, and any count below 1 leaves the
  // companion without a custom sheet.
  const int count = in.available() > 0 ? in.readByte() : -1;
  if (count < 1) return;
  std::vector<int> order(in.checkedCount(in.readByte(), 1));
  for (int& frame : order) frame = in.readByte();
  // The width is read ahead of the call because the last argument reads the short that follows it.
  const int width = in.readShort();
  companion.setCustomSheet(count, std::move(order), width, in.readShort());
}

}  // namespace

void onPetInfo(Message& message) {
  const int kind = message.reader().readByte();
  // Kinds 0 and 1 only tell whether there is a disciple. Kind 2 carries the sheet and leaves that
  // flag alone.
  if (kind == 0 || kind == 1) Char::getOwnChar().hasDisciple = kind == 1;
  if (kind != 2) return;
  readFollowerSheet(Char::getCompanion(), message);
  openIfAsked(RequestCommand::PET_INFO, PanelScreen::TYPE_DISCIPLE);
}

void onPetBaseStats(Message& message) { readBaseStats(Char::getCompanion(), message); }

void onPartnerInfo(Message& message) {
  const int kind = message.reader().readByte();
  if (kind == 0 || kind == 1) Char::getOwnChar().hasPartner = kind == 1;
  if (kind != 2) return;
  // For the partner the base stats come in the same message, ahead of the sheet. The disciple's
  // have a message of their own.
  readBaseStats(Char::getSecondCompanion(), message);
  readFollowerSheet(Char::getSecondCompanion(), message);
  openIfAsked(RequestCommand::PARTNER_INFO, PanelScreen::TYPE_PARTNER);
}

void onCompanionMob(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  // Other kinds are dropped before anything more is read, so the switch covers each value that
  // gets past here.
  if (kind < 0 || kind > 7) return;
  const int ownerId = in.readInt();
  // May be null. Kinds 0, 2 and 7 have work to do even then, as they go by the owner's id; the
  // others do nothing without him.
  const auto owner = MapThings::instance().findAnyChar(ownerId);
  switch (kind) {
    case 0: {
      const int templateId = in.readShort();
      return createPet(ownerId, templateId, message.readAmount());
    }
    case 1: {
      const auto mob = MapThings::instance().findMob(in.readByte());
      return owner && owner->pet && mob ? owner->pet->attackMob(mob) : void();
    }
    case 2:
      return petAttacksChar(ownerId, message);
    case 3:
      return petHitsMob(owner, message);
    case 4:
      return showPetAppearing(owner);
    case 5:
      return ownerHitsMob(owner, in);
    case 6:
      return owner && owner->pet ? owner->pet->die() : void();
    case 7:
      // Clears the pet from the mobs even if the owner isn't here; his own pointer to it goes
      // separately below.
      Mob::removePetsOf(ownerId);
      if (owner) owner->pet.reset();
      return;
  }
}

void onCharFollower(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  const bool attaches = in.readByte() == 1;
  if (!character) return;
  if (!attaches) {
    // The effect needs the companion, so it is shown before the pointer is let go.
    if (character->companionPet) character->companionPet->showEffect();
    character->companionPet.reset();
    return;
  }
  auto companion = std::make_shared<CompanionPet>();
  companion->imageId = in.readShort();
  // Damaged frames cost only the custom sheet: the error stops here, and the companion is still
  // attached with its image.
  guarded("companion frames", [&] { readCustomFrames(*companion, in); });
  character->companionPet = std::move(companion);
}
