/*
 * Feeds server messages into the client as packets and checks which of them the player gets to
 * see, in what order, and what a key or a tap does to them. The recurring question is what happens
 * when several arrive at once or while something else is open: one is shown, the others wait, and
 * nothing may be lost or answered by accident. Tests let ticks pass between message, check and
 * key, because boxes need time to appear and to accept a press. What the client sends in return is
 * read with asked(), which also empties the record.
 */
#include <set>

#include "graphics/canvas.h"
#include "net/trade_step.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "texts/text_table.h"
#include "ui/menu.h"
#include "ui/message_dialog.h"
#include "world/item/item.h"
#include "world/npc/npc_char.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/talk/speech_bubble.h"

using enum ServerCommand;

namespace {

using practice::Packet;

// What is said to the player, as it comes from the server.
class TalksTest : public WorldTest {
 protected:
  // Makes 62 lines, more than a box holds, so that the first and the last are not visible together
  // and scrolling can be told by which of them is painted.
  static std::string longText() {
    std::string text = "first";
    for (int i = 0; i < 60; i++) text += "\nline " + std::to_string(i);
    return text + "\nlast";
  }

  const TextTable& texts = TextTable::instance();
};

}  // namespace

TEST_F(TalksTest, ATalkHasAsManyPagesAsLines) {
  constexpr int somebody = 12, face = 77;
  // The second round repeats everything to show that the first left no page, box or lock behind.
  for (int time = 0; time < 2; time++) {
    MenuQuestion::instance().show("Con muốn gì?", 1000, nullptr);
    // One message gives three pages, split at the line ends; the \r before the second \n must not
    // show up in the text. The face follows the text and holds for all pages.
    hear(Packet(NPC_SAY).int16(somebody).text("Chào con\nTrời đẹp quá\r\nTạm biệt").int16(face));
    for (const char* page : {"Chào con", "Trời đẹp quá", "Tạm biệt"}) {
      // Comes right after the page opened, so it must not turn it. The checks after the wait still
      // find the same page.
      press("return");  // too early for who wants to read it
      steps(30);
      press("f1");  // opens no menu behind it
      EXPECT_TRUE(isPainted(page));
      EXPECT_FALSE(isPainted("Con muốn gì?") || canvas.menu->showing || PanelScreen::instance().isShown);
      ASSERT_TRUE(NpcTalk::instance().isOpen());
      EXPECT_EQ(NpcTalk::instance().box()->faceId, face);
      tap(texts.captionContinue);
    }
    steps(1);
    EXPECT_FALSE(NpcTalk::instance().isOpen());
  }
}

