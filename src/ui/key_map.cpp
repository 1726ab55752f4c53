/*
 * Translates input in two steps that keep no state: a key's name becomes a game key, and a game
 * key becomes the slot it sets. Several game keys can share a slot, so "f1" gives KEY_F1 and then
 * the same slot as KEY_LEFT_SOFT.
 */
#include "ui/key_map.h"

#include <algorithm>
#include <array>
#include <utility>

#include "ui/key_codes.h"

int KeyMap::map(std::string_view key) {
  static constexpr std::array<std::pair<std::string_view, int>, 12> specialKeys{{
      {"up", KEY_UP},
      {"down", KEY_DOWN},
      {"left", KEY_LEFT},
      {"right", KEY_RIGHT},
      {"return", KEY_FIRE},
      {"backspace", KEY_CLEAR},
      {"f1", KEY_F1},
      {"f2", KEY_F2},
      {"f3", KEY_F3},
      {"=", KEY_EQUALS},
      {"tab", KEY_TAB},
      {"space", ' '},
  }};
  const auto found = std::find_if(specialKeys.begin(), specialKeys.end(),
                                  [&](const auto& special) { return special.first == key; });
  if (found != specialKeys.end()) return found->second;
  // The empty name and longer names outside the table have no game key. This test also guards
  // key[0] below.
  if (key.size() != 1) return 0;
  const char character = key[0];
  const bool letterOrDigit = (character >= 'a' && character <= 'z') || (character >= '0' && character <= '9');
  return letterOrDigit || std::string_view("-.,@").find(character) != std::string_view::npos ? character : 0;
}

int KeyMap::slotOf(int gameKey) {
  // Digits are their own slots: '7' gives 7.
  if (gameKey >= '0' && gameKey <= '9') return gameKey - '0';
  switch (gameKey) {
    case '*':
      return KeyCodes::STAR;
    case '#':
      return KeyCodes::HASH;
    case KEY_LEFT_SOFT:
    case KEY_F1:
      return KeyCodes::LEFT_SOFT;
    case KEY_RIGHT_SOFT:
    case KEY_F2:
      return KeyCodes::RIGHT_SOFT;
    case KEY_CLEAR:
      return KeyCodes::CLEAR;
    case KEY_TAB:
      return KeyCodes::TAB;
    case 'q':
      return KeyCodes::Q;
    case KEY_UP:
    case KEY_UP_2:
      return KeyCodes::UP;
    case KEY_DOWN:
    case KEY_DOWN_2:
      return KeyCodes::DOWN;
    case KEY_LEFT:
      return KeyCodes::LEFT;
    case KEY_RIGHT:
      return KeyCodes::RIGHT;
    case KEY_FIRE:
    case '\n':
      return KeyCodes::FIRE;
    // Letters other than 'q' and keys such as KEY_F3 end here, so a caller must test for -1 before
    // using the result as an index.
    default:
      return -1;
  }
}
