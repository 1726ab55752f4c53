// The table of all kinds of panels, and how one of them opens.

#include <algorithm>

#include "automation/mod_settings.h"
#include "base/process.h"
#include "net/market_step.h"
#include "net/requests/request_service.h"
#include "net/trade_step.h"
#include "panel/bag_page.h"
#include "panel/boss_pages.h"
#include "panel/box_page.h"
#include "panel/clan_page.h"
#include "panel/combine_page.h"
#include "panel/crystallizing.h"
#include "panel/follower_pages.h"
#include "panel/function_page.h"
#include "panel/list_pages.h"
#include "panel/map_page.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/people_pages.h"
#include "panel/shop.h"
#include "panel/shop_page.h"
#include "panel/skill_page.h"
#include "panel/smith_table.h"
#include "panel/task_page.h"
#include "panel/trade.h"
#include "panel/trade_page.h"
#include "panel/zone_page.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

// One of the tabs that a kind has.
struct PanelScreen::Tab {
  std::unique_ptr<PanelPage> (*make)(PanelScreen&);
  const TextTable::TwoLines& (*caption)() = nullptr;  // none for a single tab, or where the server names it
};

struct PanelScreen::Kind {
  // The server may add tabs. They have the page of the last one here; with `beside`, of the last but one.
  std::vector<Tab> tabs;
  std::string (*title)() = nullptr;  // shown where there is only one tab
  std::optional<Type> beside = {};   // on wide screens, a second panel in place of the last tab
  std::optional<Type> before = {};   // where one goes back to
  bool standsStill = false;          // doesn't slide in
  std::optional<int> firstTab = {};  // else where the player left it
  void (*settle)() = nullptr;        // when another kind takes its place, or the panel closes
};

namespace {
constexpr int HEADER_HEIGHT = 80, MONEY_BAR_HEIGHT = 16;

const TextTable& texts() { return TextTable::instance(); }
RequestService& requests() { return RequestService::instance(); }

template <class Page>
std::unique_ptr<PanelPage> make(PanelScreen& panel) {
  return std::make_unique<Page>(panel);
}

// The member pointer is a template argument, so every text gets a function without captures that
// fits Kind::title. The table is read at each call, not when the kinds are built.
template <auto text>
std::string named() {
  return texts().*text;
}

template <auto lines>
const TextTable::TwoLines& caption() {
  return texts().*lines;
}

template <size_t tab>
const TextTable::TwoLines& followerCaption() {
  return texts().discipleTabs[tab];
}

// A header and nothing below it.
class EmptyPage : public PanelPage {
  using PanelPage::PanelPage;
  void updateKeys() override {}
  void paint(Canvas&) override {}
};

std::string ownOffers() { return "Kí gửi"; }
std::string equipment() { return texts().panelTabs[4]; }
std::string messages() { return texts().messages + ModTexts::TAP_TO_CHAT; }
std::string playerInfo() { return ModTexts::PLAYER_INFO; }
std::string ranking() { return PanelLists::instance().rankingTitle; }

std::string boss() {
  const ModSettings& settings = ModSettings::instance();
  // A negative row turns into a huge number here and so takes the general title, like one beyond
  // the end of the list.
  const size_t row = settings.selectedBossRow;
  return row < settings.bossNoticeMap.size() ? settings.bossNoticeMap[row].first : texts().bossNoticeTitle;
}

// Settles a trade that is left for another kind or closed. Once it has been accepted, no cancel is
// sent.
void cancelTrade() {
  if (!Trade::instance().accepted) requests().trade(TradeStep::CANCEL);
}

void clearTable() {
  SmithTable::instance().clear();
  Crystallizing::instance().takeOut();
}

void endChallenge() { requests().challenge(-1); }

}  // namespace