TEST_F(TalksTest, ALongTextIsReadByKeyAndClosed) {
  constexpr int face = 77, buttonWidth = 70;
  const ServerText& text = ServerText::instance();
  // Kind 1 is followed by an address and a caption for its button, while kind 0 ends with the kind
  // byte.
  const auto popup = [&](int kind) { return Packet(NPC_POPUP).int16(face).text(longText()).byte(kind); };
  const std::string link = "Xem";
  const struct {
    // The message with a link occurs twice, once to follow the link and once to close the text
    // without following it.
    Packet message;
    std::string button;
  } cases[]{{popup(1).text("https://vantaro.vn").text(link), link},
            {popup(1).text("https://vantaro.vn").text(link), texts.captionClose},
            {popup(0), texts.captionClose}};
  for (const auto& [message, button] : cases) {
    SCOPED_TRACE(button);
    MenuQuestion::instance().show("Con muốn gì?", 1000, nullptr);
    hear(message);
    steps(30);
    ASSERT_TRUE(text.isOpen());
    EXPECT_EQ(text.box()->faceId, face);
    EXPECT_TRUE(isPainted("first"));
    EXPECT_FALSE(isPainted("last") || isPainted("Con muốn gì?"));
    const int x = own.x;
    hold("down");
    EXPECT_TRUE(waitUntil([] { return isPainted("last"); }));
    release("down");
    // Taken with the text at its end, so that holding up has to make the offset smaller.
    const int lowest = text.box()->scrollOffset;
    hold("up");
    steps(10);
    release("up");
    EXPECT_LT(text.box()->scrollOffset, lowest);
    const int top = text.box()->y;
    // Each drag pulls the text down by 130 pixels. The loop stops when the first line is back, or
    // after 20 tries, so that a text that does not move fails the check below.
    for (int i = 0; i < 20 && !isPainted("first"); i++)
      drag(canvas.halfWidth, top + 20, canvas.halfWidth, top + 150);
    EXPECT_TRUE(isPainted("first")) << "by finger, too";
    EXPECT_EQ(std::pair(own.x, own.y), std::pair(x, GROUND)) << "the keys are for the text alone";
    // Only the third message has no link, so the caption must be painted exactly when the payload
    // differs from that one.
    EXPECT_EQ(isPainted(link), message.payload() != cases[2].message.payload());
    const auto& places = engine::paintedTexts();
    const auto close = std::ranges::find(places, texts.captionClose, &engine::TextPlace::text);
    for (const auto& place : places)
      if (place.text == link) {
        // Painted places are in screen pixels, so the button width is multiplied by the zoom
        // before the comparison.
        EXPECT_GT(close->x - place.x, buttonWidth * program.zoom()) << "side by side";
      }
    // Following a link shows up as the address in the standard output here. Capturing has to begin
    // before the tap, and the address must be found only when the link button was used.
    testing::internal::CaptureStdout();
    tap(button);
    steps(1);
    EXPECT_EQ(testing::internal::GetCapturedStdout().find("https://vantaro.vn") != std::string::npos,
              button == link);
    EXPECT_FALSE(text.isOpen());
  }
}

TEST_F(TalksTest, ALongPageIsReadByKeyBeforeTheNextOneSpeaks) {
  constexpr int face = 5;
  std::string page;
  // Six hundred short words without a line end make a single page that has to be wrapped and
  // scrolled.
  for (int i = 0; i < 600; i++) page += "từ ";
  NpcTalk& talk = NpcTalk::instance();
  talk.queue(page, nullptr);
  // The second page has a speaker with a face and the first has none, so the face must change with
  // the page.
  talk.queue("Chào con", std::make_shared<NpcChar>(-1, 0, 0, 0, 0, face));
  steps(30);
  const int x = own.x;
  for (const char* key : {"down", "down", "up"}) press(key);
  // Two lines down and one up leave the text one line from its top.
  EXPECT_EQ(talk.box()->scrollOffset, ChatPopup::LINE_HEIGHT);
  EXPECT_EQ(std::pair(own.x, own.y), std::pair(x, GROUND));
  // Goes on to the next page although this one was not read to its end.
  press("return");
  steps(1);
  EXPECT_TRUE(isPainted("Chào con"));
  EXPECT_EQ(talk.box()->faceId, face);
}

TEST_F(TalksTest, HintsWaitBehindATalkInTheirOrder) {
  NpcTalk& talk = NpcTalk::instance();
  hear(Packet(NPC_SAY).int16(12).text("Chào con").int16(0));
  for (const char* hint : {"Vào rừng", "Về làng"}) talk.queue(hint, nullptr);
  canvas.menu->show({std::make_shared<Command>("Hái", nullptr)});  // lies under the talk
  steps(40);
  EXPECT_TRUE(isPainted("Chào con"));
  press("return");
  steps(40);
  canvas.menu->drop();
  // Added while the first hint is already open, so it has to come last, after the two that were
  // queued earlier.
  talk.queue("Ăn đậu", nullptr);
  for (const char* hint : {"Vào rừng", "Về làng", "Ăn đậu"}) {
    steps(40);
    EXPECT_TRUE(isPainted(hint));
    press("return");
  }
  EXPECT_FALSE(talk.isOpen());
}

