// Forms that the server puts over the world, its wheel, and the way to a far place.

#include <SDL2/SDL.h>

#include <algorithm>
#include <functional>

#include "collection/radar.h"
#include "login/register_screen.h"
#include "net/session/session.h"
#include "net/trade_step.h"
#include "panel/panel_screen.h"
#include "play/lucky_wheel.h"
#include "play/space_travel_screen.h"
#include "support/world_test.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/item/item.h"
#include "world/talk/npc_talk.h"

namespace {

// Puts forms and screens of the server over a running world and checks what the player can still
// do and what gets sent. A test hands a practice::Packet to hear, lets the program run with steps,
// then types, presses or taps and reads the requests with asked. A call of asked whose result is
// dropped sets aside what was sent before, so that the next call shows the new requests alone. The
// program, the panel and the screens are shared, so cases that run in a loop put them back before
// the next one begins.
struct FormsTest : WorldTest {
  // The player does something else when the server puts this over the world.
  void comesUp(const practice::Packet& packet) {
    // The account panel is opened first, so that a form has to come up over something that is
    // already there.
    panel.open(PanelScreen::TYPE_ACCOUNT);
    panel.show();
    hear(packet);
    steps(UNTIL_KEYS_COUNT);
  }

  // So many steps go by after something has come up before the tests type or press.
  static constexpr int UNTIL_KEYS_COUNT = 30;

  PanelScreen& panel = PanelScreen::instance();
  const TextTable& texts = TextTable::instance();
};

}  // namespace

TEST_F(FormsTest, AreFilledInAndSentWhole) {
  using practice::Packet;
  // The accented letter and the blank show how a field filters: the one described by byte 1 sends
  // "gió a1" whole, the one described by byte 2 sends "gia1".
  const std::string typed = "gió a1";
  // The two reasons are kept apart because the card form names the field that is missing, while
  // the gift form says the same for both.
  const struct {
    Packet question;
    std::string firstField, missingFirst, missingSecond;
    std::string request;
  } forms[] = {
      {Packet(ServerCommand::INPUT_FORM).text("Mã quà").byte(2).text("Tên").byte(1).text("Mã").byte(2), "Tên",
       texts.fillAllFields, texts.fillAllFields, R"(sendInputTexts count=2 text="gió a1","gia1")"},
      {Packet(ServerCommand::NOT_MAP, NotMapSub::TOPUP_FORM), texts.cardSerial, texts.enterSerial,
       texts.enterCode, R"(sendTopUpForm first="gió a1" second="gió a1")"},
  };
  // The box with its answer would take the next key.
  server.with([](practice::Game& game) { game.manners.unanswered = {"sendTopUpForm"}; });
  for (const auto& [question, firstField, missingFirst, missingSecond, request] : forms) {
    SCOPED_TRACE(request);
    // Presses whichever button the form has, since the card form has a caption of its own, and
    // returns what was sent in those few steps.
    const auto send = [&] {
      steps(2);
      tap(isPainted(texts.cardTopUp) ? texts.cardTopUp : texts.captionOk);
      steps(5);
      return asked();
    };
    // The request is read first, as send presses the button that brings up the reason. The reason
    // has to be looked for before endDlg takes it away.
    const auto isRefused = [&](const std::string& reason) {
      const bool isSent = !send().empty(), isTold = isPainted(reason);
      canvas.endDlg();
      return !isSent && isTold;
    };
    comesUp(question);
    EXPECT_FALSE(panel.isShown) << "or it would take taps";
    // The shown value has to catch up with this loss while the form is open. Were the world
    // halted, shownHp would still hold the old number after the 40 steps.
    own.hp -= 30;
    steps(40);
    EXPECT_EQ(SDL_IsTextInputActive(), !isPainted(texts.cardTopUp)) << "the code of a card is no word";
    type("một");
    EXPECT_TRUE(isPainted("một")) << "one can begin without a tap";
    EXPECT_EQ(own.shownHp.value, own.hp) << "the world goes on behind it";
    tap(texts.captionClose);
    steps(2);
    EXPECT_TRUE(WorldScreen::isCurrent());
    // The form is opened anew after it was closed with "một" in it. The refusal that follows names
    // the first field, so the old text must be gone.
    comesUp(question);
    asked();
    EXPECT_TRUE(isRefused(missingFirst));
    steps(1);
    tap(firstField);
    steps(1);
    type(typed);
    EXPECT_TRUE(isRefused(missingSecond));
    // The first field was chosen by a tap, the second is reached by the key.
    press("tab");
    type(typed);
    engine::InputEvent chatKey{engine::InputEvent::Kind::keyDown, "r"};
    chatKey.text = "r";
    // Both keys go in with one call, so "r" comes right behind the return that sends the form. It
    // has to open the chat of the world and not be lost to the form.
    engine::stepProgram(program, 0, {{engine::InputEvent::Kind::keyDown, "return"}, chatKey});
    steps(5);
    EXPECT_EQ(asked(), (Lines{request, "requestWorldRefresh"}));
    EXPECT_TRUE(WorldScreen::isCurrent() && ChatTextField::instance().isShown);
    // Left open, the chat field would still be there when the next form comes.
    ChatTextField::instance().close();
  }
}

