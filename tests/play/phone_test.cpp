// What the player sees and touches on phones: figures, names and every button have a place of their own.

#include <algorithm>

#include "automation/boss_notice.h"
#include "automation/boss_notices.h"
#include "automation/mod_settings.h"
#include "login/login_screen.h"
#include "net/task_id.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/info_ticker.h"
#include "play/mod/mod_buttons.h"
#include "play/mod/mod_status_panel.h"
#include "play/task_pointer.h"
#include "support/playing_test.h"
#include "support/texts_apart.h"
#include "support/world_test.h"
#include "ui/chat_text_field.h"
#include "ui/menu.h"
#include "world/map/hint_popup.h"
#include "world/map/waypoint.h"
#include "world/painted_box.h"
#include "world/skill/skill_bar.h"

namespace {

// A world on a touch screen whose width and height come from the parameter. Every key slot holds a
// skill, so the buttons are tested with the bar at its fullest.
struct PhoneTest : WorldTest, testing::WithParamInterface<std::pair<int, int>> {
  PhoneTest() : WorldTest(GetParam().first, GetParam().second, true) {
    for (size_t i = 0; i < bar.keySkills.size(); i++) bar.keySkills[i] = learnSkill(static_cast<int>(i));
  }
  // The bar is reached through a shared instance, so its slots are emptied lest they go on
  // pointing to skills of this test.
  ~PhoneTest() override { bar.keySkills.fill(nullptr); }

  bool isUpright() const { return canvas.height > canvas.width; }

  // Upper left corner and size. Two boxes can be compared only if both are in units of the canvas
  // or both in pixels of the glass, which differ by the zoom.
  struct Box {
    std::string name;
    int x, y, width, height;
  };
  // Collects the places of the controls as they are now, so it has to be called again after
  // buttons were added or hidden. The stick and the small buttons are kept by their middle and are
  // turned into corners here; the others already have a corner.
  std::vector<Box> controls() const {
    const TouchButtons& buttons = world.buttons;
    const AnalogStick& stick = *buttons.stick;
    constexpr int radius = 28;
    std::vector<Box> boxes = {{"stick", stick.baseX - radius, stick.baseY - radius, 2 * radius, 2 * radius},
                              {"attack", buttons.attackX, buttons.attackY, 40, 40},
                              {"focus", buttons.pickX + 2, buttons.pickY - 4, 36, 36},
                              {"beans", buttons.beanX, buttons.beanY, 28, 28}};
    for (const ModButton* button : ModButtons::instance().shown()) {
      boxes.push_back({"small one", button->x - button->width / 2, button->y - button->height / 2,
                       button->width, button->height});
    }
    for (int i = 0; i < std::ssize(bar.keySkills); i++) {
      boxes.push_back({"skill", bar.slotX(i), bar.slotY(i), SkillBar::ICON_SIZE, SkillBar::ICON_SIZE});
    }
    return boxes;
  }
  // Boxes that merely touch do not meet: one from 0 to 10 and one that begins at 10 share no
  // pixel.
  static bool meet(const Box& a, const Box& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
  }

  SkillBar& bar = SkillBar::instance();
};

// Plays in a map that is entered with goTo, instead of the bare world of the other tests, and at
// one size.
struct PhonePlayTest : PlayingTest {
  PhonePlayTest() : PlayingTest(1280, 720, true) { goTo(0); }
};

}  // namespace

// Two wide screens and an upright one, for which several tests expect something else or have
// nothing to check.
INSTANTIATE_TEST_SUITE_P(Sizes, PhoneTest,
                         testing::Values(std::pair(1280, 720), std::pair(1024, 768), std::pair(768, 1024)));

TEST_P(PhoneTest, NoButtonLiesOnAnother) {
  const std::vector<Box> boxes = controls();
  // A control that dropped out of the list would let the comparisons pass unseen, so their number
  // is fixed.
  EXPECT_EQ(boxes.size(), 20);
  for (size_t i = 0; i < boxes.size(); i++) {
    EXPECT_GE(boxes[i].x, 0);
    // Starting below i compares each pair once and no box with itself: 20 boxes make 190 pairs.
    for (size_t k = 0; k < i; k++) {
      EXPECT_FALSE(meet(boxes[i], boxes[k])) << boxes[i].name << " and " << boxes[k].name;
    }
  }
}

