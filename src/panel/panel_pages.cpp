// Which page a panel shows, and what it is called.

#include "automation/mod_settings.h"
#include "base/client.h"
#include "panel/bag_page.h"
#include "panel/boss_pages.h"
#include "panel/box_page.h"
#include "panel/clan_page.h"
#include "panel/combine_page.h"
#include "panel/follower_pages.h"
#include "panel/function_page.h"
#include "panel/list_pages.h"
#include "panel/map_page.h"
#include "panel/panel_screen.h"
#include "panel/people_pages.h"
#include "panel/shop_page.h"
#include "panel/skill_page.h"
#include "panel/task_page.h"
#include "panel/trade_page.h"
#include "panel/zone_page.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"

namespace {
constexpr int MARKET = 2;  // the shop in which players sell

template <class Page>
std::unique_ptr<PanelPage> make(PanelScreen& panel) {
  return std::make_unique<Page>(panel);
}

// A header and nothing below it.
class EmptyPage : public PanelPage {
  using PanelPage::PanelPage;
  void updateKeys() override {}
  void paint(Canvas&) override {}
};
}  // namespace

PanelPage& PanelScreen::page() {
  const PageMaker maker = pageMaker();
  std::unique_ptr<PanelPage>& page = pages_[maker];
  if (!page) page = maker(*this);
  return *page;
}

PanelScreen::PageMaker PanelScreen::pageMaker() const {
  const bool isLastTab = tab + 1 == static_cast<int>(tabNames.size());
  switch (type) {
    case TYPE_CHARACTER:
      return characterPage();
    case TYPE_SHOP:
      return isLastTab && !hasRoomForTwo() && shopKind != MARKET ? make<BagPage> : make<ShopPage>;
    case TYPE_SHOP_SIDE:
      return make<ShopPage>;
    case TYPE_BOX:
      return tab == 0 ? make<BoxPage> : make<BagPage>;
    case TYPE_COMBINE:
      return tab == 0 ? make<CombinePage> : make<BagPage>;
    case TYPE_TRADE:
      return tab == 0 && isMain() ? make<BagPage> : make<TradePage>;
    case TYPE_BAG:
      return make<BagPage>;
    case TYPE_ZONES:
      return make<ZonePage>;
    case TYPE_MAP:
      return make<MapPage>;
    case TYPE_MESSAGES:
      return make<MessagePage>;
    case TYPE_ACHIEVEMENTS:
      return make<AchievementPage>;
    case TYPE_COMMANDS:
      return make<CommandPage>;
    case TYPE_FRIENDS:
    case TYPE_ENEMIES:
      return make<PeoplePage>;
    case TYPE_DESTINATIONS:
      return make<DestinationPage>;
    case TYPE_RANKING:
      return make<RankingPage>;
    case TYPE_FLAGS:
      return make<FlagPage>;
    case TYPE_OPTIONS:
      return make<OptionPage>;
    case TYPE_ACCOUNT:
      return make<AccountPage>;
    case TYPE_DISCIPLE:
    case TYPE_PARTNER:
      return followerPage();
    case TYPE_NOTICES:
      return make<NoticePage>;
    case TYPE_NOTICE_TEXT:
    case TYPE_PLAYER_INFO:
      return make<TextPage>;
    case TYPE_SERVER_LIST:
      return make<ServerListPage>;
    case TYPE_BOSS_GROUPS:
      return make<BossGroupPage>;
    case TYPE_BOSS_NOTICES:
      return make<BossNoticePage>;
    default:
      return make<EmptyPage>;
  }
}

PanelScreen::PageMaker PanelScreen::characterPage() const {
  switch (tab) {
    case 0:
      return make<TaskPage>;
    case 1:
      return make<BagPage>;
    case 2:
      return make<SkillPage>;
    default:
      return hasClanTab() && tab == CLAN_TAB ? make<ClanPage> : make<FunctionPage>;
  }
}

PanelScreen::PageMaker PanelScreen::followerPage() const {
  switch (tab) {
    case 0:
      return make<FollowerEquipPage>;
    case 1:
      return make<FollowerStatusPage>;
    case 2:
      return make<FollowerCommandPage>;
    default:
      return make<BagPage>;
  }
}

PanelScreen::Captions PanelScreen::captions() const {
  const TextTable& texts = TextTable::instance();
  const auto both = [](const std::array<std::string, 2>& lines) {
    return Caption(lines.begin(), lines.end());
  };
  const auto withBag = [&](const std::array<std::string, 2>& lines) {
    return hasRoomForTwo() ? Captions{both(lines)} : Captions{both(lines), both(texts.tabBag)};
  };
  if (!tabTable[type].empty()) return tabTable[type];
  switch (type) {
    case TYPE_BOX:
      return withBag(texts.tabBox);
    case TYPE_COMBINE:
      return withBag(texts.tabCombine);
    case TYPE_TRADE:
      return isMain() && hasRoomForTwo() ? Captions{both(texts.tabBag), both(texts.tabItemsGiven)}
             : isMain()
                 ? Captions{both(texts.tabBag), both(texts.tabItemsGiven), both(texts.tabItemsReceived)}
                 : Captions{{""}};
    case TYPE_DISCIPLE:
    case TYPE_PARTNER: {
      Captions tabs;
      const size_t count = PanelScreen::second() ? 3 : 4;
      for (size_t i = 0; i < count; i++) tabs.push_back(both(texts.discipleTabs[i]));
      return tabs;
    }
    default:
      return {{""}};
  }
}

// Empty where there are tabs to choose from.
std::string PanelScreen::title() const {
  const TextTable& texts = TextTable::instance();
  const bool besideAnother = hasRoomForTwo();
  switch (type) {
    case TYPE_BOX:
      return besideAnother ? texts.storageBox : "";
    case TYPE_ZONES:
      return texts.chooseZone;
    case TYPE_MAP:
      return texts.mapCaption;
    case TYPE_BAG:
      return texts.panelTabs[4];
    case TYPE_MESSAGES:
      return texts.messages + ModTexts::TAP_TO_CHAT;
    case TYPE_ACHIEVEMENTS:
      return texts.achievementTasks;
    case TYPE_COMMANDS:
      return texts.whatToDo;
    case TYPE_FRIENDS:
      return texts.friends;
    case TYPE_COMBINE:
      return besideAnother ? texts.upgradeCaption : "";
    case TYPE_TRADE:
      return isMain() ? "" : texts.itemsReceived;
    case TYPE_DESTINATIONS:
      return texts.chooseDestination;
    case TYPE_RANKING:
      return listTitle;
    case TYPE_ENEMIES:
      return texts.enemies;
    case TYPE_SHOP_SIDE:
      return "Kí gửi";
    case TYPE_FLAGS:
      return texts.changeFlag;
    case TYPE_OPTIONS:
      return texts.settingsMenu;
    case TYPE_ACCOUNT:
      return texts.accountMenu;
    case TYPE_AUTO_REVIVE:
      return texts.autoFunctions;
    case TYPE_NOTICES:
    case TYPE_NOTICE_TEXT:
      return texts.noticesCaption;
    case TYPE_PLAYER_INFO:
      return ModTexts::PLAYER_INFO;
    case TYPE_BOSS_GROUPS:
      return texts.bossNoticeTitle;
    case TYPE_BOSS_NOTICES: {
      const ModSettings& settings = ModSettings::instance();
      const size_t row = settings.selectedBossRow;
      return row < settings.bossNoticeMap.size() ? settings.bossNoticeMap[row].first : texts.bossNoticeTitle;
    }
    default:
      return "";
  }
}
