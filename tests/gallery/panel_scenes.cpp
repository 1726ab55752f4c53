/*
 * Fills the client with sample data and opens each panel, and some views of the world, for the
 * gallery. Most scenes write straight into the client's shared objects and then open the page that
 * reads them; the bag, the shop and the box go through the hero on the practice server, whose
 * answer comes back to the client. The scenes of one size run in the order of the list in the same
 * world, so each has to replace or clear what an earlier one left behind. Nothing happens until
 * the gallery calls a scene's `open`.
 */
#include <limits>

#include "automation/boss_notice.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "base/clock.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "gallery/gallery.h"
#include "graphics/text_font.h"
#include "panel/combine_effect.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "panel/zone_page.h"
#include "play/battle_info.h"
#include "play/scoreboard.h"
#include "play/world_screen.h"
#include "practice/bag.h"
#include "practice/data/tables.h"
#include "practice/descriptions.h"
#include "practice/shops.h"
#include "support/choose_row.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/talk/speech_line.h"

namespace {
const std::string LONG_NAME = "Nguyễn Thị Ánh Nguyệt";
const std::string LONG_LINE = "Khi được nâng cấp, đậu thần sẽ phục hồi nhiều HP và KI hơn trước";

GameCanvas& canvas() { return GameCanvas::instance(); }
PanelScreen& panel() { return PanelScreen::instance(); }

// Puts one of each item into the bag, 99 of those that stack, but no gold or gems. The id
// remembered here makes this happen once per character: further scenes in the same world return at
// once, and the new character of the next size gets a full bag again.
void fillBag() {
  static int32_t filled = 0;
  if (filled == Char::getOwnChar().charId) return;
  filled = Char::getOwnChar().charId;
  gallery::withHero([](practice::Hero& hero) {
    hero.character.gold = 1234567890;
    for (const auto& item : practice::itemTemplates()) {
      if (item.type == practice::GOLD || item.type == practice::GEM) continue;
      putIntoBag(hero.character, {item.id, item.stackable ? 99 : 1, item.options});
    }
    // The bag was changed on the server's side alone, so the client has to be told.
    hero.send(bag(hero.character));
  });
}

// The tabs are built from the list that includes the clan, so that the numbers 0 to 4 stand for
// the same pages whether or not the character has a clan. Both captions and tab are set before the
// panel opens.
void openSheet(int tab) {
  fillBag();
  auto& captions = panel().tabTable[PanelScreen::TYPE_CHARACTER];
  captions.clear();
  for (const auto& lines : TextTable::instance().mainTabsWithClan)
    captions.emplace_back(lines.begin(), lines.end());
  panel().rememberedTab[PanelScreen::TYPE_CHARACTER] = tab;
  panel().open(PanelScreen::TYPE_CHARACTER);
  panel().show();
}

// The prefix "panel-" is more than a name: the layout test uses it to tell panels from scenes in
// the world, and takes the world away behind them.
gallery::Scene sheet(const std::string& name, int tab) {
  return {"panel-" + name, [tab] { openSheet(tab); }};
}

// A panel that is opened like the character's sheet, after `prepare`.
gallery::Scene list(
    const std::string& name, PanelScreen::Type page, std::function<void()> prepare = [] {}) {
  // Everything is captured by copy, because the scene is kept in a static list long after these
  // arguments are gone.
  return {"panel-" + name, [=] {
            prepare();
            panel().open(page);
            panel().show();
          }};
}

// Makes a character that can be drawn, since it borrows the outfit of the player's own. All of
// them share the id 77, so they can't be told apart by it.
std::shared_ptr<Char> somebody(const std::string& name) {
  auto character = std::make_shared<Char>();
  const OwnChar& own = Char::getOwnChar();
  character->charId = 77;
  character->name = name;
  character->outfit = own.outfit;
  character->powerTitle = "Tân thủ";
  return character;
}

std::vector<SpeechLinePtr> people() {
  std::vector<SpeechLinePtr> lines;
  for (const char* name : {"Lò Xo", "Bu Lông", LONG_NAME.c_str()}) {
    auto line = std::make_shared<SpeechLine>();
    line->sender = somebody(name);
    line->text = "Sức mạnh 1.234.567.890";
    // The size is read before the line is added, so it is the second person, with size 1, who is
    // shown as not connected.
    line->connected = lines.size() != 1;
    lines.push_back(line);
  }
  return lines;
}

// Gives the player a clan with four members and one message of each of three kinds. Members and
// board are emptied first, because two scenes call this in the same world.
void giveClan() {
  auto clan = std::make_shared<Clan>();
  clan->id = 3;
  clan->name = "Gió Bốn Phương Trời Rộng";
  clan->slogan = LONG_LINE;
  clan->leaderName = LONG_NAME;
  clan->power = "12,5 Tỷ";
  clan->memberCount = 4;
  clan->capsules = 1200;
  clan->level = 3;
  Char::getOwnChar().clan = clan;
  ClanBook::instance().members.clear();
  for (int role = 0; role < 4; role++) {
    ClanMember member;
    member.memberId = role + 1;
    member.name = role == 1 ? LONG_NAME : "Thành Viên " + std::to_string(role);
    // Gives the roles 0, 1, 2 and 2, so that the last two members share one.
    member.role = std::min(role, 2);
    member.powerText = "1.234.567.890";
    member.head = Char::getOwnChar().outfit.head;
    member.beansGiven = 120;
    member.beansReceived = 80;
    ClanBook::instance().members.push_back(member);
  }
  ClanMessage::shared().board.clear();
  for (int kind : {ClanMessage::CHAT, ClanMessage::DONATION, ClanMessage::JOIN}) {
    auto message = std::make_shared<ClanMessage>();
    // The kinds differ from each other, so they serve as distinct ids too.
    message->id = kind;
    message->kind = kind;
    message->senderId = 99;
    message->senderName = LONG_NAME;
    // Messages hold lines that are already broken, so the long text is split here to the panel's
    // width less 10.
    message->lines = TextFont::smallBlack().splitToWidth(LONG_LINE, PanelScreen::shared().standardWidth - 10);
    message->donated = 2;
    message->donationMax = 5;
    ClanMessage::insert(message, -1, false);
  }
}

// Opens the smith's table with up to three items on it. With -1 it stops there; any other kind
// also plays that effect in the middle of the canvas.
void combine(int kind) {
  fillBag();
  panel().open(PanelScreen::TYPE_COMBINE);
  SmithTable& table = SmithTable::instance();
  table.guide = {"Vào hành trang", "Chọn 1 trang bị và đá nâng cấp"};
  table.greeting = {"Ta sẽ giúp ngươi", "nâng cấp trang bị"};
  panel().show();
  for (const ItemPtr& item : Char::getOwnChar().bagItems) {
    // Places in the bag can be empty. The limit looks at the table itself, so items that already
    // lie there count as well.
    if (item && table.items.size() < 3) table.items.push_back(item);
  }
  if (kind == -1) return;
  CombineEffect& scene = CombineEffect::instance();
  scene.sceneX = canvas().width / 2;
  scene.sceneY = canvas().height / 2;
  scene.play({kind});
}

void trade() {
  fillBag();
  // A whole new trade replaces the old one, and with it the items offered before.
  Trade::instance() = {somebody(LONG_NAME)};
  panel().open(PanelScreen::TYPE_TRADE);
  panel().show();
  for (const ItemPtr& item : Char::getOwnChar().bagItems) {
    auto& offered = Trade::instance().own.items;
    if (item && offered.size() < 3) offered.push_back(item);
  }
}

void nameZones() {
  auto& zones = ZonePage::zones();
  zones.clear();
  for (int i = 0; i < 20; i++) {
    // Only zone 2 has names and the two numbers after them: it gets the long name, "Lò Xo", 1 and
    // 2, while zone 4, for instance, gets empty names and zeros. This shows rows of both sorts on
    // one page.
    zones.push_back(
        {i, i % 3, i, 15, i == 2 ? LONG_NAME : "", i == 2 ? "Lò Xo" : "", i == 2 ? 1 : 0, i == 2 ? 2 : 0});
  }
}

// Serves two pages: the list of notices and the text of a single one, which is the long line
// twice.
void giveNotices() {
  PanelLists& lists = PanelLists::instance();
  lists.noticeText = LONG_LINE + "\n" + LONG_LINE;
  lists.notices = {{1, "Sự kiện mùa gió", lists.noticeText, false}, {2, "Bảo trì máy chủ", LONG_LINE, true}};
}

void giveRanking() {
  PanelLists& lists = PanelLists::instance();
  lists.rankingTitle = "Top sức mạnh";
  lists.ranking.clear();
  for (int rank = 1; rank <= 8; rank++) {
    lists.ranking.push_back({rank, rank, Char::getOwnChar().outfit.head, -1, 0, 0,
                             rank == 2 ? LONG_NAME : "Lò Xo", "Sức mạnh 1.234.567.890", "2 giờ trước"});
  }
}

void giveDisciple() {
  fillBag();
  Char& disciple = Char::getCompanion();
  const OwnChar& own = Char::getOwnChar();
  disciple.name = "Đệ tử";
  disciple.outfit = own.outfit;
  disciple.bodyItems = own.bodyItems;
  disciple.maxHp = disciple.hp = 1000;
  disciple.power = 1234567;
  disciple.powerTitle = "Tân binh cấp 3";
  disciple.damage = 120;
  disciple.stamina = 60;
  disciple.staminaMax = 100;
}

void giveBossNotices() {
  auto notice = std::make_shared<BossNotice>();
  notice->bossName = "Vua Đồng Hồ";
  notice->mapName = "Làng Bánh Răng";
  // The page with a single boss's notices needs a chosen group, and row 0 is the only one in the
  // map below.
  ModSettings::instance().selectedBossRow = 0;
  ModSettings::instance().bossNoticeMap = {{"Vua Đồng Hồ", {notice, notice}}};
}

void openGrid() {
  // The setting stays on after this scene, so scenes that show the bag as rows have to come before
  // it in the list.
  ModSettings::instance().gridInventory = true;
  openSheet(1);
  OwnChar& own = Char::getOwnChar();
  own.bodyItems.back() = own.bodyItems.front();
  constexpr int upgrade = 72, stars = 107, moreHp = 77;
  own.bodyItems.back()->options = {ItemStat(moreHp, 12), ItemStat(upgrade, 6), ItemStat(stars, 3)};
  const ItemTemplate& used = *own.bagItems[0]->tmpl;
  // Marks the item in the first place of the bag as one that is used by itself.
  ModActions::instance().autoItems = {{used.iconId, used.id}};
  ModActions::instance().autoItemReadyAt = std::numeric_limits<int64_t>::max();  // shown, but not used
  panel().selectedRow = -1;
  // Position and target are set alike, so the list stands at 90 at once instead of gliding there.
  panel().scrollY = panel().scrollTarget = 90;
}

// Puts an opponent 60 to the right of the player, at the same height, and sets both to duel before
// the countdown starts. The map's number is only overwritten, no other map is loaded, and it stays
// so for the scenes that follow.
void showDuel() {
  constexpr int arena = 113;
  TileMap::instance().mapId = arena;
  OwnChar& own = Char::getOwnChar();
  const auto opponent = somebody("Lò Xo");
  opponent->x = own.x + 60;
  opponent->y = own.y;
  opponent->hp = opponent->maxHp = 100;
  opponent->fightMode = own.fightMode = FightMode::DUEL;
  MapThings::instance().chars.push_back(opponent);
  own.setFocus(opponent);
  WorldScreen::instance().statusBars.startCountdown();
}

void showBattle() {
  // Takes back the duel of the scene before, as both run in the same world.
  Char::getOwnChar().fightMode = FightMode::PEACE;
  const auto battle = std::make_shared<BattleInfo>(false, TileMap::instance().mapId, "Gió", "Lửa", 100, 300);
  battle->marksPerSide = 5;
  battle->setMarks(false, 3, 4);
  battle->setScores(false, 60, 30);
  Scoreboard::instance().battle = battle;
  const auto boss = std::make_shared<BossNotice>();
  boss->bossName = "Vua Đồng Hồ";
  boss->mapName = "Làng Bánh Răng";
  // In milliseconds this is 59 minutes and 59 seconds ago.
  boss->appearedAt -= 3'599'000;  // a long line
  ModSettings::instance().recentAppearances = {boss};
  MapThings::instance().chars.push_back(somebody("Lò Xo"));
}

// Everything that runs out.
void showTimers() {
  WorldScreen& screen = WorldScreen::instance();
  // The battle of the scene before would otherwise stay on the board.
  Scoreboard::instance().battle = nullptr;
  OwnChar& own = Char::getOwnChar();
  own.countdownText = "Thể lực";
  own.countdownValue = 40;
  own.countdownLimit = own.countdownSeconds = 100;
  own.countdownSecond.start();
  for (const ItemPtr& item : own.bagItems) {
    auto& icons = ItemTimer::shared().icons;
    // Takes the first three items that exist; as the limit counts the icons in the shared list,
    // older ones are included.
    if (item && icons.size() < 3) icons.push_back(std::make_shared<ItemTimer>(item->tmpl->iconId, 90));
  }
  for (const char* text : {"Bùa trí tuệ", "Máy dò"}) {
    auto& texts = ItemTimer::shared().texts;
    texts.push_back(std::make_shared<ItemTimer>());
    // The entry is added first, so in an empty list the two texts get the numbers 1 and 2.
    texts.back()->setText(static_cast<int>(texts.size()), text, 90);
  }
  screen.sideText = "Sự kiện mùa gió";
  screen.digitRoll.start("1234", "1234");
}

void openItem() {
  openSheet(1);
  // The panel has to be at rest before a row is chosen, or the row would still be on the move.
  panel().standStill();
  chooseRow(panel(), 2);
}
}  // namespace