// Half of the word is typed before the news and half after it. The request must hold "giao" in one
// piece, and what the news opens must be there once the form has been sent.
TEST_F(FormsTest, AreSentWholeBeforeTheServerOpensSomethingElse) {
  using practice::Packet;
  constexpr int partner = 5;
  // The trade names this player by id, so the character is put into the map beforehand.
  addChar(partner, own.x + 100);
  using enum ServerCommand;
  const struct {
    Packet news;
    // Tells whether the thing that the packet opens is there; it is asked only after the form has
    // gone.
    std::function<bool()> isOpen;
  } cases[] = {
      {Packet(BOX_LIST, 1), [&] { return panel.isShown; }},
      {Packet(TRADE, TradeNews::OPENED).int32(partner), [&] { return panel.isTrading(); }},
      {Packet(LUCKY_WHEEL, 0).byte(1).int16(1030).byte(0).int32(1000).int16(-1),
       [] { return Screen::isCurrent(&LuckyWheelAuto::instance()); }},
      {Packet(TRANSPORT_NOW).int16(50).byte(0),
       [] { return Screen::isCurrent(&SpaceTravelScreen::instance()); }},
      {Packet(RADAR_CARDS, 0).int16(0), [] { return Screen::isCurrent(&Radar::instance()); }},
      {Packet(NOT_MAP, NotMapSub::TOPUP_FORM), [&] { return isPainted(texts.cardTopUp); }},
      {Packet(NOT_MAP, NotMapSub::RENAME_REQUIRED).int32(1),
       [&] { return isPainted(texts.renameCharacter); }},
      {Packet(SHOW_REGISTER_FORM), RegisterScreen::isCurrent},
      {Packet(MAGIC_TREE, 1).text("Hái"), [] { return isPainted("Hái"); }},
      {Packet(NPC_SAY).int16(0).text("Chào con").int16(0), [] { return isPainted("Chào con"); }},
  };
  const std::pair<Packet, std::string> forms[] = {
      {Packet(INPUT_FORM).text("Mã quà").byte(1).text("Mã").byte(1), R"(sendInputTexts count=1 text="giao")"},
      {Packet(INPUT_PROMPT).text("Mã quà").int16(3), R"(answerPrompt id=3 text="giao")"},
  };
  for (const auto& [form, request] : forms) {
    // Both forms meet each of the ten kinds of news, twenty rounds in all.
    for (const auto& [news, isOpen] : cases) {
      // Two of the cases share the command NOT_MAP, so their traces read the same.
      SCOPED_TRACE(request + " and " + std::to_string(static_cast<int>(news.command())));
      comesUp(form);
      type("gi");
      hear(news);
      // The news gets as much time as a form needs to come up, and must still leave the keys to
      // the form.
      steps(UNTIL_KEYS_COUNT);
      type("ao");
      asked();
      press("return");
      const Lines sent = asked();
      // With nothing sent the comparison fails with an empty text; sent[0] of an empty list would
      // be undefined.
      EXPECT_EQ(sent.empty() ? "" : sent[0], request);
      steps(UNTIL_KEYS_COUNT);
      EXPECT_TRUE(isOpen());
      // A round may leave a panel, a dialog, a talk or another screen behind, so all of them are
      // cleared whichever case it was.
      panel.hideNow();
      canvas.endDlg();
      NpcTalk::instance() = {};
      WorldScreen::instance().switchToMe();
      settle();  // the same isn't sent again until it is answered
    }
  }
}

// Unlike the other forms, a registration gives way at once to a dialog of the server, as that is
// its answer. The rest of the news must leave "giao" to be read in the field.
TEST_F(FormsTest, ARegistrationIsCoveredByItsAnswerAlone) {
  using practice::Packet;
  using enum ServerCommand;
  addChar(5, own.x + 100);
  const std::pair<Packet, bool> cases[] = {
      {Packet(BOX_LIST, 1), false},
      {Packet(TRADE, TradeNews::OPENED).int32(5), false},
      {Packet(SERVER_MENU).text("").byte(1).text("Mua").int16(1), false},
      {Packet(SERVER_DIALOG).text("Đã có người dùng"), true},
  };
  for (const auto& [news, covers] : cases) {
    SCOPED_TRACE(static_cast<int>(news.command()));
    comesUp(Packet(SHOW_REGISTER_FORM));
    press("tab");
    type("gi");
    hear(news);
    // No step lies between the news and these letters, so they show who takes the keys directly
    // after the message.
    type("ao");
    steps(2);
    EXPECT_EQ(isPainted("giao"), !covers);
    canvas.endDlg();
    WorldScreen::instance().switchToMe();
    // The steps come before hideNow, so that a panel which opens only after the registration has
    // been left is hidden as well.
    steps(UNTIL_KEYS_COUNT);
    panel.hideNow();
  }
}

