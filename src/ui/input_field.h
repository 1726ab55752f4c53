#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "graphics/image.h"

class Canvas;
namespace engine {
struct InputEvent;
}

// A one-line text box. Its owner hands it keys, updates it and paints it. Positions count characters.
class InputField {
 public:
  enum Mode {
    INPUT_ANY,       // words, with the player's input method
    INPUT_NUMERIC,   // a number pad on phones
    INPUT_PASSWORD,  // hidden; visible ASCII
    INPUT_ALNUM,
    INPUT_CODE  // an account; without the input method, which would change it
  };

  struct Shared {
    bool hasQwertyKeyboard = true;  // off: digit keys enter letters by repeated presses
    int lastKey = -1;               // the digit key whose letter can still change, -1 for none
    int caseMode = 0;               // of those letters: "abc", "Abc", "ABC", "123"
    ImagePtr skinImage;
    std::weak_ptr<InputField*> withKeyboard;
    bool keyboardUsed = false;  // a field has taken it since the last update of the client
  };
  static Shared& shared();

  // The field that gets the keys: one that is on the screen and has the focus. Null: the game gets them.
  static InputField* withKeyboard();
  static void releaseKeyboard();   // once per update of the client, from a field that is no longer shown
  static void withholdKeyboard();  // until then, from all fields that are updated from now on: they lie lower
  // False for an event that is not meant for that field.
  static bool takeInput(const engine::InputEvent& event);
  static void callInputMethod();  // on or off, as that field needs it; once per step, for the shown client
  static void endWordOfClient();

  InputField();
  InputField(const InputField&) = delete;
  InputField& operator=(const InputField&) = delete;

  ~InputField() { endWord(); }

  void type(const std::string& text);   // each character as the mode allows
  void paste(const std::string& text);  // on one line, 200 characters at most
  void tapKeypad(int key);              // of a phone: '0' to '9', '*', '#', or 0 for the tone key
  void update();
  void paint(Canvas& g);

  std::string getText() const;
  void setText(const std::string& text);
  void clear() { setText(""); }
  void deleteByButton();  // before the caret; the last letter when nothing stands there

  void setMode(int mode);  // also takes the length limit back to 500
  int getCaret() const { return caret_; }

  // In each step in which the field is typed into. Without focus it gets all keys but the arrows.
  void takeKeyboard();
  void loseKeyboard();     // when it closes: the next key may come before the next update
  void focus();            // with the on-screen keyboard
  void setFocus(bool on);  // without it

  static bool isLetterOrDigit(char32_t character);

  int x = 0, y = 0, width = 0, height = 0;
  bool isFocused = false;
  bool keepsFocus = false;   // wherever the player clicks
  bool caretEnabled = true;  // off where the on-screen keyboard shows its own
  bool updatedOnce = false;  // no caret before the first update
  int maxLength = 500;
  std::string placeholder;

 private:
  // A letter whose tone is being chosen by repeated presses of the tone key.
  struct Tone {
    int at = -1;  // -1 for none
    size_t base = 0, step = 0;
    int64_t time = 0;
  };

  bool takeKey(const engine::InputEvent& event);
  void deleteBeforeCaret();
  bool edit(const std::string& key);  // false when it is no editing key
  void compose(const std::string& word);
  void eraseWord();
  void endWord();  // what the input method has written so far stays
  void typeCharacter(char32_t character);
  bool putTone(char32_t mark);
  void tapLetterKey(int key);
  void cycleTone();
  void moveCaret(int position);
  void insert(const std::u32string& piece);
  void keepCaretInView();
  void updatePointer();
  int caretAt(int pointerX) const;
  std::string shownText(size_t length) const;
  int shownWidth(size_t length) const;
  void paintSkin(Canvas& g) const;
  void underlineWord(Canvas& g, int x, int y) const;
  void paintCaret(Canvas& g) const;

  const std::shared_ptr<InputField*> self_ = std::make_shared<InputField*>(this);  // for weak pointers
  std::u32string text_;
  int caret_ = 0;
  int wordLength_ = 0;  // before the caret, of the word that an input method still composes
  Mode mode_ = INPUT_ANY;
  int scrollOffset_ = 0;  // 0 or negative
  int stepCount_ = 0;
  int caretHoldSteps_ = 10;  // the caret does not blink right after a move
  int pendingSteps_ = 0;     // until a letter of the digit keys is settled
  size_t cycleIndex_ = 0;
  Tone tone_;
};