const std::vector<gallery::Scene>& gallery::panelScenes() {
  // Built once and used for every size, so a scene may not keep anything of one client. Forty
  // steps are the default; the shop and the box, which the server opens, get 80, and the smith's
  // effect gets 60.
  static const std::vector<Scene> scenes = {
      sheet("tasks", 0),
      sheet("bag", 1),
      sheet("skills", 2),
      {"panel-clan-board",
       [] {
         giveClan();
         openSheet(3);
       }},
      {"panel-clan-members",
       [] {
         giveClan();
         openSheet(3);
         // The view is switched after the sheet has opened; the scene before it leaves the view as
         // it is.
         ClanBook::instance().view = ClanView::Members;
       }},
      sheet("functions", 4),
      {"panel-item", openItem, 40, true},
      {"panel-shop",
       [] {
         fillBag();
         withHero([](practice::Hero& hero) { openShop(hero, practice::Shop::clothes); });
       },
       80},
      {"panel-box", [] { withHero([](practice::Hero& hero) { openBox(hero); }); }, 80},
      {"panel-combine", [] { combine(-1); }},
      {"panel-combine-scene", [] { combine(2); }, 60},
      {"panel-trade", trade},
      list("zones", PanelScreen::TYPE_ZONES, nameZones),
      list("map", PanelScreen::TYPE_MAP),
      list("messages", PanelScreen::TYPE_MESSAGES, [] { PanelScreen::login().messages = people(); }),
      list("friends", PanelScreen::TYPE_FRIENDS, [] { PanelLists::instance().friends = people(); }),
      list("no-enemies", PanelScreen::TYPE_ENEMIES),
      list("ranking", PanelScreen::TYPE_RANKING, giveRanking),
      list("commands", PanelScreen::TYPE_COMMANDS,
           [] {
             panel().targetChar = somebody(LONG_NAME);
             // The captions are added to the list while the scene prepares, before the page that
             // shows them opens. Their commands do nothing, since they are only looked at.
             for (const char* caption : {"Giao dịch", "Thách đấu", "Kết bạn"}) {
               panel().commandList.push_back(std::make_shared<Command>(caption, [] {}));
             }
           }),
      list("destinations", PanelScreen::TYPE_DESTINATIONS,
           [] {
             TravelController::instance().destinations = {{"Làng Bánh Răng", "Nhà của Tekkar"},
                                                          {"Cổng Thành Thau", "Cách 2 ngày đường"}};
           }),
      list("options", PanelScreen::TYPE_OPTIONS),
      list("account", PanelScreen::TYPE_ACCOUNT),
      list("notices", PanelScreen::TYPE_NOTICES, giveNotices),
      list("notice", PanelScreen::TYPE_NOTICE_TEXT, giveNotices),
      list("player-info", PanelScreen::TYPE_PLAYER_INFO),
      list("disciple", PanelScreen::TYPE_DISCIPLE, giveDisciple),
      list("boss-groups", PanelScreen::TYPE_BOSS_GROUPS, giveBossNotices),
      list("boss-notices", PanelScreen::TYPE_BOSS_NOTICES, giveBossNotices),
      {"panel-grid", openGrid},
      {"world-duel", showDuel},
      {"world-battle", showBattle},
      {"world-timers", showTimers},
  };
  return scenes;
}
