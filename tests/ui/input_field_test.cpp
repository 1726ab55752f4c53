/*
 * Drives input fields by engine events, as a desktop keyboard, an input method, a phone's keypad
 * and a finger would. Small builders make the events, and send plays them frame by frame into the
 * field of the shared input dialog; other tests tap the login form, where two fields compete for
 * the input. Results are read from the field, from what is painted, and from whether the system's
 * text input or the phone's keyboard is on. The phone fixtures run the same client in its phone
 * form at several sizes.
 */
#include "ui/input_field.h"

#include <SDL2/SDL.h>

#include <algorithm>

#include "engine/platform.h"
#include "graphics/canvas.h"
#include "login/login_screen.h"
#include "support/client_test.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/input_dialog.h"
#include "ui/message_dialog.h"

namespace {
using Kind = engine::InputEvent::Kind;

// Pasted and composed texts are built here too; they differ in kind alone.
engine::InputEvent typed(const std::string& text, Kind kind = Kind::text) {
  engine::InputEvent event{kind};
  event.text = text;
  return event;
}

// Without a text of its own the event writes nothing, even when the key is named after a letter.
engine::InputEvent key(const std::string& name, bool repeated = false) {
  engine::InputEvent event{Kind::keyDown};
  event.key = name;
  event.repeated = repeated;
  return event;
}

// Key and text in one event, as when no input method is at work.
engine::InputEvent writes(const std::string& name, const std::string& text) {
  engine::InputEvent event = key(name);
  event.text = text;
  return event;
}

engine::InputEvent composes(const std::string& word) { return typed(word, Kind::composing); }

class InputFieldTest : public ClientTest {
 protected:
  InputFieldTest() {
    canvas.inputDlg->show("Tên", std::make_shared<Command>("OK", [] {}), InputField::INPUT_ANY);
    steps(2);
  }

  // One frame for one event, and a further step before the next; events of a single frame are
  // tested apart.
  void send(const std::vector<engine::InputEvent>& events) {
    for (const auto& event : events) {
      engine::stepProgram(program, 0, {event});
      steps(1);
    }
  }

  // Belongs to the dialog, which show uses again, so the reference holds when a test opens the
  // dialog anew.
  InputField& field = canvas.inputDlg->textField;
};
class PhoneFieldTest : public ClientTest {
 protected:
  explicit PhoneFieldTest(int width = 1280, int height = 720) : ClientTest(width, height, true) {}
};
class KeyboardTest : public PhoneFieldTest, public testing::WithParamInterface<std::pair<int, int>> {
 protected:
  KeyboardTest() : PhoneFieldTest(GetParam().first, GetParam().second) {}
};
// Once wide and once high, since the room above the keyboard depends on the height.
INSTANTIATE_TEST_SUITE_P(Sizes, KeyboardTest, testing::Values(std::pair(1280, 720), std::pair(720, 1600)));
}  // namespace

