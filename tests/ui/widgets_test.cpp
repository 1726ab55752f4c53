/*
 * Runs the client step by step and checks its controls on the screen: menus, dialogs, the chat
 * bar, talks, speech bubbles, tickers and the clan board. Input goes in as taps, drags, keys or
 * typed text, steps() lets the program react, and the result is read from the painted texts, from
 * the widgets or from asked(), which hands over the requests made since it was last called.
 * Several widgets are shared instances that keep their state, so tests clear a bubble, drop a menu
 * or empty asked() before they measure. Animations need time: a menu usually gets 30 steps to come
 * in and 20 to go.
 */
#include <climits>

#include "automation/mod_settings.h"
#include "clan/clan_message.h"
#include "panel/input_form_screen.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/space_travel_screen.h"
#include "play/world_screen.h"
#include "support/connected_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "ui/message_dialog.h"
#include "ui/text_markup.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/npc/npc_char.h"
#include "world/talk/chat_popup.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/private_chat.h"
#include "world/talk/server_text.h"
#include "world/talk/speech_bubble.h"

namespace {
class WidgetTest : public ConnectedTest {
 protected:
  WidgetTest() {
    TextTable::instance().load(0);
    canvas.currentScreen = &WorldScreen::instance();
    steps(1);
    asked();  // what the server says to a new client must not come in the middle
    steps(1);
  }
  using Lines = std::vector<std::string>;
};

class MenuTest : public WidgetTest {
 protected:
  // Command i has its number as caption and appends it to chosen, so a test can tap an entry by
  // its text and afterwards read both what was chosen and in which order.
  std::vector<CommandPtr> commands(int count) {
    std::vector<CommandPtr> list;
    for (int i = 0; i < count; i++)
      list.push_back(std::make_shared<Command>(std::to_string(i), [this, i] { chosen.push_back(i); }));
    return list;
  }
  // Clears chosen first, so whatever stands in it afterwards was chosen by this menu, even if that
  // happened while it was still coming in.
  void show(int count) {
    chosen.clear();
    menu.show(commands(count));
    steps(30);
  }
  // Sends a single pointer event and runs one step, for gestures that tap() and drag() can't
  // express, such as a finger that rests. Events are in screen pixels while the menu counts in its
  // own units, hence the zoom.
  void point(engine::InputEvent::Kind kind, int x) {
    engine::InputEvent event{kind};
    event.x = x * program.zoom();
    event.y = (menu.top + 20) * program.zoom();
    engine::stepProgram(program, 1, {event});
  }
  // Gives the x of the first painted text that equals the caption, in zoomed pixels, or INT_MIN if
  // it isn't painted at present.
  static int placeOf(const std::string& caption) {
    const auto& texts = engine::paintedTexts();
    const auto place = std::ranges::find(texts, caption, &engine::TextPlace::text);
    return place == texts.end() ? INT_MIN : place->x;
  }
  using Chosen = std::vector<int>;
  std::vector<int> chosen;
  Menu& menu = *canvas.menu;
};
}  // namespace

TEST_F(MenuTest, IsAnsweredByTapsAndKeysAndClosedBeside) {
  menu.show(commands(3));
  steps(30);
  // The offsets fit entries 60 wide: 10 lies on entry 0, 70 on entry 1 and 130 on entry 2, while
  // 180 would already be the place of a fourth one.
  tap(menu.left + 70, menu.top + 20);
  steps(20);
  EXPECT_EQ(chosen, Chosen{1});
  EXPECT_FALSE(menu.showing);
  EXPECT_FALSE(menu.isSliding()) << "the hand of the tasks waits for that";

  using Kind = engine::InputEvent::Kind;
  menu.show(commands(3));
  steps(30);
  const int zoom = program.zoom(), x = (menu.left + 130) * zoom, y = (menu.top + 20) * zoom;
  engine::InputEvent down{Kind::pointerDown}, up{Kind::pointerUp};
  down.x = up.x = x;
  down.y = up.y = y;
  // With no step asked for, press and release are both there before the menu looks at the pointer,
  // and the click must still count.
  engine::stepProgram(program, 0, {down, up});  // a click between two steps
  steps(20);
  EXPECT_EQ(chosen, (Chosen{1, 2}));
  // Takes the 2 out again, so that the same expected list below can only come about through the
  // keys.
  chosen = {1};

  menu.show(commands(3));
  steps(30);
  press("right");
  press("right");
  press("return");
  steps(20);
  EXPECT_EQ(chosen, (Chosen{1, 2}));

  menu.show(commands(3));
  steps(30);
  tap(5, 100);
  steps(20);
  EXPECT_FALSE(menu.showing);
  EXPECT_FALSE(canvas.pointerReleased) << "or the character would walk there";
  menu.show(commands(3));
  steps(30);
  tap(menu.left + 10, menu.top + 20);
  steps(20);
  EXPECT_EQ(chosen, (Chosen{1, 2, 0})) << "the next menu is answered again";
  // A locked menu stays open when tapped beside, unlike the one above, and the tap at its right
  // end must neither close it nor choose anything.
  menu.showLocked(commands(3));
  steps(30);
  tap(5, 100);
  tap(menu.left + 180, menu.top + 20);  // its last pixel
  steps(20);
  EXPECT_TRUE(menu.showing);
  EXPECT_EQ(chosen, (Chosen{1, 2, 0}));
}

