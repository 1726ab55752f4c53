#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "practice/character.h"

namespace practice {

struct Visitor;
struct Request;

struct Account {
  std::string name, password;
  std::deque<Character> characters;  // never moved: the world plays with them
};

class Accounts {
 public:
  // With two accounts to try things with, password "123456": "thu@vantaro.vn" has no character yet,
  // "son@vantaro.vn" has a traveller who can do something already.
  Accounts();

  Account* find(std::string_view name);
  Account& add(std::string name, std::string password);
  Account& addGuest();  // "khach1", "khach2", ...
  bool isNameTaken(std::string_view characterName) const;
  int32_t newCharacterId() { return nextCharacterId_++; }
  void keepClearOf(int32_t characterId) { nextCharacterId_ = std::max(nextCharacterId_, characterId + 1); }
  std::deque<Account>& all() { return accounts_; }
  const std::deque<Account>& all() const { return accounts_; }

  static constexpr std::string_view GUEST_PASSWORD = "a";  // what clients send for quick-play accounts

 private:
  std::deque<Account> accounts_;  // never moved: clients point at theirs
  int guests_ = 0;
  int32_t nextCharacterId_ = 1001;
};

// The road from the first greeting to the character list.
void answerClientType(Visitor& visitor, const Request& request);
void makeGuestAccount(Visitor& visitor, const Request& request);
void login(Visitor& visitor, const Request& request);
void registerAccount(Visitor& visitor, const Request& request);
void registerByForm(Visitor& visitor, const Request& request);
void selectCharacter(Visitor& visitor, const Request& request);
void createCharacter(Visitor& visitor, const Request& request);

}  // namespace practice
