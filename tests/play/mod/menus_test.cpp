// What comes of each entry of the automation's menus, by its caption; and of its chat words and keys.

#include "automation/automation_test.h"
#include "automation/boss_notices.h"
#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "base/record_store.h"
#include "client/client_tab.h"
#include "engine/audio.h"
#include "engine/files.h"
#include "engine/platform.h"
#include "login/connection_watch.h"
#include "login/mod_images.h"
#include "net/base_value.h"
#include "net/requests/open_orders.h"
#include "panel/boss_pages.h"
#include "panel/combine_page.h"
#include "panel/crystallizing.h"
#include "panel/panel_screen.h"
#include "panel/potential_menu.h"
#include "play/info_ticker.h"
#include "play/lucky_wheel.h"
#include "play/mod/chat_words.h"
#include "play/mod/mod_buttons.h"
#include "play/mod/switches.h"
#include "practice/descriptions.h"
#include "practice/followers.h"
#include "sound/music_player.h"
#include "sound/sound_func.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/message_dialog.h"
#include "world/char/own_char.h"
#include "world/map/hint_popup.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"

namespace {

// Works the automation as a player does, by menu captions, chat words and keys, and checks what
// the practice server hears of it. The helpers count or compare requests, and waitUntil lets the
// program run until a condition holds, since answers come late. A count must be taken before the
// deed it is compared with. onServer changes the server's side, while changes to own, mobs or
// settings touch the client alone. Settings and bars are shared, so several tests load the
// settings again as a next start would, or put things back.
struct AutomationMenus : AutomationTest {
  using AutomationTest::AutomationTest;
  // A switch carries its state in its caption. Choosing an entry with OFF therefore turns it on,
  // and also shows that it was off until then.
  static constexpr const char *OFF = "[Tắt]", *ON = "[Bật]";
  using Way = std::vector<std::string>;

  // Goes straight to the controller, without opening the chat field.
  static void say(const std::string& word) { ModController::instance().performWord(word); }
  // The beginning of a line that waits in the news.
  static bool isSaid(const std::string& text) {
    return std::ranges::any_of(InfoTicker::info().bubble.queue,
                               [&](const auto& line) { return line->text.starts_with(text); });
  }
  static void answer(const std::string& text) {
    ChatTextField& bar = ChatTextField::instance();
    // In a helper this ends only the helper; the test itself goes on after the failure.
    ASSERT_TRUE(bar.isShown);
    bar.field.setText(text);
    bar.okCommand->perform();
  }
  // True as soon as one more such request has come than were counted in before.
  bool isHeard(const std::string& request, int before) {
    return waitUntil([&] { return countRequests(request) > before; });
  }
  // So often since that request.
  bool isAsked(const std::string& line, size_t since, int times = 1) {
    // The whole line has to match, values included. The number must be met exactly: with one
    // request too many the wait can't succeed any more.
    return waitUntil([&] {
      const auto requests = server.requests();
      const auto isIt = [&](const practice::Request& request) { return request.toString() == line; };
      return std::count_if(requests.begin() + static_cast<std::ptrdiff_t>(since), requests.end(), isIt) ==
             times;
    });
  }

  // The disciple is made on the server and told to the client, so the wait is for the client to
  // know of it.
  void adoptDisciple() {
    onServer([](practice::World& world, practice::Hero& hero) {
      hero.character.disciple.power = 1200;
      world.showFollower(hero, hero.character.disciple);
      practice::tellOfFollowers(hero);
    });
    EXPECT_TRUE(waitUntil([&] { return own.hasDisciple; }));
  }
  // Both sides have to agree: the server's hero loses its life and the message tells the client.
  void die() {
    onServer([](practice::World&, practice::Hero& hero) {
      hero.hp = 0;
      hero.send(practice::Packet(ServerCommand::ME_DIE).byte(0).int16(hero.x).int16(hero.y).int64(1200));
    });
    EXPECT_TRUE(waitUntil([&] { return own.hp < 1; }));
  }
  // Somebody whom the server would call a boss.
  CharPtr makeBoss(const std::string& name) {
    const auto& people = MapThings::instance().chars;
    const auto find = [&] {
      return std::ranges::find(people, name, [](const auto& each) { return each->name; });
    };
    const bool isHere = waitUntil([&] { return find() != people.end(); });
    EXPECT_TRUE(isHere) << name;
    // The caller gets null if nobody of that name came, after the failure has been noted.
    if (!isHere) return nullptr;
    const CharPtr character = *find();
    // The id becomes negative on the client alone: 7 turns into -507. The server still knows the
    // character by the old one.
    character->charId = -500 - character->charId;
    character->fightMode = FightMode::EVERYBODY;
    return character;
  }

  OwnChar& own = Char::getOwnChar();
};

struct AutomationOnAPhone : AutomationMenus {
  AutomationOnAPhone() : AutomationMenus(1024, 600, true) {}
};

}  // namespace

// Each row is turned on by the menu and off by its chat word, or by the menu if it has none. Where
// there is a key, it is turned on once more and off by that key. At the end no request of any row
// may still be coming.
TEST_F(AutomationMenus, ASwitchWorksUntilItIsTurnedOff) {
  constexpr int hill = 1, clouds = 45, wheelX = 450;
  const auto besideAMob = [&] {
    const MobPtr& mob = MapThings::instance().mobs.front();
    own.x = mob->x;
    own.y = mob->y;
    own.setFocus(mob);
  };
  // The mob is in focus though the boss is near, so the switch has to pass over the mob to find a
  // person.
  const auto betweenMobAndBoss = [&] {
    besideAMob();
    makeBoss("Ngọn Đồi");
  };
  // Takes the boss that the row before it left in focus, so this row has to stay behind the one
  // that uses betweenMobAndBoss.
  const auto besideTheBoss = [&] {
    const CharPtr boss = own.focus.character.lock();
    ASSERT_TRUE(boss);
    own.setFocus(boss);  // and no longer at the mob
    own.x = boss->x;
  };
  const auto weak = [&] {
    wishFor("hp 1");
    EXPECT_TRUE(waitUntil([&] { return own.hp == 1; }));
  };
  const auto besideTheWheel = [&] {
    goTo(clouds);
    own.x = wheelX;
  };
  const struct {
    // The caption stands without its state, which the loop adds. An empty word or key means that
    // there is none.
    const char *menu, *caption, *word, *key;
    // Brings about the state in which the switch has something to do.
    std::function<void()> given;
    const char* request;
  } switches[] = {
      {"Chức năng", "Thông tin đệ tử ", "ttdt", "i", [&] { adoptDisciple(); }, "requestPetInfo"},
      {"Chức năng", "Cập nhật khu ", "ukhu", "u", [] {}, "requestZoneList"},
      {"Chức năng", "Tự động hồi sinh ", "ahs", "h", [&] { die(); }, "reviveHere"},
      {"Đậu thần", "Buff đậu cho đệ ", "", "", [] {}, "requestPetInfo"},
      {"Đậu thần", "Tự động ăn đậu ", "", "", weak, "useItem"},
      {"Tàn sát", "Tự đánh ", "ak", "", besideAMob, "attackMobs"},
      {"Tàn sát", "Tàn sát ", "ts", "t", [] {}, "attackMobs"},
      {"Tàn sát", "Tàn sát\nngười ", "tsboss", "", betweenMobAndBoss, "attackChars"},
      {"Tàn sát", "Tự đánh ", "ak", "", besideTheBoss, "attackChars"},
      {"Chức năng", "Tự động VQMM ", "vqmm", "", besideTheWheel, "talkToNpc"},
  };
  goTo(hill);
  for (const auto& each : switches) {
    SCOPED_TRACE(each.caption);
    const std::string caption = each.caption;
    // Goes before the count, so that requests of the preparation aren't taken for the work of the
    // switch.
    each.given();
    const int before = countRequests(each.request);
    choose({each.menu, caption + OFF});
    EXPECT_TRUE(isHeard(each.request, before));
    if (*each.word) {
      say(each.word);
    } else {
      choose({each.menu, caption + ON});
    }
    if (!*each.key) continue;
    choose({each.menu, caption + OFF});
    press(each.key);
  }
  const auto countAll = [&] {
    std::vector<int> counts;
    for (const auto& each : switches) counts.push_back(countRequests(each.request));
    return counts;
  };
  // Answers still on their way are let in first, so that only a switch left on could raise a count
  // in the 1100 milliseconds that follow.
  settle();
  const std::vector<int> counts = countAll();
  playFor(std::chrono::milliseconds(1100));
  EXPECT_EQ(countAll(), counts);
}

