/*
 * Turns the number of a chosen command into an action, and builds the menus and prompts whose
 * commands carry those numbers. A choice enters through perform, which tries the invitations
 * first, then what is done to another player, then the player's own actions, until one of them
 * takes it. What a command needs later, such as an inviter or a pair of numbers, travels in its
 * ActionParam and is checked for its type when it comes back. Prompts wait in pendingDialog, and
 * most answers end as a request to the server.
 */
#include <algorithm>

#include "app/game_app.h"
#include "app/game_canvas.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "texts/text_table.h"
#include "ui/login/server_list_screen.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/command.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/timed_prompt.h"
#include "world/char/char.h"
#include "world/effects/overlay_object.h"
#include "world/map/tile_map.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

namespace {

// What is asked of another player, and the answer.
enum Invitation { DUEL = 3, TRAINING = 4 };
// The stage of an invitation, sent as the first argument of answerInvite with the kind and the
// character's id.
enum Step { ASK = 0, ACCEPT = 1, WATCH = 2 };

// The numbers that commands carry. Several share one case, as DISMISS, DISMISS_2 and DISMISS_3 do,
// so a number can't be dropped just because another does the same.
enum Action {
  DISMISS = 1,
  CLOSE_MENU = 2,
  ACCEPT_DUEL = 2000,
  DISMISS_2 = 2001,
  ASK_DUEL = 2003,
  ASK_TRAINING = 2004,
  ACCEPT_TRAINING = 2005,
  WATCH_TRAINING = 2006,
  EXIT = 2007,
  REFUSE = 2009,
  APPROACHED = 8002,
  OPEN_PANEL = 11000,
  NEXT_FOCUS = 11001,
  CLOSE_PANEL = 11002,
  DEATH_MENU = 11038,
  NPC_OPTION = 11057,
  USE_SLOT = 11059,
  CHANGE_ZONE = 11067,
  ADD_FRIEND = 11112,
  ASK_TRADE = 11113,
  ACCEPT_TRADE = 11114,
  PLAYER_OPTION = 11115,
  PUT_ON_SCREEN = 11120,
  PUT_ON_KEY = 11121,
  OPEN_LINK = 12000,
  DISMISS_3 = 12001,
  JOIN_CLAN = 12002,
  REFUSE_CLAN = 12003,
  USE_SKILL = 12004,
  SERVER_LIST = 12005,
  EXIT_2 = 12006,
  OPEN_PANEL_2 = 110001,
  CLOSE_MENU_2 = 110004,
  // Has no case in the three switches, so choosing it sends no request.
  WAIT_DEAD = 110381,
  GO_HOME = 110382,
  REVIVE_HERE = 110383,
  INVITE_TO_CLAN = 110391
};

RequestService& requests() { return RequestService::instance(); }
GameCanvas& canvas() { return GameCanvas::getInstance(); }

// Gives null when the param holds something other than a character, so callers test the result and
// not the param.
CharPtr charOf(const ActionParam& param) {
  const CharPtr* character = paramAs<CharPtr>(param);
  return character ? *character : nullptr;
}
// Stands in with -1 for an inviter that is null, so an answer can still be sent.
int idOf(const CharPtr& character) { return character ? character->charId : -1; }

// The server's friend, trade and clan requests.
constexpr int addAsFriend = 1, inviteToTrade = 0, acceptTrade = 1, inviteToClan = 0;

}  // namespace

// The order matters only for a number handled twice: the first function that returns true ends the
// search. performOwnAction comes last and ignores numbers it doesn't know.
void WorldScreen::perform(int actionId, const ActionParam& param) {
  if (!performInvitation(actionId, param) && !performPlayerAction(actionId, param))
    performOwnAction(actionId, param);
}

