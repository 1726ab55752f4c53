/*
 * Drives the on-screen buttons through simulated play and checks where they stand, which of them
 * react to a tap and what survives a reload. The base fixture turns the stick on before laying out
 * the world screen's buttons, and a second fixture swaps width and height so that the same
 * placement check runs on a low screen. Tests that touch the world first set the own character's
 * task id and play some frames.
 */
#include "play/mod/mod_buttons.h"

#include "automation/mod_settings.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "support/playing_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "world/char/own_char.h"
#include "world/player_options.h"
#include "world/tasks/task.h"

namespace {
struct PhoneButtons : PlayingTest {
  explicit PhoneButtons(int width = 720, int height = 1280) : PlayingTest(width, height, true) {
    PlayerOptions::instance().hasStick = true;
    WorldScreen::shared().buttons.layout();
  }
  // Each button that the player makes can be pressed without pressing something else.
  static void expectOwnPlaces() {
    ModButtons& buttons = ModButtons::instance();
    const Command& menu = *WorldScreen::instance().menuCommand;
    const AnalogStick& stick = *WorldScreen::shared().buttons.stick;
    int end = 0;
    for (int i = 0; i < ModButtons::SLOT_COUNT; i++) {
      buttons.createButton("a", TRADE, true, -1, false);
      // Slots must be empty beforehand, because call i is expected to fill slot i.
      const ModButton& made = *buttons.userButtons[i];
      const int left = made.x - made.width / 2, top = made.y - made.height / 2;
      // Positions are centres, so a button at x 100 with width 60 spans 70 to 130 and the next
      // must start at 130 or later.
      EXPECT_GE(left, end);
      EXPECT_TRUE(left >= menu.x + menu.width || top >= menu.y + menu.height) << i;
      // Getting the same x back means the stick's own rule sees no need to shift the button.
      EXPECT_EQ(stick.besideStick(made.x, made.width, top, made.height), made.x) << i;
      end = left + made.width;
    }
    EXPECT_LE(end, GameCanvas::instance().width);
  }
};
struct LowPhoneButtons : PhoneButtons {
  LowPhoneButtons() : PhoneButtons(1280, 720) {}
};
}  // namespace

TEST_F(PhoneButtons, OnlyThoseThatAreShownTakeTaps) {
  OwnChar& own = Char::getOwnChar();
  own.task->taskId = 1;
  play(5);
  const auto tapZones = [&] {
    // Fetched anew on each call, since death may change which buttons are shown.
    const ModButton& zones = *ModButtons::instance().shown()[2];
    tap(zones.x, zones.y);
    settle();
    return countRequests("requestZoneList");
  };
  EXPECT_EQ(tapZones(), 1);
  PanelScreen::instance().hideNow();
  own.state = CharState::Dead;
  EXPECT_EQ(tapZones(), 1);
}

TEST_F(PhoneButtons, WhatCannotBeStoredIsRefusedAndTheOthersOutliveAStart) {
  ModButtons& buttons = ModButtons::instance();
  buttons.createButton("A;B", TRADE, true, -1, true);
  buttons.createButton("4x", USE_ITEM, false, -1, true);
  // One check covers both refusals, as either success would have taken the first slot.
  EXPECT_FALSE(buttons.userButtons[0]);
  buttons.createButton("a", TRADE, true, -1, true);
  // Empties the shared object itself through the reference, so the button can only return from
  // storage.
  buttons = {};
  buttons.loadButtons();
  ASSERT_TRUE(buttons.userButtons[0]);
  EXPECT_EQ(buttons.userButtons[0]->caption, "A");
}

TEST_F(LowPhoneButtons, MakeWayForTheAnswerToAMessage) {
  Char::getOwnChar().task->taskId = 1;
  const auto from = std::make_shared<Char>();
  from->charId = 5;
  InfoTicker::chat().addPrivate("Đi câu không?", from, false);
  play(60);
  tap(TextTable::instance().captionChat);
  EXPECT_TRUE(ChatTextField::instance().isShown);
}

TEST_F(PhoneButtons, GoDarkWhenTheFingerLeaves) {
  const TouchButtons& touch = WorldScreen::shared().buttons;
  Char::getOwnChar().task->taskId = 1;
  play(5);
  // The finger lifts one pixel from where it landed, so the release has to clear the highlight,
  // not a move away.
  drag(touch.attackX + 20, touch.attackY + 20, touch.attackX + 21, touch.attackY + 20);
  play(5);
  EXPECT_EQ(Screen::shared().hovered, -1);
}

TEST_F(PhoneButtons, TheOneOnTopTakesTheTap) {
  Char::getOwnChar().task->taskId = 1;
  play(5);
  ModButtons& buttons = ModButtons::instance();
  const int x = buttons.shown().front()->x, y = buttons.shown().front()->y;
  buttons.createButton("a", SLAUGHTER, true, -1, false);
  // Centres the new button exactly on the existing one, so both compete for the same tap.
  buttons.moveButton(std::to_string(x) + "," + std::to_string(y), 0);
  tap(x, y);
  tapAgain(12);
  EXPECT_TRUE(ModSettings::instance().slaughterMobs);
}

TEST_F(PhoneButtons, StandClearOfTheStick) { expectOwnPlaces(); }
TEST_F(LowPhoneButtons, StandClearOfTheMenuButton) { expectOwnPlaces(); }