// The rows build on each other: a caption shows the number left by an earlier row. 70 for MP is
// accepted and 101 refused, so the menu must still say 70.
TEST_F(AutomationMenus, ANumberIsAskedForAndShownInItsMenu) {
  const struct {
    const char *menu, *caption, *typed, *then;
  } numbers[] = {
      {"Đậu thần", "Ăn đậu dưới 20% HP", "60", "Ăn đậu dưới 60% HP"},
      {"Đậu thần", "Ăn đậu dưới 20% MP", "70", "Ăn đậu dưới 70% MP"},
      {"Đậu thần", "Ăn đậu dưới 70% MP", "101", "Ăn đậu dưới 70% MP"},
      {"Khác", "FPS 60", "500", "FPS 60"},
      {"Khác", "FPS 60", "120", "FPS 120"},
      {"Khác", "Tốc độ game 1", "3", "Tốc độ game 3"},
      {"Khác", "Tốc độ game 3", "11", "Tốc độ game 3"},
      {"Khác", "Tốc độ game 3", "1", "Tốc độ game 1"},
      {"Đậu thần", "Ăn đậu mỗi 0 giây", "1", "Ăn đậu mỗi 1 giây"},
  };
  for (const auto& number : numbers) {
    // Finding the entry by its old number checks the start of the row; the menu is opened again
    // below to read the new one.
    choose({number.menu, number.caption});
    answer(number.typed);
    choose({number.menu});
    const auto isThen = [&](const CommandPtr& entry) { return entry->caption == number.then; };
    EXPECT_TRUE(std::ranges::any_of(canvas.menu->commands, isThen)) << number.then;
    canvas.menu->finishClose();
  }
  // The interval was set to 1 second by the last row.
  choose({"Đậu thần", "Tự động ăn đậu [Tắt]"});
  EXPECT_TRUE(isHeard("useItem", 0)) << "a bean each second, however well one feels";
  // The values in memory are spoilt before loading, so what is found afterwards can only come from
  // the store. Nothing was saved by hand here: the number and the switch were kept when they were
  // changed.
  const auto startAgain = [&] {
    settings.beanHpPercent = 1;
    settings.bossNotices = true;
    settings.loadSettings();
  };
  choose({"Đậu thần", "Ăn đậu dưới 60% HP"});
  answer("55");
  startAgain();
  choose({"Đậu thần", "Ăn đậu dưới 55% HP"});
  choose({"Boss", "Thông báo BOSS [Bật]"});
  startAgain();
  EXPECT_FALSE(settings.bossNotices);
  choose({"Khác", "Xoá\ncài đặt"});
  canvas.msgDlg->left->perform();  // yes
  // Again a wrong value, so that the 20 below shows the default being loaded and not something
  // left over.
  settings.beanHpPercent = 1;
  settings.loadSettings();  // at the next start
  // The old captions serve as the check: notices on, 20% and 60 frames are back.
  choose({"Boss", "Thông báo BOSS [Bật]"});
  choose({"Đậu thần", "Ăn đậu dưới 20% HP"});
  choose({"Khác", "FPS 60"});
}

TEST_F(AutomationMenus, SavedSwitchesOutliveTheProgram) {
  choose({"Đậu thần", "Tự động ăn đậu [Tắt]"});
  choose({"Nhặt đồ", "Nhặt tất cả [Bật]"});
  choose({"Chức năng", "Tự động hồi sinh [Tắt]"});
  choose({"Khác", "Lưu\ncài đặt"});
  // A fresh object is loaded, as a new start of the program would do it. Revival was on when the
  // settings were saved and must come back off all the same.
  const auto expectAtNextStart = [](bool autoBean, bool pickAll) {
    ModSettings next;
    next.loadSettings();
    EXPECT_EQ(next.autoBean, autoBean);
    EXPECT_EQ(next.pickAll, pickAll);
    EXPECT_FALSE(next.autoRevive) << "it pays";
  };
  expectAtNextStart(true, false);
  choose({"Khác", "Xoá\ncài đặt"});
  canvas.msgDlg->left->perform();  // yes
  // Deleting also sets the running settings back at once, not only those of the next start.
  EXPECT_TRUE(settings.pickAll && !settings.autoBean);
  expectAtNextStart(false, true);
}

TEST_F(AutomationMenus, OnlyTheKindsThatTheMenuNamesAreStruck) {
  constexpr int woods = 2, snail = 1, bee = 4;
  goTo(woods);
  const auto& mobs = MapThings::instance().mobs;
  // Waits for a strike later than those already sent, and finds the mob through the index that the
  // request carries.
  const auto struck = [&] {
    settle();
    const int before = countRequests("attackMobs");
    EXPECT_TRUE(isHeard("attackMobs", before));
    return mobs.at(server.last("attackMobs").number("mob"));
  };
  for (const int kind : {bee, snail}) {
    // Choosing a kind puts it on the list and also starts the slaughter, which is why the next
    // choice finds it on.
    choose({"Tàn sát", "Tàn sát " + Mob::findTemplate(kind)->templateName});
    EXPECT_EQ(struck()->templateId, kind);
    choose({"Tàn sát", "Tàn sát [Bật]"});
    choose({"Tàn sát"});
    const auto isKind = [&](const CommandPtr& entry) {
      return entry->caption == "Tàn sát " + Mob::findTemplate(kind)->templateName;
    };
    EXPECT_EQ(std::ranges::count_if(canvas.menu->commands, isKind), 0) << "it is in the list";
    pick("Xoá danh sách tàn sát");
    choose({"Tàn sát"});
    // The map may hold several mobs of a kind, but the menu names it once.
    EXPECT_EQ(std::ranges::count_if(canvas.menu->commands, isKind), 1) << "however many there are";
    canvas.menu->finishClose();
    // Otherwise the mob struck last would still be in focus when the next kind is tried.
    own.focus.clear();
  }
  // All but the last mob are made elite, so that with elites avoided a single one remains to be
  // struck.
  for (const MobPtr& mob : mobs) mob->eliteLevel = mob == mobs.back() ? 0 : 1;
  choose({"Tàn sát", "Né siêu quái [Tắt]"});
  choose({"Tàn sát", "Tàn sát [Tắt]"});
  EXPECT_EQ(struck(), mobs.back());
}

