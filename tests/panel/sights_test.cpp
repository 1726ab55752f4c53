/*
 * Compares the words painted on the pages with the state they come from. Each test fills shared
 * objects and hands follow a table whose rows tell how to open a page, which lines to choose there
 * and what text must then be readable. The expected texts are often just a stretch of what a page
 * shows. Functions in the first column may also change state, and what they change stays for the
 * rows after them, so the order of rows can matter.
 */
#include "automation/boss_notice.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "base/clock.h"
#include "clan/clan_book.h"
#include "clan/clan_message.h"
#include "login/server_list.h"
#include "net/session/server_profile.h"
#include "panel/panel_lists.h"
#include "panel/shop.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "panel/zone_page.h"
#include "support/panel_test.h"
#include "texts/mod_texts.h"
#include "world/map/tile_map.h"
#include "world/skill/skill.h"
#include "world/talk/chat_popup.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"

// What the pages tell, with a value of its own for each thing.

namespace {
// The # in the text marks the place of the value: "Giáp +#" with 15 reads "Giáp +15".
ItemStat option(int id, const std::string& text, int value) {
  ItemStat option;
  option.tmpl = std::make_shared<ItemStatTemplate>(ItemStatTemplate{id, text});
  option.param = value;
  return option;
}
}  // namespace

TEST_F(PagesTest, TheOwnStrengthCanBeRead) {
  // The numbers differ from field to field, so a page that mixes up two of them cannot pass.
  own.hp = 11, own.maxHp = 12, own.mp = 13, own.maxMp = 14, own.damage = 15, own.defense = 16,
  own.critical = 17;
  own.topRank = 18, own.potential = 19'000, own.secondPotential = 20;
  own.power = 21'000, own.stamina = 1, own.staminaMax = 2;
  // The percentage is kept in hundredths: 1234 reads 12.34%.
  own.name = "An", own.levelNames = {"Tân binh"}, own.levelPercent = 1234;
  own.purse.gold = 22, own.purse.gems = 23, own.purse.boundGems = 24;
  follow({
      {sheet(TASKS), {}, "", "An Thể lực Tân binh+12.34% Sức mạnh: 21.000"},
      {sheet(TASKS), {}, "", "22 23 24"},
      {sheet(BAG), {}, "", "HP: 11 / 12 KI: 13 / 14 Sức đánh: 15 Giáp: 16, Chí mạng: 17%"},
      {sheet(SKILLS), {}, "", "Top 18 Điểm tiềm năng 19.000 Năng động: 20"},
  });
}

// Each number stands there whole or in its short form.
TEST_F(PagesTest, TheStrengthOfTheStrongestCanBeRead) {
  Char& follower = Char::getCompanion();
  // More than a signed 32-bit number can hold, so a narrowing anywhere on the way to the page
  // would show. It reads 2,5Tỉ, where Tỉ is a thousand million.
  own.hp = own.maxHp = follower.hp = follower.maxHp = 2'500'000'000;
  // Below a thousand million the number stays whole: 1.250.000 in the bag, but 1250000 without
  // dots on the companion's page.
  own.mp = own.maxMp = follower.mp = follower.maxMp = 1'250'000;
  own.damage = follower.damage = own.power = follower.power = 25'000'000'000'000;
  // The short form keeps two decimals: 18,23Tỉ.
  follower.potential = 18'234'567'890;
  const auto status = [&] {
    panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = 1, panel.open(PanelScreen::TYPE_DISCIPLE);
  };
  follow({
      {sheet(TASKS), {}, "", "Sức mạnh: 25000Tỉ"},
      {sheet(BAG), {}, "", "HP: 2,5Tỉ/2,5Tỉ KI: 1.250.000/1.250.000 Sức đánh: 25000Tỉ Giáp: 0, Chí mạng: 0%"},
      {status, {}, "", "HP: 2,5Tỉ/2,5Tỉ MP: 1250000/1250000"},
      {status, {}, "", "Điểm tiềm năng: 18,23Tỉ"},
  });
}

