#pragma once

#include <cstdint>
#include <string>

#include "ui/widgets/command.h"

class Canvas;

// A one-line text box. Its owner hands it keys, updates it and paints it.
class InputField : public ActionListener {
 public:
  enum Mode {
    INPUT_ANY,
    INPUT_NUMERIC,
    INPUT_PASSWORD,  // hidden; ASCII letters and digits
    INPUT_ALNUM
  };

  struct Shared {
    InputField* focusedField = nullptr;  // the field that the on-screen keyboard edits
    bool keyboardOpen = false;
    bool hasQwertyKeyboard = true;  // off: digit keys enter letters by repeated presses
    int lastKey = -1984;            // for repeated presses; -1984 is none
    int caseMode = 0;               // of those: "abc", "Abc", "ABC", "123"
    ImagePtr skinImage;
  };
  static Shared& shared();

  InputField();
  ~InputField();
  InputField(const InputField&) = delete;
  InputField& operator=(const InputField&) = delete;

  // 0 when the key typed something or moved the caret, else 1.
  int keyPressed(int key);
  void update();
  void paint(Canvas& g);
  void perform(int actionId, const ActionParam& param) override;  // 1000 deletes before the caret

  std::string getText() const;
  void setText(const std::string& text);
  void insertText(const std::string& text);
  void clear();
  void deleteBeforeCaret();
  void deleteLast();

  void setMode(int mode);  // also takes the length limit back to 500
  int getMode() const { return mode_; }
  int getMaxLength() const { return maxLength; }
  void setMaxLength(int length) { maxLength = length; }

  void focus();             // with the on-screen keyboard
  void setFocus(bool on);   // without it
  bool isFocusedField() const { return shared().focusedField == this; }
  void clearKeyboardText();

  static bool isLetterOrDigit(char32_t character);

  int x = 0, y = 0, width = 0, height = 0;
  bool isFocused = false;
  bool caretEnabled = true;  // off where the on-screen keyboard shows its own
  bool updatedOnce = false;  // no caret before the first update
  int maxLength = 500;       // in characters
  std::string placeholder;
  CommandPtr deleteCommand;  // "Xóa", for the owner's soft-key bar

 private:
  struct Tone {
    int at = -1;  // the letter that is being changed, -1 for none
    int base = 0, step = 0;
    int64_t time = 0;
  };

  void typeCharacter(char32_t character);
  void tapKeypadKey(int key);
  void cycleTone();
  void moveCaret(int position);
  void placeCaret(int pointerX);
  void textChanged();
  void keepCaretInView();
  void updatePointer();
  void paintSkin(Canvas& g) const;
  void paintCaret(Canvas& g) const;
  std::string shownText(size_t length) const;

  std::u32string text_;
  int caret_ = 0;  // 0 to the number of characters
  Mode mode_ = INPUT_ANY;
  int scrollOffset_ = 0;  // 0 or negative
  int frameCount_ = 0;
  int pendingFrames_ = 0;  // until a keypad letter is settled
  int cycleIndex_ = 0;
  int caretHoldFrames_ = 10;  // the caret does not blink right after a move
  bool deletedThisUpdate_ = false;
  Tone tone_;
};