TEST_P(PhoneTest, TheHeroStandsBesideAllButtons) {
  constexpr int width = 26, height = 36, shoes = 8;
  std::vector<std::string> rows(17, std::string(40, '.'));
  // The ground begins at row 17 of 20, so the camera cannot sink further and the hero stands low
  // in the picture, where the buttons are.
  rows.resize(20, std::string(40, '='));  // its lower end is close
  showTextMap(rows);
  own.y = 17 * TILE;
  Camera::instance().enterMap(-1, -1);
  // Fills the small buttons up to their limit, the hardest case for finding a free place.
  for (int i = 0; i < ModButtons::SLOT_COUNT; i++)
    ModButtons::instance().createButton("a", TRADE, true, -1, false);
  // Both ends of the map stop the camera and push the hero towards an edge of the picture. In the
  // middle he is tried facing either way, because the picture shifts with his direction.
  for (const auto& [x, direction] : {std::pair{2 * TILE, 1},
                                     {20 * TILE, -1},
                                     {20 * TILE, 1},
                                     {TileMap::instance().clampToReach(40 * TILE, own.y), 1}}) {
    own.x = x;
    own.direction = direction;
    steps(60);  // the picture follows
    // His position is the middle of his feet, so half the width goes to the left and the height
    // upwards. The shoes reach 8 below that point.
    const Box hero{"hero", own.x - camera.x - width / 2, own.y - camera.y - height, width, height + shoes};
    EXPECT_GE(hero.x, 0);
    for (const Box& control : controls()) EXPECT_FALSE(meet(hero, control)) << control.name << " at " << x;
    const ModStatusPanel::ClockLine clock = ModStatusPanel::clock();
    EXPECT_FALSE(meet(hero, {"clock", clock.x, clock.y, clock.width, clock.height})) << "at " << x;
  }
}

TEST_P(PhoneTest, TheNameOfAGateStandsBelowTheClock) {
  // The gate lies at the left edge of the map, which brings its label to the side of the clock.
  Waypoint::add(0, GROUND - 150, 24, GROUND, false, false, "Làng Sương Mai");
  own.x = 60;
  steps(60);
  const HintPopup& label = *HintPopup::shared().popups.back();
  const ModStatusPanel::ClockLine clock = ModStatusPanel::clock();
  // The label is placed in the world and the clock in the picture, so the camera is subtracted
  // from the label before they are compared.
  EXPECT_FALSE(
      meet({"label", label.left - camera.x, label.shownTop() - camera.y, label.boxWidth, label.boxHeight},
           {"clock", clock.x, clock.y, clock.width, clock.height}));
}

TEST_P(PhoneTest, TheFoesHpStandBesideTheListAndTheNameOfAGate) {
  if (isUpright()) return;  // there is no room
  ModSettings::instance().zoneChars = true;
  const CharPtr foe = addChar(1, own.x + 20);
  foe->name = "Bạn Đồng Hành";
  foe->fightMode = FightMode::EVERYBODY;
  // With 140 of 140 the figures end in "140]", by which their line is recognised below.
  foe->hp = foe->maxHp = 140;
  own.setFocus(foe);
  Waypoint::add(own.x + 60, GROUND - 150, own.x + 84, GROUND, false, false, "Nhà Lữ Khách");
  steps(60);
  std::vector<Box> lines;
  for (const engine::TextPlace& line : engine::paintedTexts()) {
    const bool isMeant =
        line.text.ends_with("140]") || line.text.starts_with(foe->name + " [") || line.text == "Nhà Lữ Khách";
    if (isMeant) lines.push_back({line.text, line.x, line.y, line.w, line.h});
  }
  // If one of the three were not painted, the comparison of pairs would pass without having tested
  // it.
  ASSERT_EQ(lines.size(), 3);
  for (size_t i = 0; i < lines.size(); i++) {
    for (size_t k = 0; k < i; k++)
      EXPECT_FALSE(meet(lines[i], lines[k])) << lines[i].name << " and " << lines[k].name;
  }
}

TEST_P(PhoneTest, EachSkillTakesTapsFromEdgeToEdge) {
  for (int i = 0; i < std::ssize(bar.keySkills); i++) {
    constexpr int last = SkillBar::ICON_SIZE - 2;
    // Points close to the edges and one further inside. The last coordinate lies 2 short of the
    // size of the icon, so it still belongs to the skill.
    for (const auto& [dx, dy] : {std::pair{1, 1}, {last, 1}, {13, 13}, {13, last}}) {
      // Cleared before every tap, or the choice of the last one would pass for this one.
      own.currentSkill = nullptr;
      own.skillPlay.end();  // a strike takes no other skill
      tap(bar.slotX(i) + dx, bar.slotY(i) + dy);
      EXPECT_EQ(own.currentSkill, bar.keySkills[i]) << i << " at " << dx << ", " << dy;
    }
  }
}

