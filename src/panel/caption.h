#pragma once

#include <string>
#include <vector>

// A tab's caption of two lines, parted by a line feed. More lines leave it empty.
std::vector<std::string> splitCaption(const std::string& text);