TEST_F(TalksTest, OfWhatComesAtOnceNothingIsMissed) {
  const auto talk = [](const char* text) { return Packet(NPC_SAY).int16(12).text(text).int16(0); };
  const auto letter = [](const char* text) { return Packet(NPC_POPUP).int16(0).text(text).byte(0); };
  const auto menu = [](const char* text) {
    return Packet(NPC_SAY_OPTIONS).int16(12).text(text).byte(1).text("Mua").int16(0);
  };
  // Each pair arrives without a tick in between. The kinds are mixed on purpose, because boxes of
  // different kinds have to wait for each other as well as for their own.
  const std::pair<Packet, Packet> cases[] = {
      {talk("Một"), talk("Hai")},
      {letter("Một"), letter("Hai")},
      {talk("Một"), menu("Hai")},
      {menu("Một"), talk("Hai")},
      {Packet(SERVER_CONFIRM, 0).text("Một"), Packet(SERVER_DIALOG).text("Hai")},
      {Packet(SERVER_DIALOG).text("Một"), Packet(SERVER_DIALOG).text("Hai")},
      {menu("Một"), Packet(INPUT_FORM).text("Hai").byte(1).text("Mã").byte(2)},
  };
  for (const auto& [first, second] : cases) {
    SCOPED_TRACE(testing::Message() << int(first.command()) << " before " << int(second.command()));
    hear(first);
    hear(second);
    steps(60);
    EXPECT_TRUE(isPainted("Một") && !isPainted("Hai"));
    press("return");
    steps(60);
    EXPECT_TRUE(isPainted("Hai") && !isPainted("Một"));
    press("return");
    steps(60);
    // Returns to the play screen so that each pair starts from the same place.
    screen.switchToMe();
  }
}

TEST_F(TalksTest, WhoClosesATalkChoosesNothingInTheMenuUnderIt) {
  requests.talkToNpc(12);
  hear(Packet(NPC_SAY).int16(12).text("Chào con").int16(0));
  hear(Packet(NPC_SAY_OPTIONS).int16(12).text("Con muốn gì?").byte(1).text("Mua").int16(0));
  steps(15);
  // Throws away the request to talk, so that only what the presses cause is counted below.
  asked();
  // Impatient presses, six ticks apart. The first ones close the talk; the later ones meet the
  // menu soon after it comes to the front and must not choose its only entry.
  for (int i = 0; i < 4; i++) {
    press("return");
    steps(6);
  }
  steps(30);
  EXPECT_EQ(asked(), Lines{});
  EXPECT_TRUE(isPainted("Con muốn gì?") && isPainted("Mua"));
}

TEST_F(TalksTest, WhateverTheServerOpensEndsNoTrade) {
  constexpr int partner = 5;
  addChar(partner, own.x + 100);
  const Packet cases[] = {Packet(NPC_SAY).int16(12).text("Chào con").int16(0),
                          Packet(INPUT_FORM).text("Chào con").byte(1).text("Mã").byte(2),
                          Packet(NOT_MAP, NotMapSub::TOPUP_FORM),
                          Packet(SHOW_REGISTER_FORM),
                          Packet(RADAR_CARDS, 0).int16(0),
                          Packet(LUCKY_WHEEL, 0).byte(1).int16(1030).byte(0).int32(1000).int16(-1)};
  for (const Packet& message : cases) {
    SCOPED_TRACE(static_cast<int>(message.command()));
    hear(Packet(TRADE, TradeNews::OPENED).int32(partner));
    steps(60);
    // Drops what opening the trade may have asked for. The empty list after the message then shows
    // that the trade was not called off.
    asked();
    hear(message);
    steps(60);
    EXPECT_EQ(asked(), Lines{});
    hear(Packet(TRADE, TradeNews::CLOSED));
    // What was held back during the trade must appear now, either as a talk or as a screen of its
    // own.
    EXPECT_TRUE(waitUntil([] { return NpcTalk::instance().isOpen() || !WorldScreen::isCurrent(); }));
    NpcTalk::instance().drop();
    screen.switchToMe();
  }
}