TEST_F(MenuTest, KeysGoRoundTheRowAndCloseIt) {
  // Five entries with 0 selected at first: left goes round to 4, up twice leads to 3, left and
  // right return to 0. Down leads to 1, which f1 chooses, while f2 closes the menu without a
  // choice.
  const struct {
    std::vector<const char*> keys;
    Chosen chosen;
  } rows[] = {{{"left", "return"}, {4}},
              {{"up", "up", "return"}, {3}},
              {{"left", "right", "return"}, {0}},
              {{"down", "f1"}, {1}},
              {{"down", "f2"}, {}}};
  // A locked menu ignores f2, so it has to be answered with return before the rows can begin; what
  // that adds to chosen is cleared by show().
  menu.showLocked(commands(2));
  steps(30);
  press("f2");
  steps(20);
  EXPECT_TRUE(menu.showing);
  press("return");
  steps(20);
  for (const auto& [keys, expected] : rows) {
    show(5);
    // Put up anew in each round, because closing the menu takes it away, be it by a choice or by
    // f2.
    PanelScreen::instance().infoPopup = std::make_shared<ChatPopup>();
    for (const char* key : keys) press(key);
    steps(20);
    EXPECT_FALSE(PanelScreen::instance().infoPopup) << "the text above goes with the menu";
    EXPECT_EQ(chosen, expected) << keys[0] << " " << keys[1];
    EXPECT_FALSE(menu.showing);
  }
}

TEST_F(MenuTest, AKeyThatComesWhileItClosesChoosesNothingInTheNext) {
  // Tries a second return after 0 to 14 steps of closing. It may neither choose again in the old
  // menu nor be kept for the next one: show() empties chosen, so an entry found after it could
  // only come from the opening.
  for (int pause = 0; pause < 15; pause++) {
    show(2);
    press("return");
    steps(pause);
    press("return");
    steps(20);
    EXPECT_EQ(chosen, Chosen{0}) << pause;
    show(2);
    EXPECT_EQ(chosen, Chosen{}) << pause << ": it opened with a choice";
    menu.drop();
  }
}

TEST_F(MenuTest, StandsInThePictureWhereverItIsAskedFor) {
  // One place well inside, one in the lower right corner and one left of the screen. The top may
  // move up from the wanted y by less than 70, and the last entry is tapped by its caption, which
  // needs it to be painted.
  const struct {
    int count, x, y;
  } rows[] = {{3, 100, 50}, {3, canvas.width - 20, canvas.height - 10}, {1, -50, 20}};
  for (const auto& [count, x, y] : rows) {
    chosen.clear();
    menu.showAt(commands(count), x, y);
    EXPECT_LE(menu.top, y);
    EXPECT_GT(menu.top, y - 70);
    steps(30);
    tap(std::to_string(count - 1));
    steps(20);
    EXPECT_EQ(chosen, Chosen{count - 1}) << x << " " << y;
  }
  menu.show({});
  EXPECT_FALSE(menu.showing) << "nothing to choose";
}

TEST_F(MenuTest, ARowWiderThanTheScreenIsScrolledToItsEnd) {
  using Kind = engine::InputEvent::Kind;
  show(20);
  // Fifteen presses lead from 0 to 15; its neighbour 14 must be in the picture by then, too, or
  // the tap would find no such text.
  for (int i = 0; i < 15; i++) press("right");
  steps(30);
  tap("14");
  steps(20);
  EXPECT_EQ(chosen, Chosen{14}) << "keys bring the selected one into the picture";

  show(20);
  // From entry 0 the selection goes round to 19, so the row has to run over its whole length to
  // show it.
  press("left");
  steps(30);
  tap("19");
  steps(20);
  EXPECT_EQ(chosen, Chosen{19});

  show(20);
  // Entry 8 must stay painted through the drag and the run after it: a missing caption counts as
  // INT_MIN, and nothing can lie further left than that.
  const int before = placeOf("8");
  drag(450, menu.top + 20, 50, menu.top - 50);
  const int lifted = placeOf("8");
  EXPECT_TRUE(menu.showing) << "a drag may end beside the row";
  EXPECT_LT(lifted, before);
  steps(5);
  EXPECT_LT(placeOf("8"), lifted) << "it runs on";
  // This press and release hit an entry, but the row is still running, so they only stop it. The
  // tap on 12 afterwards shows that the next press chooses again.
  point(Kind::pointerDown, 300);
  point(Kind::pointerUp, 300);
  const int stopped = placeOf("8");
  steps(20);
  EXPECT_EQ(placeOf("8"), stopped);
  EXPECT_TRUE(chosen.empty()) << "the press that stops it chooses nothing";
  tap("12");
  steps(20);
  EXPECT_EQ(chosen, Chosen{12});

  show(20);
  drag(300, menu.top + 20, 250, menu.top + 20);
  steps(60);
  EXPECT_TRUE(isPainted("3")) << "it doesn't run on for ever";
  const int slow = placeOf("3");
  // The finger pulls the row by 50 and then rests for 4 steps before it lets go. The row must end
  // exactly those 50 further left, without the run that a quick release gives.
  point(Kind::pointerDown, 300);
  point(Kind::pointerMove, 250);
  steps(4);
  point(Kind::pointerUp, 250);
  steps(20);
  EXPECT_EQ(placeOf("3"), slow - 50 * program.zoom()) << "who has stopped it lets go of a row that stands";
}