// Built on the first call and kept for the whole run, so the tabs keep their addresses, which
// page() uses as keys. A new Type needs an entry with at least one tab: openedTab() takes
// tabs.size() - 1, and layOut() clamps the tab to count - 1. Titles and captions are functions, so
// their texts are fetched only when they are shown.
const PanelScreen::Kind& PanelScreen::kindOf(Type type) {
  using T = TextTable;
  static const auto kinds = [] {
    std::array<Kind, TYPE_COUNT> k;
    k[TYPE_CHARACTER] = {
        .tabs = {
            {make<TaskPage>}, {make<BagPage>}, {make<SkillPage>}, {make<ClanPage>}, {make<FunctionPage>}}};
    k[TYPE_SHOP] = {.tabs = {{make<ShopPage>}, {make<BagPage>}}, .beside = TYPE_BAG, .firstTab = 0};
    k[TYPE_MARKET] = {.tabs = {{make<ShopPage>}, {make<ShopPage>}}, .beside = TYPE_SHOP_SIDE, .firstTab = 0};
    k[TYPE_SHOP_SIDE] = {.tabs = {{make<ShopPage>}}, .title = ownOffers};
    k[TYPE_BOX] = {.tabs = {{make<BoxPage>, caption<&T::tabBox>}, {make<BagPage>, caption<&T::tabBag>}},
                   .title = named<&T::storageBox>,
                   .beside = TYPE_BAG};
    k[TYPE_BAG] = {.tabs = {{make<BagPage>}}, .title = equipment};
    k[TYPE_COMBINE] = {
        .tabs = {{make<CombinePage>, caption<&T::tabCombine>}, {make<BagPage>, caption<&T::tabBag>}},
        .title = named<&T::upgradeCaption>,
        .beside = TYPE_BAG,
        .settle = clearTable};
    // Both trade tabs use the same class but get separate page objects. On a wide screen the third
    // tab gives way to the second panel.
    k[TYPE_TRADE] = {.tabs = {{make<BagPage>, caption<&T::tabBag>},
                              {make<TradePage>, caption<&T::tabItemsGiven>},
                              {make<TradePage>, caption<&T::tabItemsReceived>}},
                     .beside = TYPE_TRADE_SIDE,
                     .firstTab = 1,
                     .settle = cancelTrade};
    k[TYPE_TRADE_SIDE] = {.tabs = {{make<TradePage>}}, .title = named<&T::itemsReceived>};
    k[TYPE_DISCIPLE] = {.tabs = {{make<FollowerEquipPage>, followerCaption<0>},
                                 {make<FollowerStatusPage>, followerCaption<1>},
                                 {make<FollowerCommandPage>, followerCaption<2>},
                                 {make<BagPage>, followerCaption<3>}},
                        .beside = TYPE_BAG,
                        .before = TYPE_CHARACTER,
                        .standsStill = true};
    // A copy, so the disciple's entry has to be complete by now.
    k[TYPE_PARTNER] = k[TYPE_DISCIPLE];
    k[TYPE_ACHIEVEMENTS] = {.tabs = {{make<AchievementPage>}}, .title = named<&T::achievementTasks>};
    k[TYPE_COMMANDS] = {.tabs = {{make<CommandPage>}}, .title = named<&T::whatToDo>};
    k[TYPE_NOTICES] = {.tabs = {{make<NoticePage>}}, .title = named<&T::noticesCaption>};
    k[TYPE_NOTICE_TEXT] = {
        .tabs = {{make<NoticeTextPage>}}, .title = named<&T::noticesCaption>, .before = TYPE_NOTICES};
    // One tab stands for all: the server's captions decide how many are shown, and each gets this
    // page.
    k[TYPE_SERVER_ROWS] = {.tabs = {{make<ServerListPage>}}, .firstTab = 0};
    k[TYPE_PLAYER_INFO] = {.tabs = {{make<PlayerInfoPage>}}, .title = playerInfo, .before = TYPE_CHARACTER};
    k[TYPE_BOSS_NOTICES] = {.tabs = {{make<BossNoticePage>}}, .title = boss, .before = TYPE_BOSS_GROUPS};

    const auto still = [](Tab tab, std::string (*title)(), std::optional<Type> before = {}) {
      return Kind{.tabs = {tab}, .title = title, .before = before, .standsStill = true};
    };
    k[TYPE_ZONES] = still({make<ZonePage>}, named<&T::chooseZone>, TYPE_CHARACTER);
    k[TYPE_MAP] = still({make<MapPage>}, named<&T::mapCaption>, TYPE_CHARACTER);
    k[TYPE_MESSAGES] = still({make<MessagePage>}, messages, TYPE_ACCOUNT);
    k[TYPE_FRIENDS] = still({make<PeoplePage>}, named<&T::friends>, TYPE_ACCOUNT);
    k[TYPE_ENEMIES] = still({make<PeoplePage>}, named<&T::enemies>, TYPE_ACCOUNT);
    k[TYPE_DESTINATIONS] = still({make<DestinationPage>}, named<&T::chooseDestination>, TYPE_CHARACTER);
    k[TYPE_RANKING] = still({make<RankingPage>}, ranking);
    k[TYPE_RANKING].settle = endChallenge;
    k[TYPE_FLAGS] = still({make<FlagPage>}, named<&T::changeFlag>, TYPE_CHARACTER);
    k[TYPE_OPTIONS] = still({make<OptionPage>}, named<&T::settingsMenu>, TYPE_CHARACTER);
    k[TYPE_ACCOUNT] = still({make<AccountPage>}, named<&T::accountMenu>, TYPE_CHARACTER);
    k[TYPE_AUTO_REVIVE] = still({make<EmptyPage>}, named<&T::autoFunctions>);
    k[TYPE_BOSS_GROUPS] = still({make<BossGroupPage>}, named<&T::bossNoticeTitle>);
    return k;
  }();
  return kinds[type];
}

// The order matters: leave() still needs the old type, layOut() picks the tab that openTab() then
// shows, and openBeside() comes last because leaving a page on the main panel drops the second
// one.
void PanelScreen::open(Type next) {
  leave(next);
  type = next;
  layOut();
  openTab();
  openBeside();
}