TEST_F(PagesTest, AFollowersStrengthCanBeRead) {
  Char& follower = Char::getCompanion();
  follower.hp = 11, follower.maxHp = 12, follower.mp = 13, follower.maxMp = 14, follower.damage = 15;
  follower.defense = 16, follower.critical = 17, follower.potential = 18'000, follower.power = 19'000;
  // State 1 is the order to protect, which the third tab has to name.
  follower.powerTitle = "Tân binh", follower.stamina = 1, follower.staminaMax = 2, follower.followerState = 1;
  SkillTemplate punch;
  punch.name = "Cú đấm";
  Skill learnt;
  learnt.tmpl = &punch, learnt.level = 3;
  // Holds the address of a local, hence the clearing at the end of the test.
  follower.skills = {&learnt};
  const auto tab = [&](int tab) {
    return [&, tab] {
      panel.rememberedTab[PanelScreen::TYPE_DISCIPLE] = tab, panel.open(PanelScreen::TYPE_DISCIPLE);
    };
  };
  // The second and third tab both begin with these lines and differ in what follows.
  const std::string stats = "HP: 11/12 MP: 13/14 Chí mạng: 17 Giáp: 16 ";
  follow({
      {tab(0), {}, "", "Sức mạnh: 19.000 Tân binh Sức đánh: 15 Thể lực"},
      {tab(1), {}, "", stats + "Điểm tiềm năng: 18.000"},
      {tab(1), {"Cú đấm"}, "", "Cú đấm Cấp: 3"},
      {tab(2), {}, "", stats + "Trạng thái: " + texts.protectOrder},
  });
  follower.skills.clear();
}

TEST_F(PagesTest, AThingIsDescribed) {
  // Ids of options that get a treatment of their own: 72 becomes the [+6] behind the name, 102 and
  // 107 become the filled stars and the star places, and 77 is worded differently in the grid, as
  // "12% HP".
  constexpr int upgrade = 72, stars = 102, starPlaces = 107, moreHp = 77;
  const auto kind = std::make_shared<ItemTemplate>();
  kind->id = 5, kind->name = "Áo", kind->race = 1, kind->powerRequired = 200, kind->description = "Ấm";
  const ItemPtr coat = item("Áo"), old = item("Áo");
  // Both coats share one template, so they are the same kind of thing and differ only in their
  // options.
  coat->tmpl = old->tmpl = kind;
  // The row in the bag leaves out the upgrade, the stars and the two texts with a $. The
  // description does tell the one whose value is 1, without its sign, but not the one with 7.
  coat->options = {option(0, "Giáp +#", 15),    option(moreHp, "HP +#%", 12),
                   option(upgrade, "Cấp #", 6), option(starPlaces, "Ô sao #", 3),
                   option(stars, "Sao #", 2),   option(1, "$Không bán được", 1),
                   option(2, "$Cấm", 7)};
  coat->extraText = "Của Mây", coat->quantity = 4;
  // The worn coat gives 10 where the one in the bag gives 15; the gain of 5 is what one of the
  // rows looks for.
  old->options = {option(0, "Giáp +#", 10)};
  // Less than the 200 the coat asks for, so the description names both the required and the own
  // strength. With 300 the second of these is left out.
  own.power = 100;
  const auto light = std::make_shared<ItemTemplate>();
  light->id = 6, light->name = "Nón", light->type = 9, light->description = "Nhẹ";
  const ItemPtr hat = item("");
  hat->tmpl = light;
  own.bodyItems = {old}, own.bagItems = {coat, hat};
  const auto bag = sheet(BAG);
  // Neither this nor the next function puts back what it changes, so a row added after them would
  // see a strength of 300 and the grid.
  const auto strong = [&] { bag(), own.power = 300; };
  const auto worn = [&] {
    ModSettings::instance().gridInventory = true;
    own.bodyItems = {coat};
    bag();
  };
  const std::string row = "[5] Áo [+6]";
  follow({
      {bag, {"[6] Nón"}, "", "Nón Nhẹ"},
      {bag, {}, "", row + " Giáp +15, HP +12% 4"},
      {bag,
       {row},
       "",
       "Dành cho Olvren Áo [+6] Giáp +15 HP +12% Không bán được Sức mạnh yêu cầu: 200 Sức mạnh của bạn: 100 "
       "Ấm "
       "Của Mây"},
      {bag, {row}, "", "5"},
      {strong, {row}, "", "Sức mạnh yêu cầu: 200 Ấm"},
      {worn, {}, "", "[5] Áo Cấp 6, Giáp +15 12% HP 3"},
  });
  // Stars are not words, so they are read from the popup: two filled out of three places.
  panel.info.showItem(*coat);
  EXPECT_EQ((std::pair{panel.infoPopup->filledStars, panel.infoPopup->starSlots}), (std::pair{2, 3}));
}

