// The second table of contents: who reads which CharSub.

#include <string>

#include "dispatch/char_death.h"
#include "dispatch/char_info.h"
#include "dispatch/char_values.h"
#include "dispatch/combat.h"
#include "dispatch/game_entry.h"
#include "dispatch/handlers.h"
#include "dispatch/own_values.h"
#include "dispatch/skills.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "net/server_command.h"
#include "net/session/message.h"
#include "panel/panel_screen.h"
#include "ui/command.h"
#include "world/char/own_char.h"
#include "world/map_things.h"

namespace {

// Reads the first byte of a message as a CharSub and sends the rest to the method that understands
// it, some of them here, others from the included headers. Readers get either the ByteReader or
// the whole Message, and both go on behind that byte. Many updates of other characters pass
// through aboutOther, which reads the id and drops the message when nobody is found. The helpers
// here change the own character directly or fill the list of the open command panel.
void changeClass(ByteReader& in) {
  OwnChar& me = Char::getOwnChar();
  me.charClass = charClassAt(in.readByte());
  me.potential = in.readLong();
  // Skills, slots and the current skill go together, so that no slot and no current skill outlasts
  // the cleared list.
  me.skills.clear();
  me.skillSlots.clear();
  me.currentSkill = nullptr;
}

void reloadSkills(ByteReader& in) {
  OwnChar& me = Char::getOwnChar();
  // A character who is down keeps his hp and mp; the skill list is read in both cases.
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

// Reads on only when the character is on the map.
template <class Read>
void aboutOther(ByteReader& in, Read read) {
  // read runs before this returns and gets a character that was found, so callers may capture by
  // reference and needn't check for null.
  if (const auto character = MapThings::instance().findChar(in.readInt())) read(character);
}

// What the server lets the player do with the character whose panel is open.
void readPlayerActions(ByteReader& in) {
  struct Action {
    std::string caption, description;
    int id;
  };
  // A negative count is raised to 0. One action takes at least 6 bytes: two for the length of each
  // text and two for the id.
  std::vector<Action> actions(in.checkedCount(std::max<int>(in.readByte(), 0), 6));
  for (auto& action : actions) {
    action.caption = in.readUTF();
    action.description = in.readUTF();
    action.id = in.readShort();
  }
  // They don't say whose they are.
  const auto about = OpenOrders::instance().take(RequestCommand::SUB_COMMAND, 63);
  auto& panel = PanelScreen::instance();
  const CharPtr target = panel.targetChar;
  if (!target || !panel.isShown || panel.type != PanelScreen::TYPE_COMMANDS) return;
  // Without a noted id the list is taken to be for the open character. With target 12, a noted 12
  // or none passes and a noted 7 is dropped.
  if (about.value_or(target->charId) != target->charId) return;

  for (const auto& action : actions) {
    // Copies of the two ids are captured, since actions ends with this method while the command
    // stays in the panel.
    auto command = std::make_shared<Command>(action.caption, [playerId = target->charId, id = action.id] {
      if (!MapThings::instance().findChar(playerId)) return;  // gone while the menu was open
      RequestService::instance().playerAction(playerId, id);
    });
    command->subCaption = action.description;
    panel.commandList.push_back(std::move(command));
  }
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
      return aboutOther(in, [&](const CharPtr& other) { readSpeed(*other, in); });
    case CharSub::CHAR_HP:
      return aboutOther(in, [&](const CharPtr& other) { readLife(*other, in); });
    case CharSub::CHAR_VITALS_AND_SPARE:
      return aboutOther(in, [&](const CharPtr& other) { readVitals(*other, in); });
    case CharSub::CHAR_VITALS_AND_BODY:
      return aboutOther(in, [&](const CharPtr& other) { readBody(*other, in); });
    case CharSub::CHAR_VITALS_AND_LEG:
      return aboutOther(in, [&](const CharPtr& other) { readLeg(*other, in); });
    case CharSub::CHAR_VITALS: {
      const auto character = MapThings::instance().findAnyChar(in.readInt());
      // void() gives the second branch the same type as readVitals, which the conditional operator
      // asks for.
      return character ? readVitals(*character, in) : void();
    }
    case CharSub::CHAR_HP_HIT:
      return aboutOther(in, [&](const CharPtr& other) { readHit(*other, message); });
    case CharSub::CHAR_REVIVE:
      return aboutOther(in, [&](const CharPtr& other) { readRevival(*other, message); });
    case CharSub::BOX_SORT:
      return me.sortBox();
    case CharSub::ME_GOLD_GAIN:
      // A difference, not a total: 500 gold and a message with 200 give 700, while
      // ME_MONEY_AND_VITALS overwrites the sum.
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