// The questions that other players and clans ask, and the answers.
bool WorldScreen::performInvitation(int actionId, const ActionParam& param) {
  // Taken as a shared pointer of its own, so the character stays alive when answer drops the
  // prompt before the request runs.
  const CharPtr inviter = charOf(param);
  // Takes the prompt away first, then sends. It returns true so that a case can hand its result
  // straight back to perform.
  const auto answer = [&](auto request) {
    pendingDialog = nullptr;
    canvas().endDlg();
    request();
    return true;
  };
  switch (actionId) {
    case ACCEPT_DUEL:
      return answer([&] {
        requests().answerInvite(ACCEPT, DUEL, idOf(inviter));
        if (inviter) requests().sendMove();
      });
    case ACCEPT_TRAINING:
      return answer([&] { requests().answerInvite(ACCEPT, TRAINING, idOf(inviter)); });
    case ACCEPT_TRADE:
      return answer([&] {
        if (inviter) requests().trade(acceptTrade, inviter->charId, -1, -1);
      });
    case JOIN_CLAN:
    case REFUSE_CLAN:
      return answer([&] {
        const auto* invitation = paramAs<CommandParam>(param);
        if (!invitation) return;
        // Yes goes out as 1 and no as 2, with the two numbers the server gave in showServerPrompt,
        // so that it knows which question is meant.
        requests().answerQuestion(actionId == JOIN_CLAN ? 1 : 2, -1, invitation->first, invitation->second);
      });
    // Only drops the prompt. The other side is sent nothing.
    case REFUSE:
      pendingDialog = nullptr;
      return true;
    default:
      return false;
  }
}

// What the menu of another player offers.
bool WorldScreen::performPlayerAction(int actionId, const ActionParam& param) {
  // Whoever is in focus now, not when the menu opened. The focus holds no ownership, so this can
  // be null. Friend and trade requests use the character in the param instead.
  const CharPtr player = Char::getOwnChar().focus.character.lock();
  switch (actionId) {
    case ASK_DUEL:
    case ASK_TRAINING:
    case WATCH_TRAINING:
      canvas().endDlg();
      if (!player) return true;  // gone while the menu was open
      if (actionId == ASK_DUEL) NoticeBox::showWait();
      // ASK_DUEL sends ASK with DUEL, ASK_TRAINING sends ASK with TRAINING, and WATCH_TRAINING
      // sends WATCH with TRAINING.
      requests().answerInvite(actionId == WATCH_TRAINING ? WATCH : ASK,
                              actionId == ASK_DUEL ? DUEL : TRAINING, player->charId);
      return true;
    case PLAYER_OPTION:
      if (!player) return true;
      NoticeBox::showWait();
      requests().playerAction(player->charId, player->menuValue);
      return true;
    case INVITE_TO_CLAN:
      if (player) requests().answerQuestion(inviteToClan, player->charId, -1, -1);
      return true;
    case ADD_FRIEND:
      if (const CharPtr chosen = charOf(param)) requests().friendAction(addAsFriend, chosen->charId);
      return true;
    case ASK_TRADE:
      if (const CharPtr chosen = charOf(param)) requests().trade(inviteToTrade, chosen->charId, -1, -1);
      return true;
    default:
      return false;
  }
}

// Opens the panel at once with the commands known here, then asks the server for the player's
// details and further actions. Does nothing without a player in focus.
void WorldScreen::openPlayerMenu() {
  const CharPtr player = Char::getOwnChar().focus.character.lock();
  if (!player) return;
  NoticeBox::showWait();
  buildPlayerMenu();
  canvas().panel->openCommandList(player);
  canvas().panel->show();
  requests().viewPlayer(player->charId);
  requests().requestPlayerActions(player->charId);
}

