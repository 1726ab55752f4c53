#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "panel/combine_effect.h"
#include "panel/notice_entry.h"
#include "panel/panel_info.h"
#include "panel/panel_list.h"
#include "panel/panel_page.h"
#include "panel/rank_entry.h"

class Canvas;
class Char;
class ChatPopup;
class ClanIconDialog;
class Command;
class Item;
class TextFont;
class TouchScroller;
struct ClanMessage;
struct Skill;
struct SkillTemplate;
struct SpeechLine;

// The tabbed window that slides in over the world: character sheet, shops, box, lists. The main panel stands
// at the left; on a wide screen a second one beside it keeps it company.
class PanelScreen : public PanelList, public CombineEffect {
 public:
  enum Type {
    TYPE_CHARACTER,
    TYPE_SHOP,
    TYPE_BOX,
    TYPE_ZONES,
    TYPE_MAP,
    TYPE_BAG,
    TYPE_MESSAGES,
    TYPE_ACHIEVEMENTS,
    TYPE_COMMANDS,
    TYPE_FRIENDS,
    TYPE_COMBINE,
    TYPE_TRADE,
    TYPE_TRADE_SIDE,
    TYPE_DESTINATIONS,
    TYPE_RANKING,
    TYPE_ENEMIES,
    TYPE_SHOP_SIDE,
    TYPE_FLAGS,
    TYPE_OPTIONS,
    TYPE_ACCOUNT,
    TYPE_DISCIPLE,
    TYPE_AUTO_REVIVE,
    TYPE_NOTICES,
    TYPE_NOTICE_TEXT,
    TYPE_SERVER_ROWS,
    TYPE_PLAYER_INFO,
    TYPE_PARTNER,
    TYPE_BOSS_GROUPS,
    TYPE_BOSS_NOTICES,
    TYPE_COUNT
  };
  using Caption = std::vector<std::string>;  // one or two lines
  using Captions = std::vector<Caption>;     // one for each tab
  using Items = std::vector<std::shared_ptr<Item>>;

  enum Position { LEFT, RIGHT, SAME };  // where setType puts the panel; SAME: where it stands

  // What comes with a login and ends with it.
  struct Login {
    std::string intrinsicText;  // the own innate skill
    int intrinsicIcon = 0;
    std::vector<std::shared_ptr<SpeechLine>> messages;  // the newest first
    std::function<void(PanelScreen&)> waitingPage;
  };
  static Login& login() { return perLogin<Login>(); }

  // What all panels of a client share.
  struct Shared {
    std::shared_ptr<PanelScreen> main, second;  // the main one is made on first use
    bool secondFocused = false;
    std::weak_ptr<Command> rowMenu;  // the first entry of what was shown last
    int standardWidth = 240;         // the canvas sets it at the start
    int lowGraphicSetting = 0;
    bool mapAvailable = true;
    std::string shopGreeting;
    std::vector<Items> shopItems;  // by tab
    int64_t shopRowAskedAt = 0;    // 0 once the list has come anew
    struct ServerRow {
      int icon = 0;
      std::string text;
    };
    std::vector<std::vector<ServerRow>> serverRows;  // of the server's own lists, by tab
    std::vector<NoticeEntry> noticeList;
    std::vector<std::string> textLines;  // of the text pages
    ImagePtr planetMapImage, moneyImage, goldBarImage, gemImage, lockedGemImage, upArrowImage, downArrowImage,
        newImage, ticketImage;
  };
  static Shared& shared();
  static PanelScreen& instance();                                 // the main panel
  static PanelScreen* second() { return shared().second.get(); }  // null while there is one panel
  static void loadImages();

  PanelScreen();
  ~PanelScreen();

  // The frame.
  void setType(int position);  // lays out `type`
  void show();
  void goBack();   // to the page before, else slides out
  void hide();     // at once; a panel that has just opened stays
  void hideNow();  // the same for any panel: another screen comes, or the world goes
  // For a row that slides the panel out before it acts. Nothing while the panel has just opened.
  std::function<void()> closingThen(std::function<void()> action);
  std::function<void()> closingAndGo(std::function<void()> go);  // the same for a journey: not for the dead
  void closeForServer();  // a panel that has just opened closes a moment later
  void resetTabMemory();
  void updateSelection();         // once per step: motion, and what was chosen
  void updateKey();               // once per step while it has the input
  void scrollByWheel(int lines);  // up is positive
  void paint(Canvas& g);
  bool isShopType() const { return type == TYPE_SHOP; }
  bool isPressed() { return listPressed || page().holdsPointer(); }  // even if the pointer has left it since
  static constexpr int CLAN_TAB = 3;  // of the character's sheet, once the tasks have come to the clans
  bool hasClanTab() const { return type == TYPE_CHARACTER && tabNames.size() == 5; }
  bool showsClan() const { return isOpen() && hasClanTab() && tab == CLAN_TAB; }
  bool isMain() const;
  static bool hasRoomForTwo();            // panels side by side
  static PanelScreen& makeSecondPanel();  // at the right, for the caller to open
  static void openBagBeside();            // where there is room

