#pragma once

#include <string>
#include <string_view>
#include <vector>

class TextFont;

// What the server and other players may write in front of a line of a box:
// "|colour|text", "|colour|alignment|text", "--" or more dashes for a rule, "<seconds>text" for a countdown.
// Whatever doesn't parse is a plain text, marks and all.
struct MarkedLine {
  enum Align { RIGHT = 1, CENTER = 2 };  // any other value hides the line

  static MarkedLine parse(std::string_view line);
  static MarkedLine parseColour(std::string_view line);  // the first two forms alone

  std::string_view text;
  int colour = NO_COLOUR;
  int align = CENTER;
  bool isRule = false;
  int countdownFrom = 0;  // seconds, 0 for none

  static constexpr int NO_COLOUR = -2;  // the line goes on in the colour of the one before
};

// Lines of at most `width`, each with the marks of the one that it was cut from.
std::vector<std::string> wrapMarked(std::string_view text, int width);

// The font of a colour code; -1 and unknown ones are the usual colour of the ground.
const TextFont& markupFont(int colour);
const TextFont& markupFontOnDark(int colour);
