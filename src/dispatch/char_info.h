#pragma once

#include <memory>

class ByteReader;
class Char;
class Message;
struct CharClass;

// The record that describes another character. Throws BadInput when it is cut short; what was read stays.
void readCharInfo(Char& character, Message& message);

int readRace(ByteReader& in);                              // throws BadInput for a race that isn't one
const std::shared_ptr<CharClass>& charClassAt(int index);  // throws BadInput for an unknown class

// Clan banners and capes above 200 are effects that hang on the character.
void showBackEffect(Char& character);
void dropBackEffect(Char& character);