void WorldScreen::performOwnAction(int actionId, const ActionParam& param) {
  switch (actionId) {
    case DISMISS:
    case DISMISS_2:
    case DISMISS_3:
      canvas().endDlg();
      break;
    case CLOSE_MENU:
    case CLOSE_MENU_2:
      canvas().menu->showing = false;
      break;
    case EXIT:
    case EXIT_2:
      canvas().endDlg();
      GameApp::getInstance().exit();
      break;
    case APPROACHED:
      // The gate check is skipped, as the player has walked up to the focus and a gate underfoot
      // must not take the action over.
      fireAtFocus(true);
      canvas().clearKeys();
      break;
    case OPEN_PANEL:
    case OPEN_PANEL_2:
      openMainPanel();
      break;
    case CLOSE_PANEL:
      canvas().panel->goBack();
      break;
    case NEXT_FOCUS:
      Char::getOwnChar().cycleFocus();
      break;
    case DEATH_MENU:
      showDeathMenu();
      break;
    case GO_HOME:
      requests().returnTownDead();
      break;
    case REVIVE_HERE:
      requests().reviveHere();
      break;
    case NPC_OPTION:
      chooseNpcOption(param);
      break;
    case USE_SLOT:
      // selected is -1 when no slot is chosen, and the list may be shorter than the slot number,
      // so both ends are checked before indexing.
      if (const SkillBar& bar = shared().skillBar;
          bar.selected >= 0 && bar.selected < std::ssize(bar.onScreenSkills))
        useSkillNow(bar.onScreenSkills[bar.selected]);
      center = nullptr;
      break;
    case USE_SKILL:
      if (Skill* const* skill = paramAs<Skill*>(param)) useSkillNow(*skill);
      break;
    case PUT_ON_SCREEN:
      // The slots are sent after the change, so the server gets the new arrangement. With a param
      // of another type nothing changes and the present one is sent.
      if (const auto* choice = paramAs<SkillBar::SlotChoice>(param))
        SkillBar::put(shared().skillBar.onScreenSkills, *choice);
      shared().skillBar.sendOnScreenSkills();
      break;
    case PUT_ON_KEY:
      if (const auto* choice = paramAs<SkillBar::SlotChoice>(param))
        SkillBar::put(shared().skillBar.keySkills, *choice);
      shared().skillBar.sendKeySkills();
      break;
    case CHANGE_ZONE:
      changeZone();
      break;
    case OPEN_LINK:
      requests().clanSetup(1, -1, "");
      break;
    case SERVER_LIST:
      canvas().endDlg();
      ServerListScreen::showServerList();
      break;
  }
}

// Choosing the zone the player is already in gives a notice and no request, so no wait box is left
// up for it.
void WorldScreen::changeZone() {
  const int zone = shared().zoneChoice;
  if (TileMap::getInstance().zoneId == zone) {
    shared().infoTicker->addInfo(TextTable::getInstance().alreadyInZone);
    return;
  }
  requests().changeZone(zone);
  NoticeBox::showWait();
}

// An NPC that asked about an item on the ground picks it up on a yes.
void WorldScreen::chooseNpcOption(const ActionParam& param) {
  const NpcPtr* npc = paramAs<NpcPtr>(param);
  if (!npc || !*npc) return;
  const auto isPopup = [](const auto& object) {
    return dynamic_cast<const ChatPopup*>(object.get()) != nullptr;
  };
  std::erase_if(OverlayObject::shared().worldObjects, isPopup);
  // The row in the menu is the answer itself: showNpcMenu gives all rows the same number and NPC.
  const int choice = canvas().menu->selected, itemId = (*npc)->confirmItemId;
  // An itemId of 0 marks an ordinary NPC, whose row goes to the server. Otherwise row 0 is yes and
  // picks the item up, and another row sends nothing.
  if (itemId == 0) {
    requests().npcOption((*npc)->templateId(), choice);
  } else if (choice == 0) {
    requests().pickItem(itemId);
  }
}

void WorldScreen::openMainPanel() {
  canvas().panel->openCharacterSheet();
  canvas().panel->show();
}

void WorldScreen::showDeathMenu() {
  // The menu starts at caption 1; caption 0 is not one of its rows.
  const auto& captions = TextTable::getInstance().deathMenu;
  canvas().menu->show({std::make_shared<Command>(captions[1], WAIT_DEAD),
                       std::make_shared<Command>(captions[2], GO_HOME),
                       std::make_shared<Command>(captions[3], REVIVE_HERE)});
}