TEST_F(AutomationMenus, WhatLiesThereIsPickedUpAsTheMenuSays) {
  constexpr int woods = 2, stranger = 999;
  enum { OTHERS = 1, SHELL, FAR, MINE };
  // Picking is stopped first, or the things would be gone before the rules are set.
  choose({"Nhặt đồ", "Tự động nhặt [Bật]"});
  onServer([](practice::World& world, practice::Hero& hero) {
    practice::Zone& zone = world.zone(woods, 0);
    const int x = zone.map.startX, y = zone.map.startY;
    const practice::Millis later = world.now() + 100000;
    // One thing for each rule: one that belongs to a stranger, one of a kind to be left out, one
    // 200 pixels away, and one near that is the player's own.
    zone.items = {{OTHERS, {24}, x, y, stranger, later},
                  {SHELL, {25}, x, y, -1, later},
                  {FAR, {24}, x + 200, y, hero.id(), later},
                  {MINE, {26}, x, y, hero.id(), later}};
  });
  goTo(woods);
  const struct {
    Way way;
    // 0 stands for a step that only prepares and isn't checked.
    int next;  // what is asked for then
  } steps[] = {{{"Nhặt đồ", "Nhặt tất cả [Bật]"}, 0},     {{"Nhặt đồ", "Không nhặt Vỏ ốc xoắn"}, 0},
               {{"Nhặt đồ", "Tự động nhặt [Tắt]"}, MINE}, {{"Nhặt đồ", "Nhặt xa\n[Tắt]"}, FAR},
               {{"Nhặt đồ", "Xoá DS không nhặt"}, SHELL}, {{"Nhặt đồ", "Nhặt tất cả [Tắt]"}, OTHERS}};
  // Each loosened rule frees just one more thing: first the player's own, then the far one, then
  // the shell, last the stranger's. The order matters, as the check looks only at the latest
  // request.
  for (const auto& [way, next] : steps) {
    choose(way);
    if (next == 0) continue;
    const auto isNext = [&] { return server.last("pickItem").number("itemId", 0) == next; };
    EXPECT_TRUE(waitUntil(isNext)) << way.back();
  }
}

TEST_F(AutomationMenus, KeysLeadToAllSides) {
  constexpr int village = 0, hill = 1, home = 21, falling = 20;
  const struct {
    const char* key;
    int dx, dy;
  } jumps[] = {{"a", -100, 0}, {"d", 100, 0}, {"w", 0, -100}, {"s", 0, 100}};
  for (const auto& [key, dx, dy] : jumps) {
    const int x = own.x + dx, y = own.y + dy;
    press(key);
    EXPECT_EQ(own.x, x) << key;
    // Height is compared loosely, because the player may already be falling when it is read.
    EXPECT_NEAR(own.y, y, falling) << key;
  }
  constexpr std::pair<const char*, int> gates[] = {{"l", hill}, {"j", village}, {"k", home}};
  const auto hasSign = [](const auto& gate) { return gate->label->visible; };
  for (const auto& [key, to] : gates) {
    // The keys are pressed only when the signs of all gates can be seen, as the gates are known by
    // then.
    EXPECT_TRUE(waitUntil([&] { return std::ranges::all_of(map.gates, hasSign); }));
    press(key);
    // The map's number alone isn't enough; the loading has to be over before the next key.
    EXPECT_TRUE(waitUntil([&] { return map.mapId == to && !ConnectionWatch::instance().isLoadingMap; }))
        << key;
  }
  constexpr int edge = 60, untilSeen = 25;
  play(untilSeen);
  // On a side without a gate the key leads to the edge of the map, 60 pixels before its end.
  press("l");
  EXPECT_EQ(own.x, map.pixelWidth - edge) << "no gate there";
}

TEST_F(AutomationMenus, EachKeyAsksForItsOwnThing) {
  constexpr int hill = 1, earring = 454, capsule = 193;
  constexpr int untilKeysCount = 30;  // after a panel that came late
  goTo(hill);
  adoptDisciple();
  wishFor("item " + std::to_string(earring));
  wishFor("item " + std::to_string(capsule));
  ASSERT_TRUE(waitUntil([] { return ItemUse::bagIndexOf(capsule) != -1; }));
  const CharPtr boss = makeBoss("Ngọn Đồi");
  // The index is looked up while the table is built, so it holds only as long as the bag keeps its
  // order.
  const auto use = [](int item) {
    return "useItem action=0 index=" + std::to_string(ItemUse::bagIndexOf(item)) + " place=1";
  };
  const std::pair<const char*, std::string> keys[] = {
      {"c", use(capsule)},
      {"e", "requestPetInfo"},
      {"f", use(earring)},
      {"m", "requestZoneList"},
      {"b", ""},  // looks at the boss
      {"g", "trade action=0 playerId=" + std::to_string(boss->charId)},
  };
  // The order matters in one place: "b" puts the boss in focus, and "g" then offers the trade to
  // him.
  for (const auto& [key, request] : keys) {
    SCOPED_TRACE(key);
    EXPECT_TRUE(
        waitUntil([] { return !Char::getOwnChar().isMovedByOthers(); }));  // until two have become one
    const size_t before = server.requests().size();
    press(key);
    EXPECT_TRUE(request.empty() || isAsked(request, before));
    settle();  // the answer may open a panel
    // The list of zones opens a panel because a key asked for it; further down the same request
    // made by the automation must not.
    if (key == std::string("m")) {
      EXPECT_TRUE(PanelScreen::instance().isShown);
    }
    PanelScreen::instance().hideNow();
    canvas.endDlg();
    play(untilKeysCount);
  }
  EXPECT_EQ(countRequests("petOrder"), 1) << "the earring joins master and disciple";
  EXPECT_EQ(countRequests("requestPartner"), 1) << "and the partner";
  {
    // Marks the requests made while it lives as the automation's own, so the block ends before the
    // answer is awaited.
    const OpenOrders::ByItself automation;
    RequestService::instance().requestZoneList();
  }
  settle();
  EXPECT_FALSE(PanelScreen::instance().isShown) << "the player hasn't asked again";
  // The second round finds the caption off again, which shows that the key worked in the first.
  for (int i = 0; i < 2; i++) {
    choose({"Chức năng", "Tự động VQMM [Tắt]"});
    press("q");  // turns it off
  }
}