TEST_P(PhoneTest, ThePeopleInTheListCanBeReadAndChosen) {
  // More people than the list has room for, so that it has to end in dots.
  constexpr int people = 20;
  ModSettings::instance().zoneChars = true;
  for (int i = 1; i <= people; i++) addChar(i, own.x + 20 * i);
  steps(2);
  EXPECT_TRUE(isPainted("Số người: " + std::to_string(people + 1)));
  EXPECT_TRUE(isPainted("..."));
  // Kept as it was painted before the first tap, since the taps below may change the picture.
  const std::vector<engine::TextPlace> texts = engine::paintedTexts();
  int readable = 0;
  for (const CharPtr& character : things.chars) {
    const auto line = std::ranges::find_if(
        texts, [&](const auto& text) { return text.text.starts_with(character->name + " ["); });
    // Whoever found no room has no line to tap. The count at the end makes sure that at least
    // three were tested.
    if (line == texts.end()) continue;
    readable++;
    own.focus.clear();
    const int zoom = program.zoom();
    // Painted places are in pixels of the glass, while taps and controls use units of the canvas:
    // at zoom 2 a line at 300 is tapped at 150.
    const Box box{"", line->x / zoom, line->y / zoom, line->w / zoom, 10};
    for (const Box& control : controls()) EXPECT_FALSE(meet(box, control)) << control.name;
    tap(box.x + box.width / 2, box.y + box.height / 2);
    EXPECT_EQ(own.focus.character.lock(), character);
  }
  EXPECT_GE(readable, 3);
}

TEST_P(PhoneTest, ANoticeOfABossTakesNoNameFromTheList) {
  if (isUpright()) return;  // there it stands above
  ModSettings& settings = ModSettings::instance();
  settings.zoneChars = settings.bossNotices = true;
  for (int i = 1; i <= 20; i++) addChar(i, own.x + 20 * i);
  // Counts the lines of people by the "] - " that follows their figures. Two steps first let the
  // list adapt to what has changed.
  const auto countNames = [&] {
    steps(2);
    return std::ranges::count_if(engine::paintedTexts(),
                                 [](const auto& line) { return line.text.find("] - ") != line.text.npos; });
  };
  // Counted before the notice arrives, since how many names fit depends on the size of the screen.
  const auto names = countNames();
  BossNotices::onServerNotice("BOSS 5|Vua Đồng Hồ vừa xuất hiện tại Làng Bánh Răng khu vực 2");
  EXPECT_EQ(countNames(), names);
  EXPECT_TRUE(isPainted(settings.recentAppearances.back()->line()));
}

TEST_P(PhoneTest, ANoticeOfABossStandsApartFromAShortList) {
  ModSettings::instance().zoneChars = true;
  // Two others and the own character make the 3 in the heading.
  for (const int id : {1, 2}) addChar(id, own.x + 20 * id);
  BossNotices::onServerNotice("BOSS 123|Chúa Ong vừa xuất hiện tại Đồi Cỏ Gió khu vực 2");
  steps(2);
  ASSERT_TRUE(isPainted("Số người: 3") && isPainted("Chúa Ong - Đồi Cỏ Gió - 0s <<"));
  // The places of texts are in pixels of the glass, so the height is brought to the same measure.
  expectTextsApart("a boss and a list", canvas.height * program.zoom());
}

TEST_P(PhoneTest, TheTutorShowsTheWayToWhatLiesBehindButtons) {
  constexpr int firstFight = 1, oneRound = 100;
  // This task sends the player to a mob, which is what the tutor points at.
  own.task->taskId = firstFight;
  own.task->step = 0;
  own.x = 20 * TILE;
  steps(60);
  // Puts a single mob at x and watches for the hint to tap twice. The hint comes and goes, so one
  // sight of it within the round is enough.
  const auto isWishedAt = [&](int x) {
    things.mobs.clear();
    addMob(x);
    bool isWished = false;
    for (int step = 0; step < oneRound; step++) {
      steps(1);
      isWished = isWished || isPainted(TextTable::instance().tapTwice);
    }
    return isWished;
  };
  // On a wide screen, 60 from the right edge lies behind the buttons, where a tap would not reach
  // the mob.
  const int behind = camera.x + canvas.width - 60;  // on an upright phone they lie below the figures
  EXPECT_TRUE(isWishedAt(own.x + 30));
  EXPECT_EQ(isWishedAt(behind), isUpright());

  const auto arrowTo = [&](int x) {
    // The arrow depends on the tick, so it is set to one at which the arrow is painted. Otherwise
    // an empty box could simply mean a pause of the blinking.
    canvas.gameTick = 9;  // it blinks
    return paintedBox([&](Canvas& g) { TaskPointer::paintEdgeArrow(g, x, own.y); });
  };
  EXPECT_TRUE(arrowTo(own.x + 30).isEmpty());
  const PaintedBox sign = arrowTo(behind);
  // Where buttons cover the mob, the arrow replaces the hint, and it has to keep clear of the
  // buttons itself. On an upright screen the mob can be tapped, so there is none.
  EXPECT_EQ(sign.isEmpty(), isUpright());
  const Box arrow{"", sign.left, sign.top, sign.right - sign.left, sign.bottom - sign.top};
  for (const Box& control : controls()) EXPECT_FALSE(meet(arrow, control)) << control.name;
}

