/*
 * Checks two clients that run in one program, of which one is shown. The tests open the second,
 * let frames pass until it is there, and switch between the two. Code in a test body acts on the
 * first client, while forShown runs a function inside the one on the screen. Most tests then ask
 * what must stay apart, such as worlds, input and dialogs, and what is shared, such as sound and
 * the speed of the game.
 */
#include "client/client_tab.h"

#include <algorithm>
#include <map>
#include <string>

#include "automation/mod_settings.h"
#include "base/record_store.h"
#include "clan/clan_message.h"
#include "engine/platform.h"
#include "login/connection_watch.h"
#include "login/loading_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "net/requests/open_orders.h"
#include "panel/panel_screen.h"
#include "panel/shop.h"
#include "sound/sound_cues.h"
#include "sound/sound_func.h"
#include "support/choose_row.h"
#include "support/client_test.h"
#include "support/no_game.h"
#include "support/playing_test.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/effects/effect_layers.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"

namespace {

class ClientTabTest : public ClientTest {
 protected:
  ClientTabTest() { hideUsualServer(); }

  ClientTab& tab = ClientTab::instance();

  bool secondIsLoading() { return tab.forShown(LoadingScreen::isCurrent); }
};

TEST_F(ClientTabTest, TheSecondClientComesAndGoesAndComesAgain) {
  // Several rounds show that closing leaves nothing behind that would hinder the next opening. The
  // doubled call must neither open another client nor undo the first call.
  for (int round = 0; round < 3; round++) {
    tab.openSecond();
    tab.openSecond();  // the player is impatient
    steps(12);
    ASSERT_TRUE(tab.hasSecond());
    EXPECT_EQ(tab.activeClient(), "Main2");
    EXPECT_TRUE(secondIsLoading()) << "round " << round;

    tab.showFirst();
    const int tick = canvas.gameTick;
    steps(30);
    // The first client gets exactly one tick per step, also while the hidden second one runs
    // beside it.
    EXPECT_EQ(canvas.gameTick, tick + 30);
    tab.openSecond();
    EXPECT_EQ(tab.activeClient(), "Main2") << "shown at once when it is there";

    tab.closeSecond();
    EXPECT_EQ(tab.activeClient(), "Main");
    EXPECT_FALSE(tab.hasSecond());
    steps(1);
  }
  tab.closeSecond();  // nothing to remove
  steps(1);
}

TEST_F(ClientTabTest, EachClientHasAWorldOfItsOwn) {
  // Collects the addresses of parts that belong to a client. It runs once for each of the two, and
  // an equal address would mean that both share that part.
  const auto world = [] {
    return std::map<std::string, const void*>{
        {"things", &MapThings::instance()},
        {"tiles", &TileMap::instance()},
        {"camera", &Camera::instance()},
        {"names of gates", &HintPopup::shared()},
        {"effects", &EffectLayers::instance()},
        {"times", &ItemTimer::shared()},
        {"the clan's board", &ClanMessage::shared()},
        {"automation", &ModSettings::instance()},
        {"orders", &OpenOrders::instance()},
    };
  };
  tab.openSecond();
  steps(12);
  ASSERT_TRUE(tab.hasSecond());
  const auto second = tab.forShown(world);
  for (const auto& [name, part] : world()) EXPECT_NE(part, second.at(name)) << name;
}

TEST_F(ClientTabTest, TheMachineBelongsToTheFirstClient) {
  engine::setGameSpeed(3);
  tab.openSecond();
  steps(12);
  ASSERT_TRUE(tab.hasSecond());
  // Neither the start of a second client may reset the speed, nor may its end quit the whole
  // program.
  EXPECT_EQ(engine::gameSpeed(), 3);
  tab.closeSecond();
  steps(1);
  EXPECT_FALSE(isQuitting());
}

TEST_F(ClientTabTest, WhoeverTurnsTheSoundOffHearsNoneInTheSecondClient) {
  SoundCues::instance().turn();
  tab.openSecond();
  steps(60);  // it reads its records
  ASSERT_TRUE(tab.hasSecond());
  EXPECT_FALSE(tab.forShown([] { return SoundCues::instance().isOn; }));
}

TEST_F(ClientTabTest, TheHiddenClientLeavesTheSoundsAlone) {
  tab.openSecond();
  steps(12);
  // The sound is started by the second client, which is shown. Logging out in the hidden first one
  // must not silence it. The same call does so once the first client is shown.
  tab.forShown([] {
    SoundCues::instance().loadClips();
    SoundCues::instance().cueRainLoop();
  });
  ASSERT_TRUE(SoundFunc::instance().isBackgroundPlaying());
  LoginScreen::instance().switchToMe();
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  EXPECT_TRUE(SoundFunc::instance().isBackgroundPlaying());
  tab.showFirst();
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
  EXPECT_FALSE(SoundFunc::instance().isBackgroundPlaying());
}

TEST_F(ClientTabTest, TheHiddenClientLetsGoOfKeysAndPointer) {
  tab.openSecond();
  steps(12);
  tab.showFirst();
  using Kind = engine::InputEvent::Kind;
  // Key and pointer go down in the first client and are never released there. The switch has to
  // let go of both, since the release would reach the other client.
  engine::stepProgram(program, 1, {{Kind::keyDown, "left"}, engine::InputEvent{Kind::pointerDown}});
  steps(1);
  EXPECT_TRUE(canvas.pointerDown && canvas.keyHold[KeyCodes::LEFT]);
  tab.openSecond();
  steps(2);
  EXPECT_FALSE(canvas.pointerDown || canvas.keyHold[KeyCodes::LEFT]);
  tab.showFirst();
  // A mere move after the return must not be taken for a drag that goes on.
  engine::InputEvent moved{Kind::pointerMove};
  moved.x = moved.y = 200;
  engine::stepProgram(program, 1, {moved});
  EXPECT_FALSE(canvas.pointerDown) << "it was lifted in the other one";
}

TEST_F(ClientTabTest, TheSecondHalfOfADoubleClickIsNotMeantForTheOtherClient) {
  tab.openSecond();
  steps(12);
  tab.showFirst();
  tap(60, 250);
  canvas.clickIsDone();
  tab.openSecond();
  // The first press comes right after the switch, at the place of the click before, and is
  // dropped. The same press 40 steps later counts.
  for (const bool isMeant : {false, true}) {
    engine::InputEvent press{engine::InputEvent::Kind::pointerDown};
    // Events are given in pixels of the window, so the game's coordinates are multiplied by the
    // zoom.
    press.x = 60 * program.zoom();
    press.y = 250 * program.zoom();
    engine::stepProgram(program, 1, {press});
    EXPECT_EQ(tab.forShown([] { return GameCanvas::instance().pointerDown; }), isMeant);
    steps(40);
  }
}

TEST_F(PlayingTest, WhatCameUpInTheHiddenClientIsNotClosedUnread) {
  ClientTab& tab = ClientTab::instance();
  tab.openSecond();
  steps(12);
  hear(practice::Packet(ServerCommand::SERVER_DIALOG).text("Sắp bảo trì"));
  // The time that passes while the client is hidden doesn't count as time to read. After the
  // return the first key leaves the message standing, and the one 40 steps later closes it.
  steps(200);
  tab.showFirst();
  for (const bool isRead : {false, true}) {
    press("return");  // the player fights on, as in the other one
    steps(1);
    EXPECT_EQ(isPainted("Sắp bảo trì"), !isRead);
    steps(40);
  }
}

TEST_F(ClientTabTest, AWordThatIsComposedStaysWithItsClient) {
  tab.openSecond();
  steps(12);
  tab.showFirst();
  canvas.inputDlg->show("Tên", nullptr, InputField::INPUT_ANY);
  steps(1);
  // Each word is still being composed when the client is switched. It has to be taken into the
  // field at that moment, otherwise "mùa" would replace "gió" instead of following it.
  for (const char* word : {"gió", "mùa"}) {
    engine::InputEvent composing{engine::InputEvent::Kind::composing};
    composing.text = word;
    engine::stepProgram(program, 1, {composing});
    tab.openSecond();
    steps(2);
    tab.showFirst();
  }
  EXPECT_EQ(canvas.inputDlg->textField.getText(), "giómùa");
}

struct TwoOnAPhone : ClientTest {
  TwoOnAPhone() : ClientTest(1280, 720, true) {}
};

TEST_F(TwoOnAPhone, TheKeyboardBelongsToTheClientThatIsShown) {
  ClientTab& tab = ClientTab::instance();
  tab.openSecond();
  steps(12);
  tab.showFirst();
  canvas.inputDlg->show("Tên", nullptr, InputField::INPUT_ANY);
  canvas.inputDlg->textField.focus();
  steps(20);
  // The first client's field has the focus, and it keeps its dialog when the second one is shown.
  // The keyboard must go all the same.
  EXPECT_TRUE(engine::phone().keyboardVisible);
  tab.showSecond();
  steps(2);
  EXPECT_FALSE(engine::phone().keyboardVisible);
}

TEST_F(ClientTabTest, TheSecondClientBuysManyWithoutAQuestion) {
  tab.openSecond();
  steps(12);
  // All of this happens in the second client: its own shop, panel, menu and settings. A failed
  // ASSERT_NE leaves only this function and not the test.
  tab.forShown([] {
    const auto thing = std::make_shared<Item>();
    thing->tmpl = std::make_shared<ItemTemplate>();
    thing->priceGold = 1;
    PanelScreen& panel = PanelScreen::instance();
    Shop::instance().goods = {{thing}};
    panel.tabTable[PanelScreen::TYPE_SHOP] = {{"a"}};
    panel.open(PanelScreen::TYPE_SHOP);
    chooseRow(panel, 0);
    const auto& entries = GameCanvas::instance().menu->commands;
    const auto entry = std::ranges::find(entries, ModTexts::BUY_TWENTY, &Command::caption);
    ASSERT_NE(entry, entries.end());
    (*entry)->perform();
    // The order is in the settings directly after the entry was performed, with no dialog in
    // between.
    EXPECT_EQ(ModSettings::instance().autoBuyItem, thing);
    EXPECT_EQ(ModSettings::instance().autoBuyCount, 20);
  });
}

TEST_F(ClientTabTest, TheWindowHasTheSizeThatTheFirstClientWants) {
  tab.openSecond();
  steps(12);
  const auto countRows = [] {
    PanelScreen::instance().open(PanelScreen::TYPE_OPTIONS);
    return PanelScreen::instance().page().rows();
  };
  // The second client's page of options lacks two rows that the first one has, as they concern the
  // window that both share.
  EXPECT_EQ(tab.forShown(countRows), 3);
  EXPECT_EQ(countRows(), 5) << "and how much is painted";
}

TEST_F(ClientTabTest, TheHiddenClientGoesOnWithoutInput) {
  tab.openSecond();
  steps(12);
  const int tick = canvas.gameTick;
  // The key goes to the second client, which is shown. The first one must gain ticks meanwhile
  // without seeing the key as held.
  press("left");
  EXPECT_GT(canvas.gameTick, tick);
  EXPECT_FALSE(canvas.keyHold[KeyCodes::LEFT]);
}

}  // namespace
