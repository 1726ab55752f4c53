// The table of all kinds of panels: their pages with tabs and titles, and what is done when one is left.

#include "automation/mod_settings.h"
#include "net/requests/request_service.h"
#include "net/shop_kind.h"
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
#include "panel/panel_screen.h"
#include "panel/people_pages.h"
#include "panel/shop_page.h"
#include "panel/skill_page.h"
#include "panel/task_page.h"
#include "panel/trade.h"
#include "panel/trade_page.h"
#include "panel/zone_page.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "world/map/tile_map.h"

// One of the tabs that a kind has.
struct PanelScreen::Tab {
  std::unique_ptr<PanelPage> (*make)(PanelScreen&);
  const TextTable::TwoLines& (*caption)() = nullptr;  // none for a single tab, or where the server names it
};

struct PanelScreen::Kind {
  // The server may add tabs. They have the page of the last one here; with isLastBeside, of the last but one.
  std::vector<Tab> tabs;
  std::string (*title)(const PanelScreen&) = nullptr;  // shown where there is only one tab
  bool isLastBeside = false;                           // on wide screens the last tab is a second panel
  void (*settle)(PanelScreen&) = nullptr;  // when another kind takes its place, or the panel closes
};

namespace {
const TextTable& texts() { return TextTable::instance(); }
RequestService& requests() { return RequestService::instance(); }

template <class Page>
std::unique_ptr<PanelPage> make(PanelScreen& panel) {
  return std::make_unique<Page>(panel);
}

template <auto text>
std::string named(const PanelScreen&) {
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

std::string ownOffers(const PanelScreen&) { return "Kí gửi"; }
std::string equipment(const PanelScreen&) { return texts().panelTabs[4]; }
std::string messages(const PanelScreen&) { return texts().messages + ModTexts::TAP_TO_CHAT; }
std::string playerInfo(const PanelScreen&) { return ModTexts::PLAYER_INFO; }
std::string ranking(const PanelScreen& panel) { return panel.listTitle; }

std::string boss(const PanelScreen&) {
  const ModSettings& settings = ModSettings::instance();
  const size_t row = settings.selectedBossRow;
  return row < settings.bossNoticeMap.size() ? settings.bossNoticeMap[row].first : texts().bossNoticeTitle;
}

void cancelTrade(PanelScreen&) {
  if (!Trade::instance().accepted) requests().trade(TradeStep::CANCEL);
}

void clearTable(PanelScreen& panel) {
  panel.clearCombineList();
  Crystallizing::instance().takeOut();
}

void endChallenge(PanelScreen&) { requests().challenge(-1); }

void dropMapPicture(PanelScreen&) {
  PanelScreen::shared().planetMapImage = nullptr;
  TileMap::instance().loadedPlanet = 255;
}
}  // namespace

const PanelScreen::Kind& PanelScreen::kindOf(int type) {
  using T = TextTable;
  static const auto kinds = [] {
    std::array<Kind, TYPE_COUNT> k;
    k[TYPE_CHARACTER] = {
        .tabs = {
            {make<TaskPage>}, {make<BagPage>}, {make<SkillPage>}, {make<ClanPage>}, {make<FunctionPage>}}};
    k[TYPE_SHOP] = {.tabs = {{make<ShopPage>}, {make<BagPage>}}, .isLastBeside = true};
    k[TYPE_SHOP_SIDE] = {.tabs = {{make<ShopPage>}}, .title = ownOffers};
    k[TYPE_BOX] = {.tabs = {{make<BoxPage>, caption<&T::tabBox>}, {make<BagPage>, caption<&T::tabBag>}},
                   .title = named<&T::storageBox>,
                   .isLastBeside = true};
    k[TYPE_BAG] = {.tabs = {{make<BagPage>}}, .title = equipment};
    k[TYPE_COMBINE] = {
        .tabs = {{make<CombinePage>, caption<&T::tabCombine>}, {make<BagPage>, caption<&T::tabBag>}},
        .title = named<&T::upgradeCaption>,
        .isLastBeside = true,
        .settle = clearTable};
    k[TYPE_TRADE] = {.tabs = {{make<BagPage>, caption<&T::tabBag>},
                              {make<TradePage>, caption<&T::tabItemsGiven>},
                              {make<TradePage>, caption<&T::tabItemsReceived>}},
                     .isLastBeside = true,
                     .settle = cancelTrade};
    k[TYPE_TRADE_SIDE] = {.tabs = {{make<TradePage>}}, .title = named<&T::itemsReceived>};
    k[TYPE_DISCIPLE] = {.tabs = {{make<FollowerEquipPage>, followerCaption<0>},
                                 {make<FollowerStatusPage>, followerCaption<1>},
                                 {make<FollowerCommandPage>, followerCaption<2>},
                                 {make<BagPage>, followerCaption<3>}},
                        .isLastBeside = true};
    k[TYPE_PARTNER] = k[TYPE_DISCIPLE];
    k[TYPE_ZONES] = {.tabs = {{make<ZonePage>}}, .title = named<&T::chooseZone>};
    k[TYPE_MAP] = {.tabs = {{make<MapPage>}}, .title = named<&T::mapCaption>, .settle = dropMapPicture};
    k[TYPE_MESSAGES] = {.tabs = {{make<MessagePage>}}, .title = messages};
    k[TYPE_ACHIEVEMENTS] = {.tabs = {{make<AchievementPage>}}, .title = named<&T::achievementTasks>};
    k[TYPE_COMMANDS] = {.tabs = {{make<CommandPage>}}, .title = named<&T::whatToDo>};
    k[TYPE_FRIENDS] = {.tabs = {{make<PeoplePage>}}, .title = named<&T::friends>};
    k[TYPE_ENEMIES] = {.tabs = {{make<PeoplePage>}}, .title = named<&T::enemies>};
    k[TYPE_DESTINATIONS] = {.tabs = {{make<DestinationPage>}}, .title = named<&T::chooseDestination>};
    k[TYPE_RANKING] = {.tabs = {{make<RankingPage>}}, .title = ranking, .settle = endChallenge};
    k[TYPE_FLAGS] = {.tabs = {{make<FlagPage>}}, .title = named<&T::changeFlag>};
    k[TYPE_OPTIONS] = {.tabs = {{make<OptionPage>}}, .title = named<&T::settingsMenu>};
    k[TYPE_ACCOUNT] = {.tabs = {{make<AccountPage>}}, .title = named<&T::accountMenu>};
    k[TYPE_AUTO_REVIVE] = {.tabs = {{make<EmptyPage>}}, .title = named<&T::autoFunctions>};
    k[TYPE_NOTICES] = {.tabs = {{make<NoticePage>}}, .title = named<&T::noticesCaption>};
    k[TYPE_NOTICE_TEXT] = {.tabs = {{make<TextPage>}}, .title = named<&T::noticesCaption>};
    k[TYPE_SERVER_ROWS] = {.tabs = {{make<ServerListPage>}}};
    k[TYPE_PLAYER_INFO] = {.tabs = {{make<TextPage>}}, .title = playerInfo};
    k[TYPE_BOSS_GROUPS] = {.tabs = {{make<BossGroupPage>}}, .title = named<&T::bossNoticeTitle>};
    k[TYPE_BOSS_NOTICES] = {.tabs = {{make<BossNoticePage>}}, .title = boss};
    return k;
  }();
  return kinds[type];
}

void PanelScreen::settle() {
  if (const auto pay = kindOf(type).settle) pay(*this);
}

PanelPage& PanelScreen::page() {
  const Tab& opened = openedTab();
  std::unique_ptr<PanelPage>& page = pages_[&opened];
  if (!page) page = opened.make(*this);
  return *page;
}

const PanelScreen::Tab& PanelScreen::openedTab() const {
  const Kind& kind = kindOf(type);
  const size_t last = kind.tabs.size() - 1;
  if (type == TYPE_CHARACTER) return kind.tabs[tab == CLAN_TAB && !hasClanTab() ? last : tab];
  const bool isLast = tab + 1 == static_cast<int>(tabNames.size());
  if (isLast && kind.isLastBeside && !hasRoomForTwo() && shopKind != ShopKind::MARKET) return kind.tabs[last];
  return kind.tabs[std::min<size_t>(tab, kind.isLastBeside ? last - 1 : last)];
}

PanelScreen::Captions PanelScreen::captions() const {
  if (!tabTable[type].empty()) return tabTable[type];
  const Kind& kind = kindOf(type);
  Captions captions;
  for (const Tab& tab : kind.tabs) {
    const bool isBeside = kind.isLastBeside && &tab == &kind.tabs.back() && hasRoomForTwo();
    if (!isBeside)
      captions.push_back(tab.caption ? Caption(tab.caption().begin(), tab.caption().end()) : Caption{""});
  }
  return captions;
}

// Empty where the player has several tabs to choose from.
std::string PanelScreen::title() const {
  const Kind& kind = kindOf(type);
  return kind.title && tabNames.size() == 1 ? kind.title(*this) : "";
}