TEST_F(PagesTest, TasksAndOrdersAreTold) {
  // Everything is captured by value, as the returned function runs after the arguments are gone.
  // Each run builds a new task, so steps do not pile up from row to row.
  const auto task = [&](const Lines& names, int step, int count) {
    return [=, this] {
      own.task = std::make_shared<Task>();
      own.task->name = "Săn thú", own.task->detail = "Rồi về nhà";
      own.task->step = step, own.task->count = count;
      // The pieces each step needs, -1 for a step that is not counted and shows no (x/y). There
      // are five entries, so a task here can have at most five names.
      constexpr int counts[] = {3, -1, 4, -1, -1};
      for (size_t i = 0; i < names.size(); i++)
        own.task->steps.push_back({.name = names[i], .count = counts[i]});
      sheet(TASKS)();
    };
  };
  const Lines named = {"Một", "Hai", "Ba", "Bốn", "Năm"};
  // Without a task the page gives the hint about the school and goes on with the orders.
  const auto none = [&] { own.task = nullptr, own.taskIdAtLogin = 9, sheet(TASKS)(); };
  // The first number picks the wording, 1 for "Bắt tà thú" and 0 for "Tiêu diệt"; the next two are
  // progress and goal, as in (3/5).
  own.taskOrders = {std::make_shared<TaskOrder>(TaskOrder{1, 3, 5, "Bắt cua", "Ở bờ biển", -1}),
                    std::make_shared<TaskOrder>(TaskOrder{0, 6, 7, "Săn cáo", "Trên đồi", -1})};
  // Steps are indexed from 0. At step 2 with 1 of 4, the earlier ones read as done, "Ba" shows
  // (1/4) and later ones are dots. With 4 of 4 the next name, "Bốn", is revealed as well. A step
  // with an empty name borrows the one before it while it is current, hence "Một" twice, and
  // vanishes once it is passed.
  follow({
      {task(named, 2, 1),
       {},
       "",
       "Săn thú - Một (3/3) - Hai - Ba (1/4) - ... - ... Rồi về nhà Bắt cua Bắt tà thú (3/5) Ở bờ biển Săn "
       "cáo Tiêu diệt (6/7) Trên đồi"},
      {task(named, 2, 4), {}, "", "- Ba (4/4) - Bốn - ... Rồi về nhà"},
      {task({"Một", "", "Ba"}, 1, 0), {}, "", "Săn thú - Một (3/3) - Một - ... Rồi về nhà"},
      {task({"Một", "", "Ba"}, 2, 0), {}, "", "Săn thú - Một (3/3) - Ba (0/4) Rồi về nhà"},
      {none, {}, "", texts.schoolHint + " Bắt cua"},
  });
}

TEST_F(PagesTest, ShopsTellTheirPrices) {
  // A price of -1 means that the thing is not sold for that currency: (5, -1) shows 5 alone, and
  // (-1, 8) shows 8 alone.
  const auto goods = [](const std::string& name, int gold, int gems) {
    const ItemPtr thing = item(name);
    thing->priceGold = gold, thing->priceGems = gems;
    return thing;
  };
  const ItemPtr bartered = goods("Mũ", 0, 0), offered = goods("Áo", 5, -1), sold = goods("Quần", -1, 8);
  // Paid with things instead of money, so the row reads 9 and not its two zero prices.
  bartered->paidWithItem = true, bartered->priceItemCount = 9;
  // State 1 reads "Đang bán" and state 2 "Đã bán".
  offered->listingState = 1, sold->listingState = 2;
  // One list for each tab. The three empty ones let tab "b" say that nothing is on sale, and the
  // fifth holds the own offers.
  Shop::instance().goods = {{goods("Áo", 5, 7), bartered}, {}, {}, {}, {offered, sold}};
  Shop::instance().greeting = "Mua gì?";
  panel.tabTable[PanelScreen::TYPE_MARKET] = {{"a"}, {"b"}, {"c"}, {"d"}, {"e"}};
  // The number of pages, then the current page counted from 0, so {3, 1} reads "Trang 2/3".
  Shop::instance().pages = {{3, 1}, {1}, {1}, {1}, {1}};
  const auto shop = [&] { panel.open(PanelScreen::TYPE_SHOP); };
  const auto market = [&] { panel.open(PanelScreen::TYPE_MARKET); };
  follow({
      {shop, {}, "", "Xin chào! Mua gì?"},
      {shop, {}, "", "[0] Áo 5 7 [0] Mũ 9"},
      {shop, {"[0] Áo"}, "", "Áo Sức mạnh yêu cầu 0"},
      {market, {}, "", "Trang 2/3"},
      {market, {"b"}, "", texts.nothingOnSale},
      {market, {}, "", "Sức mạnh: 0 Kí gửi [0] Áo Đang bán 5 [0] Quần Đã bán 8"},
  });
}