TEST_F(AutomationMenus, EntriesThatAskOrOpen) {
  constexpr int hill = 1;
  // The conditions in the table read this by reference; the loop sets it anew before each entry.
  size_t before = 0;
  SkillBar& bar = SkillBar::instance();
  // Emptied, so that the skill found in the first slots can only have come from the menu entry.
  bar.keySkills.fill(nullptr);
  bar.touchSkills.fill(nullptr);
  const struct {
    Way way;
    std::function<bool()> then;
  } entries[] = {
      {{"Khác", "Load ô\nskill"},
       [&] {
         return bar.keySkills[0] == own.skills[0] && bar.touchSkills[0] == own.skills[0] &&
                isAsked("saveSkillSlots slot=0,-1,-1,-1,-1,-1,-1,-1,-1,-1", before, 2);
       }},
      {{"Khác", "Nhạc [Tắt]"}, [&] { return isAsked("requestResource action=4", before); }},
      {{"Khác", "Giảm đồ hoạ [Tắt]"}, [] { return RecordStore::loadInt("lowGraphic") == 1; }},
      {{"Khác", "Liên hệ"}, [&] { return canvas.currentDialog != nullptr; }},
      {{"Di chuyển", "Trái Đất"}, [&] { return waitUntil([] { return isPainted("Đồi Cỏ Gió [1]"); }); }},
  };
  for (const auto& [way, then] : entries) {
    before = server.requests().size();
    choose(way);
    EXPECT_TRUE(then()) << way.back();
    canvas.endDlg();
  }
  // A tap on a line that is still moving could miss it.
  play(30);  // the list of maps slides in
  tap("Đồi Cỏ Gió [1]");
  EXPECT_TRUE(waitUntil([&] { return map.mapId == hill; }));
}

TEST_F(AutomationMenus, WhatIsSwitchedOnCanBeSeen) {
  constexpr int hill = 1, effect = 30;
  goTo(hill);
  const CharPtr boss = makeBoss("Ngọn Đồi");
  choose({"Boss", "Focus BOSS [Tắt]"});
  EXPECT_TRUE(waitUntil([&] { return own.focus.character.lock() == boss; }));
  // Turned off again, so that the boss isn't taken back into focus in the parts below.
  choose({"Boss", "Focus BOSS [Bật]"});

  // Paints one picture and counts the pixels of pure red. Four bytes make a pixel, and the fourth
  // isn't looked at.
  const auto countRed = [&] {
    const Bytes pixels = engine::takePicture([&] { program.paint(); })->pixels();
    int count = 0;
    for (size_t at = 0; at + 3 < pixels.size(); at += 4)
      count += pixels[at] == 255 && pixels[at + 1] == 0 && pixels[at + 2] == 0;
    return count;
  };
  boss->x = own.x + 100;
  const int before = countRed();
  choose({"Boss", "Kẻ đường tới BOSS [Tắt]"});
  canvas.menu->finishClose();
  // The margin of 100 keeps other red things that change a little from passing for the line.
  EXPECT_GT(countRed(), before + 100) << "a line leads there";
  choose({"Boss", "Kẻ đường tới BOSS [Bật]"});

  // Off, because whoever jumps to a mob gets no target to walk to, and that target is what is
  // measured below.
  choose({"Tàn sát", "Dịch chuyển\n[Bật]"});
  const auto wayHeight = [&] {
    const MobPtr beyond = MapThings::instance().mobs.at(3);  // a hill lies between
    // The same starting place both times, so that the two ways differ only by the switch.
    own.x = 404, own.y = 384, own.state = CharState::Stand;
    own.setFocus(beyond);
    choose({"Tàn sát", "Tàn sát [Tắt]"});
    EXPECT_TRUE(waitUntil([&] { return own.moveTarget != nullptr; })) << "nobody jumps there";
    // The wait may have failed, so the target is looked at again before it is used.
    const int y = own.moveTarget ? own.moveTarget->y : 0;
    choose({"Tàn sát", "Tàn sát [Bật]"});
    return y;
  };
  // Measured with the switch on, as it is from the start; then it is turned off and measured
  // again. The smaller y is the higher way.
  const int over = wayHeight();
  choose({"Tàn sát", "Vượt địa hình [Bật]"});
  EXPECT_LT(over, wayHeight());

  PanelScreen::instance().open(PanelScreen::TYPE_CHARACTER);
  PanelScreen::instance().show();
  PanelScreen::instance().tab = 1;
  PanelScreen::instance().openTab();
  // Kept from before the switch, as the tab is built anew afterwards. The list has pages and the
  // grid has none.
  const bool hadPages = PanelScreen::instance().page().pages() > 0;
  choose({"Khác", "Hành trang lưới [Tắt]"});
  PanelScreen::instance().openTab();
  EXPECT_TRUE(hadPages && PanelScreen::instance().page().pages() == 0);

  // Clears the effects, plays the server's message and tells whether an effect was added to the
  // player.
  const auto showEffect = [&] {
    practice::Packet message(ServerCommand::CHAR_TIMED_EFFECT, 0);
    message.int32(own.charId).int16(effect).byte(1).byte(-1).int16(1).byte(0);
    own.bodyEffects.clear();
    hear(message.command(), message.payload());
    return !own.bodyEffects.empty();
  };
  EXPECT_TRUE(showEffect());
  choose({"Chức năng", "Đơn giản [Tắt]"});
  EXPECT_FALSE(showEffect());
  choose({"Chức năng", "Đơn giản [Bật]"});
}

TEST_F(AutomationMenus, TheBossThatThePlayerChoseIsFollowed) {
  const std::string boss = "Chúa Ong";
  const auto appear = [&](const std::string& place) {
    BossNotices::onServerNotice("BOSS 123|" + boss + " vừa xuất hiện tại " + place + " khu vực 2");
  };
  const TravelController& travel = TravelController::instance();
  // Turning it on with no boss chosen must not send the player after just anyone.
  choose({"Boss", "Định vị BOSS [Tắt]"});
  appear("Đồi Cỏ Gió");
  EXPECT_FALSE(travel.travelActive) << "nobody was chosen";
  choose({"Boss", "Xem thông báo"});
  play(30);
  tap(boss);
  play(30);
  tap("Map: Đồi Cỏ Gió");
  play(30);
  // Choosing the boss here starts the way to where it was last seen.
  pick("Định vị " + boss);
  EXPECT_TRUE(waitUntil([&] { return map.mapId == 1 && !travel.travelActive; }));
  // The same boss elsewhere sets the player off again without another choice.
  appear("Rừng Thông Đỏ");
  EXPECT_TRUE(travel.travelActive);
  // Turned off on the way: the journey already begun still ends in map 2.
  choose({"Boss", "Định vị BOSS [Bật]"});
  EXPECT_TRUE(waitUntil([&] { return map.mapId == 2 && !ConnectionWatch::instance().isLoadingMap; }));
  // The latest appearance is the last of the list.
  openBossMenu(*settings.recentAppearances.back());
  play(100);
  pick("Huỷ");
  EXPECT_FALSE(travel.travelActive);
  appear("Làng Gió");
  EXPECT_FALSE(travel.travelActive);
  // The choice was cancelled, but turning the switch on takes up the same boss without asking for
  // it.
  choose({"Boss", "Định vị BOSS [Tắt]"});  // the same one again
  appear("Làng Gió");
  EXPECT_TRUE(travel.travelActive);

  // The notice of a defeat names no place for this boss, so its map reads as unknown while the
  // victor is shown.
  BossNotices::onServerNotice("Gió Nhẹ vừa tiêu diệt được Vua Cua, mọi người đều ngưỡng mộ!");
  choose({"Boss", "Xem thông báo"});
  play(30);
  tap("Vua Cua");
  play(30);
  EXPECT_TRUE(isPainted("Map: Chưa xác định"));
  EXPECT_TRUE(isPainted("Tiêu diệt: Gió Nhẹ"));
}

