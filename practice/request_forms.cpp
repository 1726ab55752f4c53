/*
 * Holds the table by which readRequest tells requests apart and checks them: a command, perhaps a
 * first byte, a name for messages and logs, and the fields in the small language that FormReader
 * walks. The field names become the keys of Request::numbers and Request::texts, so code that asks
 * a request for a field depends on the spelling used here. A row with empty fields accepts no
 * bytes beyond the one that may have chosen it. A command without a fitting row is refused, so a
 * new request needs a row before it can be read.
 */
#include "practice/request.h"

#include "net/base_value.h"

namespace practice {

namespace {
// Shortens the rows below. The value lies outside what a signed byte can hold (-128 to 127), so
// findForm can't mistake it for the first byte of a payload.
constexpr int NONE = RequestForm::NONE;
}

// Everything that a client can say, by theme.
const std::vector<RequestForm>& requestForms() {
  // ACCOUNT, NOT_MAP and SUB_COMMAND have no NONE row, so a first byte that isn't listed is
  // refused; SPECIAL_SKILL has one, which takes the first bytes other than 20. Counts have a lower
  // bound of 0 or 1 because numbers are signed: the two bytes 0xFFFF read as -1 and are refused,
  // while without a range they would pass as a group repeated zero times. Conditions may leave a
  // value without a group: a trade with action 3 ends after that byte, and one more byte makes it
  // malformed.
  static const std::vector<RequestForm> forms = {
      // Accounts and characters
      {RequestCommand::GUEST_ACCOUNT, NONE, "requestGuestAccount", "u name, b one 1..1"},
      {RequestCommand::ACCOUNT, 0, "login", "u account, u password, u version, b kind 0..1"},
      {RequestCommand::ACCOUNT, 1, "registerAccount",
       "u account, u password, rest(u guestName, u guestPassword)"},
      {RequestCommand::ACCOUNT, 2, "setClientType",
       "b type, b zoom 1..4, b zero 0..0, i width 1..16384, i height 1..16384, z keyboard, z touch, u "
       "platform, "
       "rest(s infoLength 0..32767, infoLength*(b info))"},
      {RequestCommand::ACCOUNT_FORM, NONE, "sendAccountForm",
       "u t1, u t2, u t3, u t4, u t5, u t6, u t7, u t8, u t9"},
      {RequestCommand::SELECT_CHAR, NONE, "selectCharacter", "rest(i charId)"},
      {RequestCommand::NOT_MAP, 2, "createCharacter", "u name, b race 0..2, b hair"},
      {RequestCommand::NOT_MAP, 18, "sendRename", "i charId, u name"},
      {RequestCommand::MENU_EXTRA, NONE, "menuExtra", ""},

      // Data and pictures
      {RequestCommand::GAME_DATA, NONE, "requestGameData", ""},
      {RequestCommand::RESOURCE, NONE, "requestResource",
       "b action 1..4, rest(s count 0..32767, count*(s id))"},
      {RequestCommand::IMAGE_SOURCE, NONE, "sendImageVersions", "s count 0..32767, count*(u id)"},
      {RequestCommand::SERVER_DATA, NONE, "sendServerData",
       "b action, action=1(i key, rest(s length 0..32767, length*(b data)))"},
      {RequestCommand::NOT_MAP, 6, "requestMapData", ""},
      {RequestCommand::NOT_MAP, 7, "requestSkillData", ""},
      {RequestCommand::NOT_MAP, 8, "requestItemData", ""},
      {RequestCommand::NOT_MAP, 10, "requestMapTemplate", "b mapId"},
      {RequestCommand::NOT_MAP, 13, "sendClientReady", ""},
      {RequestCommand::BG_ITEM_DATA, NONE, "requestDecorationImage", "s bgId"},
      {RequestCommand::SMALL_IMAGE, NONE, "requestImage", "i imageId"},
      {RequestCommand::MOB_TEMPLATE_SPRITE, NONE, "requestMobTemplate", "b templateId"},
      {RequestCommand::EFFECT_DATA, NONE, "requestEffectData", "s effectId"},
      {RequestCommand::IMAGE_BY_NAME, NONE, "requestImageByName", "u name"},
      {RequestCommand::BACK_PART_IMAGE, NONE, "requestBackPartImage", "b partId"},
      {RequestCommand::CLAN_ICON_IMAGE, NONE, "requestClanIcon", "b iconId"},
      {RequestCommand::LEVEL_CAPTIONS, NONE, "requestLevelCaptions", "b race 0..2"},
      {RequestCommand::STORED_CODE, NONE, "sendStoredCode", "u text"},
      {RequestCommand::PING_A, NONE, "pingReplyA", ""},
      {RequestCommand::PING_B, NONE, "pingReplyB", ""},
      {RequestCommand::ELAPSED_TIME, NONE, "sendElapsedSeconds", "i seconds"},
      {RequestCommand::WORLD_REFRESH, NONE, "requestWorldRefresh", ""},
      {RequestCommand::PERIODIC_NOTICE, NONE, "sendPeriodicNotice", ""},

      // Moving and fighting
      {RequestCommand::CHAR_MOVE, NONE, "sendMove", "b inAir 0..1, s x, rest(s y)"},
      {RequestCommand::MAP_CHANGE, NONE, "requestGateChange", ""},
      {RequestCommand::MAP_CHANGE_SPECIAL, NONE, "requestGateChangeSpecial", ""},
      {RequestCommand::ZONE_CHANGE, NONE, "changeZone", "b zone"},
      {RequestCommand::OPEN_UIZONE, NONE, "requestZoneList", ""},
      {RequestCommand::MAP_TRANSPORT, NONE, "selectTransportDestination", "b index"},
      {RequestCommand::TRANSPORT_NOW, NONE, "transportNow", ""},
      {RequestCommand::PLAYER_ATTACK_N_MOBS, NONE, "attackMobs",
       "rest>1(b mob, mob=-1(i pet)), b direction -1..1"},
      {RequestCommand::PLAYER_ATTACK_PLAYERS, NONE, "attackChars", "rest>1(i char), b direction -1..1"},
      {RequestCommand::PLAYER_ATTACK_N_P, NONE, "attackBoth",
       "b mobCount 1..127, mobCount*(b mob), rest>1(i char), b direction -1..1"},
      {RequestCommand::PLAYER_ATTACK_BOTH, NONE, "attackBothSpecial",
       "b mobCount 1..127, mobCount*(b mob), rest>1(i char), b direction -1..1"},
      {RequestCommand::SELECT_SKILL, NONE, "selectSkill", "s skillTemplateId"},
      {RequestCommand::SPECIAL_SKILL, 20, "useSpecialSkill",
       "b skillId, s x, s y, b direction -1..1, s targetX, s targetY"},
      {RequestCommand::SPECIAL_SKILL, NONE, "skillState", "b state"},
      {RequestCommand::SKILL_SLOTS, NONE, "saveSkillSlots", "rest>0(b slot)"},
      {RequestCommand::ME_PICK_ITEM, NONE, "pickItem", "s itemId"},
      {RequestCommand::ME_BACK_TOWN, NONE, "returnTownDead", ""},
      {RequestCommand::ME_LIVE, NONE, "reviveHere", ""},
      {RequestCommand::FUSION, NONE, "fusion", "b mode"},
      {RequestCommand::CHALLENGE, NONE, "challenge", "i charId"},

      // Things
      {RequestCommand::USE_ITEM, NONE, "useItem",
       "b action 0..3, b place 0..2, b index, index=-1(s templateId)"},
      {RequestCommand::GET_ITEM, NONE, "moveItem", "b kind 0..9, b index"},
      {RequestCommand::SHOP_ITEM, NONE, "shopItem", "b action, s id, rest(s quantity 2..32767)"},
      {RequestCommand::PANEL_CONFIRM, NONE, "sellItem", "b step 0..1, b place, s index"},
      {RequestCommand::ITEM_SELECTION, NONE, "selectItems", "rest>0(b index)"},
      {RequestCommand::COMBINE, NONE, "combine", "b action, action=1(b count 0..127, count*(b index))"},
      {RequestCommand::TRADE, NONE, "trade",
       "b action, action<2(i playerId), action=2(b index, i quantity), action=4(b index)"},
      {RequestCommand::CONSIGN, NONE, "consignment",
       "b action 0..5, action=0(s id, b currency, i price, i quantity), action=1(s id), action=2(s id), "
       "action=3(s id, b currency, i price), action=4(b tab, b page), action=5(s id)"},
      {RequestCommand::LOCK_INVENTORY, NONE, "lockInventory", "i code"},
      {RequestCommand::NPC_SERVICE, NONE, "npcService", "b action, action!0(b value)"},
      {RequestCommand::MAGIC_TREE, NONE, "requestMagicTree", "b action"},
      {RequestCommand::LUCKY_ROUND, NONE, "luckyRound", "b action, rest(b value)"},
      {RequestCommand::GET_GEMS, NONE, "claimGems", "b row"},
      {RequestCommand::RADAR, NONE, "radar", "b action, rest(s cardId)"},

      // Talk, friends and clans
      {RequestCommand::CHAT, NONE, "chat", "u text"},
      {RequestCommand::CHAT_PLAYER, NONE, "chatPlayer", "i charId, u text"},
      {RequestCommand::CHAT_WORLD, NONE, "chatWorld", "u text"},
      {RequestCommand::FRIEND, NONE, "friendAction", "b action, rest(i charId)"},
      {RequestCommand::ENEMY, NONE, "enemy", "b action, action=1(i charId), action=2(i charId)"},
      {RequestCommand::GOTO_PLAYER, NONE, "goToFriend", "i charId"},
      {RequestCommand::PLAYER_VIEW, NONE, "viewPlayer", "i charId"},
      {RequestCommand::SUB_COMMAND, 63, "requestPlayerActions", "i charId"},
      {RequestCommand::SUB_COMMAND, 64, "playerAction", "i charId, s value"},
      {RequestCommand::PLAYER_INVITE, NONE, "answerInvite", "b kind, b action, i id"},
      {RequestCommand::YES_NO_QUESTION, NONE, "answerQuestion",
       "b action 0..2, action=0(i charId), action!0(i value1, i value2)"},
      {RequestCommand::CLAN_SEARCH, NONE, "searchClan", "u name"},
      {RequestCommand::CLAN_MEMBERS, NONE, "requestClanMembers", "i clanId"},
      {RequestCommand::CLAN_MESSAGE, NONE, "clanMessage", "b kind 0..2, kind=0(u text), kind=2(i id)"},
      {RequestCommand::CLAN_DONATE, NONE, "clanDonate", "i messageId"},
      {RequestCommand::CLAN_JOIN_REPLY, NONE, "clanJoinReply", "i messageId, b answer 0..1"},
      {RequestCommand::CLAN_ROLE, NONE, "clanRole", "i memberId, b role -1..2"},
      {RequestCommand::CLAN_LEAVE, NONE, "leaveClan", ""},
      {RequestCommand::CLAN_SETUP, NONE, "clanSetup",
       "b action 1..4, action=2(b iconId, u text), action=4(b iconId, u text)"},

      // People, menus and questions
      {RequestCommand::OPEN_UI_MENU, NONE, "talkToNpc", "s npcTemplateId"},
      {RequestCommand::NPC_MENU, NONE, "menu", "b npcTemplateId, b menuId, b optionId"},
      {RequestCommand::NPC_SAY_OPTIONS, NONE, "npcOption", "s npcTemplateId, b option"},
      {RequestCommand::SERVER_MENU, NONE, "serverMenu", "s param"},
      {RequestCommand::INPUT_PROMPT, NONE, "answerPrompt", "s id, u text"},
      {RequestCommand::INPUT_FIELDS, NONE, "sendInputTexts", "b count 0..127, count*(u text)"},
      {RequestCommand::CAPTCHA_CHAR, NONE, "sendCaptchaChar", "b zero 0..0, b char"},
      {RequestCommand::NOT_MAP, 16, "sendTopUpForm", "u first, u second"},
      {RequestCommand::NOT_MAP, 37, "setProtectionCode", "i code"},
      {RequestCommand::NOT_MAP, 39, "sendCodeInput", "i code"},
      {RequestCommand::NOT_MAP, 41, "cancelProtection", "i code"},
      {RequestCommand::DIALOG_INT_37, NONE, "canvasInt37", "i value"},
      {RequestCommand::DIALOG_INT_76, NONE, "canvasInt76", "i value"},
      {RequestCommand::DIALOG_INT_77, NONE, "canvasInt77", "i value"},
      {RequestCommand::DIALOG_TEXT_17, NONE, "canvasText17", "u text"},
      {RequestCommand::DIALOG_TEXT_53, NONE, "canvasText53", "u text"},
      {RequestCommand::NEWS_LIST, NONE, "canvasNoArg50", ""},

      // The player's own points and companions
      {RequestCommand::SUB_COMMAND, BaseValue::OF_PLAYER, "raisePoints", "b row, s amount"},
      {RequestCommand::SUB_COMMAND, BaseValue::OF_DISCIPLE, "raiseDisciplePoints", "b row, s amount"},
      {RequestCommand::SUB_COMMAND, BaseValue::OF_PARTNER, "raisePartnerPoints", "b row, s amount"},
      {RequestCommand::INTRINSIC_INFO, NONE, "requestIntrinsic", "b action"},
      {RequestCommand::PARTNER_INFO, NONE, "requestPartner", "b action 0..1, action=1(b value)"},
      {RequestCommand::PET_INFO, NONE, "requestPetInfo", ""},
      {RequestCommand::PET_ORDER, NONE, "petOrder", "b order"},
      {RequestCommand::PANEL_TEXT, NONE, "sendPanelText", "u text, b row"},
  };
  // Each call hands out the same vector, built on the first call and kept until the program ends.
  // findForm relies on this: it returns a pointer to a row, which readRequest still uses after the
  // search. As the vector is const, its rows don't move. The order of rows matters only where two
  // share both command and first byte: the earlier one wins, but of two NONE rows the later.
  return forms;
}

}  // namespace practice
