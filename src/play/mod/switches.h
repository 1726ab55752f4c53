#pragma once

#include <span>
#include <string>
#include <string_view>

class ModSettings;

// A switch of the automation. Menu, notice, chat word and its help read the same row.
struct Switch {
  const char* caption;  // in its menu, and in the notice that tells how it stands now
  bool ModSettings::*flag;
  bool stored = false;
  std::string_view chatWord = {};
  const char* help = nullptr;    // what the help of the chat words says of it
  void (*turn)() = nullptr;      // what does more than turn the flag over
  const char* notice = nullptr;  // where the notice has other words

  void press() const;
  std::string captionNow() const;
};

std::span<const Switch> switches();  // those with a word first, as its help lists them
const Switch& switchOf(bool ModSettings::*flag);

void slaughterMobs(bool on);  // ends the slaughter of players