// Each case does one thing and waits for the line that tells of it. The cases run in one world and
// some lean on those before them: "debug" and "atc" say something else the second time, and "Đơn
// giản" has to be on before it can be turned off.
TEST_F(AutomationMenus, WhatIsDoneOrCannotBeDoneIsSaid) {
  ModActions& actions = ModActions::instance();
  ModButtons& buttons = ModButtons::instance();
  const auto pressKey = [&](const char* key) { return [this, key] { press(key); }; };
  const auto word = [](const char* line) { return [line] { say(line); }; };
  // The way is copied into the function, as the list given here is gone by the time it is called.
  const auto menu = [&](const Way& way) { return [this, way] { choose(way); }; };
  const std::pair<std::function<void()>, const char*> cases[] = {
      {word("s 11"), "Chỉ nhập số từ 1 đến 10"},
      {word("s 2"), "Tốc độ game: 2"},
      {word("c 51"), "Chỉ nhập số từ 0 đến 50"},
      {word("c 9"), "Tốc độ chạy: 9"},
      {[&] { settings.setAutoBuy(nullptr, "501"); }, "Chỉ nhập số từ 1 đến 500"},
      {[&] { actions.setBeanPercent("0", false); }, "Chỉ nhập số từ 1 đến 100"},
      {[&] { actions.setBeanInterval("-1"); }, "Chỉ nhập số lớn hơn 1"},
      {[&] { actions.setStatRaiseTarget(0, 16, "0"); }, "Có lỗi xảy ra (100)"},
      {[&] { actions.chooseInnerPower(1); }, "Chỉ số đã chọn không đúng! (1)"},
      {pressKey("f"), "Bạn không có bông tai"},
      {pressKey("c"), "Bạn không có capsule"},
      {pressKey("g"), "Chưa chọn mục tiêu"},
      {pressKey("e"), "Yêu cầu có đệ tử"},
      {[] { ItemUse::useItemByTemplate(9999); }, "Không tìm thấy vật phẩm"},
      {[&] { buttons.createButton("A;B", TRADE, true, -1, false); }, "Ký tự không hợp lệ"},
      {[&] { buttons.moveButton("5", 0); }, "Chỉ nhập 2 số x y cách nhau bởi dấu phẩy"},
      {[&] { buttons.moveButton("5,9999", 0); }, "Chỉ số không hợp lệ"},
      {[&] { buttons.moveButton("5,5", 0); }, "Nút không tồn tại"},
      {[&] { actions.setBeanPercent("33", false); }, "Ăn đậu khi HP dưới 33%"},
      {[&] { actions.setBeanInterval("500"); }, "Ăn đậu mỗi 500 giây"},
      {menu({"Khác", "Load ô\nskill"}), "Đã load ô skill"},
      {menu({"Khác", "Lưu\ncài đặt"}), "Đã lưu toàn bộ cài đặt"},
      {[&] {
         choose({"Khác", "Xoá\ncài đặt"});
         canvas.msgDlg->left->perform();  // yes
       },
       "Đã xoá toàn bộ cài đặt"},
      {menu({"Tàn sát", "Xoá danh sách tàn sát"}), "Đã xoá danh sách quái tàn sát!"},
      {menu({"Boss", "Định vị BOSS [Tắt]"}), "Cần chọn mục tiêu ở Thông Báo Boss trước"},
      {menu({"Chức năng", "Tự động Pha lê [Tắt]"}), "Không đủ vàng để tự động pha lê hoá"},
      {menu({"Chức năng", "Đơn giản [Tắt]"}), "Đơn giản [Bật]"},
      {menu({"Chức năng", "Đơn giản [Bật]"}), "Đơn giản [Tắt]"},
      {menu({"Nhặt đồ", "Nhặt tất cả [Bật]"}), "Nhặt tất cả [Tắt]"},
      {word("debug"), "Debugging Mode: ON"},
      {word("debug"), "Debugging Mode: OFF"},
      {word("atc bán cá"), "Tự động chat [Bật], gõ lại để tắt"},
      {word("atc"), "Tự động chat [Tắt]"},
      {word("atc"), "Chat atc X để cài nội dung chat"},
      {word("atctg bán cá"), "Tự động chat thế giới [Bật], gõ lại để tắt"},
      {word("atctg"), "Tự động chat thế giới [Tắt]"},
      {menu({"Đậu thần", "Buff đậu cho đệ [Tắt]"}), "Bạn không có đệ tử"},
      {[] { BossNotices::locate("Vua Cua"); }, "Tự động di chuyển đến Vua Cua khi xuất hiện"},
      {[] { BossNotices::onServerNotice("BOSS 9|Vua Cua vừa xuất hiện tại Làng Gió khu vực 2"); },
       "Tự động định vị Vua Cua"},
  };
  // Without this a focus left over would let "g" find somebody to trade with.
  own.focus.clear();
  for (const auto& [act, text] : cases) {
    // Emptied each time, or the line of an earlier case could pass for the one awaited.
    InfoTicker::info().bubble.queue.clear();
    act();
    EXPECT_TRUE(waitUntil([&] { return isSaid(text); })) << text;
  }
  // Speed of running and speed of the game outlast the deletion of the settings further down in
  // the table.
  EXPECT_EQ(own.speed, 9);
  EXPECT_EQ(engine::gameSpeed(), 2);
  EXPECT_FALSE(settings.beanForDisciple);
}

TEST_F(AutomationMenus, WhereNoMobIsLeftTheNextOneIsAwaited) {
  constexpr int woods = 2, bee = 4;
  goTo(woods);
  const auto& mobs = MapThings::instance().mobs;
  settings.slaughterList = {bee};
  // The first of its kind in the list is the one expected to be awaited.
  const auto awaited = std::ranges::find(mobs, bee, &Mob::templateId);
  ASSERT_NE(awaited, mobs.end());
  // Only the client believes them dead, which is enough for it to find nothing to strike.
  for (const MobPtr& mob : mobs) mob->hp = 0;
  choose({"Tàn sát", "Tàn sát [Tắt]"});
  EXPECT_TRUE(waitUntil([&] { return own.x == (*awaited)->spawnX; }));
  EXPECT_EQ(own.focus.mob.lock(), *awaited);
  // Standing at the place where the mob comes back, the player must not strike at it while it is
  // dead.
  playFor(std::chrono::milliseconds(150));
  EXPECT_EQ(countRequests("attackMobs"), 0);
}