TEST_F(MenuTest, ALongPressShowsWhatItWillChoose) {
  using Kind = engine::InputEvent::Kind;
  // Offset 130 lies on entry 2, which is selected after 8 steps while the finger is still down. A
  // move of 1 keeps it; a move of 40 ends over entry 1, and then neither of the two is chosen.
  for (const int moved : {0, 1, 40}) {  // a finger never rests quite still
    show(3);
    const int x = menu.left + 130;
    point(Kind::pointerDown, x);
    steps(8);
    EXPECT_EQ(menu.selected, 2);
    point(Kind::pointerMove, x - moved);
    point(Kind::pointerUp, x - moved);
    steps(20);
    EXPECT_EQ(chosen, moved == 40 ? Chosen{} : Chosen{2}) << moved;
    menu.drop();
  }
}

// A menu whose only command has the talk caption performs it within show() itself, so the result
// is there without a single step and no menu appears.
TEST_F(MenuTest, ATalkAloneNeedsNoChoice) {
  bool talks = false;
  menu.show({std::make_shared<Command>(TextTable::instance().captionTalk, [&] { talks = true; })});
  EXPECT_TRUE(talks);
  EXPECT_FALSE(menu.showing);
}

TEST(TextMarkup, BrokenMarksArePlainText) {
  // Marks are |colour|text, |colour|alignment|text and <seconds>text. One broken part makes the
  // whole line plain: in "|1|x|hi" even the valid colour 1 is left in the text. A number too large
  // for an int counts as broken, and a lone bar must not be read past its end.
  const struct {
    const char *line, *text;
    int colour, countdown;
  } cases[] = {{"|1|xanh", "xanh", 1, 0},
               {"|7|2|giữa", "giữa", 7, 0},
               {"|x|hi", "|x|hi", MarkedLine::NO_COLOUR, 0},
               {"|1|x|hi", "|1|x|hi", MarkedLine::NO_COLOUR, 0},
               {"|99999999999|hi", "|99999999999|hi", MarkedLine::NO_COLOUR, 0},
               {"<90>giây", "giây", MarkedLine::NO_COLOUR, 90},
               {"<a>giây", "<a>giây", MarkedLine::NO_COLOUR, 0},
               {"|", "|", MarkedLine::NO_COLOUR, 0}};
  for (const auto& [line, text, colour, countdown] : cases) {
    const MarkedLine marked = MarkedLine::parse(line);
    EXPECT_EQ(marked.text, text);
    EXPECT_EQ(marked.colour, colour) << line;
    EXPECT_EQ(marked.countdownFrom, countdown) << line;
  }
  EXPECT_EQ(MarkedLine::parse("|7|1|phải").align, MarkedLine::RIGHT);
  EXPECT_TRUE(MarkedLine::parse("--").isRule);
  // Two dashes make a rule only if nothing follows them; a heading between dashes is ordinary
  // text.
  EXPECT_FALSE(MarkedLine::parse("-- mai họp bang --").isRule);
}

TEST_F(WidgetTest, WrappedLinesKeepTheirMarks) {
  // A source line that is broken repeats its marks on the next piece, but they end with that line:
  // the rule, the empty line and the words after it come out without them. More than 5 lines are
  // asked for so that lines[1] isn't among the last four.
  const auto lines = wrapMarked("|7|1|một hai ba bốn năm sáu bảy\n--\nmột\n\nhai", 60);
  ASSERT_GT(lines.size(), 5u);
  EXPECT_TRUE(lines[0].starts_with("|7|1|một"));
  EXPECT_TRUE(lines[1].starts_with("|7|1|"));
  EXPECT_EQ((Lines{lines.end() - 4, lines.end()}), (Lines{"--", "một", "", "hai"}));
}

