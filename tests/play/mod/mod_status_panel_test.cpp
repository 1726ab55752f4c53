/*
 * Feeds the client server notices, packets and taps, lets frames pass, and then searches the texts
 * painted last for what the status panel makes of them. Boss news goes in through BossNotices,
 * which keeps the appearances in the settings; the panel turns them into lines that can be tapped.
 * Several tests write figures straight into the shared characters, so those must be in place
 * before the step that paints them. A text is looked for after at least one frame, since a change
 * shows in the next painting.
 */
#include "play/mod/mod_status_panel.h"

#include <algorithm>

#include "automation/automation_test.h"
#include "automation/boss_notice.h"
#include "automation/boss_notices.h"
#include "net/session/session.h"
#include "panel/crystallizing.h"
#include "practice/packet.h"
#include "world/char/own_char.h"
#include "world/map_things.h"

TEST_F(AutomationTest, TheNameOfTheNextMapStandsBelowTheListOfPlayers) {
  constexpr int hill = 1;
  constexpr const char *next = "Thung lũng Lau", *listed = " - TĐ";
  goTo(hill);
  // So close to the right end of the map, the sign with the name of the next one comes into the
  // picture.
  Char::getOwnChar().x = map.pixelWidth - 80;
  EXPECT_TRUE(waitUntil([&] { return isShown(next) && isShown(listed); }));
  play(60);  // the picture follows
  // Both stay 0 if nothing matches, and then the checks below fail. Several people may have a line
  // with this ending, so the lowest end counts.
  int top = 0, listEnd = 0;
  for (const engine::TextPlace& line : engine::paintedTexts()) {
    if (line.text == next) top = line.y;
    if (line.text.ends_with(listed)) listEnd = std::max(listEnd, line.y + line.h);
  }
  EXPECT_GT(listEnd, 0);
  // Painted texts are measured in pixels of the glass, hence the zoom: at zoom 2 the two frames
  // need 26.
  const int frames = 13 * program.zoom();  // of the list and of the sign
  EXPECT_GE(top, listEnd + frames);
}

TEST_F(AutomationTest, TheNameOfTheNextMapStandsBelowTheLinesAboutBosses) {
  // Without the list of people, the lines about bosses are what the name has to keep clear of.
  settings.zoneChars = false;
  BossNotices::onServerNotice("BOSS 9|Vua Cua vừa xuất hiện tại Thành phố Đồng Thau khu vực 2");
  goTo(1);
  Char::getOwnChar().x = map.pixelWidth - 80;
  ASSERT_TRUE(waitUntil([] { return isShown("Thung lũng Lau"); }));
  play(60);  // the picture follows
  // The text must be on the picture, because the result of the search is used at once. The place
  // is returned by value, as the list it was found in ends with the call.
  const auto placeOf = [](std::string_view beginning) {
    const auto lines = engine::paintedTexts();
    return *std::ranges::find_if(lines, [&](const auto& line) { return line.text.starts_with(beginning); });
  };
  const engine::TextPlace name = placeOf("Thung lũng Lau"), boss = placeOf("Vua Cua");
  // If the two did not overlap from left to right, comparing their heights would prove nothing.
  ASSERT_LT(boss.x, name.x + name.w) << "they would meet";
  EXPECT_GE(name.y, boss.y + boss.h);
}

TEST_F(AutomationTest, ATapOnTheLineLeadsToTheBoss) {
  constexpr int hill = 1;
  // Four notices leave three entries, for the one about maintenance tells of no boss. Index 1 is
  // therefore Chúa Ong on the hill, between two appearances of Vua Cua.
  for (const char* news :
       {"BOSS 9|Vua Cua vừa xuất hiện tại Thung lũng Lau khu vực 2",
        "BOSS 123|Chúa Ong vừa xuất hiện tại Đồi Cỏ Gió khu vực 2", "Máy chủ bảo trì lúc 5 giờ",
        "BOSS 9|Vua Cua vừa xuất hiện tại Rừng Thông Đỏ khu vực 2"}) {
    BossNotices::onServerNotice(news);
  }
  ASSERT_EQ(settings.recentAppearances.size(), 3u);
  // Refers to the notice itself and not to its slot, so it still means the same appearance when
  // more are added.
  const BossNotice& middle = *settings.recentAppearances[1];
  tap(middle.line());
  play(30);  // the menu slides in
  tap("Đi tới\nMAP " + std::to_string(hill));
  EXPECT_TRUE(waitUntil([&] { return map.mapId == hill; }));
  // The news of the fall names the boss but no map. With two appearances of Chúa Ong in the list,
  // the later one has to get the killer and the earlier one stays open.
  const auto comesAndFalls = [] {
    BossNotices::onServerNotice("BOSS 123|Chúa Ong vừa xuất hiện tại Đồi Cỏ Gió khu vực 3");
    BossNotices::onServerNotice("Gió Nhẹ vừa tiêu diệt được Chúa Ong, mọi người đều ngưỡng mộ!");
  };
  comesAndFalls();
  EXPECT_EQ(settings.recentAppearances.back()->killerName, "Gió Nhẹ");
  play(3);
  EXPECT_TRUE(isShown("Chúa Ong - Đồi Cỏ Gió - chết 0s <<"));
  EXPECT_EQ(middle.killerName, "") << "an earlier one";
  for (int i = 0; i < 5; i++)
    BossNotices::onServerNotice("BOSS 9|Vua Cua vừa xuất hiện tại Làng Gió khu vực 2");
  play(3);
  EXPECT_FALSE(isShown("Chúa Ong")) << "five have room";
  EXPECT_TRUE(isShown("Vua Cua - Làng Gió"));

  // The member settings was bound for the first client, so the list of the second is fetched
  // through instance() inside the scope.
  Client second(2);
  const Client::Scope inSecond(second);
  comesAndFalls();
  EXPECT_GT(ModSettings::instance().recentAppearances.back()->killedAt, 0)
      << "the second client tells it, too";
}