TEST_F(AutomationMenus, TheSkillThatRestsLongestStrikesWheneverItIsReady) {
  constexpr int hill = 1;
  wishFor("task 5");
  goTo(hill);
  ASSERT_TRUE(waitUntil([&] { return own.task && own.task->taskId > 1; }));
  SkillBar& bar = SkillBar::instance();
  Skill& usual = *own.skills.front();
  // A copy that differs only in its rest of 100'000, so the choice between the two can't come from
  // anything else.
  Skill strong = usual;
  strong.cooldown = 100'000;
  bar.keySkills[1] = bar.touchSkills[1] = &strong;
  choose({"Tàn sát", "Tàn sát [Tắt]"});
  EXPECT_TRUE(waitUntil([&] { return strong.lastUseTime > 0; }));
  // The strong one had its turn first; the usual one may follow only while it rests.
  EXPECT_EQ(usual.lastUseTime, 0);
  EXPECT_TRUE(waitUntil([&] { return usual.lastUseTime > 0; }));
  choose({"Tàn sát", "Tàn sát [Bật]"});
  // The bars and perhaps currentSkill point to the local copy, which ends with this test.
  bar.keySkills.fill(nullptr);
  bar.touchSkills.fill(nullptr);
  own.currentSkill = &usual;
}

// The player is already dead when the switch is turned on, and returnTownDead shows that the way
// to the saved place begins with going home.
TEST_F(AutomationMenus, WhoeverDiesFarFromTheSavedPlaceGoesHomeFirst) {
  die();
  choose({"Tàn sát", "Goback Tọa Độ [Tắt]"});
  EXPECT_TRUE(isHeard("returnTownDead", 0));
}

TEST_F(AutomationMenus, TheWheelsChestIsEmptiedAndTheWheelEndsWithTheGold) {
  constexpr int clouds = 45, wheelX = 450;
  goTo(clouds);
  PanelScreen& panel = PanelScreen::instance();
  // An open panel must not stand in the way: turning the wheel on has to close it.
  panel.open(PanelScreen::TYPE_CHARACTER);
  panel.show();
  play(30);
  own.x = wheelX;
  choose({"Chức năng", "Tự động VQMM [Tắt]"});
  EXPECT_FALSE(panel.isShown);
  hear(practice::Packet(ServerCommand::SERVER_INFO).text("Rương phụ đã đầy"));
  // The full chest is answered by taking everything out, after which the mark is cleared and the
  // wheel goes on.
  EXPECT_TRUE(isAsked("shopItem action=2 id=0", 0));
  EXPECT_FALSE(ModActions::instance().wheelChestFull);
  EXPECT_TRUE(settings.autoWheel);
  // Once its screen is open the wheel finds too little gold and turns the switch off by itself.
  LuckyWheelAuto::instance().switchToMe();
  EXPECT_TRUE(waitUntil([&] { return !settings.autoWheel; })) << "with so little gold";
  EXPECT_TRUE(isSaid("Đã tắt Auto VQMM (2)"));
}

TEST_F(AutomationMenus, GoldBarsAreSoldOnlyForAStarThatIsWishedFor) {
  constexpr int smithsMap = 5, bar = 457;
  goTo(smithsMap);
  wishFor("item " + std::to_string(bar) + " 3");
  ASSERT_TRUE(waitUntil([] { return ItemUse::bagIndexOf(bar) != -1; }));
  // Only the client is made rich, since the switch refuses to start without enough gold.
  own.purse.gold = 2'000'000'000;
  choose({"Chức năng", "Tự động Pha lê [Tắt]"});
  own.purse.gold = 2000;  // as much as the server knows of
  CombinePage::putIn(own.bagItems.front());
  // With no star wished for, a whole second has to pass without a bar being sold.
  playFor(std::chrono::seconds(1));
  EXPECT_EQ(countRequests("useItem"), 0);
  Crystallizing::instance().wish(1);
  // Answers come more than a second late. Selling without waiting for them would use up the third
  // bar as well.
  server.delay = 1100;
  EXPECT_TRUE(isHeard("combine", 0));
  EXPECT_EQ(countRequests("useItem"), 2) << "one after the other, and no more than the smith takes";
  EXPECT_TRUE(settings.autoCrystallize);
}

TEST_F(AutomationMenus, TheHelperBringsOneToTheMobAtOnce) {
  constexpr int hill = 1, helper = 4387;
  goTo(hill);
  // The id is sent as two bytes, the higher first: 4387 is 17 * 256 + 35. The time follows in the
  // same way, 0 and 60.
  hear(ServerCommand::ICON_TIMER, {helper >> 8, helper & 0xFF, 0, 60});
  // The first round turns jumping off and the second turns it on again; with the helper the player
  // must not walk in either.
  for (const char* way : {"[Bật]", "[Tắt]"}) {
    own.resetPosition(100, own.y);
    own.focus.clear();
    const int before = countRequests("attackMobs");
    choose({"Tàn sát", std::string("Dịch chuyển\n") + way});
    choose({"Tàn sát", "Tàn sát [Tắt]"});
    bool hasWalked = false;
    EXPECT_TRUE(waitUntil([&] {
      // Gathered over all looks, because a target to walk to may be gone again before the strike
      // is heard.
      hasWalked |= own.moveTarget != nullptr;
      return countRequests("attackMobs") > before;
    }));
    EXPECT_FALSE(hasWalked);
    choose({"Tàn sát", "Tàn sát [Bật]"});
  }
}

TEST_F(AutomationMenus, TheSecondClientComesAndGoesByItsEntries) {
  ClientTab& tab = ClientTab::instance();
  choose({"Khác", "Tạo\nTab 2"});
  EXPECT_TRUE(waitUntil([&] { return tab.activeClient() == "Main2"; }));
  // Back to the first client, so that the menu entry has somewhere to switch to.
  tab.showFirst();
  choose({"Khác", "Chuyển\nTab 2"});
  EXPECT_EQ(tab.activeClient(), "Main2");
  // Runs for the client that is shown, the second one here, whose menu begins with the way back.
  tab.forShown([] {
    ModMenu::openSecondClientMenu();
    const CommandPtr back = GameCanvas::instance().menu->commands.front();
    EXPECT_EQ(back->caption, "Chuyển Tab");
    back->perform();
  });
  EXPECT_EQ(tab.activeClient(), "Main");
  choose({"Khác", "Xoá\nTab 2"});
  // The second client is gone only after the program has taken another step.
  steps(1);
  EXPECT_FALSE(tab.hasSecond());
}

TEST_F(AutomationMenus, ARepeatedLineEndsWithTheSameWords) {
  say("atc bán cá");
  say("atctg mua cá");
  EXPECT_TRUE(isHeard("chat", 0) && isHeard("chatWorld", 0));
  EXPECT_EQ(server.last("chat").text("text") + server.last("chatWorld").text("text"), "bán cámua cá");
  // The same words again turn the line off; they don't start it a second time.
  say("atc bán cá");
  say("atctg mua cá");
  EXPECT_FALSE(settings.autoChatOn || settings.worldChatOn);
  // Wiped in memory, so that the words can only come back from the store.
  settings.autoChatText = settings.worldChatText = "";
  settings.loadSettings();
  EXPECT_EQ(settings.autoChatText + settings.worldChatText, "bán cámua cá") << "at the next start";
}

