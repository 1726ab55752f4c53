#pragma once

#include <SDL.h>

#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/input.h"

namespace engine {

// What is written: by the keys alone, or with an input method, which takes them first and shows the word that
// it composes of them.
struct Typing {
  bool takesWords = false;    // with an input method
  bool isKeyWriting = false;  // the last event was a key that writes something; what it writes comes next
  std::string composed;       // the word that may still change
  std::string ended;          // the word that the game has just ended; the input method still sends it
  Rect place;                 // where it is written
};

void startTyping();

// False for an event that has nothing to do with writing.
bool readTyping(const SDL_Event& event, std::vector<InputEvent>& input);
// `input` is what came at one moment.
void putWordsBeforeKeys(std::vector<InputEvent>& input);

}  // namespace engine
