// Messages about the player's character and the others on the map; the first byte says which.

#include <string>

#include "dispatch/char_info.h"
#include "dispatch/handlers.h"
#include "dispatch/own_char.h"
#include "dispatch/own_values.h"
#include "dispatch/skills.h"
#include "net/requests/request_service.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/command.h"
#include "ui/notice_box.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

void changeClass(ByteReader& in) {
  OwnChar& me = Char::getOwnChar();
  me.charClass = charClassAt(in.readByte());
  me.potential = in.readLong();
  me.skills.clear();
  me.skillSlots.clear();
  me.currentSkill = nullptr;
}

void reloadSkills(ByteReader& in) {
  OwnChar& me = Char::getOwnChar();
  if (!me.isDown()) {
    me.hp = me.maxHp;
    me.mp = me.maxMp;
  }
  readSkillList(in);
}

void readMoneyAndVitals(Message& message) {
  OwnChar& me = Char::getOwnChar();
  me.purse.gold = message.reader().readLong();
  me.purse.gems = message.readInt();
  me.hp = message.readAmount();
  me.mp = message.readAmount();
  me.purse.boundGems = message.readInt();
}

void updateInfo(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findChar(in.readInt());
  if (!character) return;
  character->clanId = in.readInt();
  if (character->clanId == -2) character->noAuraEffects = true;
  readCharInfo(*character, message);
  if (in.available() < 5) return;
  character->auraId = in.readShort();
  character->setEffectId = in.readByte();
  character->hatId = in.readShort();
  showBackEffect(*character);
}

void readVitals(Char& character, ByteReader& in) {
  character.hp = in.readInt();
  character.maxHp = in.readInt();
  character.hpRegen = in.readShort();
  character.mpRegen = in.readShort();
}

void readBody(Char& character, ByteReader& in) {
  readVitals(character, in);
  character.outfit.body = in.readShort();
  character.outfit.completeFor(character.race);
}

void readLeg(Char& character, ByteReader& in) {
  readVitals(character, in);
  character.outfit.leg = in.readShort();
  character.outfit.completeFor(character.race);
}

void readHit(const CharPtr& character, Message& message) {
  character->hp = message.readAmount();
  const int kind = message.reader().readByte();
  if (kind == 1) {
    AnimEffect::onCharacter(11, character, 5);
    AnimEffect::onCharacter(104, character, 4);
  }
  if (kind == 2) character->showHurt();
  if (message.reader().available() > 0) character->maxHp = message.readAmount();
}

void readRevival(const CharPtr& character, Message& message) {
  character->hp = message.readAmount();
  character->maxHp = message.readAmount();
  character->x = message.reader().readShort();
  character->y = message.reader().readShort();
  character->stateTick = 3;
  character->state = CharState::Stand;
  AnimEffect::onCharacter(109, character, 2);
}

// Reads on only when the character is on the map.
template <class Read>
void aboutOther(ByteReader& in, Read read) {
  if (const auto character = MapThings::instance().findChar(in.readInt())) read(character);
}

void dropPeacefulFocus(OwnChar& me) {
  me.clearNpcFocus();
  me.focus.item.reset();
}

// Somebody begins or ends to fight other players.
void changeFightMode(ByteReader& in) {
  const int charId = in.readInt();
  OwnChar& me = Char::getOwnChar();
  auto& screen = WorldScreen::instance();
  if (TileMap::instance().showsDuels()) screen.statusBars.startCountdown();
  if (charId == me.charId) {
    if (NoticeBox::instance().waiting) NoticeBox::hide();  // for the opponent
    me.fightMode = in.readByte();
    if (StatusBars::isDuel() && me.fightMode != FightMode::PEACE) screen.statusBars.startCountdown();
    dropPeacefulFocus(me);
    if (!me.canAttackMob(me.focus.mob.lock())) me.focus.mob.reset();
  } else if (const auto other = MapThings::instance().findChar(charId)) {
    other->fightMode = in.readByte();
    if (other->isInDuel()) me.focus.character = other;
  }
  for (const auto& other : MapThings::instance().chars) {
    if (other->fightMode == FightMode::PEACE || other->fightMode != me.fightMode) continue;
    if (me.focus.mob && !me.focus.mob->isPet) me.focus.mob.reset();
    dropPeacefulFocus(me);
    break;
  }
}

