#include "practice/request.h"

namespace practice {

namespace {
constexpr int NONE = RequestForm::NONE;
}

// Everything that a client can say, by theme.
const std::vector<RequestForm>& requestForms() {
  static const std::vector<RequestForm> forms = {
      // Accounts and characters
      {-101, NONE, "requestGuestAccount", "u name, b one 1..1"},
      {-29, 0, "login", "u account, u password, u version, b kind 0..1"},
      {-29, 1, "registerAccount", "u account, u password, rest(u guestName, u guestPassword)"},
      {-29, 2, "setClientType",
       "b type, b zoom 1..4, b zero 0..0, i width 1..16384, i height 1..16384, z keyboard, z touch, u "
       "platform, "
       "rest(s infoLength 0..32767, infoLength*(b info))"},
      {42, NONE, "sendAccountForm", "u t1, u t2, u t3, u t4, u t5, u t6, u t7, u t8, u t9"},
      {-38, NONE, "selectCharacter", "rest(i charId)"},
      {-28, 2, "createCharacter", "u name, b race 0..2, b hair"},
      {-28, 18, "sendRename", "i charId, u name"},
      {69, NONE, "menuExtra", ""},

      // Data and pictures
      {-87, NONE, "requestGameData", ""},
      {-74, NONE, "requestResource", "b action 1..4, rest(s count 0..32767, count*(s id))"},
      {-111, NONE, "sendImageVersions", "s count 0..32767, count*(u id)"},
      {-110, NONE, "sendServerData", "b action, action=1(i key, rest(s length 0..32767, length*(b data)))"},
      {-28, 6, "requestMapData", ""},
      {-28, 7, "requestSkillData", ""},
      {-28, 8, "requestItemData", ""},
      {-28, 10, "requestMapTemplate", "b mapId"},
      {-28, 13, "sendClientReady", ""},
      {-32, NONE, "requestDecorationImage", "s bgId"},
      {-67, NONE, "requestImage", "i imageId"},
      {11, NONE, "requestMobTemplate", "b templateId"},
      {-66, NONE, "requestEffectData", "s effectId"},
      {66, NONE, "requestImageByName", "u name"},
      {-63, NONE, "requestBackPartImage", "b partId"},
      {-62, NONE, "requestClanIcon", "b iconId"},
      {-41, NONE, "requestLevelCaptions", "b race 0..2"},
      {126, NONE, "sendStoredCode", "u text"},
      {-120, NONE, "pingReplyA", ""},
      {-121, NONE, "pingReplyB", ""},
      {-78, NONE, "sendElapsedSeconds", "i seconds"},
      {-39, NONE, "requestWorldRefresh", ""},
      {-114, NONE, "sendPeriodicNotice", ""},

      // Moving and fighting
      {-7, NONE, "sendMove", "b inAir 0..1, s x, rest(s y)"},
      {-23, NONE, "requestGateChange", ""},
      {-33, NONE, "requestGateChangeSpecial", ""},
      {21, NONE, "changeZone", "b zone"},
      {29, NONE, "requestZoneList", ""},
      {-91, NONE, "selectTransportDestination", "b index"},
      {-105, NONE, "transportNow", ""},
      {54, NONE, "attackMobs", "rest>1(b mob, mob=-1(i pet)), b direction -1..1"},
      {-60, NONE, "attackChars", "rest>1(i char), b direction -1..1"},
      {-4, NONE, "attackBoth", "b mobCount 1..127, mobCount*(b mob), rest>1(i char), b direction -1..1"},
      {67, NONE, "attackBothSpecial",
       "b mobCount 1..127, mobCount*(b mob), rest>1(i char), b direction -1..1"},
      {34, NONE, "selectSkill", "s skillTemplateId"},
      {-45, 20, "useSpecialSkill", "b skillId, s x, s y, b direction -1..1, s targetX, s targetY"},
      {-45, NONE, "skillState", "b state"},
      {-113, NONE, "saveSkillSlots", "rest>0(b slot)"},
      {-20, NONE, "pickItem", "s itemId"},
      {-15, NONE, "returnTownDead", ""},
      {-16, NONE, "reviveHere", ""},
      {125, NONE, "fusion", "b mode"},
      {-118, NONE, "challenge", "i charId"},

      // Things
      {-43, NONE, "useItem", "b action 0..3, b place 0..2, b index, index=-1(s templateId)"},
      {-40, NONE, "moveItem", "b kind 0..9, b index"},
      {6, NONE, "shopItem", "b action, s id, rest(s quantity 2..32767)"},
      {7, NONE, "sellItem", "b step 0..1, b place, s index"},
      {13, NONE, "selectItems", "rest>0(b index)"},
      {-81, NONE, "combine", "b action, action=1(b count 0..127, count*(b index))"},
      {-86, NONE, "trade",
       "b action, action<2(i playerId), action=2(b index, i quantity), action=4(b index)"},
      {-100, NONE, "consignment",
       "b action 0..5, action=0(s id, b currency, i price, i quantity), action=1(s id), action=2(s id), "
       "action=3(s id, b currency, i price), action=4(b tab, b page), action=5(s id)"},
      {-104, NONE, "lockInventory", "i code"},
      {-103, NONE, "npcService", "b action, action!0(b value)"},
      {-34, NONE, "requestMagicTree", "b action"},
      {-127, NONE, "luckyRound", "b action, rest(b value)"},
      {-76, NONE, "claimGems", "b row"},
      {127, NONE, "radar", "b action, rest(s cardId)"},

      // Talk, friends and clans
      {44, NONE, "chat", "u text"},
      {-72, NONE, "chatPlayer", "i charId, u text"},
      {-71, NONE, "chatWorld", "u text"},
      {-80, NONE, "friendAction", "b action, rest(i charId)"},
      {-99, NONE, "enemy", "b action, action=1(i charId), action=2(i charId)"},
      {18, NONE, "goToFriend", "i charId"},
      {-79, NONE, "viewPlayer", "i charId"},
      {-30, 63, "requestPlayerActions", "i charId"},
      {-30, 64, "playerAction", "i charId, s value"},
      {-59, NONE, "answerInvite", "b kind, b action, i id"},
      {-57, NONE, "answerQuestion", "b action 0..2, action=0(i charId), action!0(i value1, i value2)"},
      {-47, NONE, "searchClan", "u name"},
      {-50, NONE, "requestClanMembers", "i clanId"},
      {-51, NONE, "clanMessage", "b kind 0..2, kind=0(u text), kind=2(i id)"},
      {-54, NONE, "clanDonate", "i messageId"},
      {-49, NONE, "clanJoinReply", "i messageId, b answer 0..1"},
      {-56, NONE, "clanRole", "i memberId, b role -1..2"},
      {-55, NONE, "leaveClan", ""},
      {-46, NONE, "clanSetup", "b action 1..4, action=2(b iconId, u text), action=4(b iconId, u text)"},

      // People, menus and questions
      {33, NONE, "talkToNpc", "s npcTemplateId"},
      {22, NONE, "menu", "b npcTemplateId, b menuId, b optionId"},
      {32, NONE, "npcOption", "s npcTemplateId, b option"},
      {27, NONE, "serverMenu", "s param"},
      {88, NONE, "answerPrompt", "s id, u text"},
      {-125, NONE, "sendInputTexts", "b count 0..127, count*(u text)"},
      {-85, NONE, "sendCaptchaChar", "b zero 0..0, b char"},
      {-28, 16, "sendTopUpForm", "u first, u second"},
      {-28, 37, "setProtectionCode", "i code"},
      {-28, 39, "sendCodeInput", "i code"},
      {-28, 41, "cancelProtection", "i code"},
      {37, NONE, "canvasInt37", "i value"},
      {76, NONE, "canvasInt76", "i value"},
      {77, NONE, "canvasInt77", "i value"},
      {17, NONE, "canvasText17", "u text"},
      {53, NONE, "canvasText53", "u text"},
      {50, NONE, "canvasNoArg50", ""},

      // The player's own points and companions
      {-30, 16, "raisePoints", "b row, s amount"},
      {-30, 18, "raiseDisciplePoints", "b row, s amount"},
      {-30, 20, "raisePartnerPoints", "b row, s amount"},
      {112, NONE, "requestIntrinsic", "b action"},
      {3, NONE, "partnerInfo", "b action 0..1, action=1(b value)"},
      {-107, NONE, "requestPetInfo", ""},
      {-108, NONE, "petOrder", "b order"},
      {-96, NONE, "sendPanelText", "u text, b row"},
  };
  return forms;
}

}  // namespace practice