TEST_F(AutomationMenus, AValueIsRaisedUntilItIsWhatThePlayerSaid) {
  constexpr int hp = 0, damage = 2, player = 16;
  onServer([](practice::World&, practice::Hero& hero) {
    // Plenty of potential, so that the goal alone ends the raising.
    hero.character.potential = 100'000'000;
    hero.send(practice::points(hero));
  });
  // With answers this late, raising on before the last step is confirmed would go past the goal.
  server.delay = 1100;
  for (const auto& [value, base, more] : {std::tuple{hp, &own.baseHp, 40}, {damage, &own.baseDamage, 112}}) {
    const int64_t wanted = *base + more;
    PotentialMenu::askForGoal(value, player);
    answer(std::to_string(wanted));
    // An index of -1 means that no goal is being followed.
    EXPECT_TRUE(waitUntil([&] { return settings.statRaiseIndex == -1; }));
    settle();
    EXPECT_EQ(*base, wanted) << "not a step more is paid";
  }
}

TEST_F(AutomationMenus, WhoWantsToRaiseAnotherValueEndsTheFarGoal) {
  constexpr int hp = 0, damage = 2, player = 16;
  PotentialMenu::askForGoal(hp, player);
  answer("2000000");
  EXPECT_EQ(settings.statRaiseIndex, hp);
  // Opening the menu of another value is enough to end the goal; nothing has to be chosen in it.
  PotentialMenu(PanelScreen::instance(), own, damage).open();
  EXPECT_EQ(settings.statRaiseIndex, -1);
  EXPECT_TRUE(isSaid("Đã dừng tự động tăng HP"));
}

TEST_F(AutomationMenus, WithoutPotentialNobodyAsksToRaiseAValue) {
  constexpr int hp = 0, player = 16;
  const int64_t before = own.baseHp;
  // One step adds 20, as the test finds below, and the goal of 40 needs two, but the potential is
  // short of that.
  ASSERT_LT(own.potential, 2 * BaseValue::price(hp, before)) << "enough for one step";
  PotentialMenu::askForGoal(hp, player);
  answer(std::to_string(before + 40));
  ASSERT_TRUE(waitUntil([&] { return own.baseHp == before + 20; }));
  playFor(std::chrono::seconds(7));
  // One step was paid for. For seven seconds after it no further request may go out.
  EXPECT_EQ(countRequests("raisePoints"), 1);
  // New potential comes in, and the goal, which was kept all along, is now reached.
  wishFor("power 5000");
  EXPECT_TRUE(waitUntil([&] { return own.baseHp == before + 40; }));
}

TEST_F(AutomationMenus, WhoeverIsElsewhereComesBackToTheSavedPlace) {
  // Two jumps to the left of 100 each lead to this place, which the switch then saves.
  const int x = own.x - 200;
  press("a");
  press("a");
  const int y = own.y;
  choose({"Tàn sát", "Goback Tọa Độ [Tắt]"});
  server.delay = 2000;
  // The server moves the player to zone 3 of the same map, as if it had been sent there.
  onServer([](practice::World& world, practice::Hero& hero) { world.travel(hero, 0, 3, -1); });
  EXPECT_TRUE(waitUntil([&] { return map.zoneId == 3; }));
  EXPECT_NE(own.x, x);
  EXPECT_TRUE(waitUntil([&] { return map.zoneId == 0 && own.x == x; }));
  playFor(std::chrono::seconds(3));
  // Having come back, the automation must not go on moving the player about.
  EXPECT_EQ(own.x, x) << "and stays there";
  EXPECT_NEAR(own.y, y, TileMap::TILE_SIZE);
  EXPECT_TRUE(own.autoAttackArmed) << "and fights on";
}

TEST_F(AutomationOnAPhone, ButtonsThatThePlayerMakesDoTheirThing) {
  constexpr int hill = 1;
  goTo(hill);
  adoptDisciple();
  // Whoever is first in the map serves as partner for the trade.
  const int partner = MapThings::instance().chars.front()->charId;
  onServer([&](practice::World& world, practice::Hero& hero) {
    practice::Hero& other = *world.find(partner);
    // Its next thought is put far off, or it might walk away before the trade button is pressed.
    other.nextThought = world.now() + 1'000'000;  // it stays
    other.x = hero.x + 30, other.y = hero.y;
    hero.zone->tell(practice::Packet(ServerCommand::CHAR_MOVE).int32(partner).int16(other.x).int16(other.y));
  });
  ASSERT_TRUE(waitUntil([&] { return std::abs(MapThings::instance().findChar(partner)->x - own.x) < 40; }));
  // Where a button has something to send, the typed text is its content, as with the item's number
  // or the words for the chat; for others it is the label.
  const struct {
    const char *caption, *typed, *request;
    bool opensPanel = false;  // with the answer, which comes when it will
  } made[] = {{"Dùng item nhanh", "18", "useItem"},
              {"Giao dịch", "G", "trade", true},
              {"Thông tin đệ", "D", "requestPetInfo", true},
              {"Chat nội dung", "Bán cá", "chat"},
              {"Bật/Tắt\nTàn sát", "T", "attackMobs"}};
  const auto& buttons = ModButtons::instance().userButtons;
  PanelScreen& panel = PanelScreen::instance();
  // Clears away what the button before has opened and puts the partner back in focus, then presses
  // and waits for one more request.
  const auto isPressed = [&](int x, int y, const std::string& request) {
    panel.hideNow();
    canvas.endDlg();
    play(30);
    own.setFocus(MapThings::instance().findChar(partner));
    const int before = countRequests(request);
    tap(x, y);
    return isHeard(request, before);
  };
  for (const auto& button : made) {
    choose({"Chức năng", "Phím tắt", "Thêm phím tắt", button.caption});
    answer(button.typed);
  }
  choose({"Chức năng", "Phím tắt", "Phím G", "Chỉnh vị trí"});
  answer("200,150");
  const auto logInAnew = [] {
    // The object is overwritten in place, so the reference to its buttons stays valid while their
    // contents are read from the store.
    ModButtons::instance() = {};
    ModButtons::instance().loadButtons();
  };
  logInAnew();
  EXPECT_EQ(std::pair(buttons[1]->x, buttons[1]->y), std::pair(200, 150));
  // The buttons lie in the order in which they were made, so each belongs to the row with its
  // index. There must not be more places for buttons than rows.
  for (size_t i = 0; i < buttons.size(); i++) {
    ASSERT_TRUE(buttons[i]) << made[i].caption;
    EXPECT_TRUE(isPressed(buttons[i]->x, buttons[i]->y, made[i].request)) << made[i].caption;
    EXPECT_TRUE(!made[i].opensPanel || waitUntil([&] { return panel.isShown; })) << made[i].caption;
  }
  choose({"Chức năng", "Phím tắt", "Phím CH", "Xoá chức năng"});
  choose({"Chức năng", "Phím tắt", "Thêm phím tắt", "Chat nội dung"});
  answer("Mua cá");
  // The one removed leaves its place empty; the button before it stays where it is.
  choose({"Chức năng", "Phím tắt", "Phím G", "Xoá chức năng"});
  logInAnew();
  EXPECT_TRUE(buttons[0]);
  EXPECT_FALSE(buttons[1]);
  choose({"Chức năng", "Phím tắt", "Xoá tất cả"});
  EXPECT_TRUE(buttons[0]) << "perhaps it was meant for the one beside it";
  canvas.msgDlg->left->perform();  // yes
  logInAnew();
  EXPECT_TRUE(std::ranges::none_of(buttons, [](const auto& button) { return button != nullptr; }));
  // After all were deleted, the first two places are filled again, which the second one shows.
  for (const char* caption : {"Chat nội dung", "Focus BOSS"}) {  // both are free again
    choose({"Chức năng", "Phím tắt", "Thêm phím tắt", caption});
    answer("B");
  }
  EXPECT_TRUE(buttons[1]);
}