// The caret counts characters, not bytes: in the first case it ends at 7 behind seven letters and
// signs, though some take several bytes. Keys at an end or in an empty field do nothing. A pasted
// line break of two characters becomes one space, and so does a tab. A combining mark joins its
// letter where a joined form exists and is dropped where there is none, as with the t.
TEST_F(InputFieldTest, EditsByCharactersAsOnADesktop) {
  const struct {
    std::vector<engine::InputEvent> events;
    const char* text;
    int caret;
  } cases[] = {
      {{key("h"), typed("H"), key("à", false), typed("à Nội"), typed("?")}, "Hà Nội?", 7},
      {{typed("abcd"), key("left"), key("left"), key("backspace")}, "acd", 1},
      {{typed("ường"), key("backspace"), key("backspace", true), key("backspace", true)}, "ư", 1},
      {{typed("abcd"), key("left"), key("left", true), key("left", true), key("right", true)}, "abcd", 2},
      {{typed("Đậu"), key("home"), key("delete"), typed("Đ"), key("end"), typed("!")}, "Đậu!", 4},
      {{key("backspace"), key("left"), key("delete"), typed("a"), key("delete")}, "a", 1},
      {{typed("x"), typed("một\r\nhai\tba", Kind::paste)}, "xmột hai ba", 11},
      {{writes("a", "A"), writes("", "1"), key("shift"), writes("space", " ")}, "A1 ", 3},
      {{typed("Nươ\u0301c Ê\u0301 t\u0303")}, "Nước Ế t", 8},
      {{composes("ch"), composes("chào"), typed("chào "), composes("tẽt"), typed("text")}, "chào text", 9},
      {{typed("a b"), key("left"), composes("và"), key("shift"), composes("vàng")}, "a vàngb", 6},
      {{composes("tie"), key("backspace"), key("backspace"), composes("êng")}, "têng", 4},
      {{composes("a"), composes(""), key("backspace"), composes("b"), writes("1", "1")}, "b1", 2},
  };
  // In the cases with composes, a new composition replaces the one before it, and typed text
  // replaces it for good. With the caret at 2 in "a b", four composed letters leave it at 6. A
  // backspace ends the composition: "tie" shrinks to "t", and "êng" is then added instead of
  // replacing it.
  for (const auto& [events, text, caret] : cases) {
    field.clear();
    send(events);
    EXPECT_EQ(field.getText(), text);
    EXPECT_EQ(field.getCaret(), caret) << text;
  }
}

TEST_F(InputFieldTest, SeveralKeysOfOneMomentAllCount) {
  // All in one frame: "tieng" loses three letters, and "êng" follows the "ti" that is left.
  // Keeping one key per frame would lose some of them.
  engine::stepProgram(program, 0,
                      {typed("tieng"), key("backspace"), key("backspace"), key("backspace"), typed("êng")});
  EXPECT_EQ(field.getText(), "tiêng");
}

TEST_F(InputFieldTest, AComposedWordStaysWhereItWasWritten) {
  TextTable::instance().load(0);
  const TextTable& texts = TextTable::instance();
  std::string confirmed;
  canvas.inputDlg->show("Tên", std::make_shared<Command>("OK", [&] { confirmed = field.getText(); }),
                        InputField::INPUT_ANY);
  steps(1);
  // Nothing ends this composition but the tap, which must leave the word in the text and put the
  // caret before it.
  send({composes("ơn")});
  tap(canvas.inputDlg->textField.x + 5, canvas.inputDlg->textField.y + 5);  // before it
  send({composes("S")});
  EXPECT_TRUE(isPainted("Sơn"));
  // The S is still being composed here, so confirming has to count it in.
  tap("OK");
  EXPECT_EQ(confirmed, "Sơn");
  canvas.endDlg();

  LoginScreen& form = LoginScreen::instance();
  form.switchToMe();
  steps(2);
  tap(texts.accountCaption);
  EXPECT_FALSE(SDL_IsTextInputActive()) << "an account is no word";
  // Composed text must reach the account field as well, even with the system's text input off.
  send({writes("a", "a"), composes("vn")});
  tap(texts.passwordCaption);
  send({writes("m", "m")});
  EXPECT_EQ(form.typedAccount(), "avn");
  EXPECT_TRUE(isPainted("*"));
}

TEST_F(InputFieldTest, AnInputMethodHasTheKeysOnlyWhereWordsAreWritten) {
  // Numbers, passwords and codes need the plain keys, which an input method would hold back to
  // form words.
  const std::pair<InputField::Mode, bool> modes[] = {{InputField::INPUT_ANY, true},
                                                     {InputField::INPUT_NUMERIC, false},
                                                     {InputField::INPUT_PASSWORD, false},
                                                     {InputField::INPUT_CODE, false}};
  for (const auto& [mode, isOn] : modes) {
    canvas.inputDlg->show("Tên", nullptr, mode);
    steps(1);
    EXPECT_EQ(SDL_IsTextInputActive(), isOn) << mode;
    canvas.endDlg();
    steps(2);
    EXPECT_FALSE(SDL_IsTextInputActive());
  }
}