TEST_F(TalksTest, ATalkThatWaitsForATradeIsNotLostWhenAQuestionPassesIt) {
  constexpr int partner = 5;
  addChar(partner, own.x + 100);
  hear(Packet(TRADE, TradeNews::OPENED).int32(partner));
  steps(60);
  hear(Packet(SERVER_CONFIRM, 0).text("Một"));
  hear(Packet(NPC_SAY).int16(12).text("Chào con").int16(0));
  // The second question arrives after the talk but is shown before it: questions may appear during
  // a trade, while the talk has to wait until the trade is closed.
  hear(Packet(SERVER_CONFIRM, 0).text("Hai"));
  for (const char* question : {"Một", "Hai"}) {
    steps(60);
    EXPECT_TRUE(isPainted(question));
    press("return");
  }
  hear(Packet(TRADE, TradeNews::CLOSED));
  EXPECT_TRUE(waitUntil([] { return isPainted("Chào con"); }));
}

TEST_F(TalksTest, ATextOfTheServerWaitsForALineInThePanel) {
  PanelScreen::instance().open(PanelScreen::TYPE_ACCOUNT);
  PanelScreen::instance().show();
  steps(30);
  PanelPrompts::instance().clanSearch();
  steps(1);
  // The name is typed in two halves with the server's texts arriving in between. Had a box taken
  // the keys, the request below would lack the second half.
  type("Mây ");
  for (const char* text : {"Chào con", "Tạm biệt"}) hear(Packet(SERVER_DIALOG).text(text));
  steps(1);
  type("Trắng");
  press("return");
  EXPECT_EQ(asked(), Lines{"searchClan name=\"Mây Trắng\""});
  steps(60);
  // Both texts waited for the line to be finished and are now visible together.
  EXPECT_TRUE(isPainted("Chào con") && isPainted("Tạm biệt"));
}

TEST_F(TalksTest, WhoWasAwayReadsEachTextOnceInTwoBoxes) {
  const Lines later = {"Còn 3 phút", "Còn 2 phút", "Còn 1 phút"};
  // Six messages make two boxes. The first text is shown at once and its two repetitions are
  // dropped; the three later ones differ and share the second box.
  for (int i = 0; i < 3; i++) hear(Packet(SERVER_DIALOG).text("Sắp bảo trì"));
  for (const std::string& text : later) hear(Packet(SERVER_DIALOG).text(text));
  steps(60);
  EXPECT_TRUE(isPainted("Sắp bảo trì"));
  EXPECT_FALSE(isPainted(later[0])) << "that would pull the first one away";
  press("return");
  steps(60);
  for (const std::string& text : later) EXPECT_TRUE(isPainted(text)) << text;
  press("return");
  steps(60);
  EXPECT_FALSE(canvas.currentDialog);
}

TEST_F(TalksTest, WhoWasAwayReadsEachOfManyLettersOnce) {
  constexpr int letters = 30;
  const auto letter = [](int number) { return "Thư " + std::to_string(number); };
  hear(Packet(NPC_SAY).int16(12).text("Có thư").int16(0));
  // Sixty messages carry thirty different texts: number 30 is letter 0 again, and so on. The
  // repetitions must be dropped without disturbing the order.
  for (int i = 0; i < 2 * letters; i++) {
    hear(Packet(NPC_POPUP).int16(0).text(letter(i % letters)).byte(0));
  }
  for (int i = 0; i < letters; i++) {
    steps(30);
    // The first press closes the talk that came before the letters. Each later one closes letter i
    // - 1 and brings up letter i.
    press("return");
    steps(30);
    EXPECT_TRUE(isPainted(letter(i))) << i;
  }
  press("return");
  steps(30);
  EXPECT_FALSE(ServerText::instance().isOpen());
}

TEST_F(TalksTest, APictureKeepsItsTextToItself) {
  // This one opens at once and the rest wait behind it. The text before the picture and the one
  // after it must not be joined with the picture's, nor with each other across it.
  hear(Packet(SERVER_DIALOG).text("Chào"));
  hear(Packet(SERVER_DIALOG).text("Một"));
  hear(
      Packet(SERVER_DIALOG).text("Quà").byte(1).bytes(engine::encodePng(*Image::createBlank(4, 4)->texture)));
  hear(Packet(SERVER_DIALOG).text("Hai"));
  steps(60);
  for (const char* text : {"Một", "Quà", "Hai"}) {
    press("return");
    steps(60);
    for (const char* each : {"Một", "Quà", "Hai"}) EXPECT_EQ(isPainted(each), each == text) << each;
  }
}

