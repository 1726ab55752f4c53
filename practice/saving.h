#pragma once

#include <string>

#include "practice/accounts.h"
#include "practice/clans.h"
#include "practice/market.h"

// Accounts, their characters, clans and offers on the market as a text file that people can read and change.
namespace practice {

std::string toText(const Accounts& accounts, const Clans& clans, const Market& market);
// Throws std::runtime_error with the line.
void readText(const std::string& text, Accounts& accounts, Clans& clans, Market& market);

}  // namespace practice
