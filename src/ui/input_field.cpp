#include "ui/input_field.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/client.h"
#include "base/clock.h"
#include "engine/input.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "ui/game_canvas.h"
#include "ui/screen.h"

namespace {
constexpr int INSET = 4, CLEAR_ZONE = 20;
constexpr int TILE_WIDTH = 29, TILE_HEIGHT = 27;  // of the frame's picture
constexpr int PENDING_STEPS = 30;
constexpr int LONGEST_PASTE = 200;
constexpr int CARET_HOLD = 10, CARET_COLOR = 0x7a1125;
constexpr int TONE_KEY = 0;  // no keyboard has one yet
constexpr int64_t TONE_MILLIS = 500;

// What the keys of a phone's keypad enter when they are pressed again and again: 0 to 9, star, hash.
using Keypad = std::array<std::u32string_view, 12>;
constexpr Keypad TEXT_KEYS = {U" 0",
                              U".,@?!_1\"/$-():*+<=>;%&~#%^&*{}[];'/1",
                              U"abc2áàảãạâấầẩẫậăắằẳẵặ2",
                              U"def3đéèẻẽẹêếềểễệ3",
                              U"ghi4íìỉĩị4",
                              U"jkl5",
                              U"mno6óòỏõọôốồổỗộơớờởỡợ6",
                              U"pqrs7",
                              U"tuv8úùủũụưứừửữự8",
                              U"wxyz9ýỳỷỹỵ9",
                              U"*",
                              U"#"};
constexpr Keypad PLAIN_KEYS = {U"0",    U"1",     U"abc2", U"def3",  U"ghi4", U"jkl5",
                               U"mno6", U"pqrs7", U"tuv8", U"wxyz9", U"0",    U"0"};

// Twelve vowels, each followed by its five tones.
constexpr std::u32string_view TONES =
    U"aáàảãạâấầẩẫậăắằẳẵặeéèẻẽẹêếềểễệiíìỉĩịoóòỏõọôốồổỗộơớờởỡợuúùủũụưứừửữựyýỳỷỹỵ";
constexpr size_t TONES_PER_VOWEL = 6;
constexpr std::u32string_view TONE_MARKS = U"\u0301\u0300\u0309\u0303\u0323";  // in the same order

const TextFont& font() { return TextFont::mediumMaroon(); }
}  // namespace

InputField::Shared& InputField::shared() { return perClient<Shared>(); }

InputField::InputField() {
  if (!shared().skinImage) shared().skinImage = Image::loadX4("/mainImage/myTexture2dtf.png");
}