  // For the pages.
  PanelPage& page() override;                                        // of the open tab
  void showRowMenu(std::vector<std::shared_ptr<Command>> commands);  // under the selected row
  void standStill() { slideOffset = slideTarget = 0; }               // a page replaces another one
  bool isOpen() const { return isShown && !isLeaving(); }
  bool isTrading() const { return isOpen() && type == TYPE_TRADE; }
  void slideOut();
  void returnToSheet();
  void openTab();

  // For a page that the server opens: at once, or when the player has ended a trade or the line that he is
  // typing into the panel. Only the last such page waits, for it would have replaced the others.
  void showForServer(std::function<void(PanelScreen&)> open);
  void showWaitingPage();  // every step

  // Where the item of a bag row is.
  struct ItemPlace {
    bool isWorn = false;  // else in the bag
    int index = -1;
  };
  ItemPlace placeOfRow(int row);
  static std::shared_ptr<Item> itemAt(const ItemPlace& place);
  // Menu and description of the item in the chosen row; without one there is nothing to show.
  void showItemMenu(const std::shared_ptr<Item>& item, std::vector<std::shared_ptr<Command>> commands);

  // Openers: the caller shows the panel afterwards, unless it is shown already.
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
  void openRanking(bool asksServer);
  void openFlagList();
  void openOptions();
  void openAccountList();
  void openAutoRevive();
  void openDisciple();
  void openPartner();
  void openDiscipleInfo();  // asks the server; its answer opens the page
  void openPartnerInfo();
  void openNoticeList();
  void openNoticeText(const NoticeEntry& notice);
  void openServerRows();
  void openPlayerInfo();
  void openBossGroups();
  void openBossNotices(int group);
  void openClanIconChooser(const std::string& newClanName = "");

  void addMessage(std::shared_ptr<SpeechLine> line);
  void addCommand(std::shared_ptr<Command> command);
  void clearCombineList();
  std::vector<int> combineSlots() const;

  PanelInfo info;
  bool isShown = false;
  bool closing = false;  // begins to slide out
  int type = TYPE_CHARACTER;
  int position = 0;
  int frameX = 0, frameY = 0, frameWidth = 0, frameHeight = 0;
  int slideOffset = 0, slideTarget = 0;
  int openDelay = 0;  // steps in which it can't be closed
  int tabBarX = 0, tabWidth = 0;
  Captions tabNames;                            // of the open type
  std::array<Captions, TYPE_COUNT> tabTable;    // where the server or the tasks name them
  std::array<int, TYPE_COUNT> rememberedTab{};  // -1: none
  std::shared_ptr<Command> closeCommand;
  std::shared_ptr<Char> targetChar;  // whom the panel is about

  // Items.
  Items combineList, flagList;
  int shopKind = -1;  // -1 no shop
  std::vector<int> shopPage, shopPageCount;
  int boxUsedSlots = 0;
  bool boxItemsUsable = false;
  std::vector<std::string> combineGuideLines, combineHeaderLines;

  // People.
  std::vector<std::shared_ptr<SpeechLine>> friendList, enemyList;
  std::vector<RankEntry> rankingList;
  std::string listTitle;
  bool rankingAsksServer = false;  // about the chosen row; else it opens a menu
  std::vector<std::shared_ptr<Command>> commandList;

  // What lies over the panel.
  std::shared_ptr<ClanIconDialog> iconDialog;
  std::shared_ptr<ChatPopup> infoPopup;

 private:
  struct Tab;
  struct Kind;
  static constexpr int NO_TYPE = -1;

  static const Kind& kindOf(int type);
  void settle();  // ends what the open kind has begun
  const Tab& openedTab() const;
  Captions captions() const;
  void open(int newType, int newPosition = LEFT, int newShopKind = -1);

  const Items& combinedItems() const override { return combineList; }
  void afterCombining(bool showsBag, bool leaves) override;

  void updateMotion();
  void slide();
  void finishClosing();
  void closed();
  void forgetPerson();  // whom the panel was about
  void openFollower(int newType);
  void setText(const std::vector<std::string>& lines);  // of a text page, wrapped

  bool isLeaving() const { return closing || (position == LEFT && slideTarget == contentWidth); }
  void leave(int next);  // for a page of this type, or of none
  void closeRowMenu();

  void updateTabBar();
  void stepTab(int direction);
  void tapTab(int index);
  void changeTab(int newTab);
  void paintTabBar(Canvas& g) const;
  std::string title() const;
  void paintMoneyBar(Canvas& g) const;

  std::map<const Tab*, std::unique_ptr<PanelPage>> pages_;
  std::function<void()> afterClose_;
  bool closeAsked_ = false;
  int slideFraction_ = 0;
  int hoverTab_ = -1;
};
