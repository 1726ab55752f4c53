#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8; whoever counts, cuts or edits characters goes through these.

// Decodes the character at `at` and moves `at` behind it. A broken sequence gives U+FFFD and moves one byte.
char32_t nextCharacter(std::string_view text, size_t& at);
std::u32string toCharacters(std::string_view text);
std::string toUtf8(std::u32string_view characters);
void appendUtf8(std::string& text, char32_t character);
size_t characterCount(std::string_view text);

// Vietnamese and Latin letters as well as ASCII.
char32_t toLower(char32_t character);
char32_t toUpper(char32_t character);
std::string toLower(std::string_view text);
std::string toUpper(std::string_view text);
std::string trim(std::string_view text);