TEST_P(PhoneTest, AFingerThatTremblesSteersNowhere) {
  own.x = 20 * TILE;
  steps(60);
  const MobPtr mob = addMob(own.x - 80);
  const int from = own.x, x = mob->x - camera.x, y = mob->y - 10 - camera.y;
  // Two short drags have to count as two taps, which choose the mob and attack it. They go to the
  // right and the mob is on the left, so steering would show as a walk in the wrong direction.
  for (int i = 0; i < 2; i++) drag(x, y, x + 7, y);
  steps(20);
  EXPECT_EQ(own.focus.mob.lock(), mob);
  EXPECT_LT(own.x, from);
}

TEST_P(PhoneTest, AFingerThatSlipsALittlePressesItsButton) {
  const ModButton& zones = *ModButtons::instance().shown()[2];
  const int edge = zones.y + zones.height / 2;
  // Presses 2 above the lower edge of the button and lifts the finger the given distance below it.
  // Earlier requests are thrown away first, and the skill underneath must not get the tap in
  // either case.
  const auto slip = [&](int to) {
    asked();
    drag(zones.x, edge - 2, zones.x, edge + to);
    steps(2);
    const Lines lines = asked();
    EXPECT_EQ(std::ranges::count(lines, "selectSkill skillTemplateId=8"), 0) << "it lies below";
    return std::ranges::count(lines, "requestZoneList");
  };
  // 5 beyond the edge still presses the button, 10 beyond it does not.
  EXPECT_EQ(slip(5), 1);
  EXPECT_EQ(slip(10), 0);
}

TEST_P(PhoneTest, AFingerBesideAButtonLeadsNowhere) {
  // Just inside the corner of the area kept for the buttons, where there is none: such a tap has
  // to be swallowed.
  tap(canvas.width - camera.buttons.width + 1, canvas.height - camera.buttons.height + 1);
  steps(2);
  EXPECT_FALSE(own.moveTarget);
  // Taken before the setting hides it, because afterwards this index may belong to another button
  // or to none.
  const ModButton& hidden = *ModButtons::instance().shown()[3];
  ModSettings::instance().showXmapButton = false;
  tap(hidden.x, hidden.y);
  steps(2);
  EXPECT_TRUE(own.moveTarget) << "where the player has hidden buttons, he walks";
}

// A tap at the right edge, where a finger may hold the stick, walks nowhere.
TEST_P(PhoneTest, WhatATapChoosesAtTheEdgeIsStruckThoughItStandsALittleOutside) {
  learnSkill(0)->manaCost = 1;
  own.focus.pause = 200;  // as after a blow: what is chosen stays so
  const int edge = camera.x + camera.width;
  // The tap falls 3 inside the edge. A mob 20 outside is 23 away from it and is not chosen; at 5
  // outside it is 8 away and is.
  const MobPtr far = addMob(edge + 20);
  tap(camera.width - 3, GROUND - 10 - camera.y);
  EXPECT_FALSE(own.focus.mob);
  far->x = edge + 5;
  tap(camera.width - 3, GROUND - 10 - camera.y);
  ASSERT_EQ(own.focus.mob.lock(), far);
  // The mob is still outside the picture when it is struck; that the blow fell is seen from the ki
  // it costs.
  press("return");
  EXPECT_TRUE(waitUntil([&] { return own.mp < own.maxMp; }));
}

TEST_P(PhoneTest, TheFaceOfAMessageLeadsToAllMessages) {
  InfoTicker::chat().addPrivate("Đi câu không?", addChar(5, own.x), false);
  steps(60);
  const SpeechBubble& bubble = InfoTicker::chat().bubble;
  // The box of the bubble is placed relative to the ticker. The face is to the left of it, so 5
  // before its edge hits the face and not the text.
  tap(InfoTicker::chat().x + bubble.boxX - 5, InfoTicker::chat().y + bubble.boxY + bubble.boxHeight / 2);
  steps(20);
  EXPECT_FALSE(canvas.menu->showing);
  EXPECT_TRUE(PanelScreen::instance().isShown);
}

