#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "panel/panel_info.h"
#include "panel/panel_list.h"
#include "panel/panel_page.h"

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
class PanelScreen : public PanelList {
 public:
  enum Type {
    TYPE_CHARACTER,
    TYPE_SHOP,
    TYPE_MARKET,  // where players sell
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

  // What comes with a login and ends with it.
  struct Login {
    std::string intrinsicText;  // the own innate skill
    int intrinsicIcon = 0;
    std::vector<std::shared_ptr<SpeechLine>> messages;  // the newest first
    std::optional<Type> waitingTrade, waitingPage;      // see showForServer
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
    ImagePtr planetMapImage, moneyImage, goldBarImage, gemImage, lockedGemImage, upArrowImage, downArrowImage,
        newImage, ticketImage;
  };
  static Shared& shared();
  static PanelScreen& instance();                                 // the main panel
  static PanelScreen* second() { return shared().second.get(); }  // null while there is one panel
  static void loadImages();

  PanelScreen();
  ~PanelScreen();

  // Shows a page, and on a wide screen what belongs beside it. The caller shows the panel afterwards, unless
  // it is shown already.
  void open(Type next);
  void openBeside();
  void openTab();
  void openClanIconChooser(const std::string& newClanName = "");
  void show();

  // For a page that the server opens: at once, or when the player has ended a trade or the line that he is
  // typing into the panel. Only the last such page waits, for it would have replaced the others, and a trade
  // before it. One trade replaces another.
  void showForServer(Type wanted);
  void showWaitingPage();  // every step

  void goBack();   // to the page before, else slides out
  void hide();     // at once; a panel that has just opened stays
  void hideNow();  // the same for any panel: another screen comes, or the world goes
  // For a row that slides the panel out before it acts. Nothing while the panel has just opened.
  std::function<void()> closingThen(std::function<void()> action);
  std::function<void()> closingAndGo(std::function<void()> go);  // the same for a journey: not for the dead
  void closeForServer();          // a panel that has just opened closes a moment later
  void updateSelection();         // once per step: motion, and what was chosen
  void updateKey();               // once per step while it has the input
  void scrollByWheel(int lines);  // up is positive
  void paint(Canvas& g);
  bool isPressed() { return listPressed || page().holdsPointer(); }  // even if the pointer has left it since
  static constexpr int CLAN_TAB = 3;  // of the character's sheet, once the tasks have come to the clans
  bool hasClanTab() const { return type == TYPE_CHARACTER && tabNames.size() == 5; }
  bool showsClan() const { return isOpen() && hasClanTab() && tab == CLAN_TAB; }
  bool isMain() const;

  // For the pages.
  PanelPage& page() override;                                        // of the open tab
  void showRowMenu(std::vector<std::shared_ptr<Command>> commands);  // under the selected row
  void standStill() { slideOffset = slideTarget = 0; }               // a page replaces another one
  bool isOpen() const { return isShown && !isLeaving(); }
  bool isTrading() const { return isOpen() && type == TYPE_TRADE; }
  void slideOut();
  void openBefore();  // the page that leads to the open one; without such a page it slides out
  // Menu and description of the item in the chosen row; without one there is nothing to show.
  void showItemMenu(const std::shared_ptr<Item>& item, std::vector<std::shared_ptr<Command>> commands);

  void addMessage(std::shared_ptr<SpeechLine> line);

  PanelInfo info;
  bool isShown = false;
  bool closing = false;  // begins to slide out
  Type type = TYPE_CHARACTER;
  int frameX = 0, frameY = 0, frameWidth = 0, frameHeight = 0;
  int slideOffset = 0, slideTarget = 0;
  int openDelay = 0;  // steps in which it can't be closed
  int tabBarX = 0, tabWidth = 0;
  Captions tabNames;                          // of the open type
  std::array<Captions, TYPE_COUNT> tabTable;  // where the server or the tasks name them
  std::array<int, TYPE_COUNT> rememberedTab{};
  std::shared_ptr<Command> closeCommand;
  std::shared_ptr<Char> targetChar;                   // whom the panel is about
  std::vector<std::shared_ptr<Command>> commandList;  // what can be done with him

  // What lies over the panel.
  std::shared_ptr<ClanIconDialog> iconDialog;
  std::shared_ptr<ChatPopup> infoPopup;

 private:
  struct Tab;
  struct Kind;

  static const Kind& kindOf(Type type);
  void settle();                       // ends what the open kind has begun
  std::optional<Type> beside() const;  // the open one, where there is room
  const Tab& openedTab() const;
  Captions captions() const;
  void layOut();

  void updateMotion();
  void slide();
  void finishClosing();
  void closed();
  void forgetPerson();  // whom the panel was about

  bool isLeaving() const { return closing || slideTarget == contentWidth; }
  void leave(std::optional<Type> next = {});  // for this page, or for none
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