TEST_F(PagesTest, AClanAndItsMembersAreDescribed) {
  ClanBook& book = ClanBook::instance();
  // The founding time is not set, and the expected 1/1/1970 7h is the start of Unix time seen
  // seven hours east of UTC.
  Clan clan;
  clan.id = 3, clan.iconId = 4, clan.name = "Hội Gió", clan.slogan = "Bay", clan.leaderName = "Mây",
  clan.power = "5";
  clan.memberCount = 6, clan.maxMembers = 7, clan.level = 8, clan.capsules = 9;
  ClanMember rain;
  rain.memberId = 9, rain.name = "Mưa", rain.role = 1, rain.powerText = "10", rain.beansGiven = 11;
  rain.beansReceived = 12, rain.clanCapsules = 13, rain.personalCapsules = 14, rain.joinedText = "hôm qua";
  // The sender has the id of the member "Mưa", which lets the description of a note add that
  // member's gifts. It shows both lines, while the board shows the first one with dots.
  const auto note = [](int id, ClanMessage::Kind kind) {
    auto note = std::make_shared<ClanMessage>();
    note->id = id, note->kind = kind, note->senderId = 9, note->senderName = "Mưa", note->senderRole = 1;
    note->secondsAgo = 15, note->donated = 2, note->donationMax = 5;
    note->lines = {"Chào cả nhà", "Chúc vui"};
    return note;
  };
  // The result is put in after the search has ended, so that the search cannot overwrite it.
  const auto found = [&] {
    sheet(CLAN)();
    EXPECT_TRUE(waitUntil([&] { return book.searchStatus != texts.searchingClan; }));
    book.found = {clan};
  };
  // Sets up clan, members and notes anew on each run, so the changes made by the functions below
  // to a note or a member do not reach later rows.
  const auto board = [&] {
    own.clan = std::make_shared<Clan>(clan);
    book.members = {rain, ClanMember()};
    ClanMessage::shared().board = {note(1, ClanMessage::CHAT), note(2, ClanMessage::DONATION),
                                   note(3, ClanMessage::JOIN)};
    sheet(CLAN)();
  };
  const auto members = [&] { board(), book.view = ClanView::Members; };
  const auto old = [&] {
    board();
    ClanMessage& first = *ClanMessage::shared().board[0];
    // The time is in seconds: three days of 86400 seconds back reads "3d trước", although the note
    // still says 15 seconds ago.
    first.time = Clock::currentTimeMillis() / 1000 - 3 * 86400;
  };
  const auto deputy = [&] { members(), own.clanPosition = 1; };
  // No member has the sender's id any more, so the gifts are missing; name and role still come
  // from the note itself.
  const auto stranger = [&] { board(), book.members[0].memberId = 8; };
  // A single member and an empty board bring up the message for a clan without company.
  const auto alone = [&] {
    board();
    book.members = {rain};
    ClanMessage::shared().board.clear();
  };
  const std::string gifts = "Capsule cho bang: 13 Capsule cá nhân: 14 Cho đậu: 11 lần Nhận đậu: 12 lần ";
  follow({
      {found, {}, "", "Hội Gió Bay 6/7"},
      {found,
       {"Hội Gió"},
       "",
       "Hội Gió Bay Bang chủ: Mây Điểm sức mạnh: 5 Thành viên: 6/7 Cấp: 8 Ngày thành lập: 1/1/1970 7h"},
      {board, {}, "", "Hội Gió Điểm thành tích: 5 Capsule bang: 9 Cấp: 8 Bay"},
      {board,
       {},
       "",
       "Tin nhắn Mưa Chào cả nhà... 15s trước Mưa (2/5) Xin đậu 15s trước Cho Mưa Xin vào "
       "Hủy Nhận"},
      {board, {"Chào cả nhà..."}, "", "Mưa Phó bang " + gifts + "Chào cả nhà Chúc vui"},
      {members, {}, "", "Hội Gió Thành viên: 6/7 Bang chủ: Mây Bay"},
      {members, {}, "", "Mưa Sức mạnh: 10 13"},
      {old, {}, "", "Mưa Chào cả nhà... 3d trước"},
      {deputy, {}, "", "Tin nhắn Rời bang Thành viên Hội Gió"},
      {stranger, {"Chào cả nhà..."}, "", "Mưa Phó bang Chào cả nhà Chúc vui"},
      {members, {"Mưa"}, "", "Mưa Phó bang Sức mạnh: 10 " + gifts + "Ngày gia nhập: hôm qua"},
      {alone, {}, "", texts.clanAloneMessage[0] + texts.clanAloneMessage[1]},
  });
}

