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
  std::string ended;          // one that the game has ended; the input method sends it all the same
  Rect place;                 // where it is written
};

void startTyping();

// False for an event that has nothing to do with it.
bool readTyping(const SDL_Event& event, std::vector<InputEvent>& input);
// In what came at one moment.
void putWordsBeforeKeys(std::vector<InputEvent>& input);

}  // namespace engine