TEST_F(AutomationOnAPhone, EachSmallButtonDoesItsThing) {
  constexpr int village = 0, hill = 1, home = 21, earring = 454, capsule = 193;
  for (const int item : {earring, capsule}) wishFor("item " + std::to_string(item));
  ASSERT_TRUE(waitUntil([] { return ItemUse::bagIndexOf(capsule) != -1; }));
  // Places in the list of shown buttons; the one at index 2 isn't used here.
  enum { CAPSULE, EARRING, NEXT = 3, MIDDLE, PREVIOUS };
  // Noted while all buttons are shown, because hidden ones are tapped later where they used to be.
  std::vector<std::pair<int, int>> places;
  for (const ModButton* button : ModButtons::instance().shown()) places.emplace_back(button->x, button->y);
  const auto tapOn = [&](int button) { tap(places[button].first, places[button].second); };
  // Waits for the signs first, as with the keys that lead through gates.
  const auto tapGate = [&](int button) {
    const auto hasSign = [](const auto& gate) { return gate->label->visible; };
    EXPECT_TRUE(waitUntil([&] { return std::ranges::all_of(map.gates, hasSign); }));
    tapOn(button);
  };
  const auto toTheNext = [&] { tapGate(NEXT); };
  const auto arrives = [&](int mapId) {
    return waitUntil([&] { return map.mapId == mapId && !ConnectionWatch::instance().isLoadingMap; });
  };
  own.task->taskId = 1;
  play(5);
  tapOn(CAPSULE);
  EXPECT_TRUE(isHeard("useItem", 0));
  settle();
  PanelScreen::instance().hideNow();
  play(30);  // a panel that came late takes the next taps
  tapOn(EARRING);
  EXPECT_TRUE(isHeard("petOrder", 0));
  settle();
  canvas.endDlg();  // there is no partner
  toTheNext();
  EXPECT_TRUE(arrives(hill));
  tapGate(PREVIOUS);
  EXPECT_TRUE(arrives(village));
  tapGate(MIDDLE);
  EXPECT_TRUE(arrives(home));

  goTo(village);
  choose({"Chức năng", "Phím tắt", "Ẩn nút XMAP"});
  EXPECT_TRUE(isSaid("Đã ẩn nút"));
  choose({"Khác", "Lưu\ncài đặt"});
  // Set against what was saved, so that the button stays hidden only if loading really brings it
  // back.
  settings.showXmapButton = true;
  settings.loadSettings();  // at the next start
  toTheNext();
  playFor(std::chrono::milliseconds(100));
  EXPECT_EQ(map.mapId, village);
  choose({"Chức năng", "Phím tắt", "Hiện nút XMAP"});
  // The two groups are hidden apart from each other: now the capsule is gone while the way to the
  // next map works again.
  choose({"Chức năng", "Phím tắt", "Ẩn nút Trợ năng"});
  const int uses = countRequests("useItem");
  tapOn(CAPSULE);
  settle();
  EXPECT_EQ(countRequests("useItem"), uses);
  toTheNext();
  EXPECT_TRUE(arrives(hill));
}

TEST_F(AutomationOnAPhone, WhereTheServerHasNoSongsTheyCanBeAskedForAgain) {
  // The second round finds the entry still off and is answered in the same way, so a failed
  // loading leaves nothing blocked.
  for (int times = 0; times < 2; times++) {
    choose({"Khác", "Nhạc [Tắt]"});
    EXPECT_TRUE(isSaid("Đã yêu cầu tải nhạc"));
    EXPECT_TRUE(waitUntil([] { return !MusicPlayer::instance().musicLoading; }));
    play(60);
  }
}

TEST_F(AutomationOnAPhone, SongsAreChosenByWordAndButton) {
  constexpr int frames = 50;
  // Length of one such frame without padding: 144 * 128000 / 44100 is 417.9, cut to 417.
  Bytes frame(417), silence;
  frame[0] = 0xFF, frame[1] = 0xFB, frame[2] = 0x90;  // 128 kbit/s, 44100 Hz
  for (int i = 0; i < frames; i++) silence.insert(silence.end(), frame.begin(), frame.end());
  engine::makeFolder(RecordStore::musicFolder());
  for (const char* name : {"/a.mp3", "/b.mp3", "/c.mp3"})
    engine::writeFile(RecordStore::musicFolder() + name, silence);
  MusicPlayer& player = MusicPlayer::instance();
  // Read after the files are written, so that the player knows of all three songs.
  player.loadMusicList();
  own.task->taskId = 1;
  choose({"Khác", "Nhạc [Tắt]"});
  ASSERT_TRUE(SoundFunc::instance().isTrackOn());
  EXPECT_TRUE(isSaid("Đã bật trình phát nhạc"));
  // The same word pauses and then goes on.
  for (const bool isPaused : {true, false}) {
    say("pause");
    EXPECT_EQ(engine::isSongPaused(), isPaused);
  }
  play(5);
  const auto& buttons = ModButtons::instance().musicButtons;
  // The number is how far the track moves in a ring of three. One back counts as two forward: from
  // track 0 the song before is (0 + 2) % 3 = 2.
  const std::pair<std::function<void()>, int> steps[] = {{[] { say("nsong"); }, 1},
                                                         {[] { say("psong"); }, 2},
                                                         {[&] { tap(buttons[0]->x, buttons[0]->y); }, 1},
                                                         {[&] { tap(buttons[2]->x, buttons[2]->y); }, 2}};
  for (const auto& [act, by] : steps) {
    const int before = player.currentTrack;
    act();
    EXPECT_EQ(player.currentTrack, (before + by) % 3);
  }
  choose({"Khác", "Nhạc [Bật]"});
  EXPECT_FALSE(SoundFunc::instance().isTrackOn());
}

TEST_F(AutomationOnAPhone, ThePictureMakesRoomForANotchFromTheNextStartOn) {
  engine::phone().safeAreaLeft = 90;
  bool& hide = MachineSettings::instance().hideNotch;
  choose({"Khác", "Ẩn tai thỏ [Tắt]"});
  EXPECT_TRUE(waitUntil([] { return isPainted(TextTable::instance().restartToUpdate); }));
  // Set back in memory only, so that loading has to bring the player's choice from the store.
  hide = false;
  settings.loadSettings();  // at the next start
  EXPECT_TRUE(hide);
  hide = false;  // the process goes on
}