bool InputField::isLetterOrDigit(char32_t c) {
  return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

InputField* InputField::withKeyboard() {
  const auto field = shared().withKeyboard.lock();
  return field ? *field : nullptr;
}

void InputField::takeKeyboard() {
  if (withKeyboard() != this) endWordOfClient();
  shared().withKeyboard = self_;
  shared().keyboardUsed = true;
}

void InputField::releaseKeyboard() {
  if (std::exchange(shared().keyboardUsed, false)) return;
  if (InputField* const field = withKeyboard()) field->loseKeyboard();
}

void InputField::withholdKeyboard() {
  releaseKeyboard();
  shared().keyboardUsed = true;
}

void InputField::loseKeyboard() {
  if (withKeyboard() != this) return;
  endWord();
  shared().withKeyboard.reset();
}

void InputField::callInputMethod() {
  const InputField* const field = withKeyboard();
  if (!field || field->mode_ != INPUT_ANY) {
    // On a phone the keyboard itself is an input method.
    return engine::phone().isPhone ? engine::startWords({}) : engine::stopWords();
  }
  const int zoom = Canvas::shared().zoom, top = field->y - Canvas::shared().keyboardOffsetY;
  engine::startWords({static_cast<float>(field->x * zoom), static_cast<float>(top * zoom),
                      static_cast<float>(field->width * zoom), static_cast<float>(field->height * zoom)});
}

void InputField::endWordOfClient() {
  if (InputField* const field = withKeyboard()) field->endWord();
}

bool InputField::takeInput(const engine::InputEvent& event) {
  using Kind = engine::InputEvent::Kind;
  InputField* const field = withKeyboard();
  if (!field) return false;
  switch (event.kind) {
    case Kind::keyDown:
      return !event.isModifier() && field->takeKey(event);
    case Kind::composing:
      field->compose(event.text);
      return true;
    case Kind::text:
      field->type(event.text);
      return true;
    case Kind::paste:
      field->endWord();
      field->paste(event.text);
      return true;
    case Kind::pointerDown:
      field->endWord();
      return false;
    default:
      return false;
  }
}

bool InputField::takeKey(const engine::InputEvent& event) {
  endWord();
  const bool isCharacter = event.key.size() == 1 || event.key == "space";
  if (!shared().hasQwertyKeyboard && isCharacter) {
    tapKeypad(event.key[0]);
  } else if (!event.text.empty()) {
    type(event.text);
  } else {
    return isCharacter || edit(event.key);  // a letter with Control is taken and writes nothing
  }
  return true;
}

void InputField::type(const std::string& text) {
  isFocused = true;
  eraseWord();
  for (const char32_t c : toCharacters(text)) typeCharacter(c);
}

void InputField::compose(const std::string& word) {
  eraseWord();
  const int start = caret_;
  type(word);
  wordLength_ = caret_ - start;
}

void InputField::eraseWord() {
  const int start = caret_ - std::exchange(wordLength_, 0);
  text_.erase(start, caret_ - start);
  moveCaret(start);
}

void InputField::endWord() {
  if (std::exchange(wordLength_, 0) > 0) engine::endWord();
}

void InputField::paste(const std::string& text) {
  std::u32string piece;
  for (char32_t c : toCharacters(text)) {
    if (c < ' ') c = ' ';  // lines and tabs
    if (c != ' ' || piece.empty() || piece.back() != ' ') piece += c;
  }
  insert(piece.substr(0, std::clamp(maxLength - static_cast<int>(text_.size()), 0, LONGEST_PASTE)));
}

bool InputField::edit(const std::string& key) {
  const int end = static_cast<int>(text_.size());
  if (key == "home") {
    moveCaret(0);
  } else if (key == "end") {
    moveCaret(end);
  } else if (isFocused && (key == "left" || key == "right")) {
    moveCaret(caret_ + (key == "left" ? -1 : 1));
  } else if (key == "backspace" && !text_.empty()) {
    deleteBeforeCaret();
  } else if (key == "delete") {
    if (caret_ == end) return true;
    moveCaret(caret_ + 1);
    deleteBeforeCaret();
  } else {
    return false;
  }
  return true;
}

void InputField::tapKeypad(int key) {
  if (key == TONE_KEY && mode_ == INPUT_ANY) {
    cycleTone();
  } else if (key == '*' || key == '#' || (key >= '0' && key <= '9')) {
    if (mode_ == INPUT_NUMERIC) {
      typeCharacter(key);
    } else {
      tapLetterKey(key == '*' ? 10 : key == '#' ? 11 : key - '0');
    }
  }
}

void InputField::typeCharacter(char32_t c) {
  if (mode_ == INPUT_PASSWORD && (c < '!' || c > '~')) return;
  if (mode_ == INPUT_ALNUM && !isLetterOrDigit(c)) return;
  if (putTone(c) || static_cast<int>(text_.size()) >= maxLength) return;
  insert({c});
}

// Some keyboards write a vowel and its tone as two characters.
bool InputField::putTone(char32_t mark) {
  const size_t tone = TONE_MARKS.find(mark);
  if (tone == TONE_MARKS.npos) return false;
  if (caret_ == 0) return true;
  char32_t& letter = text_[caret_ - 1];
  const char32_t small = toLower(letter);
  const size_t place = TONES.find(small);
  if (place == TONES.npos) return true;
  const char32_t toned = TONES[place - place % TONES_PER_VOWEL + 1 + tone];
  letter = letter == small ? toned : toUpper(toned);
  return true;
}

void InputField::insert(const std::u32string& piece) {
  text_.insert(caret_, piece);
  moveCaret(caret_ + static_cast<int>(piece.size()));
}

void InputField::tapLetterKey(int key) {
  const bool plain = mode_ == INPUT_PASSWORD || mode_ == INPUT_ALNUM;
  const std::u32string_view letters = (plain ? PLAIN_KEYS : TEXT_KEYS)[key];
  const auto letter = [&] {
    const char32_t c = letters[cycleIndex_];
    const int mode = shared().caseMode;
    return mode == 0 ? toLower(c) : mode == 3 ? letters.back() : toUpper(c);
  };
  if (shared().lastKey == key && caret_ > 0) {
    cycleIndex_ = (cycleIndex_ + 1) % letters.size();
    text_[caret_ - 1] = letter();
    pendingSteps_ = PENDING_STEPS;
  } else if (static_cast<int>(text_.size()) < maxLength) {
    if (shared().caseMode == 1 && shared().lastKey != -1) shared().caseMode = 0;
    cycleIndex_ = 0;
    insert({letter()});
    pendingSteps_ = PENDING_STEPS;
  }
  shared().lastKey = key;
}

void InputField::cycleTone() {
  tone_.time = Clock::currentTimeMillis();
  if (tone_.at != -1) {
    tone_.step = (tone_.step + 1) % TONES_PER_VOWEL;
    text_[tone_.at] = TONES[tone_.base + tone_.step];
    return;
  }
  for (int i = caret_ - 1; i >= 0; i--) {
    const size_t place = TONES.find(text_[i]);
    if (place == TONES.npos) continue;
    tone_.at = i;
    tone_.base = place / TONES_PER_VOWEL * TONES_PER_VOWEL;
    tone_.step = place % TONES_PER_VOWEL;
    return;
  }
}

void InputField::deleteByButton() {
  if (caret_ == 0) moveCaret(static_cast<int>(text_.size()));
  deleteBeforeCaret();
}

void InputField::deleteBeforeCaret() {
  if (caret_ == 0) return;
  tone_.at = -1;
  text_.erase(caret_ - 1, 1);
  moveCaret(caret_ - 1);
}

void InputField::moveCaret(int position) {
  caret_ = std::clamp(position, 0, static_cast<int>(text_.size()));
  caretHoldSteps_ = CARET_HOLD;
  keepCaretInView();
}

void InputField::keepCaretInView() {
  const int room = width - INSET - CLEAR_ZONE;
  const int caretX = shownWidth(caret_);
  if (caretX + scrollOffset_ > room) scrollOffset_ = room - caretX;
  if (caretX + scrollOffset_ < 0) scrollOffset_ = -caretX;
  const int least = std::min(0, room - shownWidth(text_.size()));  // no gap behind the end
  scrollOffset_ = std::clamp(scrollOffset_, least, 0);
}

void InputField::setText(const std::string& text) {
  endWord();
  shared().lastKey = -1;
  pendingSteps_ = 0;
  cycleIndex_ = 0;
  tone_.at = -1;
  text_ = toCharacters(text);
  moveCaret(static_cast<int>(text_.size()));
}

std::string InputField::getText() const { return toUtf8(text_); }

void InputField::setMode(int mode) {
  mode_ = static_cast<Mode>(mode);
  maxLength = 500;
}

void InputField::setFocus(bool on) {
  if (on != isFocused) shared().caseMode = 0;
  shared().lastKey = -1;
  isFocused = on;
  // The next letter may come before the next update.
  if (on && !GameCanvas::instance().isCovered()) takeKeyboard();
}

void InputField::focus() {
  setFocus(true);
  takeKeyboard();
  if (engine::phone().isPhone) {
    engine::showKeyboard(getText(), mode_ == INPUT_NUMERIC, mode_ == INPUT_PASSWORD);
    GameCanvas::instance().hasKeyboard = true;
  }
}

void InputField::update() {
  updatedOnce = true;
  stepCount_++;
  if (caretHoldSteps_ > 0) caretHoldSteps_--;
  if (pendingSteps_ > 0 && --pendingSteps_ == 0) {
    cycleIndex_ = 0;
    if (shared().caseMode == 1) shared().caseMode = 0;
    shared().lastKey = -1;
  }
  if (GameCanvas::instance().pointerReleased) updatePointer();
  if (isFocused && !shared().keyboardUsed) takeKeyboard();  // the topmost field is updated first
  if (tone_.at != -1 && Clock::hasElapsed(tone_.time, TONE_MILLIS)) tone_.at = -1;
}

void InputField::updatePointer() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int crossX = x + width - CLEAR_ZONE;
  const bool isOnCross = canvas.beganIn(crossX, y, 2 * CLEAR_ZONE, height) &&
                         canvas.isClickIn(crossX, y, 2 * CLEAR_ZONE, height);
  if (isOnCross && !text_.empty()) {
    clear();
    isFocused = true;
  } else if (canvas.beganIn(x, y, width, height)) {  // players end a drag over the text beside the field
    focus();
    moveCaret(caretAt(canvas.pointerX));
  } else if (!keepsFocus) {
    setFocus(false);
  }
}