TEST_P(PhoneTest, WhoWritesAtLengthStillReadsWhatAFriendHasWrittenMeanwhile) {
  ChatTextField::instance().open();
  steps(20);
  InfoTicker::chat().addPrivate("Đi câu không?", addChar(5, own.x), false);
  // The message has to wait as long as the field is open, however long the writing takes, or it
  // would have passed by now.
  steps(600);
  ChatTextField::instance().close();
  steps(60);
  EXPECT_TRUE(isPainted("Đi câu không?"));
}

TEST_P(PhoneTest, WhoWritesCanAcceptAnInvitation) {
  addChar(5, own.x + 10);
  ChatTextField::instance().open();
  steps(20);
  // Without the lift, a tap that ignored the shift of the picture would hit the button as well.
  ASSERT_GT(Canvas::shared().keyboardOffsetY, 0) << "the keyboard has lifted the picture";
  screen.showTradeInvite(5);
  steps(30);
  asked();
  tap(TextTable::instance().captionYes);
  // The whole list is compared, so the tap may not cause a second request, such as one from what
  // lies under the button.
  EXPECT_EQ(asked(), Lines{"trade action=1 playerId=5"});
}

// The keyboard lifts the picture, and lets it down again, between two taps at one place of the glass.
TEST_P(PhoneTest, ASecondTapMeansNothingThatTheKeyboardHasMovedThere) {
  // The second tap is tried soon after the first and later, when the picture has had more time to
  // move.
  constexpr int slow = 16;
  const TextTable& texts = TextTable::instance();
  for (const int pause : {6, slow}) {
    ChatTextField::instance().open();
    type("chào");
    steps(60);
    // If the second tap fell through to the world, the character would set off and this place
    // would change.
    const int from = own.x;
    tap(texts.captionOk);
    tapAgain(pause);
    steps(60);
    EXPECT_FALSE(ChatTextField::instance().isShown);
    EXPECT_EQ(own.x, from) << pause;
  }
  LoginScreen::instance().switchToMe();
  steps(2);
  // Here the keyboard goes the other way: the tap on the field brings it up, and the second one
  // lands on whatever has moved under the finger. It must not leave the login.
  tap(texts.accountCaption);
  tapAgain(slow);
  steps(60);
  EXPECT_TRUE(LoginScreen::isCurrent());
}

TEST_P(PhoneTest, WhatIsEatenIsTimedAtTheLeftEdge) {
  constexpr int icon = 50, edge = 10;
  // One timer comes with an icon and a bare time, the other with a text before its time; both have
  // to begin at the edge.
  hear(practice::Packet(ServerCommand::ICON_TIMER).int16(icon).int16(9));
  hear(practice::Packet(ServerCommand::ITEM_TIMER, 1).text("Gió lớn").int16(8));
  steps(1);
  for (const char* time : {"9s", "Gió lớn 8s"}) {
    const auto line = std::ranges::find(engine::paintedTexts(), time, &engine::TextPlace::text);
    ASSERT_NE(line, engine::paintedTexts().end()) << time;
    EXPECT_LE(line->x, edge * program.zoom()) << time;
  }
}

TEST_F(PhonePlayTest, TheMenuOfWhoeverStandsNearIsBesideTheButtons) {
  OwnChar& own = Char::getOwnChar();
  // The command beside a person nearby is expected from this task on.
  own.task->taskId = TaskId::DUELS;
  own.x = TileMap::instance().pixelWidth / 2;
  // Built by hand and put into the list, with life and a place, before it can be taken into focus.
  const CharPtr other = std::make_shared<Char>();
  other->charId = 99;
  other->hp = other->maxHp = 100;
  other->x = own.x + 50, other->y = own.y;
  MapThings::instance().chars.push_back(other);
  own.setFocus(other);
  press("return");
  own.direction = -1;  // both stand further to the right in the picture
  play(60);
  // A reference to the pointer itself, so the wait below notices when the command is created.
  const auto& menu = WorldScreen::instance().nearbyButton.command;
  ASSERT_TRUE(waitUntil([&] { return menu != nullptr; }));
  // That the panel opens proves that no button of the phone lay over the command and took the tap.
  tap(menu->x + 10, menu->y);
  EXPECT_TRUE(PanelScreen::instance().isShown);
}