TEST_F(WidgetTest, AFormStaysOnTheScreenHoweverLongItsMessageIs) {
  // The size counts bytes, and accented letters take more than one in UTF-8, so the text has fewer
  // than 2000 letters, still far more than fits on the screen.
  std::string message;
  while (message.size() < 2000) message += "một dòng dài ";
  // A long text without fields, a long one with two, and many fields with a short one. The form is
  // one shared object, so the counts sent also prove that show() replaces the fields of the round
  // before.
  const struct {
    int fields;
    std::string message, sent;
  } cases[] = {{0, message, "sendInputTexts count=0"},
               {2, message, "sendInputTexts count=2 text=\"a\",\"a\""},
               {12, "Mã", "sendInputTexts count=12"}};
  for (const auto& [fields, text, request] : cases) {
    InputFormScreen& form = InputFormScreen::instance();
    form.show(fields, text);
    for (const auto& field : form.fields) {
      field->setText("a");
      // The fields have to lie between the top of the screen and the button, and the button above
      // the lower edge; otherwise the player could neither fill in nor send the form.
      EXPECT_GE(field->y, 0);
      EXPECT_LE(field->y + field->height, form.center->y);
    }
    EXPECT_LE(form.center->y + form.center->height, canvas.height) << fields;
    steps(1);
    asked();
    tap(form.center->x + 20, form.center->y + 10);
    const Lines lines = asked();
    ASSERT_FALSE(lines.empty()) << fields;
    EXPECT_TRUE(lines[0].starts_with(request)) << lines[0];
  }
}

TEST_F(WidgetTest, ALongMessageIsReadToItsEnd) {
  std::string message;
  for (int i = 0; i < 60; i++) message += "dòng " + std::to_string(i) + "\n";
  message += "hết";
  // The same text goes through the plain message and the dialog with an input field, and each must
  // reach both ends by keys and the last line by dragging too.
  for (const bool withField : {false, true}) {
    if (withField) {
      canvas.inputDlg->show(message, nullptr, InputField::INPUT_ANY);
    } else {
      canvas.startOKDlg(message);
    }
    steps(1);
    EXPECT_TRUE(isPainted("dòng 0"));
    EXPECT_FALSE(isPainted("hết"));
    for (int i = 0; i < 10; i++) press("down");
    steps(30);
    EXPECT_TRUE(isPainted("hết"));
    EXPECT_FALSE(isPainted("dòng 0"));
    for (int i = 0; i < 10; i++) press("up");
    steps(30);
    EXPECT_TRUE(isPainted("dòng 0"));
    for (int i = 0; i < 20; i++) drag(canvas.halfWidth, 150, canvas.halfWidth, 30);
    steps(30);
    EXPECT_TRUE(isPainted("hết"));
  }
  // The loop has left the input dialog scrolled to its end, so seeing the first line here proves
  // that show() goes back to the top.
  canvas.inputDlg->show(message, nullptr, InputField::INPUT_ANY);
  steps(1);
  EXPECT_TRUE(isPainted("dòng 0")) << "the next one begins at its beginning";
}

TEST_F(WidgetTest, ASwipeThatEndsOnAButtonIsNoPress) {
  bool confirmed = false;
  canvas.startYesNoDlg("Giao dịch?", [&] { confirmed = true; });
  steps(1);
  const int x = canvas.msgDlg->left->x + 10, y = canvas.msgDlg->left->y + 10;
  // The pointer goes down 60 above the button and is released on it. Only a press that also begins
  // on the button may confirm the trade.
  drag(x, y - 60, x, y);
  EXPECT_FALSE(confirmed);
  tap(x, y);
  EXPECT_TRUE(confirmed);
}

// The text is shown over a screen other than the world, which has to paint it and pass it the key
// that closes it as well.
TEST_F(WidgetTest, AClosedTextIsGoneOutsideTheWorldToo) {
  canvas.currentScreen = &SpaceTravelScreen::instance();
  ServerText::instance().show("thông báo", -1);
  steps(1);
  EXPECT_TRUE(isPainted("thông báo"));
  press("return");
  steps(1);
  EXPECT_FALSE(isPainted("thông báo"));
}

TEST_F(WidgetTest, TheBarForgetsAQuestionHoweverItCloses) {
  ChatTextField& bar = ChatTextField::instance();
  Lines answers;
  const auto ask = [&] {
    // The question takes digits only and at most 2 of them, so a typed "427" is answered as "42".
    // The bar has already closed when the callback runs.
    bar.ask({"Bao nhiêu?", "VD: 3", InputField::INPUT_NUMERIC, 2}, [&](const std::string& text) {
      answers.push_back(text);
      EXPECT_FALSE(bar.isShown);
    });
  };
  // Confirming an empty field, the close button, a direct close() and a real answer. After each,
  // the bar opens for ordinary chat: the eight letters fit despite the old limit of 2, and
  // confirming them must not call the callback again.
  const std::function<void()> closings[] = {
      [&] { bar.okCommand->perform(); },
      [&] { bar.closeCommand->perform(); },
      [&] { bar.close(); },
      [&] {
        type("427");
        bar.okCommand->perform();
      },
  };
  for (const auto& close : closings) {
    ask();
    close();
    bar.open();
    bar.field.setText("xin chào");
    EXPECT_EQ(bar.field.getText(), "xin chào");
    bar.okCommand->perform();
  }
  EXPECT_EQ(answers, Lines{"42"});
  const Lines lines = asked();  // further ones follow later
  ASSERT_FALSE(lines.empty());
  EXPECT_EQ(lines[0], "chat text=\"xin chào\"");
}