TEST_F(InputFieldTest, OnlyFieldTakesTextAfterAClickElsewhere) {
  // A place outside the field, which must not take the input away from it.
  tap(20, 20);
  send({typed("Đậu!")});
  EXPECT_EQ(field.getText(), "Đậu!");
  canvas.inputDlg->right->perform();  // deletes
  EXPECT_EQ(field.getText(), "Đậu");
}

TEST_F(InputFieldTest, KeepsToItsModeAndLength) {
  canvas.inputDlg->show("Mật khẩu", nullptr, InputField::INPUT_PASSWORD);
  steps(1);
  // The two marked vowels and the space are refused, which leaves seven characters and so seven
  // stars.
  send({typed("Mật khẩu 1!")});
  EXPECT_EQ(field.getText(), "Mtkhu1!");
  EXPECT_FALSE(isPainted("Mtkhu1!"));
  EXPECT_TRUE(isPainted("*******"));

  field.clear();
  send({typed("Ab$1!x", Kind::paste)});
  EXPECT_EQ(field.getText(), "Ab$1!x");

  field.setMode(InputField::INPUT_ANY);
  field.clear();
  field.maxLength = 5;
  // The limit counts characters: these five letters take more than five bytes.
  send({typed("đường dài", Kind::paste)});
  EXPECT_EQ(field.getText(), "đường");

  // After setMode and clear the limit of 5 is gone, and 200 of the 300 letters get in.
  field.setMode(InputField::INPUT_ANY);
  field.clear();
  send({typed(std::string(300, 'a'), Kind::paste)});
  EXPECT_EQ(field.getText(), std::string(200, 'a'));
}

TEST_F(InputFieldTest, TheButtonsBelowDeleteConfirmAndClose) {
  TextTable::instance().load(0);
  const TextTable& texts = TextTable::instance();
  std::string confirmed;
  const auto ask = [&] {
    const auto ok = std::make_shared<Command>("OK", [&] { confirmed = field.getText(); });
    canvas.inputDlg->show("Tên", ok, InputField::INPUT_ANY);
    steps(1);
    // The dialog is the same object as before, so the text of the last question must be gone.
    EXPECT_EQ(field.getText(), "");
    send({typed("ab")});
  };
  ask();
  tap(texts.captionDelete);
  tap("OK");
  EXPECT_EQ(confirmed, "a");
  ask();
  tap(texts.captionClose);
  EXPECT_EQ(canvas.currentDialog, nullptr);
}

TEST_F(InputFieldTest, ATapChoosesTheFieldThatIsWrittenIn) {
  TextTable::instance().load(0);
  const TextTable& texts = TextTable::instance();
  canvas.endDlg();
  LoginScreen& form = LoginScreen::instance();
  form.switchToMe();
  steps(2);
  // In the first round the empty fields show their captions, in the second what was typed, and
  // that is what gets tapped. The second tap puts the caret between the two letters, so "an" goes
  // in there and makes "aann", not "anan".
  for (int round = 0; round < 2; round++) {
    round == 0 ? tap(texts.accountCaption) : tap("an");
    type("an");
    steps(2);
    round == 0 ? tap(texts.passwordCaption) : tap("**");
    type("x1");
    steps(2);
  }
  EXPECT_EQ(form.typedAccount(), "aann");
  EXPECT_TRUE(isPainted("****"));
  const auto account = std::ranges::find(engine::paintedTexts(), "aann", &engine::TextPlace::text);
  ASSERT_NE(account, engine::paintedTexts().end());
  // Painted places are in pixels of the window while tap takes canvas units, hence the division by
  // the zoom.
  tap(account->x / program.zoom() + 145, account->y / program.zoom() + 5);  // the cross at its end
  type("b");
  EXPECT_EQ(form.typedAccount(), "b");
}