TEST_F(TalksTest, EachPictureIsSeenThoughTheirTextIsTheSame) {
  // The texts are equal and only the pictures differ, so dropping repetitions by text alone would
  // lose two of them. The heights 4, 8 and 12 tell which were seen.
  for (const int size : {4, 8, 12}) {
    const Bytes picture = engine::encodePng(*Image::createBlank(size, size)->texture);
    hear(Packet(SERVER_DIALOG).text("Nhập mã trong hình").byte(1).bytes(picture));
  }
  std::set<int> heights;
  // Ends when no dialog follows, so the number of rounds depends on what was kept. A set is used
  // because the count of different heights is what matters.
  while (canvas.currentDialog) {
    heights.insert(Image::getHeight(canvas.msgDlg->image));
    steps(60);
    press("return");
    steps(1);
  }
  EXPECT_EQ(heights.size(), 3u);
}

TEST_F(TalksTest, WhoWritesALineMissesNoMenuUnderIt) {
  ChatTextField::instance().open();
  // Both menus arrive while the line is being written. They must come up one after the other once
  // the field is closed, the second not replacing the first.
  for (const char* question : {"Rèn?", "Mua?"}) {
    hear(Packet(NPC_SAY_OPTIONS).int16(12).text(question).byte(1).text("Có").int16(0));
  }
  steps(30);
  ChatTextField::instance().close();
  for (const char* question : {"Rèn?", "Mua?"}) {
    steps(60);
    EXPECT_TRUE(isPainted(question));
    press("return");
  }

  steps(60);
  // The same with a talk in front of the menu. Closing the field must open the menu right away,
  // even though the talk has not been read yet.
  ChatTextField::instance().open();
  hear(Packet(NPC_SAY).int16(12).text("Chào con").int16(0));
  hear(Packet(NPC_SAY_OPTIONS).int16(12).text("Rèn?").byte(1).text("Có").int16(0));
  ChatTextField::instance().close();
  steps(60);
  EXPECT_TRUE(canvas.menu->showing) << "the automation may need it during the talk";
}

TEST_F(TalksTest, ATextOfTheServerHidesTheMenuUnderIt) {
  hear(Packet(NPC_SAY_OPTIONS).int16(12).text("Con muốn gì?").byte(1).text("Mua").int16(0));
  hear(Packet(SERVER_DIALOG).text("Sắp bảo trì"));
  steps(60);
  EXPECT_TRUE(isPainted("Sắp bảo trì"));
  EXPECT_FALSE(isPainted("Con muốn gì?") || isPainted("Mua"));
  tap(texts.captionOk);
  steps(1);
  // The menu was only hidden: after the tap it is back with its question and its entry, without a
  // new message.
  EXPECT_TRUE(isPainted("Con muốn gì?") && isPainted("Mua"));
}

TEST_F(TalksTest, ATextOfTheServerIsReadAfterATalk) {
  const std::string text = "Sắp bảo trì", link = "Xem";
  // One case is closed by the usual button and the other by its link. Leaving through the link
  // must also bring up the text that waits.
  const std::pair<Packet, std::string> cases[] = {
      {Packet(NPC_SAY).int16(12).text("Chào con").int16(0), texts.captionClose},
      {Packet(NPC_POPUP).int16(0).text("Chào con").byte(1).text("https://vantaro.vn").text(link), link},
  };
  for (const auto& [talk, button] : cases) {
    hear(talk);
    hear(Packet(SERVER_DIALOG).text(text));
    steps(60);
    EXPECT_TRUE(isPainted("Chào con") && !isPainted(text));
    tap(button);
    steps(1);
    EXPECT_TRUE(isPainted(text));
    steps(60);
    tap(texts.captionOk);
  }
}