int InputField::caretAt(int pointerX) const {
  const int wanted = pointerX - x - INSET - 1 - scrollOffset_;
  size_t length = 0;
  while (length < text_.size() && (shownWidth(length) + shownWidth(length + 1)) / 2 < wanted) length++;
  return static_cast<int>(length);
}

// The start of the text as the player sees it. In a password only the letter that still changes is legible.
std::string InputField::shownText(size_t length) const {
  std::u32string shown = text_.substr(0, length);
  if (mode_ == INPUT_PASSWORD) {
    for (size_t i = 0; i < shown.size(); i++) {
      if (pendingSteps_ == 0 || static_cast<int>(i) + 1 != caret_) shown[i] = '*';
    }
  }
  return toUtf8(shown);
}

int InputField::shownWidth(size_t length) const { return font().getWidth(shownText(length)); }

void InputField::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  g.setClip(0, 0, canvas.width, canvas.height);
  paintSkin(g);

  g.setClip(x + 3, y, width - 3 - CLEAR_ZONE, height + 5);
  const int textX = x + INSET + 1, textY = y + (height - font().getHeight()) / 2 + 2;
  if (!text_.empty()) {
    font().drawString(g, shownText(text_.size()), textX + scrollOffset_, textY);
    underlineWord(g, textX + scrollOffset_, textY + font().getHeight() - 1);
  } else {
    TextFont::mediumSage().drawString(g, placeholder, textX, textY);
  }
  g.setClip(x + 3, y + 1, width - 4, height - 2);
  paintCaret(g);
  canvas.resetTranslate(g);
  if (!text_.empty()) {
    g.drawImage(canvas.inputFieldIcon, x + width - 13, y + height / 2 + 3, Canvas::HCENTER | Canvas::VCENTER);
  }
}

