/*
 * Connects the names of requests with the functions that answer them. The handlers come from the
 * headers of the individual subjects and share one form: they take the visitor and the request,
 * and reply by sending packets to the visitor. A newcomer passes through several entries in turn:
 * "login" sets the account, "selectCharacter" lists its characters or, given an id, enters the
 * world, and "createCharacter" adds one and sends the list again.
 */
#include "practice/answers.h"

#include "practice/accounts.h"
#include "practice/achievements.h"
#include "practice/bag.h"
#include "practice/bean_tree.h"
#include "practice/capsules.h"
#include "practice/cards.h"
#include "practice/clans.h"
#include "practice/data_blocks.h"
#include "practice/fight.h"
#include "practice/flags.h"
#include "practice/followers.h"
#include "practice/innate.h"
#include "practice/market.h"
#include "practice/news.h"
#include "practice/people.h"
#include "practice/pictures.h"
#include "practice/shops.h"
#include "practice/smithy.h"
#include "practice/spells.h"
#include "practice/talk.h"
#include "practice/wheel.h"
#include "practice/world.h"

namespace practice {

// The table is built at the first call and shared by all later ones. Its keys are views of string
// literals, which live as long as the program; a key made from a temporary string would be left
// dangling. Names have to match exactly, with case, and needn't resemble the function: "claimGems"
// leads to claimReward, and two names lead to passGate. If a name were listed twice, the map would
// keep the first entry and silently drop the second, so look for the name before adding one.
const std::map<std::string_view, Answer>& answers() {
  static const std::map<std::string_view, Answer> table = {
      // Accounts and characters
      {"setClientType", answerClientType},
      {"requestGuestAccount", makeGuestAccount},
      {"login", login},
      {"registerAccount", registerAccount},
      {"sendAccountForm", registerByForm},
      {"selectCharacter", selectCharacter},
      {"createCharacter", createCharacter},

      // Data and pictures
      {"requestGameData", sendGameData},
      {"requestMapData", sendMapData},
      {"requestSkillData", sendSkillData},
      {"requestItemData", sendItemData},
      {"requestLevelCaptions", sendLevelNames},
      {"requestResource", answerResource},
      {"requestImage", sendSmallImage},
      {"requestDecorationImage", sendDecoration},
      {"requestBackPartImage", sendBackPart},
      {"requestImageByName", sendNamedPicture},

      // Moving about
      {"sendMove", move},
      {"requestGateChange", passGate},
      {"requestGateChangeSpecial", passGate},
      {"changeZone", changeZone},
      {"requestZoneList", sendZoneList},
      {"selectTransportDestination", chooseDestination},
      {"requestMapTemplate", sendMapTemplate},
      {"requestWorldRefresh", refreshWorld},

      // Fighting
      {"selectSkill", selectSkill},
      {"attackMobs", attackMobs},
      {"attackChars", attackChars},
      {"skillState", changeSkillState},
      {"useSpecialSkill", aimAtPoint},
      {"pickItem", pickItem},
      {"returnTownDead", returnHome},
      {"reviveHere", reviveHere},

      // Talk
      {"talkToNpc", talkToNpc},
      {"npcOption", answerNpc},
      {"menu", chooseFromMenu},
      {"chat", chat},
      {"chatPlayer", chatPrivately},
      {"chatWorld", chatWithWorld},

      // Other players
      {"viewPlayer", viewPlayer},
      {"requestPlayerActions", offerActions},
      {"playerAction", actOnPlayer},
      {"friendAction", manageFriends},
      {"goToFriend", visitFriend},
      {"enemy", manageEnemies},
      {"answerInvite", inviteToDuel},
      {"challenge", challenge},

      {"npcService", handleFlags},

      // Clans
      {"searchClan", searchClans},
      {"requestClanMembers", sendClanMembers},
      {"clanSetup", setUpClan},
      {"clanMessage", writeOnBoard},
      {"clanDonate", giveBeans},
      {"clanJoinReply", answerJoinRequest},
      {"clanRole", changeRank},
      {"leaveClan", leaveClan},
      {"answerQuestion", answerQuestion},
      {"requestClanIcon", sendClanIcon},

      // Things and points
      {"useItem", useItem},
      {"moveItem", moveItem},
      {"lockInventory", refuseCode},
      {"trade", trade},
      {"radar", openCards},
      {"shopItem", buy},
      {"consignment", visitMarket},
      {"sellItem", sell},
      {"requestMagicTree", tendTree},
      {"raisePoints", raisePoints},
      {"requestIntrinsic", askAboutInnate},
      {"combine", combine},
      {"requestPetInfo", sendDisciple},
      {"petOrder", orderDisciple},
      {"requestPartner", callPartner},
      {"canvasNoArg50", sendNews},
      {"luckyRound", turnWheel},
      {"claimGems", claimReward},
      {"saveSkillSlots", saveSkillSlots},
      {"sendTopUpForm", refuseCard},
  };
  // Returned as a constant reference, so callers can't change the table and have to look names up
  // with find() or at(); operator[] isn't available on a constant map, as it would insert names it
  // doesn't know.
  return table;
}

}  // namespace practice
