#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/clan_member.h"
#include "graphics/image.h"
#include "panel/combine_effect.h"
#include "panel/notice_entry.h"
#include "panel/panel_list.h"
#include "panel/rank_entry.h"
#include "ui/widgets/action_listener.h"
#include "ui/widgets/chat_listener.h"

class Canvas;
class Char;
class ChatPopup;
class ChatTextField;
class ClanIconDialog;
class Command;
class Item;
class TextFont;
class TouchScroller;
struct Clan;
struct ClanMessage;
struct Skill;
struct SkillTemplate;
struct SpeechLine;

// The tabbed window that slides in over the world: character sheet, shops, box, lists. The main panel stands
// at the left; on a wide screen a second one beside it keeps it company.
class PanelScreen : public PanelList, public CombineEffect, public ActionListener, public ChatListener {
 public:
  enum Type {
    TYPE_CHARACTER, TYPE_SHOP, TYPE_BOX, TYPE_ZONES, TYPE_MAP,
    TYPE_BAG = 7, TYPE_MESSAGES, TYPE_ACHIEVEMENTS, TYPE_COMMANDS, TYPE_FRIENDS, TYPE_COMBINE, TYPE_TRADE,
    TYPE_DESTINATIONS, TYPE_RANKING, TYPE_ENEMIES, TYPE_SHOP_SIDE, TYPE_FLAGS, TYPE_OPTIONS, TYPE_ACCOUNT,
    TYPE_DISCIPLE, TYPE_AUTO_REVIVE, TYPE_NOTICES, TYPE_NOTICE_TEXT, TYPE_SERVER_LIST, TYPE_MOD_FUNCTIONS,
    TYPE_PLAYER_INFO, TYPE_PARTNER, TYPE_BOSS_GROUPS, TYPE_BOSS_NOTICES, TYPE_COUNT
  };
  using Caption = std::vector<std::string>;  // one or two lines
  using Captions = std::vector<Caption>;     // one for each tab
  using Items = std::vector<std::shared_ptr<Item>>;

  // What all panels of a client share.
  struct Shared {
    int standardWidth = 240;  // the canvas sets it at the start
    int lowGraphicSetting = 0;
    bool mapAvailable = true;
    bool deletionOffered = false;  // the server lets the player delete the account
    std::string intrinsicText;  // the own innate skill
    int intrinsicIcon = 0;
    std::string shopGreeting;
    bool followerAsked = false;  // the player wants to see a follower: the server's answer opens its page
    std::vector<NoticeEntry> noticeList;
    std::vector<std::string> functionRows, optionRows, modFunctionRows, accountRows, reviveRows;
    std::vector<std::string> textLines;  // of the text pages
    ImagePtr planetMapImage, handImage, moneyImage, goldBarImage, gemImage, lockedGemImage, upArrowImage,
        downArrowImage, starImage, starEmptyImage, star8Image, newImage, ticketImage;
  };
  static Shared& shared();
  static void loadImages();

  PanelScreen();
  ~PanelScreen();

  // The frame.
  void setType(int position);  // lays out `type`: 0 left, 1 right, 2 where it stands
  void show();
  void goBack();  // slides out, or one page back
  void hide();    // gone at once
  void resetTabMemory();
  void updateSelection();     // once per step: motion, and the row that fires
  void updateKey();           // once per step while it has the input
  void updateInputBarKeys();  // instead of updateKey while its chat bar is open
  void paint(Canvas& g);
  void perform(int actionId, const ActionParam& param) override;
  void onChatText(const std::string& text, const std::string& target) override;
  void onChatCancel() override;
  bool isShopType() const { return type == TYPE_SHOP; }

