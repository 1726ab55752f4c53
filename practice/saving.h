#pragma once

#include <string>

#include "practice/accounts.h"
#include "practice/clans.h"

// Accounts, their characters and clans as a text file that people can read and change.
namespace practice {

std::string toText(const Accounts& accounts, const Clans& clans);
// Throws std::runtime_error with the line.
void readText(const std::string& text, Accounts& accounts, Clans& clans);

}  // namespace practice
