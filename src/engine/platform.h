#pragma once

#include <cstdint>
#include <string>

#include "engine/geometry.h"

// What the client asks of the machine it runs on.
namespace engine {

int screenWidth();  // device pixels
int screenHeight();
void setWindowSize(int width, int height);
void setFullScreen(bool on);
void setFrameRate(int framesPerSecond);  // 0: as fast as the display shows
void setGameSpeed(int times);            // fixed steps come so many times as fast
int gameSpeed();

int64_t epochMillis();  // wall clock at the start plus the steady time since, sleep included

std::string clipboardText();
// Only http and https links, handed over as one argument, never through a shell. False when refused.
bool openLink(const std::string& url);
void quit();  // ends the program after this frame

// Phones. A desktop answers no, 0 and "never"; --phone and tests answer otherwise.
struct Phone {
  bool isPhone = false;
  bool keyboardVisible = false;
  int safeAreaLeft = 0;  // device pixels hidden by a notch
  bool landscapeLeft = false;
};
Phone& phone();
void showKeyboard(const std::string& text, bool numbers, bool secret);
void hideKeyboard();

// Where words are written the player's input method has the keys, and shows its choices beside that place.
// Else the game has them, and each key event carries what the key writes.
void startWords(const Rect& place);
void stopWords();
void endWord();  // the one that is being composed stays as it is

void log(const std::string& line);
void logError(const std::string& line);

}  // namespace engine