TEST_F(WidgetTest, TheBarIsEditedByKeysAndItsButton) {
  const TextTable& texts = TextTable::instance();
  ChatTextField& bar = ChatTextField::instance();
  bar.open();
  type("abcd");
  // From "abcd" the caret goes back to 2, backspace takes the b, and right moves the caret from 1
  // to 2 in "acd". The arrows belong to the field, so the character must not walk.
  for (const char* key : {"left", "left", "backspace", "right"}) press(key);
  EXPECT_EQ(bar.field.getText(), "acd");
  EXPECT_EQ(bar.field.getCaret(), 2);
  const OwnChar& own = Char::getOwnChar();
  EXPECT_EQ(own.state, CharState::Stand) << "who writes stands still";
  EXPECT_TRUE(isPainted(texts.captionOk));
  // With the caret at 2 the button takes the c, then the a, and leaves "d" behind the caret. That
  // is why right is needed before backspace can empty the field, whose button then says close.
  for (const char* text : {"ad", "d"}) {
    tap(texts.captionDelete);
    steps(1);
    EXPECT_EQ(bar.field.getText(), text);
  }
  press("right");
  press("backspace");
  steps(1);
  tap(texts.captionClose);
  EXPECT_FALSE(bar.isShown);

  bar.ask({"Ký hiệu", "VD: A", InputField::INPUT_ALNUM, 3}, [](const std::string&) {});
  steps(1);
  EXPECT_TRUE(isPainted("VD: A"));
  // The space and the question mark are refused without using up the limit of 3; a, b and c fill
  // it and the d is left out.
  type("a b?cd");
  EXPECT_EQ(bar.field.getText(), "abc");
}

// Only the first line goes out at once. The others wait in the order they were typed and are sent
// within the 120 steps, so quick typing loses nothing.
TEST_F(WidgetTest, QuickLinesAllArriveOneEachSecond) {
  for (const char* text : {"ừ", "đi", "k biết"}) {
    press("r");
    type(text);
    press("return");
  }
  EXPECT_EQ(asked(), Lines{"chat text=\"ừ\""});
  EXPECT_FALSE(ChatTextField::instance().isShown);
  steps(120);
  EXPECT_EQ(asked(), (Lines{"chat text=\"đi\"", "chat text=\"k biết\""}));
}

TEST_F(WidgetTest, AWordOfTheAutomationIsNotSaidAloud) {
  // The bar closes as after any sent line, but the word is used up in the client and makes no
  // request.
  ChatTextField::instance().open();
  type("Pause");
  press("return");
  EXPECT_FALSE(ChatTextField::instance().isShown);
  EXPECT_EQ(asked(), Lines{});
}

TEST_F(WidgetTest, ALetterOverAMessageIsNoShortcut) {
  // The x must not reach the shortcuts while a message is open; the same key after endDlg() proves
  // that it would have opened the menu.
  canvas.startOKDlg("Xin chào");
  press("x");
  EXPECT_FALSE(canvas.menu->showing);
  canvas.endDlg();
  press("x");
  EXPECT_TRUE(canvas.menu->showing);
}

TEST_F(WidgetTest, ATalkIsReadBeforeAPanelThatComesBehindIt) {
  // The panel comes while the talk is open, and the talk must still be painted 30 steps later. The
  // return that closes it must leave the panel shown.
  NpcTalk::instance().show("Chào con", nullptr);
  PanelScreen::instance().showForServer(PanelScreen::TYPE_ACCOUNT);
  steps(30);
  EXPECT_TRUE(isPainted("Chào con"));
  press("return");
  steps(30);
  EXPECT_FALSE(isPainted("Chào con"));
  EXPECT_TRUE(PanelScreen::instance().isShown);
}

TEST_F(WidgetTest, AMenuHasNoQuestionOfAnother) {
  // Showing a menu drops a question that was already there, so whoever wants both has to show the
  // menu first and then the question, as the test of the long question does.
  MenuQuestion::instance().show("Con muốn gì?", 1000, nullptr);
  canvas.menu->show({std::make_shared<Command>("Đóng", nullptr)});
  EXPECT_FALSE(MenuQuestion::instance().box());
}