// The purse pays for 3 balls with tickets and for 2000 / 1000 = 2 more with gold, so of the seven
// keys pressed only five may pick a ball.
TEST_F(FormsTest, TicketsTurnTheWheelBeforeTheGoldDoes) {
  constexpr int balls = 7, picture = 1030, price = 1000, ticket = 820, tickets = 3;
  const auto item = std::make_shared<Item>();
  // The wheel's message names the same template id, which is how the item in the bag counts as a
  // ticket.
  item->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = ticket});
  item->quantity = tickets;
  own.bagItems = {item};
  own.purse.gold = 2 * price;
  practice::Packet round(ServerCommand::LUCKY_WHEEL, 0);
  round.byte(balls);
  // The message carries one picture for each ball, as many as the count before them says.
  for (int ball = 0; ball < balls; ball++) round.int16(picture);
  comesUp(round.byte(0).int32(price).int16(ticket));
  for (int digit = 1; digit <= balls; digit++) press(std::to_string(digit));
  EXPECT_EQ(std::ranges::count_if(LuckyWheelAuto::instance().slots, &WheelSlot::isPicked), tickets + 2);
  EXPECT_TRUE(isPainted(std::to_string(tickets)));
  tap(canvas.halfWidth, canvas.height - 20);
  tapAgain(12);
  EXPECT_TRUE(LuckyWheelAuto::instance().autoOn) << "a finger that comes down twice turns it on";
  constexpr int untilItHasSpun = 400, longTime = 600;
  steps(untilItHasSpun);
  // What was sent up to here is dropped, so that the last check counts only what follows the
  // answer to this round.
  asked();
  hear(practice::Packet(ServerCommand::LUCKY_WHEEL, 1).byte(1).int16(picture));
  steps(longTime);
  // The list must hold this one request; a second round within the 600 steps would fail too.
  EXPECT_EQ(asked(), Lines{"luckyRound action=0"}) << "one more round";
}

TEST_F(FormsTest, AGemShortensTheWayThroughSpaceAlone) {
  // At 50 steps a second the announced 10 seconds are 500 steps, far more than the 160 that a
  // shortened way may take.
  constexpr int longTime = 10, crossing = 160, aSecond = 50;
  // True only if the arrival is the one request of these steps; anything else sent in them makes
  // it false.
  const auto arrivesAfter = [&](int count) {
    asked();
    steps(count);
    return asked() == Lines{"transportNow"};
  };
  const auto travel = [](int mode) {
    hear(practice::Packet(ServerCommand::TRANSPORT_NOW).int16(longTime).byte(mode));
  };
  panel.open(PanelScreen::TYPE_ACCOUNT);
  panel.show();
  travel(SpaceTravelScreen::SPACE);
  steps(1);
  EXPECT_FALSE(isPainted(texts.speedUp) || panel.isShown);
  own.purse.gems = 1;
  // Messages held back would keep the player from hearing the server on the way, so the travel has
  // to lift this.
  Session::instance().isHeld = true;
  travel(SpaceTravelScreen::SPACE);
  EXPECT_FALSE(arrivesAfter(crossing));
  EXPECT_FALSE(Session::instance().isHeld) << "what the server says is heard";
  // (10 + 2) * 50 = 600 steps more, which leaves two seconds to spare over the announced time.
  EXPECT_TRUE(arrivesAfter((longTime + 2) * aSecond));
  travel(SpaceTravelScreen::SPACE);
  EXPECT_FALSE(arrivesAfter(1)) << "each way begins anew";
  tap(texts.speedUp);
  // The question needs some steps to come up before its answer can be tapped.
  steps(20);
  tap(texts.captionYes);
  steps(1);
  EXPECT_FALSE(isPainted(texts.speedUp) || canvas.currentDialog);
  EXPECT_TRUE(arrivesAfter(crossing));
  travel(SpaceTravelScreen::UNDER_WATER);
  steps(1);
  EXPECT_FALSE(isPainted(texts.speedUp));
  // The same 10 was announced, which would be 500 steps, yet under water the way ends within 160
  // and without an offer.
  EXPECT_TRUE(arrivesAfter(crossing));
}