  // Openers: the caller shows the panel afterwards.
  void openCharacterSheet();
  void openShop(int kind);
  void openShopSidePanel();
  void openBox();
  void openBagPanel();
  void openZones();
  void openMapView();
  void openMessages();
  void openAchievements();
  void openCommandList(std::shared_ptr<Char> character);
  void openFriends();
  void openEnemies();
  void openCombine();
  void openTrade(std::shared_ptr<Char> partner);
  void openDestinationList();
  void openRanking(int flag);
  void openFlagList();
  void openOptions();
  void openAccountList();
  void openDisciple();
  void openPartner();
  void openDiscipleInfo();  // asks the server; its answer opens the page
  void openPartnerInfo();
  void openNoticeList();
  void openServerList();
  void openPlayerInfo();
  void openBossGroups();
  void openBossNotices();
  void openClanIconChooser();

  // Counted anew after the content of an open page has changed.
  void setBagRows(bool resetSelection);
  void setBoxRows();
  void setShopRows();
  void setShopSideRows();
  void setCombineRows();
  void setTradeRows(int side);  // 1 own, 0 partner
  void setFollowerEquipRows(bool partner);
  void setFollowerStatusRows(bool partner);
  void setFollowerCommandRows();
  void setSkillRows();
  void setFunctionRows();
  void setCommandRows();
  void setFlagRows();
  void setFriendRows();
  void setEnemyRows();
  void setRankingRows();
  void setMessageRows();
  void refreshMessageRows();
  void setClanRows();
  void layoutClanRows();

  void addMessage(std::shared_ptr<SpeechLine> line);
  void addCommand(std::shared_ptr<Command> command);
  void clearCombineList();
  void setClanMessageReceived(int received, int requested);
  void confirmItemUse(int kind, const std::string& question, int place, int index);
  void confirmItemSale(int kind, const std::string& question, int index);
  static int statDeltaToWorn(const Item& item);  // first option against the worn item of its kind
  static const TextFont& fontForColourKind(int kind, bool plain);

  bool isShown = false;
  bool closing = false;  // slides out
  int type = TYPE_CHARACTER;
  int position = 0;
  int frameX = 0, frameY = 0, frameWidth = 0, frameHeight = 0;
  int slideOffset = 0, slideTarget = 0;
  int openDelay = 0;  // steps in which it can't be closed
  Captions tabNames;
  std::array<Captions, TYPE_COUNT> tabTable;  // captions of every type
  std::array<int, TYPE_COUNT> rememberedTab{};  // -1: none
  Captions sheetTabNames, shopTabNames, infoTabNames;
  std::shared_ptr<Command> selectCommand, closeCommand;
  std::shared_ptr<Char> targetChar;  // whom the panel is about

  // Items.
  Items combineList, tradeOwnItems, tradePartnerItems, flagList;
  std::shared_ptr<Item> selectedItem;
  int shopKind = -1;  // -1 no shop
  std::vector<int> shopPage, shopPageCount;
  int boxUsedSlots = 0;
  bool boxItemsUsable = false;
  int tradeMoneyOffered = 0, tradeMoneyReceived = 0;
  bool tradeLocked = false, tradePartnerLocked = false, tradeAccepted = false;
  std::vector<std::string> combineGuideLines, combineHeaderLines;

  // People.
  std::vector<std::shared_ptr<SpeechLine>> messageList, friendList, enemyList;
  std::vector<RankEntry> rankingList;
  std::string listTitle;
  bool rankingFlag = false;
  std::vector<std::shared_ptr<Command>> commandList;
  std::vector<int> commandMenuIds;  // of the server's commands at the end of that list
  std::vector<std::string> destinationNames, destinationDetails;
  std::vector<std::string> followerCommands;
  bool worldChatShown = false;

  // The clan.
  std::vector<Clan> clanSearchResults;
  std::vector<ClanMember> clanMembers, viewedClanMembers;
  bool viewsOtherClan = false;  // viewedClanMembers are shown
  bool clanSearchMode = false, clanMessageMode = false, clanMemberMode = false;
  std::string clanHeaderText, clanStatusText;

  // What lies over the panel.
  std::shared_ptr<ChatTextField> inputBar;
  std::shared_ptr<ClanIconDialog> pendingInput;
  std::shared_ptr<ChatPopup> infoPopup;
};