TEST_F(AutomationTest, ATapOnTheHeadingOfTheListMovesNobody) {
  ASSERT_TRUE(waitUntil([] { return !MapThings::instance().chars.empty(); }));
  // The heading counts the own character too, which is not among chars: three others make it read
  // 4.
  tap("Số người: " + std::to_string(MapThings::instance().chars.size() + 1));
  steps(3);
  EXPECT_FALSE(Char::getOwnChar().moveTarget);
  const ModStatusPanel::People& people = ModStatusPanel::instance().people();
  // The heading is narrower than the list. This makes sure that the next tap, 5 from the left edge
  // of the list, misses the heading.
  ASSERT_LT(people.left + 5, people.headingLeft);
  tap(people.left + 5, people.top - 3);
  steps(3);
  EXPECT_FALSE(Char::getOwnChar().moveTarget) << "beside it, a little above a long name";
}

TEST_F(AutomationTest, TheScreenTellsHowThingsStand) {
  OwnChar& own = Char::getOwnChar();
  ASSERT_TRUE(waitUntil([] { return !MapThings::instance().chars.empty(); }));
  Session::instance().isHeld = true;  // the server has other figures
  Char& other = *MapThings::instance().chars.front();
  other.charId = -500, other.fightMode = FightMode::EVERYBODY;
  other.hp = 1234, other.maxHp = 5678;
  other.isShielded = other.isAsleep = other.isTied = other.stun.isOn = other.isDazed = true;
  other.transformKind = 1;
  other.stun.seconds = 9;
  own.setFocus(MapThings::instance().chars.front());
  own.purse = {};
  // Figures that differ in their last digit show which one is missing when a text is not found.
  own.purse.gold = 5550001, own.purse.gems = 5550002, own.purse.boundGems = 5550003;
  Char& disciple = Char::getCompanion();
  disciple.power = 6660001, disciple.potential = 6660002, disciple.damage = 6660003;
  settings.discipleInfo = settings.autoCrystallize = true;
  Crystallizing::instance().wish(7);
  steps(1);
  // In the list, figures are shortened and rounded, not cut: 5678 becomes 5.7K and 1234 becomes
  // 1.2K. The bar of the focus writes the same two in full, with dots.
  for (const char* text : {"1.234 / 5.678",
                           "Khiên năng lượng",
                           "Vorlak",
                           "Bị thôi miên",
                           "Bị trói",
                           "Bị PVKR",
                           "Bị choáng",
                           "5.550.001",
                           "5.550.002",
                           "5.550.003",
                           "6.660.001",
                           "6.660.002",
                           "6.660.003",
                           "Trạng thái: Cần đến",
                           "Chưa có",
                           "Số sao: -1",
                           "Số sao cần đập: 7 sao",
                           "Làng Sương Mai - K0",
                           "[1.2K/5.7K] - BOSS",
                           "Số người: "}) {
    EXPECT_TRUE(isShown(text)) << text;
  }
  own.focus.clear();
  own.hp = own.maxHp = 111222, own.mp = own.maxMp = 333444;
  steps(1);
  EXPECT_TRUE(isShown("111.222") && isShown("333.444")) << "in the own bars";
}

TEST_F(AutomationTest, AnAnnouncementPassesAndTheNextOneFollows) {
  ModStatusPanel& panel = ModStatusPanel::instance();
  for (const char* text : {"Hội làng", "Chợ đêm"}) {
    hear(ServerCommand::AUTOMATION_NOTICE,
         practice::Packet(ServerCommand::AUTOMATION_NOTICE).text(text).payload());
  }
  // The place where a text enters, read before any frame has moved it.
  const int start = panel.announcementX;
  EXPECT_TRUE(waitUntil([&] { return panel.announcementX < start; }));
  for (const char* text : {"Hội làng", "Chợ đêm"}) {
    // Puts the text in the middle of its way, so that it is in view however far it has run.
    panel.announcementX = canvas.width / 2;
    steps(1);
    EXPECT_TRUE(isShown(text));
    // Counted before the text is sent beyond the end, because its leaving shortens the queue by
    // one.
    const size_t waiting = panel.announcements.size();
    panel.announcementX = 0;  // beyond the left end
    EXPECT_TRUE(waitUntil([&] { return panel.announcements.size() < waiting; }));
    EXPECT_GT(panel.announcementX, canvas.width / 2) << "from the right again";
  }
  play(10);  // nothing moves
  // No step follows, so the place is still the one that the emptied queue left behind; it must
  // equal the first start.
  hear(practice::Packet(ServerCommand::AUTOMATION_NOTICE).text("Hội làng"));
  EXPECT_EQ(panel.announcementX, start) << "after a rest, too";
}
