#include "engine/typing.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/key_names.h"
#include "engine/platform.h"
#include "engine/window.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

constexpr Uint32 KEY_TEXT = SDL_USEREVENT;  // an SDL_TextInputEvent: what the key before it writes

Typing& typing() { return window().typing; }

bool writes(const SDL_Keysym& key) {
  if (key.mod & (KMOD_CTRL | KMOD_LALT | KMOD_GUI)) return false;
  const bool isDigitOfKeypad = (key.scancode >= SDL_SCANCODE_KP_1 && key.scancode <= SDL_SCANCODE_KP_PERIOD);
  if (isDigitOfKeypad) return key.mod & KMOD_NUM;
  return (key.sym >= SDLK_SPACE && key.sym != SDLK_DELETE && !(key.sym & SDLK_SCANCODE_MASK)) ||
         (key.scancode >= SDL_SCANCODE_KP_DIVIDE && key.scancode <= SDL_SCANCODE_KP_PLUS);
}

// SDL asks the input method about a key, then reports the key, then what it writes: the first and the last
// only while text input is on. Without an input method it is on between the two.
int SDLCALL hearEvent(void*, SDL_Event* event) {
  const bool isOfKey = event->type == SDL_TEXTINPUT && typing().isKeyWriting;
  if (isOfKey) event->type = KEY_TEXT;
  typing().isKeyWriting = event->type == SDL_KEYDOWN && writes(event->key.keysym);
  if (!typing().takesWords) SDL_EventState(SDL_TEXTINPUT, typing().isKeyWriting ? SDL_ENABLE : SDL_DISABLE);
  return 0;
}

InputEvent written(Kind kind, const char* text) {
  InputEvent input{kind};
  input.text = text;
  return input;
}

void compose(const char* word, std::vector<InputEvent>& input) {
  typing().composed = word;
  if (*word) typing().ended.clear();
  input.push_back(written(Kind::composing, word));
}

}  // namespace

void startTyping() {
  SDL_DelEventWatch(hearEvent, nullptr);  // SDL may not have ended since the last start
  SDL_AddEventWatch(hearEvent, nullptr);
  SDL_StopTextInput();
}

bool readTyping(const SDL_Event& event, std::vector<InputEvent>& input) {
  switch (event.type) {
    case KEY_TEXT:
      if (!input.empty()) input.back().text = event.text.text;
      return true;
    case SDL_TEXTEDITING:
      compose(event.edit.text, input);
      return true;
    case SDL_TEXTEDITING_EXT:
      compose(event.editExt.text, input);
      SDL_free(event.editExt.text);
      return true;
    case SDL_TEXTINPUT:
      typing().composed.clear();
      if (std::exchange(typing().ended, "") != event.text.text) {
        input.push_back(written(Kind::text, event.text.text));
      }
      return true;
    default:
      return false;
  }
}

// SDL hears the input method after all keys: a word would come behind the key that has ended it.
void putWordsBeforeKeys(std::vector<InputEvent>& input) {
  const auto isKey = [](const InputEvent& event) {
    return event.kind == Kind::keyDown && !event.isModifier();
  };
  const auto isWord = [](const InputEvent& event) {
    return event.kind == Kind::text || event.kind == Kind::composing;
  };
  const auto isEnd = [](const InputEvent& event) {
    return event.kind == Kind::text || (event.kind == Kind::composing && event.text.empty());
  };
  const auto key = std::ranges::find_if(input, isKey);
  const auto end = std::find_if(input.rbegin(), std::make_reverse_iterator(key), isEnd).base();
  std::stable_partition(key, end, isWord);
}

void startWords(const Rect& place) {
  if (!std::exchange(typing().takesWords, true)) SDL_StartTextInput();
  if (std::exchange(typing().place, place) == place) return;
  const SDL_Rect rect{static_cast<int>(place.x), static_cast<int>(place.y), static_cast<int>(place.w),
                      static_cast<int>(place.h)};
  SDL_SetTextInputRect(&rect);
}

void stopWords() {
  if (!typing().takesWords) return;
  endWord();
  typing().takesWords = false;
  SDL_StopTextInput();
}

void endWord() {
  if (typing().composed.empty()) return;
  typing().ended = std::exchange(typing().composed, "");
  SDL_StopTextInput();  // the input method forgets it, too
  SDL_StartTextInput();
}

}  // namespace engine