// Keep the texts in the order given, because chooseNpcOption reports only the index of the chosen
// row.
void WorldScreen::showNpcMenu(const std::vector<std::string>& texts, const NpcPtr& npc) {
  std::vector<CommandPtr> commands;
  for (const std::string& text : texts) commands.push_back(std::make_shared<Command>(text, NPC_OPTION, npc));
  canvas().menu->show(std::move(commands));
}

void WorldScreen::showServerPrompt(const std::string& text, int first, int second) {
  const TextTable& texts = TextTable::getInstance();
  // Both answers carry the same pair. With 5 and 9, yes sends 1, -1, 5, 9 and no sends 2, -1, 5,
  // 9.
  const CommandParam numbers{first, second};
  showPrompt(text, std::make_shared<Command>(texts.captionYes, JOIN_CLAN, numbers),
             std::make_shared<Command>(texts.captionNo, REFUSE_CLAN, numbers));
}

void WorldScreen::showPrompt(const std::string& text, std::shared_ptr<Command> accept,
                             std::shared_ptr<Command> reject) {
  // There is one place for a prompt, so a new one replaces the one still waiting.
  pendingDialog = std::make_shared<TimedPrompt>(text, std::move(accept), std::move(reject));
}

// Ignored when the inviter is not found or the kind is neither 3 for a duel nor 4 for training.
// The kind decides which number the OK command carries.
void WorldScreen::showChallengeInvite(int charId, const std::string& text, int kind) {
  const CharPtr inviter = findCharById(charId);
  if (!inviter || (kind != DUEL && kind != TRAINING)) return;
  const TextTable& texts = TextTable::getInstance();
  showPrompt(
      text,
      std::make_shared<Command>(texts.captionOk, kind == TRAINING ? ACCEPT_TRAINING : ACCEPT_DUEL, inviter),
      std::make_shared<Command>(texts.captionClose, REFUSE, inviter));
}

// The inviter travels in both commands. Accepting reads the id from it, and refusing only closes
// the prompt.
void WorldScreen::showTradeInvite(int charId) {
  const CharPtr inviter = findCharById(charId);
  if (!inviter) return;
  const TextTable& texts = TextTable::getInstance();
  showPrompt(inviter->name + texts.wantsToTrade,
             std::make_shared<Command>(texts.captionYes, ACCEPT_TRADE, inviter),
             std::make_shared<Command>(texts.captionNo, REFUSE, inviter));
}

// Looks the flag up among the loaded icons and puts its image on the character. A flag that is not
// there yet is asked for from the server, and this call then leaves the character as it was.
void WorldScreen::setHeadIcon(int charId, int flag) {
  constexpr int askForFlag = 2;
  const auto& icons = shared().flagImages;
  const CharPtr character = findAnyChar(charId);
  // With an empty table the request below still goes out, even for an unknown character.
  if (!character && !icons.empty()) return;
  // Searched from the back, so the latest entry wins when a key is there twice. The flag is
  // narrowed to a signed byte first: 200 is looked up as -56.
  const auto found = std::find_if(icons.rbegin(), icons.rend(), [flag](const HeadIconEntry& icon) {
    return icon.key == static_cast<int8_t>(flag);
  });
  if (found == icons.rend()) {
    requests().npcService(askForFlag, flag);
  } else {
    // The character can't be null here: a match needs a table with entries, and with those a null
    // character has already returned.
    character->flagIcon = found->imageId;
  }
}

void WorldScreen::showNpcPopup(const std::string& text) {
  constexpr int portrait = 1139, lifeFrames = 100000, close = 1001;
  canvas().endDlg();
  const auto speaker = std::make_shared<NpcChar>(-1, 0, 0, 0, 0, portrait);
  ChatPopup::showServerText(text, lifeFrames, speaker);
  // Read after showServerText, so that the close command is put on the popup just made.
  const ChatPopupPtr& popup = ChatPopup::shared().currentServerText;
  popup->leftCommand =
      std::make_shared<Command>(TextTable::getInstance().captionClose, popup.get(), close, ActionParam{},
                                canvas().halfWidth - 35, canvas().height - 35);
}