TEST_F(WidgetTest, TheTickerStaysInThePictureAndBetweenPanels) {
  InfoTicker& ticker = InfoTicker::info();
  const PanelScreen& panel = PanelScreen::instance();
  OwnChar& own = Char::getOwnChar();
  for (const bool withPanels : {false, true}) {
    if (withPanels) PanelScreen::instance().open(PanelScreen::TYPE_BOX);
    if (withPanels) PanelScreen::instance().show();
    steps(30);
    // Without panels the bubble may use the whole width; with both open it has to fit between the
    // right edge of the first and the left edge of the second.
    const int left = withPanels ? panel.frameX + panel.frameWidth : 0;
    const int right = withPanels ? PanelScreen::second()->frameX : canvas.width;
    for (const int x : {10, canvas.width - 10}) {
      SCOPED_TRACE(x);
      // Puts the character 10 from the left and then 10 from the right edge of the picture, where
      // a bubble centred on it would stick out.
      own.x = Camera::instance().x + x;
      ticker.bubble.clear();
      ticker.addInfo("Hãy vào làng");
      // Only the ticker and the tick counter advance here, not the whole program.
      for (int i = 0; i < 40; i++) ticker.update(), canvas.gameTick++;
      EXPECT_GE(ticker.x + ticker.bubble.boxX, left);
      EXPECT_LE(ticker.x + ticker.bubble.boxX + ticker.bubble.boxWidth, right);
    }
  }
}