TEST_F(InputFieldTest, LongTextFollowsTheCaretAndClicksPlaceIt) {
  std::string text;
  // Eight characters a time, 320 in all, far more than the field can show.
  for (int i = 0; i < 40; i++) text += "chữ dài ";
  field.setText(text);
  // The caret is at the end after setText, so the left edge shows a late part of the text. After
  // the home key the same tap lands at the beginning.
  tap(field.x + 8, field.y + 8);
  const int clicked = field.getCaret();
  EXPECT_GT(clicked, 100);
  EXPECT_LT(clicked, 320);
  send({key("home")});
  tap(field.x + 8, field.y + 8);
  EXPECT_LE(field.getCaret(), 1);
  drag(field.x + 40, field.y + 8, field.x + field.width - 10, field.y + 8);
  EXPECT_EQ(field.getText(), text) << "the mouse has marked some of it";
  EXPECT_TRUE(field.isFocused);
  tap(field.x + field.width - 10, field.y + 8);  // the cross at its end
  EXPECT_EQ(field.getText(), "");
  EXPECT_TRUE(field.isFocused);
}

TEST_F(InputFieldTest, DigitKeysOfAPhoneEnterLettersAndTones) {
  InputField::shared().hasQwertyKeyboard = false;
  // Without a step in between, the same key goes on to its next letter: 4 twice is h, 2 three
  // times is c.
  for (const int digit : {'4', '4', '2', '2', '2'}) field.tapKeypad(digit);  // h, then c
  EXPECT_EQ(field.getText(), "hc");
  steps(100);
  field.tapKeypad('2');
  EXPECT_EQ(field.getText(), "hca") << "after a while the same key begins the next letter";
  field.setText("ma");
  // The number 0, not the character '0'. The caret is behind the vowel, and three presses take it
  // through the tones to the falling one.
  field.tapKeypad(0);  // finds the vowel
  field.tapKeypad(0);
  field.tapKeypad(0);
  EXPECT_EQ(field.getText(), "mà");
}

TEST_P(KeyboardTest, KeyboardLiftsTheScreenUntilTheFieldIsSeenAndGoesWithIt) {
  InputDialog& dialog = *canvas.inputDlg;
  InputField& field = dialog.textField;
  dialog.show("Tên", std::make_shared<Command>("OK", [] {}), InputField::INPUT_ANY);
  // One field near the top, which must not be pushed out of sight, and one near the bottom. At a
  // height of 720 the second starts at y 660 and has to end above 396, so the screen must rise by
  // more than 264 and the field's height.
  for (const int y : {20, canvas.height - 60}) {
    field.y = y;
    field.focus();
    steps(20);
    const int seenY = y - Canvas::shared().keyboardOffsetY;
    EXPECT_GE(seenY, 0);
    EXPECT_LT(seenY + field.height, canvas.height * 55 / 100);
  }
  canvas.endDlg();
  steps(3);
  EXPECT_FALSE(engine::phone().keyboardVisible);
  EXPECT_EQ(Canvas::shared().keyboardOffsetY, 0);
}

TEST_F(PhoneFieldTest, AMessageTakesThePlaceOfTheKeyboard) {
  const std::function<void()> messages[] = {
      [&] { canvas.startOKDlg("Xin chào"); },
      [&] { canvas.startOKDlgImage("Xin chào", Image::createBlank(5, 5)); }};
  for (const auto& show : messages) {
    canvas.inputDlg->show("Tên", nullptr, InputField::INPUT_ANY);
    canvas.inputDlg->textField.focus();
    steps(1);
    EXPECT_TRUE(engine::phone().keyboardVisible);
    show();
    steps(2);
    EXPECT_FALSE(engine::phone().keyboardVisible);
    EXPECT_TRUE(isPainted("Xin chào"));
    // Tells the two cases apart by address, which works because the loop takes its element by
    // reference. The message without a picture must have none.
    EXPECT_EQ(canvas.msgDlg->image != nullptr, &show == &messages[1]);
  }
}