TEST_F(TalksTest, WhoAcceptsAnInvitationLosesNothingThatIsOpen) {
  for (const Packet& open : {Packet(SERVER_DIALOG).text("Gió"), Packet(INPUT_PROMPT).text("Tên?").int16(6)}) {
    hear(open);
    steps(60);
    // Typed into the prompt, this becomes its content; the dialog has the same word as its text.
    // One check for the word then serves both cases.
    type("Gió");
    hear(Packet(YES_NO_QUESTION).text("Vào bang?").int32(3).int32(4));
    steps(60);
    asked();
    tap(texts.captionYes);
    // The two numbers of the question come back unchanged, with action 1 for yes.
    EXPECT_EQ(asked(), Lines{"answerQuestion action=1 value1=3 value2=4"});
    EXPECT_TRUE(isPainted("Gió"));
    canvas.endDlg();
    settle();
  }
}

TEST_F(TalksTest, ABubbleShowsOneTextAfterTheOtherOnAllTheirLines) {
  const CharPtr other = addChar(5, own.x + 60);
  const std::string first = "Chào", second = "Chào cả nhà, hôm nay trời đẹp quá, chúng ta cùng ra đồng nhé";
  other->say(first);
  other->say(second);
  const SpeechBubble& bubble = *other->speech;
  // Read while the first text, a single line, is still the one shown. It is the base for the
  // height of the longer one.
  const int height = bubble.boxHeight;
  steps(1);
  EXPECT_TRUE(isPainted(first));
  EXPECT_FALSE(isPainted(second));
  // Waits for the first text to go, but for at most 200 ticks, so that a bubble that never changes
  // fails the check instead of hanging the test.
  for (int i = 0; i < 200 && isPainted(first); i++) steps(1);
  EXPECT_TRUE(isPainted(second));
  const int more = static_cast<int>(bubble.lines.size()) - 1;
  EXPECT_GT(more, 0);
  // Each line beyond the first adds 12 to the height, so three lines would make the box 24 higher.
  EXPECT_EQ(bubble.boxHeight, height + 12 * more);
  EXPECT_LT(bubble.boxY + bubble.boxHeight, 0) << "over the head";
  // Collects the different heights at which the lines are painted. Fewer heights than lines would
  // mean that two were painted on top of each other.
  std::set<int> rows;
  for (const auto& place : engine::paintedTexts()) {
    if (std::ranges::count(bubble.lines, place.text)) rows.insert(place.y);
  }
  EXPECT_EQ(rows.size(), bubble.lines.size());
}

TEST_F(TalksTest, WhatIsSaidAtTheEdgeOfThePictureCanBeRead) {
  for (const int x : {15, canvas.width - 15}) {
    // The same number serves as the id and as the distance from the left edge of the picture.
    // Adding the camera position turns it into a place on the map.
    addChar(x, Camera::instance().x + x)->say("Chào cả nhà nhé");
    steps(1);
    const auto texts = engine::paintedTexts();
    const auto line = std::ranges::find(texts, "Chào cả nhà nhé", &engine::TextPlace::text);
    ASSERT_NE(line, texts.end());
    EXPECT_TRUE(line->x >= 0 && line->x + line->w <= canvas.width * program.zoom()) << x;
    // Removes the speaker so that the search in the next round cannot find this text again.
    things.chars.clear();
  }
}

TEST_F(TalksTest, APrivateMessageIsReadOnSmallScreensToo) {
  for (const int zoom : {2, 1}) {
    Canvas::shared().zoom = zoom;
    // Empties the ticker first, or the message from the previous zoom could pass for the new one.
    InfoTicker::chat().bubble.clear();
    InfoTicker::chat().addPrivate("Đi câu không?", addChar(5, own.x), false);
    steps(30);
    EXPECT_TRUE(isPainted("Đi câu không?")) << zoom;
  }
}

TEST_F(TalksTest, AnNpcSpeaksOverItsHead) {
  things.npcs.push_back(std::make_shared<NpcChar>(0, CharState::Stand, own.x + 60, GROUND, 0, 0));
  things.npcs[0]->tmpl = std::make_shared<NpcTemplate>();
  hear(Packet(NPC_BUBBLE).int16(0).text("Chào con"));
  steps(1);
  EXPECT_TRUE(isPainted("Chào con"));
}
