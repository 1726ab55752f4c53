#pragma once

#include <string>

#include "practice/accounts.h"

// Accounts and their characters as a text file that people can read and change.
namespace practice {

std::string toText(const Accounts& accounts);
void readAccounts(Accounts& accounts, const std::string& text);  // throws std::runtime_error with the line

}  // namespace practice