void PanelScreen::layOut() {
  const int w = shared().standardWidth, height = GameCanvas::instance().height;
  frameX = isMain() ? 0 : GameCanvas::instance().width - w;
  frameWidth = w;
  frameHeight = height;
  contentX = frameX + 2;
  contentY = HEADER_HEIGHT;
  contentWidth = w - 4;
  contentHeight = height - HEADER_HEIGHT - MONEY_BAR_HEIGHT;
  slideTarget = 0;
  slideOffset = isMain() ? contentWidth : -w;
  if (kindOf(type).standsStill || MachineSettings::instance().hideNotch) standStill();

  // title() looks at tabNames, so they have to be set before the width. With a width of 176, four
  // tabs get 176 / 5 - 1 + 5 = 39 pixels each; five get 34, which makes 170 of the 172 available.
  // A panel with a title has one tab across the whole content.
  tabNames = captions();
  const int count = static_cast<int>(tabNames.size());
  tabWidth = !title().empty() ? contentWidth : w / 5 - 1 + (count <= 4 ? 5 : 0);
  tabBarX = contentX + contentWidth / 2 - tabWidth * count / 2 + 1;
  tabSelection.assign(count, -1);
  tabScroll.assign(count, 0);
  // A tab remembered from a time with more of them falls back to the last: 3 becomes 2 when three
  // are left.
  tab = std::clamp(kindOf(type).firstTab.value_or(rememberedTab[type]), 0, count - 1);
}

void PanelScreen::openTab() {
  page().opened();
  selectedRow = tabSelection[tab];
  dropChoice();  // it was for the page before
  listPressed = false;
  GameCanvas::instance().dropInput();
}

void PanelScreen::openBeside() {
  const auto wanted = beside();
  if (!wanted) return;
  // The kinds named as `beside` have none themselves, so this goes one level deep. The new panel's
  // own leave() returns before it would clear shared().second, which keeps the panel alive.
  shared().second = std::make_shared<PanelScreen>();
  second()->open(*wanted);
  second()->show();
}

void PanelScreen::openBefore() {
  const auto before = kindOf(type).before;
  if (!before) return slideOut();
  open(*before);
  // Going back shows the page in place, even if its kind slides in otherwise.
  standStill();
}

void PanelScreen::settle() {
  if (const auto settle = kindOf(type).settle) settle();
}

std::optional<PanelScreen::Type> PanelScreen::beside() const {
  const bool hasNone = type == TYPE_MARKET && Shop::instance().goods.size() <= MarketStep::OWN_TAB;
  // Two panels need strictly more than twice the standard width: at 176, a screen of 352 is too
  // narrow and one of 353 is enough.
  const bool isNarrow = 2 * shared().standardWidth >= GameCanvas::instance().width;
  return hasNone || isNarrow ? std::nullopt : kindOf(type).beside;
}

PanelPage& PanelScreen::page() {
  const Tab& opened = openedTab();
  // Made when first needed and then kept by this panel; openTab() calls opened() on it again at
  // each opening.
  std::unique_ptr<PanelPage>& page = pages_[&opened];
  if (!page) page = opened.make(*this);
  return *page;
}

// Maps the shown tab to one of the table, since the server's captions can outnumber those. Take a
// shop, with the pages shop and bag, and three captions: on a narrow screen tabs 0 and 1 are both
// cut to 0, the shop, and tab 2 is the bag. On a wide one captions() has dropped the last, and
// both remaining tabs give the shop. For the character, the clan tab's index yields the last page
// when there is no clan tab.
const PanelScreen::Tab& PanelScreen::openedTab() const {
  const Kind& kind = kindOf(type);
  const size_t last = kind.tabs.size() - 1;
  if (type == TYPE_CHARACTER) return kind.tabs[tab == CLAN_TAB && !hasClanTab() ? last : tab];
  const bool isLast = tab + 1 == static_cast<int>(tabNames.size());
  if (isLast && kind.beside && !beside()) return kind.tabs[last];
  return kind.tabs[std::min<size_t>(tab, kind.beside ? last - 1 : last)];
}

// The server's captions win over those of the table. With a second panel beside this one the last
// tab goes, but a single tab stays, because layOut() needs at least one.
PanelScreen::Captions PanelScreen::captions() const {
  Captions captions = tabTable[type];
  if (captions.empty()) {
    for (const Tab& tab : kindOf(type).tabs)
      captions.push_back(tab.caption ? Caption(tab.caption().begin(), tab.caption().end()) : Caption{""});
  }
  if (beside() && captions.size() > 1) captions.pop_back();
  return captions;
}

// Empty where the player has several tabs to choose from.
std::string PanelScreen::title() const {
  const Kind& kind = kindOf(type);
  // The box has a title on a wide screen, where its bag tab has gone to the second panel and one
  // tab is left. On a narrow screen it has two tabs and no title.
  return kind.title && tabNames.size() == 1 ? kind.title() : "";
}