TEST_F(PagesTest, ListsTellWhatTheServerSaid) {
  TileMap& map = TileMap::instance();
  map.zoneId = 3, map.mapName = "Làng";
  // Read on the page as zone 3 with 4 of 15 people, then two names with their ranks 5 and 6.
  ZonePage::zones() = {{3, 1, 4, 15, "Mây", "Gió", 5, 6}};
  PanelLists::instance().ranking = {{7, 9, 0, -1, 0, 0, "Mưa", "8 điểm", "hôm qua"}};
  TravelController::instance().destinations = {{"Rừng", "Xa lắm"}};
  const auto boss = std::make_shared<BossNotice>();
  boss->bossName = "Cua", boss->mapName = "Biển", boss->killerName = "Nắng", boss->mapId = -1;
  ModSettings::instance().bossNoticeMap = {{"Cua", {boss}}};
  SmithTable::instance().greeting = {"Ta giúp con", "cho áo tốt hơn"},
  SmithTable::instance().guide = {"Chọn áo", "và đá"};
  const auto partner = std::make_shared<Char>();
  partner->name = "Sương", partner->power = 12;
  // A whole new trade is assigned before opening, which drops the offers of the row before; the
  // partner's things and money come in afterwards.
  const auto trade = [&] {
    Trade::instance() = {partner}, panel.open(PanelScreen::TYPE_TRADE);
    Trade::instance().partner.items = {item("Nón")};
    Trade::instance().partner.money = 13;
  };
  const auto person = messageFrom(7);
  const std::string longLine = "Một dòng chữ rất dài không đứng vừa trên một hàng của danh sách";
  // What the reader must see is the part after the second bar. The line is too long for one row,
  // so the test asks for its full text and not for a cut one.
  person->sender->name = "Mây", person->text = "a|b|" + longLine;
  PanelScreen::login().messages = {person};
  PanelLists::instance().serverRows = {{{0, longLine}}};
  own.name = "An";
  const std::string version = texts.lumketName + " " + ServerProfile::VERSION;
  // The page of commands gets its target after it was opened, in the same function, so the name
  // and strength are there when it is painted.
  follow({
      {[&] { panel.open(PanelScreen::TYPE_ZONES); }, {}, "", "Khu vực 3 Làng 3"},
      {[&] { panel.open(PanelScreen::TYPE_ZONES); }, {}, "", "3 4/15 Mây(Top 5) Gió(Top 6)"},
      {[&] { panel.open(PanelScreen::TYPE_RANKING); }, {}, "", "Mưa Hạng: 7 8 điểm"},
      {[&] { panel.open(PanelScreen::TYPE_RANKING); }, {"Mưa"}, "", "Mưa Top 7 8 điểm hôm qua"},
      {[&] { panel.open(PanelScreen::TYPE_DESTINATIONS); }, {}, "", "Rừng Xa lắm"},
      {[&] { panel.open(PanelScreen::TYPE_BOSS_GROUPS); }, {"Cua"}, "", "Map: Biển Tiêu diệt: Nắng"},
      {[&] { panel.open(PanelScreen::TYPE_COMBINE); }, {}, "", "Ta giúp con cho áo tốt hơn"},
      {[&] { panel.open(PanelScreen::TYPE_COMBINE); }, {}, "", "Chọn áo và đá"},
      {trade, {}, "", "Sương"},
      {trade, {}, "", "[0] Nón Số tiền giao dịch 13 vàng Chưa khóa giao dịch"},
      {trade, {"[0] Nón"}, "", texts.captionClose},
      {[&] { panel.open(PanelScreen::TYPE_MESSAGES); }, {"Mây"}, "", longLine},
      {[&] { panel.open(PanelScreen::TYPE_SERVER_ROWS); }, {}, "", longLine},
      {[&] { panel.open(PanelScreen::TYPE_DESTINATIONS); },
       {},
       "",
       "Trái đất Làng Địa điểm nhiệm vụ: Bất kì"},
      {[&] { panel.open(PanelScreen::TYPE_ACCOUNT); },
       {},
       "",
       version + " An Máy chủ " + ServerList::instance().selectedName() + " Chưa đăng ký"},
      {sheet(FUNCTIONS), {}, "", version + " An"},
      {[&] { panel.open(PanelScreen::TYPE_COMMANDS), panel.targetChar = partner; },
       {},
       "",
       "Sương Sức mạnh: 12"},
  });
}
