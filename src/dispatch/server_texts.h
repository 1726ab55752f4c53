#pragma once

#include <string>

#include "graphics/image.h"

// What the server has written and the player hasn't seen. It waits until he can read it, also beyond the end
// of the login: it may tell why that has ended.
void addServerText(const std::string& text, const ImagePtr& picture = nullptr);
void showServerTexts();
