#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/client.h"
#include "engine/bytes.h"

// What the server is told of the platform and the screen.
struct ClientKind {
  int type, zoom;
  int width, height;
};

// How the server knows a mob: by its place in the map's list, a pet by the id of its owner.
struct MobId {
  int index;
  bool isPet;
};

// Everything the client says to the server: one operation, one message. A request returns nothing;
// the answer comes as a server message. Numbers are cut to the width of their field.
class RequestService {
 public:
  static RequestService& instance() { return perClient<RequestService>(); }

  // Account and set-up
  void requestGuestAccount(std::string_view name);
  void login(std::string_view account, std::string_view password, std::string_view version, int kind);
  void registerAccount(std::string_view account, std::string_view password, std::string_view guestName);
  void setClientType(const ClientKind& client);
  void setClientTypeSecond(const ClientKind& client);
  void sendAccountForm(const std::array<std::string, 9>& fields);
  void requestSelectChar();
  void selectCharacter(int charId);
  void createCharacter(std::string_view name, int race, int hair);

  // Downloads; most prefer the second session
  void requestGameData();
  void requestResource(int step, const std::vector<int>& ids = {});  // a DownloadStep
  void sendImageVersions(const std::vector<std::string>& sources = {});
  void sendServerData(int action, int key, const std::optional<Bytes>& data);
  void requestMapData();
  void requestSkillData();
  void requestItemData();
  void requestMapTemplate(int mapId);
  void sendClientReady();
  void requestDecorationImage(int bgId);
  void requestImage(int imageId);
  void requestMobTemplate(int templateId);
  void requestEffectData(int effectId);
  void requestImageByName(std::string_view name);
  void requestBackPartImage(int partId);
  void requestClanIcon(int iconId);
  void requestLevelCaptions(int race);
  void sendStoredCode();
  void sendStoredCodeSecond();
  void pingReplyA();
  void pingReplyB();

  // Movement, combat and skills
  void sendMove(bool inAir, int x, std::optional<int> y);  // no y: the same height
  void requestGateChange();
  void requestGateChangeSpecial();
  void changeZone(int zone);
  // Kind 1 or 2 names the form that carries mobs and characters together; 0 sends nothing.
  void attack(const std::vector<MobId>& mobs, const std::vector<int>& charIds, int facing, int kind);
  void selectSkill(int skillTemplateId);
  void skillState(int phase);
  void useSpecialSkill(int skillId, int x, int y, int facing, int targetX, int targetY);
  void saveSkillSlots(const std::vector<int>& skillTemplateIds);  // -1 for an empty slot
  void pickItem(int itemId);
  void returnTownDead();
  void reviveHere();
  void fusion(int mode);
  void challenge(int charId);
  void transportNow();
  void sendPeriodicNotice();
  void sendElapsedSeconds(int seconds);
  void requestWorldRefresh();

  // Items, shops and trade
  void useItem(int step, int place, int index, int templateId);  // an ItemStep, an ItemStore
  void moveItem(int way, int index);                             // an ItemMove
  void shopItem(int way, int id, int quantity);                  // a Purchase
  void sellItem(int step, int place, int index);
  void selectItems(const std::vector<int>& slots);
  void combine(int step, const std::vector<int>& slots);  // a SmithStep
  void trade(int step, int playerId = -1, int index = -1, int quantity = -1);
  void consignment(int step, int id, int currency, int price, int quantity);  // a MarketStep
  void lockInventory(int code);
  void npcService(int step, int value);  // a FlagStep
  void requestMagicTree(int step);       // a TreeStep
  void selectTransportDestination(int index);
  void luckyRound(int step, int value);  // a WheelStep
  void claimGems(int row);

  // Chat, friends and clan
  void chat(std::string_view text);
  void chatPlayer(std::string_view text, int charId);
  void chatWorld(std::string_view text);
  void friendAction(int step, int charId);  // a FriendStep
  void enemy(int step, int charId);         // an EnemyStep
  void goToFriend(int charId);
  void viewPlayer(int charId);
  void requestPlayerActions(int charId);
  void playerAction(int charId, int value);
  void answerInvite(int kind, int action, int id);
  void answerQuestion(int action, int charId, int value1, int value2);
  void searchClan(std::string_view name);
  void requestClanMembers(int clanId);
  void clanMessage(int kind, std::string_view text, int id);
  void clanDonate(int messageId);
  void clanJoinReply(int messageId, int answer);
  void clanRole(int memberId, int role);
  void leaveClan();
  void clanSetup(int step, int iconId, std::string_view text);  // a ClanSetup

  // NPCs, menus and dialogs
  void talkToNpc(int npcTemplateId);
  void menu(int npcTemplateId, int menuId, int optionId);
  void npcOption(int npcTemplateId, int option);
  void serverMenu(int param);
  void answerPrompt(int id, std::string_view text);
  void sendInputTexts(const std::vector<std::string>& fields);
  void sendCaptchaChar(int c);
  void sendTopUpForm(std::string_view first, std::string_view second);
  void sendRename(std::string_view name, int charId);
  void setProtectionCode(int code);
  void sendCodeInput(int code);
  void cancelProtection(int code);
  void canvasText17(std::string_view text);
  void canvasInt37(int value);
  void canvasNoArg50();
  void canvasText53(std::string_view text);
  void canvasInt76(int value);
  void canvasInt77(int value);

  // Panel
  void raisePoints(int owner, int value, int times);  // a BaseValue, and whose it is
  void requestZoneList();
  void requestIntrinsic(int action);
  void radar(int action, int cardId);
  void menuExtra();
  void requestPartner();
  void partnerCommand(int value);
  void requestPetInfo();
  void petOrder(int order);
  void sendPanelText(std::string_view text, int row);

  // The download that runs uses the main session because there was no second one.
  bool resourceViaMainSession = false;
};