// What the server lets the player do with the character whose panel is open.
void readPlayerActions(ByteReader& in) {
  struct Action {
    std::string caption, description;
    int id;
  };
  std::vector<Action> actions(in.checkedCount(std::max<int>(in.readByte(), 0), 6));
  for (auto& action : actions) {
    action.caption = in.readUTF();
    action.description = in.readUTF();
    action.id = in.readShort();
  }
  auto& panel = PanelScreen::instance();
  const CharPtr target = panel.targetChar;
  if (actions.empty() || !target || !panel.isShown || panel.type != PanelScreen::TYPE_COMMANDS) return;

  for (const auto& action : actions) {
    auto command = std::make_shared<Command>(action.caption, [playerId = target->charId, id = action.id] {
      if (!MapThings::instance().findChar(playerId)) return;  // gone while the menu was open
      NoticeBox::showWait();
      RequestService::instance().playerAction(playerId, id);
    });
    command->subCaption = action.description;
    panel.addCommand(std::move(command));
  }
  NoticeBox::hide();
}

}  // namespace

void onSubCommand(Message& message) {
  ByteReader& in = message.reader();
  OwnChar& me = Char::getOwnChar();
  switch (CharSub{in.readByte()}) {
    case CharSub::ME_ALL_INFO:
      return readOwnChar(message);
    case CharSub::ME_CLASS_CHANGE:
      return changeClass(in);
    case CharSub::ME_LOAD_SKILL:
      return reloadSkills(in);
    case CharSub::ME_MONEY_AND_VITALS:
      return readMoneyAndVitals(message);
    case CharSub::ME_HP:
      return readOwnHp(message);
    case CharSub::ME_KI:
      return readOwnMp(message);
    case CharSub::CHAR_INFO_UPDATE:
      return updateInfo(message);
    case CharSub::CHAR_SPEED:
      return aboutOther(in, [&](const CharPtr& other) { other->speed = in.readByte(); });
    case CharSub::CHAR_HP:
      return aboutOther(in, [&](const CharPtr& other) {
        other->hp = in.readInt();
        other->maxHp = in.readInt();
      });
    case CharSub::CHAR_VITALS_AND_SPARE:
      return aboutOther(in, [&](const CharPtr& other) { readVitals(*other, in); });
    case CharSub::CHAR_VITALS_AND_BODY:
      return aboutOther(in, [&](const CharPtr& other) { readBody(*other, in); });
    case CharSub::CHAR_VITALS_AND_LEG:
      return aboutOther(in, [&](const CharPtr& other) { readLeg(*other, in); });
    case CharSub::CHAR_VITALS: {
      const auto character = MapThings::instance().findAnyChar(in.readInt());
      return character ? readVitals(*character, in) : void();
    }
    case CharSub::CHAR_HP_HIT:
      return aboutOther(in, [&](const CharPtr& other) { readHit(other, message); });
    case CharSub::CHAR_REVIVE:
      return aboutOther(in, [&](const CharPtr& other) { readRevival(other, message); });
    case CharSub::BOX_SORT:
      return me.sortBox();
    case CharSub::ME_GOLD_GAIN:
      me.purse.gold = me.purse.gold + in.readInt();
      return;
    case CharSub::ME_NEW_SKILL:
      return learnSkill(in);
    case CharSub::CHAR_PK_TYPE:
      return changeFightMode(in);
    case CharSub::ME_SKILL_SLOTS:
      return readSkillLayout(in);
    case CharSub::ME_UPDATE_SKILL:
      return updateSkill(in);
    case CharSub::PLAYER_ACTION_LIST:
      return readPlayerActions(in);
    default:
      return;
  }
}
