#pragma once

#include <cstdint>
#include <memory>
#include <string>

class Char;

// One line that somebody says. Friends and enemies are listed with the same record.
struct SpeechLine {
  static constexpr int PERMANENT = 10000000;

  std::string text;
  int displaySteps = 0;          // updates it stays
  std::shared_ptr<Char> sender;  // of a private message
  bool isFromKnown = false;      // see KnownPeople
  bool nameInSecondFont = false;
  bool connected = false;        // for the lists: the other player is in the game
  int barValue = 0, barMax = 0;  // the shrinking time bar of a private message
  int64_t barTick = 0;           // clock time of its last step
};
using SpeechLinePtr = std::shared_ptr<SpeechLine>;