void InputField::paintSkin(Canvas& g) const {
  const int first = isFocused ? 3 : 0;
  const auto tile = [&](int part, int left) {
    g.drawRegion(shared().skinImage, 0, (first + part) * TILE_HEIGHT, TILE_WIDTH, TILE_HEIGHT, 0, left, y - 1,
                 Canvas::TOP | Canvas::LEFT);
  };
  tile(0, x);
  tile(2, x + width - TILE_WIDTH);
  tile(1, x + width - 2 * TILE_WIDTH);
  for (int left = x + TILE_WIDTH; left <= x + width - 2 * TILE_WIDTH; left += TILE_WIDTH) tile(1, left);
}

void InputField::underlineWord(Canvas& g, int textX, int lineY) const {
  if (wordLength_ == 0) return;
  const int start = shownWidth(caret_ - wordLength_);
  g.setColor(CARET_COLOR);
  g.fillRect(textX + start, lineY, shownWidth(caret_) - start, 1);
}

void InputField::paintCaret(Canvas& g) const {
  const bool blinkOn = caretHoldSteps_ > 0 || stepCount_ / 5 % 4 == 0;
  if (!isFocused || !caretEnabled || !updatedOnce || pendingSteps_ > 0 || !blinkOn) return;
  const int caretHeight = Screen::shared().cmdBarHeight + 1;
  g.setColor(CARET_COLOR);
  g.fillRect(x + INSET + scrollOffset_ + shownWidth(caret_), y + (height - caretHeight) / 2 + 5, 1,
             caretHeight);
}