TEST_F(MenuTest, ALongQuestionIsReadToItsEnd) {
  std::string text = "first";
  for (int i = 0; i < 28; i++) text += "\nline " + std::to_string(i);
  menu.show(commands(2));
  MenuQuestion::instance().show(text + "\nlast", 100'000, nullptr);
  const ChatPopupPtr box = MenuQuestion::instance().box();
  steps(30);
  EXPECT_FALSE(isPainted("last"));
  const int x = canvas.halfWidth, bottom = box->y + box->height - 10;
  for (int i = 0; i < 2; i++) drag(x, bottom, x, 5);
  EXPECT_TRUE(isPainted("last"));
  // The release is beside box and menu, where a tap would close an open menu. As the end of a drag
  // it must not do so.
  drag(x, bottom, 5, 5);  // beside the box
  steps(20);
  EXPECT_TRUE(menu.showing);
}

TEST_F(WidgetTest, ALongPageIsReadToItsEnd) {
  std::string page;
  for (int i = 0; i < 600; i++) page += "word ";
  NpcTalk::instance().show(page + "last.", nullptr);
  // Wrapping puts "last." behind other words on its line, so the end of each painted text is
  // compared instead of the whole.
  const auto end = [] {
    return std::ranges::any_of(engine::paintedTexts(),
                               [](const auto& place) { return place.text.ends_with("last."); });
  };
  steps(30);
  EXPECT_FALSE(end());
  const ChatPopupPtr box = NpcTalk::instance().box();
  for (int i = 0; i < 10; i++)
    drag(canvas.halfWidth, box->y + box->height - 10, canvas.halfWidth, box->y + 5);
  EXPECT_TRUE(end());
  // Ten drags reach the end of the page, and none of them may be taken for the tap that closes the
  // talk.
  EXPECT_TRUE(NpcTalk::instance().isOpen());
}

TEST_F(WidgetTest, TheTickerSpeaksAgainAfterATalkThatEndedAtOnce) {
  constexpr int tutor = 5;
  const auto npc = std::make_shared<NpcChar>(-1, 0, 0, 0, 0, 0);
  npc->charId = tutor;
  InfoTicker& ticker = InfoTicker::info();
  // Tells whether a new text becomes the current one within 30 updates, and clears the bubble
  // afterwards so that the second call can't find the text of the first.
  const auto speaksAgain = [&] {
    ticker.addInfo("tin mới");
    for (int i = 0; i < 30; i++) ticker.update();
    const bool isShown = ticker.bubble.current && ticker.bubble.current->text == "tin mới";
    ticker.bubble.clear();
    return isShown;
  };
  ticker.bubble.clear();
  NpcTalk::instance().show("Chào con", npc);
  // This one update lets the ticker notice the talk before it is dropped. It must not go on
  // waiting for a talk that is over, and the same holds for a menu question.
  ticker.update();
  NpcTalk::instance().drop();
  EXPECT_TRUE(speaksAgain());
  MenuQuestion::instance().show("Con muốn gì?", 1000, npc);
  ticker.update();
  MenuQuestion::instance().drop();
  EXPECT_TRUE(speaksAgain());
}

TEST_F(WidgetTest, TripWithoutDurationArrivesOnce) {
  SpaceTravelScreen::instance().start(0, SpaceTravelScreen::SPACE);
  // A duration of 0 is over from the start, and 20 steps give the request time to come twice;
  // exactly one is allowed.
  steps(20);
  EXPECT_EQ(asked(), Lines{"transportNow"});
}

TEST_F(WidgetTest, AButtonIsAsWideAsItLooks) {
  constexpr int justInside = 73;
  bool said = false;
  canvas.startYesNoDlg("Có chứ?", [&] { said = true; });
  steps(5);
  const Command& yes = *canvas.msgDlg->left;
  tap(yes.x + justInside, yes.y + 10);
  EXPECT_TRUE(said);
}

TEST_F(WidgetTest, BubbleForgetsTheOldestLines) {
  SpeechBubble bubble;
  for (int i = 0; i < 30; i++) bubble.addLine(std::to_string(i));
  // The queue is bounded: of 30 lines at most 11 remain, and the ones dropped are old, as the
  // newest still stands at the back.
  EXPECT_LE(bubble.queue.size(), 11u);
  EXPECT_EQ(bubble.queue.back()->text, "29");
}

TEST_F(WidgetTest, WhatIsSaidStandsLongEnoughToBeRead) {
  const std::string line(56, 'a'), longLine(100, 'b');
  SpeechBubble bubble;
  // Counts the updates until the current line changes or nothing is left. It has no limit of its
  // own, so a bubble that never moved on would keep it running for ever.
  const auto framesOf = [&] {
    const auto shown = bubble.current;
    for (int frames = 1;; frames++) {
      bubble.update();
      if (bubble.queue.empty() || bubble.current != shown) return frames;
    }
  };
  bubble.addLine(line);
  EXPECT_EQ(framesOf(), 218);
  bubble.addLine("a");
  EXPECT_EQ(framesOf(), 150);
  // Of five lines the first has four behind it and gets only 70 updates. The second has three
  // behind it and already gets the full 218 of a line of 56 letters.
  for (int i = 0; i < 5; i++) bubble.addLine(line);
  EXPECT_EQ(framesOf(), 70) << "four more wait";
  EXPECT_EQ(framesOf(), 218);

  bubble.clear();
  bubble.addLine(longLine);
  bubble.hold();  // somebody talks
  EXPECT_EQ(framesOf(), 350);
}

TEST_F(WidgetTest, TickerShowsTheFirstTextAfterItWasCleared) {
  InfoTicker& ticker = InfoTicker::info();
  ticker.addInfo(std::string(200, 'a'));
  // Leaves the long line in the middle of its run. What it has used up by then must not count
  // against the "b", which would otherwise be gone after one update.
  for (int i = 0; i < 150; i++) ticker.update();
  ticker.bubble.clear();
  ticker.addInfo("b");
  ticker.update();
  EXPECT_FALSE(ticker.bubble.queue.empty());
}

TEST_F(WidgetTest, ReplyGoesToWhoeverIsShown) {
  InfoTicker& ticker = InfoTicker::chat();
  // Two people write; the first is still shown after 30 steps, so the reply has to go to 71
  // although 72 wrote last.
  for (const int charId : {71, 72}) {
    const auto sender = std::make_shared<Char>();
    sender->charId = charId;
    ticker.addPrivate("hi " + std::to_string(charId), sender, false);
  }
  steps(30);
  ASSERT_TRUE(ticker.replyCommand);
  tap(ticker.replyCommand->x + 20, ticker.replyCommand->y + 10);
  steps(2);
  ASSERT_TRUE(ChatTextField::instance().isShown);
  asked();
  ChatTextField::instance().field.setText("yes");
  ChatTextField::instance().okCommand->perform();
  EXPECT_EQ(asked(), Lines{"chatPlayer charId=71 text=\"yes\""});

  // The own line comes back; under it the player writes on to the same one.
  ticker.bubble.clear();
  const auto own = std::make_shared<Char>();
  own->charId = Char::getOwnChar().charId;
  ticker.addPrivate("yes", own, false);
  ticker.replyCommand->perform();
  ChatTextField::instance().field.setText("more");
  ChatTextField::instance().okCommand->perform();
  EXPECT_EQ(asked(), Lines{"chatPlayer charId=71 text=\"more\""});

  // Sender and player get the same new id, so the line shown is still the player's own. The
  // partner 71 belonged to the former character, and the button has nobody to write to.
  own->charId = ++Char::getOwnChar().charId;  // another character of the account
  ticker.replyCommand->perform();
  EXPECT_FALSE(ChatTextField::instance().isShown);
}

TEST_F(WidgetTest, TheOwnWordsMakeWayForTheAnswer) {
  InfoTicker& ticker = InfoTicker::chat();
  const auto friendly = std::make_shared<Char>(), own = std::make_shared<Char>();
  own->charId = Char::getOwnChar().charId = 5;
  ticker.addPrivate("hi", own, false);
  steps(30);
  EXPECT_TRUE(isPainted("hi")) << "they stay as long as nobody answers";
  // The first answer takes the place of the own line at once, but the second must wait: after 30
  // steps "yes" is still there and not yet "no".
  for (const char* answer : {"yes", "no"}) ticker.addPrivate(answer, friendly, false);
  steps(30);
  EXPECT_TRUE(isPainted("yes")) << "each of another's words has its time";
}

TEST_F(WidgetTest, TheLinesOfOnePersonFollowAsFastAsTheyCanBeRead) {
  constexpr int untilRead = 150, untilOver = 400;
  InfoTicker& ticker = InfoTicker::chat();
  const auto mai = std::make_shared<Char>(), lan = std::make_shared<Char>();
  mai->charId = 6;
  lan->charId = 7;
  for (const char* line : {"một", "hai", "ba"}) ticker.addPrivate(line, mai, false);
  ticker.addPrivate("bán đậu", lan, false);
  // Two lines of 150 steps each are over at 300, so at 330 the third is shown. The next line is by
  // somebody else, so this one stays for 400 steps and not for 150.
  steps(2 * untilRead + 30);
  EXPECT_TRUE(isPainted("ba"));
  steps(untilRead);
  EXPECT_TRUE(isPainted("ba")) << "\"Chat\" answers whoever is shown";
  steps(untilOver - untilRead);
  EXPECT_TRUE(isPainted("bán đậu"));
  steps(untilRead);
  ticker.addPrivate("rẻ lắm", lan, false);
  steps(2);
  EXPECT_TRUE(isPainted("rẻ lắm")) << "the one before has been read";

  // Twenty lines of a stranger wait before the friend's two and twenty more come after them; the
  // friend's must still be next. Their first then gives way to their second after its reading
  // time.
  for (int i = 0; i < 20; i++) ticker.addPrivate("bán đậu", lan, false);
  KnownPeople::instance().ids = {mai->charId};
  ticker.addPrivate("đi câu", mai, false);
  ticker.addPrivate("không", mai, false);
  for (int i = 0; i < 20; i++) ticker.addPrivate("bán đậu", lan, false);
  steps(untilOver + untilRead / 2);
  EXPECT_TRUE(isPainted("đi câu")) << "a friend needn't wait for strangers, nor hurry";
  steps(untilRead);
  EXPECT_TRUE(isPainted("không"));

  ticker.bubble.clear();
  // At 500 letters the line must outlast 550 steps, more than a short one is shown even when
  // somebody else's line comes next.
  ticker.addPrivate(std::string(499, 'a') + "b", mai, false);
  steps(untilOver + untilRead);
  EXPECT_FALSE(ticker.bubble.queue.empty()) << "a long line takes longer";
}

TEST_F(WidgetTest, APrivateMessageWaitsWhileItIsCovered) {
  InfoTicker& ticker = InfoTicker::chat();
  ticker.addPrivate("hi", std::make_shared<Char>(), false);
  const SpeechLine& line = *ticker.bubble.current;
  const auto secondsPass = [&] {
    for (int i = 0; i < 100; i++) {
      // With barTick set back before each update, 100 updates are enough to end a short line, as
      // the second call shows. Under the open panel the same 100 must not take anything from its
      // bar.
      if (ticker.bubble.current) ticker.bubble.current->barTick = 0;
      ticker.update();
    }
  };
  PanelScreen::instance().isShown = true;
  secondsPass();
  ASSERT_TRUE(ticker.bubble.current);
  EXPECT_EQ(line.barValue, line.barMax);
  PanelScreen::instance().isShown = false;
  secondsPass();
  EXPECT_FALSE(ticker.bubble.current);
}

TEST_F(WidgetTest, KeysBelongToTheGameOnceTheBarIsClosed) {
  ChatTextField& bar = ChatTextField::instance();
  bar.open();
  steps(2);
  // The letter makes the client count as one with a keyboard. Closing the bar has to end that even
  // if the tick counter runs over to 0 meanwhile, and the r must open the bar without being
  // written into it.
  press("a");
  EXPECT_TRUE(InputField::withKeyboard());
  bar.close();
  canvas.gameTick = 9995;  // it starts again at 0
  steps(20);
  EXPECT_FALSE(InputField::withKeyboard());
  press("r");
  EXPECT_TRUE(bar.isShown);
  EXPECT_EQ(bar.field.getText(), "");
}

TEST_F(WidgetTest, ClanBoardReplacesMovesAndDropsEntries) {
  const auto insert = [](int id, int position, bool toFront = false) {
    auto message = std::make_shared<ClanMessage>();
    message->id = id;
    ClanMessage::insert(message, position, toFront);
  };
  const auto ids = [] {
    std::vector<int> list;
    for (const auto& message : ClanMessage::shared().board) list.push_back(message->id);
    return list;
  };
  // Position -1 appends and 0 puts in front. An id that is already on the board is replaced where
  // it stands, whatever position is given, unless toFront moves it to the front.
  for (const int id : {1, 2, 3}) insert(id, -1);
  insert(4, 0);
  EXPECT_EQ(ids(), (std::vector{4, 1, 2, 3}));
  insert(2, 0);
  EXPECT_EQ(ids(), (std::vector{4, 1, 2, 3}));
  insert(3, 0, true);
  EXPECT_EQ(ids(), (std::vector{3, 4, 1, 2}));
  // Thirty new entries on top of the four would make 34; the board keeps 20 of them, with the
  // newest in front.
  for (int id = 10; id < 40; id++) insert(id, 0);
  EXPECT_EQ(ids().size(), 20u);
  EXPECT_EQ(ids().front(), 39);
}
